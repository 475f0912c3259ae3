/*
 * Shows the state of the box that UserData holds, with names, prices and pictures from the master
 * tables. BindDisplay runs once, finds the nodes and writes the texts that stay; Refresh rewrites
 * the changing parts after a draw or a change of box. UpdateEvent copies the box number and the
 * prizes left into m_SheetNum and m_RemainTotal, which the key prize and the buttons then use, so
 * it has to run first. The amount held is read from UserData whenever it is needed.
 */
#include "game/card/data/MCard.h"
#include "game/gacha/box/BoxGachaTop.h"
#include "game/gacha/data/BoxRules.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/ui/UIHelper.h"
#include "game/util/Texts.h"

namespace game {

namespace {

constexpr float FADE_SPEED = 3;
constexpr Color color_normal{1, 1, 1, 1}, color_gray{0.5f, 0.5f, 0.5f, 1};

int RemainCount(int prize_id) {
  return UserData::Get()->m_BoxGachaEventState.RemainCount(prize_id);
}

void Write(const Node& parent, std::string_view path, std::string_view text) {
  parent.Need<Label>(path)->SetText(text);
}

}  // namespace

void BoxGachaTop::BindDisplay() {
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  m_UICanvasGroup->SetAlpha(0);
  m_Top = Need("UICanvas/All/BoxGachaTop");
  m_Required = m_Top->Need("InfoWindow/RequiredItem");
  m_Points = m_Top->Need("PointTicket_system/Point");
  m_NextBoxButton = m_Top->Need<UIOCommonButton>("InfoWindow/Btn_NextBox/button_042_normal");

  const MUtility& texts = MasterData::Texts();
  Write(*m_Required, "BoxInfo/txt_Title", texts.featured_product());
  Write(*m_Top, "InfoWindow/txt_Info", ReplaceAll(texts.box_gacha_caution(), "|", "\n"));
  Write(*m_Top, "ScrollWindow/Title/txt_Box", STR_TABLE::EVENT_BOX_GACHA_LINEUP());
  Write(*m_Points, "txt_point", STR_TABLE::EVENT_TXT_HAVE());
  Write(*m_Points, "txt_Total", STR_TABLE::EVENT_TXT_TOTAL());
  m_NextBoxButton->Get<Caption>()->SetText(texts.next_box());
  m_Points->Need<Caption>("Btn_RewardList/button_040_normal")->SetText(STR_TABLE::BUTTON_GOODS_LIST());
  m_Top->Need<Caption>("Btn_HowtoPlay/button_042_normal")->SetText(STR_TABLE::BUTTON_HOW_TO_PLAY());
}

// The animation starts with the call itself; awaiting the step waits for the fade and not for the
// animation.
Step BoxGachaTop::TopFadeIn() {
  m_Top->Get<Animator>()->Play("BoxGachaTop_AllAnim_In", 0);
  return UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, FADE_SPEED);
}

Step BoxGachaTop::TopFadeOut() {
  m_Top->Get<Animator>()->Play("BoxGachaTop_AllAnim_Out", 0);
  return UIHelper::CanvasGroupFadeOut(m_UICanvasGroup, FADE_SPEED);
}

void BoxGachaTop::Refresh() {
  UpdateEvent();
  UpdateItemNum();
  UpdateRequiredItem();
  for (GachaButton& button : m_GachaButtons) SetGachaButton(button);
  // RequiredPrize prefers a key prize with some left, so a count of 0 for a key prize means that
  // all of them are out. With two keys at 0 and 1 left it returns the second, and the button stays
  // disabled.
  m_NextBoxButton->SetDisable(RemainCount(RequiredPrize()) >= 1);
  CreateItemScroll();
}

