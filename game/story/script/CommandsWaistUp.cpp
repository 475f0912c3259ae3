// Commands that direct the waist-up characters.
#include "game/story/script/CommandsWaistUp.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "game/assets/SvrAssetManager.h"
#include "game/story/cast/StoryEmocon.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"

namespace game {
namespace {

using Manager = SubEvent::StoryCharacterManager;

// FaceOf falls back to this when the text is no positive number and the table of words leaves it
// unchanged.
constexpr const char* PLACEHOLDER = "099900000";
// ShowSign warns of a number below 0 or above this one, but still hands it to the cast.
constexpr int LAST_SIGN = 17;

Manager& Cast(Interpreter& story) {
  return *story.Scene().charaManager_;
}

// Who is meant; none when the text names nobody.
std::optional<int> Who(Interpreter& story) {
  return ReadInt(story.ExchangedText());
}

bool IsHurried(Interpreter& story) {
  return story.Scene().CheckSkip() || story.Scene().CheckHighSpeedAuto();
}

// Scripts write tenths of a second.
float Seconds(Interpreter& story, const char* key, float absent) {
  // The default is in tenths too, so 3 becomes 0.3 seconds. It stands in for a missing attribute
  // only: text that is no number gives 0, and a negative time is raised to 0.
  return std::max(story.Decimal(key, absent), 0.0f) / 10;
}

// --- Eyes, mouths, accessories, clothes ---

template <void (Manager::*WORK)(int)>
Turn ForFace(Interpreter& story) {
  // WORK is fixed at compile time. When no number can be read nothing is called, but the command
  // still takes its frame.
  if (const std::optional<int> who = Who(story)) (Cast(story).*WORK)(*who);
  return Turn::NEXT_FRAME;
}

STORY_COMMAND("目閉じ", [](Interpreter& story) { return ForFace<&Manager::SetCloseEye>(story); });
STORY_COMMAND("目開き", [](Interpreter& story) { return ForFace<&Manager::SetOpenEye>(story); });
STORY_COMMAND("目パチ", [](Interpreter& story) {
  // The Turn that comes back is dropped, so the next command runs in this same frame, unlike after
  // 目開き.
  ForFace<&Manager::SetOpenEye>(story);
  return Turn::NOW;
});

// The small figure of the same person speaks too.
STORY_COMMAND("口パク", [](Interpreter& story) {
  if (const std::optional<int> who = Who(story)) story.Scene().miniCharaManager_->SetMouthNormal(*who);
  return ForFace<&Manager::SetMouthNormal>(story);
});
STORY_COMMAND("口デフォ", [](Interpreter& story) {
  if (const std::optional<int> who = Who(story)) story.Scene().miniCharaManager_->SetMouthDefault(*who);
  return ForFace<&Manager::SetMouthDef>(story);
});

Turn SwitchAccessory(Interpreter& story, bool on) {
  // Both numbers must be readable, or neither the stage nor the stored state changes.
  const std::optional<int> who = Who(story), part = ReadInt(story.Exchanged("パーツ"));
  if (who && part) {
    Cast(story).SetAccessory(*who, *part, on);
    story.State().SetFaceParts(*who, *part, on);  // for the faces to come
  }
  return Turn::NEXT_FRAME;
}
STORY_COMMAND("表情パーツＯＮ", [](Interpreter& story) { return SwitchAccessory(story, true); });
STORY_COMMAND("表情パーツＯＦＦ", [](Interpreter& story) { return SwitchAccessory(story, false); });

Turn ChangeClothes(Interpreter& story) {
  // 服装 wins over 衣装; with neither, the costume is 0.
  const std::string clothes = story.Exchanged("服装", story.Exchanged("衣装", "0"));
  // A number below 0 dresses everyone. The figures on stage are not touched here: FaceOf reads the
  // costume when a later tag names a face.
  story.State().SetCoord(Who(story).value_or(0), ReadInt(clothes).value_or(0));
  return Turn::NEXT_FRAME;
}
STORY_COMMAND("服装指定", ChangeClothes);
STORY_COMMAND("衣装変更", ChangeClothes);

// --- Coming and going ---

// Those that follow one another come together.
class ShowFace : public StoryCommand {
  Turn Run(Interpreter& story) override {
    // Small faces for the talk window load through the scene's manager, faces for the stage
    // through the host's.
    SvrAssetManager& forStage = *story.Host().svrAssetManager_;
    SvrAssetManager& forWindow = *story.Scene().m_SoundSvrAssetMgr;
    // Run is called again each frame while it waits, so an empty m_Face marks the first turn and
    // the picture is requested once.
    if (m_Face.empty()) {
      m_Face = FaceOf(story);
      m_IsMini = StoryCharacter::GetType(m_Face) == StoryCharacter::FACE_MINI;
      if (m_IsMini)
        forWindow.RequestTexture("wu_" + m_Face);
      else
        StoryCharacter::RequestWU(forStage, m_Face);
    }
    return m_IsMini ? ShowInWindow(story, forWindow) : ShowOnStage(story, forStage);
  }

