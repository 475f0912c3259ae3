// What an Animator plays: states by name, each with values that run over time. Written by hand as XML, in
// frames of 30 a second; a part of the template a line, what moves as its attributes:
//
//   <animation>                                        <!-- the first state starts by itself -->
//     <state name="In">
//       <part path="Window" y="0 -24, 8 0" scale="0 0.96, 8 1" alpha="0 0, 8 1"/>
//       <part path="Veil" alpha="0 0, 6 0.55 linear"/>
//     </state>
//     <state name="Wait" loop="true">
//       <part path="Arrow" ease="sine" y="0 0, 18 6, 36 0"/>
//     </state>
//     <state name="Out"/>                              <!-- no clip: counts as ended -->
//   </animation>
//
// An attribute holds keys "frame value [ease]", parted by commas; the ease says how the value arrives there
// and is "out" unless the part or the key names another one. docs/animations.md lists all that can be keyed.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/Track.h"

namespace engine {

struct AnimationState {
  std::string name;
  bool loops = false;
  float speed = 1;
  float seconds = 0;  // 0 for a state without a clip
  std::vector<AnimationTrack> tracks;
};

struct Animation {
  std::string name;                    // for messages
  std::vector<AnimationState> states;  // never empty once read

  const AnimationState* Find(std::string_view state) const;  // null when missing
  const AnimationState& First() const { return states.front(); }
};
using AnimationPtr = std::shared_ptr<const Animation>;

// Built-in ones by their path below content/, without ending ("Animation/Window" is
// content/Animation/Window.animation.xml). None when missing or damaged, with one log line.
AnimationPtr LoadAnimation(std::string_view path);
// From a text; `name` stands in messages.
AnimationPtr ReadAnimation(std::string_view xml, const std::string& name);

// Every fault, as "file:line: what was expected", for the checker.
std::vector<std::string> CheckAnimation(std::string_view xml, const std::string& name);

}  // namespace engine
