/*
 * Draws who appears on a walk and answers whether anybody has a gift or an unread story.
 * SetCharaList2 draws at random and SetCharaListDBG takes a given choice; both set the fan rate,
 * form two sides and have AddSide put the figures on spots. ItemGetCheck goes through those sides
 * and HasItem compares with that rate, so the list must be set before.
 */
#include "game/walk/WalkCharaList.h"

#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "game/util/Maths.h"
#include "game/walk/data/MWalkCharaSet.h"
#include "game/walk/data/MWalkInit.h"
#include "game/walk/data/MWalkMaxChara.h"

namespace game {
namespace {

constexpr int PERCENT = 100;

WalkCharaList::Side Candidates(int chapter) {
  const auto isThere = [](int stage_id, int spine_id) {
    return UserData::Get()->CheckWalkCondition(stage_id, spine_id);
  };
  WalkCharaList::Side all;
  for (const auto& row : OrEmpty(MasterData::Get()->mWalkCharaSet).GetCharaSet(chapter, isThere))
    all.push_back({.id = row->id, .chara_id = row->spine_id, .costume = row->costume});
  return all;
}

// Removes what it draws, so no element comes up twice. The pool must not be empty.
template <class T>
T TakeAny(std::vector<T>& pool) {
  const auto place = pool.begin() + Util::RandInt(0, static_cast<int>(pool.size()) - 1);
  const T taken = *place;
  pool.erase(place);
  return taken;
}

}  // namespace

int WalkCharaList::SelectedStageFanRate() {
  const UserData& user = *UserData::Get();
  return Util::Floor(PERCENT * user.GetStageFanCompleteRate(user.m_SelectStage));
}

void WalkCharaList::SetCharaList2(int chapter, bool fanFlag, int fan, bool debugFlag) {
  DBG_Fan_Flag = fanFlag;
  DBG_Fan = fan;
  DBG_Flag = debugFlag;
  StageFanCompleteRate = fanFlag ? fan : SelectedStageFanRate();

  Side regulars, extras;
  for (const SetCharaOne& one : Candidates(chapter))
    (one.chara_id <= LAST_REGULAR ? regulars : extras).push_back(one);
  const Row<MWalkMaxChara::One> counts = OrEmpty(MasterData::Get()->mWalkMaxChara).GetChapter(chapter);
  const int all = static_cast<int>(regulars.size());

  setCharaOnes.clear();
  // Seven regulars make shares of 3 and 4. No side draws more regulars than its share, so the pool
  // lasts for both.
  for (const int share : {all / 2, all - all / 2}) {
    const int size = counts ? Util::RandInt(counts->min, counts->max1) : 0;
    int members = counts ? std::min({counts->max2, size, share}) : 0;
    // With size 4, max2 3 and share 3, three regulars leave one place; with size 3 they would fill
    // the side, so two are taken. At size 0 this gives -1, and the signed comparison below draws
    // nobody.
    if (members == size) --members;  // leaves room for an extra
    Side side;
    while (std::ssize(side) < members) side.push_back(TakeAny(regulars));
    // The pool shrinks while the count grows: a side takes half of the extras at most.
    for (int drawn = 0; drawn < std::ssize(extras) && std::ssize(side) < size; ++drawn)
      side.push_back(TakeAny(extras));
    AddSide(chapter, std::move(side));
  }
}

void WalkCharaList::SetCharaListDBG(int chapter, const std::vector<int>& chosen, bool fanFlag,
                                    bool debugFlag) {
  DBG_Fan_Flag = fanFlag;
  DBG_Flag = debugFlag;
  StageFanCompleteRate = fanFlag ? PERCENT : 0;

  const Side all = Candidates(chapter);
  // Without a -1 the whole list counts. Of three choices the first goes left and two go right; a
  // place outside the candidates is dropped but still counts for the halving.
  const auto count = std::ranges::find(chosen, -1) - chosen.begin();
  Side left, right;
  for (int i = 0; i < count; ++i) {
    if (chosen[i] >= 0 && chosen[i] < std::ssize(all))
      (i < count / 2 ? left : right).push_back(all[chosen[i]]);
  }
  setCharaOnes.clear();
  AddSide(chapter, std::move(left));
  AddSide(chapter, std::move(right));
}

// In a random order, each on a random spot of the next half while there are any.
void WalkCharaList::AddSide(int chapter, Side side) {
  // The side's number follows from how many are there: 1 for the first, 2 for the second. Callers
  // therefore clear the list and add left before right.
  const int location = static_cast<int>(setCharaOnes.size()) + 1;
  const auto spots = OrEmpty(MasterData::Get()->mWalkInit).GetChapterList(chapter);
  std::vector<int> vacant;
  for (int i = 0; i < std::ssize(spots); ++i) {
    // Keeps the place in the full list, not in the filtered one, since draw_index refers to the
    // former.
    if (spots[i]->location == location) vacant.push_back(i);
  }
  Side& placed = setCharaOnes.emplace_back();
  while (!side.empty()) {
    placed.push_back(TakeAny(side));
    if (!vacant.empty()) placed.back().draw_index = TakeAny(vacant);
  }
}

bool WalkCharaList::HasItem(int walk_id) const {
  const auto row = walk_id > 0 ? MasterData::Find(&MasterData::mWalkCharaSet, walk_id) : nullptr;
  return row && row->item_id > 0 && row->fan <= StageFanCompleteRate &&
         !UserData::Get()->ChackWalkItemGet(row->id);
}

bool WalkCharaList::ItemGetCheck() const {
  return std::ranges::any_of(setCharaOnes, [this](const Side& side) {
    return std::ranges::any_of(side, [this](const SetCharaOne& one) { return HasItem(one.id); });
  });
}

bool WalkCharaList::HasDate(int walk_id, int stage_id) {
  const UserData& user = *UserData::Get();
  // Stage 1 asks for trust level 1, stage 2 for 3, stage 3 for 5.
  if (user.GetCharaStartusTrustLv(walk_id) < 2 * stage_id - 1) return false;
  // Character 1005 on stage 3 makes story 10050300. A number too large for int reads as nothing,
  // and the answer is false.
  const std::optional<int> story = ReadInt(Format("{0}{1:00}00", walk_id, stage_id));
  return story && OrEmpty(MasterData::Get()->mStorySubEventData).ContainKey(StoryType::WALK, *story) &&
         !user.IsReadStory(StoryType::WALK, *story);
}

}  // namespace game
