#pragma once

// Lets a record state its stored fields once. Reading, writing and clearing come from the list:
//
//   struct SkinData {
//     int id = 0;
//     std::vector<std::string> tags;
//     GF_RECORD(id, tags)
//   };
//
// A derived record names its base first, whose fields then come first: GF_RECORD_OF(Base, more, fields).
// Fields that are not listed are not stored.
#define GF_RECORD(...)                                \
  template <class Visitor>                            \
  void VisitFields(Visitor&& visit) {                 \
    __VA_OPT__(GF_EXPAND(GF_VISIT_EACH(__VA_ARGS__))) \
  }                                                   \
  template <class Visitor>                            \
  void VisitFields(Visitor&& visit) const {           \
    __VA_OPT__(GF_EXPAND(GF_VISIT_EACH(__VA_ARGS__))) \
  }

#define GF_RECORD_OF(Base, ...)                       \
  template <class Visitor>                            \
  void VisitFields(Visitor&& visit) {                 \
    Base::VisitFields(visit);                         \
    __VA_OPT__(GF_EXPAND(GF_VISIT_EACH(__VA_ARGS__))) \
  }                                                   \
  template <class Visitor>                            \
  void VisitFields(Visitor&& visit) const {           \
    Base::VisitFields(visit);                         \
    __VA_OPT__(GF_EXPAND(GF_VISIT_EACH(__VA_ARGS__))) \
  }

// One call visit("name", name); for each field; the repeated expansion allows 340 fields.
#define GF_VISIT_EACH(field, ...) \
  visit(#field, field);           \
  __VA_OPT__(GF_VISIT_AGAIN GF_PARENS(__VA_ARGS__))
#define GF_VISIT_AGAIN() GF_VISIT_EACH
#define GF_PARENS ()
#define GF_EXPAND(...) GF_EXPAND4(GF_EXPAND4(GF_EXPAND4(GF_EXPAND4(__VA_ARGS__))))
#define GF_EXPAND4(...) GF_EXPAND3(GF_EXPAND3(GF_EXPAND3(GF_EXPAND3(__VA_ARGS__))))
#define GF_EXPAND3(...) GF_EXPAND2(GF_EXPAND2(GF_EXPAND2(GF_EXPAND2(__VA_ARGS__))))
#define GF_EXPAND2(...) GF_EXPAND1(GF_EXPAND1(GF_EXPAND1(GF_EXPAND1(__VA_ARGS__))))
#define GF_EXPAND1(...) __VA_ARGS__

namespace GameFrame {

template <class T>
concept Record = requires(T& record) {
  record.VisitFields([](const char*, auto&) {});
};

// Sets every field to 0, false, "" or empty.
template <Record T>
void ClearFields(T& record) {
  record.VisitFields([]<class F>(const char*, F& field) { field = F{}; });
}

}  // namespace GameFrame
