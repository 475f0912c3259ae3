/*
 * Shows a run of picture pages that the player can leaf through and close. The caller picks a
 * pattern or a range of ids before Drive, which loads the rows, waits for the first picture and
 * then opens the window. Buttons only leave a request in m_MainExec, and the loop in MainStep acts
 * on it once a frame. A turn changes m_Page, from which UpdatePage redraws the texts, dots,
 * buttons and picture.
 */
#include "game/menu/HowToPlay2.h"

#include "engine/base/Log.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/ui/ImageControl.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr float DOT_PITCH = 32;
constexpr float LONG_TEXT_SPACING = 1.2f;  // from three lines on
constexpr int PICTURE_KEY = 1;

}  // namespace

ENGINE_COMPONENT(HowToPlay2);

void HowToPlay2::Describe(Description& description) {
  description.Field("dot", &HowToPlay2::r_CarouselObj);
}

void HowToPlay2::SetUp() {
  DialogScene::SetUp();
  m_Veil->GetNode()->SetActive(false);  // until the first picture is there
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas");
  // Stays transparent until InitMain, so a run that finds no pages ends without showing a window.
  m_UICanvasGroup->SetAlpha(0);
  m_WindowAnim = Need<Animator>("UICanvas/SafeArea/Window");
  m_TitleText = m_WindowAnim->Need<Label>("Title/TitleText");
  m_PageText = m_WindowAnim->Need<Label>("Title/PageText");
  m_Text1 = m_WindowAnim->Need<Label>("Text1");
  m_Text2 = m_WindowAnim->Need<Label>("Text2");
  m_Image = m_WindowAnim->Need<RawImage>("Image");
}

void HowToPlay2::SetHelpData(int StartID, int EndID) {
  m_StartID = StartID;
  m_EndID = EndID;
  m_bHelpDialog = true;
}

Step HowToPlay2::Drive() {
  InitLoad();
  if (m_List.empty()) co_return;
  while (m_Reserve.Any()) co_await NextFrame();
  co_await MainStep();
}

void HowToPlay2::InitLoad() {
  const MHowToPlayData& pages = *MasterData::Get()->mHowToPlayData;
  m_List = m_bHelpDialog ? pages.Get_Pattern(m_StartID, m_EndID) : pages.Get_Pattern(m_PatternID);
  if (m_List.empty()) LogWarning("There is no how-to pattern {0}", m_bHelpDialog ? m_StartID : m_PatternID);
  // The list is tested for emptiness again after this, because LoadPagePicture reads
  // m_List[m_Page] at once.
  MonthlyPassUtils::FixHowToPlayList(m_List);
  if (m_List.empty()) return;
  LoadPagePicture();
  for (int page = 0; page < MaxPage(); ++page) {
    const Ref<Node> dot = Instantiate(r_CarouselObj, m_WindowAnim->Need("Carousel"));
    // Centres the row of dots: with 4 pages they stand at -48, -16, 16 and 48.
    dot->SetLocalX(DOT_PITCH * (static_cast<float>(page) - static_cast<float>(MaxPage() - 1) / 2));
    m_Carousels.push_back(dot->Get<ImageControl>());
  }
}

void HowToPlay2::InitMain() {
  const Node* window = m_WindowAnim->GetNode();
  m_PrevButton = BindButton(window, "PrevButton", m_MainExec, MainExec::PREV);
  // Its disabled look reads "next", its normal one "close".
  m_NextButton = BindButton(window, "NextButton", m_MainExec, MainExec::CLOSE);
  // While more pages follow, the button is disabled, so the click that turns the page arrives here
  // and not through the binding above.
  m_NextButton->SetOnDisableClick([this] { m_MainExec = MainExec::NEXT; });
  BindButton(window, "SkipButton", m_MainExec, MainExec::CLOSE);
  m_UICanvasGroup->SetAlpha(1);
  // Starts at 1 because InitLoad has already loaded page 0. The others are requested before the
  // player reaches them.
  for (int page = 1; page < MaxPage(); ++page)
    OwnLoader()->RequestTexture(Address::HowToPlay(m_List[page]->imageID_));
  UpdatePage();
}

Step HowToPlay2::MainStep() {
  InitMain();
  m_Veil->GetNode()->SetActive(true);
  co_await Open(m_WindowAnim);
  // Drops clicks made while the window was still opening.
  m_MainExec = MainExec::NONE;
  while (m_MainExec != MainExec::CLOSE && !Util::IsPressEscape()) {
    // NONE and CLOSE cannot get this far, so whatever is not NEXT is PREV.
    if (m_MainExec != MainExec::NONE) TurnPage(m_MainExec == MainExec::NEXT ? 1 : -1);
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  }
  PlaySe(Se::CLOSE);
  co_await Close(m_WindowAnim);
}

void HowToPlay2::TurnPage(int step) {
  // A step past either end does nothing and makes no sound: from page 0, a step of -1 would give
  // -1.
  if (m_Page + step < 0 || m_Page + step >= MaxPage()) return;
  m_Page += step;
  PlaySe(Se::CATEGORY_OK);
  UpdatePage();
}

void HowToPlay2::UpdatePage() {
  const MHowToPlayDataOne& page = *m_List[m_Page];
  m_TitleText->SetText(page.title_);
  m_PageText->SetText(Format("{0}/{1}", m_Page + 1, MaxPage()));
  // Two bars make three lines, as in "a|b|c".
  if (std::ranges::count(page.text_, '|') >= 2) m_Text1->SetLineSpacing(LONG_TEXT_SPACING);
  m_Text1->SetText(ReplaceAll(page.text_, "|", "\n"));
  m_Text2->SetText(ReplaceAll(page.under_text_, "|", "\n"));
  for (int dot = 0; dot < MaxPage(); ++dot) m_Carousels[dot]->Change(dot == m_Page);
  m_PrevButton->GetNode()->SetActive(m_Page > 0);
  // With 3 pages the button is disabled on pages 0 and 1, where it means "next", and normal on
  // page 2, where it closes.
  m_NextButton->SetDisable(m_Page + 1 < MaxPage());
  LoadPagePicture();
}

void HowToPlay2::LoadPagePicture() {
  // All pages share one key, so the reservation of the page before has to go before the new one is
  // added.
  m_Reserve.RemoveKey(PICTURE_KEY);
  m_Reserve.Add(PICTURE_KEY, OwnLoader()->ReserveLoadTexture(
                                 Address::HowToPlay(m_List[m_Page]->imageID_),
                                 [this](const TexturePtr& texture) { m_Image->SetTexture(texture); },
                                 [this] { m_Image->SetTexture(nullptr); }));
}

}  // namespace game
