// Lists that come to rest on an entry: a drum of numbers, and a list that shows three entries with the chosen
// one in the middle.
#pragma once

#include "engine/ui/ScrollArea.h"

namespace game {

// The entries that a wheel leads on by, one a notch. Fine wheels turn a notch in parts, which `turned` keeps.
int WheelSteps(float& turned, const engine::PointerEvent& event);

// Lies over a scroll area, which it turns. The value chosen is initVal + Num, in a drum of years one more.
class NumberScroll : public engine::Component, public engine::PointerReceiver {
 public:
  static void Describe(engine::Description& description);

  engine::Ref<engine::ScrollArea> scrRect;
  int Num = 0;          // of the entry chosen, from 0
  float max = 11;       // the last one
  bool isYear = false;  // makes its own labels: the hundred years before this one
  int initVal = 1;

  float GetIndexNormalized(int index) const;
  float GetTagetPos();      // chooses the nearest entry
  void SetDayPos(int day);  // is there at once
  void SetOkButton();       // rests at once

  void OnCreated() override;
  void OnStart() override;
  void OnUpdate() override;
  bool Takes(engine::PointerKind kind) const override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;

 private:
  void CreateYears();

  float tagPos = 0;
  float InitVerticalNormalizedPosition = 0.5f;
  bool isDrag = false;
  bool isTag = false;  // has chosen where to rest
  float m_Turned = 0;  // of a wheel's next notch
};

class ScrollRectEx : public engine::ScrollArea {
 public:
  int NodeNum = 0;  // entries + 2
  bool isDrag = false;

  int GetIndex();
  float GetIndexNormalized(int index) const;
  float GetTagetPos();
  bool HasArrived();                 // at the entry on which it comes to rest
  void InitScrollRectEx(int index);  // is there from the next frame on
  void SetIndexPos(int index);       // is there at once
  void SetPushTagPos(int index);     // glides there
  void SetNodeNum(int nodeNum) { NodeNum = nodeNum; }
  void SetActiveScroll(bool isActive) { isButtonOn = isActive; }

  void BeginDrag(engine::PointerEvent& event) override;
  void Drag(engine::PointerEvent& event) override;
  void EndDrag(engine::PointerEvent& event) override;
  void OnPointer(engine::PointerKind kind, engine::PointerEvent& event) override;
  void OnUpdate() override;

 private:
  float Steps() const { return static_cast<float>(NodeNum - 3); }

  float tagPos = 1;
  float m_Turned = 0;  // of a wheel's next notch
  int now_index = 0;
  bool isButtonOn = true;
  bool init = false;
};

}  // namespace game
