/*
 * Decides whether the button of a mission may take the player to its goal, and notes the journey
 * in JumpData. Each test yields a Check: empty when nothing stands in the way, else the heading
 * and text of the dialog to show. SealedPlace looks at where the button leads, JumpOrderError at
 * what the task needs, and both ask the small helpers above them, which read the player's data and
 * the master tables. Record comes last, once both have come back empty, and may swap the
 * destination for one that suits the player better.
 */
#include "game/mission/MissionJumps.h"

#include "game/card/data/MCard.h"
#include "game/event/data/MEventList.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/mission/MissionTabs.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStorySubEventData.h"

namespace game::MissionJumps {
namespace {

using Task = MMission::Task;
using To = MMission::Transition;

constexpr int LIMITED_OPEN_VERSION = ConstData::Version_1_13_00;

const UserData& User() {
  return *UserData::Get();
}

// True means no obstacle. Both texts are built by the caller before the test is looked at, so they
// cost the same either way.
Check Unless(bool isFine, std::string heading, std::string content) {
  return isFine ? Check() : Obstacle{std::move(heading), std::move(content)};
}
Check NeedsCards(bool hasThem) {
  return Unless(hasThem, STR_TABLE::MISN_HEADING_UNABLE(), STR_TABLE::MISN_CONTENT_JUMP_ERROR2());
}
Check NeedsOpenQuest(bool isOpen) {
  return Unless(isOpen, STR_TABLE::MISN_HEADING_LOCK(), STR_TABLE::MISN_CONTENT_JUMP_ERROR1());
}
Check NeedsLocalQuests() {
  return Unless(!Tutorial::SealLocalQuest(), STR_TABLE::MISN_HEADING_LOCK(),
                STR_TABLE::MISN_CONTENT_JUMP_ERROR0());
}

// --- Cards and items ---

bool OwnsATarget(const MMission::One& mission) {
  return std::ranges::any_of(mission.target_list,
                             [](int card) { return User().GetHaveCardId(card) != nullptr; });
}

// The test gets the slot and the card and returns a bool, which adds 0 or 1. Each entry of
// haveCard is dereferenced, so none may be null.
int CountCards(auto test) {
  int count = 0;
  for (const auto& [slot, card] : User().haveCard) count += test(slot, *card);
  return count;
}

// For this task target() is a rarity and target_etc a level. With 4 and 60, a card of rarity 4 at
// level 59 counts, while one at level 60 does not, since it has nothing left to gain here. Cards
// missing from the table are passed over.
int CardsToRaise(const MMission::One& mission) {
  return CountCards([&](int, const HaveCard& card) {
    const Row<MCard::One> row = MasterData::Find(&MasterData::mCard, card.card_id);
    return row && row->rarity == mission.target() && card.Level < mission.target_etc;
  });
}

// An entry can stay in the list with num 0, so owning the row is not enough.
bool HoldsAGift() {
  return std::ranges::any_of(User().GetHaveItems(), [](const std::shared_ptr<HaveItem>& item) {
    const Row<MItem::One> row = MasterData::Find(&MasterData::mItem, item->item_id);
    return item->num > 0 && row && row->item_type == UseItemType::NEXUS_UP;
  });
}

// --- Quests ---

int TypeOfStage(int stage_id) {
  // A stage that the table does not know gives 0, which callers take as neither Event nor Main.
  const Row<MMainQuest::One> stage = MasterData::Find(&MasterData::mMainQuest, stage_id);
  return stage ? stage->type : 0;
}

// Dereferences the row, so a caller with a looked-up quest must rule out null first, as CheckArea
// does.
bool IsOpen(const Row<MMainQuestArea::One>& quest) {
  return User().IsAreaOpened(quest->stage_id, quest->area_id);
}

// Event stages follow the rule for limited missions. Any other stage passes if it is a normal main
// quest, or once Tutorial no longer seals the hard ones.
Check CheckStage(int stage_id) {
  if (TypeOfStage(stage_id) == QuestType::Event) return LockedLimited();
  return NeedsOpenQuest(MasterData::Get()->mMainQuest->IsMainNormalQuest(stage_id) || !Tutorial::SealHard());
}

Check CheckStageOfQuest(int quest_id) {
  const Row<MMainQuestArea::One> quest = MasterData::Find(&MasterData::mMainQuestArea, quest_id);
  // An unknown quest gets type 0. The next line reads quest->stage_id only after a match with
  // Event or Main, so neither of these may ever be 0.
  const int type = quest ? TypeOfStage(quest->stage_id) : 0;
  return type == QuestType::Event || type == QuestType::Main ? CheckStage(quest->stage_id) : Check();
}

Check CheckArea(int quest_id) {
  const Row<MMainQuestArea::One> quest = MasterData::Find(&MasterData::mMainQuestArea, quest_id);
  // Only areas of Main stages can be closed here; an unknown quest or another type passes. The
  // null test must stay first, because the later terms dereference quest.
  return NeedsOpenQuest(!quest || TypeOfStage(quest->stage_id) != QuestType::Main || IsOpen(quest));
}

// One open area that plays the piece is enough, whichever stage it belongs to.
bool CanPlayPiece(int bgm) {
  return std::ranges::any_of(MasterData::Get()->mMainQuestArea->Rows(),
                             [=](const auto& quest) { return quest->bgm == bgm && IsOpen(quest); });
}

// Who has the cards that an event wants need not draw them.
int Redirected(const MMission::One& mission) {
  // Only this pairing of task and destination is ever changed; all other missions keep their own
  // transition.
  if (mission.task != Task::Quest_clear_event_deck || mission.transition != To::SCOUT_SLOT)
    return mission.transition;
  // For this task target_etc is the id of an event, not a level as in CardsToRaise.
  const Row<MEventList::One> event = MasterData::Find(&MasterData::mEventList, mission.target_etc);
  // Without the event's row or a wanted card the player still has to draw, so the scout stays the
  // goal. An empty target_list counts as owning none.
  if (!event || !OwnsATarget(mission)) return To::SCOUT_SLOT;
  if (event->type == EventType::BINGO) return To::BINGO_TOP;
  return EventType::IsRankingType(event->type) ? To::EVENT_NORMAL : To::SCOUT_SLOT;
}

}  // namespace

Check SealedPlace(const MMission::One& mission) {
  constexpr int SEALED[] = {To::LOCAL_QUEST,         To::EXCHANGE,        To::PICUP_LOCAL_QUEST,
                            To::SKIL_ROAD,           To::SKILL_ROAD_CARD, To::LOCAL_QUEST_LEGEND,
                            To::LOCAL_QUEST_KANAZAWA};
  const int to = mission.transition;
  // Relies on the Transition values from LOCAL_QUEST_YOKOHAMA to LOCAL_QUEST_SAPPORO forming one
  // run with nothing else between them. A place added outside that run must go into SEALED.
  const bool isStop = to >= To::LOCAL_QUEST_YOKOHAMA && to <= To::LOCAL_QUEST_SAPPORO;
  return isStop || std::ranges::count(SEALED, to) > 0 ? NeedsLocalQuests() : Check();
}

Check LockedLimited() {
  // Blocks only when both hold: the story that opens the limited tab is unread, and
  // Tutorial::IsOlder is true for LIMITED_OPEN_VERSION. Either one alone lets the player through.
  return Unless(!MissionTabs::IsDisableLimitedTAB() || !Tutorial::IsOlder(LIMITED_OPEN_VERSION),
                STR_TABLE::MISN_HEADING_LOCK(), STR_TABLE::MISN_CONTENT_ERROR1());
}

Check JumpOrderError(const MMission::One& mission) {
  // What target means depends on the task: a character, a card, a rarity, a quest, a stage or a
  // piece of music. Each case must hand it to a helper that reads it the same way.
  const int target = mission.target();
  switch (mission.task) {
    case Task::Quest_day:
    case Task::Skill_load_map_open:
    case Task::Quest_try_pickup:
    case Task::Trade_cnt:
      return NeedsLocalQuests();
    case Task::Skill_Chara_nexus_cnt:
    case Task::Quest_clear_bd:
      return NeedsCards(User().IsHaveCard_CharaID(target));
    case Task::Card_bloom_chara_cnt:
    case Task::Skill_load_map_open_card:
    case Task::Card_TrustLv:
    case Task::Card_Chara_story_cnt:
    case Task::Card_Lv:
    case Task::Card_bloom_card_cnt:
      return NeedsCards(User().GetHaveCardId(target) != nullptr);
    case Task::Card_Lv_rarity_cnt:
      return NeedsCards(CardsToRaise(mission) >= mission.count);
    case Task::Card_LvUp:
      // One card below its highest level is enough, as any card can be raised for this task.
      return NeedsCards(
          CountCards([](int slot, const HaveCard&) { return !User().IsHaveCard_LevelMax(slot); }) > 0);
    case Task::Quest_clear:
    case Task::Quest_cleared:
      return CheckStageOfQuest(target);
    case Task::Quest_fan_index:
      return CheckStage(target);
    case Task::Quest_clear_event_deck:
    case Task::Quest_clear_deck:
      // A mission that leads to the scout passes without cards, since the player goes there to
      // draw them. With another destination a wanted card must already be owned.
      return NeedsCards(mission.transition == To::SCOUT_SLOT || OwnsATarget(mission));
    case Task::Quest_clear_card_event_SSS:
      return NeedsCards(OwnsATarget(mission));
    case Task::Card_trust_item:
      return Unless(HoldsAGift(), STR_TABLE::SYS_HEADING_NO_ITEM(), STR_TABLE::SYS_CONTENT_NO_ITEM());
    case Task::Quest_clear2:
      return CheckArea(target);
    case Task::Bgm_Lv_max:
      return NeedsOpenQuest(CanPlayPiece(target));
    case Task::Story_chara2:
      // The target is a story here, so its character is looked up first and the player needs a
      // card of that character.
      return NeedsCards(User().IsHaveCard_CharaID(
          MasterData::Get()->mStorySubEventData->GetCharaId(StoryType::CHARA, target)));
    default:
      return {};
  }
}

// The row must not be null. The tab is kept so that the mission window can open on it again when
// the player returns.
void Record(const Row<MMission::One>& mission, int tab) {
  constexpr int TO_A_CARD[] = {To::CARD_STORY_CARD, To::SKILL_ROAD_CARD, To::BLOOMING_CARD,
                               To::PRACTICE_CARD};
  // For these places target() is a card id, and the page needs the slot that holds the card; -1
  // stands for no card. The test uses the mission's own transition, not the redirected one.
  const bool isToCard = std::ranges::count(TO_A_CARD, mission->transition) > 0;
  JumpData::MissionData(mission, isToCard ? User().GetHaveSlotId(mission->target()) : -1);
  JumpData::FocusTabID(tab);
  JumpData::MissionJump(Redirected(*mission));
}

}  // namespace game::MissionJumps
