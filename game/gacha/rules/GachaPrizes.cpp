/*
 * Turns the outcome of a draw into prizes and then into cards for display. For a server reply,
 * ReadDropList builds the prizes, CountBlooms and MarkBeyondBloom set their blooming, and
 * ResultCardsOf converts them; the marks must be set first, because the conversion copies them. In
 * the first run, DrawFirstRun draws from the local tables and ForeseeResultCards works out
 * blooming and newness from what the player owns.
 */
#include "game/gacha/rules/GachaPrizes.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Maths.h"

namespace game::recruit {

namespace {

bool Has(const auto& prizes, int card_id) {
  return std::ranges::any_of(prizes, [=](const auto& one) { return one.card_id == card_id; });
}

int AnyPlace(const auto& list) {
  // The list must not be empty, or the upper bound would be -1. DrawFirstRun makes sure of that
  // before both picks.
  return Util::RandInt(0, static_cast<int>(list.size()) - 1);
}

GachaCard CardOf(const GetGacha& prize, bool isNew) {
  return {.card_id = prize.card_id,
          .is_new = isNew,
          .item_id = prize.item_id,
          .item_num = prize.item_num,
          .new_open = prize.new_open,
          .to_giftbox = prize.to_giftbox,
          .mny = prize.mny,
          .prize_id = prize.prize_id,
          .BloomingVal = prize.bloomin};
}

}  // namespace

std::vector<GetGacha> ReadDropList(const JSON2Object& reply, bool takesMoney) {
  std::vector<GetGacha> prizes;
  for (const JSON2Object& drop : ReadObjects(reply, "dropList")) {
    GetGacha prize{.card_id = drop.getInt("cdid"),
                   .item_id = drop.getInt("itid"),
                   .item_num = drop.getInt("itqty"),
                   .mny = drop.getInt("mny")};
    const int rarity = RarityOf(prize.card_id);
    // A prize stays if its card has a rarity, its item has a row, or it is money and the caller
    // takes money.
    if (rarity == 0 && !MasterData::Find(&MasterData::mItem, prize.item_id) &&
        !(takesMoney && prize.mny > 0)) {
      engine::LogWarning("No table knows the prize: card {0}, item {1}", prize.card_id, prize.item_id);
      continue;
    }
    if (rarity > 0) prize.rare = rarity;
    // If one reply brings a new card twice, only the first copy opens it. The check must run
    // before push_back, or the prize would find itself.
    prize.new_open = drop.getInt("newcd") > 0 && !(prize.card_id > 0 && Has(prizes, prize.card_id));
    prizes.push_back(prize);
  }
  return prizes;
}

void CountBlooms(std::vector<GetGacha>& prizes, int card_id, int before, int after, bool isNew) {
  for (GetGacha& prize : prizes) {
    // The exchange runs only for a matching card, so a new card's first copy alone is skipped and
    // stays at 0. From 2 to 4, three copies of an owned card get 3, 4 and BEYOND_BLOOM; from 0 to
    // 1, three copies of a new one get 0, 1 and BEYOND_BLOOM.
    if (prize.card_id != card_id || std::exchange(isNew, false)) continue;
    prize.bloomin = before < after ? ++before : BEYOND_BLOOM;
  }
}

void MarkBeyondBloom(std::vector<GetGacha>& prizes, int card_id) {
  for (GetGacha& prize : prizes) {
    // Copies that already have a count are left alone, as is the one that opened the card, whose 0
    // is its true blooming.
    if (prize.card_id == card_id && prize.bloomin == 0 && !prize.new_open) prize.bloomin = BEYOND_BLOOM;
  }
}

std::vector<GachaCard> ResultCardsOf(const std::vector<GetGacha>& prizes) {
  std::vector<GachaCard> cards;
  for (const GetGacha& prize : prizes)
    cards.push_back(CardOf(prize, prize.card_id >= 1 && prize.new_open && !Has(cards, prize.card_id)));
  return cards;
}

// Each rarity in the copied list is used once and then erased, so the mix is fixed and only the
// order and the prizes are random.
std::vector<GetGacha> DrawFirstRun(int gacha_id) {
  const MasterData& tables = *MasterData::Get();
  std::vector<int> rarities = tables.mGachaTables->FirstRun();
  std::vector<GetGacha> prizes;
  while (!rarities.empty()) {
    const auto rarity = rarities.begin() + AnyPlace(rarities);
    const auto candidates = tables.mGachaDrop->GetDrop(gacha_id, *rarity);
    // One rarity without candidates voids the whole draw, so the caller never gets a partial one.
    if (candidates.empty()) return {};
    const MGachaDrop::One& drop = *candidates[AnyPlace(candidates)];
    prizes.push_back({.prize_id = drop.prize_id,
                      .card_id = drop.card_id,
                      .item_id = drop.item_id,
                      .item_num = drop.item_num,
                      .rare = drop.rarity});
    rarities.erase(rarity);
  }
  return prizes;
}

std::vector<GachaCard> ForeseeResultCards(std::vector<GetGacha>& prizes,
                                          engine::OrderedMap<int, int>& start_blooming) {
  const UserData& user = *UserData::Get();
  engine::OrderedMap<int, int> copies;
  std::vector<GachaCard> cards;
  start_blooming.Clear();
  for (GetGacha& prize : prizes) {
    const std::shared_ptr<HaveCard> owned = user.GetHaveCardId(prize.card_id);
    start_blooming.PutIfAbsent(prize.card_id, owned ? owned->limitOver : 0);
    // Counts on from the player's blooming by the copies already seen in this draw: three copies
    // of a card not owned get 0, 1 and 2, and only the first has new_open. The prizes themselves
    // are updated along with the returned cards.
    prize.bloomin = start_blooming.Get(prize.card_id) + copies[prize.card_id]++;
    prize.new_open = prize.bloomin < 1;
    // Further copies of a legend card do not bloom but count as turned into items.
    if (!prize.new_open && HaveCard(prize.card_id, 0, 1, 0).Legend()) prize.bloomin = BEYOND_BLOOM;
    cards.push_back(CardOf(prize, prize.card_id >= 1 && !user.getCardCheck(prize.card_id) && prize.new_open));
  }
  return cards;
}

}  // namespace game::recruit
