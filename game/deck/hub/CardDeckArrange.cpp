/*
 * Lets the player rearrange the members who stand in the hub, dress the heroine and choose a
 * poster. ArrangeStep clears the hub away and hands over to SDChangeStep, where buttons only leave
 * a request in sDExec and the loop runs the matching step, one at a time. Changes go straight into
 * the deck held by UserData and are sent to the server once, on the way out. A sub scene that
 * raises m_CommonStatus above zero ends the loops around it.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "game/card/list/CardList.h"
#include "game/character/costume/ChangeCostumeWindow.h"
#include "game/character/costume/ClosetWindow.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/ConstData.h"

namespace game {

namespace {

constexpr char TITLE[] = "角色配置";
// Cards have slots above zero, so both of these can travel in the same int as a chosen slot.
constexpr int LEFT_THE_LIST = -1, REMOVE = 0;  // in place of a card's slot

std::vector<SDDeck::One>& Deck() {
  // The deck is padded with empty entries, so any place below SLOT_MAX can be indexed. The
  // reference leads into UserData: writing through it changes the player's deck at once.
  std::vector<SDDeck::One>& deck = UserData::Get()->m_SDDeck->m_CardSlot;
  while (deck.size() < SDDeck::SLOT_MAX) deck.emplace_back(0, 0, 0);
  return deck;
}

}  // namespace

Step CardDeckMenu::ArrangeStep() {
  CutShowShort();
  PlaySe(Se::CATEGORY_OK);
  m_Balloon->Clear();
  co_await FadeOut();
  co_await Root::Get()->FadeOut();
  SetLeftButtonActive(false);
  // The walkers go only after the fade, so they do not vanish before the player's eyes.
  ReleaseSDChara();
  co_await SDChangeStep();
  // With a positive status the player is leaving the hub too, so its buttons and walkers are not
  // brought back.
  if (m_CommonStatus > 0) co_return;
  SetLeftButtonActive(true);
  co_await ComeBackStep();
}

Step CardDeckMenu::SDChangeStep() {
  topMiniChara->Open();
  topMiniChara->HeroineButton->SetOnClick([this] { sDExec = SDExec::CLOSET; });
  topMiniChara->PosterButton->SetOnClick([this] { sDExec = SDExec::POSTER_LIST; });
  for (int place = 0; place < TopMiniChara::SLOT_MAX; ++place) {
    topMiniChara->MemberButton[place]->SetOnClick([this, place] {
      // ChangeSDDeckStep reads selectCardChange again after its windows have closed, so a tap on
      // another member must not alter it while a request is pending.
      if (sDExec != SDExec::NONE) return;
      selectCardChange = place;
      sDExec = SDExec::CHANGE;
    });
  }
  ShowPosterMarks(true);
  m_Common->SetSceneNameAndAnimIn(TITLE);
  co_await Root::Get()->FadeIn();

  // The reset comes after the fade-in and so drops taps made during it.
  for (sDExec = SDExec::NONE; m_CommonStatus < 1; co_await NextFrame()) {
    TakeCommonRequest(sDExec, SDExec::BACK, SDExec::ADD_DIA, SDExec::HEAL_STAMINA);
    if (sDExec == SDExec::BACK) break;
    co_await ArrangeExecStep();
    sDExec = SDExec::NONE;
  }
  m_Common->HeaderLeftAnimOUT();
  co_await Root::Get()->FadeOut();
  // Both BACK and a positive status come through here, so the changes are saved on either way out.
  co_await SaveDeck();
  ShowPosterMarks(false);
  topMiniChara->Close();
  m_Common->InitPushState();
}

Step CardDeckMenu::ArrangeExecStep() {
  switch (sDExec) {
    case SDExec::ADD_DIA:
      return BuyDialog();
    case SDExec::HEAL_STAMINA:
      return HealStaminaStep();
    case SDExec::CLOSET:
      return ClosetStep();
    case SDExec::CHANGE:
      return ChangeSDDeckStep();
    case SDExec::POSTER_LIST:
      return PosterChoiceStep();
    case SDExec::NONE:
    case SDExec::BACK:
      break;
  }
  // Without a request the loop awaits this empty step and goes on to its next frame.
  return {};
}

Step CardDeckMenu::SaveDeck() {
  const UserData* user = UserData::Get();
  // An unset poster, with an id of zero or less, is sent as -1.
  co_await Checked(
      DBConnect::Get()->UpdateDecksMemberTop(user->m_SDDeck, user->PosterId > 0 ? user->PosterId : -1));
  user->SaveTempAvatarDeckInfo();
  user->SaveAvatarForceCancelFlags();
}

Step CardDeckMenu::ClosetStep() {
  if (Tutorial::IsOlder(ConstData::Version_1_06_20)) {
    co_await SimpleDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CLOSET_SEALED_CONTENT()});
    co_return;
  }
  // Kept to compare with the costume after the closet, so the heroine is built anew only if it
  // changed.
  const int worn = UserData::Get()->m_EquipPlayerAvatar();
  PlaySe(Se::CATEGORY_OK);
  topMiniChara->SetAlpha(0);
  const Ref<ClosetWindow> closet = CreateSubScene<ClosetWindow>();
  co_await closet->Drive();
  // The status is copied before the closet is released.
  m_CommonStatus = closet->m_CommonStatus;
  m_Common->SetSceneNameAndAnimIn(TITLE);
  ReleaseSubScene(closet);
  if (UserData::Get()->m_EquipPlayerAvatar() != worn) topMiniChara->ShowHeroine();
  topMiniChara->SetAlpha(1);
}

// --- Another member ---

// A costume or a card that the player does not confirm leads back to the list.
Step CardDeckMenu::ChangeSDDeckStep() {
  PlaySe(Se::CATEGORY_OK);
  topMiniChara->SetAlpha(0);
  for (bool isSettled = false; !isSettled && m_CommonStatus < 1;) {
    const int slot = co_await CardSelectStep();
    if (slot == REMOVE) Deck()[selectCardChange] = SDDeck::One(0, 0, 0);
    // Removing a card and leaving the list both settle the matter. The short circuit lets only
    // slots above zero reach SelectCostumeStep, which uses the card without a null check.
    isSettled = slot <= REMOVE || co_await SelectCostumeStep(slot);
  }
  topMiniChara->ShowMembers();
  topMiniChara->SetAlpha(1);
}

StepOf<int> CardDeckMenu::CardSelectStep() {
  const SDDeck::One& place = Deck()[selectCardChange];
  // True if another place holds a card that the player owns. Places are told apart by address,
  // because empty ones may have equal contents. Without company the list offers no removal, so the
  // last member cannot be taken out.
  const bool hasCompany = std::ranges::any_of(Deck(), [&](const SDDeck::One& other) {
    return &other != &place && UserData::Get()->GetHave(other.m_SlotID);
  });
  int chosen = LEFT_THE_LIST;
  const Ref<CardList> list = CreateSubScene<CardList>();
  list->m_isBlurActive = true;
  list->callMode = CardList::CallMode::MEMBER_MINICHARA_;
  list->m_isSetRemoveFlag = hasCompany && place.m_SlotID > 0;
  // The lambda refers to a local of this coroutine, which stays alive while the list is driven.
  list->ExchangeSlot(place.m_SlotID).SetSelectFunc([&](int slot) { chosen = slot; });
  co_await list->Drive();
  m_CommonStatus = std::max(list->m_CommonStatus, list->status_val_);
  const bool removes = list->setEmptyFlag;
  ReleaseSubScene(list);
  // Removal outranks a chosen card; a list closed without either gives -1.
  co_return removes ? REMOVE : chosen > 0 ? chosen : LEFT_THE_LIST;
}

StepOf<bool> CardDeckMenu::SelectCostumeStep(int slot) {
  const auto card = UserData::Get()->GetHave(slot);
  const SDDeck::One& place = Deck()[selectCardChange];
  const auto before = UserData::Get()->GetHave(place.m_SlotID);
  // The card ids are compared, not the slots, so a second copy of the same card takes over the
  // costume. Another card starts with costume 0.
  const bool isSameCard = before && before->card_id == card->card_id;
  const int worn = isSameCard ? place.GetAvatarId() : 0,
            serverAvatar = isSameCard ? place.GetServerAvatarID() : 0;
  const bool hasCostumes = !Tutorial::SealNonplayerAvatar();

  int avatar = worn;
  bool isSure = false;
  // If the player declines the last dialog, the costume window opens again with the costume worn
  // before. While costumes are sealed there is no window to return to, so the loop runs once and a
  // refusal gives false, which leads back to the card list.
  do {
    if (hasCostumes) {
      const Ref<ChangeCostumeWindow> window = CreateSubScene<ChangeCostumeWindow>();
      window->SetCardID(card->card_id);
      window->EquipAvatarID = worn;
      co_await window->Drive();
      m_CommonStatus = window->m_CommonStatus;
      avatar = window->SelectAvatarID;
      const bool isChosen = window->Result == ChangeCostumeWindow::ChangeResult::OK;
      ReleaseSubScene(window);
      if (!isChosen) co_return false;
    }
    co_await SimpleCardDialogStep(OwnLoader(), card->card_id, card->imageNo, [&] { isSure = true; });
  } while (hasCostumes && !isSure);
  if (isSure) PutIntoDeck(Deck(), selectCardChange, slot, avatar, serverAvatar);
  co_return isSure;
}

// Keeps each character in the deck at most once by swapping. With A, B, C in the deck, putting
// another card of C into place 0 empties place 2, moves A there and writes the new card to place
// 0.
void CardDeckMenu::PutIntoDeck(std::vector<SDDeck::One>& deck, int place, int slot, int avatar,
                               int serverAvatar) {
  const UserData* user = UserData::Get();
  const int chara = user->GetHave(slot)->chara_id();
  SDDeck::One* former = nullptr;
  for (SDDeck::One& member : deck) {
    const auto card = user->GetHave(member.m_SlotID);
    if (!card || card->chara_id() != chara) continue;
    if (!former) former = &member;
    // The value of the character's former entry replaces the one passed in, so it follows the
    // character to its new place.
    serverAvatar = member.GetServerAvatarID();
    member = SDDeck::One(0, 0, 0);
  }
  // Must come before deck[place] is overwritten. If the character already stood in this very
  // place, the entry is empty by now and is copied onto itself.
  if (former) *former = deck[place];
  deck[place] = SDDeck::One(slot, avatar, serverAvatar);
}

}  // namespace game
