/*
 * Turns scroll positions into entry numbers and back, and draws a list towards the entry it is to
 * rest on. Rest and Nearest do the conversion for both classes; tagPos holds the target and Glide
 * moves a part of the way there in each update. NumberScroll steers a separate scroll area and
 * chooses its target once that has slowed down, while ScrollRectEx is itself the area and chooses
 * when a drag ends. Wheel steps move the target, not the list.
 */
#include "game/ui/NumberScroll.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "engine/ui/Label.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

constexpr float RATE = 15;  // of the way that is left, in a second
constexpr float SLOW = 50;  // units a second at which a drum begins to rest
constexpr int YEARS = 100;
constexpr int FIRST_YEAR = 79;  // shown at first, twenty-one years ago

// Where entry `index` rests when the last one is `last`; 1 is the top.
float Rest(float index, float last) {
  // With a last entry of 11, entry 3 rests at 1 - 3 / 11 = 0.727. A list with a single entry or
  // none has only the top, which also avoids a division by zero.
  return last > 0 ? std::clamp(1 - index / last, 0.0f, 1.0f) : 1;
}
// The inverse of Rest: 0.727 with a last entry of 11 gives 11 - 8 = 3. Positions pulled beyond
// either end count as that end.
int Nearest(float position, float last) {
  return RoundToInt(last - std::clamp(position, 0.0f, 1.0f) * last);
}

// At 60 frames a second this covers a quarter of what is left in each frame. The limit of 1 keeps
// a long frame from shooting past the target.
void Glide(ScrollArea& area, float target) {
  const float position = area.VerticalPosition();
  if (position == target) return;
  area.SetVerticalPosition(position + (target - position) * std::min(clock::FrameSeconds() * RATE, 1.0f));
}

}  // namespace

// Three events of -0.4 bring `turned` to 1.2: one step is returned and 0.2 stays for the next.
// Truncation goes towards zero, so both directions need a full notch.
int WheelSteps(float& turned, const PointerEvent& event) {
  turned -= event.scroll.y;
  const float steps = std::trunc(turned);
  turned -= steps;
  return FloorToInt(steps);
}

ENGINE_COMPONENT(NumberScroll);
ENGINE_COMPONENT(ScrollRectEx);

// --- NumberScroll

void NumberScroll::Describe(Description& description) {
  description.Field("area", &NumberScroll::scrRect);
  description.Field("number", &NumberScroll::Num);
  description.Field("last", &NumberScroll::max);
  description.Field("years", &NumberScroll::isYear);
}

void NumberScroll::OnCreated() {
  if (isYear) {
    CreateYears();
    InitVerticalNormalizedPosition = Rest(FIRST_YEAR, max);
  } else {
    InitVerticalNormalizedPosition = Rest(static_cast<float>(Num), max);
  }
  if (scrRect) scrRect->SetVerticalPosition(InitVerticalNormalizedPosition);
}

void NumberScroll::CreateYears() {
  // In 2024 this gives 1923, and the rows 1 to 100 read 1924 to 2023. Entry 79 is row 80 and so
  // reads 2003.
  initVal = Util::JapaneseDate().Year() - YEARS - 1;
  max = YEARS - 1;
  const Ref<Node> contents = scrRect ? scrRect->GetNode()->Need("Contents") : nullptr;
  const Ref<Node> original = contents ? contents->Child(0) : nullptr;
  if (!original) return;
  for (int i = 1; i <= YEARS; ++i) {
    const Ref<Node> row = i == 1 ? original : Clone(original);
    row->SetName(Format("Number{0}", i));
    if (const Ref<Label> label = row->GetBelow<Label>()) label->SetText(std::to_string(initVal + i));
  }
}

void NumberScroll::OnStart() {
  if (scrRect) scrRect->SetVerticalPosition(InitVerticalNormalizedPosition);
}

float NumberScroll::GetIndexNormalized(int index) const {
  return Rest(static_cast<float>(index), max);
}

float NumberScroll::GetTagetPos() {
  if (!scrRect || !(max > 0)) return 1;
  Num = Nearest(scrRect->VerticalPosition(), max);
  return GetIndexNormalized(Num);
}

// `day` is an entry number from 0, like Num. Num itself is not touched here; GetTagetPos is what
// takes it from the position.
void NumberScroll::SetDayPos(int day) {
  if (!scrRect) return;
  scrRect->SetVerticalPosition(GetIndexNormalized(day));
  tagPos = scrRect->VerticalPosition();
}

