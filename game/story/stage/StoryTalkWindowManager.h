// The windows in which lines are read: talk, narration, and text that floats over the stage.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "game/story/SubEvent.h"
#include "game/story/stage/TextMessage.h"

namespace game {

class SubEvent::StoryTalkWindowManager {
 public:
  enum class WindowType { TALK = 0, NARRATION = 1, FLOATING = 2, NOVEL = 3 };

  static constexpr float FADE_TIME = 0.3f;
  static constexpr float NORMAL_ALPHA = 1, MONO_TONE_ALPHA = 0.65f, SEPIA_ALPHA = 0.65f;  // of the shade

  explicit StoryTalkWindowManager(SubEvent& scene);

  void Update();  // once a frame

  bool activeFlag_ = false;    // the window is shown
  bool procFlag_ = false;      // it fades; commands and the reader wait
  bool userFlag_ = false;      // the reader has hidden it; a tap brings it back
  bool talkerFlag_ = false;    // the name plate may show
  bool nextPageFlag_ = false;  // the page is typed

  // --- Who talks ---

  void SetTalkChara(std::string_view id, std::string_view name);
  void SetTalkChara(const std::vector<std::string>& ids, std::string_view name);
  static engine::Color GetNameMark(int chara_id);  // the colour beside a name
  const std::string& GetTalkName() const { return m_TalkName; }
  void SetMiniFace(std::string_view face_id);
  void SetSepiaMiniFace();
  void SetGrayMiniFace();
  void ClearMiniFaceFilter();

  // --- What is said ---

  void SetClearMessage();
  void SetTalkText(std::string_view page);  // to be typed
  void AddTalkText(std::string_view page);  // below the others, in a novel
  bool IsNovelOpen() const { return activeFlag_ && setWindowType_ == WindowType::NOVEL; }
  void SetActiveFloating(std::string_view lines, std::string_view position, std::string_view talkType);
  void SetLineSec(float seconds);  // in which a page is typed; 0 for the reader's speed
  bool UpdateTalkText();           // types on; false when all of it was there before
  bool CheckTalkText() const;      // whether it types
  void FullOpenText();
  int GetViewIdx() const;  // signs typed; lines in floating text
  void SetEndText();       // shows the mark that a tap goes on
  void SetClearNextIcon();
  void HideNextIcons();  // but they may come back
  void SetNonActiveDictionary();

  // --- Whether it shows ---

  void SetActive();
  void SetNonActive(bool isByReader);

  // --- The dark behind floating text ---

  void FudoScreenEffect(std::string_view effect);  // all of an effect at once; an empty one ends it
  void SetFloatingShade(float alpha);              // 0 to take it away
  void SetFloatingEffect(bool isShown);

 private:
  struct Window {
    Ref<TextMessage> text;
    Ref<engine::Node> nextIcon;
    Ref<engine::Graphic> panel;  // fades; floating text has none
  };

  static bool IsFloating(WindowType type) {
    return type == WindowType::FLOATING || type == WindowType::NOVEL;
  }
  Window& Of(WindowType type);
  const Window& Of(WindowType type) const;
  void ComeBack();
  void Fade(float time);
  void ShowParts(WindowType type, bool isShown);
  void ClearMiniFace();
  void Begin(std::string_view page);
  void PlaceFloatingIcon();

  SubEvent& scene_;
  Window talk_, narration_, floating_;
  Ref<engine::Node> talkNamePanel_;
  Ref<engine::Image> talkNameMark_;
  Ref<TextMessage> talkNameTextMessage_;
  Ref<engine::RawImage> talkMiniFace_;
  Ref<engine::Node> floatingMessagePanel_, floatingWindowEffect_;
  Ref<engine::Graphic> floatingWindow_;  // the shade

  WindowType setWindowType_ = WindowType::TALK;  // what the last talker or floating text asked for
  WindowType nowWindowType_ = WindowType::TALK;  // what is there
  float timer_ = 0;                              // FADE_TIME when all of it shows
  int underHeightSize_ = 0;                      // lines of floating text, 0 for as many as there are
  bool m_IsLeftUp = false;
  std::string m_TalkName, miniFaceID_;
};

}  // namespace game
