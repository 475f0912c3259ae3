// What the entrance of an event shows.
#include "engine/ui/Image.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/event/EventParts.h"
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventTopBg.h"
#include "game/event/ranking/RankingEventTop.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/gacha/data/MBoxGachaGroup.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/Caption.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"

namespace game {

bool RankingEventTop::IsBoxEvent() const {
  return m_EventListOne->type == EventType::BOXGACHA;
}

void RankingEventTop::InitEventData() {
  // Finds the event's stage with the lowest id, whatever the order of the table: ids 205, 201 and
  // 203 give 201. If none matches, m_MainQuest stays null, which QuestStep and StorySourceStep
  // both check.
  for (const Row<MMainQuest::One>& stage : OrEmpty(MasterData::Get()->mMainQuest).Rows()) {
    if (stage->event_id == m_EventListOne->event_id &&
        (!m_MainQuest || stage->stage_id < m_MainQuest->stage_id))
      m_MainQuest = stage;
  }
  if (m_MainQuest) m_Music = m_MainQuest->bgm;

  // The missing ranking is tested first, so a box event without one gets the plain panel.
  // UpdateBoxgachaReward returns early for exactly that case and never looks for BoxPrize there.
  const char* panel = !m_EventSchedule->exist_ranking ? "PointTicket_noRanking"
                      : IsBoxEvent()                  ? "PointTicket_boxgacha"
                                                      : "PointTicket";
  m_Panel = m_Top->Need("Right")->Need(panel);
  m_Panel->SetActive(true);
  m_Panel->Need<Label>("Point/Title")->SetText(STR_TABLE::EVENT_TXT_HAVE());
  m_Panel->Need<Label>("Point/TotalTitle")->SetText(STR_TABLE::EVENT_TXT_TOTAL());
  m_Panel->Need<Label>("NextReward/Title")->SetText(STR_TABLE::EVENT_NEXT_REWARED());
  // Comes after the panel is chosen, because most of the panel's buttons are looked up below it.
  BindButtons();
  UpdateBoxgachaReward();
  UpdateTradeNewBadge();
}

// A button does not act by itself: it is bound to m_MainExec with its action, and Drive's loop
// picks the value up on a later frame.
void RankingEventTop::BindButtons() {
  const MUtility& texts = MasterData::Texts();
  const auto bind = [this](Node* parent, const char* path, MainExec exec, bool isShown = true,
                           const std::string& caption = "") {
    const Ref<UIOCommonButton> button = BindButton(parent, path, m_MainExec, exec);
    button->GetNode()->SetActive(isShown);
    if (!caption.empty()) button->Get<Caption>()->SetText(caption);
  };
  bind(m_Panel, "Buttons/RewardButton", MainExec::REWARD, true, STR_TABLE::BUTTON_REWARED_LIST());
  // Trade and box share the panel but exclude each other, both being decided by IsBoxEvent.
  bind(m_Panel, "Buttons/TradeButton", MainExec::TRADE, !IsBoxEvent(), STR_TABLE::BUTTON_TRADE());
  bind(m_Panel, "Buttons/BoxButton", MainExec::BOX_GACHA, IsBoxEvent(), texts.box_scout());
  bind(m_Panel, "Buttons/RankingButton", MainExec::RANKING, m_EventSchedule->exist_ranking,
       STR_TABLE::BUTTON_RANKING());
  bind(m_Top, "Right/QuestButton", MainExec::QUEST);
  bind(m_Top, "Right/StoryButton", MainExec::STORY);
  // Starts hidden; UpdateTotalPoint shows it once a total has been fetched.
  bind(m_Top, "Left/TotalButton", MainExec::TOTAL_POINT, false);

  const Ref<Node> tools = m_Top->Need("Left/Tools");
  const auto duet = OrEmpty(MasterData::Get()->mEventDuet).OfRun(*m_EventSchedule);
  // Without a how-to the button stays visible but is bound to NONE, which Drive's loop ignores.
  bind(tools, "HowToButton", m_EventListOne->howto_id > 0 ? MainExec::HOW_TO_PLAY : MainExec::NONE, true,
       STR_TABLE::BUTTON_HOW_TO_PLAY());
  bind(tools, "RewardCardButton", MainExec::REWARD_CARD, IsRewardcard(), texts.event_card_btn());
  bind(tools, "DuetButton", MainExec::DUET, duet && !Tutorial::SealDuetEvent());
  bind(tools, "MissionButton", MainExec::MISSION, false);
  bind(tools, "LinkButton", MainExec::BANNER_LINK, !m_EventSchedule->banner_name.empty());
}

// Fills in everything that needs loading. It runs on arrival and again after the quests, so each
// part must stand being set twice. isBeforeFadeIn tells LoadTopBg whether EntryStep will still
// fade the story background in.
Step RankingEventTop::InitUILoad(bool isBeforeFadeIn) {
  const MEventSchedule::One& run = *m_EventSchedule;
  LoadAddressableTexture(OwnLoader(), m_Top->Need<RawImage>("Logo/Picture"),
                         Address::BannerSc(m_EventListOne->banner_id));
  // The notice that the event has ended uses event_end, so it also shows while the reward period
  // is still running.
  m_Top->Need<Label>("Logo/Schedule/Text")
      ->SetText(run.event_end < Util::JapaneseDate()
                    ? "活動結束"
                    : Format(MasterData::Texts().common_until(), run.event_end.ToMDhmString()));
  UpdateItemNum();
  LoadAddressableItemIcon(OwnLoader(), m_Panel->Need<RawImage>("Ticket/Icon"), m_EventListOne->ticket_id);
  LoadAddressableItemIcon(OwnLoader(), m_Panel->Need<RawImage>("Point/Icon"), m_EventListOne->happiness_id);
  if (!run.banner_name.empty())
    LoadAddressableTexture(OwnLoader(), m_Top->Need<RawImage>("Left/Tools/LinkButton"), run.banner_name);
  co_await LoadTopBg(isBeforeFadeIn);
  // Set last, so that EventOverStep does not take a half-loaded hub for a finished one.
  m_InitUILoad = true;
}

// --- Behind it all ---

Step RankingEventTop::LoadTopBg(bool isBeforeFadeIn) {
  const MasterData& master = *MasterData::Get();
  const Ref<Animator> cards = Need<Animator>("CharaCanvas/Chara/Cards");
  // A second call may pick another row, so the old pictures, the story background and the looping
  // animation are all reset before the new choice.
  for (const Ref<RawImage>& layer : cards->GetNode()->GetAllBelow<RawImage>()) ClearPicture(layer);
  m_StoryBg->GetNode()->SetActive(false);
  cards->Play("default", 0);
  co_await NextFrame();

  const auto rows = OrEmpty(master.mEventTopBg).GetList(m_EventListOne->event_id);
  // An event without rows is left with the cleared background.
  if (rows.empty()) co_return;
  // The index is drawn between 0 and size minus 1, so three rows give 0 to 2. The empty list had
  // to be ruled out first, or the upper bound would be -1.
  const Row<MEventTopBgOne> row = rows[Util::RandInt(0, static_cast<int>(rows.size()) - 1)];
  // Cards come before backgrounds. Two known cards loop, while one alone stays on the default
  // animation. Only when the first card is unknown does bg_id decide what is shown, and below 1 it
  // leaves the screen bare.
  if (LoadTopCard("Card1", row->card_id, row->bg_id)) {
    if (LoadTopCard("Card2", row->card_id2, row->bg_id)) cards->Play("loop", 0);
  } else if (row->bg_id < 1) {
    co_return;
  } else if (const std::optional<int> key =
                 OrEmpty(master.mStoryTalkBackGroundConstData).GetKeyFromImageId(row->bg_id)) {
    co_await m_StoryBg->Load(OwnLoader(), *key, StoryBg::SEASON_SPAU);
    // Before the fade in it starts invisible, because EntryStep fades it in when it finds the node
    // active. On a reload no such fade follows, so it must be opaque at once.
    m_StoryBg->SetAlpha(isBeforeFadeIn ? 0 : 1);
    m_StoryBg->GetNode()->SetActive(true);
  } else {
    // An image id that the story table does not know is shown as a flat picture in the first
    // card's background layer.
    LoadAddressableTexture(OwnLoader(), cards->Need<RawImage>("Card1/Bg"), Address::StoryBG(row->bg_id));
  }
}

bool RankingEventTop::LoadTopCard(std::string_view set, int card_id, int bg_id) {
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, card_id);
  // Answers before any layer is touched, so LoadTopBg can still use Card1 for a plain background.
  if (!card) return false;
  const Ref<Node> layers = Need("CharaCanvas/Chara/Cards")->Need(set);
  const auto layer = [&](const char* name) { return layers->Need<RawImage>(name); };
  LoadAddressableCardLayerSet(OwnLoader(), *card, 1, layer("Bg"), layer("Chara"), layer("Front"),
                              layer("Effect"));
  for (const Ref<Node>& one : layers->Children())
    one->SetAnchoredX(0);  // shown whole: a shift would bare an edge
  // Comes after the card's own layers, since it replaces the background just requested. Cards of
  // SSR or above, and cards made of a single layer, keep their own.
  if (bg_id > 0 && card->rarity < CardRarity::SSR && !card->IsOneLayer(1))
    LoadAddressableTexture(OwnLoader(), layer("Bg"), Address::StoryBG(bg_id));
  return true;
}

