#pragma once

#include <vector>

#include "engine/base/handle.h"
#include "engine/render/drawable.h"
#include "engine/scene/component.h"

namespace Proj_Pvlo::Audio {

// Shows or hides everything drawn in and below the object, without switching the object itself.
void ShowDrawn(engine::SceneObject* object, bool shown);

// Parts of a note's picture that the line swallows as they pass it. The line lies at z 0.05.
class BlockDisappearBase : public engine::Component {
 public:
  static constexpr float kLineZ = 0.05f;
  virtual void Init() { activeUpdate_ = true; }
  virtual void Recover() { activeUpdate_ = false; }
  unsigned Steps() const override { return kFrame; }

  static void InitAll(const engine::SceneObject& picture);
  static void RecoverAll(const engine::SceneObject& picture);

 protected:
  bool activeUpdate_ = false;
};

// Flattens the head of a note.
class BlockDisappear_Click : public engine::ComponentOf<BlockDisappear_Click, BlockDisappearBase> {
 public:
  void Init() override;
  void Recover() override;
  void OnFrame(float seconds) override;

 private:
  engine::Handle<engine::MeshRenderer> meshFilter_;
  std::vector<engine::Vertex> meshVectorNormal_;  // as first found
};

// A piece that vanishes when it arrives: the end of a line, a turn.
class BlockDisappear_LineBar : public engine::ComponentOf<BlockDisappear_LineBar, BlockDisappearBase> {
 public:
  void Init() override;
  void Recover() override;
  void OnFrame(float seconds) override;

 private:
  std::vector<engine::Handle<engine::Drawable>> meshRenderers_;
};

// Shortens a line whose length is its z scale, from the line to the piece at its end.
// Attribute: bar = path of the end piece, from the line's parent.
class BlockDisappear_Line : public engine::ComponentOf<BlockDisappear_Line, BlockDisappearBase> {
 public:
  engine::Handle<engine::SceneObject> LineBar;
  void Load(const engine::Attributes& attributes) override;
  void Awake() override;
  void Recover() override;
  void OnFrame(float seconds) override;
  void Relink(const engine::CloneMap& map) override { LineBar = map.Of(LineBar); }

 private:
  std::string barPath_;
};

}  // namespace Proj_Pvlo::Audio
