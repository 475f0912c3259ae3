/*
 * Picks the card that gets the chosen item, asks how many to give, and sends the gift.
 * CardSelectStep leaves the slot in selectCardSlot for ItemCheckStep. While the count is chosen,
 * m_Preview holds the figures of card and item and plusNum the count; SetStatus draws from these
 * two, so it has to follow a change to either. The player's data changes only with the server's
 * reply, after the gauge has run.
 */
#include "game/character/CharaGiftDialog.h"

#include "game/assets/Sound.h"
#include "game/card/CardIcon.h"
#include "game/card/list/CardList.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MItem.h"
#include "game/player/CardStatus.h"
#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/server/calls/CardCalls.h"
#include "game/ui/CountStepper.h"
#include "game/ui/Gauge.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

namespace {

constexpr std::array GIFTS_FOR_ALL{7001, 7002};
constexpr int GAUGE_FRAMES = 10;
constexpr float GAUGE_REST = 0.5f;  // seconds

// The server's numbers count, not the preview. What has opened is kept for the notice that follows the
// thanks.
void TakeGiftReply(const DBConnect::CardUseTrustUpItemData& reply, HaveCard& card) {
  using Kind = UserData::CharaTrustRange::ITEM_TYPE;
  UserData* user = UserData::Get();
  for (std::size_t i = 0; i < reply.item_id.size(); ++i) user->SetItem(reply.item_id[i], reply.item_qty[i]);
  // Read before UpdateTrustExp moves the card on, since the notice needs the level on both sides.
  const int before = card.TrustLv();
  card.UpdateTrustExp(reply.tlv, reply.texp);
  const int after = card.TrustLv(), chara = card.chara_id();
  for (std::size_t i = 0; i < reply.unlockedStories_id.size(); ++i) {
    user->AddReleaseElementCharaTrust(chara, before, after, Kind::STORY, reply.unlockedStories_id[i],
                                      reply.unlockedStories_type[i]);
  }
  for (const int voice : reply.unlockedVoiceIDs)
    user->AddReleaseElementCharaTrust(chara, before, after, Kind::VOICE, voice, 1);
  for (const int reward : reply.rcvcrtstrwdids)
    user->AddReleaseElementCharaTrust(chara, before, before, Kind::ITEM, reward, 1);
  user->SetMc(reply.fgem);
}

}  // namespace

Step CharaGiftDialog::CardSelectStep() {
  const auto item = MasterData::Find(&MasterData::mItem, SelectItem);
  if (!item) co_return;
  // Cleared first, so that a list left without a choice does not go on with the card of an earlier
  // round.
  selectCardSlot = -1;
  const Ref<CardList> list = CreateSubScene<CardList>();
  // A negative gift_chara_id counts as 0, for no character; only the items in GIFTS_FOR_ALL then
  // switch gift mode on.
  list->draw_chara_id = std::max(item->gift_chara_id, 0);
  list->IsGiftMode = list->draw_chara_id > 0 || std::ranges::count(GIFTS_FOR_ALL, SelectItem) > 0;
  list->sort_other_draw = true;
  list->AddDeckRangeAllDecks().SetSelectFunc([this](int slot) { selectCardSlot = slot; });
  co_await DriveSubScene(list);
  GoTo(UserData::Get()->GetHave(selectCardSlot) ? GIFTDIALOG_TYPE::ITEM_CHECK : GIFTDIALOG_TYPE::ITEM_SELECT);
}

// --- How many ---

void CharaGiftDialog::TakePreview(const HaveCard& card) {
  const UserData* user = UserData::Get();
  const auto status = user->GetCardStatus(card.card_id);
  const int held = user->HaveItemNum(SelectItem);
  // A card without a status starts from a total of 0. With none of the item held the points are 0
  // too, and its row is not looked up.
  m_Preview = {.table = MasterData::Get()->mCardTrustExp.get(),
               .type = card.master->trust_type,
               .total = status ? status->GetTrustTotalExp() : 0,
               .maxLevel = card.MaxTrustLevel(),
               .points = held > 0 ? MasterData::Get()->mItem->Get(SelectItem)->nexus_point : 0,
               .held = held};
}

void CharaGiftDialog::SetTrustGage(int trust) {
  const Ref<Node> gauge = m_NumWindow->Need("Chara/gauge_BondHeart");
  gauge->Need<Label>("txt_BondNum")->SetText(std::to_string(m_Preview.LevelAt(trust)));
  gauge->Need<Label>("txt_MaxBondNum")->SetText(Format("/{0}", m_Preview.maxLevel));
  gauge->Need<Gauge>("Bond_heart_gauge")->SetValue(m_Preview.FillAt(trust));
}

// With 5 held and 2 chosen the labels read 5 and 3 and OK is open. At 0 OK is shut, and the
// stepper is told that it cannot go down.
void CharaGiftDialog::SetStatus() {
  SetTrustGage(m_Preview.TotalWith(plusNum));
  m_NumWindow->Need<Label>("Item/txt_ItemNum")->SetText(std::to_string(m_Preview.held));
  m_NumWindow->Need<Label>("Item/txt_ItemAfterNum")->SetText(std::to_string(m_Preview.held - plusNum));
  m_Stepper->Show(plusNum, plusNum > 0, m_Preview.CanAdd(plusNum));
  m_Ok->SetDisable(plusNum == 0);
}