// --- The panel ---

void RankingEventTop::UpdateItemNum() {
  const UserData& user = *UserData::Get();
  // One item id gives two figures: what the player holds now and the total, which is the one that
  // counts for rewards.
  const int point = m_EventListOne->happiness_id;
  m_Panel->Need<Label>("Ticket/Text")
      ->SetText(Format(MasterData::Texts().bonus_magnification(),
                       Util::CommaString(user.HaveItemNum(m_EventListOne->ticket_id))));
  m_Panel->Need<Label>("Point/Text")->SetText(Util::CommaString(user.HaveItemNum(point)));
  m_Panel->Need<Label>("Point/Total")->SetText(Util::CommaString(user.TotalItemNum(point)));
}

void RankingEventTop::UpdateNextReward() {
  const MasterData& master = *MasterData::Get();
  const int points = UserData::Get()->TotalItemNum(m_EventListOne->happiness_id);
  const auto rewards = OrEmpty(master.mEventPointReward).GetList(m_EventListOne->event_id);
  // Relies on the list being in ascending order of points. The test is strict, so with rewards at
  // 100, 500 and 1000 a player at 500 is shown 1000.
  const auto next = std::ranges::find_if(rewards, [=](const auto& reward) { return reward->point > points; });
  const Ref<Node> panel = m_Panel->Need("NextReward");
  // Past the last reward, or with no rewards at all, the part is hidden, and the return below
  // keeps the end iterator from being dereferenced.
  panel->SetActive(next != rewards.end());
  if (next == rewards.end()) return;

  const EventPrize prize =
      PointPrize(**next, {ItemType::DIA, ItemType::MONEY, ItemType::FRIEND_POINT, ItemType::ITEM,
                          ItemType::CARD, ItemType::AVATAR, ItemType::STORY, ItemType::ACHIEVEMENT});
  std::string number = TimesText(prize.count);
  // For a story the count is replaced by its subtitle, or by nothing when the table has no such
  // story.
  if (prize.kind == ItemType::STORY) {
    const auto story = OrEmpty(master.mStorySubEventData).GetEventTypeAndID(prize.id);
    number = story ? story->storySubTitle_ : "";
  }
  ShowPrize(*panel->Need("Icon"), OwnLoader(), prize);
  TextExtensions::SetScaledText(*panel->Need<Label>("Num"), number);
  // Shows the points at which the reward is reached, not how many are still missing: 1000 in the
  // example above, not 500.
  panel->Need<Label>("Point")->SetText(Util::CommaString((*next)->point) +
                                       MasterData::Texts().ranking_point_unit());
}

