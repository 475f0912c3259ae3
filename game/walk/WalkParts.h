// What a walk is put together from.
#pragma once

#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "game/battle/HarmonyMake.h"
#include "game/story/cast/StoryMiniChara.h"
#include "game/ui/SeparateBg.h"
#include "game/ui/SimpleDialog.h"

namespace game {

struct MWalkMapInitOne;

// A place for one figure, with the button that follows it.
class WalkSlot {
 public:
  explicit WalkSlot(engine::Node* tf);

  engine::Ref<engine::Node> obj;
  engine::Ref<engine::Button> bt;
  engine::Ref<engine::Node> sign;        // its part over the head, where a sign shows
  int chara_id = -1;                     // the small figure; 0 is the heroine
  int id = -1;                           // of MWalkCharaSet; the heroine has none
  int index = -1;                        // its own
  int target_index = -1;                 // of the slot that it walks up to
  float init_pos_x = 0, init_pos_y = 0;  // it wanders around here
  float wait_time = 0;                   // until it thinks of something to do
  bool isPush = false;
  bool isFanFlag = false;   // has an item to hand over
  bool isInstFlag = false;  // plays its instrument
  bool isInitMtn = false;   // has wandered once
  std::unique_ptr<StoryMiniChara> charaSpine;
  engine::Ref<engine::Node> charaSpineObj;

  bool IsShown() const { return charaSpine && obj->Active(); }
  void Init();
  void ChangeMapInit();
  void SetButton(int slot, int figure, float height);
  bool PushCheck() { return std::exchange(isPush, false); }
  void SetPos(float x, float y) { obj->SetLocalPosition({x, y, y}); }
  void SetButtonPos(engine::Vec3 feet);
  void CutPerformance();
  void Update(float time);
  void ReleaseSpine();
};

class WalkBalloon {
 public:
  explicit WalkBalloon(engine::Node* node);

  engine::Ref<engine::Node> obj, BalloonTriangle;
  engine::Ref<engine::Label> Name, Message;

  void SetActive(bool isActive) { obj->SetActive(isActive); }
  void SetName(const std::string& name);
  // Over somebody's feet, but no further out than `half` from the middle; its tail points at them.
  void PlaceOver(engine::Vec2 feet, float half);
};

// A street of two pictures side by side, of which each half of the walk shows a part.
class WalkSeparateBg : public SeparateBg {
 public:
  WalkSeparateBg(engine::Node* parentObj, float depth);

  bool InitMapLoad = false;

  void AllClear();
  void Load(const MWalkMapInitOne& map, ReserveFuncGroup& reserve, const Loader& top, const Loader& top2,
            const Loader& rest);
  void SetTopPos(int half);

 private:
  Ref<engine::Sprite> m_TopRender, m_Top2, m_Bot3, m_Bot4;
};

// Tells what somebody has handed over.
class WalkItemDialog : public SimpleDialog::SimpleDialogBase {
 public:
  explicit WalkItemDialog(engine::Node* root);

  engine::Ref<engine::RawImage> Icon;

  bool IsShown() const { return tf->Active(); }
  void SetItemText(std::string_view name);
  void SetItemNum(int num);
  engine::Step Update();  // until the player has closed it
};

class WalkHarmonyMake : public HarmonyMake {
 public:
  Step Load(int hms_id, Parts parts) {
    return HarmonyMake::Load(hms_id, std::move(parts), false, "Prefab/Battle/Sound/WalkHarmonyMake");
  }
};

}  // namespace game
