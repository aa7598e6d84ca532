/*
 * Demangles a type's name, drops unnamed namespaces and writes dots for "::", so
 * GameFrame::(anonymous namespace)::Foo becomes GameFrame.Foo.
 */
#include "framework/core/text/class_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <string_view>

namespace GameFrame {

std::string ReadableTypeName(const std::type_info& type) {
  char* readable = abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr);
  std::string name = readable ? readable : type.name();
  // __cxa_demangle allocates with malloc and returns null on failure, which free accepts.
  std::free(readable);
  constexpr std::string_view kUnnamed = "(anonymous namespace)::";
  for (size_t at = name.find(kUnnamed); at != std::string::npos; at = name.find(kUnnamed)) {
    name.erase(at, kUnnamed.size());
  }
  for (size_t at = name.find("::"); at != std::string::npos; at = name.find("::", at))
    name.replace(at, 2, 1, '.');
  return name;
}

}  // namespace GameFrame
