/*
 * Shows one card's sentence behind glass and smoke, and then either its film or its still picture.
 * MovieStep sets the stage and picks FilmStep or StillStep; both run CommentStep, and false
 * travels back up from any of them once a tap has been seen. m_Comment holds the clock and scale
 * of the sentence, which CommentStep starts and IntoFilmStep carries on without a jump. The
 * player's callbacks report through isMovieEnd and isFileLoadErr, which the waiting loops poll.
 * BindMovie has to run before all of this, since the steps use its references unchecked.
 */
#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/util/GameFiles.h"
#include "game/util/Maths.h"

namespace game {

namespace {

namespace WipeMtnName = ShowParts::WipeMtnName;

constexpr float THICK_GLASS = 2.5f, COMMENT_GLASS = 0.5f;
// Taken once per frame, not per second. Since the result is rounded down to a whole byte, it works
// as a fade of one step a frame: alpha 200 gives 199.8 and so 199, and full alpha is gone after
// 255 frames at the latest.
constexpr float MOVIESMOKE_ALPHA_SCALEDOWN = 0.999f;
constexpr int STANDING_FRAME = 3;  // of the film, behind the sentence

// On the clock of the wipe that leads into the film, in seconds; the last one is a share of its length.
constexpr float COMMENT_LEAVES = 0.5f, GLASS_THINS = 1, GLASS_IS_CLEAR = 1.5f, FILM_STARTS = 0.8f;

void ShowGlass(Glass& glass, float factor) {
  glass.GetNode()->SetActive(true);
  glass.SetFactor(factor);
}

void Hide(const Component& part) {
  part.GetNode()->SetActive(false);
}

std::string VoiceOf(const MCardOne& card) {
  return "sys_voice/" + card.voice_name;
}

}  // namespace

void GachaEffect::BindMovie() {
  m_Blur = Need<Blur>("Camera/UICamera");
  m_Blur->SetSize(flDefaultBlurSpread);
  GachaVideo = Need("UICanvas/GachaAnim");
  bgVideoPlayer = GachaVideo->Need<VideoPlayer>("Movie");
  bgVideoPlayer->SetVolume(FilmVolume());
  DrawImageBack = GachaVideo->Need<RawImage>("DrawImageBack");
  GlassObj = GachaVideo->Need<Glass>("GlassObj");
  GachaCardBg = Need("SpineMovieCanvas/CardBg");
  GachaCardBg->SetActive(false);
  CardCommentAnim = Need<Animator>("CardCommentCanvas/CardComment");
  CardCommentText = CardCommentAnim->Need<Label>("CommentText");
  CardCommentGlassObj = CardCommentAnim->Need<Glass>("CommentGlassObj");
  CardCommentEffectObj = Need("CardCommentCanvas/ef_gacha_smoke");
  CardCommentEffect = CardCommentEffectObj->Need<ParticleSystem>("Particle System");
}

// A film that cannot be fetched or played still counts as played, so that the show just moves on
// to the next step; only a tap leads to SkipMovieStep.
Step GachaEffect::MovieStep() {
  const Row<MCardOne> card = Card();
  SpineActiveFalse();
  GachaVideo->SetActive(true);
  CardCommentAnim->GetNode()->SetActive(true);
  CardCommentAnim->Play("Default", 0);
  CardCommentText->SetText(ReplaceAll(card->movie_comment, "|", "\n"));
  // One for each run, added before the film branch because FilmStep starts the routine of back()
  // and the last line here ends the same one. The list keeps the object alive while that routine
  // runs.
  movieSurveillances.push_back(std::make_unique<MovieSurveillance>());
  PlayWipe(WipeMtnName::MOVIE_LOOP, true);

  const bool isPlayed = card->movie_id >= 1 ? co_await FilmStep(card) : co_await StillStep(card);
  // GoesOn is asked once more, so a tap that came during the last wait is still treated as a skip.
  if (!isPlayed || !co_await GoesOn()) SkipMovieStep();
  Hide(*CardCommentGlassObj);
  GachaVideo->SetActive(false);
  GachaCardBg->SetActive(false);
  Entry().NextStep = SceneStep::NEW_STEP;
  movieSurveillances.back()->End();
}

// The flag is read before the frame is waited for, so a tap made during this wait is noticed at
// the next call. Loops use it as their wait and their way out in one.
GachaEffect::Played GachaEffect::GoesOn() {
  if (bButtonClick_forSSR) co_return false;
  co_await NextFrame();
  co_return true;
}

// Cleans up from whatever point the tap came at, so nothing here depends on how far the sentence
// or the film had got. The glass of the sentence is left to MovieStep, which hides it on both
// paths.
void GachaEffect::SkipMovieStep() {
  m_Blur->SetEnabled(false);
  Hide(*GlassObj);
  Sound::Get()->StopVoice();
  CardCommentEffect->Stop();
  CardCommentEffect->Clear();
  CardCommentEffectObj->SetActive(false);
}

// --- The sentence ---

Step GachaEffect::LoadVoice(Row<MCardOne> card) {
  if (!card->voice_name.empty())
    co_await Sound::Get()->LoadVoiceWait(Root::Get()->m_RootSvrAssetMgr, VoiceOf(*card));
}

// Runs on two clocks of m_Comment: time starts the voice and the smoke, wait ends the smoke.
// Returns false on a tap and leaves the clearing up to SkipMovieStep.
GachaEffect::Played GachaEffect::CommentStep(Row<MCardOne> card) {
  CardCommentAnim->Play("CardStringIn", 0);
  PlaySe(Se::GACHA_RESULT_5);
  ShowGlass(*CardCommentGlassObj, THICK_GLASS);
  m_Comment = {};
  bool bVoicePlayed = false, isSmokeIn = false;
  while (!m_Comment.IsOver()) {
    if (!co_await GoesOn()) co_return false;
    // The exchange stands before the test for a name on purpose: a card without a voice also gets
    // its flag set, and the call to Pass below needs that flag to find the voice finished.
    if (m_Comment.time > CommentClock::MOVIETIME_VOICE_START && !std::exchange(bVoicePlayed, true) &&
        !card->voice_name.empty())
      Sound::Get()->LoadAndPlayVoice(Root::Get()->m_RootSvrAssetMgr, VoiceOf(*card), false);
    if (m_Comment.time > CommentClock::MOVIETIME_SMOKE_IN && !std::exchange(isSmokeIn, true)) {
      CardCommentEffectObj->SetActive(true);
      CardCommentEffect->Play();
    }
    // Unlike the two starts above this has no flag and repeats each frame, because every pass
    // takes only a small part of the alpha away.
    if (m_Comment.wait > CommentClock::MOVIETIME_SMOKE_OUT) {
      CardCommentEffect->Stop();
      SetSmokeEffectAlphaChange(MOVIESMOKE_ALPHA_SCALEDOWN);
    }
    GrowComment();
    CardCommentGlassObj->SetFactor(CommentClock::GetFactorRate(m_Comment.time, m_Comment.wait) *
                                   COMMENT_GLASS);
    // The second argument turns true once the voice has had its turn and nothing is heard any
    // more. Before the start time silence does not count.
    m_Comment.Pass(clock::FrameSeconds(), bVoicePlayed && !Sound::Get()->IsPlayingVoice());
  }
  co_return true;
}

void GachaEffect::GrowComment() {
  m_Comment.Grow();
  CardCommentText->GetNode()->SetLocalScale(m_Comment.scale);
}

// The smoke vanishes at once while the text plays its way out. The glass stays, and the callers
// hide it in their own time.
void GachaEffect::FadeComment() {
  CardCommentEffect->Clear();
  CardCommentEffectObj->SetActive(false);
  CardCommentAnim->Play("CardStringOut", 0);
}

// In whole steps of a byte, so each frame takes at least one.
void GachaEffect::SetSmokeEffectAlphaChange(float scale) {
  constexpr float BYTE = 255;
  for (const Ref<ParticleSystem>& smoke : CardCommentEffectObj->GetAllBelow<ParticleSystem>()) {
    for (Particle& puff : smoke->Particles())
      puff.startColor.a = std::floor(std::round(puff.startColor.a * BYTE) * scale) / BYTE;
  }
}

// --- Before a still picture ---

GachaEffect::Played GachaEffect::StillStep(Row<MCardOne> card) {
  // The picture is put up before the sentence starts, so that it already stands behind the glass.
  co_await LoadVoice(card);
  ShowStill(*card);
  if (!co_await CommentStep(card)) co_return false;
  FadeComment();
  // This wait uses NextFrame and not GoesOn, so a tap does not cut the wipe short; MovieStep sees
  // it afterwards. Without a skeleton there is no wait.
  const SkeletonEntryPtr closing = PlayWipe(WipeMtnName::MOVIE_END);
  while (closing && !closing->HasEnded()) co_await NextFrame();
  co_return true;
}

void GachaEffect::ShowStill(const MCardOne& card) {
  const Pictures& pictures = m_Pictures[EffectIndex];
  // With one layer the figure is part of the background, so its own layer stays empty. Every layer
  // is set, even to null, or a card shown earlier would leave its picture on the shared nodes.
  const bool isOneLayer = card.IsOneLayerImage(GetImageNo(card.card_id) == 2);
  GachaCardBg->SetActive(true);
  GachaCardBg->Need<Image>("bg")->SetPicture(pictures.cardBG);
  GachaCardBg->Need<Image>("pattern")->SetPicture(pictures.cardPattern);
  GachaCardBg->Need<Image>("chara")->SetPicture(isOneLayer ? nullptr : pictures.cardImg);
  GachaCardBg->Need<Image>("fron")->SetPicture(pictures.cardFront);
  GachaCardBg->Need<Image>("effect")->SetPicture(pictures.cardEffect);
}

// --- Before a film ---

GachaEffect::Played GachaEffect::FilmStep(Row<MCardOne> card) {
  // The old texture is taken off the player and the image before the new one is hung on both.
  // LoadMovieStep must come before SetBgMovie, because it fills in the m_Film whose name is used
  // there.
  ReleaseRenderTex();
  rTex = RenderTexture::Create(Util::SCREEN_WIDTH, Util::SCREEN_HEIGHT);
  bgVideoPlayer->SetTarget(rTex);
  DrawImageBack->SetTexture(rTex);
  co_await LoadMovieStep(card->card_id);
  if (isFileLoadErr) co_return true;
  co_await LoadVoice(card);
  co_await SetBgMovie(m_Film.name);
  if (isFileLoadErr) co_return true;
  // The loading steps above do not look at the taps, so one made meanwhile is caught here, before
  // the sentence begins.
  if (bButtonClick_forSSR) co_return false;

  bgVideoPlayer->SetFrameNumber(STANDING_FRAME);
  ShowGlass(*GlassObj, THICK_GLASS);
  StartRoutine(movieSurveillances.back()->MovieSurveillanceUpdate(bgVideoPlayer));
  if (!co_await CommentStep(card) || !co_await IntoFilmStep()) co_return false;

  Hide(*GlassObj);
  Hide(*CardCommentGlassObj);
  Sound::Get()->StopSe();
  // The error callback may have come while the sentence was up. Then the film is not started, the
  // loop below does not wait, and the step ends as if played.
  if (!isFileLoadErr) bgVideoPlayer->Play();
  while (!isMovieEnd && !isFileLoadErr) {
    if (!co_await GoesOn()) co_return false;
  }
  co_return true;
}

Step GachaEffect::LoadMovieStep(int loadMovie) {
  // Has to come before the next line, which overwrites the name of the film that is to be removed.
  m_GachaSvrAssetMgr->RemoveMovie(m_Film.name);  // only its own: the screen below may show another
  m_Film = {Address::Label::CardMovie(loadMovie), Address::CardMovie(loadMovie)};
  isFileLoadErr = !co_await FetchFilm(m_GachaSvrAssetMgr, m_Film, !m_HasLostFilm);
  // Once set it stays set through later successes, so the last argument of FetchFilm is true only
  // until the first film is lost.
  m_HasLostFilm |= isFileLoadErr;
}

// Ends when the film stands at its first picture, or has been given up.
Step GachaEffect::SetBgMovie(std::string fileName) {
  isMovieEnd = false;
  bgVideoPlayer->Stop();
  bgVideoPlayer->SetFile(Util::TempFilePath(fileName));
  // The film still runs only once, since the end callback below stops the player at the end of the
  // first round.
  bgVideoPlayer->SetLoops(true);
  bgVideoPlayer->SetOnError([this](const std::string& why) { GiveUpMovie(why); });
  bgVideoPlayer->SetOnEnd([this] {
    isMovieEnd = true;
    bgVideoPlayer->Stop();
  });
  bgVideoPlayer->Prepare();
  // Wakes early on success or on an error. If neither has happened when the time is up, the next
  // line turns the timeout into the same failure as an error from the player.
  co_await WaitForSeconds(ShowParts::MOVIE_PATIENCE,
                          [this] { return isFileLoadErr || bgVideoPlayer->IsPrepared(); });
  if (!isFileLoadErr && !bgVideoPlayer->IsPrepared()) GiveUpMovie("it does not get ready");
  if (isFileLoadErr) co_return;
  // Playing for a single frame and pausing again leaves the film standing, ready for FilmStep to
  // choose the frame behind the glass.
  bgVideoPlayer->Play();
  co_await NextFrame();
  bgVideoPlayer->Pause();
  co_await NextFrame();
}

// Reached from the error callback at any time and from the timeout in SetBgMovie. It only raises
// the flag and drops the file; the steps that poll the flag end by themselves.
void GachaEffect::GiveUpMovie(const std::string& why) {
  isFileLoadErr = true;
  bgVideoPlayer->Stop();
  Util::Err(Format("{0} cannot be played: {1}", m_Film.name, why));
  DiscardFilm(*m_GachaSvrAssetMgr, m_Film);
}

GachaEffect::Played GachaEffect::IntoFilmStep() {
  const SkeletonEntryPtr Movie = PlayWipe(WipeMtnName::MOVIE);
  bool isTextFadeOutStart = false;
  // Leaves when four fifths of the wipe are over, so the film starts under its last part: a wipe
  // of 2 seconds is left at 1.6. Without a skeleton the loop is passed over.
  while (Movie && Movie->Time() < Movie->End() * FILM_STARTS) {
    if (!co_await GoesOn()) co_return false;
    const float time = Movie->Time();
    if (time >= COMMENT_LEAVES && !std::exchange(isTextFadeOutStart, true)) FadeComment();
    if (time >= GLASS_THINS) {
      Hide(*CardCommentGlassObj);
      // Falls from 1 to 0 between the two times: at 1.25 seconds it is 0.25 / 0.5 = 0.5, half the
      // thickness. The max keeps it at 0 afterwards instead of going negative.
      const float left = std::max(GLASS_IS_CLEAR - time, 0.f) / (GLASS_IS_CLEAR - GLASS_THINS);
      ShowGlass(*GlassObj, flDefaultBlurSpread * left * THICK_GLASS);
    }
    GrowComment();
    m_Comment.Pass(clock::FrameSeconds(), false);
  }
  // A wipe shorter than 0.625 seconds is left before COMMENT_LEAVES is reached, and a missing one
  // at once. The sentence must go in these cases too.
  if (!isTextFadeOutStart) FadeComment();
  co_return true;
}

// Can be called again at no cost: the exchange leaves null behind, and a second call returns at
// once. The texture is dropped even when no player is bound yet.
void GachaEffect::ReleaseRenderTex() {
  if (!std::exchange(rTex, nullptr) || !bgVideoPlayer) return;
  bgVideoPlayer->Stop();
  bgVideoPlayer->SetTarget(nullptr);
  DrawImageBack->SetTexture(nullptr);
}

}  // namespace game
