/*
 * Fetches the quest data that UserData lacks, one call after the other, and stores each reply
 * there before the next call goes out.
 */
#include "game/frame/QuestData.h"

#include "game/frame/ScreenParts.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"

namespace game {

StepOf<bool> FetchQuestData() {
  UserData& user = *UserData::Get();
  DBConnect& connect = *DBConnect::Get();
  // Read once before the first wait, so the result tells what was missing at the start: with only
  // the campaigns stale, one call goes out and the answer is true.
  const bool needsQuests = !user.m_IsLoadQuestList(), needsCards = !user.m_IsLoadCardList,
             needsPieces = !user.m_IsLoadBgmList, needsCampaigns = user.m_NeedUpdateGeneralCampaign();
  if (needsQuests) user.LoadQuestListDB(co_await Checked(Connecting(connect.GetQuestList())));
  if (needsCards) user.LoadCardPanelListDB(co_await Checked(Connecting(connect.GetCardPanelList())));
  if (needsPieces) user.LoadBattleBgmDB(co_await Checked(Connecting(connect.Quest_GetQuestBgmList())));
  if (needsCampaigns)
    user.LoadGeneralCampaignListDB(co_await Checked(Connecting(connect.GetGeneralCampaignList())));
  co_return needsQuests || needsCards || needsPieces || needsCampaigns;
}

}  // namespace game
