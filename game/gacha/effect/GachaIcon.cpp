/*
 * Finds the parts of one result cell in the constructor and afterwards only switches them and
 * fills them in. A cell is first given its status, stars and counts; then SaveCardInfoFlag notes
 * which marks came out visible, and SetCardInfoFlag hides or shows just those.
 */
#include "game/gacha/effect/GachaIcon.h"

#include "game/card/data/CardRarity.h"

namespace game {

GachaIcon::GachaIcon(Node& cell) : tf(&cell) {
  const Ref<Node> card = cell.Need("Card/icon_002_charathum");
  holdDC = card->Need<UIOCommonButton>("IconButton");
  CardIcon = holdDC->Need<RawImage>("Button/Normal");
  RareFrame = holdDC->Need<ImageControl>("imgctl_006");
  m_AppearEffect = holdDC->Need<ParticleSystem>("ef_gacha_normal/Particle System");
  Glow = holdDC->Need("Glow");
  isNew = card->Need("icon_002_new");
  BloomingStarObj = card->Need("AwakeningStar");
  for (int star = 1; star <= STARS; ++star)
    BloomingStar.push_back(BloomingStarObj->Need<ImageControl>(Format("icon_00{0}_on", star)));
  CardNumObject = card->Need("StarNum");
  BloomingItem = card->Need<RawImage>("icon_004_Blooming");
  ItemNumObject = BloomingItem->Need("ItemNum");
}

void GachaIcon::SetCardStatus(bool isNewCard, int rarity, bool icon) const {
  isNew->SetActive(isNewCard);
  // A negative rarity falls back to the first frame. Items come through here as well, with
  // ITEM_FRAME in place of a rarity.
  RareFrame->Change(std::max(rarity, 0));
  Glow->SetActive(rarity == CardRarity::SSR);
  CardIcon->GetNode()->SetActive(icon);
}

void GachaIcon::SetBlooming(int count) const {
  constexpr int LIT = 0, DARK = 1;
  BloomingStarObj->SetActive(count != 0);
  // With a count of 3 the stars 0 to 2 are lit and 3 to 6 dark. A count above STARS simply lights
  // them all.
  for (int star = 0; star < STARS; ++star) BloomingStar[star]->Change(star < count ? LIT : DARK);
}

void GachaIcon::SetCardNum(int count) const {
  CardNumObject->Need<Label>("txt_ItemNum_5")->SetText(Format("＋{0}", count));
}

void GachaIcon::SetItemNum(int count) const {
  ItemNumObject->Need<Label>("txt_ItemNum_5")->SetText(Format("×{0}", count));
}

void GachaIcon::SetButton(SimpleFunc onTap) const {
  holdDC->SetOnClick(onTap).SetOnHold(onTap).SetDragDistance(true);
}

void GachaIcon::Appear() const {
  SetActive(true);
  holdDC->Get<Animator>()->Play("Appear", 0);
}

// Has to be called while the marks are still as they were set. After they have been hidden it
// would note none, and SetCardInfoFlag could not bring them back.
void GachaIcon::SaveCardInfoFlag() {
  m_ShownMarks = {isNew, BloomingItem->GetNode(), BloomingStarObj, CardNumObject};
  std::erase_if(m_ShownMarks, [](const Ref<Node>& mark) { return !mark->Active(); });
}

void GachaIcon::SetCardInfoFlag(bool isShown) const {
  for (const Ref<Node>& mark : m_ShownMarks) mark->SetActive(isShown);
}

}  // namespace game
