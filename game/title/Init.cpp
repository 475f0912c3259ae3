/*
 * Fills UserData from a row of server requests while the sounds load, then asks for the main
 * scene. The requests run one after the other, each waiting for its answer and storing it before
 * the next is sent. The change of scene comes last, so the next scene finds both data and sounds
 * ready.
 */
#include "game/title/Init.h"

#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"

namespace game {

void Init::OnStart() {
  StartRoutine(CoroDrive());
}

Step Init::CoroDrive() {
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  // Switched on before the first wait, so that the player sees something going on; this coroutine
  // does not switch it off.
  Root::Get()->SetConnectingEffect(true);
  // Only starts the loading. The requests below use the same time, and LoadWait near the end waits
  // for whatever is left.
  LoadSounds();
  user->LoadLocalUserData();
  user->LoadHomeInfoDB(co_await Checked(connect->GetHomeInfo()));
  user->LoadAvatarDB(co_await Checked(connect->GetAvatarList()));
  // A sealed feature is not asked for, so its list in UserData is not filled here.
  if (!Tutorial::SealMusicPurchase()) {
    user->LoadGalleryMusicDB(co_await Checked(connect->GetMusicList()));
  }
  if (!Tutorial::SealTradeMypageBg()) {
    user->LoadMypageBgDB(co_await Checked(connect->GetBgList()));
  }
  user->LoadSkillItemListDB(co_await Checked(connect->GetSkillItemList()));
  user->LoadStoryDB(co_await Checked(connect->GetStoryList()));
  user->LoadQuestListDB(co_await Checked(connect->GetQuestList()));
  // Without this the main scene could begin before its music is there.
  co_await Sound::Get()->LoadWait();
  RequestScene(Scene::MAIN);
}

// They stay with the root object, beyond this scene.
void Init::LoadSounds() {
  using Music = Sound::Address;
  // The loader belongs to the root and not to this scene, which is about to be left.
  const auto& loader = Root::Get()->m_RootSvrAssetMgr;
  Sound* sound = Sound::Get();
  for (const char* music : {Music::MYPAGE, Music::QUEST_1, Music::QUEST_2, Music::QUEST_3, Music::QUEST_4,
                            Music::MENU, Music::WALK, Music::BUS_N, Music::BUS_SR, Music::BUS_SSR}) {
    sound->LoadBgm(loader, music);
  }
  for (const char* effect : {Se::BALLOON,
                             Se::ADD_EXP,
                             Se::LVUP,
                             Se::SKILL_EQUIP,
                             Se::SKILL_UNEQUIP,
                             Se::GET_ITEM,
                             Se::DICTIONARY,
                             Se::COUNT,
                             Se::PLAYER_RANKUP,
                             Se::BUS_CHARGE,
                             Se::BUS_PULLBACK_WEAK,
                             Se::BUS_PULLBACK_NORMAL,
                             Se::BUS_PULLBACK_STRONG,
                             Se::BUS_RUNNING_SLOW,
                             Se::BUS_RUNNING_NORMAL,
                             Se::BUS_RUNNING_FAST,
                             Se::BUS_STOP_WEAK,
                             Se::BUS_STOP_NORMAL,
                             Se::BUS_STOP_STRONG,
                             Se::BUS_JUMP_WEAK,
                             Se::BUS_JUMP_STRONG,
                             Se::BUS_DOOR_OPEN,
                             Se::BUS_CHARA_JUMP,
                             Se::BUS_START,
                             Se::BUS_CHANCE_UP,
                             Se::BUS_DOOR_OPEN_MULTI}) {
    sound->LoadSe(loader, effect);
  }
  // Ends the function while bingo is sealed, so sounds that are needed in any case belong above
  // this line.
  if (Tutorial::SealBingoEvent()) return;
  for (const char* effect : {Se::BINGO_ITEM_GET, Se::BINGO_1LINE, Se::BINGO_2LINE, Se::BINGO_3LINE,
                             Se::BINGO_COMPLETE, Se::BINGO_ROULETTE_PLAY}) {
    sound->LoadSe(loader, effect);
  }
}

ENGINE_COMPONENT(Init);

}  // namespace game