void RankingEventTop::UpdateTradeNewBadge() {
  m_Panel->Need("Buttons/TradeButton/Badge")->SetActive(HasNewTradeGoods(*m_EventListOne));
}

void RankingEventTop::UpdateRanking(int plc) {
  const MUtility& texts = MasterData::Texts();
  const Ref<Node> rank = m_Panel->Need("Rank");
  // Shown here, when a place has arrived. The panel for events without a ranking is not expected
  // to reach this, since both callers depend on exist_ranking.
  rank->SetActive(true);
  rank->Need<Label>("Title")->SetText(m_EventSchedule->IsExistSeasonRanking() ? texts.ranking_sp_period0()
                                                                              : texts.ranking_sp_rank());
  rank->Need<Label>("Unit")->SetText(texts.ranking_unit());
  TextExtensions::SetScaledText(*rank->Need<Label>("Text"), PlaceText(plc));
}

void RankingEventTop::UpdateBoxgachaReward() {
  // Only the panel of a box event with a ranking is drawn with this prize. InitEventData calls
  // this before the sheet has been fetched, and RefreshStandingStep calls it again afterwards.
  if (!IsBoxEvent() || !m_EventSchedule->exist_ranking) return;
  const MasterData& master = *MasterData::Get();
  const UserData::BoxGachaEventState& state = UserData::Get()->m_BoxGachaEventState;
  const MBoxGachaDrop& drops = OrEmpty(master.mBoxGachaDrop);
  const auto group = OrEmpty(master.mBoxGachaGroup).Get_FromEvent(m_EventListOne->event_id);
  const auto left = [&](int prize) { return state.RemainCount(prize); };
  // The sheet number is held at box_max, so on sheet 12 of an event with 10 boxes the prize of box
  // 10 is looked up. The remaining counts are passed in as a function, so the drop table needs no
  // knowledge of UserData.
  const auto drop =
      group
          ? drops.Get(drops.GetRequiredItem(group->event_id, std::min(state.sheetnum, group->box_max), left))
          : nullptr;
  // Without a group or a matching drop the prize is hidden, not left showing an older one.
  m_Panel->Need("BoxPrize")->SetActive(drop != nullptr);
  if (drop)
    ShowPrize(*m_Panel->Need("BoxPrize/Icon"), OwnLoader(),
              FirstPrize(*drop, {ItemType::DIA, ItemType::MONEY, ItemType::ITEM, ItemType::CARD}));
}

// --- Around it ---

void RankingEventTop::UpdateTotalPoint() {
  const Ref<Node> button = m_Top->Need("Left/TotalButton");
  const std::string& name = m_EventListOne->sumpoint_button_image_name;
  button->SetActive(true);
  LoadAddressableTexture(OwnLoader(), button->Need<RawImage>("Button/Base"), name + "_base");
  // The icon's number is one above the rewards reached, padded to two digits: with the name "sum"
  // and 2 reached, the picture is "sum03".
  LoadAddressableTexture(OwnLoader(), button->Need<RawImage>("Button/Icon"),
                         Format("{0}{1:00}", name, m_Total.RewardsReached(*m_EventSchedule) + 1));
}

void RankingEventTop::UpdateCampaign() {
  // ExecStep calls this after each action and Drive after a new campaign list, so the mark follows
  // changes made while the hub is open.
  m_Top->Need("Right/QuestButton/Campaign")
      ->SetActive(TemporaryData::Get()->IsQuestCampaign(QuestType::Event, 0));
}

}  // namespace game
