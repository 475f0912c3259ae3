/*
 * Runs one trade from the opening of its window to the thanks. TradeCheckStep shows the row in
 * m_TradeGoods and then waits; the buttons do no work themselves but leave a wish in
 * m_TradeCheckExec, which its loop picks up. Wishes about the count go to CountStep, and a
 * confirmed trade passes CheckCardRoomStep and TradeConnect before CompleteStep swaps the windows.
 * m_TradeGoods and m_TradeGroup must be set beforehand; m_TradeCount is the number that is priced,
 * sent and thanked for.
 */
#include "engine/render/Camera.h"
#include "game/card/growth/CardSceneCheckDialog.h"
#include "game/frame/SceneBase.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/server/DBConnect.h"
#include "game/shop/trade/TradeReward.h"
#include "game/shop/trade/TradeShop.h"
#include "game/ui/CountStepper.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using trade::Destination;

void Write(const Component& window, std::string_view part, std::string_view text) {
  window.Need<Label>(part)->SetText(text);
}

}  // namespace

// --- The windows ---

void TradeShop::OpenDialogLayer() {
  // Both cameras are set from the header's present depth, the blur one above it and the windows
  // one above the blur: a header at 10 gives 11 and 12.
  const float header = SceneBase::m_CurrentScene->m_CommonDepth();
  m_Veil->Need<Camera>("BlurCamera")->SetDepth(header + 1);
  m_Veil->Need<Camera>("UICamera")->SetDepth(header + 2);
  m_DialogLayer->SetActive(true);
  m_Check->GetNode()->SetActive(true);
  m_Veil->Play("In", 0);
}

// Takes whichever window is open at the end, m_Check or m_Complete. The veil's way out is started
// without waiting and runs beside the window's; the nodes go inactive only after that, or the
// animation would be cut off.
Step TradeShop::CloseDialogLayer(Ref<Animator> window) {
  m_Veil->Play("Out", 0);
  co_await UIHelper::WaitAnimation(window, "Out");
  window->GetNode()->SetActive(false);
  m_DialogLayer->SetActive(false);
}

// Titles are shown as their plate, backgrounds and posters as their picture.
void TradeShop::ShowDestination(const Node& window, const TradeReward& reward) {
  const bool isPlate = reward.kind == Destination::ACHIEVEMENT, isStill = !reward.still.empty();
  const Ref<Node> normal = window.Need("Destination/Normal");
  const Ref<RawImage> plate = window.Need<RawImage>("Destination/Achievement");
  const Ref<RawImage> still = window.Need<RawImage>("Destination/Still/Picture");
  // The window serves one trade after another, so the pictures of the last goods are cleared
  // before the new one is asked for.
  for (const Ref<RawImage>& picture : {plate, still, normal->Need<RawImage>("Reward/Icon")})
    ClearPicture(picture);
  normal->SetActive(!isPlate && !isStill);
  plate->GetNode()->SetActive(isPlate);
  window.Need("Destination/Still")->SetActive(isStill);
  if (isPlate) return LoadAddressableAchievement(OwnLoader(), plate, reward.id);
  if (isStill) return LoadAddressableTexture(OwnLoader(), still, reward.still);
  ShowReward(*normal->Need("Reward"), reward);
  normal->Need("MyItem")->SetActive(reward.held.has_value());
  normal->Need<Label>("MyItem/Num")->SetText(Util::CommaString(reward.held.value_or(0)));
}

void TradeShop::InitTradeCheck() {
  const TradeReward reward(*m_TradeGoods);
  // Money shows its amount even when that is 1, other goods only from 2 on: 3 pieces read as
  // name×3, a single one as the bare name.
  const bool isCounted = reward.kind == Destination::MONEY || reward.quantity > 1;
  ShowDestination(*m_Check->GetNode(), reward);
  Write(*m_Check, "Destination/Normal/txt_ItemName",
        isCounted ? Format("{0}×{1}", reward.name, Util::CommaString(reward.quantity)) : reward.name);
  Write(*m_Check, "Destination/Normal/txt_Info", reward.info);

  const std::optional<Date> end = trade::ShownEnd(*m_TradeGoods, *m_TradeGroup, Util::JapaneseDate());
  Write(*m_Check, "txt_Limit", end ? "到" + end->ToYMDhmString() : STR_TABLE::SYS_TXT_KIGENNASHI());
  Write(*m_Check, "txt_Remain",
        m_TradeGoods->limit > 0 ? Format("剩餘{0}次", m_TradeGoods->limit - Traded(m_TradeGoods->goods_id))
                                : STR_TABLE::SYS_TXT_SEIGENNASHI());
  LoadAddressableItemIcon(OwnLoader(), m_Check->Need<RawImage>("Price/Icon"), m_TradeGroup->src_item_id);
  Write(*m_Check, "Price/txt_Held", Util::CommaString(Held()));

  m_Stepper->Bind(
      [this](int way) { m_TradeCheckExec = way > 0 ? TradeCheckExec::PLUS : TradeCheckExec::MINUS; },
      [this] { m_TradeCheckExec = TradeCheckExec::MAX; },
      [this] { m_TradeCheckExec = TradeCheckExec::ERROR_PLUS; });
  m_TradeCount = 1;
  UpdateTradeCount();
}

