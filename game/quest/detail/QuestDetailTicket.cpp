/*
 * Fills the ticket from the node's master rows and the player's data. InitDetail runs once per
 * opening: it shows the parts that suit a battle, a concert or an event concert, binds the buttons
 * and sets the starting count. UpdateCost then redraws prices and counters from m_ChallengeCount,
 * each frame and after each change of the count. Nothing here acts on a tap; the bindings only
 * write a DetailExec for the loop in DetailStep. FareFor is shared with that loop, so display and
 * commands judge a price alike.
 */
#include "game/quest/detail/QuestDetail.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/SvrAssetManager.h"
#include "game/battle/rules/ClearRank.h"
#include "game/concert/data/MConcertMainChara.h"
#include "game/event/data/MEventList.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/QuestFare.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestFirstReward.h"
#include "game/quest/data/ScoreRank.h"
#include "game/quest/detail/StagePictures.h"
#include "game/ui/CountStepper.h"
#include "game/ui/ImageControl.h"
#include "game/ui/RewardIcon.h"
#include "game/util/Kinds.h"
#include "game/util/Maths.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr Color ENOUGH = Util::GetColor(43, 36, 64, 255), TOO_FEW = Util::GetColor(255, 50, 50, 255);

// Fills a Widget/BeforeAfter.
void ShowBalance(const Node& line, const std::string& before, const std::string& after, bool isShort) {
  line.Need<Label>("txt_Num_1")->SetText(before);
  const Ref<Label> rest = line.Need<Label>("txt_Num_2");
  rest->SetText(after);
  rest->SetColor(isShort ? TOO_FEW : ENOUGH);
}

}  // namespace

void QuestDetail::ShowPart(const char* path, bool isShown) {
  m_Window->Need(path)->SetActive(isShown);
}

void QuestDetail::Write(const char* path, std::string_view text) {
  m_Window->Need<Label>(path)->SetText(text);
}

void QuestDetail::InitDetail() {
  const ClearRank stars = ClearRank::BitToClearRank(UserData::Get()->GetClearMapMission(QuestID()));
  // Stars are indexed from 0 but their nodes are named from 1: index 0 is drawn on Mission/Rank1.
  for (int i = 0; i < ClearRank::MAX_INDEX; ++i)
    m_Window->Need<ImageControl>(Format("Mission/Rank{0}", i + 1))->Change(stars.IsCompleteIndex(i));
  // attr counts from 1 and the pictures from 0, so attr 1 takes picture 0. Without a music row the
  // picture is left alone.
  if (m_MainQuestBgm) m_Window->Need<ImageControl>("Title/Attr")->Change(m_MainQuestBgm->attr - 1);
  Write("Title/QuestName", m_MainQuestArea->name);
  ShowStyleWish(*m_Window->Need("Title"), IsConcert() ? 0 : m_MainQuestArea->target_style);

  // Every part is switched explicitly on or off, so nothing remains from a ticket of another kind.
  // An event concert, for example, gets EventCost and PredictionEvent, a plain one Cost and
  // Prediction.
  for (const char* path : {"Audience", "Drop", "Skip", "NextButton"}) ShowPart(path, !IsConcert());
  for (const char* path : {"FanRate", "StartButton"}) ShowPart(path, IsConcert());
  for (const char* path : {"EventCost", "PredictionEvent"}) ShowPart(path, IsEventConcert());
  ShowPart("Prediction", IsConcert() && !IsEventConcert());
  ShowPart("Cost", !IsEventConcert());

  constexpr std::pair<const char*, DetailExec> BUTTONS[] = {
      {"NextButton", DetailExec::START},
      {"StartButton", DetailExec::START},
      {"CancelButton", DetailExec::CLOSE},
      {"Mission/InfoButton", DetailExec::MISSION_INFO},
      {"Audience/InfoButton", DetailExec::AUDIENCE_INFO},
      {"Prediction/InfoButton", DetailExec::PREDICTION_INFO},
      {"PredictionEvent/InfoButton", DetailExec::PREDICTION_INFO}};
  // All bindings write to the same variable, so of two taps within a frame the later one counts.
  for (const auto& [path, exec] : BUTTONS) BindButton(m_Window, path, m_DetailExec, exec);

  InitRewards();
  // Has to come before UpdateCost, because these set the m_ChallengeCount from which the costs are
  // worked out.
  IsConcert() ? InitConcert() : InitBattle();
  UpdateMusicTitle();
  UpdateCost();
}

