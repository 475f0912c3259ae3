// The story tab, from the home screen to a read episode and back.
#include <gmock/gmock.h>

#include "engine/net/Http.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "engine/video/VideoPlayer.h"
#include "game/card/data/MCard.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/CharaStatus.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/LocalSave.h"
#include "game/player/OpendStory.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Stories.h"
#include "tests/journeys/CardReveal.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

class StorySelectTest : public GameVisit {
 protected:
  // Ends in a slash, so a door's name can be added directly; the two lists below have none, and
  // Row puts it in.
  static constexpr char DOORS[] = "StorySelect/UICanvas/safe/StoryTop/StoryTop1/";
  static constexpr char CHAPTERS[] = "MainStory/MainStory_Chapter/ScrollV/ScrollV/Scroll/Content";
  // This is the content node; the ScrollArea sits on its parent, which is why the tests that
  // scroll go through Parent().
  static constexpr char EPISODES[] = "MainStoryEp/MainStory_Episode/ScrollV/ScrollV/Scroll/Content";

  static constexpr char RELEASE[] = "UIO_Dialog/ReqOpenStory/window_011/Btn_Release";

  // Boxes may come up both before the doors are there and shortly after, so they are accepted
  // until the main door shows, and then once a second until none is left.
  static void GoToStories(pilot::Journey& journey) {
    GoHome(journey);
    journey.Tap("BottomMiddle/StoryButton");
    AgreeUntil(journey, std::string(DOORS) + "Btn_Main");
    journey.Wait(1);
    while (Agree(journey)) journey.Wait(1);
  }

  // The row that says this; it is found by its name afterwards.
  static std::string Row(const char* list, const std::string& text) {
    // The list must already be on the screen, since the result of the search is used without a
    // check; callers wait for it first.
    for (const Ref<Node>& row : scenes::FindAnywhere(list)->Children()) {
      for (const Ref<Label>& label : row->GetAllBelow<Label>()) {
        // The whole label has to match, and hidden rows are passed over even if they still carry
        // the text.
        if (label->Text() != text || !row->ActiveInTree()) continue;
        // With the new name the row has a path of its own: "第二章" becomes CHAPTERS + "/第二章", to
        // which a test can add the path of a mark inside the row.
        row->SetName(text);
        return std::string(list) + "/" + text;
      }
    }
    // A missing row raises no error here. The caller gets these words in place of a path, so they
    // tell what was looked for.
    return "no row " + text;
  }

  // Joins the texts of the open dialog without separators, so a test can search for a phrase
  // without knowing which label holds it. The dialog must exist when this is called.
  static std::string Notice() {
    std::string notice;
    for (const Ref<Label>& label : scenes::FindAnywhere("SimpleDialog")->GetAllBelow<Label>())
      notice += label->Text();
    return notice;
  }

  // Starts at the doors and ends with the chapter's episodes on the screen, so callers can go on
  // to Row(EPISODES, ...) at once.
  static void OpenChapter(pilot::Journey& journey, const char* chapter) {
    journey.Tap(std::string(DOORS) + "Btn_Main/door");
    journey.WaitForPart(CHAPTERS);
    journey.Wait(2);
    journey.Tap(Row(CHAPTERS, chapter));
    journey.WaitForPart(EPISODES);
    journey.Wait(2);
  }
  // Of those from the coast line, behind the door to the people's stories or the cards'.
  static void ChooseMember(pilot::Journey& journey, const char* door, int place) {
    journey.Tap(std::string(DOORS) + door);
    journey.WaitForPart("MemberList");
    journey.Wait(2);
    // The place is put into the node's name: place 2 taps Node_MemberTop0_2 in the row that
    // RowWith finds.
    journey.Tap(RowWith("MemberTop/window_011/ScrollV/ScrollV/Scroll/Content", "海線") +
                Format("/Node/Line/Node_MemberTop0_{0}", place));
  }

  // Taps through a story once a second until its page is gone, accepting boxes on the way. After
  // 60 rounds it gives up silently; the caller's wait for what follows the story then shows that
  // it did not end.
  static void Read(pilot::Journey& journey) {
    constexpr char PAGE[] = "SubEvent/Camera/BaseCamera";
    journey.WaitForPart(PAGE, 60);
    for (int taps = 0; IsShown(PAGE) && taps < 60; ++taps) {
      journey.Wait(1);
      // The page is looked for again because it may have closed during the wait, and a tap would
      // then land on whatever came after it.
      if (!Agree(journey) && IsShown(PAGE)) journey.TapAt({667, 300});  // a box without a way to skip
    }
  }
};

