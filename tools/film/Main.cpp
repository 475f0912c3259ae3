// Films a template: plays it on the virtual clock and writes what is seen and heard.
//
//   film TEMPLATE SECONDS FILE.mp4
//   film TEMPLATE SECONDS FILE.png    only what is seen then
//   film TEMPLATE SECONDS FOLDER      a picture every half second instead, to look at
#include <cstdio>
#include <filesystem>

#include "engine/assets/Resources.h"
#include "engine/audio/SoundOutput.h"
#include "engine/audio/SoundSource.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "engine/device/Files.h"
#include "engine/host/Host.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/video/FilmWriter.h"
#include "tools/film/Actor.h"

namespace {

using namespace engine;

constexpr float FRAME = 1.0f / clock::FRAMES_PER_SECOND;

void StartSounds(const Ref<Node>& scene) {
  sound::Open();
  for (const Ref<SoundSource>& source : scene->GetAllBelow<SoundSource>()) {
    const Ref<film::Cue> cue = source->Get<film::Cue>();
    source->PlayAt(sound::Now() + (cue ? cue->m_Frame * FRAME : 0));
  }
  sound::Record();
}

bool WriteFilm(const std::string& file, int pictures) {
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), error);
  const std::unique_ptr<FilmWriter> film = FilmWriter::Create(file, {.hasSound = true});
  if (!film) return false;
  for (int picture = 0; picture < pictures; ++picture) {
    frame::Run(FRAME);
    if (!film->Add(renderer::ReadScreen()) || !film->AddSound(sound::TakeRecording())) return false;
    sound::Record();
  }
  return film->Finish();
}

// A picture every `step` frames, each under its number.
bool WritePictures(std::string_view names, int pictures, int step) {
  for (int picture = 1; picture <= pictures; ++picture) {
    const bool isShown = picture % step == 0;
    frame::SetDrawing(isShown);
    frame::Run(FRAME);
    if (isShown && !files::Write(Format(names, picture), EncodePng(renderer::ReadScreen()))) return false;
  }
  return true;
}

}  // namespace

int main(int count, char** words) {
  const std::optional<float> seconds = count == 4 ? ReadFloat(words[2]) : std::nullopt;
  if (!seconds || *seconds <= 0) {
    std::fprintf(stderr, "usage: %s TEMPLATE SECONDS FILE.mp4|FILE.png|FOLDER\n", words[0]);
    return 2;
  }
  clock::UseVirtual(0);
  random::Seed(1);  // sparks fly the same way each time
  host::FindContent();
  resources::AddRoot("sample");
  resources::AddRoot("build/media/sample/assets");
  if (!host::DrawOffScreen()) return 1;
  const Ref<Node> scene = Instantiate(LoadTemplate(words[1]));
  if (!scene) return 1;
  StartSounds(scene);
  const int pictures = static_cast<int>(*seconds * clock::FRAMES_PER_SECOND);
  const std::string target = words[3];
  const bool isWritten = target.ends_with(".mp4")   ? WriteFilm(target, pictures)
                         : target.ends_with(".png") ? WritePictures(target, pictures, pictures)
                                                    : WritePictures(target + "/{0:0000}.png", pictures,
                                                                    clock::FRAMES_PER_SECOND / 2);
  host::End();
  return isWritten ? 0 : 1;
}
