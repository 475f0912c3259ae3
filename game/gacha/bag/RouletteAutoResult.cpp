/*
 * Plays back the results of many turns, one row after the other, and ends with a block of totals.
 * One of the SetReward overloads has to run before Drive and sets the mode: lucky bags fill
 * m_Turns at once, while bingo spins are kept until InitEventData looks up their prizes and lines.
 * ResultStep then adds the rows, the totals and at last the OK button that Drive waits for. The
 * waits between them go through Pause, which m_IsSkipResult cuts short.
 */
#include "game/gacha/bag/RouletteAutoResult.h"

#include "engine/base/Clock.h"
#include "game/assets/data/Address.h"
#include "game/assets/data/SpineMotion.h"
#include "game/event/data/MBingorouletteGroup.h"
#include "game/event/data/MBingorouletteSheets.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/MRouletteDrop.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/StrTable.h"
#include "game/player/TemporaryData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/WaitForOk.h"
#include "game/util/ConstData.h"
#include "game/util/Kinds.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(RouletteAutoResult);

namespace {

constexpr float HOST_WARMS_UP = 0.5f, BLOCK_DELAY = 0.1f, SLOT_DELAY = 0.02f, AFTER_PRIZE = 0.5f,
                AFTER_LINES = 1;
constexpr std::size_t ROW_LINES = 3, TOTAL_SLOTS = 8;

// The index is capped at ROW_LINES: no line gives CATEGORY_OK, two give BINGO_2LINE, and five
// still give BINGO_3LINE.
void PlayLineSound(std::size_t lines) {
  constexpr const char* SOUNDS[] = {Se::CATEGORY_OK, Se::BINGO_1LINE, Se::BINGO_2LINE, Se::BINGO_3LINE};
  PlaySe(SOUNDS[std::min(lines, ROW_LINES)]);
}

// Money, jewels and each item add up in the order in which they first came; cards do not.
void AddToTotals(std::vector<RewardBase>& totals, const RewardBase& prize) {
  // Money and dia both use item_id 0, so a total matches only if the amount in question is already
  // above 0 as well. Money 100, two of item 7 and money 50 become two entries: money 150, then two
  // of item 7.
  const auto add = [&](int RewardBase::* amount, int item_id) {
    const auto same = std::ranges::find_if(
        totals, [&](const RewardBase& total) { return total.*amount > 0 && total.item_id == item_id; });
    RewardBase& total = same != totals.end() ? *same : totals.emplace_back(RewardBase{.item_id = item_id});
    total.*amount += prize.*amount;
  };
  if (prize.money > 0) add(&RewardBase::money, 0);
  if (prize.dia > 0) add(&RewardBase::dia, 0);
  if (prize.item_id > 0) add(&RewardBase::item_num, prize.item_id);
}

}  // namespace

void RouletteAutoResult::Describe(Description& description) {
  description.Field("spinRow", &RouletteAutoResult::m_SpinRow);
  description.Field("totals", &RouletteAutoResult::m_Totals);
}

void RouletteAutoResult::SetUp() {
  DialogScene::SetUp();
  Need<Camera>("Camera/SpineCamera")->SetDepth(m_UICamera->Depth() + 1);
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  m_Window = Need<Animator>("UICanvas/Window");
  m_Window->Need<Label>("label/txt_Title")->SetText(STR_TABLE::EVENT_DIALOG_AUTO_ROULETTE());
  m_Window->Need<Label>("Mask/SkipTicket/txt_SkipTicket")->SetText(STR_TABLE::EVENT_ROULETTE_AUTO_CONTENT());
  m_Counter = m_Window->Need<Label>("Mask/SkipTicket/txt_SkipTicket_Num");
  m_Scroll = m_Window->Need<ScrollArea>("Scroll");
  m_OkButton = m_Window->Need("Btn_OK/button_036_normal");
  m_OkButton->SetActive(false);
  m_ForeButton = Need("UICanvas/Fore");
  // A press hides the button, so it works once, and touches stay off until ResultStep turns them
  // on again at its end.
  m_ForeButton->Get<Button>()->SetOnClick([this] {
    m_ForeButton->SetActive(false);
    m_UICanvasGroup->SetCatchesTouches(false);
    m_IsSkipResult = true;
  });
}

