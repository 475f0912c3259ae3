// A card at a glance: its picture in the frame of its rarity, its attribute, and a star for each blooming. It
// sits on Widget/CardIcon (square, 96) and Widget/CardTicket (upright, 144 × 180); scale them to their place.
//
//   row.Need<CardIcon>("Card")->Show(OwnLoader(), *card);   // an owned card
//   row.Need<CardIcon>("Card")->Show(OwnLoader(), card_id);  // any card, without stars
#pragma once

#include <memory>

#include "engine/ui/Image.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class HaveCardBase;
class SvrAssetManager;

inline constexpr int LIMIT_STAR_NUM = 7;
// Lights the first `count` of a Widget/CardStars.
void ShowCardStars(const engine::Node& stars, int count);

class CardIcon : public engine::Component {
 public:
  static constexpr int NO_STARS = -1;
  static void Describe(engine::Description& description);

  // Costs nothing while nothing changes. A card without a row shows nothing.
  void Show(const std::shared_ptr<SvrAssetManager>& loader, int card_id, int image_no = 1,
            int stars = NO_STARS);
  void Show(const std::shared_ptr<SvrAssetManager>& loader, const HaveCardBase& card);
  void Clear() { Show(nullptr, 0); }

  void OnAfterFrame() override { m_Reserve.Check(); }

 private:
  struct Shown {
    int card_id, image_no, stars;
    bool operator==(const Shown&) const = default;
  };

  bool m_IsUpright = false;  // takes the middle picture instead of the icon
  Shown m_Shown{0, 1, NO_STARS};
  ReserveFuncGroup m_Reserve;
};

}  // namespace game
