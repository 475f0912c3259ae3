// How a concert will go with the present deck: how strong the deck is, how well the music is known, and how
// many of the stage's listeners have been won.
#include "game/master/MUtility.h"
#include "game/player/ConcertDeck.h"
#include "game/player/Tables.h"
#include "game/player/UserData.h"
#include "game/quest/data/MMainQuestBgm.h"
#include "game/quest/data/ScoreRank.h"

namespace game {
namespace {

// Limits are inclusive and tested from the top, so a value equal to rank_A gives A.
int RankOf(float value, float rank_B, float rank_A, float rank_S) {
  if (value >= rank_S) return ScoreRank::S;
  if (value >= rank_A) return ScoreRank::A;
  return value >= rank_B ? ScoreRank::B : ScoreRank::C;
}

// Rounds down to whole per cent, so a rate of 0.799 counts as 79 and does not reach a limit of 80.
float PerCent(float rate) {
  return static_cast<float>(FloorToInt(rate * 100));
}

// Strength of the present concert deck at this quest, or 0 if the quest or the deck is not found.
// A missing stage or piece of music only drops its own part: type, attribute or buff become 0.
int DeckTotal(UserData& user, int quest_id) {
  const auto node = Nodes().Get(quest_id);
  const auto deck = user.GetConcertDeck();
  if (!node || !deck) return 0;
  const auto stage = Stages().Get(node->stage_id);
  const auto music = MasterData::Find(&MasterData::mMainQuestBgm, node->bgm);
  const float buff_rate = music ? music->BuffRate(user.GetBattleBgm(node->bgm)->m_Exp) : 0;
  // The number of cards held goes into the limit, and the same member count is used for seating
  // and for the total.
  const int members = node->ConcertLimitMember(stage, static_cast<int>(user.haveCard.Count()));
  return deck->Seated(members).GetTotal(stage ? stage->type : 0, music ? music->attr : 0, buff_rate, members);
}

}  // namespace

int UserData::ConcertDeckRank(int quest_id) {
  return ConcertDeckRank(quest_id, DeckTotal(*this, quest_id));
}
// Takes a total already worked out, so ConcertTotalRank can rank a given total. The comparison is
// in whole numbers; the float of RankOf could round totals above 16777216.
int UserData::ConcertDeckRank(int quest_id, int total) const {
  const auto node = Nodes().Get(quest_id);
  if (!node) return ScoreRank::C;
  if (total >= node->concert_deck_rank_S) return ScoreRank::S;
  if (total >= node->concert_deck_rank_A) return ScoreRank::A;
  return total >= node->concert_deck_rank_B ? ScoreRank::B : ScoreRank::C;
}

float UserData::ConcertMusicExpRate(int quest_id) {
  const auto node = Nodes().Get(quest_id);
  return node ? m_HaveBattleBgm.Get(node->bgm)->ExpRate() : 0;
}
int UserData::ConcertMusicRank(int quest_id) {
  const MUtility& texts = MasterData::Texts();
  return RankOf(PerCent(ConcertMusicExpRate(quest_id)), texts.concert_music_rate_rank_B(),
                texts.concert_music_rate_rank_A(), texts.concert_music_rate_rank_S());
}

// An unknown quest gives C, as in ConcertDeckRank. Otherwise the share of fans won on the quest's
// stage is compared in whole per cent.
int UserData::ConcertFanRank(int quest_id) const {
  const auto node = Nodes().Get(quest_id);
  if (!node) return ScoreRank::C;
  const MUtility& texts = MasterData::Texts();
  return RankOf(PerCent(GetStageFanCompleteRate(node->stage_id)), texts.concert_fan_rate_rank_B(),
                texts.concert_fan_rate_rank_A(), texts.concert_fan_rate_rank_S());
}

int UserData::ConcertRankToScore(int rank) {
  const MUtility& texts = MasterData::Texts();
  switch (rank) {
    case ScoreRank::S:
      return texts.concert_rank_S_score();
    case ScoreRank::A:
      return texts.concert_rank_A_score();
    case ScoreRank::B:
      return texts.concert_rank_B_score();
    // C and any rank not named above share the lowest case.
    default:
      return texts.concert_rank_C_score();
  }
}

int UserData::ConcertTotalRank(int quest_id) {
  return ConcertTotalRank(quest_id, DeckTotal(*this, quest_id));
}
// The three ranks are turned into points and added, so a strong one can make up for a weak one. If
// S, A and B were worth 30, 20 and 10, a deck of S, music of A and fans of B would give 60, which
// is then held against the total limits from SSS down.
int UserData::ConcertTotalRank(int quest_id, int total) {
  const MUtility& texts = MasterData::Texts();
  const int score = ConcertRankToScore(ConcertDeckRank(quest_id, total)) +
                    ConcertRankToScore(ConcertMusicRank(quest_id)) +
                    ConcertRankToScore(ConcertFanRank(quest_id));
  if (score >= texts.concert_total_rank_SSS()) return ScoreRank::SSS;
  if (score >= texts.concert_total_rank_SS()) return ScoreRank::SS;
  if (score >= texts.concert_total_rank_S()) return ScoreRank::S;
  if (score >= texts.concert_total_rank_A()) return ScoreRank::A;
  return score >= texts.concert_total_rank_B() ? ScoreRank::B : ScoreRank::C;
}

}  // namespace game
