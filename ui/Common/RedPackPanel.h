#pragma once
#include "core/notBuilt.h"
#include "schema/CommonUI.h"

namespace RedPackPanel {

inline void showRedPackPanel(const msg::GS2U_sendPacketCount&) { notBuilt(); }  // nothing without any packet

}  // namespace RedPackPanel
