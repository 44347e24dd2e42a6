/*
 * Lets the host open RemotePlayerPanel with a player's data, and hide it again.
 */
#include "features/people/TipManager.h"

#include "core/Module.h"

namespace layer {
namespace TipManager {
namespace {

void showRemotePlayerPanel(
    const Vector3& pos, int64_t id, std::string name, int64_t career, int64_t fateLevel) {
  // Filled by position: the order must follow the fields of RemotePlayer.
  RemotePlayerPanel.Open({pos, id, std::move(name), career, fateLevel});
}
void hideRemotePlayerPanel() { RemotePlayerPanel.Hide(); }

}  // namespace
}  // namespace TipManager

MODULE("manager/TipManager", TipManager, showRemotePlayerPanel, hideRemotePlayerPanel)

}  // namespace layer
