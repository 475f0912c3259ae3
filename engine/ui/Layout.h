// Layout groups place the shown children of their node; hidden and destroyed ones take no place from that
// call on. Everything is writable at run time, and readers of rectangles see the result in the same call.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/LayoutHook.h"
#include "engine/ui/Label.h"

namespace engine {

class LayoutGroup : public Component, public LayoutPart {
 public:
  static void Describe(Description& description);
  const Vec4& Padding() const { return m_Padding; }  // left, bottom, right, top
  void SetPadding(const Vec4& padding);
  Align ChildAlignX() const { return m_AlignX; }
  Align ChildAlignY() const { return m_AlignY; }
  void SetChildAlign(Align x, Align y);

  // For the layout service, along one axis (0 for x, 1 for y): the size that all children ask for, paddings
  // included, and setting their places and sizes.
  virtual float ContentSize(const Node& node, int axis) const = 0;
  virtual void Arrange(const Node& node, int axis) const = 0;

 protected:
  void MarkChanged();
  float PaddingAlong(int axis) const;
  float PaddingBefore(int axis) const {
    return axis == 0 ? m_Padding.x : m_Padding.w;
  }  // on the left, or above
  float AlignFactor(int axis) const;

 private:
  Vec4 m_Padding{0};
  Align m_AlignX = Align::START;
  Align m_AlignY = Align::START;
};

// One after the other along one axis.
class LineLayout : public LayoutGroup {
 public:
  static void Describe(Description& description);
  float Spacing() const { return m_Spacing; }
  void SetSpacing(float spacing);
  // Sets the children's size to what they prefer, or stretches them; off, they keep their own.
  bool SizesWidth() const { return m_SizesWidth; }
  bool SizesHeight() const { return m_SizesHeight; }
  bool StretchesWidth() const { return m_StretchesWidth; }
  bool StretchesHeight() const { return m_StretchesHeight; }
  void SetSizes(bool width, bool height);
  void SetStretches(bool width, bool height);
  virtual bool IsVertical() const = 0;

  float ContentSize(const Node& node, int axis) const override;
  void Arrange(const Node& node, int axis) const override;

 private:
  float m_Spacing = 0;
  bool m_SizesWidth = false, m_SizesHeight = false;
  bool m_StretchesWidth = false, m_StretchesHeight = false;
};

class VerticalLayout : public LineLayout {
 public:
  static void Describe(Description& description) { LineLayout::Describe(description); }
  bool IsVertical() const override { return true; }
};

class HorizontalLayout : public LineLayout {
 public:
  static void Describe(Description& description) { LineLayout::Describe(description); }
  bool IsVertical() const override { return false; }
};

class GridLayout : public LayoutGroup {
 public:
  static void Describe(Description& description);
  Vec2 CellSize() const { return m_CellSize; }
  void SetCellSize(Vec2 size);
  Vec2 Spacing() const { return m_Spacing; }
  void SetSpacing(Vec2 spacing);
  int Columns() const { return m_Columns; }  // 0 for as many as fit
  void SetColumns(int columns);

  float ContentSize(const Node& node, int axis) const override;
  void Arrange(const Node& node, int axis) const override;

 private:
  int ColumnsIn(float width) const;
  Vec2 m_CellSize{100, 100};
  Vec2 m_Spacing{0};
  int m_Columns = 0;
};

// What a node asks of the group above it; a negative number asks nothing.
class LayoutElement : public Component, public LayoutPart {
 public:
  static void Describe(Description& description);
  Vec2 MinimumSize() const { return m_Minimum; }
  void SetMinimumSize(Vec2 size);
  Vec2 PreferredSize() const { return m_Preferred; }
  void SetPreferredSize(Vec2 size);
  bool IgnoresLayout() const { return m_Ignores; }
  void SetIgnoresLayout(bool ignores);

 private:
  Vec2 m_Minimum{-1, -1};
  Vec2 m_Preferred{-1, -1};
  bool m_Ignores = false;
};

// Gives its own node the size that its content prefers.
class SizeFitter : public Component, public LayoutPart {
 public:
  static void Describe(Description& description);
  bool FitsWidth() const { return m_Width; }
  bool FitsHeight() const { return m_Height; }
  void SetFits(bool width, bool height);

 private:
  bool m_Width = false, m_Height = false;
};

namespace layout {
void Mark(const Node* node);  // its nearest layout root is settled before anybody reads
void MarkCanvases();          // the screen, a camera or what a canvas asks for has changed
void SettleAll();
Vec2 PreferredSize(const Node& node);  // of the node with its content
}  // namespace layout

}  // namespace engine
