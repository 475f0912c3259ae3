// What it takes to draw a full screen, and to fill it with new texts.
#include "bench/Bench.h"
#include "engine/base/Format.h"
#include "engine/host/Host.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

using namespace engine;

namespace {

Ref<Node> MakeCanvas() {
  const Ref<Camera> camera = Node::Create("Camera")->Add<Camera>();
  const Ref<Node> canvas = Node::CreateWithRect("Canvas");
  canvas->Add<Canvas>()->SetCamera(camera);
  return canvas;
}

Ref<Node> AddPart(Node* parent, float x, float y, float width, float height) {
  const Ref<Node> node = Node::CreateWithRect("Part", parent);
  node->SetAnchoredPosition({x, y});
  node->SetSizeDelta({width, height});
  return node;
}

// 200 small rows, each with five pictures and a text, of 40 files: icons, and frames too large for a shared
// page.
void FillWithRows(Node* canvas) {
  std::vector<PicturePtr> pictures;
  for (int i = 0; i < 40; ++i) {
    // The first 36 have sides from 32 to 172, the last four are the frames of 300.
    const int side = i < 36 ? 32 + 4 * i : 300;
    Pixels pixels{side, side, std::vector<std::uint8_t>(static_cast<std::size_t>(side) * side * 4, 200)};
    pictures.push_back(WholePicture(Texture::Create(std::move(pixels))));
  }
  for (int i = 0; i < 200; ++i) {
    const float x = static_cast<float>(i % 10) * 130 - 590, y = static_cast<float>(i / 10) * 36 - 345;
    const Ref<Node> row = AddPart(canvas, x, y, 126, 32);
    row->Add<Image>()->SetPicture(pictures[static_cast<std::size_t>(36 + i % 4)]);
    for (int icon = 0; icon < 4; ++icon) {
      const Ref<Image> image = AddPart(row, static_cast<float>(icon) * 14 - 50, 0, 12, 12)->Add<Image>();
      // Row 0 takes icons 0 to 3 and row 1 takes 4 to 7; row 9 begins again at 0, so neighbours
      // differ.
      image->SetPicture(pictures[static_cast<std::size_t>((i * 4 + icon) % 36)]);
    }
    const Ref<Label> label = AddPart(row, 30, 0, 60, 26)->Add<Label>();
    label->SetFontSize(18);
    label->SetText(Format("第{0}站", i));
  }
}

}  // namespace

// Sorting and batching; the driver's time is apart.
BENCH(draw_1000_pictures, "ms", 0.5) {
  // A figure far beyond the goal, so that a machine that cannot draw misses it.
  if (!host::DrawOffScreen()) return 1e9;
  FillWithRows(MakeCanvas());
  frame::SetDrawing(true);
  std::vector<double> times;
  for (int i = 0; i < 60; ++i) {
    frame::Run(bench::FRAME);
    times.push_back(renderer::LastFigures().sortSeconds * 1000);
  }
  // Benchmarks share one process, and the next one should not find drawing turned on.
  frame::SetDrawing(false);
  std::ranges::sort(times);
  // The seventh quickest of 60, about one in ten, as in bench::Milliseconds.
  return times[6];
}

BENCH(draw_1000_pictures_calls, "calls", 40) {
  if (!host::DrawOffScreen()) return 1e9;
  FillWithRows(MakeCanvas());
  frame::SetDrawing(true);
  // One frame is enough, since calls are counted and not timed.
  frame::Run(bench::FRAME);
  frame::SetDrawing(false);
  return renderer::LastFigures().drawCalls;
}
