// The dialogs in which a tester sets a target for a card. Each is a Widget/Debug/Question on the tool's
// canvas, and gives nothing when it was cancelled. A dialog has a MAX button where its template has one.
#pragma once

#include <memory>
#include <optional>
#include <set>

#include "engine/base/Step.h"
#include "engine/scene/Node.h"
#include "game/debug/cards/data/LevelChoice.h"
#include "game/debug/cards/data/PanelChoice.h"

namespace game {

class HaveCard;
class TrainingElemBase;

namespace cardtools {

inline constexpr int BLOOM_LIM = 7;

template <class Target>
using Asked = engine::StepOf<std::optional<Target>>;
using Dialog = engine::Ref<engine::Node>;

NextExp NextExpOf(std::shared_ptr<const TrainingElemBase> card);

Asked<int> ShowEditBloomDialog(Dialog dialog, int stage);
Asked<std::set<int>> ShowEditPanelDialog(Dialog dialog, std::shared_ptr<HaveCard> card, Row<MSkillRoad> board,
                                         PanelWords words);
Asked<Growth> ShowEditLevelDialog(Dialog dialog, std::shared_ptr<HaveCard> card);
// `highest` is that of the card's table, `cap` what its open panels allow.
Asked<int> ShowEditTrustDialog(Dialog dialog, int level, int cap, int highest);

}  // namespace cardtools
}  // namespace game
