// What the cameras draw in one frame, and where. Cameras behind one that covers the screen draw nothing. All
// behind a strong blur is drawn at half the size, and kept for as long as it looks the same.
#pragma once

#include <deque>
#include <optional>

#include "engine/render/Batcher.h"

namespace engine {

void KeepSized(RenderTexturePtr& texture, int width, int height);  // makes it anew when it is not

class FramePlan {
 public:
  // The cameras in the order in which they draw. Marks textures as seen or covered.
  void Make(const SceneParts& scene, const std::vector<Ref<Camera>>& cameras, Texture& screen);
  void Draw(GraphicsDevice& device);
  void DropBlurred();

 private:
  // A camera's part of the frame; it has two where a veil divides what it shows.
  struct Shot {
    const Camera* camera = nullptr;
    Texture* target = nullptr;
    PixelRect view;
    Batcher::Share share = Batcher::Share::ALL;
    Batcher batcher;

    bool IsBeforeVeil() const { return share == Batcher::Share::BEFORE_VEIL && batcher.VeilSize() > 0; }
    std::optional<Color> ClearColor() const { return IsBeforeVeil() ? std::nullopt : camera->ClearColor(); }
    bool CoversTarget() const;
    template <class OnBlur, class OnFilter>
    void ForEffects(OnBlur onBlur, OnFilter onFilter) const;
    void Draw(GraphicsDevice& device) const;
  };

  const Shot& Add(const Camera& camera, Texture& target, Batcher::Share share);
  float StrongBlurSize() const;
  Texture& NeedBlurred();
  template <class Use>
  void ForShots(Use use) const;                       // from the back, but for covered ones
  std::optional<std::size_t> LookBehindBlur() const;  // a hash; none when it cannot be told
  void DrawInto(GraphicsDevice& device, Texture& target) const;

  const SceneParts* m_Scene = nullptr;
  Texture* m_Screen = nullptr;
  std::deque<Shot> m_Shots;  // from the front. The first m_ShotCount count; the others keep their memory
  std::size_t m_ShotCount = 0;
  RenderTexturePtr m_Blurred;
  std::optional<std::size_t> m_BlurredLook;  // of what it holds
};

}  // namespace engine
