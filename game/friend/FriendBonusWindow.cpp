/*
 * Draws what the player has earned through friends and sends a heroine riding to the step of her
 * rank. PlayedCount, BonusRank, FriendPoint and Gifts must be set before Drive runs, because it
 * draws them once at its start. Drive then starts HeroineAction beside itself, opens the window
 * and waits on m_MainExec, which the buttons bound in SetUp write. bHeroineAction ties the two
 * routines together: while it is set, the info buttons do nothing and the figure stays
 * transparent.
 */
#include "game/friend/FriendBonusWindow.h"

#include "engine/skeleton/Skeleton.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/ProfileScene.h"
#include "game/friend/data/MFriendIncentive.h"
#include "game/friend/data/MFriendIncentiveRate.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/ui/InnerDialog.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"

namespace game {

ENGINE_COMPONENT(FriendBonusWindow);

namespace {

// Parts and motions are named after the count with which their step begins.
constexpr struct {
  // The order matters as well as the name: BonusRank 1 stands for index 0 and BonusRank 5 for
  // index 4.
  int count;
  Vec2 figure;
} RANK_STEPS[FriendBonusWindow::REWARD_RANK_NUM] = {{1, {-476, -149.5f}},
                                                    {10, {-384.5f, -129}},
                                                    {30, {-295, -109}},
                                                    {60, {-206.5f, -77}},
                                                    {100, {-116.5f, -38.5f}}};
constexpr float FIGURE_SCALE = 15.8f;
constexpr Color AHEAD{241 / 255.f, 241 / 255.f, 241 / 255.f, 1},
    REACHED{241 / 255.f, 234 / 255.f, 183 / 255.f, 1};
constexpr const char* MESSAGES[] = {"cat/1dan", "cat/2dan"};

}  // namespace

bool FriendBonusWindow::IsValidRewardType(int type) {
  using namespace ItemType;
  return type == MONEY || type == DIA || type == CARD || type == ITEM || type == FRIEND_POINT;
}

void FriendBonusWindow::SetUp() {
  DialogScene::SetUp();
  // The figure's camera draws above the window's canvas and the dialog's camera above the figure,
  // so that she does not cover the reward details.
  Need<Camera>("Camera/SDCamera")->SetDepth(m_UICamera->Depth() + 1);
  Need<Camera>("Camera/DLGCamera")->SetDepth(m_UICamera->Depth() + 2);
  m_Window = Need("UICanvas/FriendBonus");
  FadeAnimator = m_Window->Get<Animator>();
  FadeCanvasGroup = m_Window->Get<CanvasGroup>();
  BindButton(m_Window, "Btn_OK/button_036_normal", m_MainExec, MainExec::CLOSE, Se::DECISION);
  // Both messages get the handler, since ShowMessage decides only later which of them is switched
  // on.
  for (const char* message : MESSAGES) {
    m_Window->Need(message)->Need<UIOCommonButton>("Btn_Info/button_036_normal")->SetOnClick([this] {
      if (bHeroineAction) return;
      PlaySe(Se::DECISION);
      m_MainExec = MainExec::REWARD_DETAIL;
    });
  }
}

void FriendBonusWindow::Release() {
  DialogScene::Release();
  HeroineSpine = nullptr;
}

// The figure lies outside the canvas, but comes and goes with the window.
void FriendBonusWindow::OnAfterFrame() {
  DialogScene::OnAfterFrame();
  if (HeroineSpine) HeroineSpine->m_Spine->SetAlpha(bHeroineAction ? 0 : FadeCanvasGroup->Alpha());
}

Step FriendBonusWindow::Drive() {
  ShowRanks();
  ShowMessage();
  // Friend points take slot 0, so the gifts start at slot 1 and Gifts[0] lands in the second
  // place.
  ShowReward(0, ItemType::FRIEND_POINT, 0, FriendPoint);
  for (int i = 0; i < std::ssize(Gifts); ++i) ShowReward(i + 1, Gifts[i].type, Gifts[i].itid, Gifts[i].itqty);
  StartRoutine(HeroineAction());
  co_await Open(FadeAnimator);
  for (; !ProcCommon() && m_MainExec != MainExec::CLOSE; co_await NextFrame()) {
    if (m_MainExec != MainExec::REWARD_DETAIL) continue;
    co_await RewardDetailDlg();
    // Cleared only once the dialog has closed; left standing, the value would open the dialog
    // again in the next frame.
    m_MainExec = MainExec::NONE;
  }
  co_await Close(FadeAnimator);
}

FriendBonusWindow::RewardRank::RewardRank(const Node& window, int step, int rate) {
  const int count = RANK_STEPS[step].count;
  RewardRankObj = window.Need(Format("Reward_Rank/Reward_{0}", count));
  AcquiredBoxObj = RewardRankObj->Need(Format("Get_Present_{0}", count));
  PresentObj = RewardRankObj->Need(Format("Reward_Present_{0}", count));
  RankStepCtrl = RewardRankObj->Need<ImageControl>(Format("Rank_step_{0}", count));
  RankText = RewardRankObj->Need<Label>(Format("txt_Rank_{0}", count));
  RankText->SetText(Format(STR_TABLE::HOME_FMT_FRIEND_RATE(), rate));
}

void FriendBonusWindow::RewardRank::SetVisible(bool isShown, bool isRewarded) const {
  RewardRankObj->SetActive(isShown);
  RankStepCtrl->Change(isRewarded ? 1 : 0);
  AcquiredBoxObj->SetActive(isRewarded);
  PresentObj->SetActive(isShown && !isRewarded);
}

void FriendBonusWindow::RewardRank::SetRankStep(bool isAhead) const {
  SetVisible(true, false);
  // SetVisible has just switched the present on; for a step already reached it goes off again
  // here.
  PresentObj->SetActive(isAhead);
  RankText->SetColor(isAhead ? AHEAD : REACHED);
}

void FriendBonusWindow::ShowRanks() {
  const auto& rates = MasterData::Get()->mFriendIncentiveRate->Rows();
  // With fewer rate rows than steps, the remaining steps stay as the scene has them. BonusRank 3
  // makes indexes 0 to 2 reached, and 3 and 4 ahead.
  for (int step = 0; step < std::min<int>(REWARD_RANK_NUM, rates.size()); ++step)
    RewardRank(*m_Window, step, rates[step]->rate).SetRankStep(step >= BonusRank);
}

void FriendBonusWindow::ShowMessage() {
  const Ref<Node> message = m_Window->Need(MESSAGES[std::ssize(Gifts) > REWARD_COL_NUM]);
  message->SetActive(true);
  message->Need<Label>("txt_catLine")
      ->SetText(Format(STR_TABLE::HOME_FMT_FRIEND_BONUS(), PlayedCount, BonusRank));
  m_Window->Need("txt_Present")->SetActive(!Gifts.empty());
}

void FriendBonusWindow::ShowReward(int slot, int type, int item_id, int count) {
  // Two rows of six give slots 0 to 11, so gifts after the eleventh are not drawn. Slot 7 becomes
  // list 7 / 6 + 1 = 2 and item 7 % 6 + 1 = 2.
  if (slot >= REWARD_ROW_NUM * REWARD_COL_NUM || !IsValidRewardType(type)) return;
  const Ref<Node> place = m_Window->Need(Format("RewardItem/Friend_Reward_List_{0}/Reward_Item_{1}",
                                                slot / REWARD_COL_NUM + 1, slot % REWARD_COL_NUM + 1));
  place->SetActive(true);
  place->Need<Label>("txt_ItemNum")->SetText(Format("×{0}", count));
  const Ref<RawImage> icon = place->Need<RawImage>("Item_Icon");
  if (type == ItemType::MONEY) return LoadAddressableMoneyIcon(OwnLoader(), icon);
  if (type == ItemType::DIA) return LoadAddressableDiaIcon(OwnLoader(), icon);
  if (type == ItemType::FRIEND_POINT) return LoadAddressableFpIcon(OwnLoader(), icon);
  LoadAddressableItemIcon(OwnLoader(), icon, item_id);
}

Step FriendBonusWindow::HeroineAction() {
  // Rank 0 also needs a place for her, so it is raised to 1, and ranks above 5 stay on the last
  // step. BonusRank 3 gives index 2, and with it the motion spi_start_30.
  const auto& step = RANK_STEPS[std::clamp(BonusRank, 1, REWARD_RANK_NUM) - 1];
  bHeroineAction = true;
  HeroineSpine = CreateIdleHeroine(m_Window, 0, ConstData::Layer_Staff());
  const Ref<Node> figure = HeroineSpine->m_Transform;
  figure->SetName(Format("SDChara{0:D2}", 0));
  figure->SetLocalAngles({0, 180, 0});
  figure->SetLocalPosition({step.figure, 0});
  figure->SetLocalScale(FIGURE_SCALE);

  const Ref<Skeleton> ride = m_Window->Need<Skeleton>("Heroine");
  // If Set returns null there is nothing to wait for, and the figure appears without an arrival.
  const SkeletonEntryPtr arrival = ride->Set(0, Format("spi_start_{0}", step.count), false);
  while (arrival && !arrival->HasEnded()) co_await NextFrame();
  ride->Queue(0, Format("spi_loop_{0}", step.count), true);
  bHeroineAction = false;
}

// --- What each step brings ---

void FriendBonusWindow::FillDetails(const Node& dialog) {
  int step = 1;
  for (const auto& reward : MasterData::Get()->mFriendIncentive->Rows()) {
    // Takes the first row of each rank and relies on ascending ranks: from 1, 1, 2 the second 1 is
    // skipped, as step is already 2. A rank left out would keep step waiting, and the later lines
    // would stay unfilled.
    if (reward->bonus_rank != step || step > REWARD_RANK_NUM) continue;
    const Ref<Node> line = dialog.Need(Format("Reward_Rank/Reward_Rank_{0}/Reward", step++));
    LoadAddressableItemIcon(OwnLoader(), line->Need<RawImage>("Icon_Reward_Item"), reward->item_id);
    line->Need<Label>("txt_RewardItemNum")->SetText(Format("×{0}", reward->item_qty));
  }
}

Step FriendBonusWindow::RewardDetailDlg() {
  const Ref<Node> dialog = Need("DLGCanvas/FriendBonus_Detail");
  FillDetails(*dialog);
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
  co_await RunInnerDialog(Need<Image>("DLGCanvas/Background"), dialog);
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
}

}  // namespace game
