// What a frame costs when it is really drawn, at moments that the features name. The title with its film is
// the yardstick, so that the goals hold on any machine.
#include "bench/Visits.h"

#include <GLES3/gl3.h>
#include <time.h>

#include "engine/host/Screen.h"
#include "engine/pilot/Shots.h"
#include "engine/render/PendingPicture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"

using namespace engine;

namespace {

constexpr int SETTLING_FRAMES = 3;  // bring pictures and shaders to the graphics card
constexpr int MEASURED_FRAMES = 30, COUNTED_FRAMES = 6;

double CpuMilliseconds(clockid_t whose) {
  timespec time{};
  clock_gettime(whose, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

struct Stopwatch {
  bool isOn = false;
  double lastEnd = 0, longest = 0, drawingStart = 0;
} stopwatch;

// On the virtual clock the main thread decodes films just before it draws; in the game other threads do that.
void BeforeFilms() {
  if (stopwatch.isOn) stopwatch.drawingStart = CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID);
}
bool AfterFilms() {
  if (stopwatch.isOn) stopwatch.lastEnd += CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID) - stopwatch.drawingStart;
  return false;
}
ENGINE_IN_FRAME(DRAW, -1, BeforeFilms);

// Does what the main loop does after a frame, and waits until the picture is there.
void EndFrame() {
  if (!stopwatch.isOn) return;
  renderer::ShowIn(static_cast<int>(screen::Size().x), static_cast<int>(screen::Size().y));
  glFinish();
  const double now = CpuMilliseconds(CLOCK_THREAD_CPUTIME_ID) + PendingPicture::SecondsWaited() * 1000;
  stopwatch.longest = std::max(stopwatch.longest, now - std::exchange(stopwatch.lastEnd, now));
}
ENGINE_IN_FRAME(FREE, 100, EndFrame);

struct DrawnFramesEnd {
  ~DrawnFramesEnd() {
    stopwatch = {};
    pilot::SkipShots(false);
    renderer::CountPixels(false);
  }
};

struct TitleVisit : bench::Visit<game::GameVisit> {
  bench::FrameCost Measure() {
    pilot::Journey journey = Begin("title", "done");
    GoToTitle(journey);
    journey.Wait(2);
    return bench::MeasureFrames(journey, "title");
  }
};

const bench::FrameCost& Yardstick() {
  const DrawnFramesEnd end;
  static const bench::FrameCost title = TitleVisit().Measure();
  return title;
}

std::vector<bench::Figure> FiguresOf(const bench::FrameCost& cost, const bench::FrameGoals& goals) {
  return {{cost.milliseconds / Yardstick().milliseconds, "x title", goals.cpu},
          {cost.screens, "screens", goals.screens},
          {cost.longest, "ms longest", goals.longest}};
}

const bool TITLE = bench::AddRow("frame_cost/title", [] {
  return std::vector<bench::Figure>{{Yardstick().milliseconds, "ms CPU", bench::FrameGoals::NONE},
                                    {Yardstick().screens, "screens", bench::FrameGoals::NONE}};
});

}  // namespace

void bench::WayIn(pilot::Journey& journey) {
  [[maybe_unused]] static const bool isHooked = (renderer::CallBeforeDrawing(AfterFilms), true);
  frame::SetDrawing(true);
  pilot::SkipShots(true);
  stopwatch.isOn = true;
  journey.Run(SETTLING_FRAMES);
  stopwatch.longest = 0;
}

bench::FrameCost bench::MeasureFrames(pilot::Journey& journey, const std::string& picture) {
  if (!stopwatch.isOn) WayIn(journey);
  const double longest = stopwatch.longest, start = CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID);
  journey.Run(MEASURED_FRAMES);
  const double milliseconds = (CpuMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - start) / MEASURED_FRAMES;

  renderer::CountPixels(true);  // apart, since counting takes time
  double screens = 0;
  for (int i = 0; i < COUNTED_FRAMES; ++i) {
    journey.Run();
    screens += renderer::LastFigures().screensFilled / COUNTED_FRAMES;
  }
  pilot::SkipShots(false);
  journey.Shot(picture);
  return {milliseconds, screens, longest};
}

bool bench::AddMoment(const char* name, FrameGoals goals, FrameCost (*measure)()) {
  return AddRow(std::string("frame_cost/") + name, [=] {
    Yardstick();
    const DrawnFramesEnd end;
    return FiguresOf(measure(), goals);
  });
}
