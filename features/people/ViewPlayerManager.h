#pragma once
#include "config/Table.h"
#include "host/Pattern.h"
#include "schema/ViewPlayerManager.h"
#include "screens/Screen.h"

// Another player's looks and strength, alone or beside the player's own.
namespace layer::ViewPlayerManager {

// Leave closes the caller's screen as soon as the server was asked, back opens it again at the end.
void openView(int64_t playerId, const WayBack& way = {});
void openComparison(int64_t playerId, Callback<> back = {});

const msg::GS2U_player_view& viewed();  // who shows on the screens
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
void quitView();  // back to who asked for it
void quitComparison();

// A system of the game by whose battle value players compare.
struct ComparableSystem {
  int64_t id = 0, functionId = 0, switchId = 0;  // 0: always open
  std::string_view icon = {};
  int64_t jumpId = 0;  // where the player makes more of it
  std::string_view name = {};
  bool hasDetails = false;

  bool isOpen() const;
};
LookupResult<ComparableSystem> systemOf(int64_t id);

}  // namespace layer::ViewPlayerManager
