// What decides a concert. All of it is known before the first note, from the deck and the player's progress.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/battle/rules/StageCard.h"
#include "game/concert/ConcertScore.h"
#include "game/concert/data/MConcertSkill.h"
#include "game/quest/data/MMainQuestArea.h"

namespace game::ConcertRules {

using Cards = std::vector<StageCard*>;  // in the order of the deck

inline constexpr std::size_t SKILL_MEMBERS = 5;  // the first so many bring their concert skill
inline constexpr std::size_t CUTIN_CARDS = 3, COMMENTS = 5;

Row<MConcertSkill::One> SkillOf(const StageCard& card);  // none unless it has an effect
Cards CheckConcertSkillTarget(const Cards& cards, StageCard& baseChara, const MConcertSkill::One& skill);

// Passive skills of the active concert deck, the node's music, concert skills and campaigns.
void AddBuffs(const Cards& cards, const MMainQuestAreaOne& node, int questType, int memberLimit);
ConcertScore Rate(const Cards& cards, int quest_id, int fanRate);
int JudgeMissions(const MMainQuestAreaOne& node, const ConcertScore& score);  // a bit each

// Of the deck's first five: the event's cards, the rarest first, then others by chance.
std::vector<int> ChooseCutinCards(std::vector<Row<MCard::One>> deck, const std::vector<int>& bonusCardIDs);

// The better the concert, the more people speak. `comments` are those on rating, fans, a member, practice and
// the music; the critic, if he has a word, gets a balloon in any case.
std::vector<std::string> CommentsToShow(std::vector<std::string> comments, int totalRank,
                                        const std::string& critic);
// A comment that a line of so many signs does not hold, parted where its speaker would pause. Unchanged when
// that does not make two lines of it.
std::string BreakAtPause(const std::string& comment, std::size_t signsOfLine);

}  // namespace game::ConcertRules
