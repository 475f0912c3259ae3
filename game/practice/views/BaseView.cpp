/*
 * Gives the practice views a common life: hidden from construction, shown and set up by FadeIn,
 * hidden and cleaned up by FadeOut. Taps do not act directly but leave a request with the parent
 * through Ask. The figures are created here too, and FigureScreen has a camera of its own draw
 * them into a picture while the stage camera rests.
 */
#include "game/practice/views/BaseView.h"

#include "engine/host/Screen.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/ui/Caption.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

FreePractice::BaseView::BaseView(FreePractice& parent, Node& root)
    : Parent(parent), Practice(*parent._freePracticeData), Transform(&root) {
  root.SetActive(false);
}

void FreePractice::BaseView::SetActive(bool isActive) {
  if (isActive) Transform->SetActive(true);
  // Keeping the state is switched on before the node is hidden and off only after it is shown
  // again, so it covers the whole hidden time.
  for (const Ref<Animator>& animator : AnimatorList) animator->SetKeepsState(!isActive);
  Transform->SetActive(isActive);
}

Step FreePractice::BaseView::FadeIn() {
  if (IsActive()) co_return;
  SetActive(true);
  Init();
  co_await PlayAnimation("In", false);
}

Step FreePractice::BaseView::FadeOut() {
  if (!IsActive()) co_return;
  co_await PlayAnimation("Out", true);
  // Hidden before Term, so nobody sees the contents being taken away.
  SetActive(false);
  Term();
}

// An animator that is hidden on the way counts as ended, so no wait here can hang.
Step FreePractice::BaseView::PlayAnimation(std::string state, bool isReverse) {
  std::vector<Ref<Animator>> shown = AnimatorList;
  std::erase_if(shown, [](const Ref<Animator>& animator) { return !animator->GetNode()->ActiveInTree(); });
  // Also keeps the division below from meeting a count of 0.
  if (shown.empty()) co_return;
  if (isReverse) std::ranges::reverse(shown);
  const auto count = static_cast<float>(shown.size());
  // The share of its animation each one plays before the next begins: 0.7 with two animators,
  // about 0.63 with three.
  const float threshold = 1 / count + 0.1f * count;
  // Those whose turn has not come wait out of sight.
  for (const Ref<Animator>& animator : shown) {
    if (!isReverse) animator->Play("Out", 1);
  }
  for (const Ref<Animator>& animator : shown) {
    animator->Play(state, 0);
    do co_await NextFrame();
    while (animator->Time() < threshold);
  }
  do co_await NextFrame();
  while (!std::ranges::all_of(shown, [](const Ref<Animator>& animator) { return animator->HasEnded(); }));
}

// Each of the two places holds a single request, so a later one replaces one still waiting there.
void FreePractice::BaseView::Ask(MainExec exec) {
  (Parent._isViewComingIn ? Parent._nextMainExec : Parent._mainExec) = exec;
}

// The handler keeps `this` and the bare pointer `effect`, so both must live as long as the button
// can be tapped.
Ref<UIOCommonButton> FreePractice::BaseView::Bind(std::string_view path, MainExec exec, const char* effect) {
  const Ref<UIOCommonButton> button = Transform->Need<UIOCommonButton>(path);
  button->SetOnClick([this, exec, effect] {
    if (effect) PlaySe(effect);
    Ask(exec);
  });
  return button;
}

void FreePractice::BaseView::SetText(std::string_view path, std::string_view text) const {
  Transform->Need<Label>(path)->SetText(std::string(text));
}

void FreePractice::BaseView::SetCaption(std::string_view path, const std::string& text) const {
  Transform->Need<Caption>(path)->SetText(text);
}

// --- Figures ---

void BaseSpineUnit::Create(int avatar_id, bool isHeroine) {
  int costume = 0;
  // These defaults stand when no row is found: costume 0 of character 1, or of the heroine.
  CharaID = isHeroine ? 0 : 1;
  if (isHeroine) {
    if (const auto row = MasterData::Find(&MasterData::mPlayerAvatar, avatar_id)) costume = row->sd_id;
  } else if (const auto row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar_id)) {
    CharaID = row->chara_id;
    costume = row->sd_id;
  }
  SpineCtrl = SpineControl::CreateCostume(SpineParent, CharaID, costume);
  Util::SetLayer(*SpineCtrl->m_Transform, SpineParent->Layer());
}

FigureScreen::FigureScreen(Node& parent, Camera* stage)
    : _renderCamera(parent.Need<Camera>("RenderCamera")),
      _stageCamera(stage),
      _screenImage(parent.Need<RawImage>("ScreenImage")) {
  // Off until Open has given it a picture to draw into.
  _renderCamera->SetEnabled(false);
}

void FigureScreen::Open() {
  // The target doubles as the mark of being open, so a second call makes no second texture.
  if (_renderCamera->Target()) return;
  const RenderTexturePtr texture =
      RenderTexture::Create(RoundToInt(screen::Size().x), RoundToInt(screen::Size().y));
  _screenImage->SetTexture(texture);
  // Undoes the screen's own scale: a scale of 1.25 gives 0.8.
  _screenImage->GetNode()->SetLocalScale(Vec3(1.f / Util::ScreenScaleNormalize(), 1));
  // The target comes before the switch-on, and Close switches off before taking it away, so this
  // camera is not enabled without its picture.
  _renderCamera->SetTarget(texture);
  _renderCamera->SetEnabled(true);
  _stageCamera->SetEnabled(false);
}

void FigureScreen::Close() {
  // Does nothing unless open, so cleaning up a view twice does not touch the cameras.
  if (!_renderCamera->Target()) return;
  _stageCamera->SetEnabled(true);
  _renderCamera->SetEnabled(false);
  _renderCamera->SetTarget(nullptr);
  _screenImage->SetTexture(nullptr);
}

}  // namespace game
