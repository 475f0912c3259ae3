/*
 * Builds a card's picture from a background and up to three layers, on one of two canvases.
 * SetData settles the picture number and the canvas first, since the addresses and the nodes
 * looked up afterwards depend on both. Textures are requested through LoadAddressableTexture with
 * the owner's group.
 */
#include "game/card/PictureCard.h"

#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"

namespace game {

PictureCard::PictureCard(Node& root, ReserveFuncGroup* reserve, std::shared_ptr<SvrAssetManager> loader)
    : CardObj(&root),
      Landscape(root.Need<RawImage>("Background/Landscape")),
      SSRCard(root.Need("SSRCanvas")),
      NRCard(root.Need("NRCanvas")),
      Reserve(reserve),
      SvrAssetMgr(std::move(loader)) {}

void PictureCard::LoadAddressableTexture(RawImage* image, const std::string& address, const ReserveKey& key) {
  if (SvrAssetMgr && Reserve) SvrAssetMgr->LoadTexture(*Reserve, address, image, key);
}

void PictureCard::SetData(const MCardOne& card, bool after) {
  const bool isSecond = after && card.movie_id < 1;  // a film takes the place of the second picture
  const int id = card.card_id, n = isSecond ? 2 : 1;
  // A one-layer picture is a background alone, so it takes the SSR canvas even when the card's
  // rarity is lower.
  const bool hasOwnGround = card.IsOneLayer(n) || card.rarity >= CardRarity::SSR;
  SSRCard->SetActive(hasOwnGround);
  NRCard->SetActive(!hasOwnGround);
  LoadAddressableTexture(Landscape, hasOwnGround
                                        ? Address::CardStillBg(id, n)
                                        : Address::CardBg(isSecond ? card.bg_image_after : card.bg_image));
  const auto layer = [&](const char* name, bool isThere, const std::string& address) {
    // Looked up under the chosen canvas, so both canvases need children with these names.
    const Ref<RawImage> image = (hasOwnGround ? SSRCard : NRCard)->Need<RawImage>(name);
    image->GetNode()->SetActive(isThere && !card.IsOneLayer(n));
    // A hidden layer is not requested, so a card without a front or an effect asks for no such
    // texture.
    if (image->GetNode()->Active()) LoadAddressableTexture(image, address);
  };
  layer("Charactor", true, Address::CardStillChara(id, n));
  layer("Front", card.IsLayerFront(isSecond), Address::CardStillFront(id, n));
  layer("Effect", card.IsLayerEffect(isSecond), Address::CardStillEffect(id, n));
}

}  // namespace game
