// The wheel of a bingo event and the sheet that its prizes stamp. The server draws; the screen only shows
// what has been drawn, and a tap hurries that.
//
// One class over several topics, with a source file for each, as the headings say.
#pragma once

#include "game/event/bingo/BingoParts.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"

namespace game {

class UIOCommonButton;

class BingoPlayScene : public SubScene, private bingo::LoadedSheet {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    ADD_DIA = 2,
    HEAL_STAMINA = 3,
    ROULETTE_PLAY = 4,
    ROULETTE_AUTO = 5,
    ROULETTE_SEALED_AUTO = 6,
    ZOOM = 7,
    DROP_LIST = 8,
    NEXT_SHEET = 9,
    SEALED_NEXT_SHEET = 10,
    REWARD = 11,
    HOW_TO_PLAY = 12,
  };
  struct RouletteResult {
    int m_Cnt = 0, m_GetPrize = 0;
    bool m_Ceiling = false;
    int m_BeforeLine = 0, m_AfterLine = 0;  // how many were complete
  };

  // --- BingoPlayScene.cpp: its parts, what they show, its life ---

  void SetCloseFunc(SimpleFunc func) { m_CloseFunc = std::move(func); }
  Step Drive() override;
  void Release() override;
  void OnUpdate() override;

 protected:
  void SetUp() override;

 private:
  using Node = engine::Node;
  using Animator = engine::Animator;

  // A window of the bus.
  struct BingoSheetOne {
    void IsGet(bool isGet);
    void FreeOpen(bool isOpen);
    void BingoAnim(bool plays) const;

    Ref<Node> m_Obj;
    bool m_IsGet = false;
  };
  // An eighth of the wheel.
  struct BingoRouletteOne {
    void IsGet(bool isGet) const;
    void SetActiveIcon(bool isActive) const;

    Ref<Node> m_Obj;
  };

  void BindButtons();
  bool InitEventData();
  bool UpdateEvent();
  Step InitMain();
  void SetRouletteIcon();
  void SetBingoSheet();
  void ShowSheet();
  static int CheckBingoLine();
  bool IsAutoSealed() const;
  void UpdateCounts();
  void UpdateNextSheetButton();
  void UpdateAutoButton();
  Step ChangeSheet();
  void FreeOpen();
  void LoadEventConfig();
  void SaveEventConfig() const;
  Step Fade(const char* state);

  // --- BingoPlaySteps.cpp: what the buttons ask for ---

  Step ExecStep();
  Step NoticeStep(std::string text);
  engine::StepOf<bool> AskServer(Step call);
  std::string LotteryItemName() const;
  Step AutoModeStep();
  Step SealedNextSheetStep();
  Step ZoomStep();
  Step RewardStep();
  Step NextSheetStep();
  Step SpinStep();
  Step RoulettePlayStep();
  engine::StepOf<bool> RoulettePlayConnect();  // false when the event is over
  bool ReadSpins(const JSON2Object& reply);

  // --- BingoPlayShow.cpp: the wheel, the prize, the lines ---

  void OfferSkip();
  void EndSkip();
  void ExecuteSkip();
  Step WaitForSeconds(float seconds);
  void Ring(std::string_view effect) const;  // unless the player hurries
  void PlayEffect(const char* name, const std::string& state);
  void HideEffects();
  void PlayButtonSkip(bool offersSkip);
  Step RewardSingleStep();
  Step RewardAutoStep();
  Step RouletteAutoStep();
  Step TurnWheel(int prize);
  Step Accelerate(float to, float seconds);
  void SetWheel(float angle);
  Step GetItemStep(int prize);
  Step PlayGetStamp(int cell);
  Step GetRouletteDropStep(Row<RewardBase> reward, bool isRoulette);
  Step PlayBingoSpineStep();
  Step BingoLightStep();
  Step PlayBingoCompleteSpineStep();

  // --- BingoPlayHost.cpp: who stands beside the wheel ---

  void CreateMainSDChara();
  void ReleaseMainSDChara();
  Step WaitSDChara();
  void SDCharaPlayMotion(std::string_view body, std::string_view face, bool isLoop);
  void SDCharaPlayMotion_Default();
  void SDCharaPlayMotion_Roulette();
  void SDCharaPlayMotion_GetItem();
  void SDCharaPlayMotion_Bingo();
  void SDCharaPlayMotion_Complete();
  Step AloneSDCharaWait();

  Row<MEventSchedule::One> m_EventSchedule;
  Row<MEventList::One> m_EventListOne;
  SimpleFunc m_CloseFunc;
  MainExec m_MainExec = MainExec::NONE;
  int m_RouletteCount = 0;  // on this sheet
  bool m_IsOpenNextSheet = false;
  // Kept in a file for each event.
  bool m_AutoMode = false, m_FreeOpen = false, m_IsReadHowToNextSheet = false;

  // The last reply.
  std::vector<RouletteResult> m_RouletteResult;
  std::vector<int> m_BeforeLines, m_AfterLines;
  int m_SpinSheetNum = 0;

  Ref<Node> m_UI, m_Wheel, m_Effects, m_Cover, m_Fore;
  Ref<UIOCommonButton> m_PlayButton, m_SkipButton, m_AutoButton, m_NextSheetButton;
  std::array<BingoSheetOne, bingo::CELLS> m_Cells;
  std::array<BingoRouletteOne, bingo::PRIZES> m_Parts;

  float m_Angle = 0, m_Speed = 0;  // degrees, and degrees a frame
  bool m_IsWheelSkipped = false;
  bool m_IsSkipResult = false;
  Ref<Animator> m_SkipSpine;  // the effect that a tap sends to its end

  SpineControl::Pointer m_MainChara;
  int m_SDCharaID = 0, m_SDID = 0;
  engine::Routine m_AloneSDCharaMotion;
};

}  // namespace game
