/*
 * Fills the three stills of the home screen, the card in view and its two neighbours, from the
 * player's chosen cards. setActiveSlot reduces the deck to the slots in use and keeps mypageImgNum
 * inside that list, so it has to run before CardAt finds anything. The two update steps walk the
 * positions, centre first, and hand each card to ReadCharacter. That step has LayersOf name the
 * pictures, loads them through the home asset manager under keys in m_Reserve, and puts them on
 * m_Stills as they come or all together.
 */
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/frame/Root.h"
#include "game/home/Mypage.h"
#include "game/home/data/MMypageBg.h"
#include "game/master/MasterData.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/UserData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/stage/StoryBg.h"

namespace game {

// --- Which card stands where ---

void Mypage::setActiveSlot() {
  constexpr int FIRST_CARD = 1;
  // A reference to the player's own deck: the card pushed into an empty deck stays in the user
  // data, while the fallback below goes into activeSlot alone.
  std::vector<int>& deck = UserData::Get()->m_HomeDeck->m_CardSlot;
  if (deck.empty()) deck.push_back(FIRST_CARD);
  activeSlot.clear();
  // Slots of 0 or less fall out, so {5, 0, 7} becomes {5, 7}. mypageImgNum counts in this shorter
  // list, not in the deck.
  std::ranges::copy_if(deck, std::back_inserter(activeSlot), [](int slot) { return slot > 0; });
  if (activeSlot.empty()) activeSlot.push_back(FIRST_CARD);
  // The list has at least one entry by now, which keeps the upper bound at 0 or more, as
  // std::clamp requires.
  mypageImgNum = std::clamp(mypageImgNum, 0, static_cast<int>(activeSlot.size()) - 1);
}

// The one before on the left, the next one on the right.
Mypage::CardPtr Mypage::CardAt(int position) const {
  if (activeSlot.empty()) return nullptr;
  const int count = static_cast<int>(activeSlot.size());
  // Position 1 gives mypageImgNum itself. Adding count keeps the sum from going below zero: with 3
  // slots and mypageImgNum 0, position 0 gives (0 + 0 + 3 - 1) % 3 = 2, the last slot. With a
  // single slot all three places get the same card.
  return UserData::Get()->GetHaveCard_Slot(activeSlot[(mypageImgNum + position + count - 1) % count]);
}

// Below SSR the place behind is the player's choice, unless the whole card is one picture.
bool Mypage::IsSmall(const HaveCard& card) {
  return !IsRare(card) && !card.isOneLayer();
}
// A card without a master row counts as not rare, which leaves isOneLayer alone to decide IsSmall
// for it.
bool Mypage::IsRare(const HaveCard& card) {
  return card.master && card.master->rarity >= CardRarity::SSR;
}

void Mypage::ShowArrows() {
  // With one slot the neighbours are the same card again, so there is nothing to turn to.
  for (const Ref<Button>& arrow : {m_btn_still_swipe_l, m_btn_still_swipe_r}) {
    arrow->GetNode()->SetActive(activeSlot.size() > 1);
  }
}

// --- All three. The centre comes first ---

Step Mypage::UpdateCharacterImg() {
  ShowArrows();
  m_WhiteFadeObj->SetActive(false);
  for (const int position : {STILL_CENTER, STILL_RIGHT, STILL_LEFT}) {
    co_await ReadCharacter(position, CardAt(position));
  }
}

// Unlike UpdateCharacterImg this also stops the films, loads the place behind each card and starts
// the centre's film again.
Step Mypage::UpdateBackgroundImg() {
  ShowArrows();
  m_WhiteFadeObj->SetActive(false);
  for (const int position : {STILL_CENTER, STILL_RIGHT, STILL_LEFT}) {
    // Comes before the check for a card, so a position that has lost its card does not keep its
    // old film.
    HideMovie(position);
    const CardPtr card = CardAt(position);
    if (!card) continue;
    // The film goes first because ReadCharacter asks IsMovieShown to decide whether the centre
    // must hold back its pictures.
    if (position == STILL_CENTER) co_await PlayCenterMovie();
    co_await LoadBackground(position);
    co_await ReadCharacter(position, card);
  }
}

// Goes from the player's chosen index to a row, from its bg_id to a key, and loads that key. If a
// table, the row or the key is not there, the position keeps the place it had.
Step Mypage::LoadBackground(int position) {
  const auto backgrounds = MasterData::Get()->mMypageBg;
  const auto places = MasterData::Get()->mStoryTalkBackGroundConstData;
  const Row<MMypageBg::One> chosen =
      backgrounds ? backgrounds->Get(UserData::Get()->mypageBackImageIdx) : nullptr;
  const std::optional<int> place = chosen && places ? places->GetKeyFromImageId(chosen->bg_id) : std::nullopt;
  if (!place) co_return;
  co_await m_Stills[position].m_StoryBg->Load(Root::Get()->m_HomeSvrAssetMgr, *place, StoryBg::SEASON_SPAU);
}

// --- One card ---

std::vector<Mypage::Layer> Mypage::LayersOf(int position, const HaveCard& card) const {
  const Still& still = m_Stills[position];
  const int id = card.card_id, image = card.imageNo;
  if (IsSmall(card)) {
    return {{still.m_NPatternRImg, Address::CardStillPatternMypage},
            {still.m_NCharaRImg, Address::CardStillChara(id, image)}};
  }
  std::vector<Layer> layers{{still.m_SSRBgImg, Address::CardStillBg(id, image)}};
  // A one-layer card has its whole picture in the background layer. Past this line the card is
  // surely rare, as IsSmall took the others, and IsRare has found its master row, so it can be
  // read without a check.
  if (card.isOneLayer()) return layers;
  layers.push_back({still.m_SSRCharaRImg, Address::CardStillChara(id, image)});
  if (card.master->IsLayerFront(card.imageChange())) {
    layers.push_back({still.m_SSRFrontRImg, Address::CardStillFront(id, image)});
  }
  if (card.master->IsLayerEffect(card.imageChange())) {
    layers.push_back({still.m_SSREffectRImg, Address::CardStillEffect(id, image)});
  }
  return layers;
}

// The sides change picture by picture as they arrive, the centre in one moment, when all are there.
Step Mypage::ReadCharacter(int Index, CardPtr card) {
  if (!card || !card->master) co_return;
  const std::shared_ptr<SvrAssetManager> loader = Root::Get()->m_HomeSvrAssetMgr;
  const std::vector<Layer> layers = LayersOf(Index, *card);
  // Behind a film the change of stills is not seen, so the centre then loads like the sides.
  const bool isSmall = IsSmall(*card), waits = Index == STILL_CENTER && !IsMovieShown();
  const auto keyOf = [Index](std::size_t layer) { return Format("card-{0}-{1}", Index, layer); };
  // Clears the keys of every possible layer, not just those of the new card. After a card with
  // four layers, one with two would otherwise leave card-1-2 and card-1-3 in the reserve.
  for (std::size_t i = 0; i < LAYERS; ++i) m_Reserve.RemoveKey(keyOf(i));

  if (!waits) ClearStill(Index);
  for (std::size_t i = 0; i < layers.size(); ++i) {
    // A null image makes ShowStill return at once. While the centre waits, the loads just fill the
    // loader, and the pictures are fetched from it below.
    const Ref<RawImage> image = waits ? nullptr : layers[i].image;
    loader->LoadTexture(
        m_Reserve, layers[i].address, [image](const TexturePtr& picture) { ShowStill(image, picture); },
        keyOf(i));
  }
  if (waits) {
    // Waits for the whole reserve, not for this card's keys alone. The update steps take the
    // centre first, so they have not yet asked for the sides here.
    co_await Until([this] { return !m_Reserve.Any(); });
    // There is no wait between clearing and showing, so no frame can show half a card. A picture
    // that did not arrive leaves the default one in its layer.
    ClearStill(Index);
    for (const Layer& layer : layers) ShowStill(layer.image, loader->GetTexture(layer.address));
  }
  m_Stills[Index].m_StoryBg->GetNode()->SetActive(isSmall && Index == STILL_CENTER);
  if (waits) ShowSparkle(!isSmall);
}

void Mypage::ShowStill(const Ref<RawImage>& image, const TexturePtr& picture) {
  if (!image || !picture) return;
  // The height is fixed and the width follows the picture, so stills of different widths can share
  // one node.
  image->GetNode()->SetWidth(static_cast<float>(picture->Width()));
  image->GetNode()->SetHeight(STILL_WY);
  image->SetTexture(picture);
}

// Resets both the SSR and the N layers, because the card before may have used the other set.
void Mypage::ClearStill(int position) {
  const Still& still = m_Stills[position];
  for (const Ref<RawImage>& layer : {still.m_SSRBgImg, still.m_SSRCharaRImg, still.m_SSRFrontRImg,
                                     still.m_SSREffectRImg, still.m_NPatternRImg, still.m_NCharaRImg}) {
    layer->SetTexture(m_DefaultSprite->texture);
  }
}

// While a film stands before them.
void Mypage::SetCenterBgImage(bool bEnable) {
  const Still& still = m_Stills[STILL_CENTER];
  for (const Ref<RawImage>& layer :
       {still.m_SSRBgImg, still.m_SSRCharaRImg, still.m_SSRFrontRImg, still.m_SSREffectRImg}) {
    layer->GetNode()->SetActive(bEnable);
  }
  still.m_NCanvasObj->SetActive(bEnable);
}

void Mypage::ShowSparkle(bool isActive) {
  m_Effect_gacha_SSR_BG->GetNode()->SetActive(isActive);
}

}  // namespace game
