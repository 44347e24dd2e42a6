#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>

#include "headless/Clock.h"
#include "tests/Game.h"

using namespace layer;

// Hundreds of tests run in one process, and only failures are printed. So a crash has to name its test.
namespace {

void tellWhich(int signal) {
  if (auto* test = testing::UnitTest::GetInstance()->current_test_info())
    std::fprintf(stderr, "\ncrashed in %s.%s\n", test->test_suite_name(), test->name());
  std::signal(signal, SIG_DFL);
  std::raise(signal);
}

// Each test begins on a Wednesday at noon, so that none meets midnight by chance.
struct Noon : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { headless::clock::set(1'700'049'600); }
  void OnTestEnd(const testing::TestInfo&) override { headless::clock::reset(); }
};

// Names the last step of a test that an exception has ended, as that has no line of its own.
struct LastStep : testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { Game::lastStep = {}; }
  void OnTestPartResult(const testing::TestPartResult& result) override {
    if (result.failed() && !result.file_name() && Game::lastStep.line())
      std::printf("%s:%u: this was the last step\n", Game::lastStep.file_name(), Game::lastStep.line());
  }
};

}  // namespace

// Sanitizers end the process by a signal, too, after their report.
extern "C" const char* __asan_default_options() { return "abort_on_error=1"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1:print_stacktrace=1"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  testing::UnitTest::GetInstance()->listeners().Append(new Noon);  // it deletes the listeners
  testing::UnitTest::GetInstance()->listeners().Append(new LastStep);
  for (int signal : {SIGABRT, SIGSEGV, SIGFPE, SIGILL, SIGBUS})
    if (auto before = std::signal(signal, tellWhich); before != SIG_DFL) std::signal(signal, before);
  return RUN_ALL_TESTS();
}
