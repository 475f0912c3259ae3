// The scenario player: the screen on which a story's script is performed.
//
// The script is a tree of commands (script/StoryTree.h). The interpreter (script/Interpreter.h) looks for the
// next one that has work to do and runs it; the commands lie in script/Commands*.cpp. They act through the
// managers below. Each looks after one kind of thing on the stage, is made with the player
// (explicit StoryStillManager(SubEvent& scene)), binds its own parts of the template then
// (scene.Need<Image>("FrontCanvas/safe_area/...")), and takes one step a frame in Update().
//
// One class over many topics, with a source file for each, as the headings say.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/render/Texture.h"
#include "game/frame/SubScene.h"

namespace engine {
class CanvasGroup;
}

namespace game {

class StoryMiniCharaManager;
class StorySubEvent;

class SubEvent : public SubScene {
 public:
  // script/StoryTree.h
  struct Attribute;
  struct child;
  struct Tag;
  struct MethodData;
  struct StoryData;
  using Arguments = std::array<std::string, 5>;

  // cast/
  class StoryCharacterManager;
  struct StoryCharacter3Manager;
  struct MessageEyeData;  // MessageCues.h
  struct MessageMouthData;
  // stage/
  class StoryConcertWUManager;
  class StoryTalkWindowManager;
  class StorySelectWindowManager;
  class StoryBoxWindowManager;
  class StoryBalloonWindowManager;
  class StoryHelpWindowManager;
  class StoryHowToWindowManager;
  class StorySoundManager;
  class StoryBackGroundManager;
  class StoryScreenFilterManager;
  class StoryStillManager;
  class StoryMiniStillManager;
  class StoryQuakeManager;
  class StoryLoopEffectManager;

  SubEvent();
  ~SubEvent() override;

  static constexpr float AUTO_TIMER = 0.5f;  // seconds of quiet before a finished line goes on by itself
  static constexpr int MANID_INVALID = -1, MANID_NOT_APPLICABLE = 99999;
  static constexpr const char* NOBODY = "＊　＊　＊";  // the name beside a line without a talker
  static constexpr int CONTROL_CHANNEL = 7;            // of the sound effects; the player's own controls

  StorySubEvent* parent_ = nullptr;  // owns this player and lives longer; none before SetParent

  // --- SubEvent.cpp: set-up, the frame, the stage ---

  // The frame's time for everything on the stage: hurried by auto and skip unless it must keep its length.
  float GetTime(float val, bool skipable) const;
  using TextureFunc = std::function<void(engine::TexturePtr)>;
  void LoadAddressableHowTo(int image_id, TextureFunc func);
  void LoadAddressableBalloonFace(std::string_view face_id, TextureFunc func);
  bool IsCommonTitleActive() const override { return false; }
  bool IsCommonHeaderActive() const override { return false; }
  bool IsCommonFooterActive() const override { return false; }
  void Release() override;
  void OnUpdate() override;

  engine::TexturePtr clearTexture_;
  std::shared_ptr<SvrAssetManager> m_SoundSvrAssetMgr;

  std::unique_ptr<StoryCharacterManager> charaManager_;
  std::unique_ptr<StoryMiniCharaManager> miniCharaManager_;
  std::unique_ptr<StoryConcertWUManager> conWUManager_;
  std::unique_ptr<StoryTalkWindowManager> talkWindowManager_;
  std::unique_ptr<StorySelectWindowManager> selectWindowManager_;
  std::unique_ptr<StoryBoxWindowManager> boxWindowManager_;
  std::unique_ptr<StoryBalloonWindowManager> balloonWindowManager_;
  std::unique_ptr<StoryHelpWindowManager> helpWindowManager_;
  std::unique_ptr<StoryHowToWindowManager> howToWindowManager_;
  std::unique_ptr<StorySoundManager> soundManager_;
  std::unique_ptr<StoryBackGroundManager> backGroundManager_;
  std::unique_ptr<StoryScreenFilterManager> screenFilterManager_;
  std::unique_ptr<StoryStillManager> stillManager_;
  std::unique_ptr<StoryMiniStillManager> miniStillManager_;
  std::unique_ptr<StoryQuakeManager> quakeManger_;
  std::unique_ptr<StoryLoopEffectManager> loopEffectManager_;

