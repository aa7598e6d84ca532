#pragma once

#include <functional>
#include <map>
#include <memory>
#include <utility>

namespace GameFrame {

// The classes of one family by their kinds. Upper rooms add theirs at start, and lower ones make them without
// knowing any:
//
//   using PlayModeRegistry = GameFrame::Registry<GamePlayMode, PlayModeBase>;
//   PlayModeRegistry::Add<Mode_LevelPlay>(GamePlayMode::LevelPlay);
//
// Args are those of the constructors.
template <class Kind, class Base, class... Args>
class Registry {
 public:
  using Maker = std::function<std::shared_ptr<Base>(Args...)>;

  template <class T>
  static void Add(const Kind& kind) {
    Add(kind, [](Args... args) { return std::make_shared<T>(std::forward<Args>(args)...); });
  }
  // The last one added counts.
  static void Add(const Kind& kind, Maker make) { Makers()[kind] = std::move(make); }
  static bool Has(const Kind& kind) { return Makers().contains(kind); }
  // None when nobody has added the kind.
  static std::shared_ptr<Base> Make(const Kind& kind, Args... args) {
    const auto maker = Makers().find(kind);
    return maker == Makers().end() ? nullptr : maker->second(std::forward<Args>(args)...);
  }

 private:
  static std::map<Kind, Maker>& Makers() {
    static std::map<Kind, Maker> makers;
    return makers;
  }
};

}  // namespace GameFrame
