/*
 * Lists the settings of the two camera effects for scene descriptions, with the kinds of colour
 * filter given as words instead of numbers.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"

namespace engine {

ENGINE_COMPONENT(Blur);
ENGINE_COMPONENT(ColorFilter);

void Blur::Describe(Description& description) {
  description.Field("size", &Blur::m_Size);
}

void ColorFilter::Describe(Description& description) {
  description.Choice("kind", &ColorFilter::m_Kind,
                     {{"grey", Kind::GREY}, {"sepia", Kind::SEPIA}, {"negative", Kind::NEGATIVE}});
  description.Field("strength", &ColorFilter::m_Strength);
}

}  // namespace engine
