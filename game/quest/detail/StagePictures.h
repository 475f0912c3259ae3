// The addresses of the small stage on which a battle node is played.
#pragma once

#include <string>

#include "game/assets/data/Address.h"
#include "game/player/Tables.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"

namespace game {

struct StagePictures {
  std::string top, sky;  // either may be empty

  explicit StagePictures(const MMainQuestArea::One& node) {
    if (node.live_bg >= 0) {
      const auto place = OrEmpty(MasterData::Get()->mStoryMCTalkBackGroundConstData).getElem(node.live_bg);
      if (place) top = place->top_, sky = place->sky_;
    } else if (const auto stage = Stages().Get(node.stage_id)) {
      top = Address::LiveBgTop(stage->asset_id, node.live_bg_top, node.season, node.time_zone);
      sky = Address::LiveBgSky(node.live_bg_sky, node.season, node.time_zone);
    }
  }
};

}  // namespace game