void QuestDetail::InitRewards() {
  auto rewards = OrEmpty(MasterData::Get()->mMainQuestFirstReward).Get(QuestID(), Nodes());
  // Rewards tied to a rank are left out; only those with rank 0 or below belong in this row.
  std::erase_if(rewards, [](const auto& reward) { return reward->rank > 0; });
  for (std::size_t i = 0; i < DropRow::SLOTS; ++i) {
    const Ref<RewardIcon> icon = m_Window->Need<RewardIcon>(Format("Reward/Item{0}", i + 1));
    // Slots beyond the list are hidden, and rewards beyond the last slot are not shown.
    icon->GetNode()->SetActive(i < rewards.size());
    if (i >= rewards.size()) continue;
    icon->Show(m_QuestSvrAssetMgr, *rewards[i]);
    icon->SetGot(UserData::Get()->IsClearMapToday(QuestID()));
  }
}

// --- A concert ---

void QuestDetail::InitConcert() {
  constexpr int TOTAL_OF_THE_LESSON = 5000;
  UserData& user = *UserData::Get();
  // A concert is counted in plays, so 1 is the least, whereas a battle's count may be 0.
  m_ChallengeCount = 1;
  if (const auto concert = MasterData::Find(&MasterData::mConcertMainChara, m_MainQuestArea->concert_id))
    LoadAddressableTexture(m_QuestSvrAssetMgr, m_Window->Need<RawImage>("QuestBg/ConcertBg"),
                           Address::ConcertDetailBg(concert->asset));
  Write("Title/TargetStatus/Label", "總和演奏力");
  // During the step MAP_1_DETAIL a fixed total stands in for the one worked out from the player's
  // deck.
  Write("Title/TargetStatus/TotalText",
        Format("{0}",
               user.m_TutorialStep == Tutorial::Step::MAP_1_DETAIL ? TOTAL_OF_THE_LESSON : ConcertTotal()));
  // Rounded down, so 0.999 reads 99 and 100 appears only when the rate is complete.
  Write("FanRate/FanRateText",
        Format("{0}％", FloorToInt(user.GetStageFanCompleteRate(m_MainQuest->stage_id) * 100)));
  m_Window->Need<ImageControl>(IsEventConcert() ? "PredictionEvent/TotalRank" : "Prediction/TotalRank")
      ->Change(user.ConcertTotalRank(QuestID()));
  if (!IsEventConcert()) return;

  // Drop is hidden for concerts, so the rewards can move into its place.
  m_Window->Need("Reward")->SetAnchoredPosition(m_Window->Need("Drop")->AnchoredPosition());
  LoadAddressableItemIcon(m_QuestSvrAssetMgr, m_Window->Need<RawImage>("EventCost/Icon"), EventTicketID());
  // The stepper is bound for event concerts only, since a plain concert has no count to choose.
  m_PlayStepper->Bind(
      [this](int way) { m_DetailExec = way > 0 ? DetailExec::CONCERT_PLUS : DetailExec::CONCERT_MINUS; },
      [this] { m_DetailExec = DetailExec::CONCERT_MAX; },
      [this] { m_DetailExec = DetailExec::CONCERT_MAX_DISABLE; });
}

int QuestDetail::ConcertSeats() const {
  return m_MainQuestArea->ConcertLimitMember(m_MainQuest,
                                             static_cast<int>(UserData::Get()->haveCard.Count()));
}

