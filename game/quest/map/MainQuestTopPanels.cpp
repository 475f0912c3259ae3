/*
 * Fills the panels that surround the belt of map points for the shown stage, and runs the walk
 * from its button to the return. The difficulty tabs, side buttons, fan gauge, boss progress and
 * area window are each rewritten from the player's data and the master tables whenever they are
 * asked for. IsExistWalk decides both whether the walk button shows and how far the side panels
 * move. SetWalkChara stores the walkers in setCharaOnes_, which the button's marks and the walk
 * scene then share, so it has to run before UpdateWalkData and WalkStep.
 */
#include "game/assets/Sound.h"
#include "game/battle/data/MBossEnemy.h"
#include "game/battle/data/MBossEnemyEncount.h"
#include "game/event/data/MEventList.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/ImageControl.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/data/MWalkMapInit.h"

namespace game {
namespace {

constexpr float BESIDE_WALK = 116;  // what the walk's button takes of the panels' side

// Rounds down, so a rate of 0.996 gives 99 and 100 appears only when the stage is really complete.
// It reads the selected stage, whereas the gauge beside it is filled from m_MainQuest.
int StagePercent() {
  const UserData& user = *UserData::Get();
  return ToInt(std::floor(user.GetStageFanCompleteRate(user.m_SelectStage) * 100));
}

bool HasWalkMaps(int stage_id) {
  return !OrEmpty(MasterData::Get()->mWalkMap).GetChapterList(stage_id).empty();
}

// Only an event stage with a tab name of its own replaces the usual word; a missing row falls back
// to that word too. All labels below the tab are written, so each look of the button carries the
// same text.
void WriteTab(Node& tab, const Row<MMainQuest::One>& stage, const std::string& usual) {
  constexpr float NAME_SIZE = 26, USUAL_SIZE = 35, USUAL_HEIGHT = 0.6f;
  const bool hasName = stage && stage->type == QuestType::Event && !stage->tab_name.empty();
  for (const Ref<Label>& text : tab.GetAllBelow<Label>()) {
    text->SetText(hasName ? stage->tab_name : usual);
    text->SetFontSize(hasName ? NAME_SIZE : USUAL_SIZE);
    // The tab narrows its words to make up for the flat usual ones.
    text->GetNode()->SetLocalScale(hasName ? Vec3(1 / USUAL_HEIGHT, 1, 1) : Vec3(1, USUAL_HEIGHT, 1));
  }
}

// Stops at the first walker on either level of the nested lists that passes the test; with no
// walkers the answer is false.
template <class Test>
bool AnyWalker(const WalkScene::Sides& sides, Test test) {
  return std::ranges::any_of(sides, [&](const auto& side) { return std::ranges::any_of(side, test); });
}

}  // namespace

// --- Around the belt ---

void MainQuestTop::UpdateTabs() {
  const int shown = m_MainQuest->stage_id;
  // The normal stage is worked out first, so the pair comes out the same whichever of the two is
  // on show. A hard number below 1 means there is no twin, and the tabs' parent is hidden.
  const int normal = Stages().ConvertNormalStage(shown), hard = Stages().ChangeHardStage(normal);
  m_NormalButton->GetNode()->Parent()->SetActive(hard >= 1);
  if (hard < 1) return;
  const bool isHard = shown == hard && UserData::Get()->IsOpenHardStage(normal);
  // The button of the difficulty already on show is switched off, so only the other one can be
  // pressed.
  m_NormalButton->SetActive(isHard);
  m_HardButton->SetActive(!isHard);
  WriteTab(*m_NormalButton->GetNode(), Stages().Get(normal), MasterData::Texts().quest_normal());
  WriteTab(*m_HardButton->GetNode(), Stages().Get(hard), MasterData::Texts().quest_hard());
}

void MainQuestTop::UpdateSidePanels() {
  m_WorldMapButton->GetNode()->SetActive(!IsEventStage() && UserData::Get()->IsClearStage(1));
  m_WalkButton->GetNode()->SetActive(IsExistWalk());
  // Both panels are moved although one of them is hidden, so the offset is already right when an
  // event stage follows a normal one. Without a walk they go back to 0.
  for (const Ref<Node>& panel : {m_NormalUIObj, m_EventUIObj})
    panel->SetAnchoredX(IsExistWalk() ? -BESIDE_WALK : 0);
  m_NormalUIObj->SetActive(!IsEventStage());
  m_EventUIObj->SetActive(IsEventStage());
  // The rest reads event data, which a normal stage does not have.
  if (!IsEventStage()) return;
  BindEventPanel();
  InitEvent();
  UpdateTradeNewBadge();
}

// Serves the stage's panel and the single points alike, as both have the same child names. The
// full look and the Max mark appear at a rate of exactly 1 or more, never through rounding.
void MainQuestTop::ShowFanGauge(Node& frame, float rate) {
  frame.Need<Image>("Gauge")->SetFillAmount(rate);
  frame.Need<ImageControl>("Gauge")->Change(rate >= 1);
  frame.Need("Max")->SetActive(rate >= 1);
}

void MainQuestTop::UpdateStageFanRate() {
  Node& panel = *m_Panels->Need("Left/Column/FanRate");
  ShowFanGauge(panel, UserData::Get()->GetStageFanCompleteRate(m_MainQuest->stage_id));
  panel.Need<Label>("Text")->SetText(Format("{0}%", StagePercent()));
  UpdateBossProgress();
}

void MainQuestTop::UpdateBossProgress() {
  const MasterData& master = *MasterData::Get();
  Node& panel = *m_Panels->Need("Left/Column/BossProgress");
  const auto visits = OrEmpty(master.mBossEnemyEncount).GetUITarget(m_MainQuest->stage_id);
  panel.SetActive(visits && !Tutorial::SealBoss() && !Tutorial::SealBossLv());
  // The panel can only be active when a boss row was found, so visits may be read from here on.
  if (!panel.Active()) return;
  const int won = UserData::Get()->GetBossLv(visits->boss_enemy_id);
  const bool isComplete = won >= visits->max_lv;
  // The row of the next level to beat supplies the number to display. With 3 levels won the row
  // for level 4 is fetched: an indicate_lv of 12 shows 12, while a missing row or an indicate_lv
  // of 0 shows 4. Once max_lv is reached the text is still written, but its parent is hidden.
  const Row<MBossEnemy::One> next = OrEmpty(master.mBossEnemy).Get(visits->boss_enemy_id, won + 1);
  panel.Need("Complete")->SetActive(isComplete);
  panel.Need("Lv")->SetActive(!isComplete);
  panel.Need<Label>("Lv/Text")->SetText(
      Format("{0}", next && next->indicate_lv > 0 ? next->indicate_lv : won + 1));
}

void MainQuestTop::UpdateInfo(int stage_id, int area_id) {
  const Area node = Nodes().GetStageArea(stage_id, area_id, false);
  Node& window = *m_NormalPointInfoCanvasGroup->GetNode();
  // Small areas, one-time areas and unknown ids have no window, and node is read below only when
  // the window is active.
  window.SetActive(node && node->area_type != AreaType::SMALL && !node->is_one_time);
  if (!window.Active()) return;
  window.Need<Label>("Name")->SetText(node->name);
  // The master text marks its line breaks with a vertical bar.
  window.Need<Label>("Info")->SetText(ReplaceAll(node->info, "|", "\n"));
}

// --- The walk ---

bool MainQuestTop::IsExistWalk() const {
  if (Tutorial::SealWalk()) return false;
  // A stage with a hard_base_stage is a hard twin. It has a walk only within an event, and only
  // once the tutorial seal on it is gone.
  if (m_MainQuest->hard_base_stage != 0 && (Tutorial::SealDualRevivalEvent() || !IsEventStage()))
    return false;
  if (IsEventStage()) {
    const Row<MEventList::One> event = MasterData::Find(&MasterData::mEventList, m_MainQuest->event_id);
    if (!event || !event->exist_walk) return false;
  }
  // Even when all the conditions above are met, a stage without walk maps offers no walk.
  return HasWalkMaps(m_MainQuest->stage_id);
}

// Gives the selected stage if it has streets of its own and the seal is off, otherwise its normal
// twin. The result may still lack streets, which is why SelectStageWithWalk checks again.
int MainQuestTop::WalkChapter() {
  const int stage = UserData::Get()->m_SelectStage;
  return Tutorial::SealDualRevivalEvent() || !HasWalkMaps(stage) ? Stages().ConvertNormalStage(stage) : stage;
}

// A mission may ask for a walk when the stage visited last has no streets: its normal twin or the nearest one
// before it serves. It is selected, since the walk counts the listeners of the selected stage.
void MainQuestTop::SelectStageWithWalk() {
  int stage = WalkChapter();
  // Counts down until a stage has streets: starting from 7, with none in 7 and 6, it settles on 5.
  // If the stage numbers run out first, the selection stays as it was.
  if (stage == UserData::Get()->m_SelectStage && HasWalkMaps(stage)) return;
  while (Stages().Get(stage) && !HasWalkMaps(stage)) --stage;
  if (!Stages().Get(stage)) return;
  UserData::Get()->m_SelectStage = stage;
  SetMap();
  SelectNextArea();
}

// The scene here is a throwaway used only to put the walkers together. Keeping its result means
// the marks on the button speak of the same walkers the player will then meet.
void MainQuestTop::SetWalkChara() {
  WalkScene model;
  model.SetCharaList2(WalkChapter(), nullptr);
  setCharaOnes_ = model.walkCharaList->setCharaOnes;
}

void MainQuestTop::UpdateWalkData() {
  constexpr float HEART_BELOW_NEW = 6, HEART_ALONE = 25;
  constexpr int TRUST_TEXTS = 5;
  Node& button = *m_WalkButton->GetNode();
  const bool hasItem = CheckWalkItem();
  button.Need("Marks/NewIcon")->SetActive(hasItem);
  button.Need("Marks/HeartIcon")->SetActive(CheckWalkDate());
  // The heart sits lower to make room for the new mark, and moves up to the middle of the space
  // when it is alone.
  button.Need("Marks/HeartIcon")->SetLocalY(hasItem ? HEART_BELOW_NEW : HEART_ALONE);
  button.Need("Trust")->SetActive(m_MainQuest->walk_trust > 0);
  // The number is made of five labels laid over one another or side by side in the node, numbered
  // from 1, and they all have to carry the same text.
  for (int i = 1; i <= TRUST_TEXTS; ++i) {
    button.Need<Label>(Format("Trust/txt_TrustNum/{0}", i))->SetText(Format("{0}", m_MainQuest->walk_trust));
  }
}

bool MainQuestTop::CheckWalkItem() const {
  WalkCharaList list;
  list.setCharaOnes = setCharaOnes_;
  list.SetStageFanCompleteRate(StagePercent());
  return list.ItemGetCheck();
}

// True when some walker has an unread date story in this stage that the player's trust already
// allows. For stage 3 the trust needed is 2 * 3 - 1 = 5, and a walker with id 12 has the story 12,
// 03, 00, read as 120300. The story number is built from id but the trust is looked up by
// chara_id, so the two must not be swapped.
bool MainQuestTop::CheckWalkDate() const {
  constexpr int LAST_STAGE_WITH_DATES = 200000;
  const UserData& user = *UserData::Get();
  const int stage = user.m_SelectStage;
  return stage <= LAST_STAGE_WITH_DATES && AnyWalker(setCharaOnes_, [&](const WalkScene::SetCharaOne& one) {
           const int story = Util::ParseInt(Format("{0}{1:00}00", one.id, stage));
           return user.GetCharaStartusTrustLv(one.chara_id) >= 2 * stage - 1 &&
                  OrEmpty(MasterData::Get()->mStorySubEventData).ContainKey(StoryType::WALK, story) &&
                  !user.IsReadStory(StoryType::WALK, story);
         });
}

Step MainQuestTop::WalkStep() {
  Sound* sound = Sound::Get();
  // When a mission led here, the jump is kept and the header has not been shown yet. From the
  // button, any other pending mission is dropped and the header slides out first.
  if (JumpData::MissionPoint() != MMission::Transition::WALK) {
    JumpData::ResetMission();
    PlaySe(Se::CATEGORY_OK);
    co_await m_Common->HeaderLeftAnimOUT2();
  }
  // The screen darkens while the music fades; only the music is waited for.
  StartRoutine(Root::Get()->FadeOut());
  co_await sound->FadeOutBgm(Sound::FADEOUT_BGM);
  // Puts the volume back to the player's setting once the fade is over, so the next music is heard
  // at that level.
  sound->SetVolumeBgm(static_cast<float>(UserData::Get()->config.bgm_volume));

  const Ref<WalkScene> walk = CreateSubScene<WalkScene>();
  walk->chapter_id = WalkChapter();
  // The scene gets the address of the member, so setCharaOnes_ must not be replaced until
  // FollowSubScene has returned.
  walk->SetList(&setCharaOnes_, nullptr);
  co_await FollowSubScene(walk);
  // The walk may have used up items and stories, so new walkers are drawn and the marks are worked
  // out again.
  if (IsExistWalk()) {
    SetWalkChara();
    UpdateWalkData();
  }
  m_MainExec = MainExec::NONE;
  // With a common status set the page is about to be left, so the screen stays dark and the
  // stage's music is not started.
  if (m_CommonStatus >= 1) co_return;
  sound->PlayBgm(m_MainQuest->bgm);
  SetTitle();
  co_await Root::Get()->FadeIn();
}

}  // namespace game
