/*
 * Shows the prizes given by SetReward and waits until the player answers. Drive picks a layout by
 * their number, and ChooseLayout sets m_Window, in which all later steps look up their parts, so
 * it must run first. One or ten prizes appear icon by icon; other numbers are merged into rows of
 * a list. The buttons only write to result, which WaitForAnswer checks every frame.
 */
#include "game/gacha/box/BoxGachaResultDialog.h"

#include "game/card/list/CardDetail.h"
#include "game/gacha/effect/GachaIcon.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/ui/Caption.h"
#include "game/ui/TextExtensions.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(BoxGachaResultDialog);

namespace {

constexpr float BEFORE_ICONS = 0.03f, ICON_INTERVAL = 0.07f, COUNT_DELAY = 0.04f, AFTER_ICONS = 0.2f;
constexpr char AGAIN[] = "Btn_Again/button_037_normal", OK[] = "Btn_OK/button_036_normal",
               OK_ALONE[] = "Btn_OK_2/button_036_normal";

}  // namespace

void BoxGachaResultDialog::SetUp() {
  DialogScene::SetUp();
  m_EFCamera = Need<Camera>("Camera/EFCamera");
  // One deeper than the UI camera, so that the bursts are drawn over the icons.
  m_EFCamera->SetDepth(m_UICamera->Depth() + 1);
}

Step BoxGachaResultDialog::Drive() {
  const std::size_t count = m_BoxGachaResult.size();
  // Clears the answer of an earlier run, which would end the wait at once. Without prizes the
  // answer is OK and no window opens.
  result = count == 0 ? Result::OK : Result::NONE;
  if (count == 0) co_return;
  PlaySe(Se::MENU);
  // Only these two counts have pictures: 3 or 11 prizes go to the list.
  if (count == 1 || count == 10) {
    count == 1 ? ChooseLayout("BoxGachaResultSingle", STR_TABLE::EVENT_REWARED_INFO_1())
               : ChooseLayout("BoxGachaResult", STR_TABLE::EVENT_REWARED_INFO_2());
    co_await ResultStep();
  } else {
    ChooseLayout("BoxGachaResultList",
                 MasterData::Texts().get_box_gacha() + "|" + STR_TABLE::EVENT_REWARED_INFO_1());
    co_await ListResultStep();
  }
  co_await WaitForAnswer();
  co_await Close(m_Window);
  // The parent is the layout that ChooseLayout switched on. Left on, it would still be there when
  // a later draw uses another one.
  m_Window->GetNode()->Parent()->SetActive(false);
}

void BoxGachaResultDialog::ChooseLayout(const char* name, std::string info) {
  const Ref<Node> layout = Need(Format("UICanvas/RectMask/{0}", name));
  layout->SetActive(true);
  m_Window = layout->Need<Animator>("window_011");
  m_Window->Need<Label>("label/txt_Title")->SetText(MasterData::Texts().result_lottery());
  // A "|" marks a line break; the list's text in Drive is joined with one.
  m_Window->Need<Label>("txt_Info")->SetText(ReplaceAll(std::move(info), "|", "\n"));
  m_Window->Need<Caption>(AGAIN)->SetText(STR_TABLE::GACHA_TXT_ONCE_AGAIN());
  // All three are bound but stay hidden until SetDrawButton, so they cannot be pressed while the
  // icons are still appearing. The comparison with AGAIN is one of addresses, which works because
  // the loop runs over these same arrays.
  for (const char* button : {AGAIN, OK, OK_ALONE})
    BindButton(m_Window->GetNode(), button, result, button == AGAIN ? Result::AGAIN : Result::OK)
        ->GetNode()
        ->SetActive(false);
  m_Window->Need("txt_Info")->SetActive(false);
}

// Offers either the pair of again and OK, or the single OK in its own place.
void BoxGachaResultDialog::SetDrawButton(bool isRunOk) {
  m_Window->Need(AGAIN)->SetActive(isRunOk);
  m_Window->Need(OK)->SetActive(isRunOk);
  m_Window->Need(OK_ALONE)->SetActive(!isRunOk);
  m_Window->Need("txt_Info")->SetActive(true);
}

// The prize may be missing from the master data, so callers ask IsKnown before relying on its
// details.
BoxPrize BoxGachaResultDialog::Prize(int index) const {
  return BoxPrize(MasterData::Find(&MasterData::mBoxGachaDrop, m_BoxGachaResult[index].m_PrizeId));
}

Step BoxGachaResultDialog::WaitForAnswer() {
  while (result == Result::NONE && !Util::IsPressEscape()) {
    // A tap on an icon only stores its index, and the detail is opened here, where it can be
    // awaited. Taps made while the icons appear are kept until this loop starts. Items and unknown
    // prizes open nothing.
    if (selectedIconIndex_) {
      if (const BoxPrize prize = Prize(*selectedIconIndex_); prize.IsCard() && prize.IsKnown())
        co_await CardDetailStep(prize.id);
      selectedIconIndex_.reset();
    }
    co_await NextFrame();
  }
  PlaySe(Se::CHOICE);
}