int QuestDetail::ConcertTotal() const {
  DeckConditions music;
  music.SetMusic(m_MainQuestBgm);
  // Counts only the members who have a seat, the same cut that StartConcert sends to the server.
  // Seated gives a separate deck, so the player's own is untouched.
  const ConcertDeck deck = UserData::Get()->GetConcertDeck()->Seated(ConcertSeats());
  return deck.GetTotal(m_MainQuest->type, music.attr, music.boost, ConcertSeats());
}

int QuestDetail::EventTicketID() const {
  const auto event = MasterData::Find(&MasterData::mEventList, m_MainQuest->event_id);
  // Without an event row the ID is 0, and EventTickets then asks for the amount of item 0.
  return event ? event->ticket_id : 0;
}

int QuestDetail::EventTickets() const {
  return UserData::Get()->HaveItemNum(EventTicketID());
}

// --- A battle ---

void QuestDetail::InitBattle() {
  constexpr float PAGE_TIME = 2, PAGE_FADE = 0.2f;
  // Brings back the count that StartBattleStep stored at the last start.
  m_ChallengeCount = TemporaryData::Get()->m_UseSkipTicket;
  LoadStage();
  Write("Title/TargetStatus/Label", "目標演奏力");
  Write("Title/TargetStatus/TotalText", Format("{0}", m_MainQuestArea->ConvertLiveTarget()));
  Write("Audience/AttractText",
        Format("{0}/{1}人", m_MainQuestArea->enemy_count, m_MainQuestArea->get_fan_max));
  Write("Skip/UnUseText", STR_TABLE::QUEST_SKIP_TICKET_UNUSE());
  m_SkipStepper->Bind(
      [this](int way) { m_DetailExec = way > 0 ? DetailExec::SKIP_PLUS : DetailExec::SKIP_MINUS; },
      [this] { m_DetailExec = DetailExec::SKIP_MAX; },
      [this] { m_DetailExec = DetailExec::SKIP_MAX_DISABLE; });

  const auto drops = MasterData::Find(&MasterData::mMainQuestDrop, QuestID());
  // The old loop must end first, or two of them would page through the same row.
  m_DropItemFadeLoop.Stop();
  m_DropItemFadeLoop = StartRoutine(m_DropRow.DropItemFadeLoop(
      m_QuestSvrAssetMgr, drops ? drops->list : DropRow::Drops(), PAGE_TIME, PAGE_FADE));
}

// Houses and sky show together.
void QuestDetail::LoadStage() {
  const StagePictures stage(*m_MainQuestArea);
  const Ref<Node> view = m_Window->Need("QuestBg/Live");
  // Counts the pictures still to come: 2 with both addresses, 1 with one. It is shared because the
  // callbacks may run after this function has returned and must all lower the same number.
  const auto missing = std::make_shared<int>(!stage.top.empty() + !stage.sky.empty());
  for (const auto& [address, part] : {std::pair(stage.top, "LiveBg"), std::pair(stage.sky, "LiveSkyBg")}) {
    if (address.empty()) continue;
    const Ref<Image> image = view->Need<Image>(part);
    m_QuestSvrAssetMgr->LoadSprite(m_Reserve, address, [=](const PicturePtr& picture) {
      image->SetPicture(picture);
      if (picture) image->TakePictureSize();
      // A picture that came back empty is counted too, so one failed load does not keep the other
      // hidden. With no address at all no callback runs and the view stays as it is.
      if (--*missing == 0) view->SetActive(true);
    });
  }
}

// --- The music ---

int QuestDetail::MusicExp() const {
  return m_MainQuestBgm ? UserData::Get()->GetBattleBgm(m_MainQuestBgm->bgm_id)->m_Exp : 0;
}

