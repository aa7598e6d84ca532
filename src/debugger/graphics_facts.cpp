/*
 * Asks the OpenGL driver for its names and limits and keeps the answers in one static object. Read
 * fills it and needs a current context; Get only hands it out and gives empty texts and zeros
 * before that.
 */
#include "debugger/graphics_facts.h"

#include <GLES3/gl3.h>

namespace debugger {

namespace {

GraphicsFacts& Facts() {
  static GraphicsFacts facts;
  return facts;
}

std::string TextOf(GLenum what) {
  const auto* text = reinterpret_cast<const char*>(glGetString(what));
  // glGetString gives null on an error, and a std::string can't be made from null.
  return text ? text : "";
}

int NumberOf(GLenum what) {
  GLint number = 0;
  glGetIntegerv(what, &number);
  return number;
}

}  // namespace

void GraphicsFacts::Read() {
  Facts() = {TextOf(GL_RENDERER),
             TextOf(GL_VENDOR),
             TextOf(GL_VERSION),
             TextOf(GL_SHADING_LANGUAGE_VERSION),
             NumberOf(GL_MAX_TEXTURE_SIZE),
             NumberOf(GL_MAX_CUBE_MAP_TEXTURE_SIZE),
             NumberOf(GL_MAX_DRAW_BUFFERS),
             NumberOf(GL_MAX_SAMPLES)};
}

const GraphicsFacts& GraphicsFacts::Get() {
  return Facts();
}

}  // namespace debugger
