/*
 * Runs the result of a battle through its three pages and holds what they share. SetInit notes how
 * player, music and cards stood before the reward, and SetMVP compares the cards with those notes
 * to choose the voices. Drive then prepares the pages and plays them in turn. While gauges count,
 * CountStep lists them in m_AddExpIndex, and OnAfterFrame turns their common sound on or off to
 * match.
 */
#include "game/concert/result/BattleResult.h"

#include "engine/base/Clock.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveCard.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr int FILLING_CHANNEL = 0;
constexpr int VOICE_OF_RANK_C = 143;                              // the other ranks follow
constexpr int VOICE_OF_ONE_STAR = 149, VOICE_OF_ALL_STARS = 151;  // that of two lies between
constexpr int ALL_STARS = 0b111;

const MSystemVoice& Voices() {
  return OrEmpty(MasterData::Get()->mSystemVoice);
}

}  // namespace

ENGINE_COMPONENT(BattleResult);

void BattleResult::Describe(Description& description) {
  ResultScreen::Describe(description);
  description.Field("reportRow", &BattleResult::r_NodeReportFinaleObj);
  description.Field("dropEffect", &BattleResult::r_Drop_Effect);
  description.Field("levelFlash", &BattleResult::r_CardLvupSpine);
  description.Field("levelBurst", &BattleResult::r_CardLvupObj);
  description.Field("levelEffect", &BattleResult::r_CardLvup_Effect);
}

void BattleResult::SetUp() {
  constexpr int CARD_BLOCKS = 5;
  ResultScreen::SetUp();
  m_ScoreObj = m_Page1Anim->Need("Score/Window");
  m_Page2Anim = Need<Animator>("UICanvas/Page2");
  m_MusicLvupAnim = m_Page2Anim->Need<Animator>("Music");
  m_Page3Anim = Need<Animator>("UICanvas/Page3");
  for (int i = 1; i <= CARD_BLOCKS; ++i) m_CardExp.emplace_back(*m_Page3Anim->Need(Format("Card{0}", i)));
  BindRewards();
}

void BattleResult::Release() {
  // Stops the filling sound if the screen goes away in the middle of a count, when no later
  // OnAfterFrame would do it.
  if (std::exchange(m_IsAddExp, false)) Sound::Get()->StopSeChannel(FILLING_CHANNEL);
  ResultScreen::Release();
}

void BattleResult::SetInit(int questID, QuestScore& score, QuestReward& reward) {
  SetQuest(questID, reward, score.m_TotalRank,
           {score.m_Fever.m_Rank, score.m_FanRate.m_Rank, score.m_FinaleGauge.m_Rank});
  m_Score = &score;
  UserData& user = *UserData::Get();
  m_Player = {user.playerLv, user.playerExp};
  m_MusicExp = user.GetBattleBgm(TemporaryData::Get()->m_SelectQuestBgm)->m_Exp;
  m_PartyStatus.clear();
  for (const auto& slot : user.GetBattleDeck()->m_CardSlot) {
    const std::shared_ptr<HaveCard> card = user.GetHave(slot.m_SlotID);
    // Empty slots are passed over, so an index here is that of a card block, not of a deck slot.
    // The limit comes from m_CardExp, which SetUp fills; before SetUp no card would be noted.
    if (card && m_PartyStatus.size() < m_CardExp.size())
      m_PartyStatus.push_back({card, {card->Level, card->Exp}, {card->TrustLv(), card->TrustThisLevel()}});
  }
}

// --- What the best player says ---

void BattleResult::SetMVP(std::shared_ptr<HaveCard> MVPCard) {
  m_MVPCard = std::move(MVPCard);
  // Ranks and voices rise in step: rank C gives 143, the rank one above it 144.
  m_Page1Voice = Voices().Get(MVPCharaID(), VOICE_OF_RANK_C + m_ResultRank - ScoreRank::C);
  m_Page2Voice = MissionVoice();
  m_Page3Voice = HasMVPGainedTrust() || IsResultCheck() ? Voices().GetExp(MVPCharaID()) : nullptr;
}

