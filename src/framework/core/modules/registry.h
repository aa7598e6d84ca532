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
template <class Kind, class Base>
class Registry {
 public:
  using Factory = std::function<std::shared_ptr<Base>()>;

  template <class T>
  static void Add(const Kind& kind) {
    Add(kind, [] { return std::make_shared<T>(); });
  }
  // The last one added counts.
  static void Add(const Kind& kind, Factory make) { Factories()[kind] = std::move(make); }
  static std::shared_ptr<Base> Make(const Kind& kind) {  // none when nobody has added the kind
    const auto found = Factories().find(kind);
    return found == Factories().end() ? nullptr : found->second();
  }

 private:
  static std::map<Kind, Factory>& Factories() {
    static std::map<Kind, Factory> factories;
    return factories;
  }
};

}  // namespace GameFrame
