// The formation editor.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class FormationEdit : public NamePage {
 public:
  enum class Result { CANCEL = 0, START = 1, SKIP = 2, EVENT_END = 3 };
  enum class EditMode { BATTLE = 0, CARD_MENU = 1 };

  Result m_Result = Result::CANCEL;
  EditMode m_EditMode = EditMode::BATTLE;
  SimpleFunc m_CloseFunc;

  void SetEditMode(EditMode mode) { m_EditMode = mode; }
  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }
};

}  // namespace game
