/*
 * Runs what the home screen opens: notices on arrival, its windows and the way into an event. A
 * window whose result matters is driven to its end and asked for that result before it is
 * released. Where m_CommonStatus is then above zero the player is going elsewhere, and the steps
 * that would bring home back are cut short. Server data passes through the connection's shared
 * reply, so it is read right after the call that brought it.
 */
#include <set>

#include "game/assets/Sound.h"
#include "game/event/bingo/BingoEventTop.h"
#include "game/event/data/MEventList.h"
#include "game/event/ranking/RankingEventTop.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/FriendBonusWindow.h"
#include "game/friend/MyProfileWindow.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/home/BigBannerDialog.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/home/Mypage.h"
#include "game/home/NoticeWebViewDialog.h"
#include "game/home/NoticeWindow.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/MissionWindow.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/Gift.h"
#include "game/quest/data/MMainQuest.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/Offers.h"
#include "game/shop/RecommendDialog.h"
#include "game/shop/ShopSubscDialog.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

void Choose() {
  PlaySe(Se::CATEGORY_OK);
}

}  // namespace

// --- Notices on arrival ---

Step Mypage::FriendBonusStep() {
  if (!m_FriendReward || m_FriendReward->first != 1 || m_FriendReward->rnk < 1) co_return;
  Ref<FriendBonusWindow> window = CreateSubScene<FriendBonusWindow>();
  window->PlayedCount = m_FriendReward->supcnt;
  window->BonusRank = m_FriendReward->rnk;
  window->FriendPoint = m_FriendReward->frpt;
  window->Gifts = m_FriendReward->gifts;
  co_await DriveSubScene(window);
}

// Stories that an event keeps until it is over.
Step Mypage::CheckEventEndStory() {
  using Story = MStorySubEventData::One;
  const MasterData& tables = *MasterData::Get();
  const UserData& user = *UserData::Get();
  if (!tables.mEventSchedule || !tables.mEventList) co_return;
  const Date now = Util::JapaneseDate();
  std::vector<Row<Story>> released;
  for (const auto& [key, story] : tables.mStorySubEventData->GetAll()) {
    if (story->event_id < 1 || !story->release_event_end) continue;
    if (user.IsReadStory(story->subEventType_, story->subEventID_)) continue;
    // The parent is checked before any story plays, so a story whose parent is read during this
    // very run waits for a later call. A parent id of zero or less means that none is needed.
    if (story->parentEventID_ > 0 && !user.IsReadStory(story->parentEventType_, story->parentEventID_))
      continue;
    const std::vector<Row<MEventSchedule::One>> runs = tables.mEventSchedule->GetList(story->event_id);
    // Only the first run listed for the event counts, and one ending at this very moment is over.
    // An event without runs releases nothing.
    if (!runs.empty() && runs.front()->event_end <= now) released.push_back(story);
  }
  if (released.empty()) co_return;
  std::ranges::stable_sort(
      released, {}, [](const Row<Story>& story) { return std::pair(story->event_id, story->chapterID_); });

  for (const Row<Story>& story : released) {
    const Row<MEventList::One> event = tables.mEventList->Get(story->event_id);
    if (!event || !co_await IsEventStoryRead(event, story)) continue;
    co_await DueStoryStep(story->SubEventTypeAndID());
  }
  playMypageBgm();
}

// Whether the opening of the event was really read there, or counts as read for another reason.
StepOf<bool> Mypage::IsEventStoryRead(Row<MEventListOne> event, Row<MStorySubEventDataOne> story) {
  const std::int64_t parent = story->parentEventType_ * MStorySubEventData::DIGITS + story->parentEventID_;
  bool isOpening = event->start_story == parent;
  if (const auto stages = MasterData::Get()->mMainQuest; stages && !isOpening) {
    isOpening = std::ranges::any_of(event->GetEventQuestStages(*stages), [parent](const auto& stage) {
      return stage->start_event_story == parent;
    });
  }
  // The server is asked just about openings, whether the event's own or a stage's; for other
  // parents the local mark checked by the caller is enough.
  if (!isOpening) co_return true;
  Root::Get()->SetConnectingEffect(true);
  co_await Checked(DBConnect::Get()->GetIsReadEventStory(story->event_id, story->parentEventID_));
  Root::Get()->SetConnectingEffect(false);
  co_return DBConnect::Get()->m_ResponseJson.getInt("read") == 1;
}

