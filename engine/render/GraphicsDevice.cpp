/*
 * Compiles shader programs when they are first asked for, sets up a target, cuts batches by
 * stencils and sends their triangles to the card. Start makes the one vertex array and the two
 * buffers that all batches share, and SetTarget must come before Draw, which does nothing without
 * a target. Draw chooses the program, lets Use prepare the stencil, then binds textures and
 * blending and hands over to Send. The present target, its view and what its stencil buffer holds
 * are remembered between calls, so a pass that binds another framebuffer has to end with
 * ReturnToTarget. BeginFrame drops the scratch pictures that have gone unused, and Stop gives back
 * what the card holds.
 */
#include "engine/render/GraphicsDevice.h"

#include <GLES3/gl3.h>

#include "engine/base/Log.h"
#include "engine/render/GraphicsPrograms.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// The divisor in position.z becomes w, so the card divides by it and fits places and colours to
// the perspective. The locations 0 to 3 must match the attribute calls in Start.
constexpr const char* VERTEX_CODE = R"(#version 300 es
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 extra;
out highp vec4 Tint;  // comes first: see ChoosePixelOrder
out highp vec2 Place;
out highp vec2 Extra;
void main() {
  gl_Position = vec4(position.xy, 0.0, position.z);
  Place = place;
  Tint = color;
  Extra = extra;
}
)";

// Stands before all fragment code, as #version has to be the first line. The code that follows
// supplies Paint(), and Compile adds the main() that calls it. Main() is a helper for shaders: it
// reads the finest level, and wraps with fract when there is an offset.
constexpr const char* FRAGMENT_START = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
in highp vec4 Tint;
in highp vec2 Place;
in highp vec2 Extra;
out vec4 result;
uniform sampler2D Picture;
uniform vec4 _MainTexOffset;
uniform float Time;
vec4 Main() {
  return textureLod(Picture, _MainTexOffset.xy == vec2(0.0) ? Place : fract(Place + _MainTexOffset.xy), 0.0);
}
)";

// gl_FragCoord counts pixels of the target, so the area's corner is taken off and the rest divided
// by its size: with an area from x = 100 and 200 wide, pixel 150.5 reads at 0.2525. As this is a
// fraction, the copy may be smaller than the area.
constexpr const char* BEHIND_CODE = R"(uniform sampler2D Behind;
uniform vec4 BehindArea;
vec4 BehindHere() { return texture(Behind, (gl_FragCoord.xy - BehindArea.xy) / BehindArea.zw); }
)";

// For parts without a material, which fill most pixels: no more than they need.
constexpr const char* PICTURE_CODE = "vec4 Paint() { return texture(Picture, Place) * Tint; }\n";
constexpr const char* COLOR_CODE = "vec4 Paint() { return Tint; }\n";

// A discarded pixel leaves the stencil as it is. An alpha equal to the threshold still counts as
// inside. The colour does not matter, since Use turns colour writes off.
constexpr const char* STENCIL_CODE = R"(uniform float Threshold;
vec4 Paint() {
  if (texture(Picture, Place).a < Threshold) discard;
  return vec4(0.0);
}
)";

// Returns 0 after logging when the code does not compile; OpenGL gives no real shader that number.
unsigned CompileShader(unsigned kind, const std::string& code, const std::string& name) {
  const unsigned shader = glCreateShader(kind);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (compiled) return shader;
  char message[1024] = "";
  glGetShaderInfoLog(shader, sizeof message, nullptr, message);
  LogError("Shader {0}: {1}", name, message);
  glDeleteShader(shader);
  return 0;
}

// One pixel with the same value in all four channels: 255 gives opaque white, 0 full transparency.
TexturePtr PlainTexture(std::uint8_t value) {
  return Texture::Create({1, 1, {value, value, value, value}});
}

