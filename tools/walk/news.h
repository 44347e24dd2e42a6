#pragma once
#include <map>
#include <string>

#include "app/Commands.h"
#include "tools/walk/seen.h"

// News around a press that spends something.
namespace walk {

// It comes ahead of the press: time passes, the player gets something else, or the servers tell again what they have
// told, each kind's latest record. Where the screen still reads the same, the same press has to spend the same; else it
// is held back wrongly, "held".
void hearAhead(Commands& game, const Button& button, const std::map<uint16_t, std::string>& told);
// What comes with the answer overtakes it, or follows a second later. Once all is there it has to look as it does in the
// order of the servers, and no more was asked; else that is a fault, "order".
void reorder(Commands& game, const Button& button);

}  // namespace walk
