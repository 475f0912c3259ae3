// Who is drawn for a walk, and what the words of its scripts mean.
#include "game/player/CardStatus.h"
#include "game/player/CharaStatus.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/data/MWalkCondition.h"
#include "game/walk/data/MWalkInit.h"
#include "game/walk/data/MWalkMaxChara.h"
#include "game/walk/script/TrggerDrive.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

// Gives each test small tables of its own, written as text and put into MasterData, and a script
// runner on an empty scene. The drawing tests call Stage first, since WalkCharaList reads those
// tables; the script test goes through Read and Assign.
class WalkRulesTest : public PlayerTest {
 protected:
  // Makes figures that all walk on map 1. Regulars have a spine_id equal to their id, extras one
  // above 2000: Stage(4, 1, 2, 3) gives spine_ids 1 to 4 and 2005, halves of 2 and at most 3
  // regulars in a half.
  static void Stage(int regulars, int extras, int size, int mostRegulars) {
    std::string rows = "id,spine_id,map_1\n";
    for (int i = 1; i <= regulars + extras; ++i)
      rows += Format("{0},{1},1\n", i, i <= regulars ? i : 2000 + i);
    MasterData* tables = MasterData::Get();
    tables->mWalkCharaSet = MWalkCharaSet::Create(rows);
    tables->mWalkMaxChara =
        MWalkMaxChara::Create(Format("id,chapter,min,max1,max2\n1,1,{0},{0},{1}\n", size, mostRegulars));
    tables->mWalkInit = MWalkInit::Create("id,chapter,location\n1,0,0\n2,1,1\n3,1,1\n4,1,2\n");
  }
  SubEvent::MethodData Read(const std::string& word) {
    SubEvent::MethodData value;
    m_Run.CheckTextFilter(m_Story, word, value);
    return value;
  }
  // Reads the word first, because SetReferData needs to know what it refers to, and then exchanges
  // the text before storing it.
  void Assign(const std::string& variable, const std::string& text) {
    SubEvent::MethodData value = Read(variable);
    value.argsStr1_ = text;
    m_Run.SetReferData(value);
  }

  WalkScene m_Scene;
  // Is built on m_Scene and so must stay declared after it.
  WalkScene::TrggerDrive m_Run{m_Scene};
  SubEvent::StoryData m_Story{"file", "block", {"5"}, true, true, false};
};

TEST_F(WalkRulesTest, HalvesShareMembersAndLeaveRoomForExtras) {
  using Counts = std::array<int, 4>;  // members and extras on the left, then on the right
  // Five members with halves of 3 give 2 and 2: the fifth stays out although there is room. Eight
  // members with a limit of 1 give 1 and 1, and four extras without members are split evenly.
  const std::pair<Counts, Counts> cases[] = {
      // members, extras, size of a half, most members in it
      {{5, 0, 3, 3}, {2, 0, 2, 0}}, {{4, 1, 2, 3}, {1, 1, 1, 0}}, {{0, 4, 4, 3}, {0, 2, 0, 1}},
      {{8, 0, 4, 1}, {1, 0, 1, 0}}, {{0, 0, 3, 3}, {0, 0, 0, 0}},
  };
  for (const auto& [stage, expected] : cases) {
    std::apply(Stage, stage);
    WalkCharaList list;
    list.SetCharaList2(1, true, 0, false);
    Counts drawn{};
    std::set<int> seen;
    for (const int half : {0, 1}) {
      for (const auto& one : list.setCharaOnes.at(half)) {
        // The index is twice the half, plus one for an extra, so an extra on the right counts in
        // drawn[3].
        ++drawn[2 * half + (one.chara_id > WalkCharaList::LAST_REGULAR)];
        // The set spans both halves, so a figure that stands in both, or twice in one, fails here.
        EXPECT_TRUE(seen.insert(one.id).second);
      }
    }
    EXPECT_EQ(drawn, expected) << testing::PrintToString(stage);
  }
}

TEST_F(WalkRulesTest, ThoseChosenByHandGetTheSpotsThatThereAre) {
  // The table allows halves of size 0, yet three figures are expected below: the limits for drawn
  // figures do not hold for chosen ones.
  Stage(8, 0, 0, 0);
  WalkCharaList list;
  list.SetCharaListDBG(1, {3, 0, 7, -1, 5}, false, true);
  ASSERT_EQ(list.setCharaOnes[0].size(), 1u);
  // Id 4 is the row at index 3, counted from zero.
  EXPECT_EQ(list.setCharaOnes[0][0].id, 4);
  ASSERT_EQ(list.setCharaOnes[1].size(), 2u);
  EXPECT_EQ(list.setCharaOnes[1][0].draw_index, 3);
  EXPECT_EQ(list.setCharaOnes[1][1].draw_index, -1);
}

