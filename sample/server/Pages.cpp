/*
 * Keeps the makers of pages by name, in one table for pages made from the tables and another for
 * pages about a player, and holds the helpers that format their text.
 */
#include "sample/server/Pages.h"

#include <map>

#include "engine/base/Format.h"

namespace sample {

namespace {

// Each kind of maker gets a table of its own, built at first use so that statics elsewhere can
// enter pages early.
template <class Maker>
std::map<std::string, Maker>& Makers() {
  static std::map<std::string, Maker> makers;
  return makers;
}

template <class Maker>
Maker Find(const std::string& name) {
  const auto place = Makers<Maker>().find(name);
  return place == Makers<Maker>().end() ? nullptr : place->second;
}

}  // namespace

bool AnswerPage(const std::string& name, PageMaker maker) {
  return Makers<PageMaker>().emplace(name, maker).second;
}
PageMaker FindPage(const std::string& name) {
  return Find<PageMaker>(name);
}

bool AnswerPlayersPage(const std::string& name, PlayersPageMaker maker) {
  return Makers<PlayersPageMaker>().emplace(name, maker).second;
}
PlayersPageMaker FindPlayersPage(const std::string& name) {
  return Find<PlayersPageMaker>(name);
}

std::string PerCent(double share) {
  // Rounded before it is split: 0.99999 becomes 10000 and so "100.00%", and 0.0505 becomes 505 and
  // so "5.05%".
  const long hundredths = std::lround(share * 10'000);
  return engine::Format("{0}.{1:00}%", hundredths / 100, hundredths % 100);
}

std::string WholePage(const std::string& title, const std::string& body) {
  return engine::Format(
      "<!DOCTYPE html>\n<html lang=\"zh-Hant\"><head><meta "
      "charset=\"utf-8\"><title>{0}</title></head><body>\n"
      "<h1>{0}</h1>\n{1}</body></html>\n",
      title, body);
}

}  // namespace sample
