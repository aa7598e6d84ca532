/*
 * Keeps the one SDL window with its OpenGL ES context and turns SDL's events into calls of Input
 * and the window's signals. Open builds up video, window, context and device, and Close takes them
 * down and clears the shared state. Events are handled in PollEvents; Wait merely stores those it
 * meets, and the next poll takes them before newer ones. Fingers and the left mouse button go
 * through the same small table of numbered touches. Without a window, size and clipboard live in
 * the state alone.
 */
#include "engine/app/window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdlib>
#include <thread>
#include <utility>
#include <vector>

#include "engine/app/frame.h"
#include "engine/base/log.h"
#include "engine/base/posted_jobs.h"
#include "engine/input/input.h"
#include "engine/render/device.h"

namespace engine {

std::function<void(bool)> Window::onFocus;
std::function<void()> Window::onResize;
std::function<bool(const void*)> Window::onNativeEvent;

namespace {

// Stands for the left mouse button among the finger ids, so that mouse and fingers share one path.
constexpr SDL_FingerID kMouse = -1;

struct State {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  bool inMemory = false;  // what is drawn goes into a picture, not to a screen
  bool everyFrame = false;
  double framesPerSecond = 60;
  int width = 0, height = 0;
  bool closing = false;
  // True at first, so that the first picture is finished without being compared.
  bool exposed = true;
  std::vector<SDL_Event> events;  // seen while waiting; the next frame takes them first
  Box safeArea;
  bool hasSafeArea = false;
  std::string clipboard;  // where there is none of the system
  // The place SDL was last told, to tell it again only after a change.
  SDL_Rect textPlace{};
  std::array<SDL_FingerID, Input::kMostTouches> fingers{};
  std::array<bool, Input::kMostTouches> touched{};
};
State state;

// The smallest free number; -1 when five touch already.
int StartTouch(SDL_FingerID finger) {
  for (int i = 0; i < Input::kMostTouches; ++i) {
    if (state.touched[i]) continue;
    state.touched[i] = true;
    state.fingers[i] = finger;
    return i;
  }
  return -1;
}

int TouchOf(SDL_FingerID finger) {
  for (int i = 0; i < Input::kMostTouches; ++i)
    if (state.touched[i] && state.fingers[i] == finger) return i;
  return -1;
}

void Touch(SDL_FingerID finger, TouchPhase phase, Vec2 place, float pressure) {
  // A finger that found no free number when it came down has none later either, so its moves and
  // its end are dropped as well.
  const int touch = phase == TouchPhase::Began ? StartTouch(finger) : TouchOf(finger);
  if (touch < 0) return;
  Input::PushTouch(touch, phase, place, pressure);
  // Freed after the end is pushed; from then on the number may belong to another finger.
  if (phase == TouchPhase::Ended) state.touched[touch] = false;
}

// For lost focus, when the real ends may not arrive. If one does come later, TouchOf no longer
// finds the finger and it is ignored.
void LiftAll() {
  for (int i = 0; i < Input::kMostTouches; ++i) {
    if (!state.touched[i]) continue;
    Input::PushTouch(i, TouchPhase::Canceled, Input::Pointer(), 0);
    state.touched[i] = false;
  }
}

// Mouse places come in window points, which may hold several pixels.
Vec2 FromPoints(int x, int y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(state.window, &width, &height);
  // The half aims at the middle of a point, and y is turned over because SDL counts from the top.
  // With 1280 by 720 pixels in 640 by 360 points, the point (10, 0) gives (21, 719).
  return {(x + 0.5f) * state.width / std::max(width, 1),
          state.height - (y + 0.5f) * state.height / std::max(height, 1)};
}

// Where text is written, in window points.
void PlaceText(const Box& place) {
  int width = 1, height = 1;
  SDL_GetWindowSize(state.window, &width, &height);
  const Vec2 points = Vec2(width, height) / Vec2(std::max(state.width, 1), std::max(state.height, 1));
  // The way back from FromPoints: pixels from below become points from above. With 720 pixels in
  // 360 points, a top at 140 comes to (720 - 140) / 2 = 290.
  const SDL_Rect rect{int(place.x * points.x), int((state.height - place.Top()) * points.y),
                      int(place.width * points.x), int(place.height * points.y)};
  if (!SDL_RectEquals(&rect, &state.textPlace)) SDL_SetTextInputRect(&(state.textPlace = rect));
}

std::string KeyName(SDL_Keycode key) {
  if (key == SDLK_AC_BACK) return "Back";
  // Both Enter keys get one name, so that whoever asks for Return needn't know of the keypad.
  if (key == SDLK_KP_ENTER) return "Return";
  return SDL_GetKeyName(key);
}

void TakeSize() {
  // The drawable size is in pixels and can be larger than the window's size in points. In memory
  // the size set by Open or Resize stands.
  if (state.window && !state.inMemory) SDL_GL_GetDrawableSize(state.window, &state.width, &state.height);
  Device::Get().Resize(state.width, state.height);
  state.hasSafeArea = false;  // told anew for every size
}

void OnWindowEvent(const SDL_WindowEvent& event) {
  switch (event.event) {
    case SDL_WINDOWEVENT_EXPOSED:
      state.exposed = true;
      break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      // The hidden window's size says nothing about the picture drawn in memory.
      if (state.inMemory) break;
      TakeSize();
      if (Window::onResize) Window::onResize();
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      LiftAll();
      if (Window::onFocus) Window::onFocus(false);
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      if (Window::onFocus) Window::onFocus(true);
      break;
  }
}

void OnEvent(const SDL_Event& event) {
  const auto fingerPlace = [&] {
    // SDL gives finger places as parts of the window from the upper left: y = 0.25 at a height of
    // 720 becomes 540.
    return Vec2(event.tfinger.x * state.width, (1 - event.tfinger.y) * state.height);
  };
  switch (event.type) {
    case SDL_QUIT:
      state.closing = true;
      break;
    case SDL_WINDOWEVENT:
      OnWindowEvent(event.window);
      break;
    case SDL_FINGERDOWN:
      Touch(event.tfinger.fingerId, TouchPhase::Began, fingerPlace(), event.tfinger.pressure);
      break;
    case SDL_FINGERMOTION:
      Touch(event.tfinger.fingerId, TouchPhase::Moved, fingerPlace(), event.tfinger.pressure);
      break;
    case SDL_FINGERUP:
      Touch(event.tfinger.fingerId, TouchPhase::Ended, fingerPlace(), 0);
      break;
    case SDL_MOUSEMOTION:
      Input::PushPointerMove(FromPoints(event.motion.x, event.motion.y));
      // The pointer moves with or without a button; a touch moves only while the left one is held.
      if (event.motion.state & SDL_BUTTON_LMASK)
        Touch(kMouse, TouchPhase::Moved, FromPoints(event.motion.x, event.motion.y), 1);
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button == SDL_BUTTON_LEFT)
        Touch(kMouse, event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
              FromPoints(event.button.x, event.button.y), 1);
      break;
    case SDL_MOUSEWHEEL:
      Input::PushWheel(event.wheel.preciseY);
      break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      Input::PushKey(KeyName(event.key.keysym.sym), event.type == SDL_KEYDOWN, event.key.repeat);
      break;
    case SDL_TEXTINPUT:
      Input::PushTyped(event.text.text);
      // The finished text takes the place of what was being composed, so that is emptied.
      Input::PushComposed("");
      break;
    case SDL_TEXTEDITING:
      Input::PushComposed(event.edit.text);
      break;
    case SDL_TEXTEDITING_EXT:  // longer ones
      Input::PushComposed(event.editExt.text);
      // With this event SDL hands over the text, and the receiver must free it; Input has to be
      // done with it by now.
      SDL_free(event.editExt.text);
      break;
  }
}

// The graphics driver's own thread. No vertical sync: the frame loop sets the pace.
DeviceThread DrawingThread(const State& state) {
  DeviceThread thread;
  // Runs on the drawing thread, so it captures copies and doesn't read the shared state, which
  // belongs to the main thread.
  thread.make = [window = state.window, context = state.context,
                 inMemory = state.inMemory](std::string& error) -> std::unique_ptr<Device> {
    if (SDL_GL_MakeCurrent(window, context) != 0) {
      error = std::string("OpenGL ES 3 can't be used: ") + SDL_GetError();
      return nullptr;
    }
    SDL_GL_SetSwapInterval(0);
    return MakeGlDevice(inMemory, error);
  };
  thread.show = [window = state.window, inMemory = state.inMemory] {
    if (!inMemory) SDL_GL_SwapWindow(window);
  };
  // Lets go of the context on the thread that holds it, so that the main thread can delete it.
  thread.end = [window = state.window] { SDL_GL_MakeCurrent(window, nullptr); };
  return thread;
}

bool OpenContext(const WindowOptions& options, std::string& error) {
  // SDL heeds these attributes only if they are set before the window and the context are made.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 0);
  const Uint32 full = options.fullscreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;
  // In memory the device has a picture of its own, and the window is never drawn to.
  const int width = state.inMemory ? 1 : options.width, height = state.inMemory ? 1 : options.height;
  state.window =
      SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                       SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | full);
  if (state.window) state.context = SDL_GL_CreateContext(state.window);
  if (!state.context) {
    error = std::string("There is no OpenGL ES 3 to draw with: ") + SDL_GetError();
    return false;
  }
  // Making a context also makes it current here, and it can be current on one thread at a time. It
  // must be let go before the drawing thread takes it.
  SDL_GL_MakeCurrent(state.window, nullptr);
  std::unique_ptr<Device> device = MakeThreadedDevice(DrawingThread(state), error);
  // The window and context stay in the state on failure; Open calls Close to remove them.
  if (!device) return false;
  Device::Set(std::move(device));
  return true;
}

