/*
 * Sends log lines, with secrets replaced, to standard error and to the listeners. Write works on a
 * copy of the listener list, so listeners run without the list's lock and may subscribe or end
 * subscriptions themselves. The stack is captured as bare addresses, and DescribeLogStack does the
 * slow lookup of names later, on request.
 */
#include "engine/base/log.h"

#include <backtrace.h>
#include <cxxabi.h>

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <vector>

#include "engine/base/log_secrets.h"
#include "engine/base/log_stack.h"

namespace engine {

namespace {

// Shared by the list, the subscription and any Write under way, so it outlives its removal. The
// mutex is recursive because a listener may end its own subscription during its call.
struct Listener {
  std::function<void(const LogLine&)> call;
  std::recursive_mutex running;  // whoever ends a listener waits until it has returned
  bool live = true;
};

std::mutex listLock;
std::vector<std::shared_ptr<Listener>> listeners;
std::atomic<LogKind> leastPrinted{LogKind::Info};
// Per thread, so lines from other threads still reach the listeners meanwhile.
thread_local bool inListener = false;

void IgnoreTraceError(void*, const char*, int) {}

backtrace_state* TraceState() {
  static backtrace_state* const state = backtrace_create_state(nullptr, 1, IgnoreTraceError, nullptr);
  return state;
}

int AddAddress(void* stack, uintptr_t address) {
  auto& kept = *static_cast<LogStack*>(stack);
  kept.addresses[kept.count++] = address;
  // A nonzero result stops the walk once the array is full, before an address could be written
  // past its end.
  return kept.count == kept.addresses.size();
}

int AppendFrame(void* text, uintptr_t, const char* file, int line, const char* function) {
  if (!function) return 0;
  char* readable = abi::__cxa_demangle(function, nullptr, nullptr, nullptr);
  auto& out = *static_cast<std::string*>(text);
  // Names that are not mangled, such as those of C functions, give null and are used as they are.
  out += readable ? readable : function;
  std::free(readable);
  if (file) {
    const std::string path(file);
    // Keeps the file name alone. Without a slash, npos + 1 wraps to 0 and the whole path stays.
    out += " (at " + path.substr(path.rfind('/') + 1) + ":" + std::to_string(line) + ")";
  }
  out += '\n';
  return 0;
}

void Print(LogKind kind, const std::string& text) {
  // Indexed by LogKind, so the order must match the enum.
  static constexpr const char* kMarks[] = {"", "warning: ", "error: ", "exception: "};
  std::fprintf(stderr, "%s%s\n", kMarks[static_cast<int>(kind)], text.c_str());
}

}  // namespace

std::string DescribeLogStack(const LogStack& stack) {
  std::string text;
  for (size_t i = 0; i < stack.count; ++i) {
    backtrace_pcinfo(TraceState(), stack.addresses[i], AppendFrame, IgnoreTraceError, &text);
  }
  return text;
}

void Log::Write(LogKind kind, const std::string& written) {
  const std::string text = WithoutSecrets(written);
  if (kind >= leastPrinted.load(std::memory_order_relaxed)) Print(kind, text);
  // Comes after printing: what a listener writes still reaches standard error, but can't call
  // listeners endlessly.
  if (inListener) return;
  std::vector<std::shared_ptr<Listener>> called;
  {
    const std::lock_guard hold(listLock);
    called = listeners;
  }
  if (called.empty()) return;

  auto stack = std::make_shared<LogStack>();
  backtrace_simple(TraceState(), 1, AddAddress, IgnoreTraceError, stack.get());
  const LogLine line{kind, text, std::move(stack)};
  inListener = true;
  for (const auto& listener : called) {
    const std::lock_guard hold(listener->running);
    // The subscription may have ended after the list was copied.
    if (!listener->live) continue;
    try {
      listener->call(line);
    } catch (const std::exception& error) {
      Print(LogKind::Error, std::string("A listener of the log failed: ") + error.what());
    }
  }
  inListener = false;
}

Subscription Log::Listen(std::function<void(const LogLine&)> call) {
  auto listener = std::make_shared<Listener>();
  listener->call = std::move(call);
  const std::lock_guard hold(listLock);
  listeners.push_back(listener);
  return Subscription([listener] {
    {
      // Waits for a call running on another thread. This lock is released before the list's is
      // taken, so the two are never held together here.
      const std::lock_guard wait(listener->running);
      listener->live = false;
    }
    const std::lock_guard change(listLock);
    std::erase(listeners, listener);
  });
}

void Log::SetPrinted(LogKind least) {
  leastPrinted = least;
}

}  // namespace engine
