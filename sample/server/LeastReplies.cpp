// Calls without rules of their own: each gives the least that its reader accepts. A screen that needs more
// takes its calls out of this table and gives them rules.
#include "sample/server/Calls.h"

namespace sample {

namespace {

constexpr struct {
  int protocol;
  const char* reply;
} LEAST_REPLIES[] = {
    // Cards
    {Prot::Card_OpenAssistCardPanels, "{}"},
    {Prot::Card_GrowAssistCard, "{}"},
    {Prot::Card_LimitOverAssistCardByUsingItem, "{}"},
    {Prot::Card_OpenMaestroRoadForAssistCard, "{}"},
    {Prot::Account_SetProfile, "{}"},
    {Prot::Account_SetSupportAssistCard, "{}"},
    {Prot::Tutorial_PushMultiCards, "{}"},

    // Draws

    // Events
    {Prot::Event_GetEventPointRewardList, "{}"},

    // News and surveys
    {Prot::News_BigBannerCounter, "{}"},
    {Prot::Get_SurveyList, R"({"surveyList":[]})"},
    {Prot::Start_Survey, "{}"},
    {Prot::Notify_SetNotifyToken, "{}"},

    // Accounts of outside services, and moving to another device
    {Prot::Link_SetLinkFacebook, "{}"},
    {Prot::Link_CancelLinkFacebook, "{}"},
    {Prot::Link_RestoreLinkFacebook, "{}"},
    {Prot::Link_GetInfoFacebook, "{}"},
    {Prot::Link_SetLinkTwitter, "{}"},
    {Prot::Link_CancelLinkTwitter, "{}"},
    {Prot::Link_RestoreLinkTwitter, "{}"},
    {Prot::Link_GetInfoTwitter, "{}"},
    {Prot::Link_SetLinkGameCenter, "{}"},
    {Prot::Link_CancelLinkGameCenter, "{}"},
    {Prot::Link_RestoreLinkGameCenter, "{}"},
    {Prot::Link_GetInfoGameCenter, "{}"},
    {Prot::Link_SetLinkSignInApple, "{}"},
    {Prot::Link_CancelLinkSignInApple, "{}"},
    {Prot::Link_RestoreLinkSignInApple, "{}"},
    {Prot::Link_GetInfoSignInApple, "{}"},

    // The test menu
    {Prot::Debug_ResetCardParams, "{}"},
    {Prot::Debug_SetCardParamsMax, "{}"},
    {Prot::Debug_PushAssistCards, "{}"},
    {Prot::Debug_ResetAssistCardParams, "{}"},
    {Prot::Debug_DropCard, "{}"},
    {Prot::Debug_SetCeilingPt, R"({"addIDs":[]})"},
    {Prot::Debug_GetSubscriptionUpdateType, "{}"},
    {Prot::Debug_SetSubscriptionUpdateType, "{}"},
    {Prot::Debug_SetCharaCommu, "{}"},
    {Prot::Debug_ChangeBingoSheet, "{}"},
    {Prot::Debug_SetEventPt, "{}"},
    {Prot::Debug_ChangePrevSupportInfo, "{}"},
    {Prot::Debug_DebugSetLocalTime, "{}"},
    {Prot::Debug_DebugResetLocalTime, "{}"},
};

void GiveLeast(Call& call) {
  const auto place =
      std::ranges::find_if(LEAST_REPLIES, [&](const auto& least) { return least.protocol == call.protocol; });
  call.reply = Json::parse(place->reply);
}

const bool ALL = [] {
  for (const auto& least : LEAST_REPLIES) AnswerCall(least.protocol, GiveLeast);
  return true;
}();

}  // namespace

}  // namespace sample
