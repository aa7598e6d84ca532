/*
 * Draws batches of triangles with OpenGL ES 3, into the window or into a renderbuffer of its own.
 * MakeGlDevice checks the context that is current on the calling thread before GlDevice makes
 * objects in it. Resize has to come first, as it sets the size; Begin then binds and clears the
 * target, Draw fills it, and Read or Keep take the picture from it. Textures and device share the
 * number of the current context, by which a texture tells whether its id still means anything.
 * Blending expects colours already multiplied with their alpha.
 */
#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

#include "engine/base/log.h"
#include "engine/render/device.h"
#include "engine/render/graphics_facts.h"
#include "engine/render/texture_levels.h"

namespace engine {
namespace {

// Sprites are drawn at twice their size; a little sharper than the hardware's choice keeps them crisp at 1:1.
constexpr const char* kSharpness = "-0.4";

constexpr GLenum kAnisotropy = 0x84FE, kMostAnisotropy = 0x84FF;  // of GL_EXT_texture_filter_anisotropic

// How many samples a texture may take where it lies flat, as tracks do in the distance. Software would pay
// for each.
float MostSamples() {
  const std::string renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  const std::string extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  if (extensions.find("texture_filter_anisotropic") == std::string::npos) return 1;
  for (const char* software : {"llvmpipe", "softpipe", "SwiftShader"})
    if (renderer.find(software) != std::string::npos) return 1;
  float most = 1;
  glGetFloatv(kMostAnisotropy, &most);
  return std::min(most, 4.f);
}
float mostSamples = 1;  // of the current context

// Textures may outlive the window that they were made for; its number tells them.
int currentContext = 0, lastContext = 0;

class GlTexture final : public Texture {
 public:
  GlTexture(const TextureLevels& picture, bool repeat)
      : GlTexture(picture.levels[0].width, picture.levels[0].height, GL_RGBA8,
                  static_cast<int>(picture.levels.size()), repeat) {
    opaque_ = picture.opaque;
    for (int i = 0; i < levels_; ++i) Upload(i, 0, 0, picture.levels[i]);
  }
  static std::shared_ptr<GlTexture> Coverage(int width, int height) {
    // One channel is stored and read four times: a byte of 128 comes out as about 0.5 in red,
    // green, blue and alpha, which is white already multiplied with its alpha. The shader then
    // needs no case for coverage.
    std::shared_ptr<GlTexture> texture(new GlTexture(width, height, GL_R8, 1, false));
    for (GLenum channel :
         {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
      glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    return texture;
  }
  // The lower left part of what has been drawn.
  static std::shared_ptr<GlTexture> Drawn(int width, int height) {
    std::shared_ptr<GlTexture> texture(new GlTexture(width, height, GL_RGB8, 1, false));
    // Copies from the framebuffer that is bound, so it has to follow Begin with no other one bound
    // in between. Stored without alpha, the copy counts as opaque.
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, width, height);
    texture->opaque_ = true;
    return texture;
  }
  ~GlTexture() override {
    // In another context the same id may belong to a different texture, so a leftover from an
    // earlier one is not deleted.
    if (Lives()) glDeleteTextures(1, &id_);
  }
  bool Lives() const { return context_ == currentContext; }
  void Bind() const { glBindTexture(GL_TEXTURE_2D, Lives() ? id_ : 0); }

  void Write(int x, int y, const Pixels& pixels) override {
    // A part that sticks out is dropped whole, not cut to fit.
    if (!Lives() || x < 0 || y < 0 || x + pixels.width > width_ || y + pixels.height > height_) return;
    Bind();
    const TextureLevels part(pixels, false);
    Upload(0, x, y, part.levels[0]);
    // Only goes from true to false: writing opaque pixels over the clear ones doesn't bring it
    // back.
    opaque_ = opaque_ && part.opaque;
    if (levels_ > 1) glGenerateMipmap(GL_TEXTURE_2D);
  }
  void WriteCoverage(int x, int y, int width, int height, const uint8_t* data) override {
    if (!Lives()) return;
    Bind();
    // Rows follow each other without gaps. With the default alignment of 4, a row of 5 bytes would
    // be read as if it took 8; the rows of four-byte pixels in Upload fit either way.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, data);
  }

 private:
  GlTexture(int width, int height, GLenum format, int levels, bool repeat) : levels_(levels) {
    width_ = width, height_ = height;
    glGenTextures(1, &id_);
    Bind();
    const int wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, levels > 1 ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    if (levels > 1 && mostSamples > 1) glTexParameterf(GL_TEXTURE_2D, kAnisotropy, mostSamples);
    glTexStorage2D(GL_TEXTURE_2D, levels, format, width, height);
  }
  static void Upload(int level, int x, int y, const Pixels& pixels) {
    glTexSubImage2D(GL_TEXTURE_2D, level, x, y, pixels.width, pixels.height, GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.rgba.data());
  }

  GLuint id_ = 0;
  int context_ = currentContext;
  int levels_ = 1;
};

constexpr const char* kVertexShader = R"(#version 300 es
layout(location = 0) in vec4 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 looks;
out vec2 at;
out vec4 tint;
out vec2 effect;
void main() {
  gl_Position = position;
  at = uv;
  tint = color;
  effect = looks;
})";

// One texture a draw call: choosing among several costs more in software than the calls that it saves.
std::string FragmentShader(bool effects) {
  std::string text = R"(#version 300 es
precision highp float;
uniform sampler2D picture;
in vec2 at;
in vec4 tint;
in vec2 effect;
out vec4 result;
void main() {
  vec4 c = texture(picture, at, )";
  // The third argument shifts the choice of level; below zero it leans towards the larger, sharper
  // one.
  text += std::string(kSharpness) + ");\n";
  // Brightness is scaled by alpha and capped at it, because colours are multiplied with alpha: at
  // alpha 0.5, a channel of 0.4 with brightness 0.3 becomes 0.55 and is cut to 0.5.
  if (effects)
    text +=
        "  c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), effect.x);\n"
        "  c.rgb = min(c.rgb + effect.y * c.a, vec3(c.a));\n";
  return text + "  result = c * tint;\n}";
}

GLuint Compile(GLenum kind, const std::string& text) {
  const GLuint shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  GLint compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  // A refused shader is still returned. The program made from it can't link, but Program keeps its
  // id, so the compiler isn't asked again at each batch.
  if (!compiled) {
    char reason[512] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    Log::Write(LogKind::Error,
               std::string("The graphics driver refuses a shader, pictures stay away: ") + reason);
  }
  return shader;
}

class GlDevice final : public Device {
 public:
  explicit GlDevice(bool inMemory) : inMemory_(inMemory) {
    // The number has to change before the first texture is made, because textures copy it when
    // constructed; they read mostSamples then, too. frame_ stays 0 for a window, which is its
    // default framebuffer.
    currentContext = ++lastContext;
    mostSamples = MostSamples();
    glGenVertexArrays(1, &arrays_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    if (inMemory) {
      glGenFramebuffers(1, &frame_);
      glGenRenderbuffers(1, &picture_);
    }
  }
  ~GlDevice() override { currentContext = 0; }

  bool Draws() const override { return true; }

  std::shared_ptr<Texture> MakeTexture(TextureLevels picture, bool repeat,
                                       std::function<TextureLevels()>) override {
    int most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    const auto& [width, height, rgba] = picture.levels[0];
    // Impossible sizes get the null device's texture. It takes writes without effect, and Draw
    // finds that it is no GlTexture and binds nothing for it.
    if (width <= 0 || height <= 0 || width > most || height > most)
      return Device::MakeTexture(std::move(picture), repeat);
    return std::make_shared<GlTexture>(picture, repeat);
  }
  std::shared_ptr<Texture> MakeCoverage(int width, int height) override {
    return GlTexture::Coverage(width, height);
  }

  void Resize(int width, int height) override {
    width_ = width, height_ = height;
    if (!inMemory_) return;
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glBindRenderbuffer(GL_RENDERBUFFER, picture_);
    // New storage replaces the old at each call, and the frame has no colour attachment before the
    // first one.
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, picture_);
  }

  void Begin(Color clear) override {
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glViewport(0, 0, width_, height_);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(clear.r, clear.g, clear.b, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }

  void Draw(std::span<const DeviceVertex> vertices, std::span<const uint32_t> indices,
            std::span<const DeviceBatch> batches) override {
    if (batches.empty()) return;
    SetState();
    // Vertices and indices go up once for the whole call; the batches are ranges in them. New
    // storage each time lets the driver keep the old data for draws still under way.
    glBufferData(GL_ARRAY_BUFFER, vertices.size_bytes(), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size_bytes(), indices.data(), GL_STREAM_DRAW);
    PointAtVertices();
    GLuint running = 0;
    for (const DeviceBatch& batch : batches) {
      const GLuint program = Program(batch.effects);
      if (program != running) glUseProgram(running = program);
      if (auto* texture = dynamic_cast<const GlTexture*>(batch.texture.get()))
        texture->Bind();
      else
        glBindTexture(GL_TEXTURE_2D, 0);
      if (batch.solid)
        glDisable(GL_BLEND);
      else
        glEnable(GL_BLEND);
      // With an index buffer bound, the last argument is an offset in bytes: firstIndex 6 becomes
      // 24.
      glDrawElements(GL_TRIANGLES, batch.indexCount, GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(static_cast<size_t>(batch.firstIndex) * sizeof(uint32_t)));
    }
    glBindVertexArray(0);
  }

  Pixels Read() override {
    Pixels pixels{width_, height_, std::vector<uint8_t>(static_cast<size_t>(width_) * height_ * 4)};
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.rgba.data());
    const size_t row = static_cast<size_t>(width_) * 4;
    // OpenGL gives the lowest row first, the result has the highest first. With 5 rows, 0 and 4
    // change places, then 1 and 3, and the middle one stays.
    for (int y = 0; y < height_ / 2; ++y)
      std::swap_ranges(&pixels.rgba[y * row], &pixels.rgba[y * row] + row,
                       &pixels.rgba[(height_ - 1 - y) * row]);
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
  }

  std::shared_ptr<Texture> Keep(int width, int height) override { return GlTexture::Drawn(width, height); }

  void Show() override {
    if (inMemory_) glFinish();  // as long as a screen would take
  }
  void Finish() override { glFinish(); }

 private:
  void SetState() {
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBlendEquation(GL_FUNC_ADD);
    // For colours multiplied with alpha: the result is source + target × (1 - alpha). A source of
    // 0.2 with alpha 0 over 0.5 gives 0.7, so it adds light.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(arrays_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  }

  static void PointAtVertices() {
    const auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
    constexpr int kStride = sizeof(DeviceVertex);
    for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
    glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, kStride, at(offsetof(DeviceVertex, position)));
    glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, kStride, at(offsetof(DeviceVertex, uv)));
    glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, kStride, at(offsetof(DeviceVertex, color)));
    // Takes two bytes from grey on, so bright has to follow it directly in DeviceVertex. GL_TRUE
    // turns 0 to 255 into 0 to 1.
    glVertexAttribPointer(3, 2, GL_UNSIGNED_BYTE, GL_TRUE, kStride, at(offsetof(DeviceVertex, grey)));
  }

