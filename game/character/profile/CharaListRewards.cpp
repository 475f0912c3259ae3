/*
 * Gathers what trust and practice bring a member and shows either list in one dialog. The trust
 * ladder comes from the server, the practice rewards from the master tables, and both are
 * collected on entry and after each change of member. The tapped button leaves its choice in
 * m_RewardMode, from which InitRewardWindow picks the list; both kinds of row end in FillReward.
 * The dialog counts as a page of its own, so closing it is an ordinary ChangeWindow back to the
 * trust page.
 */
#include "game/character/profile/CharaListTest.h"

#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "game/assets/ItemLooks.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/BonusText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/FreePracticeData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/CardCalls.h"
#include "game/ui/UIHelper.h"
#include "game/util/Kinds.h"
#include "game/util/Objects.h"

namespace game {

int CharaListTest::TrustLv() const {
  return UserData::Get()->GetCharaStartusTrustLv(DisplayedCharaID);
}

int CharaListTest::PracticeLv() const {
  // Only the level is wanted; the other two are there because GetCharaStatus fills all three.
  int level = 0, exp = 0, most = 0;
  FreePracticeData::Get()->GetCharaStatus(DisplayedCharaID, level, exp, most);
  return level;
}

// --- The two ladders ---

Step CharaListTest::UpdateRewardData() {
  // Drive awaits every command, so the member is still the same when the answer comes. The ladder
  // also holds the voices, so a page filled before this has to be filled again.
  const auto reply = DBConnect::GetCharaTrustRewardListReceive(
      co_await Checked(DBConnect::Get()->SendCharaTrustRewardList(DisplayedCharaID)));
  m_Ladder = reply ? TrustLadder(DisplayedCharaID, *reply) : TrustLadder();
  ShowNextReward(m_Ladder.GetNextReward(TrustLv()));
}

void CharaListTest::ShowNextReward(std::optional<int> levels) {
  const Ref<Node> button = Parts(TabMode::TRUST).Need("Btn_TrustRewardList/Button");
  button->Need<Label>("txt_nextRewardNum")->SetText(std::to_string(levels.value_or(0)));
  // An empty optional is less than 0 and not equal to 0, so the unknown state hides the number and
  // "NoneLeft" alike. 3 shows the number with its words, 0 shows only "NoneLeft".
  for (const char* part : {"Note", "txt_nextRewardNum", "Unit"}) button->Need(part)->SetActive(levels > 0);
  button->Need("NoneLeft")->SetActive(levels == 0);
}

Step CharaListTest::CollectPracticeReward(bool asksServer) {
  if (Tutorial::SealFreePractice()) co_return;
  // Entry asks the server once; a change of member works from the data already loaded.
  if (asksServer)
    FreePracticeData::Get()->LoadFreePracticeDB(co_await Checked(DBConnect::Get()->GetFreePractice()));
  m_PracticeRewards = MasterData::Get()->mFreePracticeLv->GetValidRewardDataListByCharaID(DisplayedCharaID);
  // False sorts before true, so rewards still to be reached come first, each group by level and
  // then ID. At level 5, the levels 3, 5, 6, 8 become 6, 8, 3, 5. The level is read once, not at
  // each comparison.
  std::ranges::sort(m_PracticeRewards, {}, [level = PracticeLv()](const Row<MFreePracticeLv::One>& row) {
    return std::tuple(row->Lv <= level, row->Lv, row->ID);
  });
}

void CharaListTest::ShowPracticeBonus() {
  const Ref<Node> button = Parts(TabMode::TRUST).Need("Btn_PracticeRewardList");
  button->SetActive(!Tutorial::SealFreePractice());
  if (!button->Active()) return;
  const int bonus = MasterData::Get()->mFreePracticeLv->GetTotalStatusBonus(DisplayedCharaID, PracticeLv());
  button->Need<Label>("Button/txt_Bonus")
      ->SetText(MasterData::Texts().free_practice18() + " " + Util::ToPerformanceBonusString(bonus));
}

// --- Their window ---

void CharaListTest::InitRewardWindow() {
  const bool isTrust = m_RewardMode == RewardMode::TRUST;
  const MUtility& texts = MasterData::Texts();
  Page& window = GetWindow(TabMode::REWARD);
  window.anim->Need<Label>("label/txt_Title")
      ->SetText(isTrust ? texts.trust_lv_reward() : texts.free_practice17());
  // Kept in a member because the rows can be filled again after this method has returned.
  m_ShownRewards = m_Ladder.OpenFirst(TrustLv());
  window.ScrollView.Show(window.anim->Need("ScrollV/ScrollV"), window.Nodes,
                         isTrust ? m_ShownRewards.size() : m_PracticeRewards.size(),
                         [this, isTrust](RowNode& row, int number) {
                           if (isTrust) return FillTrustReward(row, m_ShownRewards[number]);
                           FillPracticeReward(row, *m_PracticeRewards[number]);
                         });
}

void CharaListTest::FillTrustReward(RowNode& row, const TrustRward& reward) {
  // Indexed by the reward's type, so the order here must match the values of that enumeration.
  constexpr std::array KINDS{ItemType::VOICE, ItemType::STORY, ItemType::DIA, ItemType::ITEM};
  const int kind = KINDS[static_cast<int>(reward.type)];
  const bool isCounted = kind == ItemType::DIA || kind == ItemType::ITEM;
  const TrustRward::Condition condition = reward.ConditionOf(DisplayedCharaID);
  // Reaching the level is not enough: a reward whose condition is still locked counts as not
  // obtained. Voices and stories carry no quantity.
  FillReward(row, ItemType::GetIconAddress(kind, reward.id), reward.name, condition.text,
             isCounted ? std::optional(reward.quantity) : std::nullopt,
             TrustLv() >= reward.lv && !condition.isLocked);
}

void CharaListTest::FillPracticeReward(RowNode& row, const MFreePracticeLv::One& reward) {
  constexpr std::array COUNTED{ItemType::MONEY, ItemType::DIA, ItemType::CARD, ItemType::ITEM};
  const bool isCounted = std::ranges::count(COUNTED, reward.RewardType) > 0;
  // The row must exist; it does, as ListCharacters takes its members from this same table.
  const std::string name = MasterData::Get()->mChara->Get(DisplayedCharaID)->name;
  FillReward(row, ItemType::GetIconAddress(reward.RewardType, reward.RewardID),
             ItemType::GetItemName(reward.RewardType, reward.RewardID),
             Format(MasterData::Texts().free_practice16(), name, reward.Lv),
             isCounted ? std::optional(reward.RewardNum) : std::nullopt, PracticeLv() >= reward.Lv);
}

void CharaListTest::FillReward(RowNode& row, const std::string& picture, const std::string& name,
                               const std::string& info, std::optional<int> count, bool isObtained) {
  const Ref<Node> face = row.node->Need("window_013_a");
  // Rows are reused, so the picture is loaded only when its address differs from the one shown. It
  // is cleared first, or the former reward's picture would stand there during loading.
  if (std::exchange(row.picture, picture) != picture) {
    const Ref<RawImage> icon = face->Need<RawImage>("Icon_Reward");
    ClearPicture(icon);
    LoadAddressableTexture(OwnLoader(), icon, picture);
  }
  face->Need<Label>("txt_RewardName")->SetText(name);
  face->Need<Label>("txt_RewardInfo")->SetText(info);
  // Without a count the text is emptied, since a reused row may still hold an old one.
  face->Need<Label>("txt_ItemNum")->SetText(count ? Format(STR_TABLE::SYS_FMT_PIECES(), *count) : "");
  face->Need("Icon_Get")->SetActive(isObtained);
  face->Need("Glay")->SetActive(isObtained);
}

Step CharaListTest::OpenRewardDialog() {
  m_Common->isButtonActive = false;
  PlaySe(Se::CATEGORY_OK);
  // This must come before the mode changes, because it fades and hides the page that is still
  // current.
  co_await UIFade("Out");
  const float front = Util::LargestCameraDepth();
  // Both cameras go to the front, the dialog's one step above the blur: with a largest depth of 10
  // they get 10 and 11, so the dialog is not blurred itself.
  Need<Camera>("Front/BlurCamera")->SetDepth(front);
  Need<Camera>("Front/UICamera")->SetDepth(front + 1);
  // Both modes are set, so that ChangeWindow later finds a difference when the dialog closes.
  ProfileTabModeNow = ProfileTabModeNext = TabMode::REWARD;
  InitWindow(TabMode::REWARD);
  Need<Animator>("Front")->Play("In", 0);
  co_await UIHelper::WaitAnimation(GetWindow(TabMode::REWARD).anim, "In");
  m_Common->isButtonActive = true;
}

Step CharaListTest::CloseRewardDialog() {
  PlaySe(Se::CHOICE);
  // Not awaited here: it runs beside the list's own "Out", for which ChangeWindow waits before it
  // hides "Front".
  Need<Animator>("Front")->Play("Out", 0);
  ProfileTabModeNext = TabMode::TRUST;
  co_await ChangeWindow(true);
  // A value above 0 would end the loop in Drive.
  m_CommonStatus = 0;
}

}  // namespace game
