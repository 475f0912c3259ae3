/*
 * Checks the sorting and filtering of the player's cards and assist cards, and the files that keep
 * the chosen settings. The fixtures fill the tables and the player's slots; the tests set a sort
 * type or flags on a filter and compare the slots that come back, in order. The file tests write a
 * text, load it through the user and look at both the settings and the file afterwards, since
 * loading may write the file anew.
 */
#include "game/card/data/MActiveSkill.h"
#include "game/card/data/MAssistSkill.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/ProfSortFilter.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/util/GameFiles.h"
#include "tests/game/player/CardTest.h"

namespace game {
namespace {

using Slots = std::vector<int>;
using Sort = CardSortFilter::SortType;
using Filter = CardSortFilter::FilterType;

// Slot 1 holds card 102, slots 2 and 5 card 100, slot 3 card 101 and slot 4 card 103, whose character no
// table knows.
class CardSortTest : public CardTest {
 protected:
  // Character 2 is marked as one of the others, and card 103 refers to character 9 and active
  // skill 8, which are missing from the tables. Each card's level equals its slot, so sorting by
  // level gives the plain order of slots.
  CardSortTest() {
    tables->mChara = MChara::Create("id,sort_id,sort_other\n1,20,0\n2,10,1\n");
    tables->mActiveSkill = MActiveSkill::Create("id,skill_factor\n7,1\n");
    tables->mActiveSkill->Link(*MSkillFactor::Create("id,type\n1,60\n"));
    tables->mCard = MCard::Create(
        "card_id,chara_id,rarity,attr,active_skill,command_skill_4\n"
        "100,1,3,1,7,2\n101,1,4,2,7,1\n102,2,3,2,0,1\n103,9,4,3,8,3\n");
    const std::pair<int, int> owned[] = {{1, 102}, {2, 100}, {3, 101}, {4, 103}, {5, 100}};
    for (const auto& [slot, card] : owned) Own(Format(R"({"slid":{0},"cdid":{1},"lv":{0}})", slot, card));
  }
  Slots List(const CardSortFilter& filter, const CardBonus& event = {}) {
    return HaveCard::GetSortHaveCard(filter, user->haveCard, {}, event);
  }
};

TEST_F(CardSortTest, TiesAreSettledByRarityCharacterReleaseAndCard) {
  // By rarity, cards 102 and 100 tie at 3 and follow the sort ids 10 and 20 of their characters.
  // At rarity 4 card 103 precedes 101, because an unknown character sorts before all known ones.
  // BLOOMING is the same for all cards here and so shows the order of the ties alone.
  const std::pair<Sort, Slots> cases[] = {
      {Sort::RARITY, {1, 2, 5, 4, 3}},         {Sort::LEVEL, {1, 2, 3, 4, 5}},
      {Sort::CARD_SLOT, {1, 2, 3, 4, 5}},      {Sort::CHARA, {4, 1, 2, 5, 3}},
      {Sort::BLOOMING, {1, 2, 5, 4, 3}},       {Sort::TYPE_NUM, {1, 2, 5, 4, 3}},
      {Sort::SPECIAL_ATTACK, {2, 5, 4, 3, 1}},
  };
  for (const auto& [sort, slots] : cases) {
    CardSortFilter filter;
    filter.SetSortType(sort);
    // The bonus of 50 moves card 102 in slot 1 behind the other four, which tie at 0. The sorts
    // that do not look at the bonus are unaffected by it.
    EXPECT_EQ(List(filter, [](int card) { return card == 102 ? 50 : 0; }), slots) << static_cast<int>(sort);
  }
  // The third argument lists slots to leave out.
  EXPECT_EQ(HaveCard::GetSortHaveCard({}, user->haveCard, {2, 3}), (Slots{1, 5, 4}));
}

TEST_F(CardSortTest, PracticeCountsInTheValues) {
  for (const auto& [card, harmony] : {std::pair(100, 100), {101, 120}, {102, 110}, {103, 130}})
    tables->mCard->Get(card)->harmony = harmony;
  // The bonus counts in thousandths, so 100 adds a tenth. Character 2 is given level 2 below, and
  // card 102 rises from 110 to 121, which puts slot 1 behind slot 3 with its 120.
  tables->mFreePracticeLv = MFreePracticeLv::Create("id,lv,chara_id,status_bonus\n1,1,2,0\n2,2,2,100\n");
  // The practice data is one object shared by the whole program, so the test empties it again at
  // its end.
  FreePracticeData::Get()->m_CharaStatus.Set(2, {2, 0, 9});
  CardSortFilter filter;
  filter.SetSortType(Sort::HARMONY);
  EXPECT_EQ(List(filter), (Slots{2, 5, 3, 1, 4}));  // 110 + 11 against 120
  *FreePracticeData::Get() = {};
}

TEST_F(CardSortTest, ACardNeedsOneChosenValueOfEveryCategory) {
  // Values within one category are alternatives. Character 2 belongs to the others and is found
  // only through OTHER_CHARA_ID; asking for 2 and 9 therefore gives just slot 4. Active skill 60
  // is a type reached through the skill's factor, so cards 102 and 103, without a known skill,
  // drop out.
  const std::tuple<Filter, std::set<int>, Slots> cases[] = {
      {Filter::RARITY, {4}, {4, 3}},
      {Filter::PROPERTY, {2, 3}, {1, 4, 3}},
      {Filter::ADDITIONAL_STYLE, {1}, {1, 3}},
      {Filter::CHARA, {CardSortFilter::OTHER_CHARA_ID}, {1}},
      {Filter::CHARA, {2, 9}, {4}},
      {Filter::ACTIVE_SKILL, {60}, {2, 5, 3}},
      {Filter::PASSIVE_SKILL, {60}, {}},
      {Filter::SPECIAL_ATTACK, {CardFilterBonus::EVENT}, {1}},
      {Filter::SPECIAL_ATTACK, {CardFilterBonus::COIN_UP}, {1, 2, 5}},
      {Filter::SPECIAL_ATTACK, {CardFilterBonus::DROP_PLUS, CardFilterBonus::NONE}, {4, 3}}};
  // Card 102 has the event bonus, cards 102 and 100 have the coin bonus, and the argument between
  // the two stays empty. That leaves cards 101 and 103 for NONE.
  const auto list = [&](const CardSortFilter& filter) {
    return HaveCard::GetSortHaveCard(
        filter, user->haveCard, {}, [](int card) { return int{card == 102}; }, {},
        [](int card) { return int{card == 102 || card == 100}; });
  };
  for (const auto& [type, values, slots] : cases) {
    CardSortFilter filter;
    filter.SetFlag(type, values);
    EXPECT_EQ(list(filter), slots) << static_cast<int>(type) << " " << *values.begin();
    // An ignored category keeps its flags but no longer sorts anything out, so all five slots
    // return.
    filter.AddIgnoreFilterType(type);
    EXPECT_EQ(list(filter).size(), 5u);
  }
  // Different categories must all agree: rarity 4 leaves slots 4 and 3, and of these only card 101
  // in slot 3 has a skill of type 60.
  CardSortFilter both;
  both.SetFlag(Filter::RARITY, {4});
  both.SetFlag(Filter::ACTIVE_SKILL, {60});
  EXPECT_EQ(list(both), Slots{3});
  ConstData::ServerVersion = 11399;
  EXPECT_EQ(list(both), (Slots{4, 3})) << "without the search for skills";

  // Compare looks at the chosen flags and takes no notice of ignored categories.
  CardSortFilter copy(both);
  copy.AddIgnoreFilterType(Filter::CHARA);
  EXPECT_TRUE(copy.Compare(both));
  copy.Reset();
  EXPECT_FALSE(copy.Compare(both));
  EXPECT_TRUE(copy.Compare(CardSortFilter()));
}

TEST_F(CardSortTest, FilesOfEveryAgeAreRead) {
  const char* const file = "card_sort.dat";
  const auto categories = [](const char* rarity) {
    return Format(R"("rarity":[{0}],"property":[],"additional_style":[],"chara":[],"active_skill":[],)"
                  R"("passive_skill":[],"concert_skill":[],"special_attack":[])",
                  rarity);
  };
  // Files without a version hold the rarities as bits, where bit n stands for rarity n + 1: 12 has
  // bits 2 and 3 and becomes 3,4, and the lowest 32-bit number has only bit 31 and becomes 32.
  // Sorts are numbers there and in version 1, names later. An unknown number falls back to rarity
  // but keeps the order.
  const std::tuple<const char*, std::string, std::string> cases[] = {
      // what is read, then the head and the rarities of the file afterwards
      {R"({"sort":3,"order":1,"rarity":12})", R"("sort":"melody","order":1)", "3,4"},
      {R"({"sort":2,"rarity":-2147483648})", R"("sort":"rarity","order":0)", "32"},
      {R"({"version":1,"sort":5,"order":0,"rarity":[4,1]})", R"("sort":"harmony","order":0)", "1,4"},
      {R"({"version":1,"sort":99,"order":1})", R"("sort":"rarity","order":1)", ""},
      {R"({"version":3,"sort":"chara","order":1,"rarity":[2]})", R"("sort":"chara","order":1)", "2"}};
  for (const auto& [text, head, rarity] : cases) {
    Util::SaveGameFile(file, text);
    user->LoadCardSort();
    EXPECT_EQ(Util::LoadGameFile(file),
              Format(R"({{"version":2,{0},{1}}})", head, categories(rarity.c_str())))
        << text;
  }

  const char* const unknown = R"({"version":2,"sort":"size"})";
  // In a file of the present version an unknown sort name falls back to rarity in memory, while
  // the text on disk stays as it was.
  Util::SaveGameFile(file, unknown);
  user->LoadCardSort();
  EXPECT_EQ(user->cardSortFilter->sortState_, Sort::RARITY);
  EXPECT_TRUE(user->cardSortOrder);
  EXPECT_EQ(Util::LoadGameFile(file), unknown) << "not written anew";
  // Text that is no JSON object also survives loading untouched.
  for (const char* text : {"<html>", ""}) {
    Util::SaveGameFile(file, text);
    user->LoadCardSort();
    EXPECT_FALSE(user->cardSortOrder);
    EXPECT_EQ(Util::LoadGameFile(file), text);
  }
  // Sends every sort type through the file once, so a type without a name of its own would come
  // back as another one and fail here.
  for (int sort = 0; sort < static_cast<int>(Sort::TYPE_NUM); ++sort) {
    user->cardSortFilter->SetSortType(static_cast<Sort>(sort));
    user->SaveCardSort();
    user->LoadCardSort();
    EXPECT_EQ(static_cast<int>(user->cardSortFilter->sortState_), sort);
  }

  user->LoadProfCardSort();
  EXPECT_EQ(user->profSortFilter->sortState, ProfSortFilter::SortType::RARITY);
  user->profSortFilter->SetSortType(ProfSortFilter::SortType::TRUST_LV);
  user->profSortOrder = true;
  // This file still stores the sort as a number, and the flag true is written as order 0.
  user->SaveProfCardSort();
  EXPECT_EQ(Util::LoadGameFile("prof_sort.dat"), R"({"sort":3,"order":0})");
  user->LoadProfCardSort();
  EXPECT_EQ(user->profSortFilter->sortState, ProfSortFilter::SortType::TRUST_LV);
}

// Cards 1 to 4 of the table; the player owns card 3 in slot 8 and card 1 in the slots 9 and 7.
class AssistCardSortTest : public PlayerTest {
 protected:
  // The release date is made from the implementation id, so 9 means January 9, and 0 gives no
  // date.
  AssistCardSortTest() {
    MasterData* tables = MasterData::Get();
    SetReleaseDates(
        [](int id) { return id > 0 ? std::optional(Date(Format("2024/01/{0:00}", id))) : std::nullopt; });
    tables->mAssistCard = MAssistCard::Create(
        "assist_card_id,rarity,sort_id,instruments_type,implementation_id\n1,3,40,2,9\n2,4,30,1,0\n3,3,20,1,"
        "9\n"
        "4,2,10,3,8\n");
    tables->mAssistSkill =
        MAssistSkill::Create("id,assist_card_id,order,skill_factor\n1,1,1,1\n2,1,2,2\n3,3,2,2\n");
    tables->mAssistSkill->Link(*MSkillFactor::Create("id,type\n1,50\n2,60\n"));
    // Slot 9 goes in before slot 7 on purpose: both hold card 1 at level 2, and the sorts by
    // rarity and level return them in this order.
    for (const auto& [slot, card, level] : {std::tuple(8, 3, 5), {9, 1, 2}, {7, 1, 2}}) {
      user->haveAssistCard.Set(slot, std::make_shared<HaveAssistCard>(card, slot, level, 0));
    }
  }
  // The function for release dates is set outside the fixture and would otherwise remain for the
  // tests that follow.
  ~AssistCardSortTest() override { SetReleaseDates(nullptr); }

