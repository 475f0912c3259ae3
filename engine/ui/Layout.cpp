// The groups, fitters and elements: their settings, and how each group arranges its children.
#include "engine/ui/Layout.h"

#include "engine/scene/Description.h"
#include "engine/ui/LayoutMeasure.h"

namespace engine {

using namespace layout;

void LayoutGroup::Describe(Description& description) {
  description.Field("padding", &LayoutGroup::Padding, &LayoutGroup::SetPadding);
  description.Choice("alignX", &LayoutGroup::m_AlignX,
                     {{"left", Align::START}, {"middle", Align::MIDDLE}, {"right", Align::END}});
  description.Choice("alignY", &LayoutGroup::m_AlignY,
                     {{"top", Align::START}, {"middle", Align::MIDDLE}, {"bottom", Align::END}});
}

// The setters compare before they call this, so setting the same value again does not start a new
// layout.
void LayoutGroup::MarkChanged() {
  Mark(GetNode());
}

void LayoutGroup::SetPadding(const Vec4& padding) {
  if (m_Padding == padding) return;
  m_Padding = padding;
  MarkChanged();
}

void LayoutGroup::SetChildAlign(Align x, Align y) {
  if (m_AlignX == x && m_AlignY == y) return;
  m_AlignX = x;
  m_AlignY = y;
  MarkChanged();
}

// Sums both sides of an axis: x and z across, y and w upright.
float LayoutGroup::PaddingAlong(int axis) const {
  return axis == 0 ? m_Padding.x + m_Padding.z : m_Padding.y + m_Padding.w;
}

// The share of the free room that goes before the content. Top gives 0, so places on the vertical
// axis count from the top downwards.
float LayoutGroup::AlignFactor(int axis) const {
  switch (axis == 0 ? m_AlignX : m_AlignY) {
    case Align::MIDDLE:
      return 0.5f;
    case Align::END:
      return 1;
    case Align::START:
      break;
  }
  return 0;
}

void LineLayout::Describe(Description& description) {
  description.Extends<LayoutGroup>();
  description.Field("spacing", &LineLayout::Spacing, &LineLayout::SetSpacing);
  description.Field("sizesWidth", &LineLayout::m_SizesWidth);
  description.Field("sizesHeight", &LineLayout::m_SizesHeight);
  description.Field("stretchesWidth", &LineLayout::m_StretchesWidth);
  description.Field("stretchesHeight", &LineLayout::m_StretchesHeight);
}

void LineLayout::SetSpacing(float spacing) {
  if (m_Spacing == spacing) return;
  m_Spacing = spacing;
  MarkChanged();
}

void LineLayout::SetSizes(bool width, bool height) {
  if (m_SizesWidth == width && m_SizesHeight == height) return;
  m_SizesWidth = width;
  m_SizesHeight = height;
  MarkChanged();
}

void LineLayout::SetStretches(bool width, bool height) {
  if (m_StretchesWidth == width && m_StretchesHeight == height) return;
  m_StretchesWidth = width;
  m_StretchesHeight = height;
  MarkChanged();
}

// Adds the children up along the line and takes the largest across it. Children of 30 and 50 with
// a spacing of 10 and a padding of 4 on each side want 98 along and 58 across. A group without
// children wants its padding only.
float LineLayout::ContentSize(const Node& node, int axis) const {
  const bool sizes = axis == 0 ? m_SizesWidth : m_SizesHeight;
  const bool along = (axis == 1) == IsVertical();
  float total = 0;
  int count = 0;
  ForEachPlaced(node, [&](Node& child) {
    const float size = sizes ? PreferredAlong(child, axis) : OwnSize(child, axis);
    total = along ? total + size : std::max(total, size);
    ++count;
  });
  if (along && count > 1) total += m_Spacing * static_cast<float>(count - 1);
  return total + PaddingAlong(axis);
}

// Sets one axis at a time and needs the group's own size on that axis to be resolved. Across the
// line each child is placed by itself; along it they share the room.
void LineLayout::Arrange(const Node& node, int axis) const {
  const bool sizes = axis == 0 ? m_SizesWidth : m_SizesHeight;
  const bool stretches = axis == 0 ? m_StretchesWidth : m_StretchesHeight;
  const float room = ResolvedSize(node)[axis] - PaddingAlong(axis), before = PaddingBefore(axis);
  if ((axis == 1) != IsVertical()) {
    ForEachPlaced(node, [&](Node& child) {
      float size = OwnSize(child, axis);
      // Stretching goes before the preferred size, and neither goes below the minimum. With a room
      // of 100, a preferred size of 120 and a minimum of 110, a sized child gets 110 and juts out
      // by 10, split by the alignment.
      if (stretches) {
        size = std::max(room, MinimumAlong(child, axis));
      } else if (sizes) {
        size = std::max(std::min(PreferredAlong(child, axis), room), MinimumAlong(child, axis));
      }
      PlaceAlong(child, axis, before + (room - size) * AlignFactor(axis), size);
    });
    return;
  }

  float wanted = 0, least = 0;
  int count = 0;
  ForEachPlaced(node, [&](Node& child) {
    wanted += sizes ? PreferredAlong(child, axis) : OwnSize(child, axis);
    ++count;
  });
  if (count == 0) return;
  const float gaps = m_Spacing * static_cast<float>(count - 1);
  // Negative when the children do not fit.
  const float left = room - gaps - wanted;
  // Each child gets the same share whatever its size: 60 left among three adds 20 to each. This
  // holds for children that keep their own size, too.
  const float extra = stretches && left > 0 ? left / static_cast<float>(count) : 0;
  // Where there is too little room, texts give way and everything else keeps its size.
  if (sizes && left < 0) {
    ForEachPlaced(node, [&](Node& child) {
      // A minimum above the preferred size must not count as room to give, hence the smaller of
      // the two. The max in the last loop does the same for the single child.
      least += std::min(MinimumAlong(child, axis), PreferredAlong(child, axis));
    });
  }
  // The part of its slack that each child gives up. In a room of 100 without gaps, take preferred
  // sizes of 80 and 60 with minimums of 20 and 60: 40 are missing, the slack is 60, so the squeeze
  // is 2/3 and the sizes become 40 and 60. At 1 all stand at their minimum, and what is still too
  // long runs over the end.
  const float squeeze = sizes && left < 0 && wanted > least ? std::min(-left / (wanted - least), 1.0f) : 0;
  // Stretched or squeezed children begin right after the padding. Otherwise the alignment shares
  // out what is left, and a negative rest moves the start forward, before the padding.
  float place = before + (extra > 0 || squeeze > 0 ? 0 : left * AlignFactor(axis));
  ForEachPlaced(node, [&](Node& child) {
    float size = OwnSize(child, axis);
    if (sizes) {
      size = PreferredAlong(child, axis);
      if (squeeze > 0) size -= squeeze * std::max(size - MinimumAlong(child, axis), 0.0f);
    }
    PlaceAlong(child, axis, place, size + extra);
    place += size + extra + m_Spacing;
  });
}

void GridLayout::Describe(Description& description) {
  description.Extends<LayoutGroup>();
  description.Field("cellSize", &GridLayout::CellSize, &GridLayout::SetCellSize);
  description.Field("spacing", &GridLayout::Spacing, &GridLayout::SetSpacing);
  description.Field("columns", &GridLayout::Columns, &GridLayout::SetColumns);
}

void GridLayout::SetCellSize(Vec2 size) {
  if (m_CellSize == size) return;
  m_CellSize = size;
  MarkChanged();
}

void GridLayout::SetSpacing(Vec2 spacing) {
  if (m_Spacing == spacing) return;
  m_Spacing = spacing;
  MarkChanged();
}

void GridLayout::SetColumns(int columns) {
  if (m_Columns == columns) return;
  m_Columns = columns;
  MarkChanged();
}

// Gives at least 1, since the callers divide by it. A set number of columns goes before the width.
int GridLayout::ColumnsIn(float width) const {
  if (m_Columns > 0) return m_Columns;
  const float pitch = m_CellSize.x + m_Spacing.x;
  // A hair more room, so that cells which fit exactly are not turned away by rounding.
  const float fitting = pitch > 0 ? (width - PaddingAlong(0) + m_Spacing.x + 0.001f) / pitch : 1;
  // The upper bound keeps the number within an int when the pitch is tiny.
  return fitting >= 1 ? static_cast<int>(std::min(fitting, 10000.0f)) : 1;
}

float GridLayout::ContentSize(const Node& node, int axis) const {
  // Free columns follow from the width, so the grid cannot ask for a width of its own and takes
  // the one it has.
  if (axis == 0 && m_Columns <= 0) return ResolvedSize(node).x;
  int count = 0;
  ForEachPlaced(node, [&](Node&) { ++count; });
  // The number of rows hangs on the width, so that has to be resolved before the height is asked.
  const int columns = ColumnsIn(ResolvedSize(node).x);
  // Rows are rounded up: 7 children in 3 columns make (7 + 2) / 3 = 3. Set columns count in full,
  // even with fewer children.
  const int cells = axis == 0 ? columns : (count + columns - 1) / columns;
  const float size = static_cast<float>(cells) * (m_CellSize[axis] + m_Spacing[axis]);
  return PaddingAlong(axis) + (cells > 0 ? size - m_Spacing[axis] : 0);
}

void GridLayout::Arrange(const Node& node, int axis) const {
  int count = 0;
  ForEachPlaced(node, [&](Node&) { ++count; });
  const int columns = ColumnsIn(ResolvedSize(node).x);
  // Here empty columns do not count, so two children in a grid of four columns are aligned as a
  // block of two.
  const int cells = axis == 0 ? std::min(columns, count) : (count + columns - 1) / columns;
  const float pitch = m_CellSize[axis] + m_Spacing[axis];
  const float used = static_cast<float>(cells) * pitch - m_Spacing[axis];
  const float room = ResolvedSize(node)[axis] - PaddingAlong(axis);
  const float start = PaddingBefore(axis) + (room - used) * AlignFactor(axis);
  int index = 0;
  ForEachPlaced(node, [&](Node& child) {
    // Fills row by row: with 3 columns, the child with index 5 stands in column 2 of row 1. A last
    // row that is not full starts where the others do.
    const int cell = axis == 0 ? index % columns : index / columns;
    // Each child gets the size of the cell, whatever it prefers.
    PlaceAlong(child, axis, start + static_cast<float>(cell) * pitch, m_CellSize[axis]);
    ++index;
  });
}

void LayoutElement::Describe(Description& description) {
  description.Field("minimum", &LayoutElement::MinimumSize, &LayoutElement::SetMinimumSize);
  description.Field("preferred", &LayoutElement::PreferredSize, &LayoutElement::SetPreferredSize);
  description.Field("ignoresLayout", &LayoutElement::IgnoresLayout, &LayoutElement::SetIgnoresLayout);
}

// An element has no children to arrange; it marks its own node, as its settings bear on how that
// node is measured and placed.
void LayoutElement::SetMinimumSize(Vec2 size) {
  if (m_Minimum == size) return;
  m_Minimum = size;
  Mark(GetNode());
}

void LayoutElement::SetPreferredSize(Vec2 size) {
  if (m_Preferred == size) return;
  m_Preferred = size;
  Mark(GetNode());
}

void LayoutElement::SetIgnoresLayout(bool ignores) {
  if (m_Ignores == ignores) return;
  m_Ignores = ignores;
  Mark(GetNode());
}

void SizeFitter::Describe(Description& description) {
  description.Field("width", &SizeFitter::m_Width);
  description.Field("height", &SizeFitter::m_Height);
}

void SizeFitter::SetFits(bool width, bool height) {
  if (m_Width == width && m_Height == height) return;
  m_Width = width;
  m_Height = height;
  Mark(GetNode());
}

ENGINE_COMPONENT(VerticalLayout);
ENGINE_COMPONENT(HorizontalLayout);
ENGINE_COMPONENT(GridLayout);
ENGINE_COMPONENT(LayoutElement);
ENGINE_COMPONENT(SizeFitter);

}  // namespace engine
