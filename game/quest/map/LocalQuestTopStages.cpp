/*
 * Builds the scrolling list of local quest stops, keeps its selection and finds the stop that a
 * banner or mission asks for. CreateStageScroll() filters and sorts the stages, makes a row for
 * each and then starts the badge routine. m_StageList, m_StageNode and m_CampaignIndex run in
 * parallel, so one index serves all three, and ReleaseStageScroll() empties them together. The
 * picture kept in s_SelectLocalPlace lets a rebuilt list open at the same stop.
 */
#include "engine/base/Number.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/map/LocalQuestTop.h"
#include "game/quest/map/SnapScroll.h"
#include "game/ui/ImageControl.h"

namespace game {
namespace {

using To = MMission::Transition;

// Today's stops first, then those of a campaign.
std::vector<Row<MMainQuest::One>> ListedStages() {
  std::vector<Row<MMainQuest::One>> stages;
  for (const Row<MMainQuest::One>& stage : Stages().Rows()) {
    if (stage->type != QuestType::Local || !stage->IsImplementation()) continue;
    // A campaign_id below 1 means no campaign, so such a stop is listed at any time; the others
    // show only while their campaign runs.
    if (stage->campaign_id < 1 || stage->IsWithinCampaignPeriod(OrEmpty(MasterData::Get()->mCampaign)))
      stages.push_back(stage);
  }
  // False sorts before true, hence the negated pickup test. A campaign stop 2 has the key (true,
  // false, 2) and precedes the plain stop 1 with (true, true, 1); a stop picked today precedes
  // both.
  std::ranges::sort(stages, {}, [](const Row<MMainQuest::One>& stage) {
    return std::tuple(!UserData::Get()->IsPickupStage(stage->stage_id), stage->campaign_id < 1,
                      stage->stage_id);
  });
  return stages;
}

BadgeFrames::Badges BadgesOf(const MMainQuest::One& stage) {
  using namespace BadgeFrames;
  const TemporaryData& run = *TemporaryData::Get();
  const int id = stage.stage_id;
  Badges badges;
  badges[PICKUP] = UserData::Get()->IsPickupStage(id);
  badges[DROP_PLUS] = run.IsLiveDropCampaignPlus(QuestType::Local, id);
  badges[COIN_UP] = run.IsLiveCoinCampaignRate(QuestType::Local, id);
  badges[LP_DOWN] = run.IsLiveLpCampaignRate(QuestType::Local, id);
  badges[EXP_UP] = run.IsLiveExpCampaignRate(QuestType::Local, records::EXP_TYPE::NONE, id);
  badges[DROP_UP] = stage.campaign_id >= 1 ||
                    run.IsLiveDropCampaignRate(QuestType::Local, records::DROPITEM_TYPE::NONE, id);
  return badges;
}

}  // namespace

// --- The list ---

void LocalQuestTop::CreateStageScroll() {
  // The old routine and rows must go first, since the routine indexes the very lists that are
  // refilled below.
  ReleaseStageScroll();
  m_StageList = ListedStages();
  const auto addSpacers = [this] {
    for (int i = 0; i < 2; ++i) Instantiate(r_StageSpacer, m_StageScroll->Content());
  };
  addSpacers();
  std::optional<int> last;
  for (const Stage& stage : m_StageList) {
    // The size before AddStageNode() is the index that this stage is about to get. If several
    // stages share the picture, the last one wins.
    if (stage->local_top_image == s_SelectLocalPlace) last = static_cast<int>(m_StageNode.size());
    AddStageNode(stage);
  }
  addSpacers();
  m_SelectIndex = last.value_or(0);
  m_StageScroll->Reset(static_cast<int>(m_StageList.size()), m_SelectIndex);
  UpdateStageScroll(m_SelectIndex, false, last.has_value());
  CreateCampaignUpdate();
  CreateCampaignIndex();
  m_BadgeRoutine = StartRoutine(PlayCampaignAnimation());
}

void LocalQuestTop::AddStageNode(const Stage& stage) {
  const Ref<Node> row = Instantiate(r_StageNode, m_StageScroll->Content());
  row->SetName(Format("Stage{0}", stage->stage_id));
  const Ref<Node> part = row->Need("Button");
  LoadAddressableTexture(OwnLoader(), part->Need<RawImage>("Button/Picture"),
                         Address::LocalQuestButtonImg(stage->local_top_image));
  part->Need("Button/FreeLp")->SetActive(HasFreePlay(stage->stage_id));
  const Ref<UIOCommonButton> button = part->Get<UIOCommonButton>();
  button->SetScrollRect(m_StageScroll);
  button->SetDragDistance(true, DRAG_DISTANCE);
  // index is taken before the push below and so is this row's own place. A tap on another stage
  // selects it; a tap on the one already selected requests SELECT_STAGE.
  button->SetOnClick([this, index = static_cast<int>(m_StageNode.size()), id = stage->stage_id] {
    if (id == m_SelectStage) {
      m_MainExec = MainExec::SELECT_STAGE;
      return;
    }
    m_SelectIndex = index;
    m_SelectStage = id;
    m_IsUpdateArea = true;
  });
  m_StageNode.push_back(
      {stage, part, part->Need<Animator>("Button/Label"), part->Need<ImageControl>("Button/Label")});
}

void LocalQuestTop::ReleaseStageScroll() {
  // The routine fixed its row count when it began and would read past the cleared vectors if it
  // were still running.
  std::exchange(m_BadgeRoutine, {}).Stop();
  for (const Ref<Node>& row : m_StageScroll->Content()->Children()) Destroy(row);
  m_StageNode.clear();
  m_StageList.clear();
  m_CampaignIndex.clear();
}

// index must be a valid place in m_StageNode unless the list is empty. Focus and offset are set
// even for an unchanged stage, as the rows themselves may be new.
void LocalQuestTop::UpdateStageScroll(int index, bool flagStart, bool playSe) {
  constexpr float STANDS_OUT = -25;
  if (m_StageNode.empty()) return;
  for (const StageListNode& node : m_StageNode) {
    const bool isCentred = &node == &m_StageNode[index];
    node.m_Rect->SetAnchoredX(isCentred ? STANDS_OUT : 0);
    node.m_Rect->Need("Button/Focus")->SetActive(isCentred);
  }
  const Stage& stage = m_StageNode[index].m_Stage;
  if (stage->stage_id == m_LastListStage) return;
  if (playSe && m_LastListStage >= 0) PlaySe(Se::COUNT);
  m_LastListStage = m_SelectStage = stage->stage_id;
  s_SelectLocalPlace = stage->local_top_image;
  if (flagStart) FlagStart();
}

bool LocalQuestTop::HasFreePlay(int stage_id) {
  const UserData& user = *UserData::Get();
  const auto isFree = [&user](const Row<MMainQuestArea::One>& node) {
    return !user.IsPlayedPickupToday(node->quest_id);
  };
  return user.IsPickupStage(stage_id) &&
         std::ranges::any_of(Nodes().GetStageAreaList(stage_id, true), isFree);
}

// --- Who has been sent to a stop ---

int LocalQuestTop::GetStageIdByTransition(int transition) {
  // The stops in the row follow the order of the transitions: LOCAL_QUEST_YOKOHAMA + 2 gives
  // 100001 + 2 = 100003. A transition that names no stop gives -1.
  constexpr int FIRST_STOP = 100001, NINTH_STOP = 100009, LEGEND_STOP = 100099;
  if (transition == To::LOCAL_QUEST_LEGEND) return LEGEND_STOP;
  if (transition == To::LOCAL_QUEST_KANAZAWA) return NINTH_STOP;
  const bool isInRow = transition >= To::LOCAL_QUEST_YOKOHAMA && transition <= To::LOCAL_QUEST_SAPPORO;
  return isInRow ? FIRST_STOP + transition - To::LOCAL_QUEST_YOKOHAMA : -1;
}

bool LocalQuestTop::IsMissionToStage() {
  const Row<MMission::One> mission = JumpData::MissionOne();
  return JumpData::MissionPoint() == To::PICUP_LOCAL_QUEST ||
         IsSpecifiedLocalQuest(JumpData::MissionPoint()) ||
         (mission && mission->task == MMission::Task::Quest_clear_new);
}

// Returns 0 if the list is empty or neither a banner nor a mission asks for a stop. Otherwise the
// result is always a listed stop, as listed() falls back to the first row when its search finds
// nothing.
int LocalQuestTop::StageOfJump() const {
  constexpr int ANY_PICKUP = 9;
  const bool isBanner = JumpData::BannerCheck(QuestSelect::BannerJump::LOCAL_CITY);
  if (m_StageList.empty() || (!isBanner && !IsMissionToStage())) return 0;
  const auto listed = [this](int MMainQuest::One::* column, int value) {
    const auto found =
        std::ranges::find(m_StageList, value, [column](const Stage& stage) { return (*stage).*column; });
    return (found == m_StageList.end() ? m_StageList.front() : *found)->stage_id;
  };
  const std::vector<int>& today = UserData::Get()->m_PickupStageID;
  const int transition = JumpData::MissionPoint();
  int wanted = today.empty() ? 0 : today.front();
  if (isBanner) {
    // A parameter of "3" looks for picture 3; 9, 0 or unreadable text leaves today's first pickup
    // as the wish.
    const int picture = ReadInt(JumpData::Get()->banner_jump_param_str).value_or(0);
    if (picture != 0 && picture != ANY_PICKUP) return listed(&MMainQuest::One::local_top_image, picture);
  } else if (transition != To::PICUP_LOCAL_QUEST) {
    // MissionOne() has a row here: IsMissionToStage() let this through, and with both kinds of
    // transition ruled out only its mission test can have done so.
    wanted = IsSpecifiedLocalQuest(transition) ? GetStageIdByTransition(transition)
                                               : JumpData::MissionOne()->target();
  }
  return listed(&MMainQuest::One::stage_id, wanted);
}

// --- Badges ---

// What runs at every stop is shown once, beside the list.
void LocalQuestTop::CreateCampaignUpdate() {
  m_CampaignUpdate = [this](int type, int dropItemType, int expType) {
    return !m_StageList.empty() && std::ranges::all_of(m_StageList, [&](const Stage& stage) {
      return QuestCampaignObj::IsLive(QuestType::Local, stage->stage_id, type, dropItemType, expType);
    });
  };
  UpdateCampaign();
}

void LocalQuestTop::CreateCampaignIndex() {
  std::vector<BadgeFrames::Badges> badges;
  for (const Stage& stage : m_StageList) badges.push_back(BadgesOf(*stage));
  m_CampaignIndex = BadgeFrames::Pack(badges);
}

// Ends at once for an empty list, otherwise loops until ReleaseStageScroll() stops it. The rows
// wait for the slowest animator and then take the same tick, which keeps their badges in step.
Step LocalQuestTop::PlayCampaignAnimation() {
  using BadgeFrames::AnimationState;
  constexpr const char* STATES[] = {"Default", "Start", "Keep", "End"};
  constexpr float BETWEEN = 0.1f;
  const auto isMoving = [](const StageListNode& node) { return node.m_CampaignAnimator->Time() <= 1; };
  std::vector<AnimationState> states(m_StageNode.size(), AnimationState::Default);
  for (int tick = 0; !states.empty(); ++tick) {
    while (std::ranges::any_of(m_StageNode, isMoving)) co_await NextFrame();
    for (std::size_t i = 0; i < states.size(); ++i) {
      const int kind = BadgeFrames::KindAt(m_CampaignIndex[i], tick);
      if (kind == BadgeFrames::NONE) continue;
      states[i] = BadgeFrames::NextState(states[i], m_CampaignIndex[i], tick);
      m_StageNode[i].m_CampaignImageControl->Change(kind);
      // The number of the state picks the clip, so STATES must keep the order of AnimationState.
      m_StageNode[i].m_CampaignAnimator->Play(STATES[static_cast<int>(states[i])], 0);
    }
    co_await Seconds(BETWEEN);
  }
}

}  // namespace game
