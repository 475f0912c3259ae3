/*
 * Carries a request for presents from the button press to the rebuilt list. ReceiveStep sends the
 * slots, lets ReceiveGift apply the reply and play its effects, shows a result window and then
 * removes the presents. The steps share receivedIds_ and bloomingIds_: ReceiveGift fills them,
 * ResultStep compares them with the number requested, and RemoveReceivedStep empties them. The
 * result windows read the presents from the player's data, so removal has to come last.
 */
#include "engine/base/Text.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/effect/BloomingDialog.h"
#include "game/gacha/effect/GachaEffect.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/GiftItem.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/present/Gift.h"
#include "game/ui/UIHelper.h"
#include "game/ui/WaitForOk.h"
#include "game/util/Texts.h"

namespace game {

namespace {

// Waited out when the number of presents has really gone down.
constexpr float REMOVE_SECONDS = 0.5f;
constexpr Vec2 OK_POINTER{-156, -162};
constexpr char OK_BUTTON[] = "Btn_OK/button_036_normal";

}  // namespace

// receiveGiftIndex_ is a position in the shown list, while the server is asked by id. With ids 12,
// 15 and 18, index 1 gives {15} and ALL_GIFTS gives all three.
std::vector<int> Gift::RequestedSlots() const {
  std::vector<int> slots;
  for (int index = 0; index < std::ssize(giftBoxListInfos_); ++index) {
    if (receiveGiftIndex_ == ALL_GIFTS || receiveGiftIndex_ == index)
      slots.push_back(giftBoxListInfos_[index].id);
  }
  return slots;
}

Step Gift::ReceiveStep() {
  PlaySe(Se::CHOICE);
  const std::vector<int> slots = RequestedSlots();
  DBConnect* connect = DBConnect::Get();
  // In this tutorial step the request also carries the channel and the next step, so receipt and
  // progress go out in one call.
  if (UserData::Get()->m_TutorialStep == Tutorial::Step::GET_GIFT_DIALOG) {
    TakeGuidesRowBack();
    co_await connect->TutorialReceiveGifts(slots, Tutorial::CHANNEL_MAIN, Tutorial::Step::MAP_11_TOP);
  } else {
    co_await connect->ReceiveGifts(slots);
  }

  if (connect->IsCompleted()) {
    SendAchievement(connect->m_ResponseJson, false);
    // Keep this order: the first step sets the id lists, the second looks up the presents by those
    // ids, and the third takes them out of the player's data.
    co_await ReceiveGift(ReceiveGiftsList(connect->m_ResponseJson), slots);
    co_await ResultStep(slots.size());
    co_await RemoveReceivedStep();
  } else if (connect->m_ResultCode == DBConnect::ResultCode::NotFoundGift) {
    co_await NoGetStep();
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
  if (m_CommonStatus < 1) EndGuide();
}

// --- What the presents do ---

Step Gift::ReceiveGift(ReceiveGiftsList reply, std::vector<int> slots) {
  ReceivedGifts gifts;
  co_await gifts.Apply(std::move(reply), std::move(slots));
  // Kept as members because the result and the removal need them after gifts has gone.
  receivedIds_ = gifts.received;
  bloomingIds_ = gifts.blooming;
  // Each effect is awaited before the next starts: card reveals, then bloomings, then one dialog
  // for each link skill. Empty lists are passed over.
  if (!gifts.reveals.empty()) co_await PlayCardGetEffect(gifts.reveals);
  if (!gifts.dialogDrawList.drawOnes.IsEmpty()) co_await BloomingResultDialogStep(gifts.dialogDrawList);
  for (const auto& [skill, levels] : gifts.linkSkillLevels) co_await LinkSkillLvupDialog(skill, levels);
}

// The list is taken by value so that it lives in the coroutine while the effect plays.
Step Gift::PlayCardGetEffect(std::vector<ReceivedGifts::Reveal> reveals) {
  const Ref<GachaEffect> effect = CreateSubScene<GachaEffect>();
  effect->InitList();
  effect->SetSelfWipeSpine();
  for (const ReceivedGifts::Reveal& reveal : reveals) {
    const auto card = MasterData::Find(&MasterData::mCard, reveal.card_id);
    // The film is for a new card of rarity SSR. A card missing from the master data is still
    // revealed, but without it.
    const bool hasFilm = reveal.is_new && card && card->rarity == CardRarity::SSR;
    effect->gachaEffecLists.emplace_back(reveal.card_id, hasFilm, reveal.is_new, reveal.before, reveal.after);
  }
  co_await DriveSubScene(effect);
}

Step Gift::BloomingResultDialogStep(DialogDrawList cards) {
  const Ref<BloomingDialog> dialog = CreateSubScene<BloomingDialog>();
  dialog->SetBloomingList(cards);
  co_await FollowSubScene(dialog);
}

// Cards that have only bloomed have been shown already.
Step Gift::ResultStep(std::size_t requested) {
  // Bloomed cards count as received here. Of 5 requested, 3 received and 2 bloomed make 5, so all
  // were taken; 3 and 1 make 4, so something was left.
  const bool isAllGet = receivedIds_.size() + bloomingIds_.size() == requested;
  if (!receivedIds_.empty()) return ConfirmRecieveGiftStep(isAllGet);
  // Reached when nothing but bloomings came of the request, and all of it succeeded: no further
  // window is needed.
  if (isAllGet) return {};
  const MUtility& texts = MasterData::Texts();
  // Nothing was received and at least one present was left behind. The "|" in the master text
  // stands for a line break.
  return NormalDialogStep(texts.common_confirmation(), ReplaceAll(texts.impossible_get_item(), "|", "\n"));
}

// Takes the finished presents out of the player's data and rebuilds the list from what remains,
// with the connecting effect on throughout.
Step Gift::RemoveReceivedStep() {
  UserData& user = *UserData::Get();
  Root::Get()->SetConnectingEffect(true);
  const auto before = user.giftItem.Count();
  // The exchange empties the member as the loop starts, so the ids are used up once.
  for (const int slot : std::exchange(receivedIds_, {})) user.RemoveGift(slot);
  for (const int slot : std::exchange(bloomingIds_, {})) user.RemoveGift(slot);
  if (user.giftItem.Count() < before) co_await Seconds(REMOVE_SECONDS);
  // When none are left locally, the presents are picked again before the list is rebuilt.
  if (user.giftItem.IsEmpty()) co_await PickGift();
  // Read before the rebuild and put back after it, so the list stays where the player had
  // scrolled.
  const float place = giftNode->ScrollV.Place();
  RebuildGiftList();
  giftNode->ScrollV.GoOnAt(place);
  Root::Get()->SetConnectingEffect(false);
  co_await NextFrame();
}

// --- The windows ---

Step Gift::NoGetStep() {
  // The server did not find the present, so the list on screen is out of date; after the notice it
  // is fetched again and rebuilt.
  OpenWindow(*GiftNoGet);
  co_await CloseWindowStep(GiftNoGet, GiftNoGet->Need<UIOCommonButton>(OK_BUTTON));
  co_await Connecting(PickGift());
  RebuildGiftList();
}

// Needs the presents to be still in the player's data. A slot that is no longer there is skipped.
Step Gift::ConfirmRecieveGiftStep(bool isAllGet) {
  std::vector<GiftInfo> received;
  for (const int slot : receivedIds_) {
    if (const auto gift = UserData::Get()->giftItem.Get(slot))
      received.push_back(CreateGiftInfo(slot, *gift));
  }
  receivedGiftListInfos_ = MergeReceivedGifts(std::move(received));
  // Counted after merging: three presents of one currency make one row and open the single window.
  // If something was left behind, the list window is used even for one row, since it has the extra
  // line that says so.
  const bool isSingle = receivedGiftListInfos_.size() == 1 && isAllGet;
  return isSingle ? SingleGetStep(receivedGiftListInfos_.front()) : AllGetStep(isAllGet);
}

Step Gift::AllGetStep(bool isAllGet) {
  OpenWindow(*GiftAllGet);
  // The callback reads the member list, not a local one, because rows may be filled after this
  // function has returned.
  m_ResultList.Show(GiftAllGet->Need("ScrollV/ScrollV"), m_ResultRows, receivedGiftListInfos_.size(),
                    [this](RewardRow& row, int index) {
                      const GiftInfo& gift = receivedGiftListInfos_[index];
                      row.Show(OwnLoader(), gift.Kind(), gift.val_, gift.name,
                               gift.number > 0 ? Util::CommaString(gift.number) : "");
                    });
  std::string info = STR_TABLE::PBOX_CONTENT_OVER_LIMIT1();
  if (!isAllGet) info += "\n" + STR_TABLE::PBOX_CONTENT_OVER_LIMIT2();
  GiftAllGet->Need<Label>("txt_Info")->SetText(info);
  return CloseWindowStep(GiftAllGet, GiftAllGet->Need<UIOCommonButton>("Btn_close/button_019_normal"));
}

// The present is taken by value, as the coroutine goes on using it after the caller's list may
// have changed.
Step Gift::SingleGetStep(GiftInfo gift) {
  SingleGet& single = *GiftSingleGet;
  // home remembers the button's parent, because the tutorial moves the button out of the window.
  const Ref<Node> window = single.SingleGetObj, button = window->Need(OK_BUTTON), home = button->Parent();
  OpenWindow(*window);
  single.SetInfo(gift);
  gift.LoadTexture(m_Reserve, *OwnLoader(), gift.IsCard() ? *single.CardIcon : *single.ItemIcon,
                   *single.CardRarity);

  const int step = UserData::Get()->m_TutorialStep;
  const bool isGuided =
      step == Tutorial::Step::GET_GIFT_DIALOG || step == Tutorial::Step::GET_GIFT_DIALOG_SELECT;
  if (isGuided) {
    PointAt(OK_POINTER);
    co_await UIHelper::WaitAnimation(window->Get<Animator>());  // the button must have come to rest
    // Keep::PLACE holds the button where it stands on screen while it hangs under the mask.
    button->SetParent(m_TutoMask, Keep::PLACE);
  }
  co_await CloseWindowStep(window, button->Get<UIOCommonButton>());
  if (!isGuided) co_return;
  // Without this the next search for OK_BUTTON inside the window would not find it.
  button->SetParent(home, Keep::PLACE);
  m_TutoPointer->SetActive(false);
}

// Starts the opening animation without waiting for it. CloseWindowStep is the counterpart that
// hides both window and layer.
void Gift::OpenWindow(Node& window) {
  m_DialogLayer->SetActive(true);
  window.SetActive(true);
  window.Get<Animator>()->Play("In", 0);
}

Step Gift::CloseWindowStep(Ref<Node> window, Ref<UIOCommonButton> button) {
  co_await NextFrame();  // the back key that closed the last window is not meant for this one
  co_await WaitForOk(button);
  PlaySe(Se::CHOICE);
  // The window is switched off after "Out" has ended; earlier, the animation would not be seen.
  co_await UIHelper::WaitAnimation(window->Get<Animator>(), "Out");
  window->SetActive(false);
  m_DialogLayer->SetActive(false);
}

}  // namespace game
