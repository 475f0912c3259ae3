/*
 * Lets the player choose how many lucky bags to open, has the server draw them and shows the
 * outcome. SetItemGacha has to run before Drive, which leaves at once if HasPrizes finds the group
 * or its drops wanting. Button callbacks only store a command in m_MainExec; the loop in Drive
 * carries it out through ExecStep, whose false result closes the dialog. A play goes from
 * RoulettePlayStep to RoulettePlayConnect, and TakeReply updates the items held before the number
 * of bags is worked out anew.
 */
#include "game/gacha/bag/RouletteDialog.h"

#include "game/assets/data/Address.h"
#include "game/figure/VeldSpine.h"
#include "game/frame/Common.h"
#include "game/gacha/data/WheelSpin.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/server/DBConnect.h"
#include "game/server/ReplyLists.h"
#include "game/ui/Caption.h"
#include "game/ui/ImageControl.h"
#include "game/ui/SimpleWebDialog.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Maths.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(RouletteDialog);

namespace {

// The order ties the pieces to the drops: the drop at index 0 is shown on piece 2_1, the one at
// index 7 on piece 1_1. The digit in front also picks the cloth, so InitMain depends on this
// format.
constexpr const char* PIECES[WheelSpin::PIECES] = {"2_1", "1_2", "2_2", "1_3",
                                                   "2_3", "1_4", "2_4", "1_1"};  // cloth_number

Color GetItemTextColor(int rarity) {
  return rarity >= 4   ? Util::GetColor(255, 235, 64, 255)
         : rarity == 3 ? Util::GetColor(235, 235, 235, 255)
                       : Util::GetColor(90, 53, 23, 255);
}

// The limit of 3 has to fit GetItemTextColor: the light colours from rarity 3 upwards get a dark
// border, the brown below it a white one.
Color GetItemTextBorderColor(int rarity) {
  return rarity < 3 ? WHITE : Util::GetColor(33, 33, 33, 255);
}

ConstText::DialogText Notice(const std::string& text) {
  return {STR_TABLE::SYS_HEADING_CHECK(), text};
}

}  // namespace

void RouletteDialog::SetUp() {
  DialogScene::SetUp();
  Need<Camera>("Camera/SDCamera")->SetDepth(m_UICamera->Depth() + 1);
  Need<Camera>("Camera/UICamera3")->SetDepth(m_UICamera->Depth() + 2);
  m_Window = Need<Animator>("UICanvas/RouletteDialog/window");
  m_Counts = m_Window->Need("Item");
  m_Roulette = m_Window->Need("Roulette");
  m_RouletteRotateRect = m_Roulette->Need("RouletteRotate");
  for (const char* piece : PIECES)
    m_BingoRouletteOneList.push_back(
        m_RouletteRotateRect->Need(Format("RouletteParts/RouletteParts_{0}", piece)));
  m_Light = m_Roulette->Need("PlayButton/Button/Normal/LightSpine");
  m_CoverObj2 = Need("UICanvas2/Cover");
  m_SkipButton = Need<UIOCommonButton>("UICanvas2/SkipButton");
  m_GetItemAnim = Need<Animator>("UICanvas3/GetItem");
  m_GetItemSpine = m_GetItemAnim->Need<SkeletonGraphic>("GetText");
  m_FullScreenButton = Need("UICanvas3/FullScreen");
}

void RouletteDialog::Release() {
  StopAloneWait();
  m_MiniCharaList.clear();
  DialogScene::Release();
}

// An unknown id leaves the group null. HasPrizes catches that before InitMain and the price
// methods dereference it.
void RouletteDialog::SetItemGacha(int item_gacha_id) {
  m_ItemGachaGroup = MasterData::Find(&MasterData::mItemGachaGroup, item_gacha_id);
  if (const auto& drops = MasterData::Get()->mItemGachaDrop)
    m_ItemGachaDrops = drops->GetGroupList(item_gacha_id);
}

// InitMain reads one drop for each piece without a check of its own, so a shorter list has to be
// refused here.
bool RouletteDialog::HasPrizes() const {
  if (!m_ItemGachaGroup) {
    Util::Err("Master ItemGachaGroup is not set properly.");
  } else if (m_ItemGachaDrops.size() < WheelSpin::PIECES) {
    Util::Err(Format("ItemGachaGroup {0} has no drop items in Master ItemGachaDrop.", m_ItemGachaGroup->id));
  } else {
    return true;
  }
  return false;
}

