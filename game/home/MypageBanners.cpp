// What the home screen advertises: a strip of small banners that turns, the large ones of the window after
// signing in, and the strip of the events that run.
#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/event/data/MEventList.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/home/Mypage.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

constexpr char LIT_MARK[] = "2D/Mypage/parts/parts_maru", BASE_MARK[] = "2D/Mypage/parts/parts_maru_base";
// Marks of 16 at a pitch of 20 leave a gap of 4.
constexpr float MARK_SIZE = 16, MARK_PITCH = 20;
constexpr char EVENT_IS_OVER[] = "活動結束";

Ref<Node> CreateMark(const std::string& name, Node* parent, const PicturePtr& picture) {
  const Ref<Node> mark = Node::CreateWithRect(name, parent);
  // The mark takes its parent's layer, so that the same cameras draw it.
  mark->SetLayer(parent->Layer());
  mark->SetSizeDelta(Vec2(MARK_SIZE));
  const Ref<Image> image = mark->Add<Image>();
  image->SetPicture(picture);
  image->SetCatchesTouches(false);
  return mark;
}

// The outline of the letters fills a narrow one: day and hour would read as one number.
std::string WithWideBlank(std::string text) {
  return ReplaceAll(std::move(text), " ", "　");
}

}  // namespace

// --- Which banners there are ---

// Banners of campaigns are for those who take part, those of recruitments for who can draw there now.
bool Mypage::IsForPlayer(const MypageBanner::One& banner) const {
  // A campaign of 0 or less means that the banner is for everybody.
  if (banner.campaign > 0 && UserData::Get()->CheckCampaign(banner.campaign) < 1) return false;
  // For a recruitment, val holds its number as text. Other kinds pass without val being parsed.
  return banner.jump != MypageBanner::Jump::GACHA || CehckGachaLot(Util::ParseInt(banner.val));
}

void Mypage::SetBannerData() {
  // The new list may be shorter than the old one, so the index starts again. Page marks and
  // pictures are not touched here; they have to be renewed after this.
  banner_idx = 0;
  BannerData = MasterData::Get()->mMypageBanner->GetOpenBanner();
  std::erase_if(BannerData, [this](const auto& banner) { return !IsForPlayer(*banner); });
}

void Mypage::SetBigBannerData() {
  // Has to come first, because the filter below reads bigbanner_info.
  LocalSave::LoadBigBannerSkipInfo();
  BigBannerData = MasterData::Get()->mMypageBanner->GetOpenBigBanner();
  std::erase_if(BigBannerData, [this](const auto& banner) {
    return UserData::Get()->bigbanner_info.IsSkip(banner->banner_id) || !IsForPlayer(*banner);
  });
}

// --- The strip ---

void Mypage::BuildUpBannerPageMarks() {
  m_banner_page_mark_objs.clear();
  m_banner_page_mark_rects.clear();
  const int count = static_cast<int>(BannerData.size());
  const PicturePtr lit = LoadPicture(LIT_MARK), base = LoadPicture(BASE_MARK);
  for (int i = 0; i < count; ++i) {
    const Ref<Node> mark = CreateMark(Format("mark_{0}", i), m_banner_page_mark_parent_rect, base);
    // Centres the row on the parent: three marks stand at -20, 0 and 20, two at -10 and 10.
    mark->SetAnchoredPosition({MARK_PITCH * (static_cast<float>(i) - static_cast<float>(count - 1) / 2), 0});
    m_banner_page_mark_objs.push_back(mark);
    // The lit mark is a child of the base one and lies over it, so UpdateBannerPageMarks only has
    // to switch the lit ones.
    m_banner_page_mark_rects.push_back(CreateMark(Format("mark_on_{0}", i), mark, lit));
  }
}

void Mypage::UpdateBannerPageMarks() {
  for (std::size_t i = 0; i < m_banner_page_mark_rects.size(); ++i) {
    m_banner_page_mark_rects[i]->SetActive(static_cast<int>(i) == banner_idx);
  }
}

void Mypage::upDateBannerBuckImg() {
  const std::size_t count = BannerData.size();
  // An empty list would make the remainder below a division by zero.
  if (count == 0) return;
  for (const Ref<Button>& arrow : {m_btn_swipe_l, m_btn_swipe_r}) arrow->GetNode()->SetActive(count > 1);
  for (std::size_t i = 0; i < m_ui_banner_img.size(); ++i) {
    // The pictures get the banner before, the one in view and the next: of four banners with index
    // 0, these are 3, 0 and 1. Adding count first keeps the unsigned sum from falling below zero.
    // A single banner fills all three pictures.
    const std::size_t place = (count + i + static_cast<std::size_t>(banner_idx) - 1) % count;
    LoadAddressableTexture(Root::Get()->m_HomeSvrAssetMgr, m_ui_banner_img[i], BannerData[place]->banner_name,
                           Format("banner_{0}", i));
  }
}

