#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/StormCityManager.h"
#include "screens/Screen.h"

// Storm dragon city, which the servers of a group share. From there the player gets to their borders: all of
// them are one map, an instance for each server.
namespace layer::StormCityManager {

inline constexpr int64_t stormCityMapId = 2000004, serverBorderMapId = 2109001;

int64_t ownServer();

bool isOpen(bool withTips = false);
bool isPraiseOpen(bool withTips = false);

// Borders. Until the server has told of them, the player may go to each.
const List<msg::CityBorder>& borders();
inline constexpr std::string_view bordersChanged = "GetStormDCMainPanelInfo";
void askBorders(bool opensCity = false);  // and shows the city's page then
bool mayVisit(int64_t server);            // it is of the own group
int64_t borderCount();                    // how many are

// The gate from each border into the city, and those of the city onto them: things of the two maps.
inline constexpr int64_t gateToCity = 218;
int64_t gateTo(int64_t server);

// Where the player is
enum BorderType : int64_t { noBorder, own, anothers };
int64_t borderHere();
int64_t camp();  // on the border that they entered last; 1: their side holds it

// The ways. Whoever is on another's border leaves it through its gate.
bool isHeldByWedding();                   // the player's own goes on, which they may not leave: says so
bool leaveBorder(bool withTips = false);  // if so the player walks to its gate
void walkToGate();
void headForCity();
void goToCity();
void enterBorder(int64_t server);
void goToBorder(int64_t server);                     // to its gate in the city
void goToServer(int64_t server, int64_t mapId = 0);  // to that border, or to the map
void goToStatues();

// The statues of five lords, as they stand. Each day the player praises them, or doesn't.
constexpr int64_t statues = 5, middleStatue = 3, firstManor = 2106008;
struct Statue : msg::CityStatue {
  bool m_haveInfo = false;
};
const List<Statue>& allStatues();
void askStatues(bool opensPraise = false);
enum Praise : int64_t { undecided, praised, disapproved };
Praise praiseOf(int64_t manor);
void rateStatue(int64_t manor, bool praises, int64_t text);
bool statuesAreRed();
void openHistory();  // of who stood there; it opens then
const List<msg::GS2U_dragon_city_statue_history_info::History_list>& history();

// What others wrote there, the latest first.
const List<msg::FlyingText>& commentsOn(int64_t manor);
void askComments(int64_t manor);

inline constexpr std::string_view praiseChanged = "GS2U_dragon_city_updown";

// Screens
struct PraiseVisit {
  int64_t statue = middleStatue;  // as they stand
  Callback<> back = {};
};
inline const Screen<PraiseVisit> StormCityPraisePanel{
    .path = "ui/StormDragonCityPanel/StormDragonCityPraisePanel",
    .chain = Chains::forgeScreens + 1,
    .layer = 1,
    .later = true};
inline const Screen<> StormCityHistoryPanel{
    .path = "ui/StormDragonCityPanel/StormDragonCityHistoryPanel",
    .chain = Chains::forgeScreens + 3,
    .layer = 1,
    .later = true};
// With the gate at which the player stands.
inline const Screen<int64_t> StormCityGatePanel{
    .path = "ui/StormDragonCityPanel/StormDragonCityTransferPanel", .chain = Chains::aboveMainMenu + 8};
inline const Screen<> StormCityMapPanel{
    .path = "ui/StormDragonCityPanel/StormDCWorldMapPanel", .chain = Chains::aboveMainMenu + 25};
void openStatues(int64_t statue = middleStatue, Callback<> back = {});
void openIntroduction();  // its introduction, until the player has seen it
void markIntroductionSeen();

}  // namespace layer::StormCityManager
