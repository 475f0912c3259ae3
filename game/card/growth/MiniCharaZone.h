// The two small figures of the card scene: the heroine on the left, the card's character on the right.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "game/card/growth/ObjBase.h"
#include "game/figure/SpineControl.h"

namespace game::growth {

// Rows of the table of body motions.
namespace Motion {
inline constexpr int BOW = 1, BOW_GIRL = 2, HAPPY = 7, CHEER = 8, HAPPY_GIRL = 9, IDLE = 10, SURPRISE = 14,
                     WIN = 20, CLAP = 22, START = 23;
}

class MiniChara {
 public:
  static constexpr int FACE_NONE = 1, FACE_DEFAULT = 1, FACE_SMILE = 2, FACE_SURPRISED = 4;
  static constexpr int EMO_NONE = 100, EMO_EXCITED = 12;

  explicit MiniChara(Node& root);

  int chara_id = 0;
  bool isPlusPractice = false;  // an item has just been added

  // Without a figure nothing below does anything.
  void CreateSpine(CardMode cardMode, int chara, int costume_id, bool motion_flag);  // hidden until its entry
  void Release();
  void MiniCharaEntry();
  Step EntryEndCheck();
  void SetVisible(bool isVisible);
  void Update(float time, CardMode cardMode);

  void InitMotion(CardMode cardMode);
  void SetMotion(int motion_id, bool is_loop = false, float mtnTime = 0, int face_id = FACE_DEFAULT,
                 int Emo_index = EMO_NONE, bool isMepachi = true);
  void SetNextMotion(int motion_id, float mtnTime, bool isLoop) {
    nextMtns.push_back({mtnTime, motion_id, isLoop});
  }
  bool IsPlayEnd() const;
  bool IsEndMtn(int motion_id) const;

  void SetInstrumentsMotion(bool isRight);
  void SetInstrumentsIdle(bool isRight);
  void AddInstrumentsIdle(bool isRight);
  bool IsInstruments() const;

  void SetFace(int face_id);
  void FaceLock(int face_id);
  void FaceUnLock() { LockFaceNo = 0; }
  void SetEmo(int index) { ShowEmo(index, true); }
  void EndEmo(int index) { ShowEmo(index, false); }
  void SetEmocon(int id);
  void SetMessage(const std::string& message, float time);
  void CloseMessage();

  void AtachEffect(std::string_view resource);
  void PlayEffect();
  void DetachEffect();

 private:
  struct NextMtn {
    float timer_;
    int next_mtn;
    bool isLoop;
  };

  std::string_view Instrument(bool isRight) const;
  void Play(std::string_view motion, bool isLoop, std::string_view face, bool blinks);
  int PresentFace() const { return LockFaceNo >= 1 ? LockFaceNo : FACE_NONE; }
  void ShowEmo(int index, bool isShown);

  Ref<Node> Root_, miniChara_, parentSpine_, effectObj_;
  SpineControl::Pointer spine_;
  int spineID_ = -1;
  int LockFaceNo = 0;
  float MtnTime_ = 0;  // left of a timed motion
  bool isLoop_ = false;
  int isNowEmoId = EMO_NONE;  // goes with the present motion
  std::deque<NextMtn> nextMtns;
};

class MiniCharaZone {
 public:
  explicit MiniCharaZone(const Node& root);
  MiniCharaZone(const MiniCharaZone&) = delete;

  MiniChara leftChara_, rightChara_;
  Ref<Node> tapButton_;
  bool isMiniCharaTalkFlag = false;  // a talk was drawn and waits for the scene
  int miniCharaTalkID = 0;

  void MiniCharaTalkID(int slot);
  void TapChara();                                             // draws each talk once, then all of them again
  void SetMotion(int motion_id, int face_id, bool isMepachi);  // of both, once
  void SetLeftChara(int face_id, int motion_id, bool bLoop) { Set(leftChara_, face_id, motion_id, bLoop); }
  void SetRightChara(int face_id, int motion_id, bool bLoop) { Set(rightChara_, face_id, motion_id, bLoop); }
  void SetRightCharaMessage(int face_id, int motion_id, const std::string& message);
  void Reset();
  // True when the character has answered an added item.
  bool Update(float time, CardMode cardMode);
  void Release();

 private:
  static void Set(MiniChara& chara, int face_id, int motion_id, bool bLoop);

  int cardSlot_ = 0;
  std::vector<int> miniCharaTalk_;
};

}  // namespace game::growth
