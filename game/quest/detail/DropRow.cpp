#include "game/quest/detail/DropRow.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/ui/Canvas.h"
#include "game/ui/RewardIcon.h"

namespace game {

float BSplineCurve(float x) {
  if (x <= 0 || x >= 1) return std::clamp(x, 0.0f, 1.0f);
  return x < 0.5f ? 4 - 3 * x - 2 * std::sqrt(4 - 6 * x) : 2 * std::sqrt(6 * x - 2) - 3 * x;
}

DropRow::DropItemIcon::DropItemIcon(Node& slot)
    : m_Icon(slot.Get<RewardIcon>()),
      m_Frame(slot.Need<Graphic>("Frame")),
      m_Image(slot.Need<Graphic>("Icon")),
      m_Text(slot.Need<Graphic>("Num/Text")) {}

void DropRow::DropItemIcon::SetAlpha(float alpha) {
  m_Frame->SetAlpha(alpha);
  SetTextAndIconAlpha(alpha);
}

void DropRow::DropItemIcon::SetTextAndIconAlpha(float alpha) {
  m_Image->SetAlpha(alpha);
  m_Text->SetAlpha(alpha);
}

DropRow::DropRow(const Node& row) {
  for (int i = 1; i <= SLOTS; ++i) m_Slots.emplace_back(*row.Need(Format("Item{0}", i)));
}

const MMainQuestDrop::One* DropRow::DropAt(int slot) const {
  const std::size_t index = slot + SLOTS * m_Page;
  return index < m_Drops.size() ? m_Drops[index].get() : nullptr;
}

Step DropRow::DropItemFadeLoop(std::shared_ptr<SvrAssetManager> loader, Drops drops, float loopTime,
                               float fadeTime) {
  m_Drops = std::move(drops);
  m_Page = 0;
  const int pages = (static_cast<int>(m_Drops.size()) + SLOTS - 1) / SLOTS;
  for (DropItemIcon& slot : m_Slots) {
    slot.m_Icon->GetNode()->SetActive(pages > 0);
    slot.SetAlpha(1);
  }
  const auto isLoading = [](const DropItemIcon& slot) { return slot.m_Icon->IsLoading(); };
  for (bool isFirst = true;; isFirst = false) {
    SetUpPage(loader);
    while (std::ranges::any_of(m_Slots, isLoading)) co_await NextFrame();
    if (pages <= 1) co_return;
    if (isFirst) {
      co_await Seconds(fadeTime);  // it is there already
    } else {
      co_await FadeIn(fadeTime);
    }
    co_await Seconds(loopTime - 2 * fadeTime);
    m_Page = (m_Page + 1) % pages;
    co_await FadeOut(fadeTime);
  }
}

void DropRow::SetUpPage(const std::shared_ptr<SvrAssetManager>& loader) {
  for (int i = 0; i < SLOTS; ++i) {
    if (const auto* drop = DropAt(i)) {
      m_Slots[i].m_Icon->Show(loader, *drop);
    } else {
      m_Slots[i].SetAlpha(0);
    }
  }
}

Step DropRow::FadeIn(float seconds) {
  for (float left = seconds;; left -= clock::FrameSeconds()) {
    const float alpha = 1 - BSplineCurve(left / seconds);
    for (int i = 0; i < SLOTS; ++i) {
      if (!DropAt(i)) continue;
      m_Slots[i].m_Frame->Alpha() < 1 ? m_Slots[i].SetAlpha(alpha) : m_Slots[i].SetTextAndIconAlpha(alpha);
    }
    if (left <= 0) co_return;
    co_await NextFrame();
  }
}

// The page has been turned already.
Step DropRow::FadeOut(float seconds) {
  for (float left = seconds;; left -= clock::FrameSeconds()) {
    const float alpha = BSplineCurve(left / seconds);
    for (int i = 0; i < SLOTS; ++i) {
      if (m_Slots[i].m_Text->Alpha() <= 0) continue;
      DropAt(i) ? m_Slots[i].SetTextAndIconAlpha(alpha) : m_Slots[i].SetAlpha(alpha);
    }
    if (left <= 0) co_return;
    co_await NextFrame();
  }
}

}  // namespace game
