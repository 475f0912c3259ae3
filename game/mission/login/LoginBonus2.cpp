/*
 * Takes the waiting login bonuses out of the player's data and shows them in turn. Drive leads:
 * behind a faded screen it collects the queue, settles who greets and loads the backgrounds, then
 * clears the stage for each bonus, runs the step of its layout and fades out. Within a layout,
 * Begin resets m_Step and arms the OK button, AppearStep waits for what is loading and fades in,
 * and CloseStep waits until the button has set m_Step to CLOSE. They have to run in that order.
 */
#include "game/mission/login/LoginBonus2.h"

#include "engine/scene/Description.h"
#include "game/assets/ItemLooks.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/MGalleryMusic.h"
#include "game/mission/data/MLoginBonusCharaTable.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/stage/StoryBg.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Values of a campaign's ui_type, which ShowStep looks at for events only.
enum EventLook { WAIST_UP = 0, STAMP_CARD = 1 };

}  // namespace

ENGINE_COMPONENT(LoginBonus2);

// Constructor and destructor stand here because the header only declares StoryCharacter, and the
// unique_ptr needs the whole class to delete it.
LoginBonus2::LoginBonus2() = default;
LoginBonus2::~LoginBonus2() = default;

void LoginBonus2::Describe(Description& description) {
  description.Field("stamp", &LoginBonus2::prehab);
}

void LoginBonus2::SetUp() {
  RaiseCameras();
  m_BGBlur = Need<Blur>("Camera/BlurCamera");
  m_CharaBGBlur = Need<Blur>("Camera/CharaBGCamera");
  m_BackGroundImage = Need<RawImage>("UIBGCanvas/BG");
  m_CharaImage = Need<RawImage>("UIBGCanvas/Chara");
  m_FrontImage = Need<RawImage>("UIBGCanvas/Front");
  m_EffectImage = Need<RawImage>("UIBGCanvas/Effect");
  m_StoryBg = Need<StoryBg>("UIBGCanvas/StoryBG");

  m_WU = Need("UICanvas/LoginBonusDaily");
  m_BirthDay = Need("UICanvas/LoginBonus_BD");
  m_Aniv = Need("UICanvas/LoginBonusAnniversary");
  m_AnivLast = Need("UICanvas/LoginBonusAnniversary_Last");
  BindCard();
  m_BirthdayCard = BirthdayCard(Need("BirthdayBGCanvas/moyou"), Need("BirthdayBGCanvas2/flag"),
                                Need("BirthdayBGCanvas3/chara_birthday"));
  m_BirthdayEffects = Need("BirthdayEFCanvas/Effect");
  BindButton(GetNode(), "BirthdayEFCanvas/ScreenButton", m_IsTapped, true);
  m_StampMask = Need("GetCanvas/SafeArea/Mask");
  m_GetEffect = Need("EffectCanvas/Effect/ef_sy_004");

  m_CharaTr = Need("CharaCanvas/Chara/NewStoryChara");
  m_Character = std::make_unique<StoryCharacter>();
  m_Character->SetGameObject(OwnLoader(), m_CharaTr);
  // Has to stay last: it touches the parts bound above, those of BindCard included.
  HideAll();
}

void LoginBonus2::Release() {
  // The character was given this scene's loader, so it lets go before the scene itself is
  // released.
  if (m_Character) m_Character->Release();
  SubScene::Release();
}

void LoginBonus2::OnUpdate() {
  // There is no character until SetUp has made one.
  if (!m_Character) return;
  m_Character->Update();
  m_Character->SetVoice(Sound::Get()->GetVoiceAudioSource(0));
}

// --- What waits ---

void LoginBonus2::TakeQueue() {
  const MasterData& tables = *MasterData::Get();
  // The exchange empties the player's list while reading it, so a bonus is not shown again on the
  // next visit. One that LoginData::Find has no data for is dropped.
  for (const auto& waiting : std::exchange(UserData::Get()->loginBonus, {})) {
    const auto data =
        LoginData::Find(*tables.mLoginBonus, *tables.mLoginBonusPrize, waiting.loginbonus_id, waiting.day);
    if (data) loginbonus.push_back(*data);
  }
  SortForShowing(loginbonus);
}

int LoginBonus2::GetDailyCharaID(bool isNext) const {
  // A reference into the player's data: the assignment at the end also remembers the new greeter
  // for next time, although this method is const.
  int& chara_id = UserData::Get()->login.pre_chara_id;
  const MasterData& tables = *MasterData::Get();
  const auto round = tables.mLoginBonusCharaTable->GetList(
      *tables.mChara, [](int kind, int story_id) { return UserData::Get()->IsReadStory(kind, story_id); });
  if (!isNext || round.empty()) return chara_id;
  const int place = tables.mLoginBonusCharaTable->GetSortID(chara_id);
  // Takes the first row placed after the last greeter, which relies on rising sort numbers. With
  // places 10, 20 and 30, a greeter at 20 is followed by 30, and one at 30 finds nothing and
  // starts over at 10.
  const auto next = std::ranges::find_if(round, [=](const auto& row) { return row->sort > place; });
  return chara_id = (next == round.end() ? round.front() : *next)->chara_id;
}