void QuestDetail::UpdateMusicTitle() {
  const int exp = MusicExp(), most = m_MainQuestBgm ? m_MainQuestBgm->max_exp : 0;
  // Without a music row exp and most are both 0, so the row itself has to be tested, or the
  // missing music would appear as mastered.
  const bool isLearnt = m_MainQuestBgm && exp >= most;
  Write("Music/Label", m_MainQuestArea->area_type == AreaType::SMALL ? "自由曲" : "課題曲");
  Write("Music/MusicTitleText", m_MainQuestBgm ? m_MainQuestBgm->Name19() : "");
  Write("Music/MusicLvText", Format("{0}", exp));
  ShowPart("Music/MusicLvText", !isLearnt);
  ShowPart("Music/MusicLvMax", isLearnt);
  m_Window->Need<Image>("Music/LvGauge/Bar")
      ->SetFillAmount(isLearnt ? 1 : Util::NormalizeValue(static_cast<float>(exp), static_cast<float>(most)));
}

// --- The costs, drawn in every frame: LP come back while the ticket lies open ---

QuestDetail::Fare QuestDetail::FareFor(int runs) const {
  Fare fare;
  // Fills lp and runs through its last two arguments. The runs may come out lower than asked for,
  // which is how callers notice a limit.
  fare.isAffordable = UserData::Get()->CalcLPCostAndSkipTicketNum(m_MainQuestArea, runs, fare.lp, fare.runs);
  return fare;
}

void QuestDetail::UpdateCost() {
  if (IsEventConcert()) return UpdateEventCost();
  const int lp = UserData::Get()->stamina;
  // May fall below 0, and then it is drawn in red: 50 LP against a fare of 60 leave -10. A concert
  // is charged one fare here.
  const int rest = lp - (IsConcert() ? QuestFare(*m_MainQuestArea).Of(1) : FareFor(m_ChallengeCount).lp);
  ShowBalance(*m_Window->Need("Cost"), Format("{0}", lp), Format("{0}", rest), rest < 0);
  if (!IsConcert()) UpdateSkipCounter();
}

void QuestDetail::UpdateSkipCounter() {
  constexpr int MOST_SHOWN = 999;
  const UserData& user = *UserData::Get();
  // Skipping a node needs a best rank of S or higher; below that a hint takes the counter's place.
  const bool isOpen = user.BestQuestClearRank(QuestID()) >= ScoreRank::S;
  for (const char* path : {"Skip/Icon", "Skip/UnUseText"}) ShowPart(path, !isOpen);
  for (const char* path : {"Skip/Rocking", "Skip/Ticket", "Skip/Use"}) ShowPart(path, isOpen);
  if (!isOpen) return;

  const int count = m_ChallengeCount, tickets = user.GetSkipTicketNum();
  // Plus is open if asking for one run more changes the answer. At a count of 2 an answer of 3
  // opens it, while an answer of 2 means that some limit is reached.
  m_SkipStepper->Show(count, count > 0, FareFor(count + 1).runs != count);
  // The cap is applied after the subtraction: with 1200 tickets and a count of 3 both numbers read
  // 999.
  ShowBalance(*m_Window->Need("Skip/Use"), Format("{0}", std::min(MOST_SHOWN, tickets)),
              Format("{0}", std::min(MOST_SHOWN, tickets - count)), false);
}

void QuestDetail::UpdateEventCost() {
  constexpr int MOST_SHOWN = 999'999;
  const int count = m_ChallengeCount, held = EventTickets(), price = m_MainQuestArea->use_event_ticket;
  const int rest = held - price * count;
  Write("EventCost/TicketText", Format("×{0}張", price));
  // rest >= price is the same test as held >= price * (count + 1) in ConcertCountStep, so the two
  // must change together. With 7 tickets, a price of 3 and a count of 2, rest is 1 and plus is
  // closed.
  m_PlayStepper->Show(count, count > 1,
                      count < MasterData::Texts().concert_ticket_max_count() && rest >= price);
  ShowBalance(*m_Window->Need("EventCost/Use"), Util::CommaString(std::min(held, MOST_SHOWN)),
              Util::CommaString(std::min(rest, MOST_SHOWN)), rest < 0);
}

}  // namespace game
