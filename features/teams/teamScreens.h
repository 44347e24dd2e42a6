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

// A row with a player. What isn't given doesn't show.
struct PlayerRow {
  int64_t headId = 0, career = 0, frameId = 0, level = 0;
  std::string name = {};
  std::optional<int64_t> sex = {};
  std::optional<std::string> guild = {};
  std::optional<int64_t> battleValue = {};
};
void showPlayer(Node row, const PlayerRow& player);

// The figures of the team, on a screen of their own behind the team screen.
class TeamFigures {
 public:
  void open();
  void hide();
  void close();
  void show(const List<Pattern>& figures);  // one more in each frame
  void clear();

 private:
  UIScene backdrop_;
  List<Node> shown_;
};

List<ConfirmQuestion::Button> cancelOrSure(
    const Callback<bool>& sure = {}, const Callback<bool>& cancel = {});

bool takesAssistants();  // they may come along to the team's target
void askToLeave();
Callback<> leavingThisTeam();  // after a question: the player may be in another one by then

bool isEnteredTogether();                // all go into the team's target at once, by a vote
void goToTarget(const WayBack& around);  // goes there, or to the screen of its feature

}  // namespace TeamManager
}  // namespace layer
