#pragma once
#include <cstdint>
#include <string>

#include "config/Chains.h"
#include "core/List.h"
#include "schema/WeddingBookingManager.h"
#include "screens/Screen.h"

// Books weddings, and starts them once both partners agree.
namespace layer::WeddingBookingManager {

void openWeddingKinds(Callback<> back = {});

// The hours that are still free: for a wedding of that kind, or to put off the one that is booked.
enum BookingPurpose : int64_t { booking = 1, change };
void openWeddingTimes(BookingPurpose purpose = booking, int64_t kind = 0, Callback<> back = {});
struct Slot {
  int64_t number = 0, begin = 0;
  bool isTaken = false;
};
inline constexpr int64_t days = 7;  // from today on
List<Slot> slotsOf(double time);    // of its day
void orderSlot(const Slot& slot);   // for that purpose

std::string kindText(int64_t kind);
std::string timeText(int64_t time);
bool isBooked();                           // and not over yet
void prepareStartNotice();                 // the player wants to begin
inline constexpr int64_t fromChain = 103;  // screens from here on hide until that is settled

inline const Screen<Callback<>> WeddingKindPanel{
    .path = "ui/MarryPanel/MarryOrderCelebration", .chain = Chains::celebrationScreens, .later = true};
inline const Screen<Callback<>> WeddingTimePanel{
    .path = "ui/MarryPanel/OrderMarryTimePanel", .chain = Chains::weddingHourScreens, .later = true};
inline const Screen<msg::GS2U_WeddingOrderApplyNotify> WeddingBookedPanel{
    .path = "ui/MarryPanel/OrderMarrySendPanel", .chain = Chains::weddingHourScreens, .later = true};
struct WeddingStart {
  int64_t end = 0;      // of the time to agree, or to wait
  bool agreed = false;  // both have
};
inline const Screen<WeddingStart> WeddingStartPanel{
    .path = "ui/MarryPanel/WeddingStartOpenPanel",
    .chain = Chains::weddingHourScreens,
    .layer = 1,
    .later = true};
inline const Screen<> WeddingSkipPanel{
    .path = "ui/MarryPanel/MarrySkipPanel", .chain = Chains::mainMenuScreens};

}  // namespace layer::WeddingBookingManager
