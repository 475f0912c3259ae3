/*
 * Turns the values handed over by the editor into what a single place shows: a live seat, a
 * concert stand, or the row of figures in their costumes. The classes look up named nodes below
 * their root and set pictures, texts and visibility; they do not change the decks. Places are
 * reused for one card after another, so the setters overwrite or blank earlier contents instead of
 * counting on a fresh state. The costume panel also remembers what each figure wears and builds a
 * new one when that changes.
 */
#include "game/deck/FormationSlots.h"

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/card/CardIcon.h"
#include "game/figure/SpineControl.h"
#include "game/master/StrTable.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/BattleDeck.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/HaveCard.h"
#include "game/player/SupportUser.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/IconBonusValue.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Maths.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// Gives the button the slide trigger as its parent, so that a drag beginning on a place can serve
// the slide as well as the button. Without a trigger the button stays as it is.
Ref<UIOCommonButton> SwipeButton(const Node& node, EventTrigger* slide) {
  const Ref<UIOCommonButton> button = node.Get<UIOCommonButton>();
  if (slide) button->SetParentEventTrigger(slide).SetDragDistance(true);
  return button;
}

}  // namespace

// --- A seat ---

LiveDeckSlot::AssistCard::AssistCard(Node& root)
    : m_Obj(&root), m_Button(root.Get<UIOCommonButton>()), m_Image(root.Need<RawImage>("icon_card")) {}

void LiveDeckSlot::AssistCard::SetBlank() {
  m_Obj->Need<ImageControl>("icon_waku")->Change(BLANK);
  m_Obj->Need("SingleStar")->SetActive(false);
  m_Obj->Need("MultiStars")->SetActive(false);
}

void LiveDeckSlot::AssistCard::SetRarity(int rarity) {
  // Rarities start at 1 and the frames at 0: rarity 1 takes frame 0.
  m_Obj->Need<ImageControl>("icon_waku")->Change(rarity - 1);
}

void LiveDeckSlot::AssistCard::SetLimitOver(int count) {
  // A count of 0 or 1 uses the single star, with picture 1 for 0 and picture 0 for 1. From 2 on
  // the single star gives way to the group with its number: a count of 3 shows the group and a 3.
  m_Obj->Need("SingleStar")->SetActive(count < 2);
  m_Obj->Need<ImageControl>("SingleStar")->Change(count == 1 ? 0 : 1);
  m_Obj->Need("MultiStars")->SetActive(count >= 2);
  m_Obj->Need<Label>("MultiStars/Num")->SetText(Format("{0}", count));
}

LiveDeckSlot::LiveDeckSlot(Node& root, EventTrigger* slide)
    : m_BaseObj(&root),
      m_AttrObj(root.Need("Face/Attr")),
      m_LeaderObj(root.Need("Leader")),
      m_GuestObj(root.Need("Guest")),
      m_Image(root.Need<RawImage>("Face/Window/Picture")),
      m_Assist(*root.Need("Face/Assist")),
      m_Button(SwipeButton(root, slide)),
      m_Face(root.Need("Face")),
      m_Bonus(root.Need<IconBonusValue>("Face/Bonus")) {
  SwipeButton(*m_Assist.m_Obj, slide);
}

void LiveDeckSlot::SetButton(SimpleFunc tap, SimpleFunc hold) {
  m_Button->SetOnClick(std::move(tap)).SetOnHold(std::move(hold));
}

void LiveDeckSlot::SetAssistButton(SimpleFunc tap, SimpleFunc hold) {
  m_Assist.m_Button->SetOnClick(std::move(tap)).SetOnHold(std::move(hold));
}

