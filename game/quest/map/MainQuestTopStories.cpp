/*
 * Plays the stories of a map one after another and records them as read, with a cover hiding the
 * map between them. ReadMainScenario sets the order: due stories, trailer, cover down, fade in,
 * the event's opening story, then the guides. CheckStoryStep sends a story either to a plain
 * telling or to ExtraStoryStep, which strings stories and concerts together and reports them in
 * one call. The cover is shared by these steps: one may leave it up for the next, so whoever ends
 * the row has to lower it.
 */
#include "game/assets/MoviePlay.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/concert/Concert.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/player/StoreReview.h"
#include "game/player/StoryGains.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/story/StorySubEvent.h"
#include "game/story/TryStory.h"
#include "game/story/data/MExtraStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Clocks.h"
#include "game/util/DebugFlag.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr int DONE = Tutorial::OneTimeStep::END;

// Keeps only the low part of start_event_story, the reverse of the key that CheckStoryStep builds
// as type * DIGITS + id. If DIGITS were 1000000, 3000012 would give 12.
int EventStoryID(const MMainQuest::One& stage) {
  return static_cast<int>(stage.start_event_story % MStorySubEventData::DIGITS);
}

}  // namespace

// --- What hides the map between two stories ---

void MainQuestTop::RaiseCover() {
  m_CoverCamera->SetDepth(0);  // it does not count itself
  // With the highest other camera at 9 the cover goes to 10. Without the reset above, a second
  // call would find its own 10 and climb to 11.
  m_CoverCamera->SetDepth(Util::LargestCameraDepth() + 1);
}

void MainQuestTop::ShowBlackCover() {
  RaiseCover();
  m_CoverBlackObj->SetActive(true);
}

// Clears both colours whichever was up, so a caller need not know how the map was hidden.
void MainQuestTop::LowerCover() {
  m_CoverCamera->SetDepth(0);
  m_CoverBlackObj->SetActive(false);
  m_CoverWhiteObj->SetActive(false);
}

// --- Stories of the main road ---

Step MainQuestTop::QuestStartStory(int quest_id) {
  UserData* user = UserData::Get();
  const bool isFirst = user->m_TutorialStep == Tutorial::Step::MAP_1_START && quest_id == Tutorial::QUEST_1;
  const bool isSecond = user->m_TutorialStep == Tutorial::Step::MAP_2_START && quest_id == Tutorial::QUEST_2;
  if (!isFirst && !isSecond) co_return;
  const Tutorial::Story& story = isFirst ? Tutorial::Story::MAIN_1_4_1 : Tutorial::Story::MAIN_1_4_2;
  if (!user->IsReadStory(story)) {  // the map may have told it just before
    co_await Seconds(PAUSE);
    co_await StoryStep(story);
  }
  // Runs even when the story was already read; otherwise the player would stay on this tutorial
  // step.
  user->TutorialNext();
}

StepOf<bool> MainQuestTop::CheckStoryStep(int storyType, int storyID, bool coverOut) {
  if (m_CoverBlackObj->Active()) RaiseCover();  // the last story has gone, and its height with it
  const std::int64_t key = storyType * MStorySubEventData::DIGITS + storyID;
  const auto* parts = OrEmpty(MasterData::Get()->mExtraStory).Get(storyID);
  // ExtraStoryStep lowers the cover itself, so coverOut plays no part on this path.
  if (parts && !parts->empty()) co_return co_await TryStory(key, ExtraStoryStep(storyType, storyID, *parts));
  StoryStepParams param;
  param.endFunc = [this] { ShowBlackCover(); };
  param.itemGetFunc = [this] { LowerCover(); };
  const bool isTold = co_await TryStory(key, StoryStepParam(storyType, storyID, param));
  if (coverOut) LowerCover();
  co_return isTold;
}