// --- How many ---

int TradeShop::Most() const {
  return trade::Most(*m_TradeGoods, Held(), Traded(m_TradeGoods->goods_id));
}

void TradeShop::UpdateTradeCount() {
  // Multiplied in 64 bits, since cost times count can pass the range of int.
  const std::int64_t price = std::int64_t{m_TradeGoods->src_item_qty} * m_TradeCount;
  const int left = m_TradeGoods->limit - Traded(m_TradeGoods->goods_id);
  m_Stepper->Show(m_TradeCount, m_TradeCount > 1, m_TradeCount < Most());
  Write(*m_Check, "Price/txt_Price", Util::CommaString(price));
  // A limit of 0 means none, so left matters only above that. At a cost of 50, a count of 3 and
  // 120 held, the price of 150 disables the button; with a limit of 5 and 3 trades made, left is 2
  // and a count of 3 disables it too.
  m_TradeButton->SetDisable(Held() < price || (m_TradeGoods->limit > 0 && left < m_TradeCount));
}

Step TradeShop::CountStep(TradeCheckExec exec) {
  // A step past either end becomes an error before the count is touched. With Most() at 5, PLUS
  // goes from 4 to 5, and the next PLUS brings the dialog.
  if (exec == TradeCheckExec::PLUS && m_TradeCount >= Most()) exec = TradeCheckExec::ERROR_PLUS;
  if (exec == TradeCheckExec::MINUS && m_TradeCount <= 1) exec = TradeCheckExec::ERROR_MINUS;
  if (exec == TradeCheckExec::ERROR_PLUS || exec == TradeCheckExec::ERROR_MINUS) {
    m_Stepper->StopRepeating();
    PlaySe(Se::CANCEL);
    return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), exec == TradeCheckExec::ERROR_PLUS
                                                                ? STR_TABLE::SYS_CONTENT_ERR_PLUS()
                                                                : STR_TABLE::SYS_CONTENT_ERR_MINUS());
  }
  PlaySe(Se::SLIDE);
  // MAX still gives 1 when Most() is 0, as the count shown starts at 1.
  m_TradeCount = exec == TradeCheckExec::MAX ? std::max(Most(), 1)
                                             : m_TradeCount + (exec == TradeCheckExec::PLUS ? 1 : -1);
  UpdateTradeCount();
  return {};
}

Step TradeShop::LackStep() {
  m_TradeButton->OnReset();
  PlaySe(Se::CANCEL);
  const Ref<CardSceneCheckDialog> dialog = CreateSubScene<CardSceneCheckDialog>();
  dialog->SetParam({m_TradeGroup->src_item_id}, {m_TradeGoods->src_item_qty}, 0, false);
  co_await FollowSubScene(dialog);
}

// --- The trade ---

Step TradeShop::TradeCheckStep() {
  OpenDialogLayer();
  InitTradeCheck();
  co_await UIHelper::WaitAnimation(m_Check, "In");
  while (m_CommonStatus < 1) {
    m_TradeCheckExec = TradeCheckExec::NONE;
    do {
      co_await NextFrame();
      if (Util::IsPressEscape()) m_TradeCheckExec = TradeCheckExec::BACK;
    } while (m_TradeCheckExec == TradeCheckExec::NONE);

    if (m_TradeCheckExec == TradeCheckExec::BACK) {
      PlaySe(Se::CANCEL);
      break;
    }
    if (m_TradeCheckExec == TradeCheckExec::SELECT) {
      PlaySe(Se::DECISION);
      // Without room for the cards the window stays open, so a smaller count can be tried.
      if (!co_await CheckCardRoomStep()) continue;
      // CompleteStep closes the dialog layer itself, through m_Complete, so this path must not
      // reach the closing of m_Check below. A failed trade does, by the break.
      if (co_await TradeConnect()) co_return co_await CompleteStep();
      break;
    }
    co_await (m_TradeCheckExec == TradeCheckExec::ERROR_LACK ? LackStep() : CountStep(m_TradeCheckExec));
  }
  co_await CloseDialogLayer(m_Check);
}

