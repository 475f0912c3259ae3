// A walk along a stage's street, in two halves. The heroine goes up to whoever is tapped, and a script says
// what happens then (script/TrggerDrive.h). The others stroll about and now and then play together.
//
//   const Ref<WalkScene> walk = CreateSubScene<WalkScene>();
//   walk->chapter_id = stage_id;
//   walk->SetList(&drawnBefore, nullptr);
//   co_await walk->Drive();   // then read m_CommonStatus
//
// Without a template it serves the quest map to draw who is there.
//
// Figures are named in three ways: by slot (0 is the heroine's), by the id of the small figure (chara_id),
// and by their row in MWalkCharaSet (walk_id). One class over many topics, with a source file for each.
#pragma once

#include <deque>
#include <optional>
#include <set>

#include "game/frame/SubScene.h"
#include "game/story/SubEvent.h"
#include "game/ui/SlideArea.h"
#include "game/util/Table.h"
#include "game/walk/WalkCharaList.h"
#include "game/walk/WalkParts.h"

namespace game {

struct MWalkCharaSetOne;

class WalkScene : public SubScene {
 public:
  class TrggerDrive;
  class Trgger;
  using WalkCharaList = game::WalkCharaList;
  using SetCharaOne = WalkCharaList::SetCharaOne;
  using Sides = WalkCharaList::Sides;
  using CharaList = WalkSlot;
  using Balloon = WalkBalloon;
  using GachaPointSelectCheck = WalkItemDialog;

  enum Location { LEFT = 1, RIGHT = 2 };
  static constexpr int CHARA_NUM = 11;  // in one half, with the heroine
  static constexpr int HEROINE = 0;     // her slot, and her figure

  WalkScene();
  ~WalkScene() override;

  // --- WalkScene.cpp: coming, changing halves, leaving ---

  int chapter_id = -1;  // the stage
  std::optional<WalkCharaList> walkCharaList;
  Location LoadLocationType = LEFT;

  void SetCharaList2(int chapter, const WalkCharaList* list);  // draws them, unless they are given
  void SetCharaList2(int chapter, bool fanFlag, int fan, bool debugFlag);
  void SetCharaListDBG(int chapter, const std::vector<int>& chosen, bool fanFlag, bool debugFlag);
  void SetList(const Sides* setCharaOnes, const WalkCharaList* list);

  void SetUpdate(bool updates) { isUpdate = updates; }
  void SetCameraSize(float halfHeight);                                  // of figures and street
  Step UIFadeIn(Ref<engine::Node> obj, Ref<engine::CanvasGroup> group);  // together with the screen
  Step UIFadeOut(Ref<engine::Node> obj, Ref<engine::CanvasGroup> group);

  Step Drive() override;
  void Release() override;
  void OnUpdate() override;
  void SetActiveThisScene(bool isActive) override;
  bool IsCommonTitleActive() const override;  // not during a meeting
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }

  // --- WalkSceneFigures.cpp: placing, moving and asking them. What names nobody changes nothing ---

  std::deque<CharaList> CharaLists;

  void SetMoveIndex(int slot, float x, float y, float speed, bool isReserved, int motion_id);
  void SetMove(int chara_id, float x, float y, float speed, bool isReserved, int motion_id);
  void SetMoveTarget(int chara_id, int target);
  void MoveInitPos(int slot, float speed);  // back to its spot
  void SetCharaPos(int slot, float x, float y) { CharaLists.at(slot).SetPos(x, y); }
  void SetMyCharaTargetPos(int slot, int target, float speed);  // up to its nearer side
  void MoveTagetPos(int slot, float speed, engine::Vec2 place, int direction);
  void npcMove(int slot);
  bool isMoveCheck(int slot) const;  // nobody is on the way to it

  enum class TurnTime { NOW, RESERVED, AT_ONCE };
  void SetCharaAttentionTurn(int slot, int target, float speed, TurnTime time = TurnTime::NOW);
  void SetCharaAttentionTurn2(int chara_id, int target_id, float speed, TurnTime time = TurnTime::NOW);
  void SetCharaIgnoreTurn(int chara_id, int target_id, float speed, TurnTime time = TurnTime::NOW);

  void SetMotion(int slot, int motion_id, int loopCount = 0);
  void SetCharaSigleAction(int chara_id, int action_id, int back_action_id);
  void SetCharaContinuationAction(int chara_id, int action_id);
  void SetCharaFace(int chara_id, int face_id);
  void SetCharaEmocon(int chara_id, int emocon_id);
  void SetCharaEmocon2(int walk_id, int emocon_id);
  void EraseCharaEmocon(int chara_id);
  void EraseCharaEmocon2(int walk_id);

  CharaList* GetChara(int chara_id);
  CharaList* GetCharaOne(int walk_id);
  int GetTalkIndex(int chara_id) const;  // its slot, or -1
  bool CheckMoveChara() const;
  bool CheckTurnChara() const;
  bool CheckActionChara() const;  // somebody does something that will end
  bool CheckSeCahnel(int channel) const;

