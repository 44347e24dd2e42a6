#pragma once
#include <cstdint>
#include <optional>

#include "config/Table.h"
#include "core/Value.h"
#include "host/Callback.h"
#include "schema/PromotionCenterManager.h"
#include "shared/activities/PromotionTag.h"  // showTag
#include "shared/screens/gates.h"

// Activities that the server runs for a time, and how far the player has come in each. The hub shows most.
namespace layer::PromotionCenterManager {

inline constexpr Gate gate{.functionId = 86, .switchId = 12};

using Activity = msg::ActivityBaseRecord;
using Player = msg::ActivityPlayerRecord;

// The event that follows whenever the server has told of activities or of the player's progress.
inline constexpr std::string_view changed = "PromotionsChanged";

LookupResult<Activity> activity(int64_t id);
List<int64_t> activityIdsOfType(int64_t type);  // their ids, in the order in which they came
// For types of which only one activity shows: the one that runs now, else one that is to come, else one that
// is over. Of several it is the last.
LookupResult<Activity> currentActivity(int64_t type);
// How far the player is in the activity with this id. Before the server has told, the first two return
// nothing, the third an empty record. Only handlers of the server's answers change it.
LookupResult<Player> playerIn(int64_t id);
Player* storedPlayer(int64_t id);
const Player& player(int64_t id);
int64_t timesClaimed(const Player& player, int64_t entryId);
void askForActivities(int64_t group = 0);  // 0: all groups
// Asks how far the player has come in an activity. Sent after a claim or purchase, it keeps the player from
// pressing again until the new counts are there.
void askForPlayer(int64_t id, Awaited here = {});
std::string backgroundOf(const Activity& activity);  // the picture behind its page
std::string bannerOf(const Activity& activity);      // the picture at the top of it

// Opens the hub at a group of activities; group 0: at the one that holds the activity `id`. It opens once the
// server has told the latest of that group. `closed` runs when the player leaves it, or if it can't open.
void openHub(int64_t group, int64_t id = 0, Callback<> closed = {});

// What a press on a page asks of the server; it isn't sent again before the answer. `index` is the id of an
// entry, `list` the list that holds it if the activity has several.
enum Action : int64_t { claim = 1, buy, exchange, draw, makeUp, donate, choose };
bool requestAction(int64_t id, Action action, int64_t index, int64_t count = 1, int64_t list = 0);

// While some activities run, a kind of dungeon gives m_multiNum times as much. m_id: the activity.
struct GainMultiple {
  int64_t m_multiNum = 0, m_id = 0;
};
std::optional<GainMultiple> multipleOf(int64_t kind);  // nothing: that kind gives as much as ever

// The host calls this for its own popups. Each call takes a week card that hasn't had its turn since the
// program started. The card opens if it belongs to the first group of the hub, otherwise the hub opens at
// that group. Returns false if nothing has opened; else true, and whether more cards wait for a turn.
Value openNextWeekCard(Callback<> closed = {});

// Asks how likely the prizes of an activity or a wheel are. The answer comes with the event chancesTold,
// which hands over the server's record.
void askForChances(int64_t id);
inline constexpr std::string_view chancesTold = "Recv_GS2U_getBrobabilityTextRet";

}  // namespace layer::PromotionCenterManager
