/*
 * Shows the goods of the counter in m_TradeGroup and answers the taps on them. CreateItemScroll
 * picks the rows; ShowGoods draws a row and settles in advance what its tap will mean. The tap
 * leaves that meaning in m_TradeItemExec and the row in m_TempSelectGoods, where the loop of
 * TradeItemListStep finds them and has GoodsExecStep open the trade window or a dialog. After a
 * trade, or when the counts have gone stale, the list is built anew, as its rows rest on Held and
 * Traded.
 */
#include "game/frame/Common.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/server/DBConnect.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/trade/TradeReward.h"
#include "game/shop/trade/TradeShop.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using trade::Destination;

constexpr const char* FRAMES[] = {"art/kit/reward-n", "art/kit/reward-n", "art/kit/reward-r",
                                  "art/kit/reward-sr", "art/kit/reward-ssr"};  // by rarity

}  // namespace

// Keeps the icon's place in the untouched row. ShowGoods adds the counter's offset to this and not
// to the present place, so a row drawn again doesn't drift: from 40 with an offset of -6 it lands
// on 34 each time, not on 34 and then 28.
TradeShop::TradeItemNode::TradeItemNode(Node& row)
    : m_Row(&row), m_SrcItemDefaultPosX(row.Need("Face/SrcItem")->AnchoredPosition().x) {}

int TradeShop::Held() const {
  return UserData::Get()->HaveItemNum(m_TradeGroup->src_item_id);
}

int TradeShop::Traded(int goods_id) const {
  return UserData::Get()->TradeCount(goods_id, m_TradeGroup->limit_reset_type);
}

Step TradeShop::TradeItemListStep() {
  // Taken before the waits, so MarkLimitedGoods goes by what was open when the counter was
  // entered, even if a period ends during the loading.
  const Date opened = Util::JapaneseDate();
  co_await InitTradeItemList();
  co_await UIHelper::WaitAnimation(m_GoodsPanel, "In");
  MarkLimitedGoods(opened);
  for (m_TradeItemExec = TradeItemExec::NONE;; co_await NextFrame()) {
    // Asked on each round, since a trade or FollowTheDay can empty the list while it is open.
    if (m_ItemList.empty()) {
      co_await TradeEndDialogStep();
      break;
    }
    TakeCommonRequest(m_TradeItemExec, TradeItemExec::BACK, TradeItemExec::ADD_DIA,
                      TradeItemExec::HEAL_STAMINA);
    if (m_TradeItemExec == TradeItemExec::BACK) break;
    if (m_TradeItemExec != TradeItemExec::NONE) co_await GoodsExecStep(m_TradeItemExec);
    // Cleared after the work, so a tap noted while a dialog or a trade was running isn't carried
    // out on the next round.
    m_TradeItemExec = TradeItemExec::NONE;
    if (m_CommonStatus > 0) break;
  }
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(m_GoodsPanel, "Out");
  // CreateItemScroll keeps the position it finds, so it is set back here for the next counter.
  m_ItemScroll.SetNormalizedPosition(1);
  m_GoodsPanel->GetNode()->SetActive(false);
  m_Common->InitPushState();
}

// The counts have begun anew, and goods may have come or gone: the tap was on a list of the past.
Step TradeShop::FollowTheDay() {
  co_await CheckTradeShop();
  CreateItemScroll();
}

Step TradeShop::InitTradeItemList() {
  SetTitle(STR_TABLE::QUEST_TXT_FREEBIE_LIST());
  // What lies in the present box and the posters that are owned decide what can still be taken.
  const bool asksBox = MasterData::Get()->mTradeGoods->First([this](const MTradeGoodsOne& goods) {
    return goods.group_id == m_TradeGroup->group_id && (goods.dst_card_id > 0 || goods.dst_avatar_id > 0 ||
                                                        goods.dst_bg_id > 0 || goods.dst_poster_id > 0);
  }) != nullptr;
  if (asksBox) co_await UpdatePresentBox();
  co_await FetchPostersOnce();
  m_GoodsPanel->GetNode()->SetActive(true);
  m_GoodsPanel->Need<Label>("Counter/txt_Title")->SetText(m_TradeGroup->name);
  LoadAddressableItemIcon(OwnLoader(), m_GoodsPanel->Need<RawImage>("Counter/Held/Icon"),
                          m_TradeGroup->src_item_id);
  LoadAddressableTradeThumb(OwnLoader(), m_GoodsPanel->Need<RawImage>("Counter/Banner"),
                            m_TradeGroup->group_id);
  CreateItemScroll();
}

