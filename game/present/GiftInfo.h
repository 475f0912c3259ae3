// A present as the box, its history and the result windows show it.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/util/Date.h"
#include "game/util/ReserveFuncGroup.h"

namespace engine {
class RawImage;
}

namespace game {

class GiftItem;
class ImageControl;
class SvrAssetManager;

struct GiftInfo {
  static constexpr int GiftTypeOther = 0, GiftTypeItem = 1, GiftTypeFp = 2, GiftTypeMoney = 4,
                       GiftTypeDia = 5, GiftTypeAvatar = 15, GiftTypeSutamina = 17, GiftTypeMusic = 18,
                       GiftTypeBackground = 19, GiftTypePoster = 20, GiftTypeCard = 100,
                       GiftTypeAssistCard = 150, GiftTypeAchievement = 200;

  int id = 0;  // its place in the box, or in the history
  std::string name;
  int number = 0;  // below 1 none is shown
  Date limit, getTime;
  std::string describe1, describe2;
  int Type = GiftTypeOther;
  int val_ = 0;  // the thing whose icon it has

  bool IsCard() const { return Type == GiftTypeCard || Type == GiftTypeAssistCard; }
  bool HasLimit() const;
  int Kind() const;                 // the ItemType; 0 for what has no picture of its own
  std::string IconAddress() const;  // empty for LP
  int Rarity() const;               // 0 for all but cards
  // Blanks the picture first: a row that has moved on must not get the icon of the present it showed before.
  void LoadTexture(ReserveFuncGroup& reserve, SvrAssetManager& loader, engine::RawImage& picture,
                   ImageControl& rarity) const;
};

GiftInfo CreateGiftInfo(int id, const GiftItem& gift);

// The rows of the result window, oldest first: each currency and each item has one.
std::vector<GiftInfo> MergeReceivedGifts(std::vector<GiftInfo> received);

}  // namespace game
