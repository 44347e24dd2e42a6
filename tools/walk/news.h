#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/Commands.h"
#include "core/Subscription.h"
#include "tools/walk/buttonsAndScreens.h"

namespace layer::walk {

inline std::map<uint16_t, std::string>
    latestRecords;  // by the play's servers, the latest record of each kind
std::vector<Subscription> noteNews();

// News around a press that spends something:
//
//   held    It comes ahead of the press: time passes, the player gets something else, or the servers tell again what
//           they have told. Where the screen still reads the same, the same press has to send the same.
//   order   What comes with the answer overtakes it, or follows a second later. Once all is there, it has to look as it
//           does in the order of the servers, and nothing more was spent.
void moveNews(Commands& game, const Button& button);

}  // namespace layer::walk
