// Journeys on the battle's stage. They open it over the home screen as the page of a quest does, so that they
// can choose the deck, the guest, the critic and the luck.
#pragma once

#include "game/battle/Battle.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/friend/data/MTempSupportUser.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"
#include "game/server/DBConnect.h"
#include "tests/journeys/GameVisit.h"

namespace game {

// Opens a battle with chosen settings, plays turns by taps and collects the outcome. The usual
// order is Open, WaitForHand or PlayRecommended, then Finish; Open returns before a hand is dealt.
class BattleVisit : public GameVisit {
 protected:
  static constexpr char START[] = "CommandOrder/StartButton", RECOMMEND[] = "UnderFrame/RecommendButton",
                        AUTO[] = "AutoSkip/AutoButton", SPEED[] = "AutoSkip/SkipButton",
                        MENU[] = "UnderFrame/MenuButton";

  struct Setting {
    int quest = 4;
    std::vector<int> cards = {};  // in place of the deck's
    int guest = 2;                // which of the built-in ones
    bool critic = false;
    unsigned luck = 1;
  };
  // How it ended.
  struct Outcome {
    Battle::Result result;
    QuestScore score;
  };

  static std::string Card(int number) { return Format("CommandOrder/SkillCard{0}/All/Card", number); }

  // Fills the seats from the front and empties those beyond the list: {10000, 40000} sets seats 0
  // and 1 and gives the following ones slot 0. The last seat is left as it is. The player should
  // own the cards, as they are looked up among hers.
  static void SetDeck(const std::vector<int>& cards) {
    const UserData& user = *UserData::Get();
    BattleDeck& deck = *user.GetBattleDeck();
    for (int position = 0; position < BattleDeck::SLOT_MAX - 1; ++position)
      deck.m_CardSlot[position].Reset(
          deck.m_DeckID(), position < std::ssize(cards) ? user.GetHaveSlotId(cards[position]) : 0, 0);
  }
  void Open(pilot::Journey& journey, const Setting& setting) {
    // Clears the outcome of an earlier battle, which Finish would otherwise take for the new one.
    m_Outcome.reset();
    if (setting.critic)  // only testers may send for him
      m_World.WithWorld([](sample::World& world) { world.switches.testers = true; });
    const Ref<SubScene> home = Home();
    SceneBase::m_CurrentScene->StopRoutines();  // or the home screen would answer the back key too
    home->StartRoutine(Host::Play(home, setting, this));
    journey.WaitFor("the stage", [this] { return m_Battle && m_Battle->m_Phase == 1; });
  }
  void WaitForHand(pilot::Journey& journey) {
    journey.WaitFor("the hand", [this] { return m_Battle->m_StartTurn; }, 60);
  }
  void PlayRecommended(pilot::Journey& journey) {
    WaitForHand(journey);
    journey.Tap(RECOMMEND);
    journey.Wait(0.2);
    journey.Tap(START);
    // Waits until the turn has closed, so that a following WaitForHand waits for the next hand and
    // does not accept this one.
    journey.WaitFor("the start", [this] { return !m_Battle->m_StartTurn; });
  }
  void WaitForVerdict(pilot::Journey& journey) {
    journey.WaitFor("the verdict", [this] { return m_Battle->m_Result != Battle::Result::CONTINUE; }, 180);
  }
  // Through the pages of the result, and whatever opens on the way.
  Outcome Finish(pilot::Journey& journey) {
    WaitForVerdict(journey);
    // Each round takes at least 0.7 seconds, so the pages have 84 seconds or more to end. A round
    // either answers a dialog or hurries the page and goes on, by the button of the rank-up dialog
    // or else by the back key.
    for (int tries = 0; tries < 120 && !m_Outcome; ++tries) {
      journey.Wait(0.7);
      if (m_Outcome || Agree(journey)) continue;
      journey.TapAt({200, 500});  // hurries a page
      const bool hasRisen = IsShown(RANK_UP);
      m_IsRankUpTold |= hasRisen;
      hasRisen ? journey.Tap(RANK_UP) : journey.Back();
    }
    if (!m_Outcome) journey.Fail("the battle does not end");
    journey.Wait(0.5);
    return *m_Outcome;
  }

  Ref<Battle> m_Battle;
  std::optional<Outcome> m_Outcome;
  bool m_IsRankUpTold = false;

 private:
  static constexpr char RANK_UP[] = "RankUP_Dialog/Btn_OK";

  struct Host : SubScene {
    // The arguments are taken by value because the coroutine goes on after Open has handed them
    // over, when a setting written in the call may be gone.
    static Step Play(Ref<SubScene> home, Setting setting, BattleVisit* visit) {
      UserData& user = *UserData::Get();
      TemporaryData& run = *TemporaryData::Get();
      const Row<MMainQuestArea::One> area = MasterData::Find(&MasterData::mMainQuestArea, setting.quest);
      if (!setting.cards.empty()) SetDeck(setting.cards);
      user.m_SelectStage = area->stage_id;
      user.m_SelectArea = area->area_id;
      user.m_SelectQuest = setting.quest;
      run.m_SelectQuestBgm = area->bgm;
      run.m_SelectSupportUser =
          std::make_shared<SupportUser>(*MasterData::Get()->mTempSupportUser->GetAll().at(setting.guest));

      co_await Root::Get()->FadeOut();
      const JSON2Object reply = co_await Checked(
          DBConnect::Get()->StartQuest(setting.quest, user.m_BattleDecks->m_Deck,
                                       user.GetBattleDeck()->m_DeckID(), setting.critic, false));
      // The reply's key and critic are stored before the battle is created, so they are in place
      // when it starts.
      run.m_QuestStartKey = reply.getInt("key");
      run.m_EncountBossID = reply.getInt("bossid");
      run.m_EncountBossLv = reply.getInt("bosslv");

      // Naming the member through Host, which derives from SubScene, gives access to a protected
      // function and lets it be called on the home scene.
      const Ref<Battle> battle = visit->m_Battle = (home.Get()->*&Host::CreateSubScene<Battle>)();
      // Seeded before Drive, so equal luck gives equal draws from the first one on.
      battle->m_Chance.seed(setting.luck);
      co_await battle->Drive();
      // Result and score are copied before the battle is released. Setting m_Outcome is also what
      // ends the waiting in Finish.
      visit->m_Outcome = {battle->m_Result, battle->m_Score};
      (home.Get()->*&Host::ReleaseSubScene)(battle);
      co_await Root::Get()->FadeIn();
    }
  };
};

}  // namespace game
