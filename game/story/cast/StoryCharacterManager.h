// The waist-up characters on the stage: eight slots, where they stand, what faces they show and who talks.
//
// Commands ask for faces; what is asked for in a row is carried out together, over several frames. Another
// kind of request, or one that comes while a batch is running, brings that batch to its end at once.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/story/SubEvent.h"
#include "game/story/cast/StoryCharacter.h"

namespace game {

class SubEvent::StoryCharacterManager {
 public:
  using CharaEffect = StoryCharacter::CharaEffect;
  using MOVE_EFFECT = StoryCharacter::MOVE_EFFECT;
  using Vec2 = engine::Vec2;
  using Vec3 = engine::Vec3;
  using Color = engine::Color;

  enum ProcType { TYPE_NONE = 0, TYPE_ADD = 1, TYPE_DEL = 2, TYPE_CHANGE = 3, TYPE_SORT = 4 };
  static constexpr int DEFAULT_CHARA_NUM = 2, MAX_CHARA_NUM = 4, SLOT_NUM = 8;

  explicit StoryCharacterManager(SubEvent& scene);

  void Update();   // once a frame
  void Release();  // an empty stage, as at the beginning

  int max_chara_num_now = DEFAULT_CHARA_NUM;  // how many people may stand on the stage
  bool procFlag_ = false;                     // a batch is being carried out
  std::vector<int> talkCharaID_;              // who talks

  // --- StoryCharacterManager.cpp: requests. Texts are as scripts write them, empty when absent. ---

  void RequestAddFace(const std::string& faceId, const std::string& effect, const std::string& brightness,
                      const std::string& scale, const std::string& pos);
  void RequestDelChara(int charaId, const std::string& effect);
  void RequestAllDelFace(const std::string& effect);
  void RequestSort(int formation);
  bool CheckRequest(
      ProcType type) const;    // whether one of this kind can be made without breaking anything off
  void CompulsionStackProc();  // carries out what is pending, at once
  void SetStackFlame() { stackFlame_ = 1; }  // what is pending waits for one more frame

  // --- StoryCharacterManager.cpp: who is on stage; the first in the order of the slots ---

  int GetCharaNum() const;
  int GetCharaID() const;  // -1 on an empty stage
  StoryCharacter* GetChara(int charaId) const;

  // --- StoryCharacterPlaces.cpp: places, depth, moves. Times in seconds. ---

  // A place is written in two digits: how many stand in the row, and which of them from the left.
  Vec3 GetCharaPos(int formation, int index) const;
  static int GetFormationNo(int pos);
  static float GetFadeSec(CharaEffect effect);
  bool CheckAllErase() const { return Any(&StoryCharacter::eraseFlag_); }
  bool CheckAllBring() const { return Any(&StoryCharacter::bringFlag_); }
  bool CheckAllMove() const { return Any(&StoryCharacter::moveFlag_); }
  bool CheckAllJump() const { return Any(&StoryCharacter::jumpFlag_); }

  struct Move {
    std::string pos;  // a place, or two numbers
    MOVE_EFFECT effect = MOVE_EFFECT::NORMAL;
    float sec = 0.1f;
    int count = 1;
    float value = 0;
  };
  bool SetCenterMove(float sec);  // only of somebody who is alone
  // Who stands in that place leaves the stage.
  void SetCharaMove(int charaId, const Move& move, bool isSkip);
  // False when the character is not there.
  bool SetCharaJump(int charaId, int count, float interval, float sec, float height);
  bool SetCharaSlide(int charaId, int count, float width, float sec);
  bool SetCharaPendulum(int charaId, int count, float sec, float angle);

  // --- StoryCharacterTalkers.cpp: faces, talkers and voices ---

  void SetTalkChara(const std::string& id) { SetTalkChara(std::vector<std::string>{id}); }
  void SetTalkChara(const std::vector<std::string>& ids);
  void SetCloseEye(int charaId);
  void SetCloseEye();  // of all who talk
  void SetOpenEye(int charaId);
  void SetOpenEye();
  void SetMouthNormal(int charaId);
  void SetMouthDef(int charaId);
  void SetAccessory(int charaId, int no, bool on);
  void SetVoice(engine::Ref<engine::SoundSource> audio);  // the talkers' lips follow it
  void SetVoice(float seconds);
  void StopVoice();
  bool SetCharaEmocon(int charaId, int pattern);  // false when the character is not there
  bool SetCharaBalloonEmocon(int charaId, int balloonFace);
  void EndCharaEmocon(std::optional<int> charaId, int pattern);  // of everybody; -1 for any sign
  void SetBackGroundColor(int backGroundId, bool isMc);          // the light of the place on everybody

