/*
 * Creates head icons and, for those with a player id, lets a tap request that player's data.
 */
#include "shared/screens/CommonUI/Heads.h"

#include "core/Module.h"
#include "shared/looks/HeadManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"

namespace layer::CommonUI {

void showPlayer(int64_t id) { callFeature("SocialManager.RequestPlayerViewData", {id}); }

Node createPlayerHead(Node parent, const PlayerHead& head, Callback<> tapped) {
  Node node = HeadManager::createHead(parent, head.headId, head.career, head.frameId, head.scale);
  if (!node || !head.playerId) return node;
  // The id is copied, since the tap comes long after the reference to head may have ended.
  node.onPress([id = *head.playerId, tapped] {
    // For a player of another server only the notice appears, and tapped is not called.
    if (id <= 0) return say("无法与其他服务器玩家交互");
    showPlayer(id);
    tapped();
  });
  return node;
}

Node showHeadWithLevel(Node parent, ScriptCallHost::LevelHead head) {
  // Changes only the local copy.
  if (!head.headId) head.headId = PlayerInfo::record().headID;
  return ScriptCallHost::SetHeadIconWithLevel(parent, head);
}

}  // namespace layer::CommonUI
