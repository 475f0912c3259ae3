// Places, stills and mini stills. Each waits until its pictures are there; while the reader skips, places and
// stills are only noted for the end of the skip.
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/master/MasterData.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/story/data/MStoryStillConstData.h"
#include "game/story/data/MStoryTalkBackGroundConstData.h"
#include "game/story/script/Interpreter.h"
#include "game/story/stage/StoryBackGroundManager.h"
#include "game/story/stage/StoryBg.h"
#include "game/story/stage/StoryMiniStillManager.h"
#include "game/story/stage/StoryStillManager.h"

namespace game {
namespace {

// Shows and removes the pictures of the stage. PictureCommand fixes the course for the commands
// that show one: ask for the files, wait while they are pending, show, then wait for the manager
// that draws them. Its subclasses fill in these steps, while the removing commands call the
// managers directly. In a skip, places and stills go to the skip stack instead of the stage,
// whereas mini stills are still handed to their manager.
constexpr auto REQUESTED = SvrAssetManager::Status::REQUESTED;

SvrAssetManager& Assets(Interpreter& story) {
  return *story.Host().svrAssetManager_;
}

// Loads, shows, and waits, in this order.
class PictureCommand : public StoryCommand {
 public:
  // Called again as long as it returns one of the AGAIN turns, with m_Phase remembering how far it
  // got.
  Turn Run(Interpreter& story) override {
    switch (m_Phase) {
      case Phase::REQUEST:
        Request(story);
        m_Phase = Phase::LOAD;
        // Falling through lets a picture that is already there pass the first check in the same
        // call.
        [[fallthrough]];
      case Phase::LOAD:
        if (IsPending(story)) return Turn::AGAIN;
        m_Phase = Phase::SHOW;
        return story.Scene().CheckSkip() ? Turn::AGAIN_NOW : Turn::AGAIN;
      case Phase::SHOW:
        // Set before Show, because the turn Show returns decides what follows: AGAIN leads to the
        // ShouldWait phase, NOW ends the command there.
        m_Phase = Phase::WAIT;
        return Show(story);
      default:
        return ShouldWait(story) ? Turn::AGAIN : Turn::NEXT_FRAME;
    }
  }

 protected:
  virtual void Request(Interpreter& story) = 0;
  virtual bool IsPending(Interpreter& story) const = 0;
  virtual Turn Show(Interpreter& story) = 0;
  // Without an override the command ends on the first call after Show.
  virtual bool ShouldWait(Interpreter&) const { return false; }

 private:
  enum class Phase { REQUEST, LOAD, SHOW, WAIT };
  Phase m_Phase = Phase::REQUEST;
};

// --- Places ---

class BackGroundCommand : public PictureCommand {
 protected:
  explicit BackGroundCommand(bool isMC) : m_IsMC(isMC) {}

  Turn Show(Interpreter& story) override {
    const std::string id = story.ExchangedText();
    const std::string effect = story.Exchanged("効果"), brightness = story.Exchanged("輝度");
    // Noted in a skip as well, since NameOfPlace reads both to find the name of the current place.
    // The number means something only together with the flag, as the two kinds of place have
    // separate tables.
    story.State().nowIsMCBG_ = m_IsMC;
    story.State().nowBG_ = id;
    if (story.Scene().CheckSkip()) {
      story.SkipStack().SetBG(id, effect, brightness, 0, 0, m_IsMC);
      return Turn::NOW;
    }
    story.Scene().backGroundManager_->CommandDispBackGround(id, effect, brightness,
                                                            story.Number("時間待ち", -1), 0, 0, m_IsMC);
    return Turn::AGAIN;
  }
  bool ShouldWait(Interpreter& story) const override {
    // Reached when Show returned AGAIN, so not for a place that was merely noted.
    return story.Scene().backGroundManager_->ShouldWait();
  }

 private:
  bool m_IsMC;
};

class ShowPlace : public BackGroundCommand {
 public:
  ShowPlace() : BackGroundCommand(false) {}