// The share of the view that a triangle covers.
double ShareOfView(std::vector<Vec3> corners) {
  // Cuts the polygon by the four sides of the view before dividing. In these coordinates a point
  // is inside while z + x, z - x, z + y and z - y are above 0, which also removes what lies behind
  // the viewer, where the division would mirror it.
  for (const Vec3 edge : {Vec3(1, 0, 1), Vec3(-1, 0, 1), Vec3(0, 1, 1), Vec3(0, -1, 1)}) {
    std::vector<Vec3> inside;
    for (std::size_t i = 0; i < corners.size(); ++i) {
      const Vec3 a = corners[i], b = corners[(i + 1) % corners.size()];
      const float atA = glm::dot(edge, a), atB = glm::dot(edge, b);
      if (atA > 0) inside.push_back(a);
      // The side is crossed between a and b, so the crossing point becomes a new corner. The
      // distances have different signs here or one is 0, so the divisor is not 0.
      if ((atA > 0) != (atB > 0)) inside.push_back(glm::mix(a, b, atA / (atA - atB)));
    }
    corners = std::move(inside);
  }
  double twice = 0;
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const Vec3 a = corners[i], b = corners[(i + 1) % corners.size()];
    // Twice the area by the shoelace formula, on the divided corners. The test keeps a z of 0 from
    // being divided by.
    if (a.z * b.z > 0) twice += (a.x * b.y - a.y * b.x) / (a.z * b.z);
  }
  // The view runs from −1 to 1 both ways and has an area of 4, so twice the area is divided by 8.
  // The triangle (−1, −1), (1, −1), (−1, 1) gives 4 / 8 = 0.5.
  return std::abs(twice) / 8;
}

// Adds up the triangles one by one, so overlapping ones count several times and the sum can exceed
// 1.
double ViewsCovered(const Triangles& triangles) {
  const auto corner = [&](std::size_t i) {
    return triangles.vertices[triangles.indices ? triangles.indices[i] : i].position;
  };
  const std::size_t count = triangles.indices ? triangles.indexCount : triangles.vertexCount;
  double views = 0;
  // Written as i + 2 < count because count is unsigned: count - 2 would wrap around for an empty
  // batch. An unfinished triangle at the end is left out.
  for (std::size_t i = 0; i + 2 < count; i += 3)
    views += ShareOfView({corner(i), corner(i + 1), corner(i + 2)});
  return views;
}

}  // namespace

// Rectangles that do not meet give a size of 0, not a negative one: x 0 to 10 cut by 15 to 20 has
// its left at 15, its right at 10 and a width of 0.
PixelRect PixelRect::CutBy(const PixelRect& other) const {
  const int left = std::max(x, other.x), bottom = std::max(y, other.y);
  const int right = std::min(x + width, other.x + other.width);
  const int top = std::min(y + height, other.y + other.height);
  return {left, bottom, std::max(right - left, 0), std::max(top - bottom, 0)};
}

GraphicsDevice& GraphicsDevice::Get() {
  static GraphicsDevice& device = *new GraphicsDevice;  // textures with a static life end later
  return device;
}

// Needs a current OpenGL context. A call after a successful start changes nothing.
bool GraphicsDevice::Start() {
  if (m_Started) return true;
  int major = 0;
  glGetIntegerv(GL_MAJOR_VERSION, &major);
  // major stays 0 where the context does not know the query, so that counts as too old as well.
  if (major < 3) {
    LogError("Drawing needs OpenGL ES 3; this is \"{0}\"",
             reinterpret_cast<const char*>(glGetString(GL_VERSION))
                 ? reinterpret_cast<const char*>(glGetString(GL_VERSION))
                 : "none");
    return false;
  }
  // The vertex array remembers the attributes and the index buffer. It and the vertex buffer stay
  // bound from here on, which is why Send can fill the buffers without binding them.
  glGenVertexArrays(1, &m_VertexArray);
  glBindVertexArray(m_VertexArray);
  glGenBuffers(1, &m_VertexBuffer);
  glGenBuffers(1, &m_IndexBuffer);
  glBindBuffer(GL_ARRAY_BUFFER, m_VertexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_IndexBuffer);
  const auto attribute = [](unsigned place, int count, unsigned type, bool scaled, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, scaled, sizeof(CardVertex),
                          reinterpret_cast<const void*>(offset));
  };
  attribute(0, 3, GL_FLOAT, false, offsetof(CardVertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(CardVertex, place));
  // Four bytes, scaled from 0–255 to 0–1.
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(CardVertex, color));
  attribute(3, 2, GL_FLOAT, false, offsetof(CardVertex, extra));
  // Rows of pixels lie without gaps; by default OpenGL expects each to begin at a multiple of four
  // bytes.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  // With no depth test, what is drawn later lies on top, so the order of the batches decides.
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDisable(GL_DITHER);
  m_White = PlainTexture(255);
  m_Clear = PlainTexture(0);
  m_Started = true;
  ChoosePixelOrder();
  // Compiled at once because Draw falls back on it when a material's own program fails.
  return ProgramOf(FindShader("Plain")) != nullptr;
}

