#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "host/Callback.h"

// The host's web services.
namespace layer::WebTools {

// A notice for the players of one platform: platformId "[7]". text1 is its title. The first of a list is for
// all other platforms.
struct NoticeNode {
  std::string platformId, text1, text2;
};
using NodeList = std::vector<NoticeNode>;

// Kinds are "update", "activity", "jeneral" and "login". The answer may come much later, or never.
void GetNoticeNodeAsyn(std::string_view kind, Callback<const NodeList&> onResult);

void sendPointer(int64_t point);  // tells the publisher that the player has got so far

}  // namespace layer::WebTools
