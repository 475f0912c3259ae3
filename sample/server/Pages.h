// Pages that are made from the tables instead of lying in the web folder.
//
//   static const bool RATES = AnswerPage("php/gacha_rate", [](const Tables& tables, int gacha_id) { ... });
#pragma once

#include <optional>
#include <string>

#include "sample/server/Tables.h"

namespace sample {

// Gets the "gacha_id" of the address, and gives the page, or none when there is no such thing.
using PageMaker = std::optional<std::string> (*)(const Tables& tables, int gacha_id);
bool AnswerPage(const std::string& name, PageMaker maker);
PageMaker FindPage(const std::string& name);  // null for none

std::string PerCent(double share);  // "12.50%"
std::string WholePage(const std::string& title, const std::string& body);

}  // namespace sample
