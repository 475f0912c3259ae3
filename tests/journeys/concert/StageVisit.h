// Journeys that open concerts, results and their pop-ups over the home screen, as the quest's screens do.
#pragma once

#include "game/concert/Concert.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/master/MasterData.h"
#include "game/player/ConcertDeck.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/server/DBConnect.h"
#include "tests/journeys/GameVisit.h"

namespace game {

// Drive and Await both report through m_HasEnded, so a test can follow one of them at a time:
// starting another clears the flag that the earlier wait was looking at. Their routines are
// started on the home scene, not on the screen itself.
class StageVisit : public GameVisit {
 protected:
  static constexpr int HALL = 16, FESTIVAL = 200103;  // nodes with a concert

  template <class Screen>
  Ref<Screen> Create() {
    SceneBase::m_CurrentScene->StopRoutines();  // the home screen would answer the back key too
    return (Home().Get()->*&Host::CreateSubScene<Screen>)();
  }
  void Drive(Ref<SubScene> screen) {
    m_HasEnded = false;
    Home()->StartRoutine(Then(screen->Drive(), &m_HasEnded));
  }
  void WaitForEnd(pilot::Journey& journey, double seconds = pilot::Journey::PATIENCE) {
    journey.WaitFor("the screen to end", [this] { return m_HasEnded; }, seconds);
  }
  void Release(pilot::Journey& journey, SubScene* screen) {
    (Home().Get()->*&Host::ReleaseSubScene)(screen);
    Root::Get()->FadeActive(false);
    journey.Wait(0.5);
  }
  void Await(pilot::Journey& journey, Step step) {
    m_HasEnded = false;
    Home()->StartRoutine(Then(std::move(step), &m_HasEnded));
    WaitForEnd(journey);
  }

  static void Select(int quest_id) {
    UserData::Get()->m_SelectQuest = quest_id;
    // The node is used straight away, so quest_id must be in mMainQuestArea, as HALL and FESTIVAL
    // are.
    const auto node = MasterData::Get()->mMainQuestArea->Get(quest_id);
    UserData::Get()->m_SelectStage = node->stage_id;
    TemporaryData::Get()->m_SelectQuestBgm = node->bgm;
  }
  // Returns while the concert is still running; a test that needs its end calls WaitForEnd. The
  // start request has to finish before the key can be read from its reply, and the fade before the
  // concert is created.
  Ref<Concert> BeginConcert(pilot::Journey& journey, int quest_id) {
    Select(quest_id);
    const auto deck = UserData::Get()->GetConcertDeck();
    Await(journey, DBConnect::Get()->StartConcert(quest_id, {deck}, deck->m_DeckID(), 1, false));
    EXPECT_TRUE(DBConnect::Get()->IsCompleted()) << DBConnect::Get()->m_Error;
    TemporaryData::Get()->m_QuestStartKey = DBConnect::Get()->m_ResponseJson.getInt("key");
    TemporaryData::Get()->m_UseSkipTicket = 1;
    Await(journey, Root::Get()->FadeOut());
    const Ref<Concert> concert = Create<Concert>();
    Drive(concert);
    return concert;
  }

  bool m_HasEnded = false;

 private:
  // Never instantiated. Its using-declarations make the two SubScene methods public, so that
  // pointers to them can be formed here and called on the home scene.
  struct Host : SubScene {
    using SubScene::CreateSubScene, SubScene::ReleaseSubScene;
  };
  // The flag is written after the step has finished, so hasEnded must outlive the routine.
  static Step Then(Step step, bool* hasEnded) {
    co_await std::move(step);
    *hasEnded = true;
  }
};

}  // namespace game
