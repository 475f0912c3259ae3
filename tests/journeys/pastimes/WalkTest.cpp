// Walks: talks, gifts, a story in between, and music in the street.
#include "game/assets/Sound.h"
#include "game/player/HaveItem.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "tests/journeys/Controls.h"
#include "tests/journeys/pastimes/WalkVisit.h"

namespace game {
namespace {

// Walks the heroine through the street and reads whatever the meetings bring, until the street can
// be used again. Approach starts a meeting with one figure and Listen taps it to its end; MeetAll
// does both for the figures of the half on show. The arrows at the edges tell the two states
// apart: they are hidden during a meeting, and IsFree builds on that. Before entering, the tests
// set up the player or the config, and afterwards they compare the street with the sample server's
// record.
class WalkJourney : public WalkVisit {
 protected:
  static constexpr char GIFT[] = "SingleGetWalk/window_011/Btn_close",
                        JEWELS[] = "SingleGet_Reward1/window_001/Btn_OK";

  static bool IsFree() { return IsShown(TO_LEFT) || IsShown(TO_RIGHT); }

  // Others may stand in the way of a finger, so this presses the figure's own button.
  static void Approach(pilot::Journey& journey, const WalkSlot& slot) {
    slot.bt->Click();
    // Waiting for the arrows to go matters to Listen, which would otherwise find the street still
    // free and return at once.
    journey.WaitFor("the meeting", [] { return !IsFree(); });
  }

  // Reads until the street is free again.
  static void Listen(pilot::Journey& journey, const std::string& picture) {
    bool isPictured = false;
    for (int taps = 0; !IsFree(); ++taps, journey.Wait(0.5)) {
      // Each round takes at least half a second, so the limit is reached after about 300 seconds.
      if (taps > 600) journey.Fail("the meeting does not end");
      // The windows with rewards are looked for first, because they need their own button and not
      // the tap that turns a balloon.
      if (IsShown(GIFT)) {
        journey.Wait(0.5);
        if (!picture.empty()) journey.Shot("gift");
        journey.Tap(GIFT);
      } else if (IsShown(JEWELS)) {
        journey.Wait(0.5);
        journey.Shot("jewels");
        journey.Tap(JEWELS);
        journey.WaitFor("its end", [] { return !IsShown(JEWELS); });
        EXPECT_EQ(scenes::FindAnywhere("Title/TopLeft")->Get<CanvasGroup>()->Alpha(), 0) << "it goes on";
        EXPECT_TRUE(Sound::Get()->IsPlayingBgm() ||
                    std::ranges::any_of(Walk().CharaLists, &WalkSlot::isInstFlag))
            << "neither the music nor anybody who plays in its place";
        ++m_StoriesPaid;
      } else if (IsShown("SubEvent") && taps % 40 == 0) {
        // Taken every fortieth round, about 20 seconds apart; the rounds between fall through to
        // the tap that reads on.
        journey.Shot("story");
      } else {
        // The exchange stands last, so the flag is set only when a finished balloon is really
        // there, and one picture is taken per call.
        if (!picture.empty() && IsShown("Balloon1/Next") && !std::exchange(isPictured, true)) {
          journey.Shot(picture);
          EXPECT_GT(scenes::FindAnywhere("Balloon1/Text")->Get<Label>()->Text().size(), 3u);
          const Ref<Node> tail = scenes::FindAnywhere("Balloon1/triangle");
          // The tail's place is relative to its parent, so both are added up before it is compared
          // with where the figures stand.
          const float place = tail->Parent()->LocalPosition().x + tail->LocalPosition().x;
          EXPECT_TRUE(std::ranges::any_of(Walk().CharaLists, [place](const WalkSlot& slot) {
            return slot.IsShown() && std::abs(slot.charaSpine->nowPosition_.x - place) < 1;
          })) << "it points at whoever speaks";
        }
        journey.TapAt({667, 60});
      }
    }
  }

  // Twice: the gift comes first. Gives who was there.
  static std::set<int> MeetAll(pilot::Journey& journey) {
    std::set<int> met;
    for (const WalkSlot& slot : Walk().CharaLists) {
      // A slot with an id below 1 has nobody in it.
      if (slot.id < 1) continue;
      for (const bool isFirst : {true, false}) {
        Approach(journey, slot);
        // Only the very first talk is pictured; an empty name makes Listen skip its pictures of
        // talks and gifts.
        Listen(journey, isFirst && met.empty() ? "talk" : "");
        const bool hasStory = WalkCharaList::HasDate(slot.id, UserData::Get()->m_SelectStage);
        // The mark over a figure has to agree after each meeting, also when the story has just
        // been read and there is none left.
        EXPECT_EQ(slot.charaSpine->isEmoconFlag_, hasStory) << slot.id;
        EXPECT_TRUE(scenes::FindAnywhere("WalkSeparateBg1/Bg/Top")->Get<Sprite>()->GetPicture());
      }
      met.insert(slot.id);
    }
    return met;
  }

  // Static because Listen is. It adds up over the whole process and is not set back between tests.
  static inline int m_StoriesPaid = 0;