void RouletteDialog::InitMain() {
  const MItemGachaGroupOne& group = *m_ItemGachaGroup;
  LoadAddressableItemIcon(OwnLoader(), m_Counts->Need<RawImage>("ItemIcon"), group.lottery_item_id);
  LoadAddressableItemIcon(OwnLoader(), m_Roulette->Need<RawImage>("PlayButton/Use/PointIcon"),
                          group.lottery_item_id);
  LoadAddressableTexture(OwnLoader(), m_Window->Need<RawImage>("window_base"),
                         Address::ItemGachaBg(group.background));
  for (int index = 0; index < WheelSpin::PIECES; ++index) {
    const Node& piece = *m_BingoRouletteOneList[index];
    const bool isSecondCloth = PIECES[index][0] == '2';
    const std::string cloth = isSecondCloth ? Address::ItemGachaRouletteBase2(group.roulette)
                                            : Address::ItemGachaRouletteBase(group.roulette);
    LoadAddressableTexture(OwnLoader(), piece.Need<RawImage>("Base/PartsBase"), cloth);
    ShowPrize(piece, "ItemBase", *m_ItemGachaDrops[index]);
  }
  BindButtons();
  // The default is not compared with what the player holds. UpdateItemNum therefore keeps the
  // remainder from going below 0, and RoulettePlayStep checks the price again.
  m_PlayTimesNum = MasterData::Texts().lucky_bag_default();
  UpdateItemNum();
}

void RouletteDialog::BindButtons() {
  const auto bind = [this](const char* path, MainExec exec, const std::string& caption) {
    BindButton(m_Window->GetNode(), path, m_MainExec, exec)->Get<Caption>()->SetText(caption);
  };
  bind("Btn_Cancel/button_089_normal", MainExec::CLOSE, MasterData::Texts().common_cancel());
  bind("Btn_Provide/button_089_normal", MainExec::PROVIDE, STR_TABLE::GACHA_OFFER_RATIO());
  bind("Btn_HowtoPlay/button_042_normal", MainExec::HOW_TO_PLAY, STR_TABLE::BUTTON_HOW_TO_PLAY());
  m_Window->Need("Btn_HowtoPlay")->SetActive(m_ItemGachaGroup->howtoplay >= 1);
  m_PlayButton = BindButton(m_Roulette, "PlayButton", m_MainExec, MainExec::ROULETTE_PLAY);
  m_MaxButton = BindButton(m_Counts, "btn_ItemMax/button_059_normal", m_MainExec, MainExec::TIMES_MAX);
  // The disabled button still raises the command, so that ChangeTimes can explain the refusal.
  m_MaxButton->SetOnDisableClick([this] { m_MainExec = MainExec::TIMES_MAX; });
  m_PlusButton = m_Counts->Need<UIOCommonButton>("btn_ItemPlus/button_034_normal");
  m_PlusButton->SetOnKeepHold([this] { m_MainExec = MainExec::TIMES_PLUS; });
  m_MinusButton = m_Counts->Need<UIOCommonButton>("btn_ItemMinus/button_035_normal");
  m_MinusButton->SetOnKeepHold([this] { m_MainExec = MainExec::TIMES_MINUS; });
  m_SkipButton->SetOnClick([this] { m_IsSkipSpin = true; });
  // The button hides itself on the press, so one showing can be skipped once.
  m_FullScreenButton->Get<Button>()->SetOnClick([this] {
    m_FullScreenButton->SetActive(false);
    m_IsSkipResult = true;
  });
}

void RouletteDialog::ShowPrize(const Node& parts, const char* frame, const MItemGachaDropOne& drop) {
  constexpr float BORDER = 5;
  const Ref<RawImage> icon = parts.Need<RawImage>("ItemIcon");
  const Ref<Label> count = parts.Need<Label>("ItemNum");
  // The frames count from 0 and the rarities from 1: rarity 3 takes frame 2, and a rarity of 0 is
  // held at frame 0.
  parts.Need<ImageControl>(frame)->Change(std::max(drop.rarity - 1, 0));
  // Icon and count are emptied first, because only an item writes a count; money and dia show the
  // icon alone.
  ClearPicture(icon);
  count->SetText("");
  if (drop.money >= 1) {
    LoadAddressableMoneyIcon(OwnLoader(), icon);
  } else if (drop.dia >= 1) {
    LoadAddressableDiaIcon(OwnLoader(), icon);
  } else if (drop.item_id >= 1) {
    LoadAddressableItemIcon(OwnLoader(), icon, drop.item_id);
    count->SetText(Format(STR_TABLE::SYS_FMT_PIECEL(), drop.item_num));
    count->SetColor(GetItemTextColor(drop.rarity));
    count->SetOutline(BORDER, GetItemTextBorderColor(drop.rarity));
  }
}

// --- How many ---

int RouletteDialog::Held() const {
  return UserData::Get()->HaveItemNum(m_ItemGachaGroup->lottery_item_id);
}

bool RouletteDialog::IsEnoughSourceItem(int playTimes) const {
  return Held() >= playTimes * m_ItemGachaGroup->lottery_item_qty;
}

