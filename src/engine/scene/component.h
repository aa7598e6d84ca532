#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/handle.h"

namespace engine {

class SceneObject;
class Attributes;
struct TemplateNode;

// Where the originals of a copied tree went, so that links inside the tree lead to the copies.
class CloneMap {
 public:
  void Add(const Mortal* original, Mortal* copy) { copies_[original] = copy; }
  // The copy, or the original itself when it lies outside the copied tree.
  template <class T>
  Handle<T> Of(const Handle<T>& original) const {
    auto it = copies_.find(original.Get());
    return it == copies_.end() ? original : Handle<T>(static_cast<T*>(it->second));
  }

 private:
  std::unordered_map<const Mortal*, Mortal*> copies_;
};

// A part of a scene object: what it shows, holds or does.
// Order of life: Awake, OnEnable, Start before the first frame, the steps it asks for, OnDisable, OnDestroy.
class Component : public Mortal {
 public:
  enum Step : unsigned { kFrame = 1, kFixed = 2, kLate = 4 };
  // What drawing, layout and touches look for in every object; told once, so that frames need no casts.
  enum class Role : uint8_t { Plain, Graphic, Drawable, Canvas, Group, Mask, Layout, Touch, Control };

  SceneObject* Object() const { return object_; }
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled, and its object and all above it are active.
  bool IsLive() const;
  Role GetRole() const { return role_; }

  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  virtual void OnFrame(float seconds) {}
  virtual void OnFixedStep() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  // Which per-frame calls it wants (Step flags); asked once, after Awake.
  virtual unsigned Steps() const { return 0; }

  // Values from a template's attributes.
  virtual void Load(const Attributes& attributes) {}
  // Called for each element inside its <Add>, after Load.
  virtual void LoadInner(const TemplateNode& element) {}
  virtual std::unique_ptr<Component> Clone() const = 0;
  // After its whole tree was copied: lead inner links to the copies.
  virtual void Relink(const CloneMap& map) {}

 protected:
  Component() = default;
  Component(const Component& other) : Mortal(other), role_(other.role_), enabled_(other.enabled_) {}
  Role role_ = Role::Plain;  // set in the constructor

 private:
  friend class SceneObject;
  friend class Lifetime;
  SceneObject* object_ = nullptr;
  bool enabled_ = true;
  bool awake_ = false;
  bool live_ = false;
  bool started_ = false;
  bool ended_ = false;
};

// Gives a component its copy: class Image : public ComponentOf<Image, Graphic>.
template <class Self, class Base = Component>
class ComponentOf : public Base {
 public:
  std::unique_ptr<Component> Clone() const override {
    return std::make_unique<Self>(static_cast<const Self&>(*this));
  }
};

}  // namespace engine