Step MainQuestTop::ReadMainScenario() {
  constexpr int STORY_WITH_BRANCHES = 805000;
  UserData& user = *UserData::Get();
  // A set tells the stories in rising order of id and drops doubles: 804002 comes before 805001,
  // and an opening story that is also newly opened is told once.
  std::set<int> due;
  if (m_MainQuest->type == QuestType::Main) {
    for (const int story : user.CheckOpendMainStory()) due.insert(story);
  }
  const int opening = m_MainQuest->start_story;
  if (opening >= 1 && !user.IsReadStory(StoryType::MAIN, opening)) due.insert(opening);
  for (const int story : due) {
    // The false leaves the cover up between two stories, so the map does not flash through; it
    // comes down after the trailer.
    if (!co_await CheckStoryStep(StoryType::MAIN, story, false)) break;  // the next would go on from it
  }

  // Both story tests are needed: due alone would also hold after a telling that broke off, and
  // read alone would hold on later visits too.
  if (due.contains(Tutorial::Story::MAIN_2_1.m_StoryID) && user.IsReadStory(Tutorial::Story::MAIN_2_1) &&
      user.m_TutorialStep == Tutorial::Step::MAP_101_FORMATION && !Tutorial::SealNewStoreReview()) {
    bool hasFailed = false;
    co_await Util::RequestStoreReview(Util::StoreReviewType::TUTORIAL_STORY,
                                      [&hasFailed] { hasFailed = true; });
    if (hasFailed) co_await ConnectErrorDialogStep();
  }
  co_await TrailerStep();
  LowerCover();
  co_await Root::Get()->FadeIn();  // the cover would hide the guides
  co_await ReadEventStoryIfUnread();
  if (user.IsReadStory(StoryType::MAIN, STORY_WITH_BRANCHES) && user.m_OneTimeStoryBranchStep != DONE) {
    co_await Seconds(PAUSE);
    co_await HowToPlayStep(Tutorial::HowTo::STORY_BRANCH);
    co_await SetTutorialStep(Tutorial::STORY_BRANCH,
                             UserData::CheckOneTimeTutorialNext(user.m_OneTimeStoryBranchStep));
  }
  co_await HardModeHowToStep();
}

Step MainQuestTop::TrailerStep() {
  constexpr int QUEST_BEFORE_TRAILER = 817;
  UserData& user = *UserData::Get();
  const MUtility& texts = MasterData::Texts();
  if (!user.IsClearMap(QUEST_BEFORE_TRAILER) || user.m_OneTimeTrailerStep == DONE) co_return;
  // The end is exclusive: at trailer_end_time itself the film is no longer shown. The tutorial
  // step stays open then, so a later end in the master data would bring the film back.
  if (texts.trailer_end_time() <= Util::JapaneseDate()) co_return;
  const std::int64_t film = texts.trailer_movie_number();
  co_await MoviePlay::PlaySingleMovie(Address::Label::StoryMovie(film), Address::StoryMovie(film), true, {},
                                      false);
  co_await SetTutorialStep(Tutorial::TRAILER, UserData::CheckOneTimeTutorialNext(user.m_OneTimeTrailerStep));
}

Step MainQuestTop::HardModeHowToStep() {
  // A reference, so that the DONE written at the end lands in the user data and the next call
  // returns at once.
  int& step = UserData::Get()->m_Map2ClearStep;
  if (step == DONE || Tutorial::SealHard()) co_return;
  co_await Seconds(PAUSE);
  co_await HowToPlayStep(Tutorial::HowTo::CONCERT_CLEAR_1);
  co_await SetTutorialStep(Tutorial::CHANNEL_MAP2_CLEAR, DONE);
  step = DONE;
}

