// From a stop's ticket to the performance. `DetailRoad` taps its way on from an open ticket, wherever it came
// from; `DetailVisit` opens one over the home screen as a map does.
#pragma once

#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/server/DBConnect.h"
#include "tests/journeys/GameVisit.h"

namespace game {

namespace DetailRoad {

inline std::string Ticket(const std::string& part) {
  return "QuestDetail/UICanvas/Window/" + part;
}
inline std::string Editor(const std::string& part) {
  return "FormationEdit/UICanvas/Window/" + part;
}
inline std::string Seat(int number) {
  return Format("Front/Deck1/LiveDeck/{0}", number);
}

// A tap counts only once the window has come in.
inline void TapWhenIn(pilot::Journey& journey, const std::string& part) {
  journey.WaitForPart(part);
  journey.Wait(0.7);
  journey.Tap(part);
}
inline void GoToEditor(pilot::Journey& journey) {
  TapWhenIn(journey, Ticket("NextButton"));
  journey.WaitForPart(Editor("StartButton"));
  journey.Wait(0.7);
}
// Presses the last button and agrees to the download of the music, until the server has begun the quest.
inline void Depart(pilot::Journey& journey, const std::string& button) {
  int& key = TemporaryData::Get()->m_QuestStartKey = 0;
  TapWhenIn(journey, button);
  for (int tries = 0; tries < 60 && key == 0; ++tries) {
    journey.Wait(0.7);
    if (const char* yes = key == 0 ? ShownQuestion() : nullptr) journey.Tap(yes);
  }
  if (key == 0) journey.Fail("the quest does not begin");
}
inline void StartBattle(pilot::Journey& journey) {
  GoToEditor(journey);
  Depart(journey, Editor("StartButton"));
}
// Without playing: with a ticket for one run, or for as many as can be had.
inline void Skip(pilot::Journey& journey, const std::string& tickets = "PlusButton") {
  TapWhenIn(journey, Ticket("Skip/Ticket/" + tickets));
  GoToEditor(journey);
  journey.Tap(Editor("StartButton"));
  TapWhenIn(journey, "skipticket/Btn_OK");
}
// A concert opens with its editor; the recommended members fill it.
inline void StartConcert(pilot::Journey& journey) {
  TapWhenIn(journey, Editor("Tools/RecommendButton"));
  journey.Wait(0.7);
  journey.Tap(scenes::FindAnywhere("FormationEdit")->Need("DialogCanvas/Recommend")->Active()
                  ? "DialogCanvas/Recommend/Btn_OK"
                  : "DialogCanvas/RecommendEvent/Btn_OK");
  TapWhenIn(journey, Editor("OkButton"));
  journey.Wait(0.5);
  Depart(journey, Ticket("StartButton"));
}

}  // namespace DetailRoad

class DetailVisit : public GameVisit {
 protected:
  struct Outcome {
    QuestDetail::QuestResult result;
    FormationEdit::Result editor;
  };

  void OpenDetail(pilot::Journey& journey, int quest_id) {
    m_Outcome.reset();
    m_Closings = 0;
    Home()->StartRoutine(Host::Detail(Home(), quest_id, this));
    journey.Wait(1.5);
  }
  // As the members' hub does.
  void OpenEditor(pilot::Journey& journey) {
    Home()->StartRoutine(Host::Editor(Home()));
    journey.Wait(1.5);
  }
  Outcome WaitForEnd(pilot::Journey& journey) {
    journey.WaitFor("the end of the detail", [this] { return m_Outcome.has_value(); });
    EXPECT_FALSE(TemporaryData::Get()->m_SelectSupportUser) << "a guest comes for one quest";
    return *m_Outcome;
  }

  std::optional<Outcome> m_Outcome;
  int m_Closings = 0;  // how often the map was told to come back

 private:
  struct Host : SubScene {
    static Step Detail(Ref<SubScene> home, int quest_id, DetailVisit* visit) {
      UserData& user = *UserData::Get();
      user.LoadQuestListDB(co_await Checked(DBConnect::Get()->GetQuestList()));
      user.m_SelectStage = Nodes().Get(quest_id)->stage_id;
      user.m_SelectArea = Nodes().Get(quest_id)->area_id;
      const Ref<QuestDetail> detail = (home.Get()->*&Host::CreateSubScene<QuestDetail>)();
      detail->SetCloseFunc([visit] { ++visit->m_Closings; });
      co_await detail->Drive();
      visit->m_Outcome = {detail->m_QuestResult, detail->m_QuestStartResult};
      (home.Get()->*&Host::ReleaseSubScene)(detail);
      co_await Root::Get()->FadeIn();
    }
    static Step Editor(Ref<SubScene> home) {
      const Ref<FormationEdit> editor = (home.Get()->*&Host::CreateSubScene<FormationEdit>)();
      editor->SetEditMode(FormationEdit::EditMode::CARD_MENU);
      co_await editor->Drive();
      (home.Get()->*&Host::ReleaseSubScene)(editor);
    }
  };
};

}  // namespace game