  Turn ShowInWindow(Interpreter& story, const SvrAssetManager& loader) {
    const SeverAsset::Status status = loader.GetTextureStatus("wu_" + m_Face);
    SubEvent::StoryTalkWindowManager& window = *story.Scene().talkWindowManager_;
    // A status that is neither REQUESTED nor COMPLETE ends the command without a word, so a
    // picture that failed cannot hold up the story.
    if (status == SeverAsset::Status::REQUESTED) return Turn::AGAIN;
    if (status != SeverAsset::Status::COMPLETE) return Turn::NOW;
    if (window.procFlag_) return Turn::AGAIN;
    window.SetMiniFace(m_Face);
    return Turn::NOW;
  }

  Turn ShowOnStage(Interpreter& story, SvrAssetManager& loader) {
    Manager& cast = Cast(story);
    // Loading has to be ruled out first: CheckFaceLoaded warns of whatever is not loaded, and
    // would report a face that is still on its way.
    if (StoryCharacter::IsWULoading(loader, m_Face)) {
      cast.SetStackFlame();
      return Turn::AGAIN;
    }
    if (!CheckFaceLoaded(story, m_Face)) return Turn::NOW;
    // While the cast refuses, the same face is offered again next frame; m_Face keeps its name
    // meanwhile.
    if (!cast.CheckRequest(Manager::TYPE_ADD)) return Turn::AGAIN;
    cast.RequestAddFace(m_Face, story.Exchanged("効果"), story.Exchanged("輝度"), story.Exchanged("表示比率"),
                        story.Exchanged("位置"));
    if (story.Scene().CheckSkip()) cast.CompulsionStackProc();
    // Ending within the frame lets the next 顔表示 make its request at once. Outside a skip, the
    // interpreter puts one frame between such a row and the first other command.
    return Turn::NOW;
  }

  std::string m_Face;
  bool m_IsMini = false;
};
STORY_COMMAND_CLASS("顔表示", ShowFace);

// Run keeps the waiting, the skip and the ending in one place; a subclass replaces Request to
// choose who goes.
class Leave : public StoryCommand {
 protected:
  virtual void Request(Interpreter& story, const std::string& effect) {
    // Text that the table does not change, say a bare 12, removes nobody, and the command ends as
    // usual.
    if (story.ExchangedText() == story.Text()) return;  // people go by their names only
    if (const std::optional<int> who = Who(story)) Cast(story).RequestDelChara(*who, effect);
  }

