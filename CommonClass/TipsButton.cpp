/*
 * Makes a tips button labelled with a text found by key; addMarket() leaves its list unchanged.
 */
#include "CommonClass/TipsButton.h"

#include "core/notBuilt.h"
#include "host/Texts.h"

TipsButton showsInChat(int64_t, int64_t, std::string, const WayBack&) {
  return {.name = ScriptCallHost::String("AutoExport962"), .func = [] { notBuilt(); }};
}

void addMarket(List<TipsButton>&, int64_t, int64_t, bool, const WayBack&) {}
