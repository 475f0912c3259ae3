// Passes over what has been drawn: blur, filters, the copy behind glass, and the way into the window.

#include "engine/base/Format.h"
#include "engine/render/GraphicsPrograms.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// Leaves out Tint, so that pixels pass unchanged. In halving an even size, each sample falls
// between four pixels, and a smooth filter gives their mean.
constexpr const char* COPY_CODE = "vec4 Paint() { return texture(Picture, Place); }\n";

// At another size, from four pixels each way: texts stay crisp, which two would blur. The two in the middle
// count as one sample.
constexpr const char* RESIZE_CODE = R"(vec4 Paint() {
  vec2 size = vec2(textureSize(Picture, 0));
  vec2 pixel = floor(Place * size - 0.5) + 0.5, t = Place * size - pixel;
  vec2 first = t * (t * (1.0 - 0.5 * t) - 0.5), last = t * t * (0.5 * t - 0.5);
  vec2 third = t * (0.5 + t * (2.0 - 1.5 * t)), middle = 1.0 - first - last;
  vec2 weights[3] = vec2[3](first, middle, last);
  vec2 places[3] = vec2[3](pixel - 1.0, pixel + third / middle, pixel + 2.0);
  vec4 sum = vec4(0.0);
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x)
      sum += texture(Picture, vec2(places[x].x, places[y].y) / size) * weights[x].x * weights[y].y;
  return clamp(sum, 0.0, 1.0);
}
)";

// Two neighbours a sample: the filter of the card weighs them. COUNT is a constant, so that the loop is
// unrolled.
constexpr const char* BLUR_CODE = R"(uniform vec2 Direction;
uniform float Weights[COUNT];
uniform float Offsets[COUNT];
vec4 Paint() {
  vec4 sum = texture(Picture, Place) * Weights[0];
  for (int i = 1; i < COUNT; ++i) {
    vec2 offset = Direction * Offsets[i];
    sum += (texture(Picture, Place + offset) + texture(Picture, Place - offset)) * Weights[i];
  }
  return sum;
}
)";

// Kind is the number of the Filter: 0 grey, 1 sepia, 2 negative. Colours are premultiplied, so the
// negative counts from alpha: 0.2 at an alpha of 0.5 becomes 0.3. Sepia starts from the grey and
// is capped at alpha, above which a premultiplied colour would add light.
constexpr const char* FILTER_CODE = R"(uniform int Kind;
uniform float Strength;
vec4 Paint() {
  vec4 pixel = texture(Picture, Place);
  vec3 changed = pixel.a - pixel.rgb;
  if (Kind < 2) changed = vec3(dot(pixel.rgb, vec3(0.299, 0.587, 0.114)));
  if (Kind == 1) changed = min(changed * vec3(1.07, 0.94, 0.72) + vec3(0.03, 0.01, 0.0) * pixel.a, pixel.a);
  return vec4(mix(pixel.rgb, changed, Strength), pixel.a);
}
)";

}  // namespace

// Finds or makes the picture for a slot and size. Two slots let a pass read one picture while it
// draws into the other. Making one leaves its framebuffer bound, so callers bind theirs
// afterwards. References stay valid while others are added, as a map does not move its entries.
GraphicsDevice::Scratch& GraphicsDevice::ScratchOf(int slot, int width, int height) {
  Scratch& scratch = m_Scratches[{slot, width, height}];
  if (!scratch.texture) {
    scratch.width = width;
    scratch.height = height;
    glActiveTexture(GL_TEXTURE0);
    MakeTexture(scratch.texture, width, height, TextureFilter::SMOOTH);
    glGenFramebuffers(1, &scratch.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, scratch.framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, scratch.texture, 0);
  }
  scratch.lastUsed = m_Frame;
  return scratch;
}

// Replaces all pixels of the view, hence no blending and no stencil; Draw sets both again for its
// next batch. Uniforms of the program must be set before, and the source must not be the picture
// being drawn into.
void GraphicsDevice::Cover(Program& program, unsigned source, const Rect& area) {
  const Vec2 low = area.Min(), high = area.Max();
  const CardVertex corners[] = {{{-1, -1, 1}, low, 0xFFFFFFFF, {}},
                                {{-1, 1, 1}, {low.x, high.y}, 0xFFFFFFFF, {}},
                                {{1, 1, 1}, high, 0xFFFFFFFF, {}},
                                {{1, -1, 1}, {high.x, low.y}, 0xFFFFFFFF, {}}};
  glUseProgram(program.id);
  glDisable(GL_STENCIL_TEST);
  glDisable(GL_BLEND);
  Bind(0, source);
  Send({corners, std::size(corners), RECT_INDICES, std::size(RECT_INDICES)});
}