void RouletteAutoResult::Release() {
  m_SpineChara.reset();
  DialogScene::Release();
}

// --- What there is to show ---

void RouletteAutoResult::SetReward(int sheetNum, std::vector<Spin> rouletteResult, int chara_id, int sd_id) {
  m_Mode = Mode::BINGO_EVENT;
  m_SpinSheetNum = sheetNum;
  m_BingoRouletteResult = std::move(rouletteResult);
  std::tie(m_SDCharaID, m_SDID) = std::tuple(chara_id, sd_id);
}

// The drops already hold their prizes, so the turns are built here and InitMain has only the
// background to load. Turns of this kind have no lines. The id from SetItemGachaId is needed as
// well.
void RouletteAutoResult::SetReward(std::vector<Row<MItemGachaDrop::One>> drops, int chara_id, int sd_id) {
  m_Mode = Mode::ITEM_GACHA;
  m_Turns.clear();
  for (const auto& drop : drops) m_Turns.push_back({{drop->money, drop->dia, drop->item_id, drop->item_num}});
  std::tie(m_SDCharaID, m_SDID) = std::tuple(chara_id, sd_id);
}

// Turns the stored spins into turns with the prizes and line rewards of the sheet. If the run, its
// group or the sheet is missing, no turn is added and no stage is loaded, and the dialog goes on
// to empty totals.
void RouletteAutoResult::InitEventData() {
  const MasterData& tables = *MasterData::Get();
  const auto run = TemporaryData::Get()->SelectedEventRun();
  const auto group =
      run && tables.mBingorouletteGroup ? tables.mBingorouletteGroup->Get_FromEvent(run->event_id) : nullptr;
  const auto sheet =
      group ? tables.mBingorouletteSheets->Get_FromBingoAndCount(group->bingoroulette_id, m_SpinSheetNum, 0)
            : nullptr;
  if (!sheet) return Util::Err(Format("The selected event has no bingo sheet {0}", m_SpinSheetNum));
  const auto prizes = tables.mRouletteDrop->GetList(sheet->bingocard_id);
  const LineRewards lines = tables.mBingoDrop->GetList(sheet->bingocard_id);
  for (const Spin& spin : m_BingoRouletteResult) {
    Turn& turn = m_Turns.emplace_back();
    // m_GetPrize counts from 1, so 3 takes prizes[2]. A number outside the list leaves the prize
    // empty instead of reading past its end.
    if (spin.m_GetPrize >= 1 && spin.m_GetPrize <= std::ssize(prizes))
      turn.prize = *prizes[spin.m_GetPrize - 1];
    // The spin earned the lines between the two counts: from 1 before to 3 after, it takes
    // lines[1] and lines[2]. A negative start counts as 0, and the loop also ends with the table's
    // list.
    for (int line = std::max(spin.m_BeforeLine, 0); line < spin.m_AfterLine && line < std::ssize(lines);
         ++line)
      turn.lines.push_back(lines[line]);
  }
  LoadStage(run->event_id);
}

void RouletteAutoResult::LoadStage(int event_id) {
  const auto stage = MasterData::Get()->mMainQuest->GetFromEvent(event_id);
  const auto area =
      stage ? MasterData::Get()->mMainQuestArea->GetStageArea(stage->stage_id, 1, false) : nullptr;
  if (!area) return;
  const auto load = [this](const std::string& sky, const std::string& top) {
    LoadAddressableSprite(OwnLoader(), m_Window->Need<Image>("Mask/BgSky"), sky);
    LoadAddressableSprite(OwnLoader(), m_Window->Need<Image>("Mask/BgTop"), top);
  };
  // A negative live_bg means that the picture names are put together from the area's own fields;
  // otherwise it is the id of a row that names both pictures. The top picture prefers the stage
  // the player has selected and falls back on the stage of the event.
  if (area->live_bg < 0) {
    const auto selected = MasterData::Find(&MasterData::mMainQuest, UserData::Get()->m_SelectStage);
    load(Address::LiveBgSky(area->live_bg_sky, area->season, area->time_zone),
         Address::LiveBgTop((selected ? selected : stage)->asset_id, area->live_bg_top, area->season,
                            area->time_zone));
  } else if (const auto place =
                 MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, area->live_bg)) {
    load(place->sky_, place->top_);
  }
}

