#pragma once
#include <cstdint>
#include <optional>

#include "config/Table.h"
#include "core/Value.h"
#include "host/Callback.h"
#include "schema/PromotionCenterManager.h"
#include "shared/activities/PromotionTag.h"  // showTag
#include "shared/screens/gates.h"

// The activities that the server runs for a time, and how far the player has come in each.
namespace layer::PromotionCenterManager {

inline constexpr Gate gate{.functionId = 86, .switchId = 12};

using Activity = msg::ActivityBaseRecord;
using Player = msg::ActivityPlayerRecord;

inline constexpr std::string_view changed = "PromotionsChanged";  // after "GS2U_updatePlayerActivityData"

LookupResult<Activity> activity(int64_t id);
List<int64_t> activityIdsOfType(int64_t type);  // their ids, in the order in which they came
// The one that counts where a kind shows one: what runs now, else what is to come, else what was. Of several the last.
LookupResult<Activity> currentActivity(int64_t type);
LookupResult<Player> playerIn(int64_t id);
Player* toldPlayer(int64_t id);    // for answers that change it; nothing before the server told of it
const Player& player(int64_t id);  // an empty one when the server told nothing
int64_t timesClaimed(const Player& player, int64_t entryId);  // how often it was claimed
void askForActivities(int64_t group = 0);
// How far the player has come in one. After a good answer it holds them up, until the new counts are there.
void askForPlayer(int64_t id, Awaited here = {});
std::string backgroundOf(const Activity& activity);  // the picture behind its page
std::string bannerOf(const Activity& activity);      // the one above it

// The hub: at a group of activities, or at the one that holds this activity. The server tells its latest
// first. Closed runs when the player leaves it.
void openHub(int64_t group, int64_t id = 0, Callback<> closed = {});

// What the pages ask of the server: once, until it answers. The index is the id of the entry, in
// that list where there are several.
enum Action : int64_t { claim = 1, buy, exchange, draw, makeUp, donate, choose };
bool requestAction(int64_t id, Action action, int64_t index, int64_t count = 1, int64_t list = 0);

// While a kind of dungeon gives more.
struct GainMultiple {
  int64_t m_multiNum = 0, m_id = 0;
};
std::optional<GainMultiple> multipleOf(int64_t kind);

// For the host's own popups: each week card has one turn for as long as the game runs. The hub opens at its first
// group, or the card itself where it belongs there. False: nothing has opened.
Value openNextWeekCard(Callback<> closed = {});

// How likely the prizes of an activity or a wheel are. The answer is an event with the server's record.
void askForChances(int64_t id);
inline constexpr std::string_view chancesTold = "Recv_GS2U_getBrobabilityTextRet";

}  // namespace layer::PromotionCenterManager
