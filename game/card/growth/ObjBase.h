// What the areas and panels of the card scene have in common.
#pragma once

#include <memory>
#include <string_view>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/SvrAssetManager.h"
#include "game/card/list/Node_card.h"
#include "game/player/HaveCard.h"
#include "game/ui/UIOCommonButton.h"

namespace game::growth {

using engine::Animator;
using engine::Label;
using engine::Node;
using engine::RawImage;
using engine::Ref;
using engine::Step;
using Loader = std::shared_ptr<SvrAssetManager>;

// The card that is being trained. There is one card scene at a time.
struct Pupil {
  static inline int selectCard = 0;  // its slot
  static inline bool bCoinDownCampaign = false;

  static std::shared_ptr<HaveCard> Card();
  static int CoinRate(CardMode mode);  // per cent of the usual price
};

class ObjBase {
 public:
  explicit ObjBase(Node& tf_) : MyObj(&tf_), SlideAnim(tf_.Get<Animator>()) {}
  ObjBase(const ObjBase&) = delete;  // buttons point to it
  ObjBase& operator=(const ObjBase&) = delete;
  virtual ~ObjBase() = default;

  void SetAvtive(bool isActive) { MyObj->SetActive(isActive); }
  void SlideInAnim() { Slide("In"); }
  void SlideOutAnim() { Slide("Out"); }
  void SlideFadeOutAnim() { Slide("FadeOut"); }
  void Slide(std::string_view state);
  void LoadAndPlaySe(std::string_view name) const;
  virtual bool isItemUse() const { return false; }  // something is chosen

  Ref<Node> MyObj;
  Ref<Animator> SlideAnim;
  Loader svrAssetManager;
};

// A Prefab/Growth/Cost: the price in coins, red when it is too high, and the mark of a discount.
class CoinCost {
 public:
  explicit CoinCost(const Node& plate);
  void Show(int cost) const;
  void UpdateCampaign() const { m_Mark->SetActive(Pupil::bCoinDownCampaign); }

 private:
  Ref<Label> m_Number;
  Ref<Node> m_Mark;
};

inline constexpr int MOST_SHOWN = 9999;  // of an item
void ShowHeld(Label& held, Label& left, int count, int needed);

}  // namespace game::growth
