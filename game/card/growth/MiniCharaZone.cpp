/*
 * Plays the motions, faces, balloons and effects of two small figures. A figure is created at
 * scale 0, becomes visible on its entry, and from then on Update must run each frame to choose
 * what follows a finished motion: the next one in the queue, or else the idle motion for the mode.
 * The zone drives both figures, draws random talks when the right one is tapped, and leaves the
 * drawn talk in a flag and an id for the scene to pick up.
 */
#include "game/card/growth/MiniCharaZone.h"

#include "engine/base/Clock.h"
#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/MSpineBodyMotion.h"
#include "game/assets/data/MSpineFaceMotion.h"
#include "game/card/data/MSkillRoadMessage.h"
#include "game/master/data/MChara.h"
#include "game/ui/TextBalloon.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"

namespace game::growth {
namespace {

namespace Body = SpineMotion::Body;
using SpineMotion::Face::f_default;

constexpr float FIGURE_SCALE = 15, MIX = 0.2f;

std::string BodyName(int id) {
  return MasterData::Get()->mSpineBodyMotion->GetMotionName(id);
}

std::string FaceName(int id) {
  return MasterData::Get()->mSpineFaceMotion->GetMotionName(id);
}

}  // namespace

// --- One figure ---

MiniChara::MiniChara(Node& root)
    : Root_(&root), miniChara_(root.Need("Chara")), parentSpine_(root.Need("Chara/Spine")) {}

void MiniChara::CreateSpine(CardMode cardMode, int chara, int costume_id, bool motion_flag) {
  chara_id = chara;
  // Character 12 in costume 3 gives 120003; costume ids must stay below 10000 or two pairs could
  // share a key. An equal key keeps the present figure just as it is, with its motion and scale.
  const int key = chara * 10000 + costume_id;
  if (key == spineID_) return;
  // Release switches the node off, so it has to come before the node is switched on for the new
  // figure.
  Release();
  miniChara_->SetActive(true);
  spine_ = SpineControl::CreateCostume(parentSpine_, chara, costume_id);
  spineID_ = key;
  spine_->m_Spine->SetShadowActive(true);
  spine_->m_Transform->SetName(Format("Chara_{0}", key));
  Util::SetLayer(*spine_->m_Transform, parentSpine_->Layer());
  if (!motion_flag) InitMotion(cardMode);
  // Scale 0 hides the figure while its node stays active; MiniCharaEntry or SetVisible gives it
  // its size.
  spine_->m_Transform->SetLocalScale(0);
}

void MiniChara::Release() {
  spine_ = nullptr;
  // Without resetting the key, CreateSpine would take the same costume for one still present and
  // build nothing.
  spineID_ = -1;
  miniChara_->SetActive(false);
  DetachEffect();
}

void MiniChara::MiniCharaEntry() {
  if (!spine_) return;
  spine_->m_Transform->SetLocalScale(FIGURE_SCALE);
  spine_->m_Spine->Play(Body::start, false, 0).SetEyeAnim(false, false).SetFace(f_default);
  // The start motion must not count as a loop, or Update would never go on to the idle motion
  // after it.
  isLoop_ = false;
}

// Update starts the next motion in the frame in which this one has ended, so that counts too.
Step MiniChara::EntryEndCheck() {
  const Ref<VeldSpine> figure = spine_ ? spine_->m_Spine : nullptr;
  while (figure && figure->m_PlayBodyMotionName == Body::start && !figure->IsPlayEnd()) co_await NextFrame();
}

void MiniChara::SetVisible(bool isVisible) {
  if (spine_) spine_->m_Transform->SetLocalScale(isVisible ? FIGURE_SCALE : 0);
}

void MiniChara::Play(std::string_view motion, bool isLoop, std::string_view face, bool blinks) {
  isLoop_ = isLoop;
  if (spine_) spine_->m_Spine->Play(motion, isLoop, MIX).SetEyeAnim(blinks, false).SetFace(face);
}

void MiniChara::InitMotion(CardMode cardMode) {
  // The sign belongs to the motion that is over, so it is hidden here and its id cleared,
  // whichever idle follows.
  EndEmo(std::exchange(isNowEmoId, EMO_NONE));
  if (cardMode == CardMode::SKILLRODE) return SetInstrumentsIdle(true);
  // The heroine's comes round again and again, so that it takes up a face that has been locked meanwhile.
  if (chara_id < 1 && cardMode != CardMode::NONE)
    return Play(BodyName(Motion::IDLE), false, FaceName(PresentFace()), true);
  Play(Body::idle, true, f_default, true);
}

void MiniChara::SetMotion(int motion_id, bool is_loop, float mtnTime, int face_id, int Emo_index,
                          bool isMepachi) {
  if (!spine_) return;
  MtnTime_ = mtnTime;
  isLoop_ = is_loop;
  // Only remembered, so that InitMotion can hide the sign later; showing it is up to SetEmo.
  isNowEmoId = Emo_index;
  const std::string body = BodyName(motion_id), face = FaceName(face_id < 1 ? FACE_DEFAULT : face_id);
  if (!body.empty() && !face.empty()) Play(body, is_loop, face, isMepachi);
}

bool MiniChara::IsPlayEnd() const {
  return spine_ && spine_->m_Spine->IsPlayEnd();
}

bool MiniChara::IsEndMtn(int motion_id) const {
  // Also true without a figure or while another motion plays, so a caller waiting for the end is
  // not held up by a motion that was replaced.
  return !spine_ || spine_->m_Spine->m_PlayBodyMotionName != BodyName(motion_id) || IsPlayEnd();
}

// A timed motion ends when its time is used up, even if it loops: one with 2 seconds left and time
// = 2 lasts one second. An untimed loop stays until something else is set, and queued motions wait
// behind it. Any other motion gives way when it has played to its end; without a figure that is
// never reported.
void MiniChara::Update(float time, CardMode cardMode) {
  if (MtnTime_ > 0) {
    MtnTime_ = std::max(0.0f, MtnTime_ - clock::FrameSeconds() * time);
    if (MtnTime_ > 0) return;
  } else if (isLoop_ || !IsPlayEnd()) {
    return;
  }
  if (nextMtns.empty()) return InitMotion(cardMode);
  // Copied, because pop_front destroys the element that front refers to.
  const NextMtn next = nextMtns.front();
  nextMtns.pop_front();
  SetMotion(next.next_mtn, next.isLoop, next.timer_, PresentFace());
}

// --- Its instrument ---

std::string_view MiniChara::Instrument(bool isRight) const {
  const Row<MChara::One> chara = chara_id >= 1 ? MasterData::Get()->mChara->Get(chara_id) : nullptr;
  if (!chara) return Body::violin_L;
  // Instruments count from 1 and the list from 0: 3 gives index 2. Values outside the list take
  // its first or last entry. The heroine and unknown characters return above with the left violin,
  // whichever side was asked for.
  const int index = std::clamp<int>(chara->instruments, 1, Body::InstrumentsList.size()) - 1;
  return Body::InstrumentsList[index][isRight ? 0 : 1];
}

void MiniChara::SetInstrumentsMotion(bool isRight) {
  Play(Instrument(isRight), true, f_default, true);
}

void MiniChara::SetInstrumentsIdle(bool isRight) {
  Play(Body::InstrumentsIdle(Instrument(isRight)), true, f_default, true);
}

void MiniChara::AddInstrumentsIdle(bool isRight) {
  // The queue holds table numbers, not names, so the name is looked up first; a negative result is
  // not queued.
  const int motion =
      MasterData::Get()->mSpineBodyMotion->GetMotionNo(Body::InstrumentsIdle(Instrument(isRight)));
  if (motion >= 0) SetNextMotion(motion, 0, true);
}

bool MiniChara::IsInstruments() const {
  if (!spine_) return false;
  const std::string& motion = spine_->m_Spine->m_PlayBodyMotionName;
  return motion == Instrument(true) || motion == Instrument(false);
}

// --- Face, signs and words ---

void MiniChara::SetFace(int face_id) {
  const std::string face = FaceName(face_id);
  if (spine_ && !face.empty()) spine_->m_Spine->SetFace(face);
}

void MiniChara::FaceLock(int face_id) {
  SetFace(face_id);
  // The lock is used for queued motions and the heroine's idle. A direct SetMotion still shows the
  // face it is given.
  LockFaceNo = face_id;
}

void MiniChara::ShowEmo(int index, bool isShown) {
  // Index 7 looks for ef_mc_mark07_1. An index without such a node changes nothing, which lets
  // EMO_NONE stand for no sign.
  if (const Ref<Node> mark = parentSpine_->Find(Format("CharaEmocon/ef_mc_mark{0:00}_1", index)))
    mark->SetActive(isShown);
}

void MiniChara::SetEmocon(int id) {
  const char* state = id == 1   ? "EmoconBound"
                      : id == 2 ? "EmoconSwing"
                      : id == 3 ? "EmoconNoise"
                                : "EmoconDefault";
  parentSpine_->Need<Animator>("CharaEmocon")->Play(state);
}

void MiniChara::SetMessage(const std::string& message, float time) {
  const Ref<TextBalloon> balloon = miniChara_->Need<TextBalloon>("TextBalloon");
  balloon->SetEnd();
  balloon->SetText(message, time);
}

void MiniChara::CloseMessage() {
  const Ref<TextBalloon> balloon = miniChara_->Need<TextBalloon>("TextBalloon");
  balloon->SetEnd();
  balloon->Reset();
}

void MiniChara::AtachEffect(std::string_view resource) {
  DetachEffect();
  // It hangs from the root, not from the figure, so it has to be destroyed separately, as Release
  // does.
  effectObj_ = Instantiate(LoadTemplate(resource), Root_);
  if (effectObj_) Util::SetLayer(*effectObj_, parentSpine_->Layer());
}

void MiniChara::PlayEffect() {
  if (effectObj_) effectObj_->Need<ParticleSystem>("Particle System")->Play();
}

void MiniChara::DetachEffect() {
  Util::DestroyGameObject(effectObj_);
}

// --- Both ---

MiniCharaZone::MiniCharaZone(const Node& root)
    : leftChara_(*root.Need("LeftChara")),
      rightChara_(*root.Need("RightChara")),
      tapButton_(root.Need("RightChara/TapButton")) {
  // The handler keeps the address of this zone, which is why the zone cannot be copied; it must
  // outlive any tap on the button.
  tapButton_->Get<Button>()->SetOnClick([this] { TapChara(); });
}

void MiniCharaZone::MiniCharaTalkID(int slot) {
  cardSlot_ = slot;
  miniCharaTalk_.clear();
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHaveCard_Slot(slot);
  if (!card) return;
  const int trust = UserData::Get()->GetCharaStartusTrustLv(card->chara_id());
  for (const auto& line : MasterData::Get()->mSkillRoadMessage->Get(card->chara_id(), card->card_id, trust)) {
    // Several lines can belong to one talk; each id is kept once so that every talk is equally
    // likely.
    if (std::ranges::count(miniCharaTalk_, line->talk_id) == 0) miniCharaTalk_.push_back(line->talk_id);
  }
}

void MiniCharaZone::TapChara() {
  if (miniCharaTalk_.empty()) return;
  const auto drawn = miniCharaTalk_.begin() + Util::RandInt(0, static_cast<int>(miniCharaTalk_.size()) - 1);
  // The id is read before erase, which invalidates the iterator.
  miniCharaTalkID = *drawn;
  isMiniCharaTalkFlag = true;
  miniCharaTalk_.erase(drawn);
  // The refill looks the card and its trust up anew, so talks for a higher trust level join in
  // here. The last talk may be drawn again straight away.
  if (miniCharaTalk_.empty()) MiniCharaTalkID(cardSlot_);
}

void MiniCharaZone::SetMotion(int motion_id, int face_id, bool isMepachi) {
  for (MiniChara* chara : {&leftChara_, &rightChara_})
    chara->SetMotion(motion_id, false, 0, face_id, MiniChara::EMO_NONE, isMepachi);
}

void MiniCharaZone::Set(MiniChara& chara, int face_id, int motion_id, bool bLoop) {
  // Zero or less leaves the face or the motion as it is.
  if (face_id > 0) chara.SetFace(face_id);
  if (motion_id > 0) chara.SetMotion(motion_id, bLoop);
}

void MiniCharaZone::SetRightCharaMessage(int face_id, int motion_id, const std::string& message) {
  constexpr float A_SIGN = 0.1f, LEAST = 2;
  Set(rightChara_, face_id, motion_id, false);
  // A message of 20 units stays for 20 * 0.1 + 2 = 4; an empty one leaves the balloon alone.
  if (!message.empty())
    rightChara_.SetMessage(message, static_cast<float>(UnitCount(message)) * A_SIGN + LEAST);
}

void MiniCharaZone::Reset() {
  for (MiniChara* chara : {&leftChara_, &rightChara_}) {
    chara->CloseMessage();
    chara->SetMotion(Motion::IDLE, true);
  }
}

bool MiniCharaZone::Update(float time, CardMode cardMode) {
  leftChara_.Update(time, cardMode);
  // The flag is not cleared here: while it stays set, the happy motion restarts each time it ends,
  // and each restart returns true. The check comes before the figure's own Update, which would
  // otherwise put an idle motion in first.
  const bool answers = rightChara_.isPlusPractice && rightChara_.IsEndMtn(Motion::HAPPY);
  if (answers)
    rightChara_.SetMotion(Motion::HAPPY, false, 0, MiniChara::FACE_SMILE, MiniChara::EMO_NONE, false);
  rightChara_.Update(time, cardMode);
  return answers;
}

void MiniCharaZone::Release() {
  leftChara_.Release();
  rightChara_.Release();
}

}  // namespace game::growth
