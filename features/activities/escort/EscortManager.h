#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "config/Chains.h"
#include "schema/EscortManager.h"
#include "screens/Screen.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/screens/gates.h"

// A few times a day the player can escort a cart to its goal. The host moves the cart, and tells this
// manager how it is.
namespace layer::EscortManager {

inline constexpr Gate gate{.functionId = 98, .switchId = 79};

inline constexpr std::string_view changed = "EscortChanged";  // event: something that this header tells
// Event: the player has got on or off the cart. It carries one of the two numbers.
inline constexpr std::string_view cartRidden = "BorderInvasionBattleUI_RefreshGoCollectBtnState";
inline constexpr int64_t rides = 0, walks = 1;

const msg::GS2U_sendConvoyInfo& convoy();  // the cart that is on its way, or that waits for the player
bool isUnderWay();
int64_t escortsLeft();  // today
int64_t gradeOfCart(int64_t rewardId);
std::string cartName(int64_t rewardId, bool isChanged = false);  // isChanged: the cart's second name
std::string doubleHours();                                       // in which an escort gives twice as much

struct Cart {
  double life = 1, progress = 0;  // both from 0 to 1
  bool isRidden = false;
  double safeUntil = 0;  // until then nobody can hurt it
};
const Cart& cart();
std::string wayText();  // how far the cart has come, in percent
double escortSecondsLeft();

// The NPC who gives out the carts, and the ways there.
struct StartPlace {
  double x = 0, y = 0;
  int64_t mapId = 0;
};
std::optional<StartPlace> startPlace();
int64_t npcHere();        // the NPC's id if the player is on its map, else 0
int64_t borderNpcHere();  // the same for the NPC who sends carts over the border
void goToStart();         // on foot; from another map the player travels first
void flyToStart();        // at once; from another map the same as on foot
void showWayToStart();    // on foot; from another map a screen asks first

void openCarts();
void askConvoy();
int64_t freeRefreshes();  // today
void refreshQuality();    // replaces the cart that waits with one of any quality
struct BestCartOffer {    // what the player needs to get the best cart at once
  int64_t vipLevel = 0;
  Cost price = {};
};
BestCartOffer bestCartOffer();
bool hasBestCart();  // there is no better one than the cart that waits
void takeBestCart(const WayBack& way);
void insureCart();
void start();

void askAttackedCarts();
void goToHelpMember(int64_t playerId);

inline const Screen<> EscortCartPanel{
    .path = "ui/WildAuto/FourSeaEscortPanel", .chain = Chains::escortScreens, .layer = 1};
struct EscortVisit {
  List<msg::AttackedCart> attacked = {};  // carts that need help; empty: shows the way to the player's own
  Callback<> back = {};
};
inline const Screen<EscortVisit> EscortWayPanel{
    .path = "ui/WildAuto/EscortQuikeEnterPanel", .chain = Chains::escortScreens, .layer = 1};
inline const Screen<> EscortProgressPanel{
    .path = "ui/WildAuto/WildEscortBattleInfo", .chain = Chains::escortScreens - 2};

}  // namespace layer::EscortManager
