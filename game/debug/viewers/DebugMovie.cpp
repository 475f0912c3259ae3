// Plays any film of the table, with pause and a slider over its pictures. What it fetches stays among the
// temporary files.
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/DigitPicker.h"
#include "game/debug/kit/Stepper.h"
#include "game/debug/viewers/data/MovieInfo.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"

namespace game {
namespace {

constexpr std::int64_t OP_MOVIE_ID = 1;
constexpr char NO_SUCH_FILE[] = "不存在此檔案。";

// Works out where a film comes from and what it is called on the device. The name is built from
// the story label before the constructor's body runs, so it keeps that form even where the label
// or address is replaced afterwards.
struct MovieFile {
  explicit MovieFile(std::int64_t number)
      : label(Address::Label::StoryMovie(number)), address(label), name(label + ".mp4") {
    if (number == OP_MOVIE_ID) {
      label = Address::Label::OpMovie;
      address = Address::OP_Movie;
    } else if (!assets::IsPublished<Bytes>(address)) {
      address = MovieInfo::FileNameOf(number);  // as stories ask for it, inside the same label
    }
  }

  // The order of declaration matters: members are initialised in this order, and both address and
  // name are made from label.
  std::string label, address;
  std::string name;  // on the device
};

}  // namespace

// Two states run side by side: m_Exec holds the command from the list, and m_MainExec tells
// whether the film is playing or paused. The player's callbacks merely stop it or set m_IsDamaged,
// and the coroutine in PlayMovie notices that and restores the screen.
class DebugMovie : public DebugTool {
 private:
  enum class MainExec { NONE, PLAY, PAUSE };  // of the film
  enum class Exec { NONE, PLUS1, PLUS10, MINUS1, MINUS10, INPUT_ID, INPUT_FILE_NAME, CLOSE, PLAY };
  enum class Answer { NONE, CLOSE, OK };  // of an entry

  // Finds a film by a number.
  struct InputDialog {
    const char* part;
    std::int64_t first;
    // A plain function pointer, so the test may not capture anything; the number is handed in with
    // each call.
    bool (*matches)(const MovieInfo& movie, std::int64_t number);
    const char* noMatch;
  };
  static constexpr InputDialog INPUT_ID{
      "InputID", 0, [](const MovieInfo& movie, std::int64_t number) { return movie.ID == number; },
      "不存在此ID的影片"};
  // Turns the number into a complete file name and compares that, so a partly matching name does
  // not count.
  static constexpr InputDialog INPUT_FILE_NAME{"InputFileName", 1,
                                               [](const MovieInfo& movie, std::int64_t number) {
                                                 return movie.FileName == MovieInfo::FileNameOf(number);
                                               },
                                               "不存在此檔案名稱的影片"};

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  Step LoadMovieList();
  Step MainStepLoop();
  void AddIndex(int step) { m_Index = WrappedIndex(m_Index, step, m_MovieList.size()); }
  void UpdateDialog();
  Step InputStep(InputDialog dialog);

  Step PlayStep();
  StepOf<bool> SearchFile(MovieFile file);
  void PrepareMovie(const std::string& name);
  Step PlayMovie();
  void TogglePause();
  void StopMovie();
  Step Tell(const char* text) { return SimpleDialogStep(DialogText("確認", text)); }

  Ref<Node> m_Dialog, m_Movie, m_MovieCover, m_Overlay;
  Ref<VideoPlayer> m_MoviePlayer;
  Ref<RawImage> m_MovieImage;
  Ref<Slider> m_Slider;