void BoxGachaTop::UpdateEvent() {
  constexpr float BEFORE_TOTAL = -105, ALONE = -55;
  const UserData::BoxGachaEventState& state = UserData::Get()->m_BoxGachaEventState;
  m_SheetNum = state.sheetnum;
  m_RemainTotal = state.Remain_total;
  // With box_max 5, box 3 shows as 3 and /5; from box 5 on the total is hidden and the number
  // moves to ALONE.
  const bool hasMore = m_SheetNum < m_BoxGachaGroup->box_max;
  const Ref<Node> title = m_Top->Need("ScrollWindow/Title");
  Write(*title, "txt_BoxNum", std::to_string(m_SheetNum));
  Write(*title, "txt_BoxNumAll", Format("/{0}", m_BoxGachaGroup->box_max));
  title->Need("txt_BoxNumAll")->SetActive(hasMore);
  title->Need("txt_BoxNum")->SetLocalX(hasMore ? BEFORE_TOTAL : ALONE);
}

int BoxGachaTop::Held() const {
  return UserData::Get()->HaveItemNum(m_BoxGachaGroup->lottery_item_id);
}

void BoxGachaTop::UpdateItemNum() {
  Write(*m_Points, "txt_pointNum", Util::CommaString(Held()));
  Write(*m_Points, "txt_TotalpointNum",
        Util::CommaString(UserData::Get()->TotalItemNum(m_BoxGachaGroup->lottery_item_id)));
}

// --- The key prize ---

int BoxGachaTop::RequiredPrize() const {
  const auto& drops = MasterData::Get()->mBoxGachaDrop;
  // Boxes beyond box_max use the prizes of the last one: with box_max 5, box 7 looks up box 5. A
  // missing table gives 0.
  return drops ? drops->GetRequiredItem(m_BoxGachaGroup->event_id,
                                        std::min(m_SheetNum, m_BoxGachaGroup->box_max), &RemainCount)
               : 0;
}

void BoxGachaTop::UpdateRequiredItem() {
  constexpr float BESIDE_CARD = -36;
  const int prize_id = RequiredPrize();
  const BoxPrize prize(MasterData::Find(&MasterData::mBoxGachaDrop, prize_id));
  // A card prize whose card is missing from the table leaves this null and takes the item layout
  // below, where it gets an empty picture and name.
  const Row<MCardOne> card = prize.IsCard() ? MasterData::Find(&MasterData::mCard, prize.id) : nullptr;
  m_Required->Need("GetStamp")->SetActive(RemainCount(prize_id) < 1);
  Write(*m_Required, "BoxInfo/BoxNumLabel/txt_BoxNum", Format(MasterData::Texts().num_box(), m_SheetNum));
  m_Required->Need("BoxInfo")->SetLocalX(card ? BESIDE_CARD : 0);
  m_Required->Need("Item")->SetActive(!card);
  m_Required->Need("Card")->SetActive(card != nullptr);
  if (card) return ShowRequiredCard(*card);

  const Ref<RawImage> icon = m_Required->Need<RawImage>("Item/ItemIcon");
  ClearPicture(icon);
  if (prize.IsKnown()) LoadAddressableTexture(OwnLoader(), icon, prize.icon);
  Write(*m_Required, "Item/txt_ItemName", Util::NoBreakSpace(prize.name));
}

void BoxGachaTop::ShowRequiredCard(const MCardOne& card) {
  const Ref<Node> parts = m_Required->Need("Card");
  const Row<MCharaOne> character = MasterData::Find(&MasterData::mChara, card.chara_id);
  // The tables count attributes and rarities from 1, the pictures from 0.
  parts->Need<ImageControl>("CardTitleText/AttrIcon")->Change(card.attr - 1);
  parts->Need<ImageControl>("imgctl_RarityIcon")->Change(card.rarity - 1);
  Write(*parts, "CardTitleText/txt_CharaName", character ? character->name : "");
  TextExtensions::SetScaledText(*parts->Need<Label>("CardTitleText/txt_CardName"), card.name);
  const std::vector<Ref<RawImage>> layers = parts->Need("RewardCard")->GetAllBelow<RawImage>();
  for (const Ref<RawImage>& layer : layers) ClearPicture(layer);
  LoadAddressableCardLayerSet(OwnLoader(), card, 1, layers[0], layers[1], layers[2], layers[3]);
}

// --- The three buttons ---

bool BoxGachaTop::IsRunGacha(const GachaButton& button) const {
  // The product is taken in 64 bits, so a large count can't overflow into an affordable price.
  // With 10 draws at 5 each it takes 10 prizes in the box and 50 held.
  return m_RemainTotal >= button.lot_count &&
         Held() >= std::int64_t{button.lot_count} * m_BoxGachaGroup->lottery_item_qty;
}

