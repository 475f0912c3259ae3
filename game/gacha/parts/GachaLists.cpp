/*
 * Fills the two scrolling windows of the draw screen. Each window first stores its rows' data in
 * its own vector, then gives the scroll view a count and a callback that looks a row up there by
 * index, so the vector must be in its final order before Show is called. A press in the ticket
 * list leaves its result in ButtonRes and SelectTicket for the caller. The history flattens draws
 * into single drops and resolves each against the master tables while its row is being filled.
 */
#include "game/gacha/parts/GachaLists.h"

#include "engine/base/Format.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/player/UserData.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/ConstData.h"

namespace game::recruit {

// --- Tickets ---

// Older data knows no draw with ten tickets at once. The question speaks of single tickets.
bool GachaTicketSelect::TicketItemList::AsksCount() const {
  const Row<MGachaGoods::One> goods = FindGoods(goods_id);
  // The goods row is read only once the version and `use` have passed. A ticket that costs more
  // than one per draw, or whose goods have a purchase limit, is offered at its fixed price
  // instead.
  return ConstData::ServerVersion >= ConstData::Version_1_19_00 && use == 1 && goods->select_gacha < 1 &&
         goods->buy_limit < 1;
}

// ItemNum and ItemArrow are looked up beneath ItemAfterNum, so the struct must go on declaring
// ItemAfterNum before them: members are initialised in the order of declaration, not of this list.
GachaTicketSelect::TicketNode::TicketNode(Node& row)
    : ItemName(row.Need<Label>("ItemName/txt_ItemName")),
      ItemAfterNum(row.Need<Label>("ItemNum/txt_ItemAfterNum")),
      ItemNum(ItemAfterNum->Need<Label>("txt_ItemNum")),
      ItemArrow(ItemAfterNum->Need("txt_ItemArrow")),
      ItemIcon(row.Need<RawImage>("icon_000_parts_item_ticket_05")),
      button(row.Need<UIOCommonButton>("window_013_a")) {
  button->SetDragDistance(true);
}

void GachaTicketSelect::CreateScroll(std::vector<TicketItemList> tickets) {
  ticketItemLists = std::move(tickets);
  std::ranges::stable_sort(ticketItemLists, {}, [](const TicketItemList& ticket) {
    // False sorts before true, hence the negation: an expiring ticket with sort_id 9 still
    // precedes a lasting one with sort_id 1. The item id settles equal sort_ids.
    return std::tuple(!TicketExpires(ticket.id), FindGoods(ticket.goods_id)->ticket->sort_id, ticket.id);
  });
  ScrollV.Show(anim->Need("ScrollV/ScrollV"), ticketNodes, ticketItemLists.size(),
               [this](TicketNode& row, int item) { Fill(row, ticketItemLists[item]); });
}

void GachaTicketSelect::Fill(TicketNode& row, const TicketItemList& ticket) {
  const Row<MGachaGoods::One> goods = FindGoods(ticket.goods_id);
  const bool showsPrice = !ticket.AsksCount();
  // With a fixed price the row reads "held, arrow, left": 12 held at 10 a draw shows 12 and 2,
  // while 3 held shows 3 and a red -7. Without one, the label for what is left carries the held
  // count alone.
  const int held = UserData::Get()->HaveItemNum(ticket.id), left = showsPrice ? held - ticket.use : held;
  row.ItemName->SetText(goods->ticket->name);
  row.ItemNum->SetText(std::to_string(held));
  row.ItemNum->GetNode()->SetActive(showsPrice);
  row.ItemArrow->SetActive(showsPrice);
  row.ItemAfterNum->SetText(Format(left < 0 ? "<color=#C40300>{0}</color>" : "{0}", left));
  m_Show(row.ItemIcon, Address::ItemIcon(ticket.id));
  // The ticket is captured by value, so the press does not depend on the vector's element. With
  // too few tickets it returns before touching ButtonRes or SelectTicket, and no answer is given.
  row.button->SetOnClick([this, ticket] {
    if (ticket.num < ticket.use) return;
    ButtonRes = Answer::OK;
    SelectTicket = ticket;
  });
}

// --- History ---

GachaHistory::Node_GachaHistory::Node_GachaHistory(Node& row)
    : Info(row.Need<Label>("window_013_a/txt_Info")),
      m_Date(row.Need<Label>("window_013_a/txt_Date")),
      Title(row.Need<Label>("window_013_a/txt_GachaTitle")),
      Icon(row.Need<RawImage>("window_013_a/icon_002_charathum")),
      imgctl(row.Need<ImageControl>("window_013_a/imgctl_006")),
      imgctl_base(row.Need<ImageControl>("window_013_a/imgctl_base")) {}

// Items and money come through here too, with their quantity as the second part, such as "×3"
// after the bracketed name.
void GachaHistory::Node_GachaHistory::SetTitle(std::string_view CardName, std::string_view CharaName) {
  Title->SetText(Format("【{0}】{1}", CardName, CharaName));
}

void GachaHistory::Node_GachaHistory::SetRare(int rarity) {
  imgctl_base->Change(rarity == 0);
  imgctl->Change(rarity);
}

GachaHistory::GachaHistory(Node& parent, ShowPicture show)
    : gachaDialogBase(parent, "GachaHistory/window_011"), m_Show(std::move(show)) {}

// Replaces the rows of an earlier call. A draw of ten and a draw of one become eleven rows, and
// each takes along the goods id and shifted date of its draw, since the row has no other link to
// it.
void GachaHistory::SetHistoryDrop(const std::vector<DBConnect::GachaHistorys>& draws) {
  gachaHistoryDrops.clear();
  for (const DBConnect::GachaHistorys& draw : draws) {
    for (const DBConnect::Drops& drop : draw.drops)
      gachaHistoryDrops.push_back({drop, draw.gchgdsid, draw.date + Date::JAPANESE_TIMEZONE});
  }
  SetActive(true);  // a hidden list cannot tell how many rows it needs
  anim->Need("txt_Empty")->SetActive(gachaHistoryDrops.empty());
  ScrollV.Show(anim->Need("ScrollV/ScrollV"), node_GachaHistories, gachaHistoryDrops.size(),
               [this](Node_GachaHistory& row, int item) { Fill(row, gachaHistoryDrops[item]); });
}

void GachaHistory::Fill(Node_GachaHistory& row, const GachaDrops& drop) {
  const Row<MGachaGoods::One> goods = FindGoods(drop.gacha_id);
  TextExtensions::SetScaledText(*row.Info, goods ? goods->name : "");
  row.m_Date->SetText("獲得日期：" + drop.date.ToString());
  row.SetRare(RarityOf(drop.cdid));
  // Describe also writes the row's title, so this one call completes both the text and the
  // picture.
  m_Show(row.Icon, Describe(row, drop));
}

// The first match wins, in the order card, item, money. A card without a character row keeps its
// own name and leaves the second part empty.
std::string GachaHistory::Describe(Node_GachaHistory& row, const GachaDrops& drop) {
  if (const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, drop.cdid)) {
    const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, card->chara_id);
    row.SetTitle(card->name, chara ? chara->name : "");
    return Address::CardIcon(drop.cdid, 1);
  }
  if (const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, drop.itid)) {
    row.SetTitle(item->name, Format("×{0}", drop.itqty));
    return Address::ItemIcon(drop.itid);
  }
  if (drop.mny >= 1) {
    row.SetTitle(MasterData::Texts().unit_text_money(), Format("×{0}", drop.mny));
    return Address::CommonIcon(MasterData::Texts().common_icon_money());
  }
  // Nothing matched: the title is cleared so that no earlier text can remain, and the empty
  // address blanks the icon.
  row.Title->SetText("");
  return {};
}

Step GachaHistory::SetWindowInAnim() {
  SetActive(true);
  return UIHelper::WaitAnimation(anim, "In");
}

Step GachaHistory::WaitForClose() {
  return WaitForOk(ButtonAt("Btn_OK/button_036_normal"));
}

Step GachaHistory::SetWindowOutAnim() {
  // Out has to finish before the window is deactivated, or it would vanish in the middle of its
  // closing.
  co_await Out();
  SetActive(false);
}

}  // namespace game::recruit
