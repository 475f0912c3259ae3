/*
 * Prepares the scene of a draw and runs it until the bus is done. Drive settles the kind of bus
 * and the coats, fills the scenes, seats the passengers and hands over to MainStep, which waits
 * frame by frame for BusMode to become End. Meanwhile OnUpdate acts by BusMode: on the finger in
 * Idle, on a skip in Pull and Start, and on the passengers once their flag is up. The cards and
 * figures have to be in place before Drive starts.
 */
#include "game/gacha/effect/DrawGachaEffect.h"

#include "game/card/data/MCard.h"
#include "game/util/Maths.h"

namespace game {

ENGINE_COMPONENT(DrawGachaEffect);

namespace {

constexpr int SCENE_SETS = 4;
constexpr float RARE_SET_CHANCE = 0.05f;  // of the last one, among the best buses
constexpr int ExplanationCountMax = 30;   // frames for which the text shows, and does not
constexpr float FADE_IN = 0.33f;
constexpr const char* SCENES[] = {"BgCanvas/SpineBg{0:00}", "BusCanvas/Bus/SpineBus{0:00}",
                                  "BusCanvas/Bus/SpineEffect{0:00}"};

}  // namespace

// The constructor calls this to fill DummyRarity, so it may read only CardId, which is declared,
// and therefore set, before it. A card that the master data lacks counts as rarity 1.
int DrawGachaEffect::GachaCard::GetRare() const {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, CardId);
  return card ? card->rarity : 1;
}

int DrawGachaEffect::GachaCard::GetCharaId() const {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, CardId);
  return card ? card->chara_id : 1;
}

void DrawGachaEffect::Describe(Description& description) {
  description.Field("RareTex", &DrawGachaEffect::RareTex);
}

void DrawGachaEffect::SetUp() {
  RaiseCameras();
  for (int set = 0; set < SCENE_SETS; ++set) {
    for (const char* scene : SCENES) Need(Format(scene, set))->SetActive(false);
  }
  for (const Ref<Node>& part : Need("BusCanvas/Bus/InitPos")->Children()) part->SetActive(false);
  for (const Ref<Node>& part : Need("FrontParticleCanvas")->Children()) part->SetActive(false);
  CharaSilhouette = Need<SkeletonFigure>("BusCanvas/Bus/InitPos/Silhouette10");
  ExplanationBoardObj = Need("UICanvas/UiRect/ExplanationBoard");
  ExplanationBoardObj->SetActive(false);
  m_Finger = ExplanationBoardObj->Need("PartsFinger");
  m_SkipSign = Need("UICanvas/UiRect/Skip");
  vecFingerPosition = m_Finger->LocalPosition();
  Need<Button>("BusCanvas/ScreenButton")->SetOnClick([this] {
    // A tap counts only while bButtonActiveClick is up, from the launch until the bus begins to
    // stop. Once taken it stays, so OnUpdate finds it whenever it runs next.
    bButtonClick = bButtonClick || bButtonActiveClick;
  });
  BindEffects();
}

Step DrawGachaEffect::Drive() {
  // The order matters: scenes and music depend on busType, the particles on the bones of BusSpine,
  // and the coats in SeatPassengers on DummyRarity.
  Decide();
  SetBgNamePack();
  ChooseScenes();
  PlaceFrontParticles();
  LoadBgResources();
  while (m_Reserve.Any()) co_await NextFrame();
  SetBgSlots();

  co_await Sound::Get()->LoadBgmWait(OwnLoader(), BusSounds().music);
  Sound::Get()->Stop();
  SeatPassengers();
  co_await MainStep();
}

void DrawGachaEffect::Decide() {
  std::vector<int> rarities;
  for (const GachaCard& card : GachaCards) rarities.push_back(card.GetRare());
  busType = BusRules::DecideBusType(rarities, Util::RandInt);
  const std::vector<int> shown = BusRules::DecideChanceUp(rarities, busType, Util::RandInt);
  // The answer has to follow the order of the cards and must not be longer than their list. A card
  // left at its own rarity gets no change of coat later.
  for (std::size_t i = 0; i < shown.size(); ++i) GachaCards[i].DummyRarity = shown[i];
}