void NumberScroll::SetOkButton() {
  tagPos = GetTagetPos();
  if (scrRect) scrRect->SetVerticalPosition(tagPos);
}

void NumberScroll::OnUpdate() {
  if (!scrRect) return;
  // While the drum is dragged or still runs fast, its old target is void. The first slow frame
  // then chooses one from where the drum is by now, and later frames keep it, since isTag stays
  // set.
  if (isDrag || std::abs(scrRect->Velocity().y) >= SLOW) {
    isTag = false;
    return;
  }
  if (!std::exchange(isTag, true)) tagPos = GetTagetPos();
  Glide(*scrRect, tagPos);
}

bool NumberScroll::Takes(PointerKind kind) const {
  return kind == PointerKind::POSSIBLE_DRAG || kind == PointerKind::BEGIN_DRAG || kind == PointerKind::DRAG ||
         kind == PointerKind::END_DRAG || kind == PointerKind::SCROLL;
}

void NumberScroll::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!scrRect) return;
  if (kind == PointerKind::POSSIBLE_DRAG) return scrRect->Stop();
  if (kind == PointerKind::DRAG) return scrRect->Drag(event);
  if (kind == PointerKind::SCROLL) {
    // Counts from the target and not from the present position, so that notches turned during a
    // glide add up.
    Num = std::clamp(Nearest(tagPos, max) + WheelSteps(m_Turned, event), 0, FloorToInt(max));
    tagPos = GetIndexNormalized(Num);
    return;
  }
  isDrag = kind == PointerKind::BEGIN_DRAG;
  isTag = false;
  isDrag ? scrRect->BeginDrag(event) : scrRect->EndDrag(event);
}

// --- ScrollRectEx

int ScrollRectEx::GetIndex() {
  // NodeNum is two more than the entries, so Steps is the last entry's number: five entries give 7
  // - 3 = 4, and entry 2 rests at 0.5. An empty list gives -1, hence the lower limit.
  return now_index = Nearest(VerticalPosition(), std::max(Steps(), 0.0f));
}

float ScrollRectEx::GetIndexNormalized(int index) const {
  return Rest(static_cast<float>(index), Steps());
}

float ScrollRectEx::GetTagetPos() {
  if (Steps() < 1) return 1;
  return GetIndexNormalized(GetIndex());
}

// Compares entries, not positions: it is true as soon as the target is the nearest entry, though
// the glide may still have up to half a step to go.
bool ScrollRectEx::HasArrived() {
  return !isDrag && GetIndex() == Nearest(tagPos, std::max(Steps(), 0.0f));
}

void ScrollRectEx::InitScrollRectEx(int index) {
  SetVerticalPosition(1);
  tagPos = GetIndexNormalized(index);
  init = true;
}

void ScrollRectEx::SetIndexPos(int index) {
  if (index < 0) return;
  tagPos = GetIndexNormalized(index);
  SetVerticalPosition(tagPos);
}

void ScrollRectEx::SetPushTagPos(int index) {
  tagPos = GetIndexNormalized(index);
}

void ScrollRectEx::BeginDrag(PointerEvent& event) {
  if (!isButtonOn) return;
  ScrollArea::BeginDrag(event);
  isDrag = true;
}

// If scrolling is switched off in the middle of a drag, the next movement ends the drag, so that
// isDrag does not stay set and hold up the glide.
void ScrollRectEx::Drag(PointerEvent& event) {
  if (isButtonOn) return ScrollArea::Drag(event);
  if (isDrag) EndDrag(event);
}

void ScrollRectEx::EndDrag(PointerEvent& event) {
  constexpr float TAP = 20;  // a finger that moves no further has chosen a row
  ScrollArea::EndDrag(event);
  if (event.Travel() > TAP) tagPos = GetTagetPos();
  isDrag = false;
}

void ScrollRectEx::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind != PointerKind::SCROLL) return ScrollArea::OnPointer(kind, event);
  // The sum may lie beyond the list; Rest limits the position to 0 to 1, so the target stays at
  // the first or last entry.
  if (isButtonOn) SetPushTagPos(Nearest(tagPos, std::max(Steps(), 0.0f)) + WheelSteps(m_Turned, event));
}

void ScrollRectEx::OnUpdate() {
  if (std::exchange(init, false)) return SetVerticalPosition(tagPos);
  if (!isDrag) Glide(*this, tagPos);
}

}  // namespace game
