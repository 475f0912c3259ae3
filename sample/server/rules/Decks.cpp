#include "sample/server/rules/Decks.h"

namespace sample {

namespace {

constexpr int CONCERT_DECKS = 51, HOME_DECK = 101, FIGURE_DECK = 102;
constexpr int GUEST = -1;

bool IsDeck(int id) {
  return (id >= 1 && id <= 10) || (id >= CONCERT_DECKS && id < CONCERT_DECKS + 10) || id == HOME_DECK ||
         id == FIGURE_DECK;
}

std::vector<int> NumbersOf(const Json& object, const char* key) {
  const Json list = object.value(key, Json::array());
  return list.get<std::vector<int>>();
}

const bool LIST = AnswerCall(Prot::Card_GetDeckList, [](Call& call) { call.reply = DeckList(call.Me()); });

const bool UPDATE = AnswerCall(Prot::Card_UpdateDecks, [](Call& call) {
  Player& me = call.Me();
  StoreDecks(call);
  // -1 and 0 leave things as they are.
  if (const int poster = call.Number("posterid"); poster > 0) {
    Require(me.posters.owned.contains(poster), INVALID_INPUT, "not the player's poster");
    me.poster = poster;
  }
  if (const int background = call.Number("hmbgid"); background > 0) me.home_background = background;
  if (const int music = call.Number("hmmscid"); music > 0) me.home_music = music;
});

const bool NAME = AnswerCall(Prot::Card_UpdateDeckName, [](Call& call) {
  Require(IsDeck(call.Number("dkid")), INVALID_INPUT, "no such deck");
  call.Me().decks[call.Number("dkid")].name = call.Text("name");
});

}  // namespace

void StoreDecks(Call& call) {
  Player& me = call.Me();
  for (const Json& one : call.request.value("decks", Json::array())) {
    const int id = one.value("deckID", 0);
    if (id == 0) continue;  // stands for no deck at all
    Require(IsDeck(id), INVALID_INPUT, "no such deck");
    Deck& deck = me.decks[id];
    deck.cards = NumbersOf(one, "cardSlotIDs");
    deck.assist_cards = NumbersOf(one, "ascardSlotIDs");
    // A concert begins without a word about outfits.
    if (const std::vector<int> avatars = NumbersOf(one, "avatarIDs"); !avatars.empty())
      deck.avatars = avatars;
    for (const int slot : deck.cards)
      Require(slot == 0 || slot == GUEST || me.cards.contains(slot), INVALID_INPUT,
              "a card that is not there");
  }
  if (const int active = call.Number("acdkid"); active >= CONCERT_DECKS) {
    me.concert_deck = active;
  } else if (active > 0) {
    me.battle_deck = active;
  }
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
