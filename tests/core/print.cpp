/*
 * Checks what the error and warning printers log, first on a desktop and then on a phone. The
 * fixture starts the layer with the desktop flag on and empties the log afterwards, so last()
 * shows what the test itself printed, its kind in front of its text.
 */
#include "core/print.h"

#include <gtest/gtest.h>

#include "core/Trail.h"
#include "core/eventHub.h"
#include "core/start.h"
#include "headless/Log.h"

using namespace layer;

namespace {

struct Print : testing::Test {
  Print() { start(true); }
  ~Print() { headless::log::setDesktop(true); }
  void start(bool desktop) {
    headless::log::setDesktop(desktop);
    init_script();
    headless::log::clear();
  }
  std::string last() {
    auto& lines = headless::log::lines();
    return lines.empty() ? "" : lines.back().kind + lines.back().text;
  }
};

TEST_F(Print, TellsWhereAndWhatTheLayerWasDoing) {
  Trail event("event", "Player_OnLevelChange");
  Trail module("module", "manager/ShopManager");
  // The line after this call must follow it directly, as it derives the expected number from its
  // own.
  printError("no such shop");
  std::string line = str(__LINE__ - 1);
  EXPECT_EQ(
      last(), "[tests/core/print.cpp:" + line +
                  "]:no such shop\nin module manager/ShopManager\nin event Player_OnLevelChange\n");
  EXPECT_EQ(headless::log::lines().back().level, host::LogLevel::error);
  printWarning(5, "RunningLog");
  EXPECT_EQ(last(), "RunningLog5");
}

TEST_F(Print, OnlyErrorsOfHandlersAreLoggedOnPhones) {
  start(false);
  printError("unseen");
  printError("unseen", "ErrorLog");
  printErrorTrail();
  EXPECT_EQ(last(), "");
  eventHub::reportFailure("seen");
  EXPECT_EQ(last(), "seen\n");
}

}  // namespace
