// Asks whether a story is to be opened with an item, and shows how many are left then.
#pragma once

#include <memory>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

class SvrAssetManager;

class ReleaseInquiryDialog : public engine::Living {
 public:
  enum class Answer { NONE = 0, OK = 1, CANCEL = 2 };

  explicit ReleaseInquiryDialog(engine::Node& dialog);
  void Release();
  engine::Step InAnim();
  engine::Step OutAnim();
  void Reset() { Result = Answer::NONE; }

  Answer Result = Answer::NONE;
  std::shared_ptr<SvrAssetManager> SvrAssetMgr;  // for the item's icon
  engine::Ref<engine::Node> DialogObj;
  engine::Ref<engine::RawImage> ItemIcon;
  engine::Ref<engine::Label> ReleaseInfoText, BeforeItemNumText, AfterItemNumText;
  engine::Ref<engine::Animator> FadeAnim;
};

}  // namespace game
