#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/WeddingBookingManager.h"
#include "screens/Screen.h"

// A couple books the day and hour of their wedding with the matchmaker. Then one of them starts it there, and
// the other one agrees.
namespace layer::WeddingBookingManager {

void openWeddingKinds(Callback<> back = {});

// The player chooses an hour, for a new wedding of this kind or for the
// one that they have booked. Kind 0: as chosen last.
enum BookingPurpose : int64_t { booking = 1, change };
void openWeddingTimes(BookingPurpose purpose = booking, int64_t kind = 0, Callback<> back = {});
struct Slot {
  int64_t number = 0, begin = 0;  // the number of its row in the setup; when it begins
  bool isTaken = false;
};
inline constexpr int64_t days = 7;  // players can book a wedding for today and the next six days
List<Slot> slotsOf(double time);    // those that begin on the same day as `time`, and haven't begun yet
void orderSlot(const Slot& slot);   // books it, or changes the wedding to it

std::string kindText(int64_t kind);
std::string timeText(int64_t time);
bool isBooked();    // the player's wedding, whose time isn't over yet
void offerStart();  // asks whether to begin the wedding now
// While the two are asked to start their wedding, or read of its
// booking, the screens from this chain on hide.
inline constexpr int64_t fromChain = 103;

inline const Screen<Callback<>> WeddingKindPanel{
    .path = "ui/MarryPanel/MarryOrderCelebration", .chain = Chains::celebrationScreens, .later = true};
inline const Screen<Callback<>> WeddingTimePanel{
    .path = "ui/MarryPanel/OrderMarryTimePanel", .chain = Chains::weddingHourScreens, .later = true};
inline const Screen<msg::GS2U_WeddingOrderApplyNotify> WeddingBookedPanel{
    .path = "ui/MarryPanel/OrderMarrySendPanel", .chain = Chains::weddingHourScreens, .later = true};
struct WeddingStart {
  int64_t end = 0;      // until then the partner can agree; once both have, the wedding begins then
  bool agreed = false;  // both have agreed
};
inline const Screen<WeddingStart> WeddingStartPanel{
    .path = "ui/MarryPanel/WeddingStartOpenPanel",
    .chain = Chains::weddingHourScreens,
    .layer = 1,
    .later = true};
inline const Screen<> WeddingSkipPanel{
    .path = "ui/MarryPanel/MarrySkipPanel", .chain = Chains::mainMenuScreens};

}  // namespace layer::WeddingBookingManager
