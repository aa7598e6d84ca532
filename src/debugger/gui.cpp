/*
 * Connects ImGui with the engine: its letters, its input and its drawing. Begin renews the letters
 * if needed, passes size, time and touch on and opens the ImGui frame; End closes it and notes
 * where the windows are. Touches and native events arrive through hooks between these calls and
 * are judged by the places noted last. The finished drawing is painted when the engine calls the
 * overlay hook. The set of needed letters is static, so texts can be announced before a Gui
 * exists.
 */
#include "debugger/gui.h"

#include <SDL2/SDL_events.h>
#include <fcntl.h>
#include <imgui/backends/imgui_impl_sdl.h>
#include <imgui/imgui.h>
#include <imgui/imgui_freetype.h>
#include <imgui/imgui_internal.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <glm/ext/matrix_transform.hpp>
#include <span>
#include <utility>
#include <vector>

#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/base/utf8.h"
#include "engine/input/input.h"
#include "engine/render/device.h"
#include "engine/render/painter.h"
#include "engine/scene/screen.h"

namespace debugger {

using engine::Input;
using engine::TouchPhase;
using engine::Vec2;
using engine::Window;

namespace {

constexpr const char* kFontFile = "/usr/share/fonts/opentype/noto/NotoSansCJK-Medium.ttc";
constexpr int kSimplifiedChinese = 2;  // among the fonts in that file
constexpr float kLetterHeight = 19;

struct Letters {
  ImFontGlyphRangesBuilder needed;
  bool hasNew = true;
};
Letters& TheLetters() {
  static Letters letters;
  return letters;
}

// The system reads only those parts of it that are looked at.
class FontFile {
 public:
  FontFile() {
    const int file = ::open(kFontFile, O_RDONLY);
    struct stat facts {};
    if (file < 0) return;
    if (::fstat(file, &facts) == 0) size_ = static_cast<size_t>(facts.st_size);
    // The mapping stays valid after the file is closed. If the size is unknown it is 0, for which
    // mmap fails, so Exists is false just as for a missing file.
    data_ = ::mmap(nullptr, size_, PROT_READ, MAP_PRIVATE, file, 0);
    ::close(file);
  }
  ~FontFile() {
    if (Exists()) ::munmap(data_, size_);
  }
  // Two copies would unmap the same memory twice.
  FontFile(const FontFile&) = delete;
  bool Exists() const { return data_ != MAP_FAILED; }
  void* Data() const { return data_; }
  int Size() const { return static_cast<int>(size_); }

 private:
  void* data_ = MAP_FAILED;
  size_t size_ = 0;
};

void SetLook() {
  ImGui::StyleColorsDark();
  ImGuiStyle& style = ImGui::GetStyle();
  style.WindowRounding = 8;
  style.FrameRounding = style.ChildRounding = style.PopupRounding = style.GrabRounding = 5;
  style.FramePadding = {8, 5};
  style.ScrollbarSize = 18;
  style.GrabMinSize = 22;
  style.WindowMenuButtonPosition = ImGuiDir_None;
  style.Colors[ImGuiCol_WindowBg] = {0.07f, 0.08f, 0.11f, 0.94f};
  style.Colors[ImGuiCol_ChildBg] = {0.11f, 0.12f, 0.16f, 0.9f};
  style.Colors[ImGuiCol_Button] = {0.2f, 0.23f, 0.32f, 1};
  style.Colors[ImGuiCol_TextDisabled] = {0.62f, 0.66f, 0.75f, 1};
  style.Colors[ImGuiCol_FrameBg] = {0.17f, 0.19f, 0.26f, 1};
}

}  // namespace

struct Gui::State {
  FontFile font;
  engine::Sprite letters;           // of the size that is shown now, and the white that areas are filled with
  // 0 until the first letters are made.
  float madeFor = 0;                // the scale of the letters
  std::vector<engine::Box> places;  // of all windows, in pixels from the upper left
  std::vector<engine::Vertex> vertices;  // used again and again
  std::vector<uint16_t> order;

