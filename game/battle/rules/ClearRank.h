// The three stars of a node, as bits. Ranks count from 1, indexes from 0.
#pragma once

#include <array>

namespace game {

// Holds which of three stars are won as a set of bits, and converts between a rank, the bits and
// an array of bools. m_RankBit is the only state, and each setter replaces it instead of adding to
// it.
class ClearRank {
 public:
  static constexpr int RANK_EMPTY = 0, RANK1 = 1, RANK2 = 2, RANK3 = 3, RANK_ALL = 4, MAX_INDEX = 3;
  static constexpr int RANK1_BIT = 1, RANK2_BIT = 2, RANK3_BIT = 4, RANK_ALL_BIT = 7;
  using Stars = std::array<bool, MAX_INDEX>;

  int m_RankBit = 0;

  static constexpr ClearRank RankToClearRank(int rank) {
    // A rank stands for its own star alone, not for those below it: rank 3 gives 1 << 2 = 4.
    return {rank < RANK1 ? 0 : rank >= RANK_ALL ? RANK_ALL_BIT : 1 << (rank - 1)};
  }
  static constexpr ClearRank BitToClearRank(int bit) { return {bit}; }
  static constexpr ClearRank BoolArrayToClearRank(const Stars& stars) { return {BoolArrayToInt(stars)}; }
  static constexpr int BoolArrayToInt(const Stars& stars) {
    return stars[0] * RANK1_BIT + stars[1] * RANK2_BIT + stars[2] * RANK3_BIT;
  }
  static constexpr Stars IntToBoolArray(int bits) {
    return {(bits & RANK1_BIT) != 0, (bits & RANK2_BIT) != 0, (bits & RANK3_BIT) != 0};
  }

  void SetRank(int rank) { *this = RankToClearRank(rank); }
  void SetBit(int bit) { m_RankBit = bit; }
  void SetBoolArray(const Stars& stars) { m_RankBit = BoolArrayToInt(stars); }
  Stars ToBoolArray() const { return IntToBoolArray(m_RankBit); }
  bool IsCompleteIndex(int index) const { return index >= 0 && index < MAX_INDEX && ToBoolArray()[index]; }
  bool IsCompleteRank(int rank) const {
    const int wanted = RankToClearRank(rank).m_RankBit;
    // Any bits masked with 0 would match 0, so without the first test a rank below 1 would count
    // as complete.
    return wanted != 0 && (m_RankBit & wanted) == wanted;
  }
};

}  // namespace game
