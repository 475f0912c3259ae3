// Films a template: plays it on the virtual clock and writes what is seen and heard.
//
//   film TEMPLATE SECONDS FILE.mp4
#include <cstdio>
#include <filesystem>

#include "engine/audio/SoundOutput.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/host/Host.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/video/FilmWriter.h"

int main(int count, char** words) {
  using namespace engine;
  const std::optional<float> seconds = count == 4 ? ReadFloat(words[2]) : std::nullopt;
  if (!seconds || *seconds <= 0) {
    std::fprintf(stderr, "usage: %s TEMPLATE SECONDS FILE.mp4\n", words[0]);
    return 2;
  }
  clock::UseVirtual(0);
  host::FindContent();
  if (!host::DrawOffScreen()) return 1;
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(words[3]).parent_path(), error);
  const std::unique_ptr<FilmWriter> film = FilmWriter::Create(words[3], {.hasSound = true});
  const Ref<Node> scene = Instantiate(LoadTemplate(words[1]));
  if (!film || !scene) return 1;

  sound::Open();
  for (const Ref<SoundSource>& source : scene->GetAllBelow<SoundSource>()) source->Play();
  sound::Record();
  constexpr float FRAME = 1.0f / clock::FRAMES_PER_SECOND;
  const int pictures = static_cast<int>(*seconds * clock::FRAMES_PER_SECOND);
  bool isWritten = true;
  for (int picture = 0; picture < pictures && isWritten; ++picture) {
    frame::Run(FRAME);
    isWritten = film->Add(renderer::ReadScreen()) && film->AddSound(sound::TakeRecording());
    sound::Record();
  }
  isWritten = isWritten && film->Finish();
  host::End();
  return isWritten ? 0 : 1;
}
