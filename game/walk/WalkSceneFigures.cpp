// The figures of a walk: where they stand, what a tap does, and all that scripts can ask of them.
#include "engine/base/Clock.h"
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MSpinePairMotion.h"
#include "game/player/Tables.h"
#include "game/util/ConstData.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"
#include "game/walk/WalkScene.h"
#include "game/walk/data/MWalkInit.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {
namespace {

constexpr int STAND = StoryMiniChara::MOTION_TYPE_DEFAULT_STAND, MOVE = StoryMiniChara::MOTION_TYPE_MOVE;
// ANY_WAY leaves the direction open: AddChara then draws left or right by lot, and MoveTagetPos
// sets no direction at all.
constexpr int TO_RIGHT = StoryMiniChara::MC_DIRECTION_E, TO_LEFT = StoryMiniChara::MC_DIRECTION_W,
              ANY_WAY = -1;
constexpr int DATE_MARK = 15, GIFT_MARK = 16;

// Of its button.
float HeightOf(int type) {
  // Any type other than cat or child gets the grown-up height, including figures that are not
  // listed, for which AddChara passes NORMAL.
  constexpr float CAT = 140, CHILD = 215, GROWN_UP = 280;
  if (type == MMiniCharaList::Type::CAT) return CAT;
  return type == MMiniCharaList::Type::CHILD ? CHILD : GROWN_UP;
}

// Faces the figure along `way`, of which only x and y count. AT_ONCE snaps to a direction and
// ignores the speed; the other two turn gradually, RESERVED passing the turn on as reserved.
void TurnAlong(StoryMiniChara& figure, Vec3 way, float speed, WalkScene::TurnTime time) {
  const float angle = StoryMiniChara::GetDirection(Vec2(way));
  if (time == WalkScene::TurnTime::AT_ONCE) return figure.SetDirection(StoryMiniChara::GetDirectionID(angle));
  figure.SetTurnAngle(angle, speed, time == WalkScene::TurnTime::RESERVED);
}

}  // namespace

// --- Placing ---

void WalkScene::CreateChara(Location location, bool isEntry) {
  // Goes through the stage's spots in table order and fills the slots from 0 without gaps. If spot
  // 0 is the heroine's, spot 1 lies in the right half and spot 2 in the left, then the left half
  // gets her in slot 0 and spot 2's figure in slot 1. Other methods look for her in slot 0, so her
  // spot has to be the first one filled.
  constexpr int HEROINES_SPOT = 0;
  ShowArrow();
  for (CharaList& slot : CharaLists) slot.Init();
  const Sides& sides = walkCharaList->setCharaOnes;
  // Sides are counted from 0, locations from 1. If only one side was drawn, the right half (2 <= 1
  // fails) gets an empty one and the heroine walks alone.
  const WalkCharaList::Side side =
      location <= std::ssize(sides) ? sides[location - LEFT] : WalkCharaList::Side();
  const auto spots = OrEmpty(MasterData::Get()->mWalkInit).GetChapterList(chapter_id);

  int count = 0;
  for (int index = 0; index < std::ssize(spots) && count < CHARA_NUM; ++index) {
    const MWalkInit::One& spot = *spots[index];
    const Vec2 place(spot.pos_x, spot.pos_y);
    if (spot.location == HEROINES_SPOT) {
      const SetCharaOne heroine{.id = -1, .chara_id = HEROINE};
      // On entry she stands on her own spot. After a change she comes in at the end of the street,
      // at the place that SetChangePos noted before her old figure was released.
      if (isEntry) {
        AddChara(count++, heroine, place, ANY_WAY);
      } else {
        AddChara(count++, heroine, location == LEFT ? LeftInitPos : RightInitPos,
                 location == LEFT ? TO_LEFT : TO_RIGHT);
      }
      continue;
    }
    // draw_index counts all spots of the stage, the heroine's and the other half's included, so it
    // is compared with index and not with count.
    const auto who = std::ranges::find(side, index, &SetCharaOne::draw_index);
    // A spot for which nobody was drawn, or a figure id of 0 or less, stays empty and uses up no
    // slot.
    if (who != side.end() && who->chara_id > 0 && spot.location == location)
      AddChara(count++, *who, place, ANY_WAY);
  }
}

