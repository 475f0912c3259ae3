/*
 * Runs a card window from opening to closing. Buttons do no work in their click: they leave a
 * MainExec value in m_MainExec, and the loop in MainStep picks it up on a later frame and awaits
 * its step before it looks at the next. Zoom and tabs are served here, other values go to the
 * derived class through ServeOwn. BindWindow has to run before MainStep, because it finds the
 * window, the cameras and the tabs that the rest relies on.
 */
#include "game/card/list/CardDetailBase.h"

#include "engine/ui/Controls.h"
#include "game/card/data/SkillOne.h"
#include "game/card/list/Node_card.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/player/TrainingElemBase.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Texts.h"

namespace game {

void CardDetailBase::BindWindow(std::string_view path, const char* statusTab, const char* statusPage) {
  RaiseCameras();
  m_Veil = Need<Animator>("Camera");
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_BlurCamera->SetEnabled(false);
  m_Window = Need<Animator>(path);
  const Node* window = m_Window->GetNode();
  BindButton(window, "Btn_OK/button_036_normal", m_MainExec, MainExec::RETURN);
  BindButton(window, "Card/ZoomButton", m_MainExec, MainExec::ZOOM);
  // The place in m_Tabs must equal the value of DrawStatusType, 0 for STATUS and 1 for SKILL,
  // because SetTab compares the two.
  m_Tabs[0] = {BindButton(window, statusTab, m_MainExec, MainExec::TAB_STATUS), window->Need(statusPage)};
  m_Tabs[1] = {BindButton(window, "Tab/SkillButton", m_MainExec, MainExec::TAB_SKILL), window->Need("Skill")};
}

SubScene::AssetLoader CardDetailBase::Loader() {
  return Root::Get()->m_CardSvrAssetMgr;
}

void CardDetailBase::SetActiveThisScene(bool isActive) {
  m_UICamera->SetEnabled(isActive);
  Need<Canvas>("UICanvas")->SetEnabled(isActive);
}

void CardDetailBase::SetTab() {
  for (int index = 0; index < std::ssize(m_Tabs); ++index) {
    const bool isShown = index == static_cast<int>(m_StatusType);
    const auto& [button, page] = m_Tabs[index];
    button->Need("On")->SetActive(isShown);
    button->Need("Off")->SetActive(!isShown);
    button->SetActive(!isShown);
    page->SetActive(isShown);
  }
}

CardDetailBase::CardValues CardDetailBase::ValuesOf(const TrainingElemBase& card) {
  return {{card.MelodyBase(), card.RhythmBase(), card.HarmonyBase()},
          {card.Melody(), card.Rhythm(), card.Harmony()}};
}

void CardDetailBase::ShowValues(const CardValues& values) {
  for (std::size_t i = 0; i < VALUE_PARTS.size(); ++i) {
    const Ref<Node> part = m_Window->Need(VALUE_PARTS[i]);
    ShowCardValue(*part->Need<Label>("ValueText"), values.base[i]);
    // The plus is the part above the base: base 1200 and total 1500 show "+300".
    part->Need<Label>("PlusText")->SetText("+" + Util::CammaText(values.total[i] - values.base[i]));
  }
}

void CardDetailBase::ShowSkill(const Node& row, const SkillOne& skill, std::string_view name) {
  const Ref<RawImage> sign = row.Need<RawImage>("Icon");
  row.Need<Label>("SkillName")->SetText(name);
  row.Need<Label>("SkillInfo")->SetText(skill.LineInfo());
  // Emptied first, so that a skill without an icon (0) does not keep the one drawn before.
  ClearPicture(sign);
  if (skill.icon > 0) LoadAddressableSkillIconID(Loader(), sign, skill.icon);
}

// The cap is set in smaller type: level 40 of 60 becomes 40/<size="18">60</size>.
std::string CardDetailBase::WithCap(int level, int cap) {
  return Format("{0}/<size=\"18\">{1}</size>", level, cap);
}

Step CardDetailBase::WaitForPictures() {
  while (m_Reserve.Any()) co_await NextFrame();
}

Step CardDetailBase::WaitForZoomEnd(Ref<Node> canvas) {
  // Shared with the click handler, which stays on the button after this step has ended and its
  // locals are gone.
  const auto isTapped = std::make_shared<bool>(false);
  canvas->Need<Button>("BackButton")->SetOnClick([isTapped] { *isTapped = true; });
  do {
    co_await NextFrame();
  } while (!*isTapped && !Util::IsPressEscape());
  PlaySe(Se::CLOSE);
  canvas->SetActive(false);
}

Step CardDetailBase::MainStep() {
  SetTab();
  UpdateCardStatus();
  UpdateSkillEquip();
  PlaySe(Se::MENU);
  m_BlurCamera->SetEnabled(true);
  co_await Open(m_Window);
  OnOpened();
  co_await WaitForPictures();
  // Drops what was pressed while the window opened and its pictures loaded.
  m_MainExec = MainExec::NONE;
  while (m_MainExec != MainExec::RETURN && !Util::IsPressEscape()) {
    if (m_MainExec != MainExec::NONE) co_await Serve(m_MainExec);
    // Cleared after serving, so a press made during a step is dropped, RETURN included.
    m_MainExec = MainExec::NONE;
    co_await NextFrame();
  }
  PlaySe(Se::CHOICE);
  OnClosing();
  co_await Close(m_Window);
  m_BlurCamera->SetEnabled(false);
}

Step CardDetailBase::Serve(MainExec exec) {
  if (exec == MainExec::ZOOM) {
    PlaySe(Se::CHECK);
    co_await ZoomStep();
  } else if (exec == MainExec::TAB_STATUS || exec == MainExec::TAB_SKILL) {
    PlaySe(Se::TAB);
    m_StatusType = exec == MainExec::TAB_SKILL ? DrawStatusType::SKILL : DrawStatusType::STATUS;
    SetTab();
    // A change of tab redraws the skills but not the values, which UpdateCardStatus filled before
    // the window opened.
    UpdateSkillEquip();
  } else {
    co_await ServeOwn(exec);
  }
}

}  // namespace game
