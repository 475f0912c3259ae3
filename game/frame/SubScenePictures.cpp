/*
 * Fills images with pictures found by address. The methods for cards, items, avatars and the like
 * turn an id into an address and pass it to LoadAddressableTexture, which hands it to the asset
 * loader together with m_Reserve, the scene's record of loads. ClearPicture takes an image out of
 * that record again. Two methods choose among several pictures: one finds the icon of a reward,
 * the other puts a card together from up to four layers. Neither clears an image for which it
 * loads nothing.
 */
#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/frame/SubScene.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/util/TableParts.h"

namespace game {

// The reservation goes first, so that a load still waiting under the image's own key does not fill
// the image after it was emptied. A null image is ignored.
void SubScene::ClearPicture(RawImage* image) {
  if (!image) return;
  m_Reserve.RemoveKey(Key::Of(image));
  image->SetTexture(nullptr);
}

// clang-format off
void SubScene::LoadAddressableTexture(const AssetLoader& mgr, RawImage* image, std::string_view address, const Key& key) { mgr->LoadTexture(m_Reserve, std::string(address), image, key); }
// The address comes as a view, which may point into a string that lives only for this call, so the
// loader is given a string made from it. This one puts a sprite into a RawImage, while
// LoadAddressableSprite needs an Image.
void SubScene::LoadAddressableSpriteRaw(const AssetLoader& mgr, RawImage* image, std::string_view address, const Key& key) { mgr->LoadSpriteRaw(m_Reserve, std::string(address), image, key); }
void SubScene::LoadAddressableSprite(const AssetLoader& mgr, Image* image, std::string_view address, const Key& key) { mgr->LoadSprite(m_Reserve, std::string(address), image, key); }

// The image number chooses between the pictures of one card; LoadAddressableCardLayerSet treats 2
// as the bloomed one.
void SubScene::LoadAddressableCard(const AssetLoader& mgr, RawImage* image, int card_id, int image_no, const Key& key) { LoadAddressableTexture(mgr, image, Address::CardMiddle(card_id, image_no), key); }
void SubScene::LoadAddressableCardIcon(const AssetLoader& mgr, RawImage* image, int card_id, int image_no, const Key& key) { LoadAddressableTexture(mgr, image, Address::CardIcon(card_id, image_no), key); }
void SubScene::LoadAddressableAssistCardIcon(const AssetLoader& mgr, RawImage* image, int assist_card_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AssistCardIcon(assist_card_id), key); }
void SubScene::LoadAddressableAssistCardMiddle(const AssetLoader& mgr, RawImage* image, int assist_card_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AssistCardMiddle(assist_card_id), key); }
void SubScene::LoadAddressableAssistCardStill(const AssetLoader& mgr, RawImage* image, int assist_card_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AssistCardStill(assist_card_id), key); }
void SubScene::LoadAddressableMiniCharaIcon(const AssetLoader& mgr, RawImage* image, int chara_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::MiniCharaIcon(chara_id), key); }
// Takes the id of the item itself. The next method takes the number of an icon instead, which is
// what MItem keeps in its icon column; the two must not be mixed up.
void SubScene::LoadAddressableItemIcon(const AssetLoader& mgr, RawImage* image, int item_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::ItemIcon(item_id), key); }
void SubScene::LoadAddressableItemIconID(const AssetLoader& mgr, RawImage* image, int icon_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::ItemIconID(icon_id), key); }
void SubScene::LoadAddressableSkillIconID(const AssetLoader& mgr, RawImage* image, int icon_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::SkillIconID(icon_id), key); }
void SubScene::LoadAddressableTradeThumb(const AssetLoader& mgr, RawImage* image, int group_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::TradeThumb(group_id), key); }
// As with items, this takes the avatar's id and the next method the number of an icon.
void SubScene::LoadAddressableAvatar(const AssetLoader& mgr, RawImage* image, int avatar_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AvatarToIcon(avatar_id), key); }
void SubScene::LoadAddressableAvatarIcon(const AssetLoader& mgr, RawImage* image, int icon_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AvatarIcon(icon_id), key); }
// bHide goes into the choice of the address, so a hidden achievement gets its plate by the same
// path and the caller needs no case of its own.
void SubScene::LoadAddressableAchievement(const AssetLoader& mgr, RawImage* image, int achievement_id, bool bHide, const Key& key) { LoadAddressableTexture(mgr, image, Address::AchievementToPlate(achievement_id, bHide), key); }
// This plate and the blank one have fixed addresses and need no id.
void SubScene::LoadAddressableAchievementRemove(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableTexture(mgr, image, Address::AchievementRemovePlate, key); }
void SubScene::LoadAddressableAchievementBlank(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableTexture(mgr, image, Address::AchievementBlankPlate, key); }
void SubScene::LoadAddressableAchievementIcon(const AssetLoader& mgr, RawImage* image, int achievement_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AchievementToIcon(achievement_id), key); }
// Takes a rank and not an achievement, although the address comes from AchievementIcon; the icon
// of a single achievement is loaded by the method before.
void SubScene::LoadAddressableAchievementRankIcon(const AssetLoader& mgr, RawImage* image, int rank_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::AchievementIcon(rank_id), key); }