// The context must still be current, as all of this deletes objects on the card.
void GraphicsDevice::Stop() {
  if (!m_Started) return;
  FreeDropped();
  TakeBackTextures();
  pages::Forget();
  FreeDropped();
  for (auto& [key, scratch] : m_Scratches) {
    glDeleteFramebuffers(1, &scratch.framebuffer);
    glDeleteTextures(1, &scratch.texture);
  }
  m_Scratches.clear();
  for (auto& [name, program] : m_Programs) {
    if (program) glDeleteProgram(program->id);
  }
  m_Programs.clear();
  glDeleteBuffers(1, &m_VertexBuffer);
  glDeleteBuffers(1, &m_IndexBuffer);
  glDeleteVertexArrays(1, &m_VertexArray);
  m_White = m_Clear = nullptr;
  m_Target = nullptr;
  // It points into m_Scratches, which has just been emptied.
  m_Behind = nullptr;
  m_Started = false;
}

void GraphicsDevice::BeginFrame(float seconds) {
  m_Time = seconds;
  ++m_Frame;
  drawCalls = passes = 0;
  pixelsFilled = 0;
  // Let go before the loop below, which may erase the scratch it points to.
  m_Behind = nullptr;
  FreeDropped();
  for (auto place = m_Scratches.begin(); place != m_Scratches.end();) {
    // A scratch last used in frame 10 survives the start of frames 11 and 12 and goes at the start
    // of 13.
    if (place->second.lastUsed + 2 >= m_Frame) {
      ++place;
      continue;
    }
    glDeleteFramebuffers(1, &place->second.framebuffer);
    glDeleteTextures(1, &place->second.texture);
    place = m_Scratches.erase(place);
  }
  UploadPages();
}

// --- Programs ---

GraphicsDevice::Program* GraphicsDevice::Compile(const std::string& name, const std::string& code) {
  auto& slot = m_Programs[name];
  // Programs are known by name alone: for a known name the code is not looked at. An entry without
  // an id is one that failed, so a broken shader is compiled and logged once, not at each draw.
  if (slot) return slot->id ? slot.get() : nullptr;
  slot = std::make_unique<Program>();
  const std::string paint = code + "void main() { result = Paint(); }\n";
  const unsigned vertex = CompileShader(GL_VERTEX_SHADER, VERTEX_CODE, name);
  const unsigned fragment = CompileShader(GL_FRAGMENT_SHADER, FRAGMENT_START + paint, name);
  if (!vertex || !fragment) return nullptr;
  const unsigned id = glCreateProgram();
  glAttachShader(id, vertex);
  glAttachShader(id, fragment);
  glLinkProgram(id);
  // The program keeps attached shaders alive until it is deleted itself, so they can be given up
  // here, linked or not.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  int linked = 0;
  glGetProgramiv(id, GL_LINK_STATUS, &linked);
  if (!linked) {
    char message[1024] = "";
    glGetProgramInfoLog(id, sizeof message, nullptr, message);
    LogError("Shader {0}: {1}", name, message);
    glDeleteProgram(id);
    return nullptr;
  }
  slot->id = id;
  glUseProgram(id);
  // Uniforms stay with their program, so unit 0 for the picture is set just once. Names that the
  // code does not use have the location −1, which OpenGL ignores when setting.
  glUniform1i(slot->At("Picture"), 0);
  slot->time = slot->At("Time");
  slot->behind = slot->At("Behind");
  slot->behindArea = slot->At("BehindArea");
  return slot.get();
}

