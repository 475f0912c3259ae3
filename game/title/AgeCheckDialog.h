// Asks for the year and month of birth, and again whether they are right. The caller keeps them.
#pragma once

#include "game/shop/ShopDialogBase.h"
#include "game/ui/DialogScene.h"

namespace game {

class NumberScroll;
class UIOCommonButton;

class AgeCheckDialog : public DialogScene {
 public:
  // Each ..._ESC waits for the player, with its panel open.
  enum class STEP {
    NONE,
    CHECK_INIT,
    CHECK_BACK_INIT,
    CHECK_OK,
    CHECK_ESC,
    CHECK_CANCEL,
    CONFIRM_INIT,
    CONFIRM_OK,
    CONFIRM_CANCEL,
    CONFIRM_ESC,
    RESULT_INIT,
    RESULT_OK,
    RESULT_ESC
  };

  int ResultYear = 0, ResultMon = 0;  // 0 when the player has not answered

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  struct Panel : ShopDialogBase {
    Panel() = default;
    explicit Panel(const Ref<engine::Node>& part);
    Ref<engine::Node> window;
  };
  struct CheckDialog : Panel {  // the drums
    using Panel::Panel;
    void SetButton(SimpleFunc ok, SimpleFunc cancel);
    Ref<NumberScroll> YearScroll, DayScroll;  // the second one turns months
    Ref<UIOCommonButton> OkButton, CanselButton;
  };
  struct InputConfirm : Panel {  // repeats them
    using Panel::Panel;
    void setYearOrMonText(int year, int month);
    Ref<UIOCommonButton> Ok, Cancel;
    Ref<engine::Label> YearText, MonText;
  };
  struct ResultDialog : Panel {  // says that they are kept
    using Panel::Panel;
    void SetDialog(int year, int month);
    void SetButton(SimpleFunc ok);
    Ref<engine::Label> YearText, DayText;
    Ref<UIOCommonButton> OkButton;
  };

  void InitAgeCheck();
  Step MainStep();
  void SetStep(STEP step);
  SimpleFunc Requests(STEP step);

  InputConfirm inputConfirm;
  CheckDialog checkDialog;
  ResultDialog resultDialog;
  STEP m_Step = STEP::NONE;
  STEP ResStep = STEP::NONE;  // takes over at the end of the frame
  int YearVal = 0, MonVal = 0;
};

}  // namespace game