// Any thread.
void Wake() {
  SDL_Event event{};
  // The event carries nothing: it just ends the sleep in Wait, and OnEvent passes over it.
  event.type = SDL_USEREVENT;
  SDL_PushEvent(&event);
}

double DisplayRate(SDL_Window* window) {
  SDL_DisplayMode mode{};
  const bool known = window && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) == 0;
  // SDL reports 0 for an unknown rate; this and other rates under 30 count as 60.
  return known && mode.refresh_rate >= 30 ? mode.refresh_rate : 60;
}

// What a player waits for.
bool IsUrgent(const SDL_Event& event) {
  switch (event.type) {
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_KEYDOWN:
    case SDL_KEYUP:
    case SDL_QUIT:
      return true;
    default:
      return false;
  }
}

}  // namespace

bool Window::Open(const WindowOptions& options, std::string& error) {
  // Opening again replaces the window there was, and the state starts from its defaults.
  Close();
  state.width = options.width, state.height = options.height;
  state.everyFrame = options.everyFrame;
  // Only a window can hand a signal on to the game as the wish to close it; otherwise signals end the
  // program.
  if (!options.drawing || options.hidden) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
  if (!options.drawing) return true;
  // Must be set before video starts, since SDL picks its driver then. The 1 overrides a value that
  // is already there.
  if (options.hidden) SDL_setenv("SDL_VIDEODRIVER", "offscreen", 1);
  SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
  // This hint and the next stop SDL from making mouse events out of touches and touches out of
  // mouse events. OnEvent handles both kinds, so one press would otherwise count twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  // Without this folder there is no Wayland, whose library would only complain.
  if (!SDL_getenv("XDG_RUNTIME_DIR")) SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11,kmsdrm,offscreen");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    error = std::string("There is no display to open a window on: ") + SDL_GetError();
    return false;
  }
  // Asked of SDL rather than taken from the options, as the environment or the list of drivers can
  // lead to this one too.
  state.inMemory = std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
  // Falling back to memory unasked would leave a player with a running program and no picture, so
  // it counts as failure. A hidden window or a driver named in the environment is a wish for it.
  if (state.inMemory && !options.hidden && !SDL_getenv("SDL_VIDEODRIVER")) {
    error = "There is no display to open a window on.";
    Close();
    return false;
  }
  if (!OpenContext(options, error)) {
    Close();
    return false;
  }
  TakeSize();
  // Needs the window, whose display gives the rate when the options name none.
  state.framesPerSecond = options.framesPerSecond > 0 ? options.framesPerSecond : DisplayRate(state.window);
  OnPostedJobs(&Wake);
  // SDL may begin with text input switched on; here it stays off until Input asks for it.
  SDL_StopTextInput();
  Input::onTextWanted = [](bool wanted) { wanted ? SDL_StartTextInput() : SDL_StopTextInput(); };
  Input::onTextPlace = PlaceText;
  return true;
}

