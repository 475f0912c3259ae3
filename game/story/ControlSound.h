// The sounds of the story player's own controls keep out of the story's: they have a channel of their own.
#pragma once

#include "game/assets/Sound.h"
#include "game/story/SubEvent.h"

namespace game {

inline void PlayControlSe(Sound::Id se) {
  if (Sound* sound = Sound::Get()) sound->PlaySeChannel(se, SubEvent::CONTROL_CHANNEL, false);
}

}  // namespace game
