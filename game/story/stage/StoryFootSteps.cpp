// Which sound a step makes on which floor.
#include <algorithm>
#include <array>

#include "engine/base/Number.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StorySoundManager.h"

namespace game {
namespace {

using Manager = SubEvent::StorySoundManager;

// The order of sounds must match that of steps in ConvBackGroundDependFootStep, which uses the
// position in one as the index into the other.
struct Floor {
  std::string_view name;
  std::array<int, 5> sounds;  // walking in, walking out, running in, running out, one step
};
// Names are compared whole with the floor text of the master data, so a different spelling finds
// no floor. Rows may share sounds: the last one runs with 28 and 29, as "土" does.
constexpr Floor FLOORS[] = {
    {"アスファルト", {4, 5, 6, 7, 81}},       {"フロアシート", {10, 11, 12, 13, 82}},
    {"レンガ", {14, 15, 16, 17, 80}},         {"草道", {18, 19, 20, 21, 84}},
    {"鉄製階段", {22, 23, 24, 25, 81}},       {"土", {26, 27, 28, 29, 85}},
    {"板張りステップ", {30, 31, 32, 33, 88}}, {"板張り床", {34, 35, 36, 37, 87}},
    {"板張り防音床", {38, 39, 40, 41, 79}},   {"畳", {54, 55, 56, 57, 89}},
    {"学校内上履き", {58, 59, 60, 61, 90}},   {"砂浜", {66, 67, 68, 69, 92}},
    {"大理石廊下", {70, 71, 72, 73, 93}},     {"雪", {775, 776, 28, 29, 782}},
};

// The number under which scripts ask for a step.
int FootStepID(std::string_view word, int usual) {
  // The table may replace the number. Without a table, or when the word doesn't turn into a
  // number, the usual one holds.
  const auto words = MasterData::Get()->mStoryExchangeData;
  return words ? engine::ReadInt(words->Exchange(word)).value_or(usual) : usual;
}

}  // namespace

// This and the next four give the numbers that stand for "a step on whatever floor is here",
// usually 9000 to 9004.
int Manager::GetFootStepIDWalkComen() {
  return FootStepID("効果音・背景依存・歩く・登場", 9000);
}
int Manager::GetFootStepIDWalkGoaway() {
  return FootStepID("効果音・背景依存・歩く・退場", 9001);
}
int Manager::GetFootStepIDRunComen() {
  return FootStepID("効果音・背景依存・走る・登場", 9002);
}
int Manager::GetFootStepIDRunGoaway() {
  return FootStepID("効果音・背景依存・走る・退場", 9003);
}
int Manager::GetFootStepIDOneStep() {
  return FootStepID("効果音・背景依存・一歩", 9004);
}

// Swaps a floor-dependent number for the floor's own sound. With the usual numbers, 9002 is at
// index 2 of steps, so on "畳" it becomes 56. Other sounds, and floors that aren't listed, return
// seId unchanged, so any sound can be passed through.
int Manager::ConvBackGroundDependFootStep(std::string_view floor, int seId) {
  const auto found = std::ranges::find(FLOORS, floor, &Floor::name);
  if (found == std::end(FLOORS)) return seId;
  const std::array steps = {GetFootStepIDWalkComen(), GetFootStepIDWalkGoaway(), GetFootStepIDRunComen(),
                            GetFootStepIDRunGoaway(), GetFootStepIDOneStep()};
  const auto step = std::ranges::find(steps, seId);
  return step == steps.end() ? seId : found->sounds[step - steps.begin()];
}

// Ids of the two kinds of place belong to separate tables, so isMC must fit the id. An id that its
// table lacks leaves seId as it is.
int Manager::ConvBackGroundDependFootStep(int backGroundId, int seId, bool isMC) {
  if (isMC) {
    const auto stage = MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, backGroundId);
    return stage ? ConvBackGroundDependFootStep(stage->stepSound_, seId) : seId;
  }
  const auto place = MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, backGroundId);
  return place ? ConvBackGroundDependFootStep(place->footSteps_, seId) : seId;
}

int Manager::OnThisFloor(int seId) const {
  // Without a scene there is no floor to ask for, and the number stays as it was given.
  if (!scene_) return seId;
  // The floor is that of the background the last command showed, so the background has to be set
  // before the step is converted.
  const StoryBackGroundManager& place = *scene_->backGroundManager_;
  return ConvBackGroundDependFootStep(place.currnetBackGroundId, seId, place.isCurrnetBackGroundMC);
}

}  // namespace game
