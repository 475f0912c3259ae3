/*
 * Drives the engine frame by frame on a virtual clock and feeds it touches and keys as a player
 * would. The constructor prepares clock, drawing and an empty home before it calls `start`;
 * waiting and input then go through Run, which lets background work finish before each frame.
 * Touches on a part get their point from Reach, and what cannot be met ends in Fail, which throws.
 * Clock, host and pointer are reached through free functions, so two journeys alive at once would
 * share them.
 */
#include "engine/pilot/Journey.h"

#include <chrono>
#include <filesystem>
#include <sstream>

#include "engine/audio/SoundOutput.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Step.h"
#include "engine/base/Text.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/host/Screen.h"
#include "engine/pilot/Shots.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"

namespace engine::pilot {
namespace {

namespace fs = std::filesystem;

constexpr double FRAME = 1.0 / clock::FRAMES_PER_SECOND;
constexpr int FINGER = 0;
constexpr const char* SHOTS = "build/shots";
constexpr const char* HOMES = "build/journeys";
// Of the wall clock, for a reply or a piece of work that never ends.
constexpr auto LONGEST_WORK = std::chrono::seconds(60);

bool skips_shots = false;

void DescribeShown(const Node& node, int depth, std::ostringstream& text, int& lines) {
  constexpr int DEEPEST = 4, MOST_LINES = 60;
  // Sixty lines in all, since the count is passed by reference and goes on from one top node to
  // the next. A hidden node takes its whole branch with it.
  if (!node.ActiveInTree() || depth > DEEPEST || lines >= MOST_LINES) return;
  ++lines;
  text << std::string(static_cast<std::size_t>(depth) * 2 + 2, ' ') << node.Name();
  for (const auto& component : node.Components()) text << " [" << ComponentClass::NameOf(*component) << "]";
  text << "\n";
  for (const auto& child : node.OwnedChildren()) DescribeShown(*child, depth + 1, text, lines);
}

}  // namespace

void SkipShots(bool skips) {
  skips_shots = skips;
}

std::string DescribeScreen() {
  std::ostringstream text;
  text << "Scene \"" << scenes::Current() << "\" at " << clock::GameSeconds() << " s shows:\n";
  int lines = 0;
  for (const Ref<Node>& top : scenes::Tops()) DescribeShown(*top, 0, text, lines);
  text << "Routines:\n" << routines::Describe();
  return text.str();
}

Journey::Journey(std::string name, const std::function<void()>& start, std::int64_t unixSeconds)
    : m_Name(std::move(name)) {
  // All of this comes before `start`: what that loads must already find the virtual clock, the
  // surface off the screen and the empty home.
  clock::UseVirtual(unixSeconds);
  host::FindContent();
  if (!host::DrawOffScreen()) throw JourneyFailure("there is nothing to draw with");
  frame::SetDrawing(false);
  sound::Open();
  std::error_code ignored;
  fs::remove_all(fs::path(SHOTS) / m_Name, ignored);
  // A device on which the game has never run.
  const fs::path home = fs::absolute(fs::path(HOMES) / m_Name);
  fs::remove_all(home, ignored);
  files::SetHome(home.string());
  start();
  Run();
}

Journey::~Journey() {
  // No finger stays down for the next one, nor half a double click.
  pointer::FeedLost(FINGER);
  // The frame lets the lost finger be dealt with before the host ends. An exception that left the
  // destructor would end the process, so it is logged instead.
  try {
    frame::Run(static_cast<float>(FRAME));
  } catch (const std::exception& exception) {
    LogError("{0}", exception.what());
  }
  host::End();
  frame::SetDrawing(true);
  frame::ForgetQuit();
  // A device holds all that it has downloaded; hundreds of them would fill the disk.
  std::error_code ignored;
  // After a failure the home stays for a look at it, until the next journey of that name clears
  // it.
  if (std::uncaught_exceptions() == 0) fs::remove_all(fs::path(HOMES) / m_Name, ignored);
}

void Journey::Run(int frames) {
  for (; frames > 0; --frames) {
    const auto start = std::chrono::steady_clock::now();
    // Repeated until idle, since a result handed over may set off more work. No frame runs
    // meanwhile, so the limit is taken from the steady clock, anew for each frame.
    while (!worker::IsIdle()) {
      worker::WaitForResults(0.05);
      worker::HandOver();
      if (std::chrono::steady_clock::now() - start > LONGEST_WORK)
        Fail("a reply or a piece of work does not end");
    }
    frame::Run(static_cast<float>(FRAME));
  }
}

void Journey::Wait(double seconds) {
  // Rounded up to whole frames. The small deduction is for the last digits of the division: 0.1 s
  // is 3 frames even if the quotient comes out a hair above 3.
  Run(static_cast<int>(std::ceil(seconds / FRAME - 1e-6)));
}

void Journey::WaitFor(const std::string& what, const std::function<bool()>& condition, double seconds) {
  const double end = clock::GameSeconds() + seconds;
  // Tested before the first frame, so what already holds costs no time, and once more after the
  // last frame before it gives up.
  while (!condition()) {
    if (clock::GameSeconds() > end) Fail("waited in vain for " + what);
    Run();
  }
}

Ref<Node> Journey::WaitForPart(const std::string& path, double seconds) {
  Ref<Node> part;
  WaitFor(
      "\"" + path + "\"",
      [&] {
        part = scenes::FindAnywhere(path);
        return part && part->ActiveInTree();
      },
      seconds);
  return part;
}

// The point on the screen, once a finger there would touch the part or something that belongs to it.
Vec2 Journey::Reach(const std::string& path, Vec2 place) {
  const double end = clock::GameSeconds() + PATIENCE;
  // A `continue` goes through Run as well, so each failed try costs one frame, and `trouble` keeps
  // the latest reason for the message.
  for (std::string trouble = "is not shown";; Run()) {
    if (clock::GameSeconds() > end) Fail("\"" + path + "\" " + trouble);
    const Ref<Node> part = scenes::FindAnywhere(path);
    if (!part || !part->ActiveInTree()) continue;
    const Ref<Canvas> canvas = Canvas::Of(part);
    const Ref<Camera> camera = canvas ? canvas->GetCamera() : Camera::Main();
    if (!camera) {
      trouble = "is seen by no camera";
      continue;
    }
    const Rect area = part->Area();
    const Vec2 screen(camera->WorldToScreen(part->ToWorld(Vec3(area.Min() + place * area.Size(), 0))));
    const std::vector<pointer::Hit> hits = pointer::HitsAt(screen);
    // A part in the world takes no touches itself; whatever lies before it does.
    const bool isReached = !hits.empty() && hits.front().node->IsBelow(part);
    // The visible hit need not be the front one: a clear touch area over a drawn picture of the
    // same part passes.
    const bool isSeen = std::ranges::any_of(hits, [&](const pointer::Hit& hit) {
      return hit.node->IsBelow(part) && hit.node->Get<Graphic>()->GroupAlpha() > 0;
    });
    if (!canvas || (isReached && isSeen)) return screen;
    trouble = hits.empty() ? "catches no touches there"
              : isReached  ? "cannot be seen"
                           : "is covered by " + hits.front().node->Path();
  }
}

void Journey::TapAt(Vec2 screen) {
  pointer::FeedDown(FINGER, screen);
  // The finger stays down for two frames, and one more lets the game answer the release before the
  // caller goes on.
  Run(2);
  pointer::FeedUp(FINGER, screen);
  Run();
}

void Journey::Tap(const std::string& path, Vec2 place) {
  TapAt(Reach(path, place));
}

void Journey::Hold(const std::string& path, double seconds, Vec2 place) {
  const Vec2 screen = Reach(path, place);
  pointer::FeedDown(FINGER, screen);
  Wait(seconds);
  pointer::FeedUp(FINGER, screen);
  Run();
}

void Journey::Drag(const std::string& path, Vec2 way, double seconds) {
  const Vec2 start = Reach(path, Vec2(0.5f));
  const float unit = screen::DesignScale();
  // At least one step, so that a drag of no duration still arrives and nothing is divided by 0.
  // With 12 steps the third puts the finger a quarter of the way; the last puts it where it lifts.
  const int steps = std::max(static_cast<int>(seconds / FRAME), 1);
  pointer::FeedDown(FINGER, start);
  Run();
  for (int step = 1; step <= steps; ++step) {
    pointer::FeedMove(FINGER, start + way * unit * (static_cast<float>(step) / static_cast<float>(steps)));
    Run();
  }
  Run(clock::FRAMES_PER_SECOND / 2);
  pointer::FeedUp(FINGER, start + way * unit);
  Run();
}

void Journey::Type(const std::string& text) {
  // The focus may come some frames after the tap that asks for it.
  WaitFor("a focused field", [] { return InputField::Current() != nullptr; });
  typing::FeedText(text);
  Run();
}

void Journey::Return() {
  typing::FeedKey(typing::Key::RETURN);
  Run();
}

void Journey::Write(const std::string& path, const std::string& text) {
  Tap(path);
  Type(text);
  Return();
}

void Journey::Back() {
  pointer::FeedBack(true);
  Run();
  pointer::FeedBack(false);
  Run();
}

Pixels Journey::Picture() {
  return renderer::ReadScreen();
}

std::string Journey::FileFor(const std::string& name) {
  // The count goes up with each file, failures included, so the names sort in the order of their
  // making: 01-home.png, 02-failure.png.
  return Format("{0}/{1}/{2:00}-{3}.png", SHOTS, m_Name, ++m_Shots, name);
}

std::string Journey::Shot(const std::string& name) {
  if (skips_shots) return {};
  const std::string file = FileFor(name);
  if (!files::Write(file, EncodePng(Picture()))) Fail("\"" + file + "\" cannot be written");
  return file;
}

void Journey::Compare(const std::string& name, const std::string& expectedFile, const Tolerance& tolerance) {
  const std::string file = Shot(name);
  const std::optional<std::string> bytes = files::Read(expectedFile);
  const std::optional<Pixels> expected = bytes ? DecodePicture(*bytes, expectedFile) : std::nullopt;
  // Reached for a file that cannot be decoded as well as for one that cannot be read. Fail does
  // not return, so from here on `expected` holds a picture.
  if (!expected) Fail("\"" + expectedFile + "\" is missing; if \"" + file + "\" looks right, put it there");
  const PictureDifference difference = ComparePictures(Picture(), *expected, tolerance);
  if (difference.share <= tolerance.share) return;
  const std::string shown = file.substr(0, file.size() - 4) + "-difference.png";
  files::Write(shown, EncodePng(difference.picture));
  Fail(Format("\"{0}\" differs from \"{1}\" in {2:0.00} % of its pixels; see \"{3}\"", file, expectedFile,
              difference.share * 100, shown));
}

void Journey::Fail(const std::string& message) {
  std::string report = m_Name + ": " + message + "\n";
  const std::string file = FileFor("failure");
  // The result is not tested: a picture that cannot be written must not keep the report from being
  // thrown.
  files::Write(file, EncodePng(Picture()));
  report += "Picture: " + file + "\n" + DescribeScreen() + "Last log lines:\n";
  for (const std::string& line : LastLogLines(20)) report += "  " + line + "\n";
  throw JourneyFailure(report);
}

}  // namespace engine::pilot