  // --- WalkSceneSound.cpp: the music, and what the figures do by themselves ---

  static constexpr int ENDED = 1, CUT_OFF = 2;  // what a figure reports of its performance

  WalkHarmonyMake m_HarmonyMake;

  bool HMSCheck() const;  // somebody performs

  // --- What scripts keep from one meeting to the next ---

  using Variables = engine::OrderedMap<std::string, std::string>;
  Variables tempDict_;
  engine::OrderedMap<int, Variables> tempCharaDict_;
  std::string talk_chara_id;
  int max_chara_num_now = 2;

  void SetTempDict(const std::string& key, std::string text) { tempDict_.Set(key, std::move(text)); }
  void SetTempCharaDict(int chara_id, const std::string& key, std::string text) {
    tempCharaDict_[chara_id].Set(key, std::move(text));
  }

 private:
  enum class MainExec { NONE = 0, CLOSE = 1, ADD_DIA = 2, HEAL_STAMINA = 3, CHANGE_MAP = 4 };
  enum class SoundCheck { NONE = 0, BGM = 1, HMS = 2, END = 3 };

  // WalkScene.cpp
  void SetUp() override;
  WalkCharaList& OwnList(const WalkCharaList* model = nullptr);
  void BindControls();
  void AskForHalf(Location half);
  void ShowArrow();
  void MeasureSafeArea();
  Step MainStep();
  Step InitMain();
  Step TutorialStep();
  Step ExecStep();
  Step ChangeHalfStep();
  Step ChangeMap();
  Step LeaveStep();
  Step ReserveWait();
  void InitBg();
  void SetMapPos();
  void ReleasemBgAssetMgr();
  void StartMeeting();
  void SetStory(int type, int id, std::string args1, std::string args2);

  // WalkSceneFigures.cpp
  static constexpr float WALK_SPEED = 600, TURN_SPEED = 5;
  void CreateChara(Location location, bool isEntry);
  void AddChara(int slot, const SetCharaOne& who, engine::Vec2 place, int direction);
  void ReleaseChara();
  void SetChangePos(int slot);
  // The way out.
  engine::Vec2 GetChangePos(Location next) const { return next == RIGHT ? LeftInitPos : RightInitPos; }
  void SetItemGet();
  void SetDateEvent();
  void UpdateChara(int slot);
  void OrderButtons();
  void Arrive(CharaList& mover);
  StoryMiniChara* Figure(int slot) const;  // none unless it is shown
  std::vector<StoryMiniChara*> FiguresOf(int chara_id) const;
  template <class Test>
  bool AnyFigure(Test test) const;

  // WalkSceneSound.cpp
  std::string BgmFile() const;
  Step LoadBGM();
  void PlayBGM();
  void SetVolumeBGM();
  Step InitHMS(Location location);
  Step SoundActiveCheck();
  bool IsAtLeisure(const CharaList& slot) const;
  Step Decide(CharaList* slot);
  Step Perform(CharaList* slot, Row<MWalkCharaSetOne> row);
  Step CharaHMSPlay(CharaList* slot);
  Step InstJoint(CharaList* slot);
  int GetInstchara(int part) const;
  bool InstCheck();
  Step InstStop();
  Step InstCharaCheck();
  bool InstForcedStop();
  void Rest(CharaList& slot);

  MainExec mainExec_ = MainExec::NONE;
  bool isUpdate = true;  // figures move and think

  std::unique_ptr<Trgger> trgger;
  std::vector<std::unique_ptr<TrggerDrive>> storyList_;
  std::shared_ptr<SubEvent::StoryData> firstStoryData_;
  std::set<int> FaceChangeId, CharaMtnId, EmoteChangeCharaID;  // whom scripts have touched
  std::vector<Balloon> balloons;
  Ref<engine::Button> touchButton;
  bool TouchFlag = false;
  engine::Rect SafeRect;  // among the balloons

  Ref<UIOCommonButton> Left, Right;
  SlideArea WalkSlideArea;
  // Named after the half that the heroine enters there: the left one at its right end.
  Ref<engine::Node> LeftInitTf, RightInitTf;
  engine::Vec2 LeftInitPos{0}, RightInitPos{0};

  std::optional<WalkSeparateBg> m_SeparateBg;
  std::optional<GachaPointSelectCheck> gachaPointSelectCheck;
  Ref<engine::Camera> UICamera, DialogCamera, CharaCamera2;
  Ref<engine::Blur> UIBlur;

  std::vector<int> chara_instrument_id;  // whose stems were asked for
  bool LoadHMS = false;
  SoundCheck soundCheck = SoundCheck::NONE;
  engine::Routine m_Idle;

  AssetLoader m_SvrBgAssetMgr1, m_SvrBgAssetMgr2, m_SvrBgAssetMgr3, m_SoundSvrAssetMgr;
  std::unique_ptr<SubEvent::StorySoundManager> soundManager_;
};

}  // namespace game
