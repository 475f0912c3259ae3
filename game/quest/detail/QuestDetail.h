// One node of a stage, named by UserData::m_SelectStage and m_SelectArea.
#pragma once

#include "game/deck/FormationEdit.h"
#include "game/frame/NamePage.h"

namespace game {

class QuestDetail : public NamePage {
 public:
  enum class QuestResult { CANCEL = 0, NORMAL = 1, RETRY = 2, EVENT_END = 3 };

  bool bItemQuest = false;
  SimpleFunc m_StartFunc, m_CloseFunc;
  QuestResult m_QuestResult = QuestResult::CANCEL;
  FormationEdit::Result m_QuestStartResult = FormationEdit::Result::CANCEL;

  void SetStartFunc(SimpleFunc func) { m_StartFunc = std::move(func); }
  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }
};

}  // namespace game
