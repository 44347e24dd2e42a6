#pragma once
#include <string>

#include "host/Node.h"

namespace layer {

// The way in which a title's picture shines, by the number that its table tells; 0 is none.
void setTitleEffect(Node image, int64_t kind);

namespace ScriptCallHost {

// The badge of a VIP level behind a text that tells it; level 0 has none. That of the chat is another one.
void SetVipBgDisplay(Node text, int64_t level, bool inChat = false);
std::string GetvipLevelIconShow(int64_t level);  // what the picture of a VIP level is called

}  // namespace ScriptCallHost
}  // namespace layer