  // The finger that touches the debugger; one at a time.
  int finger = -1;
  Vec2 touch{0};
  // Down as ImGui is told; new until a frame has seen the touch; lifted when the release still has
  // to be passed on.
  bool isDown = false, isNew = false, isLifted = false;
  bool wantsText = false;

  bool IsOnWindow(Vec2 point) const {
    return std::any_of(places.begin(), places.end(),
                       [&](const auto& place) { return place.Contains(point); });
  }
  bool TakeTouch(int id, TouchPhase phase, Vec2 position);
  bool TakeEvent(const SDL_Event& event);
  void MakeLetters(float scale, bool showsTexts);
  void PassTouch(float scale);
  void NotePlaces(float scale);
  void Paint(const ImDrawData& drawing, engine::Painter& painter);
  void Paint(const ImDrawList& list, engine::Painter& painter);
};

// True means that the debugger takes the touch. A touch that begins off the windows, or while
// another finger is held, is refused, and so are its later steps because its id is not the stored
// one.
bool Gui::State::TakeTouch(int id, TouchPhase phase, Vec2 position) {
  // Touches are measured from below, the places from above: in a window 1280 high, 1200 becomes
  // 80.
  const Vec2 point{position.x, Window::Size().y - position.y};
  if (phase == TouchPhase::Began) {
    const bool isReal = id < Input::kMostTouches;  // others play a level by themselves, also under the window
    if (finger >= 0 || !isReal || !IsOnWindow(point)) return false;
    finger = id;
    isDown = isNew = true;
    isLifted = false;
  } else if (id != finger) {
    return false;
  }
  touch = point;
  if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) {
    // The finger is free at once, but isDown stays until PassTouch has shown the press to ImGui.
    finger = -1;
    isLifted = true;
  }
  return true;
}

bool Gui::State::TakeEvent(const SDL_Event& event) {
  // ImGui sees each event, whatever the answer. The answer says whether the debugger claims it:
  // keys and text while a field is being edited, the wheel over one of its windows.
  ImGui_ImplSDL2_ProcessEvent(&event);
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_TEXTINPUT:
      return wantsText;
    case SDL_MOUSEWHEEL:
      return IsOnWindow({Input::Pointer().x, Window::Size().y - Input::Pointer().y});
    default:
      return false;
  }
}

void Gui::State::MakeLetters(float scale, bool showsTexts) {
  Letters& known = TheLetters();
  const bool isScaled = madeFor != scale && !isDown;  // not at every step while it is being dragged
  // New letters wait until the full window is shown, except for the very first time, so announcing
  // texts behind the small box costs no rebuild.
  const bool isShort = known.hasNew && (showsTexts || madeFor == 0);
  if (!isShort && !isScaled) return;
  known.hasNew = false;
  madeFor = scale;
  static ImVector<ImWchar> ranges;  // must outlive the font
  ranges.clear();
  // Brings the letters below 0x100, which NeedLetters therefore leaves out.
  known.needed.AddRanges(ImGui::GetIO().Fonts->GetGlyphRangesDefault());
  known.needed.BuildRanges(&ranges);
  ImFontConfig config;
  // The data is the mapped file, which FontFile unmaps. The atlas would otherwise try to free it.
  config.FontDataOwnedByAtlas = false;
  config.FontNo = kSimplifiedChinese;
  config.OversampleH = 1;
  ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
  atlas.Clear();
  atlas.FontBuilderIO = ImGuiFreeType::GetBuilderForFreeType();
  if (!font.Exists())
    atlas.AddFontDefault();
  else
    atlas.AddFontFromMemoryTTF(font.Data(), font.Size(), std::round(kLetterHeight * scale), &config,
                               ranges.Data);
  unsigned char* pixels = nullptr;
  int width = 0, height = 0;
  atlas.GetTexDataAsAlpha8(&pixels, &width, &height);
  // The pixels belong to the atlas, so they are written into a texture of its size. At a scale of
  // 1.5 the letters are made 29 pixels high, from 28.5 rounded.
  letters.texture = engine::Device::Get().MakeCoverage(width, height);
  letters.texture->WriteCoverage(0, 0, width, height, pixels);
}

