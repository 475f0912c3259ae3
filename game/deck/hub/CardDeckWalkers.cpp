/*
 * Puts the walkers on the hub's floor, updates them each frame and stages the thanks for a gift or
 * a cake. sdCharaList_ holds the walkers by card id, sdEffectChara an extra performer, and m_Show
 * the state of the performance, which each figure is given with its update. PresentStep starts a
 * show; UpdateWalkers reacts to its state after the figures have had their turn. A cake show is
 * cleared away there at its end, a gift show only by GiftEndStep, since a dialog comes first.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "engine/base/Clock.h"
#include "game/card/data/MCard.h"
#include "game/character/CharaGiftDialog.h"
#include "game/deck/hub/HubJumps.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/home/data/MMyPageSDMessage.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"

namespace game {

namespace {

constexpr HubFloor::Tile HEROINES_TILE{2, 2};
constexpr float FIRST_WAIT = 4;         // seconds
constexpr float GIFT_Y = -130;          // of whoever thanks for a gift
constexpr float BEYOND_THE_EDGE = 120;  // where a guest waits
constexpr int PARTY_CLOTHES = 8000;
constexpr int NOTICE_HEIGHT = 300;

// The character's card that comes in those clothes, else the first one; 0 when there is none.
int CardInCostume(int chara_id, int costume) {
  const auto cards = MasterData::Get()->mCard->GetCardIdDictList(chara_id);
  const auto dressed = std::ranges::find(cards, costume, &MCard::One::sd_id);
  if (dressed != cards.end()) return (*dressed)->card_id;
  return cards.empty() ? 0 : cards.front()->card_id;
}

}  // namespace

// --- The walkers ---

void CardDeckMenu::InitSDChara() {
  bHoldCharaAciton = false;
  ReleaseSDChara();
  const UserData* user = UserData::Get();
  const auto add = [this](const Row<MCard::One>& card, int avatar, int index, HubFloor::Tile tile) {
    auto walker =
        std::make_shared<SDChara>(card, SDChara::FigureOf(card, avatar), index, sdParent_, OwnLoader());
    walker->PutOn(tile);
    // The heroines have no card and therefore stand under key 0.
    sdCharaList_.Set(walker->CardID(), walker);
  };
  if (user->config.sddeck_heroine_display) add(nullptr, 0, SDChara::HEROINE, HEROINES_TILE);
  int index = 0;
  for (const SDDeck::One& member : user->m_SDDeck->m_CardSlot) {
    const auto card = user->GetHave(member.m_SlotID);
    // An empty place does not use up an index: with the first and third slots filled, the members
    // get 0 and 1 and start on the tiles for these.
    if (!card) continue;
    add(card->master, member.GetAvatarId(), index, HubFloor::StartTile(index));
    ++index;
  }
}

void CardDeckMenu::SetSDCharaPos() {
  for (const auto& [card, walker] : sdCharaList_) {
    walker->PutOn(HubFloor::StartTile(walker->index));
    // The same wait for all replaces the random one from the constructor.
    walker->SetWait(FIRST_WAIT);
  }
}

// Takes the performer away too but leaves m_Show as it is. Whoever wants the show itself ended
// must call CutShowShort or ReleaseEffectChara.
void CardDeckMenu::ReleaseSDChara() {
  sdCharaList_.Clear();
  sdEffectChara = nullptr;
  m_Balloon->Clear();
}

void CardDeckMenu::UpdateWalkers() {
  const SDChara::Hub hub{sdCharaList_, m_Show, *m_Balloon, mainExec_ == MainExec::CHARA};
  const auto time = static_cast<float>(clock::FrameSeconds());
  for (const auto& [card, walker] : sdCharaList_) walker->Update(time, hub, false);

  // An extra figure is needed for a gift or a guest only; a walker who gives thanks for a cake
  // performs in its own place in the list. A new figure gets its first update in the next frame.
  if (sdEffectChara) {
    sdEffectChara->Update(time, hub, true);
  } else if (m_Show.EffectOnState == HubShow::START && (m_Show.isGiftSet || m_Show.isExistBirthdayExtraMC)) {
    CreateGiftChara();
  }
  // Comes every frame from THANK on; LockForCake ignores the repeats.
  if (m_Show.EffectOnState >= HubShow::THANK) LockForCake(false);
  if (m_Show.EffectOnState != HubShow::END) return;
  // A gift show stays up with DialogFlag set, because GiftEndStep waits for a dialog and this
  // method cannot.
  if (!m_Show.isGiftSet) return ReleaseEffectChara();
  DialogFlag = true;
}

// --- Presents ---

Step CardDeckMenu::PresentStep(bool isCake) {
  Hold(true);
  if (!JumpData::BannerCheck(HubJumps::GIFT)) PlaySe(Se::CATEGORY_OK);
  if (isCake ? IsHaveCake() : IsHaveGift()) {
    const Ref<CharaGiftDialog> dialog = CreateSubScene<CharaGiftDialog>();
    if (isCake) dialog->SetMode(CharaGiftDialog::GiftDialogMode::BIRTHDAY);
    co_await dialog->Drive();
    // A card id marks a gift and a character id a cake; without an item nothing was given and no
    // show starts.
    if (dialog->ItemAddId > 0 && dialog->ItemAddCardId > 0)
      StartGiftShow(dialog->ItemAddCardId, dialog->ItemAddId);
    if (dialog->ItemAddId > 0 && dialog->ItemAddCharaId > 0)
      StartCakeShow(dialog->ItemAddCharaId, dialog->ItemAddId, dialog->GivenCakeNum);
    ReleaseSubScene(dialog);
  } else {
    co_await SimpleDialogStep(STR_TABLE::GIFT_HEADING_ERROR1(), {STR_TABLE::GIFT_CONTENT_ERROR1()},
                              DialogType::NORMAL, NOTICE_HEIGHT);
  }
  Hold(false);
  // Left until the end, since the check for the sound above still needs the jump.
  if (JumpData::BannerCheck(HubJumps::GIFT)) JumpData::bannerParamInit();
}

// Whoever still thanks for the present before gives way.
void CardDeckMenu::StopPerformer() {
  // Zero means that nobody performs. It must not be looked up, for it is also the key of the
  // heroines.
  const auto walker = m_Show.EffectCardId > 0 ? sdCharaList_.Get(m_Show.EffectCardId) : nullptr;
  if (walker) {
    using Actor = StoryMiniChara;
    walker->mc.SetAction(Actor::MOTION_TYPE_DEFAULT_STAND, Actor::MOTION_TYPE_DEFAULT_STAND, true, false, 0);
    walker->mc.SetExpressionFace(Actor::FACE_TYPE_DEFAULT);
    walker->mc.EraseEmocon();
    // The show may have led the figure off its tile, so it walks back there.
    walker->SetNowMovePos();
  }
  ReleaseEffectChara();
}

void CardDeckMenu::StartGiftShow(int card_id, int item_id) {
  // Must come first: it ends in ReleaseEffectChara, which empties m_Show and hides the stage.
  StopPerformer();
  m_Show = {
      .EffectOnState = HubShow::START, .EffectCardId = card_id, .EffectItemId = item_id, .isGiftSet = true};
  m_GiftStage->SetActive(true);
}

void CardDeckMenu::StartCakeShow(int chara_id, int item_id, int givenNum) {
  StopPerformer();
  const auto message = OrEmpty(MasterData::Get()->mMyPageSDMessage).GetBirthdayMessage(chara_id, givenNum);
  const int costume = message && message->avatar_id > 0 ? message->avatar_id : PARTY_CLOTHES;
  int performer = 0;
  // A walker performs only if both character and clothes match; otherwise a guest is brought in
  // under a card found for those clothes.
  for (const auto& [card, walker] : sdCharaList_) {
    if (walker->CharaID() == chara_id && walker->mc.nowCoordID_ == costume) performer = card;
  }
  const bool isGuest = performer == 0;
  if (isGuest) performer = CardInCostume(chara_id, costume);
  // Without a card there is no show, and StopPerformer has already left m_Show empty.
  if (performer == 0) return;

  // Half the canvas in the units of the floor, hence the division by its scale. A canvas of 1280
  // at scale 0.5 gives 1280, and the guest waits at -1280 - 120 = -1400.
  const float edge = Need("SDCanvas")->Width() / 2 / sdParent_->LocalScale().x;
  m_Show = {.EffectOnState = HubShow::START,
            .EffectCardId = performer,
            .EffectItemId = item_id,
            .GivenCakeNum = givenNum,
            .isExistBirthdayExtraMC = isGuest,
            .InitGiftPosX = -edge - BEYOND_THE_EDGE};
  // Nobody is there twice.
  for (const auto& [card, walker] : sdCharaList_)
    walker->MyObj->SetActive(!isGuest || walker->CharaID() != chara_id);
  // Has to follow StopPerformer, which would lift the lock again.
  LockForCake(true);
}

void CardDeckMenu::LockForCake(bool isLocked) {
  // Without a change nothing is touched, so the calls from each frame do not overwrite what others
  // have set for the header and back button.
  if (std::exchange(m_IsLockedForCake, isLocked) == isLocked) return;
  m_Common->SetCommonFilter(isLocked);
  IsEnableBackButton = !isLocked;
}

void CardDeckMenu::CreateGiftChara() {
  const Row<MCard::One> card = MasterData::Get()->mCard->Get(m_Show.EffectCardId);
  const bool isGift = m_Show.isGiftSet;
  // Who thanks for a gift stands on a stage of its own, a guest for a cake on the walkers' floor.
  const Ref<Node> floor = isGift ? m_GiftStage->Need("GiftCharaCanvas/RectMask/Object") : sdParent_;
  sdEffectChara = std::make_unique<SDChara>(card, card->sd_id, SDChara::GUEST, floor, OwnLoader(), isGift);
  sdEffectChara->mc.SetPos(m_Show.InitGiftPosX, isGift ? GIFT_Y : 0);
  // The lower buttons give way to a cake guest and come back in ReleaseEffectChara.
  SetLowerButtonsActive(isGift);
}

void CardDeckMenu::ReleaseEffectChara() {
  sdEffectChara = nullptr;
  // Brings back the walkers whom StartCakeShow hid in favour of a guest.
  for (const auto& [card, walker] : sdCharaList_) walker->MyObj->SetActive(true);
  m_Show = {};
  DialogFlag = false;
  m_GiftStage->SetActive(false);
  LockForCake(false);
  SetLowerButtonsActive(true);
  // The gift mark moves again only if the hub is not being held at this moment.
  SetGiftAnim(!bHoldCharaAciton);
}

void CardDeckMenu::CutShowShort() {
  if (m_Show.IsRunning()) StopPerformer();
}

Step CardDeckMenu::GiftEndStep() {
  co_await StoryUnlockDialog();
  // Also clears DialogFlag, so it has to wait until the dialog is over.
  ReleaseEffectChara();
}

}  // namespace game
