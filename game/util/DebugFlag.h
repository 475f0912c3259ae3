// Switches that the debug tools set and screens obey. While the debug tools are closed none can change and
// all read as off. They last until the process ends.
#pragma once

namespace game::DebugFlag {

enum class Type {
  FPS = 0,
  SOUND_LIST = 1,
  CONNECT_TRACE = 2,
  RESULT_CHECK = 3,      // result screens run as previews
  ENCOUNT_REVIEWER = 4,  // every battle asks for the critic
  QUEST_ALONE_MODE = 5,  // a quest leaves no record
  HIDE_DEBUG = 6,
  EVERYTIME_LOGINBONUS = 7,
  QUEST_IMPLEMENTAION = 8,  // main quests count as released
  STAGE9_TEST = 9,
};

bool Value(Type type);
void On(Type type);
void Off(Type type);
void Reverse(Type type);
void TitleReset();  // those that must not outlast a return to the title

}  // namespace game::DebugFlag