// Returns null for a shader that did not compile. The program keeps a pointer to the source, which
// therefore has to outlive it.
GraphicsDevice::Program* GraphicsDevice::ProgramOf(const ShaderSource& source) {
  const auto known = m_Programs.find(source.name);
  if (known != m_Programs.end()) return known->second->id ? known->second.get() : nullptr;
  // Line numbers in messages are those of the file.
  const std::string code = (source.readsBehind ? BEHIND_CODE : "") + ("#line 1\n" + source.code);
  Program* program = Compile(source.name, code);
  if (!program) return nullptr;
  program->source = &source;
  // In the order of the properties, because SetProperties pairs locations and values by index.
  for (const ShaderProperty& property : source.properties) {
    program->locations.push_back(program->At(property.name.c_str()));
  }
  return program;
}

// True when the shader is plain at its initial values and the material still has these. _MainTex
// may differ, as it changes which texture is painted and not how. The material must hold a value
// for each property of its shader.
bool GraphicsDevice::IsPlain(const Material& material) {
  const ShaderSource& source = FindShader(material.Shader());
  return source.isPlainAtFirst && std::ranges::all_of(source.properties, [&](const ShaderProperty& property) {
           return property.name == "_MainTex" || *material.m_Values.Find(property.name) == property.initial;
         });
}

// The program must already be in use and be that of the material's shader, since values are
// matched by position.
void GraphicsDevice::SetProperties(Program& program, const Material& material) {
  // Unit 0 belongs to the part's own picture and 15 to what lies behind, so the textures of
  // properties count up from 1.
  int unit = 1;
  for (std::size_t i = 0; i < program.locations.size() && i < material.m_Values.Count(); ++i) {
    const int location = program.locations[i];
    const Material::Value& value = material.m_Values.At(i).second;
    if (location < 0) continue;  // not in use, or _MainTex, which stands for the part's own texture
    if (const int* whole = std::get_if<int>(&value)) {
      glUniform1i(location, *whole);
    } else if (const float* number = std::get_if<float>(&value)) {
      glUniform1f(location, *number);
    } else if (const Vec4* vector = std::get_if<Vec4>(&value)) {
      glUniform4f(location, vector->x, vector->y, vector->z, vector->w);
    } else {
      const TexturePtr& texture = std::get<TexturePtr>(value);
      Texture& shown = texture ? *texture : program.source->properties[i].clear ? *m_Clear : *m_White;
      glUniform1i(location, unit);
      Bind(unit++, HandleOf(shown));
    }
  }
}

// --- Drawing ---

void GraphicsDevice::Bind(int unit, unsigned handle) {
  // Goes back to unit 0, where code that binds a texture without choosing a unit expects to be.
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, handle);
  glActiveTexture(GL_TEXTURE0);
}

// The scissor has to follow the viewport, because glClear heeds the scissor but not the viewport.
void GraphicsDevice::SetView(const PixelRect& view) {
  m_ViewPixels = static_cast<double>(view.width) * view.height;
  glViewport(view.x, view.y, view.width, view.height);
  glScissor(view.x, view.y, view.width, view.height);
}

void GraphicsDevice::SetTarget(Texture& target, const PixelRect& view) {
  m_Target = nullptr;
  PrepareTarget(target);
  m_Target = &target;
  m_View = view;
  // What m_Stencil describes was drawn for the former target or view, so the next stencil is drawn
  // anew.
  m_HasStencil = false;
  glEnable(GL_SCISSOR_TEST);
  ReturnToTarget();
}

void GraphicsDevice::ReturnToTarget() {
  glBindFramebuffer(GL_FRAMEBUFFER, m_Target->m_Content->framebuffer);
  SetView(m_View);
}

