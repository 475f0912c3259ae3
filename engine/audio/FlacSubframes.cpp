/*
 * Turns the bits of one subframe into samples, in place in the caller's span. ReadSubframe reads
 * the header and handles constant and verbatim samples itself. For the rest, ReadPredicted reads
 * the first samples plainly, ReadMisses fills the others with errors of prediction, and AddGuesses
 * turns those into samples. Bits gives zeros past its end, so one check for an overrun at the very
 * end suffices.
 */
#include "engine/audio/FlacSubframes.h"

#include <algorithm>

namespace engine::flac {
namespace {

// The last two count their order on top.
constexpr std::uint32_t CONSTANT = 0, VERBATIM = 1, FIXED = 8, LINEAR = 32;
constexpr std::uint32_t HIGHEST_FIXED = 4, HIGHEST_ORDER = 32;

// A sample is foretold from those before it; the file holds what the guess misses by.
struct Predictor {
  std::size_t order;
  std::int32_t weights[HIGHEST_ORDER];  // the nearest sample's first
  int shift;
};
// Indexed by order, so each entry must stand at the place of its own order.
constexpr Predictor FIXED_PREDICTORS[] = {
    {0, {}}, {1, {1}}, {2, {2, -1}}, {3, {3, -3, 1}}, {4, {4, -6, 4, -1}}};

Predictor ReadPredictor(Bits& bits, std::size_t order) {
  const int precision = static_cast<int>(bits.Take(4)) + 1;
  Predictor predictor{order, {}, bits.TakeSigned(5)};
  for (std::size_t i = 0; i < order; ++i) predictor.weights[i] = bits.TakeSigned(precision);
  return predictor;
}

bool ReadMisses(Bits& bits, std::size_t order, std::span<std::int32_t> samples) {
  const int widthBits = 4 + static_cast<int>(bits.Take(2));
  // 4096 samples with 3 read here make 8 parts of 512. The first samples count as part of the
  // first: at order 8 it holds only 504 misses.
  const std::size_t parts = std::size_t{1} << bits.Take(4), each = samples.size() / parts;
  if (widthBits > 5 || each * parts != samples.size() || each < order) return false;
  for (std::size_t end = each, i = order; end <= samples.size(); end += each) {
    const int width = static_cast<int>(bits.Take(widthBits));
    if (width == (1 << widthBits) - 1) {  // written out plainly
      for (const int plain = static_cast<int>(bits.Take(5)); i < end; ++i)
        samples[i] = bits.TakeSigned(plain);
    }
    for (; i < end; ++i) {
      // The high part must be read first, and separate declarators keep that order. At width 2, a
      // high part of 1 and low bits of 3 fold to 7, which unfolds to -4; 0, 1, 2, 3 become 0, -1,
      // 1, -2.
      const std::uint32_t high = bits.TakeZeros(), folded = high << width | bits.Take(width);
      samples[i] = static_cast<std::int32_t>(folded >> 1 ^ -(folded & 1));
    }
  }
  return true;
}

void AddGuesses(const Predictor& predictor, std::span<std::int32_t> samples) {
  // Goes forwards, since each guess needs finished samples before it. At fixed order 2, after 10
  // and 13 the guess is 2 * 13 - 10 = 16, and a miss of 1 gives 17.
  for (std::size_t i = predictor.order; i < samples.size(); ++i) {
    // Up to 32 products of 16-bit weights and 32-bit samples would overflow 32 bits.
    std::int64_t guess = 0;
    for (std::size_t back = predictor.order; back > 0; --back)
      guess += std::int64_t{predictor.weights[back - 1]} * samples[i - back];
    samples[i] = static_cast<std::int32_t>(samples[i] + (guess >> predictor.shift));
  }
}

bool ReadPredicted(Bits& bits, std::uint32_t kind, int sampleBits, std::span<std::int32_t> samples) {
  const bool isFixed = kind >= FIXED && kind <= FIXED + HIGHEST_FIXED;
  if (!isFixed && kind < LINEAR) return false;
  const std::size_t order = isFixed ? kind - FIXED : kind - LINEAR + 1;
  if (order > samples.size()) return false;
  for (std::int32_t& sample : samples.first(order)) sample = bits.TakeSigned(sampleBits);
  const Predictor predictor = isFixed ? FIXED_PREDICTORS[order] : ReadPredictor(bits, order);
  // A negative shift can be read from the file, but shifting by it would be undefined.
  if (predictor.shift < 0 || !ReadMisses(bits, order, samples)) return false;
  AddGuesses(predictor, samples);
  return true;
}

}  // namespace

bool ReadSubframe(Bits& bits, int sampleBits, std::span<std::int32_t> samples) {
  const std::uint32_t kind = bits.Take(7);
  const std::uint32_t unused = bits.Take(1) ? bits.TakeZeros() + 1 : 0;  // low bits that are zero throughout
  // With 16 bits a sample and 3 unused, 13 are read and later shifted up by 3. At least one bit
  // must remain.
  if (kind >= LINEAR + HIGHEST_ORDER || unused >= static_cast<std::uint32_t>(sampleBits)) return false;
  sampleBits -= static_cast<int>(unused);
  if (kind == CONSTANT) {
    std::ranges::fill(samples, bits.TakeSigned(sampleBits));
  } else if (kind == VERBATIM) {
    for (std::int32_t& sample : samples) sample = bits.TakeSigned(sampleBits);
  } else if (!ReadPredicted(bits, kind, sampleBits, samples)) {
    return false;
  }
  if (unused > 0) {
    for (std::int32_t& sample : samples) sample <<= unused;
  }
  return !bits.IsOverrun();
}

}  // namespace engine::flac
