#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "schema/ItemBags.h"
#include "screens/Screen.h"

// Offers the player to use what they have just got: one thing at a time, on a small screen of its own.
namespace layer::PushItemManager {

// Events
inline constexpr std::string_view showFirst = "ShowFirstPush";
inline constexpr std::string_view itemUsed = "pushitem_useitemrefresh";   // which stack
inline constexpr std::string_view titleAnswered = "pushitem_cleartitle";  // whether it is worn now

// What is offered first is the smaller number.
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
  msg::BagItemRecord item = {};   // of a title only its id, of reminders nothing
  int64_t meant = 0, reason = 0;  // of a guardian: which one, as offerGuardian takes it

  bool operator==(const Push&) const = default;
};

inline const Screen<> PushItemPanel{.path = "ui/PushItem/PushItemPanel", .chain = 100};

void offerSoon(const msg::BagItemRecord& item);  // looked at once something can be offered
void offerItem(const msg::BagItemRecord& item, bool isUpdate = true);
void offerOlderPiece(int64_t uid);  // a piece of the older equipment, or an artifact
void addPush(PushType type, const msg::BagItemRecord& item = {});  // whether it is there already or not

bool mapAllowsPushes();  // the map of now lets things be offered
void applyMapRules();    // hides them where it doesn't
void Open();
void hidePush();
void setPushVisible(bool shows);  // hidden while another screen shows a model
bool isCovered();
void holdBack(bool holds);  // the next push, unless it is forced

std::optional<Push> firstPush();  // the first that still holds
void dropFirst();
void finishPush(const Push& push);  // the player has used it, or doesn't want it
void showFirstPush(bool force = false);
void use(const Push& push);  // does what is offered
void clearAll();             // the bags are looked through again on the next map

// On each new map: the first time all bags are looked through, later what waited for the player's level.
void lookThroughBags();
void offerRemembered();
void remindOfFullBag();
void remindOfOfflineTime();
bool isOfflineTimeShort();

// A guardian to activate, by its item.
enum GuardReason : int64_t { firstEver = 1, always, canBeActivated, ranOut };
void offerGuardian(int64_t id, int64_t reason);
void offerTitle(int64_t titleId);

// No push of that item until it is lifted again, for pieces of equipment by those of a quality.
void stopOffering(int64_t itemId);
void offerAgain(int64_t itemId, int64_t quality = 0);
void allowAll();

}  // namespace layer::PushItemManager