// Halves the area as often as the blur hides it, then blurs the small picture along both axes.
GraphicsDevice::Scratch& GraphicsDevice::BlurInto(const PixelRect& area, float deviation) {
  constexpr float SMALLEST = 1.5f;  // pixels of deviation that must be left after halving
  Program& copy = *Compile(" copy", COPY_CODE);
  const float fullWidth = static_cast<float>(m_Target->Width()),
              fullHeight = static_cast<float>(m_Target->Height());
  Rect part{static_cast<float>(area.x) / fullWidth, static_cast<float>(area.y) / fullHeight,
            static_cast<float>(area.width) / fullWidth, static_cast<float>(area.height) / fullHeight};
  unsigned source = m_Target->m_Content->handle;
  int width = area.width, height = area.height;
  // Each step reads what the one before drew. After the first, which reads the area out of the
  // target, the source is a scratch that is used whole.
  const auto drawInto = [&](Scratch& scratch, Program& program) {
    glBindFramebuffer(GL_FRAMEBUFFER, scratch.framebuffer);
    SetView({0, 0, scratch.width, scratch.height});
    Cover(program, source, part);
    source = scratch.texture;
    part = {0, 0, 1, 1};
  };
  float left = std::min(deviation, 200.0f);
  Scratch* small = &ScratchOf(0, width, height);
  bool halved = false;
  // A deviation of 10 becomes 5, then 2.5, and stops there as 2.5 is below 3. Sizes are rounded
  // up, so 5 pixels become 3.
  while (left >= 2 * SMALLEST && width > 2 && height > 2) {
    width = (width + 1) / 2;
    height = (height + 1) / 2;
    left /= 2;
    small = &ScratchOf(0, width, height);
    drawInto(*small, copy);
    halved = true;
  }
  // Variances add up, so the share of the halving is taken off as a square: 2.5 becomes the root
  // of 6.25 - 0.25, about 2.45.
  if (halved) left = std::sqrt(std::max(left * left - 0.25f, 0.01f));  // halving has blurred a little, too

  // A pair of neighbours counts as one sample between them.
  constexpr int ROOM = 16;
  float weights[ROOM] = {1}, offsets[ROOM] = {0};
  int count = 1;
  const auto weight = [&](int distance) {
    const float d = static_cast<float>(distance);
    // The lower limit avoids a division by 0 when there is no deviation.
    return std::exp(-d * d / std::max(2 * left * left, 0.0001f));
  };
  float sum = 1;
  // Goes out to three deviations, or as far as ROOM allows. With a deviation of 0 the loop does
  // not run and the blur is a plain copy.
  for (int distance = 1; distance <= static_cast<int>(std::ceil(left * 3)) && count < ROOM;
       distance += 2, ++count) {
    const float near = weight(distance), far = weight(distance + 1);
    weights[count] = near + far;
    // The sample lies nearer to the heavier neighbour. For a deviation of 1.5, distances 1 and 2
    // weigh 0.80 and 0.41, so the pair weighs 1.21 and is read at 1.34.
    offsets[count] = static_cast<float>(distance) + (near + far > 0 ? far / (near + far) : 0);
    sum += 2 * weights[count];
  }
  // Pairs are read on both sides and so counted twice in the sum; dividing by it keeps the
  // brightness.
  for (float& one : weights) one /= sum;

  // COUNT is part of the code, so each count has a program of its own, with the count in its name.
  Program& blur = *Compile(Format(" blur {0}", count), Format("#define COUNT {0}\n", count) + BLUR_CODE);
  glUseProgram(blur.id);
  glUniform1fv(blur.At("Weights"), count, weights);
  glUniform1fv(blur.At("Offsets"), count, offsets);
  // One pixel of the source as a fraction. Without halving the source is still the target, and
  // part.width / width comes to 1 / fullWidth.
  const float stepX = part.width / static_cast<float>(width);
  glUniform2f(blur.At("Direction"), stepX, 0);
  drawInto(ScratchOf(1, width, height), blur);
  glUseProgram(blur.id);
  glUniform2f(blur.At("Direction"), 0, 1 / static_cast<float>(height));
  // The second axis goes back into slot 0, as slot 1 is now being read.
  drawInto(*small, blur);
  ++passes;
  return *small;
}

