// The stage of a concert: its clock, calls to the screen that hosts it, and the pictures that change in time.
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBoxWindowManager.h"
#include "game/story/stage/StoryMiniStillManager.h"
#include "game/story/stage/StoryStillManager.h"

namespace game {
namespace {

SvrAssetManager& Assets(Interpreter& story) {
  return *story.Host().svrAssetManager_;
}

// --- The clock ---

STORY_COMMAND("ＣＯＮ実行", [](Interpreter& story) {
  story.State().StartConcert();
  return Turn::NOW;
});
STORY_COMMAND("ＣＯＮ終了", [](Interpreter& story) {
  story.State().EndConcert();
  return Turn::NOW;
});

// Asks the concert clock again on each turn. With "12.5" it holds until concertTime_ reaches 12.5;
// text that is no number counts as 0, and a skip passes at once.
class WaitForClock : public StoryCommand {
  Turn Run(Interpreter& story) override {
    const float seconds = ReadFloat(story.Text()).value_or(0);
    return story.Scene().CheckSkip() || story.State().concertTime_ >= seconds ? Turn::NOW : Turn::AGAIN;
  }
};
STORY_COMMAND_CLASS("ＣＯＮ待ち", WaitForClock);

// --- Calls to the hosting screen ---

template <SimpleFunc StorySubEvent::* CALL>
struct Cue : TimedCommand {
  // CALL is a pointer to a member of the host that holds a function, so one template serves all
  // four cues and a new one needs only an alias and a tag.
  Cue() : TimedCommand(MusicPlace::Of::ANY) {}
  Turn Act(Interpreter& story) override {
    (story.Host().*CALL)();
    return Turn::NOW;
  }
};
using StartPlaying = Cue<&StorySubEvent::performanceSTFunc_>;
using EndPlaying = Cue<&StorySubEvent::performanceEDFunc_>;
using StartField = Cue<&StorySubEvent::mfEffectSTFunc_>;
using EndField = Cue<&StorySubEvent::mfEffectEDFunc_>;
// Several tags share one class: the "ＣＯＮＭＣ" spelling makes the same call to the host as the plain
// one.
STORY_COMMAND_CLASS("演奏開始", StartPlaying);
STORY_COMMAND_CLASS("ＣＯＮＭＣ演奏開始", StartPlaying);
STORY_COMMAND_CLASS("演奏待機", EndPlaying);
STORY_COMMAND_CLASS("ＣＯＮＭＣ演奏終了", EndPlaying);
STORY_COMMAND_CLASS("ＣＯＮマエストロフィールド表示", StartField);
STORY_COMMAND_CLASS("ＭＦ表示", StartField);
STORY_COMMAND_CLASS("ＣＯＮマエストロフィールド消去", EndField);
STORY_COMMAND_CLASS("ＭＦ消去", EndField);

// The text has its placeholders exchanged and is then evaluated, so it may be more than a bare
// number; the integer result goes to the host.
class CardCue : public TimedCommand {
 public:
  CardCue() : TimedCommand(MusicPlace::Of::ANY) {}

