/*
 * Fills the slots of a layout with prizes, drops the stamps on them and writes the title. SlotsOf
 * wraps the nodes of a row, ShowPrize gives each its icon and number, and CreateStamp lays a stamp
 * and a burst over the slot, which LoginStampsAnimation later sets going. Stamps and bursts are
 * kept in m_GetStampList and m_GetEffectList, where the same index means the same slot. SetDay has
 * to come before CreateStamp, since the stamp copies the mark that SetDay chooses.
 */
#include "game/assets/ItemLooks.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/login/LoginBonus2.h"
#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Objects.h"

namespace game {
namespace {

using Kind = MLoginBonusPrize;

std::string IconOf(const LoginBonusInfo& prize) {
  // Indexed by LoginBonusInfo::Type, so it must keep the order of that enum: CARD is 3 and finds
  // ItemType::CARD in the fourth place.
  constexpr int KINDS[] = {ItemType::MONEY, ItemType::DIA, ItemType::ITEM, ItemType::CARD, ItemType::AVATAR};
  return ItemType::GetIconAddress(KINDS[static_cast<int>(prize.type)], prize.item_id);
}

}  // namespace

// --- Slots ---

LoginBonus2::LBonusOneNext::LBonusOneNext(Node& node)
    : m_obj(&node),
      m_num(node.Need<Label>("Item/txt_ItemNum")),
      m_icon(node.Need<RawImage>("Item/icon_001_devitem_150")),
      m_cardIcon(node.Need<RawImage>("Item/card_icon")),
      m_cardRarity(node.Need<ImageControl>("Item/card_icon/Rarity")) {}

LoginBonus2::LBonusOne::LBonusOne(Node& node, bool isNoFlag)
    : LBonusOneNext(node),
      m_getIcon(node.Need("icon_000_itemget")),
      m_kage(node.Need(isNoFlag ? "parts_login_item_base_kuro02" : "parts_login_item_base_kage")),
      normalBaseObj(node.Need("icon_000_parts_login_item_base")),
      redBaseObj(node.Need("parts_login_item_base_red")),
      m_day(node.Need<Label>("day/txt_day")) {
  SetBaseRed(false);
  SetActiveGetIcon(false);
}

// Each day has the stamp of another stop.
void LoginBonus2::LBonusOne::SetDay(int day) const {
  m_day->SetText(Format(STR_TABLE::SYS_FMT_NTH_DAY(), day));
  const Ref<ImageControl> marks = m_getIcon->Get<ImageControl>();
  // The marks repeat when the days outnumber them: if GetMaxIndex gives 7, day 1 takes mark 0, day
  // 7 mark 6 and day 8 mark 0 again. The day must be at least 1.
  marks->Change((day - 1) % marks->GetMaxIndex());
}

void LoginBonus2::LBonusOne::SetBaseRed(bool isRed) const {
  redBaseObj->SetActive(isRed);
  normalBaseObj->SetActive(!isRed);
}

void LoginBonus2::LBonusOne::SetActiveGetIcon(bool isActive) const {
  m_getIcon->SetActive(isActive);
  // Mark and shade go together for days gone by. For today the steps switch on m_kage alone,
  // because the stamp takes the place of the mark.
  m_kage->SetActive(isActive);
}

auto LoginBonus2::SlotsOf(const Node& row, bool isNoFlag) -> Slots {
  Slots slots;
  for (const Ref<Node>& node : row.Children()) slots.emplace_back(*node, isNoFlag);
  return slots;
}

// A day that the table lacks stands there without a prize.
auto LoginBonus2::PrizesOfAllDays(const LoginData& data) const -> Prizes {
  const auto& days = MasterData::Get()->mLoginBonusPrize->Items(data.campaign->id);
  Prizes prizes;
  for (int day = 1; day <= static_cast<int>(days.Count()); ++day) {
    const Row<Prize> prize = days.Get(day);
    // Each day adds one entry, gaps included, so the prize of a day always stands at index day -
    // 1. WUStep relies on this when it picks today's slot.
    prizes.push_back(CreateLBInfo(day, prize ? *prize : Prize()));
  }
  return prizes;
}

void LoginBonus2::ShowPrize(const LBonusOneNext& slot, const LoginBonusInfo& prize) {
  const bool isCard = prize.type == LoginBonusInfo::Type::CARD;
  const Row<MCard::One> card = isCard ? MasterData::Find(&MasterData::mCard, prize.item_id) : nullptr;
  // Both icons are emptied because only one is filled below; the other would keep the picture of
  // an earlier prize.
  ClearPicture(slot.m_icon);
  ClearPicture(slot.m_cardIcon);
  // Anything but a card, and a card missing from the table, gets rarity 0.
  slot.m_cardRarity->Change(card ? card->rarity : 0);
  LoadAddressableTexture(OwnLoader(), isCard ? slot.m_cardIcon : slot.m_icon, IconOf(prize));
  TextExtensions::SetScaledText(*slot.m_num, Format(STR_TABLE::SYS_FMT_PIECEL(), prize.num));
}

void LoginBonus2::RequestTexture(const LoginBonusInfo& prize) {
  // Goes through the same IconOf as ShowPrize, so the texture requested early is the one shown
  // later.
  OwnLoader()->RequestTexture(IconOf(prize));
}

// --- Stamps. They lie in front of all layouts, so that the falling one is not cut off ---

void LoginBonus2::CreateStamp(const LBonusOne& slot) {
  // The mask would cut off a stamp that falls from outside its area. LoginStampsAnimation sets it
  // again after the landing.
  m_StampMask->Get<RectMask>()->SetEnabled(false);
  const Ref<Stamp> stamp = Instantiate(prehab, m_StampMask)->Get<Stamp>();
  Util::TakeLayer(*stamp->GetNode());
  stamp->SetSlotPicture(stamp->FindSlot("mark"), slot.m_getIcon->Get<Image>()->GetPicture());
  // The stamp is not a child of the slot and does not inherit its scale, so it is copied.
  stamp->GetNode()->SetLocalScale(slot.m_obj->LocalScale());
  m_GetStampList.push_back(stamp);
  m_GetEffectList.push_back(Clone(m_GetEffect));
  // Both lists must have grown before this, as MoveStamp uses one index for the two of them.
  MoveStamp(static_cast<int>(m_GetStampList.size()) - 1, *slot.m_getIcon);
}

void LoginBonus2::MoveStamp(int index, const Node& anchor, float shift) {
  const Vec2 place = PlaceOf(anchor) + Vec2(shift, 0);
  m_GetStampList[index]->GetNode()->SetAnchoredPosition(place);
  m_GetEffectList[index]->SetAnchoredPosition(place);
}

Vec2 LoginBonus2::PlaceOf(const Node& part) const {
  // Goes by way of the canvas, so that a part deep inside any layout can be matched by a node
  // outside it.
  return Need("UICanvas")->ToLocal(part.Position());
}

Step LoginBonus2::LoginStampsAnimation(bool isNeedMask) {
  if (m_GetStampList.empty()) co_return;
  for (const Ref<Stamp>& stamp : m_GetStampList) stamp->SetTimeScale(1);
  for (const Ref<Node>& burst : m_GetEffectList) burst->SetActive(true);
  Sound::Get()->LoadAndPlaySe(OwnLoader(), Sound::Se::LOGIN_STAMP, false);
  // The stamps start together, so the last one stands for all. Its entry is fetched before the
  // loop animation replaces it, and a missing entry counts as landed.
  const SkeletonEntryPtr fall = m_GetStampList.back()->Current(0);
  co_await Until([fall] { return !fall || fall->HasEnded(); });
  for (const Ref<Stamp>& stamp : m_GetStampList) stamp->Set(0, "spi_loop", true);
  m_StampMask->Get<RectMask>()->SetEnabled(isNeedMask);
}

// --- Titles ---

// Its end is shown as the last day that counts. False when it is hidden.
bool LoginBonus2::SetActivePeriod(Label& text, const MLoginBonus::One& campaign) const {
  const bool isLimited = campaign.type == Kind::TYPE_EVENT || campaign.type == Kind::TYPE_RELEASE ||
                         campaign.type == Kind::TYPE_ANIV;
  const bool isShown = isLimited && campaign.start_date && campaign.end_date;
  text.GetNode()->SetActive(isShown);
  if (isShown)
    text.SetText(campaign.start_date->ToDayString() + STR_TABLE::SYS_TXT_WAVE() +
                 (*campaign.end_date - Date::DAY).ToDayString());
  return isShown;
}

void LoginBonus2::LoadEventTitleTexture(RawImage* image, int banner_id, bool isAnotherVer) {
  m_BannerImage = image;
  ClearPicture(image);
  LoadAddressableTexture(OwnLoader(), image,
                         (isAnotherVer ? Address::LoginBonusTitle_b : Address::LoginBonusTitle)(banner_id));
}

void LoginBonus2::SetTitleLabel(const Node& layout, const MLoginBonus::One& campaign) {
  constexpr const char* LABELS[] = {"label_daily_b", "label_SD_b", "label_event",
                                    "label_CB_b",    "",           "label_RM"};  // by type
  const bool hasBanner = campaign.type == Kind::TYPE_EVENT && campaign.banner_id != 0;
  const Ref<Node> title = layout.Need("Title");
  // Types count from 1, so a type must lie between 1 and 6 to find its label. An event with a
  // banner does not use the table.
  const Ref<Node> shown = title->Need(hasBanner ? "label_banner" : LABELS[campaign.type - 1]);
  for (const Ref<Node>& label : title->Children()) label->SetActive(label == shown);
  // Comes after the loop, which switches off every child of the title but the chosen label and
  // would hide the period again.
  const bool hasPeriod = SetActivePeriod(*title->Need<Label>("txt_day"), campaign);
  if (hasBanner) LoadEventTitleTexture(shown->Get<RawImage>(), campaign.banner_id, !hasPeriod);
}

}  // namespace game
