/*
 * Writes the trained card's level, experience and three values into the thumbnail. Each public
 * step looks the card up again through Pupil, so it follows a change of slot. setStatus shows the
 * card as it is and sets the "after" fields to the same values; the preview methods then overwrite
 * those fields, while SetDummyStatus changes the present ones. Calling setStatus without bTexture
 * brings everything back to the real card.
 */
#include "game/card/growth/LeftUi.h"

#include "game/ui/ImageControl.h"
#include "game/ui/TextExtensions.h"

namespace game::growth {

CardLeft::CardLeft(Node& node, const Node& status) : NodeCardOne(node, NodeType::_3_6) {
  Status = status.Need("status");
  AttributeIcon = status.Need<ImageControl>("imgctl_002");
  LimitObject = status.Need("AwakeningStar");
  Name = status.Need<Label>("txt_cardName");
  Change = status.Need("parts_Change");
  // The label for the value after is looked up below the arrow of its row, not beside it, so the
  // prefab must keep that nesting.
  const auto bind = [&](const char* row, Ref<Label>& now, Ref<Node>& arrow, Ref<Label>& after) {
    now = Status->Need<Label>(Format("{0}/txt_Num", row));
    arrow = Status->Need(Format("{0}/icon_000_parts_triangular", row));
    after = arrow->Need<Label>("txt_AfterNum");
  };
  bind("Melody", Melody, AfterMelodyObj, AfterMelody);
  bind("Rhythm", Rhythm, AfterRhythmObj, AfterRhythm);
  bind("Harmony", Harmony, AfterHarmonyObj, AfterHarmony);

  CampaignAnim = status.Need<Animator>("parts_marker");
  CampaignUp = status.Need("parts_marker/parts_marker_great");
  CPTarget = status.Need("parts_marker/parts_marker_cptaishou");
  LvObject = Lv_gauge = status.Need("Lv");
  Lv_Gauge = status.Need<Image>("Lv/gauge_007_bar_01");
  CardSceneLv = status.Need<Label>("Lv/txt_Lv");
  CardSceneAfterLv = status.Need<Label>("Lv/txt_AfterLv");
  CardAfterLvtextObj = status.Need("Lv/txt_AfterLv");
  CardAfterLvIconObj = status.Need("Lv/icon_000_parts_triangular");
  Btn_Info = status.Need<UIOCommonButton>("Btn_Info/button_058_normal");
}

LeftUi::LeftUi(Node& tf_, const Node& safe_tf_)
    : ObjBase(tf_),
      CardThumbnail(*tf_.Need("CardDetail/window_009/Node_card3_6"), *safe_tf_.Need("Status")) {}

void LeftUi::SetCard(const HaveCard& card) {
  CardThumbnail.SetCPTargetActive(Pupil::bCoinDownCampaign);
  const std::pair picture(card.card_id, card.imageNo);
  // The pair is stored before it is compared, so refreshing the same card with the same picture
  // does not load again. A new imageNo alone is enough to load.
  if (std::exchange(m_Picture, picture) != picture) loadPictures(card);
}

void LeftUi::setStatus(CardMode cardMode_, bool bTexture) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  SetCard(*card);
  SetStatus(card->Melody(), card->Rhythm(), card->Harmony());
  if (bTexture) return;

  CardLeft& thumbnail = CardThumbnail;
  thumbnail.SetCampaign(cardMode_, *card);
  // Present values are passed as the later ones, which wipes a preview left from an earlier
  // choice.
  thumbnail.SetAfterStatus(card->Melody(), card->Rhythm(), card->Harmony(), card->Level);
  thumbnail.SetLimit(*card);
  thumbnail.SetRarity(card->master->rarity - 1);
  thumbnail.SetAttributeIcon(card->master->attr - 1);
  thumbnail.SetChange(card->enableImageChange());
  TextExtensions::SetScaledText(*thumbnail.Name, card->master->Name());
  thumbnail.SetAfterLvNum(card->Level, card->MaxLevel());
  thumbnail.NextLvDraw(false);
  ShowLevel(*card);
}