TEST_F(StorySelectTest, AnEpisodeIsFoundReadAndPaid) {
  pilot::Journey journey("story-select", Start("done"));
  GoToStories(journey);
  journey.Shot("top");
  EXPECT_TRUE(IsShown(std::string(DOORS) + "Btn_Main/door/icon_001_new"));
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("chapters");
  constexpr char NEW[] = "/Node_MainChapter/window_016/icon_Unread";
  // The same mark is checked again at the end of the test, when the episode has been read and the
  // mark must be gone.
  EXPECT_TRUE(IsShown(Row(CHAPTERS, "第二章") + NEW));
  // This path begins with the name that Row gave the node in the check above, so it works only
  // after that call.
  EXPECT_TRUE(scenes::FindAnywhere("第二章/Node_MainChapter/window_016/icon_000_still")
                  ->Get<RawImage>()
                  ->GetTexture());
  journey.Tap(Row(CHAPTERS, "第二章"));
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  journey.Shot("episodes");
  EXPECT_TRUE(IsShown(Row(EPISODES, "賠我一首") + "/Node_Episode/window_013_a/icon_001_new"));

  constexpr int CARD = 92000;
  // The card is added to the server's table before the episode is opened, so the reward has to
  // reach the game through the server's answer.
  m_World.WithWorld([](sample::World& world) {
    world.AllTables().stories->Get(StoryType::MAIN, 100000)->rewardCardID_ = CARD;
  });
  // Taken before the reading, to compare with the amount after the reward.
  const int jewels = UserData::Get()->mc;
  journey.Tap(Row(EPISODES, "賠我一首"));
  journey.WaitForPart("SubEvent/Camera/BaseCamera", 60);
  constexpr int FIVE_NODES = 1011;
  // Taken away on the server while the story is on the page, so that finishing it can grant the
  // title anew; the toast is checked further down.
  WithPlayer([&](sample::Player& me) { me.titles.owned.erase(FIVE_NODES); });
  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Shot("reward");
  EXPECT_GT(UserData::Get()->mc, jewels);
  EXPECT_TRUE(UserData::Get()->IsReadStory(StoryType::MAIN, 100000));
  // Closing the reward starts the card's reveal, and only after that comes the dialog that names
  // the card. The steps below have to keep this order.
  journey.Back();
  WatchReveal(journey);
  journey.WaitForPart(DIALOG);
  journey.Wait(0.5);
  journey.Shot("card");
  // The name comes from the game's own table, while the card's number was set in the server's.
  EXPECT_THAT(Notice(), testing::HasSubstr(MasterData::Get()->mCard->Get(CARD)->name));
  journey.Tap(DIALOG_OK);
  journey.Wait(1);
  journey.Shot("after");
  EXPECT_NE(TextOf("Toaster/parts_var9_banabase/Text").find("沿線的熟面孔"), std::string::npos);
  // The story is over by now, so music must be heard in the menus again.
  EXPECT_TRUE(Sound::Get()->IsPlayingBgm());
  while (Agree(journey)) journey.Wait(1);
  journey.Back();
  journey.WaitForPart(CHAPTERS);
  journey.Wait(1);
  EXPECT_FALSE(IsShown(Row(CHAPTERS, "第二章") + NEW));
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door");
  journey.Wait(1);
  journey.Shot("top-again");
  journey.Back();
  journey.WaitForPart(HOME);
}

