// What the details of a card and of an assist card have in common: a window over the caller with the picture,
// the three values and two tabs.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class SupportUser;

class CardDetailBase : public NamePage {
 public:
  enum class DrawStatusType { STATUS = 0, SKILL = 1 };

 protected:
  DrawStatusType m_StatusType = DrawStatusType::STATUS;
  int m_SelectCardSlot = 0;
  int m_SelectCardID = 0;
  std::shared_ptr<const SupportUser> m_SupportUser;
};

}  // namespace game
