// A new player says who they are, what the heroine is called and when she was born.
#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/DialogScene.h"

namespace game {

class NumberScroll;
class UIOCommonButton;

class NameEntry : public DialogScene {
 public:
  enum class Result { NO_CHANGE = 0, CHANGE = 1 };
  // What the drums turn: both count from 0.
  enum Month {
    JANUARY,
    FEBRUARY,
    MARCH,
    APRIL,
    MAY,
    JUNE,
    JULY,
    AUGUST,
    SEPTEMBER,
    OCTOBER,
    NOVEMBER,
    DECEMBER
  };
  enum class DayMax { FEBRUARY = 28, THIRTY = 29, THIRTYONE = 30 };

  Result m_Result = Result::NO_CHANGE;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  void BindInput(engine::InputField& field, std::string& name, int limit);
  void SetDayScrollMax(int month);
  void SetScrollPos(bool isActive30, bool isActive31, DayMax max);
  void RestDrums();
  bool AreNamesAllowed() const;
  Step Decide();                    // on OK
  StepOf<bool> NameEntryConnect();  // whether the server has taken the names

  Ref<engine::Animator> m_Anim;
  Ref<engine::InputField> m_UserNameInput, m_FamilyNameInput, m_FirstNameInput;
  Ref<UIOCommonButton> m_OkButton, m_CancelButton;
  Ref<NumberScroll> m_MonthScroll, m_DayScroll;
  Ref<engine::Node> m_Number30, m_Number31;
};

}  // namespace game