Step BoxGachaResultDialog::CardDetailStep(int card_id) {
  PlaySe(Se::CHOICE);
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  detail->SetOwnedOrPlain(card_id);
  co_await DriveSubScene(detail);
}

// --- As pictures ---

Ref<Node> BoxGachaResultDialog::Icon(int index) const {
  // Icons are numbered from 1 in the layout: index 0 is BoxGachaResultIcon_1.
  return m_Window->Need(Format("BoxGachaResult/BoxGachaResultIcon_{0}", index + 1));
}

void BoxGachaResultDialog::SetGachaResultItem(int index) {
  constexpr int PLAIN_DIGITS = 3;
  constexpr float DIGIT_WIDTH = 17, PLATE_ENDS = 36;
  const Ref<Node> icon = Icon(index), plate = icon->Need("ItemNum");
  const auto choose = [this, index] { selectedIconIndex_ = index; };
  icon->Need<UIOCommonButton>("IconButton")->SetOnClick(choose).SetOnHold(choose);
  // Both stay off until AppearIconEffect, which shows the number a moment after the icon.
  icon->SetActive(false);
  plate->SetActive(false);
  const BoxPrize prize = Prize(index);
  if (!prize.IsKnown()) return;
  icon->Need<ImageControl>("IconButton/imgctl_006")
      ->Change(prize.IsCard() ? prize.rarity : GachaIcon::ITEM_FRAME);
  LoadAddressableTexture(OwnLoader(), icon->Need<RawImage>("IconButton/Icon"), prize.icon);
  const int count = m_BoxGachaResult[index].m_Itemqty, digits = Util::DigitNumber(count);
  // Up to three digits fit the plate as it is. For 1234 the width is 17 × 3 + 36 = 87.
  if (digits > PLAIN_DIGITS) plate->SetWidth(DIGIT_WIDTH * static_cast<float>(digits - 1) + PLATE_ENDS);
  TextExtensions::SetScaledText(*plate->Need<Label>("txt_ItemNum_5"), Format("×{0}", count));
}

Step BoxGachaResultDialog::AppearIconEffect(int index) {
  const Ref<Node> icon = Icon(index), button = icon->Need("IconButton");
  const Ref<ParticleSystem> burst = button->Need<ParticleSystem>("ef_gacha_normal/Particle System");
  // The burst belongs to another camera than the button, so the button's place on the canvas is
  // converted into that camera's world.
  burst->GetNode()->SetPosition(Util::CanvasToWorld(*button, *m_UICamera, *Need("UICanvas"), *m_EFCamera));
  icon->SetActive(true);
  burst->Play();
  PlaySe(Se::GET_ITEM);
  button->Get<Animator>()->Play("Appear", 0);
  co_await Seconds(COUNT_DELAY);
  // Cards are shown without a number.
  icon->Need("ItemNum")->SetActive(!Prize(index).IsCard());
}

Step BoxGachaResultDialog::ResultStep() {
  const int last = static_cast<int>(m_BoxGachaResult.size()) - 1;
  for (int index = 0; index <= last; ++index) SetGachaResultItem(index);
  co_await Open(m_Window);
  co_await Seconds(BEFORE_ICONS);
  // All but the last are started without waiting, 0.07 seconds apart, so their effects may
  // overlap; with ten prizes the last starts about 0.63 seconds after the first. It is awaited, so
  // the buttons come after it. A single prize skips this loop.
  for (int index = 0; index < last; ++index) {
    StartRoutine(AppearIconEffect(index));
    co_await Seconds(ICON_INTERVAL);
  }
  co_await AppearIconEffect(last);
  co_await Seconds(AFTER_ICONS);
  SetDrawButton(RunOk);
}

// --- As a list ---

void BoxGachaResultDialog::SetResultListInfo() {
  resultListInfo.clear();
  for (int index = 0; index < std::ssize(m_BoxGachaResult); ++index) {
    const BoxPrize prize = Prize(index);
    const auto same = std::ranges::find_if(resultListInfo, [&](const BoxPrize& listed) {
      return listed.kind == prize.kind && listed.name == prize.name;
    });
    // Prizes of the same kind and name share a row: counts of 5 and 10 become 15. Unknown prizes
    // are never merged, and each keeps a row of its own.
    if (prize.IsKnown() && same != resultListInfo.end()) {
      same->count += prize.count;
    } else {
      resultListInfo.push_back(prize);
    }
  }
}

Step BoxGachaResultDialog::ListResultStep() {
  SetResultListInfo();
  // The list offers only OK, whatever SetDrawRunButton was told.
  SetDrawButton(false);
  ScrollView.Show(m_Window->Need("ScrollV/ScrollV"), gachaResultList, resultListInfo.size(),
                  [this](GachaResultList& row, int item) {
                    // Rows read from the member by index, so resultListInfo must stay unchanged
                    // while the list is shown.
                    const BoxPrize& prize = resultListInfo[item];
                    const bool isCounted = prize.IsKnown() && prize.count >= 1;
                    row.Show(OwnLoader(), prize.IsKnown() ? prize.kind : 0, prize.id, prize.name,
                             isCounted ? Format("×{0}", Util::CammaText(prize.count)) : "");
                  });
  co_await Open(m_Window);
}

}  // namespace game
