/*
 * Keeps the figures in mcList_ under their numbers and passes each request on to the actor
 * concerned, which holds the state and does the work. Time reaches the actors through Update, and
 * the Check calls then read the flags that they keep. Turns and moves can be reserved first and
 * then set off together by the SetCharaSame calls. SetTalkChara has to come before SetVoice,
 * because a voice goes to whoever is listed in talkCharaID_ at that moment. Orders also reach
 * figures that are off the stage, except where useFlag_ is tested.
 */
#include "game/story/cast/StoryMiniCharaManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "game/assets/data/MMiniCharaList.h"
#include "game/assets/data/MMiniCharaListMain.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/util/Objects.h"

namespace game {

namespace {

// Handed to Load both when a figure is placed and when its costume changes, so that the two paths
// agree.
constexpr float FIGURE_SCALE = 15;

bool IsFadingIn(const StoryMiniChara& actor) {
  return actor.fadeInFlag_;
}
bool IsFadingOut(const StoryMiniChara& actor) {
  return actor.fadeOutFlag_;
}
bool IsMoving(const StoryMiniChara& actor) {
  return actor.isMoveFlag_;
}
bool IsTurning(const StoryMiniChara& actor) {
  return actor.isTurnFlag_;
}
// An action counts only while an end is in sight. A loop with 3 rounds to go counts, a loop with a
// count of 0 does not, and neither does a motion that is followed by itself. Without this, whoever
// waits for actions to finish would wait for ever on an idle loop.
bool IsActing(const StoryMiniChara& actor) {
  const bool isEndless = (actor.isActionLoopFlag_ && actor.isActionLoopCnt_ <= 0) ||
                         actor.nowMotionID_ == actor.nextMotionID1_;  // it has nothing to go back to
  return actor.isActionFlag_ && !isEndless;
}

// Drops the third component. SetPos stores y there a second time, so distances measured with it
// would count the height twice.
Vec2 PlaceOf(const StoryMiniChara& actor) {
  return actor.nowPosition_;
}

}  // namespace

// The scene is held by reference and has to outlive the manager.
StoryMiniCharaManager::StoryMiniCharaManager(SubEvent& scene)
    : subEvent_(scene),
      parentMC_(scene.Need("MiniCharaCanvas/RectMaskMini")),
      m_Template(LoadTemplate("Prefab/Story/StoryMiniChara")) {}

void StoryMiniCharaManager::Update() {
  Update(subEvent_.GetTime(1, true));
}

void StoryMiniCharaManager::Update(float time) {
  // Null when the scene has no parent or the parent has no condition data; the props then stay as
  // they are.
  StorySubEvent::ConditionData* state = subEvent_.parent_ ? subEvent_.parent_->conditionData_.get() : nullptr;
  for (const auto& [id, actor] : mcList_) {
    if (!actor->useFlag_) continue;
    if (state) actor->SetProp(state->GetFacePartsStatus(id).acce1Flag_);  // as waist-ups carry it
    actor->Update(time, 0.2f);
    // Comes after the actor's own step, so a push cuts off the action in the state that this frame
    // has brought it to.
    if (subEvent_.isPush_) actor->EndAction();
  }
}

void StoryMiniCharaManager::CompulsionFinish() {
  for (const auto& [id, actor] : mcList_) {
    if (actor->useFlag_) actor->CompulsionFinish();
  }
}

// Each actor releases what it holds while its node still exists, then the node goes, and the list
// is emptied last because the loop runs over it. Pointers got from GetChara are dangling
// afterwards. The numbers in talkCharaID_ stay but find nobody until they are placed again.
void StoryMiniCharaManager::Reset() {
  for (const auto& [id, actor] : mcList_) {
    actor->Release();
    Destroy(actor->obj_);
  }
  mcList_.Clear();
}

// Finds figures off the stage as well, which is how AddChara brings one back. The list keeps
// ownership; the pointer holds until Reset.
StoryMiniChara* StoryMiniCharaManager::Find(int mc_id) const {
  const auto* actor = mcList_.Find(mc_id);
  return actor ? actor->get() : nullptr;
}

StoryMiniChara* StoryMiniCharaManager::GetChara(int mc_id) const {
  Actor* actor = Find(mc_id);
  return actor && actor->useFlag_ ? actor : nullptr;
}

// Gathers the numbers on the stage first, since the list also holds those that have left it. With
// three present the draw is between 0 and 2. The test for an empty list must come before the draw,
// which would otherwise have -1 as its upper bound.
int StoryMiniCharaManager::GetRandomMCID() const {
  std::vector<int> present;
  for (const auto& [id, actor] : mcList_) {
    if (actor->useFlag_) present.push_back(id);
  }
  return present.empty() ? -1 : present[random::Between(0, static_cast<int>(present.size()) - 1)];
}

// --- On and off ---

void StoryMiniCharaManager::AddChara(std::shared_ptr<SvrAssetManager> svr, int mc_id, int spine_id,
                                     int coord_id, float pos_x, float pos_y, int dir_id, bool transparent) {
  // A known number gets its old actor and node back, with a new place, direction and costume. On
  // this path svr and spine_id are not used: they count only when the number is placed for the
  // first time.
  Actor* actor = Find(mc_id);
  if (actor) {
    actor->SetPos(pos_x, pos_y);
    actor->SetDirection(dir_id);
    if (actor->obj_) actor->obj_->SetActive(true);
    actor->SetUseFlag(true);
    // Loading again is needed only when SetCoord returns true.
    if (actor->SetCoord(coord_id)) Dress(*actor);
    // Fades left over from the last appearance are called off, so that they do not work against
    // the alpha set at the end.
    actor->SetFadeInFlag(false);
    actor->SetFadeOutFlag(false);
  } else {
    const Ref<Node> obj = Instantiate(m_Template, parentMC_);
    // Leaves before anything is stored, so CheckChara stays false for this number and a later call
    // can try again.
    if (!obj) return;
    obj->SetName(Format("StoryMiniChara_{0}", mc_id));
    Util::TakeLayer(*obj);
    // The list takes ownership first; the plain pointer is then fetched from it, so that both
    // branches end with a valid actor for SetAlpha.
    mcList_.Set(mc_id, std::make_unique<Actor>());
    actor = Find(mc_id);
    actor->SetObject(std::move(svr), obj, 0, 0);
    actor->SetChara(mc_id, spine_id, Actor::FACE_TYPE_DEFAULT, coord_id, dir_id, pos_x, pos_y, false);
    actor->SetDirection(dir_id);
    // Dress goes by the actor's spine number, so it has to follow SetChara.
    Dress(*actor);
  }
  // A transparent figure is on the stage and counts as in use, but stays unseen until something
  // such as SetFadeIn brings it out.
  actor->SetAlpha(transparent ? 0 : 1);
}

// What goes on four legs has its icons lower.
void StoryMiniCharaManager::Dress(Actor& actor) {
  actor.Load(-1, FIGURE_SCALE);
  // The main list has precedence: a spine number found there keeps its icon height, even if the
  // other list has a row of type CAT for it.
  if (MasterData::Find(&MasterData::mMiniCharaListMain, actor.nowSpineID_)) return;
  const auto row = MasterData::Find(&MasterData::mMiniCharaList, actor.nowSpineID_);
  if (row && row->type == MMiniCharaList::Type::CAT) actor.SetEmoconOffset(-1);
}

void StoryMiniCharaManager::EraseChara(int mc_id) {
  if (Actor* actor = Find(mc_id)) actor->EraseChara();
}

void StoryMiniCharaManager::EraseAllChara() {
  for (const auto& [id, actor] : mcList_) actor->EraseChara();
}

void StoryMiniCharaManager::SetReservationEraseChara(int mc_id) {
  if (Actor* actor = Find(mc_id)) actor->SetReservationErase();
}

void StoryMiniCharaManager::SetReservationEraseAllChara() {
  for (const auto& [id, actor] : mcList_) actor->SetReservationErase();
}

// --- Looks ---

void StoryMiniCharaManager::SetCharaFace(int mc_id, int face_id) {
  if (Actor* actor = Find(mc_id)) actor->SetExpressionFace(face_id);
}

void StoryMiniCharaManager::SetCharaMouthType(int mc_id, int type) {
  if (Actor* actor = Find(mc_id)) actor->SetMouthType(type);
}

// Text that is no number is ignored here, whereas SetTalkChara reads it as 0.
void StoryMiniCharaManager::SetMouthNormal(std::string_view mc_id) {
  if (const auto id = ReadInt(mc_id)) SetMouthNormal(*id);
}

void StoryMiniCharaManager::SetMouthDefault(std::string_view mc_id) {
  if (const auto id = ReadInt(mc_id)) SetMouthDefault(*id);
}

// The number is compared before SetCoord is called, so the others keep their costume. Load is
// enough here without Dress, because the icon height depends on the spine number, which a change
// of costume leaves alone.
void StoryMiniCharaManager::SetCharaCoord(int mc_id, int coord_id) {
  for (const auto& [id, actor] : mcList_) {
    if ((mc_id < 0 || id == mc_id) && actor->SetCoord(coord_id)) actor->Load(-1, FIGURE_SCALE);
  }
}

void StoryMiniCharaManager::SetColor(int mc_id, const Color& color) {
  if (Actor* actor = Find(mc_id)) actor->SetColor(color);
}

// The divisor is a float because whole-number division would turn everything below 255 into 0. A
// value of 51 becomes 0.2. Nothing is clamped, so 510 would become 2.
void StoryMiniCharaManager::SetColor(int mc_id, int r, int g, int b, int a) {
  SetColor(mc_id, Color{r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f});
}

void StoryMiniCharaManager::SetAlpha(int mc_id, float a_per) {
  if (Actor* actor = Find(mc_id)) actor->SetAlpha(a_per);
}

void StoryMiniCharaManager::SetFadeIn(int mc_id, float fade_time) {
  if (Actor* actor = Find(mc_id)) actor->SetFadeIn(fade_time);
}

void StoryMiniCharaManager::SetFadeOut(int mc_id, float fade_time) {
  if (Actor* actor = Find(mc_id)) actor->SetFadeOut(fade_time);
}

void StoryMiniCharaManager::SetFadeOutAll(float fade_time) {
  for (const auto& [id, actor] : mcList_) actor->SetFadeOut(fade_time);
}

void StoryMiniCharaManager::SetCharaShadow(int mc_id, bool shadow) {
  if (Actor* actor = Find(mc_id)) actor->SetShadow(shadow);
}

// --- Where they look ---

void StoryMiniCharaManager::SetCharaDirection(int mc_id, int dir) {
  if (Actor* actor = Find(mc_id)) actor->SetDirection(dir);
}

void StoryMiniCharaManager::SetCharaDirection(int mc_id, Vec2 target_pos) {
  if (Actor* actor = Find(mc_id)) actor->SetDirection(target_pos);
}

void StoryMiniCharaManager::SetCharaTurn(int mc_id, int dir, float speed, bool reservation) {
  if (Actor* actor = Find(mc_id)) actor->SetTurn(dir, speed, reservation);
}

// The way runs from the actor to the target. With the actor at (0, 0) and the target at (3, 0) it
// is (3, 0), which makes 90 degrees. If both stand on one spot the angle is 0. The target may be
// off the stage; its last position counts.
void StoryMiniCharaManager::SetCharaAttentionTurn(int mc_id, int target_mc_id, float speed, bool reservation,
                                                  bool flash) {
  Actor* actor = Find(mc_id);
  const Actor* target = Find(target_mc_id);
  if (actor && target) LookAlong(*actor, PlaceOf(*target) - PlaceOf(*actor), speed, reservation, flash);
}

// The same difference the other way round, so the actor turns its back: for a target at (3, 0)
// seen from (0, 0) the angle is 270 instead of 90.
void StoryMiniCharaManager::SetCharaIgnoreTurn(int mc_id, int target_mc_id, float speed, bool reservation,
                                               bool flash) {
  Actor* actor = Find(mc_id);
  const Actor* target = Find(target_mc_id);
  if (actor && target) LookAlong(*actor, PlaceOf(*actor) - PlaceOf(*target), speed, reservation, flash);
}

// Both branches end on one of the eight directions, since SetTurnAngle rounds as well: a way of
// (1, 2) is about 27 degrees and becomes 45. With flash neither the speed nor the reservation is
// used.
void StoryMiniCharaManager::LookAlong(Actor& actor, Vec2 way, float speed, bool reservation, bool flash) {
  const float angle = Actor::GetDirection(way);
  if (flash) {
    actor.SetDirection(Actor::GetDirectionID(angle));
  } else {
    actor.SetTurnAngle(angle, speed, reservation);
  }
}

// Includes figures off the stage, unlike the two calls that start reserved moves.
void StoryMiniCharaManager::SetCharaSameTurn(float speed, bool flash) {
  for (const auto& [id, actor] : mcList_) actor->StartReservationTurn(speed, flash);
}

// --- Where they go ---

void StoryMiniCharaManager::SetCharaPos(int mc_id, float pos_x, float pos_y) {
  if (Actor* actor = Find(mc_id)) actor->SetPos(pos_x, pos_y);
}

void StoryMiniCharaManager::SetCharaMove(int mc_id, float pos_x, float pos_y, float speed, bool reservation,
                                         int motion_id) {
  if (Actor* actor = Find(mc_id)) actor->SetMove(pos_x, pos_y, speed, reservation, motion_id);
}

// All walk at one speed, so whoever has the shorter way arrives first. A figure off the stage is
// skipped and keeps its reservation, though SetPos drops it when AddChara brings the figure back.
void StoryMiniCharaManager::SetCharaSameMove(float speed, bool flash) {
  for (const auto& [id, actor] : mcList_) {
    if (actor->useFlag_) actor->StartReservationMove(speed, flash);
  }
}

// All take the same time whatever their way: with 2 seconds, one that has 100 to go and one that
// has 300 arrive together.
void StoryMiniCharaManager::SetCharaSameTimeMove(float sec, bool flash) {
  for (const auto& [id, actor] : mcList_) {
    if (actor->useFlag_) actor->StartReservationMove_Time(sec, flash);
  }
}

// Goes straight towards the target and stops near_dis short of it. From (0, 0) to a target at (30,
// 40) with near_dis 10, the distance is 50, the rest 40 and the goal (24, 32). The goal is worked
// out once, so a target that walks on is not followed.
void StoryMiniCharaManager::SetCharaApproachMove(int mc_id, int target_mc_id, float speed, float near_dis,
                                                 bool flash) {
  Actor* actor = Find(mc_id);
  const Actor* target = Find(target_mc_id);
  if (!actor || !target) return;
  const Vec2 way = PlaceOf(*target) - PlaceOf(*actor);
  const float distance = glm::length(way), rest = distance - near_dis;
  // Whoever is near enough stays put and is not pushed back. As long as near_dis is not negative,
  // this also keeps a distance of 0 out of the division below.
  if (rest <= 0) return;
  const Vec2 goal = PlaceOf(*actor) + way / distance * rest;
  if (flash) {
    actor->SetPos(goal.x, goal.y);
  } else {
    actor->SetMove(goal.x, goal.y, speed, false, Actor::MOTION_TYPE_MOVE);
  }
}

// --- What they do ---

void StoryMiniCharaManager::SetShakeX(int mc_id, int num, float speed, float distance) {
  if (Actor* actor = Find(mc_id)) actor->SetShakeX(num, speed, distance);
}

void StoryMiniCharaManager::SetShakeY(int mc_id, int num, float speed, float distance) {
  if (Actor* actor = Find(mc_id)) actor->SetShakeY(num, speed, distance);
}

void StoryMiniCharaManager::StopShake(int mc_id) {
  if (Actor* actor = Find(mc_id)) actor->StopShake();
}

void StoryMiniCharaManager::SetCharaEmocon(int mc_id, int emocon_id) {
  if (Actor* actor = Find(mc_id)) actor->SetEmocon(emocon_id, true);
}

void StoryMiniCharaManager::EraseCharaEmocon(int mc_id) {
  if (Actor* actor = Find(mc_id)) actor->EraseEmocon();
}

void StoryMiniCharaManager::EraseAllCharaEmocon() {
  for (const auto& [id, actor] : mcList_) actor->EraseEmocon();
}

void StoryMiniCharaManager::SetCharaSigleAction(int mc_id, int action_id, int back_action_id) {
  if (Actor* actor = Find(mc_id)) actor->SetAction(action_id, back_action_id, false, false, 0);
}

// The action is given as its own follow-up, the case that IsActing treats as endless, so
// CheckActionChara does not wait for it.
void StoryMiniCharaManager::SetCharaContinuationAction(int mc_id, int action_id) {
  if (Actor* actor = Find(mc_id)) actor->SetAction(action_id, action_id, true, true, 0);
}

// --- Who talks ---

void StoryMiniCharaManager::SetTalkChara(std::string_view chara_id_str) {
  // Replaces the earlier talkers. Text that is no number counts as 0.
  talkCharaID_ = {ReadInt(chara_id_str).value_or(0)};
}

void StoryMiniCharaManager::SetTalkChara(const std::vector<std::string>& chara_id_str) {
  // An empty list leaves nobody to talk, and SetVoice then does nothing.
  talkCharaID_.clear();
  for (const std::string& id : chara_id_str) talkCharaID_.push_back(ReadInt(id).value_or(0));
}

void StoryMiniCharaManager::SetVoice(Ref<SoundSource> audio) {
  for (const int id : talkCharaID_) {
    if (Actor* actor = Find(id)) actor->SetVoice(audio);
  }
}

void StoryMiniCharaManager::SetVoice(float time) {
  for (const int id : talkCharaID_) {
    if (Actor* actor = Find(id)) actor->SetVoice(time + 1);
  }
}

// Goes to every figure and not just to the talkers, because the list may have changed since the
// voice began.
void StoryMiniCharaManager::StopVoice() {
  for (const auto& [id, actor] : mcList_) actor->StopVoice();
}

// --- What is under way ---

bool StoryMiniCharaManager::AnyInUse(Test test) const {
  // The stage is tested first, so flags left on a figure that has gone hold nobody up. With no
  // figures the answer is false.
  return std::ranges::any_of(
      mcList_, [test](const auto& entry) { return entry.second->useFlag_ && test(*entry.second); });
}

// An unknown number and a figure off the stage both give false, so waiting for them ends at once.
bool StoryMiniCharaManager::IsInUse(int mc_id, Test test) const {
  const Actor* actor = GetChara(mc_id);
  return actor && test(*actor);
}

bool StoryMiniCharaManager::CheckFadeInChara() const {
  return AnyInUse(IsFadingIn);
}
bool StoryMiniCharaManager::CheckFadeInChara(int mc_id) const {
  return IsInUse(mc_id, IsFadingIn);
}
bool StoryMiniCharaManager::CheckFadeOutChara() const {
  return AnyInUse(IsFadingOut);
}
// A reserved move does not count until it is started, because isMoveFlag_ stays off until then.
bool StoryMiniCharaManager::CheckMoveChara() const {
  return AnyInUse(IsMoving);
}
bool StoryMiniCharaManager::CheckMoveChara(int mc_id) const {
  return IsInUse(mc_id, IsMoving);
}
bool StoryMiniCharaManager::CheckTurnChara() const {
  return AnyInUse(IsTurning);
}
bool StoryMiniCharaManager::CheckTurnChara(int mc_id) const {
  return IsInUse(mc_id, IsTurning);
}
// Walking counts too, since UpdateMove marks it as an action that goes back to standing.
bool StoryMiniCharaManager::CheckActionChara() const {
  return AnyInUse(IsActing);
}
bool StoryMiniCharaManager::CheckActionChara(int mc_id) const {
  return IsInUse(mc_id, IsActing);
}

// Moves and actions are left out, so the reader can go on while somebody walks but not during a
// turn, a fade or an erasure. Figures whose node is inactive are passed over.
bool StoryMiniCharaManager::GetProc() const {
  return AnyInUse([](const Actor& actor) {
    return actor.obj_ && actor.obj_->Active() &&
           (actor.fadeInFlag_ || actor.fadeOutFlag_ || actor.eraseFlag_ || actor.isTurnFlag_);
  });
}

}  // namespace game