 protected:
  void Request(Interpreter& story) override {
    // In a skip the place is just noted, so nothing is loaded; m_Place stays empty and IsPending
    // is false at once.
    if (story.Scene().CheckSkip()) return;
    const auto place =
        MasterData::Find(&MasterData::mStoryTalkBackGroundConstData, story.Number(story.ExchangedText()));
    // A number without an entry loads nothing, yet Show still runs with it.
    if (!place) return;
    m_Place.emplace(*place, story.State().nowSeasonID_);
    // The lists are emptied before Request, since both it and IsPending work on what m_Place
    // holds. Cloud effects go in every case, the other effects if the script says "なし".
    m_Place->cloudEffects.clear();
    if (story.Attribute("エフェクト") == "なし") m_Place->effects.clear();
    m_Place->Request(Assets(story));
  }
  bool IsPending(Interpreter& story) const override { return m_Place && m_Place->IsPending(Assets(story)); }

 private:
  // Empty in a skip or for an unknown place; otherwise kept for the whole command, because
  // IsPending asks it again on each call.
  std::optional<StoryBg::Assets> m_Place;
};
STORY_COMMAND_CLASS("背景", ShowPlace);

class ShowStage : public BackGroundCommand {
 public:
  ShowStage() : BackGroundCommand(true) {}

 protected:
  void Request(Interpreter& story) override {
    if (story.Scene().CheckSkip()) return;
    const auto stage =
        MasterData::Find(&MasterData::mStoryMCTalkBackGroundConstData, story.Number(story.ExchangedText()));
    if (!stage) return;
    for (const std::string& address : {stage->top_, stage->sky_, stage->bot_}) {
      // A stage may lack one of its three pictures; an empty address is neither asked for nor
      // waited for.
      if (address.empty()) continue;
      Assets(story).RequestTexture(address);
      m_Pictures.push_back(address);
    }
  }
  bool IsPending(Interpreter& story) const override {
    return std::ranges::any_of(m_Pictures, [&](const std::string& address) {
      // Any status but REQUESTED ends the wait, so one picture still under way holds the command,
      // while an empty list holds nothing.
      return Assets(story).GetTextureStatus(address) == REQUESTED;
    });
  }

 private:
  std::vector<std::string> m_Pictures;
};
STORY_COMMAND_CLASS("ＭＣ背景", ShowStage);

STORY_COMMAND("背景消去", [](Interpreter& story) {
  SubEvent::StoryBackGroundManager& places = *story.Scene().backGroundManager_;
  if (story.Scene().CheckSkip()) {
    // NO_PLACE replaces whatever place was noted earlier in the skip, so that the old one does not
    // come back at its end.
    story.SkipStack().SetBG(StorySubEvent::SkipStackData::NO_PLACE, "なし", "", 0, 0, false);
    // The stage is cleared as well, with no effect and a time of 0 in place of the script's
    // values.
    places.CommandDelBackGround("なし", 0);
    return Turn::NOW;
  }
  places.CommandDelBackGround(story.Exchanged("効果"), story.Number("時間待ち", -1));
  return Turn::NEXT_FRAME;
});

// --- Stills ---

class ShowStill : public PictureCommand {
 protected:
  void Request(Interpreter& story) override {
    // Unlike the places, a still is loaded during a skip too, and the command waits for it before
    // noting it.
    const auto still =
        MasterData::Find(&MasterData::mStoryStillConstData, story.Number(story.ExchangedText()));
    if (!still) return;
    m_Address = Address::StoryStill(still->imageId_);
    Assets(story).RequestTexture(m_Address);
  }
  bool IsPending(Interpreter& story) const override {
    // An empty address means that the number has no entry; there is nothing to wait for then.
    return !m_Address.empty() && Assets(story).GetTextureStatus(m_Address) == REQUESTED;
  }
  Turn Show(Interpreter& story) override {
    const std::string number = story.ExchangedText(), effect = story.Exchanged("効果"),
                      brightness = story.Exchanged("輝度"), position = story.Exchanged("位置");
    // Comes before the test for a skip, so the log gets its entry either way.
    story.Host().PushBackLogSystemElem("CG場景開啟");
    if (story.Scene().CheckSkip()) {
      story.SkipStack().SetStill(number, effect, brightness, position);
      return Turn::NEXT_FRAME;
    }
    story.Scene().stillManager_->CommandDispStill(number, effect, brightness, position);
    return Turn::AGAIN;
  }
  bool ShouldWait(Interpreter& story) const override {
    return story.Scene().stillManager_->ShouldWaitStillOperation();
  }

