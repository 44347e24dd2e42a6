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

// Some times a day the player brings a cart along its way. The host moves it, and tells how it fares.
namespace layer::EscortManager {

inline constexpr Gate gate{.functionId = 98, .switchId = 79};

inline constexpr std::string_view changed = "EscortChanged";  // any of what follows
inline constexpr std::string_view cartRidden =
    "BorderInvasionBattleUI_RefreshGoCollectBtnState";  // with one of these
inline constexpr int64_t rides = 0, walks = 1;

const msg::GS2U_sendConvoyInfo& convoy();
bool isUnderWay();
int64_t escortsLeft();  // today
int64_t gradeOfCart(int64_t rewardId);
std::string cartName(int64_t rewardId, bool isChanged = false);
std::string doubleHours();  // when it gives twice as much

struct Cart {
  double life = 1, progress = 0;  // shares of the whole
  bool isRidden = false;
  double safeUntil = 0;
};
const Cart& cart();
std::string wayText();
double escortSecondsLeft();

// The NPC who gives the carts, and the ways there.
struct StartPlace {
  double x = 0, y = 0;
  int64_t mapId = 0;
};
std::optional<StartPlace> startPlace();
int64_t npcHere();        // if the player is on its map, else 0
int64_t borderNpcHere();  // the same of the one who sends carts over the border
void goToStart();         // on foot; from another map the player travels first
void flyToStart();        // at once; from another map the same as on foot
void showWayToStart();    // on foot; from another map a screen tells of the way first

void openCarts();
void askConvoy();
int64_t freeRefreshes();  // today
void refreshQuality();    // another cart
struct BestCartOffer {    // the best cart has a price
  int64_t vipLevel = 0;
  Cost price = {};
};
BestCartOffer bestCartOffer();
bool hasBestCart();  // no other is better than the one that waits
void takeBestCart(const WayBack& way);
void insureCart();
void start();

void askAttackedCarts();
void goToHelpMember(int64_t playerId);

inline const Screen<> EscortCartPanel{
    .path = "ui/WildAuto/FourSeaEscortPanel", .chain = Chains::escortScreens, .layer = 1};
struct EscortVisit {
  List<msg::AttackedCart> attacked = {};  // to be helped; without any it is the way to the player's own cart
  Callback<> back = {};
};
inline const Screen<EscortVisit> EscortWayPanel{
    .path = "ui/WildAuto/EscortQuikeEnterPanel", .chain = Chains::escortScreens, .layer = 1};
inline const Screen<> EscortProgressPanel{
    .path = "ui/WildAuto/WildEscortBattleInfo", .chain = Chains::escortScreens - 2};

}  // namespace layer::EscortManager