TEST_F(StorySelectTest, NothingWaitsForTheFilmBehindTheLists) {
  constexpr char FILM[] = "BGCanvas/TopBack/Movie";
  pilot::Journey journey("story-film", Start("done"));
  GoHome(journey);
  constexpr int OTHER_ANSWER = 13091;
  // Added on the server after the home screen has loaded. The game can know of it only by asking
  // again on its way to the stories, which the check of IsOpenStory below proves.
  WithPlayer([](sample::Player& me) {
    me.stories.try_emplace(StoryType::MAIN * sample::STORY_KIND + OTHER_ANSWER);
  });
  // The film is kept away while the screens open. The short limits of 3 in the waits that follow
  // would run out if a screen waited for it.
  http::HoldBack("progress_movie", 12);
  journey.Tap("BottomMiddle/StoryButton");
  journey.WaitForPart(std::string(DOORS) + "Btn_Main", 3);
  journey.Wait(1);
  journey.Shot("without");
  EXPECT_TRUE(UserData::Get()->IsOpenStory(StoryType::MAIN, OTHER_ANSWER)) << "opened since the start";
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS, 3);
  journey.Wait(1);
  journey.Shot("chapters");
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door", 3);
  const Ref<VideoPlayer> film = scenes::FindAnywhere(FILM)->Get<VideoPlayer>();
  // No frame has been shown so far, so the doors and the chapters did come up without the film.
  EXPECT_LT(film->FrameNumber(), 1);
  // More than 60 frames show that the film really runs once it arrives, and is not stuck on its
  // first picture.
  journey.WaitFor("the film", [&] { return film->FrameNumber() > 60; });
  journey.Shot("with");
  http::StopHoldingBack();
  // The same way once more, now with the film running behind the lists.
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS, 3);
  journey.Wait(3);
  journey.Shot("chapters-with");
}

TEST_F(StorySelectTest, TheFirstChapterListsItsChoiceAndItsEnd) {
  pilot::Journey journey("story-chapter-one", Start("rich"));
  // One of the two stories behind the choice in 8000 stays closed to those who never made it.
  WithPlayer(
      [](sample::Player& player) { player.stories.erase(StoryType::MAIN * sample::STORY_KIND + 13090); });
  GoToStories(journey);
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("chapters");
  journey.Tap(Row(CHAPTERS, "第一章"));
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  // Titles are gathered at several places of the list, as one look need not find all the rows; the
  // set drops those met twice.
  std::set<std::string> titles;
  const Ref<ScrollArea> list = scenes::FindAnywhere(EPISODES)->Parent()->Get<ScrollArea>();
  // An eighth is exact in a float, so the steps are 0, 0.125 and so on up to exactly 1: nine
  // places, with the end of the list among them.
  for (float place = 0; place <= 1; place += 0.125f) {
    list->SetVerticalPosition(place);
    // Gives the list time to follow the new position before its labels are read.
    journey.Run(2);
    for (const Ref<Label>& label : list->GetNode()->GetAllBelow<Label>()) titles.insert(label->Text());
  }
  EXPECT_THAT(titles, testing::IsSupersetOf(
                          {"有瓦沒有筆", "上一題", "請在今天吃完", "我確定", "還有三個音", "不用修"}));

  // The loop left the list at its end, so it is moved back to where the next two rows can be
  // tapped.
  list->SetVerticalPosition(0.5f);
  journey.Wait(0.5);
  journey.Tap(Row(EPISODES, "請在今天吃完"));
  journey.Wait(1);
  journey.Shot("other-answer");
  // The notice must name the other choice as the reason, since this story was taken from the
  // player above.
  EXPECT_NE(Notice().find("另一個選擇"), std::string::npos) << Notice();
  journey.Back();
  journey.Wait(1);

  journey.Tap(Row(EPISODES, "我確定"));
  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  journey.Shot("next");
  EXPECT_NE(Notice().find("下一話"), std::string::npos) << Notice();
  // Set before the dialog is accepted, so the fault is in place while the next story is read.
  m_World.Fail(sample::Fault::DROP, "prot=20201", 3);  // what nobody has heard of is not read
  journey.Tap(DIALOG_OK);
  Read(journey);
  // With the answers dropped, this reading ends at Safe/Start and not at a reward; the boxes on
  // the way there are accepted.
  AgreeUntil(journey, "Safe/Start");
}