BattleResult::Voice BattleResult::MissionVoice() const {
  // Silent when all three stars were held before, or when this battle brought none.
  if (m_PrevMission == ALL_STARS || m_ClearMission == 0) return nullptr;
  // Old and new stars count together here: 0b011 before and 0b100 now complete the set and give
  // 151.
  if ((m_PrevMission | m_ClearMission) == ALL_STARS) return Voices().Get(MVPCharaID(), VOICE_OF_ALL_STARS);
  // Below the full set only the new stars count: 0b101 has two bits, so 149 + 2 - 1 = 150.
  return Voices().Get(MVPCharaID(),
                      VOICE_OF_ONE_STAR + std::popcount(static_cast<unsigned>(m_ClearMission)) - 1);
}

bool BattleResult::HasMVPGainedTrust() const {
  return std::ranges::any_of(m_PartyStatus, [this](const PartyStatus& before) {
    // The card is shared with the player's data and shows its present level, while m_Trust keeps
    // the numbers noted by SetInit. Before the reward is booked the two are equal and nothing is
    // found.
    return before.m_Card->chara_id() == MVPCharaID() && before.m_Card->TrustLv() > before.m_Trust.level;
  });
}

// --- The pages ---

Step BattleResult::Drive() {
  while (true) {
    co_await WaitForWU();
    Init();
    co_await InitStep();
    do {
      co_await Page1Step();
    } while (m_DebugRank > 0 || m_DebugLoopMode);
    do {
      co_await Page2Step();
    } while (m_DebugLoopMode);
    // A false from Page3Step ends the repetition even in loop mode.
    while (co_await Page3Step() && m_DebugLoopMode) {
    }
    if (!m_DebugAllLoopMode) co_return;
    co_await NextFrame();
    // Asks for the loading again that WaitForWU awaits at the top of the loop.
    LoadWU();
  }
}

void BattleResult::Init() {
  InitOpening(Need("BgCanvas/Back"));
  m_Page2Anim->Play("Default", 0);
  m_Page3Anim->Play("Default", 0);
  LoadVoice(m_Page2Voice);
  LoadVoice(m_Page3Voice);
  for (const char* effect : {Se::ADD_EXP, Se::LVUP}) Sound::Get()->LoadSe(OwnLoader(), effect);
  InitReport();
  InitPage1();
  InitPage2();
  InitPage3();
}

// --- Gauges that fill ---

Step BattleResult::CountStep(int gauge, bool isRising, std::function<void(float)> show) {
  constexpr float COUNT_TIME = 1;
  // A gauge that does not rise still takes its second but is not listed, so it makes no sound.
  if (isRising) m_AddExpIndex.push_back(gauge);
  // The share starts at 0 and stops short of 1, and a skip ends it sooner. Callers must show the
  // final value themselves, as UpdateMusic does.
  for (float time = 0; time < COUNT_TIME && !m_ResultSkip; time += clock::FrameSeconds()) {
    show(time / COUNT_TIME);
    co_await NextFrame();
  }
  std::erase(m_AddExpIndex, gauge);
}

void BattleResult::OnAfterFrame() {
  ResultScreen::OnAfterFrame();
  // The flag differs from "list is empty" exactly when sound and gauges already agree. So the
  // sound starts with the first gauge and ends after the last, however many overlap.
  if (m_IsAddExp != m_AddExpIndex.empty()) return;
  m_IsAddExp = !m_IsAddExp;
  if (m_IsAddExp) {
    Sound::Get()->PlaySeChannel(Se::ADD_EXP, FILLING_CHANNEL, true);
  } else {
    Sound::Get()->StopSeChannel(FILLING_CHANNEL);
  }
}

// Right behind the digits of the amount.
void BattleResult::ShowBoostIcon(Node& icon, int amount, int boost, float left) {
  constexpr int DIGIT_WIDTH = 19;
  icon.SetActive(amount > 0 && boost > 0);
  // An amount of 1234 has four digits and puts the icon 4 * 19 = 76 to the right of left.
  icon.SetAnchoredX(left + static_cast<float>(Util::DigitNumber(amount) * DIGIT_WIDTH));
}

}  // namespace game
