// The areas of the card scene: the card on the left, the panel of each mode below, the figures above it.
#pragma once

#include "game/card/growth/BloomingUi.h"
#include "game/card/growth/LeftUi.h"
#include "game/card/growth/MiniCharaZone.h"
#include "game/card/growth/PracticeUi.h"
#include "game/card/growth/SkillRoadUi.h"

namespace game::growth {

struct CardBasePrefab : Pupil {
  using CardMode = game::CardMode;

  CardBasePrefab(const Node& tf_, const Node& MiniChara, ReserveFuncGroup& reserve, const Loader& pictures,
                 const Loader& sounds)
      : leftUi(*tf_.Need("LeftUi"), *tf_.Need("SafeLeft")),
        practice(*tf_.Need("underUi/Base/PersonalPractice"), sounds),
        skillRoad(*tf_.Need("underUi/Base/SkillRoad"), reserve, pictures),
        blooming(*tf_.Need("underUi/Base/Blooming")),
        miniCharaZone(MiniChara),
        voskObject(*MiniChara.Need("VoskObject")),
        Tapestry(MiniChara.Need("Tapestry")) {}

  // The panel of a mode, if it has one.
  ObjBase* GetObjClass(CardMode mode) {
    if (mode == CardMode::PRACTICE) return &practice;
    if (mode == CardMode::SKILLRODE) return &skillRoad;
    return mode == CardMode::BLOOMING ? &blooming : nullptr;
  }

  LeftUi leftUi;
  PracticeUi practice;
  SkillRoadUi skillRoad;
  BloomingUi blooming;
  MiniCharaZone miniCharaZone;
  VoskObject voskObject;
  Ref<Node> Tapestry;
};

}  // namespace game::growth
