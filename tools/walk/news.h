#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/Commands.h"
#include "core/Subscription.h"
#include "tools/walk/buttonsAndScreens.h"

namespace layer::walk {

// The latest record of each kind that the servers have sent, by its id.
inline std::map<uint16_t, std::string> latestRecords;
// Collects them for as long as the result lives.
std::vector<Subscription> noteNews();

// News around a press that spends something:
//
//   held    News comes ahead of the press: time passes, the player gets something, or the servers tell again
//           what they have told. If the screen still reads the same, the press has to send the same requests.
//   order   News that comes with the answer overtakes it, or follows a second later. In the end all has to
//           look as in the order of the servers, and nothing more may have been spent.
void moveNews(Commands& game, const Button& button);

}  // namespace layer::walk
