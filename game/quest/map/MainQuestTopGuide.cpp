/*
 * Leads a new player through the first run, driven by UserData's m_TutorialStep.
 * Tutorial_Navigation walks the GUIDE table once and runs the rows that match the current step,
 * either as a story or through Tutorial_Row. Most helpers end by moving the step on or by setting
 * m_CommonStatus, which ends the pass and sends the player to another screen. Where a step also
 * grants something, the request to the server carries the next step with it, and the local step
 * follows after the reply. The last two functions are for tests of the ninth stage.
 */
#include "game/assets/ServerAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/master/MasterData.h"
#include "game/player/BattleDeck.h"
#include "game/player/ClearMapInfo.h"
#include "game/player/HaveCard.h"
#include "game/player/OpendStory.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/server/calls/TutorialCalls.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/UIHelper.h"
#include "game/util/DebugFlag.h"

namespace game {
namespace {

namespace At = Tutorial::Step;
namespace Words = Tutorial::FacialMessage;
namespace HowTo = Tutorial::HowTo;
using Story = Tutorial::Story;

struct GuideRow {
  int step;
  const Story* story = nullptr;  // the row only plays this
  bool isLast = false;           // the pass ends with it
};

// One pass, in this order: a row that moves the step on hands over to the rows below it, and to no others.
const GuideRow GUIDE[] = {
    {At::QUEST_TOP},
    {At::MAP_2_TOP},
    {At::MAP_3_TOP, &Story::MAIN_1_4_3},
    {At::MAP_3_START},
    {At::GET_CARD_1},
    {At::GET_CARD_2},
    {At::PRE_GACHA_2_STORY, &Story::MAIN_1_6},
    {At::PRACTICE_START, nullptr, true},
    {At::SET_DEFAULT_DECK},
    {At::PRE_GACHA_2, nullptr, true},
    {At::PUSH_GIFT_ITEM},
    {At::MAP_5_TOP, &Story::MAIN_1_7},
    {At::RELEASE_TRANSITION, nullptr, true},
    {At::WALK},
    {At::MAP_6_TOP, &Story::MAIN_1_8},
    {At::MAP_7_TOP, &Story::MAIN_1_9},
    {At::MAP_8_TOP, &Story::MAIN_1_10_1},
    {At::MAP_9_TOP, &Story::MAIN_1_11},
    {At::MAP_10_TOP, &Story::MAIN_1_12},
    {At::PRE_SKILL_ROAD, nullptr, true},
    {At::PRE_GIFT},
    {At::GET_GIFT},
    {At::MAP_11_TOP},
    {At::STAGE_1_CLEAR, &Story::MAIN_1_14},
    {At::PRE_NEXT_STAGE},
    {At::NEXT_STAGE},
    {At::MAP_102_TOP, &Story::MAIN_2_2, true},
};

constexpr float SHORT_PAUSE = 0.2f;
constexpr float FROM_ABOVE = 180, FROM_THE_LEFT = -90;

}  // namespace

Step MainQuestTop::Tutorial_Navigation() {
  for (const GuideRow& row : GUIDE) {
    // Read anew for each row, because the row before may have moved it.
    if (UserData::Get()->m_TutorialStep != row.step) continue;
    co_await (row.story ? Tutorial_Story(*row.story) : Tutorial_Row(row.step));
    // A status of 1 or more asks for another screen, so no further row may start on this map.
    if (row.isLast || m_CommonStatus >= 1) co_return;
  }
}

Step MainQuestTop::Tutorial_Row(int step) {
  switch (step) {
    case At::QUEST_TOP:
      co_await Seconds(PAUSE);
      co_await HowToPlayStep(HowTo::QUEST_TOP_1);
      co_await Seconds(SHORT_PAUSE);
      co_await Tutorial_Say(Words::QUEST_TOP_1);
      co_return co_await Tutorial_NavigationMapPoint(Tutorial::QUEST_1);
    case At::MAP_2_TOP:
      co_await Seconds(PAUSE);
      co_await Tutorial_Say(Words::QUEST_TOP_2);
      co_return co_await Tutorial_NavigationMapPoint(Tutorial::QUEST_2);
    case At::MAP_3_START:
      co_await Seconds(PAUSE);
      co_await Tutorial_Say(Words::QUEST_TOP_3);
      co_return co_await Tutorial_NavigationMapPoint(Tutorial::QUEST_3);
    case At::GET_CARD_1:
      // The cover raised here is lowered only by the story of GET_CARD_2. The plain StoryStep
      // reports no step; Tutorial_PushCard's request in Tutorial_GetTutorialCard does that.
      RaiseCover();
      co_await StoryStep(Story::MAIN_1_5_1, [this] { m_CoverWhiteObj->SetActive(true); });
      co_return co_await Tutorial_GetTutorialCard();
    case At::GET_CARD_2:
      // A pass can also begin at this row, so LowerCover may run without a RaiseCover before it.
      co_return co_await Tutorial_Story(Story::MAIN_1_5_2, [this] { LowerCover(); });
    case At::PRACTICE_START:
      // Nothing in this case calls TutorialNext, unlike PRE_SKILL_ROAD, which leads to the same
      // footer button and then moves the step on.
      co_await Tutorial_Say(Words::QUEST_TOP_4);
      co_return co_await Tutorial_NavigationCard();
    case At::SET_DEFAULT_DECK:
      co_return co_await Tutorial_SetDefaultDeck();
    case At::PRE_GACHA_2:
      co_return co_await Tutorial_PreGacha2Step();
    case At::PUSH_GIFT_ITEM:
      co_return co_await Tutorial_PushGift();
    case At::RELEASE_TRANSITION:
      co_return co_await Tutorial_ReleaseTransitionStep();
    case At::WALK:
      co_return co_await Tutorial_NavigationWalk();
    case At::PRE_SKILL_ROAD:
      co_await Tutorial_Say(Words::PRE_SKILL_ROAD);
      co_await Tutorial_NavigationCard();
      co_return UserData::Get()->TutorialNext();
    case At::PRE_GIFT:
      co_await Seconds(PAUSE);
      co_await HowToPlayStep(HowTo::PRE_CONCERT);
      co_return co_await Tutorial_Story(Story::MAIN_1_13);
    case At::GET_GIFT:
      co_return co_await Tutorial_GiftStep();
    case At::MAP_11_TOP:
      co_await Seconds(PAUSE);
      co_return co_await Tutorial_NavigationMapPoint(Tutorial::QUEST_11);
    case At::PRE_NEXT_STAGE:
      co_await Tutorial_Say(Words::CONCERT_CLEAR);
      co_await Seconds(PAUSE);
      // During the first run StageClear returns after the band, and any notice about the hard
      // twin, so moving to the next stage is left to the NEXT_STAGE row.
      co_await StageClear();
      co_await HowToPlayStep(HowTo::CONCERT_CLEAR_2);
      co_return co_await Tutorial_RecordNext();
    case At::NEXT_STAGE:
      co_await Tutorial_NavigationNextStage();
      co_return co_await Tutorial_RecordNext();
  }
}

// --- What many rows do ---

// The server hears of the next step together with the reading.
Step MainQuestTop::Tutorial_Story(Tutorial::Story story, SimpleFunc endFunc) {
  co_await StoryStep(story, Tutorial::CHANNEL_MAIN, UserData::Get()->CheckTutorialNext(), endFunc);
  // Only after the story has returned, so that the local step does not run ahead of the one sent
  // with it.
  UserData::Get()->TutorialNext();
}

Step MainQuestTop::Tutorial_Say(int pattern_id) {
  return FacialMessage::CreateAndWait(pattern_id, UIHelper::FADE_ALPHA, this);
}

// --- Leading the finger ---

Step MainQuestTop::Tutorial_NavigationMapPoint(int area_id) {
  const Ref<Node> point = m_NodeObj.Get(area_id).m_Obj;
  // Without a node for this area there is nothing to point at; the step stays and no area is
  // selected.
  if (!point) co_return;
  co_await GuidedTap(m_UICamera, point, {.angles = {0, 180, 0}, .pause = GuideArrow::PAUSE});
  UserData::Get()->TutorialNext();
  // Stands in for a real tap: the area and SELECT_AREA are set here, so that SelectAreaStep finds
  // the node in m_SelectArea.
  m_SelectArea = area_id;
  m_MainExec = MainExec::SELECT_AREA;
}

Step MainQuestTop::Tutorial_NavigationFooter(std::string name, float arrowTurn) {
  // The player taps a copy while the real button is hidden. The copy has to be taken first, and
  // the real button comes back only after the tap.
  const Ref<Node> copy = m_Common->CopyFooterButton(name);
  ShowGuidedCopy(nullptr, copy, {.angles = {0, 0, arrowTurn}});
  m_Common->SetActiveFooterButton(name, false);
  co_await WaitGuidedCopy(copy, {.effect = Se::CATEGORY_OK, .pause = GuideArrow::PAUSE});
  m_Common->SetActiveFooterButton(name, true);
}

Step MainQuestTop::Tutorial_NavigationCard() {
  m_Common->SetFooterFilterOff(Common::FooterName::CARD);
  co_await Tutorial_NavigationFooter(Common::FooterName::CARD, FROM_ABOVE);
  // Set last: this status ends the pass in Tutorial_Navigation and makes the map give way to the
  // card screen.
  m_CommonStatus = Common::Status::JUMP_CARD;
}

Step MainQuestTop::Tutorial_NavigationGacha2() {
  m_Common->SetFooterFilterOff(Common::FooterName::GACHA);
  co_await Tutorial_NavigationFooter(Common::FooterName::GACHA, FROM_THE_LEFT);
  // The step is recorded before the jump is set, so the gacha screen starts with the new step.
  co_await Tutorial_RecordNext();
  m_CommonStatus = Common::Status::JUMP_GACHA;
}

Step MainQuestTop::Tutorial_NavigationGift() {
  co_await Seconds(PAUSE);
  co_await Tutorial_Say(Words::PRE_GIFT);
  co_await Tutorial_NavigationFooter(Common::FooterName::HOME, FROM_ABOVE);
  m_CommonStatus = Common::Status::JUMP_MYPAGE;
}

// The guide's last words stay while the player looks for the button.
Step MainQuestTop::Tutorial_NavigationWalk() {
  const GuideArrow arrow{.offset = {-65, -20}, .effect = Se::CATEGORY_OK};
  const Ref<Node> button = m_WalkButton->GetNode();
  // Switched on before copying, so that the copy is made from a visible button, then off again so
  // that only the copy shows.
  button->SetActive(true);
  const Ref<Node> copy = CopyInPlace(button);
  button->SetActive(false);
  ShowGuidedCopy(m_UICamera, copy, arrow);
  const Ref<FacialMessage> guide = FacialMessage::Create(Words::WALK);
  guide->SetBgColorAlpha(0);
  co_await guide->WaitPushLast(this);
  // The message stays visible but must stop catching touches, or it would lie between the finger
  // and the button.
  guide->SetActiveRaycast(false);
  co_await WaitGuidedCopy(copy, arrow);
  guide->Release();
  button->SetActive(true);
  // The walk is run from here directly, without going through m_MainExec.
  co_await WalkStep();
}

Step MainQuestTop::Tutorial_NavigationNextStage() {
  co_await GuidedTap(m_UICamera, m_WorldMapButton->GetNode(),
                     {.offset = {-240, 0}, .effect = Se::CATEGORY_OK});
  // The step moves on before the world map opens, so whatever runs there already sees the new one.
  UserData::Get()->TutorialNext();
  co_await QuestWorldMapStep(false);
}

// --- What the first run hands out ---

Step MainQuestTop::Tutorial_GetTutorialCard() {
  UserData& user = *UserData::Get();
  // One request both grants the card and tells the server the next step. Slot, card and level are
  // then taken from the reply, the level being written over what GetCard has set up.
  const JSON2Object reply = co_await Checked(DBConnect::Get()->TutorialPushCard(
      Tutorial::GACHA_1_CARD, 1, Tutorial::CHANNEL_MAIN, user.CheckTutorialNext()));
  const int slot = reply.getInt("slid");
  user.GetCard(slot, reply.getInt("cdid"));
  if (const std::shared_ptr<HaveCard> card = user.GetHave(slot)) card->Level = reply.getInt("cdlv");
  // Moved on before the reveal, which is only for show: the card is already the player's.
  user.TutorialNext();
  co_await GachaOutEffect();
}

Step MainQuestTop::GachaOutEffect() {
  const Ref<GachaEffect> reveal = CreateSubScene<GachaEffect>();
  reveal->InitList();
  reveal->isTutorial = true;
  // The reveal is built from the fixed card of the first run, not from the reply.
  reveal->gachaEffecLists.emplace_back(Tutorial::GACHA_1_CARD, false, true, 0, 0);
  co_await DriveSubScene(reveal);
}

Step MainQuestTop::Tutorial_PreGacha2Step() {
  co_await ServerAssetManager::ShortLoad(UserData::Get()->DownloadLabels());
  co_await Seconds(PAUSE);
  co_await Tutorial_Say(Words::PRE_GACHA_1);
  co_await Tutorial_Say(Words::PRE_GACHA_2);
  co_await Tutorial_NavigationGacha2();
}

// The three of the story, the two strongest of those just drawn, and a guest.
Step MainQuestTop::Tutorial_SetDefaultDeck() {
  // The last slot is kept for the guest, so the members fill the indices 0 to SLOT_MAX - 2 and the
  // supporter takes index MEMBERS.
  constexpr std::size_t MEMBERS = BattleDeck::SLOT_MAX - 1;
  UserData& user = *UserData::Get();
  std::vector<std::pair<int, int>> drawn;  // slot and total
  for (const auto& [slot, card] : user.haveCard) {
    // Slots up to GACHA_1_CARD_SLOT are left out, so that the story cards, which are put in by
    // hand below, cannot enter twice.
    if (slot > Tutorial::GACHA_1_CARD_SLOT) drawn.emplace_back(slot, card->Total());
  }
  // Strongest first; equal totals keep the order of haveCard.
  std::ranges::stable_sort(drawn, std::greater(), &std::pair<int, int>::second);
  std::vector<int> slots{2, 1, 3};
  for (const auto& [slot, total] : drawn) slots.push_back(slot);
  // Cuts or fills to the number of members. With five members and drawn slots 4, 5 and 6 of totals
  // 900, 1200 and 1000, the list 2, 1, 3, 5, 6, 4 becomes 2, 1, 3, 5, 6. With too few drawn cards
  // the rest is filled with 0.
  slots.resize(MEMBERS);

  const std::shared_ptr<BattleDeck> deck = user.GetBattleDeck(0);
  for (std::size_t i = 0; i < MEMBERS; ++i) deck->m_CardSlot[i].Reset(deck->m_DeckID(), slots[i], 0);
  deck->m_CardSlot[MEMBERS].Supporter(deck->m_DeckID());
  co_await Checked(DBConnect::Get()->UpdateDecks_Battle({deck}, deck->m_DeckID()));
  user.SaveTempAvatarDeckInfo();
  user.SaveAvatarForceCancelFlags();
  // Recorded last, after the deck has been sent, so a run broken off earlier comes back to this
  // step and builds the deck again.
  co_await Tutorial_RecordNext();
}

Step MainQuestTop::Tutorial_PushGift() {
  std::vector<DBConnect::TutorialPushGiftOne> gifts;
  for (const int item :
       {Tutorial::PUSH_GIFT_ITEM_1, Tutorial::PUSH_GIFT_ITEM_2, Tutorial::PUSH_GIFT_ITEM_3}) {
    gifts.push_back({ItemType::ITEM, item, 1, Tutorial::PUSH_GIFT_COMMENT});
  }
  // The three gifts, one of each item, and the next step travel in one request, so the server does
  // not get one without the other.
  co_await Checked(DBConnect::Get()->Tutorial_PushGifts(gifts, Tutorial::CHANNEL_MAIN,
                                                        UserData::Get()->CheckTutorialNext()));
  UserData::Get()->TutorialNext();
}

// From here on the player may go anywhere, so everything has to be on the device.
Step MainQuestTop::Tutorial_ReleaseTransitionStep() {
  co_await Seconds(PAUSE);
  co_await Tutorial_Say(Words::RELEASE_TRANSITION);
  co_await HowToPlayStep(HowTo::RELEASE_TRANSITION);
  // Recorded before the download is offered, so a player who declines does not have to go through
  // these explanations again.
  co_await Tutorial_RecordNext(true);

  ServerAssetManager* assets = ServerAssetManager::Get();
  const Lines labels = UserData::Get()->DownloadLabels();
  co_await assets->CheckDownload(labels);
  // With any other status there is nothing to ask: no dialog, no fade, straight to the jump at the
  // end.
  if (assets->m_RequestStatus == ServerAssetManager::RequestStatus::UPDATE) {
    // Stays false unless the dialog calls back, so closing it in another way counts as declining.
    bool agrees = false;
    co_await DownloadDialogStep(assets->DLRequestSize(), [&agrees] { agrees = true; });
    co_await Root::Get()->FadeOut();
    if (!agrees) {
      GotoTitle();
      // Never ends, on purpose: the title is taking over, and the download and the jump below must
      // not run meanwhile.
      co_await Until([] { return false; });
    }
    co_await LargeDownloadStep(labels);
  }
  m_Common->SetFooterFilterAllOff();
  m_CommonStatus = Common::Status::JUMP_MYPAGE;
}

Step MainQuestTop::Tutorial_GiftStep() {
  bool waits = false;
  co_await CheckTutorialCardInPresent([&waits] { waits = true; });
  // The step is not moved here. When the player returns to the map, the list is asked for again,
  // and once the card is no longer in it the lines below take over.
  if (waits) co_return co_await Tutorial_NavigationGift();
  // Goes to a named step instead of the next one, on the server first and then locally. The
  // MAP_11_TOP row lies further down in GUIDE, so it follows in the same pass.
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, At::MAP_11_TOP);
  UserData::Get()->SetTutorial(At::MAP_11_TOP);
}

