#include "tools/mutate/Step.h"

#include <sys/time.h>
#include <unistd.h>

#include <csignal>
#include <iostream>

#include "core/Trail.h"
#include "core/str.h"

namespace layer {

#if defined(SANITIZED)
extern "C" void __sanitizer_print_stack_trace();
extern "C" void __sanitizer_set_death_callback(void (*)());
#endif

namespace mutate {
namespace {

#if defined(SANITIZED)
constexpr time_t slowdown = 5;
#else
constexpr time_t slowdown = 1;
#endif

std::string currentStep;

void limitTime(time_t seconds) {  // counts only this process's own time, as others may be busy
  itimerval timer{{0, 0}, {seconds, 0}};
  setitimer(ITIMER_PROF, &timer, nullptr);
}

// Records were changed, so a test itself may read what isn't there. That isn't the game's fault.
[[noreturn]] void reportCrash() {
  if (!testIsOver && Trail::empty()) _exit(0);
  fail(str("crashed: ", currentStep, "\n", Trail::text()));
}

}  // namespace

void fail(const std::string& what) {
  std::cout << str(what, "\nseed ", seed, currentTest.empty() ? "" : " ", currentTest, '\n')
            << std::flush;  // in one piece, as other processes print, too
  _exit(1);
}

Step::Step(std::string_view doing, std::string_view what, int seconds) {
  currentStep = str(doing, ' ', what);
  limitTime(seconds * slowdown);
}
Step::~Step() { limitTime(0); }

void Step::watch() {
#if defined(SANITIZED)
  __sanitizer_set_death_callback(reportCrash);
  std::signal(SIGABRT, [](int) {  // an assertion of the standard library
    __sanitizer_print_stack_trace();
    reportCrash();
  });
#else
  static char stack[64 * 1024];  // the usual one may be full
  const stack_t other{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
  sigaltstack(&other, nullptr);
  struct sigaction crash{};
  crash.sa_handler = [](int) { reportCrash(); };
  crash.sa_flags = SA_ONSTACK;
  for (int signal : {SIGSEGV, SIGFPE, SIGABRT}) sigaction(signal, &crash, nullptr);
#endif
  std::signal(SIGPROF, [](int) {
#if defined(SANITIZED)
    __sanitizer_print_stack_trace();
#endif
    fail(str("too long: ", currentStep, "\n", Trail::text()));
  });
}

}  // namespace mutate
}  // namespace layer
