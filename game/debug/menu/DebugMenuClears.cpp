/*
 * Clears quests on the server without playing them, up to a chosen node, for an event, or a number
 * of times. The runs walk a route of nodes and hand each open one to DebugFinishQuest, which tops
 * up what the node costs, starts it, finishes it and copies the result into UserData. A fault is
 * told at the node where it happens, and false then travels up and ends the run. EndClearRun
 * closes each run and announces success only if it was whole.
 */
#include "game/debug/data/QuestRoute.h"
#include "game/debug/kit/QuestStart.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/event/data/MEventList.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/master/ConstText.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/ScoreRank.h"
#include "game/server/calls/DebugCalls.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

using Area = MMainQuestArea::One;

bool IsConcert(const Area& area) {
  return area.area_type == AreaType::CONCERT;
}
bool IsCleared(const Area& area) {
  return UserData::Get()->m_ClearMapInfo->IsClear(area.quest_id);
}
int FansOf(const Area& area) {
  return UserData::Get()->m_ClearMapInfo->AllFan(area.quest_id);
}
// The product is taken in 64 bits, as 30,000,000 fans times 100 would not fit an int. The division
// rounds down: 50 percent of 1,501 is 750.
int ShareOfFans(const Area& area, int share) {
  return ClampToInt(std::int64_t{area.max_fan} * share / 100);
}

// Decides whether a route has to stop at a node. An uncleared node is open, and a cleared concert
// is done, as it has no fans to gain. Other nodes stay open while they miss the share of fans or a
// wanted S rank: with max_fan 1,000 and a share of 50, 400 fans leave it open and 500 do not.
bool IsLeftToDo(const Area& area, int share, bool isSRank) {
  if (!IsCleared(area)) return true;
  if (IsConcert(area)) return false;
  return FansOf(area) < ShareOfFans(area, share) ||
         (isSRank && UserData::Get()->BestQuestClearRank(area.quest_id) < ScoreRank::S);
}

}  // namespace

// --- The runs of the three editors ---

StepOf<bool> DebugMenu::AskToClearQuest(Quest target) {
  // Up to two questions, and a refusal of either gives false. The first appears only while the
  // tutorial is unfinished, since the run would end it.
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::END) {
    if (!co_await Ask({"", "即將結束新手教學", "是否同意？"})) co_return false;
  }
  const auto stage = Stages().Get(target->stage_id);
  const bool isEvent = stage->type == QuestType::Event;
  // The second question is for targets behind a part of the main road: event stages, and hard
  // stages while SealHard() holds. A hard_base_stage below 1 marks a stage that is not hard.
  if (!isEvent && (stage->hard_base_stage < 1 || !Tutorial::SealHard())) co_return true;
  const int chapter = isEvent ? EVENTS_OPEN_AFTER : std::max(HARD_OPENS_AFTER, stage->hard_base_stage);
  co_return co_await Ask(
      {isEvent ? "以活動為前提" : "以HARD為前提", Format("即將通關第{0}章", chapter), "是否同意？"});
}

Step DebugMenu::FinishTutorial() {
  UserData& user = *UserData::Get();
  // The server is told only if the tutorial is still open; the local step is set to END in either
  // case.
  if (user.m_TutorialStep < Tutorial::Step::END)
    co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, Tutorial::Step::END);
  user.SetTutorial(Tutorial::Step::END);
  if (m_Common) m_Common->SetFooterFilterAllOff();
}

Step DebugMenu::ClearQuest(Quest target, int share) {
  Root::Get()->SetConnectingEffect(true);
  co_await FinishTutorial();
  bool isWhole = co_await ClearPremises(target, share);
  // The route starts only after the premises are met. If they fail, the fault has been told
  // already and the run just closes.
  if (isWhole) isWhole = co_await ClearRoute(target, {.share = share});
  co_await EndClearRun(isWhole, "結束", "已通關至指定關卡。");
}

Step DebugMenu::ClearEventQuest(Quest target, int share, bool isSRank) {
  Root::Get()->SetConnectingEffect(true);
  co_await FinishTutorial();
  const bool isWhole = co_await ClearRoute(target, {.share = share, .isEvent = true, .isSRank = isSRank});
  co_await EndClearRun(isWhole, "完了", "指定のクエストまでクリアしました。");
}

Step DebugMenu::ClearQuestTimes(Quest target, int count) {
  Root::Get()->SetConnectingEffect(true);
  bool isWhole = true;
  // Runs beside the loop below and raises m_IsRunStopped on the back key. The loop looks at the
  // flag between two rounds, so a quest that has been started is also finished.
  Routine watch = StartRoutine(WaitForBackKey());
  if (Stages().Get(target->stage_id)->type != QuestType::Local) isWhole = co_await ClearRoute(target, {});
  int done = 0;
  while (done < count && isWhole && !m_IsRunStopped) {
    isWhole = co_await DebugFinishQuest(target, {});
    // A failed round is counted too, but then isWhole is false and the text with the count is not
    // shown.
    ++done;
  }
  // Without this the watch would go on waiting for the key after the run.
  watch.Stop();
  co_await EndClearRun(isWhole, "結束", Format("已將指定關卡通關{0}次", done));
}

