/*
 * The filters share one path: each hands a test for a single char to Keep, which copies the
 * passing bytes, in their order, into a new string. Number alone looks at position, taking a
 * leading sign before it leaves the rest to Digit. Nothing is stored between calls.
 */
#include "game/util/TextFilter.h"

#include <algorithm>
#include <iterator>

namespace game {
namespace {

constexpr bool IsDigit(char c) {
  return c >= '0' && c <= '9';
}
constexpr bool IsLetter(char c) {
  return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
}

// All classes lie within ASCII, so that no part of a longer character is ever taken.
template <class Class>
std::string Keep(std::string_view text, Class belongs) {
  std::string kept;
  std::copy_if(text.begin(), text.end(), std::back_inserter(kept), belongs);
  return kept;
}

}  // namespace

std::string TextFilter::Number(std::string_view text) {
  // For an empty or blank text the search gives npos, which min turns into the full length, so
  // nothing is left.
  text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
  const bool has_sign = text.starts_with('+') || text.starts_with('-');
  // has_sign serves as a length of 0 or 1. From " -1a-2" come "-" and then "12", since Digit drops
  // later signs.
  return std::string(text.substr(0, has_sign)) + Digit(text);
}

std::string TextFilter::Digit(std::string_view text) {
  return Keep(text, IsDigit);
}

std::string TextFilter::XDigit(std::string_view text) {
  return Keep(text, [](char c) { return IsDigit(c) || (c >= 'A' && c <= 'F') || (c >= 'a' && c <= 'f'); });
}

std::string TextFilter::Alphabet(std::string_view text) {
  return Keep(text, IsLetter);
}

std::string TextFilter::AlNum(std::string_view text) {
  return Keep(text, [](char c) { return IsDigit(c) || IsLetter(c); });
}

std::string TextFilter::Graph(std::string_view text) {
  return Keep(text, [](char c) { return c > ' ' && c <= '~'; });
}

std::string TextFilter::Print(std::string_view text) {
  return Keep(text, [](char c) { return c >= ' ' && c <= '~'; });
}

}  // namespace game