  // Compiled when first needed.
  GLuint Program(bool effects) {
    GLuint& program = programs_[effects];
    if (program) return program;
    program = glCreateProgram();
    const GLuint vertex = Compile(GL_VERTEX_SHADER, kVertexShader);
    const GLuint fragment = Compile(GL_FRAGMENT_SHADER, FragmentShader(effects));
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    return program;
  }

  bool inMemory_;
  int width_ = 0, height_ = 0;
  GLuint frame_ = 0, picture_ = 0, arrays_ = 0, vertices_ = 0, indices_ = 0;
  std::array<GLuint, 2> programs_{};
};

std::string TextOf(GLenum what) {
  const auto* text = reinterpret_cast<const char*>(glGetString(what));
  return text ? text : "";
}

int NumberOf(GLenum what) {
  GLint number = 0;
  glGetIntegerv(what, &number);
  return number;
}

GraphicsFacts ReadFacts() {
  return {TextOf(GL_RENDERER),
          TextOf(GL_VENDOR),
          TextOf(GL_VERSION),
          TextOf(GL_SHADING_LANGUAGE_VERSION),
          NumberOf(GL_MAX_TEXTURE_SIZE),
          NumberOf(GL_MAX_CUBE_MAP_TEXTURE_SIZE),
          NumberOf(GL_MAX_DRAW_BUFFERS),
          NumberOf(GL_MAX_SAMPLES)};
}

}  // namespace

std::unique_ptr<Device> MakeGlDevice(bool inMemory, std::string& error) {
  const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  int major = 0;
  glGetIntegerv(GL_MAJOR_VERSION, &major);
  // major stays 0 if the driver doesn't know the query, so such a context is turned down too.
  if (!version || major < 3) {
    error = std::string("this graphics driver has no OpenGL ES 3 (it offers ") +
            (version ? version : "nothing") + ")";
    return nullptr;
  }
  GraphicsFacts::Get() = ReadFacts();
  return std::make_unique<GlDevice>(inMemory);
}

}  // namespace engine
