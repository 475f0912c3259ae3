// What tables take from one another once all of them are there.
#include "engine/base/Clock.h"
#include "game/battle/data/MEnemyType.h"
#include "game/card/data/MActiveSkill.h"
#include "game/card/data/MAssistSkill.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MLinkSkill.h"
#include "game/card/data/MPassiveSkill.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/concert/data/MConcertSkill.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/TableQueue.h"
#include "game/master/TableSteps.h"
#include "game/master/data/MChara.h"
#include "game/mission/data/MMission.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/data/MStoryInfoListData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStorySubEventData.h"

namespace game {
namespace {

// When either table is missing the pair is skipped and nothing is reported, so the left table
// stays as it was read.
template <class Table, class Other>
void Link(const std::shared_ptr<Table>& table, const std::shared_ptr<Other>& other) {
  if (table && other) table->Link(*other);
}

// All three tables are made anew on each run, so stories of a former load do not linger in them;
// mStorySubEventData then fills them and must have been read.
void LinkStories(MasterData& tables) {
  tables.mMainStory = std::make_shared<MMainStory>();
  tables.mCharaStory = std::make_shared<MCharaStory>();
  tables.mCardStory = std::make_shared<MCardStory>();
  tables.mStorySubEventData->Link(tables.mStoryInfoListData.get(), *tables.mMainStory, *tables.mCharaStory,
                                  *tables.mCardStory);
}

// A card is never released before its character, nor a node before its stage.
void DelayCards(MasterData& tables) {
  for (const auto& [id, card] : tables.mCard->GetAll()) {
    const Row<MChara::One> chara = tables.mChara->Get(card->chara_id);
    // When the character has no row or no date, the card keeps the date it came with.
    if (chara && chara->implementation) card->UpdateImplementation(chara->implementation);
  }
}
void DelayNodes(MasterData& tables) {
  for (const auto& [id, node] : tables.mMainQuestArea->GetAll()) {
    const Row<MMainQuest::One> stage = tables.mMainQuest->Get(node->stage_id);
    if (stage && stage->implementation) node->UpdateImplementation(stage->implementation);
  }
}

// Screens ask for events at every turn: where a table of theirs is missing they find one without rows.
void FillEvents(MasterData& tables) {
  for (const TableStep& step : TableSteps()) {
    // A table kept from an earlier load is left alone. is_open is not asked, so a table that was
    // skipped because its step is closed gets its empty one as well.
    if (step.batch != TableBatch::E || step.is_there(tables)) continue;
    const std::unique_ptr<TableReading> reading = step.read(tables, "\n");
    while (!reading->Continue(1)) continue;
  }
}

using LinkStep = void (*)(MasterData& tables);
// LinkTables runs these from top to bottom; mMission, for one, is linked to mGachaGoods after that
// table has taken from mGachaMax and mItem. Entries that go through Link put up with missing
// tables, those that dereference a table directly need it.
constexpr LinkStep LINKS[] = {
    [](MasterData& tables) { Link(tables.mActiveSkill, tables.mSkillFactor); },
    [](MasterData& tables) { Link(tables.mPassiveSkill, tables.mSkillFactor); },
    [](MasterData& tables) { Link(tables.mLinkSkill, tables.mSkillFactor); },
    [](MasterData& tables) { Link(tables.mAssistSkill, tables.mSkillFactor); },
    [](MasterData& tables) { Link(tables.mMainQuestArea, tables.mStoryMCTalkBackGroundConstData); },
    [](MasterData& tables) { Link(tables.mConcertSkill, tables.mSkillFactor); },
    [](MasterData& tables) { tables.mEnemyType->KeepTags(MasterData::Texts().enemy_type_max()); },
    [](MasterData& tables) { Link(tables.mGachaCase, tables.mGachaTrade); },
    [](MasterData& tables) { tables.mGachaGoods->Link(tables.mGachaMax, *tables.mItem); },
    [](MasterData& tables) { Link(tables.mMission, tables.mGachaGoods); },
    LinkStories,
    [](MasterData& tables) { tables.CopyProfiles(); },
    FillEvents,
    DelayCards,
    DelayNodes,
};

}  // namespace

void MasterData::CopyProfiles() {
  if (!mChara || !mStoryCharaData) return;
  for (const auto& [id, chara] : mChara->GetAll()) {
    if (const Row<MStoryCharaData::One> story = mStoryCharaData->Get(id)) chara->SetProfile(*story);
  }
}

// Queues one file for each card, card 1001 under csv/skill_road_1001, and loads them all into one
// new group. mCard must have been read before, as its ids make the addresses.
void MasterData::AddSkillRoads(TableQueue& queue) {
  mSkillRoad = std::make_shared<MSkillRoadGroup>();
  for (const auto& [id, card] : mCard->GetAll()) {
    // Not required, so a card whose file the source does not have is passed over. The closure
    // holds the card's row, which keeps it alive until the bytes come.
    queue.Add(Format("csv/skill_road_{0}", id), false, [this, card](std::string bytes) {
      return ReadAtOnce([this, card, bytes = std::move(bytes)] { mSkillRoad->Load(*card, bytes); });
    });
  }
}

Step MasterData::LinkTables() {
  double start = clock::RealSeconds();
  for (const LinkStep link : LINKS) {
    link(*this);
    // The clock is read only between links, so a single long link is never cut. With links of 5, 5
    // and 4 ms the sum of 14 passes the limit of 12 after the third, and the rest wait for the
    // next frame.
    if (clock::RealSeconds() - start < TableQueue::SLICE_SECONDS) continue;
    co_await NextFrame();
    start = clock::RealSeconds();
  }
}

}  // namespace game
