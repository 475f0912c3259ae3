/*
 * Scrolls a text that is too wide for its node by moving copies of the label. OnStart makes the
 * copies, and until then SetTexts only changes the label they are cloned from. OnUpdate advances
 * LoopTime and turns it into an offset, which Place applies to the copies one cycle apart. A text
 * that fits stays still with one copy showing.
 */
#include "game/ui/Marquee.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/scene/Description.h"
#include "engine/ui/Image.h"

namespace game {

ENGINE_COMPONENT(Marquee);

void Marquee::Describe(Description& description) {
  description.Field("speed", &Marquee::Speed);
  description.Field("leftPadding", &Marquee::LeftPadding);
  description.Field("space", &Marquee::SpaceNum);
  description.Field("startWait", &Marquee::StartWait);
}

std::string Marquee::text() const {
  const Ref<Label> label = Get<Label>();
  return label ? label->Text() : std::string();
}

void Marquee::SetTexts(const std::string& contents, bool force) {
  const Ref<Label> label = Get<Label>();
  if (!label) return;
  label->SetText(contents);
  if (!CopyTexts[0]) return;
  const float before = CopyTexts[0]->PreferredWidth();
  for (const Ref<Label>& copy : CopyTexts) copy->SetText(contents);
  // A new text of the same width scrolls on without a jump unless force is set.
  if (force || CopyTexts[0]->PreferredWidth() != before) Init();
}

void Marquee::Init(bool wait) {
  // A negative time is the wait: OnUpdate counts it up to 0 before anything moves.
  LoopTime = wait ? -StartWait : 0;
  Place(0);
}

// The label itself shows nothing from now on: copies of it run behind its mask.
void Marquee::OnStart() {
  const Ref<Label> label = Get<Label>();
  const Ref<Node> node = GetNode();
  if (!label) return;
  Ref<Node> original = node;
  for (Ref<Label>& text : CopyTexts) {
    // The second copy is cloned from the first, because cloning the node again would take the
    // first copy along as a child.
    original = Clone(original, node);
    // A copy with its own Marquee would start making copies too.
    Destroy(original->Get<Marquee>());
    original->SetAnchorMin({0, 0});
    original->SetAnchorMax({0, 1});
    original->SetPivot({0, 0.5f});
    original->SetSizeDelta({0, 0});
    original->SetAnchoredPosition({0, 0});
    original->SetLocalScale(1);
    text = original->Get<Label>();
    text->SetWraps(false);
    text->SetAlignX(Align::START);
  }
  node->GetOrAdd<RectMask>()->SetInsets({-LeftPadding, 0, 0, 0});
  // Only after the cloning, or the copies would be disabled as well.
  label->SetEnabled(false);
  Init();
}

bool Marquee::IsTooWide() const {
  return CopyTexts[0]->PreferredWidth() >= GetNode()->Width() - LeftPadding;
}

void Marquee::Place(float x) {
  if (!CopyTexts[0]) return;
  const float width = CopyTexts[0]->PreferredWidth();
  // The gap is measured in font sizes: width 300, SpaceNum 2 and font size 20 make a cycle of 340.
  const float cycle = width + SpaceNum * CopyTexts[0]->FontSize();
  for (const Ref<Label>& copy : CopyTexts) {
    copy->GetNode()->SetActive(copy == CopyTexts[0] || IsTooWide());
    copy->GetNode()->SetWidth(width);
    copy->GetNode()->SetAnchoredX(x);
    x += cycle;
  }
}

void Marquee::OnUpdate() {
  if (!CopyTexts[0]) return;
  LoopTime += clock::FrameSeconds();
  if (LoopTime < 0 || !IsTooWide()) return;
  const float cycle = CopyTexts[0]->PreferredWidth() + SpaceNum * CopyTexts[0]->FontSize();
  // With that cycle and a speed of 50, 8 seconds give 400, which wraps to 60, so the copies start
  // at -60 and 280. At the wrap the second copy has just reached 0, where the first takes over
  // unseen.
  Place(-std::fmod(LoopTime * Speed, cycle));
}

}  // namespace game
