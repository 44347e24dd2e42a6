#pragma once
#include <cstdint>
#include <string>

#include "config/UISceneChainDef.h"
#include "core/List.h"
#include "schema/MarryCelebrationManager.h"
#include "screens/Screen.h"

// Books weddings, and starts them once both partners agree.
namespace layer::MarryCelebrationManager {

void openMarryOrderCelebrationPanel(Callback<> back = {});

// The hours that are still free: for a wedding of that kind, or to put off the one that is booked.
enum Purpose : int64_t { booking = 1, change };
void openCelebrationTimes(Purpose purpose = booking, int64_t kind = 0, Callback<> back = {});
struct Slot {
  int64_t number = 0, begin = 0;
  bool isTaken = false;
};
inline constexpr int64_t days = 7;  // from today on
List<Slot> slotsOf(double time);    // of its day
void order(const Slot& slot);       // for that purpose

std::string kindText(int64_t kind);
std::string timeText(int64_t time);
bool isBooked();                           // and not over yet
void prepareStartNotice();                 // the player wants to begin
inline constexpr int64_t fromChain = 103;  // screens from here on hide until that is settled

inline const Screen<Callback<>> MarryOrderCelebration{
    .path = "ui/MarryPanel/MarryOrderCelebration",
    .chain = UISceneChainDef::MarryOrderCelebrationChain,
    .later = true};
inline const Screen<Callback<>> OrderMarryTimePanel{
    .path = "ui/MarryPanel/OrderMarryTimePanel",
    .chain = UISceneChainDef::OrderMarryTimePanelChain,
    .later = true};
inline const Screen<msg::GS2U_WeddingOrderApplyNotify> OrderMarrySendPanel{
    .path = "ui/MarryPanel/OrderMarrySendPanel",
    .chain = UISceneChainDef::OrderMarryTimePanelChain,
    .later = true};
struct Start {
  int64_t end = 0;      // of the time to agree, or to wait
  bool agreed = false;  // both have
};
inline const Screen<Start> WeddingStartOpenPanel{
    .path = "ui/MarryPanel/WeddingStartOpenPanel",
    .chain = UISceneChainDef::OrderMarryTimePanelChain,
    .layer = 1,
    .later = true};
inline const Screen<> MarrySkipPanel{
    .path = "ui/MarryPanel/MarrySkipPanel", .chain = UISceneChainDef::MainInterfaceChain};

}  // namespace layer::MarryCelebrationManager
