// The graphics card, by OpenGL ES 3: textures, targets, batches, and passes over what has been drawn. It
// knows nothing of scenes.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/ShaderSource.h"
#include "engine/render/Texture.h"

namespace engine {

// As the card gets it: the place in the target from −1 to 1 with its divisor, and a premultiplied colour. An
// alpha of 0 with a colour adds light.
struct CardVertex {
  Vec3 position;
  Vec2 place;
  std::uint32_t color;
  Vec2 extra;
};

// In whole pixels from the lower left.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  bool IsEmpty() const { return width <= 0 || height <= 0; }
  PixelRect CutBy(const PixelRect& other) const;
  bool operator==(const PixelRect&) const = default;
};

// A shape in the stencil, by the alpha of its picture.
struct StencilShape {
  TexturePtr texture;
  float threshold = 0.5f;
  std::vector<CardVertex> vertices;  // triangles
};

// What a batch is cut by: inside all shapes of a chain, and inside or outside what others cover together.
struct Stencil {
  enum class Side { BOTH, INSIDE, OUTSIDE };
  std::vector<const StencilShape*> chain;
  std::vector<const StencilShape*> cover;
  Side side = Side::BOTH;
  bool IsEmpty() const { return chain.empty() && side == Side::BOTH; }
  bool operator==(const Stencil&) const = default;
};

struct Triangles {
  const CardVertex* vertices = nullptr;
  std::size_t vertexCount = 0;
  const std::uint32_t* indices = nullptr;  // from this batch's first vertex
  std::size_t indexCount = 0;
};

class GraphicsDevice {
 public:
  static GraphicsDevice& Get();

  bool Start();
  void Stop();
  bool IsStarted() const { return m_Started; }
  bool HasCard() const { return m_HasCard; }  // else the processor draws

  void BeginFrame(float seconds);
  void UploadPages();  // what has been placed on shared pages since

  // --- Targets. Everything below works on the present one.
  void SetTarget(Texture& target, const PixelRect& view);
  void Clear(const Color& color);  // the view

  // --- Drawing. No material is the plain one, no texture a white one.
  void Draw(const Triangles& triangles, Texture* texture, const Material* material, Blend blend,
            const Stencil& stencil);
  // Both in fractions: of the view, and of the texture.
  void DrawRect(const Rect& place, Texture& texture, const Rect& shown, Blend blend,
                const Material* material = nullptr);
  // Blurs what has been drawn; the deviation is in pixels.
  void Blur(float deviation);
  // For shaders that read what lies behind them: a blurred copy of an area.
  void CopyBehind(const PixelRect& area, float deviation);
  enum class Filter { GREY, SEPIA, NEGATIVE };
  void ApplyFilter(Filter filter, float strength);
  // Into the window's own picture.
  void ShowIn(Texture& texture, int width, int height);

  static bool IsPlain(const Material& material);           // paints its texture as no material would
  std::vector<std::uint8_t> Read(const Texture& texture);  // rows from the bottom
  static void Forget(Texture& texture);
  void FreeDropped();  // what forgotten textures had on the card

  int drawCalls = 0;
  int passes = 0;
  bool countsPixels = false;
  double pixelsFilled = 0;

 private:
  struct Program;
  // Pictures in between, for passes; they go when a frame does without them.
  struct Scratch {
    unsigned texture = 0, framebuffer = 0;
    int width = 0, height = 0;
    int lastUsed = 0;
  };

  void ChoosePixelOrder();
  Program* ProgramOf(const ShaderSource& source);
  Program* Compile(const std::string& name, const std::string& code);
  unsigned HandleOf(Texture& texture, bool shrinks = false);
  bool IsSmall(const Triangles& triangles, const Texture& texture) const;
  void Bind(int unit, unsigned handle);
  void Upload(Texture& texture, bool shrinks = false);
  void PrepareTarget(Texture& target);
  void AttachStencilBuffer(bool isWanted);
  void Use(const Stencil& stencil);
  void SetBlend(Blend blend);
  void SetProperties(Program& program, const Material& material);
  void Send(const Triangles& triangles);
  void SetView(const PixelRect& view);
  // Draws one rectangle over the present view from an area of a source, in fractions.
  void Cover(Program& program, unsigned source, const Rect& area);
  Scratch& ScratchOf(int slot, int width, int height);
  Scratch& BlurInto(const PixelRect& area, float deviation);  // leaves the blurred area there
  void ReturnToTarget();
  void TakeBackTextures();

  bool m_Started = false, m_HasCard = false;
  float m_Time = 0;
  int m_Frame = 0;
  std::map<std::string, std::unique_ptr<Program>, std::less<>> m_Programs;
  Texture* m_Target = nullptr;
  PixelRect m_View;
  double m_ViewPixels = 0;    // of the view that is drawn into, which a pass changes
  Stencil m_Stencil;          // what the present target's stencil buffer holds
  bool m_HasStencil = false;  // whether it holds anything known
  unsigned m_VertexBuffer = 0, m_IndexBuffer = 0, m_VertexArray = 0;
  TexturePtr m_White, m_Clear;
  std::map<std::array<int, 3>, Scratch> m_Scratches;
  Scratch* m_Behind = nullptr;
  PixelRect m_BehindArea;
};

}  // namespace engine
