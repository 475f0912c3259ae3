#include "game/quest/detail/QuestAfterFriendOrder.h"

#include "game/player/SupportUser.h"
#include "game/player/TemporaryData.h"

namespace game {

ENGINE_COMPONENT(QuestAfterFriendOrder);

bool QuestAfterFriendOrder::IsDue() {
  const TemporaryData& run = *TemporaryData::Get();
  const std::shared_ptr<SupportUser>& guest = run.m_SelectSupportUser;
  return guest && guest->m_Type == SupportUser::Type::OTHER && !guest->m_IsOrderingFriend &&
         run.m_IsOrderableFriend && run.m_FrinedCnt < run.m_FrinedMax;
}

}  // namespace game