  std::vector<MovieInfo> m_MovieList;
  int m_Index = 0;
  Exec m_Exec = Exec::NONE;
  Answer m_Answer = Answer::NONE;
  MainExec m_MainExec = MainExec::NONE;
  // Set by the player's error callback, cleared by PrepareMovie, and read after playing to decide
  // whether the file is thrown away.
  bool m_IsDamaged = false;
};

ENGINE_COMPONENT(DebugMovie);

void DebugMovie::SetUp() {
  DebugTool::SetUp();
  m_Dialog = m_UIObj->Need("Dialog");
  m_Movie = Need("MovieCanvas/RectMask/MovieObj/Movie");
  m_MovieCover = Need("MovieCanvas/RectMask/MovieObj/CoverMovieRect");
  m_Overlay = Need("MovieCanvas/Overlay");
  m_Slider = m_Overlay->Need<Slider>("Slider");
  m_MovieImage = m_Movie->Get<RawImage>();
  m_MoviePlayer = m_Movie->Get<VideoPlayer>();
  m_MoviePlayer->SetOnEnd([this] { StopMovie(); });
  // The error is noted rather than handled here, because PlayMovie is waiting and has to put the
  // screen and music back itself.
  m_MoviePlayer->SetOnError([this](const std::string& message) {
    Util::Err(message);
    m_IsDamaged = true;
  });
}

Step DebugMovie::MainStep() {
  // The list has to be read first, as InitMain ends by showing its first film.
  co_await LoadMovieList();
  InitMain();
  co_await ServeCommands(m_Exec, [this] { return MainStepLoop(); }, BackKey::CLOSES);
}

Step DebugMovie::LoadMovieList() {
  // The callback may hold this local by reference because the step does not leave the loop below
  // until no load is pending. After a failure the list stays empty and the tool opens all the
  // same.
  bool hasFailed = false;
  m_Reserve.Add(OwnLoader()->ReserveLoadBinary(
      "csv/movie", [this](const std::string& bytes) { m_MovieList = MovieInfo::ReadAll(bytes); },
      [&hasFailed] { hasFailed = true; }));
  while (m_Reserve.Any()) co_await NextFrame();
  if (hasFailed) co_await ConnectErrorDialogStep();
}

void DebugMovie::InitMain() {
  Need<UIOCommonButton>("MovieCanvas/PauseButton")->SetOnClick([this] { TogglePause(); });
  m_Overlay->Need<UIOCommonButton>("StopButton")->SetOnClick([this] { StopMovie(); });
  // Moving the slider seeks in the film. TogglePause sets the slider silently so as not to trigger
  // this.
  m_Slider->SetOnChange(
      [this](float frame) { m_MoviePlayer->SetFrameNumber(static_cast<std::int64_t>(frame)); });
  BindStep(m_Dialog, "Plus1Button", m_Exec, Exec::PLUS1);
  BindStep(m_Dialog, "Plus10Button", m_Exec, Exec::PLUS10);
  BindStep(m_Dialog, "Minus1Button", m_Exec, Exec::MINUS1);
  BindStep(m_Dialog, "Minus10Button", m_Exec, Exec::MINUS10);
  BindButton(m_Dialog, "IDText/Button", m_Exec, Exec::INPUT_ID);
  BindButton(m_Dialog, "FileNameText/Button", m_Exec, Exec::INPUT_FILE_NAME);
  BindButton(m_Dialog, "CloseButton", m_Exec, Exec::CLOSE);
  BindButton(m_Dialog, "PlayButton", m_Exec, Exec::PLAY);
  UpdateDialog();
}

// --- The list ---

Step DebugMovie::MainStepLoop() {
  switch (m_Exec) {
    case Exec::PLUS1:
      AddIndex(1);
      break;
    case Exec::PLUS10:
      AddIndex(10);
      break;
    case Exec::MINUS1:
      AddIndex(-1);
      break;
    case Exec::MINUS10:
      AddIndex(-10);
      break;
    case Exec::INPUT_ID:
      co_await InputStep(INPUT_ID);
      break;
    case Exec::INPUT_FILE_NAME:
      co_await InputStep(INPUT_FILE_NAME);
      break;
    case Exec::PLAY:
      co_await PlayStep();
      break;
    default:
      break;
  }
  // Refreshes the labels after any command, including an entry that was cancelled.
  UpdateDialog();
}

void DebugMovie::UpdateDialog() {
  if (m_MovieList.empty()) return;
  const MovieInfo& movie = m_MovieList[m_Index];
  m_Dialog->Need<Label>("NameText/Text")->SetText(movie.Name);
  // Counted from 1 here: index 0 of 40 films is shown as 1 of 40.
  m_Dialog->Need<Label>("IDText/Text")
      ->SetText(Format("({0,3}/{1,3}) ID : {2,9}", m_Index + 1, m_MovieList.size(), movie.ID));
  m_Dialog->Need<Label>("FileNameText/Text")->SetText(Format("檔案名: {0}", movie.FileName));
}

Step DebugMovie::InputStep(InputDialog dialog) {
  // The answer outlives the dialog, so a CLOSE from the last time would otherwise shut this one at
  // once.
  m_Answer = Answer::NONE;
  const Ref<Node> part = m_Canvas->Need(dialog.part), window = part->Need("Window");
  BindButton(window, "CancelButton", m_Answer, Answer::CLOSE);
  const Ref<UIOCommonButton> ok = BindButton(window, "OKButton", m_Answer, Answer::OK);
  const Ref<DigitPicker> picker = window->Need<DigitPicker>("NumberPicker");
  picker->SetWheels(dialog.first);
  part->SetActive(true);
  // The search is repeated each frame with the number on the wheels, so the name and the OK button
  // follow while the tester is still turning them.
  while (m_Answer != Answer::CLOSE && !Util::IsPressEscape()) {
    const auto found = std::ranges::find_if(
        m_MovieList, [&](const MovieInfo& movie) { return dialog.matches(movie, picker->Value()); });
    const bool isFound = found != m_MovieList.end();
    // The exchange uses up the press in the same frame. An OK without a match is thus forgotten
    // and cannot take effect later, when the wheels reach a valid number.
    if (std::exchange(m_Answer, Answer::NONE) == Answer::OK && isFound) {
      m_Index = static_cast<int>(found - m_MovieList.begin());
      break;
    }
    window->Need<Label>("NameText/Text")->SetText(isFound ? found->Name : dialog.noMatch);
    // Equality means the button is in the wrong state, disabled with a match or enabled without
    // one. SetDisable is therefore called on a change and not in each frame.
    if (ok->m_IsDisable == isFound) ok->SetDisable(!isFound);
    co_await NextFrame();
  }
  part->SetActive(false);
}

// --- The film ---

Step DebugMovie::PlayStep() {
  if (m_MovieList.empty()) co_return;
  const MovieInfo& movie = m_MovieList[m_Index];
  // A negative number marks a file name from which no film number could be taken, so there is
  // nothing to look up.
  if (movie.GetMovieID() < 0) {
    Util::Err(Format("Invalid file name: filename={0}", movie.FileName));
    co_await Tell("檔案名稱不正確。");
    co_return;
  }
  const MovieFile file(movie.GetMovieID());
  Root::Get()->SetConnectingEffect(true);
  const bool isFound = co_await SearchFile(file);
  Root::Get()->SetConnectingEffect(false);
  if (!isFound) {
    Util::Err(Format("Movie not found: address={0} filename={1}", file.address, file.name));
    co_await Tell(NO_SUCH_FILE);
    co_return;
  }
  PrepareMovie(file.name);
  co_await PlayMovie();
  // Evaluated after PlayMovie has returned, when the list is visible again for the message.
  if (!m_IsDamaged) co_return;
  Util::RemoveTempFile(file.name);  // else it would pass for the film the next time, too
  co_await Tell(NO_SUCH_FILE);
}

StepOf<bool> DebugMovie::SearchFile(MovieFile file) {
  // A film fetched earlier is played from the device without asking the server.
  if (Util::IsExistTempFile(file.name)) co_return true;
  OwnLoader()->RemoveMovie(file.name);  // the service may believe that it has written it
  // The label is loaded before the film is requested, since the address lies within it.
  co_await ServerAssetManager::ShortLoad(file.label);
  m_Reserve.Add(OwnLoader()->ReserveLoadMovie(file.address, file.name));
  while (m_Reserve.Any()) co_await NextFrame();
  // The player reads the file on the device, so the loaded asset itself is no longer needed.
  OwnLoader()->Unload(file.address);
  // Success is judged by the file being there, not by any report from the loader.
  co_return Util::IsExistTempFile(file.name);
}

void DebugMovie::PrepareMovie(const std::string& name) {
  const TexturePtr picture = RenderTexture::Create(Canvas::DESIGN_WIDTH, Canvas::DESIGN_HEIGHT);
  // Has to be cleared before Prepare, or an error from the previous film would end this one before
  // it starts.
  m_IsDamaged = false;
  m_Movie->SetActive(true);
  m_MovieCover->SetActive(true);
  m_MovieImage->SetTexture(picture);
  m_MoviePlayer->SetTarget(picture);
  m_MoviePlayer->SetFile(Util::TempFilePath(name));
  m_MoviePlayer->SetVolume(Sound::Get()->bgmVolume / Sound::MAX_VOLUME);
  m_MoviePlayer->Prepare();
}

Step DebugMovie::PlayMovie() {
  constexpr float BEFORE = 0.1f, AT_LEAST = 1;
  // The name is taken before the music stops, so that the same piece can be started again
  // afterwards.
  const std::string music = Sound::Get()->GetPlayBgm();
  Sound::Get()->StopBgm();
  m_UIObj->SetActive(false);
  co_await Seconds(BEFORE);
  // Waiting for an error as well keeps a broken file, which may never become prepared, from
  // holding the tool here forever.
  co_await Until([this] { return m_MoviePlayer->IsPrepared() || m_IsDamaged; });
  if (!m_IsDamaged) {
    m_MainExec = MainExec::PLAY;
    m_MoviePlayer->Play();
    // After this minimum, the loop below runs until the player is no longer prepared, an error
    // comes or Escape is pressed. The stop button and the film's end reach it through StopMovie,
    // so it relies on Stop making IsPrepared false.
    co_await Seconds(AT_LEAST);
    while (m_MoviePlayer->IsPrepared() && !m_IsDamaged && !Util::IsPressEscape()) co_await NextFrame();
  }
  // May be the second call for the same film, after the end or the stop button; it is needed for
  // Escape and errors, which do not stop the player themselves.
  StopMovie();
  m_MovieImage->SetTexture(nullptr);
  m_Movie->SetActive(false);
  m_MovieCover->SetActive(false);
  m_UIObj->SetActive(true);
  // An empty name means that no music was playing, so nothing is started.
  if (!music.empty()) Sound::Get()->PlayBgm(music);
}

void DebugMovie::TogglePause() {
  if (m_MainExec == MainExec::PLAY) {
    m_MoviePlayer->Pause();
    // The last picture is one less than the count: 300 pictures give a range from 0 to 299.
    m_Slider->SetRange(0, static_cast<float>(m_MoviePlayer->FrameCount() - 1));
    m_Slider->SetValueSilently(static_cast<float>(m_MoviePlayer->FrameNumber()));
    m_MainExec = MainExec::PAUSE;
  } else if (m_MainExec == MainExec::PAUSE) {
    m_MoviePlayer->Play();
    m_MainExec = MainExec::PLAY;
  }
  // The slider and stop button are shown during a pause alone. When no film is running, a press
  // changes no state and leaves them hidden.
  m_Overlay->SetActive(m_MainExec == MainExec::PAUSE);
}

void DebugMovie::StopMovie() {
  m_Overlay->SetActive(false);
  m_MoviePlayer->Stop();
  m_MainExec = MainExec::NONE;
}

}  // namespace game