// The target holds premultiplied colours: red 1 at an alpha of 0.5 is stored as 0.5.
void GraphicsDevice::Clear(const Color& color) {
  glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

// All factors expect premultiplied colours. With an alpha of 0, the normal formula keeps all of
// what is there and adds the colour, so ADD needs no case of its own.
void GraphicsDevice::SetBlend(Blend blend) {
  glEnable(GL_BLEND);
  switch (blend) {
    case Blend::NORMAL:
    case Blend::ADD:  // its vertices have no alpha
      glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
      break;
    case Blend::MULTIPLY:
      // Grey 0.5 at full alpha turns 0.8 into 0.4, and a transparent pixel leaves it at 0.8. The
      // alpha of the target stays as it was.
      glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
      break;
    case Blend::SCREEN:
      // Source plus target × (1 - source): 0.5 over 0.5 gives 0.75.
      glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_COLOR);
      break;
    case Blend::OPAQUE:
      glDisable(GL_BLEND);
      break;
  }
}

// Program, textures and blending must be set before. Each call gives the buffers new storage, so
// the card can still read the batch before.
void GraphicsDevice::Send(const Triangles& triangles) {
  if (countsPixels) pixelsFilled += ViewsCovered(triangles) * m_ViewPixels;
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(triangles.vertexCount * sizeof(CardVertex)),
               triangles.vertices, GL_STREAM_DRAW);
  if (triangles.indices) {
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(triangles.indexCount * sizeof(std::uint32_t)), triangles.indices,
                 GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<int>(triangles.indexCount), GL_UNSIGNED_INT, nullptr);
  } else {
    glDrawArrays(GL_TRIANGLES, 0, static_cast<int>(triangles.vertexCount));
  }
}

// Only while it is in use: without a graphics card all else is drawn faster when there is none.
void GraphicsDevice::AttachStencilBuffer(bool isWanted) {
  Texture::Content& content = *m_Target->m_Content;
  if (content.hasStencil == isWanted) return;
  if (!content.depthBuffer) {
    glGenRenderbuffers(1, &content.depthBuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, content.depthBuffer);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, m_Target->m_Width, m_Target->m_Height);
  }
  // Works on the bound framebuffer, which must be the target's. Detaching keeps the buffer and its
  // content, so m_Stencil still holds when it is attached again.
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER,
                            isWanted ? content.depthBuffer : 0);
  content.hasStencil = isWanted;
}

// The upper bit marks what masks cover together, the others count the chain.
void GraphicsDevice::Use(const Stencil& stencil) {
  // Seven bits count the chain, so it can have at most 127 shapes.
  constexpr int COVERED = 0x80, COUNT = 0x7F;
  AttachStencilBuffer(!stencil.IsEmpty());
  if (stencil.IsEmpty()) {
    glDisable(GL_STENCIL_TEST);
    return;
  }
  glEnable(GL_STENCIL_TEST);
  // Batches with the same stencil share one drawing of it. Shapes are compared by their pointers,
  // so one that changes in place is not noticed while the target stays the same.
  if (!m_HasStencil || !(m_Stencil == stencil)) {
    Program* program = Compile(" stencil", STENCIL_CODE);
    glStencilMask(0xFF);
    glClearStencil(0);
    glClear(GL_STENCIL_BUFFER_BIT);
    glColorMask(false, false, false, false);
    glUseProgram(program->id);
    const int threshold = program->At("Threshold");
    const auto draw = [&](const StencilShape& shape) {
      glUniform1f(threshold, shape.threshold);
      Bind(0, HandleOf(shape.texture ? *shape.texture : *m_White));
      Send({shape.vertices.data(), shape.vertices.size()});
    };
    // Writes the upper bit wherever a shape passes, however many overlap; the mask protects the
    // count.
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    glStencilMask(COVERED);
    glStencilFunc(GL_ALWAYS, COVERED, COVERED);
    for (const StencilShape* shape : stencil.cover) draw(*shape);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    glStencilMask(COUNT);
    for (std::size_t i = 0; i < stencil.chain.size(); ++i) {
      // Shape i raises the count just where it equals i, that is, inside all shapes before it. A
      // pixel in the second shape but not in the first stays at 0. Overlapping triangles of one
      // shape count once, as the second finds i + 1.
      glStencilFunc(GL_EQUAL, static_cast<int>(i), COUNT);
      draw(*stencil.chain[i]);
    }
    glColorMask(true, true, true, true);
    m_Stencil = stencil;
    m_HasStencil = true;
  }
  const int count = static_cast<int>(stencil.chain.size());
  const bool asks = stencil.side != Stencil::Side::BOTH;
  glStencilMask(0);
  // For a chain of two, INSIDE asks for 0x82 and OUTSIDE for 0x02, both under the mask 0xFF. BOTH
  // asks for 0x02 under 0x7F, which leaves the upper bit out.
  glStencilFunc(GL_EQUAL, count | (stencil.side == Stencil::Side::INSIDE ? COVERED : 0),
                COUNT | (asks ? COVERED : 0));
}