TEST_F(StorySelectTest, AnEpisodeOpensTheNext) {
  // Keys join kind and story in one number. EATEN is 8000 + 5090, story 13090 of the main kind,
  // the one that the test above takes away as well.
  constexpr std::int64_t CAKES = StoryType::MAIN * sample::STORY_KIND + 8000, EATEN = CAKES + 5090;
  pilot::Journey journey("story-next", Start("rich"));
  WithPlayer([&](sample::Player& me) {
    // An empty entry leaves the story open but without choices or rewards, as if never read,
    // whereas the erased one is closed.
    me.stories[CAKES] = {};
    me.stories.erase(EATEN);
  });
  GoToStories(journey);
  OpenChapter(journey, "第一章");
  journey.Shot("unread");
  // Looks the row up anew on each call, so it can be asked both before and after the reading.
  const auto isClosed = [] {
    return IsShown(Row(EPISODES, "請在今天吃完") + "/Node_Episode/window_013_a/icon_001_lock");
  };
  EXPECT_TRUE(isClosed());
  journey.Tap(Row(EPISODES, "上一題"));  // the first that is unread is in sight
  Read(journey);
  // This episode pays twice: the second reward dialog comes after the first is closed, and the
  // names serve for the pictures.
  for (const char* reward : {"cake", "jewels"}) {
    journey.WaitForPart("StoryRewardDialog");
    journey.Wait(1);
    journey.Shot(reward);
    journey.Back();
    journey.Wait(1);
  }
  WithPlayer([&](sample::Player& me) {
    // The server must have kept one choice and one reward from this single reading.
    EXPECT_EQ(me.stories[CAKES].choices.size(), 1u);
    EXPECT_EQ(me.stories[CAKES].rewards.size(), 1u);
  });
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  EXPECT_NE(Notice().find("下一話"), std::string::npos) << Notice();
  // The offer is declined, so the lock has to be gone through the reading just done and not
  // through opening the next episode.
  journey.Back();
  journey.Wait(1);
  journey.Shot("opened");
  EXPECT_FALSE(isClosed());
}

TEST_F(StorySelectTest, ACampaignStoryCallsTheHeroineByHerName) {
  pilot::Journey journey("story-extra", Start("done"));
  // The brackets in the name are the narrow ones; the plate in the story must show them in full
  // width, "［晚］".
  WithPlayer([](sample::Player& player) { player.given_name = "[晚]"; });
  GoToStories(journey);
  journey.Tap(std::string(DOORS) + "Btn_Extra/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("campaigns");
  const std::string campaign = Row(CHAPTERS, "茶園借你一件外套");
  // The node itself is kept, so the mark can be checked after the reading without looking for the
  // row again.
  const Ref<Node> unread = scenes::FindAnywhere(campaign + "/Node_MainChapter/window_016/icon_Unread");
  EXPECT_TRUE(unread->Active());
  journey.Tap(campaign);
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  journey.Tap(Row(EPISODES, "會演奏的爐子"));
  AgreeUntil(journey, "SubEvent/Camera/BaseCamera");
  journey.WaitForPart("EffectSpine/LocationName");
  journey.Wait(1);
  journey.Shot("place");
  journey.WaitFor("her plate", [] {
    // The label has to equal the converted name exactly; a plate with the narrow brackets would
    // not end the wait.
    return std::ranges::any_of(scenes::FindAnywhere("SubEvent/FrontCanvas")->GetAllBelow<Label>(),
                               [](const Ref<Label>& label) { return label->Text() == "［晚］"; });
  });

  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(CHAPTERS);
  journey.Wait(1);
  EXPECT_FALSE(unread->Active());
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main");
  EXPECT_FALSE(IsShown("StorySelect/BGCanvas/BackImage")) << "it belongs to the lists";
}

// What is not open tells what opens it, and leads there.
TEST_F(StorySelectTest, ClosedEpisodesLeadToTheirQuest) {
  pilot::Journey journey("story-closed", Start("done"));
  GoToStories(journey);
  OpenChapter(journey, "序章");
  // The shop opens over the episodes, and the back key must return to them, as the next row is
  // tapped in the same list.
  journey.Tap("AddDiaButton");
  journey.WaitForPart("ShopDiaBuyDialog");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);

  // Read once more: it pays nothing, and the next one is offered.
  const int jewels = UserData::Get()->mc;
  journey.Tap(Row(EPISODES, "這不是剪票鉗"));
  Read(journey);
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  journey.Shot("next");
  // No reward dialog was waited for, and the amount must be what it was before the second reading.
  EXPECT_EQ(UserData::Get()->mc, jewels);
  journey.Tap(DIALOG_OK);
  Read(journey);
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(CHAPTERS);
  journey.Wait(1);

  journey.Tap(Row(CHAPTERS, "第二章"));
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  // A closed episode opens a request with a release button in place of the story, and that button
  // leads to the quests.
  journey.Tap(Row(EPISODES, "從尾巴切"));
  journey.WaitForPart(RELEASE);
  journey.Wait(1);
  journey.Shot("closed");
  journey.Tap(RELEASE);
  journey.WaitForPart("QuestSelect/UICanvas");
}

