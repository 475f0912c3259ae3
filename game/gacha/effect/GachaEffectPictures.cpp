/*
 * Loads the pictures of all drawn cards ahead of the show and hangs them on the slots of its
 * skeletons. CardResRead gives each entry of gachaEffecLists a place of the same index in
 * m_Pictures and waits for the reserved loads. The Dress methods then read the place at
 * EffectIndex, so they need that loading to be over. The plates for rarity, attribute and name
 * take another way: a PlateCache fetches each on first use. ReleasePictures gives both kinds back.
 */
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/player/HaveCard.h"

namespace game {

// --- Loading ---

int GachaEffect::GetImageNo(int card_id) const {
  // Anything but an owned card with the flag set gets picture 1. The callers take 2 as the changed
  // picture.
  const std::shared_ptr<HaveCard> owned =
      isChangeImageFlag ? UserData::Get()->GetHaveCard_id(card_id) : nullptr;
  return owned ? owned->imageNo : 1;
}

// When the list has several rows the last one counts, and with no rows the common item steps in.
// An item unknown to the table gives 0, which ReservePictures takes as nothing to load.
int GachaEffect::BloomingItemOf(const MCardOne& card) {
  const auto rows = MasterData::Get()->mCardBloomingItemList->GetList(card.blooming_get_item_type);
  const int item_id = rows.empty() ? MasterData::Texts().CommonBloomingItemId() : rows.back()->item_id;
  return MasterData::Find(&MasterData::mItem, item_id) ? item_id : 0;
}

// The cards are the player's already, so a picture that fails only leaves its layer empty.
Step GachaEffect::CardResRead() {
  // The size is settled before the first load is reserved, since the callbacks keep references
  // into these elements. Resizing the vector while loads are under way would leave them dangling.
  m_Pictures.assign(gachaEffecLists.size(), {});
  for (std::size_t i = 0; i < m_Pictures.size(); ++i) ReservePictures(gachaEffecLists[i], m_Pictures[i]);
  while (m_Reserve.Any() || Sound::Get()->IsLoadWait()) co_await NextFrame();
}

void GachaEffect::ReservePictures(const GachaEffecList& entry, Pictures& pictures) {
  // The place is captured by reference and filled when the load is done; until then, or if it
  // brings nothing, it stays null and the layer is empty.
  const auto load = [this](PicturePtr& place, const std::string& address, const AssetLoader& loader) {
    m_Reserve.Add(
        loader->ReserveLoadSprite(address, [&place](const PicturePtr& picture) { place = picture; }));
  };
  const auto loadLayer = [&](PicturePtr& place, const std::string& address) {
    load(place, address, m_CardSvrAssetMgr);
  };
  const int id = entry.CardId, image = GetImageNo(id);
  const Row<MCardOne> card = MasterData::Find(&MasterData::mCard, id);
  const bool isChanged = image == 2;

  // Below SSR a card is put together from a ground, a pattern and a figure. From SSR on it has a
  // still of its own, split into further layers only if its row says so.
  if (card->rarity < CardRarity::SSR) {
    loadLayer(pictures.cardBG, Address::CardBg(isChanged ? card->bg_image_after : card->bg_image));
    loadLayer(pictures.cardPattern, Address::CardStillPattern(*card, image));
    loadLayer(pictures.cardImg, Address::CardStillChara(id, image));
  } else {
    loadLayer(pictures.cardBG, Address::CardStillBg(id, image));
    if (!card->IsOneLayerImage(isChanged)) {
      loadLayer(pictures.cardImg, Address::CardStillChara(id, image));
      if (card->IsLayerFront(isChanged)) loadLayer(pictures.cardFront, Address::CardStillFront(id, image));
      if (card->IsLayerEffect(isChanged)) loadLayer(pictures.cardEffect, Address::CardStillEffect(id, image));
    }
  }
  // Only a repeated card that had already bloomed to the limit before the draw turns into items,
  // and an entry with a film does not. For all others the 0 below skips the load.
  const bool becomesItems = !entry.isMovie && !entry.isNew && entry.PreBloomingCnt >= BloomingLimit;
  if (const int item_id = becomesItems ? BloomingItemOf(*card) : 0)
    load(pictures.itemImg, Address::ItemIcon(item_id), m_ItemSvrAssetMgr);
}

void GachaEffect::ReleasePictures() {
  for (PlateCache* cache : {&RareBg, &RareIcon, &RareBase, &CardNameImage, &AttrIcon}) cache->Release();
  // Comes before the places are cleared, as the reserved callbacks write into them.
  m_Reserve.RemoveAll();
  m_Pictures.clear();
}

// One fetch per key, however often it is asked for; even a null result is kept and not tried
// again. This is what lets Release give back exactly one per key.
PicturePtr GachaEffect::PlateCache::Get(int key) {
  const auto [place, isNew] = held.try_emplace(key);
  if (isNew) place->second = (MaterialData::Get()->*get)(key);
  return place->second;
}

// The map is emptied before the loop, so a second call finds nothing to give back twice.
void GachaEffect::PlateCache::Release() {
  for (const auto& [key, picture] : std::exchange(held, {})) (MaterialData::Get()->*release)(key, 1);
}

// --- Onto the skeletons ---

void GachaEffect::SetSpineTexture(SkeletonFigure* skeleton, const Layer& layer) {
  // A missing skeleton or slot is passed over quietly. An empty picture, however, is still set
  // below, which clears what the slot showed before.
  const int slot = skeleton ? skeleton->FindSlot(layer.slot) : -1;
  if (slot < 0) return;
  skeleton->SetSlotPicture(slot, layer.picture);
  if (!layer.picture) return;
  // A reference into the card's own materials: the copy is made at the first call for this key and
  // used again later. It keeps the texture it was made with, so a key must stand for the same
  // picture throughout one card.
  MaterialPtr& material = m_Pictures[EffectIndex].CopyMat[layer.key];
  if (!material && (material = ShowParts::MaterialWith(layer.material, layer.picture->texture))) {
    material->Set("_FillPhase", layer.key == MATERIAL::SHADOW ? 1.f : 0.f);
    // Inside the branch for new copies, because the offset is added to the present queue and would
    // pile up with each dressing. The offsets set the order of the layers: ground 0, frame 1,
    // figure 2, shadow 3, front 4, effect 7.
    material->SetQueue(material->Queue() + layer.renderQueue);
  }
  skeleton->SetSlotMaterial(slot, material);
}

// The copy shares everything with the sharp ground but the texture, which fits because the collage
// has the same width and height. The collage is made once per card, and cardBG itself stays sharp
// for ShowStill.
PicturePtr GachaEffect::Pictures::SoftGround() {
  if (!cardBG) return nullptr;
  auto ground = std::make_shared<Picture>(*cardBG);
  if (!softBG) {
    const int width = cardBG->texture->Width(), height = cardBG->texture->Height();
    softBG = std::make_shared<Collage>(width, height);
    softBG->Set(0, cardBG->texture, {0, 0, static_cast<float>(width), static_cast<float>(height)},
                ShowParts::MaterialWith("MaterialBlur", nullptr));
  }
  ground->texture = softBG->GetTexture();
  return ground;
}

void GachaEffect::DressCard(const MCardOne& card, bool isKakusei) {
  Pictures& pictures = m_Pictures[EffectIndex];
  const int image = GetImageNo(card.card_id);
  const char* shadowSlot = "putpos_still_chara_w";
  if (card.rarity >= CardRarity::SSR) {
    SetSpineTexture(CardBackSpine, {"putpos_still_bg", pictures.cardBG, MATERIAL::BG, 0});
    SetSpineTexture(CardSpine, {"putpos_still_chara", pictures.cardImg, MATERIAL::CHARA, 2});
    SetSpineTexture(CardSpine, {"putpos_still_chara_front", pictures.cardFront, MATERIAL::FRONT, 4});
    SetSpineTexture(CardSpine, {"putpos_card_eff", pictures.cardEffect, MATERIAL::EFFECT, 7,
                                "Spine-Skeleton-PMA-Additive_Mask"});
  } else {
    // The ground is blurred unless the row forbids it, with a flag of its own for the changed
    // picture.
    const bool isSharp = image == 2 ? card.bg_blur_off_flag_after : card.bg_blur_off_flag;
    const PicturePtr ground = isSharp ? pictures.cardBG : pictures.SoftGround();
    SetSpineTexture(CardBackSpine, {"putpos_BG", ground, MATERIAL::BG, 0});
    SetSpineTexture(CardBackSpine, {"putpos_card_waku_xx", pictures.cardPattern, MATERIAL::FRAME, 1});
    SetSpineTexture(CardSpine, {"putpos_still", pictures.cardImg, MATERIAL::CHARA, 2});
    shadowSlot = isKakusei ? "card_0011000_chara_w" : "putpos_still_w";
  }
  // The shadow is the figure's outline, filled. A card of one layer has no separate figure, so its
  // slot is cleared.
  const PicturePtr shape = card.IsOneLayerImage(image > 1) ? nullptr : pictures.cardImg;
  SetSpineTexture(CardMaskSpine, {shadowSlot, shape, MATERIAL::SHADOW, 3, "SkeletonFillMask"});
}

// The slots for the ground and the base go by other names in the two kinds of show, while the
// rarity icon has the same in both. The last numbers put the base between ground and icon.
void GachaEffect::DressRarityPlate(const MCardOne& card, bool isKakusei) {
  const char* ground = isKakusei ? "putpos_parts_gacha_zokubg" : "putpos_parts_gacha_zokubg2";
  const char* plate = isKakusei ? "putpos_parts_gacha_rea_ptn" : "parts_gacha_rea_ptn_ssr";
  SetSpineTexture(RariSpine, {ground, RareBg.Get(card.attr), MATERIAL::RARITY_BG, 0});
  SetSpineTexture(RariSpine, {"parts_gacha_rea", RareIcon.Get(card.rarity), MATERIAL::RARITY_ATTR, 2});
  SetSpineTexture(RariSpine, {plate, RareBase.Get(card.rarity), MATERIAL::RARITY_NAME, 1});
}

void GachaEffect::DressNamePlate(const MCardOne& card) {
  constexpr char SYMBOL[] = "putpos_symbol_rei";
  constexpr float SYMBOL_SHIFT = 30;  // pixels
  SetSpineTexture(NameSpine,
                  {"putpos_txt_charaname", CardNameImage.Get(card.chara_id), MATERIAL::CHARA_NAME, 1});
  SetSpineTexture(NameSpine, {SYMBOL, AttrIcon.Get(card.attr), MATERIAL::CARD_ATTR, 0});
  const int bone = NameSpine->FindBone(SYMBOL);
  BonePose pose = NameSpine->GetBone(bone);
  // Counted from where the bone stands now: 100 becomes 70, and a second call on the same pose
  // would make it 40. It therefore belongs to a freshly set pose.
  pose.position.x -= SYMBOL_SHIFT;
  NameSpine->SetBone(bone, pose);
}

}  // namespace game
