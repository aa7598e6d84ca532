#pragma once
#include "framework/core/modules/fsm.h"

namespace GameFrame {

class PatchManager;

// The steps of an update: the version that the server names, the list of its bundles, the bundles that are
// missing here, the list of media, the end. Whatever a server answers, the end is reached.
IFsm<PatchManager>* MakePatchStates(PatchManager& manager);
void StartPatchStates(IFsm<PatchManager>& machine);

}  // namespace GameFrame