void RouletteAutoResult::InitMain() {
  if (m_Mode == Mode::BINGO_EVENT) {
    InitEventData();
  } else if (const auto group = MasterData::Find(&MasterData::mItemGachaGroup, m_ItemGachaId)) {
    LoadAddressableTexture(OwnLoader(), m_Window->Need<RawImage>("Mask/ItemGachaBg"),
                           Address::ItemGachaBg(group->background));
  }
  m_Counter->SetText(Format(STR_TABLE::EVENT_ROULETTE_AUTO_COUNT(), 0));
}

// --- Showing it ---

Step RouletteAutoResult::Drive() {
  // The check comes before anything opens, so a missing id ends the dialog unseen.
  if (m_Mode == Mode::ITEM_GACHA && m_ItemGachaId < 1) {
    Util::Err("ItemGachaId is not set properly.");
    co_return;
  }
  InitMain();
  PlaySe(Se::OPEN);
  co_await Open(m_Window);
  co_await ResultStep();
  co_await WaitForOk(m_OkButton->Get<UIOCommonButton>());
  PlaySe(Se::DECISION);
  // The character is removed before the window starts to close, not together with it. Release
  // resets it again, which does nothing when it is already gone.
  m_SpineChara.reset();
  m_UICanvasGroup->SetCatchesTouches(false);
  co_await Close(m_Window);
}

void RouletteAutoResult::CreateHost() {
  constexpr float SCALE = 54;
  if (m_SDCharaID == 0) return;
  m_SpineChara.emplace(m_Window->Need("Mask/Spine"), m_SDCharaID, m_SDID, ConstData::Layer_Order());
  m_SpineChara->Spine->m_Transform->SetLocalScale(SCALE);
  m_SpineChara->PlayInstrumentsMotion();
}

// Touches and the skip button come on only after the first pause. The OK button appears last, so
// the dialog cannot be confirmed while rows are still being added.
Step RouletteAutoResult::ResultStep() {
  CreateHost();
  co_await Pause(HOST_WARMS_UP);
  m_UICanvasGroup->SetCatchesTouches(true);
  m_ForeButton->SetActive(true);
  for (int index = 0; index < std::ssize(m_Turns); ++index)
    co_await SetRewardListOne(m_Turns[index], index + 1);
  // Clearing the flag lets the totals appear at their own pace even if the rows were skipped. If
  // they were not, the skip button is still there and can shorten the totals.
  m_IsSkipResult = false;
  co_await SetRewardListTotal();

  if (m_SpineChara) {
    m_SpineChara->PlayMotion(SpineMotion::Body::win, SpineMotion::Face::egao, false, true);
    m_SpineChara->SayJoy(OwnLoader());
  }
  // The bar is read only now, when the last block is in and the length of the content is settled.
  m_Scroll->SetMovement(m_Window->Need("ScrollBar")->Active() ? ScrollArea::Movement::ELASTIC
                                                              : ScrollArea::Movement::CLAMPED);
  m_ForeButton->SetActive(false);
  m_UICanvasGroup->SetCatchesTouches(true);
  m_OkButton->SetActive(true);
}

// The flag is tested before each frame, so a skip ends a running wait. Later waits then pass
// without a single frame, and the remaining rows appear together.
Step RouletteAutoResult::Pause(float seconds) {
  for (float waited = 0; waited < seconds && !m_IsSkipResult; waited += clock::FrameSeconds())
    co_await NextFrame();
}

// The captions argument is the path in front of the two caption labels: a row has them under
// "RewardItem/", the totals block has them at its root and passes an empty string.
Ref<Node> RouletteAutoResult::AddBlock(const TemplatePtr& block, const std::string& label,
                                       const char* captions) {
  const Ref<Node> added = Instantiate(block, m_Scroll->Need("Content"));
  added->Need<Label>("SkipCount/Label_txt")->SetText(label);
  added->Need<Label>(Format("{0}txt_Roulette", captions))->SetText(STR_TABLE::EVENT_TXT_ROULETTE());
  added->Need<Label>(Format("{0}txt_Bingo", captions))->SetText(STR_TABLE::EVENT_TXT_BINGO());
  m_Scroll->SetVerticalPosition(0);
  return added;
}

