/*
 * Finds the bar and the labels once, in the constructor, and writes trust values into them later.
 * Numbers and bar are set separately, so a caller that changes the trust has to call both
 * SetTrustText and SetTrustGauge. Built on null, the object keeps empty references and its methods
 * do nothing.
 */
#include "game/ui/Gauge_BondHeart.h"

namespace game {
namespace {

template <class Texts>
void Bind(Texts& texts, const Node& part, std::string_view path) {
  // The names count from 1, the array from 0.
  for (std::size_t i = 0; i < texts.size(); ++i) texts[i] = part.Need<Label>(Format(path, i + 1));
}

template <class Texts>
void Show(const Texts& texts, const std::string& value) {
  for (const Ref<Label>& text : texts) {
    if (text) text->SetText(value);
  }
}

}  // namespace

Gauge_BondHeart::Gauge_BondHeart(Node* transform) : obj(transform) {
  if (!obj) return;
  gauge_003_bar_01 = obj->Need<Image>("gauge_BondHeartbar/gauge_003_bar_01");
  Bind(txt_MaxBond_1, *obj, "gauge_BondHeartNum/icon_003_heart/txt_MaxBond_{0}");
  Bind(txt_Bond_1, *obj, "gauge_BondHeartNum/icon_003_heart/txt_Bond_{0}");
}

void Gauge_BondHeart::SetTrustText(int now, int max) {
  Show(txt_MaxBond_1, Format("/{0}", max));
  Show(txt_Bond_1, std::to_string(now));
}

// A fill amount is kept from 0 to 1, and 0 of 0 is 0.
void Gauge_BondHeart::SetTrustGauge(int now, int max) {
  // The casts come before the division: as integers, 30 / 100 would be 0 instead of 0.3.
  if (gauge_003_bar_01) gauge_003_bar_01->SetFillAmount(static_cast<float>(now) / static_cast<float>(max));
}

void Gauge_BondHeart::SetActive(bool isActive) {
  if (obj) obj->SetActive(isActive);
}

}  // namespace game
