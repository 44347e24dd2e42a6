#pragma once
#include <string_view>

#include "host/Node.h"

namespace layer {

// Sets the picture of a button of the main menu. It is for buttons without a row in a table, such as "BagBtn"
// or "MailBtn": all are copies of one template.
void setEntryIcon(Node image, std::string_view entry);

}  // namespace layer
