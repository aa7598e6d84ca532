#pragma once
#include <string>
#include <string_view>

namespace bundles {

// How the path that code asks for becomes the name of a bundle and of the asset in it. Bundle names are lower
// case; an asset is named like its file, without folder and extension, case kept. File names have one dot.
//
//   what            its path                 bundle                                asset
//   screen          UI/MainMenu/HomeUI       ui/mainmenu/homeui.prefab.bundle      HomeUI
//   atlas           PublicBtn                uiatlas/publicbtn.spriteatlas.bundle  PublicBtn
//     for screens of much more than 1920 x 1080, in the same bundle           PublicBtn@large
//   picture         Textures/Bg/Lake.png     textures/bg/lake.png.bundle           Lake
//   recording       Audio/Once/Click.ogg     audio/once/click.ogg.bundle           Click
//   scene           Scenes/Game              scene/scenes/game.scene.bundle        Game
//   tables          data/config              data/config.bundle                    one text for each
//   bundle manifest the game's name          the same, exactly                     manifest
//   media           musicpost/moon.png       none: a file as it is
struct BundleNames {
  static constexpr std::string_view BundleSuffix = ".bundle";
  static constexpr std::string_view SceneSuffix = ".scene";
  static constexpr std::string_view kManifestAsset = "manifest";
  static constexpr std::string_view kLargeSuffix = "@large";

  static std::string Asset(std::string_view path);   // path with its extension, if it has one
  static std::string Prefab(std::string_view path);  // templates: screens, items, effects, models
  static std::string Scene(std::string_view path);
  static std::string Atlas(std::string_view atlas);
  static std::string Material(std::string_view path);  // below "Materials/", without extension
  static std::string Texture(std::string_view path);   // below "Textures/", without extension: a PNG

  static std::string_view Last(std::string_view path);  // behind the last "/"
  static std::string_view StemToFirstDot(std::string_view path);
  static std::string_view StemToLastDot(std::string_view path);

  // Recordings, covers and the like, which are fetched by name and are no bundles.
  static bool IsMedia(std::string_view name);

  // The file name under which a bundle is stored, on servers and devices alike.
  static std::string StoredName(std::string_view bundleName);

  static std::string Lower(std::string_view text);
  static bool Same(std::string_view a, std::string_view b);  // without regard to case
};

}  // namespace bundles