// By its first rectangle.
bool GraphicsDevice::IsSmall(const Triangles& triangles, const Texture& texture) const {
  constexpr float SMALL = 0.6f;
  if (triangles.vertexCount < 4) return false;
  // Vertices 0 and 2 are taken as opposite corners. Their distance in pixels is compared with that
  // in texels: 100 texels shown on 50 pixels give 0.5, which is below 0.6 and thus small.
  const CardVertex &a = triangles.vertices[0], &b = triangles.vertices[2];
  const Vec2 seen =
      Vec2(b.position / b.position.z - a.position / a.position.z) * Vec2(m_View.width, m_View.height) * 0.5f;
  return glm::length(seen) <
         SMALL * glm::length((b.place - a.place) * Vec2(texture.Width(), texture.Height()));
}

void GraphicsDevice::Draw(const Triangles& triangles, Texture* texture, const Material* material, Blend blend,
                          const Stencil& stencil) {
  if (!m_Target || triangles.vertexCount == 0) return;
  Program* program = material  ? ProgramOf(FindShader(material->Shader()))
                     : texture ? Compile(" picture", PICTURE_CODE)
                               : Compile(" color", COLOR_CODE);
  if (!program) program = ProgramOf(FindShader("Plain"));
  if (!program) return;
  // Comes before glUseProgram and the binding of unit 0, as drawing a stencil changes both.
  Use(stencil);
  glUseProgram(program->id);
  glUniform1f(program->time, m_Time);
  // After falling back on the plain program the names differ, and the material's values would not
  // fit its locations.
  if (material && program->source->name == material->Shader()) SetProperties(*program, *material);
  if (program->behind >= 0 && m_Behind) {
    constexpr int UNIT = 15;
    glUniform1i(program->behind, UNIT);
    glUniform4f(program->behindArea, static_cast<float>(m_BehindArea.x), static_cast<float>(m_BehindArea.y),
                static_cast<float>(m_BehindArea.width), static_cast<float>(m_BehindArea.height));
    Bind(UNIT, m_Behind->texture);
  }
  // The material's own texture goes before the one passed in. The pointer held here keeps it alive
  // until the batch is sent.
  const TexturePtr own = material ? material->GetTexture("_MainTex") : nullptr;
  if (own) texture = own.get();
  const bool shrinks = program->source && program->source->shrinks && texture;
  Bind(0, HandleOf(texture ? *texture : *m_White, shrinks && IsSmall(triangles, *texture)));
  SetBlend(blend);
  Send(triangles);
  ++drawCalls;
}

void GraphicsDevice::DrawRect(const Rect& place, Texture& texture, const Rect& shown, Blend blend,
                              const Material* material) {
  const auto corner = [&](Vec2 at) {
    return CardVertex{{(place.Min() + at * place.Size()) * 2.0f - 1.0f, 1},
                      shown.Min() + at * shown.Size(),
                      0xFFFFFFFF,
                      {}};
  };
  // Corners 0 and 2 lie opposite each other, as IsSmall expects.
  const CardVertex corners[] = {corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0})};
  Draw({corners, std::size(corners), RECT_INDICES, std::size(RECT_INDICES)}, &texture, material, blend, {});
}

}  // namespace engine