Step TradeShop::UpdatePresentBox() {
  // The flag goes up only after the list has been loaded; from then on, callers such as
  // CheckCardRoomStep can ask again without another request.
  if (m_IsUpdatePresentBox) co_return;
  UserData::Get()->LoadGiftListDB(co_await Checked(Connecting(DBConnect::Get()->GetGiftList())));
  m_IsUpdatePresentBox = true;
}

// Loads the saved marks before adding to them, so that saving doesn't lose the earlier ones. Goods
// outside their period at that moment stay unmarked.
void TradeShop::MarkLimitedGoods(const Date& now) const {
  LocalSave::LoadLimitedTradeGoodsOpenInfo();
  for (const auto& goods : MasterData::Get()->mTradeGoods->GetLimitedGroupGoods(m_TradeGroup->group_id)) {
    if (Date::BetweenDate(now, goods->start_date, goods->end_date))
      UserData::Get()->tradegoodsopen_info.SetOpen(goods->goods_id);
  }
  LocalSave::SaveLimitedTradeGoodsOpenInfo();
}

// --- The list ---

void TradeShop::CreateItemScroll() {
  // One moment serves both the choice of rows and, copied into the callback, their drawing, so a
  // row isn't listed by one time and judged expired by another.
  const Date today = Util::JapaneseDate();
  const float position = m_ItemScroll.NormalizedPosition();
  m_GoodsPanel->Need<Label>("Counter/Held/Num")->SetText(Util::CommaString(Held()));
  m_ItemList = trade::ListedGoods(
      *MasterData::Get()->mTradeGoods, *m_TradeGroup, today,
      [this](int goods_id) { return Traded(goods_id); },
      [](int card_id) { return CheckLimitOverCard(card_id, 1); });
  m_ItemScroll.Show(
      m_GoodsPanel->Need("ScrollV/ScrollV"), m_ItemListNode, m_ItemList.size(),
      [this, today](const TradeItemNode& node, int index) { ShowGoods(node, m_ItemList[index], today); });
  m_ItemScroll.SetNormalizedPosition(position).Repaint();
}

void TradeShop::ShowGoods(const TradeItemNode& node, const Row<MTradeGoodsOne>& goods, const Date& today) {
  const TradeReward reward(*goods);
  const Node& face = *node.m_Row->Need("Face");
  const auto write = [&](std::string_view part, std::string_view text) {
    TextExtensions::SetScaledText(*face.Need<Label>(part), text);
  };
  ShowReward(*face.Need("Reward"), reward);
  write("txt_ItemName", Util::NoBreakSpace(reward.name));
  write("txt_ItemNum",
        reward.held ? Format(STR_TABLE::SYS_FMT_PIECEL(), Util::CommaString(reward.quantity)) : "");
  face.Need("MyItem")->SetActive(reward.kind == Destination::ITEM);
  write("MyItem/Num", Util::CommaString(reward.held.value_or(0)));
  face.Need("SrcItem")->SetAnchoredX(node.m_SrcItemDefaultPosX +
                                     static_cast<float>(m_TradeGroup->goods_icon_offset_x));
  LoadAddressableItemIcon(OwnLoader(), face.Need<RawImage>("SrcItem"), m_TradeGroup->src_item_id);

  const std::optional<Date> end = trade::ShownEnd(*goods, *m_TradeGroup, today);
  const int left = goods->limit - Traded(goods->goods_id);
  // Goods without an end don't expire, and an end equal to today already counts as over.
  const bool isLimited = goods->limit > 0, isExpired = end && *end <= today;
  const bool isCardFull = reward.kind == Destination::CARD && CheckLimitOverCard(reward.id, 1);
  // A card without room closes the row only if the goods are limited. Unlimited ones stay open,
  // and CheckCardRoomStep tells of it when the trade is confirmed.
  const bool isReplaced = reward.isTaken || (isLimited && (left < 1 || isCardFull));
  write("txt_Limit", TradePeriodText(end, today));
  write("txt_Remain", reward.isTaken ? STR_TABLE::TRADE_REPLACED()
                      : !isLimited   ? STR_TABLE::SYS_TXT_SEIGENNASHI()
                      : left < 1     ? STR_TABLE::TRADE_REPLACED()
                      : isCardFull   ? STR_TABLE::TRADE_REPLACED_NUMBER()
                                     : Format(STR_TABLE::TRADE_FMT_NOKORI(), left));

  // The first match wins, so goods both expired and used up answer as expired. With a limit of 3
  // and 3 trades made, left is 0 and the tap means TRADE_REPLACED; after 2 trades it means SELECT,
  // if nothing else stands against it.
  const TradeItemExec exec = isExpired                            ? TradeItemExec::TRADE_END
                             : isReplaced                         ? TradeItemExec::TRADE_REPLACED
                             : !reward.isKnown                    ? TradeItemExec::NONE
                             : !reward.isOwned                    ? TradeItemExec::SELECT
                             : reward.kind == Destination::AVATAR ? TradeItemExec::HAVE_AVATAR
                                                                  : TradeItemExec::HAVE_POSTER;
  // Holds the row itself and not its index, as m_ItemList is replaced whenever the list is built
  // anew.
  const auto order = [this, goods, exec] {
    m_TempSelectGoods = goods;
    m_TradeItemExec = exec;
  };
  const bool isInactive = isExpired || isReplaced || !reward.isKnown;
  // A price out of reach is only coloured; the row can still be opened, and the trade window deals
  // with the lack.
  const bool isTooDear = !isInactive && goods->src_item_qty > Held();
  write("txt_SrcItemNum",
        Format(isTooDear ? "<color=#C40300>{0}</color>" : "{0}", Util::CommaString(goods->src_item_qty)));
  face.Need<CanvasGroup>("")->SetAlpha(isInactive ? 0.55f : 1);
  // A disabled row keeps the same handler, so tapping expired or used-up goods still brings the
  // dialog that says why.
  node.m_Row->Need<UIOCommonButton>("Button")
      ->SetDragDistance(true)
      .SetOnClick(order)
      .SetOnDisableClick(order)
      .SetDisable(isInactive);
}