 private:
  Turn Run(Interpreter& story) override {
    if (!Cast(story).CheckRequest(Manager::TYPE_DEL)) return Turn::AGAIN;
    Request(story, story.Exchanged("効果"));
    if (story.Scene().CheckSkip()) Cast(story).CompulsionStackProc();
    return story.Done();
  }
};
STORY_COMMAND_CLASS("人物消去", Leave);

class LeaveAll : public Leave {
  // The tag's text is not read here, so the rule about names in Leave plays no part.
  void Request(Interpreter& story, const std::string& effect) override {
    Cast(story).RequestAllDelFace(effect);
  }
};
STORY_COMMAND_CLASS("人物全消去", LeaveAll);

// --- Moving about ---

class MoveToCentre : public StoryCommand {
  Turn Run(Interpreter& story) override {
    if (!Cast(story).CheckRequest(Manager::TYPE_NONE)) return Turn::AGAIN;
    // Without the attribute this takes 0.3 seconds. The command ends at once and does not wait for
    // the movement, as MoveCharacter does.
    Cast(story).SetCenterMove(Seconds(story, "小時", 3));
    return Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("人物中央", MoveToCentre);

class MoveCharacter : public StoryCommand {
  Turn Run(Interpreter& story) override {
    Manager& cast = Cast(story);
    // The first accepted turn starts the move; later turns skip this block and only ask whether it
    // is over.
    if (!m_IsStarted) {
      if (!cast.CheckRequest(Manager::TYPE_NONE)) return Turn::AGAIN;
      // Set after the cast has agreed, so a refused turn tries again and an accepted move is not
      // started twice.
      m_IsStarted = true;
      const std::optional<int> who = WhoMoves(story);
      if (!who) return Turn::NOW;
      const bool isSkip = story.Scene().CheckSkip();
      cast.SetCharaMove(*who, MoveOf(story), isSkip);
      if (isSkip) cast.CompulsionStackProc();
    }
    // Asked in the starting turn as well, so a move that is already over costs no frame.
    return cast.CheckAllMove() || cast.CheckAllErase() ? Turn::AGAIN : Turn::NOW;
  }

  bool m_IsStarted = false;
};
STORY_COMMAND_CLASS("人物移動", MoveCharacter);

// What is asked of somebody who may arrive a few frames later.
class Gesture : public StoryCommand {
 protected:
  virtual bool Start(Interpreter& story, int who) = 0;  // false when nobody of that number is on stage
  virtual bool WaitsForArrivals() const { return false; }

 private:
  Turn Run(Interpreter& story) override {
    constexpr int MOST_TRIES = 11;
    // A hurried reader gets no gesture at all, and it costs no frame.
    if (IsHurried(story)) return Turn::NOW;
    // Turns spent waiting here use up none of the tries.
    if (WaitsForArrivals() && Cast(story).procFlag_) return Turn::AGAIN;
    const std::optional<int> who = Who(story);
    // The order matters: m_Tries grows only when Start has failed. Failures 1 to 10 ask again next
    // frame, and the 11th gives up, so a person who never arrives delays the story by ten frames
    // at most.
    return !who || Start(story, *who) || ++m_Tries >= MOST_TRIES ? Turn::NEXT_FRAME : Turn::AGAIN;
  }

  int m_Tries = 0;
};

class Jump : public Gesture {
  bool Start(Interpreter& story, int who) override {
    // Without attributes this is one jump with no interval, 0.2 seconds long and 75 high.
    return Cast(story).SetCharaJump(who, story.Number("回数", 1), Seconds(story, "間隔", 0),
                                    Seconds(story, "長さ", 2), story.Decimal("高さ", 75));
  }
};
STORY_COMMAND_CLASS("人物跳躍", Jump);

class Slide : public Gesture {
  bool Start(Interpreter& story, int who) override {
    return Cast(story).SetCharaSlide(who, story.Number("回数", 1), story.Decimal("幅", 30),
                                     Seconds(story, "速度", 5));
  }
};
STORY_COMMAND_CLASS("人物スライド", Slide);

class Pendulum : public Gesture {
  bool Start(Interpreter& story, int who) override {
    // The default of 10 tenths makes one second.
    return Cast(story).SetCharaPendulum(who, story.Number("回数", 1), Seconds(story, "速度", 10),
                                        story.Decimal("角度", 30));
  }
};
STORY_COMMAND_CLASS("人物ゆらゆら", Pendulum);

// --- Signs of feeling ---

class ShowSign : public Gesture {
  bool WaitsForArrivals() const override { return true; }
  bool Start(Interpreter& story, int who) override {
    const std::optional<int> pattern = ReadInt(story.Exchanged("パターン"));
    // True here means that there is nothing to retry; false would make Gesture ask for the same
    // unreadable pattern up to its limit.
    if (!pattern) return true;
    if (*pattern < 0 || *pattern > LAST_SIGN) story.Data().Warn(Format("there is no sign {0}", *pattern));
    // The balloon takes a path of its own only when the tag also says which face goes in it;
    // otherwise it is set like the other signs.
    if (*pattern != StoryEmocon::EMOCON_CHARA_BALOON || !story.Has("吹き出し表示")) {
      return Cast(story).SetCharaEmocon(who, *pattern);
    }
    const std::optional<int> face = ReadInt(story.Exchanged("吹き出し表示"));
    return !face || Cast(story).SetCharaBalloonEmocon(who, *face);
  }
};
STORY_COMMAND_CLASS("漫符表示", ShowSign);

STORY_COMMAND("漫符全消去", [](Interpreter& story) {
  Cast(story).EndCharaEmocon(std::nullopt, StoryEmocon::EMOCON_NONE);
  return Turn::NOW;
});

STORY_COMMAND("指定人物漫符消去", [](Interpreter& story) {
  const std::optional<int> who = Who(story);
  const std::string written = story.Exchanged("パターン");
  // A missing pattern becomes EMOCON_NONE, but one that is written and unreadable stays empty, and
  // then nothing is cleared.
  const std::optional<int> pattern = written.empty() ? StoryEmocon::EMOCON_NONE : ReadInt(written);
  if (who && pattern) Cast(story).EndCharaEmocon(*who, *pattern);
  return Turn::NOW;
});

}  // namespace

std::string FaceOf(Interpreter& story) {
  const std::string face = story.ExchangedText();
  const std::optional<int> number = ReadInt(face);
  // A word that the table turned into something other than a positive number is passed on as it
  // came out.
  if (!number || *number <= 0) return face == story.Text() ? PLACEHOLDER : face;
  constexpr int COSTUME = 1000;
  const int chara_id = StoryCharacter::GetCharaID(face);
  // The costume is added in thousands and the result padded to nine digits: 12000100 in costume 2
  // gives 012002100. Without a character number above 0 nothing is added.
  return Format("{0:000000000}", *number + (chara_id > 0 ? story.State().CheckCoord(chara_id) * COSTUME : 0));
}

bool CheckFaceLoaded(Interpreter& story, const std::string& face) {
  // Asks the host's manager, the one through which ShowFace requests faces for the stage.
  if (StoryCharacter::IsWULoaded(*story.Host().svrAssetManager_, face)) return true;
  story.Data().Warn(Format("the face {0} ({1}) cannot be loaded", story.Text(), face));
  return false;
}

std::optional<int> WhoMoves(Interpreter& story) {
  // The text is tested as written. A name that leads to no number therefore yields nobody, and not
  // the default person.
  return story.Text().empty() ? Cast(story).GetCharaID() : Who(story);
}

SubEvent::StoryCharacterManager::Move MoveOf(Interpreter& story) {
  const std::string effect = story.Exchanged("効果");
  Manager::Move move;
  // Any other effect leaves the one that Move starts with.
  if (effect == "跳躍") move.effect = Manager::MOVE_EFFECT::JUMP;
  if (effect == "ゆらゆら") move.effect = Manager::MOVE_EFFECT::PENDULUM;
  move.pos = story.Exchanged("位置", "0");
  move.sec = Seconds(story, "速度", 1);
  move.count = story.Number("回数", 1);
  // The default depends on the effect, which must be settled by now: 100 for a jump, 10 otherwise.
  move.value = story.Decimal("数値", move.effect == Manager::MOVE_EFFECT::JUMP ? 100 : 10);
  return move;
}

}  // namespace game
