/*
 * Lets a tester play quests or mark them as cleared, through three editors: up to a node, up to a
 * node of an event, and one node many times. They share m_Quests and m_QuestIndex, which are
 * refilled when an editor opens, and SelectedQuest turns them into the current node or null. A
 * clear button stores its fan share before it raises the request, and the waiting loop reads it
 * back. After each request the texts are drawn again, because playing or clearing can change the
 * marks.
 */
#include "game/debug/data/EditorLists.h"
#include "game/debug/kit/Stepper.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/Root.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/ScoreRank.h"
#include "game/quest/detail/QuestDetail.h"
#include "game/util/Clocks.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Quests = std::vector<Row<MMainQuestArea::One>>;

// 0 when the node's stage is not in the table.
int TypeOf(const MMainQuestArea::One& node) {
  const auto stage = Stages().Get(node.stage_id);
  return stage ? stage->type : 0;
}

// Nodes without a stage are dropped even if the test would accept them. SelectEvent's test and
// ShowQuest rely on this: they use the stage without a null check.
template <class Test>
Quests ListedQuests(Test isListed) {
  const auto counts = [&](const MMainQuestArea::One& node) {
    return Stages().Get(node.stage_id) && isListed(node);
  };
  return SortedBy(Nodes().Where(counts), &MMainQuestArea::One::index);
}

// 0 for an empty list too, so that it can serve as the upper bound of a clamp that starts at 0.
// The size is cast before the subtraction, which would wrap round in an unsigned type.
int LastPlace(const Quests& quests) {
  return std::max(0, static_cast<int>(quests.size()) - 1);
}

// With the nodes at 0 and 1 cleared and the one at 2 not, this gives 2; if the whole list is
// cleared or empty it gives otherwise.
int FirstNotCleared(const Quests& quests, int otherwise) {
  const auto place = std::ranges::find_if(
      quests, [](const auto& node) { return !UserData::Get()->IsClearMap(node->quest_id); });
  return place == quests.end() ? otherwise : static_cast<int>(place - quests.begin());
}

}  // namespace

// --- What the three editors share ---

DebugMenu::Quest DebugMenu::SelectedQuest() const {
  return m_Quests.empty() ? nullptr : m_Quests[m_QuestIndex];
}

// Starts at the first node not cleared yet, or at the last one if none is left. The panel must be
// open, as the controls are looked up in it.
void DebugMenu::BindQuestList(Quests quests, const char* clearedMark) {
  m_Quests = std::move(quests);
  m_QuestIndex = FirstNotCleared(m_Quests, LastPlace(m_Quests));
  m_ClearedMark = clearedMark;
  BindFastStepper("Window/Num", [this](int by) {
    // Stops at both ends, unlike the event editor, where the index wraps round.
    m_QuestIndex = std::clamp(m_QuestIndex + by, 0, LastPlace(m_Quests));
    ShowQuest();
  });
  BindRequest("Window/PlayButton", Request::PLAY);
  ShowQuest();
}

void DebugMenu::BindClearButtons() {
  // The share is also the number in the button's name: 50 belongs to ClearButton50.
  for (const int share : {0, 50, 100}) {
    m_Panel->Need<UIOCommonButton>(Format("Window/ClearButton{0}", share))->SetOnClick([this, share] {
      m_FanShare = share;
      m_Request = Request::CLEAR;
    });
  }
}

void DebugMenu::ShowQuest() {
  const Quest node = SelectedQuest();
  // Blanked first, so that an empty list doesn't leave the texts of an earlier node.
  for (const char* path : {"Window/Stage", "Window/Area", "Window/Num/Text", "Window/Name"})
    SetText(path, "");
  if (!node) return;
  // Local nodes get no mark even when they are cleared.
  const bool isMarked = UserData::Get()->IsClearMap(node->quest_id) && TypeOf(*node) != QuestType::Local;
  SetText("Window/Stage", Format("Stage {0}", node->stage_id));
  SetText("Window/Area", Format("Area {0}", node->area_id));
  SetText("Window/Num/Text", std::to_string(node->quest_id));
  SetText("Window/Name", Format("{0}\n{1}\n{2}{3}", Stages().Get(node->stage_id)->name, node->name,
                                node->map_name, isMarked ? m_ClearedMark : ""));
}

