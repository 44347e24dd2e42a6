#pragma once
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/AshuraManager.h"

// The ashura ground: on some evenings all players there fight against each other, until one is left.
namespace layer::AshuraManager {

void openScreen(Callback<> back = {});
void askState();                              // asks the server, and opens no screen
LookupResult<msg::GS2U_AshuraState> state();  // nothing before the server has answered
void enter();

}  // namespace layer::AshuraManager
