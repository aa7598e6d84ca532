#pragma once

#include <string>
#include <typeinfo>

namespace GameFrame {

std::string ReadableTypeName(const std::type_info& type);

// The name under which a class appears in texts. Where it is stored or compared, the class states it itself:
//   static constexpr const char* ClassName = "GameFrame.TimeModule";
template <class T>
std::string ClassNameOf() {
  if constexpr (requires { std::string(T::ClassName); }) {
    return T::ClassName;
  } else {
    return ReadableTypeName(typeid(T));
  }
}

}  // namespace GameFrame
