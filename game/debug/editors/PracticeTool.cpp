/*
 * Runs a window from opening to closing and sends its result only if it was left with OK. Drive
 * has the derived dialog fill its list, waits for the pictures, opens the window and loops until a
 * button or the back key ends it. BindWindow must have been called before Drive, since it supplies
 * the window and the list. Buttons leave their work in _pending, and the loop carries it out one
 * step at a time.
 */
#include "game/debug/editors/PracticeTool.h"

#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/player/Tables.h"
#include "game/util/ScreenPoints.h"

namespace game {

PracticeTool::Checkbox::Checkbox(Node& box) : node(&box), button(box.Need<UIOCommonSwitchButton>("")) {
  button->SetDragDistance(true);
}

void PracticeTool::BindWindow(Node* window) {
  m_BlurCamera->SetEnabled(false);
  _window = window->Need<Animator>("");
  _list = window->Need<EditList>("ScrollV");
  OnClick(window, "Btn_Cancel", Se::CANCEL, [this] { _isClose = true; });
  OnClick(window, "Btn_OK", Se::CHOICE, [this] {
    // Once the dialog is closing, OK no longer counts, so a tap on it after Cancel sends nothing.
    if (!_isClose) _isClose = _isOK = true;
  });
}

void PracticeTool::OnClick(Node* window, std::string_view path, const char* effect,
                           std::function<void()> action) {
  window->Need<UIOCommonButton>(path)->SetOnClick([effect, action] {
    PlaySe(effect);
    action();
  });
}

Step PracticeTool::Drive() {
  InitMain();
  co_await NextFrame();  // the rows ask for their pictures
  co_await Until([this] { return !m_Reserve.Any(); });
  PlaySe(Se::MENU);
  m_BlurCamera->SetEnabled(true);
  co_await Open(_window);
  while (!_isClose && !Util::IsPressEscape()) {
    // The request is taken out before it is awaited, so it runs once and a button may leave a new
    // one meanwhile.
    co_await std::exchange(_pending, {});
    co_await NextFrame();
  }
  // The back key leaves the loop without setting this flag. Setting it here keeps a late OK from
  // turning that exit into a Send.
  _isClose = true;
  // The back key also works while another window stands in for this one.
  const Ref<Node> window = _window->GetNode();
  for (const Ref<Node>& one : window->Parent()->Children()) one->SetActive(one == window);
  // Input is cut off while the closing animation plays.
  window->Get<CanvasGroup>()->SetTakesInput(false);
  co_await Close(_window);
  m_BlurCamera->SetEnabled(false);
  if (_isOK) co_await Send();
}

void PracticeTool::ShowChara(const Checkbox& box, int charaID) {
  const Row<MChara::One> chara = MasterData::Find(&MasterData::mChara, charaID);
  box.SetText("Name", chara ? chara->name : "");
  LoadAddressableMiniCharaIcon(OwnLoader(), box.node->Need<RawImage>("Icon"), charaID);
}

Step PracticeTool::Tell(std::string text, std::string title) {
  co_await SimpleDialogStep(DialogText(title, Split(text, "\n")));
}

std::vector<int> PracticeTool::PractisingCharas() {
  std::vector<int> ids;
  for (const Row<MChara::One>& chara : OrEmpty(MasterData::Get()->mChara).GetSortIDList()) {
    // The limit itself is included: a character whose id equals it is still listed.
    if (chara->IsDetailImplementation() && chara->chara_id <= MasterData::Texts().main_chara_id_limit())
      ids.push_back(chara->chara_id);
  }
  return ids;
}

}  // namespace game