bool RouletteDialog::CanAddOne() const {
  return m_PlayTimesNum < MasterData::Texts().lucky_bag_max() && IsEnoughSourceItem(m_PlayTimesNum + 1);
}

// The division rounds down: with 23 held and a price of 5 the player can open 4, if the maximum
// allows it. A price below 1 gives the maximum and avoids a division by zero.
int RouletteDialog::AffordableTimes() const {
  const int most = MasterData::Texts().lucky_bag_max(), price = m_ItemGachaGroup->lottery_item_qty;
  return price >= 1 ? std::min(most, Held() / price) : most;
}

// Has to run after each change of the chosen number or of the items held, since texts and button
// states are worked out only here. Plus and max share one condition, and minus is disabled at 1.
void RouletteDialog::UpdateItemNum() {
  constexpr float NARROW = 0.8f;  // for two digits
  const int spent = m_PlayTimesNum * m_ItemGachaGroup->lottery_item_qty;
  const std::string times = std::to_string(m_PlayTimesNum),
                    price = Format(MasterData::Texts().lucky_bag_count(), spent);
  m_Counts->Need<Label>("ItemNum/txt_ItemNum")->SetText(times);
  m_Counts->Need<Label>("txt_Pt")->SetText(price);
  TextExtensions::SetScaledText(*m_Counts->Need<Label>("changeItemNum/txt_HoldItemNum"),
                                Util::CommaString(Held()));
  // For 4 bags at a price of 5 and 23 held, this shows 3.
  TextExtensions::SetScaledText(*m_Counts->Need<Label>("changeItemNum/txt_AfterItemNum"),
                                Util::CommaString(std::max(Held() - spent, 0)));
  m_PlayButton->Need<Label>("Use/Use")->SetText(price);
  m_PlayButton->Need<Label>("Use/PlayNum")->SetText(times);
  m_PlayButton->Need("Use/PlayNum")->SetLocalScale({times.size() > 1 ? NARROW : 1, 1, 1});
  m_MinusButton->SetDisable(m_PlayTimesNum < 2);
  m_PlusButton->SetDisable(!CanAddOne());
  m_MaxButton->SetDisable(!CanAddOne());
}

// A refused change leaves the number alone and shows the message. The text is taken by value, as
// the coroutine still needs it after the caller's expression has ended.
Step RouletteDialog::ChangeTimes(bool isAllowed, int times, std::string refusal) {
  PlaySe(isAllowed ? Se::CURSOR : Se::DISABLE);
  if (isAllowed) {
    m_PlayTimesNum = times;
    UpdateItemNum();
    co_return;
  }
  // Plus and minus react to being held, so both are reset before the message takes over the
  // screen.
  for (const Ref<UIOCommonButton>& held : {m_PlusButton, m_MinusButton}) held->OnReset();
  co_await SimpleDialogStep(Notice(refusal));
}

// --- What the player asks for ---

Step RouletteDialog::Drive() {
  if (!HasPrizes()) co_return;
  InitMain();
  CreateMiniChara();
  // The dialog can also run without m_Common, so its selection is reset only when there is one.
  if (m_Common) {
    m_Common->InitSelect();
    m_Common->InitPushState();
  }
  PlaySe(Se::MENU);
  co_await Open(m_Window);
  co_await WaitMiniChara();
  m_CoverObj2->SetActive(false);
  m_Light->SetActive(true);

  // The command is cleared before each frame, so a press made while the last command was still
  // running is dropped. Escape goes before any button and counts as CLOSE.
  do {
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  } while (co_await ExecStep(Util::IsPressEscape() ? MainExec::CLOSE : m_MainExec));
  co_await OutAnim();
}

// This is a plain function, not a coroutine: the characters turn invisible at the call itself, and
// the caller then awaits the step that Close returns.
Step RouletteDialog::OutAnim() {
  for (const MiniChara& host : m_MiniCharaList) host.Spine->m_Spine->SetAlpha(0);
  return Close(m_Window);
}

RouletteDialog::GoesOn RouletteDialog::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::NONE:
      break;
    case MainExec::CLOSE:
      PlaySe(Se::CANCEL);
      co_return false;
    case MainExec::ROULETTE_PLAY:
      co_return co_await RoulettePlayStep();
    case MainExec::TIMES_PLUS:
    case MainExec::TIMES_MAX:
      // TIMES_MAX jumps to the affordable number and TIMES_PLUS adds one. Both are allowed only if
      // at least one more bag is possible.
      co_await ChangeTimes(CanAddOne(), exec == MainExec::TIMES_MAX ? AffordableTimes() : m_PlayTimesNum + 1,
                           STR_TABLE::SYS_CONTENT_ERR_PLUS());
      break;
    case MainExec::TIMES_MINUS:
      co_await ChangeTimes(m_PlayTimesNum > 1, m_PlayTimesNum - 1, STR_TABLE::SYS_CONTENT_ERR_MINUS());
      break;
    case MainExec::HOW_TO_PLAY:
    case MainExec::PROVIDE:
      PlaySe(Se::CATEGORY_OK);
      co_await (exec == MainExec::PROVIDE ? ProvideRatioStep() : HowToPlayStep(m_ItemGachaGroup->howtoplay));
      break;
  }
  co_return true;
}

