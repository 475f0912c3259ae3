// A card or an item as a draw has brought it (Prefab/Gacha/ResultIcon): new, with its stars, or turned into
// items.
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

struct GachaIcon {
  template <class T>
  using Ref = engine::Ref<T>;
  static constexpr int STARS = 7;
  static constexpr int ITEM_FRAME = 5;  // in place of a rarity

  explicit GachaIcon(engine::Node& cell);

  void SetActive(bool isActive) const { tf->SetActive(isActive); }
  void SetCardStatus(bool isNewCard, int rarity, bool icon) const;
  void SetBlooming(int count) const;  // without stars for 0
  void SetCardNum(int count) const;
  void SetItemNum(int count) const;
  void SetButton(SimpleFunc onTap) const;  // holding it does the same
  void Appear() const;

  // Marks come a moment after the cell: they are noted and hidden first.
  void SaveCardInfoFlag();
  void SetCardInfoFlag(bool isShown) const;

  Ref<engine::Node> tf, Glow, isNew, BloomingStarObj, CardNumObject, ItemNumObject;
  Ref<engine::RawImage> CardIcon, BloomingItem;
  Ref<ImageControl> RareFrame;
  Ref<UIOCommonButton> holdDC;
  Ref<engine::ParticleSystem> m_AppearEffect;
  std::vector<Ref<ImageControl>> BloomingStar;

 private:
  std::vector<Ref<engine::Node>> m_ShownMarks;
};

}  // namespace game
