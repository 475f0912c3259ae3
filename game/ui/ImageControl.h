// A picture that is one of several prepared in the template: ranks, attributes, states of a gauge.
#pragma once

#include <vector>

#include "engine/ui/Image.h"

namespace game {

class ImageControl : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  std::vector<engine::PicturePtr> m_Sprites{2};
  int m_Index = 0;  // of the picture on show

  void Change(int index);  // or by a flag; nothing for one that is not there
  int GetMaxIndex() const { return static_cast<int>(m_Sprites.size()); }
  void SetColor(const engine::Color& color);

  void OnCreated() override { Picture(); }

 protected:
  engine::Ref<engine::Image> Picture();

 private:
  engine::Ref<engine::Image> m_Image;
};

// Keeps its picture, whatever an animation puts there.
class ImageControlAnim : public ImageControl {
 public:
  void OnAfterFrame() override { Change(m_Index); }
};

// A number of digit pictures. Its places are the children "1", "2" and on, units first, each of them a
// control with the pictures from 0 to 9. What has no place is cut off on the left.
class ImageNumber : public engine::Component {
 public:
  enum class Mode { LEFT = 0, RIGHT_SPACE = 1, RIGHT_ZERO = 2, CENTER = 3 };
  static void Describe(engine::Description& description);

  Mode mode = Mode::CENTER;
  float distance = 30;  // between two digits, when they are centred
  int m_Count = 0;      // places
  std::vector<engine::Ref<ImageControl>> m_Images;

  ImageNumber& SetNumber(int number);
  ImageNumber& SetColor(const engine::Color& color);
  void SetActive(bool isActive);

  void OnCreated() override { Prepare(); }

 private:
  void Prepare();
  bool m_IsPrepared = false;
};

}  // namespace game