TEST_F(StorySelectTest, StoriesThatTakeTrustLeadToThePresents) {
  pilot::Journey journey("story-trust", Start("done"));
  // Done on the server before the stories are entered, so that the lists are built from this
  // state: no trust, and the first story not open.
  WithPlayer([](sample::Player& me) {
    me.trust.clear();
    me.stories.erase(StoryType::CHARA * sample::STORY_KIND + 2001);
  });
  GoToStories(journey);
  ChooseMember(journey, "Btn_Chara/door", 2);
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  while (Agree(journey)) journey.Wait(1);
  journey.Shot("list");
  journey.Tap(Row(EPISODES, "客人不會挑"));  // a mission has opened the second before the first
  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  // Reading the second story has not opened the first; it still asks for trust, and its button
  // leads to the presents.
  journey.Tap(Row(EPISODES, "安靜時價"));
  journey.WaitForPart(RELEASE);
  journey.Wait(1);
  journey.Shot("closed");
  journey.Tap(RELEASE);
  journey.WaitForPart("CharaGiftDialog");
}

TEST_F(StorySelectTest, ACardsStoriesFollowItsRoad) {
  constexpr int CARD = 20000;
  pilot::Journey journey("story-road", Start("rich"));
  GoHome(journey);
  const auto card = UserData::Get()->GetHaveCard_id(CARD);
  // Only the game's copy of the card is changed; the server's player keeps its road.
  card->unLockSkillRoad.clear();  // a mission has opened both
  // With this jump set, the story button goes straight to the episodes of the card in the given
  // slot, past the doors and the member list.
  JumpData::Get()->mission.transition = MMission::Transition::CARD_STORY_CARD;
  JumpData::Get()->mission.slotID = card->slot_;
  journey.Tap("BottomMiddle/StoryButton");
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  journey.Shot("stories");
  journey.Tap(Row(EPISODES, "日常・分期"));
  journey.WaitForPart("UIO_Dialog/ReqOpenStory");
  journey.Wait(1);
  // Here the story is open but waits for the one before it, so the notice asks to read that first.
  EXPECT_NE(Notice().find("需要先閱讀"), std::string::npos) << Notice();
  journey.Back();
  journey.Wait(1);
  // Now story 20002 is not open at all. The same row must give the other answer, a release button
  // that leads to the card's road.
  UserData::Get()->GetOpenStory(StoryType::CARD)->m_Dict[CARD].m_Dict.Remove(CARD + 2);
  journey.Tap(Row(EPISODES, "日常・分期"));
  journey.WaitForPart(RELEASE);
  journey.Wait(1);
  journey.Shot("closed");
  journey.Tap(RELEASE);
  journey.WaitForPart("SkillRoad");
}

