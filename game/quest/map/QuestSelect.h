// The quest tab: four tickets before a film. It opens the maps, the events and the trade shop over itself,
// and passes on who is on the way to one of them.
#pragma once

#include <optional>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/frame/ParallelScene.h"
#include "game/ui/SlideBar.h"
#include "game/util/Kinds.h"
#include "game/util/Table.h"

namespace game {

class QuestMapScene;
class UIOCommonButton;
struct MEventListOne;
struct MEventScheduleOne;

class QuestSelect : public ParallelScene {
 public:
  enum class MainExec {
    NONE = 0,
    RETURN = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    MAIN_QUEST = 4,
    LOCAL_QUEST = 5,
    EVENT_QUEST = 6,
    POINT_SHOP = 7,
    ERROR_LOCAL = 8,
    ERROR_EVENT = 9,
  };
  enum class SlideBarExec { NONE = 0, MAIN = 1, LOCAL = 2 };

  // The kinds of a banner's jump that lead through this tab.
  struct BannerJump {
    static constexpr int EVENT = 2, LOCAL_LIST = 5, LOCAL_CITY = 6, STAGE = 13, CHAPTERS = 14;
  };

  // --- QuestSelect.cpp: its parts, its life, what the player asks for ---

  Step StartDrive() override;
  Step Drive() override;
  bool IsCommonNotesActive() const override { return true; }
  Step EndDrive() override;
  void Release() override;
  void SlideInScreen() override {}
  void SlideOutScreen() override {}
  Step SlideIn_() override;
  Step SlideOut_() override;
  Step Wait_() override { co_return; }

  bool IsTapSlideBar(SlideBarExec own);  // the player wants the other map
  void SetActiveDraw(bool isActive);
  void SetTitle();
  void PlayBgm();

 protected:
  void SetUp() override;

 private:
  using Schedule = Row<MEventScheduleOne>;

  void InitMain();
  Step MainStep();
  Step EnterStep();
  Step ExecStep();
  Step ShowButtons();
  Step ReturnFromJump();
  Step TradeShopStep();

  // --- QuestSelectMaps.cpp: the maps, and the guide that leads to them ---

  Step QuestStep();
  Step MainQuestStep();
  Step CheckMapAsset(SimpleFunc OkFunc);
  template <class Map>
  Ref<Map> CreateMap(float depth);
  void OnMapOpened();
  void ShowOwnLook();
  void UnsealEventButton();

  Step TutorialStep();
  Step OneTimeHowToStep();
  Step Tutorial_NavigationQuest();
  Step Tutorial_NavigationLocalQuest();
  Step GuideTo(Ref<UIOCommonButton> button);

  // --- QuestSelectEvents.cpp: which event opens, the film, the markers ---

  Step EventStep();
  engine::StepOf<Schedule> PickEventStep(std::vector<Schedule> schedules);
  template <class Hub>
  Step EventHubStep(int schedule_id);

  void ShowBgMovie(bool restart);
  Step SetBgMovie(bool restart);
  void PrepareCompleted();
  Step MoviePlayStart();
  void MovieStop();
  void ReleaseMoviePlay();

  static bool IsCampaign(int questType, int stage_id);
  static bool IsEventSealed();
  static std::vector<Row<MEventListOne>> RunningEvents();
  void UpdateCampaign();
  void UpdateEventMarker();

  AssetLoader m_QuestSvrAssetMgr;
  Ref<engine::CanvasGroup> m_SceneCanvasGroup, m_MiddleRightCanvasGroup;
  Ref<engine::Camera> m_UICamera;
  Ref<engine::Canvas> m_UICanvas;
  Ref<engine::VideoPlayer> m_BgVideoPlayer;
  Ref<engine::RawImage> m_BgVideoTexture;
  Ref<engine::Animator> m_MiddleRightAnim, m_EventQuestMarkerAnim, m_EventQuestEventMarkerAnim;
  Ref<UIOCommonButton> m_MainQuestButton, m_LocalQuestButton, m_EventQuestButton, m_PointShopButton;
  Ref<engine::Node> m_MainQuestCampaignObj, m_LocalQuestCampaignObj, m_EventQuestCampaignObj, m_EventBadge;
  std::optional<SlideBar2> m_SlideBar;

  MainExec m_MainExec = MainExec::NONE;
  SlideBarExec m_SlideBarExec = SlideBarExec::NONE;
  Ref<SubScene> m_PrevMap;  // stays until the other one has opened
  engine::Routine m_BgMovie, m_MoviePlayStart;
};

using PressSlideBarFunc = engine::Callable<bool(QuestSelect::SlideBarExec own)>;

}  // namespace game
