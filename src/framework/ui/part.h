#pragma once

#include <string>
#include <type_traits>
#include <typeinfo>

#include "engine/scene/scene_object.h"

namespace GameFrame {

class UIObject;

// A named part of a template that a screen or item works with. Declaring it is all that is needed:
//
//   Part<engine::Button> btnBack{this, "btnBack"};
//
// It is bound when the template arrives, and the packed templates are checked against these declarations.
class PartBase {
 public:
  PartBase(UIObject* owner, const char* name, bool optional);
  virtual ~PartBase() = default;
  PartBase(const PartBase&) = delete;
  PartBase& operator=(const PartBase&) = delete;

  const char* Name() const { return name_; }
  bool IsOptional() const { return optional_; }
  engine::SceneObject* Object() const { return object_.Get(); }
  // False when the object has no component of the type.
  virtual bool Bind(engine::SceneObject* object) = 0;
  virtual std::string TypeName() const = 0;
  static std::string Readable(const std::type_info& type);  // without its namespace

 protected:
  engine::Handle<engine::SceneObject> object_;

 private:
  const char* name_;
  bool optional_;
};

template <class T>
class Part : public PartBase {
 public:
  Part(UIObject* owner, const char* name, bool optional = false) : PartBase(owner, name, optional) {}

  T* Get() const { return component_.Get(); }
  T* operator->() const { return Get(); }
  explicit operator bool() const { return static_cast<bool>(component_); }

  bool Bind(engine::SceneObject* object) override {
    object_ = object;
    if constexpr (std::is_same_v<T, engine::SceneObject>) {
      component_ = object;
    } else {
      component_ = object ? object->Get<T>() : nullptr;
    }
    return static_cast<bool>(component_);
  }
  std::string TypeName() const override { return Readable(typeid(T)); }

 private:
  engine::Handle<T> component_;
};
using ObjectPart = Part<engine::SceneObject>;

}  // namespace GameFrame
