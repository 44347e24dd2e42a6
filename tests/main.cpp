#include <gtest/gtest.h>

#include <csignal>
#include <cstdio>

// Tests share a process and say only what fails: a crash has to tell which of them it was.
namespace {

void tellWhich(int signal) {
  if (auto* test = testing::UnitTest::GetInstance()->current_test_info())
    std::fprintf(stderr, "\ncrashed in %s.%s\n", test->test_suite_name(), test->name());
  std::signal(signal, SIG_DFL);
  std::raise(signal);
}

}  // namespace

// Sanitizers end by a signal too, after their report.
extern "C" const char* __asan_default_options() { return "abort_on_error=1"; }
extern "C" const char* __ubsan_default_options() { return "abort_on_error=1:print_stacktrace=1"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  for (int signal : {SIGABRT, SIGSEGV, SIGFPE, SIGILL, SIGBUS})
    if (auto before = std::signal(signal, tellWhich); before != SIG_DFL) std::signal(signal, before);
  return RUN_ALL_TESTS();
}
