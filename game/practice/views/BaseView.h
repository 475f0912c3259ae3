// What the five views of the practice screen have in common.
#pragma once

#include "engine/ui/Image.h"
#include "game/practice/FreePractice.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class FreePractice::BaseView : public engine::Living {
 public:
  BaseView(FreePractice& parent, engine::Node& root);
  ~BaseView() override = default;

  bool IsActive() const { return Transform->Active(); }
  void SetActive(bool isActive);  // its animators go on where they were

  virtual void Init() {}
  virtual void Update() {}  // at the end of each frame
  virtual void Term() {}
  virtual Step FadeIn();
  virtual Step FadeOut();

 protected:
  // One animator after the other, each when the one before has come some way.
  Step PlayAnimation(std::string state, bool isReverse);
  void Ask(MainExec exec);  // served at once, or when this view has come in
  Ref<UIOCommonButton> Bind(std::string_view path, MainExec exec, const char* effect = nullptr);
  void SetText(std::string_view path, std::string_view text) const;
  void SetCaption(std::string_view path, const std::string& text) const;  // of a button, in all its looks
  void Show(std::string_view path, bool isShown) const { Transform->Need(path)->SetActive(isShown); }

  FreePractice& Parent;
  FreePracticeData& Practice;
  Ref<engine::Node> Transform;
  std::vector<Ref<engine::Animator>> AnimatorList;
};

// A place for a figure.
struct BaseSpineUnit {
  explicit BaseSpineUnit(engine::Node* parent) : SpineParent(parent) {}

  engine::Ref<engine::Node> SpineParent;
  SpineControl::Pointer SpineCtrl;
  int CharaID = -1;  // 0 for the heroine

  void Create(int avatar_id, bool isHeroine = false);  // an unknown costume is the first member's
  void Term() { SpineCtrl = nullptr; }
};

// Figures know nothing of a canvas group. Drawn into a picture, they fade with the window around them.
class FigureScreen {
 public:
  // `parent` holds "RenderCamera" and "ScreenImage"; `stage` is the camera that rests meanwhile.
  FigureScreen(engine::Node& parent, engine::Camera* stage);
  void Open();
  void Close();

 private:
  engine::Ref<engine::Camera> _renderCamera, _stageCamera;
  engine::Ref<engine::RawImage> _screenImage;
};

}  // namespace game