void CharaGiftDialog::OpenItemCheck(const HaveCard& card) {
  // Back to 0 for each card opened, so that after a cancel the caller finds nothing given.
  ItemAddCardId = ItemAddId = plusNum = 0;
  selectItemCheck = SelectItemCheck::NONE;
  m_NumWindow->GetNode()->Parent()->SetActive(true);
  m_NumWindow->Need<CardIcon>("Chara/Card")->Show(OwnLoader(), card);
  m_NumWindow->Need<Label>("Chara/txt_Name")->SetText(card.master->Name());
  const Ref<RawImage> icon = m_NumWindow->Need<RawImage>("Item/ItemIcon");
  ClearPicture(icon);
  LoadAddressableItemIcon(OwnLoader(), icon, SelectItem);
  TakePreview(card);
  SetStatus();
}

Step CharaGiftDialog::ItemCheckStep() {
  const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(selectCardSlot);
  OpenItemCheck(*card);
  co_await UIHelper::WaitAnimation(m_NumWindow, "In");
  for (;; co_await NextFrame()) {
    // Escape counts as CLOSE and wins over a button pressed in the same frame.
    const SelectItemCheck asked = Util::IsPressEscape() ? SelectItemCheck::CLOSE : selectItemCheck;
    if (asked == SelectItemCheck::SELECT && plusNum > 0) {
      PlaySe(Se::CHOICE);
      co_await SendGiftStep(card);
      break;
    }
    if (asked == SelectItemCheck::CLOSE) {
      PlaySe(Se::CANCEL);
      GoTo(GIFTDIALOG_TYPE::CARD_SELECT);
      break;
    }
    // SELECT with a count of 0 does nothing. The request is cleared only after CountStep, so a
    // press made while its notice is open is dropped.
    if (asked != SelectItemCheck::NONE && asked != SelectItemCheck::SELECT) co_await CountStep(asked);
    selectItemCheck = SelectItemCheck::NONE;
  }
  co_await UIHelper::WaitAnimation(m_NumWindow, "Out");
}

// What changes nothing is answered by a notice.
Step CharaGiftDialog::CountStep(SelectItemCheck asked) {
  // Not a coroutine: count and display change at the call, and the Step returned is empty unless a
  // notice has to be waited for. ERROR_SELECT matches none of the three changes, so it reaches its
  // notice with the count as it was.
  const int before = plusNum;
  if (asked == SelectItemCheck::PLUS && m_Preview.CanAdd(plusNum)) ++plusNum;
  if (asked == SelectItemCheck::MINUS && plusNum > 0) --plusNum;
  if (asked == SelectItemCheck::MAX) plusNum = m_Preview.Most(plusNum);
  SetStatus();
  if (plusNum != before) {
    Sound::Get()->LoadAndPlaySe(OwnLoader(), Se::ADD_ITEM_BUTTON, false);
    return {};
  }
  m_Stepper->StopRepeating();
  PlaySe(Se::CANCEL);
  if (asked == SelectItemCheck::ERROR_SELECT)
    return NormalDialogStep(STR_TABLE::GIFT_HEADING_ERROR0(), STR_TABLE::GIFT_CONTENT_ERROR0());
  return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), asked == SelectItemCheck::MINUS
                                                              ? STR_TABLE::SYS_CONTENT_ERR_MINUS()
                                                              : STR_TABLE::SYS_CONTENT_ERR_PLUS());
}

// --- Giving ---

Step CharaGiftDialog::SendGiftStep(std::shared_ptr<HaveCard> card) {
  // The card is held by value, so it outlives the waits of this step even if the player's data
  // lets go of it.
  const JSON2Object reply =
      co_await Checked(Connecting(DBConnect::Get()->CardUseTrustUpItem(selectCardSlot, SelectItem, plusNum)));
  SendAchievement(reply, false);
  // The gauge needs the old total in m_Preview and the count in plusNum, so it runs before both
  // are renewed.
  co_await GaugeStep();
  TakeGiftReply(DBConnect::CardUseTrustUpItemData(reply), *card);
  plusNum = 0;
  ItemAddId = SelectItem;
  ItemAddCardId = card->card_id;
  TakePreview(*card);
  SetStatus();
}

Step CharaGiftDialog::GaugeStep() {
  const Ref<Node> effects = m_NumWindow->Need("Chara/gauge_BondHeart/icon_000_txt_levelup");
  // Wide enough for gain * frame. As the division comes last, a gain of 25 shows 2 after the first
  // frame, 12 after the fifth and the full 25 at the tenth.
  const std::int64_t gain = m_Preview.TotalWith(plusNum) - m_Preview.total;
  int reached = m_Preview.Level(0);
  for (int frame = 1; frame <= GAUGE_FRAMES; ++frame) {
    const int trust = m_Preview.total + static_cast<int>(gain * frame / GAUGE_FRAMES);
    SetTrustGage(trust);
    // At most one effect in a frame, even where that frame passes several levels.
    if (m_Preview.LevelAt(trust) > reached) Instantiate(r_CardLvup_Effect, effects);
    reached = m_Preview.LevelAt(trust);
    co_await NextFrame();
  }
  co_await Seconds(GAUGE_REST);
  for (const Ref<Node>& effect : effects->Children()) Destroy(effect);
}

}  // namespace game
