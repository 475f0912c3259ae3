// The one object that lives as long as the process. It makes the services that every screen uses, and owns
// what lies over all scenes: the covers between two screens, the mark that the connection is at work, the
// small download window, and the notes about new titles.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/base/Step.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/server/CallState.h"
#include "game/util/JSON2.h"
#include "game/util/ReserveFuncGroup.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace game {

class Gauge;
class IF_Downloader;
class SvrAssetManager;

class Root : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Step = engine::Step;
  using Node = engine::Node;

  static constexpr int FPS = 30;

  // The part of the screen without notches and round corners, in pixels.
  class VeldSafeArea {
   public:
    VeldSafeArea();  // as the device tells now
    explicit VeldSafeArea(engine::Rect area);
    bool getSafeMode() const;  // it is smaller than the screen
    engine::Rect GetSafeArea() const { return {x, y, wi, hi}; }
    float center_x() const { return x + wi * 0.5f; }
    float center_y() const { return y + hi * 0.5f; }
    float xMin() const { return x; }
    float yMin() const { return y; }
    float xMax() const { return x + wi; }
    float yMax() const { return y + hi; }

    float x = 0, y = 0, wi = 0, hi = 0;
  };

  class LoadingSmallWindow {
   public:
    LoadingSmallWindow() = default;
    explicit LoadingSmallWindow(Node* window);
    void SetActive(bool isActive);
    void SetGaugeValue(float value);  // 0 to 1
    void SetLoadingNumText(float value);
    void SetDLDataSize(std::int64_t dataSize, std::int64_t totalDataSize);

   private:
    using Labels = std::vector<Ref<engine::Label>>;
    static Labels LabelsBelow(Node* window, std::string_view path);
    static void SetAll(const Labels& labels, const std::string& text);

    Ref<Node> Tf;
    Ref<Gauge> m_Gauge;
    Labels LoadingNum, LoadingDataNum, LoadingDataTotalNum;
  };

  static void Describe(engine::Description& description);
  Root();
  ~Root() override;

  // --- Root.cpp: the start, the services, what runs each frame ---

  static bool IsRootBoot() { return root_ != nullptr; }
  static void RootBoot();  // for whoever is created without it: orders its scene
  static Root* Get() { return root_; }

  // Each loads for one area, and forgets it at once.
  std::shared_ptr<SvrAssetManager> m_RootSvrAssetMgr, m_CardSvrAssetMgr, m_QuestSvrAssetMgr,
      m_HomeSvrAssetMgr, m_GachaSvrAssetMgr, m_ShopIconSvrAssetMgr, m_SpineSvrAssetMgr;
  ReserveFuncGroup m_Reserve;
  VeldSafeArea veldSafeArea;

  // Whether passes are on sale, and what else the last call told.
  using SUBSC_STATE = CallState::SUBSC_STATE;
  static inline SUBSC_STATE& SUBSC_STATE_ = CallState::SUBSC_STATE_;
  static inline std::int64_t& CONNECT_TIME = CallState::CONNECT_TIME;

  // Switches for tests: all of a kind fail.
  bool AllConnectError() const { return CallState::m_AllConnectErrorFlag; }
  void SetAllConnectError(bool fail) { CallState::m_AllConnectErrorFlag = fail; }
  bool m_AllFileSizeErrorFlag = false, m_AllDLMovieErrorFlag = false;

  void LoadAccount();
  void ResetSafeArea() { veldSafeArea = VeldSafeArea(); }
  void ResetAsset();
  void Release();

  void OnCreated() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnAfterFrame() override;
  void OnPaused(bool paused) override;

  // --- RootFades.cpp: what hides the change from one screen to the next ---
  // The loading cover carries a mark; the title cover is one colour. They exclude each other, and stay as the
  // last call left them, also over a change of the scene.

  void FadeActive(bool isActive);
  void TitleFadeActive(bool isActive, float r = 0, float g = 0, float b = 0);
  void WipeActive(bool isActive);
  bool GetWipeActive() const;
  bool IsFade() const { return IsLoadingFade() || IsTitleFade(); }
  bool IsLoadingFade() const;
  bool IsTitleFade() const;

  static constexpr float FADE_TIME = 0.33f;
  Step FadeIn(float time = FADE_TIME);   // takes away the cover that is there
  Step FadeOut(float time = FADE_TIME);  // with the loading cover; nothing for a time of 0
  Step TitleFadeIn_(float time = FADE_TIME);
  Step TitleFadeOut(float time = FADE_TIME, float r = 0, float g = 0, float b = 0);
  Step FadeDummy();  // where a fade is expected and none is wanted
  Step WipeIn();     // ends covered
  Step WipeOut();

  // --- RootWindows.cpp: what lies over all screens ---

  void SetConnectingEffect(bool isActive);
  void UpdateDownloadWindow(const IF_Downloader& dlMgr);
  void HideDownloadWindow();
  void FpsActive(bool isActive);
  void SoundListActive(bool isActive);

  // Titles just won are shown one after the other, unless a screen holds them back.
  void SendAchievement(const JSON2Object& json, bool hold);
  void SendAchievement(int achievement_id, bool hold);
  void ResetAchievemetHold() { m_bAchievementHold = false; }
  void StopAddingNewCount() { m_AlreadyNewClearedList = m_AchievementList; }

  void SetSwipeActive(bool isActive);  // the sparks under a finger

 private:
  class Calls;  // what the player's state and the server's client ask of the screens

  static void ActiveFacebook();  // tells its event service that the game is in front
  void CreateServices();
  void BindWindows();
  Step FadeIn_(float time);
  void CheckLateReply();
  void UpdateAchievemet();
  void UpdateTapEffect();
  void PlaceTapEffect();
  void UpdateDebugPanels();

  static inline Ref<Root> root_;

  std::unique_ptr<Calls> m_Calls;
  Ref<Node> m_LoadingObj;
  Ref<engine::CanvasGroup> m_LoadingCanvasGroup;
  Ref<Node> m_FadeLoadingObj;  // the mark on the loading cover
  Ref<Node> m_FadeObj;
  Ref<engine::Image> m_FadeImage;
  Ref<Node> m_WipeObj;
  Ref<engine::Animator> m_WipeAnim;

  Ref<Node> ConnectingWaitEffect;
  Ref<engine::Animator> ConnectingCircleAnim;
  float ConnectingCircleNormTime = 0;  // where its circle stood when it was hidden
  bool m_IsConnecting = false;         // a screen has asked for the mark
  float m_ReplyWait = 0;               // seconds that the player has waited for the server
  LoadingSmallWindow m_LoadingSmall;

  Ref<engine::Animator> m_AchievementAnim;
  Ref<engine::Label> m_AchievementText;
  std::vector<int> m_AchievementList;
  std::vector<int> m_AlreadyNewClearedList;  // have been counted as new already
  bool m_bAchievementHold = false;

  engine::TemplatePtr r_TapEffectObj;
  Ref<Node> m_TapEffectLayer;
  Ref<engine::Camera> m_SwipeCamera;
  bool m_SwipeEffectActive = true;
  bool m_SwipeEmissionActive = false;
  bool m_SwipeTap = false;

  Ref<Node> m_FpsFrameObj, m_SoundListObj;
  Ref<engine::Label> m_FpsText, m_SoundListText;
};

}  // namespace game