// For real, but it leaves no record.
Step DebugMenu::PlayQuest(Quest quest) {
  UserData& user = *UserData::Get();
  // The selection is set before the scene starts, since DriveSubScene is given no quest.
  user.m_SelectStage = quest->stage_id;
  user.m_SelectArea = quest->area_id;
  user.m_SelectQuest = quest->quest_id;
  // The tutorial counts as ended only while the quest runs; the player's real step is put back
  // afterwards. The debug flag is likewise on just for the scene, so both must be restored after
  // the wait.
  const int step = user.m_TutorialStep;
  user.SetTutorial(Tutorial::Step::END);
  DebugFlag::On(DebugFlag::Type::QUEST_ALONE_MODE);
  co_await DriveSubScene<QuestDetail>();
  DebugFlag::Off(DebugFlag::Type::QUEST_ALONE_MODE);
  user.SetTutorial(step);
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
}

// --- Up to a node ---

Step DebugMenu::QuestEditStep() {
  OpenPanel("QuestEdit");
  BindClearButtons();
  BindQuestList(ListedQuests([](const auto& node) {
                  return TypeOf(node) == QuestType::Main || TypeOf(node) == QuestType::Event;
                }),
                "(已完成)");

  // The redraw is the loop's last expression, so continue reaches it as well.
  for (Request request; (request = co_await NextRequest()) != Request::BACK; ShowQuest()) {
    const Quest quest = SelectedQuest();
    if (!quest) continue;
    if (request == Request::PLAY) {
      co_await PlayQuest(quest);
    } else {
      // Copied before the question is asked, because m_FanShare is a member that another press of
      // a clear button would overwrite.
      const int share = m_FanShare;
      if (!co_await AskToClearQuest(quest)) co_return;
      co_await ClearQuest(quest, share);
    }
  }
  // Reached only by leaving with BACK. Declining the question above returns at once and skips both
  // guides.
  if (UserData::Get()->IsClearMap(TRAILER_QUEST)) co_await EndTrailerGuide();
  if (UserData::Get()->IsClearStage(HARD_OPENS_AFTER)) co_await EndMap2Guide();
}

// --- Up to a node of an event ---

Step DebugMenu::EveQueEditStep() {
  auto runs = OrEmpty(MasterData::Get()->mEventSchedule).Rows();
  std::ranges::stable_sort(runs, {}, [](const auto& run) { return run->event_end.ToDayInt(); });
  // Moves to the first run that hasn't ended, or to the last one if all have. With ends on days
  // 10, 20 and 30 and today being day 15, place becomes 1.
  int place = 0;
  while (place + 1 < std::ssize(runs) && runs[place]->event_end < Util::JapaneseDate()) ++place;
  // Changing the event replaces m_Quests, so the event is selected before the quest is drawn.
  const auto stepEvent = [&](int by) {
    place = WrappedIndex(place, by, runs.size());
    if (!runs.empty()) SelectEvent(*runs[place]);
    ShowEventQuest();
  };
  const auto stepQuest = [this](int by) {
    m_QuestIndex = WrappedIndex(m_QuestIndex, by, m_Quests.size());
    ShowEventQuest();
  };

  bool isSRank = false;
  OpenPanel("EventQuestEdit");
  for (const auto& [name, by] : {std::pair("Minus", -1), std::pair("Plus", 1)}) {
    // The event stepper is held by reference and lives in this coroutine's frame, as do the runs
    // and the place it changes. The quest stepper touches only members, so a copy is enough.
    m_Panel->Need<UIOCommonButton>(Format("Window/Num/{0}", name))->SetOnClick([&stepEvent, by] {
      stepEvent(by);
    });
    m_Panel->Need<UIOCommonButton>(Format("Window/Quest/{0}", name))->SetOnClick([stepQuest, by] {
      stepQuest(by);
    });
  }
  BindCheck("Window/SRankButton", isSRank);
  BindRequest("Window/PlayButton", Request::PLAY);
  BindClearButtons();
  // Without any runs SelectEvent isn't called, and the list of an earlier editor would still be
  // shown and playable.
  m_Quests.clear();
  m_QuestIndex = 0;
  // Comes after OpenPanel, because selecting an event writes its name into the panel.
  stepEvent(0);

  for (Request request; (request = co_await NextRequest()) != Request::BACK; ShowEventQuest()) {
    const Quest quest = SelectedQuest();
    if (!quest) continue;
    if (request == Request::PLAY) {
      co_await PlayQuest(quest);
      continue;
    }
    const int share = m_FanShare;
    // Clearing also ends an unfinished tutorial, so consent is asked for first; a no leaves the
    // editor.
    if (UserData::Get()->m_TutorialStep < Tutorial::Step::END) {
      if (!co_await Ask({"", "チュートリアルも終了させますが", "よろしいですか？"})) co_return;
    }
    co_await ClearEventQuest(quest, share, isSRank);
  }
}