void Window::Close() {
  // The callbacks go first, so that neither a posted job nor Input reaches a window that is going
  // away. The device follows, before the context it draws with.
  OnPostedJobs(nullptr);
  Input::onTextWanted = nullptr;
  Input::onTextPlace = nullptr;
  Device::Set(nullptr);
  if (state.context) SDL_GL_DeleteContext(state.context);
  if (state.window) SDL_DestroyWindow(state.window);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  // Forgets touches, stored events and the clipboard too, and leaves null pointers, so a second
  // Close finds nothing to destroy.
  state = {};
}

Vec2 Window::Size() {
  return {state.width, state.height};
}

void Window::Resize(int width, int height) {
  if (state.window && !state.inMemory) {
    SDL_SetWindowSize(state.window, width, height);  // the event brings the rest
    return;
  }
  // At least one pixel each way, which keeps the divisions by the size valid.
  state.width = std::max(width, 1), state.height = std::max(height, 1);
  TakeSize();
  if (onResize) onResize();
}

float Window::DotsPerInch() {
  float dots = 0;
  // 96 stands in when there is no window, the display can't be asked, or it answers with nothing
  // useful.
  if (!state.window ||
      SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(state.window), &dots, nullptr, nullptr) != 0)
    return 96;
  return dots > 0 ? dots : 96;
}

