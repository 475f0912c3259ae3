/*
 * Sets up an empty scene of a given size, runs single frames and keeps a copy of the screen for At
 * to look into. Scene, screen size and drawing switch belong to the whole process, so the
 * constructor clears what earlier tests left and the destructor restores the size. Only one stage
 * should therefore exist at a time.
 */
#include "tests/engine/render/Stage.h"

#include <cstring>

#include <gtest/gtest.h>

#include "engine/host/Host.h"
#include "engine/host/Screen.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace engine {

bool Shade::operator==(const Shade& other) const {
  // Leaves room for rounding: 127 equals 128, but 123 does not.
  constexpr int STEPS = 4;
  return std::abs(r - other.r) <= STEPS && std::abs(g - other.g) <= STEPS && std::abs(b - other.b) <= STEPS;
}

std::ostream& operator<<(std::ostream& out, const Shade& shade) {
  return out << ColorOf(shade).ToText();
}

Color ColorOf(const Shade& shade) {
  return {static_cast<float>(shade.r) / 255, static_cast<float>(shade.g) / 255,
          static_cast<float>(shade.b) / 255, 1};
}

Stage::Stage(int width, int height) {
  EXPECT_TRUE(host::DrawOffScreen());
  for (const Ref<Node>& top : scenes::Tops()) Destroy(top);
  screen::SetSize(width, height);
  frame::SetDrawing(true);
  // Comes last, as the clearing above would destroy it.
  canvas = AddCanvas(0);
}

Stage::~Stage() {
  for (const Ref<Node>& top : scenes::Tops()) Destroy(top);
  screen::SetSize(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT);
  frame::Run(0);
}

Ref<Node> Stage::AddCanvas(float depth) {
  const Ref<Camera> camera = Node::Create("Camera")->Add<Camera>();
  camera->SetDepth(depth);
  Ref<Node> node = Node::CreateWithRect("Canvas");
  node->Add<Canvas>()->SetCamera(camera);
  return node;
}

TexturePtr Stage::Plain(int width, int height, const Color& color) {
  Pixels pixels{width, height, {}};
  const std::uint32_t packed = color.Packed();
  pixels.bytes.resize(static_cast<std::size_t>(width) * height * 4);
  for (std::size_t i = 0; i < pixels.bytes.size(); i += 4) std::memcpy(&pixels.bytes[i], &packed, 4);
  return Texture::Create(std::move(pixels));
}

Ref<Image> Stage::AddArea(Node* parent, const Rect& area, const Shade& shade, TexturePtr texture) {
  // Made once and shared by later tests, so nobody may change its pixels.
  static const TexturePtr white = Plain(8, 8, WHITE);
  const Ref<Node> node = Node::CreateWithRect("Area", parent);
  node->SetAnchoredPosition(area.Center());
  node->SetSizeDelta(area.Size());
  const Ref<Image> image = node->Add<Image>();
  image->SetPicture(WholePicture(texture ? texture : white));
  image->SetColor(ColorOf(shade));
  return image;
}

void Stage::Draw() {
  frame::Run(1 / 30.0f);
  // The copy stays as it is until the next Draw, whatever happens to the scene.
  m_Picture = renderer::ReadScreen();
}

Shade Stage::At(int x, int y) const {
  // Far enough from real colours that no comparison outside the screen succeeds.
  if (x < 0 || y < 0 || x >= m_Picture.width || y >= m_Picture.height) return {-99, -99, -99};
  // Rows are stored from the top, while y counts from below: at a height of 750, y = 0 is row 749.
  const std::size_t place = (static_cast<std::size_t>(m_Picture.height - 1 - y) * m_Picture.width + x) * 4;
  return {m_Picture.bytes[place], m_Picture.bytes[place + 1], m_Picture.bytes[place + 2]};
}

}  // namespace engine