void DrawGachaEffect::ChooseScenes() {
  int set = static_cast<int>(busType);
  // A roll of 0.03, for example, moves on to the next set, but busType itself stays SSR, so
  // BusSounds and EfSpeed, which have three entries, are indexed as before.
  if (busType == EBusType::SSR && Util::RandFloat(0, 1) <= RARE_SET_CHANCE) ++set;
  const auto show = [&](const char* scene) {
    const Figure figure = Need<SkeletonFigure>(Format(scene, set));
    figure->GetNode()->SetActive(true);
    figure->Advance(0);
    return figure;
  };
  BackSpine = show(SCENES[0]);
  BusSpine = show(SCENES[1]);
  EffectSpine = show(SCENES[2]);
  BusObject = BusSpine->GetNode()->FindByName("get_position_bus");
  TireLObject = BusObject->FindByName("tire_LL_F_02");
  TireRObject = BusObject->FindByName("tire_RR_F_02");
  SetBoneMode(SkeletonBone::Mode::DRIVE);
}

void DrawGachaEffect::PlaceFrontParticles() {
  const auto place = [this](const char* name, float shift) {
    const Ref<Node> effect = Need(Format("FrontParticleCanvas/{0}", name));
    const Ref<Node> bone = BusSpine->Need(
        Format("SkeletonUtility-SkeletonRoot/root/camera/M/putpos_spi_gacya_01/BUS_TOP/putpos_{0}", name));
    effect->SetParent(BusSpine->GetNode());
    effect->SetLocalScale(1);
    effect->SetPosition(bone->Position());
    effect->SetLocalX(effect->LocalPosition().x + shift);
    return FrontParticle{effect, bone};
  };
  FrontParticle_ef_sy_022 = place("ef_sy_022", 0);
  FrontParticle_ef_sy_023 = place("ef_sy_023", 2.1f);
  FrontParticle_ef_sy_024 = place("ef_sy_024", 0.59f);
}

Step DrawGachaEffect::MainStep() {
  Need("UICanvas/UiRect/DropCurtain")->SetActive(false);
  ExplanationBoardObj->SetActive(true);
  BusMode = EBusMode::Idle;
  PlayAll("spi_idle", true);
  PlayOn(ESeChannel::Bus00, Se::BUS_PULLBACK_NORMAL, true);
  Root::Get()->SetConnectingEffect(false);
  co_await Root::Get()->FadeIn(FADE_IN);

  const Ref<Node> text = ExplanationBoardObj->Need("PartsText");
  // Counting from 1 keeps the text on for the first 29 passes; from 0 the first pass would hide it
  // at once.
  for (int nExplanationCount = 1; BusMode != EBusMode::End; ++nExplanationCount) {
    if (nExplanationCount % ExplanationCountMax == 0) text->SetActive(!text->Active());
    co_await NextFrame();
  }
  Sound::Get()->PlayBgm(Sound::Address::MENU);
}

void DrawGachaEffect::OnUpdate() {
  // ef_sy_023 is not in this list and keeps the place that PlaceFrontParticles gave it. The other
  // two are null until that has run, hence the test.
  for (const FrontParticle& front : {FrontParticle_ef_sy_022, FrontParticle_ef_sy_024}) {
    if (front.effect && front.effect->Active()) front.effect->SetLocalPosition(front.bone->LocalPosition());
  }
  // Taken before the branches below, so the skip sign follows a change of mode one frame later.
  // ExecuteSkip moves on to Open, which keeps it from running again although bButtonClick stays
  // up.
  const bool drives = BusMode == EBusMode::Pull || BusMode == EBusMode::Start;
  if (BusMode == EBusMode::Idle) {
    FollowFinger();
  } else if (bButtonClick && drives) {
    ExecuteSkip();
  }
  m_SkipSign->SetActive(drives);
  if (bMiniCharaMotionEnable) MovePassengers();
}

// --- Sounds ---

const DrawGachaEffect::Sounds& DrawGachaEffect::BusSounds() const {
  static constexpr Sounds SOUNDS[] = {{Sound::Address::BUS_N, Se::BUS_RUNNING_SLOW, Se::BUS_STOP_WEAK},
                                      {Sound::Address::BUS_SR, Se::BUS_RUNNING_NORMAL, Se::BUS_STOP_NORMAL},
                                      {Sound::Address::BUS_SSR, Se::BUS_RUNNING_FAST, Se::BUS_STOP_STRONG}};
  return SOUNDS[static_cast<int>(busType)];
}

void DrawGachaEffect::PlayOn(ESeChannel channel, const char* effect, bool loops) {
  Sound::Get()->PlaySeChannel(effect, static_cast<int>(channel), Sound::Get()->seVolume, loops, false);
}

void DrawGachaEffect::StopChannel(ESeChannel channel) {
  Sound::Get()->StopSeChannel(static_cast<int>(channel));
}

}  // namespace game
