#pragma once
#include <string>

#include "host/Node.h"

namespace layer {

// Lets the picture of a title shine. `kind` is a number from its table; 0: it doesn't.
void setTitleEffect(Node image, int64_t kind);

namespace ScriptCallHost {

// Puts the badge of a VIP level behind a text; for level 0 there is none. The chat has badges of its own.
void SetVipBgDisplay(Node text, int64_t level, bool inChat = false);
// The picture for a VIP level, by its name in "UI/Atlas/NameTitle".
std::string GetvipLevelIconShow(int64_t level);
// The experience that the VIP level after this one needs, counted from level 0; 0: there is none.
int64_t GetVipNeedExp(int64_t level);

}  // namespace ScriptCallHost
}  // namespace layer
