// What a call gives to a player and takes from the bag. It keeps account of both and tells them in the words
// that all replies share: new totals, cards received and bloomed, what has opened.
//
//   Gains gains(turn);
//   gains.TakeItem(3201, 2);
//   gains.Give(game::ItemType::CARD, 20000, 1);
//   gains.Tell(call.reply);
#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "sample/server/Json.h"
#include "sample/server/Turn.h"

namespace game {
struct RewardBase;
}

namespace sample {

class Gains {
 public:
  explicit Gains(const Turn& turn);

  // `kind` is a game::ItemType.
  bool Fits(int kind, int thing, int count) const;  // whether nothing of it would be lost
  void Give(int kind, int thing, int count);
  // As much as fits; the rest waits among the presents.
  void GiveOrKeep(int kind, int thing, int count, const std::string& comment);
  void GiveOrKeep(const game::RewardBase& reward, const std::string& comment);
  int GiveCard(int card_id);  // its slot
  void GiveAssistCard(int card_id);
  void TakeItem(int item_id, int count);  // refused when there are fewer, or none that can still be used
  void AddTrust(int card_id, int trust);
  bool HasTouched(int item_id) const { return m_Items.contains(item_id); }

  // A present waits in the box until it is received.
  void AddPresent(int kind, int thing, int count, std::string comment, int days = 0);
  void AddJewelsInstead(const std::string& comment);  // of a thing that she has for good

  // Last of all: looks for stories, voices and rewards that are reached now.
  void Tell(Json& reply);

 private:
  struct Blooming {
    int slot, card, before, after;
    bool is_new;
  };

  int MostOf(int kind, int thing) const;
  int RoomFor(int kind, int thing) const;
  void Open();
  void TellBloom(int slot, const Card& card);
  void AddItem(int item_id, int count);

  Turn m_Turn;
  std::map<int, int> m_Trust;  // in each character before
  std::set<int> m_Items, m_Totals;
  std::vector<Blooming> m_Cards;
  std::map<int, std::map<int, int>> m_Leftovers;  // of cards in full bloom: items and how many
  std::map<int, int> m_Surplus;                   // how many copies of such a card
  std::vector<int> m_Avatars, m_Music, m_Backgrounds, m_Posters, m_Titles;
  std::vector<int> m_Presents;
  std::vector<std::int64_t> m_Stories;
  std::vector<int> m_Voices, m_TrustRewards;
};

Json PresentList(const Player& me);  // "giftList"
bool IsOver(const Present& present, std::int64_t now);
void RemoveOldPresents(const Turn& turn);

}  // namespace sample
