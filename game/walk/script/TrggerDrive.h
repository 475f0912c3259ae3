// Runs a script on a walk. It is written like a story, but knows only a few commands: figures act and speak
// in a balloon, sounds play, and a whole story may come in between. Choices run their first case unasked.
#pragma once

#include "game/story/script/StoryTree.h"
#include "game/walk/WalkScene.h"

namespace game {

class WalkScene::TrggerDrive : public engine::Living, public WalkScriptOwner {
 public:
  using StoryData = SubEvent::StoryData;
  using MethodData = SubEvent::MethodData;
  using Command = SubEvent::child;

  explicit TrggerDrive(WalkScene& parent) : Parent(parent) {}
  ~TrggerDrive() override = default;

  // --- WalkValues.cpp: what the words of a script mean ---

  void CheckTextFilter(StoryData& storyData, std::string text_str, MethodData& data) override;
  bool CheckConditionAction(bool is_condition_proced, Command& c) override {
    return SubEvent::CheckConditionAction(is_condition_proced, c);
  }
  void SetReferData(const MethodData& data);
  std::string ExchangeMessage(StoryData& storyData, std::string_view text);  // the marks inside a page

  // --- WalkCommands.cpp: running it ---

  void SetStory(const StoryData& data);
  Step Drive();
  bool CheckFin() const override { return false; }  // nothing ends a run from outside
  bool CheckAllFin() const { return isAllFin_; }

 protected:
  WalkScene& Parent;

 private:
  // WalkValues.cpp
  bool CheckMethodName(const std::string& text, MethodData& data) const;
  bool CheckReferData(const std::string& text, MethodData& data) const;
  std::optional<std::string> ExchangeMark(StoryData& storyData, const std::string& name,
                                          const std::string& content);
  void CallSubEvent(StoryData& storyData, const Command& c);

  // WalkCommands.cpp
  Step StartSubEvent(StoryData* storyData);
  bool tag_segment(StoryData& storyData);
  Step ScriptDrive(StoryData* storyData);
  Step Execute(StoryData& storyData, const Command& c);
  Step ActionStep(const Command* c);
  Step TurnStep(const Command* c);
  Step WaitForFigures();
  Step BalloonStep(const Command* c);
  void OpenBalloon();
  Step ShotSeStep(const Command* c);
  Step WaitStep(const Command* c);

  // WalkMeeting.cpp
  Step StoryStep(const Command* c);

  std::shared_ptr<StoryData> mainStoryData_;
  bool isAllFin_ = false;
  std::string chara_name_one;  // on the balloon, in place of the talker's
};

// A meeting, from the heroine's arrival until the player has the street back.
class WalkScene::Trgger : public WalkScene::TrggerDrive {
 public:
  using TrggerDrive::TrggerDrive;

  bool isOn = false;  // one is due or runs
  bool isStarted = false, isEnd = true;
  int tag_id = -1;                        // the row of MWalkCharaSet of whoever is met
  int chara_id = -1;                      // the figure that came up
  int target_id = -1, target_index = -1;  // the figure that is met, and its slot

  void Init();
  void TriggerOn() { isOn = true; }
  Step Update();  // the whole meeting

 private:
  CharaList* Giver() const;  // whoever is met, if they have something to hand over
  void AddStory(const StoryData& data);
  Step RewardStep();
  Step ItemDialogStep(int item_id, int num);
  void EndMeeting();
};

}  // namespace game