void DebugMenu::SelectEvent(const MEventSchedule::One& run) {
  const auto isOfEvent = [&](const auto& node) {
    return Stages().Get(node.stage_id)->event_id == run.event_id;
  };
  // Sorted again by quest_id, the order ShowEventQuest needs to tell NORMAL from HARD.
  m_Quests = SortedBy(ListedQuests(isOfEvent), &MMainQuestArea::One::quest_id);
  // If the whole event is cleared, the old position is kept as far as the new list allows: 7
  // becomes 4 in a list of 5.
  m_QuestIndex = FirstNotCleared(m_Quests, std::min(m_QuestIndex, LastPlace(m_Quests)));
  SetText("Window/Num/Text", run.name);
}

void DebugMenu::ShowEventQuest() {
  const UserData& user = *UserData::Get();
  const Quest node = SelectedQuest();
  for (const char* path : {"Window/Stage", "Window/Area", "Window/Quest/Text", "Window/Name"})
    SetText(path, "");
  if (!node) return;
  // The lowest stage_id is taken as the NORMAL stage. If it has 10 nodes, positions 0 to 9 read
  // NORMAL and later ones HARD, which holds as long as its nodes come first by quest_id.
  const int firstStage = std::ranges::min(m_Quests, {}, &MMainQuestArea::One::stage_id)->stage_id;
  const auto normalNodes = std::ranges::count(m_Quests, firstStage, &MMainQuestArea::One::stage_id);
  SetText("Window/Stage", Format("Stage {0}", node->stage_id));
  SetText("Window/Area", Format("Area {0}", node->area_id));
  SetText("Window/Quest/Text", std::to_string(node->quest_id));
  // The rate is a fraction, so 0.5 is shown as 50%. A best rank above B is shown as S, and the
  // rest as B.
  SetText("Window/Name", Format("{0} {1}{2}\nファン獲得率：{3}%\nスコアランク：{4}",
                                m_QuestIndex < normalNodes ? "NORMAL" : "HARD", node->map_name,
                                user.IsClearMap(node->quest_id) ? "<color=#FF0000FF>(済)</color>" : "",
                                ToInt(user.GetQuestFanCompleteRate(node) * 100),
                                user.BestQuestClearRank(node->quest_id) > ScoreRank::B ? "S" : "B"));
}

// --- One node many times ---

Step DebugMenu::QuestCountStep() {
  int count = 0;
  bool isAtLocal = false;
  OpenPanel("QuestCountEdit");
  BindQuestList(ListedQuests([](const auto&) { return true; }), "(済)");
  BindPicker(
      "Window/QuestCount", [&] { return count; },
      [&](int by) {
        // A step that would reach 0 or less is ignored, not cut off: at 5, a step of -10 leaves 5.
        // The count starts at 0 but can't return there once raised. The 64-bit sum avoids
        // overflow.
        if (const int next = ClampToInt(std::int64_t{count} + by); next > 0) count = next;
      });
  SetText("Window/LocalButton/Text", "主線關卡");
  m_Panel->Need<UIOCommonButton>("Window/LocalButton")->SetOnClick([this, &isAtLocal] {
    const auto local =
        std::ranges::find_if(m_Quests, [](const Quest& node) { return TypeOf(*node) == QuestType::Local; });
    // Without a local node the button does nothing, and its caption stays as it is.
    if (local == m_Quests.end()) return;
    isAtLocal = !isAtLocal;
    // Jumps to the first local node, and on the next press back to the start of the list.
    m_QuestIndex = isAtLocal ? static_cast<int>(local - m_Quests.begin()) : 0;
    SetText("Window/LocalButton/Text", isAtLocal ? "當地限定關卡" : "主線關卡");
    ShowQuest();
  });

  // Leaves on a request other than PLAY, which on this panel is BACK.
  while (co_await NextRequest() == Request::PLAY) {
    if (const Quest quest = SelectedQuest()) co_await ClearQuestTimes(quest, count);
    ShowQuest();
  }
}

}  // namespace game
