#pragma once
#include <string_view>

#include "host/Node.h"

namespace layer {

// The picture of a button of the main menu that no table tells: "BagBtn", "MailBtn". All are copies of one template.
void setEntryIcon(Node image, std::string_view entry);

}  // namespace layer