Step Mypage::EventRewardDialogStep() {
  std::set<int> told;
  for (const records::RankingEventReward& reward : m_EventRewardList) {
    const Row<MEventSchedule::One> run = MasterData::Find(&MasterData::mEventSchedule, reward.openid);
    // Several rewards from one run give one dialog: openids 5, 5 and 8 show two. Ids without a
    // schedule are passed over.
    if (!run || !told.insert(reward.openid).second) continue;
    co_await SimpleDialogStep(
        DialogText(STR_TABLE::SYS_HEADING_CHECK(), Lines{run->name, STR_TABLE::EVENT_REWARED_GET_DIALOG()}));
  }
}

// Each is told once.
Step Mypage::GachaPointDialogStep() {
  const MUtility& texts = MasterData::Texts();
  const Date now = Util::JapaneseDate();
  // Taken out of the user data before the first dialog, so a second call does not tell them again
  // and the loop does not depend on what happens to the list while dialogs are open.
  const auto gifts = std::exchange(UserData::Get()->m_DistributedGachaPointList, {});
  for (const records::DistributedGachaPoint& gift : gifts) {
    const auto goods = MasterData::Get()->mGachaGoods->GetList(gift.id);
    // The start belongs to the period and the end does not. A missing start counts as begun and a
    // missing end as open for good.
    const auto open = std::ranges::find_if(goods, [&](const auto& one) {
      return (!one->start_date || *one->start_date <= now) && (!one->end_date || now < *one->end_date);
    });
    const std::string notice = open == goods.end()
                                   ? ComingGachaNotice(goods, gift.pt)
                                   : Format(texts.distribute_scout_point3(), (*open)->name, gift.pt);
    if (!notice.empty()) co_await SimpleDialogStep(DialogText(texts.common_confirmation(), notice));
  }
}

std::string Mypage::ComingGachaNotice(std::vector<Row<MGachaGoodsOne>> goods, int points) {
  const MUtility& texts = MasterData::Texts();
  const Date now = Util::JapaneseDate();
  // Drops goods without a start date too, so the sort and the texts below can read it from each
  // one left.
  std::erase_if(goods, [&](const auto& one) { return !one->start_date || *one->start_date <= now; });
  if (goods.empty()) return {};
  std::ranges::stable_sort(goods, {},
                           [](const auto& one) { return std::pair(*one->start_date, one->end_date); });

  std::string notice = Format(texts.distribute_scout_point(), goods.front()->name, points);
  std::string last;
  for (const Row<MGachaGoodsOne>& one : goods) {
    const std::string period = Format(texts.period_1(), one->start_date->ToYMDhmString(),
                                      one->end_date ? one->end_date->ToYMDhmString() : "") +
                               "|";
    // Compared as text with the period before it: A, A, B becomes A|B|. This relies on the sort
    // having put equal periods side by side.
    if (period != last) notice += period;
    last = period;
  }
  return notice + texts.distribute_scout_point2();
}

Step Mypage::MonthlyRecommendStep() {
  // Cleared first, so whatever the outcome the offer comes up once for each time LoginCheck sets
  // the flag.
  UserData::Get()->login.is_disp_monthly_recom = false;
  const bool isMember = HasPass();
  const Row<MPayment::One> pack = isMember ? PackForMembers() : nullptr;
  if (pack && !UserData::Get()->isGetDiaShopRead) co_await FetchGemLineUp();
  // Members are offered the pack, if there is one worth offering; others the pass, if it is on
  // sale. The line-up is fetched beforehand for a pack when the shop data has not been read.
  if (isMember ? !pack || !IsWorthOffering(*pack) : !IsPassOnSale()) co_return;
  Ref<RecommendDialog> dialog = CreateSubScene<RecommendDialog>();
  dialog->SetType(isMember ? RecommendDialog::TYPE::LIMITED_ITEM : RecommendDialog::TYPE::MONTHLY_PASS);
  // A bare pointer, null when the pass is offered. The row behind it is held by pack until after
  // the dialog is released.
  dialog->SetShopItem(pack.get());
  co_await dialog->Drive();
  if (dialog->m_Result == SimpleDialogKinds::Result::OK)
    setScene(isMember ? MypageExec::DIA_SHOP : MypageExec::MONTHLY_PASS_SHOP);
  ReleaseSubScene(dialog);
}

