// The client plays against the sample world's server, over real HTTP and by its own readers.
#include "engine/device/Device.h"
#include "game/card/data/MCard.h"
#include "game/home/data/MMypageBg.h"
#include "game/master/data/MItem.h"
#include "game/player/CardStatus.h"
#include "game/player/CharaStatus.h"
#include "game/player/GiftItem.h"
#include "game/player/HaveCard.h"
#include "game/player/HaveItem.h"
#include "game/server/ClientKey.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/AccountCalls.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"
#include "sample/check/FolderTables.h"
#include "sample/server/Server.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

constexpr int HOUR = 3600, DAY = 24 * HOUR;

// The client, its tables and the server live in one process and share the virtual clock, so a test
// can move both sides through days at once. What the client knows comes from replies; what the
// server holds is read or changed through WithWorld.
class SampleWorldTest : public PlayerTest {
 protected:
  SampleWorldTest() {
    // Ten o'clock lies after the change of the game's day, which comes between 04:59 and 05:01, so
    // the first bonuses belong to this Monday.
    clock::UseVirtual(CalendarTime("2024/03/11 10:00:00"));  // a Monday
    SetCalendar("2024/03/11 10:00:00");
    Run(MasterData::Get()->LoadAssetCsv(std::make_shared<sample::FolderTables>("sample/tables")));
    m_Server = std::make_unique<sample::Server>();
    // The client counts with the world's own constants, so that a difference between the two sides
    // cannot come from different settings.
    m_Server->WithWorld(
        [](sample::World& world) { MasterData::Get()->mUtility = world.AllTables().constants; });
    ConstData::SetServer(m_Server->Address());
  }

  // Begins with the player of a start, as if this device had made the account.
  void SignInTo(const std::string& start) {
    std::string uuid, key;
    m_Server->WithWorld([&](sample::World& world) {
      // A failed ASSERT_TRUE leaves only this lambda; the login below would still go out, with
      // uuid and key empty.
      ASSERT_TRUE(world.Start(start));
      // The first player of the world is taken to be the one under test. SetLp and the tests that
      // reach into the world rely on the same rule.
      const sample::Player& player = *world.AllPlayers().All().begin()->second;
      uuid = player.uuid;
      key = player.key;
    });
    Call(connect->Login(uuid, key));
    user->SetLoginDB(connect->m_ResponseJson);
  }

  // Runs a call that has to succeed; a failure is reported but does not stop the test. The result
  // refers to connect's own reply, so it must be read before the next call replaces it.
  const JSON2Object& Call(Step call) {
    Run(std::move(call));
    EXPECT_TRUE(connect->IsCompleted()) << connect->m_ResultCode << " " << connect->m_Error << screen.ended;
    return connect->m_ResponseJson;
  }
  void GoHome() { user->LoadHomeInfoDB(Call(connect->GetHomeInfo())); }
  // Server and client both go by this clock, so a week passes without any waiting.
  void Pass(double seconds) {
    clock::AdvanceVirtual(seconds);
    clock::BeginFrame(0);
  }
  // The days of the login bonuses that the player gets now.
  std::map<int, int> Bonuses() {
    const JSON2Object& json = Call(connect->CheckLoginBonus(0));
    std::map<int, int> days;
    for (const JSON2Object& bonus : ReadObjects(json, "loginBonusList"))
      days[bonus.getInt("id")] = bonus.getInt("day");
    // This must come before the next call, because json refers to the reply which that call
    // overwrites.
    user->UpdateLoginBonusDB(json);
    Call(connect->SendCheckFriendIncentive());  // as the home screen does behind the last window
    return days;
  }

  // LP is stored on the server as seconds of recovery together with the moment they were counted.
  // At 180 seconds a point, 590 is 3 points and 50 seconds towards the next. The client learns of
  // the change only with its next GoHome.
  void SetLp(int seconds) {
    m_Server->WithWorld([=](sample::World& world) {
      sample::Player& me = *world.AllPlayers().All().begin()->second;
      me.lp = seconds;
      me.lp_time = clock::UnixSeconds();
    });
  }
  // For calls that the server should turn down: unlike Call, it does not demand completion and
  // hands back the result code.
  int Refused(Step call) {
    Run(std::move(call));
    return connect->m_ResultCode;
  }
  // The key that the start returns has to go back with the finish, so the two calls belong
  // together.
  void Play(int quest) {
    const int key = Call(connect->StartQuest(quest, {}, 0, false, false)).getInt("key");
    user->FinishQuestDB(quest, Call(connect->FinishQuest(quest, key, true, 1, 12, 0, false, 3, nullptr)));
  }
  // To the next time that the calendar clock shows this.
  void PassUntil(const std::string& time) {
    const Date now = Util::JapaneseDate();
    const Date then(now.ToFormattedDayString() + " " + time);
    // A time that is already past today means tomorrow's: from 16:17:10 to 04:59:00 is minus
    // 11:18:10, and a day more makes 12:41:50. If the clock shows exactly this time, a whole day
    // passes.
    Pass(then > now ? then.SubSecond(now) : then.SubSecond(now) + DAY);
  }

