// The common message dialog. Whoever opens it sets its kind and text, drives it, and reads the result;
// screens do so by the steps of SubScene.
//
// Its template holds a window for each family of kinds, of which one is shown.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/master/ConstText.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

class SimpleDialog : public DialogScene, public SimpleDialogKinds {
 public:
  using DialogType = SimpleDialogKinds::DialogType;

  // A window inside a template that comes and goes with an animation. Dialogs of other screens have theirs.
  class SimpleDialogBase {
   public:
    explicit SimpleDialogBase(engine::Node* root = nullptr) : tf(root) {}
    void SetActive(bool isActive);
    Step InAnim() const { return WindowAnim("In"); }
    Step OutAnim() const { return WindowAnim("Out"); }
    Step WindowAnim(std::string state) const;  // shows it first; ends at once without an animator

    Ref<engine::Node> tf;
    Ref<engine::Animator> anim;
  };

  void SetType(DialogType type);  // also the usual button texts: set others afterwards
  void SetText(std::string title, std::vector<std::string> lines);
  void SetText(const ConstText::DialogText& text);
  // An empty text leaves the button's own.
  void SetYesNoBtnText(std::string yes, std::string no);
  void SetOkBtnText(std::string text);
  void SetCommonBtnText(std::string text);
  void SetWindowHi(int height);  // of the window for messages; 0 and less: as it is
  void SetActiveBackGround(bool isActive);
  void SetFront();                                                   // before everything else
  void SetSvrAssetManager(std::shared_ptr<SvrAssetManager> loader);  // for the picture of a card or poster
  void SetCardId(int card_id, int image_no);                         // or a poster's id

  Step Drive() override;

  bool bDisableButton = false;  // the main button can be pressed but only says so
  bool isNoGolden = false;      // of a question that few say yes to: the main button says no
  FedeType FedeType_ = FedeType::IN_NORMAL;
  SubTitleType SubTitleType_ = SubTitleType::SUBTITLE;
  Result result = Result::NONE;        // an answer by the back key leaves it at that, but for stories
  bool isOptionSystem_Escape = false;  // the back key answered with no

 protected:
  void SetUp() override;

 private:
  struct Parts;  // where a window has what
  struct Window : SimpleDialogBase {
    Ref<engine::Node> frame;  // grows with the text
    Ref<engine::Label> title, info;
    Ref<UIOCommonButton> ok, cancel, third;  // those that it has
  };
  Window Bind(const Parts& parts) const;
  Window& WindowOfType();
  void Fill(Window& window);
  void PlaceButtons();
  void ShowCard();
  void ShowPoster();
  bool AnswerBack(const Window& window);

  Window dialog_base_, playInductionDialog_, reqOpenStory, eventEndDialog, cardIconDialog;
  DialogType dialogType_ = DialogType::NORMAL;
  std::string title_;
  std::vector<std::string> texts_;
  std::string okBtnText_ = "ＯＫ", noBtnText_, CommonBtnText_;
  std::shared_ptr<SvrAssetManager> svrAssetManager;
  int DialogCardId = 0;
  int DialogImageNo = 1;
};

}  // namespace game
