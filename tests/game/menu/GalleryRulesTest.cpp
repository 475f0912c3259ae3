// What the gallery lists, in which order, and where it says a card is found.
#include <gtest/gtest.h>

#include <set>

#include "game/card/sort/GalleryCardSortFilter.h"
#include "game/menu/data/Album.h"
#include "game/menu/data/CardSources.h"
#include "game/menu/data/MGalleryMovie.h"
#include "game/menu/data/MusicChoice.h"
#include "game/story/data/MStoryStillConstData.h"

namespace game::gallery {
namespace {

using Ids = std::vector<int>;

// Character 2 is not released.
AlbumProgress Having(std::set<std::int64_t> read) {
  // The key set is captured by value, so the lambda stays valid after this function's parameter is
  // gone.
  return {[read](std::int64_t key) { return read.contains(key); },
          [](int chara_id) { return chara_id != 2; }};
}

TEST(AlbumTest, StillsAreListedByTheirFrameAndOpenedByAnyStory) {
  const auto table = MStoryStillConstData::Create(
      "id,image_id,gallery,chara_id,story_id1,story_id2,story_id3,org_id,order,frame_id\n"
      "1,100,1,0,1000000009,1000000001,0,0,0,1000000001\n"
      "2,200,1,0,1000000001,0,0,0,0,1000000009\n"  // its frame is unread
      "3,300,0,0,1000000001,0,0,0,0,1000000001\n"
      "4,400,1,1,2000001001,0,0,0,0,0\n"
      "5,500,1,2,1000000001,0,0,0,0,0\n"
      "6,600,1,0,1000000001,0,4000000101,0,0,1000000001\n"
      "7,101,0,0,1000000001,0,0,100,2,0\n"
      "8,102,0,0,1000000001,0,0,100,2,0\n"
      "9,103,0,0,1000000001,0,0,100,1,0\n"
      "10,104,0,0,1000000009,0,0,100,0,0\n"
      "11,105,1,0,1000000001,0,0,1,0,1000000001\n");  // names a row, not a picture
  const AlbumProgress progress = Having({1000000001});
  std::vector<std::tuple<int, StillCategory, bool, bool>> seen;
  const std::vector<StillInfo> stills = ListStills(*table, progress);
  // Row 2 falls out by its unread frame, 3 by gallery 0, 5 by its unreleased character and 11 by
  // its org_id. Still 1 opens although its first story is unread, since one read story is enough.
  // Still 6 has the same main story read, but 4000000101 makes it EVENT: it is unlocked and yet
  // not counted.
  for (const StillInfo& still : stills)
    seen.emplace_back(still.still_id, still.category(), still.IsUnlocked(progress),
                      still.IsCounted(progress));
  ASSERT_EQ(seen, (decltype(seen){{1, StillCategory::MAIN, true, true},
                                  {4, StillCategory::CHARA, false, false},
                                  {6, StillCategory::EVENT, true, false}}));
  // The org_id of a variant is the image_id of its picture, here 100. Variants go by order, so 103
  // with order 1 leads; 101 and 102 tie at 2, and the later row comes first. 104 has the lowest
  // order but its story is unread.
  EXPECT_EQ(stills.front().UnlockedDiffs(progress), (Ids{103, 102, 101}));
}

TEST(AlbumTest, FilmsNeedANumberAndKeepKeysOfEventStories) {
  const auto table = MGalleryMovie::Create(
      "id,chara_id,file_name,gallery,story_id,frame_id\n"
      "1,0,mv_ev_4000000101_b,1,4000000102,4000000101\n"
      "2,0,mv_ev_0000000002,1,0,1000000009\n"
      "3,1,mv_ev_0000000003,1,0,1000000009\n"
      "4,2,mv_ev_0000000004,1,0,0\n"
      "5,1,mv_ev_0000000005,0,0,0\n"
      "6,1,mv_ev_6,1,0,0\n"
      "7,1,mv_ev_00000000x7,1,0,0\n");
  // Film 3 has the same unread frame as film 2 and is still listed, because it belongs to a
  // character. Films 4 and 5 fail by character and gallery, 6 and 7 because their names lack the
  // ten digits.
  const std::vector<MovieInfo> movies = ListMovies(*table, Having({4000000101}));
  ASSERT_EQ(movies.size(), 2u);
  // The id comes from the file name, not from the row, and exceeds 2147483647, so it needs more
  // than a 32-bit int.
  EXPECT_EQ(movies[0].movie_id, 4000000101);
  EXPECT_EQ(movies[0].story_id, 4000000102);
  EXPECT_EQ(movies[1].movie_id, 3);
}

TEST(MusicChoiceTest, TheFirstSwitchNarrowsAndNoGroupStaysEmpty) {
  using F = MusicChoice::FILTER;
  int filter = F::STATE_GOTTEN | F::STORY_ALL;
  for (const auto& [tapped, stories] : {std::pair{F::STORY_ALL, F::STORY_ALL},
                                        {F::STORY_CHARA, F::STORY_CHARA},
                                        {F::STORY_MAIN, F::STORY_MAIN | F::STORY_CHARA},
                                        {F::STORY_CHARA, F::STORY_MAIN},
                                        {F::STORY_MAIN, F::STORY_ALL},
                                        {F::STORY_OTHER, F::STORY_OTHER},
                                        {F::STORY_ALL, F::STORY_ALL}}) {
    // From the full group a tap leaves just the tapped story; from a narrower choice it adds or
    // removes one. Removing the last, MAIN in the fifth step, brings back the full group.
    // STATE_GOTTEN lies outside the group and must come through each step.
    filter = MusicChoice::Switched(filter, F::STORY_ALL, tapped);
    EXPECT_EQ(filter, F::STATE_GOTTEN | stories);
    EXPECT_EQ(MusicChoice::IsOn(filter, F::STORY_ALL, F::STORY_ALL), stories == F::STORY_ALL);
    // While all stories are chosen, the switch for OTHER reads as off.
    EXPECT_EQ(MusicChoice::IsOn(filter, F::STORY_ALL, F::STORY_OTHER), stories == F::STORY_OTHER);
  }
}

TEST(GalleryCardOrderTest, TiesGoByRarityCharacterReleaseAndId) {
  using Sort = GalleryCardSortFilter::SortType;
  OrderedMap<int, GCard> cards;
  // Cards 3 and 4 differ just in their id and second value, so the id decides between them except
  // under GET_INDEX. That sort runs up the second value, 1 to 4, with NOT_GET last. Card 1, the
  // one with 0 as its fifth value, is in none of the lists.
  for (const GCard& card :
       {GCard{6, 1, 2, 1, 901, 0}, GCard{5, GCard::NOT_GET, 1, 1, 902, 0}, GCard{4, 2, 1, 1, 901, 9},
        GCard{3, 4, 1, 1, 901, 9}, GCard{7, 3, 1, 2, 901, 0}, GCard{1, 5, 1, 1, 0, 0}})
    cards.Set(card.card_id, card);
  GalleryCardSortFilter filter;
  for (const auto& [sort, order] : {std::pair{Sort::RARITY, Ids{7, 3, 4, 5, 6}},
                                    {Sort::ATTR, {3, 4, 5, 6, 7}},
                                    {Sort::ADD_CARD, {7, 5, 6, 3, 4}},
                                    {Sort::GET_INDEX, {6, 4, 7, 3, 5}},
                                    {Sort::CHARA_ID, {7, 3, 4, 6, 5}}}) {
    filter.sortState_ = sort;
    EXPECT_EQ(GetSortAllCard(filter, cards), order) << GalleryCardSortFilter::SortName(sort);
  }
}

TEST(CardSourcesTest, TheDrawOfTheHighestPriorityThatHasBegunIsNamed) {
  const auto cases = MGachaCase::Create("id,gallery_priority\n1,0\n2,0\n3,5\n4,-1\n5,9\n");
  const auto goods = MGachaGoods::Create(
      "id,gacha_id,start_date,end_date\n1,1,,\n2,2,,\n3,3,2020/01/01 00:00:00,2020/02/01 "
      "00:00:00\n4,4,,\n"
      "5,5,2030/01/01 00:00:00,\n");
  const auto drops = MGachaDrop::Create(
      "id,gacha_id,card_id\n1,2,10\n2,1,10\n3,1,11\n4,2,11\n5,3,12\n6,1,12\n7,4,13\n8,5,14\n9,2,14\n10,"
      "6,15\n");
  // Cards 10 and 11 name draws 1 and 2 in opposite order and both get 1, so the order of drops
  // does not settle a tie. Draw 3 wins by priority 5 although it ended in 2020: only the start is
  // compared with the date. Draw 4 has a negative priority, 5 has not begun and 6 is unknown.
  for (const auto& [card, gacha] : {std::pair{10, 1}, {11, 1}, {12, 3}, {13, 0}, {14, 2}, {15, 0}}) {
    const auto found = CardSources::FindGacha(card, *drops, *goods, *cases, Date("2025/01/01 00:00:00"));
    EXPECT_EQ(found ? found->gacha_id : 0, gacha) << card;
  }
}

TEST(CardSourcesTest, ARevivalDoesNotReplaceItsEvent) {
  const auto schedule = MEventSchedule::Create("id,event_id,revival_id\n1,1,0\n2,2,0\n3,1,1\n");
  const auto points = MEventPointReward::Create(
      "id,event_id,card_id\n1,1,10\n2,3,10\n3,2,11\n4,3,11\n5,1,12\n6,2,12\n7,9,13\n");
  const auto places = MEventRankingReward::Create("id,event_id,card_id\n1,2,10\n2,2,13\n");
  // The later event wins, as 2 over 1 for card 12, unless it is a revival of the one found: card
  // 10 stays with 1, while card 11 moves from 2 to 3. Ranking rewards are used when the points
  // give no scheduled event, as for card 13, whose event 9 has no schedule.
  for (const auto& [card, event] : {std::pair{10, 1}, {11, 3}, {12, 2}, {13, 2}, {14, 0}})
    EXPECT_EQ(CardSources::FindEvent(card, *points, *places, *schedule), event) << card;
}

}  // namespace
}  // namespace game::gallery
