/*
 * Fills a list with the player's friends and sends an invitation for the one who is pressed.
 * Reading allFriends() also asks the server for a list that hasn't come, and friendsCame then
 * redraws the rows.
 */
#include "features/people/SocialManager.h"
#include "screens/PanelScript.h"
#include "shared/dungeons/DungeonRequests.h"

namespace layer {
namespace {

// Lists the player's friends. A press on one invites them into the secret dungeon.
class FriendsPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("DemonMain_Invite")},
        {"Friends", rows([] { return std::ssize(SocialManager::allFriends()); }, &FriendsPanel::drawFriend)},
        {"Btn_Quit", press(&FriendsPanel::Close)},
    };
  }
  void enable() override { redrawsOn(SocialManager::friendsCame); }

  void drawFriend(Node row, int64_t index) {
    constexpr int64_t byName = 1;
    const auto& person = SocialManager::allFriends()[index];
    row.setText(person.m_playerName);
    // Both ids are copied into the press, as a later friend list may replace the one that `person`
    // refers to.
    row.onPress([secretId = secretId_, id = person.m_playerID] {
      DungeonManager::inviteToSecretDungeon(secretId, byName, {id});
    });
  }

  int64_t secretId_ = 0;

 public:
  void Show(int64_t secretId) { secretId_ = secretId; }
};

}  // namespace

SCREEN(DungeonManager::SecretDungeonFriendsPanel, FriendsPanel)

}  // namespace layer