TEST_F(StorySelectTest, PeopleAndCardsHaveStoriesOfTheirOwn) {
  constexpr int CARD = 13000;
  pilot::Journey journey("story-people", Start("rich"));
  WithPlayer([](sample::Player& me) {
    // Without this guide the explanation counts as not yet seen and comes up on the first visit.
    me.guides.erase(Tutorial::CHARA_STORY);
    me.trust.clear();  // a mission may open a story before its time
  });
  GoToStories(journey);
  ChooseMember(journey, "Btn_Chara/door", 2);
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  EXPECT_TRUE(Agree(journey)) << "what these stories are is explained";
  journey.Wait(1);
  // Accepting the explanation must also be noted on the server, or it would come back on another
  // visit.
  WithPlayer([](sample::Player& me) { EXPECT_GT(me.guides[Tutorial::CHARA_STORY], 0); });
  journey.Shot("person");

  // Whose chapter is still to come is asked about once. The second story waits for the first.
  constexpr int COOK = 2;
  // Puts the person's chapter far ahead of the player, which brings up the question about spoilers
  // before the story is looked at.
  MasterData::Get()->mChara->Get(COOK)->lock_chapter_id = 99;
  journey.Tap(Row(EPISODES, "客人不會挑"));
  journey.WaitForPart("SpoilerCheck/window_011/Btn_OK");
  journey.Wait(1);
  journey.Shot("spoiler");
  journey.Tap("SpoilerCheck/window_011/Btn_OK");
  journey.WaitForPart("UIO_Dialog/ReqOpenStory");
  journey.Wait(1);
  EXPECT_NE(Notice().find("需要先閱讀"), std::string::npos) << Notice();
  journey.Back();
  journey.Wait(1);
  journey.Tap(Row(EPISODES, "安靜時價"));
  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  EXPECT_NE(Notice().find("下一話"), std::string::npos) << Notice();
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart("MemberList");
  journey.Wait(2);
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door");
  journey.Wait(1);
  journey.Shot("top");
  // Clears the mark in memory only. Loading must bring it back, which shows that the answer to the
  // question was written to the local save.
  UserData::Get()->GetCharaStartus(COOK)->SetOpenChara(false);
  LocalSave::LoadOpenChara();  // as after a restart
  EXPECT_TRUE(UserData::Get()->GetCharaStartus(COOK)->m_OpenChara);

  ChooseMember(journey, "Btn_Chara/door", 1);
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  journey.Shot("walks");
  journey.Tap(Row(EPISODES, "它在睡"));  // told on a walk
  journey.WaitForPart(RELEASE);
  journey.Wait(1);
  // The button is only looked for, not used; the test goes back to the doors for the cards.
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart("MemberList");
  journey.Wait(2);
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door");
  journey.Wait(1);

  ChooseMember(journey, "Btn_Card/door", 2);
  const std::string cards = "CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content";
  journey.WaitForPart(cards);
  journey.Wait(2);
  journey.Tap(cards + "/Row/Node_card_1/card_000_dummy");  // the only one with a story is the last
  // A card without stories gives a notice, and the list of cards must still be there after it is
  // closed.
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  journey.Shot("no-story");
  EXPECT_NE(Notice().find("還沒有故事"), std::string::npos) << Notice();
  journey.Back();
  journey.WaitForPart(cards);
  journey.Wait(2);
  journey.Shot("cards-again");
  journey.Back();
  journey.WaitForPart("MemberList");
  journey.Wait(2);
  journey.Back();
  journey.Wait(0.5);
  EXPECT_EQ(scenes::FindAnywhere("BGCanvas/TopBack/DrawImageBack")->Get<Graphic>()->Alpha(), 1)
      << "the film was there all the time";
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door");
  journey.Wait(2);

  // A mission leads straight to a card's stories, and back to the missions.
  journey.Back();
  journey.WaitForPart(HOME);
  journey.Wait(1);
  // The jump is set again for a card of this player, this time to follow it to the end and back.
  JumpData::Get()->mission.transition = MMission::Transition::CARD_STORY_CARD;
  JumpData::Get()->mission.slotID = UserData::Get()->GetHaveSlotId(CARD);
  journey.Tap("BottomMiddle/StoryButton");
  journey.WaitForPart(EPISODES);
  journey.Wait(2);
  journey.Shot("card");
  // Lowers the level that the game's own table asks for story 13001, so the row can be opened
  // without raising the card.
  MasterData::Get()->mCardStory->Get(CARD + 1)->lv = 1;  // the server knows what that opened
  journey.Tap(Row(EPISODES, "日常・怕黑的燈塔"));
  Read(journey);
  journey.WaitForPart("StoryRewardDialog");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1);
  // Having come by a mission, the back key leads to the mission window and not to the doors.
  journey.Back();
  journey.WaitForPart("MissionWindow");
}