// Shared by the player's cards and the guest's, which hold the same facts under different names.
// It leaves the assist card blank, so the Param functions fill that in afterwards.
void LiveDeckSlot::ShowCard(const MCardOne& card, bool canChange, int limitOver, int level, int maxLevel,
                            bool showsAssist) {
  // Rarity and attribute both count from 1 while the pictures count from 0: attribute 3 takes
  // picture 2.
  m_Face->Need<ImageControl>("Rarity")->Change(card.rarity - 1);
  m_AttrObj->Get<ImageControl>()->Change(card.attr - 1);
  m_Face->Need("Change")->SetActive(canChange);
  ShowCardStars(*m_Face->Need("Stars"), limitOver);
  m_Face->Need<Label>("Level")->SetText(Format("Lv {0}/{1}", level, maxLevel));
  // The values and the assist card exclude each other: one is hidden whenever the other is shown.
  m_Face->Need("Status")->SetActive(!showsAssist);
  m_Assist.SetActive(showsAssist);
  m_Assist.SetBlank();
}

LiveDeckSlot& LiveDeckSlot::Param(const HaveCard& card, const HaveAssistCard* assist, bool showsAssist) {
  // m_CardSlot tells what sits here: the card's slot for a member, -1 for a guest and 0 for an
  // empty place.
  m_CardSlot = card.slot_;
  ShowCard(*card.master, card.enableImageChange(), card.limitOver, card.Level, card.MaxLevel(), showsAssist);
  // Returning here is what leaves the blank frame for a member without an assist card.
  if (!assist) return *this;
  m_Assist.SetRarity(assist->master->rarity);
  m_Assist.SetLimitOver(assist->limitOver);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::Param(const SupportUser& guest, bool showsAssist) {
  m_CardSlot = -1;
  ShowCard(*guest.m_CardOne, guest.m_EnableImageChange, guest.m_LimitOver, guest.m_CardLv, guest.m_CardLvMax,
           showsAssist);
  if (!guest.m_AssistCardOne) return *this;
  m_Assist.SetRarity(guest.m_AssistCardOne->rarity);
  m_Assist.SetLimitOver(guest.m_AssistCardLimitOver);
  return *this;
}

void LiveDeckSlot::ShowValue(const char* name, int base, int plus) {
  const Ref<Node> line = m_Face->Need("Status")->Need(name);
  // Value shows the sum and Plus the gain within it: a base of 700 and a plus of 200 read 900 and
  // +200.
  line->Need<Label>("Value")->SetText(Util::CommaString(base + plus));
  line->Need<Label>("Plus")->SetText("+" + Util::CommaString(plus));
  // The animation runs for a real gain. Going back to Default matters as well, because the line
  // may still be playing for the former card.
  line->Get<Animator>()->Play(plus > 0 ? "Play" : "Default", 0);
}

LiveDeckSlot& LiveDeckSlot::Status(const SlotValues& values) {
  ShowValue("Melody", values.base.melody, values.plus.melody);
  ShowValue("Rhythm", values.base.rhythm, values.plus.rhythm);
  ShowValue("Harmony", values.base.harmony, values.plus.harmony);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::Bonus(int specialAttack, int dropPlus, int coinUp) {
  // All three are written together, so Bonus(0, 0, 0) replaces whatever the former card had.
  m_Bonus->SetValue(IconBonusValue::BonusType::SpecialAttack, specialAttack);
  m_Bonus->SetValue(IconBonusValue::BonusType::DropPlus, dropPlus);
  m_Bonus->SetValue(IconBonusValue::BonusType::CoinUp, coinUp);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::IsEmpty(bool isEmpty) {
  // When the place is filled, the number is left for Param to set; this function clears it but
  // does not supply one.
  if (isEmpty) m_CardSlot = 0;
  // The face is made transparent rather than switched off, so its parts keep their state and need
  // not be reset while the place is empty.
  m_Face->Get<CanvasGroup>()->SetAlpha(isEmpty ? 0 : 1);
  m_BaseObj->Need("Empty")->SetActive(isEmpty);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::Leader(bool isShown) {
  m_LeaderObj->SetActive(isShown);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::Guest(bool isShown) {
  m_GuestObj->SetActive(isShown);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::AttrOrder(bool isShown) {
  m_Face->Need("AttrParticle")->SetActive(isShown);
  return *this;
}

// Without the gauge the level takes its line.
LiveDeckSlot& LiveDeckSlot::SetTrustGaugeDraw(bool isShown) {
  // Heights for the level line: -12 with the gauge shown and -76 without it.
  constexpr float ON_THE_SEAT = -12, ON_THE_PLATE = -76;
  const Ref<Node> gauge = m_Face->Find("Trust");
  // A place may lack a gauge altogether. The level then stays where it is, and SetTrustGauge
  // returns early in the same way.
  if (!gauge) return *this;
  gauge->SetActive(isShown);
  m_Face->Need("Level")->SetAnchoredY(isShown ? ON_THE_SEAT : ON_THE_PLATE);
  return *this;
}

LiveDeckSlot& LiveDeckSlot::SetTrustGauge(int now, int max, int card_id) {
  const Ref<Node> gauge = m_Face->Find("Trust");
  if (!gauge) return *this;
  const UserData& user = *UserData::Get();
  const float towardsNext =
      Util::NormalizeValue(static_cast<float>(user.GetCardStatusTrust(card_id)),
                           static_cast<float>(user.GetCardStatusNextTrust(card_id, -1)));
  // Below the highest level the bar shows the trust gathered towards the next one; at the highest
  // it is full, whatever that share would be.
  gauge->Need<Image>("Bar")->SetFillAmount(now < max ? towardsNext : now == max ? 1 : 0);
  gauge->Need<Label>("Level")->SetText(Format("{0}/{1}", now, max));
  // Ends by showing the gauge, so a place that hid it for its former card gets it back along with
  // the level's position.
  return SetTrustGaugeDraw(true);
}

// --- A music stand ---

ConcertDeckSlot::ConcertDeckSlot(Node& root, EventTrigger* slide, bool isMain)
    : m_Obj(&root), m_AttrObj(root.Need("Card/Face/Attribute")) {
  SwipeButton(root, slide);
  // Places outside the main view get no assist parts, and both members stay null. SetAssistActive
  // allows for that; SetAssistFrame does not, and its caller checks m_AssistImage first.
  if (!isMain) return;
  m_AssistObj = root.Need("Assist");
  m_AssistImage = m_AssistObj->Need<RawImage>("icon_card");
}

void ConcertDeckSlot::SetButton(SimpleFunc tap, SimpleFunc hold) {
  m_Obj->Get<UIOCommonButton>()->SetOnClick(std::move(tap)).SetOnHold(std::move(hold));
}

void ConcertDeckSlot::SetEmptyCard() {
  // Resets the light, the event mark and the assist card along with the card, so that nothing of
  // the former member shows on the empty stand.
  m_Obj->Need<CardIcon>("Card")->Clear();
  m_Obj->Need("Empty")->SetActive(true);
  m_Obj->Need("Level")->SetActive(false);
  AttrOrder(false);
  SetEventBonus(false, 0);
  SetAssistActive(false);
}

void ConcertDeckSlot::SetActiveCard(const std::shared_ptr<SvrAssetManager>& loader, const HaveCard& card) {
  m_Obj->Need<CardIcon>("Card")->Show(loader, card.card_id, card.imageNo);
  m_Obj->Need("Empty")->SetActive(false);
  m_Obj->Need("Level")->SetActive(true);
  // SetEmptyCard hides the level, so filling the stand has to switch it on again as well as write
  // it.
  m_Obj->Need<Label>("Level")->SetText(Format(STR_TABLE::SYS_FMT_LEVEL(), card.Level));
}

void ConcertDeckSlot::SetEventBonus(bool isShown, int perCent) {
  m_Obj->Need("Special")->SetActive(isShown);
  // The text is written even when the mark is hidden, so it is current whenever the mark is shown.
  m_Obj->Need<Label>("Special/Text")->SetText(Format("{0}%", perCent));
}

void ConcertDeckSlot::AttrOrder(bool isShown) {
  m_Obj->Need("AttrParticle")->SetActive(isShown);
}

void ConcertDeckSlot::SetAssistActive(bool isActive) {
  // While the tutorial still seals assist cards, a request to show one is turned into hiding it.
  if (m_AssistObj) m_AssistObj->SetActive(isActive && !Tutorial::SealAssistCard());
}

void ConcertDeckSlot::SetAssistFrame(int index) {
  m_AssistObj->Need<ImageControl>("icon_waku")->Change(index);
}

// --- The costumes ---

LiveDeckCostumeChangePanel::LiveDeckCostumeChangePanel(Node& root, EventTrigger* slide)
    : m_Transform(&root), m_ClippingLimit(CLIPPING_LIMIT) {
  const Vec2 scale = Util::ScreenScale();
  // On a screen whose scale is smaller across than down, the limit shrinks by the same ratio: 0.8
  // across and 1.0 down leave 80% of it. In the other case it stays whole.
  if (scale.x < scale.y) m_ClippingLimit *= scale.x / scale.y;
  const auto bind = [&](Place& place, const std::string& name) {
    place.button = SwipeButton(*root.Need(name + "/Change"), slide);
    place.position = root.Need(name + "/Pos");
  };
  bind(m_Heroine, "Heroine");
  // The nodes are numbered from 1 and the places from 0, so place 0 belongs to Member1.
  for (int i = 0; i < SLOT_MAX; ++i) bind(m_Members[i], Format("Member{0}", i + 1));
}

void LiveDeckCostumeChangePanel::Dress(Place& place, int chara_id, int costume) const {
  // Figures are costly to build, so one that already wears this costume is kept. The test for the
  // figure itself is needed because ReleaseSpine drops figures without clearing what they wore.
  if (place.figure && place.wears == std::pair(chara_id, costume)) return;
  place.wears = {chara_id, costume};
  place.figure =
      SpineControl::CreateCostume(place.position, chara_id, costume, m_ClippingLimit, m_ClippingLimit);
  // The new figure is moved to the layer of its place, since it was created separately from the
  // nodes around it.
  Util::SetLayer(*place.figure->m_Transform, place.position->Layer());
  place.figure->m_Spine->Play(SpineMotion::Body::idle, true, 0)
      .SetFace(SpineMotion::Face::f_default)
      .SetMouthAnim(false)
      .SetEyeAnim(true, false);
}

void LiveDeckCostumeChangePanel::SetHeroineSpine(int avatar_id) {
  if (const auto avatar = MasterData::Find(&MasterData::mPlayerAvatar, avatar_id))
    return Dress(m_Heroine, 0, avatar->sd_id);
  m_Heroine.figure = nullptr;
}

void LiveDeckCostumeChangePanel::SetMemberSpine(const BattleDeck& deck) {
  // Goes by the card and not by the costume: a place whose slot is not one of the player's cards,
  // such as an empty one, loses its figure.
  for (int i = 0; i < SLOT_MAX; ++i) {
    if (UserData::Get()->GetHaveCard_Slot(deck.m_CardSlot[i].m_SlotID)) {
      SetMemberSpine(deck.m_CardSlot[i].GetAvatarId(), i);
    } else {
      m_Members[i].figure = nullptr;
    }
  }
}

void LiveDeckCostumeChangePanel::SetMemberSpine(int avatar_id, int index) {
  // The costume's own record names the character, so the figure follows the avatar and not the
  // card. An avatar that is not found leaves the place unchanged.
  if (const auto avatar = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id))
    Dress(m_Members[index], avatar->chara_id, avatar->sd_id);
}

void LiveDeckCostumeChangePanel::SetSpineAlpha(float alpha) {
  // Places without a figure are passed over; a figure built later does not take on this alpha from
  // here.
  if (m_Heroine.figure) m_Heroine.figure->m_Spine->SetAlpha(alpha);
  for (const Place& place : m_Members) {
    if (place.figure) place.figure->m_Spine->SetAlpha(alpha);
  }
}

void LiveDeckCostumeChangePanel::ReleaseSpine() {
  // Frees the figures but not the places, which the next Set call can fill again.
  m_Heroine.figure = nullptr;
  for (Place& place : m_Members) place.figure = nullptr;
}

}  // namespace game