void Mypage::SetNextBannerScene(int banner_id, bool is_big) {
  using Jump = MypageBanner::Jump;
  // A tap on the strip counts only while the screen is ready and no command waits; the large
  // banners skip this test.
  if (!is_big && (!m_isButtonActive || mypageExec_ != MypageExec::NONE)) return;
  const auto& banners = is_big ? BigBannerData : BannerData;
  // For a large banner, banner_id is its place in BigBannerData and not the id from the master
  // data. The strip ignores it and takes its own index.
  auto place = static_cast<std::size_t>(is_big ? banner_id : banner_idx);
  // While the strip turns by itself, she means the one that leaves.
  if (!is_big && m_DeckListBannerAnimator->IsIn("banner_anim_left"))
    place = (place + banners.size() - 1) % banners.size();
  // Also catches an empty list, and a negative place, which has become a huge unsigned number.
  if (place >= banners.size()) return;
  const MypageBanner::One& banner = *banners[place];
  auto& move = UserData::Get()->mMyPageBannerMove;
  move.isBigBanner = is_big;
  // The kinds are compared by their order in Jump. One outside this range leads nowhere and leaves
  // the noted type and id as they were.
  if (banner.jump < Jump::GACHA || banner.jump > Jump::OPEN_LUCKY_BAG) return;
  if (banner.jump != Jump::EVENT) PlaySe(Se::CATEGORY_OK);
  // The browser opens right here, so no move is noted.
  if (banner.jump == Jump::BROWSER) return Util::OpenURL(banner.val);
  // Nothing changes on the screen yet: the target is only left in UserData.
  move.type = banner.jump;
  move.MypageBannerId = banner.banner_id;
}

// --- The events ---

void Mypage::InitEventBanner() {
  // The callbacks below turn no picture themselves. They raise flags, which SlideEventBanner reads
  // once it is between two turns.
  EventTrigger& trigger = *m_EventBannerTrigger;
  trigger.Add(PointerKind::DOWN, [this](PointerEvent&) {
    m_EventSlideArea.TouchStart();
    m_IsEventBannerPressed = true;
  });
  // The pressed flag stays, because CLICK needs it to tell a tap from a slide.
  trigger.Add(PointerKind::UP, [this](PointerEvent&) { m_EventSlideArea.Reset(); });
  trigger.Add(PointerKind::END_DRAG, [this](PointerEvent&) {
    m_EventSlideArea.Reset();
    m_IsEventBannerPressed = false;
  });
  trigger.Add(PointerKind::DRAG, [this](PointerEvent&) {
    m_EventSlideArea.TouchMove();
    const bool toLeft = m_EventSlideArea.SlideLeft(), toRight = m_EventSlideArea.SlideRight();
    if (!toLeft && !toRight) return;
    (toLeft ? m_EventBannerSwipeLeft : m_EventBannerSwipeRight) = true;
    m_EventSlideArea.Reset();
    // The press is used up, so a CLICK after the slide does not open the event.
    m_IsEventBannerPressed = false;
  });
  trigger.Add(PointerKind::CLICK, [this](PointerEvent&) {
    m_EventSlideArea.Reset();
    if (m_IsEventBannerPressed && m_isButtonActive && mypageExec_ == MypageExec::NONE) {
      setScene(MypageExec::EVENT_JUMP);
    }
    m_IsEventBannerPressed = false;
  });
  // The pictures move away from the arrow.
  m_EventBannerSwipeButtonL->SetOnClick([this] { m_EventBannerTapRight = true; });
  // Thus the right arrow asks for a turn to the left, which brings the next event.
  m_EventBannerSwipeButtonR->SetOnClick([this] { m_EventBannerTapLeft = true; });
  CheckEventBanner();
}

void Mypage::CheckEventBanner() {
  // The old routine goes first: it holds the count of the old list and would step through the new
  // one with it.
  m_EventBannerTimer.Stop();
  // Kept in a member because UpdateEventBanner measures the end of an event against this moment,
  // not against the time of the turn.
  m_EventCheckDate = Util::JapaneseDate();
  m_EventBannerIndex = 0;
  m_EventScheduleList = OrEmpty(MasterData::Get()->mEventSchedule).GetSchedule(m_EventCheckDate);
  m_EventBannerObj->SetActive(!m_EventScheduleList.empty());
  if (m_EventScheduleList.empty()) return;
  UpdateEventBanner();
  // A single event has nowhere to turn, so no routine runs for it.
  if (m_EventScheduleList.size() > 1) m_EventBannerTimer = StartRoutine(SlideEventBanner());
}

