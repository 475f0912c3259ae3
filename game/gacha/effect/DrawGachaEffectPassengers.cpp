/*
 * Seats a passenger for each card as far as the seats go, and takes them all out to the closing
 * wipe. SetGachaType pairs the figures with bones of a silhouette, SeatPassengers dresses and
 * hides them, and GetOff starts the unseen silhouette, whose bones carry them. From then on
 * MovePassengers runs each frame: RunPassengerStep does one step and returns the one for the next
 * frame, then SpineUpdate applies places and queued motions. The last step sets BusMode to End,
 * for which MainStep waits.
 */
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/ShowParts.h"

namespace game {

namespace {

constexpr const char* mtn[] = {"012_common_idle", "012_common_jump_land", "012_common_rotate1",
                               "012_common_rotate2"};

}  // namespace

// --- One passenger ---

void DrawGachaEffect::MiniChara::CreateMaterial(const TexturePtr& coat) {
  for (const MaterialPtr& original : skeleton->GetData()->Materials()) {
    // The figure gets copies of its own, so its coat does not show on others that share the
    // materials. Without a coat a copy keeps the texture it had.
    const MaterialPtr copy = original->Copy();
    if (coat) copy->Set(SkeletonSheet::TEXTURE, coat);
    skeleton->ReplaceMaterial(original, copy);
  }
}

void DrawGachaEffect::MiniChara::SetMotion(const GachaMotion& motion) {
  if (const SkeletonEntryPtr entry = skeleton->Set(0, mtn[motion.MtnId], motion.isLoop))
    entry->SetMixSeconds(motion.m_MixDuration);
  skeleton->Reset();
  skeleton->Advance(0);
}

void DrawGachaEffect::MiniChara::Play(const GachaMotion& motion) {
  m_NextMotionSet.clear();
  SetMotion(motion);
}

void DrawGachaEffect::MiniChara::LoopEnd(const GachaMotion& motion) {
  if (const SkeletonEntryPtr entry = skeleton->Queue(0, mtn[motion.MtnId], motion.isLoop))
    entry->SetMixSeconds(motion.m_MixDuration);
}

void DrawGachaEffect::MiniChara::Jump() {
  skeleton->SetAlpha(1);
  Play({.MtnId = JUMP_LAND, .m_MixDuration = 0});
  hasJumped = true;
  PlayOn(ESeChannel::Chara00, Se::BUS_CHARA_JUMP);
}

void DrawGachaEffect::MiniChara::SpineUpdate() {
  if (isBone) {
    const Ref<Node> tf = skeleton->GetNode();
    // Only x and y come from the bone; the figure keeps its own depth.
    tf->SetPosition({Vec2(bone_tf->Position()), tf->Position().z});
  }
  // PrePos is empty in the first call, so a move shows only from the second call on.
  // LetPassengersJump reads the flag in the next frame.
  if (PrePos && *PrePos != bone_tf->LocalPosition()) isFirstMove = true;
  PrePos = bone_tf->LocalPosition();
  if (!m_NextMotionSet.empty() && IsPlayEnd()) {
    SetMotion(m_NextMotionSet.front());
    m_NextMotionSet.pop_front();
  }
}

bool DrawGachaEffect::MiniChara::IsPlayEnd() const {
  return ShowParts::HasEnded(*skeleton);
}

// --- All of them ---

void DrawGachaEffect::SetGachaType(GACHAS seats) {
  const bool isTen = seats == GACHAS::GACHA10;
  const int count = isTen ? static_cast<int>(GACHAS::GACHA10) : MINICHARA_MAX;
  const Ref<Node> door = Need("BusCanvas/Bus/InitPos");
  CharaSilhouette = door->Need<SkeletonFigure>(Format("Silhouette{0}", count));
  const Ref<Node> root = CharaSilhouette->Need("SkeletonUtility-SkeletonRoot/root");
  miniCharas.clear();
  for (int n = 1; n <= count; ++n) {
    // Passenger 10 gives 9 / 10 + 1 = 1 and so chara01, passenger 11 gives 2 and so chara02.
    const std::string row = isTen ? "" : Format("chara{0:00}/", (n - 1) / 10 + 1);
    miniCharas.emplace_back(door->Need<SkeletonFigure>(Format("MiniChara_{0}", n)),
                            root->Need(Format("{0}01_chara{1}", row, n)));
  }
}

void DrawGachaEffect::SetWipeSpine(SkeletonFigure* gachaWipeSpine) {
  if (!gachaWipeSpine) return;
  WipeSpine_ = gachaWipeSpine;
  ShowParts::TakeWipe(*WipeSpine_, *Need("WipeCanvas/Wipe"), {0, 0, 100}, Vec3(100));
  WipeSpine_->GetNode()->SetActive(false);
}

void DrawGachaEffect::Dress(MiniChara& figure, int rarity) {
  // Rarity 1 wears RareTex[0]; a rarity outside the list, or an empty place in it, leaves the
  // figure its own texture.
  const bool hasCoat = rarity >= 1 && rarity <= std::ssize(RareTex) && RareTex[rarity - 1];
  figure.CreateMaterial(hasCoat ? RareTex[rarity - 1]->texture : nullptr);
}

// Seats beyond the number of cards are dropped, so an index means the same passenger in miniCharas
// and GachaCards from here on. MiniChara has no default constructor, which resize would need.
void DrawGachaEffect::SeatPassengers() {
  while (miniCharas.size() > GachaCards.size()) miniCharas.pop_back();
  for (std::size_t i = 0; i < miniCharas.size(); ++i) {
    MiniChara& figure = miniCharas[i];
    figure.skeleton->GetNode()->SetActive(true);
    figure.skeleton->SetAlpha(0);
    Dress(figure, GachaCards[i].DummyRarity);
    figure.Play({.MtnId = MiniChara::IDLE, .isLoop = true});
  }
}

void DrawGachaEffect::GetOff() {
  bMiniCharaMotionEnable = true;
  ShowParts::Restart(*CharaSilhouette, "01_chara");
  CharaSilhouette->SetAlpha(0);
}

void DrawGachaEffect::MovePassengers() {
  miniCharaAnimStep = RunPassengerStep();
  for (MiniChara& figure : miniCharas) figure.SpineUpdate();
}

template <class Act>
bool DrawGachaEffect::WithChanceUps(Act act) {
  bool isAny = false;
  for (std::size_t i = 0; i < miniCharas.size(); ++i) {
    // The flag is true when the coat already shows the real rarity. DummyRarity stays as it is
    // when the coat changes, so all the BONUS steps meet the same passengers.
    if (GachaCards[i].EffectChangeFlag()) continue;
    act(miniCharas[i], GachaCards[i]);
    isAny = true;
  }
  return isAny;
}

// Who has not been carried out by the end jumps all the same.
bool DrawGachaEffect::LetPassengersJump() {
  const bool isOver = ShowParts::HasEnded(*CharaSilhouette);
  for (MiniChara& figure : miniCharas) {
    if (!figure.hasJumped && (figure.isFirstMove || isOver)) figure.Jump();
    // Once the silhouette is done, they stay where its bones last put them.
    figure.isBone = !isOver;
  }
  return isOver;
}

DrawGachaEffect::MiniCharaAnimStep DrawGachaEffect::RunPassengerStep() {
  using enum MiniCharaAnimStep;
  const auto allStandStill = [this] { return std::ranges::all_of(miniCharas, &MiniChara::IsPlayEnd); };
  switch (miniCharaAnimStep) {
    case NONE:
    case INIT:
      for (MiniChara& figure : miniCharas) figure.isBone = true;
      if (!miniCharas.empty()) miniCharas.front().Jump();
      return WAIT;
    case WAIT:
      return LetPassengersJump() ? OPEN : WAIT;
    case OPEN:
      return WithChanceUps([](MiniChara&, const GachaCard&) {}) ? BONUS1 : END;
    case BONUS1:
      WithChanceUps([](MiniChara& figure, const GachaCard&) { figure.Play({MiniChara::ROTATE1}); });
      PlayOn(ESeChannel::Chara01, Se::BUS_CHANCE_UP);
      return BONUS2;
    case BONUS2:
      // This waits for everyone, including those who keep their coats. Then a card of rarity 3
      // that was shown as 2 changes from RareTex[1] to RareTex[2].
      if (!allStandStill()) return BONUS2;
      WithChanceUps([this](MiniChara& figure, const GachaCard& card) {
        Dress(figure, card.GetRare());
        figure.Play({MiniChara::ROTATE2});
      });
      return BONUS3;
    case BONUS3:
      if (!allStandStill()) return BONUS3;
      WithChanceUps([](MiniChara& figure, const GachaCard&) { figure.Play({MiniChara::IDLE, true}); });
      return END;
    case END:
      if (WipeSpine_)
        ShowParts::Restart(*WipeSpine_, isMoiveFlag ? ShowParts::WipeMtnName::MOVIE_START
                                                    : ShowParts::WipeMtnName::NORMAL_START);
      return CLOSE_EFFECT;
    case CLOSE_EFFECT:
      // The flag stays up while the wipe plays, so this step repeats. When it ends, or at once if
      // there is no wipe, the flag falls, OnUpdate stops calling and the mode becomes End.
      bMiniCharaMotionEnable = WipeSpine_ && !ShowParts::HasEnded(*WipeSpine_);
      BusMode = bMiniCharaMotionEnable ? EBusMode::GetOff : EBusMode::End;
      break;
  }
  return CLOSE_EFFECT;
}

}  // namespace game
