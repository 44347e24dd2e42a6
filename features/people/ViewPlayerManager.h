#pragma once
#include "config/Table.h"
#include "host/Pattern.h"
#include "schema/ViewPlayerManager.h"
#include "screens/Screen.h"

// Another player's looks and strength, alone or beside the player's own.
namespace layer::ViewPlayerManager {

// Both ask the server, and open once it has told of the player. The way's `leave` closes the caller's screen
// as soon as it is asked; `back` opens it again when the player quits.
void openView(int64_t playerId, const WayBack& way = {});
void openComparison(int64_t playerId, Callback<> back = {});

const msg::GS2U_player_view& viewed();  // the other player, whom the screens show
Pattern viewedFigure();

inline const Screen<> ViewPlayerMainPanel{
    .path = "ui/ContrastViewPanel/ViewPlayerMainPanel", .chain = 130, .layer = 1, .later = true};
inline const Screen<> ViewPlayerAttributesPanel{
    .path = "ui/ContrastViewPanel/ViewPlayerAttributesPanel", .chain = 131, .layer = 2, .later = true};
inline const Screen<> ComparePlayersModelPanel{
    .path = "ui/ContrastViewPanel/ContrastViewModelPanel", .chain = 140, .layer = 1, .later = true};
inline const Screen<> ComparePlayersPanel{
    .path = "ui/ContrastViewPanel/ContrastViewPanel", .chain = 140, .layer = 2, .later = true};
inline const Screen<msg::ComparedSystem> ComparePlayersDetailPanel{
    .path = "ui/ContrastViewPanel/ContrastViewDetailPanel", .chain = 140, .layer = 2, .later = true};

void closeView();
void closeComparison();
void quitView();  // closes the view, and leads the player back to where they came from
void quitComparison();

// A system of the game, such as wings or mounts, whose battle value players can compare.
struct ComparableSystem {
  int64_t id = 0, functionId = 0, switchId = 0;  // 0: always open
  std::string_view icon = {};
  int64_t jumpId = 0;  // leads to where the player can raise it; 0: nowhere
  std::string_view name = {};
  bool hasDetails = false;

  bool isOpen() const;
};
LookupResult<ComparableSystem> systemOf(int64_t id);

}  // namespace layer::ViewPlayerManager
