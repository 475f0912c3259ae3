// Every script of the sample world, from its first command to its last, and again for each further answer.
#include <gmock/gmock.h>

#include "game/assets/Sound.h"
#include "game/frame/SceneBase.h"
#include "game/frame/SubScene.h"
#include "game/master/MasterData.h"
#include "game/story/StorySubEvent.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/script/ConditionData.h"
#include "game/util/Kinds.h"
#include "tests/journeys/StoryReading.h"

namespace game {
namespace {

// Both paces switch on automatic reading; SKIPPED also asks the player to skip as soon as it can.
enum class Pace { AUTO, SKIPPED };

// Runs stories by themselves, without the server.
class ScriptStage : public Component {
 public:
  // Read takes m_Host turning false as the end of the story, so the host is removed only after
  // Drive has finished.
  Step Play(int kind, int story) {
    m_Host = SubScene::Create<StorySubEvent>();
    const bool isConcert = kind == StoryType::CONCERT;
    // A concert's music is started here and isStopBgm is false for it, so the story runs over that
    // music; for the other kinds isStopBgm is true.
    if (isConcert) Sound::Get()->PlayBgm("CON001", false);
    m_Host->SetStory(kind, story, "", "", {.isStopBgm = !isConcert, .isConnect = false});
    m_Host->conditionData_->isFirstFlag_ = true;
    co_await m_Host->Drive();
    SubScene::RemoveSubScene(m_Host);
  }
  Ref<StorySubEvent> m_Host;
};
ENGINE_COMPONENT(ScriptStage);

class StageVisit : public StoryReading {
 protected:
  Ref<ScriptStage> GoToStage(pilot::Journey& journey) {
    GoHome(journey);
    SceneBase::m_CurrentScene->StopRoutines();  // the back key is the story's alone
    return Node::Create("Scripts")->Add<ScriptStage>();
  }
};

class StoryScriptsTest : public StageVisit, public testing::WithParamInterface<Pace> {
 protected:
  // Read counts this in steps of 0.5, so a story gets about 1800 waits before the journey fails.
  static constexpr double PATIENCE = 900;  // seconds of a story

  // How many answers the story's question has, 1 without a question.
  static int Read(pilot::Journey& journey, ScriptStage& stage, const MStorySubEventData::One& story,
                  int answer) {
    // Play must have set m_Host by the time this returns, or the loop below would end at once and
    // report a single answer.
    stage.StartRoutine(stage.Play(story.subEventType_, story.subEventID_));
    int answers = 1;
    for (double time = 0; stage.m_Host; time += 0.5) {
      // Repeated at each step, because the player may not exist yet or may not be ready to skip at
      // the first one.
      SetPace(*stage.m_Host);
      journey.Wait(0.5);
      if (time > PATIENCE) journey.Fail(story.subEventName_ + " does not end");
      while (IsShown(CHOICE + std::to_string(answers + 1))) ++answers;
      // Answers count from 0 and the parts on the screen from 1, so answer 0 taps choice 1. The
      // choices are counted before this tap, which may close them.
      if (const std::string part = Question(answer + 1); !part.empty()) journey.Tap(part);
    }
    return answers;
  }

  static void SetPace(StorySubEvent& host) {
    host.conditionData_->isAutoFlag_ = true;
    // This is null until the host has made its player.
    SubEvent* player = host.subEvent_;
    if (GetParam() == Pace::SKIPPED && player && player->CheckOperationable() && !player->CheckSkip() &&
        !IsShown("SelectWindow"))
      player->StartSkip();
  }
};

TEST_P(StoryScriptsTest, EachEndsWhateverTheAnswer) {
  pilot::Journey journey(GetParam() == Pace::AUTO ? "story-scripts-auto" : "story-scripts-skipped",
                         Start("done"));
  const Ref<ScriptStage> stage = GoToStage(journey);
  std::vector<std::string> errors;
  // The listener holds a reference to the local errors, so it has to be taken off before the test
  // returns.
  ListenToLog([&errors](LogLevel level, std::string_view line) {
    if (level == LogLevel::ERROR) errors.emplace_back(line);
  });
  for (const auto& [key, story] : MasterData::Get()->mStorySubEventData->GetAll()) {
    // The first reading also counts the choices: 3 lead to two more readings, with answers 1 and
    // 2, while a story without a question gives 1 and is read once.
    const int answers = Read(journey, *stage, *story, 0);
    for (int answer = 1; answer < answers; ++answer) Read(journey, *stage, *story, answer);
  }
  ListenToLog(nullptr);
  EXPECT_THAT(errors, testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Story, StoryScriptsTest, testing::Values(Pace::AUTO, Pace::SKIPPED));

// It closes what is open, and never takes the reader out of a question.
TEST_F(StageVisit, TheBackKeyServesTheStory) {
  pilot::Journey journey("story-back", Start("done"));
  const Ref<ScriptStage> stage = GoToStage(journey);
  stage->StartRoutine(stage->Play(StoryType::MAIN, 8000));
  // Both lambdas follow subEvent_ without a check, so they may be called only after the wait for
  // the first line.
  const auto isSkipping = [&] { return stage->m_Host->subEvent_->IsSkipDialog(); };
  const auto isReadingBack = [&] { return stage->m_Host->subEvent_->IsBackLog(); };
  journey.WaitFor("the first line", [&] {
    SubEvent* player = stage->m_Host->subEvent_;
    return player && player->activeTagName_ == "メッセージ";
  });
  journey.Wait(1);
  journey.Back();
  EXPECT_TRUE(isSkipping());
  journey.Wait(1);
  journey.Shot("skip");
  journey.Back();
  journey.Wait(1);
  EXPECT_FALSE(isSkipping());

  // Hurries the story on to its question, which has to appear within the 120 of the next wait.
  stage->m_Host->conditionData_->isHighSpeedAutoFlag_ = true;
  journey.WaitForPart(CHOICE + std::string("2/button"), 120);
  journey.Wait(1);
  // At a question the back key opens the log of what was said instead of the skip dialog; a second
  // press closes it and the choice must still stand.
  journey.Back();
  EXPECT_TRUE(isReadingBack());
  EXPECT_FALSE(isSkipping());
  journey.Wait(1);
  journey.Shot("read-back");
  journey.Back();
  journey.Wait(1);
  EXPECT_FALSE(isReadingBack());
  EXPECT_TRUE(IsShown(CHOICE + std::string("2/button")));
  journey.Shot("choice");
}

}  // namespace
}  // namespace game
