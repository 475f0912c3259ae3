// What the commands that show lines share: they go through the pages of a text, with the voice, the lips and
// the record of the lines already read.
//
//   class Message : public MessageCommand {
//     bool Prepare(Interpreter& story) override { return Divide(story, Voices::BY_TEXT); }
//     void Open(Interpreter& story) override;        // shows the first page
//     void ShowPage(Interpreter& story) override;    // and each later one
//   };
#pragma once

#include <string>
#include <vector>

#include "game/story/cast/MessageCues.h"
#include "game/story/script/Interpreter.h"

namespace game {

class MessageCommand : public StoryCommand {
 public:
  Turn Run(Interpreter& story) override;

 protected:
  enum class Voices {
    NONE,
    BY_TEXT,  // found by what is said
    QUOTED,   // the command names the voice of its first page
  };

  virtual bool Prepare(Interpreter& story) = 0;  // false when there is nothing to show
  virtual void Open(Interpreter& story) = 0;
  virtual void ShowPage(Interpreter& story) = 0;
  // A page that is typed goes on: by the reader, by itself, or when its time has come.
  virtual bool GoesOn(Interpreter& story);
  virtual bool TakesInput() const { return true; }  // while it types

  // Fills m_Pages from the command's text. False for a text without pages.
  bool Divide(Interpreter& story, Voices voices);
  void Log(Interpreter& story) const;            // the current page
  void PutOut(Interpreter& story);               // all pages at once, for a reader who skips
  void MoveLips(Interpreter& story) const;       // of those who talk, for the current page
  void FireCues(Interpreter& story, int typed);  // eyes and mouth of who talks
  int PageLength() const;
  const SubEvent::MessagePage& Page() const { return m_Pages[m_Page]; }

  std::vector<SubEvent::MessagePage> m_Pages;
  std::size_t m_Page = 0;
  bool m_Closes = false;          // the window, after the last page
  bool m_IsNovel = false;         // pages gather on one panel, without lips
  bool m_IsGenericVoice = false;  // belongs to no line, so lips do not follow it
  bool m_HasTalker = true;        // else nobody's lips move
  bool m_IsInConcert = false;  // its voice runs over all pages, and its cues are for the eyes of all who talk
  std::string m_Voice;         // for the first page, in place of one that its text has
  SubEvent::MessageEyeData m_Eyes;
  SubEvent::MessageMouthData m_Mouths;

 private:
  enum class Phase { START, VOICE, LIPS, TYPE };

  Turn Start(Interpreter& story);
  Turn Type(Interpreter& story);
  Turn Advance(Interpreter& story);
  void FindVoices(Interpreter& story, Voices voices, int voice_before);
  void SetEyes(Interpreter& story, bool areOpen) const;
  std::string LoggedName(Interpreter& story) const;

  Phase m_Phase = Phase::START;
};

}  // namespace game
