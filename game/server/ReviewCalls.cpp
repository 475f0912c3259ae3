/*
 * Handles the review prompt's data and the surveys. Requests go out through Call, ReceiveSurvey
 * stores the surveys of a reply in the shared member surveys, and GetSurveyURL builds the page
 * address for one survey and the current player.
 */
#include "game/server/calls/ReviewCalls.h"

#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"
#include "game/util/ConstData.h"

namespace game {

Step DBConnect::GetReviewInfo() {
  return Call(Prot::Review_GetReviewInfo);
}
Step DBConnect::SendReviewInfo(std::int64_t svrUnixTime, int type) {
  return Call(Prot::Review_SetReviewInfo, [=](JSON2Object& body) {
    body.putLong("lastcalltm", svrUnixTime);
    // A type of 0 or less leaves the key out altogether.
    if (type > 0) body.putInt("type", type);
  });
}

Step DBConnect::GetSurveyList() {
  return Call(Prot::Get_SurveyList);
}
Step DBConnect::StartSurvey(int id) {
  return Call(Prot::Start_Survey, Numbers{{"id", id}});
}
void DBConnect::ReceiveSurvey(const JSON2Object& json) {
  // A new list replaces the old one as a whole. A reply without surveyList leaves an empty list,
  // not a null pointer.
  surveys = std::make_shared<List<Surveys>>(ReadList(json, "surveyList", [](const JSON2Object& one) {
    return Surveys{one.getInt("id"), one.getLong("enddt")};
  }));
}
std::string DBConnect::GetSurveyURL(int id) {
  return Format("{0}html/survey.php?pl={1}&showid={2}&sid={3}", ConstData::webServer, PLATFORM,
                UserData::Get()->m_ShowID, id);
}

}  // namespace game
