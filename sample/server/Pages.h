// Pages that are made from the tables instead of lying in the web folder.
//
//   static const bool RATES = AnswerPage("php/gacha_rate", [](const Tables& tables, int gacha_id) { ... });
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "sample/server/Tables.h"

namespace sample {

struct Player;

// Gets the "gacha_id" of the address, and gives the page, or none when there is no such thing.
using PageMaker = std::optional<std::string> (*)(const Tables& tables, int gacha_id);
bool AnswerPage(const std::string& name, PageMaker maker);
PageMaker FindPage(const std::string& name);  // null for none

// A page for one player, whom the address names by "showid". It may change the player.
using PageQuery = std::function<int(const char* name)>;  // a number in the address, 0 without it
using PlayersPageMaker = std::optional<std::string> (*)(Player& player, const PageQuery& asked);
bool AnswerPlayersPage(const std::string& name, PlayersPageMaker maker);
PlayersPageMaker FindPlayersPage(const std::string& name);

std::string PerCent(double share);  // "12.50%"
std::string WholePage(const std::string& title, const std::string& body);

}  // namespace sample