// A long run can be ended between two nodes.
Step DebugMenu::WaitForBackKey() {
  // A stop left over from an earlier run must not end this one.
  m_IsRunStopped = false;
  while (!Util::IsPressEscape()) co_await NextFrame();
  m_IsRunStopped = true;
}

// The part of the main road behind which events and hard stages open.
StepOf<bool> DebugMenu::ClearPremises(Quest target, int share) {
  const auto stage = Stages().Get(target->stage_id);
  for (const Quest& area : m_Quests) {
    if (stage->type != QuestType::Event) break;
    if (IsCleared(*area)) continue;
    if (!co_await DebugFinishQuest(area, {.share = share})) co_return false;
    if (area->stage_id > EVENTS_OPEN_AFTER) break;
  }
  // Normal stages and events that are not hard need nothing further.
  if (stage->hard_base_stage < 1) co_return true;
  for (const Quest& area : m_Quests) {
    // The loop ends at the first area beyond HARD_OPENS_AFTER, so it relies on m_Quests being in
    // the order of the road.
    if (area->stage_id > HARD_OPENS_AFTER) break;
    if (IsCleared(*area)) continue;
    if (!co_await DebugFinishQuest(area, {.share = share})) co_return false;
  }
  co_return true;
}

StepOf<bool> DebugMenu::ClearRoute(Quest target, Clearing how) {
  for (const int quest_id : CheckQuestRoot(target->quest_id, Stages(), Nodes())) {
    const Quest area = Nodes().Get(quest_id);
    // Set before the test, so the selected quest follows the route over nodes that are already
    // done.
    UserData::Get()->m_SelectQuest = quest_id;
    if (!IsLeftToDo(*area, how.share, how.isSRank)) continue;
    if (!co_await DebugFinishQuest(area, how)) co_return false;
  }
  co_return true;
}

Step DebugMenu::EndClearRun(bool isWhole, std::string title, std::string text) {
  Root::Get()->SetConnectingEffect(false);
  // After a fault there is no message here, because DebugFinishQuest has shown one.
  if (isWhole) co_await Tell(title, {text});
  // Also after a broken run, since the nodes cleared before the fault stay cleared and may have
  // opened stories.
  if (!UserData::Get()->CheckOpendMainStory().empty()) co_await ReadMainStoryStep();
}

// --- One node ---

StepOf<bool> DebugMenu::DebugFinishQuest(Quest area, Clearing how) {
  // LP and tickets must be there before the quest is started, so a fault in TopUp keeps Win from
  // running.
  std::optional<ClearFault> fault = co_await TopUp(area);
  if (!fault) fault = co_await Win(area, how);
  if (fault) {
    Root::Get()->SetConnectingEffect(false);
    co_await SimpleDialogStep(ClearFaultText(*area, *fault, how.isEvent));
    co_return false;
  }
  // The guides belong to two concerts of the main road, so battles and event runs are finished
  // here.
  if (how.isEvent || !IsConcert(*area)) co_return true;
  if (area->quest_id == TRAILER_QUEST) co_await EndTrailerGuide();
  if (area->quest_id == MAP2_QUEST) co_await EndMap2Guide();
  co_return true;
}

// The LP and the tickets that it costs.
StepOf<std::optional<DebugMenu::ClearFault>> DebugMenu::TopUp(Quest area) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  // LP is filled to the player's maximum, not just to the price. With 5 LP, a price of 20 and a
  // maximum of 30, 25 are added. With a maximum of 15 the quest stays out of reach, which gives
  // LP_LIMIT.
  if (user.stamina < area->stamina) {
    if (!co_await Completes(connect.DebugSetStamina(user.staminaMax))) co_return ClearFault::NO_LP;
    user.AddStamina(user.staminaMax - user.stamina);
    if (user.stamina < area->stamina) co_return ClearFault::LP_LIMIT;
  }

  const auto event = MasterData::Find(&MasterData::mEventList, Stages().Get(area->stage_id)->event_id);
  // The tickets still lacking: a price of 3 with 1 in hand gives 2. A stage without an event row
  // needs none.
  const int missing = event ? area->use_event_ticket - user.HaveItemNum(event->ticket_id) : 0;
  if (!IsConcert(*area) || missing < 1) co_return std::nullopt;
  // The local count grows by the difference, while the server is sent the full price as the new
  // count. Both end at the same number.
  user.GetItem(event->ticket_id, missing);
  const bool isSet = co_await Completes(connect.DebugSetItems({{event->ticket_id, area->use_event_ticket}}));
  // Loaded even if the change was refused, so that the tickets added locally above give way to the
  // server's counts.
  if (co_await Completes(connect.GetItemList())) user.LoadItemListDB(connect.m_ResponseJson);
  co_return isSet ? std::nullopt : std::optional(ClearFault::NO_TICKETS);
}

