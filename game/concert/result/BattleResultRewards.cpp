// The rack on which a battle's rewards appear, page after page.
#include "game/concert/result/BattleResult.h"
#include "game/ui/UIHelper.h"

namespace game {
namespace {

// Shows the rewards one page at a time on two sets of slots: the first holds the current page, the
// second the one that slides in. UpdateItem reveals the pages by itself, and only when the last
// has appeared does it bind the arrows and swipes. Those just set m_Page1Exec; ServePage1 reads it
// and calls TurnRewardPage. After a slide the first set takes over the new page and the rack jumps
// back to its resting place. BindRewards has to come first, and the pages must be set before
// ResetRewards.
constexpr int NO_PAGE = -1;
// Counted from 0, so it is the fourth item, while the nodes are named from 1.
constexpr int FIRST_TWIN = 3;  // from this slot to the end of the upper row

}  // namespace

BattleResult::RewardItem::RewardItem(Node& obj)
    : m_Obj(&obj),
      m_ImageCtrl(obj.Get<ImageControl>()),
      m_Icon(obj.Need<RawImage>("Item")),
      m_NumText(obj.Need<Label>("NumFrame/NumText")) {}

void BattleResult::BindRewards() {
  // The lists are appended to, so this is meant to run once. An item's place in its list is its
  // slot.
  m_RewardListAnim = m_Page1Anim2->Need<Animator>("Reward/Window");
  m_RewardArrowLObj = m_Page1Anim2->Need("Reward/ArrowL");
  m_RewardArrowRObj = m_Page1Anim2->Need("Reward/ArrowR");
  for (int i = 1; i <= REWARD_ITEM_COUNT; ++i) {
    m_RewardItem1.emplace_back(*m_RewardListAnim->Need(Format("DropPage1/Item{0}", i)));
    m_RewardItem2.emplace_back(*m_RewardListAnim->Need(Format("DropPage2/Item{0}", i)));
    // The first twin is made from Item4ef and belongs to slot 3, so a slot's twin is found at slot
    // - FIRST_TWIN.
    if (i > FIRST_TWIN && i <= REWARD_ITEM_COUNT_HALF)
      m_RewardItemEffect.emplace_back(*m_RewardListAnim->Need(Format("DropPage1/Item{0}ef", i)));
  }
}

void BattleResult::ResetRewards() {
  m_RewardPageIndex = 0;
  UpdateRewardPage(m_RewardItem1, 0, false);
  // An index outside the pages empties the slots.
  UpdateRewardPage(m_RewardItem2, NO_PAGE, false);
  for (const RewardItem& twin : m_RewardItemEffect) twin.m_Obj->Get<Animator>()->Play("Default", 0);
  m_RewardListAnim->Play("Default", 0);
  m_RewardArrowLObj->SetActive(false);
  m_RewardArrowRObj->SetActive(false);
  // Until they have appeared a tap on them hurries them, as it does everywhere else.
  const auto hurry = [this] { m_ResultSkip = true; };
  // The handlers outlive this method, so they hold their own copy of hurry.
  UIHelper::CreateEventTrigger(m_RewardListAnim->GetNode())->Add(PointerKind::CLICK, [hurry](auto&) {
    hurry();
  });
  for (const Ref<Node>& arrow : {m_RewardArrowLObj, m_RewardArrowRObj})
    arrow->Get<UIOCommonButton>()->SetOnClick(hurry);
}

void BattleResult::UpdateRewardPage(RewardItems& list, int pageIndex, bool isActive) {
  // Out of range gives an empty page. UpdateItem relies on this when it prepares the page after
  // the last one.
  const RewardPage page =
      pageIndex >= 0 && pageIndex < RewardPageMax() ? m_RewardPages[pageIndex] : RewardPage();
  for (int slot = 0; slot < REWARD_ITEM_COUNT; ++slot) UpdateReward(list[slot], page[slot], isActive);
  // Compared by address: only the set showing the current page has twins.
  if (&list != &m_RewardItem1) return;
  // A twin cannot be seen until it is played.
  int slot = FIRST_TWIN;
  // The twins belong to the first page and are emptied on any other. They are filled in order from
  // slot 3.
  for (RewardItem& twin : m_RewardItemEffect)
    UpdateReward(twin, pageIndex == 0 ? page[slot++] : std::nullopt, true);
}

void BattleResult::UpdateReward(RewardItem& item, const std::optional<RewardSlot>& slot, bool isActive) {
  // Set even while the item stays hidden, because RevealRewardPage uses it to decide what to
  // switch on.
  item.m_Exist = slot.has_value();
  item.m_Obj->SetActive(slot && isActive);
  if (!slot) return;
  if (item.m_ImageCtrl) item.m_ImageCtrl->Change(slot->frame);
  const QuestRewardItem& reward = slot->reward;
  // The first positive amount wins: dia before money, money before an item. Only items show their
  // count with a ×.
  if (reward.m_Dia > 0) {
    LoadAddressableDiaIcon(OwnLoader(), item.m_Icon);
    item.m_NumText->SetText(std::to_string(reward.m_Dia));
  } else if (reward.m_Money > 0) {
    LoadAddressableMoneyIcon(OwnLoader(), item.m_Icon);
    item.m_NumText->SetText(std::to_string(reward.m_Money));
  } else if (reward.m_ItemID > 0) {
    LoadAddressableItemIcon(OwnLoader(), item.m_Icon, reward.m_ItemID);
    item.m_NumText->SetText(Format("×{0}", reward.m_ItemNum));
  }
}

void BattleResult::ShowArrows() {
  // On the second of three pages both arrows show, on the last only the left one, with a single
  // page neither.
  m_RewardArrowLObj->SetActive(m_RewardPageIndex > 0);
  m_RewardArrowRObj->SetActive(m_RewardPageIndex < RewardPageMax() - 1);
}

// --- By themselves ---

Step BattleResult::UpdateItem() {
  constexpr float BEFORE_REWARDS = 1.1f, BEFORE_TURN = 1, HURRIED = 2;
  co_await WaitUnlessSkipped(BEFORE_REWARDS);
  while (true) {
    const float rest = co_await RevealRewardPage();
    // The last page stays where it is; only the pages before it are turned by themselves.
    if (m_RewardPageIndex == RewardPageMax() - 1) break;
    co_await WaitUnlessSkipped(rest);
    HoldPage1(true);
    co_await WaitUnlessSkipped(BEFORE_TURN);
    m_Page1RewardEffect.Stop();
    m_RewardListAnim->SetSpeed(m_ResultSkip ? HURRIED : 1);
    co_await UIHelper::WaitAnimation(m_RewardListAnim, "Left");
    // Put back at once, so that a hurried turn does not speed up the player's own turns later.
    m_RewardListAnim->SetSpeed(1);
    ++m_RewardPageIndex;
    // Back to the resting place while both sets look empty; the next round fills the first set and
    // lets its items appear.
    m_RewardListAnim->Play("Default", 0);
  }
  HoldPage1(false);
  // Bound only now, so a page cannot be turned while items are still appearing. Until then a tap
  // on an arrow just hurries them.
  BindButton(m_RewardArrowLObj, "", m_Page1Exec, Page1Exec::REWARD_PAGE_L_BUTTON);
  BindButton(m_RewardArrowRObj, "", m_Page1Exec, Page1Exec::REWARD_PAGE_R_BUTTON);
  SetRewardAreaScroll();
}

StepOf<float> BattleResult::RevealRewardPage() {
  constexpr float REST = 0.5f, BETWEEN_SLOTS = 0.04f, BETWEEN_TWINS = 0.3f;
  constexpr float SLOT_WIDTH = 2.1f, FIRST_SLOT_X = -2.2f, ROW_Y = -1;  // for the effects' camera
  ShowArrows();
  UpdateRewardPage(m_RewardItem1, m_RewardPageIndex, false);
  // The next page is prepared but kept hidden, so an empty rack slides in and its items appear one
  // by one after the turn.
  UpdateRewardPage(m_RewardItem2, m_RewardPageIndex + 1, false);
  float rest = REST;
  for (const RewardItem& item : m_RewardItem1) {
    if (!item.m_Exist) {
      // An empty slot adds its time to the rest, so a page takes equally long however full it is:
      // with two empty slots the rest grows from 0.5 to 0.58.
      rest += BETWEEN_SLOTS;
      continue;
    }
    item.m_Obj->SetActive(true);
    PlaySe(Se::GET_ITEM);
    co_await WaitUnlessSkipped(BETWEEN_SLOTS);
  }
  // The twins are played only for a single page at rank S or above.
  if (RewardPageMax() > 1 || m_ResultRank < ScoreRank::S) co_return rest + BETWEEN_TWINS;

  for (int slot = FIRST_TWIN; slot < REWARD_ITEM_COUNT_HALF && m_RewardItem1[slot].m_Exist; ++slot) {
    // Slot 3 lies at 3 × 2.1 - 2.2 = 4.1, slot 4 at 6.2. The loop ends at the first empty slot.
    m_Page1RewardEffect.Add(
        CreateEffect(r_Drop_Effect, {static_cast<float>(slot) * SLOT_WIDTH + FIRST_SLOT_X, ROW_Y, 0}));
    co_await WaitUnlessSkipped(BETWEEN_TWINS);
    if (!m_ResultSkip) m_RewardItemEffect[slot - FIRST_TWIN].m_Obj->Get<Animator>()->Play("Play", 0);
  }
  co_return rest;
}

// --- By the player's finger ---

void BattleResult::SetRewardAreaScroll() {
  const Ref<EventTrigger> trigger = UIHelper::CreateEventTrigger(m_RewardListAnim->GetNode());
  trigger->Add(PointerKind::DOWN, [this](auto&) { m_SlideArea.TouchStart(); });
  trigger->Add(PointerKind::UP, [this](auto&) { m_SlideArea.Reset(); });
  trigger->Add(PointerKind::END_DRAG, [this](auto&) { m_SlideArea.Reset(); });
  trigger->Add(PointerKind::DRAG, [this](auto&) {
    m_SlideArea.TouchMove();
    if (!m_SlideArea.SlideLeft() && !m_SlideArea.SlideRight()) return;
    // The finger and the page go opposite ways: sliding left asks for the page on the right.
    m_Page1Exec = m_SlideArea.SlideLeft() ? Page1Exec::REWARD_PAGE_R_SWIPE : Page1Exec::REWARD_PAGE_L_SWIPE;
    m_SlideArea.Reset();
  });
  for (const Ref<Node>& arrow : {m_RewardArrowLObj, m_RewardArrowRObj})
    arrow->Get<UIOCommonButton>()->SetParentEventTrigger(trigger).SetDragDistance(true);
}

Step BattleResult::TurnRewardPage(int way, const char* sound) {
  const int page = m_RewardPageIndex + way;
  // A swipe beyond either end is ignored without a sound.
  if (page < 0 || page >= RewardPageMax()) co_return;
  // Filled and visible before the slide, so that the new page is seen coming in.
  UpdateRewardPage(m_RewardItem2, page, true);
  m_Page1RewardEffect.Stop();
  m_RewardPageIndex = page;
  // An arrow that leads nowhere from the new page goes as the slide begins; ShowArrows settles
  // both afterwards.
  if (page == 0) m_RewardArrowLObj->SetActive(false);
  if (page == RewardPageMax() - 1) m_RewardArrowRObj->SetActive(false);
  PlaySe(sound);
  co_await UIHelper::WaitAnimation(m_RewardListAnim, way > 0 ? "Left" : "Right");

  ShowArrows();
  if (page == 0) m_Page1RewardEffect.Play();
  // Nothing waits from here on, so the first set takes the page and the rack jumps back in the
  // same frame, and the exchange is not seen.
  UpdateRewardPage(m_RewardItem1, page, true);
  UpdateRewardPage(m_RewardItem2, NO_PAGE, false);
  m_RewardListAnim->Play("Default", 0);
}

}  // namespace game