void TradeShop::ShowReward(const Node& part, const TradeReward& reward) {
  const Ref<RawImage> icon = part.Need<RawImage>("Icon");
  const AssetLoader loader = OwnLoader();
  // The rarity is held within the table: 0 and 1 share a frame, and a 7 would take the last, index
  // 4.
  part.Need<Image>("Frame")->SetPicture(
      LoadPicture(FRAMES[std::clamp<int>(reward.rarity, 0, std::ssize(FRAMES) - 1)]));
  switch (reward.isKnown ? reward.kind : Destination::NONE) {
    case Destination::ITEM:
      return LoadAddressableItemIcon(loader, icon, reward.id);
    case Destination::CARD:
      return LoadAddressableCardIcon(loader, icon, reward.id, 1);
    case Destination::AVATAR:
      return LoadAddressableAvatar(loader, icon, reward.id);
    case Destination::STORY:
      return LoadAddressableStoryIcon(loader, icon);
    case Destination::MONEY:
      return LoadAddressableMoneyIcon(loader, icon);
    case Destination::ACHIEVEMENT:
      return LoadAddressableAchievementIcon(loader, icon, reward.id);
    case Destination::BACKGROUND:
      return LoadAddressableBackgroundIcon(loader, icon);
    case Destination::POSTER:
      return LoadAddressablePosterIcon(loader, icon);
    case Destination::NONE:
      return ClearPicture(icon);
  }
}

// --- What the player asks for ---

Step TradeShop::GoodsExecStep(TradeItemExec exec) {
  const std::string heading = STR_TABLE::SYS_HEADING_CHECK();
  // Relies on the order of TradeItemExec: from SELECT on, the answer rests on the counts, so stale
  // ones are renewed first and the tap is dropped.
  if (exec >= TradeItemExec::SELECT && !UserData::Get()->m_IsLoadTradeItem()) return FollowTheDay();
  switch (exec) {
    case TradeItemExec::ADD_DIA:
      return BuyDialog();
    case TradeItemExec::HEAL_STAMINA:
      return HealStaminaStep();
    case TradeItemExec::SELECT:
      PlaySe(Se::CHOICE);
      m_TradeGoods = m_TempSelectGoods;
      return TradeCheckStep();
    case TradeItemExec::TRADE_END:
      return TradeEndDialogStep();
    case TradeItemExec::TRADE_REPLACED:
      return NormalDialogStep(heading, STR_TABLE::TRADE_CONTENT_ERROR02());
    case TradeItemExec::HAVE_AVATAR:
      return SimpleDialogStep(DialogText(heading, STR_TABLE::TRADE_CONTENT_HAVE_AVATAR()));
    case TradeItemExec::HAVE_POSTER:
      return SimpleDialogStep(DialogText(heading, MasterData::Texts().trade_content_have_poster()));
    case TradeItemExec::NONE:
    case TradeItemExec::BACK:
      break;
  }
  return {};
}

// Serves a tap on expired goods, a counter with nothing left and a trade refused for its time.
Step TradeShop::TradeEndDialogStep() {
  return SimpleDialogStep(DialogText(STR_TABLE::TRADE_HEADING_EXPIRED(), STR_TABLE::TRADE_CONTENT_ERROR01()));
}

}  // namespace game