// Stories and concerts in a row, which the server takes for one reading.
Step MainQuestTop::ExtraStoryStep(int storyType, int storyID, std::vector<Row<MExtraStoryListOne>> list) {
  constexpr int STORY = 1, CONCERT = 2;
  Root* root = Root::Get();
  // The parts may change the music, so the tune of the map is noted here and started again after
  // the last one.
  const std::string music = Sound::Get()->GetPlayBgm();
  std::vector<DBConnect::SendReceiveChoice> choices;
  std::vector<DBConnect::SendRewardItem> rewards;
  for (const Row<MExtraStoryListOne>& part : list) {
    if (m_CoverBlackObj->Active()) RaiseCover();
    if (part->type == STORY) {
      const Ref<StorySubEvent> host = CreateSubScene<StorySubEvent>();
      host->SetStory(storyType, Util::ParseInt(part->value), "", "");
      co_await host->Drive();
      // Every story part gets the same two vectors, so ReadStory can send the choices and rewards
      // of the whole row at once. They must be taken before the host is released.
      host->RefSendData(choices, rewards);
      // The cover goes up while the scene still exists; the other way round the map would show for
      // a moment.
      ShowBlackCover();
      root->FadeActive(true);
      ReleaseSubScene(host);
    } else if (part->type == CONCERT) {
      const Ref<Concert> concert = CreateSubScene<Concert>();
      concert->SetTargetConcert(Util::ParseInt(part->value), false, false);
      co_await concert->Drive();
      ShowBlackCover();
      ReleaseSubScene(concert);
    }
  }
  Sound::Get()->PlayBgm(music);

  DBConnect* connect = DBConnect::Get();
  const bool isTest = DebugFlag::Value(DebugFlag::Type::STAGE9_TEST);
  // 1 for a first reading, 0 for a repeat. It has to be worked out before the request.
  const int read = UserData::Get()->IsReadStory(storyType, storyID) ? 0 : 1;
  co_await connect->ReadStory(storyType, storyID, read, choices, rewards, {});
  StoryGains gains;
  if (connect->IsCompleted()) {
    gains = StoryGains::Take(connect->m_ResponseJson, storyType, storyID);
    SendAchievement(connect->m_ResponseJson, false);
  } else if (!isTest) {
    co_await ConnectErrorDialogStep(connect);
  }
  if (isTest) gains.AddTestRewards(storyType, storyID);

  LowerCover();
  root->TitleFadeActive(false);
  root->FadeActive(false);
  const OrderedMap<int, int> items = StoryGains::Sum(rewards);
  if (!items.IsEmpty()) co_await StoryRewardDialogStepItem(items);
  if (gains.jewels > 0) co_await StoryRewardDialogStepDia(gains.jewels);
  for (const int avatar : gains.avatars) co_await StoryRewardDialogStepAvatar(avatar);
  if (!gains.cards.empty()) {
    // The cover was lowered for the dialogs above, so it is put up again just for the cards.
    ShowBlackCover();
    co_await CardGetStep(gains.cards);
    LowerCover();
  }
  co_await GetStoryList();
}

// --- The story with which the stage of an event begins ---

Step MainQuestTop::ReadEventStoryIfUnread() {
  // The cheap local tests come first; the server is asked only for a stage with an opening story
  // whose event is open now.
  if (m_MainQuest->start_event_story < 1 || Tutorial::SealDualRevivalEvent()) co_return;
  const auto schedule = MasterData::Find(&MasterData::mEventSchedule, m_MainQuest->event_id);
  if (!schedule || !schedule->IsOpen(Util::JapaneseDate())) co_return;
  bool isRead = false;
  co_await CheckReadEventStory([&isRead] { isRead = true; });
  if (isRead) co_return;
  co_await Seconds(PAUSE);
  const std::int64_t story = m_MainQuest->start_event_story;
  // Marked as read only when TryStory reports success, so a story that broke off is offered again
  // on the next visit.
  if (co_await TryStory(story, StoryStep(story))) co_await UpdateIsReadEventStory();
  // Starts the stage's music only if the story has left silence behind; a tune that is still
  // playing is not restarted.
  if (!Sound::Get()->IsPlayingBgm() && !m_MainQuest->bgm.empty()) Sound::Get()->PlayBgm(m_MainQuest->bgm);
}

// Asks the user data first and the server only if that knows nothing. A yes from the server is
// kept locally, which saves the request next time. For an unread story isReadFunc is simply not
// called.
Step MainQuestTop::CheckReadEventStory(SimpleFunc isReadFunc) {
  UserData& user = *UserData::Get();
  const int event = m_MainQuest->event_id, story = EventStoryID(*m_MainQuest);
  if (!user.IsReadEventStory(event, story)) {
    const JSON2Object reply = co_await Checked(DBConnect::Get()->GetIsReadEventStory(event, story));
    if (reply.getInt("read") != 1) co_return;
    user.AddReadEventStory(event, story);
  }
  isReadFunc();
}

Step MainQuestTop::UpdateIsReadEventStory() {
  const int event = m_MainQuest->event_id, story = EventStoryID(*m_MainQuest);
  // Noted locally before the request, so CheckReadEventStory already answers from memory while the
  // server is being told.
  UserData::Get()->AddReadEventStory(event, story);
  co_await Checked(DBConnect::Get()->UpdateIsReadEventStory(event, story));
  co_await UpdateReadEventStory();
}

}  // namespace game