void WalkScene::AddChara(int index, const SetCharaOne& who, Vec2 place, int direction) {
  constexpr float SCALE = 15, MARKS_OVER_A_CAT = -0.2f;
  CharaList& slot = CharaLists[index];
  slot.obj->SetActive(true);
  slot.charaSpineObj = Instantiate(LoadTemplate("Prefab/Walk/MiniChara"), slot.obj);
  slot.charaSpineObj->SetName(Format("StoryMiniChara_{0}", who.chara_id));

  const auto body = MasterData::Find(&MasterData::mMiniCharaList, who.chara_id);
  slot.charaSpine = std::make_unique<StoryMiniChara>();
  StoryMiniChara& figure = *slot.charaSpine;
  figure.SetObject(OwnLoader(), slot.charaSpineObj,
                   body && body->type == MMiniCharaList::Type::CAT ? MARKS_OVER_A_CAT : 0, 0);
  figure.SetChara(who.chara_id, who.chara_id, StoryMiniChara::FACE_TYPE_DEFAULT, who.costume,
                  StoryMiniChara::MC_DIRECTION_S, place.x, place.y, false);
  figure.Load(-1, SCALE);
  Util::SetLayer(*slot.charaSpineObj, ConstData::Layer_Staff());
  // A given direction wins; otherwise it is left or right by lot.
  figure.SetDirection(direction != ANY_WAY ? direction : Util::RandBool() ? TO_RIGHT : TO_LEFT);
  // The name means asphalt.
  figure.SetMoveSe("アスファルト");

  slot.id = who.id;
  // npcMove and MoveInitPos go by this place, so it must be where the figure first stands.
  slot.init_pos_x = place.x;
  slot.init_pos_y = place.y;
  slot.SetButton(index, who.chara_id, HeightOf(body ? body->type : MMiniCharaList::Type::NORMAL));
  slot.Update(0);  // looks the right way before it is seen
}

void WalkScene::ReleaseChara() {
  for (CharaList& slot : CharaLists) {
    slot.ReleaseSpine();
    slot.obj->SetActive(false);
  }
}

// Only x comes from the marks; y is the figure's own, so it leaves on a level line and comes in at
// the same height. With marks at x 700 and -700 and the heroine at y -120, going right takes her
// to (700, -120), and she enters the next half at (-700, -120).
void WalkScene::SetChangePos(int slot) {
  const StoryMiniChara* figure = Figure(slot);
  if (!figure) return;
  LeftInitPos = {LeftInitTf->LocalPosition().x, figure->nowPosition_.y};
  RightInitPos = {RightInitTf->LocalPosition().x, figure->nowPosition_.y};
}

void WalkScene::SetItemGet() {
  for (CharaList& slot : CharaLists) {
    // Set anew for each slot, so an empty one loses a flag left from the half before.
    slot.isFanFlag = slot.charaSpine && walkCharaList->HasItem(slot.id);
    if (slot.isFanFlag) slot.charaSpine->SetEmocon(GIFT_MARK, true);
  }
}

void WalkScene::SetDateEvent() {
  // A debug list goes by the stage being walked, any other by the stage the player has selected.
  const int stage = walkCharaList->DBG_Flag ? chapter_id : UserData::Get()->m_SelectStage;
  for (CharaList& slot : CharaLists) {
    if (!slot.charaSpine || !WalkCharaList::HasDate(slot.id, stage)) continue;
    StoryMiniChara& figure = *slot.charaSpine;
    const bool isShown = figure.nowEmoconID_ == DATE_MARK && !figure.isEmoconEndFlag_;
    if (!isShown) figure.SetEmocon(DATE_MARK, true);  // it pops up anew each time
  }
}

// --- Each frame ---

