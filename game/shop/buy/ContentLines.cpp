/*
 * Lists in words what a purchase contains, one line for each thing, for goods, packs and cards.
 * Each of the three public functions walks the rows of its own table in their order and turns each
 * into a name and a count. Headings and spacers are lines too, marked by the third field, so the
 * result can be shown from top to bottom as it is.
 */
#include "game/shop/buy/ContentLines.h"

#include <set>

#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentCardBenefit.h"
#include "game/shop/data/MPaymentItemSet.h"
#include "game/shop/data/MPaymentOmake.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

ContentLine Counted(std::string name, std::int64_t count) {
  return {std::move(name), Format(STR_TABLE::SYS_FMT_PIECEL(), count)};
}

// For things that are had or not had, so the count stays empty. A row with none of them gives an
// empty line.
ContentLine Uncounted(const ShopContents& one) {
  if (one.avatar_id > 0) return {MasterData::GetAvatarName(one.avatar_id), ""};
  if (one.gallerybgm_id > 0) return {MasterData::GetGalleryMusicName(one.gallerybgm_id), ""};
  if (one.poster_id > 0) return {MasterData::GetPosterName(one.poster_id), ""};
  return {};
}

// The first kind that is set wins: money, then jewels, then an item. The product is taken in 64
// bits; 3 of an item in goods bought 4 times reads as 12.
ContentLine GoodsLine(const ShopContents& one, std::int64_t count) {
  const MUtility& texts = MasterData::Texts();
  if (one.money > 0) return Counted(texts.unit_text_money(), one.money * count);
  if (one.dia > 0) return Counted("免費" + texts.unit_text_dia(), one.dia * count);
  const auto item = MasterData::Find(&MasterData::mItem, one.item_id);
  return item ? Counted(item->name, one.item_num * count) : Uncounted(one);
}

// Here the item goes first, unlike in GoodsLine, so a row with both an item and money names the
// item.
ContentLine BonusLine(const ShopContents& one) {
  const MUtility& texts = MasterData::Texts();
  if (const auto item = MasterData::Find(&MasterData::mItem, one.item_id))
    return Counted(item->name, one.item_num);
  if (one.money > 0) return Counted(texts.unit_text_money(), one.money);
  if (one.dia > 0) return Counted(STR_TABLE::JWLSHP_TXT_MUSHOU() + texts.unit_text_dia(), one.dia);
  return Uncounted(one);
}

// Frequencies count from 1, so 3 gives 購入後每月獲得：. One outside 1 to 5 still gets a heading line, but
// without words.
ContentLine Heading(int frequency) {
  constexpr const char* WORDS[] = {"每日", "每周", "每月", "可", "今日"};
  const bool isKnown = frequency >= 1 && frequency <= std::ssize(WORDS);
  return {isKnown ? Format("購入後{0}獲得：", WORDS[frequency - 1]) : "", "", true};
}

}  // namespace

std::vector<ContentLine> GoodsContents(int goods_id, int count) {
  std::vector<ContentLine> lines;
  for (const auto& one : MasterData::Get()->mPaymentItemSet->Get(goods_id))
    lines.push_back(GoodsLine(*one, count));
  return lines;
}

std::vector<ContentLine> PackContents(const MPaymentOne& pack) {
  std::vector lines{Counted(STR_TABLE::JWLSHP_TXT_YUSHOU() + MasterData::Texts().unit_text_dia(), pack.dia)};
  for (const auto& one : MasterData::Get()->mPaymentOmake->Get(pack.payment_id)) {
    // A bonus whose start lies ahead is left out; one without a start date always counts.
    if (!one->start_date || *one->start_date <= Util::JapaneseDate()) lines.push_back(BonusLine(*one));
  }
  return lines;
}

// The rows keep their order: one of a frequency that has had its heading goes under the latest.
std::vector<ContentLine> CardContents(int card_id) {
  std::vector<ContentLine> lines;
  std::set<int> headed;
  for (const auto& benefit : MasterData::Get()->mPaymentCardBenefit->GetList(card_id)) {
    // The insertion succeeds only the first time a frequency appears, which is when its heading is
    // due. The spacer is skipped before the very first heading.
    if (headed.insert(benefit->frequency).second) {
      if (!lines.empty()) lines.push_back({"", "", true});
      lines.push_back(Heading(benefit->frequency));
    }
    // Quantity and gold are added into one count, so a row that uses only one of them shows that
    // one: 0 and 500 give 500.
    lines.push_back(Counted(benefit->info, std::int64_t{benefit->item_qty} + benefit->gold));
  }
  return lines;
}

}  // namespace game
