#pragma once
#include <cstdint>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/StormCityManager.h"
#include "screens/Screen.h"

// Storm dragon city, a map that the servers of a group share. Its gates lead to the borders of these servers.
// They are all the same map, of which each server has its own instance.
namespace layer::StormCityManager {

inline constexpr int64_t stormCityMapId = 2000004, serverBorderMapId = 2109001;

int64_t ownServer();  // the number of the player's server

bool isOpen(bool withTips = false);  // withTips: if not, the player reads so
bool isPraiseOpen();
bool isPraiseOpenOrSays();

// Borders, each known by the number of its server. The player may visit
// any until the server has told of them.
const List<msg::CityBorder>& borders();
inline constexpr std::string_view bordersChanged = "GetStormDCMainPanelInfo";
void askBorders(bool opensCity = false);  // opensCity: the city's tab opens with the answer
bool mayVisit(int64_t server);            // that server is in the same group as the player's
int64_t borderCount();                    // how many servers that group has

// Gates, by their ids on the map: each border has one into the city, and the city has one to each border.
inline constexpr int64_t gateToCity = 218;
int64_t gateToBorder(int64_t server);

// Where the player is
enum BorderType : int64_t { noBorder, own, anothers };
int64_t borderHere();
int64_t sideOfBorder();  // 1: the border that the player entered last belongs to their side

// Ways between the city and the borders. From another server's border the player first walks to its gate.
bool isHeldByWeddingAndSays();  // the player's own wedding goes on, which they may not leave: they read so
bool leaveBorder(bool withTips = false);  // false: the player isn't on another server's border
void walkToGate();
void headForCity();
void goToCity();                    // asks the server at once, without a walk
void enterBorder(int64_t server);   // also without a walk
void walkToGateOf(int64_t server);  // walks to the gate in the city that leads to that border
// Goes to the server's border, by the gates where needed, or to a map if one is given. From another server's
// border a map can't be reached: then the player goes to the city.
void goToServer(int64_t server, int64_t mapId = 0);
void goToStatues();

// In the city stand statues of the lords of five manors, whose ids follow one another. Each day the player
// may praise or disapprove of each lord. The screen counts the statues by place, from 1.
constexpr int64_t statues = 5, middleStatue = 3, firstManor = 2106008;
struct Statue : msg::CityStatue {
  bool m_haveInfo = false;  // the manor has a lord
};
const List<Statue>& allStatues();           // by place
void askStatues(bool opensPraise = false);  // opensPraise: their screen opens with the answer
enum Praise : int64_t { undecided, praised, disapproved };
Praise praiseOf(int64_t manor);
void rateStatue(int64_t manor, bool praises, int64_t text);  // text: the comment that they chose, from 1
bool statuesAreRed();
void openHistory();  // asks which lords had statues before; their screen opens with the answer
const List<msg::GS2U_dragon_city_statue_history_info::History_list>& history();

// The texts that players have chosen for the manor's lord, the latest first.
const List<msg::FlyingText>& commentsOn(int64_t manor);
void askComments(int64_t manor);

inline constexpr std::string_view praiseChanged = "GS2U_dragon_city_updown";

// Screens
struct PraiseVisit {
  int64_t statue = middleStatue;  // its place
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
// Takes the id of the gate at which the player stands.
inline const Screen<int64_t> StormCityGatePanel{
    .path = "ui/StormDragonCityPanel/StormDragonCityTransferPanel", .chain = Chains::aboveMainMenu + 8};
inline const Screen<> StormCityMapPanel{
    .path = "ui/StormDragonCityPanel/StormDCWorldMapPanel", .chain = Chains::aboveMainMenu + 25};
void openStatues(int64_t statue = middleStatue, Callback<> back = {});
void openIntroduction();  // once the player has seen that, the world server's first tab opens instead
void markIntroductionSeen();

}  // namespace layer::StormCityManager