// A chapter that a campaign opens before the player gets there stands closed above the others.
TEST_F(StorySelectTest, CampaignsShowChaptersAhead) {
  // Numbers and titles differ by one: chapter 3 is the row "第二章", and CHAPTER - 1 is "第一章", as the
  // notice checked below shows.
  constexpr int CHAPTER = 3, BEFORE = 13000;
  pilot::Journey journey("story-campaign", Start("done"));
  GoToStories(journey);
  UserData* user = UserData::Get();
  OpendStory& stories = *user->GetOpenStory(StoryType::MAIN);
  // The chapter is removed and the story before it marked unread in the game's own data, so that
  // only the campaign can bring the chapter into the list.
  stories.m_Dict.Remove(CHAPTER);
  stories.m_Dict.Find(CHAPTER - 1)->m_Dict.Set(BEFORE, false);
  // The campaign opens chapter 3 and ends 86400 seconds, one day, after the journey's start, so it
  // is still running during the test.
  user->generalCampaignLists = {{.type = static_cast<int>(records::GENERALCAMPAIGN_TYPE::STORYOPEN),
                                 .enddt = static_cast<int>(pilot::Journey::START) + 86400,
                                 .param1 = static_cast<int>(records::CAMPAIGN_STORY_TYPE::MAIN1),
                                 .param2 = CHAPTER}};
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("chapters");
  journey.Tap(Row(CHAPTERS, "第二章"));
  journey.Wait(2);
  journey.Shot("notice");
  // The tap must give a notice only; the episodes stay closed while story 13000 is unread.
  EXPECT_FALSE(IsShown(EPISODES));
  // The end itself no longer counts, so the notice tells the last second before it, in Japanese
  // time: an end at 15:00:00 becomes 14:59:59.
  const Date last(std::int64_t{user->generalCampaignLists[0].enddt} + ConstData::JAPANESE_TIMEZONE - 1);
  for (const std::string& part : {std::string("第二章"), std::string("第一章第18話"), last.ToYMDhmString()})
    EXPECT_NE(Notice().find(part), std::string::npos) << Notice();
  journey.Back();
  journey.Wait(1);
  journey.Back();
  journey.WaitForPart(std::string(DOORS) + "Btn_Main/door/Button/parts_marker_campaign");
  journey.Wait(1);
  journey.Shot("top");

  // Who has read all before it may go on.
  stories.m_Dict.Find(CHAPTER - 1)->m_Dict.Set(BEFORE, true);
  // The list is entered anew, so that it is built with the story before it now read.
  journey.Tap(std::string(DOORS) + "Btn_Main/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("early");
  journey.Tap(Row(CHAPTERS, "第二章"));
  journey.WaitForPart(EPISODES);
}

TEST_F(StorySelectTest, AGroupWithoutACampaignOfItsNumberHasAPicture) {
  constexpr int GROUP = 777;
  pilot::Journey journey("story-campaign-group", Start("rich"));
  GoToStories(journey);
  const MasterData& tables = *MasterData::Get();
  // The campaigns and their stories get the same new group number, so they still belong together,
  // while no campaign has that number as its own. This has to happen before the door is opened.
  for (const auto& campaign : tables.mCampaign->GetCampaignTime(-1)) {
    const_cast<MCampaignOne&>(*campaign).group_id = GROUP;
    for (const auto& story : tables.mStorySubEventData->GetCanpaignGroupList(campaign->id))
      const_cast<MStorySubEventDataOne&>(*story).campaign_group_id = GROUP;
  }
  journey.Tap(std::string(DOORS) + "Btn_Extra/door");
  journey.WaitForPart(CHAPTERS);
  journey.Wait(2);
  journey.Shot("groups");
  const auto pictures = scenes::FindAnywhere(CHAPTERS)->GetAllBelow<RawImage>(false);
  const auto still = std::ranges::find(pictures, "icon_000_still",
                                       [](const Ref<RawImage>& image) { return image->GetNode()->Name(); });
  // Stops the test here if no such picture exists, since the iterator is followed in the next
  // line.
  ASSERT_NE(still, pictures.end());
  ASSERT_TRUE((*still)->GetTexture());
  // Having some texture is not enough; it must be wider than 16.
  EXPECT_GT((*still)->GetTexture()->Width(), 16);
}

TEST_F(StorySelectTest, KeysOpenTheStoriesOfPastEvents) {
  constexpr int KEY = 10001, PRICE = 3, LAST_DUET = 104;
  pilot::Journey journey("story-key", Start("rich"));
  // The server's player gets exactly the price in keys, so one release must use them up.
  WithPlayer([&](sample::Player& me) {
    me.stories[4'000'000'501].read = true;
    me.items[KEY].count = PRICE;
  });
  GoToStories(journey);
  journey.Tap(std::string(DOORS) + "Btn_Event/door");
  // Opens an event from the list of events and returns the path of one of its stories. It leaves
  // the episodes on the screen, so a caller has to go back before using it again.
  const auto find = [&](const char* event, const char* story) {
    journey.WaitForPart(CHAPTERS)->Parent()->Get<ScrollArea>()->SetVerticalPosition(0);
    journey.Wait(2);
    journey.Shot("events");
    journey.Tap(Row(CHAPTERS, event));
    journey.WaitForPart(EPISODES);
    journey.Wait(2);
    return Row(EPISODES, story);
  };
  EXPECT_TRUE(IsShown(find("千瓦祭再開", "梅花"))) << "told in the season before";
  EXPECT_FALSE(IsShown(CHAPTERS)) << "they would still take taps at the screen's edge";
  journey.Back();
  journey.Wait(2);
  const auto run = MasterData::Get()->mEventSchedule->Get(LAST_DUET);
  const Date &from = run->notice_start, &to = run->reward_end;
  const std::string days =
      Format("{0}/{1}/{2}～{3}/{4}", from.Year(), from.Month(), from.Day(), to.Month(), to.Day());
  // Row returns a path only if a label reads exactly these days, so comparing the path tells
  // whether the row is there.
  EXPECT_EQ(Row(CHAPTERS, days), std::string(CHAPTERS) + "/" + days) << "the next one lies ahead";
  // Called for the way into the event; the path is not needed, as the rows are looked up again
  // below.
  find("雙人座", "顫音");
  const auto list = scenes::FindAnywhere(EPISODES)->Parent()->Get<ScrollArea>();
  // Two refusals: with 3 keys "弱音器" still waits for "顫音", which the notice names; with 2 keys "顫音"
  // itself is refused because one key is lacking.
  for (const auto& [keys, place, story, why] :
       {std::tuple(PRICE, 0.35f, "弱音器", "顫音"), {PRICE - 1, 1.0f, "顫音", "不太夠"}}) {
    // Changes the count in the game only; the server still has 3, so the refusal for lack of keys
    // has to come from the game's own count.
    UserData::Get()->SetItem(KEY, keys);
    list->SetVerticalPosition(place);
    journey.Wait(0.5);
    journey.Tap(Row(EPISODES, story));
    journey.WaitForPart(RELEASE);
    journey.Wait(1);
    journey.Tap(RELEASE);
    journey.WaitForPart(DIALOG);
    journey.Wait(1);
    journey.Shot("refused");
    EXPECT_NE(Notice().find(why), std::string::npos) << Notice();
    journey.Back();
    journey.Wait(1);
  }
  // Puts the full price back after the round with one key too few.
  UserData::Get()->SetItem(KEY, PRICE);
  // The first round backs out of the confirmation and must cost nothing; the second leaves the
  // dialog open for the tap after the loop.
  for (const bool isSure : {false, true}) {
    journey.Tap(Row(EPISODES, "顫音"));
    journey.WaitForPart(RELEASE);
    journey.Wait(1);
    journey.Shot("price");
    journey.Tap(RELEASE);
    journey.WaitForPart("ConfirmStoryReleaseDialog/window_011/Btn_OK");
    journey.Wait(1);
    if (isSure) break;
    journey.Shot("sure");
    journey.Back();
    journey.Wait(1);
    EXPECT_EQ(UserData::Get()->HaveItemNum(KEY), PRICE);
  }
  m_World.Fail(sample::Fault::EMPTY, "prot=20205");  // it need not tell how many keys are left
  journey.Tap("ConfirmStoryReleaseDialog/window_011/Btn_OK");
  journey.WaitForPart(DIALOG);
  journey.Wait(1);
  journey.Shot("open");
  // The answer brought no count, so the game has to take off the price itself: 3 - 3 leaves 0.
  EXPECT_EQ(UserData::Get()->HaveItemNum(KEY), 0);
  EXPECT_TRUE(UserData::Get()->IsOpenStory(StoryType::EVENT, 401));
  // Accepting the notice leads straight into the story that was just opened.
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("SubEvent/Camera/BaseCamera", 60);
}

}  // namespace
}  // namespace game