Step MainQuestTop::CheckTutorialCardInPresent(SimpleFunc OkFunk) {
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetGiftList());
  const JSON2Array gifts = reply.getJSON2Array("giftList");
  // A reply without a list counts as no gift. OkFunk is called once, at the first match, and not
  // at all if the card is not there.
  for (int i = 0; gifts && i < gifts.size(); ++i) {
    const JSON2Object gift = gifts.getJSON2Object(i);
    if (gift.getInt("type") == ItemType::CARD && gift.getInt("itid") == Tutorial::TUTORIAL_GIFT_CARD)
      co_return OkFunk();
  }
}

// --- Playing the ninth stage again, for tests ---

void MainQuestTop::DebugStage9Test() {
  // Both ends are included, so five quests lose their clear mark. This and the chapters below
  // change the local user data only; no request is sent.
  constexpr int FIRST_QUEST = 813, LAST_QUEST = 817;
  UserData& user = *UserData::Get();
  for (int quest = FIRST_QUEST; quest <= LAST_QUEST; ++quest) user.m_ClearMapInfo->m_ClearMap.Remove(quest);
  for (const int chapter : {806000, 807000, 808000, 809000, 810000})
    user.GetOpenStory(StoryType::MAIN)->m_Dict.Remove(chapter);
  user.m_OneTimeTrailerStep = Tutorial::OneTimeStep::START;
}

void MainQuestTop::DebugOpenStories(int quest_id) {
  // Called whenever a node is newly cleared, so the flag keeps ordinary play from opening stories
  // this way.
  if (!DebugFlag::Value(DebugFlag::Type::STAGE9_TEST)) return;
  for (const auto& story : MasterData::Get()->mStorySubEventData->GetQuestClearOpenStory(quest_id)) {
    UserData::Get()->OpenStory(story->subEventType_, story->subEventID_, true);
  }
}

}  // namespace game
