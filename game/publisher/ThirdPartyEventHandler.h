// Tells the outside services that count what players do. One call for each moment that matters; it decides
// whether the moment counts, under which name and for which services:
//
//   attribution  "qv_..." and "af_..."     analytics  "frb_..."     social network  "fb_..."
//
// Nothing comes back, and nothing is reported when a service fails.
#pragma once

#include <string>
#include <string_view>

namespace game {

struct ThirdPartyEventHandler {
  enum EventTag { Attribution_qv = 1, Attribution_af = 2, Analytics_frb = 4, Social_fb = 8 };
  static constexpr int adTag_ = Attribution_qv | Attribution_af | Analytics_frb | Social_fb;

  // --- The start; once an installation, or once a day by the calendar eight hours east ---
  static void FirstLaunchAfterInstall();
  static void CreateAccount();
  static void Login();
  static void EnterGame();
  static void FinishTutorial();
  static void SkipTutorial();

  // --- Play. Only certain stages, missions and levels count ---
  static void PlayQuestInStage(int stageId);
  static void MissionClear(int missionId);
  static void LocalQuest(int stageId);
  static void PlayerRankUp(int level);
  static void KakuseiSSRLevelCheck(int rarity, int before, int after);  // limit breaks, each level gained
  static void KakuseiSSRLevel(int level);

  // --- Draws and the shop ---
  static void BuyItemFromShop();
  static void LoginBouns_StartDash(int days);
  static void GachaTicket(int gachaId);
  static void GachaResult(int gachaId, int drawCount, int paidJewelPrice, int freeJewelPrice,
                          int friendPointPrice);

  static void SendEvent(std::string_view name, int tags = adTag_);
  static void SendAttributionEvent(const std::string& name);
  static void SendAnalyticsEvent(const std::string& name);
  static void SendSocialEvent(const std::string& name);
  static std::string GetDateTimeString();  // the day that counts: 20240305
};

}  // namespace game