void WalkScene::UpdateChara(int index) {
  CharaList& slot = CharaLists[index];
  if (!slot.IsShown()) return;
  slot.Update(clock::FrameSeconds());
  const bool isChanging = mainExec_ == MainExec::CHANGE_MAP;
  // PushCheck stands first because it also clears the tap. A tap during a change or a meeting is
  // thus used up and does not send the heroine off later.
  if (slot.PushCheck() && !isChanging && index != HEROINE && !trgger->isOn) {
    SetCharaAttentionTurn(HEROINE, index, TURN_SPEED);
    SetMyCharaTargetPos(HEROINE, index, WALK_SPEED);
  }
  // During a change the flag stays up for ChangeHalfStep, but the target is dropped all the same.
  // After that isMoveCheck no longer counts this figure as on its way.
  if (!slot.charaSpine->isMoveaArivalFlag_) return;
  if (!isChanging) Arrive(slot);
  slot.target_index = -1;
}

// Touches meet the figures in the order in which they are drawn.
void WalkScene::OrderButtons() {
  std::vector<const CharaList*> shown;
  for (const CharaList& slot : CharaLists) {
    if (slot.IsShown()) shown.push_back(&slot);
  }
  // The largest z comes first and the smallest last. The sort is stable, so figures at equal depth
  // keep their slot order and do not swap places from frame to frame.
  std::ranges::stable_sort(shown, std::greater(),
                           [](const CharaList* slot) { return slot->charaSpine->nowPosition_.z; });
  if (std::ranges::is_sorted(shown, {}, [](const CharaList* slot) { return slot->obj->Index(); })) return;
  // Each is sent to the end in turn, which leaves them in sorted order: slots 0, 1 and 2 at z 30,
  // 10 and 20 end up as 0, 2, 1. The check above spares this work when nothing has changed.
  for (const CharaList* slot : shown) slot->obj->SetIndex(std::numeric_limits<int>::max());
}

void WalkScene::Arrive(CharaList& mover) {
  // Cleared even when there is no target, or a figure that merely strolled would arrive again
  // every frame.
  mover.charaSpine->isMoveaArivalFlag_ = false;
  if (!Figure(mover.target_index)) return;
  const CharaList& target = CharaLists[mover.target_index];
  SetCharaAttentionTurn(mover.index, target.index, TURN_SPEED);
  SetCharaAttentionTurn(target.index, mover.index, TURN_SPEED);
  // Standing also cuts short what the target was performing.
  SetMotion(target.index, STAND);
  // Others who meet just face each other; only the heroine's arrival at somebody else sets off a
  // script.
  if (mover.chara_id != HEROINE || target.chara_id == HEROINE) return;
  trgger->TriggerOn();
  trgger->tag_id = target.id;
  trgger->chara_id = mover.chara_id;
  trgger->target_id = target.chara_id;
  trgger->target_index = target.index;
}

// --- Moving ---

void WalkScene::SetMoveIndex(int slot, float x, float y, float speed, bool isReserved, int motion_id) {
  if (StoryMiniChara* figure = Figure(slot)) figure->SetMove(x, y, speed, isReserved, motion_id);
}

void WalkScene::SetMove(int chara_id, float x, float y, float speed, bool isReserved, int motion_id) {
  for (StoryMiniChara* figure : FiguresOf(chara_id)) figure->SetMove(x, y, speed, isReserved, motion_id);
}

void WalkScene::SetMoveTarget(int chara_id, int target) {
  // The mover is named by its figure, but the target by its slot.
  if (CharaList* slot = GetChara(chara_id)) slot->target_index = target;
}

void WalkScene::MoveInitPos(int slot, float speed) {
  if (Figure(slot))
    MoveTagetPos(slot, speed, {CharaLists[slot].init_pos_x, CharaLists[slot].init_pos_y}, ANY_WAY);
}

void WalkScene::SetMyCharaTargetPos(int slot, int target, float speed) {
  constexpr float BESIDE = 100;
  StoryMiniChara *mover = Figure(slot), *other = Figure(target);
  if (!mover || !other) return;
  const Vec3 place = other->nowPosition_;
  other->SetPos(place.x, place.y);  // stops where it is
  // Stops 100 short on the side it comes from: for a target at x 300, a mover at 50 goes to 200
  // and one at 500 goes to 400. At equal x it takes the left side.
  SetMoveIndex(slot, place.x + (mover->nowPosition_.x > place.x ? BESIDE : -BESIDE), place.y, speed, false,
               MOVE);
  SetMoveTarget(CharaLists[slot].chara_id, target);
}