  using Filter = AssistCardSortFilter::FilterType;
  using Sort = AssistCardSortFilter::SortType;
  AssistCardSortFilter filter;
  Slots Owned() { return HaveAssistCard::GetSortHaveAssistCard(filter, user->haveAssistCard, {}); }
};

TEST_F(AssistCardSortTest, SortsOwnCardsAndTheTable) {
  // The player's cards are listed only for the first three sorts, the table for all six. By
  // IMPLEMENT card 2 without a date comes first, then card 4 of the 8th, then 3 and 1, which share
  // the 9th and follow their sort ids 20 and 40.
  const std::tuple<Sort, Slots, Slots> cases[] = {
      {Sort::RARITY, {8, 9, 7}, {4, 3, 1, 2}},    {Sort::LEVEL, {9, 7, 8}, {4, 3, 1, 2}},
      {Sort::CARD_SLOT, {7, 8, 9}, {3, 1, 4, 2}}, {Sort::TYPE_NUM, {}, {4, 3, 1, 2}},
      {Sort::PROPERTY, {}, {3, 2, 1, 4}},         {Sort::IMPLEMENT, {}, {2, 4, 3, 1}}};
  for (const auto& [sort, slots, ids] : cases) {
    filter.SetSortType(sort);
    EXPECT_EQ(Owned(), slots) << static_cast<int>(sort);
    EXPECT_EQ(filter.GetSortFilterList(), ids) << static_cast<int>(sort);
  }
}

TEST_F(AssistCardSortTest, OwnCardsOnlyCountTheirOpenSkills) {
  // Type 60 is the second skill of card 1. The table counts it, but it is not open on the player's
  // copies, so slots 9 and 7 are missing. IS_HAVE divides only the table and leaves the list of
  // own cards whole.
  const std::tuple<Filter, std::set<int>, Slots, Slots> cases[] = {
      {Filter::RARITY, {2, 4}, {}, {4, 2}},
      {Filter::PROPERTY, {1}, {8}, {3, 2}},
      {Filter::PASSIVE_SKILL, {50}, {9, 7}, {1}},
      {Filter::PASSIVE_SKILL, {60}, {}, {1}},  // the skills of card 3 have a gap
      {Filter::IS_HAVE, {1}, {8, 9, 7}, {3, 1}},
      {Filter::IS_HAVE, {2}, {8, 9, 7}, {4, 2}}};
  for (const auto& [type, values, slots, ids] : cases) {
    filter = {};
    filter.SetFlag(type, values);
    EXPECT_EQ(Owned(), slots) << static_cast<int>(type);
    EXPECT_EQ(filter.GetSortFilterList(), ids) << static_cast<int>(type);
  }
}

TEST_F(AssistCardSortTest, OnlySortsOfOwnCardsAreSaved) {
  user->LoadAssistCardSort();
  EXPECT_FALSE(user->assistCardSortOrder);
  // IMPLEMENT is a sort of the table alone, so the file gets an empty name, which loads as rarity.
  // The IS_HAVE flag is not written at all.
  user->assistCardSortFilter->SetSortType(Sort::IMPLEMENT);
  user->assistCardSortFilter->SetFlag(Filter::IS_HAVE, {1});
  user->SaveAssistCardSort();
  EXPECT_EQ(Util::LoadGameFile("ascard_sort.dat"),
            R"({"version":2,"sort":"","order":1,"rarity":[],"property":[],"passive_skill":[]})");
  user->LoadAssistCardSort();
  EXPECT_EQ(user->assistCardSortFilter->sortState_, Sort::RARITY);

  // Version 1 expects a number as its sort, so the name is not understood and becomes rarity,
  // while the property is carried over.
  Util::SaveGameFile("ascard_sort.dat", R"({"version":1,"sort":"level","property":[3]})");
  user->LoadAssistCardSort();
  EXPECT_EQ(Util::LoadGameFile("ascard_sort.dat"),
            R"({"version":2,"sort":"rarity","order":0,"rarity":[],"property":[3],"passive_skill":[]})");
}

}  // namespace
}  // namespace game
