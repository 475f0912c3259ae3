/*
 * Plays one card with its plates, glows and stars. CardStep has CardSpinePlay clear the stage,
 * choose a set of skeletons through StartCard and wait for the motion, then holds the card until
 * it may go. The plates and stars are not started from there: events in the motion of CardSpine
 * reach EventRarity, which starts each of them. FollowNamePlate and LoopLitStars run beside this
 * in every frame and work from what is on the screen. The present entry and its pictures are both
 * found by EffectIndex.
 */
#include "engine/host/Screen.h"
#include "game/assets/data/Address.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingItemList.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/gacha/effect/ShowParts.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"

namespace game {

namespace {

constexpr float FINISH_WAIT_TIME_DEFAULT = 3.5f, FINISH_WAIT_TIME_BLOOMING = 2,
                FINISH_WAIT_TIME_FROM_BLOOMING = 3;
constexpr float STAR_INTERVAL = 0.2f;
constexpr std::size_t LONG_NAME = 12;

constexpr char START[] = "spi_start", MAIN[] = "spi_spine", LOOP[] = "spi_loop";
constexpr char NEW_RARITY_EVENT[] = "spi_60-00-02_gacha_rarity",
               COPY_RARITY_EVENT[] = "spi_31-02-04_kakusei_rarity",
               NAME_EVENT[] = "spi_31-02-04_kakusei_name", STARS_EVENT[] = "star_start",
               LIGHT_STARS_EVENT[] = "spi_31-02-04_kakusei_star";
constexpr char NAME_SLOT[] = "putpos_txt_cardname";

}  // namespace

// Ends in SpineActiveFalse, which also uses CardCommentAnim. That is not bound here, so SetUp has
// to call BindMovie first.
void GachaEffect::BindCards() {
  const Ref<Node> canvas = Need("SpineCanvas");
  CardGround = Need<Image>("UICanvas/CardGround");
  CardEdges = canvas->Need("Edges");
  for (const char* group : {"GachaCard", "GachaRarity", "GachaCardName"}) {
    for (const Figure& spine : canvas->Need(group)->GetAllBelow<SkeletonFigure>()) {
      spine->GetNode()->SetLocalScale({SpineScale, SpineScale, 0});
      m_Spines.push_back(spine);
    }
  }
  CardPlateSpine = Spine("CardPlateSpine");
  CardPlate_NameObject = CardPlateSpine->GetNode()->FindByName(NAME_SLOT);
  CardNameTMP = canvas->Need<Label>("GachaCardName/Words/CardNameText");
  isGetItemImage = canvas->Need("GachaCard/isGetItem");
  kakuseiStarObj = canvas->Need("GachaStar/kakuseiStar");
  kakuseiStarBase = kakuseiStarObj->Need<SkeletonFigure>("star1_off");
  // Names count from 1 but the vector from 0: star1 is at index 0, so the count of stars owned is
  // also the index of the next one to light.
  for (int star = 1; star <= BloomingLimit; ++star)
    kakuseiStar.push_back(kakuseiStarObj->Need<SkeletonFigure>(Format("star{0}", star)));
  GachaSSREffect = canvas->Need("ef_gacha_SSR_BG");
  GachaSREffect = canvas->Need("ef_gacha_NR_BG");
  ShowParts::FitParticles(*GachaSSREffect);
  ShowParts::FitParticles(*GachaSREffect);
  HideGlows();
  SpineActiveFalse();
}

// Gives null for an unknown name. StartCard counts on this for sets that have no front or mask
// layer; the main and back skeletons are used untested and must exist in every set.
GachaEffect::Figure GachaEffect::Spine(const std::string& name) const {
  const auto found =
      std::ranges::find(m_Spines, name, [](const Figure& spine) { return spine->GetNode()->Name(); });
  return found == m_Spines.end() ? nullptr : *found;
}

// Leaves out the layers that the card lacks. CardSpine has to stay first, because WaitForCard
// jumps the figures to their ends in this order.
std::vector<GachaEffect::Figure> GachaEffect::ChosenSpines() const {
  std::vector<Figure> chosen{CardSpine, RariSpine, NameSpine, CardBackSpine, CardFrontSpine, CardMaskSpine};
  std::erase_if(chosen, [](const Figure& spine) { return !spine; });
  return chosen;
}

void GachaEffect::SpineActiveFalse() {
  CardGround->GetNode()->SetActive(false);
  CardEdges->SetActive(false);
  // Stopped before the stars are hidden, or the routine would go on lighting them for a card that
  // is gone.
  m_Stars.Stop();
  for (const Figure& spine : m_Spines) {
    spine->Clear(0);
    spine->GetNode()->SetActive(false);
  }
  for (const Ref<Node>& part :
       {CardCommentAnim->GetNode(), kakuseiStarObj, isGetItemImage, CardNameTMP->GetNode()})
    part->SetActive(false);
  CardSpine = CardBackSpine = CardFrontSpine = CardMaskSpine = RariSpine = NameSpine = nullptr;
}

void GachaEffect::HideGlows() {
  GachaSREffect->SetActive(false);
  GachaSSREffect->SetActive(false);
}

// --- The card ---

Step GachaEffect::CardStep(bool isKakusei) {
  const int rarity = Card()->rarity;
  co_await CardSpinePlay(isKakusei, rarity >= CardRarity::SSR, rarity == CardRarity::SR);
  ButtonFlagOn_forNext();
  // Lesser cards have had their timed wait already, and in the tutorial no tap is taken, so
  // without this the loop below would never end there.
  if (rarity < CardRarity::SSR || isTutorial) bButtonClick_forNext = true;
  while (!bButtonClick_forNext) co_await NextFrame();
  ResetButtonFlag_forNext();
}

Step GachaEffect::CardSpinePlay(bool isKakusei, bool isSSR, bool isSR) {
  if (WipeSpine) WipeSpine->GetNode()->SetActive(false);
  SpineActiveFalse();
  HideGlows();
  co_await NextFrame();

  StartCard(*Card(), isKakusei);
  PlaySe(isSSR ? Se::GACHA_RESULT_4 : isSR ? Se::GACHA_RESULT_2 : Se::GACHA_RESULT_1);
  // After a skip the step ends here: no loop is started and no finishing time is waited out.
  if (!co_await WaitForCard(CardSpine->Current(0))) co_return;
  for (const Figure& spine : ChosenSpines()) {
    spine->Clear(0);
    spine->Set(0, LOOP, true);
    spine->Advance(0);
  }
  // No timed wait for these cards, as CardStep holds them until the player taps.
  if (isSSR) co_return;
  const float copyTime = isFromBlooming ? FINISH_WAIT_TIME_FROM_BLOOMING : FINISH_WAIT_TIME_BLOOMING;
  co_await WaitForSeconds(isKakusei ? copyTime : FINISH_WAIT_TIME_DEFAULT, [this] { return IsSkipped(); });
}

void GachaEffect::StartCard(const MCardOne& card, bool isKakusei) {
  const bool isSSR = card.rarity >= CardRarity::SSR;
  const bool isOneLayer = isSSR && card.IsOneLayerImage(GetImageNo(card.card_id) > 1);
  // An SSR copy with a one-layer image gives GachaKakuseiOneSSR, and so GachaKakuseiOneSSRSpine
  // for the main figure; a new card below SSR gives GachaNSpine.
  const std::string set = Format("Gacha{0}{1}", isKakusei ? "Kakusei" : "",
                                 isOneLayer ? "OneSSR"
                                 : isSSR    ? "SSR"
                                            : "N");
  CardSpine = Spine(set + "Spine");
  CardBackSpine = Spine(set + "BackSpine");
  CardFrontSpine = Spine(set + "FrontSpine");
  CardMaskSpine = Spine(set + "MaskSpine");
  RariSpine = Spine(isKakusei ? "GachaRareKakuseiSpine" : "GachaRareSpine");
  NameSpine = CardPlateSpine;
  // Set before any motion starts, since EventRarity reads it to tell which events belong to this
  // card.
  Entry().isKakusei = isKakusei;

  const char* motion = isSSR || isKakusei ? MAIN : START;
  // The back layer differs from the rest in one case: for a layered SSR copy it plays START while
  // the others play MAIN. A new card below SSR plays START on all layers.
  ShowParts::Restart(*CardBackSpine, isKakusei && isSSR && !isOneLayer ? START : motion);
  for (const Figure& layer : {CardFrontSpine, CardMaskSpine}) {
    if (layer) ShowParts::Restart(*layer, motion);
  }
  if (const SkeletonEntryPtr entry = ShowParts::Restart(*CardSpine, motion))
    entry->SetOnEvent([this](SkeletonEntry&, const SkeletonEvent& e) { EventRarity(e); });
  DressCard(card, isKakusei);
  ShowGround();
}

// The card has the design's shape. On any other screen its ground goes on behind it, in the dark.
void GachaEffect::ShowGround() {
  // What the scaled design leaves uncovered. If the design were 1000 by 2000 at scale 1, a screen
  // of 1200 by 2000 would leave 200 by 0, which is wide but not high. Less than one unit of room
  // counts as none.
  const Vec2 room =
      screen::Size() - Vec2(screen::DESIGN_WIDTH, screen::DESIGN_HEIGHT) * screen::DesignScale();
  const bool isWide = room.x >= 1, isHigh = room.y >= 1;
  // Asked for only when there is room to fill, so that no blur is made for nothing. It may be
  // null, and then the ground stays off.
  const PicturePtr ground = isWide || isHigh ? m_Pictures[EffectIndex].SoftGround() : nullptr;
  CardGround->SetPicture(ground);
  CardGround->GetNode()->SetActive(ground != nullptr);
  CardEdges->SetActive(Card()->rarity >= CardRarity::SSR);
  CardEdges->Need("Wide")->SetActive(isWide);
  CardEdges->Need("High")->SetActive(isHigh);
}

// The motion is taken by value so that it lives through the waits; the lambda refers to this copy.
// A null motion counts as ended.
GachaEffect::Played GachaEffect::WaitForCard(SkeletonEntryPtr motion) {
  const auto isMoving = [&motion] { return motion && !motion->HasEnded(); };
  // The tutorial's first card ignores skips and ends only when both its motion and its voice are
  // over.
  if (IsFirstCardOfTutorial()) {
    constexpr int CHANNEL = 0;
    Sound* sound = Sound::Get();
    sound->PlayStoryVoiceChannel(Address::StoryVoice(Tutorial::GACHA_1_CARD_VOICE), CHANNEL,
                                 sound->voiceVolume, false, false);
    while (isMoving() || sound->IsPlayingVoice(CHANNEL)) co_await NextFrame();
    co_return true;
  }
  while (!IsSkipped()) {
    if (!isMoving()) co_return true;
    // The flag stays set, so the jump is made again in each frame until the card's motion has
    // ended.
    if (bButtonClick_forSSR) {
      // The card comes first: its events start the plates.
      for (const Figure& spine : ChosenSpines()) ShowParts::JumpToEnd(*spine);
    }
    co_await NextFrame();
  }
  co_return false;
}

// --- What its motion calls for ---

void GachaEffect::EventRarity(const SkeletonEvent& e) {
  // After a skip in this step no further plate or star may start, even if the motion still sends
  // events. Events without text are passed over.
  if (bSkip || e.text.empty()) return;
  const GachaEffecList& entry = Entry();
  if (e.name == (entry.isKakusei ? COPY_RARITY_EVENT : NEW_RARITY_EVENT) && RariSpine) {
    ShowParts::Restart(*RariSpine, START);
    DressRarityPlate(*Card(), entry.isKakusei);
  } else if (e.name == NAME_EVENT) {
    ShowNamePlate();
  } else if (e.name == STARS_EVENT) {
    setStartInit();
  } else if (e.name == LIGHT_STARS_EVENT && entry.isKakusei) {
    PlaySe(Se::GACHA_RESULT_3);
    kakuseiStarObj->SetActive(true);
    PlayStarBase(LOOP, true);
    // The routine is kept so that SpineActiveFalse can stop it when the next card comes.
    m_Stars = StartRoutine(SetIntervalTime(entry.PreBloomingCnt, entry.AfterBloomingCnt));
  }
}

void GachaEffect::ShowNamePlate() {
  const Row<MCardOne> card = Card();
  if (NameSpine) {
    ShowParts::Restart(*NameSpine, START);
    DressNamePlate(*card);
    CardNameTMP->SetText(card->name);
    // Counted in units of ToUnits, not in bytes: 11 units align to the start, 12 to the end.
    CardNameTMP->SetAlignX(ToUnits(card->name).size() >= LONG_NAME ? Align::END : Align::START);
  }
  GachaSREffect->SetActive(card->rarity == CardRarity::SR);
  GachaSSREffect->SetActive(card->rarity >= CardRarity::SSR);
}

// The label is not part of the skeleton, so its place and alpha are copied from the name slot in
// each frame. With the plate off or the slot clear, the label goes off too.
void GachaEffect::FollowNamePlate() {
  if (!CardNameTMP) return;
  const float alpha =
      CardPlateSpine->IsOn() ? CardPlateSpine->SlotColor(CardPlateSpine->FindSlot(NAME_SLOT)).a : 0;
  CardNameTMP->GetNode()->SetActive(alpha > 0);
  if (alpha <= 0) return;
  CardNameTMP->GetNode()->SetPosition(CardPlate_NameObject->Position());
  CardNameTMP->SetAlpha(alpha);
}

// --- The stars of a copy ---

void GachaEffect::setStartInit() {
  if (Entry().isKakusei) {
    kakuseiStarObj->SetActive(true);
    // Switched off first, because PlayStarBase leaves the base untouched when the count is
    // negative.
    kakuseiStarBase->GetNode()->SetActive(false);
    for (const Figure& star : kakuseiStar) star->GetNode()->SetActive(false);
    PlayStarBase(START, false);
  }
  if (Entry().PreBloomingCnt >= BloomingLimit) ShowItemChange();
}

// The base shows the stars that the card had before.
void GachaEffect::PlayStarBase(const char* motion, bool loops) {
  const bool neverBlooms = HaveCard(Entry().CardId, 0, 1, 0).Legend();
  // The count picks the motion: with START, 3 stars give spi_start3, 9 are cut to 7 and give
  // spi_start7, and 0 gives plain spi_start.
  const int owned = neverBlooms ? 0 : std::min(Entry().PreBloomingCnt, BloomingLimit);
  if (owned >= 0)
    ShowParts::Restart(*kakuseiStarBase, owned > 0 ? Format("{0}{1}", motion, owned) : motion, loops);
}

void GachaEffect::ShowItemChange() {
  const Row<MCardOne> card = Card();
  // Without an item for this card the whole display stays off.
  if (BloomingItemOf(*card) == 0) return;
  const auto rows = MasterData::Get()->mCardBloomingItemList->GetList(card->blooming_get_item_type);
  isGetItemImage->SetActive(true);
  isGetItemImage->Need<Image>("GachaItem/gacha_item_img")->SetPicture(m_Pictures[EffectIndex].itemImg);
  // Only the first row's count is shown. With no rows the text is emptied, so the count of an
  // earlier card cannot remain.
  isGetItemImage->Need<Label>("GachaItem/txt_ItemNum")
      ->SetText(rows.empty() ? "" : Format("×{0}", rows.front()->item_cnt));
}

// Lights only the stars gained. From 2 to 4 it starts indexes 2 and 3, which are star3 and star4,
// 0.2 seconds apart. Both ends are held within 0 and the limit, so a card that had 7 already
// lights none.
Step GachaEffect::SetIntervalTime(int before, int after) {
  for (int index = std::max(before, 0); index < std::min(after, BloomingLimit); ++index) {
    ShowParts::Restart(*kakuseiStar[index], START);
    co_await Seconds(STAR_INTERVAL);
  }
}

// Moves each star from its finished start motion to the loop. Stars not yet lit are off and are
// passed over.
void GachaEffect::LoopLitStars() {
  for (const Figure& star : kakuseiStar) {
    if (star->IsOn() && ShowParts::HasEnded(*star)) star->Set(0, LOOP, true);
  }
}

}  // namespace game
