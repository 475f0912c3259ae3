#include "sample/server/Pages.h"

#include <map>

#include "engine/base/Format.h"

namespace sample {

namespace {

std::map<std::string, PageMaker>& Makers() {
  static std::map<std::string, PageMaker> makers;
  return makers;
}

}  // namespace

bool AnswerPage(const std::string& name, PageMaker maker) {
  return Makers().emplace(name, maker).second;
}

PageMaker FindPage(const std::string& name) {
  const auto place = Makers().find(name);
  return place == Makers().end() ? nullptr : place->second;
}

std::string PerCent(double share) {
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
