// The commands of a walk's script, one after the other. Each takes a frame at least.
#include "engine/base/Clock.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/walk/script/TrggerDrive.h"

namespace game {
namespace {

using Command = SubEvent::child;

constexpr int STAND = StoryMiniChara::MOTION_TYPE_DEFAULT_STAND;

int NumberOf(std::string_view word) {
  return ReadInt(SubEvent::Exchange(word)).value_or(0);
}

// A missing attribute gives the caller's default, but one that is no number gives 0: without 音量
// the sound gets -1, with an unreadable one 0.
int NumberOf(const Command& c, const char* key, int missing = 0) {
  const std::string* written = c.Attribute_.Find(key);
  return written ? NumberOf(*written) : missing;
}

// Both words go through Exchange, so they are compared in the same form. A missing attribute says
// nothing, which makes the result false.
bool Says(const Command& c, const char* key, std::string_view word) {
  const std::string* written = c.Attribute_.Find(key);
  return written && SubEvent::Exchange(*written) == SubEvent::Exchange(word);
}

// A page of 50 signs takes about 3.5 seconds at speed 0, 1 second at 2 and 2 seconds at any other
// setting. BalloonStep asks for each sign, so a new setting works in the middle of a page.
float SecondsForASign() {
  constexpr int SLOW = 0, FAST = 2;
  const int speed = UserData::Get()->config.text_speed;
  return speed == SLOW ? 0.07f : speed == FAST ? 0.02f : 0.04f;
}

}  // namespace

// --- The run ---

void WalkScene::TrggerDrive::SetStory(const StoryData& data) {
  // The run works on its own StoryData, made from the caller's, and isAllFin_ stays down until
  // Drive is through.
  mainStoryData_ = std::make_shared<StoryData>(data);
  mainStoryData_->walk_scene_ = this;
  isAllFin_ = false;
}

Step WalkScene::TrggerDrive::Drive() {
  constexpr int MOST_JUMPS = 100;  // blocks that send each other round must not hold the player for ever
  std::shared_ptr<StoryData> data = mainStoryData_;
  for (int jumps = 0; data; ++jumps) {
    // The first block and 100 jumps may run; the 101st jump gives the warning. isAllFin_ is raised
    // after this break too, so whoever waits for the end is not left hanging.
    if (jumps > MOST_JUMPS) {
      data->Warn("its jumps come to no end");
      break;
    }
    co_await StartSubEvent(data.get());
    data = data->isSubEventJumpFlag_ ? data->callStoryData_ : nullptr;
  }
  isAllFin_ = true;
}

Step WalkScene::TrggerDrive::StartSubEvent(StoryData* storyData) {
  const AssetLoader loader = Parent.OwnLoader();
  const std::string& file = storyData->fileName_;
  if (!file.empty()) loader->RequestBinary(file);
  while (loader->GetBinaryStatus(file) == SvrAssetManager::Status::REQUESTED) co_await NextFrame();
  if (tag_segment(*storyData)) co_await ScriptDrive(storyData);
}

bool WalkScene::TrggerDrive::tag_segment(StoryData& storyData) {
  const auto bytes = Parent.OwnLoader()->GetBinary(storyData.fileName_);
  const std::string text = bytes ? SubEvent::PrepareText(*bytes) : "";
  // A text that begins with ERR is not parsed, so it ends in the same warning as a missing block,
  // and StartSubEvent runs nothing.
  if (!text.starts_with("ERR")) ParseStory(storyData, text);
  if (!storyData.HasBlock())
    storyData.Warn(bytes ? "the block is missing or cannot be read" : "the script cannot be loaded");
  return storyData.HasBlock();
}

Step WalkScene::TrggerDrive::ScriptDrive(StoryData* storyData) {
  for (int index = 0; index < std::ssize(storyData->tags_); ++index) {
    SubEvent::Tag& tag = *storyData->tags_[index];
    if (!storyData->IsRun(tag)) continue;
    storyData->tagIdx_ = index;
    while (!storyData->CheckFin()) {
      Command* active = Command::SearchSiblings(tag.child_, tag.searchedTo_);
      if (!active) break;
      // An unclosed talk ends the whole block, not just this tag; Drive then goes on as after any
      // other block.
      if (active->Attribute_.isWithoutEnd_) {
        storyData->Warn("the talk ends at <" + active->Attribute_.name + ">, which nothing closes");
        co_return;
      }
      co_await Execute(*storyData, *active);
      // Set only when the command is through, its waits included. The frame after it also holds
      // back commands that finish at once, so that a row of them cannot run in a single frame.
      active->isWorkEnd_ = true;
      co_await NextFrame();
    }
  }
}

// What it does not know is passed over.
Step WalkScene::TrggerDrive::Execute(StoryData& storyData, const Command& c) {
  // This is no coroutine itself: it hands on the Step of a command that takes time, or an empty
  // one when the work is already done. The pointer to c stays good because ScriptDrive awaits the
  // Step while its story holds the command.
  const std::string &name = c.Attribute_.name, &text = c.Attribute_.text;
  if (name == "ＭＣ基本動作" || name == "ＭＣ単発動作" || name == "ＭＣ連続動作") return ActionStep(&c);
  if (name == "ＭＣ注目" || name == "ＭＣ無視") return TurnStep(&c);
  if (name == "ＭＣ吹き出し") return BalloonStep(&c);
  if (name == "単発音再生") return ShotSeStep(&c);
  if (name == "時間待ち") return WaitStep(&c);
  if (name == "サブイベントジャンプ") return StoryStep(&c);

  if (name == "ＭＣ表情") {
    Parent.FaceChangeId.insert(NumberOf(text));
    Parent.SetCharaFace(NumberOf(text), NumberOf(c, "表情"));
  } else if (name == "ＭＣ漫符表示") {
    Parent.EmoteChangeCharaID.insert(NumberOf(text));
    Parent.SetCharaEmocon(NumberOf(text), NumberOf(c, "漫符"));
  } else if (name == "ＭＣ漫符消去") {
    Parent.EraseCharaEmocon(NumberOf(text));
  } else if (name == "話者") {
    // The talker stays until the next such command; OpenBalloon reads it for both the place and
    // the name.
    Parent.talk_chara_id = SubEvent::Exchange(text);
  } else if (name == "特別名札" || name == "特別名札表示") {
    chara_name_one = SubEvent::Exchange(text);
  } else if (const std::string* variable = name == "代入" ? c.Attribute_.Find("変数名") : nullptr) {
    MethodData data;
    CheckTextFilter(storyData, *variable, data);
    // The text goes in after CheckTextFilter has worked on data for the variable's name;
    // SetReferData then gets both together.
    data.argsStr1_ = text;
    SetReferData(data);
  } else if (name == "ウォークサブイベントジャンプ") {
    // The jump itself is left to Drive, which sees the flag once this block has returned and goes
    // on with callStoryData_.
    storyData.StoryFin();
    CallSubEvent(storyData, c);
    storyData.isSubEventJumpFlag_ = true;
  }
  return {};
}

// --- Figures ---

Step WalkScene::TrggerDrive::WaitForFigures() {
  while (Parent.CheckMoveChara() || Parent.CheckTurnChara()) co_await NextFrame();
  co_await NextFrame();
}

Step WalkScene::TrggerDrive::ActionStep(const Command* c) {
  const int figure = NumberOf(c->Attribute_.text);
  co_await WaitForFigures();
  if (c->Attribute_.name == "ＭＣ連続動作") {
    Parent.SetCharaContinuationAction(figure, NumberOf(*c, "動作"));
    co_return;
  }
  Parent.CharaMtnId.insert(figure);
  if (c->Attribute_.name == "ＭＣ基本動作") {
    Parent.SetCharaSigleAction(figure, STAND, STAND);
    co_return;
  }
  // Without 戻り動作 the figure returns to STAND. The script waits for the action only if 待ち is
  // written out, whereas ShotSeStep asks for a wait unless it reads なし.
  Parent.SetCharaSigleAction(figure, NumberOf(*c, "動作"), NumberOf(*c, "戻り動作", STAND));
  while (Says(*c, "待ち", "待ち") && Parent.CheckActionChara()) co_await NextFrame();
}

Step WalkScene::TrggerDrive::TurnStep(const Command* c) {
  const int figure = NumberOf(c->Attribute_.text), target = NumberOf(*c, "目標人物");
  co_await WaitForFigures();
  if (c->Attribute_.name == "ＭＣ注目") {
    Parent.SetCharaAttentionTurn2(figure, target, TURN_SPEED);
  } else {
    Parent.SetCharaIgnoreTurn(figure, target, TURN_SPEED);
  }
  while (Parent.CheckTurnChara()) co_await NextFrame();
}

// --- Speaking ---

void WalkScene::TrggerDrive::OpenBalloon() {
  constexpr int LAST_MEMBER = 20;  // other talkers speak from whoever is met
  PlaySe(Se::BALLOON);
  Parent.EraseCharaEmocon2(Parent.trgger->tag_id);
  Balloon& balloon = Parent.balloons.front();
  balloon.SetActive(true);

  const std::optional<int> talker = ReadInt(Parent.talk_chara_id);
  // Talker 7 speaks from his own figure if it is found; 35, or a talker that is no number, from
  // whoever is met. The name below still follows the number, unless chara_name_one replaces it.
  const StoryMiniChara* anchor =
      talker && *talker <= LAST_MEMBER ? Parent.Figure(Parent.GetTalkIndex(*talker)) : nullptr;
  if (!anchor) anchor = Parent.Figure(Parent.trgger->target_index);
  if (anchor) balloon.PlaceOver(anchor->nowPosition_, Parent.SafeRect.width / 2);
  balloon.SetName(!chara_name_one.empty() ? chara_name_one
                  : talker                ? SubEvent::GetName_MANID_T(*talker)
                                          : "");
  Parent.touchButton->GetNode()->SetActive(true);
}

Step WalkScene::TrggerDrive::BalloonStep(const Command* c) {
  StoryData& storyData = *c->storyData_;
  bool closes = false;
  const std::vector<SubEvent::MessagePage> pages = SubEvent::SplitPages(c->Attribute_.text, closes);
  Balloon& balloon = Parent.balloons.front();
  const Ref<Node> nextMark = balloon.obj->Need("Next");
  OpenBalloon();
  for (const SubEvent::MessagePage& page : pages) {
    const std::string text = ReplaceAll(ExchangeMessage(storyData, page.text), "\r", "");
    nextMark->SetActive(false);
    // A sign may take several bytes, so TakeCharacter cuts whole signs off rest and all that lies
    // before rest is shown: of 9 bytes with 3 left, the first 6.
    for (std::string_view rest = text; !rest.empty();) {
      TakeCharacter(rest);
      balloon.Message->SetText(text.substr(0, text.size() - rest.size()));
      co_await Seconds(SecondsForASign());
    }
    nextMark->SetActive(true);
    Parent.TouchFlag = false;  // taps while it was typed do not count
    while (!std::exchange(Parent.TouchFlag, false)) co_await NextFrame();
  }
  // Without the closing mark, balloon and touch button stay up for the next command.
  if (!closes) co_return;
  balloon.SetActive(false);
  Parent.touchButton->GetNode()->SetActive(false);
}

// --- Sounds and pauses ---

Step WalkScene::TrggerDrive::ShotSeStep(const Command* c) {
  StoryData& storyData = *c->storyData_;
  constexpr float PATIENCE = 1;  // seconds, for it to begin
  const int channel = SubEvent::StorySoundManager::ST_SE_CHANNEL_FOR_SHOT_SE + NumberOf(*c, "識別ID");
  if (Parent.CheckSeCahnel(channel)) co_return;
  Parent.soundManager_->CommandPlayShotSe(NumberOf(c->Attribute_.text), NumberOf(*c, "音量", -1),
                                          !Says(*c, "待ち", "なし"), channel);
  // Waits for the sound to begin before asking whether it still plays. After a second without a
  // start the script goes on with a warning, so a sound that never comes cannot hold it up.
  for (float waited = 0; !Parent.soundManager_->HasShotSeBegun(channel); waited += clock::FrameSeconds()) {
    if (waited >= PATIENCE) {
      storyData.Warn("the sound " + c->Attribute_.text + " does not play");
      co_return;
    }
    co_await NextFrame();
  }
  while (Parent.soundManager_->ShouldWaitShotSePlaying(channel)) co_await NextFrame();
}

Step WalkScene::TrggerDrive::WaitStep(const Command* c) {
  constexpr float TENTHS = 10;
  // The text counts tenths of a second: 15 gives 1.5 seconds. What is no number gives 0, which
  // still takes one frame.
  float left = ReadFloat(SubEvent::Exchange(c->Attribute_.text)).value_or(0) / TENTHS;
  // TouchFlag is not cleared beforehand, so a tap from before the pause ends it after the first
  // frame. The exchange stands before the time test and uses up a tap even when the time has just
  // run out.
  do {
    co_await NextFrame();
    left -= clock::FrameSeconds();
  } while (!std::exchange(Parent.TouchFlag, false) && left > 0);
}

}  // namespace game
