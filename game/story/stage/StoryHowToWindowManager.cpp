/*
 * Runs a paged dialog. StartProc stores the pages and fills in the first; the caller then awaits
 * the opening animation, which makes the window visible. Clicks either move currentPage_ and fill
 * the window anew or note the press on close, and Update turns that note into a cleared procFlag_,
 * which releases the caller for the closing animation. Texts change at once, pictures later
 * through a callback.
 */
#include "game/story/stage/StoryHowToWindowManager.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "game/story/ControlSound.h"

namespace game {

SubEvent::StoryHowToWindowManager::StoryHowToWindowManager(SubEvent& scene) : scene_(scene) {
  howtoDialog_ = scene.Need("FrontCanvas/dialog/MiddleMiddle/HowToPlayDialog");
  const Ref<engine::Node> window = howtoDialog_->Need("win_var9_004_2");
  howtoDialogAnimator_ = window->Get<engine::Animator>();
  howtoDialogNextButton_ = window->Need<UIOCommonButton>("Next/btn_ok");
  howtoDialogBackButton_ = window->Need<UIOCommonButton>("Back/btn_cancel1");
  howtoDialogCloseButton_ = window->Need<UIOCommonButton>("Done/btn_cancel2");
  howtoDialogTitleText_ = window->Need<engine::Label>("TutoTitlewin/TutoTitle");
  howtoDialogScriptionText_ = window->Need<engine::Label>("Tutotxt");
  howtoDialogRawImage_ = window->Need<engine::RawImage>("how_to_play");
  howtoDialogPageText_ = window->Need<engine::Label>("Page");
  howtoDialog_->SetActive(false);

  howtoDialogNextButton_->SetOnClick([this] { Turn(1); });
  howtoDialogBackButton_->SetOnClick([this] { Turn(-1); });
  howtoDialogCloseButton_->SetOnClick([this] {
    PlayControlSe(Sound::Se::CLOSE);
    isPushedClose_ = true;
  });
}

void SubEvent::StoryHowToWindowManager::Update() {
  if (isPushedClose_) procFlag_ = false;
}

void SubEvent::StoryHowToWindowManager::StartProc(std::vector<PageInfo> pages) {
  pageInfos_ = std::move(pages);
  currentPage_ = 0;
  // An empty list counts as closed already, so the next Update ends the wait instead of leaving it
  // to a click.
  isPushedClose_ = pageInfos_.empty();
  procFlag_ = true;
  SetCurrentPageInfo();
  PlayControlSe(Sound::Se::OPEN);
}

void SubEvent::StoryHowToWindowManager::Turn(int pages) {
  PlayControlSe(Sound::Se::SLIDE);
  // Keeps the index on a page: with three pages, turning on from 2 stays at 2 and turning back
  // from 0 stays at 0.
  currentPage_ = std::clamp(currentPage_ + pages, 0, static_cast<int>(pageInfos_.size()) - 1);
  SetCurrentPageInfo();
}

void SubEvent::StoryHowToWindowManager::SetCurrentPageInfo() {
  if (pageInfos_.empty()) return;
  const PageInfo& page = pageInfos_[currentPage_];
  howtoDialogTitleText_->SetText(page.title_);
  howtoDialogScriptionText_->SetText(page.scription_);
  howtoDialogPageText_->SetText(engine::Format("{0}/{1}", currentPage_ + 1, pageInfos_.size()));

  // A picture that arrives after the page was turned is not for this one.
  howtoDialogRawImage_->GetNode()->SetActive(false);
  howtoDialogRawImage_->SetTexture(nullptr);
  if (const auto id = engine::ReadInt(page.imageFileName_)) {
    scene_.LoadAddressableHowTo(
        *id, [image = howtoDialogRawImage_, this, shown = currentPage_](engine::TexturePtr texture) {
          // image is tested first, so that this is not read once the image is gone. A picture
          // asked for at index 0 that arrives at index 1 carries shown = 0 and is dropped.
          if (!image || shown != currentPage_) return;
          image->SetTexture(std::move(texture));
          image->GetNode()->SetActive(true);
        });
  }

  // Of three pages the first offers Next, the second Back and Next, the last Back and Close. A
  // single page offers Close alone.
  const bool is_last = currentPage_ + 1 == static_cast<int>(pageInfos_.size());
  howtoDialogNextButton_->GetNode()->SetActive(!is_last);
  howtoDialogBackButton_->GetNode()->SetActive(currentPage_ > 0);
  howtoDialogCloseButton_->GetNode()->SetActive(is_last);
}

engine::Step SubEvent::StoryHowToWindowManager::DialogInAnim() {
  howtoDialog_->SetActive(true);
  howtoDialogAnimator_->Play("In", 0);
  while (!howtoDialogAnimator_->HasEnded()) co_await engine::NextFrame();
}

engine::Step SubEvent::StoryHowToWindowManager::DialogOutAnim() {
  howtoDialogAnimator_->Play("Out", 0);
  while (!howtoDialogAnimator_->HasEnded()) co_await engine::NextFrame();
  howtoDialog_->SetActive(false);
}

}  // namespace game
