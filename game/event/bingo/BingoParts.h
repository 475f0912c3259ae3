// What the screens of the bingo share: the rows of a sheet, the player's points, and a figure that talks and
// gets bored.
#pragma once

#include "game/event/data/BingoRules.h"
#include "game/event/data/MBingoMiniCharaVoice.h"
#include "game/frame/SubScene.h"
#include "game/quest/map/GlobeFigures.h"

namespace game::bingo {

// From the tables that the client has loaded.
struct LoadedSheet : SheetRows {
  bool FindSheet(int event_id, int sheetnum);
};

// Of Prefab/Bingo/Point.
void LabelPoints(engine::Node& panel);
void ShowPoints(engine::Node& panel, int item_id);

const MBingoMiniCharaVoice& Voices();
void PlaySystemVoice(const SubScene::AssetLoader& loader, int voice_id);  // 0 is silence

inline constexpr float BOREDOM = 45;                                        // seconds
engine::Step Fidget(engine::Ref<VeldSpine> figure, std::string_view body);  // and stands still again

}  // namespace game::bingo
