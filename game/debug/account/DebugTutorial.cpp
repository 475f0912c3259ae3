// Moves the account to a chosen step of the first run, with the quests, stories and cards that lie before it.
#include "game/card/data/MCard.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/QuestStart.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/StoryGains.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/quest/data/ScoreRank.h"
#include "game/server/DBConnect.h"
#include "game/title/FirstRunCards.h"

namespace game {
namespace {

namespace At = Tutorial::Step;

// The plus and minus buttons walk the rows in this order. The quests are counted from id 1: the
// row of MAP_8_TOP has 8, so SkipTutorial goes through quests 1 to 8 for it.
constexpr struct Target {
  int step;
  const char* title;
  int quests;  // that are cleared by then
} TARGETS[] = {
    {At::STORY_1, "第一幕開場協奏曲", 0},
    {At::STORY_2, "第二幕的訪客", 0},
    {At::STORY_3, "第三幕奇想曲", 0},
    {At::OP_MOVIE, "OP影片", 0},
    {At::HOME_FIRST, "關卡1-1", 0},
    {At::MAP_2_TOP, "關卡1-2", 1},
    {At::MAP_3_TOP, "關卡1-3", 2},
    {At::GET_CARD_1, "卡片養成", 3},
    {At::PRE_GACHA_2_STORY, "重新招募", 3},
    {At::MISSION, "主頁開放", 3},
    {At::MAP_5_TOP, "第四幕琶音練習(關卡1-5)", 4},
    {At::MAP_6_TOP, "第五幕的卡農(關卡1-6)", 5},
    {At::MAP_7_TOP, "第六幕不協和音(關卡1-7)", 6},
    {At::MAP_8_TOP, "第七幕的間奏(關卡1-9)", 8},
    {At::MAP_9_TOP, "第八幕三和弦(關卡1-11)", 10},
    {At::MAP_10_TOP, "第九幕的過渡樂句(關卡1-13)", 12},
    {At::PRE_GIFT, "第十幕練習進行曲(關卡1-16)", 15},
    {At::STAGE_1_CLEAR, "終幕收尾的序曲(第１章通關)", 16},
    {At::END, "新手教學結束", 16},
};

// Each counts as read after its step.
constexpr struct {
  int step, story;
} STORIES[] = {{At::MAP_5_TOP, 6000},   {At::MAP_6_TOP, 7000},   {At::MAP_7_TOP, 8000},
               {At::MAP_8_TOP, 9000},   {At::MAP_8_TOP, 9001},   {At::MAP_9_TOP, 10000},
               {At::MAP_10_TOP, 11000}, {At::MAP_11_TOP, 12000}, {At::MAP_101_FORMATION, 13000}};
constexpr int STORY_THAT_MOVES_THE_GUIDE = 11000;

// Whose cards the guides expect in the first three slots.
constexpr int FIRST_MEMBERS[] = {1, 4, 2};

std::string NameOfStep(int step) {
  const auto named = std::ranges::find(Tutorial::Steps(), step, &Tutorial::NamedStep::step);
  return named == Tutorial::Steps().end() ? std::to_string(step) : named->name;
}

// A card without a date gets a number above the dated ones, so it comes last where the oldest is
// sought.
int ReleaseDay(const MCardOne& card) {
  constexpr int WITHOUT_DATE = 99999999;
  return card.implementation ? card.implementation->ToDayInt() : WITHOUT_DATE;
}

// The character's plainest card that the player lacks; or else the oldest of anybody. 0 when there is none.
int ChooseCard(int chara_id, const std::vector<int>& chosen) {
  constexpr int NEVER = 20990101;
  std::vector<Row<MCardOne>> lacking = MasterData::Get()->mCard->Rows();
  // The date is tested for first because ReleaseDay gives 99999999 for none, which would pass as
  // NEVER; undated cards stay in the choice.
  std::erase_if(lacking, [&](const Row<MCardOne>& card) {
    return UserData::Get()->GetHaveCard_id_check(card->card_id) ||
           std::ranges::count(chosen, card->card_id) > 0 ||
           (card->implementation && ReleaseDay(*card) >= NEVER);
  });
  // The pairs compare by their first part, and false comes before true, so a card of the character
  // beats those of others. The second part is the rarity among the character's own cards and the
  // release day among the rest: (false, 3) wins over (true, 20200101).
  const auto best = std::ranges::min_element(lacking, {}, [chara_id](const Row<MCardOne>& card) {
    const bool isOwn = card->chara_id == chara_id;
    return std::pair(!isOwn, isOwn ? card->rarity : ReleaseDay(*card));
  });
  return best == lacking.end() ? 0 : (*best)->card_id;
}

Step PushStartingCards(int target) {
  UserData* user = UserData::Get();
  // The slot of GACHA_1_CARD is left alone until the target lies beyond GET_CARD_1. If that slot
  // is 3, a target of GET_CARD_1 looks at slots 1 and 2 only.
  const int slots = Tutorial::GACHA_1_CARD_SLOT - (target > At::GET_CARD_1 ? 0 : 1);
  std::vector<int> cards;
  for (int slot = 1; slot <= slots; ++slot) {
    if (user->GetHave(slot)) continue;
    // The cards picked so far are passed in because the player's own list does not hold them yet,
    // and one card could be chosen twice. A 0 is not pushed.
    if (const int card = ChooseCard(FIRST_MEMBERS[slot - 1], cards)) cards.push_back(card);
  }
  if (cards.empty()) co_return;
  co_await Checked(DBConnect::Get()->DebugPushCards(cards));
  // SkipTutorial looks up a card's slot next, so the local list has to take in the new cards
  // first.
  user->LoadCardListDB(co_await Checked(DBConnect::Get()->GetCardList()));
}

}  // namespace

// The buttons choose a row of TARGETS; DONE then hands it to SkipTutorial, which sees to cards,
// quests and stories before it stores the step.
class DebugTutorial : public DebugTool {
  enum class MainExec { NONE = 0, CLOSE = 1, APPER = 2, DONE = 3 };

