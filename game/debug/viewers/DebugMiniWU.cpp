// Pages through the small faces that stories show in their talk window.
#include "game/debug/kit/Stepper.h"
#include "game/debug/viewers/PictureViewer.h"
#include "game/debug/viewers/WordList.h"
#include "game/story/cast/StoryCharacter.h"

namespace game {

// The stepper and the list both lead to Select, which alone changes m_Index and loads the face.
// The list reads m_Index to mark its current row.
class DebugMiniWU : public PictureViewer {
  enum class MainExec { NONE, CLOSE, BGCOLOR };

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  void UpdateBgColor();
  void Select(int index);
  std::string NumberText(int index) const;

  MainExec m_MainExec = MainExec::NONE;
  // The conv of a word names the picture, and its def is the text shown as its name.
  std::vector<ScriptWord> m_Pairs;
  int m_Index = 0;
  bool b_BgColor = true;  // black
  Ref<EditList> m_List;
};

ENGINE_COMPONENT(DebugMiniWU);

void DebugMiniWU::SetUp() {
  PictureViewer::SetUp();
  m_List = m_AllObj->Need<EditList>("WUListScroll");
  BindButton(m_AllObj, "BgColorButton", m_MainExec, MainExec::BGCOLOR);
  BindButton(m_AllObj, "BackButton", m_MainExec, MainExec::CLOSE);
  BindStepper(m_AllObj->Need("Number"), [this](int step) {
    Select(WrappedIndex(m_Index, step, m_Pairs.size()));
    // Stepping can leave the visible part of the list, so the list follows. A click on a row needs
    // no scrolling and calls Select alone.
    m_List->ScrollTo(m_Index);
  });
}

Step DebugMiniWU::MainStep() {
  InitMain();
  // Needs the words that InitMain has gathered; with none, it returns without showing anything.
  Select(0);
  // Changing the background is the one command besides closing, so the callback does not look at
  // m_MainExec.
  return ServeCommands(m_MainExec, [this] {
    b_BgColor = !b_BgColor;
    UpdateBgColor();
  });
}

void DebugMiniWU::InitMain() {
  m_Pairs = ScriptWord::OfType(ScriptWord::FACES);
  // The script's faces come in several types; those that are not FACE_MINI are removed before rows
  // are numbered.
  std::erase_if(m_Pairs, [](const ScriptWord& word) {
    return StoryCharacter::GetType(word.conv) != StoryCharacter::FACE_MINI;
  });
  UpdateBgColor();
  std::vector<ScriptWord> lines;
  for (int i = 0; i < std::ssize(m_Pairs); ++i) lines.push_back({NumberText(i), m_Pairs[i].def});
  // The second callback compares with m_Index whenever it is asked, so the mark can move without
  // new rows being built.
  ShowWords(
      *m_List, lines, [this](int row) { Select(row); },
      [this](int row) { return row == m_Index ? EditRow::CURRENT : EditRow::PLAIN; });
}

void DebugMiniWU::UpdateBgColor() {
  SetText("BgColorButton/Text", b_BgColor ? "背景:黒" : "背景:白");
  Need<Camera>("CutinBg/BgCamera")->SetClearColor(b_BgColor ? Color{0, 0, 0, 1} : WHITE);
}

std::string DebugMiniWU::NumberText(int index) const {
  return Format("({0}/{1}) {2}", index, m_Pairs.size() - 1, m_Pairs[index].conv);
}

void DebugMiniWU::Select(int index) {
  if (m_Pairs.empty()) return;
  m_Index = index;
  SetText("Number/Text", NumberText(index));
  SetText("Number/Text_Name", m_Pairs[index].def);
  const Ref<RawImage> picture = m_Canvas->Need<RawImage>("MiniWUCanvas");
  // Clearing first means that a slow or failed load leaves the place empty instead of showing the
  // previous face under the new name.
  ClearPicture(picture);
  LoadAddressableTexture(OwnLoader(), picture, "wu_" + m_Pairs[index].conv);
}

}  // namespace game