void Gui::State::PassTouch(float scale) {
  ImGuiIO& io = ImGui::GetIO();
  const Vec2 pointer{Input::Pointer().x, Window::Size().y - Input::Pointer().y};
  // Worked out before isDown is cleared below, so the release still happens where the finger was
  // and not at the mouse pointer. 300 pixels at a scale of 1.5 are 200 units.
  const Vec2 point = (isDown ? touch : pointer) / scale;
  io.MousePos = {point.x, point.y};
  // A tap within one frame is down in this one and up in the next.
  if (isLifted && !isNew) isDown = false;
  isNew = false;
  io.MouseDown[0] = isDown;
  io.MouseDown[1] = io.MouseDown[2] = false;
}

void Gui::State::NotePlaces(float scale) {
  places.clear();
  for (const ImGuiWindow* window : ImGui::GetCurrentContext()->Windows) {
    // Child windows lie inside their parents and need no place of their own. Popups are noted, as
    // they can reach beyond the window that opened them.
    if (!window->Active || window->Hidden || (window->Flags & ImGuiWindowFlags_ChildWindow)) continue;
    const ImRect rect = window->Rect();
    places.push_back(
        {rect.Min.x * scale, rect.Min.y * scale, rect.GetWidth() * scale, rect.GetHeight() * scale});
  }
}

void Gui::State::Paint(const ImDrawData& drawing, engine::Painter& painter) {
  const Vec2 size = engine::Screen::CanvasSize();
  // The canvas has its origin in the middle and y upwards. With a canvas of 800 x 600 and a
  // display of 400 x 300 the unit is 2, so 0, 0 lands at -400, 300 and 400, 300 at 400, -300.
  const Vec2 unit = size / Vec2(drawing.DisplaySize.x, drawing.DisplaySize.y);
  const engine::Mat4 fromUpperLeft = glm::translate(engine::Mat4(1), {-size.x / 2, size.y / 2, 0});
  painter.SetMatrix(glm::scale(fromUpperLeft, {unit.x, -unit.y, 1}));
  painter.SetGroupAlpha(1);
  for (int i = 0; i < drawing.CmdListsCount; ++i) Paint(*drawing.CmdLists[i], painter);
}

void Gui::State::Paint(const ImDrawList& list, engine::Painter& painter) {
  constexpr float kFull = 1 / 255.f;
  for (const ImDrawCmd& call : list.CmdBuffer) {
    const std::span indices(list.IdxBuffer.Data + call.IdxOffset, call.ElemCount);
    if (indices.empty()) continue;
    // Copies just the range of vertices that this call uses and counts its indices from there: 40
    // to 43 become 0 to 3.
    const auto [first, last] = std::minmax_element(indices.begin(), indices.end());
    vertices.clear();
    for (int i = *first; i <= *last; ++i) {
      // Colors are packed with red in the lowest byte and alpha in the highest: 0xFF0000FF is
      // opaque red.
      const auto& [at, uv, color] = list.VtxBuffer[i];
      vertices.push_back({{at.x, at.y, 0},
                          {uv.x, uv.y},
                          {(color & 255) * kFull, (color >> 8 & 255) * kFull, (color >> 16 & 255) * kFull,
                           (color >> 24) * kFull}});
    }
    order.clear();
    for (const ImDrawIdx index : indices) order.push_back(static_cast<uint16_t>(index - *first));
    const ImVec4& clip = call.ClipRect;
    // ImGui gives two corners, the painter wants a size: 10, 20, 110, 70 becomes 100 wide and 50
    // high.
    painter.PushClip({clip.x, clip.y, clip.z - clip.x, clip.w - clip.y});
    painter.Triangles(letters, vertices, order, {});
    painter.PopClip();
  }
}

