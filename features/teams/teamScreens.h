#pragma once
#include <optional>
#include <string>

#include "core/List.h"
#include "host/Callback.h"
#include "host/UIScene.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

struct Pattern;
struct WayBack;

// Shared by the screens of the team alone.
namespace TeamManager {

// What a row shows of a player. Parts without a value stay as they are.
struct PlayerRow {
  int64_t headId = 0, career = 0, frameId = 0, level = 0;
  std::string name = {};
  std::optional<int64_t> sex = {};
  std::optional<std::string> guild = {};
  std::optional<int64_t> battleValue = {};
};
void showPlayer(Node row, const PlayerRow& player);

// The members as figures. They stand on a screen of the engine behind the team screen.
class TeamFigures {
 public:
  void open();
  void hide();
  void close();
  void show(const List<Pattern>& figures);  // loads one in each frame
  void clear();

 private:
  UIScene backdrop_;
  List<Node> shown_;
};

List<ConfirmQuestion::Button> cancelOrSure(
    const Callback<bool>& sure = {}, const Callback<bool>& cancel = {});

bool takesAssistants();  // whether assistants may come along to the team's target
void askToLeave();
Callback<> leavingThisTeam();  // leaves the team, unless the player is in another one by the time it runs

bool isEnteredTogether();  // whether the team enters its target together, after a vote
// Starts the vote, or asks the leader to. Without a vote it opens the screen where the target is entered.
void goToTarget(const WayBack& around);

}  // namespace TeamManager
}  // namespace layer
