#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "app/Commands.h"
#include "tools/walk/seen.h"

// What the servers tell around a press that spends something.
namespace walk {

// What belongs to an answer comes ahead of it, or a second behind it. That is a fault, "order", if something shows
// otherwise in the end than with the servers' own order, or more is sent.
void reorder(Commands& game, const Button& button);
// Time passes ahead of the press, other things come, and the servers tell once more what they have told. That is a
// fault, "held", if the screen reads the same, and the press sends something else.
void hearAhead(Commands& game, const Button& button, const std::map<uint16_t, std::string>& told);

}  // namespace walk