  // --- script/SubEventRun.cpp: one run, calls and jumps ---

  void SetParent(StorySubEvent* parent) { parent_ = parent; }
  void SetStory(int cnt, std::shared_ptr<StoryData> data);
  Step Drive() override;
  Step StartSubEvent(std::shared_ptr<StoryData> storyData);
  void CallSubEvent(StoryData& storyData, const child& c);  // sets its callStoryData_
  bool CheckFin() const { return isFin_; }
  void StoryFin() { isFin_ = true; }
  bool CheckAllFin() const { return isAllFin_; }

  std::shared_ptr<StoryData> mainStoryData_;
  bool isFin_ = false;     // the script is to end at once
  bool isAllFin_ = false;  // the run is over
  int procID_ = 0;         // commands run so far

  // --- script/StoryText.cpp: from a file to text that the parser reads ---

  Step LoadText(std::shared_ptr<StoryData> storyData);
  static void ClearTexts();  // prepared files are kept until the host goes
  static std::string RemoveComment(std::string text);
  static std::string ExchangeVal(std::string text);
  static std::string ToDoExchange(std::string text);
  static std::string ChangeExtra(std::string text);
  static std::string RemoveCommonMoji(std::string text);
  void tag_segment(StoryData& storyData);
  static std::string PrepareText(std::string_view bytes);  // all of the passes above
  static std::string GetFilePath(
      std::string_view event_name);  // both are empty for a story that is not listed
  static std::string GetEventName(int type, int id);
  static int SubLen(int val1, int val2) { return val2 > val1 ? val2 - val1 : 0; }
  static bool GetBitFlag(int flag, int no) { return (flag & SetBitFlag(0, no, true)) != 0; }
  // Never clears.
  static int SetBitFlag(int flag, int no, bool is_f) { return is_f ? flag | 1 << (no & 31) : flag; }

  // --- script/StoryTree.cpp ---

  // Takes one element apart, such as [name key="value"]text[/name] with "[" and "]" for its brackets.
  static void DivisionTagText(std::string_view tag_text, std::string& name,
                              engine::OrderedMap<std::string, std::string>& argment, std::string& text,
                              std::string_view st_siege, std::string_view ed_siege);

  // --- script/StoryValues.cpp: what scripts write as values ---

  static std::string Exchange(std::string_view word);  // what a word of the scripts stands for
  void CheckTextFilter(StoryData& storyData, std::string text_str, MethodData& data, bool is_default = false);
  void SetReferData(MethodData& data);  // stores data.argsStr1_ under the reference that data holds

  using SubScene::SimpleDialogStep;  // for commands that ask or tell something
  using SubScene::YesNoDialogStep;

  // --- stage/MessageSplitter.cpp: from a command's text to pages that the windows draw ---

  struct MessagePage {
    std::string text;
    int voiceID = 0;
    bool autoNext = false;  // goes on by itself
  };
  // Where a page closes and opens its talker's eyes and mouth, in 16-bit units.
  struct CuePlaces {
    std::vector<int> closeEye, openEye, closeMouth, openMouth;
  };
  // ▼ ends a page, ■ the message's last, ▽ and □ do so without waiting. Sets `is_close` when the window is to
  // close after the message.
  std::vector<MessagePage> DivisionMessage(std::string text, bool& is_close, bool is_voice);
  // Puts words, values and signs into a page; or, for its voice, into the form whose hash the table has.
  std::string ExchangeMessage(StoryData& storyData, std::string text, CuePlaces& cues, bool is_voice);
  std::string ExchangeMessage(StoryData& storyData, std::string text);  // for windows without a talker
  static std::vector<MessagePage> SplitPages(std::string text, bool& is_close);  // without voices
  static std::string RubyWord(std::string_view id);  // with its reading, as a mark; empty when unknown
  static int GetVoiceID(std::string_view event, std::string_view talker, std::string_view text);  // 0: none
  static std::string MessageVoiceIDForString(int voice_id);
  static std::string RemoveNoVoiceText(std::string text);
  static std::string GetRubyTag(std::string_view base_str, std::string_view ruby_str);  // as rich text
  static std::string GetName_MANID_T(int chara_id);  // empty for a stranger

