#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <string>

#include "engine/log.h"
#include "engine/render/device.h"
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
  GlTexture(int width, int height, TextureFormat format, const uint8_t* data, bool mipmaps, bool repeat) {
    width_ = width, height_ = height;
    glGenTextures(1, &id_);
    Bind();
    const int wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, mipmaps ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    if (mipmaps && mostSamples > 1) glTexParameterf(GL_TEXTURE_2D, kAnisotropy, mostSamples);
    if (format == TextureFormat::Coverage)
      for (GLenum channel :
           {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    // Smaller ones would mix neighbours of an atlas, and blur what lies flat in the distance.
    constexpr int kMostLevels = 4;
    levels_ = mipmaps ? std::min(kMostLevels, 1 + static_cast<int>(std::log2(std::max(width, height)))) : 1;
    glTexStorage2D(GL_TEXTURE_2D, levels_, format == TextureFormat::Color ? GL_RGBA8 : GL_R8, width, height);
    if (data && format == TextureFormat::Color)
      opaque_ = UploadColor(0, 0, width, height, data, levels_);
    else if (data)
      UploadCoverage(0, 0, width, height, data);
  }
  ~GlTexture() override {
    if (Lives()) glDeleteTextures(1, &id_);
  }
  bool Lives() const { return context_ == currentContext; }
  void Bind() const { glBindTexture(GL_TEXTURE_2D, Lives() ? id_ : 0); }

  void Write(int x, int y, const Pixels& pixels) override {
    if (!Lives() || x < 0 || y < 0 || x + pixels.width > width_ || y + pixels.height > height_) return;
    Bind();
    const bool opaque = UploadColor(x, y, pixels.width, pixels.height, pixels.rgba.data(), 1);
    opaque_ = opaque_ && opaque;
    if (levels_ > 1) glGenerateMipmap(GL_TEXTURE_2D);
  }
  void WriteCoverage(int x, int y, int width, int height, const uint8_t* data) override {
    if (!Lives()) return;
    Bind();
    UploadCoverage(x, y, width, height, data);
  }

 private:
  static void UploadCoverage(int x, int y, int width, int height, const uint8_t* data) {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RED, GL_UNSIGNED_BYTE, data);
  }
  // True when no pixel lets anything through. Goes in strips: fresh memory for whole pictures would cost more
  // than all the rest.
  static bool UploadColor(int x, int y, int width, int height, const uint8_t* rgba, int levels) {
    constexpr int kRows = 64;
    bool opaque = true;
    for (int top = 0; top < height; top += kRows) {
      const TextureLevels strip(rgba + static_cast<size_t>(top) * width * 4, width,
                                std::min(kRows, height - top), levels);
      opaque = opaque && strip.opaque;
      for (int i = 0; i < levels; ++i) {
        const auto& level = strip.levels[i];
        if ((top >> i) + level.height > std::max(height >> i, 1))
          continue;  // a rest lower than one of its rows
        glTexSubImage2D(GL_TEXTURE_2D, i, x, y + (top >> i), level.width, level.height, GL_RGBA,
                        GL_UNSIGNED_BYTE, level.pixels.get());
      }
    }
    return opaque;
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
  text += std::string(kSharpness) + ");\n";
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

  std::shared_ptr<Texture> MakeTexture(int width, int height, TextureFormat format, const uint8_t* data,
                                       bool mipmaps, bool repeat) override {
    int most = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &most);
    if (width <= 0 || height <= 0 || width > most || height > most)
      return Device::MakeTexture(width, height, format, data, mipmaps, repeat);
    return std::make_shared<GlTexture>(width, height, format, data, mipmaps, repeat);
  }

  void Resize(int width, int height) override {
    width_ = width, height_ = height;
    if (!inMemory_) return;
    glBindFramebuffer(GL_FRAMEBUFFER, frame_);
    glBindRenderbuffer(GL_RENDERBUFFER, picture_);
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
    for (int y = 0; y < height_ / 2; ++y)
      std::swap_ranges(&pixels.rgba[y * row], &pixels.rgba[y * row] + row,
                       &pixels.rgba[(height_ - 1 - y) * row]);
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;
    return pixels;
  }

 private:
  void SetState() {
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBlendEquation(GL_FUNC_ADD);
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

}  // namespace

std::unique_ptr<Device> MakeGlDevice(bool inMemory, std::string& error) {
  const auto* version = reinterpret_cast<const char*>(glGetString(GL_VERSION));
  int major = 0;
  glGetIntegerv(GL_MAJOR_VERSION, &major);
  if (!version || major < 3) {
    error = std::string("this graphics driver has no OpenGL ES 3 (it offers ") +
            (version ? version : "nothing") + ")";
    return nullptr;
  }
  return std::make_unique<GlDevice>(inMemory);
}

}  // namespace engine
