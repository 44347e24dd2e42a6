#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "schema/ItemBags.h"
#include "screens/Screen.h"

// Offers the player to use what they have just got, and reminds them of a full bag and the like: one thing at
// a time, on a small screen. Each offer is a "push"; PushedKind tells which items are offered.
namespace layer::PushItemManager {

// Events at which the screen looks again what to offer first.
inline constexpr std::string_view showFirst = "ShowFirstPush";
inline constexpr std::string_view itemUsed = "pushitem_useitemrefresh";   // with the id of the stack
inline constexpr std::string_view titleAnswered = "pushitem_cleartitle";  // the server has answered

// Pushes with a smaller number are shown first.
enum class PushType : int64_t {
  DragonArtifact = 10,
  DragonScroll = 20,
  Holy = 30,
  Guard = 40,
  Wing = 50,
  Mount = 60,
  Pet = 70,
  GodWeapon = 75,
  Dragon = 80,
  DragonEquip = 90,
  Equip = 100,
  SacredEquip = 101,
  LordRing = 105,
  Ornament = 107,
  HolyShieldSkill = 108,
  KeepSake = 109,
  BatchSynthesis = 110,
  Item = 111,
  Card = 112,
  DonationItem = 113,
  Title = 120,
  HolyWingSkill = 125,
  OfflineTime = 130,
  FullBag = 140,
  MissedRewards = 150
};
struct Push {
  PushType type = PushType::Item;
  msg::BagItemRecord item = {};      // a title or guardian has only m_cfg_id, a reminder has nothing
  int64_t guardian = 0, reason = 0;  // the id of the guardian, and a GuardReason

  bool operator==(const Push&) const = default;
};

inline const Screen<> PushItemPanel{.path = "ui/PushItem/PushItemPanel", .chain = 100};

// Keeps the item, and decides whether to offer it when the next push is shown.
void offerSoon(const msg::BagItemRecord& item);
// Offers the item now if the player gains something by it. isUpdate: only the count of a stack has changed.
void offerItem(const msg::BagItemRecord& item, bool isUpdate = true);
void offerOlderPiece(int64_t uid);  // a piece of the older equipment, or an artifact
// Adds a push without any check, so it may be there twice.
void addPush(PushType type, const msg::BagItemRecord& item = {});

bool mapAllowsPushes();  // on the player's current map
void applyMapRules();    // hides the screen if the map allows no pushes
void Open();
void hidePush();
void setPushVisible(bool shows);  // false: a screen with a 3D model shows, and the pushes wait
bool isCovered();                 // setPushVisible has hidden the pushes
void holdBack(bool holds);        // true: from now on showFirstPush() only works if forced

std::optional<Push> firstPush();  // drops those before it that are of no use any more
void dropFirst();
void finishPush(const Push& push);  // the player has used it, or doesn't want it
void showFirstPush(bool force = false);
void use(const Push& push);  // does what is offered
void clearAll();             // drops all pushes; the next map looks through the bags again

// Run on each new map. The first time the bags are looked through, later only the items that offerRemembered
// offers: those for which the player's level was too low.
void lookThroughBags();
void offerRemembered();
void remindOfFullBag();
void remindOfOfflineTime();
bool isOfflineTimeShort();

// Offers a guardian to activate or to renew; `id` is that of the guardian or of its item. hadAnyBefore: only
// for players who have had a guardian before; always: without a check; canBeActivated: the one that the
// player can activate now; ranOut: if its time is over.
enum GuardReason : int64_t { hadAnyBefore = 1, always, canBeActivated, ranOut };
void offerGuardian(int64_t id, int64_t reason);
void offerTitle(int64_t titleId);

// No push of that item until offerAgain or allowAll is called. offerAgain also offers what lies in the bags;
// of equipment only pieces of that quality.
void stopOffering(int64_t itemId);
void offerAgain(int64_t itemId, int64_t quality = 0);
void allowAll();

}  // namespace layer::PushItemManager
