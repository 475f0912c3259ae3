// The panel on which the player arranges who walks about the hub: the heroine and five members in a row.
#pragma once

#include <array>

#include "game/figure/SpineControl.h"
#include "game/player/HomeDecks.h"
#include "game/ui/UIOCommonButton.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {

class TopMiniChara {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  static constexpr int SLOT_MAX = SDDeck::SLOT_MAX;

  explicit TopMiniChara(engine::Node& root);

  Ref<UIOCommonButton> HeroineButton, PosterButton;
  std::array<Ref<UIOCommonButton>, SLOT_MAX> MemberButton;

  void Open();  // with the player's deck and settings
  void Close();
  void ShowHeroine();  // as she is dressed now, if she is wanted
  void ShowMembers();
  void SetAlpha(float alpha);

 private:
  void SwitchHeroineOnOff();

  Ref<engine::Node> tf, HeroinePos;
  Ref<UIOCommonSwitchButton> HeroineOnOffButton;
  std::array<Ref<engine::Node>, SLOT_MAX> MemberPos;
  SpineControl::Pointer HeroineSpine;
  std::array<SpineControl::Pointer, SLOT_MAX> MemberSpine;
};

}  // namespace game