TEST_F(WalkRulesTest, WhoIsStillToComeStaysAway) {
  Stage(2, 0, 4, 4);
  // Figure 2 waits for a story that this player has not read, so one of the two figures remains.
  // The halves are added up because it does not matter here where that one stands.
  MasterData::Get()->mWalkCondition =
      MWalkCondition::Create("spine_id,stage_id,type,read_main_story_id,clear_quest_id\n2,1,1,4000,\n");
  WalkCharaList list;
  list.SetCharaList2(1, true, 0, false);
  EXPECT_EQ(list.setCharaOnes[0].size() + list.setCharaOnes[1].size(), 1u);
}

TEST_F(WalkRulesTest, APresentTakesFansAndComesOnce) {
  // The first figure has a present from 30 fans on. The second has no item, so even 100 fans bring
  // nothing.
  MasterData::Get()->mWalkCharaSet = MWalkCharaSet::Create("id,spine_id,fan,item_id\n1,1,30,7102\n2,2,0,0\n");
  WalkCharaList list;
  const auto isGiven = [&](int walk_id, int fans) {
    list.SetStageFanCompleteRate(fans);
    return list.HasItem(walk_id);
  };
  EXPECT_FALSE(isGiven(1, 29) || isGiven(2, 100));
  EXPECT_TRUE(isGiven(1, 30));
  // Once the player's record holds the present, the same number of fans no longer offers it.
  user->AddWalkItemGet(1);
  EXPECT_FALSE(isGiven(1, 30));
}

TEST_F(WalkRulesTest, AStoryOnTheWayTakesTrust) {
  MasterData::Get()->mStorySubEventData = MStorySubEventData::Create("id\n6000010100\n");
  const auto card = std::make_shared<CardStatus>(10, true);
  // Ties card 10 to character 1, so that the trust in the card counts for the character asked
  // about below.
  card->m_MCardOne = MCard::Create("card_id,chara_id\n10,1\n")->Get(10);
  user->cardStatus.Set(10, card);
  user->charaStatus.Set(1, std::make_shared<CharaStatus>(1, true));
  // Nothing but the trust changes between the rounds: at 0 there is no story, and 1 is enough.
  for (const int trust : {0, 1}) {
    card->m_TrustLv = trust;
    EXPECT_EQ(WalkCharaList::HasDate(1, 1), trust > 0);
  }
}

TEST_F(WalkRulesTest, WordsAreCallsParametersFactsOrVariables) {
  // Names the block's first parameter; its value is the "5" that m_Story was given as argument.
  ParseStory(m_Story, R"(<サブイベント 名前="block" 引数1="舞台"></サブイベント>)");
  user->heroine_name = "[路|";
  user->AddWalkItemGet(2);
  Assign("心情", "7");
  Assign("主要キャラ[3].帽子", "草帽");
  // Has no effect on what is read later: whether an item was found comes from the player's record,
  // which holds 2 but not 4.
  Assign("獲得道具[4]", "1");
  Assign("会話人数", "3");
  // Word, text and number; an empty number means that ansInt1Flag_ is not set. 乱数(2.9,2) can only
  // give 2, as the bounds lose their fractions. An unknown call comes back as its own text, and
  // the brackets and bar in the player's name turn into their wide forms.
  const std::tuple<const char*, const char*, std::optional<int>> cases[] = {
      {"舞台", "5", 5},           {"心情", "7", 7},
      {"天氣", "天氣", {}},       {"主要キャラ[3].帽子", "草帽", {}},
      {"獲得道具[2]", "1", 1},    {"獲得道具[4]", "0", 0},
      {"乱数(2.9,2)", "", 2},     {"主人公名()", "［路｜", {}},
      {"沒有(1)", "沒有(1)", {}}, {"進度", "進度", 0},
  };
  for (const auto& [word, text, number] : cases) {
    const SubEvent::MethodData value = Read(word);
    EXPECT_EQ(value.ansStr1_, text) << word;
    EXPECT_EQ(value.ansInt1Flag_ ? std::optional(value.ansInt1_) : std::nullopt, number) << word;
  }
  // This variable is kept in the scene itself, where the assignment above has put the 3.
  EXPECT_EQ(m_Scene.max_chara_num_now, 3);
  // The ruby goes together with its text, and 値 gives way to the variable's 7. A 値 that is not
  // closed stays as written, as does 強調.
  EXPECT_EQ(m_Run.ExchangeMessage(m_Story, "一[ルビ]9[/ルビ][値]心情[/値][強調]二[/強調][値]三"),
            "一7[強調]二[/強調][値]三");
}

}  // namespace
}  // namespace game
