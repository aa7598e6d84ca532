#pragma once

namespace Proj_Pvlo {

// The data managers of the player, in the order in which they load and save. Before DataManagerPool::OnInit.
void RegisterPlayerData();

}  // namespace Proj_Pvlo
