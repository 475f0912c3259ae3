/*
 * Shows one reward as a frame, a count and a picture that is loaded later. The overloads for table
 * rows pick out one thing and pass it to the Show that takes a kind, an id and a count; that one
 * compares it with m_Shown and does the work only on a change. The loads under way are kept in
 * m_Reserve, which OnAfterFrame checks.
 */
#include "game/ui/RewardIcon.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/ItemLooks.h"
#include "game/assets/SvrAssetManager.h"
#include "game/card/data/MCard.h"
#include "game/master/MasterData.h"
#include "game/player/QuestReward.h"
#include "game/ui/ImageControl.h"
#include "game/util/TableParts.h"

namespace game {

ENGINE_COMPONENT(RewardIcon);

namespace {

bool IsJewels(int kind) {
  return kind == ItemType::DIA || kind == ItemType::PAIDDIA;
}

std::string CountText(int kind, int count) {
  if (count < 1) return {};
  const bool isAmount = IsJewels(kind) || kind == ItemType::MONEY || kind == ItemType::FRIEND_POINT;
  return Format(isAmount ? "{0}" : "×{0}", count);
}

RewardIcon::Frame FrameOf(int kind, int id) {
  if (IsJewels(kind)) return RewardIcon::Frame::NIGHT;
  const Row<MCardOne> card = kind == ItemType::CARD ? MasterData::Find(&MasterData::mCard, id) : nullptr;
  // Rarity counts from 1 and Frame from 0: a card of rarity 3 gets GOLD. Cards that are not found
  // get the plain frame.
  return card ? static_cast<RewardIcon::Frame>(card->rarity - 1) : RewardIcon::Frame::PLAIN;
}

}  // namespace

void RewardIcon::Show(const Loader& loader, int kind, int id, int count) {
  const Shown wanted{kind, id, count};
  // m_Shown is empty at first, so the first call goes through even with zeros. The loader is not
  // compared: another one alone loads nothing anew.
  if (std::exchange(m_Shown, wanted) == wanted) return;
  SetFrame(FrameOf(kind, id));
  Need<Label>("Num/Text")->SetText(CountText(kind, count));
  Need("Num")->SetActive(count > 0);

  const Ref<RawImage> icon = Need<RawImage>("Icon");
  // The previous thing's load and picture go first, so that the old picture is not seen beside the
  // new count.
  m_Reserve.RemoveAll();
  icon->SetTexture(nullptr);
  const std::string address = ItemType::GetIconAddress(kind, id);
  if (!address.empty()) loader->LoadTexture(m_Reserve, address, icon);
}

void RewardIcon::Show(const Loader& loader, const RewardBase& reward) {
  // A row shows one thing only, and this order decides which: money goes before jewels, then
  // items, then cards. A card has no count.
  if (reward.money > 0) return Show(loader, ItemType::MONEY, 0, reward.money);
  if (reward.dia > 0) return Show(loader, ItemType::DIA, 0, reward.dia);
  if (reward.item_id > 0) return Show(loader, ItemType::ITEM, reward.item_id, reward.item_num);
  if (reward.card_id > 0) return Show(loader, ItemType::CARD, reward.card_id, 0);
  Clear();
}

void RewardIcon::Show(const Loader& loader, const QuestRewardItem& reward) {
  Show(loader, RewardBase{reward.m_Money, reward.m_Dia, reward.m_ItemID, reward.m_ItemNum});
}

void RewardIcon::SetFrame(Frame frame) {
  Need<ImageControl>("Frame")->Change(static_cast<int>(frame));
}

void RewardIcon::SetGot(bool isGot) {
  Need("Get")->SetActive(isGot);
}

}  // namespace game