void Mypage::UpdateEventBanner() {
  const int count = static_cast<int>(m_EventScheduleList.size());
  // Old pictures are blanked first; a place whose event is missing from the master data then stays
  // clear.
  for (const Ref<RawImage>& image : m_EventBannerImg) image->SetTexture(LoadTexture("Default/clear"));
  const Date& end = m_EventScheduleList[static_cast<std::size_t>(m_EventBannerIndex)]->event_end;
  m_EventEndText->SetText(end < m_EventCheckDate
                              ? EVENT_IS_OVER
                              : Format(STR_TABLE::SYS_FMT_MADE(), WithWideBlank(end.ToMDhmString())));
  for (const Ref<Button>& arrow : {m_EventBannerSwipeButtonL, m_EventBannerSwipeButtonR}) {
    arrow->GetNode()->SetActive(count > 1);
  }
  LoadEventBanner(m_EventBannerIndex, 0);
  if (count > 1) {
    // The neighbours wrap around: of three events with index 0, picture 1 gets event 2 and picture
    // 2 gets event 1. With two events both sides show the same one.
    LoadEventBanner((m_EventBannerIndex + count - 1) % count, 1);
    LoadEventBanner((m_EventBannerIndex + 1) % count, 2);
  }
  // Wishes that came during the turn are dropped here, so quick taps do not pile up.
  m_EventBannerSwipeLeft = m_EventBannerSwipeRight = m_EventBannerTapLeft = m_EventBannerTapRight = false;
  // Back to the resting position, in which picture 0, just given the new event, is the one in
  // view.
  m_EventBannerAnim->Play("Default", 0);
}

void Mypage::LoadEventBanner(int eventIndex, int imagIndex) {
  const int event_id = m_EventScheduleList[static_cast<std::size_t>(eventIndex)]->event_id;
  const Row<MEventList::One> event = OrEmpty(MasterData::Get()->mEventList).Get(event_id);
  const std::string key = Format("event_{0}", imagIndex);
  // Each picture has one key. What it held before is let go even if there is no event to load in
  // its place.
  m_Reserve.RemoveKey(key);
  if (!event) return;
  LoadAddressableTexture(Root::Get()->m_HomeSvrAssetMgr,
                         m_EventBannerImg[static_cast<std::size_t>(imagIndex)],
                         Address::BannerSc(event->banner_id), key);
}

Step Mypage::SlideEventBanner() {
  // Read once, which holds as long as CheckEventBanner starts a new routine for each new list. It
  // is above 1 here.
  const int count = static_cast<int>(m_EventScheduleList.size());
  float time = 0;
  for (;;) {
    const bool isDue = time >= static_cast<float>(BannerTime);
    if (isDue) time = 0;
    // Fingers and arrows sound different, and a turn that is merely due is silent.
    if (m_EventBannerSwipeLeft || m_EventBannerSwipeRight) {
      PlaySe(Se::COUNT);
    } else if (m_EventBannerTapLeft || m_EventBannerTapRight) {
      PlaySe(Se::TAB);
    }
    // One turn at a time: if a turn is due while a wish to the right waits, left wins, and
    // UpdateEventBanner clears the wish.
    const bool toLeft = isDue || m_EventBannerSwipeLeft || m_EventBannerTapLeft;
    if (toLeft || m_EventBannerSwipeRight || m_EventBannerTapRight) {
      // The text belongs to the event that leaves, so it is blank while the pictures move.
      m_EventEndText->SetText("");
      co_await UIHelper::WaitAnimation(m_EventBannerAnim, toLeft ? "Left" : "Right");
      // Of three events with index 0, left leads to 1 and right to 2. Adding count - 1 steps back
      // without a negative number. The index has to change before UpdateEventBanner reads it.
      m_EventBannerIndex = (m_EventBannerIndex + (toLeft ? 1 : count - 1)) % count;
      UpdateEventBanner();
      // The wait starts anew after a turn by hand too, so the next event stays for the full
      // BannerTime.
      time = 0;
    }
    // Reached in every pass; without it, a pass with nothing to do would never give control back.
    co_await NextFrame();
    // The wait stands still while taps do not count, for instance while a command runs.
    if (m_isButtonActive) time += clock::FrameSeconds();
  }
}

}  // namespace game