Step RouletteDialog::ProvideRatioStep() {
  PlaySe(Se::OPEN);
  const Ref<SimpleWebDialog> page = CreateSubScene<SimpleWebDialog>();
  page->url = Format("{0}php/{1}?gacha_id={2}", ConstData::webServer, m_ItemGachaGroup->rate_webpage,
                     m_ItemGachaGroup->id);
  page->SetTitle(STR_TABLE::GACHA_OFFER_RATIO());
  page->m_isBlurActive = true;
  co_await DriveSubScene(page);
}

// --- Opening bags ---

RouletteDialog::GoesOn RouletteDialog::RoulettePlayStep() {
  // The period may end while the dialog is open, so it is checked on each play, in Japanese time,
  // before any request. Outside it the dialog closes after the notice.
  if (!Date::BetweenDate(Util::JapaneseDate(), m_ItemGachaGroup->start_date, m_ItemGachaGroup->end_date)) {
    co_await SimpleDialogStep(Notice(STR_TABLE::CONNECT_ERROR_DATE_UPDATE()));
    co_return false;
  }
  const bool isEnough = IsEnoughSourceItem(m_PlayTimesNum);
  PlaySe(isEnough ? Se::CHOICE : Se::DISABLE);
  m_Light->SetActive(false);
  // Too few items end the dialog without a request, because the second operand is then not
  // evaluated. A failed request ends it too.
  if (!isEnough || !co_await RoulettePlayConnect()) co_return false;

  co_await (m_PlayTimesNum > 1 ? RewardAutoStep(false) : RewardSingleStep());
  PlayButtonSkip(false);
  AllMiniCharaPlayMotion_Default();
  m_CoverObj2->SetActive(false);
  m_Light->SetActive(true);
  // TakeReply has already stored the new item counts, so this asks whether one more bag can be
  // paid for. If so, the chosen number is lowered to what is left: 10 chosen with 23 held at a
  // price of 5 becomes 4.
  if (!IsEnoughSourceItem(1)) co_return false;
  m_PlayTimesNum = std::min(m_PlayTimesNum, AffordableTimes());
  UpdateItemNum();
  co_return true;
}

RouletteDialog::GoesOn RouletteDialog::RoulettePlayConnect() {
  DBConnect* connect = DBConnect::Get();
  // The old results go before the request, so a failed one leaves none behind to be shown.
  m_RouletteResult.clear();
  co_await Connecting(connect->RunItemGacha(m_ItemGachaGroup->id, m_PlayTimesNum));
  if (connect->IsCompleted()) {
    TakeReply(connect->m_ResponseJson);
    co_await NextFrame();
    co_return true;
  }
  // An answer can still be a refusal: the end of the period and a full gift box have texts of
  // their own, and everything else goes to the general error dialog. In each of these cases false
  // closes the roulette as well.
  const bool isAnswered = connect->m_Status == DBConnect::Status::SUCCESSED;
  if (isAnswered && connect->m_ResultCode == DBConnect::ResultCode::NotMatchSellTimeCondition) {
    co_await SimpleDialogStep(Notice(STR_TABLE::CONNECT_ERROR_DATE_UPDATE()));
  } else if (isAnswered && connect->m_ResultCode == DBConnect::ResultCode::MaxGiftRecord) {
    co_await SimpleDialogStep(
        DialogText(MasterData::Texts().common_confirmation(), MasterData::Texts().lucky_bag_full()));
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
  co_return false;
}

void RouletteDialog::TakeReply(const JSON2Object& reply) {
  UserData* user = UserData::Get();
  // The results keep the order of the reply, and an id that comes twice is added twice. An id that
  // is not among this group's drops is skipped, so the list can be shorter than the number of
  // bags.
  for (const int id : ReadNumbers(reply, "gachaDropIDs")) {
    const auto drop = std::ranges::find(m_ItemGachaDrops, id, &MItemGachaDropOne::id);
    if (drop != m_ItemGachaDrops.end()) m_RouletteResult.push_back(*drop);
  }
  // The quantities go to SetItem just as the reply gives them; the price of the bags is not
  // subtracted here.
  for (const JSON2Object& item : ReadObjects(reply, "items"))
    user->SetItem(item.getInt("id"), item.getInt("qty"));
  user->missionCount += DBConnect::Get()->GetCommonConnectData().CountCleared();
}

}  // namespace game
