/*
 * Draws one card into the nodes under Face and starts the loading of its picture. Each Show ends
 * in the overload that compares the request with m_Shown, the last one, and goes on only when they
 * differ. The old picture goes before the master row is looked up.
 */
#include "game/card/CardIcon.h"

#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/ui/ImageControl.h"

namespace game {

ENGINE_COMPONENT(CardIcon);

void ShowCardStars(const Node& stars, int count) {
  // Counts down through the children: with 2 the first two change to 0 and the rest to 1. NO_STARS
  // (-1) lights none.
  for (const Ref<Node>& star : stars.Children()) star->Get<ImageControl>()->Change(count-- > 0 ? 0 : 1);
}

void CardIcon::Describe(Description& description) {
  description.Field("upright", &CardIcon::m_IsUpright);
}

void CardIcon::Show(const std::shared_ptr<SvrAssetManager>& loader, const HaveCardBase& card) {
  Show(loader, card.card_id, card.imageNo, card.limitOver);
}

void CardIcon::Show(const std::shared_ptr<SvrAssetManager>& loader, int card_id, int image_no, int stars) {
  const Shown wanted{card_id, image_no, stars};
  // The request is remembered even when the card turns out to have no row, so repeating it ends
  // here as well.
  if (std::exchange(m_Shown, wanted) == wanted) return;
  const Row<MCardOne> card = MasterData::Get()->mCard->Get(card_id);
  const Ref<RawImage> picture = Need<RawImage>("Face/Picture");
  m_Reserve.RemoveAll();
  picture->SetTexture(nullptr);
  Need("Face")->SetActive(card != nullptr);
  if (!card) return;
  // Rarity counts from 1 and the images from 0, so rarity 3 takes image 2.
  Need<ImageControl>("Face/Frame")->Change(card->rarity - 1);
  Need<ImageControl>("Face/Attribute")->Change(card->attr - 1);
  Need("Face/Stars")->SetActive(stars != NO_STARS);
  ShowCardStars(*Need("Face/Stars"), stars);
  loader->LoadTexture(
      m_Reserve, m_IsUpright ? Address::CardMiddle(card_id, image_no) : Address::CardIcon(card_id, image_no),
      picture, "");
}

}  // namespace game