Box Window::SafeArea() {
  return state.hasSafeArea ? state.safeArea
                           : Box{0, 0, static_cast<float>(state.width), static_cast<float>(state.height)};
}

void Window::SetSafeArea(Box area) {
  state.safeArea = area;
  state.hasSafeArea = true;
  // The pixels are the same, but what is laid out by the safe area has to follow.
  if (onResize) onResize();
}

void Window::PollEvents() {
  if (!state.window) return;
  SDL_Event next;
  while (SDL_PollEvent(&next)) state.events.push_back(next);
  // The list is emptied before the first event is handled, so a handler that polls or waits can
  // add to it without disturbing this walk.
  for (const SDL_Event& event : std::exchange(state.events, {}))
    if (!onNativeEvent || !onNativeEvent(&event)) OnEvent(event);
}

bool Window::HasKeyboard() {
  return !SDL_HasScreenKeyboardSupport();
}

bool Window::Wait(double seconds) {
  using SteadyClock = std::chrono::steady_clock;
  // A time already past counts as 0, so the caller goes on at once.
  const auto end = SteadyClock::now() + std::chrono::duration_cast<SteadyClock::duration>(
                                            std::chrono::duration<double>(std::max(seconds, 0.0)));
  constexpr std::chrono::milliseconds kShortest(1);
  // SDL waits in whole milliseconds. Of 5.6 ms it gets 5, and the loop at the end sleeps through
  // the remainder.
  const auto wholeMs = [end] {
    return static_cast<int>(
        std::chrono::duration_cast<std::chrono::milliseconds>(end - SteadyClock::now()).count());
  };
  while (state.window && wholeMs() > 0) {
    SDL_Event event;
    if (!SDL_WaitEventTimeout(&event, wholeMs())) continue;
    // A posted job ends the sleep, but it is no input, hence false.
    if (event.type == SDL_USEREVENT) return false;
    // SDL has already taken the event off its queue, so it would be lost if it weren't kept for
    // PollEvents.
    state.events.push_back(event);
    if (IsUrgent(event)) return true;
  }
  // Without a window this is the whole wait. No event can end it, so it looks for posted jobs
  // about every millisecond.
  while (!HasPostedJobs() && SteadyClock::now() < end)
    std::this_thread::sleep_for(std::min<SteadyClock::duration>(end - SteadyClock::now(), kShortest));
  return false;
}

double Window::FramesPerSecond() {
  return state.framesPerSecond;
}

bool Window::TakeExposed() {
  return std::exchange(state.exposed, false);
}

bool Window::WantsFrames() {
  if (!state.window || (state.inMemory && !state.everyFrame)) return false;
  return !(SDL_GetWindowFlags(state.window) & SDL_WINDOW_MINIMIZED);
}

Pixels Window::Screenshot() {
  Frame::Draw();
  state.exposed = true;  // the screen doesn't show it
  return Device::Get().Read();
}

bool Window::ShouldClose() {
  return state.closing;
}
void Window::SetClipboard(const std::string& text) {
  state.clipboard = text;
  if (state.window && !state.inMemory) SDL_SetClipboardText(text.c_str());
}

std::string Window::Clipboard() {
  if (!state.window || state.inMemory) return state.clipboard;
  char* text = SDL_GetClipboardText();
  const std::string copy = text ? text : "";
  // SDL's text belongs to the caller, and it is freed once it has been copied.
  SDL_free(text);
  return copy;
}

void* Window::Native() {
  return state.window;
}

}  // namespace engine
