// People in a concert: pictures of those who play, and waist-up characters that come and go in time.
#include "game/assets/SvrAssetManager.h"
#include "game/story/script/CommandsWaistUp.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryConcertWUManager.h"

namespace game {
namespace {

using Manager = SubEvent::StoryCharacterManager;

Manager& Cast(Interpreter& story) {
  return *story.Scene().charaManager_;
}

// --- Those who play: one large picture. A reader who skips does not see it ---

class ShowPlayer : public TimedCommand {
  Lag FramesLost() const override { return {.beforeWait = 1, .beforeAct = 1}; }
  // The picture's name is kept in any case, but requested only when the reader is not skipping,
  // since Act would not show it.
  void Prepare(Interpreter& story) override {
    m_Picture = story.ExchangedText();
    if (!story.Scene().CheckSkip()) story.Host().svrAssetManager_->RequestSprite(m_Picture);
  }
  bool IsReady(Interpreter& story) override {
    return story.Host().svrAssetManager_->GetSpriteStatus(m_Picture) != SvrAssetManager::Status::REQUESTED;
  }
  Turn Act(Interpreter& story) override {
    // Asked again because a skip may have begun after Prepare requested the picture.
    if (!story.Scene().CheckSkip()) {
      story.Scene().conWUManager_->CommandDisp(m_Picture, story.Exchanged("透明度"), story.Exchanged("効果"),
                                               story.Exchanged("位置"));
    }
    return Turn::NEXT_FRAME;
  }
  std::string m_Picture;
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔表示", ShowPlayer);

// Act passes the manager of the large pictures to Command unless IsSkipped says otherwise, then
// gives up the rest of the frame. Subclasses supply Command and may override IsSkipped.
class PlayerCommand : public TimedCommand {
 protected:
  virtual void Command(Interpreter& story, SubEvent::StoryConcertWUManager& players) = 0;
  virtual bool IsSkipped(Interpreter& story) const { return story.Scene().CheckSkip(); }

 private:
  // Asks CheckSkip and not IsSkipped, so erasing, which still acts during a skip, does not wait
  // for its time then.
  bool KeepsTime(Interpreter& story) override { return !story.Scene().CheckSkip(); }
  Turn Act(Interpreter& story) override {
    if (!IsSkipped(story)) Command(story, *story.Scene().conWUManager_);
    return Turn::NEXT_FRAME;
  }
};

class MovePlayer : public PlayerCommand {
  void Command(Interpreter& story, SubEvent::StoryConcertWUManager& players) override {
    players.CommandMove(story.Exchanged("位置"), story.Exchanged("速度"));
  }
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔移動", MovePlayer);

class ErasePlayer : public PlayerCommand {
  void Command(Interpreter& story, SubEvent::StoryConcertWUManager& players) override {
    players.CommandErase(story.Exchanged("効果"));
  }
  bool IsSkipped(Interpreter&) const override { return false; }  // who came before the skip must not stay
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔消去", ErasePlayer);

// --- Waist-up characters ---

// Unlike "人物移動", nobody waits until they have arrived.
class MoveInConcert : public StoryCommand {
  Turn Run(Interpreter& story) override {
    Manager& cast = Cast(story);
    // While the cast cannot take the request the command comes back next turn, having read and
    // changed nothing.
    if (!cast.CheckRequest(Manager::TYPE_NONE)) return Turn::AGAIN;
    const auto who = WhoMoves(story);
    // If nobody can be found to move, the command ends quietly instead of trying again.
    if (!who) return Turn::NOW;
    const bool isSkip = story.Scene().CheckSkip();
    cast.SetCharaMove(*who, MoveOf(story), isSkip);
    // During a skip the stacked work is forced through at once, so the commands that follow find
    // the character already moved.
    if (isSkip) cast.CompulsionStackProc();
    return story.Done();
  }
};
STORY_COMMAND_CLASS("ＣＯＮ人物移動", MoveInConcert);

// Loads a waist-up face ahead and adds it to the cast. The face is worked out once, in Prepare, so
// that the request, the check and the showing all mean the same one.
class ShowFaceInTime : public TimedCommand {
  void Prepare(Interpreter& story) override {
    m_Face = FaceOf(story);
    StoryCharacter::RequestWU(*story.Host().svrAssetManager_, m_Face);
  }
  bool IsReady(Interpreter& story) override {
    return !StoryCharacter::IsWULoading(*story.Host().svrAssetManager_, m_Face);
  }
  Turn Act(Interpreter& story) override {
    Manager& cast = Cast(story);
    // IsReady only tells that loading has ended. A face that fails this check is given up before
    // the cast is asked, so it cannot keep the command waiting.
    if (!CheckFaceLoaded(story, m_Face)) return Turn::NOW;
    // Adding needs a free request of its own kind; until then Act is repeated, with the face kept
    // in m_Face.
    if (!cast.CheckRequest(Manager::TYPE_ADD)) return Turn::AGAIN;
    cast.RequestAddFace(m_Face, story.Exchanged("効果"), story.Exchanged("輝度"), story.Exchanged("表示比率"),
                        story.Exchanged("位置"));
    if (story.Scene().CheckSkip()) cast.CompulsionStackProc();
    return Turn::NOW;
  }
  std::string m_Face;
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔表示(旧)", ShowFaceInTime);

// Does the same as "ＣＯＮ人物移動" but in time. When nobody is found, a skip still forces through
// whatever the cast has stacked.
class MoveFaceInTime : public TimedCommand {
  Turn Act(Interpreter& story) override {
    Manager& cast = Cast(story);
    if (!cast.CheckRequest(Manager::TYPE_NONE)) return Turn::AGAIN;
    const bool isSkip = story.Scene().CheckSkip();
    if (const auto who = WhoMoves(story)) cast.SetCharaMove(*who, MoveOf(story), isSkip);
    if (isSkip) cast.CompulsionStackProc();
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔移動(旧)", MoveFaceInTime);

class EraseFaceInTime : public TimedCommand {  // whoever came first
  Turn Act(Interpreter& story) override {
    Manager& cast = Cast(story);
    // Who is to go is looked up only after the cast accepts a removal, so an earlier request has
    // been dealt with first.
    if (!cast.CheckRequest(Manager::TYPE_DEL)) return Turn::AGAIN;
    // A negative number means there is nobody to remove; 0 is a valid character. The command ends
    // normally either way.
    if (const int who = cast.GetCharaID(); who >= 0) cast.RequestDelChara(who, story.Exchanged("効果"));
    if (story.Scene().CheckSkip()) cast.CompulsionStackProc();
    return story.Done();
  }
};
STORY_COMMAND_CLASS("ＣＯＮ演奏顔消去(旧)", EraseFaceInTime);

}  // namespace
}  // namespace game
