// A card's whole picture before or after blooming, on a Prefab/Card/PictureCard.
#pragma once

#include <memory>
#include <string>

#include "engine/ui/Image.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;
struct MCardOne;

class PictureCard {
 public:
  // The group is that of the screen that owns it. Without group or loader nothing is loaded.
  PictureCard(engine::Node& root, ReserveFuncGroup* reserve, std::shared_ptr<SvrAssetManager> loader);

  engine::Ref<engine::Node> CardObj;

  void SetData(const MCardOne& card, bool after);
  void LoadAddressableTexture(engine::RawImage* image, const std::string& address,
                              const ReserveKey& key = "");

 private:
  engine::Ref<engine::RawImage> Landscape;
  engine::Ref<engine::Node> SSRCard, NRCard;
  ReserveFuncGroup* Reserve;
  std::shared_ptr<SvrAssetManager> SvrAssetMgr;
};

}  // namespace game