  void InitMain();
  void SetStep(int index);
  Step MainStep() override;
  Step ExecStep();
  StepOf<bool> SkipTutorial(Target target);  // whether the step has been stored
  Step WarnOfSlots();
  Step SkipQuest(int quest_id);
  Step SkipStory(int story_id);

  int m_StepIndex = 0;
  MainExec m_MainExec = MainExec::NONE;
};

ENGINE_COMPONENT(DebugTutorial);

void DebugTutorial::InitMain() {
  m_UIObj->Need<Label>("NowStepText")->SetText(NameOfStep(UserData::Get()->m_TutorialStep));
  SetStep(m_StepIndex);
  BindButton(m_Canvas, "Back", m_MainExec, MainExec::APPER);
  BindButton(m_UIObj, "CloseButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_UIObj, "DoneButton", m_MainExec, MainExec::DONE);
  m_UIObj->Need<UIOCommonButton>("MinusButton")->SetOnClick([this] { SetStep(m_StepIndex - 1); });
  m_UIObj->Need<UIOCommonButton>("PlusButton")->SetOnClick([this] { SetStep(m_StepIndex + 1); });
}

void DebugTutorial::SetStep(int index) {
  // The ends hold instead of wrapping: with 19 rows the index stays within 0 and 18, and minus at
  // 0 changes nothing.
  m_StepIndex = std::clamp(index, 0, static_cast<int>(std::size(TARGETS)) - 1);
  m_UIObj->Need<Label>("StepText")->SetText(TARGETS[m_StepIndex].title);
}

Step DebugTutorial::MainStep() {
  InitMain();
  return ServeCommands(m_MainExec, [this] { return ExecStep(); });
}

Step DebugTutorial::ExecStep() {
  m_UIObj->SetActive(true);
  if (m_MainExec != MainExec::DONE) co_return;
  const Ref<Node> cover = m_Canvas->Need("Connect");
  cover->SetActive(true);
  const bool isStored = co_await SkipTutorial(TARGETS[m_StepIndex]);
  cover->SetActive(false);
  if (isStored) co_await ConnectErrorDialogStep(DialogText("新手教學設定結束", "為配合新手教學，將回到標題"));
}

StepOf<bool> DebugTutorial::SkipTutorial(Target target) {
  DBConnect* connect = DBConnect::Get();
  // Kept from before the calls, since PushFirstRunCards needs the step the account came from.
  const int start = UserData::Get()->m_TutorialStep;
  co_await PushStartingCards(target.step);
  // Gives up before quests, stories or the step are touched; cards pushed just above remain.
  if (UserData::Get()->GetCardSlot(Tutorial::GACHA_1_CARD) != Tutorial::GACHA_1_CARD_SLOT) {
    co_await WarnOfSlots();
    co_return false;
  }
  // The lessons about growth teach with it and offer nothing else to tap.
  if (target.step <= At::SKILL_ROAD_PUSHED_COST)
    co_await connect->DebugResetCardParams({Tutorial::GACHA_1_CARD_SLOT});
  // Has to precede the loop, or it would undo the quests cleared there.
  co_await connect->DebugResetQuest();
  for (int quest = 1; quest <= target.quests; ++quest) co_await SkipQuest(quest);
  for (const auto& [step, story] : STORIES) {
    // The comparison is strict: for a target of MAP_8_TOP, stories 9000 and 9001 are not read here
    // because their step equals it.
    if (step < target.step) co_await SkipStory(story);
  }
  if (start < target.step) co_await PushFirstRunCards(start);
  // Comes last, because the call for STORY_THAT_MOVES_THE_GUIDE carries a step for the same
  // channel, and the target has to be the one that stands.
  co_await Checked(connect->SetTutorialStep(Tutorial::CHANNEL_MAIN, target.step));
  co_return true;
}

Step DebugTutorial::WarnOfSlots() {
  const auto owner = MasterData::Find(&MasterData::mChara, FIRST_MEMBERS[Tutorial::GACHA_1_CARD_SLOT - 1]);
  const std::string text = Format(
      "{0}のNカードのスロットIDが仕様と異なります。|チュートリアル中に進行不能になる可能性があります。|"
      "チュートリアルの確認は|アカウントリセットからお願いいたします",
      owner ? owner->name : "");
  return SimpleDialogStep(DialogText("注意", std::string_view(text)));
}

// One that the server refuses is passed over.
Step DebugTutorial::SkipQuest(int quest_id) {
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  const Row<MMainQuestArea::One> area = MasterData::Find(&MasterData::mMainQuestArea, quest_id);
  // An id without a row is passed over as well, before any call is made.
  if (!area) co_return;
  if (user->stamina < area->stamina) {
    co_await connect->DebugSetStamina(user->staminaMax);
    // The local value follows only when the server has accepted the refill: 3 of 20 gets 17 added.
    if (connect->IsCompleted()) user->AddStamina(user->staminaMax - user->stamina);
  }
  // Stays 0 when the start is refused; the finish is still tried.
  int key = 0;
  co_await StartUnplayed(*area);
  if (connect->IsCompleted()) {
    user->SaveTempAvatarDeckInfo();
    user->SaveAvatarForceCancelFlags();
    // Has to be read now, as the reply of FinishQuest takes the place of this one.
    key = connect->m_ResponseJson.getInt("key");
  }
  co_await connect->FinishQuest(quest_id, key, true, 0, 0, 0, false, ScoreRank::B, nullptr);
  // The clear enters the local data only below here, so a refused finish records none.
  if (!connect->IsCompleted()) co_return;
  user->FinishQuestDB(quest_id, connect->m_ResponseJson);
  user->ClearAllReleaseElement();
  if (area->area_type != AreaType::CONCERT) user->UpdateFan(quest_id, 0);
  user->ClearMap(quest_id, 0, ScoreRank::B);
  SendAchievement(connect->m_ResponseJson, false);
}

Step DebugTutorial::SkipStory(int story_id) {
  constexpr int MAIN = StoryType::MAIN;
  DBConnect* connect = DBConnect::Get();
  const int isFirst = UserData::Get()->IsReadStory(MAIN, story_id) ? 0 : 1;
  Step call = story_id == STORY_THAT_MOVES_THE_GUIDE
                  ? connect->TutorialReadStory(MAIN, story_id, isFirst, {}, {}, {}, Tutorial::CHANNEL_MAIN,
                                               At::BATTLE_10_END)
                  : connect->ReadStory(MAIN, story_id, isFirst, {}, {}, {});
  const JSON2Object reply = co_await Checked(std::move(call));
  StoryGains::Take(reply, MAIN, story_id);
  SendAchievement(reply, false);
}

}  // namespace game
