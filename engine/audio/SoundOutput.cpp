#include "engine/audio/SoundOutput.h"

#include <atomic>
#include <chrono>
#include <future>
#include <thread>

#include <SDL.h>

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundClip.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

namespace engine::sound {

namespace {

constexpr int DEVICE_BLOCK = 512;  // about 11 ms
constexpr float PATIENCE = 4;      // seconds: some devices take two before they ask for sound
constexpr float SEARCH_PAUSE = 1;  // seconds between two attempts to find a lost device again
constexpr float LONGEST_END = 1;   // seconds for which a device may hold up the end of the game

// Lets the time pass where no device does it.
class Pacer {
 public:
  Pacer() : m_Thread([this] { Run(); }) {}
  ~Pacer() {
    m_IsEnding = true;
    m_Thread.join();
  }
  std::atomic<bool> isPaused = false;

 private:
  void Run() {
    using Clock = std::chrono::steady_clock;
    constexpr auto PAUSE = std::chrono::milliseconds(10);
    Clock::time_point last = Clock::now();
    double due = 0;
    while (!m_IsEnding) {
      std::this_thread::sleep_for(PAUSE);
      const Clock::time_point now = Clock::now();
      if (!isPaused) due += std::chrono::duration<double>(now - last).count() * SOUND_RATE;
      last = now;
      const double whole = std::floor(due);
      MainMixer().Render(nullptr, static_cast<std::size_t>(whole));
      due -= whole;
    }
  }

  std::atomic<bool> m_IsEnding = false;
  std::thread m_Thread;
};

void Mix(void*, Uint8* stream, int size) {
  MainMixer().Render(reinterpret_cast<float*>(stream), static_cast<std::size_t>(size) / (2 * sizeof(float)));
}

// Paused at first. Any thread may open and close one, which can take long: a server that hangs holds up both.
class Device {
 public:
  static std::unique_ptr<Device> Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
    SDL_AudioSpec wanted = {};
    wanted.freq = SOUND_RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = DEVICE_BLOCK;
    wanted.callback = &Mix;
    const SDL_AudioDeviceID id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (id) return std::make_unique<Device>(id);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return nullptr;
  }
  explicit Device(SDL_AudioDeviceID id) : m_Id(id) {}
  ~Device() {
    SDL_CloseAudioDevice(m_Id);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  void SetPaused(bool isPaused) { SDL_PauseAudioDevice(m_Id, isPaused); }
  bool IsGone() const { return SDL_GetAudioDeviceStatus(m_Id) == SDL_AUDIO_STOPPED; }

 private:
  const SDL_AudioDeviceID m_Id;
};

// On a thread that nobody has to wait for: while a server hangs, it does not end.
template <class Work>
auto RunApart(Work work) {
  std::packaged_task<std::invoke_result_t<Work&>()> task(std::move(work));
  auto result = task.get_future();
  std::thread([task = std::move(task)]() mutable {
    task();
    SDL_TLSCleanup();  // what SDL keeps for each thread that calls it
  }).detach();
  return result;
}

struct Output {
  std::unique_ptr<Device> device;
  std::unique_ptr<Pacer> pacer;
  std::future<std::unique_ptr<Device>> search;
  bool isMissed = false;  // the device that there was: it is looked for until it is back
  double clock = 0;       // in the last frame
  float waited = 0;       // seconds since the clock went on, or since the last search
  double due = 0;         // of the virtual clock, in samples
  bool isRecording = false;
  std::vector<float> recording;
};
Output s_Output;

void Search() {
  s_Output.search = RunApart([lost = std::move(s_Output.device)]() mutable {
    lost.reset();
    std::unique_ptr<Device> found = Device::Open();
    if (!found) LogOnce(LogLevel::INFO, Format("no sound device: {0}", SDL_GetError()));
    return found;
  });
}

void Use(std::unique_ptr<Device> device) {
  s_Output.pacer.reset();  // first: only one of them may let the time pass
  s_Output.device = std::move(device);
  s_Output.device->SetPaused(false);
  if (std::exchange(s_Output.isMissed, false)) LogInfo("the sound device is back");
  // Should its server go, we wait for that one: another way to the card would keep it from coming back.
  SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
}

// A sound server that is started anew leaves the old connection dead, and SDL tells of no new device. It does
// not even notice each loss: then nobody asks for sound any more.
void KeepDevice() {
  s_Output.waited += clock::FrameSeconds();
  if (s_Output.search.valid()) {
    if (s_Output.search.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    s_Output.waited = 0;
    if (std::unique_ptr<Device> found = s_Output.search.get()) Use(std::move(found));
  } else if (s_Output.device) {
    const double now = Now();
    if (std::exchange(s_Output.clock, now) != now) s_Output.waited = 0;
    if (!s_Output.device->IsGone() && s_Output.waited < PATIENCE) return;
    LogInfo("the sound device is gone");
    s_Output.isMissed = true;
    s_Output.pacer = std::make_unique<Pacer>();
    Search();
  } else if (s_Output.isMissed && s_Output.waited >= SEARCH_PAUSE) {
    Search();
  }
}

// After everybody has had a say about volumes.
void MixFrame() {
  if (!clock::IsVirtual()) return KeepDevice();
  // Rounded: a frame's length is a float, and a thirtieth of a second has 1600 samples, not one less.
  s_Output.due += static_cast<double>(clock::FrameSeconds()) * SOUND_RATE;
  const double whole = std::round(s_Output.due);
  s_Output.due -= whole;
  const auto count = static_cast<std::size_t>(std::max(whole, 0.0));
  if (!s_Output.isRecording) return MainMixer().Render(nullptr, count);
  std::vector<float>& recording = s_Output.recording;
  recording.resize(recording.size() + count * 2);
  MainMixer().Render(recording.data() + recording.size() - count * 2, count);
}
ENGINE_IN_FRAME(AFTER, 1000, MixFrame);

}  // namespace

Mixer& MainMixer() {
  // Never destroyed: channels of objects that live to the very end still refer to it.
  static Mixer& mixer = *new Mixer;
  return mixer;
}

double Now() {
  return MainMixer().Now();
}

void Open() {
  Close();
  if (clock::IsVirtual()) return;
  s_Output.pacer = std::make_unique<Pacer>();
  Search();
}

void Close() {
  s_Output.pacer.reset();
  const std::future<void> closed = RunApart([last = std::exchange(s_Output, {})]() mutable {
    if (last.search.valid()) last.device = last.search.get();
    last = {};
  });
  closed.wait_for(std::chrono::duration<float>(LONGEST_END));
}

void SetPaused(bool isPaused) {
  if (s_Output.device) s_Output.device->SetPaused(isPaused);
  if (s_Output.pacer) s_Output.pacer->isPaused = isPaused;
}

void Record() {
  s_Output.isRecording = true;
  s_Output.recording.clear();
}

std::vector<float> TakeRecording() {
  return std::exchange(s_Output.recording, {});
}

}  // namespace engine::sound
