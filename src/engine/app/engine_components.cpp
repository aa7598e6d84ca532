/*
 * Fills the registry that maps an element name of a template to a factory for its component.
 * Templates look the strings up when they are instantiated, so a type has to be registered before
 * the first template that uses it is built; a name that isn't found there is logged and its
 * component left out. Renaming a string here therefore breaks the templates that use it.
 */
#include "engine/app/engine_components.h"
#include "engine/animation/animator.h"
#include "engine/assets/template.h"
#include "engine/render/drawable.h"
#include "engine/render/particles.h"
#include "engine/scene/collider.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/recycle_list.h"
#include "engine/ui/world_text.h"

namespace engine {

void RegisterEngineComponents() {
  using Registry = ComponentRegistry;
  Registry::Add<Image>("Image");
  Registry::Add<RawImage>("RawImage");
  Registry::Add<Text>("Text");
  Registry::Add<Button>("Button");
  Registry::Add<Toggle>("Toggle");
  Registry::Add<Slider>("Slider");
  Registry::Add<Dropdown>("Dropdown");
  Registry::Add<InputField>("InputField");
  Registry::Add<ScrollView>("ScrollView");
  Registry::Add<RecycleList>("RecycleList");
  Registry::Add<PointerRelay>("PointerRelay");
  Registry::Add<Canvas>("Canvas");
  Registry::Add<CanvasGroup>("CanvasGroup");
  Registry::Add<Mask>("Mask");
  // Row, Column and Grid share one class and differ in the constructor's argument alone, so each
  // brings its own factory.
  Registry::Add("Row", [] { return std::make_unique<LayoutGroup>(LayoutGroup::Kind::Row); });
  Registry::Add("Column", [] { return std::make_unique<LayoutGroup>(LayoutGroup::Kind::Column); });
  Registry::Add("Grid", [] { return std::make_unique<LayoutGroup>(LayoutGroup::Kind::Grid); });
  Registry::Add<ContentFitter>("ContentFitter");
  Registry::Add<AspectFitter>("AspectFitter");

  Registry::Add<Animator>("Animator");
  Registry::Add<BoxCollider>("BoxCollider");
  Registry::Add<Camera>("Camera");
  Registry::Add<SpriteRenderer>("SpriteRenderer");
  Registry::Add<WorldText>("WorldText");
  Registry::Add<MeshRenderer>("MeshRenderer");
  Registry::Add<ParticleSystem>("ParticleSystem");
  Registry::Add<Veil>("Veil");
}

}  // namespace engine