void WalkScene::MoveTagetPos(int slot, float speed, Vec2 place, int direction) {
  StoryMiniChara* figure = Figure(slot);
  if (!figure) return;
  figure->SetMove(place.x, place.y, speed, false, MOVE);
  if (direction < 0) return;
  // The direction is set at once, and the turn is given the same goal, so an earlier turn does not
  // pull the figure elsewhere. The walking speed serves for the turn too.
  figure->SetDirection(direction);
  figure->SetTurn(direction, speed, false);
}

void WalkScene::npcMove(int index) {
  constexpr float REACH_X = 150, REACH_Y = 20, SPEED = 300;
  if (!Figure(index)) return;
  CharaList& slot = CharaLists[index];
  slot.CutPerformance();
  slot.charaSpine->ResetActionFlag();
  // Measured from its own spot and not from where it stands, so repeated strolls cannot add up.
  // From a spot at (400, -50) it stays within x 250 to 550 and y -70 to -30.
  SetMoveIndex(index, slot.init_pos_x + Util::RandFloat(-REACH_X, REACH_X),
               slot.init_pos_y + Util::RandFloat(-REACH_Y, REACH_Y), SPEED, false, MOVE);
}

bool WalkScene::isMoveCheck(int index) const {
  return std::ranges::none_of(
      CharaLists, [=](const CharaList& slot) { return slot.IsShown() && slot.target_index == index; });
}

// --- Turning ---

void WalkScene::SetCharaAttentionTurn(int slot, int target, float speed, TurnTime time) {
  StoryMiniChara *figure = Figure(slot), *other = Figure(target);
  if (figure && other) TurnAlong(*figure, other->nowPosition_ - figure->nowPosition_, speed, time);
}

void WalkScene::SetCharaAttentionTurn2(int chara_id, int target_id, float speed, TurnTime time) {
  // An unknown id becomes slot -1, for which Figure returns null, so nothing turns.
  SetCharaAttentionTurn(GetTalkIndex(chara_id), GetTalkIndex(target_id), speed, time);
}

void WalkScene::SetCharaIgnoreTurn(int chara_id, int target_id, float speed, TurnTime time) {
  StoryMiniChara *figure = Figure(GetTalkIndex(chara_id)), *other = Figure(GetTalkIndex(target_id));
  // The difference is taken the other way round than for attention, which turns the back: a figure
  // at x 100 with the other at 300 gets -200 and looks left.
  if (figure && other) TurnAlong(*figure, figure->nowPosition_ - other->nowPosition_, speed, time);
}

// --- Motions, faces and marks ---

void WalkScene::SetMotion(int slot, int motion_id, int loopCount) {
  constexpr int FACES_FOLLOW_MOTIONS = ConstData::Version_1_09_10;
  StoryMiniChara* figure = Figure(slot);
  if (!figure) return;
  figure->SetAction(motion_id, STAND, true, false, loopCount);
  figure->isFaceDafaultFlag = true;
  const auto& faces = MasterData::Get()->mSpinePairMotion;
  // The face follows the motion only if the table is there, the server is recent enough and the
  // table pairs this motion with a face; otherwise the face is not set here.
  if (faces && ConstData::ServerVersion >= FACES_FOLLOW_MOTIONS && faces->IsFaceMotion(motion_id))
    figure->SetExpressionFace(faces->Exchange(motion_id));
  if (motion_id == STAND) CharaLists[slot].CutPerformance();
  figure->ResetActionFlag();
}

void WalkScene::SetCharaSigleAction(int chara_id, int action_id, int back_action_id) {
  for (StoryMiniChara* figure : FiguresOf(chara_id)) {
    // The flags are reset before the action is set, whereas SetMotion resets them afterwards. Keep
    // the order, since CheckActionChara reads the action flag.
    figure->ResetActionFlag();
    figure->SetAction(action_id, back_action_id, true, false, 0);
  }
}

