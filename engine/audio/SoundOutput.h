// Where the sound goes, and the audio clock of the game.
//
//   a device             its callback mixes
//   no device            a thread lets the time pass, so that whoever waits for the end of a sound waits its length
//   the virtual clock    each frame mixes its own share into memory
#pragma once

#include <vector>

namespace engine {

class Mixer;

namespace sound {

Mixer& MainMixer();  // there for the whole run, whether or not it is heard
double Now();        // the audio clock, in seconds

// For the host. Without these calls the virtual clock still has its sound.
void Open();
void Close();
void SetPaused(bool isPaused);  // while the game is in the background its sounds and their clock stand still

// For tests on the virtual clock: from here on what is mixed is kept, left and right in turn.
void Record();
std::vector<float> TakeRecording();

}  // namespace sound
}  // namespace engine
