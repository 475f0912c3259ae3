/*
 * Shows a case's backgrounds in three stacked images: the one before, the one on show and the
 * next. activeSlot lists the backgrounds of the case, and ImgNum says how far it has been turned.
 * A swipe or the timer only leaves a command in gachaSelectExec_; the main loop hands it to
 * SetBackScroll, and UpdateBackgrounds then starts MoveBgImage to turn the list and cross-fade.
 * ScrollType guards this path: it takes a new direction only at NONE, which MoveBgImage restores
 * at its end.
 */
#include "engine/base/Clock.h"
#include "engine/ui/Controls.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaBg.h"
#include "game/gacha/effect/GachaMovie.h"
#include "game/master/MasterData.h"
#include "game/ui/UIHelper.h"

namespace game {

using namespace recruit;

namespace {

constexpr int PREVIOUS = 0, CENTRE = 1, NEXT = 2;
constexpr float SHOW_TIME = 5;

bool HasMovie(int bg_id) {
  const Row<MGachaBg::One> row = MasterData::Get()->mGachaBg->Get2(bg_id);
  return row && row->movieFlag && bg_id > 0;
}

}  // namespace

void Gacha3::InitEvent() {
  const Ref<EventTrigger> trigger = UIHelper::CreateEventTrigger(Need("BgImgCanvas/Mask"));
  trigger->Add(PointerKind::DOWN, [this](PointerEvent&) { BgSlideArea.TouchStart(); });
  for (const PointerKind end : {PointerKind::UP, PointerKind::END_DRAG})
    trigger->Add(end, [this](PointerEvent&) { BgSlideArea.Reset(); });
  trigger->Add(PointerKind::DRAG, [this](PointerEvent&) {
    BgSlideArea.TouchMove();
    if (!BgSlideArea.SlideLeft() && !BgSlideArea.SlideRight()) return;
    gachaSelectExec_ =
        BgSlideArea.SlideLeft() ? GachaSelectExec::LEFT_BG_IMAGE : GachaSelectExec::RIGHT_BG_IMAGE;
    // The timer starts over, so the picture the player has swiped to gets its full five seconds.
    updateNextImageTime = 0;
    BgSlideArea.Reset();  // one change for a touch
  });
}

// What the last case showed stays until the new pictures have come.
void Gacha3::SetGachaBg() {
  // Must run before activeSlot is cleared, as it tests against the case being left. An image that
  // still holds a background from an even earlier case is emptied here.
  for (const int slot : {PREVIOUS, CENTRE, NEXT}) {
    if (std::ranges::count(activeSlot, m_StillBgId[slot]) > 0) continue;
    m_StillBgId[slot] = -1;
    m_StillBg[slot]->SetPicture(nullptr);
  }
  activeSlot.clear();
  for (const auto& row : MasterData::Get()->mGachaBg->Get(CaseOnShow())) activeSlot.push_back(row->bg_id);
  upDateBuckImg();
}

// Needs a non-empty activeSlot. Adding count keeps the sum from going negative: with 3 backgrounds
// and ImgNum 0, PREVIOUS gives (3 + 0 - 1 + 0) % 3 = 2, the last one. The remainder also brings an
// ImgNum left over from a longer list back into range.
int Gacha3::BackgroundIn(int slot) const {
  const int count = static_cast<int>(activeSlot.size());
  return activeSlot[(count + slot - CENTRE + ImgNum) % count];
}

void Gacha3::upDateBuckImg() {
  const bool hasMovie = !activeSlot.empty() && HasMovie(BackgroundIn(CENTRE));
  mainArea->StilActive(hasMovie);
  mainArea->NoticeActive(!hasMovie && !activeSlot.empty());
  Pictures()(mainArea->Stil, hasMovie ? Address::GachaPartsMov(BackgroundIn(CENTRE)) : "");
  if (activeSlot.empty()) return;
  for (const int slot : {PREVIOUS, CENTRE, NEXT}) {
    const int bg_id = BackgroundIn(slot);
    OwnLoader()->LoadSprite(
        m_Reserve, Address::GachaCaseBg(bg_id),
        [this, slot, bg_id](const PicturePtr& picture) { ShowBackground(slot, bg_id, picture); },
        Key::Of(m_StillBg[slot].Get()));
  }
}

void Gacha3::ShowBackground(int slot, int bg_id, const PicturePtr& picture) {
  constexpr int HUNG_BY_ITS_MIDDLE = 138;
  constexpr float HEIGHT = 750;
  Image& image = *m_StillBg[slot];
  // Set only when the picture is put in, so m_StillBgId tells what an image holds and not what was
  // asked for.
  m_StillBgId[slot] = bg_id;
  image.SetPicture(picture);
  image.SetAlpha(slot == CENTRE ? 1 : 0);

  const Ref<Node> place = image.GetNode()->Parent();
  const Vec2 hook(0.5f, bg_id == HUNG_BY_ITS_MIDDLE ? 0.5f : 1);
  place->SetAnchorMin(hook);
  place->SetAnchorMax(hook);
  place->SetPivot(hook);
  place->SetSizeDelta({image.PreferredSize().x, HEIGHT});
  place->SetAnchoredY(bg_id == HUNG_BY_ITS_MIDDLE ? HEIGHT / 2 : 0);
}

void Gacha3::SetBackScroll(BuckScroll type) {
  if (ScrollType == BuckScroll::NONE) ScrollType = type;
}

void Gacha3::UpdateBackgrounds() {
  // The time is added up only when there are at least two backgrounds. If a command is already
  // waiting, this turn is skipped and another five seconds pass.
  if (activeSlot.size() > 1 && (updateNextImageTime += clock::FrameSeconds()) > SHOW_TIME) {
    updateNextImageTime = 0;
    if (gachaSelectExec_ == GachaSelectExec::NONE) gachaSelectExec_ = GachaSelectExec::LEFT_BG_IMAGE;
  }
  if (ScrollType != BuckScroll::LEFT_START && ScrollType != BuckScroll::RIGHT_START) return;
  // Leaving the START value before the routine begins keeps the next call from starting a second
  // one.
  ScrollType = ScrollType == BuckScroll::LEFT_START ? BuckScroll::LEFT : BuckScroll::RIGHT;
  StartRoutine(MoveBgImage());
}

Step Gacha3::MoveBgImage() {
  if (const int count = static_cast<int>(activeSlot.size()); count > 1) {
    const bool isForward = ScrollType == BuckScroll::LEFT;
    // Going back adds count - 1 to avoid a negative number: 0 becomes (0 + 2) % 3 = 2. After a
    // forward turn the old centre belongs in PREVIOUS, so that is the image to fade out.
    ImgNum = (ImgNum + (isForward ? 1 : count - 1)) % count;
    upDateBuckImg();
    const auto blend = [&](float share) {
      m_StillBg[CENTRE]->SetAlpha(share);
      m_StillBg[isForward ? PREVIOUS : NEXT]->SetAlpha(1 - share);
    };
    // Both alphas are written in each frame, which also corrects a picture that arrives during the
    // fade, as ShowBackground gives the centre full alpha. The last blend is needed because the
    // loop stops short of a share of 1.
    for (float time = 0; time < 1; time += clock::FrameSeconds()) {
      blend(time);
      co_await NextFrame();
    }
    blend(1);
  }
  ScrollType = BuckScroll::NONE;
}

Step Gacha3::GachaMovieStep() {
  if (activeSlot.empty() || !HasMovie(BackgroundIn(CENTRE))) co_return;
  const Ref<GachaMovie> movie = CreateSubScene<GachaMovie>();
  movie->movie_ids = {BackgroundIn(CENTRE)};
  co_await DriveSubScene(movie);
}

}  // namespace game