  std::unique_ptr<sample::Server> m_Server;
};

TEST_F(SampleWorldTest, TakesANewPlayerIn) {
  device::Facts().version = ConstData::DevVersion;
  Run(connect->GetServiceInfo());
  EXPECT_TRUE(DBConnect::Result_GetServiceInfo(connect->m_ResponseJson).VersionValidate());

  const ClientKey key;
  Call(connect->CreateUser(key.STR_PUB_KEY));
  const std::string uuid = connect->m_ResponseJson.getString("uuid");
  // The login key itself is never sent here: the client gives its public key, the reply brings the
  // server's, and the common key is worked out from the two.
  const std::string secret = key.CreateCommonKey(connect->m_ResponseJson.getString("pub"));
  // The & and the Chinese letters have to survive the way through HTTP and back, which the
  // user_name below proves.
  Call(connect->TutorialSetUserHeroineName("阿海&", "溫", "小路", 12, 24, 1, 10));
  GoHome();
  EXPECT_EQ(user->user_name, "阿海&");
  // Month and day are packed into one number: 12 * 100 + 24.
  EXPECT_EQ(user->birthday, 1224);
  EXPECT_EQ(user->money, 10'000);
  EXPECT_EQ(user->coin(), 1500);
  EXPECT_EQ(user->friendPoint, 2000);
  EXPECT_EQ(user->stamina, 50);
  EXPECT_EQ(user->HaveItemNum(2001), 10);
  EXPECT_EQ(user->haveCard.Get(2)->card_id, 10000);

  // One letter too many in the key is answered like an unknown user. Run is used because Call
  // would count the refusal as a failure.
  Run(connect->Login(uuid, secret + "x"));
  EXPECT_EQ(connect->m_ResultCode, DBConnect::ResultCode::UserIsNotFound);
  Call(connect->Login(uuid, secret));
  user->SetLoginDB(connect->m_ResponseJson);
  // This is the 10 passed last to TutorialSetUserHeroineName, kept by the server and told again at
  // login.
  EXPECT_EQ(user->m_TutorialStep, 10);
  EXPECT_EQ(ConstData::ServerVersion, 12600);
}

TEST_F(SampleWorldTest, LivesThroughAWeekOfGameDays) {
  constexpr int LIMITED = 102, A_DAY = 3;  // a quest, and how often it may be played
  constexpr int BOTTLE = 11033;            // a drink that is good for one week
  constexpr int TERM = 180;                // seconds in which an LP comes back
  // One entry for each of eight days: 301 ends after three, 201 after seven, while 101 starts over
  // at 1 on the eighth.
  const std::map<int, int> WEEK[] = {
      // every day, the first days, the festival's greetings, and from the second week on its card of stamps
      {{101, 1}, {201, 1}, {301, 1}}, {{101, 2}, {201, 2}, {301, 2}}, {{101, 3}, {201, 3}, {301, 3}},
      {{101, 4}, {201, 4}},           {{101, 5}, {201, 5}},           {{101, 6}, {201, 6}},
      {{101, 7}, {201, 7}},           {{101, 1}, {302, 1}},
  };
  constexpr int JEWELS = 10 + 30 + 50 + 50;
  constexpr int MONEY = 500 + 1000 + 3000 + 500 + 500;

  SignInTo("done");
  m_Server->WithWorld([](sample::World& world) {
    sample::Player& me = *world.AllPlayers().All().begin()->second;
    me.presents[++me.last_present] = {ItemType::ITEM, BOTTLE, 2, "", 2'145'906'000};
    me.presents[++me.last_present] = {ItemType::ITEM, 1001, 1, "明天就沒有了", clock::UnixSeconds() + DAY};
    me.quests[101].cleared = true;
  });
  GoHome();
  ASSERT_EQ(user->giftItem.Count(), 2u);
  // Only the drink is taken out. The other present is left lying until its day is over, so the
  // list of gifts must be empty at the end.
  Call(connect->ReceiveGifts({user->giftItem.begin()->first}));

  int jewels = 0, money = 0;
  // Each round is one game day. It starts with the bonuses, uses up the limited quest, compares
  // the LP, and ends just after the next day has begun.
  for (const std::map<int, int>& bonuses : WEEK) {
    GoHome();
    // The gain is measured around Bonuses alone, so that whatever quests add to the purse does not
    // enter the sums.
    const int jewels_before = user->mc, money_before = user->money;
    EXPECT_EQ(Bonuses(), bonuses);
    jewels += user->mc - jewels_before;
    money += user->money - money_before;
    EXPECT_EQ(Bonuses(), (std::map<int, int>{})) << "once a day";

    // The client counts LP by itself; what the server counts must be the same.
    Pass(6 * HOUR);
    for (int run = 0; run < A_DAY; ++run) Play(LIMITED);
    // The fourth start of the day is refused before any key is given out, and QuestPlayCount below
    // still says three.
    EXPECT_EQ(Refused(connect->StartQuest(LIMITED, {}, 0, false, false)),
              DBConnect::ResultCode::NotEqualWithInputParameter);
    SetLp(3 * TERM + 50);
    GoHome();
    EXPECT_EQ(user->stamina, 3);
    // The 50 seconds left over must not be lost: 590 + 1030 = 1620 seconds are exactly 9 points,
    // whereas 3 points and 1030 seconds counted afresh would give only 8. StaminaPastTime finds
    // this on the client, and GoHome then fetches the server's count.
    Pass(5 * TERM + 130);
    user->StaminaPastTime();
    EXPECT_EQ(user->stamina, 9);
    GoHome();
    EXPECT_EQ(user->stamina, 9);
    user->LoadQuestListDB(Call(connect->GetQuestList()));
    EXPECT_EQ(user->QuestPlayCount(LIMITED), A_DAY);

    // One minute before five the old day still holds; the 120 seconds that follow lead to 05:01
    // and the next entry of WEEK.
    PassUntil("04:59:00");
    EXPECT_EQ(Bonuses(), (std::map<int, int>{})) << "the day is not over";
    Pass(120);
  }
  EXPECT_EQ(jewels, JEWELS);
  EXPECT_EQ(money, MONEY);

  Pass(7 * DAY);
  GoHome();
  EXPECT_EQ(user->stamina, user->staminaMax) << "time fills it up, and no more";
  EXPECT_EQ(user->giftItem.Count(), 0u);
  EXPECT_EQ(user->HaveItemNum_NoExpireCheck(BOTTLE), 0) << "new ones would be taken for spoilt, too";
  // The reason given is the expiry, not a lack of drinks, although the client already counts none.
  EXPECT_EQ(Refused(connect->RecoverStaminaWithItem(2, BOTTLE, 1, 0, 0)), DBConnect::ResultCode::ExpiredItem);
  // Time stops at staminaMax, but a drink may go beyond it, here by 20. It comes from the stock of
  // the start, since the present with the same item was never taken.
  Call(connect->RecoverStaminaWithItem(2, 1001, 1, 0, 0));
  user->UpdateRecoverStaminaDB(connect->m_ResponseJson, 0, 0);
  EXPECT_EQ(user->stamina, user->staminaMax + 20);
}

TEST_F(SampleWorldTest, PaysOnceWhenTheAnswerGetsLost) {
  constexpr int DRINK = 1001;
  SignInTo("done");
  SetLp(0);
  GoHome();
  const int held = user->HaveItemNum(DRINK), lp = user->stamina;
  const std::string path = Format("prot={0}", DBConnect::Prot::Quest_RecoverStamina.m_Prot);
  // The first two requests with this path lose their answer, so the client has to ask a third
  // time, which RequestCount confirms.
  m_Server->Fail(sample::Fault::CUT, path, 2);
  user->UpdateRecoverStaminaDB(Call(connect->RecoverStaminaWithItem(2, DRINK, 1, 0, 0)), 0, 0);
  EXPECT_EQ(m_Server->RequestCount(path), 3);
  const int gained = user->stamina - lp;
  EXPECT_GT(gained, 0);
  // Fetches the state from the server, because the client has read only one answer. Had each of
  // the three requests been paid for, three drinks would be gone instead of one.
  GoHome();
  EXPECT_EQ(user->HaveItemNum(DRINK), held - 1);
  EXPECT_EQ(user->stamina, lp + gained);
}

// Trust is told since the last level, in lists and after a gift alike.
TEST_F(SampleWorldTest, CountsTrustLikeTheClient) {
  constexpr int SLOT = 1, GIFTS = 10;
  SignInTo("rich");
  GoHome();
  const std::shared_ptr<HaveCard> card = user->haveCard.Get(SLOT);
  // Any item will do that gives trust and is not tied to one character.
  const auto gift = MasterData::Get()->mItem->First(
      [](const MItem::One& item) { return item.nexus_point > 0 && item.gift_chara_id == 0; });
  ASSERT_TRUE(card && gift);
  int before = 0, after = 0, next = 0;
  const int rest = card->FakeAddTrustExp(gift->nexus_point * GIFTS, before, after, next, 0, 0);
  // The gifts must carry the card over a level, otherwise trust since the last level could not be
  // told apart from a plain sum.
  EXPECT_LT(before, after);

  const JSON2Object& reply = Call(connect->CardUseTrustUpItem(SLOT, gift->item_id, GIFTS));
  EXPECT_EQ(reply.getInt("tlv"), after);
  EXPECT_EQ(reply.getInt("texp"), rest);
  GoHome();
  int sum = 0;
  // The server keeps one running total for each card id; the client has to arrive at the same
  // total from the level and the rest that it was told.
  m_Server->WithWorld(
      [&](sample::World& world) { sum = world.AllPlayers().All().begin()->second->trust[card->card_id]; });
  EXPECT_EQ(user->GetCardStatus(card->card_id)->GetTrustTotalExp(), sum);
}

// The calls that the loading scene and the home screen make, one after the other.
TEST_F(SampleWorldTest, OpensTheHomeScreenFromEveryStart) {
  constexpr int NEW = 12600, OLD = 11000;  // an older world still has features closed
  for (const auto& [start, version] : {std::pair("step-402", NEW),
                                       {"step-1110", NEW},
                                       {"done", NEW},
                                       {"rich", NEW},
                                       {"edge", NEW},
                                       {"rich", OLD}}) {
    SCOPED_TRACE(Format("{0} {1}", start, version));
    // Set before signing in, so that the client knows the version, checked below, when it reads
    // the lists. The switch outlasts the new start that SignInTo makes.
    m_Server->WithWorld([=](sample::World& world) { world.switches.data_version = version; });
    SignInTo(start);
    EXPECT_EQ(ConstData::ServerVersion, version);
    GoHome();
    user->LoadAvatarDB(Call(connect->GetAvatarList()));
    user->LoadGalleryMusicDB(Call(connect->GetMusicList()));
    user->LoadMypageBgDB(Call(connect->GetBgList()));
    user->LoadSkillItemListDB(Call(connect->GetSkillItemList()));
    user->LoadStoryDB(Call(connect->GetStoryList()));
    user->LoadQuestListDB(Call(connect->GetQuestList()));
    EXPECT_TRUE(user->IsHaveAvatar(user->m_ServerPlayerAvatar));
    EXPECT_TRUE(user->IsReadStory(StoryType::MAIN, 2000));
    EXPECT_TRUE(user->IsReadStory(MasterData::Get()->mMypageBg->Get(MMypageBg::DEFAULT)->story_id))
        << "which unlocks everybody's background where the server tells of none";

    Step steps[] = {connect->GetGemGoodsList(),
                    connect->CheckLoginBonus(0),
                    connect->CheckCardLoginBenefit(),
                    connect->GetSurveyList(),
                    connect->SendCheckFriendIncentive(),
                    connect->CheckEventRankingReward(),
                    connect->GetFreePractice(),
                    connect->GetFreePracticeDeckList(),
                    connect->GetGachaGoodsList(0),
                    connect->GetNewsList(),
                    connect->LoginOut()};
    for (Step& step : steps) {
      const JSON2Object& json = Call(std::move(step));
      // Whatever a call is about, its reply must also carry these four amounts.
      for (const char* amount : {"mny", "fgem", "pgem", "frpt"}) EXPECT_TRUE(json.has(amount)) << amount;
    }
  }
}

}  // namespace
}  // namespace game