Step Mypage::BigBannerStep() {
  if (!BigBannerData.empty()) {
    Ref<BigBannerDialog> dialog = CreateSubScene<BigBannerDialog>();
    dialog->m_BigBannerList = BigBannerData;
    co_await dialog->Drive();
    const int chosen = dialog->m_JumpIndex;
    ReleaseSubScene(dialog);
    if (chosen >= 0) SetNextBannerScene(chosen, true);
  }
  LocalSave::SaveBigBannerSkipInfo();
  UserData::Get()->isEndBigBanner = true;
}

// --- Windows ---

Step Mypage::MissionStep() {
  UserData& user = *UserData::Get();
  // The silent flag is spent by one opening. On a jump from a banner the test stops at its first
  // half, so the flag is left as it is.
  if (!JumpData::BannerMission() && !std::exchange(m_IsMissionSilent, false)) Choose();
  Ref<MissionWindow> window = CreateSubScene<MissionWindow>();
  window->MissionCount = user.missionCount;
  co_await window->Drive();
  m_CommonStatus = JumpData::MissionFooterMenu();
  // This jump has arrived, and the next tab would take it for its own.
  if (JumpData::MissionPoint() == MMission::Transition::HOME) JumpData::ResetMission();
  user.missionCount = window->MissionCount;
  const bool hasPresents = window->m_UpdatePresentBox;
  ReleaseSubScene(window);
  setNewMarkuio();
  UpdateCommon();
  if (m_CommonStatus > 0) {
    Sound::Get()->StopVoice();
  } else if (hasPresents) {
    co_await UpdatePresentBox();
  }
}

Step Mypage::UpdatePresentBox() {
  Root::Get()->SetConnectingEffect(true);
  co_await Checked(DBConnect::Get()->GetGiftList());
  UserData::Get()->LoadGiftListDB(DBConnect::Get()->m_ResponseJson);
  setNewMarkuio();
  Root::Get()->SetConnectingEffect(false);
}

Step Mypage::NewsStep() {
  if (!JumpData::BannerGotouchi()) Choose();
  // Stored before the window opens, so it holds even if the app is closed while the news is
  // showing.
  UserData::Get()->NewsSave_.pushFlag = true;
  LocalSave::SaveNews();
  co_await DriveSubScene<NoticeWindow>();
  setNewMarkuio();
}

Step Mypage::GiftStep() {
  Choose();
  co_await FollowSubScene(CreateSubScene<Gift>());
  UpdateCommon();
  setNewMarkuio();
}

Step Mypage::MyPageSettings() {
  Sound::Get()->StopVoice();
  const Ref<VideoPlayer> player = m_Stills[STILL_CENTER].m_bg_movie_player;
  if (player->IsPlaying()) player->Pause();
  co_await closeHukidashiMessage();
  Ref<MyPageSettingWindow> window = CreateSubScene<MyPageSettingWindow>();
  co_await window->Drive();
  // A status below 1 means back to the home screen. The card is refreshed in both cases, but
  // balloon and music return only for this one.
  const bool isBack = window->m_CommonStatus < 1;
  m_CommonStatus = window->m_CommonStatus;
  setActiveSlot();
  co_await RefreshCardStep();  // behind the harbour, or the card before would come back first
  co_await UIHelper::WaitAnimation(window->GetNode()->Need<Animator>("Camera"), "Out");
  ReleaseSubScene(window);
  if (!isBack) {
    PlayFooterVoice();
    co_return;
  }
  m_Common->SetPushState();
  if (!IsOneShotMovie()) {
    setHukidashiMessage(true);
    co_await openHukidashiMessage();
  }
  playMypageBgm();
}

Step Mypage::MyProfileStep() {
  Ref<MyProfileWindow> window = CreateSubScene<MyProfileWindow>();
  co_await window->Drive();
  UpdateCommon();
  m_CommonStatus = window->m_CommonStatus;
  ReleaseSubScene(window);
  if (m_CommonStatus > 0) {
    PlayFooterVoice();
    co_return;
  }
  m_Common->SetPushState();
  co_await RefreshCardStep();
}

Step Mypage::RefreshCardStep() {
  co_await LoadCharacterMovie();
  co_await UpdateBackgroundImg();
}

Step Mypage::MonthlyPassStep() {
  co_await DriveSubScene<ShopSubscDialog>();
  if (HasPass()) co_await FetchGemLineUp();
  setNewMarkuio();
}

