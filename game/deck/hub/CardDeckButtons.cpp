/*
 * Looks after the nine buttons of the hub: what they ask for, how they slide in and out, and which
 * marks they carry. BindButtons has to run first, since the other methods reach the buttons
 * through m_Buttons and the lesson's marks through CampaignAnim. A tap starts nothing by itself;
 * it leaves a request in mainExec_ for the main loop to carry out. The marks are drawn from the
 * player's items, the running campaigns and the state of free practice.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "game/deck/hub/HubJumps.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/FreePracticeData.h"
#include "game/player/TemporaryData.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {

namespace {

constexpr int BIRTHDAY_TRADE_GROUP_MIN = 4000, BIRTHDAY_TRADE_GROUP_MAX = 4999;
constexpr float NEXT_BUTTON_AT = 1.0f / 3;  // of the way of the one before

bool HoldsItemOf(int item_type) {
  return std::ranges::any_of(UserData::Get()->GetHaveItems(), [&](const std::shared_ptr<HaveItem>& held) {
    // Items that the master data does not know are passed over, as are used up and expired ones.
    const auto item = MasterData::Find(&MasterData::mItem, held->item_id);
    return item && item->item_type == item_type && held->num > 0 && !item->IsExpire();
  });
}

}  // namespace

bool CardDeckMenu::IsHaveGift() {
  return HoldsItemOf(UseItemType::NEXUS_UP);
}

bool CardDeckMenu::IsHaveCake() {
  return HoldsItemOf(UseItemType::BIRTHDAY_CAKE);
}

bool CardDeckMenu::IsBirthdayCakeCP() {
  const Date now = Util::JapaneseDate();
  return MasterData::Get()->mTradeGroup->First([&](const MTradeGroup::One& group) {
    // A missing date falls back to now and so sets no bound: a group 4005 with a start but no end
    // counts from its start onwards. Both dates are inclusive.
    return Util::InRange(group.group_id, BIRTHDAY_TRADE_GROUP_MIN, BIRTHDAY_TRADE_GROUP_MAX) &&
           group.start_date.value_or(now) <= now && now <= group.end_date.value_or(now);
  }) != nullptr;
}

void CardDeckMenu::BindButtons() {
  // The row number is the Place by which the other methods index m_Buttons, so the order here has
  // to match that enum.
  constexpr std::pair<const char*, MainExec> BUTTONS[BUTTON_NUM] = {
      {"CenterRight/Button1", MainExec::SKILL_GROW}, {"CenterRight/Button2", MainExec::PRACTICE},
      {"CenterRight/Button3", MainExec::BLOOMING},   {"CenterRight/Button4", MainExec::FREE_PRACTICE},
      {"LeftTop/Button5", MainExec::CHARA},          {"LeftTop/Button6", MainExec::GIFT},
      {"LeftDown/Button7", MainExec::DECK},          {"LeftDown/Button8", MainExec::MEMBER},
      {"LeftTop/Button9", MainExec::BIRTHDAY}};
  const Ref<Node> block = Need("UINewCanvas/Safe/ButtonObj");
  for (int place = 0; place < BUTTON_NUM; ++place) {
    const auto [path, exec] = BUTTONS[place];
    const Ref<Node> obj = block->Need(path);
    m_Buttons[place] = {obj, obj->Get<Animator>(), obj->Need<UIOCommonButton>("cardbtn")};
    const auto ask = [this, exec] {
      // The first request stands until the main loop clears it. Blooming is ignored during the
      // first lesson.
      if (mainExec_ == MainExec::NONE && !(exec == MainExec::BLOOMING && HubJumps::IsInFirstLesson()))
        mainExec_ = exec;
    };
    // A disabled button raises the same request as an enabled one, so disabling does not keep its
    // step from running.
    m_Buttons[place].button->SetOnClick(ask).SetOnDisableClick(ask);
  }
  m_Buttons[FREE].obj->SetActive(!Tutorial::SealFreePractice());
  CampaignAnim = m_Buttons[LESSON].button->Need<Animator>("Button/Marks");
}

void CardDeckMenu::InitMainStep() {
  m_Buttons[SKILL_ROAD].button->SetDisable(Tutorial::SealSkillRoad());
  m_Buttons[CAKE].obj->SetActive(IsBirthdayCakeCP());
  ShowPosterMarks(false);
  // Drops whatever was tapped while the hub was still being prepared.
  mainExec_ = MainExec::NONE;
}

// --- Coming and going ---

// Those on the left move together, those on the right one after the other.
Step CardDeckMenu::ButtonSlideAnim(const char* state) {
  // The marks stand still while their button moves, and run again once the slide is through.
  CampaignAnim->SetSpeed(0);
  Need<Animator>("UINewCanvas/Safe/ButtonObj")->Play(state);
  for (int place = ARRANGE; place < BUTTON_NUM; ++place) m_Buttons[place].anim->Play(state);
  for (int place = SKILL_ROAD; place < ARRANGE; ++place) {
    // Each button waits until the one before is a third of the way along. The wait follows the
    // last one too, so this step ends while that button is still moving, and callers must not take
    // the slide for finished.
    const Ref<Animator> anim = m_Buttons[place].anim;
    anim->Play(state);
    while (anim->Time() < NEXT_BUTTON_AT) co_await NextFrame();
  }
  CampaignAnim->SetSpeed(1);
}

// The cake button returns only while a birthday trade group is open; the others simply follow the
// flag.
void CardDeckMenu::SetLeftButtonActive(bool isActive) {
  for (int place = ARRANGE; place < BUTTON_NUM; ++place)
    m_Buttons[place].obj->SetActive(isActive && (place != CAKE || IsBirthdayCakeCP()));
}

// They make way for a guest who comes for a cake.
void CardDeckMenu::SetLowerButtonsActive(bool isActive) {
  for (const Place place : {DECKS, MEMBERS}) m_Buttons[place].button->GetNode()->SetActive(isActive);
}

// Freezes the hub under a window. OnUpdate reads the flag, hides the balloon and leaves the
// walkers where they are.
void CardDeckMenu::Hold(bool isHeld) {
  bHoldCharaAciton = isHeld;
  CampaignAnim->SetSpeed(isHeld ? 0 : 1);
  // When a hold ends in the middle of a show, the signs stay still.
  SetGiftAnim(!isHeld && !m_Show.IsRunning());
}

// --- Marks ---

void CardDeckMenu::SetGiftAnim(bool isActive) {
  // The sign moves only if the player has something to give, so this has to be called again after
  // items change.
  m_Buttons[PRESENT].button->Need<Animator>("Button/Sign")->Play(isActive && IsHaveGift() ? "Gift" : "Still");
  m_Buttons[CAKE].button->Need<Animator>("Button/Sign")->Play(isActive && IsHaveCake() ? "Cake" : "Still");
}

void CardDeckMenu::UpdateCampaign() {
  const TemporaryData* campaigns = TemporaryData::Get();
  // Hands the flag back, so that the lesson button can combine its two marks below.
  const auto show = [this](Place place, const char* name, bool isShown) {
    m_Buttons[place].button->Need("Button/Marks")->Need(name)->SetActive(isShown);
    return isShown;
  };
  const auto showCheaper = [&](Place place, UserData::TRAINING_TYPE type) {
    return show(place, "parts_txt_cphangen", campaigns->IsTrainingCoinDownRate(type, 0, 0));
  };
  showCheaper(SKILL_ROAD, UserData::TRAINING_TYPE::SKILLROAD);
  showCheaper(BLOOM, UserData::TRAINING_TYPE::BLOOMING);
  const bool isCheaper = showCheaper(LESSON, UserData::TRAINING_TYPE::PRACTICE);
  const bool isBetter = show(LESSON, "parts_marker_campaign", campaigns->IsCardPracticeCampaign());
  show(FREE, "parts_marker_campaign",
       std::ranges::any_of(FreePracticeData::Get()->GetCampaignStatus(),
                           [](const auto& one) { return one.second; }));
  // Only a lesson that is both cheaper and better needs the animation for two marks; with one or
  // none it rests.
  CampaignAnim->Play(isCheaper && isBetter ? "CP_Start" : "Still", 0);
}

// Runs after each frame, hence the early return while there is nothing to show.
void CardDeckMenu::UpdateFreePracticeStatus() {
  const FreePracticeData* practice = FreePracticeData::Get();
  const Ref<Node> label = m_Buttons[FREE].button->Need("Button/Status");
  label->SetActive(practice->IsWorking() || practice->IsEnded());
  if (!label->Active()) return;
  const MUtility& texts = MasterData::Texts();
  // The label is visible only if practice is working or has ended, so not working means ended
  // here.
  label->Need<Label>("txt_Time")
      ->SetText(practice->IsWorking()
                    ? texts.left_text() + Util::SecondToHMMSS(std::int64_t{practice->LeftTime()})
                    : texts.common_completion());
}

}  // namespace game
