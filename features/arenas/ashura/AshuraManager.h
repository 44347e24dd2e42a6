#pragma once
#include "config/Table.h"
#include "host/Callback.h"
#include "schema/AshuraManager.h"

// The ashura ground: some evenings all fight against all, until one is left.
namespace layer::AshuraManager {

void openScreen(Callback<> back = {});
void askState();                              // opens nothing
LookupResult<msg::GS2U_AshuraState> state();  // none until it was asked for
void enter();

}  // namespace layer::AshuraManager