 private:
  struct CharaRequestData {
    int procID_ = 0;
    std::string faceID_;
    int charaID_ = 0;
    CharaEffect effect_ = CharaEffect::EFFECT_OVERLAP;
    Color brightness_{1, 1, 1, 1};
    float scale_ = 1;
    int pos_ = 0;  // 0 for none, -1 for a free one
    Vec2 posVec2_{0};
    int changeSlot_ = -1;  // who gives way to it, or is to go
  };

  static CharaEffect EffectOf(const std::string& word);
  template <class Work>
  void ForOnStage(Work work) const {
    for (const auto& chara : storyCharaDict_) {
      if (chara->isUse_) work(*chara);
    }
  }
  template <class Work>
  void ForChara(int charaId, Work work) const {
    ForOnStage([&](StoryCharacter& chara) {
      if (chara.charaID_ == charaId) work(chara);
    });
  }
  template <class Test>
  int Search(Test test) const {  // the first slot whose character passes, -1 for none
    for (int slot = 0; slot < SLOT_NUM; ++slot) {
      if (storyCharaDict_[slot]->isUse_ && test(*storyCharaDict_[slot])) return slot;
    }
    return -1;
  }
  bool Any(bool StoryCharacter::* flag) const;
  int SearchUnuseSlot() const;
  int SearchPosSlot(int posNo) const;
  int SearchCharaID(int charaId) const;

  void Begin(ProcType type);  // ends another batch first
  void EndStack();
  void ProcAdd();
  void StartAdd();
  void FinishAdd();
  void ProcDel();
  void FinishDel();
  void ProcSort();
  int SearchReplacedSlot(const CharaRequestData& request) const;
  bool IsSentAway(const StoryCharacter& chara) const;  // to another place, by the batch
  void DropExcess();
  bool IsReplaced(int slot) const;  // somebody of the batch takes its place
  void AssignSlots();
  void CreateNewChara(const CharaRequestData& request);
  void ReleaseLeaving();
  void ReleaseSlots();  // of all who are replaced or taken off
  int BlankPosNo(const CharaRequestData& request) const;
  bool IsBlank(int posNo) const;

  void SortChara(int formation);
  int FreePosNo() const;     // from the right
  void SortCharaPriority();  // gives everybody on stage a depth
  bool CheckPriority(const StoryCharacter& a, const StoryCharacter& b) const;
  int CheckTalkNo(int charaId) const;
  int SearchLowestPriority() const;  // who gives way, -1 for nobody
  void SetAllBring(bool isFade);
  void SetAllErase(bool isFade);

  void CloseEyesOfNewFaces();
  Color ConvBackGroundDependWuEffect(int talkBackGroundId) const;

  SubEvent& scene_;
  std::array<std::unique_ptr<StoryCharacter>, SLOT_NUM> storyCharaDict_;
  int formationCharaNum_ = 0;  // how many places the row has
  int formation_ = 0;          // the same, when the batch is done
  int procIdx_ = 0, stackFlame_ = 0;
  ProcType stackRequestType_ = TYPE_NONE;
  std::vector<CharaRequestData> stackRequestData_;
  std::vector<int> stackRequestCloseEyeCharaID;
  std::vector<int> m_Leaving;  // slots of those who had to make room
  bool sortFlag_ = false;      // the row changes: everybody goes, and comes back elsewhere

  std::vector<int> talkCharaIDList_;  // who has ever talked, the latest last
  int backGroundID_ = -1;
  bool isBackGroundMC_ = false;
};

// The size of a stage, without anybody on it.
struct SubEvent::StoryCharacter3Manager {
  static constexpr int MAX_CHARA_NUM = StoryCharacterManager::MAX_CHARA_NUM;
  SubEvent* scene_ = nullptr;
  int max_chara_num_now = StoryCharacterManager::DEFAULT_CHARA_NUM;
};

}  // namespace game
