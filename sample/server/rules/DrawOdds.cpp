/*
 * Builds a nested urn, rarities outside and their prizes inside, and uses it twice: the page
 * behind RATES prints its weights as percentages, and DrawPrizes takes prizes from it. Both go
 * through OddsOf, so the odds shown and the odds drawn follow one rule. A second urn, without the
 * rarities below the promised one, serves the last draw alone.
 */
#include "sample/server/rules/DrawOdds.h"

#include "engine/base/Format.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/story/data/MStoryCharaData.h"
#include "sample/server/Pages.h"
#include "sample/server/Turn.h"
#include "sample/server/rules/Urn.h"

namespace sample {

using engine::Format;

namespace {

constexpr int FEATURED_WEIGHT = 3;

struct Rarity {
  int rarity = 0;
  Urn<Prize> prizes;
};

// A prize that is neither a released card nor a known item is left out, and a rarity left without
// prizes is not added at all. Its weight then falls to the others in proportion: of weights 70, 25
// and 5 with the last one empty, the first comes up 70 times in 95.
Urn<Rarity> OddsOf(const Tables& tables, const game::MGachaGoods::One& goods, int lowest = 0) {
  Urn<Rarity> odds;
  for (const auto& row : tables.draw_rarities->GetList(goods.tables)) {
    Rarity rarity{row->rarity};
    for (const Prize& prize : tables.draw_prizes->GetDrop(goods.gacha_id, row->rarity)) {
      if (tables.released_cards->Get(prize->card_id) || tables.items->Get(prize->item_id))
        rarity.prizes.Add(prize, prize->pick_up > 0 ? FEATURED_WEIGHT : 1);
    }
    if (rarity.prizes.total > 0 && row->rarity >= lowest) odds.Add(std::move(rarity), row->probability);
  }
  return odds;
}

// A relot_rank of 4 promises rarity 3. With 1 or less the result is below 1, and since DrawPrizes
// starts from a best of 0, such goods owe nothing.
int PromisedRarity(const game::MGachaGoods::One& goods) {
  return goods.relot_rank - 1;
}

// --- The rates page ---

std::string NameOf(const Tables& tables, const Prize& prize) {
  const auto card = tables.cards->Get(prize->card_id);
  if (!card) return Format("{0}×{1}", tables.items->Get(prize->item_id)->name, prize->item_num);
  const auto character = tables.persons->Get(card->chara_id);
  return Format("【{0}】{1}", card->name, character ? character->callName_ : "");
}

const bool RATES =
    AnswerPage("php/gacha_rate", [](const Tables& tables, int gacha_id) -> std::optional<std::string> {
      const auto row = tables.draw_cases->Get(gacha_id);
      const auto goods = tables.draws->GetList(gacha_id);
      if (!row || goods.empty()) return {};
      const Urn<Rarity> odds = OddsOf(tables, *goods.front());
      std::string body;
      for (const auto& [rarity, weight] : odds.things) {
        const double share = static_cast<double>(weight) / odds.total;
        body +=
            Format("<h2>{0}　{1}</h2>\n<ul>\n", game::CardRarity::ToString(rarity.rarity), PerCent(share));
        for (const auto& [prize, part] : rarity.prizes.things) {
          // The chance of one prize is that of its rarity times its part within it: 0.05 and 3 of
          // 10 give 0.015.
          body += Format("<li>{0}　{1}{2}</li>\n", PerCent(share * part / rarity.prizes.total),
                         NameOf(tables, prize), prize->pick_up > 0 ? "（本班主打）" : "");
        }
        body += "</ul>\n";
      }
      for (const auto& one : goods) {
        if (PromisedRarity(*one) < 1 || one->select_gacha > 0) continue;
        body += Format("<p>{0}：前面都沒有{1}以上的時候，最後一位只從{1}以上抽出，比例同上。</p>\n",
                       one->name, game::CardRarity::ToString(PromisedRarity(*one)));
      }
      return WholePage(row->name, body);
    });

}  // namespace

std::vector<Prize> DrawPrizes(const Tables& tables, const game::MGachaGoods::One& goods, int count) {
  const Urn<Rarity> odds = OddsOf(tables, goods), promised = OddsOf(tables, goods, PromisedRarity(goods));
  std::vector<Prize> prizes;
  int best = 0;
  for (int left = count; left > 0; --left) {
    // With a count of 1 the first draw is also the last, so goods with a promise keep it at once.
    const bool owes = left == 1 && best < PromisedRarity(goods);
    prizes.push_back((owes ? promised : odds).Take().prizes.Take());
    best = std::max(best, prizes.back()->rarity);
  }
  return prizes;
}

}  // namespace sample
