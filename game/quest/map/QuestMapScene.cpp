/*
 * Gives the map scenes a common camera offset, a test for leaving and the texts for nodes that
 * stay shut. SetUp puts a map in front, and SetCameraDepth can move it later because m_BaseDepth
 * remembers the offset in force. The free functions need no scene, only the tables and the user
 * data.
 */
#include "game/quest/map/QuestMapScene.h"

#include "game/frame/Common.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/util/Objects.h"

namespace game {

void QuestMapScene::SetUp() {
  SetCameraDepth(Util::LargestCameraDepth());
}

void QuestMapScene::SetCameraDepth(float depth) {
  for (const Ref<Camera>& camera : Need("Camera")->GetAllBelow<Camera>()) {
    // Taking off the old base makes a second call replace the first, not add to it: a camera at 12
    // on base 10 goes to 32 for depth 30 and keeps its distance of 2.
    camera->SetDepth(camera->Depth() - m_BaseDepth + depth);
  }
  m_BaseDepth = depth;
}

void QuestMapScene::ShowTitle(std::string title) {
  m_Common->SetSceneNameAndAnimIn(std::move(title));
  m_Common->InitSelect();
}

bool QuestMapScene::IsLeaving(QuestSelect::SlideBarExec own) const {
  return m_CommonStatus >= 1 || (m_SlideBarTapFunc && m_SlideBarTapFunc(own));
}

Step QuestMapScene::WaitReserved() {
  while (m_Reserve.Any()) co_await NextFrame();
}

bool QuestMapScene::FitMovement(ScrollArea& area) {
  const Node &content = *area.Content(), &view = *area.Viewport();
  const bool isLong = area.Vertical() ? content.Height() > view.Height() : content.Width() > view.Width();
  area.SetMovement(isLong ? ScrollArea::Movement::ELASTIC : ScrollArea::Movement::CLAMPED);
  return isLong;
}

bool IsPlayedOut(const MMainQuestArea::One& node) {
  const UserData& user = *UserData::Get();
  const Row<MMainQuestArea::One> today =
      Nodes().GetStageArea(node.stage_id, node.area_id, user.IsPickupStage(node.stage_id));
  // Limit and count both come from today's node, which may be another row than the one passed in.
  // A day_limit of 0 means no limit.
  return today && today->day_limit > 0 && user.QuestPlayCount(today->quest_id) >= today->day_limit;
}

// The first node of a stage waits for the end of the stage before.
std::string LockedNodeText(int stage_id, int area_id) {
  Row<MMainQuestArea::One> before = Nodes().GetStageArea(stage_id, area_id - 1, false);
  if (!before) {
    const std::vector<Row<MMainQuestArea::One>> earlier = Nodes().GetStageAreaList(stage_id - 1, false);
    if (!earlier.empty()) before = earlier.back();
  }
  const std::string text = Format(MasterData::Texts().impossible_select_clear(), before ? before->name : "");
  return ReplaceAll(text, "|", "\n");
}

std::string PlayedOutText() {
  return ReplaceAll(MasterData::Texts().impossible_select_count(), "|", "\n");
}

}  // namespace game
