/*
 * Builds what the kiosk shows: it fetches the server's list, turns the open tab's rows into price
 * tags and hangs them on newly made shelves. InitShop is the hub, run after a tab change, a
 * purchase or a new day. Taps do no work themselves but leave shopScene and itemInfo for a later
 * step. Two records of new goods run side by side: m_ShopCheckFlagSet governs the marks on the
 * shelves during this visit, UserData those on the tabs. prevShopType must name the tab just left
 * until the marks are done.
 */
#include "engine/ui/Controls.h"
#include "game/master/MUtility.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/top/ShopClerk.h"
#include "game/shop/top/ShopTop.h"
#include "game/util/Clocks.h"
#include "game/util/Objects.h"
#include "game/util/Today.h"

namespace game {
namespace {

using ShopType = ShopTop::ShopType;

constexpr float BAR_WIDTH = 850, BAR_LEFT = -122, MARK_X = 60;
constexpr std::size_t SHELF_PLACES = 3, RECOMMENDED_PLACES = 2;
constexpr int PACK_WITH_A_LINE = 100001;  // the clerk mentions it

// Rows are dereferenced without a test, so the lists given must hold no null.
template <class One>
std::vector<PriceTag> Tags(const std::vector<Row<One>>& rows, PriceTag (*tagOf)(const One&)) {
  std::vector<PriceTag> tags;
  for (const Row<One>& one : rows) tags.push_back(tagOf(*one));
  return tags;
}

// DIA, ITEM and SUBSCRIPTION_2 share the common lines. On RECOMMEND the choice depends on whether
// one particular pack is among the entries that GetRecommendList lets through.
const ShopClerk::Lines& LinesAbout(ShopType tab, const std::vector<int>& recommended) {
  if (tab == ShopType::SP) return ShopClerk::ShopSet;
  if (tab == ShopType::SUBSCRIPTION) return HasPass() ? ShopClerk::ShopSbsc : ShopClerk::ShopSbscNon;
  if (tab != ShopType::RECOMMEND) return ShopClerk::ShopCommon;
  const bool isThere = std::ranges::any_of(GetRecommendList(recommended), [](const auto& entry) {
    return entry->Type == MPaymentRecommended::MPaymentRecommendedTypeDIA &&
           entry->ListId == PACK_WITH_A_LINE;
  });
  return isThere ? ShopClerk::ShopSubscLimit : ShopClerk::ShopOsusume;
}

}  // namespace

// --- The tabs ---

ShopTop::ShopTab::ShopTab(Node& bar) {
  // In the order of ShopType, since a tab's place in TabButton and NewIcon is its enum value.
  constexpr const char* NAMES[] = {"Btn_Recommend", "Btn_Jewel",       "Btn_Special",
                                   "Btn_Item",      "Btn_MonthlyPass", "Btn_Subscribe"};
  // SUBSCRIPTION has the value 4, so without a pass on sale the first four tabs remain. The other
  // two are hidden and never enter the vectors, whose size the other methods go by.
  const std::size_t count =
      IsPassOnSale() ? std::size(NAMES) : static_cast<std::size_t>(ShopType::SUBSCRIPTION);
  for (std::size_t tab = 0; tab < std::size(NAMES); ++tab) {
    const Ref<Node> holder = bar.Need(NAMES[tab]);
    holder->SetActive(tab < count);
    if (tab >= count) continue;
    TabButton.push_back(holder->Need<UIOCommonButton>("tab"));
    NewIcon.push_back(holder->Need("tab/Button/icon_001_new"));
    NewIcon.back()->SetActive(false);
    NewIcon.back()->SetAnchoredX(MARK_X);
  }
  for (const char* face : {"Normal", "Press", "Disable"}) {
    bar.Need<Label>(Format("Btn_MonthlyPass/tab/Button/{0}/Text", face))
        ->SetText(MasterData::Texts().LirraPass_only());
  }
  ModifyTabsSizePos();
}

void ShopTop::ShopTab::ModifyTabsSizePos() const {
  // Maps a slot on the bar to a tab: slot 4 holds tab 5 and slot 5 holds tab 4. With four tabs
  // just the first four entries are read.
  constexpr int ORDER[] = {0, 1, 2, 3, 5, 4};  // the members' tab comes last
  const float count = static_cast<float>(TabButton.size());
  const float width = std::min(TabButton.front()->GetNode()->Width(), BAR_WIDTH / count);
  float x = BAR_LEFT + (BAR_WIDTH - count * width) / 2;
  for (std::size_t slot = 0; slot < TabButton.size(); ++slot, x += width) {
    const Ref<Node> button = TabButton[ORDER[slot]]->GetNode();
    button->SetWidth(width);
    button->SetAnchoredX(x);
  }
}

void ShopTop::ShopTab::SetTab(ShopType type) const {
  for (int tab = 0; const Ref<UIOCommonButton>& button : TabButton)
    button->SetActive(ShopType{tab++} != type);
}

void ShopTop::OnTab(ShopType type) {
  if (type == shopType) return;
  // Saved under the old tab, so this must come before shopType changes. An elastic list pulled
  // past its end reports less than 0, which is not worth going back to.
  Sclollval[shopType] = std::max(m_List->VerticalPosition(), 0.0f);
  shopScene = ShopScene::TAB_CHANGE;
  shopType = DialogType = type;
}

// The list stays unseen until it knows its length and can go back to where it was left.
Step ShopTop::TabChangeStep() {
  PlaySe(Se::TAB);
  InitShop(true);
  m_Clerk->Say(LinesAbout(DialogType, ResRecommendList));
  const Ref<CanvasGroup> list = m_ListAnim->Need<CanvasGroup>("ScrollV");
  list->SetAlpha(0);
  co_await NextFrame();
  list->SetAlpha(1);
  // try_emplace keeps a value that is there: a list left at 0.35 returns to 0.35, and a tab
  // without a saved place starts at 1, the top.
  m_List->SetVerticalPosition(Sclollval.try_emplace(shopType, 1.0f).first->second);
}

// Leaving a tab takes the marks off its goods for the rest of the visit.
void ShopTop::UpdateNewIcon() {
  for (int tab = 0; const Ref<Node>& mark : shopTab->NewIcon) {
    const ShopType type{tab++};
    std::vector<records::ShopCheckFlag> flags;
    for (const PriceTag& tag : TagsOf(type)) {
      // Tags with NONE cannot be new and have no flag to compare.
      if (tag.seenAs != records::PaymentType::NONE) flags.push_back(tag.Flag());
    }
    mark->SetActive(UserData::Get()->AnyNewShopGoods(flags));
    // Going from RECOMMEND to DIA puts the flags of RECOMMEND into the set. A refresh of the same
    // tab takes no marks off, nor does the first showing, when prevShopType is NONE.
    if (type == prevShopType && type != shopType) m_ShopCheckFlagSet.insert(flags.begin(), flags.end());
  }
}

// --- The shelves ---

Step ShopTop::GetItemPaymentList() {
  co_await Connecting(FetchGemGoodsList(&ResRecommendList));
  // FollowTheDay compares this with today, so it has to be renewed with every fetch or that step
  // would fetch again at each call.
  m_ListDate = Util::JapaneseDate();
}

// However long the shelves have been on show, what was sold out yesterday is back.
Step ShopTop::FollowTheDay() {
  if (Util::IsOfToday(m_ListDate)) co_return;
  co_await Connecting(FetchGemLineUp());
  co_await RefreshStep();
}

Step ShopTop::RefreshStep() {
  co_await GetItemPaymentList();
  InitShop(false);
}

// Serves the marks of all tabs as well as the shelves of the open one. For RECOMMEND it names just
// what can be had; the shelf itself uses RecommendedTags.
std::vector<PriceTag> ShopTop::TagsOf(ShopType type) const {
  switch (type) {
    case ShopType::RECOMMEND:
      // The row type is spelled out because it cannot be deduced from a lambda; once it is given,
      // the lambda converts to the function pointer.
      return Tags<MPaymentRecommendedOne>(
          GetRecommendList(ResRecommendList),
          [](const MPaymentRecommendedOne& entry) { return PriceTag::OfRecommended(entry, true); });
    case ShopType::DIA:
      return Tags(GetDiaList(), PriceTag::OfPack);
    case ShopType::SP:
      return Tags(GetShopItemList(ShopPlace::SPECIAL), PriceTag::OfGoods);
    case ShopType::ITEM:
      return Tags(GetShopItemList(ShopPlace::ITEM), PriceTag::OfGoods);
    case ShopType::SUBSCRIPTION:
      return Tags(GetMonthlyPassOnlyList(), PriceTag::OfMembersPack);
    case ShopType::SUBSCRIPTION_2:
      return Tags(GetCardList(), PriceTag::OfCard);
    case ShopType::NONE:
      break;
  }
  return {};
}

// The first shelf shows what the server names first, whether it is to be had or not.
std::vector<PriceTag> ShopTop::RecommendedTags() const {
  std::vector<PriceTag> tags;
  for (std::size_t place = 0; place < std::min(ResRecommendList.size(), RECOMMENDED_PLACES); ++place) {
    const int id = ResRecommendList[place];
    // Each id is put to GetRecommendList alone to learn whether it can be had. With 7, 9 and 12
    // from the server, 7 and 9 are taken; if 9 is unknown to the master data it is dropped and 12
    // does not move up.
    if (const auto entry = MasterData::Find(&MasterData::mPaymentRecommended, id))
      tags.push_back(PriceTag::OfRecommended(*entry, !GetRecommendList({id}).empty()));
  }
  return tags;
}

// isUpdate is true for a change of tab, when TabChangeStep sets the scroll position itself a frame
// later. Otherwise the position is read before the rows go and put back after the new ones are
// hung.
void ShopTop::InitShop(bool isUpdate) {
  const bool isMembers = shopType == ShopType::SUBSCRIPTION, isRecommend = shopType == ShopType::RECOMMEND;
  const std::vector<PriceTag> tags = isRecommend ? RecommendedTags() : TagsOf(shopType);
  const float position = m_List->VerticalPosition();
  DisposeList();
  m_ListAnim->Need("MonthlyPass")->SetActive(isMembers);
  m_ListAnim->Need("ScrollV")->SetActive(!isMembers);
  FillShelves(isMembers ? *m_PassList : *m_List, tags);
  if (!isUpdate && !isRecommend) m_List->SetVerticalPosition(position);
  // RECOMMEND is given one row even without tags, so this text does not appear there.
  m_ListAnim->Need("txt_noItem")->SetActive(m_Rows.empty());

  shopTab->SetTab(shopType);
  // Comes after FillShelves, which hands the shown goods' flags to UserData, and before
  // prevShopType is overwritten, which tells it what tab was left.
  UpdateNewIcon();
  UserData::Get()->SaveShopCheckFlag();
  prevShopType = shopType;
}

void ShopTop::FillShelves(ScrollArea& list, const std::vector<PriceTag>& tags) {
  const bool isRecommend = shopType == ShopType::RECOMMEND;
  const TemplatePtr shelf =
      LoadTemplate(isRecommend ? "Prefab/Shop/Node_RecommendList" : "Prefab/Shop/Node_ItemList");
  // Rounded up to whole shelves: 7 goods make (7 + 2) / 3 = 3 rows, and none make 0.
  const std::size_t rows = isRecommend ? 1 : (tags.size() + SHELF_PLACES - 1) / SHELF_PLACES;
  for (std::size_t row = 0; row < rows; ++row) {
    const Ref<Node> node = m_Rows.emplace_back(Instantiate(shelf, list.Content()));
    node->SetName(Format("LIST{0}", row + 1));
    Util::TakeLayer(*node);
    Shelf(*node).Show(tags, row,
                      [this](const ShelfPlace& place, const PriceTag& tag) { BindPlace(place, tag); });
  }
  // The recommended tab has one row whatever it holds, so its length is judged by the server's
  // list. A short list hides its bar and does not give when pulled.
  const bool isLong = isRecommend ? ResRecommendList.size() > RECOMMENDED_PLACES : rows > 1;
  list.VerticalBar()->GetNode()->SetActive(isLong);
  list.SetMovement(isLong ? ScrollArea::Movement::ELASTIC : ScrollArea::Movement::CLAMPED);
}

void ShopTop::BindPlace(const ShelfPlace& place, const PriceTag& tag) {
  const bool canBeNew = tag.seenAs != records::PaymentType::NONE;
  place.NewIcon->SetActive(canBeNew && !m_ShopCheckFlagSet.contains(tag.Flag()));
  // The flag goes to UserData as soon as the goods are shown. The mark on the shelf stays until a
  // tap or a change of tab, because it goes by m_ShopCheckFlagSet.
  if (canBeNew) UserData::Get()->AddShopCheckFlag(tag.Flag());
  LoadAddressableTexture(ShopIconAsset, place.icon, tag.icon);

  const auto order = [&](ShopScene command) {
    // Everything from tag and place is copied, since both references may be gone when the player
    // taps. A second tap before the command is taken replaces both itemInfo and shopScene.
    return [this, command, canBeNew, flag = tag.Flag(), info = ItemInfo{tag.type, tag.id},
            mark = place.NewIcon] {
      if (canBeNew) m_ShopCheckFlagSet.insert(flag);
      mark->SetActive(false);
      itemInfo = info;
      shopScene = command;
    };
  };
  const bool isCard = shopType == ShopType::SUBSCRIPTION_2;
  place.InfoButton->SetOnClick(order(isCard ? ShopScene::CARD_INFO : ShopScene::PAYMENT_INFO));
  if (isCard) return;
  // Recommended entries, packs and members' packs share PAYMENT_BUY, and PaymentBuyStep sorts them
  // by itemInfo.type.
  const ShopScene buy = shopType == ShopType::SP     ? ShopScene::SP_BUY
                        : shopType == ShopType::ITEM ? ShopScene::ITEM_BUY
                                                     : ShopScene::PAYMENT_BUY;
  // A disabled buy button still answers, with the dialog that offers the pass.
  place.BuyButton->SetOnClick(order(buy)).SetOnDisableClick(order(ShopScene::MONTHlY_PASS_ONLY_DIALOG));
}

// A row that is only doomed would still take its room in this frame.
void ShopTop::DisposeList() {
  // m_Rows is empty before the first row is destroyed, and InitShop later tells by it whether the
  // new list has goods.
  for (const Ref<Node>& row : std::exchange(m_Rows, {})) {
    row->SetActive(false);
    Destroy(row);
  }
}

}  // namespace game
