// The way into the game: logos, the publisher's configuration, the account, the tap to start and, for a new
// player, terms and names. The game comes back here after every lost connection.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Label.h"
#include "engine/video/VideoPlayer.h"
#include "game/frame/SceneBase.h"
#include "game/server/calls/AccountCalls.h"

namespace game {

class UIOCommonButton;

class Title : public SceneBase {
 public:
  enum class TitleExec {
    NONE = 0,
    START = 1,
    MENU = 2,
    DEBUG_ACCOUNT_RESET = 3,
    DEBUG_TUTORIAL_END = 4,
    DEBUG_SOUND_TEST = 5,
    DEBUG_SPINE = 6,
    DEBUG_LOGIN_BONUS = 7,
    DEBUG_DEBUG_MENU = 8,
    DEBUG_WEB_VIEW = 9,
    DEBUG_OLD_ASSET_CLERA = 10
  };

  // Somebody calls out the title, and answers when the player taps.
  class TitleCallSet {
   public:
    explicit TitleCallSet(int voice) : m_TitleCall(voice), m_StartCall{voice + 1, voice + 2, voice + 3} {}
    std::string TitleCall() const;
    std::string StartCall() const;  // one of the three

   private:
    int m_TitleCall;
    int m_StartCall[3];
  };

  void OnStart() override;

 protected:
  void SetUp() override;

 private:
  // --- Title.cpp: the road ---
  void ResetGame();
  Step Drive();
  Step MainStep();
  Step SignInStep();  // all that the server has to say before a tap counts
  Step SetNotifyTokenStep();
  Step ConventionCheckDlg();
  StepOf<bool> NameEntryStep();  // whether the new player has names now
  Step ATTDialogStep();

  // --- TitleScreen.cpp: what is seen and heard ---
  Step PrepareMovie();
  Step LoadMusic();
  Step LogoStep();
  Step TitleStep();  // until the player taps to start
  Step MenuOpen();
  void InitTitle();
  void InitDialog();
  void UpdateShowID();
  void LoadTitleCall();
  Step Ask(std::string text, SimpleFunc OkFunc);

  // --- TitleDebug.cpp: the testers' panel, which the configuration shows ---
  void DebugSetUp();
  Step DebugStep(TitleExec exec);
  Step AccountReset();
  Step OldAssetClear();
  Step DebugTutorialEnd();
  Step LoginBonusReset();
  Step DebugMenu();
  Step WebViewTestStep();
  Step Tell(std::string text);

  // --- TitleAccount.cpp: who the player is. These only end when all went well ---
  Step LoginStep();
  Step CreateUser();
  Step Login();
  Step CheckSuspicionLevel();

  // --- TitleService.cpp: whether the service is open, and for this version ---
  using ServiceInfo = DBConnect::Result_GetServiceInfo;
  Step GetServiceInfo();
  Step GetServiceInfo2();
  Step MaintenanceInfo(ServiceInfo info);
  Step AppUpdate(ServiceInfo info);

  Ref<engine::VideoPlayer> m_TitleMovie;
  Ref<UIOCommonButton> m_StartButton, m_MenuButton, m_LogoSkipButton;
  Ref<UIOCommonButton> m_DebugOnButton;
  Ref<engine::Node> m_UICanvasObj, m_DebugObj, m_Invitation;
  Ref<engine::Node> m_LogoCanvasObj, m_LogoCationBaseObj, m_LogoTitleBaseObj, m_LogoBrenmarkBaseObj;
  Ref<engine::Label> m_ShowIDText, m_VersionText;
  Ref<engine::Camera> m_uiCamera, DLGCamera;
  Ref<engine::Node> DLGBackground;

  bool m_bAccepted = false;
  bool m_IsCreateUser = false;  // this visit has made an account
  bool m_IsPlayedTitleCall = false;
  bool m_IsLogoSkipped = false;
  bool m_IsMovieAwaited = false;
  std::string m_ATTDetailURL;  // empty: the dialog's own page
  TitleExec m_TitleExec = TitleExec::NONE;
  std::vector<TitleCallSet> m_TitleCallSet;
  std::string m_TitleCallVoiceID, m_StartCallVoiceID;
};

}  // namespace game
