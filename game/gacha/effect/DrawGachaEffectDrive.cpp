/*
 * Turns the pull of the finger into the drive of the bus and carries BusMode from Idle to GetOff.
 * FollowFinger tracks a touch, and Launch or BusReset ends it. After a launch the end of each
 * motion on BusSpine calls BusComplete, which sets the next mode and starts the next motion, while
 * events inside the motions reach BusEvent, which switches effects and sounds and sets the
 * passengers going. ExecuteSkip cuts this chain short by going straight to OpenDoor.
 */
#include "engine/host/Screen.h"
#include "engine/ui/Label.h"
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/master/MUtility.h"

namespace game {

namespace {

constexpr float MaxX = 3.5f;  // how far the bus has to be pulled, in units of the world
constexpr float PIXELS_PER_UNIT = 100;
// 3.5 units are 350 pixels at the design width; on a screen twice as wide the finger has to travel
// 700.
constexpr float PULL = MaxX * PIXELS_PER_UNIT / screen::DESIGN_WIDTH;  // by the finger: a share of any screen
constexpr float flFingerDeltaX = 280;
constexpr std::size_t CROWD = 10;  // passengers for whom the door opens wide

}  // namespace

void DrawGachaEffect::BindEffects() {
  const auto particles = [this](const std::string& path) {
    const Ref<ParticleSystem> found = Need<ParticleSystem>("BusCanvas/" + path);
    ShowParts::FitParticles(*found->GetNode());
    return found;
  };
  // The list for NORMAL stays empty, and BusEvent tests for that.
  for (const auto& [type, name] : {std::pair{EBusType::SR, "SR"}, std::pair{EBusType::SSR, "SSR"}}) {
    for (const char* plane : {"front", "middle", "back"})
      EfSpeed[static_cast<int>(type)].push_back(
          particles(Format("Effect/bus_speed_effect_{0}_{1}/Particle System", name, plane)));
  }
  EfChargePower = particles("ChargeEffect/bus_charge_effect/Particle System");
  EfRunEndAnim = particles("Bus/Effect/bus_run_end_anim/left");
  EfSpeedObj = Need("BusCanvas/Effect");
  ChargePowerObj = Need("BusCanvas/ChargeEffect");
  RunEndAnimObj = Need("BusCanvas/Bus/Effect");
  ChargePowerObj->SetActive(false);
  RunEndAnimObj->SetActive(false);
}

// --- The finger ---

void DrawGachaEffect::FollowFinger() {
  // The bones go back to the motion only now that it has seen them at rest.
  if (std::exchange(IsRelease, false)) {
    BusMode = EBusMode::Pull;
    SetBoneMode(SkeletonBone::Mode::FOLLOW);
    bButtonActiveClick = true;
    return;
  }
  if (std::exchange(IsTouchReset, false)) return BusReset();

  if (pointer::Pressed()) BeginPull();
  if (!IsTouch) return;
  Pull();
  if (pointer::Released()) {
    IsTouch = false;
    // Pull has just set MoveX from a share clamped to 1, so a full pull gives exactly MaxX and
    // passes; a shorter one goes back.
    MoveX >= MaxX ? Launch() : BusReset();
  } else if (!pointer::Held()) {
    // Neither released nor held means that the touch was lost; the next frame puts the bus back.
    IsTouch = false;
    IsTouchReset = true;
  }
}

void DrawGachaEffect::BeginPull() {
  IsTouch = true;
  // Where the finger came down: within a late frame it has already gone on.
  TouchBegin = pointer::Position() - pointer::Touches().front().delta;
  // Pull measures from this place, and Launch and BusReset return to it, so it has to be read
  // before the bus is moved.
  BusBegin = BusObject->LocalPosition();
  PlayAll("spi_pull_back", true);
  ChargePowerObj->SetActive(true);
  EfChargePower->Play();
  PlayOn(ESeChannel::Bus01, Se::BUS_CHARGE, true);
}

void DrawGachaEffect::Pull() {
  const float way = (pointer::Position().x - TouchBegin.x) / screen::Size().x;
  // Halfway, at 175 design pixels, share is 0.5: the bus moves 1.75 units, the tires turn by 180
  // degrees and the finger sign moves by 140. A pull to the left gives 0, and one past the end
  // stays at 1.
  const float share = std::clamp(way / PULL, 0.f, 1.f);
  MoveX = share * MaxX;
  BusObject->SetLocalPosition(BusBegin + Vec3(MoveX, 0, 0));
  for (const Ref<Node>& tire : {TireLObject, TireRObject}) tire->SetLocalAngles({0, 0, -share * 360});
  ChargePowerObj->SetLocalPosition(BusBegin + Vec3(MoveX * PIXELS_PER_UNIT, 0, 0));
  m_Finger->SetLocalPosition(vecFingerPosition + Vec3(flFingerDeltaX * share, 0, 0));
}

void DrawGachaEffect::Launch() {
  ExplanationBoardObj->SetActive(false);
  // The mode is still Idle here. FollowFinger sees this flag in the next frame and sets Pull,
  // which must have happened before spi_pull ends, or BusComplete would find no branch and the
  // drive would not go on.
  IsRelease = true;
  EfChargePower->Stop();
  BusObject->SetLocalPosition(BusBegin);
  for (const Figure& scene : {BackSpine, BusSpine, EffectSpine}) scene->Clear(0);
  PlayAll("spi_pull", false);
  for (const Ref<Node>& tire : {TireLObject, TireRObject}) tire->SetLocalAngles(Vec3(0));
  Sound::Get()->PlayBgm(BusSounds().music, false);
  StopChannel(ESeChannel::Bus00);
  PlayOn(ESeChannel::Bus01, Se::BUS_START);
  PlayOn(ESeChannel::Bus00, Se::BUS_RUNNING_SLOW, true);
}

void DrawGachaEffect::BusReset() {
  const Ref<Label> text = ExplanationBoardObj->Need<Label>("PartsText");
  text->SetText(MasterData::Texts().bus_pull_further());
  text->GetNode()->SetActive(true);
  BusObject->SetLocalPosition(BusBegin);
  m_Finger->SetLocalPosition(vecFingerPosition);
  PlayAll("spi_idle", true);
  EfChargePower->Stop();
  ChargePowerObj->SetActive(false);
  StopChannel(ESeChannel::Bus01);
}

void DrawGachaEffect::SetBoneMode(SkeletonBone::Mode mode) {
  for (const Ref<Node>& bone : {BusObject, TireLObject, TireRObject})
    bone->Get<SkeletonBone>()->SetMode(mode);
}

// --- The drive ---

// The three scenes play in step; that of the bus tells what happens.
void DrawGachaEffect::PlayAll(const char* motion, bool loops) {
  for (const Figure& scene : {BackSpine, EffectSpine}) {
    scene->Set(0, motion, loops);
    scene->Advance(0);
  }
  const SkeletonEntryPtr BusEntry = BusSpine->Set(0, motion, loops);
  // Looped motions get no callbacks, so spi_idle and spi_pull_back can repeat without moving
  // BusMode on.
  if (!BusEntry || loops) return;
  BusEntry->SetOnEvent([this](SkeletonEntry&, const SkeletonEvent& event) { BusEvent(event.text); });
  BusEntry->SetOnComplete([this](SkeletonEntry&) { BusComplete(); });
}

// Each branch sets the mode before it starts a motion, because the end of that motion comes back
// here and is judged by the mode.
void DrawGachaEffect::BusComplete() {
  if (BusMode == EBusMode::Pull) {
    BusMode = EBusMode::Start;
    for (const Figure& scene : {BackSpine, BusSpine, EffectSpine}) scene->Clear(0);
    BusSpine->Reset();
    BusSpine->SetMixSeconds(0);
    PlayAll("spi_start", false);
  } else if (BusMode == EBusMode::Start) {
    BusMode = EBusMode::Stop;
    bButtonActiveClick = false;
    PlayAll("spi_end", false);
  } else if (BusMode == EBusMode::Stop) {
    OpenDoor();
  } else if (BusMode == EBusMode::Open) {
    BusMode = EBusMode::GetOff;
  }
}

void DrawGachaEffect::BusEvent(const std::string& text) {
  // Empty for a NORMAL bus, which then keeps the slow running sound that Launch began.
  const auto& speed = EfSpeed[static_cast<int>(busType)];
  if (text == "off_bus_charge_effect") {
    EfChargePower->Stop();
    StopChannel(ESeChannel::Bus01);
  } else if (text == "on_bus_speed_effect" && !speed.empty()) {
    for (const Ref<ParticleSystem>& lines : speed) lines->Play();
    PlayOn(ESeChannel::Bus00, BusSounds().running, true);
  } else if (text == "off_bus_speed_effect") {
    for (const Ref<ParticleSystem>& lines : speed) lines->Stop();
  } else if (text == "on_ef_sy_022") {
    FrontParticle_ef_sy_022.effect->SetActive(true);
    FrontParticle_ef_sy_022.effect->SetPosition(FrontParticle_ef_sy_022.bone->Position());
  } else if (text == "off_putpos_ef_sy_022") {
    FrontParticle_ef_sy_022.effect->SetActive(false);
  } else if (text == "on_putpos_ef_sy_023") {
    FrontParticle_ef_sy_023.effect->SetActive(true);
  } else if (text == "on_putpos_ef_sy_024") {
    FrontParticle_ef_sy_024.effect->SetActive(true);
  } else if (text == "off_bus_run_end_anim") {
    RunEndAnimObj->SetActive(true);
    EfRunEndAnim->Play();
  } else if (text == "on_bus_run_end_anim") {
    StopChannel(ESeChannel::Bus00);
    PlayOn(ESeChannel::Bus01, BusSounds().stop);
  } else if (text == "getoff") {
    // It is this event that sets the passengers going, not the change to GetOff, which comes only
    // when the motion is over.
    GetOff();
  }
}

void DrawGachaEffect::OpenDoor() {
  // 10 cards play spi_chara_ten, 9 play spi_chara_one.
  const bool isCrowd = GachaCards.size() >= CROWD;
  BusMode = EBusMode::Open;
  PlayAll(isCrowd ? "spi_chara_ten" : "spi_chara_one", false);
  if (!std::exchange(bDoorOpend, true))
    PlayOn(ESeChannel::Bus01, isCrowd ? Se::BUS_DOOR_OPEN_MULTI : Se::BUS_DOOR_OPEN);
}

// The motion is cut off before its own events can switch the effects off, so that is done by hand
// here. BusSpine needs no Clear, since OpenDoor sets a new motion on it.
void DrawGachaEffect::ExecuteSkip() {
  BackSpine->Clear(0);
  EffectSpine->Clear(0);
  Sound::Get()->Stop();
  for (const Ref<ParticleSystem>& lines : EfSpeed[static_cast<int>(busType)]) lines->Stop();
  EfSpeedObj->SetActive(false);
  EfChargePower->Stop();
  EfRunEndAnim->Stop();
  FrontParticle_ef_sy_022.effect->SetActive(false);
  OpenDoor();
}

}  // namespace game
