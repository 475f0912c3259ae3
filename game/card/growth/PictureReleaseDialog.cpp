/*
 * Shows a card's old picture, whites the screen out and brings up what replaces it: a still
 * picture, a looping film or a film that runs once. Drive is the whole sequence and awaits each
 * stage in turn; the buttons and the film player only set m_IsClosed and m_HasFailed, which the
 * waiting loops poll once a frame. A film is fetched before the cover lifts, and if it can't be
 * had or played, the sequence tells the player why and goes on without it.
 */
#include "game/card/growth/PictureReleaseDialog.h"

#include "engine/particles/ParticleSystem.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/CardIcon.h"
#include "game/card/PictureCard.h"
#include "game/card/data/MCard.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/ui/UIHelper.h"
#include "game/util/GameFiles.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(PictureReleaseDialog);

namespace {

constexpr float WHITE_FADE_TIME = 0.66f;
constexpr int VOICE_NEW_PICTURE = 116;

}  // namespace

void PictureReleaseDialog::SetUp() {
  RaiseCameras();
  BeforeCard = Need("CardCanvas/BeforeCard");
  AfterCard = Need("CardCanvas/AfterCard");
  Movie = Need("CardCanvas/Movie");
  MoviePlayer = Movie->Get<VideoPlayer>();
  MoviePlayer->SetVolume(FilmVolume());
  // Without this flag the wait for IsPrepared in PlayMovie would have no way out after an error.
  // It is never reset, so one dialog plays one film.
  MoviePlayer->SetOnError([this](const std::string&) { m_HasFailed = true; });
  for (const char* path : {"CardCanvas/AfterCard/Btn_Skip", "CardCanvas/Movie/Btn_Skip",
                           "UICanvas/OpenIllustPanel/Btn_OK/button_036_normal"})
    BindButton(GetNode(), path, m_IsClosed, true, Se::DECISION);
}

Step PictureReleaseDialog::Drive() {
  Root& root = *Root::Get();
  const Row<MCard::One> card = MasterData::Get()->mCard->Get(PictureCardID);
  if (!card) {
    co_await root.FadeIn();
    co_return;
  }
  const bool loops = card->loop_movie > 0, isFullMovie = card->movie_id > 0, hasMovie = loops || isFullMovie;
  PictureCard(*BeforeCard, &m_Reserve, OwnLoader()).SetData(*card, false);
  PictureCard(*AfterCard, &m_Reserve, OwnLoader()).SetData(*card, true);
  // Stays true for a card with no film, so below it means that nothing went wrong.
  bool isThere = true;
  if (hasMovie) isThere = co_await FetchFilm(OwnLoader(), Film(loops));
  co_await root.FadeIn();

  Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::DESIGN_CHANGE, false);
  const Ref<ParticleSystem> gathering = Need<ParticleSystem>("CardCanvas/ef_sy_010");
  gathering->Play();
  while (!gathering->HasStopped()) co_await NextFrame();
  co_await root.TitleFadeOut(WHITE_FADE_TIME, 1, 1, 1);
  BeforeCard->SetActive(false);
  AfterCard->SetActive(!hasMovie);
  if (hasMovie && isThere) isThere = co_await PlayMovie(loops);
  // A film that plays has already been faded in by PlayMovie; a still picture or a failed film
  // leaves the screen white until here.
  if (!hasMovie || !isThere) co_await root.FadeIn(WHITE_FADE_TIME);
  if (!isThere) co_await SimpleDialogStep(WhyMissing(Film(loops)));

  if (const auto voice = MasterData::Get()->mSystemVoice->Get(card->chara_id, VOICE_NEW_PICTURE))
    Sound::Get()->LoadAndPlayVoice(OwnLoader(), voice->address(), false);
  // A film that runs once has ended and been taken down by now, so only a still picture or a loop
  // waits for the skip button. The back key is not asked here, unlike in IllustPanelStep.
  if (!isFullMovie && isThere) {
    while (!m_IsClosed) co_await NextFrame();
    co_await root.TitleFadeOut();
    TakeDown();
    co_await root.FadeIn();
  }
  // The skip button has left the flag set, and IllustPanelStep waits on the same one; without the
  // reset its panel would close as soon as it had opened.
  m_IsClosed = false;
  co_await (isFullMovie
                ? NormalDialogStep(STR_TABLE::SKILOAD_HEADING_MOVIE(), STR_TABLE::SKILOAD_CONTENT_MOVIE())
                : IllustPanelStep(card));
  Sound::Get()->StopVoice();
}

FilmFile PictureReleaseDialog::Film(bool loops) const {
  return {Address::Label::CardMovie(PictureCardID),
          loops ? Address::CardMovieLoop(PictureCardID) : Address::CardMovie(PictureCardID)};
}

StepOf<bool> PictureReleaseDialog::PlayMovie(bool loops) {
  Movie->Need("Btn_Skip")->SetActive(loops);
  const TexturePtr picture = RenderTexture::Create(Util::SCREEN_WIDTH, Util::SCREEN_HEIGHT);
  Movie->Get<RawImage>()->SetTexture(picture);
  Movie->SetActive(true);
  MoviePlayer->SetTarget(picture);
  MoviePlayer->SetFile(Util::TempFilePath(Film(loops).name));
  MoviePlayer->SetLoops(loops);
  MoviePlayer->Prepare();
  while (!MoviePlayer->IsPrepared() && !m_HasFailed) co_await NextFrame();
  if (m_HasFailed) {
    TakeDown();
    DiscardFilm(*OwnLoader(), Film(loops));
    co_return false;
  }
  MoviePlayer->Play();
  co_await Root::Get()->FadeIn(WHITE_FADE_TIME);
  if (loops) co_return true;
  while (MoviePlayer->IsPlaying()) co_await NextFrame();
  TakeDown();
  co_return true;
}

void PictureReleaseDialog::TakeDown() {
  MoviePlayer->Stop();
  Movie->SetActive(false);
  AfterCard->SetActive(false);
  if (SkillRoadObj) SkillRoadObj->SetActive(true);
}

Step PictureReleaseDialog::IllustPanelStep(Row<MCardOne> card) {
  const Ref<Animator> panel = Need<Animator>("UICanvas/OpenIllustPanel");
  const Ref<Node> background = Need("UICanvas/Background");
  background->SetActive(true);
  panel->GetNode()->SetActive(true);
  panel->Need<CardIcon>("AfterIcon")->Show(OwnLoader(), card->card_id, 2);
  panel->Need<Label>("txt_Info")->SetText(Format(STR_TABLE::SKILL_FMT_RELEASE(), card->Name()));
  co_await UIHelper::WaitAnimation(panel, "In");
  while (!m_IsClosed && !Util::IsPressEscape()) co_await NextFrame();
  background->SetActive(false);
  co_await UIHelper::WaitAnimation(panel, "Out");
}

}  // namespace game