// Icons for what is no item.
void SubScene::LoadAddressableCommonIcon(const AssetLoader& mgr, RawImage* image, int icon_id, const Key& key) { LoadAddressableTexture(mgr, image, Address::CommonIcon(icon_id), key); }
// This and the following methods read their icon numbers from the master texts, so the master data
// has to be loaded before they are called.
void SubScene::LoadAddressableMoneyIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_money(), key); }
void SubScene::LoadAddressableDiaIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_dia(), key); }
void SubScene::LoadAddressableFpIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_fp(), key); }
void SubScene::LoadAddressableStoryIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_story(), key); }
void SubScene::LoadAddressableVoiceIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_voice(), key); }
void SubScene::LoadAddressableMusicIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_music(), key); }
void SubScene::LoadAddressableBackgroundIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_bg(), key); }
void SubScene::LoadAddressablePosterIcon(const AssetLoader& mgr, RawImage* image, const Key& key) { LoadAddressableCommonIcon(mgr, image, MasterData::Texts().common_icon_poster(), key); }
// clang-format on

void SubScene::LoadAddressableRewardIcon(const AssetLoader& mgr, RawImage* image, const RewardBase& one,
                                         const Key& key) {
  // The first filled field decides, in the order money, dia, item, card. A reward with money 500
  // and item_id 12 shows the money icon. When none is filled the image keeps its old picture, so
  // whoever reuses images should call ClearPicture first.
  if (one.money > 0) {
    LoadAddressableMoneyIcon(mgr, image, key);
  } else if (one.dia > 0) {
    LoadAddressableDiaIcon(mgr, image, key);
  } else if (one.item_id >= 1) {
    const Row<MItem::One> item = MasterData::Get()->mItem->Get(one.item_id);
    // An item that is not in the master data also leaves the image as it was.
    if (item) LoadAddressableItemIconID(mgr, image, item->icon, key);
  } else if (one.card_id > 0) {
    // A card given as a reward is shown with its first picture, not the bloomed one.
    LoadAddressableCardIcon(mgr, image, one.card_id, 1, key);
  }
}

// Chooses the layers for one of a card's pictures. The cases are tried in order: an enlarged
// picture, then a picture in one layer, both of which fill only charaImg; then cards below SSR,
// with background and character; then the rest, which may also have a front and an effect. Layers
// that are not needed are not emptied here.
void SubScene::LoadAddressableCardLayerSet(const AssetLoader& mgr, const MCardOne& mCard, int imageNo,
                                           RawImage* bgImg, RawImage* charaImg, RawImage* frontImg,
                                           RawImage* effectImg) {
  const int id = mCard.card_id;
  // The second picture has its own set of columns, those ending in _after, and this flag chooses
  // between the two sets below.
  const bool bloomed = imageNo == 2;
  const auto layer = [&](RawImage* image, const std::string& address) {
    LoadAddressableTexture(mgr, image, address);
  };
  if (mCard.IsKakudai(imageNo)) {
    layer(charaImg, Address::CardKakudai(id, imageNo));
  } else if (mCard.IsOneLayer(imageNo)) {
    layer(charaImg, Address::CardStillBg(id, imageNo));
  } else if (mCard.rarity < CardRarity::SSR) {  // they share their backgrounds
    // The background is a number that several cards can have in common. With bg_image 3 and
    // bg_image_after 0 the first picture loads background 3, while the second loads none and does
    // not fall back to 3.
    const int place = bloomed ? mCard.bg_image_after : mCard.bg_image;
    if (place > 0) layer(bgImg, Address::CardBg(place));
    layer(charaImg, Address::CardStillChara(id, imageNo));
  } else {
    // From SSR upwards the background belongs to the card and is found by its id. Front and effect
    // are loaded only when the flag for this picture is set, as not every card has them.
    layer(bgImg, Address::CardStillBg(id, imageNo));
    layer(charaImg, Address::CardStillChara(id, imageNo));
    if (bloomed ? mCard.still_flag_after : mCard.still_flag)
      layer(frontImg, Address::CardStillFront(id, imageNo));
    if (bloomed ? mCard.effect_flag_after : mCard.effect_flag)
      layer(effectImg, Address::CardStillEffect(id, imageNo));
  }
  // The four nodes get the same horizontal position, so the layers stay in line with each other.
  // This also holds for layers that were not loaded, so none of the four pointers may be null.
  const float x = static_cast<float>(bloomed ? mCard.card_bg_pos_after : mCard.card_bg_pos);
  for (RawImage* image : {bgImg, charaImg, frontImg, effectImg}) image->GetNode()->SetAnchoredX(x);
}

}  // namespace game