void WalkScene::SetCharaContinuationAction(int chara_id, int action_id) {
  // The action is its own successor, so it goes on until something else is set.
  for (StoryMiniChara* figure : FiguresOf(chara_id)) figure->SetAction(action_id, action_id, true, true, 0);
}

void WalkScene::SetCharaFace(int chara_id, int face_id) {
  for (StoryMiniChara* figure : FiguresOf(chara_id)) figure->SetExpressionFace(face_id);
}

void WalkScene::SetCharaEmocon(int chara_id, int emocon_id) {
  for (StoryMiniChara* figure : FiguresOf(chara_id)) figure->SetEmocon(emocon_id, true);
}

void WalkScene::SetCharaEmocon2(int walk_id, int emocon_id) {
  if (const CharaList* slot = GetCharaOne(walk_id)) slot->charaSpine->SetEmocon(emocon_id, true);
}

void WalkScene::EraseCharaEmocon(int chara_id) {
  for (StoryMiniChara* figure : FiguresOf(chara_id)) figure->EraseEmocon();
}

void WalkScene::EraseCharaEmocon2(int walk_id) {
  // Figures without a row have the id -1, so a negative id would find the heroine or an empty
  // slot.
  if (const CharaList* slot = walk_id < 0 ? nullptr : GetCharaOne(walk_id)) slot->charaSpine->EraseEmocon();
}

// --- Questions ---

StoryMiniChara* WalkScene::Figure(int slot) const {
  // Takes any number, so callers may pass -1 or a target_index unchecked. The slot keeps
  // ownership; do not hold the pointer past ReleaseChara.
  return slot >= 0 && slot < std::ssize(CharaLists) && CharaLists[slot].IsShown()
             ? CharaLists[slot].charaSpine.get()
             : nullptr;
}

std::vector<StoryMiniChara*> WalkScene::FiguresOf(int chara_id) const {
  std::vector<StoryMiniChara*> figures;
  for (const CharaList& slot : CharaLists) {
    // Unlike Figure, this includes figures that are hidden at the moment, and one id may yield
    // several.
    if (slot.charaSpine && slot.chara_id == chara_id) figures.push_back(slot.charaSpine.get());
  }
  return figures;
}

WalkScene::CharaList* WalkScene::GetChara(int chara_id) {
  const int slot = GetTalkIndex(chara_id);
  return Figure(slot) ? &CharaLists[slot] : nullptr;
}

WalkScene::CharaList* WalkScene::GetCharaOne(int walk_id) {
  const auto slot = std::ranges::find(CharaLists, walk_id, &CharaList::id);
  // A hidden figure is found too, while GetChara returns only one that is shown.
  return slot != CharaLists.end() && slot->charaSpine ? &*slot : nullptr;
}

int WalkScene::GetTalkIndex(int chara_id) const {
  const auto slot = std::ranges::find(CharaLists, chara_id, &CharaList::chara_id);
  return slot == CharaLists.end() ? -1 : slot->index;
}

template <class Test>
bool WalkScene::AnyFigure(Test test) const {
  // std::invoke lets a test be either a flag of the figure or a function that takes it.
  return std::ranges::any_of(CharaLists, [&](const CharaList& slot) {
    return slot.IsShown() && std::invoke(test, *slot.charaSpine);
  });
}

bool WalkScene::CheckMoveChara() const {
  return AnyFigure(&StoryMiniChara::isMoveFlag_);
}

bool WalkScene::CheckTurnChara() const {
  return AnyFigure(&StoryMiniChara::isTurnFlag_);
}

bool WalkScene::CheckActionChara() const {
  return AnyFigure([](const StoryMiniChara& one) {
    // An endless loop does not count, or a script waiting for the end would wait forever. A loop
    // with 3 rounds left counts; one with 0 does not.
    return one.isActionFlag_ && (!one.isActionLoopFlag_ || one.isActionLoopCnt_ > 0);
  });
}

bool WalkScene::CheckSeCahnel(int channel) const {
  return AnyFigure(
      [=](const StoryMiniChara& one) { return one.isActionSeFlag_ && one.isActionSeChannel_ == channel; });
}

}  // namespace game
