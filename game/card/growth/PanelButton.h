// One panel on the board of a skill road.
#pragma once

#include <array>
#include <string>

#include "game/card/data/SkillRoadRules.h"
#include "game/card/growth/ObjBase.h"

namespace game::growth {

// The picture of a sign that can be taken, or of a closed one. Some kinds show a person.
std::string PanelAddress(road::PanelImage kind, const road::Panel& panel, int chara_id, bool isOn = true);
// What it gives: a skill by its name, a bond by the partner's.
std::string GiftWords(const road::Panel& panel);
// Writes a number into one of the four texts "PREFIX1" to "PREFIX4" and empties the others.
void SetUpNum(const Node& sign, std::string_view prefix, int slot, const std::string& text);

class PanelButton {
 public:
  explicit PanelButton(Node& node);

  Ref<Node> tf;
  Ref<UIOCommonButton> button;

  void SetPanelData(ReserveFuncGroup& reserve, SvrAssetManager& mgr, road::RoadState state, int chara_id,
                    const road::Panel& panel, bool showsReason);
  void SelectPanel(bool isSelected);
  void Unlock();  // the sign turns round

 private:
  void PanelColor(road::RoadState state);
  void ShowUpNum(bool isShown);

  std::array<Ref<RawImage>, 3> panelIconImgs;
  Ref<RawImage> getIconImg, unlcokImg, m_Frame;
  Ref<Node> lockTf, EffectObj;
};

}  // namespace game::growth