Step LoginBonus2::Drive() {
  Root* root = Root::Get();
  if (!root->IsFade()) co_await root->FadeOut();
  root->SetConnectingEffect(true);
  TakeQueue();
  // The round moves on only when a daily bonus waits. Otherwise the last greeter stays.
  m_DailyCharaID = GetDailyCharaID(std::ranges::any_of(
      loginbonus, [](const LoginData& data) { return data.campaign->type == MLoginBonusPrize::TYPE_DAILY; }));
  // All backgrounds are requested before the first bonus appears, and the wait below covers them
  // together.
  for (const LoginData& data : loginbonus) co_await LoadBackGround(data.prize, true);
  co_await Until([this] { return !m_Reserve.Any(); });
  const int chosen = UserData::Get()->mypageBgmIdx;
  // 0 means that the player chose no piece. That, or a piece the table does not have, leads to the
  // usual music of the home screen.
  const Row<MGalleryMusic::One> piece =
      chosen != 0 ? MasterData::Find(&MasterData::mGalleryMusic, chosen) : nullptr;
  m_mypageBgm = piece ? piece->file_name : Sound::Address::MYPAGE;
  root->SetConnectingEffect(false);

  for (const LoginData& data : std::exchange(loginbonus, {})) {
    HideAll();
    co_await ShowStep(data);
    co_await root->FadeOut();
  }
  HideAll();
  // Begin starts the music without waiting for it, so a change may still be under way here.
  // Leaving has to wait until it is done.
  co_await Until([this] { return !m_IsChangeBgm; });
}

Step LoginBonus2::ShowStep(LoginData data) {
  switch (data.campaign->type) {
    case MLoginBonusPrize::TYPE_ANIV:
      return AnivStep(data);
    case MLoginBonusPrize::TYPE_BIRTHDAY:
      return BirthDayStep(data);
    case MLoginBonusPrize::TYPE_DAILY:
      return WUStep(data);
    case MLoginBonusPrize::TYPE_EVENT:
      if (data.campaign->ui_type == WAIST_UP) return WUStep(data);
      // An event with any other ui_type gets an empty Step and thus no layout.
      return data.campaign->ui_type == STAMP_CARD ? BGStep(data) : Step();
    case MLoginBonusPrize::TYPE_STARTDASH:
      ThirdPartyEventHandler::LoginBouns_StartDash(data.day);
      return BGStep(data);
    default:
      return BGStep(data);
  }
}

// --- What all layouts go through ---

void LoginBonus2::HideAll() {
  for (const Ref<Node>& part : {m_WU, m_BG.m_Object, m_BG.m_FrontObject, m_BirthDay, m_Aniv, m_AnivLast,
                                m_BirthdayEffects, m_CharaTr->Parent(), Ref<Node>(m_StoryBg->GetNode())})
    part->SetActive(false);
  m_BirthdayCard.SetActive(false);
  SetActiveCardChara(false);
  // Stamps and bursts are made anew for each bonus, so those of the last one are destroyed, not
  // just hidden. FillCardNode also takes a filled list as a sign that there is a stamp to move.
  for (const Ref<Stamp>& stamp : std::exchange(m_GetStampList, {})) Destroy(stamp->GetNode());
  for (const Ref<Node>& burst : std::exchange(m_GetEffectList, {})) Destroy(burst);
  // It belongs to the layout that was on show. Left in place, AppearStep would resize it for a
  // layout without a banner.
  m_BannerImage = nullptr;
  Sound::Get()->StopVoice();
}

void LoginBonus2::Begin(Layout layout, const LoginData& data, Node& object, const char* okButton) {
  m_Layout = layout;
  // The last bonus left this at CLOSE, which would close the new one at once.
  m_Step = STEP::NONE;
  object.SetActive(layout != Layout::BD);  // which comes after its greeting
  m_OKButton = object.Need<UIOCommonButton>(okButton);
  // The same button may come round again for a later bonus, and its last click disabled it.
  m_OKButton->SetDisable(false);
  m_OKButton->SetOnClick([this] {
    PlaySe(Se::CHOICE);
    m_Step = STEP::CLOSE;
    m_OKButton->SetDisable(true);
  });
  StartRoutine(PlayBgm(data.prize->bgm_id));
}

Step LoginBonus2::AppearStep() {
  // The banner takes its size from its picture, so loading has to be over before the next line,
  // and before anybody can see the screen.
  co_await Until([this] { return !m_Reserve.Any(); });
  if (m_BannerImage) m_BannerImage->TakePictureSize();
  co_await Root::Get()->FadeIn();
}

Step LoginBonus2::CloseStep(int day, Prizes prizes) {
  for (; m_Step != STEP::CLOSE; co_await NextFrame()) {
    // Escape goes through the button, so it has the same sound and lock as a tap.
    if (Util::IsPressEscape()) m_OKButton->OnClick();
  }
  // The card must not scroll on beneath the cards and dialogs that follow.
  if (m_Layout == Layout::BG) SetScrollEnable(false);
  co_await GachaEffectStep(day, std::move(prizes));
}

// Only new cards are revealed, but further copies wait in the present box as well.
Step LoginBonus2::GachaEffectStep(int day, Prizes prizes) {
  std::vector<int> cards;
  Lines copies;
  for (const LoginBonusInfo& prize : prizes) {
    // The list may cover all days of the bonus, but only the cards of this day are handed out now.
    if (prize.day != day || prize.type != LoginBonusInfo::Type::CARD) continue;
    // Sorts the day's cards in two: one the player has is named in the dialog, one the player
    // lacks goes to CardGetStep.
    if (UserData::Get()->GetHaveCardId(prize.item_id)) {
      copies.push_back(ItemType::GetItemName(ItemType::CARD, prize.item_id));
    } else {
      cards.push_back(prize.item_id);
    }
  }
  co_await CardGetStep(std::move(cards));
  if (copies.empty()) co_return;
  // Added after the check for copies, as the closing line beneath their names. Earlier, it would
  // make the list look filled every time.
  copies.push_back(STR_TABLE::EVENT_REWARED_PRESENT_BOX());
  co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), copies));
}

}  // namespace game