Gui::Gui() : state_(std::make_unique<State>()) {
  ImGui::CreateContext();
  ImGuiIO& io = ImGui::GetIO();
  io.IniFilename = nullptr;
  io.ConfigFlags |= ImGuiConfigFlags_NoMouseCursorChange;
  io.ConfigWindowsMoveFromTitleBarOnly = true;
  io.MouseDragThreshold = 10;  // fingers tremble
  SetLook();
  ImGui_ImplSDL2_InitForOpenGL(static_cast<SDL_Window*>(Window::Native()), nullptr);
  // The hooks keep the bare address of the state. It stays the same as long as the Gui lives, and
  // the destructor takes the hooks away.
  Input::onTouch = [state = state_.get()](int id, TouchPhase phase, Vec2 position) {
    return state->TakeTouch(id, phase, position);
  };
  Window::onNativeEvent = [state = state_.get()](const void* event) {
    return state->TakeEvent(*static_cast<const SDL_Event*>(event));
  };
  engine::Frame::overlay = [state = state_.get()](engine::Painter& painter) {
    // There is no drawing before the first Render.
    if (const ImDrawData* drawing = ImGui::GetDrawData()) state->Paint(*drawing, painter);
  };
}

Gui::~Gui() {
  // The hooks go first, since they use the context and the state. The backend needs the context to
  // shut down. The state dies after this body, so the font file is unmapped when the atlas that
  // reads it is already gone.
  engine::Frame::overlay = nullptr;
  Window::onNativeEvent = nullptr;
  Input::onTouch = nullptr;
  ImGui_ImplSDL2_Shutdown();
  ImGui::DestroyContext();
}

void Gui::Begin(float scale, float realSeconds, bool showsTexts) {
  // Must come before NewFrame, because ImGui locks the atlas while a frame is open.
  state_->MakeLetters(scale, showsTexts);
  ImGui_ImplSDL2_NewFrame();
  ImGuiIO& io = ImGui::GetIO();
  const Vec2 size = Window::Size() / scale;
  io.DisplaySize = {size.x, size.y};
  io.DisplayFramebufferScale = {scale, scale};
  // The letters are made in pixels, while the layout is in units. This brings them back to about
  // 19 units at each scale.
  io.FontGlobalScale = 1 / state_->madeFor;
  // ImGui wants a time above zero, so a frame of 0 seconds counts as 0.0001.
  io.DeltaTime = std::max(realSeconds, 0.0001f);
  // Stands between the two NewFrame calls, so that its pointer and buttons replace what the
  // backend has set.
  state_->PassTouch(scale);
  ImGui::NewFrame();
}

void Gui::End() {
  ImGui::Render();
  state_->NotePlaces(ImGui::GetIO().DisplayFramebufferScale.x);
  const bool wantsText = ImGui::GetIO().WantTextInput;
  // Tells the engine only about a change. The new state is stored in any case, also when nobody
  // listens.
  if (std::exchange(state_->wantsText, wantsText) != wantsText && Input::onTextWanted)
    Input::onTextWanted(wantsText);
}

void Gui::NeedLetters(std::string_view text) {
  Letters& letters = TheLetters();
  while (!text.empty()) {
    const char32_t letter = engine::utf8::Take(text);
    // Skips what the default range brings, what ImWchar can't hold and what is known already. So a
    // page may announce the same text in every frame without causing a rebuild.
    if (letter < 0x100 || letter > IM_UNICODE_CODEPOINT_MAX || letters.needed.GetBit(letter)) continue;
    letters.needed.AddChar(static_cast<ImWchar>(letter));
    letters.hasNew = true;
  }
}

}  // namespace debugger
