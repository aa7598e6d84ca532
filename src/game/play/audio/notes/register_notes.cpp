/*
 * Fills two registries: one ties a kind of touch tone to the block class that plays it, the other
 * ties a name to a component that templates of notes can carry.
 */
#include "game/play/audio/notes/register_notes.h"

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/audio/notes/click_block.h"
#include "game/play/audio/notes/hold_line_block.h"
#include "game/play/audio/notes/pause_click_block.h"
#include "game/play/audio/notes/slide_line_block.h"

namespace Proj_Pvlo::Audio {

void RegisterNotes() {
  using Touch::TouchToneType;
  ToneBlockRegistry::Add<BackgroundBlock>(TouchToneType::Background);
  ToneBlockRegistry::Add<ClickBlock>(TouchToneType::Click);
  ToneBlockRegistry::Add<HoldLineBlock>(TouchToneType::HoldLine);
  ToneBlockRegistry::Add<SlideLineBlock>(TouchToneType::SlideLine);
  ToneBlockRegistry::Add<PauseClickBlock>(TouchToneType::PauseClick);
  ToneBlockRegistry::Add<SlideLineBlock_Click>(TouchToneType::SlideLine_Click);

  using engine::ComponentRegistry;
  // Templates refer to these by the quoted name, so a changed string no longer finds its class
  // even though the code still builds.
  ComponentRegistry::Add<BlockDisappear_Click>("BlockDisappear_Click");
  ComponentRegistry::Add<BlockDisappear_Line>("BlockDisappear_Line");
  ComponentRegistry::Add<BlockDisappear_LineBar>("BlockDisappear_LineBar");
}

}  // namespace Proj_Pvlo::Audio
