// What moves the rows of the lists that code builds; game/ui/SavingScrollObject.h builds them.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace game {

// Called with the number of the row and with that of the entry that it shows from now on.
using SavingScrollItemFunc = engine::Callable<void(int index, int count)>;

// On the content of a scroll area. All rows have the size of the first one; as the list scrolls, those that
// leave it at one end come in at the other. Every row is filled in every frame.
class SavingScroll : public engine::Component {
 public:
  enum class Direction { Vertical = 0, Horizontal = 1 };
  struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    float space = 0;  // between two rows
  };
  struct Item {
    engine::Ref<engine::Node> row;
    SavingScrollItemFunc updateFunc;
  };

  // `max_flag` hides rows that stand for no entry; without it they are filled with numbers below 0 and from
  // `max` on.
  void Init(Direction direction, std::vector<Item> items, Padding padding, int max, bool max_flag);
  void Resize(int max);
  virtual void SelfUpdate();
  virtual engine::Vec2 ItemPos(int count) const;

  void OnAfterFrame() override { SelfUpdate(); }

 protected:
  virtual float Length() const;  // of all entries with their gaps
  float Scrolled() const;
  float SizeOf(const Item& item) const;  // with the gap behind it
  engine::Vec2 PlaceAlong(float way) const;
  void Update(std::size_t index, int count);
  bool IsVertical() const { return m_Direction == Direction::Vertical; }

  Direction m_Direction = Direction::Vertical;
  Padding m_Padding;
  std::vector<Item> m_Items;
  int m_Max = 0;
  bool m_MaxFlag = false;

 private:
  void LayOut(int max, bool max_flag);
  float ItemScale() const { return m_Items.empty() ? 0 : SizeOf(m_Items.front()); }
};

// Rows of any size, one for each entry, which stay where they are. Those out of view are hidden.
class SavingScroll2 : public SavingScroll {
 public:
  void SelfUpdate() override;
  engine::Vec2 ItemPos(int count) const override;

 protected:
  float Length() const override;
};

}  // namespace game
