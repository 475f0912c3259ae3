/*
 * Runs one choice from the first button's entrance to the last one's exit, as a chain of steps
 * that Update moves on once a frame. StartProc fills the buttons and sets the first step. The
 * number of the tapped button then travels through scene_.selectButtonNo_, which the click
 * handlers write and the later steps read. The fades and the flash share timer_, so it has to be 0
 * again before each of them begins. The blur stands apart: neither StartProc nor Update touches
 * it.
 */
#include "game/story/stage/StorySelectWindowManager.h"

#include <algorithm>
#include <cmath>

#include "game/story/ControlSound.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/StoryTree.h"
#include "game/story/stage/TextMessage.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

constexpr float BLUR_SIZE = 1.5f;
constexpr float FLASH_TIME = 0.6f, FLASH_PERIOD = 0.2f;
constexpr engine::Color TAKEN_BEFORE{58 / 255.0f, 143 / 255.0f, 127 / 255.0f};
constexpr engine::Color NOT_TAKEN{58 / 255.0f, 25 / 255.0f, 0};

// The height of each button, by how many there are.
constexpr float SELECT_ITEM_POS_Y[4][4] = {{-130}, {-19, -130}, {-19, -130, -241}, {8, -103, -214, -325}};

}  // namespace

SubEvent::StorySelectWindowManager::StorySelectWindowManager(SubEvent& scene) : scene_(scene) {
  selectWindow_ = scene.Need("FrontCanvas/safe_area/BottomMiddle/SelectWindow");
  selectPanel_ = selectWindow_->Need<engine::Image>("SelectPanel");
  m_SkipButton = scene.Need("FrontCanvas/safe_area/BottomRight/Menu/SkipButton/button");
  blur_ = scene.Need<engine::Blur>("Camera/EffectCamera");
  for (int i = 0; i < MAX_OPTIONS; ++i) {
    Option& option = options_[i];
    // The scene counts these places from 1, so i = 0 finds Select1.
    option.place = selectWindow_->Need("SelectPanel/Select" + std::to_string(i + 1));
    option.anim = option.place->Get<engine::Animator>();
    option.group = option.place->Get<engine::CanvasGroup>();
    option.face = option.place->Need<engine::Image>("button/Button/Normal/Face");
    for (const char* look : {"Normal", "Press", "Disable"}) {
      const std::string path = std::string("button/Button/") + look + "/TextMessage";
      option.texts.push_back(option.place->Need<TextMessage>(path));
    }
    option.place->Need<UIOCommonButton>("button")->SetOnClick([&scene, i] {
      // The first tap wins: a number is taken only while none is set, so a second tap cannot
      // change the answer.
      if (scene.selectButtonNo_ < 0) scene.selectButtonNo_ = i;
    });
  }
  selectWindow_->SetActive(false);
}

void SubEvent::StorySelectWindowManager::StartProc(const child& node,
                                                   const std::vector<std::string>& options) {
  // Options beyond the fourth are dropped, as there is no button for them.
  select_item_num_ = std::min(static_cast<int>(options.size()), MAX_OPTIONS);
  selectWindow_->SetActive(true);
  selectPanel_->SetAlpha(0);
  m_SkipButton->SetActive(false);
  for (Option& option : options_) {
    option.place->SetActive(false);
    // The choice before ended with input turned off for all buttons.
    option.group->SetTakesInput(true);
  }

  const StoryData& data = *node.storyData_;
  for (int i = 0; i < select_item_num_; ++i) {
    Option& option = options_[i];

    const bool is_taken = scene_.parent_->CheckSelected(scene_.parent_->storyID_, data.eventName_,
                                                        node.blockID_, node.CaseIndex(i));
    for (const Ref<TextMessage>& look : option.texts) {
      look->SetDefaultColor(is_taken ? TAKEN_BEFORE : NOT_TAKEN, engine::CLEAR);
      look->SetText(options[i], false);
    }
    // The row is the count minus one: with three options the second button stands at -130. With
    // none the loop is not entered, so row -1 is not read.
    option.place->SetAnchoredY(SELECT_ITEM_POS_Y[select_item_num_ - 1][i]);
  }
  timer_ = 0;
  m_Moved = 0;
  procNo_ = ENTER;
  procFlag_ = true;
  PlayControlSe(Sound::Se::OPEN);
}

