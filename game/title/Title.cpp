#include "game/title/Title.h"

#include "engine/scene/Description.h"
#include "game/assets/FileName.h"
#include "game/assets/ServerAssetManager.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Account.h"
#include "game/player/LocalSave.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ClientKey.h"
#include "game/ui/UIHelper.h"

namespace game {

void Title::Describe(Description& description) {
  description.Method("OnTap", &Title::OnTap);
}

void Title::OnStart() {
  StartRoutine(MainStep());
}

Step Title::MainStep() {
  Root* root = Root::Get();
  root->HideDownloadWindow();
  root->SetConnectingEffect(false);
  UserData::Get()->Reset();
  TemporaryData::Get()->Reset();
  MasterData::Get()->Reset();
  MasterData::Get()->LoadResourceCsv();
  LocalSave::LoadConfig();
  ServerAssetManager::Get()->Reset();
  root->ResetAsset();
  UIHelper::LoadEnebleCharArray();
  ConstData::SetServer(m_Server);
  AssetPath::SetBaseURL(m_Server + "assets");
  LoadSounds();
  Sound::Get()->PlayBgm(Sound::Address::TITLE);
  co_await root->FadeIn();
  root->SetSwipeActive(true);

  co_await Until([this] { return m_IsTapped; });
  Sound::Get()->PlaySe(Sound::Se::START);
  root->SetConnectingEffect(true);
  co_await LoginStep();
  co_await BeginFirstRun();
  root->SetConnectingEffect(false);
  co_await root->FadeOut();
  RequestScene(Scene::MAIN_LOAD);
}

// Those that ship with the game: the others come with the first download.
void Title::LoadSounds() {
  using Se = Sound::Se;
  Sound* sound = Sound::Get();
  sound->LoadBgmRes(Sound::Address::TITLE);
  for (const auto se : {Se::TAB, Se::CATEGORY_OK, Se::CHOICE, Se::CANCEL, Se::MENU, Se::CURSOR}) {
    sound->LoadSeRes(se);
  }
}

Step Title::LoginStep() {
  using Code = DBConnect::ResultCode;
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  if (user->m_UUID.empty()) {
    co_await CreateUser();
    co_return;
  }
  co_await connect->Login(user->m_UUID, user->m_CommonKey);
  if (connect->IsCompleted()) {
    user->SetLoginDB(connect->m_ResponseJson);
  } else if (connect->m_ResultCode == Code::UserIsNotFound ||
             connect->m_ResultCode == Code::NotFoundAccount) {
    user->InitAccount();
    co_await CreateUser();
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
}

Step Title::CreateUser() {
  const ClientKey key;
  DBConnect* connect = DBConnect::Get();
  co_await connect->CreateUser(key.STR_PUB_KEY);
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);
  const JSON2Object& reply = connect->m_ResponseJson;
  UserData* user = UserData::Get();
  ConstData::ServerVersion = reply.getInt("svrver");
  user->SetRegist(reply.getString("uuid"), key.CreateCommonKey(reply.getString("pub")),
                  reply.getString("showID"));
  user->ResetTutorialStep();
  user->user_name.clear();
  // Without its file the account would be lost with this run.
  if (!SaveAccount()) co_await TitleBackDialogStep(ConstText::NotEnoughCapacityError());
  LocalSave::RemoveLocalUserData();
}

// A new player is called 溫小路 and goes straight to the first story.
Step Title::BeginFirstRun() {
  UserData* user = UserData::Get();
  while (user->m_TutorialStep < Tutorial::Step::STORY_1) {
    co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, user->CheckTutorialNext());
    user->TutorialNext();
  }
}

ENGINE_COMPONENT(Title);

}  // namespace game