 private:
  Turn Act(Interpreter& story) override {
    story.Host().cardEffectFunc_(story.Value(story.ExchangedText()).ansInt1_);
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("カード演出表示", CardCue);

// --- Places and stills ---

// The row of a picture that is to be fetched beforehand; none while the reader skips.
template <class Table>
auto RowToFetch(Interpreter& story, Table MasterData::* table) {
  // An unreadable number also yields null. The callers then leave m_Address empty, which their
  // IsReady takes as ready, so nothing waits for a picture that was not requested.
  const auto id = ReadInt(story.ExchangedText());
  return id && !story.Scene().CheckSkip() ? MasterData::Find(table, *id) : nullptr;
}

// Requests the sprite in Prepare so that loading does not delay the change itself. Act runs more
// than once: the first call starts the change, later ones wait for it to end.
class ChangePlace : public TimedCommand {
  Lag FramesLost() const override { return {.beforeWait = 1}; }
  void Prepare(Interpreter& story) override {
    const auto place = RowToFetch(story, &MasterData::mStoryTalkBackGroundConstData);
    if (!place) return;
    m_Address = Address::StoryBG(place->imageId_);
    Assets(story).RequestSprite(m_Address);
  }
  bool IsReady(Interpreter& story) override {
    // Any status but REQUESTED counts as ready. This tells that the request is over, not that the
    // sprite has arrived.
    return m_Address.empty() ||
           Assets(story).GetSpriteStatus(m_Address) != SvrAssetManager::Status::REQUESTED;
  }
  Turn Act(Interpreter& story) override {
    SubEvent::StoryBackGroundManager& places = *story.Scene().backGroundManager_;
    // The exchange returns false only on the first call, which goes on to show the place. Later
    // calls stop here and poll the manager, so the command is not given twice.
    if (std::exchange(m_IsShown, true)) return places.ShouldWait() ? Turn::AGAIN : Turn::NEXT_FRAME;
    const std::string id = story.ExchangedText(), effect = story.Exchanged("効果"),
                      brightness = story.Exchanged("輝度");
    const engine::Vec2 position = PositionOf(story.Exchanged("位置"));
    // During a skip the place is only noted on the skip stack, without its waiting time, and the
    // command ends without touching the manager.
    if (story.Scene().CheckSkip()) {
      story.SkipStack().SetBG(id, effect, brightness, position.x, position.y, false);
      return Turn::NOW;
    }
    // A missing "時間待ち" is passed on as -1, which keeps it apart from a written 0.
    places.CommandDispBackGround(id, effect, brightness, story.Number("時間待ち", -1), position.x, position.y,
                                 false);
    return Turn::AGAIN;
  }
  std::string m_Address;
  bool m_IsShown = false;
};
STORY_COMMAND_CLASS("ＣＯＮ背景切替", ChangePlace);

// Both start times are handed to the background manager together with the target, and the command
// ends at once without waiting for the movement. Times that are missing count as 0.
class MovePlace : public TimedCommand {
  Turn Act(Interpreter& story) override {
    const engine::Vec2 position = PositionOf(story.Exchanged("位置"));
    story.Scene().backGroundManager_->CommandMoveBackGround(story.Decimal("開始時間", 0),
                                                            story.Decimal("開始BGM時間", 0), position.x,
                                                            position.y, story.Decimal("移動時間", 0));
    return Turn::NOW;
  }
};
STORY_COMMAND_CLASS("ＣＯＮ背景移動", MovePlace);

// Works like the change of place, but fetches a texture instead of a sprite, and Act gives its
// command once without waiting for the still to finish appearing.
class ShowConcertStill : public TimedCommand {
  Lag FramesLost() const override { return {.beforeWait = 1}; }
  void Prepare(Interpreter& story) override {
    const auto still = RowToFetch(story, &MasterData::mStoryStillConstData);
    if (!still) return;
    m_Address = Address::StoryStill(still->imageId_);
    Assets(story).RequestTexture(m_Address);
  }
  bool IsReady(Interpreter& story) override {
    return m_Address.empty() ||
           Assets(story).GetTextureStatus(m_Address) != SvrAssetManager::Status::REQUESTED;
  }
  Turn Act(Interpreter& story) override {
    // The third value comes from "透明度" here, while places read theirs from "輝度".
    const std::string number = story.ExchangedText(), effect = story.Exchanged("効果"),
                      brightness = story.Exchanged("透明度"), position = story.Exchanged("位置");
    if (story.Scene().CheckSkip()) {
      // A skip notes the still on the skip stack with the same four values the manager would get.
      story.SkipStack().SetStill(number, effect, brightness, position);
    } else {
      story.Scene().stillManager_->CommandDispStill(number, effect, brightness, position);
    }
    return story.Done();
  }
  std::string m_Address;
};
STORY_COMMAND_CLASS("ＣＯＮスチル表示", ShowConcertStill);

// Names the plain command "スチル消去" for the timed base, so erasing needs no code of its own here and
// follows that command.
struct EraseConcertStill : TimedPlainCommand {
  EraseConcertStill() : TimedPlainCommand("スチル消去") {}
};
STORY_COMMAND_CLASS("ＣＯＮスチル消去", EraseConcertStill);

// --- Mini stills. They come and go at once while the reader skips ---

class MiniStillCommand : public TimedCommand {
 protected:
  using TimedCommand::TimedCommand;
  // The one step in which mini still commands differ. Act calls it once, whether or not the reader
  // skips, and does the rest itself.
  virtual void Command(Interpreter& story, SubEvent::StoryMiniStillManager& stills) = 0;

 private:
  Lag FramesLost() const override { return {.beforeWait = 1}; }
  // While the reader skips, the start time is not kept, or each mini still would hold up the skip.
  bool KeepsTime(Interpreter& story) override { return !story.Scene().CheckSkip(); }
  Turn Act(Interpreter& story) override {
    SubEvent::StoryMiniStillManager& stills = *story.Scene().miniStillManager_;
    Command(story, stills);
    // Updating right here lets the command take effect in this same turn instead of waiting for
    // the manager's next regular update.
    if (story.Scene().CheckSkip()) stills.Update();
    return story.Done();
  }
};

class ShowConcertMiniStill : public MiniStillCommand {
 public:
  ShowConcertMiniStill() : MiniStillCommand(MusicPlace::Of::ANY) {}

 private:
  // With a start time one frame is declared lost before the wait and one before Act; without one,
  // only the frame before Act counts.
  Lag FramesLost() const override { return {.beforeWait = HasStartTime() ? 1 : 0, .beforeAct = 1}; }
  void Prepare(Interpreter& story) override {
    // The name is kept even during a skip, because Command still needs it; only the request ahead
    // of time is left out.
    m_File = story.ExchangedText();
    if (!story.Scene().CheckSkip()) Assets(story).RequestSprite(Address::StoryMiniStill(m_File));
  }
  bool IsReady(Interpreter& story) override {
    return Assets(story).GetSpriteStatus(Address::StoryMiniStill(m_File)) !=
           SvrAssetManager::Status::REQUESTED;
  }
  void Command(Interpreter& story, SubEvent::StoryMiniStillManager& stills) override {
    // Without an "識別ID" the still gets -1. Erasing uses the same default, so a still shown without
    // a number is erased by a command without one.
    stills.CommandDispMiniStill(m_File, story.Number("識別ID", -1), story.Exchanged("効果"),
                                story.Exchanged("対象"), story.Exchanged("位置"), story.Exchanged("固定"));
  }
  std::string m_File;
};
STORY_COMMAND_CLASS("ＣＯＮミニスチル表示", ShowConcertMiniStill);

class EraseConcertMiniStill : public MiniStillCommand {
  void Command(Interpreter& story, SubEvent::StoryMiniStillManager& stills) override {
    stills.CommandEraseMiniStill(story.Number("識別ID", -1), story.Exchanged("効果"));
  }
};
STORY_COMMAND_CLASS("ＣＯＮミニスチル消去", EraseConcertMiniStill);

class EraseConcertMiniStills : public MiniStillCommand {
  void Command(Interpreter& story, SubEvent::StoryMiniStillManager& stills) override {
    stills.CommandEraseAllMiniStill(story.Exchanged("効果"));
  }
};
STORY_COMMAND_CLASS("ＣＯＮミニスチル全消去", EraseConcertMiniStills);

// --- The box ---

class ShowConcertBox : public TimedCommand {
  Turn Act(Interpreter& story) override {
    SubEvent& scene = story.Scene();
    bool isClosing = false;
    const auto pages = scene.DivisionMessage(story.Text(), isClosing, false);
    // Text that yields no page leaves the log and the current box untouched.
    if (pages.empty()) return story.Done();
    const std::string text = scene.ExchangeMessage(story.Data(), pages[0].text);
    // The log entry is made before the test for a skip, so skipped text can still be read back
    // later.
    story.Host().PushBackLogElem(0, SubEvent::NOBODY, text, "", false);
    if (!scene.CheckSkip()) {
      scene.boxWindowManager_->SetText(text);
      // Clears the press so that an earlier one does not count for the new box.
      scene.isPush_ = false;
    }
    return story.Done();
  }
};
STORY_COMMAND_CLASS("ＣＯＮボックス", ShowConcertBox);

// Closes the box during a skip, too, since it may have been opened before the skip began.
class CloseConcertBox : public TimedCommand {
  Turn Act(Interpreter& story) override {
    story.Scene().isPush_ = false;
    story.Scene().boxWindowManager_->Close();
    return Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("ＣＯＮボックス消去", CloseConcertBox);

}  // namespace
}  // namespace game