  // --- script/StoryConditions.cpp ---

  static bool CheckConditionAction(bool is_condition_proced, child& c);

  // --- SubEventControl.cpp: turning pages, auto, skip ---

  bool CheckNextButton(bool is_other_auto, float timer);  // whether the waiting command may go on
  void UpdateAutoTimer();
  bool CheckSkip() const;
  bool CheckHighSpeedAuto() const;
  bool CheckAuto() const;
  bool CheckOperationable() const;  // the reader may hide the windows, read back or skip
  void SetAuto(bool update_config);
  void SetAuto(bool f, bool update_config);
  void SetAutoLiteral(bool f, bool update_config, bool is_se);
  void SetSkip(bool f, bool df);
  void StartSkip();
  void SetButtonActive(bool isActive);  // the one over the whole screen, which turns pages
  bool MessageVoicePlay(const std::string& voice_id, bool is_echo);
  Step MessageVoicePlay(int voice_id, bool is_echo);  // ends when the voice is heard, or will not be

  bool isPush_ = false;  // a tap waits to be served
  float autoTimer_ = 0;
  float lowerTimer_ = 0, lowerTime_ = 0;
  float sceneTime_ = 0;    // real seconds since the player started
  bool hideFlag_ = false;  // the reader has hidden the windows
  bool hideTalkWindowFlag_ = false;
  std::string activeTagName_;  // the command that waits for the reader
  std::string beforeVoiceID_;
  int selectButtonNo_ = -1;
  int dictionaryID_ = -1;  // the word that is looked up

  // --- SubEventDialogs.cpp: leaving a story or a film early ---

  void SetSkipDialog();
  void EndSkipDialog();
  bool IsSkipDialog() const;
  Step ConcertFirstSkipStep();
  Step MovieSkipDialogStep(SimpleFunc yes);
  void SetSkipFade(float alpha);  // the picture between a skip and the stage that it left
  void HideSkipFade();

  // --- SubEventBackLog.cpp: the lines already read, and the words explained ---

  void OpenBackLog();
  void CloseBackLog();
  bool IsBackLog() const;
  void OpenDictionary(int id);
  void CloseDictionary();
  bool IsDictionary() const;

  // --- SubEventTitles.cpp: the chapter's title, the name of a place, a first appearance ---

  Step StartEffect(int title_id);
  void StartLocationName(std::string_view name);
  Step StartNewFace(int chara_id);
  Step StoryCharaSelectStep(std::string title,
                            std::string info);  // among those whom the script lets come along
  int selectCharaID_ = 0;                       // who was chosen

  // --- SubEventDebug.cpp: for those who write the stories; without effect for a player ---

  void SetCaption(std::string_view text);
  bool TakeDebugReplay();  // whether the chapter's title is to be shown once more

 protected:
  void SetUp() override;

 private:
  struct Menus;
  struct Dialogs;
  struct BackLog;
  struct Titles;
  struct DebugControls;
  std::unique_ptr<Menus> m_Menus;
  std::unique_ptr<Dialogs> m_Dialogs;
  std::unique_ptr<BackLog> m_BackLog;
  std::unique_ptr<Titles> m_Titles;
  std::unique_ptr<DebugControls> m_Debug;  // null while they are closed or hidden

  // SubEventControl.cpp
  void UpdateMenus();
  void UpdateSkipFade();
  void HideWindows();     // the reader looks at the stage
  bool IsAsking() const;  // nothing goes on without the reader's answer
  // SubEventDialogs.cpp
  void PressSkip();
  void AnswerSkipDialog(bool isYes);
  // SubEventBackLog.cpp
  void UpdateBackLog();
  // SubEventTitles.cpp
  Step FadeTitle(Ref<engine::CanvasGroup> part, float from, float to, float seconds, bool isHurried);

  bool isSkipFade_ = false;
  float nowSkipFadeTimer_ = 0;
};

}  // namespace game
