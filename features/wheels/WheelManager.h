#pragma once
#include <cstdint>
#include <string>

#include "host/Callback.h"

// Wheels of fortune, which the server runs for a time. Some have a screen of their
// own, others stand among the promotions.
namespace layer::WheelManager {

void askWheels();  // asks the server which wheels run

void open(int64_t type, Callback<> back = {});  // the first wheel of that type, wherever it stands

// How many prizes still lie in the store of the first wheel of that type.
int64_t leftInStore(int64_t type);

// A price as the wheels write it: green, or red while the player has less.
std::string colouredPrice(int64_t itemId, int64_t count);

void bringGodOfWealth();  // to the wheels, for a while
// Shows what the player got from an envelope (godOfWealth.cpp): the gold, and which share of
// the treasure bowl its sender had won.
void openEnvelope(std::string sender, int64_t gold, std::string share);

}  // namespace layer::WheelManager