// Works on the whole target whatever the present view is, then returns to that view. The small
// picture is stretched back to full size by the filter of its texture.
void GraphicsDevice::Blur(float deviation) {
  if (!m_Target || deviation < 0.05f) return;
  const PixelRect all{0, 0, m_Target->Width(), m_Target->Height()};
  const Scratch& blurred = BlurInto(all, deviation);
  glBindFramebuffer(GL_FRAMEBUFFER, m_Target->m_Content->framebuffer);
  SetView(all);
  Cover(*Compile(" copy", COPY_CODE), blurred.texture, {0, 0, 1, 1});
  ReturnToTarget();
}

// Draw hands the copy to shaders that read Behind. It lies in slot 0, where a later blur or filter
// that uses the same size draws over it, so batches that need it must come before.
void GraphicsDevice::CopyBehind(const PixelRect& area, float deviation) {
  if (!m_Target) return;
  // What lies just outside shines in.
  const int margin = static_cast<int>(std::ceil(std::min(deviation, 200.0f) * 3)) + 1;
  const PixelRect all{0, 0, m_Target->Width(), m_Target->Height()};
  // The margin is three deviations and one pixel, 13 for a deviation of 4. m_BehindArea includes
  // it, so shaders still find the right place in the copy.
  m_BehindArea =
      PixelRect{area.x - margin, area.y - margin, area.width + 2 * margin, area.height + 2 * margin}.CutBy(
          all);
  if (m_BehindArea.IsEmpty()) return;
  m_Behind = &BlurInto(m_BehindArea, std::max(deviation, 0.0f));
  ReturnToTarget();
}

void GraphicsDevice::ApplyFilter(Filter filter, float strength) {
  if (!m_Target || strength <= 0) return;
  const int width = m_Target->Width(), height = m_Target->Height();
  const Scratch& copy = ScratchOf(0, width, height);
  // Bound after ScratchOf, which may have bound its own framebuffer: glCopyTexSubImage2D reads
  // from the bound one. The copy is needed because a target cannot be read while it is drawn into.
  glBindFramebuffer(GL_FRAMEBUFFER, m_Target->m_Content->framebuffer);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, copy.texture);
  glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
  Program& program = *Compile(" filter", FILTER_CODE);
  glUseProgram(program.id);
  glUniform1i(program.At("Kind"), static_cast<int>(filter));
  glUniform1f(program.At("Strength"), std::min(strength, 1.0f));
  SetView({0, 0, width, height});
  Cover(program, copy.texture, {0, 0, 1, 1});
  ReturnToTarget();
  ++passes;
}

// Draw does nothing after this until SetTarget is called again, since the window is no Texture.
void GraphicsDevice::ShowIn(Texture& texture, int width, int height) {
  if (!m_Started || width <= 0 || height <= 0) return;
  const unsigned source = HandleOf(texture);
  m_Target = nullptr;
  glBindFramebuffer(GL_FRAMEBUFFER, 0);
  // The scissor would keep the clearing to the last view, and the bars beside the picture have to
  // turn black, too.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  glEnable(GL_SCISSOR_TEST);
  // The smaller scale lets the whole picture fit: 400 × 400 in a window of 1000 × 500 is scaled by
  // 1.25 to 500 × 500 and begins at x = 250.
  const float scale = std::min(static_cast<float>(width) / static_cast<float>(texture.Width()),
                               static_cast<float>(height) / static_cast<float>(texture.Height()));
  const int shownWidth = static_cast<int>(std::lround(static_cast<float>(texture.Width()) * scale));
  const int shownHeight = static_cast<int>(std::lround(static_cast<float>(texture.Height()) * scale));
  SetView({(width - shownWidth) / 2, (height - shownHeight) / 2, shownWidth, shownHeight});
  const bool isResized = shownWidth != texture.Width() || shownHeight != texture.Height();
  // Resizing takes nine samples a pixel where copying takes one, so it is left to a real card and
  // to sizes that differ.
  Cover(isResized && m_HasCard ? *Compile(" resize", RESIZE_CODE) : *Compile(" copy", COPY_CODE), source,
        {0, 0, 1, 1});
}

}  // namespace engine
