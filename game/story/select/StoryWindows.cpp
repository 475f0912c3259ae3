/*
 * Connects the nodes of the story screens with the code that moves them: door buttons that slide
 * in, a window whose scroll list is chosen and built when needed, rows with open and closed
 * colours, and a film behind the list. Binding comes first, as the other methods work on the nodes
 * found there. For the film, Show fetches and prepares the file, the prepared handler starts play
 * and fade-in, and Leave fades it out and stops it.
 */
#include "game/story/select/StoryWindows.h"

#include "engine/base/Clock.h"
#include "game/assets/Films.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Clocks.h"
#include "game/util/GameFiles.h"
#include "game/util/Release.h"

namespace game {

void StoryBase::SetActive(bool isActive) {
  if (tf) tf->SetActive(isActive);
}

Step StoryBase::SetWindowAnim(std::string name) {
  // A window without an animator finishes at once, so callers need not ask.
  if (anim) co_await UIHelper::WaitAnimation(anim, name);
}

// --- The top ---

void StoryTop::Bind(Node& top) {
  tf = &top;
  // The position in this array is the index that ButtonSlideAnim compares with EXTRA, so the order
  // decides which doors follow one another.
  const char* const names[COUNT] = {"Btn_Main", "Btn_Chara", "Btn_Card", "Btn_Extra", "Btn_Event"};
  for (int i = 0; i < COUNT; ++i) {
    const Ref<Node> door = top.Need(names[i]);
    doors[i] = {door->Need<UIOCommonButton>("door"), door->Need("door/icon_001_new"),
                door->Need("door/Button/parts_marker_campaign"), door->Get<Animator>()};
  }
}

// The doors of the first three follow one another, the other two go together.
Step StoryTop::ButtonSlideAnim(std::string name, float timeval) {
  if (!tf->ActiveInTree()) co_return;
  for (int i = 0; i < COUNT; ++i) {
    const Ref<Animator> door = doors[i].anim;
    // Hidden doors are skipped before the wait, so they do not hold up the next one.
    if (!door->GetNode()->ActiveInTree()) continue;
    door->Play(name, 0);
    if (i >= EXTRA) continue;
    // Gives Play a frame to take effect. Before that, Time() could still tell the time of the
    // previous animation.
    co_await NextFrame();
    co_await Until([door, timeval] { return door->Time() >= timeval; });
  }
  // The last door stands for its neighbour as well, since both were started without a wait between
  // them.
  co_await UIHelper::WaitAnimation(doors.back().anim);
}

// --- Windows with a list ---

void MainStory_Chapter::Bind(Node& window, Animator* animator) {
  tf = &window;
  anim = animator;
  SwitchIsEvent(false);
}

void MainStory_Chapter::SwitchIsEvent(bool isEvent) {
  constexpr char LIST[] = "ScrollV/ScrollV", EVENT_LIST[] = "ScrollV/ScrollV_SV";
  // The ordinary list must exist, the event list may be absent from a window.
  const Ref<Node> list = tf->Need(LIST), eventList = tf->Find(EVENT_LIST);
  const std::optional<Date> start = ReleaseDate(SV_TAB_IMPLEMENTATION_ID);
  // The event list needs all of this at once: an event, the node, no tutorial seal and a start
  // date that has come. A missing date counts as not released.
  const bool usesEventList =
      isEvent && eventList && !Tutorial::SealEventStorySVTab() && start && *start <= Util::JapaneseDate();
  TabObj = tf->Find("tab_1");
  // The tab is only hidden here. Showing it is left to the caller.
  if (TabObj && !usesEventList) TabObj->SetActive(false);
  if (eventList) eventList->SetActive(usesEventList);
  list->SetActive(!usesEventList);
  ScrollObj = usesEventList ? eventList : list;
  // The old wrapper belongs to the list used before. Emptying the pointer makes the next
  // CreateScroll build a new one on ScrollObj.
  if (ScrollV) ScrollV->Release();
  ScrollV = nullptr;
  ScrollRect_ = nullptr;
}

void MainStory_Chapter::CreateScroll(UIOScrollViewWrapper::OnNodeUpdate update,
                                     UIOScrollViewWrapper::OnInitialize init,
                                     UIOScrollViewWrapper::OnNodeInitialize nodeInit, int count,
                                     int nodeCount, int startNode) {
  // A list that exists is only resized. The update function and the counts are taken over, while
  // init and nodeInit are not used again.
  if (ScrollV) {
    ScrollV->resize(count, std::move(update), nodeCount, startNode);
    return;
  }
  ScrollV = std::make_unique<UIOScrollViewWrapper>();
  ScrollV->mUIOScrollView = ScrollObj->Need<UIOScrollView>("Scroll");
  ScrollRect_ = ScrollObj->Need<ScrollArea>("Scroll");
  ScrollV->Initialize(ScrollObj, count, std::move(update), std::move(init), std::move(nodeInit), nodeCount,
                      startNode);
}

// The first list that is made here reads the layout and removes it.
void MainStory_Chapter::SetScrollSpacing(float spacing) {
  // Works before and after the list is made: the layout takes the spacing while it exists, later
  // the scroll view does. If neither is there, nothing happens.
  if (const Ref<VerticalLayout> layout = ScrollObj->Find<VerticalLayout>("Scroll/Content")) {
    layout->SetSpacing(spacing);
  } else if (const auto view = ScrollObj->Need<UIOScrollView>("Scroll")->scrollView) {
    view->spacing = spacing;
  }
}

// --- Rows ---

// Ink on paper, ivory on a ticket that is closed.
static void Write(const Ref<Label>& note, const Ref<Label>& title, bool isClosed) {
  static constexpr Color INK{0.17f, 0.14f, 0.25f, 1}, MUTED{0.44f, 0.42f, 0.53f, 1},
      IVORY{0.98f, 0.96f, 0.89f, 1}, PALE{0.81f, 0.88f, 1, 1};
  note->SetColor(isClosed ? PALE : MUTED);
  title->SetColor(isClosed ? IVORY : INK);
}

StoryNode::StoryNode(Node& row) {
  const Ref<Node> window = row.Need("Node_MainChapter/window_016");
  NodeButton = window->Get<ButtonHoldDC>();
  txt_ChapterTitle = window->Need<Label>("txt_ChapterTitle");
  txt_Chapter = window->Need<Label>("txt_Chapter");
  iConStill = window->Need<RawImage>("icon_000_still");
  icon_Unread = window->Need("icon_Unread");
  // These last two are optional, unlike the nodes above, so users of them must test for null as
  // SetClosed does.
  campaign = window->Find("parts_marker_campaign");
  lockObj = window->Find("Lock");
}

void StoryNode::SetClosed(bool isClosed) const {
  if (lockObj) lockObj->SetActive(isClosed);
  Write(txt_Chapter, txt_ChapterTitle, isClosed);
}

void StoryNode::SetNameFirst() const {
  // Has to come first: it hides the lock but also sets the usual colours, which the next call
  // swaps. The chapter then gets the ink and the title the muted tone.
  SetClosed(false);
  Write(txt_ChapterTitle, txt_Chapter, false);
}

StoryEpisodeNode::StoryEpisodeNode(Node& row) : jewels(row.Need("Node_Episode/window_013_a/Icon/Kakinseki")) {
  const Ref<Node> window = row.Need("Node_Episode/window_013_a");
  NodeButton = window->Get<ButtonHoldDC>();
  txt_Episode = window->Need<Label>("txt_Episode");
  txt_EpisodeTitle = window->Need<Label>("txt_EpisodeTitle");
  txt_Number = window->Need<Label>("Number");
  icon_Unread = window->Need("icon_001_new");
  glay = window->Need("glay");
  icon_001_lock = window->Need("icon_001_lock");
  // Hidden from the start, so a row shows jewels only after someone turns them on.
  jewels.SetActive(false);
}

void StoryEpisodeNode::SetClosed(bool isClosed) const {
  glay->SetActive(isClosed);
  icon_001_lock->SetActive(isClosed);
  Write(txt_Episode, txt_EpisodeTitle, isClosed);
  // Follows Write because it copies the colour that the title has just received.
  if (jewels.txt_ItemNum) jewels.txt_ItemNum->SetColor(txt_EpisodeTitle->GetColor());
}

StoryEpisodeNode::RewardItem::RewardItem(Ref<Node> item)
    : tf(item), icon_get_obj(item->Need("geticon")), txt_ItemNum(item->Find<Label>("txt_ItemNum")) {}

void StoryEpisodeNode::RewardItem::SetActive(bool isActive) {
  tf->SetActive(isActive);
}

// --- Films ---

void BackMovie::Bind(Component& screen, Node& movie) {
  // The screen runs the routines of this film, so it has to outlive them.
  m_Screen = &screen;
  tf = &movie;
  bgVideoPlayer_ = movie.Need<VideoPlayer>("Movie");
  bgVideoTexture_ = movie.Need<RawImage>("DrawImageBack");
  // Fully transparent until the first fade-in, so that an empty texture is not seen.
  bgVideoTexture_->SetColor({1, 1, 1, 0});
}

void BackMovie::Show(std::shared_ptr<SvrAssetManager> mgr) {
  // An earlier fetch is stopped first, so that two never set up the same player.
  m_Fetch.Stop();
  m_IsWanted = true;
  m_Fetch = m_Screen->StartRoutine(SetBgMovie(mgr));
}

Step BackMovie::Leave() {
  m_Fetch.Stop();
  // A film that is still loading, or whose fetch failed, has nothing to fade out.
  if (!m_IsLoadMovie) co_return;
  co_await MovieOut();
  Stop();
}

// The same film whatever the player has reached.
Step BackMovie::SetBgMovie(std::shared_ptr<SvrAssetManager> mgr) {
  constexpr int FILM = 1;
  // Stays false until the player is set up, so Leave can tell a finished film from one under way.
  m_IsLoadMovie = false;
  const std::string name = TempFile::ProgressMovie(FILM);
  const FilmFile file{Address::Label::ProgressMovie(FILM), Address::ProgressMovie(FILM), name};
  if (!co_await FetchFilm(mgr, file)) co_return;
  const RenderTexturePtr target = RenderTexture::Create(Util::SCREEN_WIDTH, Util::SCREEN_HEIGHT);
  bgVideoTexture_->SetTexture(target);
  bgVideoPlayer_->SetTarget(target);
  bgVideoPlayer_->SetLoops(true);
  bgVideoPlayer_->SetFile(Util::TempFilePath(name));
  // Set before Prepare, so the signal cannot be missed. An earlier start routine is stopped before
  // a new one begins, which keeps two fades from running against each other.
  bgVideoPlayer_->SetOnPrepared([this] {
    bgVideoPlayer_->SetOnPrepared({});
    ReleaseMoviePlay();
    moviePlayStart_ = m_Screen->StartRoutine(MoviePlayStart());
  });
  m_IsLoadMovie = true;
  // SetActive(false) during the fetch clears m_IsWanted. The film is then ready but stays hidden.
  if (!m_IsWanted) co_return;
  SetActive(true);
  bgVideoPlayer_->Prepare();
}

Step BackMovie::MoviePlayStart() {
  bgVideoPlayer_->Play();
  // False while the film fades in, true once it is fully visible.
  isNext = false;
  co_await MovieIn();
  isNext = true;
}

Step BackMovie::MovieIn() {
  // A picture that is already opaque is left alone, since Fade would first set it back to 0 and
  // make it flicker.
  if (bgVideoTexture_->Alpha() < 1) co_await Fade(0, 1);  // a list may have come and gone before it
}

Step BackMovie::MovieOut() {
  return Fade(1, -1);
}

// Holds the starting alpha for a moment, then changes it by direction within half a second. Fading
// out from 1, the alpha is 0.5 after a quarter of a second.
Step BackMovie::Fade(float from, float direction) {
  constexpr float FIRST_PICTURE = 0.1f, SPEED = 2;  // seconds, and alpha a second
  bgVideoTexture_->SetAlpha(from);
  co_await Seconds(FIRST_PICTURE);
  for (float time = 0; time < 1 / SPEED; time += clock::FrameSeconds()) {
    bgVideoTexture_->SetAlpha(from + direction * time * SPEED);
    co_await NextFrame();
  }
  // The loop ends by time and seldom lands on the final value, so it is set exactly here.
  bgVideoTexture_->SetAlpha(from + direction);
}

void BackMovie::Play() {
  if (bgVideoPlayer_) bgVideoPlayer_->Play();
}

void BackMovie::Stop() {
  if (bgVideoPlayer_) bgVideoPlayer_->Stop();
}

void BackMovie::SetActive(bool isActive) {
  if (!tf) return;
  // Recorded for a fetch that may still be running, which asks for it before it shows the film.
  m_IsWanted = isActive;
  // Stopped while the node is still active, and started further down only after the node is active
  // again.
  if (!isActive) Stop();
  tf->SetActive(isActive);
  if (isActive) Play();
}

void BackMovie::ReleaseMoviePlay() {
  moviePlayStart_.Stop();
  moviePlayStart_ = {};
}

}  // namespace game
