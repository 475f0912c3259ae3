// Lists that code builds, without a template: for the menus of developers and for what has been said in a
// story.
//
//   auto list = std::make_unique<SavingScrollObject>(window, 1100, 500);
//   list->Position(20, -10).Padding(50, 10).Spacing(10);
//   for (int i = 0; i < 10; ++i) list->AddObject(Instantiate(row), 1000, 80, fill);
//   list->ObjectCommit(count, true);
//
// Rows lie from the upper left. The list ends with Release, or with what it was built under.
#pragma once

#include <memory>

#include "engine/scene/Template.h"
#include "engine/ui/Layout.h"
#include "game/ui/SavingScroll.h"
#include "game/ui/SmoothScrollRect.h"

namespace game {

// What all of them have in common: a view called "Scroll" with a "Content".
class ScrollObjectBase {
 public:
  using Node = engine::Node;
  template <class T>
  using Ref = engine::Ref<T>;
  using Direction = SavingScroll::Direction;
  using Movement = engine::ScrollArea::Movement;

  ScrollObjectBase(Node* parent, float width, float height, bool isVertical);
  virtual ~ScrollObjectBase() = default;

  ScrollObjectBase& Position(float x, float y);
  engine::Vec2 Position() const;
  ScrollObjectBase& Size(float width, float height);
  engine::Vec2 Size() const;
  ScrollObjectBase& SetFitSize();  // no larger than its content
  engine::Vec2 ContentSize() const;
  virtual ScrollObjectBase& Padding(float left, float top);  // both ends of a list get the same
  virtual ScrollObjectBase& Padding(float left, float right, float top, float bottom);
  virtual ScrollObjectBase& Spacing(float space);

  ScrollObjectBase& MovementType(Movement movement);
  ScrollObjectBase& Elasticity(float seconds);
  ScrollObjectBase& DecelerationRate(float rate);
  ScrollObjectBase& ScrollSensitivity(float units);  // of the wheel
  void StopMovement();
  void OnEable();
  void OnDisable();
  void OnResetDrag();
  void OnBeginDrag(engine::PointerEvent& event) { scrollRect_->BeginDrag(event); }
  void OnDrag(engine::PointerEvent& event) { scrollRect_->Drag(event); }
  void OnEndDrag(engine::PointerEvent& event) { scrollRect_->EndDrag(event); }

  ScrollObjectBase& NormalizedPosition(float position);  // 1 is the top, 0 the left
  float NormalizedPosition() const;
  engine::Vec3 ScrollPosition() const { return content_->Position(); }  // of the content, in the world
  engine::Vec3 ScrollLocalPosition() const { return content_->LocalPosition(); }
  engine::Vec2 ContentPosition() const;
  void SetContentPosition(float x, float y);
  void ScrollBarPosition(float value);              // 0 is the start of the list
  void SetScrollBar(engine::ScrollBar* scrollBar);  // shows what it lies in
  static engine::TemplatePtr VerticalScrollBarPrefab();
  static engine::TemplatePtr HorizontalScrollBarPrefab();

  Ref<Node> GetObject() const { return thisObject_; }
  void SetActive(bool isActive);
  virtual void Release();
  template <class List>
  static void Release(std::unique_ptr<List>& list) {
    if (list) list->Release();
    list = nullptr;
  }

 protected:
  Ref<engine::ScrollBar> Bar() const;

  bool isVertical_;
  float baseWidth_, baseHeight_;
  SavingScroll::Padding padding_;
  Ref<Node> thisObject_;
  Ref<SmoothScrollRect> scrollRect_;
  Ref<Node> content_;
};

// A few rows of one size for any number of entries.
class SavingScrollObject : public ScrollObjectBase {
 public:
  SavingScrollObject(Node* parent, float width, float height, bool isVertical = true);

  void AddObject(Node* row, float width, float height, SavingScrollItemFunc func);
  void ObjectCommit(int max, bool max_flag);
  void Resize(int max, float normalizedPosition);
  void RemoveAt(int index, bool deleteObject);
  void RemoveAll(bool deleteObject);
  void ResetScrollObjects(bool isDestory);
  void Release() override;

  // A bar beside the list, in plain colours.
  void SetTempVerticalScrollBar(float width, engine::Color barColor, engine::Color areaColor);
  void SetDebugScrollBar() { SetTempVerticalScrollBar(10, {0.5f, 0.5f, 0.5f, 1}, {0.9f, 0.9f, 0.9f, 1}); }

 protected:
  SavingScrollObject(Node* parent, float width, float height, bool isVertical,
                     const engine::ComponentClass& kind);

  std::vector<SavingScroll::Item> items_;
  Ref<SavingScroll> savingScroll_;
  Ref<Node> tempBarObject_;
};

// A row of its own for each entry, of any size.
class SavingScrollObject2 : public SavingScrollObject {
 public:
  SavingScrollObject2(Node* parent, float width, float height, bool isVertical = true);
};

// Rows that a layout places.
class ScrollObject : public ScrollObjectBase {
 public:
  ScrollObject(Node* parent, float width, float height, bool isVertical);
  ScrollObject& Padding(float left, float top) override { return Padding(left, 0, top, 0); }
  ScrollObject& Padding(float left, float right, float top, float bottom) override;
  ScrollObject& Spacing(float space) override;
  ScrollObject& Pivot(float x, float y);                   // of the content
  ScrollObject& Anchor(engine::Align x, engine::Align y);  // where the rows gather
  void AddObject(Node* row, float width, float height);
  void RemoveAt(int index, bool deleteObject);
  void RemoveAll(bool deleteObject);
  void ResetScrollObjects(bool isDestory);

 private:
  std::vector<Ref<Node>> scrollObjects_;
};

}  // namespace game