// While the third one is hidden it keeps its count: a draw may be repeated with it.
void BoxGachaTop::SetGachaButton(GachaButton& button) {
  const MBoxGachaGroup::One& group = *m_BoxGachaGroup;
  // The first two counts come from the group, the third from what is held and left. With 3500
  // held, a price of 100 and 90 prizes left it offers 30; after that draw 500 are held and it
  // offers 5, so a repeated draw takes the new count.
  const std::optional<int> draws = button.Type == GachaType::RUN_GACHA_1 ? group.lot_1
                                   : button.Type == GachaType::RUN_GACHA_2
                                       ? group.lot_2
                                       : BoxRules::MostDraws(Held(), group.lottery_item_qty, m_RemainTotal);
  button.m_Button->GetNode()->SetActive(draws.has_value());
  button.lot_count = draws.value_or(button.lot_count);

  const Ref<Node> face = button.m_Button->Need("Button/Normal");
  const Ref<RawImage> icon = face->Need<RawImage>("Point/icon");
  Write(*face, "txt_Count", Util::HanToZenNum(button.lot_count));
  Write(*face, "txt_Count_1", STR_TABLE::EVENT_BOX_GACHA_RUN());
  Write(*face, "Point/txt_PtNum", std::to_string(button.lot_count * group.lottery_item_qty));
  LoadAddressableItemIcon(OwnLoader(), icon, group.lottery_item_id);
  // An unaffordable button turns gray but isn't disabled here, so its click still leads to the
  // notice in ConfirmDialogStep.
  const Color& color = IsRunGacha(button) ? color_normal : color_gray;
  face->Get<Image>()->SetColor(color);
  icon->SetColor(color);
}

// --- What is in the box ---

void BoxGachaTop::CreateItemScroll() {
  // The rows look up their prize through this member when they are filled, so it must match the
  // count given to Show.
  m_ItemList.clear();
  for (const auto& [id, prize] : UserData::Get()->m_BoxGachaEventState.sheetstate)
    m_ItemList.push_back(prize.id);
  m_ItemListScrollView.Show(
      m_Top->Need("ScrollWindow/Scroll/ScrollV"), m_ItemListNode, m_ItemList.size(),
      [this](const BoxGachaItemNode& row, int item) { FillRow(row, m_ItemList[item]); });
}

void BoxGachaTop::FillRow(const BoxGachaItemNode& row, int prize_id) {
  const Node& parts = *row.parts;
  const Row<MBoxGachaDropOne> drop = MasterData::Find(&MasterData::mBoxGachaDrop, prize_id);
  const BoxPrize prize(drop);
  const int left = RemainCount(prize_id);
  parts.Need("window_enable")->SetActive(left > 0);
  parts.Need("window_disable")->SetActive(left <= 0);
  parts.Need("ClearIcon")->SetActive(left <= 0);
  parts.Need("label_Item/parts_Special")->SetActive(drop && drop->required_items_flag > 0);
  // Unlike the key card, this passes the rarity as it is; for anything but a card it is 0.
  parts.Need<ImageControl>("Rarity")->Change(prize.rarity);
  Write(parts, "txt_Remain",
        drop ? Format(STR_TABLE::EVENT_BOX_GACHA_REMAIN(), left, drop->item_max) : std::to_string(left));
  Write(parts, "label_Item/txt_ItemName", Util::NoBreakSpace(prize.name));
  // A card prize counts as a single card, so no amount is written for it, nor for an unknown
  // prize.
  const bool isCounted = prize.IsKnown() && !prize.IsCard();
  Write(parts, "label_Item/txt_ItemNum",
        isCounted ? Format(STR_TABLE::SYS_FMT_PIECEL(), Util::CammaText(prize.count)) : "");
  const Ref<RawImage> icon = parts.Need<RawImage>("ItemIcon");
  prize.IsKnown() ? LoadAddressableTexture(OwnLoader(), icon, prize.icon) : ClearPicture(icon);
}

}  // namespace game
