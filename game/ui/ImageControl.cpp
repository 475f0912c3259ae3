/*
 * Switches an image between prepared pictures, and builds whole numbers out of such controls.
 * ImageNumber collects its digit places once, then SetNumber decides which of them are lit and
 * calls Change on each with its digit. Change also records the index, which ImageControlAnim
 * applies again after each frame.
 */
#include "game/ui/ImageControl.h"

#include "engine/scene/Description.h"

namespace game {

ENGINE_COMPONENT(ImageControl);
ENGINE_COMPONENT(ImageControlAnim);
ENGINE_COMPONENT(ImageNumber);

void ImageControl::Describe(Description& description) {
  description.Field("sprites", &ImageControl::m_Sprites);
}

Ref<Image> ImageControl::Picture() {
  // Fetched on demand, so Change and SetColor also work before OnCreated.
  if (!m_Image) m_Image = Get<Image>();
  return m_Image;
}

void ImageControl::Change(int index) {
  if (index < 0 || index >= GetMaxIndex()) return;
  m_Index = index;
  if (const Ref<Image> image = Picture()) image->SetPicture(m_Sprites[static_cast<std::size_t>(index)]);
}

void ImageControl::SetColor(const Color& color) {
  if (const Ref<Image> image = Picture()) image->SetColor(color);
}

// --- ImageNumber

void ImageNumber::Describe(Description& description) {
  description.Choice("mode", &ImageNumber::mode,
                     {{"left", Mode::LEFT},
                      {"rightSpace", Mode::RIGHT_SPACE},
                      {"rightZero", Mode::RIGHT_ZERO},
                      {"center", Mode::CENTER}});
  description.Field("distance", &ImageNumber::distance);
}

void ImageNumber::Prepare() {
  if (std::exchange(m_IsPrepared, true)) return;
  // Stops at the first gap: children 1, 2 and 4 make two places.
  while (const Ref<Node> place = Find(std::to_string(m_Count + 1))) {
    place->SetActive(false);
    // Pushed even when the child has no control, so that index and place stay matched.
    m_Images.push_back(place->Get<ImageControl>());
    ++m_Count;
  }
}

ImageNumber& ImageNumber::SetNumber(int number) {
  Prepare();
  number = std::max(number, 0);
  int length = 1;  // in digits, as far as there are places
  // For 1234 and three places the length stops at 3, and 234 is shown.
  for (int rest = number; length < m_Count && rest >= 10; rest /= 10) ++length;
  // For 47 in four places, LEFT lights places 2 and 3, the spaced and centred modes light 0 and 1,
  // and RIGHT_ZERO lights all four as 0047.
  const int first = mode == Mode::LEFT ? m_Count - length : 0;
  const int shown = mode == Mode::RIGHT_ZERO ? m_Count : length;

  for (int place = 0, rest = number; place < m_Count; ++place) {
    const Ref<ImageControl>& image = m_Images[static_cast<std::size_t>(place)];
    const bool isShown = place >= first && place < first + shown;
    const int digit = isShown ? rest % 10 : 0;
    // Taken off before the check for a missing image, or the higher digits would move down a
    // place.
    if (isShown) rest /= 10;
    if (!image) continue;
    image->GetNode()->SetActive(isShown);
    if (!isShown) continue;
    image->Change(digit);
    // Three digits at distance 30 lie at 30, 0 and -30, with the units at 30.
    if (mode == Mode::CENTER)
      image->GetNode()->SetLocalX(distance *
                                  (static_cast<float>(length - 1) * 0.5f - static_cast<float>(place)));
  }
  return *this;
}

ImageNumber& ImageNumber::SetColor(const Color& color) {
  Prepare();
  for (const Ref<ImageControl>& image : m_Images) {
    if (image) image->SetColor(color);
  }
  return *this;
}

void ImageNumber::SetActive(bool isActive) {
  GetNode()->SetActive(isActive);
}

}  // namespace game
