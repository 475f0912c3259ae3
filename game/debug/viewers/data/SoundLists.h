// What the sound test lists: voices of stories, voices outside of stories, and effects.
#pragma once

#include <string>
#include <vector>

#include "game/assets/data/MSystemVoice.h"
#include "game/master/data/MChara.h"
#include "game/story/data/MStoryExchangeData.h"
#include "game/story/data/MStorySeConstData.h"
#include "game/story/data/MStoryVoicesnData.h"

namespace game::SoundLists {

struct VoiceList {
  struct One {
    void NotExist() { m_Exist = false; }
    void NotSystemExist() { m_SystemExist = false; }

    int m_Id = 0;
    std::string m_Group, m_Message;
    // Believed to be there as a voice of a story, and as a system voice.
    bool m_Exist = false, m_SystemExist = false;
  };

  std::vector<Row<One>> m_List;
};

struct SystemSe {
  std::string Name, Address;
};

class SystemVoiceType {
 public:
  static SystemVoiceType Create(std::string bytes);  // of csv/system_voice
  int GetType(int voice_id) const { return m_Dict.Get(voice_id, 0); }
  bool IsBuiltIn(int voice_id) const;  // it ships inside the application

 private:
  engine::OrderedMap<int, int> m_Dict;
};

// Every voice of `voices`, with what the table of texts says about it.
VoiceList CreateBaseVoiceList(std::string textBytes, const MStoryVoicesnData& voices);
VoiceList CreateScenarioVoiceList(const VoiceList& base, const MSystemVoice& system);
VoiceList CreateSystemVoiceList(const VoiceList& base, const MSystemVoice& system, const MChara& charas);
// The game's own effects, then those that only stories play, under their words in scripts.
std::vector<SystemSe> CreateSystemSeList(const MStorySeConstData& effects, const MStoryExchangeData& words);

}  // namespace game::SoundLists
