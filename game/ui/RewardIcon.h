// A thing that can be won, with its count. It sits on Widget/RewardIcon (80 × 80); scale it to its place.
//
//   row.Need<RewardIcon>("Reward")->Show(OwnLoader(), *drop);                     // a row of a table
//   row.Need<RewardIcon>("Reward")->Show(OwnLoader(), ItemType::ITEM, 3001, 5);   // anything else
#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "game/util/ReserveFuncGroup.h"

namespace game {

class SvrAssetManager;
struct QuestRewardItem;
struct RewardBase;

class RewardIcon : public engine::Component {
 public:
  using Loader = std::shared_ptr<SvrAssetManager>;
  enum class Frame { PLAIN = 0, BLUE = 1, GOLD = 2, NIGHT = 3 };

  // `kind` is an ItemType. Money, jewels and points show their amount, all else "×3"; a count below 1 shows
  // none. Costs nothing while nothing changes.
  void Show(const Loader& loader, int kind, int id, int count);
  void Show(const Loader& loader, const RewardBase& reward);
  void Show(const Loader& loader, const QuestRewardItem& reward);
  void Clear() { Show(nullptr, 0, 0, 0); }  // the empty frame

  void SetFrame(Frame frame);  // after Show, which chooses one by the kind or a card's rarity
  void SetGot(bool isGot);     // the stamp on what the player has already
  bool IsLoading() const { return m_Reserve.Any(); }

  void OnAfterFrame() override { m_Reserve.Check(); }

 private:
  struct Shown {
    int kind, id, count;
    bool operator==(const Shown&) const = default;
  };

  std::optional<Shown> m_Shown;
  ReserveFuncGroup m_Reserve;
};

}  // namespace game
