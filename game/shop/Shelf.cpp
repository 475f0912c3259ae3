/*
 * Puts finished tags onto the nodes of the goods prefab and writes the player's jewels onto the
 * purse. A ShelfPlace looks up its buttons and picture once, when it is built, while Show finds
 * the labels by path each time. Places are used again for other tags as lists change, so Show sets
 * each part it handles either on or off and leaves nothing from the tag before.
 */
#include "game/shop/Shelf.h"

#include "game/ui/TextExtensions.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Empty words hide the part, so a tag switches off a ribbon, count or deadline by leaving its text
// empty.
void ShowWords(const Node& parent, std::string_view path, const std::string& words, bool isShown = true) {
  const Ref<Node> part = parent.Need(path);
  part->SetActive(isShown && !words.empty());
  if (part->Active()) part->GetBelow<Label>()->SetText(words);
}

// Only jewels and coins can be compared with what the player holds; a price in real money never
// turns red.
bool IsTooDear(const PriceTag& tag) {
  const UserData& user = *UserData::Get();
  return (tag.currency == PriceTag::Currency::JEWELS && tag.price > user.coin()) ||
         (tag.currency == PriceTag::Currency::COINS && tag.price > user.money);
}

}  // namespace

ShelfPlace::ShelfPlace(Node& node)
    : tf(&node),
      NewIcon(node.Need("icon_001_new")),
      BuyButton(node.Need<UIOCommonButton>("BuyButton")),
      InfoButton(node.Need<UIOCommonButton>("Btn_Info")),
      icon(node.Need<RawImage>("icon")) {
  BuyButton->SetDragDistance(true);
  InfoButton->SetDragDistance(true);
}

void ShelfPlace::Show(const PriceTag& tag) const {
  using Currency = PriceTag::Currency;
  const Ref<Label> name = tf->Need<Label>("Card/txt_ItemName_OneLine");
  // The label for one line is emptied rather than hidden when the two-line one takes over.
  TextExtensions::SetScaledText(*name, tag.isLongName ? "" : tag.name);
  ShowWords(*tf, "Card/txt_ItemName_TwoLine", tag.name, tag.isLongName);
  ShowWords(*tf, "Card/txt_Times", tag.remaining);
  ShowWords(*tf, "Card/Price/txt_PriceNum",
            Format(IsTooDear(tag) ? "<color=#C40300>{0}</color>" : "{0}", Util::CommaString(tag.price)));
  tf->Need("Card/Price/icon_000_kakinseki_shop")->SetActive(tag.currency == Currency::JEWELS);
  tf->Need("Card/Price/Coin")->SetActive(tag.currency == Currency::COINS);
  tf->Need("Card/Price/txt_PriceYen")->SetActive(tag.currency == Currency::REAL_MONEY);
  // Ribbon and deadline each have two looks on separate nodes. The same text goes to both, and the
  // flag lets at most one of them appear.
  ShowWords(*tf, "category_recommend", tag.ribbon, !tag.isBargain);
  ShowWords(*tf, "category_goodvalue", tag.ribbon, tag.isBargain);
  ShowWords(*tf, "txt_limitday", tag.deadline, !tag.endsToday);
  ShowWords(*tf, "txt_lastday", tag.deadline, tag.endsToday);
  tf->Need("Jewel_Info")->SetActive(tag.jewels.has_value());
  if (tag.jewels) {
    ShowWords(*tf, "Jewel_Info/txt_PaidJewel_Num", Util::CommaString(tag.jewels->paid));
    ShowWords(*tf, "Jewel_Info/txt_FreeJewel_Num", Util::CommaString(tag.jewels->free));
  }
  InfoButton->GetNode()->SetActive(tag.hasInfo);
  BuyButton->SetDisable(tag.isLocked);
}

Shelf::Shelf(Node& node) {
  // The order of the children decides which tag each place gets, as Shelf::Show counts through
  // them.
  for (const Ref<Node>& place : node.Need("Places")->Children()) places.emplace_back(*place);
}

void ShowPurse(const Node& purse, bool withCommas) {
  const UserData& user = *UserData::Get();
  const auto show = [&](std::string_view path, int jewels) {
    purse.Need<Label>(path)->SetText(withCommas ? Util::CommaString(jewels) : std::to_string(jewels));
  };
  show("Paid/Num", user.payment);
  show("Free/Num", user.mc);
  show("Total/Num", user.coin());
}

}  // namespace game
