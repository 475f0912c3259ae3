// The common message dialog. Whoever opens it sets its text and kind, drives it, and reads the result;
// screens do so by the steps of SubScene.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/frame/SubScene.h"
#include "game/master/ConstText.h"

namespace game {

class SvrAssetManager;

class SimpleDialog : public SubScene, public SimpleDialogKinds {
 public:
  using DialogType = SimpleDialogKinds::DialogType;

  void SetType(DialogType type);  // also the usual button texts: set others afterwards
  void SetText(std::string title, std::vector<std::string> lines);
  void SetText(const ConstText::DialogText& text);
  void SetYesNoBtnText(std::string yes, std::string no);
  void SetOkBtnText(std::string text);
  void SetCommonBtnText(std::string text);
  void SetWindowHi(int height);  // 0 and less: as it is
  void SetActiveBackGround(bool shown);
  void SetFront();                                                   // before everything else
  void SetSvrAssetManager(std::shared_ptr<SvrAssetManager> loader);  // for the picture of a card or poster
  void SetCardId(int card_id, int image_no);                         // or a poster's id

  Step Drive() override { return MainStep(); }
  Step MainStep();

  bool bDisableButton = false;  // the button can be pressed but only says so
  FedeType FedeType_ = FedeType::IN_NORMAL;
  SubTitleType SubTitleType_ = SubTitleType::SUBTITLE;
  Result result = Result::NONE;
  bool isOptionSystem_Escape = false;  // the back key answered with no

  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return false; }
  void SetActiveThisScene(bool) override {}
};

}  // namespace game
