/*
 * Places particle effects in two grids, one behind and one in front, of three rows by eight cells.
 * A command turns its target and position texts into a Spot; Show then clears whatever holds the
 * number and puts a new instance into the cell given by side, row and number. Update frees cells
 * whose particles have stopped and ends the script's wait once no passing effect is left. Since
 * Show clears a number before using it again, at most one of its six cells is taken, and
 * GetUseLayer relies on that.
 */
#include "game/story/stage/StoryLoopEffectManager.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/assets/SvrAssetManager.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/util/Objects.h"

namespace game {
namespace {

using Manager = SubEvent::StoryLoopEffectManager;

constexpr std::string_view HEROINE = "0";  // whom an effect that passes takes for a name that is none
constexpr int FLEETING_SLOTS = 3;          // the last one stays until it is named
constexpr float MINI_CHARA_FLOOR = 375;    // small figures count their height from the lower edge

}  // namespace

Manager::StoryLoopEffectManager(SubEvent& scene) : scene_(scene) {
  Bind(backLayerElems_, "Back");
  Bind(frontLayerElems_, "Front");
}

void Manager::Bind(Grid& grid, std::string_view side) {
  // The order has to match Row, since the row number picks the name: "Back", CANVAS_SHRINK and
  // index 2 give BackEffectShrinkCanvas/RectMask/Effect_3.
  constexpr std::string_view ROWS[] = {"Expand", "Shrink", "Lengthwise"};
  for (int row = 0; row < CANVAS_MAX; ++row) {
    for (int index = 0; index < N_LAYERS; ++index) {
      LayerElem& cell = grid[row][index];
      cell.place_ = scene_.Need(Format("{0}Effect{1}Canvas/RectMask/Effect_{2}", side, ROWS[row], index + 1));
      cell.place_->SetActive(false);
    }
  }
}

// --- Cells ---

void Manager::LayerElem::Clear() {
  // The references go first, as they point into the object that is destroyed next. A free cell may
  // be cleared again without effect.
  particleSystems_.clear();
  if (effectObject_) Destroy(effectObject_);
  effectObject_ = nullptr;
  place_->SetActive(false);
}

// A particle system that is gone counts as stopped, and so does an effect that has none, which the
// next Update therefore removes.
bool Manager::LayerElem::HasStopped() const {
  return std::ranges::all_of(particleSystems_,
                             [](const auto& particles) { return !particles || particles->HasStopped(); });
}

// The index is not checked here; callers bring it into 0 to 7 first.
Manager::LayerElem* Manager::GetUseLayer(int index) {
  for (int row = 0; row < CANVAS_MAX; ++row) {
    for (Grid* grid : {&backLayerElems_, &frontLayerElems_}) {
      if (LayerElem& cell = (*grid)[row][index]; cell.effectObject_) return &cell;
    }
  }
  return nullptr;
}

void Manager::Update() {
  bool isPassing = false;
  for (int index = 0; index < N_LAYERS; ++index) {
    LayerElem* cell = GetUseLayer(index);
    if (cell && cell->HasStopped()) {
      cell->Clear();
      cell = nullptr;
    }
    // Counted after the clearing above, so the wait ends in the same frame as the last passing
    // effect. Cells 0 to 3 never prolong it.
    isPassing |= cell && index >= LAYER_INDEX_FOR_SHOT;
  }
  if (!isPassing) isWaitShotEffect_ = false;
}

// --- Showing ---

Manager::Spot Manager::SpotOf(std::string_view target, std::string_view position) const {
  // Without a figure of that number the default row and a zero origin remain, and position alone
  // places the effect.
  Spot spot;
  if (const auto who = ReadInt(target)) {
    if (const StoryCharacter* chara = scene_.charaManager_->GetChara(*who)) {
      // Only x follows the character; the height comes from position.
      spot = {CANVAS_LENGTHWISE, true, {chara->GetPos().x, 0, 0}};
    } else if (const StoryMiniChara* mini = scene_.miniCharaManager_->GetChara(*who)) {
      // A figure at y 500 gives an origin of 500 - 375 = 125.
      spot = {CANVAS_EXPAND, true, {mini->nowPosition_.x, mini->nowPosition_.y - MINI_CHARA_FLOOR, 0}};
    }
  }
  const std::vector<std::string> numbers = engine::Split(position, " ");
  const auto number = [&](std::size_t i) {
    return i < numbers.size() ? engine::ReadFloat(numbers[i]).value_or(0) : 0;
  };
  // Scripts count y downwards: "10 20 -1" adds (10, -20, -1) and goes in front, as its third
  // number is below 0. Numbers left out or unreadable count as 0, so a short text goes behind.
  spot.position += engine::Vec3(number(0), -number(1), number(2));
  spot.isBack = number(2) >= 0;
  return spot;
}

bool Manager::Show(std::string_view fileName, int slot, const Spot& spot) {
  // The former effect goes even if the new one turns out not to be loaded; the number is then left
  // free.
  if (LayerElem* former = GetUseLayer(slot)) former->Clear();
  const engine::TemplatePtr effect = scene_.m_SoundSvrAssetMgr->GetGameObject(fileName);
  if (!effect) return false;
  LayerElem& cell = (spot.isBack ? backLayerElems_ : frontLayerElems_)[spot.row][slot];
  cell.place_->SetActive(true);
  cell.effectObject_ = Instantiate(effect, cell.place_);
  Util::SetLayer(*cell.effectObject_, cell.place_->Layer());
  cell.effectObject_->SetLocalPosition(spot.position);
  cell.effectObject_->SetLocalScale(LOOP_EFFECT_FIXED_SCALE);
  cell.particleSystems_ = cell.effectObject_->GetAllBelow<engine::ParticleSystem>();
  for (const auto& particles : cell.particleSystems_) {
    if (slot >= LAYER_INDEX_FOR_SHOT) particles->SetLoops(false);  // nobody could end it
    particles->Play(false);
  }
  return true;
}

void Manager::CommandDispLoopEffect(std::string_view fileName, int slot, std::string_view target,
                                    std::string_view position) {
  if (fileName.empty()) return;
  // A slot outside 0 to 3 becomes 0, so this command cannot take a cell kept for passing effects.
  Show(fileName, slot >= 0 && slot < N_SLOTS ? slot : 0, SpotOf(target, position));
}

void Manager::CommandDispShotEffect(std::string_view fileName, std::string_view target,
                                    std::string_view position, bool isWait, int slot) {
  if (fileName.empty()) return;
  // An empty target is left as it is and gives a spot without a figure.
  const bool isUnknown = !target.empty() && !ReadInt(target);
  // Here the slot is clamped to the nearest cell: 9 becomes 7 and -1 becomes 0.
  const bool isShown =
      Show(fileName, std::clamp(slot, 0, N_LAYERS - 1), SpotOf(isUnknown ? HEROINE : target, position));
  if (isShown && isWait) isWaitShotEffect_ = true;
}

// --- Erasing ---

void Manager::CommandEraseLoopEffect(int slot, std::string_view fadeout) {
  LayerElem* cell = GetUseLayer(slot >= 0 && slot < N_SLOTS ? slot : 0);
  if (!cell) return;
  // Only an empty text or this word removes the effect at once. With another text the particles
  // are told to stop, and the cell stays taken until Update finds them stopped.
  if (fadeout.empty() || fadeout == "なし") return cell->Clear();
  for (const auto& particles : cell->particleSystems_) {
    if (particles) particles->Stop(false);
  }
}

void Manager::CommandEraseLoopEffectAll(std::string_view fadeout) {
  for (int slot = 0; slot < FLEETING_SLOTS; ++slot) CommandEraseLoopEffect(slot, fadeout);
}

}  // namespace game
