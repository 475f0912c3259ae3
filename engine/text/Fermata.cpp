/*
 * Builds the sign as a FreeType outline of two closed contours, an arc and a dot, from cubic
 * curves. Coordinates are parts of the font size and are scaled and rounded as they are added. The
 * outline points into the object's own arrays, so it is good only as long as the object lives.
 */
#include "engine/text/Fermata.h"

namespace engine::font {

void Fermata::Add(float x, float y, char tag) {
  const auto place = static_cast<std::size_t>(outline.n_points++);
  // No bounds are checked: arc and dot take 19 + 13 = 32 of the 40 places.
  m_Points[place] = {std::lround(x * m_Size), std::lround(y * m_Size)};
  m_Tags[place] = tag;
}

void Fermata::Curve(float x1, float y1, float x2, float y2, float x3, float y3) {
  Add(x1, y1, FT_CURVE_TAG_CUBIC);
  Add(x2, y2, FT_CURVE_TAG_CUBIC);
  Add(x3, y3, FT_CURVE_TAG_ON);
}

Fermata::Fermata(float size) : m_Size(size) {
  outline.points = m_Points.data();
  outline.tags = m_Tags.data();
  outline.contours = m_Ends.data();

  // The arc, thick on top and thin at its ends.
  Move(0.06f, 0.12f);
  Curve(0.08f, 0.42f, 0.26f, 0.64f, 0.50f, 0.64f);
  Curve(0.74f, 0.64f, 0.92f, 0.42f, 0.94f, 0.12f);
  Curve(0.94f, 0.10f, 0.90f, 0.10f, 0.90f, 0.12f);
  Curve(0.85f, 0.36f, 0.70f, 0.50f, 0.50f, 0.50f);
  Curve(0.30f, 0.50f, 0.15f, 0.36f, 0.10f, 0.12f);
  Curve(0.10f, 0.10f, 0.06f, 0.10f, 0.06f, 0.12f);
  // The index of a contour's last point, not a count: 18 here, 31 for the dot.
  m_Ends[0] = static_cast<short>(outline.n_points - 1);

  constexpr float X = 0.5f, Y = 0.2f, RADIUS = 0.085f, ROUND = RADIUS * 0.5523f;
  Move(X - RADIUS, Y);
  Curve(X - RADIUS, Y + ROUND, X - ROUND, Y + RADIUS, X, Y + RADIUS);
  Curve(X + ROUND, Y + RADIUS, X + RADIUS, Y + ROUND, X + RADIUS, Y);
  Curve(X + RADIUS, Y - ROUND, X + ROUND, Y - RADIUS, X, Y - RADIUS);
  Curve(X - ROUND, Y - RADIUS, X - RADIUS, Y - ROUND, X - RADIUS, Y);
  m_Ends[1] = static_cast<short>(outline.n_points - 1);
  outline.n_contours = 2;
}

}  // namespace engine::font