// A slot shows one kind, and dia goes before money, then item, then card. A turn's prize with both
// dia and money shows only the dia here, though the totals count both.
void RouletteAutoResult::UpdateReward(Node& slot, const RouletteRewardOne& reward) {
  slot.SetActive(true);
  const Ref<RewardIcon> icon = slot.Get<RewardIcon>();
  if (reward.dia >= 1) return icon->Show(OwnLoader(), ItemType::DIA, 0, reward.dia);
  if (reward.money >= 1) return icon->Show(OwnLoader(), ItemType::MONEY, 0, reward.money);
  if (reward.item_id >= 1) return icon->Show(OwnLoader(), ItemType::ITEM, reward.item_id, reward.item_num);
  if (reward.card_id >= 1) icon->Show(OwnLoader(), ItemType::CARD, reward.card_id, 0);
}

// The turn is taken by value, so the coroutine keeps its own copy across the pauses. A row with
// two lines takes about 0.1 + 0.02 + 2 * 0.02 + 1 = 1.16 seconds; one without lines takes about
// 0.62.
Step RouletteAutoResult::SetRewardListOne(Turn turn, int number) {
  m_Counter->SetText(Format(STR_TABLE::EVENT_ROULETTE_AUTO_COUNT(), number));
  const Ref<Node> slots = AddBlock(m_SpinRow, Format("第{0}次", number), "RewardItem/")->Need("RewardItem");
  co_await Pause(BLOCK_DELAY);
  UpdateReward(*slots->Need("Roulette"), turn.prize);
  co_await Pause(SLOT_DELAY);
  // A row has three line slots. Further lines are not shown here, but they still go into the
  // totals.
  for (std::size_t line = 0; line < std::min(turn.lines.size(), ROW_LINES); ++line) {
    slots->Need("txt_Bingo")->SetActive(true);
    UpdateReward(*slots->Need(Format("Bingo_{0}", line + 1)), *turn.lines[line]);
    co_await Pause(SLOT_DELAY);
  }
  // After a skip the rows come all at once, so their sounds are left out. The totals play theirs
  // in either case.
  if (!m_IsSkipResult) PlayLineSound(turn.lines.size());
  co_await Pause(turn.lines.empty() ? AFTER_PRIZE : AFTER_LINES);
}

Step RouletteAutoResult::SetRewardListTotal() {
  constexpr float WITH_LINES = 236;  // its height
  std::vector<RouletteRewardOne> prizes;
  LineRewards lines;
  for (const Turn& turn : m_Turns) {
    AddToTotals(prizes, turn.prize);
    lines.insert(lines.end(), turn.lines.begin(), turn.lines.end());
  }
  const Ref<Node> block = AddBlock(m_Totals, STR_TABLE::QUEST_SKIP_TOTAL_RESLUT(), "");
  if (!lines.empty()) block->SetHeight(WITH_LINES);
  // The block may have grown since AddBlock set the scroll position, so it is set again.
  m_Scroll->SetVerticalPosition(0);
  co_await Pause(BLOCK_DELAY);
  // There are eight slots for prizes and eight for lines; anything beyond that is left out of the
  // view. Lines are not added up, so each takes a slot of its own.
  for (std::size_t index = 0; index < std::min(prizes.size(), TOTAL_SLOTS); ++index) {
    UpdateReward(*block->Need(Format("RewardItem_Roulette/{0}", index + 1)), prizes[index]);
    co_await Pause(SLOT_DELAY);
  }
  for (std::size_t index = 0; index < std::min(lines.size(), TOTAL_SLOTS); ++index) {
    const Ref<Node> slot = block->Need(Format("RewardItem_Bingo/{0}", index + 1));
    block->Need("txt_Bingo")->SetActive(true);
    slot->Need<Label>("Text")->SetText(
        Format(STR_TABLE::EVENT_AUTO_RESULT_BINGO_COUNT(), Util::HanToZenNum(lines[index]->line)));
    UpdateReward(*slot, *lines[index]);
    co_await Pause(SLOT_DELAY);
  }
  PlayLineSound(lines.size());
}

}  // namespace game