  void WinEverybodyOver() {
    WithPlayer([](sample::Player& me) {
      for (auto& [id, quest] : me.quests) quest.fans = 1'000'000;
    });
  }
};

TEST_F(WalkJourney, OverBothHalvesWithTalksGiftsAndAStory) {
  pilot::Journey journey("walk", Start("rich"));
  WinEverybodyOver();
  WithPlayer([](sample::Player& me) {
    // The kind of a story is added to its number, so 4000 is kept as 1'000'004'000.
    for (const int story : {4000, 11000}) me.stories[1'000'000'000 + story].read = true;
    me.items[7104].count = 9999;  // no more of it fit into the bag
  });
  GoHome(journey);
  GoToWalk(journey, 1);
  journey.Shot("left");
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::WALK);
  std::set<int> met = MeetAll(journey);
  // The swipe begins on a figure's button and has to move the street, not start a meeting.
  journey.Drag("Chara/Chara1/Button", {-200, 0});
  journey.WaitForPart(TO_LEFT);
  journey.Wait(1);
  journey.Shot("right");
  met.merge(MeetAll(journey));

  const std::set<int> members{1, 2, 4, 5, 6, 8};
  // Others may be met as well, so the members need only be among them.
  EXPECT_TRUE(std::ranges::includes(met, members));
  EXPECT_EQ(m_StoriesPaid, 1);
  EXPECT_TRUE(UserData::Get()->IsOpenStory(StoryType::WALK, 10100)) << "to be read again";
  // Each figure is met twice, and a second gift would make this 12.
  EXPECT_EQ(UserData::Get()->GetHaveItem(7102)->num, 11) << "once";
  for (const int member : members) EXPECT_TRUE(UserData::Get()->ChackWalkItemGet(member)) << member;
  WithPlayer([&](sample::Player& me) {
    EXPECT_EQ(me.walk_gifts, members);
    // The same story as 10100 above, with 6'000'000'000 added for walks.
    EXPECT_TRUE(me.stories[6'000'010'100].read);
  });
  journey.Back();
  WaitForMap(journey);
  EXPECT_FALSE(IsShown("WalkScene"));
}

TEST_F(WalkJourney, ATapMeetsWhoeverStandsInFront) {
  pilot::Journey journey("walk-crowd", Start("rich"));
  GoHome(journey);
  GoToWalk(journey, 1);
  std::deque<WalkSlot>& slots = Walk().CharaLists;
  // Both orders are tried, so that the order of the slots cannot decide it. The figure with the
  // lower y, -120 against -60, stands in front, and the heroine at -140 must not catch the tap
  // although she is nearer still.
  for (const auto& [front, back] : {std::pair(1, 2), std::pair(2, 1)}) {
    slots[front].charaSpine->SetPos(20, -120);
    slots[back].charaSpine->SetPos(0, -60);
    slots[WalkScene::HEROINE].charaSpine->SetPos(20, -140);
    journey.Run();
    journey.Shot("crowd");
    EXPECT_TRUE(ReachablePlace(*slots[front].bt->GetNode())) << front;
  }
}

TEST_F(WalkJourney, FiguresPlayTogetherUntilTheHeroineMovesOn) {
  pilot::Journey journey("walk-ensemble", Start("rich"));
  GoHome(journey);
  // Set before entering, so that the street is built with the ensemble allowed.
  UserData::Get()->config.enable_harmony_make = true;
  GoToWalk(journey, 2);
  WaitForEnsemble(journey);
  EXPECT_FALSE(Sound::Get()->IsPlayingBgm());
  const auto sounding = std::ranges::count_if(Walk().m_HarmonyMake.m_CharaAudioSource, [](const auto& stem) {
    return stem.second->IsPlaying() && stem.second->Volume() > 0;
  });
  // One audible stem for each figure that plays: a stem too many or a silent player breaks the
  // count.
  EXPECT_EQ(sounding, std::ranges::count(Walk().CharaLists, true, &WalkSlot::isInstFlag));
  journey.Wait(0.3);
  journey.Shot("ensemble");

  // She comes in on the very spot from which she goes back.
  for (const auto& [arrow, next] : {std::pair(TO_RIGHT, TO_LEFT), std::pair(TO_LEFT, TO_RIGHT)}) {
    journey.Tap(arrow);
    journey.WaitForPart(next);
    // Checked as soon as the other arrow shows, since the ensemble had replaced the street's music
    // and has to hand it back.
    EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::WALK);
    journey.Wait(1);
  }
}

TEST_F(WalkJourney, ABrokenScriptGivesTheStreetBack) {
  MayLack({"walk-404"});
  pilot::Journey journey("walk-broken", Start("rich"));
  // With all gifts given, none comes between the tap and the script.
  WithPlayer([](sample::Player& me) { me.walk_gifts = {1, 2, 3, 4, 5, 6, 7, 8, 9}; });
  GoHome(journey);
  GoToWalk(journey, 1);
  MasterData::Get()->mStorySeConstData = nullptr;
  const std::pair<std::string, std::string> scripts[] = {
      // none, one without the block, and one whose sounds are missing
      {"walk-404", "walk_1"},
      {"walk-2", "walk_1"},
      {"concert-3", "concert_3"}};
  for (const auto& [file, block] : scripts) {
    // The table shrinks to a single row, so this script is the one there is to choose.
    MasterData::Get()->mStorySubEventData =
        MStorySubEventData::Create(Format("id,file_name,sub_event_name\n6000000001,{0},{1}\n", file, block));
    scenes::FindAnywhere("SpineCanvas")->Need("TouchFukidasi")->SetActive(true);  // left by a talk
    Approach(journey, Walk().CharaLists[1]);
    // Nothing is tapped here, unlike in Listen: the street has to come free by itself within 8
    // seconds.
    journey.WaitFor("the street", IsFree, 8);
    EXPECT_FALSE(IsShown("SpineCanvas/TouchFukidasi")) << "it takes every tap";
    // The log has to name both file and block, for instance "walk-404, walk_1", so that the broken
    // script can be found.
    EXPECT_TRUE(std::ranges::any_of(LastLogLines(5), [&](const std::string& line) {
      return line.find(file + ", " + block) != std::string::npos;
    }));
  }
}

}  // namespace
}  // namespace game
