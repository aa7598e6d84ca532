/*
 * Renders templates from packed bundles in a hidden window and saves the picture. View sets up
 * window, sound and component names first, then puts each template on one canvas, with hidden list
 * items shown by ShowItems. It runs frames in fixed steps before it takes the screenshot. Opener
 * reads the bundles and keeps them for as long as the scene lives.
 */
#include "pack/view/view.h"

#include <stdexcept>

#include "engine/app/engine_components.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/assets/parts.h"
#include "engine/assets/template.h"
#include "engine/audio/offline_device.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "framework/ui/screen_adaptation.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/asset_bundle.h"

namespace pack {
namespace {

using bundles::BundleNames;
using GameFrame::AssetBundle;

// Opens bundles together with those that they need.
class Opener {
 public:
  explicit Opener(const std::filesystem::path& packed) : folder_(packed / "System") {
    // The manifest is still null here, so Open reads this one bundle without looking for others;
    // each later call finds the needs of its bundle in the manifest.
    const auto list = Open("Proj_Pvlo");
    manifest_ = GameFrame::AssetAs<bundles::BundleManifest>(list->LoadAsset(BundleNames::kManifestAsset));
  }

  std::shared_ptr<AssetBundle> Open(const std::string& name) {
    // References into a std::map survive insertions, so this one stays valid while the calls for
    // needed bundles add entries. A bundle already read is returned from here.
    std::shared_ptr<AssetBundle>& bundle = open_[name];
    if (bundle) return bundle;
    if (manifest_ && manifest_->needs.contains(name))
      for (const std::string& needed : manifest_->needs.at(name)) Open(needed);
    std::string error;
    bundle = AssetBundle::Read(name, folder_ / BundleNames::StoredName(name), bundles::kLeadingBytes, error);
    if (!bundle) throw std::runtime_error(name + ": " + error);
    bundle->Open();
    return bundle;
  }

 private:
  std::filesystem::path folder_;
  std::map<std::string, std::shared_ptr<AssetBundle>> open_;
  std::shared_ptr<const bundles::BundleManifest> manifest_;
};

// Lists are empty until code fills them: shows copies of their hidden items.
void ShowItems(engine::SceneObject* object, int count) {
  // The count is taken before the loop, so copies added below don't lengthen it.
  for (int i = 0, most = object->ChildCount(); i < most; ++i) {
    engine::SceneObject* child = object->Child(i);
    // Goes down first, so that a hidden item has its own lists filled before it is copied.
    ShowItems(child, count);
    if (child->ActiveSelf() || !child->Get<engine::Parts>()) continue;
    child->SetActive(true);
    if (!object->Has(engine::Component::Role::Layout)) continue;
    // The item itself is the first, so a count of 4 makes three copies. Without a layout in the
    // parent the item is shown once.
    for (int copy = 1; copy < count; ++copy) engine::SceneObject::Clone(child, object);
  }
}

}  // namespace

void View(const ViewOptions& options) {
  std::string error;
  engine::WindowOptions window;
  window.width = options.width, window.height = options.height, window.hidden = true;
  if (!engine::Window::Open(window, error)) throw std::runtime_error(error);
  auto sound = std::make_unique<engine::OfflineAudioDevice>();
  // Fetched before the move below hands over ownership; the frame loop still needs the device.
  engine::OfflineAudioDevice* clock = sound.get();
  engine::AudioDevice::SetMain(std::move(sound));
  engine::RegisterEngineComponents();
  engine::ComponentRegistry::Add<GameFrame::AutoIgnoreFringe>("AutoIgnoreFringe");
  {
    // The block makes the opener and its bundles go before the window closes.
    Opener opener(options.packed);
    engine::SceneObject* canvas = engine::SceneObject::CreateInWorld("canvas", nullptr);
    canvas->AddRect()->Stretch();
    canvas->Add<engine::Canvas>();
    for (const std::string& path : options.templates) {
      const auto bundle = opener.Open(BundleNames::Prefab(path));
      const auto made = GameFrame::AssetAs<engine::Template>(bundle->LoadAsset(BundleNames::Last(path)));
      if (!made) throw std::runtime_error(path + " is no template");
      ShowItems(made->Instantiate(canvas), options.items);
    }
    // Steps are a thirtieth of a second however long a frame takes to draw, so 2 seconds mean
    // about 60 frames. Sound is played up to the same moment before each.
    for (double time = 0; time < options.seconds; time += 1.0 / 30) {
      clock->PlayUntil(time);
      engine::Loop::Frame();
    }
    if (!engine::Window::Screenshot().SavePng(options.png))
      throw std::runtime_error(options.png.string() + " can't be written");
    // Clears the scenes while the opener still holds the bundles and the window is open.
    engine::Scenes::Clear();
  }
  engine::Window::Close();
}

}  // namespace pack