Step Mypage::SurveyStep(int id) {
  DBConnect* connect = DBConnect::Get();
  Root::Get()->SetConnectingEffect(true);
  co_await connect->StartSurvey(id);
  Root::Get()->SetConnectingEffect(false);
  // A failed start just leaves out the page. List and presents are fetched again in either case,
  // so the button follows what the server still offers.
  if (connect->IsCompleted()) {
    Ref<NoticeWebViewDialog> page = CreateSubScene<NoticeWebViewDialog>();
    page->SetURL(DBConnect::GetSurveyURL(id)).SetTitle(STR_TABLE::HOME_WEBVIEW_HEADING_SURVEY());
    co_await DriveSubScene(page);
  }
  co_await CheckSurveyConnect();
  co_await UpdatePresentBox();
}

// --- Events ---

Step Mypage::EventJumpStep() {
  constexpr int EVENT_BANNER = MypageBanner::Jump::EVENT;
  Choose();
  if (Tutorial::SealEvent() && ConstData::ServerVersion < ConstData::Version_1_13_00) {
    JumpData::bannerParamInit();
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR3());
    co_return;
  }
  Row<MEventSchedule::One> run;
  if (!m_EventScheduleList.empty()) {
    // The banner on show is the default. A jump overrules it: a parameter below 1 takes the first
    // run on the list, while 12 looks up schedule 12 in the whole table, which may find none.
    run = m_EventScheduleList[m_EventBannerIndex];
    if (JumpData::BannerCheck(EVENT_BANNER)) {
      const int wanted = Util::ParseInt(JumpData::Get()->banner_jump_param_str);
      run = wanted < 1 ? m_EventScheduleList.front() : MasterData::Find(&MasterData::mEventSchedule, wanted);
    }
  }
  JumpData::bannerParamInit();
  const Row<MEventList::One> event = run ? MasterData::Find(&MasterData::mEventList, run->event_id) : nullptr;
  // The list may be older than the clock, so the run is checked again now. A found event implies a
  // run, as the lookup above is skipped without one.
  if (event && run->IsListed(Util::JapaneseDate())) {
    co_await EventStep(run);
  } else {
    co_await SimpleDialogStep(EventOverText());
  }
  CheckEventBanner();
}

Step Mypage::EventStep(Row<MEventSchedule::One> run) {
  // The caller must have made sure that the event exists, as EventJumpStep does.
  const Row<MEventList::One> event = MasterData::Find(&MasterData::mEventList, run->event_id);
  Ref<SubScene> screen;
  if (EventType::IsRankingType(event->type)) {
    screen = CreateSubScene<RankingEventTop>();
  } else if (EventType::IsBingoType(event->type)) {
    screen = CreateSubScene<BingoEventTop>();
  } else {
    co_return;
  }
  // Throws std::bad_cast if the screen does not also derive from EventSceneBase, which a new kind
  // of event screen must therefore do.
  auto& entrance = dynamic_cast<EventSceneBase&>(*screen);
  TemporaryData::Get()->m_SelectEventSchedule = run->schedule_id;
  Sound::Get()->StopVoice();
  m_Common->HeaderLeftAnimDefaultOUT();
  PlayOut();
  entrance.FromHome();
  m_Common->SetPushState();
  m_Common->SetForceFooterSelect(Common::FooterName::QUEST);
  co_await screen->Drive();

  m_CommonStatus = screen->m_CommonStatus;
  if (m_CommonStatus > 0) {
    // The event screen begins to fade 0.15 seconds before the cover starts to come down, so the
    // two can overlap.
    constexpr float HEAD_START = 0.15f;  // seconds
    StartRoutine(entrance.CanvasGroupFadeOut());
    co_await Seconds(HEAD_START);
    co_await FadeOut();
    ReleaseSubScene(screen);
    m_Common->ResetForceFooterSelect();
    co_return;
  }
  // Home is rebuilt before it is seen: music, card and presents are done ahead of the fade in, and
  // the balloon waits until the event screen is gone. The forced footer is lifted last.
  m_Common->SetForceFooterSelect(Common::FooterName::HOME);
  playMypageBgm();
  UpdateCommon();
  co_await RefreshCardStep();
  co_await UpdatePresentBox();
  co_await FadeIn();
  co_await entrance.CanvasGroupFadeOut();
  ReleaseSubScene(screen);
  m_Common->SetPushState();
  co_await UIFadeIn();
  OpenBalloon();
  m_Common->ResetForceFooterSelect();
}

}  // namespace game
