// Pages that explain a part of the game. Screens open it through HowToPlayStep.
#pragma once

#include <vector>

#include "game/master/data/MHowToPlayData.h"
#include "game/ui/DialogScene.h"

namespace game {

class ImageControl;
class UIOCommonButton;

// Choose the pages before Drive: it reads the choice once at its start, so later calls do not
// change an open dialog.
class HowToPlay2 : public DialogScene {
 public:
  static void Describe(engine::Description& description);

  int m_PatternID = 0;

  void SetPatternID(int pattern_id) { m_PatternID = pattern_id; }
  void SetHelpData(int StartID, int EndID);  // these pages, whatever their patterns
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE = 0, CLOSE = 1, PREV = 2, NEXT = 3 };

  void InitLoad();
  void InitMain();
  Step MainStep();
  void TurnPage(int step);
  void UpdatePage();
  void LoadPagePicture();
  // An int, so that sums such as m_Page + step, which can be -1, are compared as signed numbers.
  int MaxPage() const { return static_cast<int>(m_List.size()); }

  engine::TemplatePtr r_CarouselObj;  // one dot
  Ref<engine::CanvasGroup> m_UICanvasGroup;
  Ref<engine::Animator> m_WindowAnim;
  Ref<engine::Label> m_TitleText, m_PageText, m_Text1, m_Text2;
  Ref<engine::RawImage> m_Image;
  Ref<UIOCommonButton> m_PrevButton, m_NextButton;
  // One dot for each row of m_List, under the same index.
  std::vector<Ref<ImageControl>> m_Carousels;

  int m_StartID = 0, m_EndID = 0;
  // Set by SetHelpData; from then on the two ids above count and m_PatternID does not.
  bool m_bHelpDialog = false;
  std::vector<Row<MHowToPlayDataOne>> m_List;
  // Index into m_List, from 0 to MaxPage() - 1; the player reads it as m_Page + 1.
  int m_Page = 0;
  MainExec m_MainExec = MainExec::NONE;
};

}  // namespace game