void SubEvent::StorySelectWindowManager::Update() {
  if (!procFlag_) return;
  const float step = scene_.GetTime(1, false);
  switch (procNo_) {
    case ENTER:
      // One button enters per frame. With three options, three frames start them and the fourth
      // passes on to FADE_IN.
      if (m_Moved < select_item_num_) {
        options_[m_Moved].place->SetActive(true);
        options_[m_Moved++].anim->Play("StorySelectAnimIn", 0);
      } else {
        procNo_ = FADE_IN;
      }
      break;
    case FADE_IN:
      timer_ = std::min(timer_ + step, FADE_TIME);
      selectPanel_->SetAlpha(timer_ / FADE_TIME);
      if (timer_ < FADE_TIME) break;
      scene_.selectButtonNo_ = -1;  // taps on buttons that still moved do not count
      procNo_ = WAIT_SELECT;
      break;
    case WAIT_SELECT:
      if (scene_.selectButtonNo_ < 0) break;
      timer_ = 0;
      PlayControlSe(Sound::Se::DECISION);
      // The answer must not change any more, since Flash uses it as an index.
      for (Option& option : options_) option.group->SetTakesInput(false);
      procNo_ = FLASH;
      break;
    case FLASH:
      timer_ += step;
      // The sine gets 0 to 1, not a full turn, so blue climbs from 0.3 to about 0.89 and drops
      // back with each new period. At 0.1 seconds it is 0.3 + 0.7 * sin(0.5), about 0.64.
      Flash(0.3f + 0.7f * std::sin(std::fmod(timer_, FLASH_PERIOD) / FLASH_PERIOD));
      if (timer_ < FLASH_TIME) break;
      // White again, or the face would keep its tint in the next choice.
      Flash(1);
      timer_ = 0;
      m_Moved = 0;
      procNo_ = LEAVE;
      break;
    case LEAVE:
      // The panel starts to fade once every button has begun to leave; until then the break keeps
      // timer_ at 0.
      if (m_Moved < select_item_num_) {
        options_[m_Moved++].anim->Play("StorySelectAnimOut", 0);
        break;
      }
      timer_ += step;
      // Unlike in FADE_IN, timer_ is not capped: 0.36 seconds would give an alpha of -0.2, which
      // becomes 0.
      selectPanel_->SetAlpha(std::max(1 - timer_ / FADE_TIME, 0.0f));
      if (timer_ < FADE_TIME) break;
      selectWindow_->SetActive(false);
      m_SkipButton->SetActive(true);
      procFlag_ = false;
      break;
    default:
      break;
  }
}

// Needs a chosen button, as selectButtonNo_ is an index here and -1 would lie outside the array.
void SubEvent::StorySelectWindowManager::Flash(float blue) {
  engine::Image& face = *options_[scene_.selectButtonNo_].face;
  face.SetColor({1, 1, blue, 1});
}

// The step and the answer stay as they are, so SetActive can bring back a choice that is under
// way.
void SubEvent::StorySelectWindowManager::SetNonActive() {
  selectWindow_->SetActive(false);
  SetStageBlur(false);
}

void SubEvent::StorySelectWindowManager::SetActive() {
  selectWindow_->SetActive(true);
  SetStageBlur(true);
}

void SubEvent::StorySelectWindowManager::SetStageBlur(bool isOn) {
  blur_->SetSize(BLUR_SIZE);
  blur_->SetEnabled(isOn);
}

}  // namespace game