 private:
  std::string m_Address;
};
STORY_COMMAND_CLASS("スチル表示", ShowStill);

class EraseStill : public StoryCommand {
  Turn Run(Interpreter& story) override {
    SubEvent::StoryStillManager& stills = *story.Scene().stillManager_;
    // The first call gives the order to erase, and later calls only wait for the manager to
    // finish. Without the flag each call would erase anew.
    if (m_IsErased) return stills.ShouldWaitStillOperation() ? Turn::AGAIN : Turn::NEXT_FRAME;
    m_IsErased = true;
    if (story.Scene().CheckSkip()) {
      stills.CommandEraseStill("");
      // The still is taken off the stage and also out of the notes, so one noted earlier in the
      // same skip does not appear afterwards.
      story.SkipStack().DelStill();
      return Turn::NOW;
    }
    stills.CommandEraseStill(story.Exchanged("効果"));
    return Turn::AGAIN;
  }
  bool m_IsErased = false;
};
STORY_COMMAND_CLASS("スチル消去", EraseStill);

// --- Mini stills ---

class ShowMiniStill : public PictureCommand {
 protected:
  void Request(Interpreter& story) override {
    // Kept because IsPending and Show must use the same name that was asked for here.
    m_File = story.ExchangedText();
    Assets(story).RequestSprite(Address::StoryMiniStill(m_File));
  }
  bool IsPending(Interpreter& story) const override {
    return Assets(story).GetSpriteStatus(Address::StoryMiniStill(m_File)) == REQUESTED;
  }
  Turn Show(Interpreter& story) override {
    SubEvent::StoryMiniStillManager& stills = *story.Scene().miniStillManager_;
    stills.CommandDispMiniStill(m_File, story.Number("識別ID", -1), story.Exchanged("効果"),
                                story.Exchanged("対象"), story.Exchanged("位置"), story.Exchanged("固定"));
    // Mini stills have no note on the skip stack. The order is carried out even in a skip, and the
    // manager is updated here by hand.
    if (story.Scene().CheckSkip()) stills.Update();
    return story.Done();
  }

 private:
  std::string m_File;
};
STORY_COMMAND_CLASS("ミニスチル表示", ShowMiniStill);

// Shared by both erasing commands: in a skip the manager gets an extra update right after its
// order.
Turn EndMiniStill(Interpreter& story) {
  if (story.Scene().CheckSkip()) story.Scene().miniStillManager_->Update();
  return Turn::NEXT_FRAME;
}
STORY_COMMAND("ミニスチル消去", [](Interpreter& story) {
  story.Scene().miniStillManager_->CommandEraseMiniStill(story.Number("識別ID", -1), story.Exchanged("効果"));
  return EndMiniStill(story);
});
STORY_COMMAND("ミニスチル全消去", [](Interpreter& story) {
  story.Scene().miniStillManager_->CommandEraseAllMiniStill(story.Exchanged("効果"));
  return EndMiniStill(story);
});
STORY_COMMAND("ミニスチル移動", [](Interpreter& story) {
  // Has no branch for a skip, so the move is ordered then as well.
  story.Scene().miniStillManager_->CommandMoveMiniStill(story.Number("識別ID", -1), story.Exchanged("位置"),
                                                        story.Number("速度", -1));
  return Turn::NEXT_FRAME;
});

}  // namespace
}  // namespace game