StepOf<bool> TradeShop::CheckCardRoomStep() {
  // Only cards are checked for room. The present box is loaded first because its contents bear on
  // the answer, and the whole m_TradeCount is tested, not one card as in the list.
  if (m_TradeGoods->dst_card_id < 1) co_return true;
  co_await UpdatePresentBox();
  if (!CheckLimitOverCard(m_TradeGoods->dst_card_id, m_TradeCount)) co_return true;
  const Lines why{STR_TABLE::TRADE_CONTENT_LIMITOVER_1(), STR_TABLE::TRADE_CONTENT_LIMITOVER_2()};
  co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), why));
  co_return false;
}

StepOf<bool> TradeShop::TradeConnect() {
  using Code = DBConnect::ResultCode;
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->TradeGoods(m_TradeGoods->goods_id, m_TradeCount));
  // Both results are noted at once, as they are still needed after further steps that may use the
  // same connection.
  const bool isDone = connect->IsCompleted();
  const bool isOver = connect->m_ResultCode == Code::NotMatchTradeTimeCondition;
  if (isDone) {
    const bool isStory = connect->m_ResponseJson.has("unlockedStories");
    SendAchievement(connect->m_ResponseJson, false);
    co_await UserData::Get()->UpdateTradeDB(connect->m_ResponseJson);
    if (isStory) co_await GetStoryList();  // the story tab marks it
    UserData::Get()->AddTradeCount(m_TradeGoods->goods_id, m_TradeCount, m_TradeGroup->limit_reset_type);
  } else if (connect->m_ResultCode == Code::MaxMoney || connect->m_ResultCode == Code::MaxItem) {
    const MUtility& texts = MasterData::Texts();
    co_await SimpleDialogStep(DialogText(texts.common_confirmation(), texts.impossible_trade_item()));
  } else if (!isOver) {
    co_await ConnectErrorDialogStep(connect);
  }
  // Done after a refusal as well as a success, so the list shows the present counts before
  // anything more is said.
  co_await RefreshCountsStep();
  CreateItemScroll();
  if (isOver && !m_ItemList.empty()) co_await TradeEndDialogStep();  // an empty counter says so itself
  co_return isDone;
}

Step TradeShop::CompleteStep() {
  const TradeReward reward(*m_TradeGoods);
  // The quantity is per trade, so 10 pieces traded 3 times are 30. A card counts as one per trade,
  // whatever its quantity.
  const std::int64_t received =
      std::int64_t{reward.kind == Destination::CARD ? 1 : reward.quantity} * m_TradeCount;
  ShowDestination(*m_Complete->GetNode(), reward);
  Write(*m_Complete, "Destination/Normal/txt_ItemName",
        received > 0 ? Format(STR_TABLE::SYS_FMT_PIECES(), Util::CommaString(received)) : "");
  std::string message = reward.kind == Destination::MONEY
                            ? STR_TABLE::TRADE_COIN_EXCHANGE()
                            : Format(STR_TABLE::TRADE_GOODS_EXCHANGE(), reward.name);
  if (reward.kind == Destination::CARD) message += "\n" + STR_TABLE::EVENT_REWARED_PRESENT_BOX();
  Write(*m_Complete, "txt_Message", message);
  // Only the window leaves here; the veil stays up for m_Complete, and CloseDialogLayer takes it
  // away at the end.
  co_await UIHelper::WaitAnimation(m_Check, "Out");
  m_Check->GetNode()->SetActive(false);

  PlaySe(Se::MENU);
  m_Complete->GetNode()->SetActive(true);
  co_await UIHelper::WaitAnimation(m_Complete, "In");
  // Cleared once the window is in, so that a BACK from during the animations doesn't close it
  // unread.
  m_TradeCheckExec = TradeCheckExec::NONE;
  co_await Until([this] { return m_TradeCheckExec == TradeCheckExec::BACK || Util::IsPressEscape(); });
  PlaySe(Se::CHOICE);
  co_await CloseDialogLayer(m_Complete);
}

}  // namespace game
