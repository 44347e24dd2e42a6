/*
 * Gives the host two functions, one that opens TappedPlayerPanel for a player and one that hides
 * it.
 */
#include "features/people/TappedPlayerManager.h"

#include "core/Module.h"

namespace layer {
namespace TappedPlayerManager {
namespace {

void showRemotePlayerPanel(
    const Vector3& pos, int64_t id, std::string name, int64_t career, int64_t fateLevel) {
  // The values are matched by position, so their order must stay that of TappedPlayer's fields.
  TappedPlayerPanel.Open({pos, id, std::move(name), career, fateLevel});
}
void hideRemotePlayerPanel() { TappedPlayerPanel.Hide(); }

}  // namespace
}  // namespace TappedPlayerManager

namespace TipManager = TappedPlayerManager;  // its name outside the layer
MODULE("manager/TipManager", TipManager, showRemotePlayerPanel, hideRemotePlayerPanel)

}  // namespace layer