StepOf<std::optional<DebugMenu::ClearFault>> DebugMenu::Win(Quest area, Clearing how) {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  if (!co_await Completes(StartUnplayed(*area))) co_return ClearFault::START;
  user.SaveTempAvatarDeckInfo();
  user.SaveAvatarForceCancelFlags();

  // The key from the start reply has to go back with FinishQuest. It is read now because the next
  // call replaces m_ResponseJson.
  const int id = area->quest_id, key = connect.m_ResponseJson.getInt("key");
  const bool isBattle = !IsConcert(*area);
  // An event node that has fans already gets no more, unless the full share is asked for. With 300
  // fans and a share of 50 the finish reports 0, and with a share of 100 it reports max_fan.
  const bool keepsFans = how.isEvent && FansOf(*area) > 0 && how.share != 100;
  const int fans = isBattle && !keepsFans ? ShareOfFans(*area, how.share) : 0;
  const int rank = isBattle && how.isSRank ? ScoreRank::S : ScoreRank::B;
  if (!co_await Completes(connect.FinishQuest(id, key, true, 0, fans, 0, false, rank, nullptr)))
    co_return ClearFault::FINISH;

  const auto event = MasterData::Find(&MasterData::mEventList, Stages().Get(area->stage_id)->event_id);
  // The player's data changes only from here on, after the server has accepted the finish. No
  // other call may come in between, because FinishQuestDB and SendAchievement still read the reply
  // to that finish.
  if (!isBattle && event) user.DropItem(event->ticket_id, area->use_event_ticket, false);
  if (isBattle) user.UpdateFan(id, fans);
  user.FinishQuestDB(id, connect.m_ResponseJson);
  user.ClearAllReleaseElement();
  user.ClearMap(id, 0, rank);
  SendAchievement(connect.m_ResponseJson, false);
  co_return std::nullopt;
}

// Right after the call that has failed.
DebugMenu::DialogText DebugMenu::ClearFaultText(const Area& area, ClearFault fault, bool isEvent) {
  const auto text = [&](const char* title, const char* what, const char* why) {
    return DialogText(title, Lines{what + std::to_string(area.quest_id), why});
  };
  // TopUp reports missing tickets only for a concert with an event row, so one wording is enough.
  if (fault == ClearFault::NO_TICKETS)
    return text("エラー", "コンサート", "コンサートチケットが足りません。");
  if (fault == ClearFault::NO_LP)
    return isEvent ? text("エラー", "クエスト", "スタミナが足りません。")
                   : text("錯誤", "關卡", "體力不足。");
  if (fault == ClearFault::LP_LIMIT)
    return isEvent ? text("エラー", "クエスト", "最大値でもスタミナが足りません。")
                   : text("錯誤", "關卡", "體力上限不足。");

  // The result code is that of the latest call. It tells an event that has ended from other
  // failures of the start or the finish.
  const bool isOver = DBConnect::Get()->m_ResultCode == DBConnect::ResultCode::EventEnd;
  const bool atStart = fault == ClearFault::START;
  if (!isEvent) {
    const char* failed = atStart ? "無法開始。" : "無法終止。";
    return text("錯誤", IsConcert(area) ? "演奏會" : "街頭表演", isOver ? "非活動舉辦時間。" : failed);
  }
  const char* over = atStart ? "イベント開催期間外のため開始不可" : "イベント開催期間外のため完了不可";
  const char* failed = atStart ? "開始できませんでした。" : "完了できませんでした。";
  return text("エラー", IsConcert(area) ? "コンサート" : "路上ライブ", isOver ? over : failed);
}

// --- Guides that a player would have met on the way ---

Step DebugMenu::EndTrailerGuide() {
  // A reference into UserData, so the value sent below is the one held there after
  // CheckOneTimeTutorialNext.
  int& step = UserData::Get()->m_OneTimeTrailerStep;
  if (step == Tutorial::OneTimeStep::END) co_return;
  UserData::CheckOneTimeTutorialNext(step);
  co_await SetTutorialStep(Tutorial::TRAILER, step);
}

Step DebugMenu::EndMap2Guide() {
  // A guide that is already at END is not sent again.
  if (UserData::Get()->m_Map2ClearStep == Tutorial::OneTimeStep::END) co_return;
  co_await SetTutorialStep(Tutorial::CHANNEL_MAP2_CLEAR, Tutorial::OneTimeStep::END);
  UserData::Get()->m_Map2ClearStep = Tutorial::OneTimeStep::END;
}

}  // namespace game
