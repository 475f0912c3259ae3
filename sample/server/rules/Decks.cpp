/*
 * Takes decks from requests, checks them against the player's cards and writes them back out as
 * JSON. StoreDecks reads its keys from the call itself, so a handler can run it before handling
 * its own, as UPDATE does. The number of a deck decides its kind and size, through PlacesIn; a
 * deck comes into being when it is first stored or named.
 */
#include "sample/server/rules/Decks.h"

#include "sample/server/Protocols.h"

namespace sample {

namespace {

constexpr int CONCERT_DECKS = 51, HOME_DECK = 101, FIGURE_DECK = 102;
constexpr int EMPTY = 0, GUEST = -1;

// How many cards the deck holds, or 0 for no deck.
int PlacesIn(int id) {
  // Decks 1 to 10 hold 6 cards, 51 to 60 hold 15, 101 and 102 hold 5.
  if (id >= 1 && id <= 10) return 6;
  if (id >= CONCERT_DECKS && id < CONCERT_DECKS + 10) return 15;
  return id == HOME_DECK || id == FIGURE_DECK ? 5 : 0;
}

// Takes a copy, since sorting would spoil the order of the deck. Empty and guest places may
// repeat: 0, 0, -1, -1, 7 passes, while 7, 0, 7 does not.
bool HasRepeated(std::vector<int> cards) {
  std::ranges::sort(cards);
  const auto twice = std::ranges::adjacent_find(cards, [](int a, int b) { return a == b && a > EMPTY; });
  return twice != cards.end();
}

std::vector<int> NumbersOf(const Json& object, const char* key) {
  const Json list = object.value(key, Json::array());
  return list.get<std::vector<int>>();
}

const bool LIST = AnswerCall(Prot::Card_GetDeckList, [](Call& call) { call.reply = DeckList(call.Me()); });

const bool UPDATE = AnswerCall(Prot::Card_UpdateDecks, [](Call& call) {
  Player& me = call.Me();
  StoreDecks(call);
  // -1 and 0 leave things as they are, but for the music: there 0 stands for the home screen's own.
  if (const int poster = call.Number("posterid"); poster > 0) {
    Require(me.posters.owned.contains(poster), INVALID_INPUT, "not the player's poster");
    me.poster = poster;
  }
  if (const int background = call.Number("hmbgid"); background > 0) me.home_background = background;
  // The default of -1 keeps a request without this key from choosing 0.
  if (const int music = call.Number("hmmscid", -1); music >= 0) me.home_music = music;
});

const bool NAME = AnswerCall(Prot::Card_UpdateDeckName, [](Call& call) {
  // Has to come before the lookup below, which would create a deck under an unknown number.
  Require(PlacesIn(call.Number("dkid")) > 0, INVALID_INPUT, "no such deck");
  call.Me().decks[call.Number("dkid")].name = call.Text("name");
});

}  // namespace

void StoreDecks(Call& call) {
  Player& me = call.Me();
  for (const Json& one : call.request.value("decks", Json::array())) {
    const int id = one.value("deckID", 0);
    if (id == 0) continue;  // stands for no deck at all
    Require(PlacesIn(id) > 0, INVALID_INPUT, "no such deck");
    Deck& deck = me.decks[id];
    // A missing list is read as empty, so leaving out the cards empties the deck.
    deck.cards = NumbersOf(one, "cardSlotIDs");
    deck.assist_cards = NumbersOf(one, "ascardSlotIDs");
    // A concert begins without a word about outfits.
    if (const std::vector<int> avatars = NumbersOf(one, "avatarIDs"); !avatars.empty())
      deck.avatars = avatars;
    Require(std::ssize(deck.cards) <= PlacesIn(id) && !HasRepeated(deck.cards), INVALID_INPUT,
            "more cards than places, or one in two of them");
    for (const int slot : deck.cards)
      Require(slot == EMPTY || slot == GUEST || me.cards.contains(slot), INVALID_INPUT,
              "a card that is not there");
  }
  const int active = call.Number("acdkid");
  if (active <= 0) return;
  // The home and figure decks lie outside this bound. Of the rest, 55 becomes the concert deck and
  // 3 the battle deck.
  Require(PlacesIn(active) > 0 && active < HOME_DECK, INVALID_INPUT, "not a deck to perform with");
  (active >= CONCERT_DECKS ? me.concert_deck : me.battle_deck) = active;
}

Json DeckList(const Player& me) {
  Json decks = Json::array();
  for (const auto& [id, deck] : me.decks) {
    decks.push_back({{"dkid", id},
                     {"name", deck.name},
                     {"cdslids", deck.cards},
                     {"ascdslids", deck.assist_cards},
                     {"avids", deck.avatars}});
  }
  return {{"livacdkid", me.battle_deck}, {"cctacdkid", me.concert_deck}, {"decks", decks}};
}

}  // namespace sample
