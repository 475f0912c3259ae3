/*
 * Turns what the player does into named events for the attribution, analytics and social services.
 * Most play methods narrow ids, levels or counts to the values that are counted, build a name and
 * hand it to SendEvent, whose tag bits choose the services and their prefixes. The first launch,
 * the daily login and entering the game are also checked against notes in the store, so they are
 * not repeated after a restart.
 */
#include "game/publisher/ThirdPartyEventHandler.h"

#include "engine/base/Date.h"
#include "engine/device/Services.h"
#include "engine/device/Store.h"
#include "game/card/data/CardRarity.h"

namespace game {
namespace {

constexpr int ZONE_SECONDS = 8 * 3600;

// The services know two events under names that end in this invisible sign.
constexpr char MARK[] = "\uFEFF";

constexpr int REGULAR_GACHA = 2000, FRIEND_GACHA = 1000, LAST_EVENT_GACHA = 20'000;
constexpr int HARD_STAGES = 100;
constexpr int TRAINING_MISSION = 50'000'013, DAILY_MISSION = 20'000'007;

bool IsBetween(int value, int low, int high) {
  return value >= low && value <= high;
}

// Notes the day under the key. False when it was noted already.
bool IsFirstToday(const char* key) {
  const std::string today = ThirdPartyEventHandler::GetDateTimeString();
  // Only the last day is kept and it is compared for equality, not order, so any other day counts
  // as new.
  if (store::Text(key) == today) return false;
  store::SetText(key, today);
  store::Save();
  return true;
}

}  // namespace

std::string ThirdPartyEventHandler::GetDateTimeString() {
  // The day changes at midnight in UTC+8, whatever the device's zone: 17:00 UTC on 1 March gives
  // the text for 2 March, ending in 0302.
  const DateTime day = DateTime::UniversalNow().AddSeconds(ZONE_SECONDS);
  return Format("{0:D4}{1:D2}{2:D2}", day.Year(), day.Month(), day.Day());
}

// --- The services ---

void ThirdPartyEventHandler::SendEvent(std::string_view name, int tags) {
  const std::string event(name);
  // The bits are independent: login with Attribution_qv and Social_fb set goes out twice, as
  // qv_login and fb_login.
  if (tags & Attribution_qv) SendAttributionEvent("qv_" + event);
  if (tags & Attribution_af) SendAttributionEvent("af_" + event);
  if (tags & Analytics_frb) SendAnalyticsEvent("frb_" + event);
  if (tags & Social_fb) SendSocialEvent("fb_" + event);
}

void ThirdPartyEventHandler::SendAttributionEvent(const std::string& name) {
  services::CountEvent("attribution", name);
}
void ThirdPartyEventHandler::SendAnalyticsEvent(const std::string& name) {
  services::CountEvent("analytics", name, 1);
}
void ThirdPartyEventHandler::SendSocialEvent(const std::string& name) {
  services::CountEvent("social", name);
}

// --- The start ---

void ThirdPartyEventHandler::FirstLaunchAfterInstall() {
  constexpr char KEY[] = "FirstLaunchAfterInstall";
  LogInfo(KEY);
  if (store::Has(KEY)) return;
  SendEvent("install_boot");
  // Noted only after sending, so an end of the process in between leads to a second event rather
  // than to none.
  store::SetNumber(KEY, 1);
  store::Save();
  LogInfo("{0}: Send", KEY);
}

void ThirdPartyEventHandler::CreateAccount() {
  SendEvent("complete_registration");
}

void ThirdPartyEventHandler::Login() {
  constexpr char KEY[] = "DailyLogin";
  // Has to come before IsFirstToday, which overwrites the old day with today's.
  LogInfo("[ThirdPartyEventHandler.Login] lasst login date: \"{0}\"", store::Text(KEY));
  if (!IsFirstToday(KEY)) return;
  LogInfo("[ThirdPartyEventHandler.Login] Login date update: \"{0}\"", store::Text(KEY));
  SendEvent("login");
}

void ThirdPartyEventHandler::EnterGame() {
  if (IsFirstToday("DailyEnterGame")) SendEvent("enter_main_scene");
}

void ThirdPartyEventHandler::FinishTutorial() {
  SendEvent("tutorial_completion");
}
void ThirdPartyEventHandler::SkipTutorial() {
  SendEvent("skip_tutorial");
}

// --- Play ---

void ThirdPartyEventHandler::PlayQuestInStage(int stageId) {
  constexpr int COUNTED = 9, FOR_ALL = 3;  // stages of either difficulty
  const bool isHard = stageId >= HARD_STAGES;
  const int stage = isHard ? stageId - HARD_STAGES : stageId;
  // Stage 103 becomes hard stage 3 and is sent with adTag_, 109 becomes hard stage 9 and goes to
  // attribution only. 10 and 100, which becomes 0, send nothing.
  if (!IsBetween(stage, 1, COUNTED)) return;
  SendEvent(Format(isHard ? "hard_quest_complete_{0}" : "quest_complete_{0}", stage),
            stage <= FOR_ALL ? adTag_ : Attribution_qv);
}

void ThirdPartyEventHandler::MissionClear(int missionId) {
  if (missionId == TRAINING_MISSION) SendEvent(std::string("training_quest_finish") + MARK, Attribution_qv);
  if (missionId == DAILY_MISSION) SendEvent(std::string("daily_quest_finish") + MARK, Attribution_qv);
}

void ThirdPartyEventHandler::LocalQuest(int stageId) {
  if (!IsBetween(stageId, 100'001, 100'008) && stageId != 100'099) return;
  SendEvent(Format("gather_level_{0}", stageId), Attribution_qv);
}

void ThirdPartyEventHandler::PlayerRankUp(int level) {
  // Every fifth level counts up to 50 and every tenth from 60 to 100, so 45 and 70 are sent but 55
  // and 65 are not.
  const bool counts = IsBetween(level, 5, 50) ? level % 5 == 0 : IsBetween(level, 60, 100) && level % 10 == 0;
  if (counts) SendEvent(Format("player_rank_{0}", level), Attribution_qv);
}

void ThirdPartyEventHandler::KakuseiSSRLevelCheck(int rarity, int before, int after) {
  if (rarity != CardRarity::SSR) return;
  // One rise may pass several levels, and each gets its event: from 2 to 4 sends 3 and 4. An
  // unchanged level sends nothing.
  for (int level = before + 1; level <= after; ++level) KakuseiSSRLevel(level);
}

void ThirdPartyEventHandler::KakuseiSSRLevel(int level) {
  if (IsBetween(level, 1, 7)) SendEvent(Format("KakuseiSSRLevel_{0}", level), Attribution_qv);
}

// --- Draws and the shop ---

void ThirdPartyEventHandler::BuyItemFromShop() {
  SendEvent("purchase", Attribution_qv);
}

void ThirdPartyEventHandler::LoginBouns_StartDash(int days) {
  if (IsBetween(days, 1, 7)) SendEvent(Format("start_dash_{0}", days), Attribution_qv);
}

void ThirdPartyEventHandler::GachaTicket(int gachaId) {
  // The regular id is tested first, since it also lies below LAST_EVENT_GACHA and would otherwise
  // be named as an event.
  const char* family = gachaId == REGULAR_GACHA ? "" : gachaId <= LAST_EVENT_GACHA ? "event_" : "birthday_";
  SendEvent(Format("{0}gacha_ticket", family), Attribution_qv);
}

void ThirdPartyEventHandler::GachaResult(int gachaId, int drawCount, int paidJewelPrice, int freeJewelPrice,
                                         int friendPointPrice) {
  // The friend draw has to leave before the family is chosen, because its id of 1000 would fall
  // under event_ as well.
  if (gachaId == FRIEND_GACHA) {
    if (drawCount == 10 && friendPointPrice == 1000) SendEvent("friend_gacha_10", Attribution_qv);
    if (drawCount == 10 && friendPointPrice == 0) SendEvent("friend_gacha_free_10", Attribution_qv);
    if (drawCount == 1) SendEvent("friend_gacha_1", Attribution_qv);
    return;
  }
  const bool isRegular = gachaId == REGULAR_GACHA;
  const char* family = isRegular ? "" : gachaId <= LAST_EVENT_GACHA ? "event_" : "birthday_";
  // The first match wins, so a single draw with both prices set counts as paid. Ten draws with
  // only a paid price match nothing and send no event.
  const char* draw = paidJewelPrice >= 1 && drawCount == 1    ? "paid_1"
                     : freeJewelPrice >= 1 && drawCount == 10 ? "free_10"
                     : freeJewelPrice >= 1 && drawCount == 1  ? "free_1"
                                                              : nullptr;
  // Ten draws at a free jewel price with id 2000 give gacha_free_10 under adTag_; with id 20001
  // they give birthday_gacha_free_10 for attribution only.
  if (draw) SendEvent(Format("{0}gacha_{1}", family, draw), isRegular ? adTag_ : Attribution_qv);
}

}  // namespace game
