/*
 * Fills a fresh Player from the start table and the constants, handing out most belongings through
 * Gains as later rewards are.
 */
#include "sample/server/rules/NewPlayer.h"

#include "engine/base/Format.h"
#include "game/home/data/MMypageBg.h"
#include "game/master/MUtility.h"
#include "game/master/data/MInit.h"
#include "game/player/Tutorial.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Purse.h"

namespace sample {

using namespace engine;

void BeginPlayer(const Turn& turn) {
  Player& me = turn.me;
  const game::MInit& start = *turn.tables.start;
  me.created = me.seen = turn.now;
  // Always at least nine digits: id 7 becomes 482000007.
  me.show_id = Format("{0:000000000}", 482'000'000 + me.id);
  me.name = turn.tables.constants->GetString("NAMEENT_DEF_USER");
  me.family_name = turn.tables.constants->GetString("NAMEENT_DEF_HRN_LAST");
  me.given_name = turn.tables.constants->GetString("NAMEENT_DEF_HRN_FIRST");
  me.birthday = start.birthday;

  me.rank = std::max(1, start.lv);
  me.rank_times[me.rank] = turn.now;
  me.exp = start.exp;
  me.lp_time = turn.now;
  AddLp(turn, start.lp);

  Gains gains(turn);
  gains.Give(game::ItemType::MONEY, 0, start.money);
  gains.Give(game::ItemType::DIA, 0, start.coin);
  gains.Give(game::ItemType::FRIEND_POINT, 0, start.fp);
  // GiveCard returns the slot, which is the key in me.cards, so the level can be set on the card
  // just given.
  for (const auto& [card, level] : start.card) me.cards[gains.GiveCard(card)].level = level;
  for (const auto& [item, count] : start.items) gains.Give(game::ItemType::ITEM, item, count);
  for (const int avatar : start.avatar) gains.Give(game::ItemType::AVATAR, avatar, 1);
  gains.Give(game::ItemType::BACKGROUND, game::MMypageBg::DEFAULT, 1);
  // Only the piece's id is used; its experience starts at 0, whatever level the table lists.
  for (const auto& [piece, level] : start.battleBgms) me.pieces[piece] = 0;
  // `place` is not read, so the order of the rows decides the position. The zeros keep the three
  // lists of a deck equally long.
  for (const auto& [deck, place, slot] : start.deck) {
    me.decks[deck].cards.push_back(slot);
    me.decks[deck].assist_cards.push_back(0);
    me.decks[deck].avatars.push_back(0);
  }
  me.guides[game::Tutorial::MOVED_ACHIEVEMENT] = game::Tutorial::OneTimeStep::END;  // she knows no old tab
  me.avatar = start.equip_avatar;
  me.home_background = game::MMypageBg::DEFAULT;
  // Both hold a slot, not a card's id, and 0 if there are no cards.
  me.profile_card = me.support_card = me.cards.empty() ? 0 : me.cards.begin()->first;
  // Stands after the last gift, so that whatever the gifts left in `fresh` is gone.
  for (Collection* collection : {&me.avatars, &me.music, &me.backgrounds, &me.posters, &me.titles})
    collection->fresh.clear();
  // A reply that is thrown away, so the starting gifts are not announced.
  Json nobody;
  gains.Tell(nobody);
}

}  // namespace sample