void LeftUi::SetStatus(int melody, int rhythm, int harmony) {
  CardThumbnail.SetStatusMelody(melody);
  CardThumbnail.SetStatusRhythm(rhythm);
  CardThumbnail.SetStatusHarmony(harmony);
}

void LeftUi::ShowLevel(const HaveCard& card) {
  CardThumbnail.SetLvNum(card.Level, card.MaxLevel());
  FillGauge(card, card.Level, card.Exp);
}

void LeftUi::FillGauge(const HaveCard& card, int level, int exp) {
  // With 30 of 120 points the bar is 0.25 full. The lower bound of 1 prevents a division by zero,
  // and at the top level the bar is full whatever the experience is.
  const float share = static_cast<float>(exp) / static_cast<float>(std::max(1, card.GetNextExp(level)));
  CardThumbnail.SetFillLvGauge(level == card.MaxLevel() ? 1 : share);
}

int LeftUi::SetDummyStatus(int beforeLv, int afterLv, int addExp) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return 0;
  if (addExp >= 0) {
    int from = 0;
    // Counting starts from beforeLv with the card's own Exp. afterLv is overwritten with the level
    // reached, and the rest is what fills the bar at that level; from is not used further.
    const int rest = card->ResultAddCardExp(addExp, from, afterLv, beforeLv, card->Exp);
    FillGauge(*card, afterLv, rest);
  }
  SetStatus(card->GetMelody(afterLv, 0), card->GetRhythm(afterLv, 0), card->GetHarmony(afterLv, 0));
  CardThumbnail.SetAftarStatusActive(false);
  CardThumbnail.SetLvNum(afterLv, card->MaxLevel());
  return afterLv;
}

void LeftUi::PreviewLesson(int exp) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  int before = 0, after = 0;
  const int rest = card->ResultAddCardExp(exp, before, after, -1, -1);
  // The bar is shared with the present level, so it already shows the state after the lesson while
  // the level number beside it stays. ShowLevel puts the bar back.
  FillGauge(*card, after, rest);
  CardThumbnail.SetAfterLvNum(after, card->MaxLevel());
  CardThumbnail.SetAfterStatus(card->GetMelody(after, 0), card->GetRhythm(after, 0),
                               card->GetHarmony(after, 0), after);
}

void LeftUi::SetAfterStatus(int Limit, int Lv) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  int melody = 0, rhythm = 0, harmony = 0;
  // Lv counts only for the three values; the level shown is still the card's own, and Limit gives
  // the new top level.
  card->GetLimitoverParam(Limit, melody, rhythm, harmony, Lv);
  CardThumbnail.SetAfterStatus(melody, rhythm, harmony, card->Level);
  CardThumbnail.SetAfterLvNum(card->Level, card->MaxLevel(Limit));
}

void LeftUi::SumAfterStatus(int melody, int rhythm, int harmony) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  const int level = card->Level;
  // The arguments are extras handed over with the present level, where the other previews pass 0.
  CardThumbnail.SetAfterStatus(card->GetMelody(level, melody), card->GetRhythm(level, rhythm),
                               card->GetHarmony(level, harmony), level);
}

void LeftUi::SetAfterLimitOverStatus(int more) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  if (!card) return;
  // Here the count is added to the bloomings already done: a card at 2 with more = 1 is previewed
  // at 3. SetAfterStatus takes the total instead.
  const int level = card->Level, over = card->limitOver + more;
  CardThumbnail.SetAfterStatus(card->GetMelodyCalc(level, over), card->GetRhythmCalc(level, over),
                               card->GetHarmonyClac(level, over), level);
  CardThumbnail.SetAfterLvNum(level, card->MaxLevel(over));
}

}  // namespace game::growth
