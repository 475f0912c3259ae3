// How-to pages that the reader turns and closes.
//
//   how.StartProc(pages);
//   co_await how.DialogInAnim();
//   while (how.procFlag_) co_await NextFrame();
//   co_await how.DialogOutAnim();
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/story/SubEvent.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class SubEvent::StoryHowToWindowManager {
 public:
  struct PageInfo {
    std::string title_;
    std::string imageFileName_;  // a number, or empty
    std::string scription_;
  };

  explicit StoryHowToWindowManager(SubEvent& scene);

  void Update();  // once a frame

  bool procFlag_ = false;  // until the reader closes it

  void StartProc(std::vector<PageInfo> pages);
  Step DialogInAnim();
  Step DialogOutAnim();

 private:
  void Turn(int pages);
  void SetCurrentPageInfo();

  SubEvent& scene_;
  Ref<engine::Node> howtoDialog_;
  Ref<engine::Animator> howtoDialogAnimator_;
  Ref<UIOCommonButton> howtoDialogNextButton_, howtoDialogBackButton_, howtoDialogCloseButton_;
  Ref<engine::Label> howtoDialogTitleText_, howtoDialogScriptionText_, howtoDialogPageText_;
  Ref<engine::RawImage> howtoDialogRawImage_;
  std::vector<PageInfo> pageInfos_;
  int currentPage_ = 0;
  bool isPushedClose_ = false;
};

}  // namespace game
