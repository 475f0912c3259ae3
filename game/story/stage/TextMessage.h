// Draws the texts of stories: talk, name plates, choices, lines already read.
//
//   [強調]text[/強調]            emphasis; [縮小] small, [選択済] chosen, [非アクティブ] not chosen
//   [ルビ]word/reading[/ルビ]    the reading above the word
//   [用語]key[/用語]             a word that can be tapped and looked up
//   [文字色 #RRGGBB #RRGGBB]     text in a colour, with the colour of its outline
//   [人物文字色 3]               in a character's colour
//   [外字]4[/外字]               a cell of the sheet of signs
//
// Styles hold inside one another. An unknown tag goes with its content, one without its end ends the line.
//
//   text->SetText(page, false);                           // all of it shows
//   text->SetMask(0);                                     // or is typed
//   while (text->UpdateMask(seconds)) co_await NextFrame();
//
// Its template (Widget/Story/Text) has the parts "LineMask1/Text1", "Ruby1" and "Emoji1", which say how a
// line looks. Every other piece is a copy, kept for the next text.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/master/TextData.h"

namespace game {

class TextMessage : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  // Where the lines stand in the box.
  enum CardinalType {
    CARDINAL_DEF = 0,  // left and up
    CARDINAL_LEFT_CENTER = 1,
    CARDINAL_CENTER_UP = 2,  // each line on its own
    CARDINAL_CENTER = 3,     // as a block
    CARDINAL_RIGHT_UP = 4,
    CARDINAL_RIGHT_CENTER = 5,
    CARDINAL_CENTER_DISP_ALIG = 6,  // each line on its own
  };

  static constexpr float LINE_WIDTH = 700;    // units that are typed in a second
  static constexpr float COLOR_TIMER = 0.5f;  // seconds, a looked-up word blinks once

  static void Describe(engine::Description& description);

  // All of it shows at once. In log mode words cannot be looked up.
  void SetText(std::string_view text, bool isLog);
  int AddText(std::string_view text, bool isLog);  // below what is there; gives the first new line
  std::string GetText() const;                     // with its markup
  static int CheckLine(std::string_view text);     // the lines that are not empty

  void SetDefaultColor(const engine::Color& text, const engine::Color& outline);  // from the next text on
  void SetCardinalType(CardinalType type);
  void ResetText(float lineDistance, float lastMargin);  // from the next text on
  void SetBoxPos(float x, float y);
  void SetBoxWidth(float width, bool isPlace);
  void SetBoxHeight(float height, bool isPlace);
  float GetBoxWidth() const;
  float GetBoxHeight() const;
  float GetWidth(int line) const;
  float GetWidth() const;  // of the widest line
  float GetHeight() const;
  int GetFontSize();
  float LineHeight();

  // --- Typing ---

  void SetLineSec(float seconds) { lineSec_ = seconds; }  // for the whole text; 0 for the reader's speed
  void SetMask(int line);                                 // hides this line and all after it
  bool UpdateMask(float seconds);                         // false when everything was open before
  bool IsOpen() const { return viewLineIdx_ >= static_cast<int>(m_Lines.size()); }
  void SetFullOpen();
  int GetViewLineIdx() const { return viewLineIdx_; }
  int GetViewTextIdx() const;  // about how many signs are open
  engine::Vec2 GetNextIconPos() const;

  // --- Words that can be looked up ---

  const std::vector<int>& GetDictionaryIDs() const { return dictionaryIDs_; }
  int CheckTapDictionary();  // the one tapped since the last call, or -1
  void NonActiveDictionary();
  void UpdateDictionaryWordColor(int id, float seconds);  // it blinks; -1 for none

  void OnCreated() override { Prepare(); }

 private:
  struct Run {
    TextData data;
    bool isSmall;
  };
  struct Piece {
    Ref<engine::Label> label;
    int word = -1;  // to be looked up
  };
  struct Ruby {
    std::size_t target;  // the piece below it
    std::string text;
  };
  struct Line {
    std::string text;
    float width;
    float feed;  // to the next one
  };

  void Prepare();
  int Append(std::string_view text, bool isLog);
  void Parse(std::string_view line, const Run& style, bool isLog, std::vector<Run>& pieces,
             std::vector<Ruby>& rubies) const;
  TextData Word(const std::string& key, bool isLog) const;
  void LayLine(std::size_t index, bool isLog);
  engine::Color ColorOf(const TextData& piece) const;
  engine::Color OutlineOf(const TextData& piece) const;
  template <class T>
  Ref<T> Next(std::vector<Ref<T>>& pool, std::size_t& count, const char* name, engine::Node* mask);
  float PlaceText(const Run& run, engine::Node* mask, float x);  // both give the width
  float PlaceSign(int cell, engine::Node* mask, float x);
  void PlaceLines();
  void Open(std::size_t line, float width);

  bool isAwaked_ = false;
  int FONT_SIZE_DEFAULT = 0, FONT_SIZE_SMALL = 0;
  float lineHeight_ = 0;                         // as the template has it
  float lineSizeHeight_ = 0, marginHeight_ = 0;  // from line to line, and more below the last one
  engine::Vec2 m_SignSize{0};                    // on the sheet of signs
  bool m_IsOnPaper = true;
  CardinalType cardinalType_ = CARDINAL_DEF;
  engine::Color defaultTextColor_, defaultOutlineColor_;

  std::vector<Line> m_Lines;

  // Kept for the next text; the first are those of the template.
  Ref<engine::Node> m_MaskOriginal;
  std::vector<Ref<engine::Node>> lineMasks_;
  std::vector<Piece> texts_;
  std::vector<Ref<engine::Label>> rubys_;
  std::vector<Ref<engine::RawImage>> emojis_;
  std::size_t m_TextCount = 0, m_RubyCount = 0, m_EmojiCount = 0;  // in use

  float totalLineWidth_ = 0;
  float lineSec_ = 0;
  int viewLineIdx_ = 0;  // the line that is typed
  float maskWid_ = 0;    // how much of it is open

  std::vector<int> dictionaryIDs_;
  int m_Tapped = -1;
  bool m_Blinks = false;
  float m_BlinkTime = 0;
};

}  // namespace game
