/*
 * Plays the birthday scene for one character at a time: the card over a background, then the
 * character's story. With m_First set it runs once, by preference for the character of the first
 * home deck card; otherwise MainStep alternates between the member list and the celebration until
 * MemberSelect returns false. The parts of CelebrateStep hand the screen over dark, so that
 * backgrounds are swapped unseen. A finished celebration is marked as read and saved.
 */
#include "game/title/PlayerBirthday.h"

#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/character/MemberList.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"
#include "game/util/Fades.h"

namespace game {
namespace {

constexpr int BIRTHDAY_VOICE_NUM = 32;  // the kind of line that the story is to play
constexpr float AFTER_DATE = 1.8f;      // seconds

}  // namespace

ENGINE_COMPONENT(PlayerBirthday);

void PlayerBirthday::SetUp() {
  RaiseCameras();
  m_SchoolBGImage = Need<RawImage>("BgCanvas/BackImage");
  m_StoryBg = Need<StoryBg>("BgCanvas/StoryBG");
  m_Effect = Need("UICanvas/Effect");
  m_Card = BirthdayCard(Need("BDCanvas1/moyou"), Need("BDCanvas2/flag"), Need("BDCanvas3/chara_birthday"));
  m_Card.SetActive(false);
  // Taps do nothing on the first showing, because IsSkipAnim then gets false.
  Need<UIOCommonButton>("UICanvas/ScreenButton")->SetOnClick([this] { IsSkipAnim = !m_First; });
}

Step PlayerBirthday::MainStep() {
  Root* root = Root::Get();
  LocalSave::LoadPlayerBirthdayInfo();
  if (m_First) UserData::Get()->player_bd.InitRead();
  m_MainExec = m_First ? MainExec::SHOW_HAPPY : MainExec::SELECT;
  while (m_MainExec == MainExec::SELECT) {
    if (!co_await MemberSelect()) co_return;
    co_await CelebrateStep();
    m_Common->InitSelect();  // the list would take what was tapped while it closed
    // Not awaited, so the loop goes on to the list while the picture comes back.
    StartRoutine(root->FadeIn());
  }
  co_await (m_MainExec == MainExec::SHOW_HAPPY ? CelebrateStep() : root->FadeOut());
}

// False when the player has picked nobody.
StepOf<bool> PlayerBirthday::MemberSelect() {
  UserData::PlayerBirthdayInfo& info = UserData::Get()->player_bd;
  info.SetNewIconMode(true);
  const Ref<MemberList> list = CreateSubScene<MemberList>();
  list->SetTitle(STR_TABLE::BIRTH_TXT_NAME());
  list->SetIsChangeBGM(false);
  co_await list->Drive();
  // Copied before the list may be released below.
  m_CommonLocalState = list->LocalStateValue;
  m_CommonStatus = list->StatusValue;
  m_SelectCharaID = list->GetSelectedCharaID();
  // A status of 1 or more means that the player leaves for somewhere else, and then the list is
  // not released; status 0 with BACK also returns false but does release it.
  const bool isPicked = m_CommonStatus < 1 && m_CommonLocalState != Common::LocalState::BACK;
  co_await (isPicked ? Root::Get()->FadeOut() : list->Uncover());
  if (m_CommonStatus < 1) ReleaseSubScene(list);
  info.SetNewIconMode(false);
  co_return isPicked;
}

int PlayerBirthday::SetChara() const {
  const std::vector<int> slots = UserData::Get()->m_HomeDeck->GetCardSlot();
  // Only the first showing looks at the deck, and an empty deck or a card not found leads to
  // m_SelectCharaID, which starts at 1.
  const std::shared_ptr<HaveCard> card =
      m_First && !slots.empty() ? UserData::Get()->GetHave(slots.front()) : nullptr;
  const Row<MChara::One> chara = card ? MasterData::Find(&MasterData::mChara, card->chara_id()) : nullptr;
  // chara is set only where card is, so card needs no test of its own here.
  return chara && chara->IsImplementation() && chara->birth_story_id > 0 ? card->chara_id() : m_SelectCharaID;
}

Step PlayerBirthday::CelebrateStep() {
  const int chara_id = SetChara();
  const Ref<Node> night = Need("BgCanvas/Night");  // not behind the list: the home screen is there
  Sound::Get()->StopVoice();
  // After a pick MemberSelect has already faded out, so no second fade is wanted.
  if (!Root::Get()->IsFade()) co_await Root::Get()->FadeOut();
  night->SetActive(true);
  co_await ShowHappyBirthday(chara_id);
  co_await CharaCommentStep(chara_id);
  // Comes after the story, so a celebration broken off halfway is not recorded as read.
  UserData::Get()->player_bd.SetRead(chara_id);
  LocalSave::SavePlayerBirthdayInfo();
  co_await Root::Get()->FadeOut();
  night->SetActive(false);
  m_SchoolBGImage->GetNode()->SetActive(false);
  m_StoryBg->GetNode()->SetActive(false);
}

Step PlayerBirthday::ShowHappyBirthday(int chara_id) {
  Root* root = Root::Get();
  m_Card.SetActive(true);
  m_Card.Rewind();
  m_Card.SetDateImage(UserData::Get()->birthday);
  co_await LoadBirthDayBackGround(chara_id);
  co_await Until([this] { return !m_Reserve.Any(); });
  co_await NextFrame();
  // Cleared once loading is over, so taps made in the dark do not skip. A later tap applies to all
  // three waits below, as nothing resets the flag between them.
  IsSkipAnim = false;
  co_await root->FadeIn();

  m_Effect->SetActive(true);
  m_Card.Play();
  Sound::Get()->LoadAndPlaySe(root->m_HomeSvrAssetMgr, Se::LOGIN_BIRTHDAY, false);
  const auto goesOn = [this] { return !IsSkipAnim; };
  co_await Util::WaitForSeconds(BirthdayCard::BEFORE_DATE, goesOn);
  co_await m_Card.FadeInDate([this] { return IsSkipAnim; });
  co_await Util::WaitForSeconds(AFTER_DATE, goesOn);

  co_await root->FadeOut();
  m_Card.SetActive(false);  // not before: the street behind it is brighter
  m_Effect->SetActive(false);
}

// A place that stories know comes with its sky; any other is a plain picture.
Step PlayerBirthday::LoadBirthDayBackGround(int chara_id) {
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, chara_id);
  const int picture = chara ? chara->birth_bg_id : 0;
  const std::optional<int> key = MasterData::Get()->mStoryTalkBackGroundConstData->GetKeyFromImageId(picture);
  m_SchoolBGImage->GetNode()->SetActive(!key);
  m_StoryBg->GetNode()->SetActive(key.has_value());
  if (key) {
    co_await m_StoryBg->Load(OwnLoader(), *key, StoryBg::SEASON_SPAU);
  } else {
    // Only started here, whereas the branch above awaits its load.
    LoadAddressableSpriteRaw(OwnLoader(), m_SchoolBGImage, Address::StoryBG(picture));
  }
}

Step PlayerBirthday::CharaCommentStep(int chara_id) {
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, chara_id);
  const std::int64_t story = chara ? chara->birth_story_id : 0;
  // Below DIGITS the division would give story 0, so there is nothing to play; the fade in is
  // still done because CelebrateStep fades out next.
  if (story < MStorySubEventData::DIGITS) {
    co_await Root::Get()->FadeIn();
    co_return;
  }
  // Taken before the story starts, to be played again once the story is released.
  const std::string music = Sound::Get()->GetPlayBgm();
  const Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
  // The id packs two numbers: if DIGITS were 100, for instance, 1203 would give 12 and 3.
  host->SetStory(static_cast<int>(story / MStorySubEventData::DIGITS),
                 static_cast<int>(story % MStorySubEventData::DIGITS), std::to_string(BIRTHDAY_VOICE_NUM),
                 "");
  co_await host->BeforeConnect(false, true);
  co_await Root::Get()->FadeIn();
  co_await host->Drive();
  host->Need("UICanvas/RectMask/Black")->SetActive(true);  // it ended in the dark
  co_await Root::Get()->FadeOut();
  ReleaseSubScene(host);
  Sound::Get()->PlayBgm(music);
}

}  // namespace game
