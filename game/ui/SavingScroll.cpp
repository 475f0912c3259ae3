/*
 * Places the rows of a list on its content node and fills or hides them as it scrolls. Init and
 * Resize go through LayOut, which sets the content's size and puts row i at entry i; from then on
 * SelfUpdate runs after each frame. SavingScroll uses its few rows in turn for many entries, while
 * SavingScroll2 has a row for each entry and only switches them on and off. ItemPos and Length are
 * what the second class replaces to allow for rows of different sizes.
 */
#include "game/ui/SavingScroll.h"

#include "engine/ui/ScrollArea.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(SavingScroll);
ENGINE_COMPONENT(SavingScroll2);

void SavingScroll::Init(Direction direction, std::vector<Item> items, Padding padding, int max,
                        bool max_flag) {
  m_Direction = direction;
  m_Items = std::move(items);
  m_Padding = padding;
  for (std::size_t i = 0; i < m_Items.size(); ++i) {
    const Ref<Node>& row = m_Items[i].row;
    if (!row) continue;
    row->SetName(std::to_string(i));
    row->SetParent(GetNode());
    Util::TakeLayer(*row);
  }
  LayOut(max, max_flag);
}

void SavingScroll::Resize(int max) {
  LayOut(max, true);
}

void SavingScroll::LayOut(int max, bool max_flag) {
  m_Max = max;
  m_MaxFlag = max_flag;
  const Padding& padding = m_Padding;
  // Each entry's size includes the gap behind it, and the last one needs none: three rows of 100
  // with gaps of 10 take 330 - 10 = 320. An empty list has no gap to take off.
  const float length = Length() - (max >= 1 ? padding.space : 0);
  IsVertical() ? GetNode()->SetHeight(length + padding.top + padding.bottom)
               : GetNode()->SetWidth(length + padding.left + padding.right);
  for (std::size_t i = 0; i < m_Items.size(); ++i) {
    if (m_Items[i].row) m_Items[i].row->SetAnchoredPosition(ItemPos(static_cast<int>(i)));
    Update(i, static_cast<int>(i));
  }
}

float SavingScroll::Length() const {
  return ItemScale() * static_cast<float>(m_Max);
}

float SavingScroll::Scrolled() const {
  const Vec2 place = GetNode()->AnchoredPosition();
  // Scrolling on moves the content up, so y grows, or to the left, so x falls; both come out as a
  // distance that grows from 0.
  return IsVertical() ? place.y : -place.x;
}

float SavingScroll::SizeOf(const Item& item) const {
  if (!item.row) return 0;
  return (IsVertical() ? item.row->Height() : item.row->Width()) + m_Padding.space;
}

Vec2 SavingScroll::PlaceAlong(float way) const {
  return IsVertical() ? Vec2(m_Padding.left, -m_Padding.top - way)
                      : Vec2(m_Padding.left + way, -m_Padding.top);
}

Vec2 SavingScroll::ItemPos(int count) const {
  return PlaceAlong(ItemScale() * static_cast<float>(count));
}

void SavingScroll::Update(std::size_t index, int count) {
  const Item& item = m_Items[index];
  if (!item.row) return;
  const bool isShown = !m_MaxFlag || (count >= 0 && count < m_Max);
  item.row->SetActive(isShown);
  // A copy, since the function may build the list anew.
  const SavingScrollItemFunc update = item.updateFunc;
  if (isShown) update(static_cast<int>(index), count);
}

// The window begins one row before the one at the edge. Which row shows an entry depends on its number alone.
void SavingScroll::SelfUpdate() {
  const float scale = ItemScale();
  const int rows = static_cast<int>(m_Items.size());
  if (!(scale > 0)) return;
  // With rows of 100 and 250 scrolled, `first` is 2 - 1 = 1, and six rows show the entries 1 to 6.
  const int first = FloorToInt(Scrolled() / scale) - 1;
  // An update function may build the list anew; if the number of rows then differs, `rows` no
  // longer fits and the loop ends.
  for (int count = first; count < first + rows && rows == static_cast<int>(m_Items.size()); ++count) {
    // The remainder of a negative number is negative in C++, so `rows` is added: with six rows,
    // entry -1 gives -1 + 6 = 5. As the window moves on by one entry, only one row changes its
    // place.
    const auto index = static_cast<std::size_t>((count % rows + rows) % rows);
    if (m_Items[index].row) m_Items[index].row->SetAnchoredPosition(ItemPos(count));
    Update(index, count);
  }
}

// --- SavingScroll2

Vec2 SavingScroll2::ItemPos(int count) const {
  float way = 0;
  // Adds up the rows before this one. A number past the end gives the end of the list, one below 0
  // its start.
  for (int i = 0; i < std::min(count, static_cast<int>(m_Items.size())); ++i)
    way += SizeOf(m_Items[static_cast<std::size_t>(i)]);
  return PlaceAlong(way);
}

float SavingScroll2::Length() const {
  float length = 0;
  for (const Item& item : m_Items) length += SizeOf(item);
  return length;
}

// Hidden rows are still measured, so the places of those behind them do not shift. The update
// functions are not called here but only from LayOut, so changed contents need a new Init or
// Resize.
void SavingScroll2::SelfUpdate() {
  const Ref<ScrollArea> area = GetNode()->GetAbove<ScrollArea>();
  if (!area) return;
  const Ref<Node> view = area->Viewport();
  const float from = Scrolled(), to = from + (IsVertical() ? view->Height() : view->Width());
  float start = IsVertical() ? m_Padding.top : m_Padding.left;
  for (const Item& item : m_Items) {
    const float end = start + SizeOf(item);
    // A row that only touches the edge of the view counts as seen.
    if (item.row) item.row->SetActive(end >= from && start <= to);
    start = end;
  }
}

}  // namespace game
