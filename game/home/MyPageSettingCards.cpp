// The cards that take turns on the home screen.
#include "game/card/CardIcon.h"
#include "game/card/FavoriteCardListDialog.h"
#include "game/frame/ScreenParts.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/player/HaveCard.h"
#include "game/player/HomeDecks.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"

namespace game {

MyPageSettingWindow::NodeCard::NodeCard(Node& node)
    : Button(node.Need<UIOCommonButton>("UIOCommonButton")),
      ThumbnailObj(node.Need("card_000_dummy")),
      ThumbnailImg(node.Need<RawImage>("card_000_dummy")),
      ThumbnailFrame(node.Need<ImageControl>("card_000_dummy/imgctl_004")),
      Attribute(node.Need<ImageControl>("card_000_dummy/Attribute")),
      Level(node.Need<Label>("card_000_dummy/Level")),
      ThumbnailChangeObj(node.Need("card_000_dummy/parts_Change")),
      NoneObj(node.Need("card_none")) {
  // Hidden until ShowCard finds a card whose picture can be changed.
  ThumbnailChangeObj->SetActive(false);
}

void MyPageSettingWindow::InitCard(Node& window) {
  CardWin.WindowObj = window.Need("mypage_card");
  for (int place = 0; place < CardWindow::CARD_NUM; ++place) {
    NodeCard& node = CardWin.Nodes[static_cast<std::size_t>(place)];
    node =
        NodeCard(*CardWin.WindowObj->Need(Format("Node_card_mypage_List/Node_card_mypage_{0}", place + 1)));
    // The handler just notes the place and asks for the command; StepSelectCard reads
    // SelectCardIndex afterwards.
    node.Button->SetOnClick([this, place] {
      if (!IsWaiting()) return;
      SelectCardIndex = place;
      Request(MainExec::SELECT_CARD);
    });
  }
  SelectCardIndex = 0;
  // A copy, so the changes made by CardSelect leave the deck itself alone.
  CardWin.Items = UserData::Get()->m_HomeDeck->GetCardSlot();
  // A longer deck keeps what lies beyond the places.
  if (CardWin.Items.size() < CardWindow::CARD_NUM) CardWin.Items.resize(CardWindow::CARD_NUM, INVALID_SLOT);
}

void MyPageSettingWindow::UpdateCard() {
  for (int place = 0; place < CardWindow::CARD_NUM; ++place) ShowCard(place);
}

void MyPageSettingWindow::ShowCard(int place) {
  const NodeCard& node = CardWin.Nodes[static_cast<std::size_t>(place)];
  const int slot = CardWin.Items[static_cast<std::size_t>(place)];
  node.ThumbnailObj->SetActive(slot != INVALID_SLOT);
  node.NoneObj->SetActive(slot == INVALID_SLOT);
  const std::shared_ptr<HaveCard> card = slot == INVALID_SLOT ? nullptr : UserData::Get()->GetHave(slot);
  // An empty place ends here, as the two switches above are all it needs.
  if (!card || !card->master) return;
  // Rarity and attribute count from 1, the pictures of the controls from 0: rarity 4 takes picture
  // 3.
  node.ThumbnailFrame->Change(card->master->rarity - 1);
  node.Attribute->Change(card->master->attr - 1);
  node.Level->SetText(Format("Lv.{0}", card->Level));
  ShowCardStars(*node.ThumbnailObj->Need("Stars"), card->limitOver);
  LoadAddressableCard(SvrAssetMgr, node.ThumbnailImg, card->card_id, card->imageNo, place + 1);
  node.ThumbnailChangeObj->SetActive(card->enableImageChange());
}

// The picker is open between the two fades, and CardSelect has redrawn the places before the
// window fades back in.
Step MyPageSettingWindow::StepSelectCard() {
  PlaySe(Se::START);
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
  co_await CardSelect(SelectCardIndex);
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
}

Step MyPageSettingWindow::CardSelect(int place) {
  std::vector<int>& places = CardWin.Items;
  // Refers into CardWin.Items across the wait below, so nothing may resize that list while the
  // picker is open.
  int& chosen = places[static_cast<std::size_t>(place)];
  // Counts the whole deck, including entries beyond the places on show.
  const auto filled = places.size() - static_cast<std::size_t>(std::ranges::count(places, INVALID_SLOT));
  Ref<FavoriteCardListDialog> picker = CreateSubScene<FavoriteCardListDialog>();
  picker->SettingCardSlot = chosen;
  picker->DeckCardSlots = places;
  // With card slot 12 in one place and INVALID_SLOT in the others, filled is 1 and removal is not
  // offered.
  picker->isSetRemoveFlag = filled > 1 && chosen != INVALID_SLOT;  // somebody has to stay
  co_await picker->Drive();
  if (picker->OutputCardSlot != INVALID_SLOT) {
    // One who stands there already changes places with the card that is replaced.
    const auto other = std::ranges::find(places, picker->OutputCardSlot);
    // Has to come before chosen is overwritten. Picking 8 for place 0 turns 5, 8, 2 into 8, 5, 2.
    // If place 0 was empty, the old place of 8 becomes empty, so the card does not stand there
    // twice.
    if (other != places.end()) *other = chosen;
    chosen = picker->OutputCardSlot;
  }
  // Comes after the exchange, so a request to empty the place has the last word.
  if (picker->setEmptyFlag) chosen = INVALID_SLOT;
  ReleaseSubScene(picker);
  // An exchange changes two places, so the whole row is drawn again.
  UpdateCard();
}

}  // namespace game
