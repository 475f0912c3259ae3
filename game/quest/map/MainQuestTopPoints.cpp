/*
 * Builds, animates and clears the belt of map points for the selected stage. CreateMapPoint throws
 * the old belt away, lays out points and the marks between them in order, and leaves it deaf to
 * touches until MapPointAnim or ShowBeltAtOnce has shown it. A tap on a point only writes
 * m_SelectArea and m_MainExec, which the page's main loop picks up later. The point and mark lists
 * are shared by building, animation and refresh, so they must be filled and emptied together.
 */
#include "game/frame/ScreenParts.h"
#include "game/player/QuestFare.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/ui/ImageControl.h"

namespace game {
namespace {

constexpr Color SEALED_AREA_COLOR{0.6f, 0.6f, 0.6f, 1};
constexpr char NORMAL_LOOK[] = "Button/Button/Normal", DISABLE_LOOK[] = "Button/Button/Disable";

// Multiplies the present colours, so a white part becomes 0.6 grey and keeps its alpha. Darkening
// the same part twice would give 0.36, so the lists passed for one look must not overlap.
void Darken(Node& look, std::initializer_list<const char*> parts) {
  for (const char* part : parts) {
    for (const Ref<Graphic>& graphic : look.Need(part)->GetAllBelow<Graphic>()) {
      const Color &own = graphic->GetColor(), &by = SEALED_AREA_COLOR;
      graphic->SetColor({own.r * by.r, own.g * by.g, own.b * by.b, own.a * by.a});
    }
  }
}

// Each bit of missions stands for one star, lowest bit first: 5 is binary 101 and lights Rank1 and
// Rank3.
void ShowStars(Node& look, int missions) {
  for (int star = 0; star < 3; ++star) {
    look.Need<ImageControl>(Format("RankLabel/Rank{0}", star + 1))->Change((missions >> star) & 1);
  }
}

}  // namespace

// --- Building it ---

Step MainQuestTop::CreateMapPoint() {
  // Touches stay off while the belt is rebuilt, so no tap can reach a point that is being
  // destroyed or is not yet in place.
  m_BeltCanvasGroup->SetCatchesTouches(false);
  ReleaseMapPoint();
  UpdateStageFanRate();
  if (IsExistWalk()) {
    // The walkers must be renewed before UpdateWalkData, whose marks are worked out from them.
    SetWalkChara();
    UpdateWalkData();
  }
  m_CreateedMapPointStageID = UserData::Get()->m_SelectStage;
  UpdateTabs();

  const Belt belt(m_MainQuestAreaList, [](int quest_id) { return UserData::Get()->IsClearMap(quest_id); });
  for (std::size_t i = 0; i < belt.points.size(); ++i) {
    // The mark goes in before its point, so the children stand in reading order. There is one mark
    // fewer than points, and mark i follows point i; MapPointAnim relies on this.
    if (i > 0) AddNextMark(belt.points[i - 1], belt.points[i]);
    AddPoint(belt.points[i]);
  }
  if (belt.hasFiller) m_EmptyNodeObj.push_back(Instantiate(r_EmptyPointBaseObj, m_ScrollContent));
  PlayOnAllPoints("Wait");
  UpdateSidePanels();

  // The new children need a frame to be laid out before the content's width can be compared with
  // the view. Position 1 is the right end, where the latest points are.
  co_await NextFrame();
  if (FitMovement(*m_ScrollRect)) m_ScrollRect->SetHorizontalPosition(1);
  UpdatePointCampaign();
}

void MainQuestTop::AddPoint(const Belt::Point& point) {
  const UserData& user = *UserData::Get();
  const Area& node = point.node;
  const bool isConcert = node->area_type == AreaType::CONCERT, isLarge = node->area_type == AreaType::LARGE;
  // Any type other than concert and large gets the small prefab.
  const Ref<Node> obj = Instantiate(isConcert ? r_ConcertPointBaseObj
                                    : isLarge ? r_LargePointBaseObj
                                              : r_SmallPointBaseObj,
                                    m_ScrollContent);
  obj->SetName(Format("Point{0}", node->area_id));
  // A button that is switched off shows its other look.
  const bool isOff = point.isSealedConcert && !point.isLocked;
  Node& look = *obj->Need(isOff ? DISABLE_LOOK : NORMAL_LOOK);
  FillLook(look, node);
  // An area that cannot be played shows no stars, whatever the player's record says.
  ShowStars(look, point.IsPlayable() ? user.GetClearMapMission(node->quest_id) : 0);
  look.Need("Lock")->SetActive(point.isLocked);

  if (isConcert) {
    if (point.isSealedConcert) SealedConcertArea(look);
    // The icon is taken from the normal look even if the other one is on show, and stays hidden
    // until the entry in m_ServiceTime is used to switch it on.
    const Ref<Node> visit = obj->Need(NORMAL_LOOK)->Need("VisitIcon");
    visit->SetActive(false);
    m_ServiceTime.push_back({visit, visit->Need<Label>("txt_time")});
  } else {
    // The entry keeps a pointer to the look, so it must not outlive the point's node.
    m_ListPointCampaign.emplace_back(&look, node).Update();
    ShowFanGauge(*look.Need("GaugeFrame"), user.GetQuestFanCompleteRate(node->quest_id));
    look.Need("NextIcon")->SetActive(!point.isCleared);
    if (point.isLocked) (isLarge ? SealedLargeArea : SealedSmallArea)(look);
  }
  // Stored under the area id, by which UpdateFanRate finds the point again. The animator is that
  // of the look chosen above, so it is the visible one that moves.
  m_NodeObj[node->area_id] = {obj, look.Get<Animator>()};

  const Ref<UIOCommonButton> button = obj->Need<UIOCommonButton>("Button");
  button->SetScrollRect(m_ScrollRect);
  button->SetDragDistance(true, DRAG_DISTANCE).SetActive(!isOff);
  // Copies the id and the lock, because the belt's points are gone by the time of a tap. A locked
  // area leaves m_SelectArea as it was.
  button->SetOnClick([this, area_id = node->area_id, isLocked = point.isLocked] {
    if (!isLocked) m_SelectArea = area_id;
    m_MainExec = isLocked ? MainExec::SEALED_AREA : MainExec::SELECT_AREA;
  });
}

// Small points have no name frame and show instead, through their base, whether the area can be
// played only once. An area without an icon address keeps the prefab's picture.
void MainQuestTop::FillLook(Node& look, const Area& node) {
  if (node->area_type == AreaType::SMALL) {
    look.Need<ImageControl>("Base")->Change(node->is_one_time);
  } else {
    look.Need<Label>("NameFrame/Text")->SetText(node->map_name);
  }
  look.Need<Label>("Lp/LpText")->SetText(Format("{0}", QuestFare(*node).Of(1)));
  const std::string icon = IconAddress(node);
  if (!icon.empty()) LoadAddressableTexture(OwnLoader(), look.Need<RawImage>("Icon"), icon);
}

void MainQuestTop::AddNextMark(const Belt::Point& from, const Belt::Point& to) {
  const bool isSmall = to.node->area_type == AreaType::SMALL;
  const Ref<Node> mark = Instantiate(isSmall ? r_SmallNextBaseObj : r_LargeNextBaseObj, m_ScrollContent);
  // The mark's picture tells whether the point before it is cleared. It pulses only where the next
  // point is open but not yet cleared, which is where the player should go on.
  mark->Need<ImageControl>("Anim/Image")->Change(from.isCleared);
  if (!to.isLocked && !to.isCleared) mark->Need<Animator>("Anim/Image")->Play("Play");
  // This is the outer animator, which brings the mark in; the one played above belongs to the
  // image inside it.
  m_NextNodeObj.push_back({mark, mark->Need<Animator>("Anim")});
}

void MainQuestTop::ReleaseMapPoint() {
  // Each list is emptied before its nodes are destroyed, so nothing can find a dying node through
  // the members. The campaign and service lists point into the same nodes and have to go with
  // them.
  for (const auto& [area_id, point] : std::exchange(m_NodeObj, {})) Destroy(point.m_Obj);
  for (const MapPoint& mark : std::exchange(m_NextNodeObj, {})) Destroy(mark.m_Obj);
  for (const Ref<Node>& filler : std::exchange(m_EmptyNodeObj, {})) Destroy(filler);
  m_ListPointCampaign.clear();
  m_ServiceTime.clear();
}

void MainQuestTop::SealedSmallArea(Node& look) {
  Darken(look, {"Base", "Icon", "GaugeFrame", "RankLabel", "Lp"});
}

void MainQuestTop::SealedLargeArea(Node& look) {
  SealedSmallArea(look);
  Darken(look, {"NameFrame"});
}

void MainQuestTop::SealedConcertArea(Node& look) {
  // No gauge here, since AddPoint gives concerts none; that is why the list for small areas is not
  // reused.
  Darken(look, {"Base", "Icon", "RankLabel", "NameFrame", "Lp"});
}

// --- Showing it ---

// Only the last points can be seen coming.
Step MainQuestTop::MapPointAnim() {
  constexpr int IN_VIEW = 4;
  constexpr float BETWEEN = 0.1f, AFTER_LAST = 0.3f;
  std::vector<std::pair<int, MapPoint>> points(m_NodeObj.begin(), m_NodeObj.end());
  // Sorting by area id restores the belt's order, which the marks already have, so that point i
  // and mark i belong together.
  std::ranges::stable_sort(points, {}, [](const auto& point) { return point.first; });
  const int count = static_cast<int>(points.size());
  // With six points the first two and their marks take their final state at once, the next three
  // come in with their marks 0.1 seconds apart, and the last plays its own entrance. An empty belt
  // skips the loop and still gets its touches back.
  for (int i = 0; i < count; ++i) {
    const Ref<Animator> point = points[i].second.m_Anim;
    if (i == count - 1) {
      point->Play("New", 0);
      co_await Seconds(AFTER_LAST);
      break;
    }
    const bool isSeen = i >= count - IN_VIEW;
    // The last point has left the loop above, so a mark with this index exists.
    for (const Ref<Animator>& part : std::array{point, m_NextNodeObj[i].m_Anim}) {
      part->Play(isSeen ? "In" : "Default", 0);
      if (isSeen) co_await Seconds(BETWEEN);
    }
  }
  m_BeltCanvasGroup->SetCatchesTouches(true);
}

void MainQuestTop::PlayOnAllPoints(std::string_view state) {
  for (const auto& [area_id, point] : m_NodeObj) point.m_Anim->Play(state, 0);
  for (const MapPoint& mark : m_NextNodeObj) mark.m_Anim->Play(state, 0);
}

// Stands in for MapPointAnim when no entrance is wanted, and like it must switch the touches back
// on.
void MainQuestTop::ShowBeltAtOnce() {
  PlayOnAllPoints("Default");
  m_BeltCanvasGroup->SetCatchesTouches(true);
}

// Refreshes a single point without rebuilding the belt. A quest that is unknown or has no point on
// the belt is passed over.
void MainQuestTop::UpdateFanRate(int quest_id) {
  const UserData& user = *UserData::Get();
  const Area node = Nodes().Get(quest_id);
  const Ref<Node> point = node ? m_NodeObj.Get(node->area_id).m_Obj : nullptr;
  if (!point) return;
  Node& look = *point->Need(NORMAL_LOOK);
  if (node->area_type != AreaType::CONCERT)
    ShowFanGauge(*look.Need("GaugeFrame"), user.GetQuestFanCompleteRate(quest_id));
  ShowStars(look, user.GetClearMapMission(quest_id));
}

}  // namespace game
