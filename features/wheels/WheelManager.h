#pragma once
#include <cstdint>
#include <string>

#include "host/Callback.h"

// Wheels of fortune, which the server runs for a time. Some have a screen of their own, others stand among the
// promotions.
namespace layer::WheelManager {

void askWheels();  // which ones run

void open(int64_t type, Callback<> back = {});  // the first of that type, wherever it stands

// What was won on the last one of that type and still lies in its store.
int64_t leftInStore(int64_t type);

// A price as the wheels write it: red while the player has less.
std::string colouredPrice(int64_t itemId, int64_t count);

void bringGodOfWealth();  // the god of wealth is about for a while
// Somebody's envelope of the god was opened, for so much gold and that share of it.
void openEnvelope(std::string sender, int64_t gold, std::string share);

}  // namespace layer::WheelManager
