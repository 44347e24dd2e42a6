/*
 * Runs work in forked processes and brings home what they find. runInCopies() starts a few
 * workers, each of which forks one more process for every run that it takes. Findings come back
 * through a pipe as lines of text; the receiver enters them with tellFinding(), which also queues
 * what is new for the next process up. Apart from the pipes, the processes share only the marks
 * and the counter of runs, which must be allocated before the fork.
 */
#include "tools/walk/Copy.h"

#include <sys/mman.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <iostream>
#include <memory>
#include <sstream>
#include <thread>

#include "core/str.h"
#include "core/textAndNumbers.h"
#include "headless/Socket.h"
#include "tools/walk/askAndUndo.h"

namespace layer::walk {
namespace {

template <class T>
T* allocateShared(size_t count = 1) {  // memory that all processes share
  // A shared anonymous mapping is passed on by fork(), so children write to the same memory and
  // not to a copy.
  void* memory = mmap(nullptr, count * sizeof(T), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::system_error(errno, std::generic_category(), "mmap");
  T* const all = static_cast<T*>(memory);
  std::uninitialized_value_construct_n(all, count);
  return all;
}
constexpr size_t markCount = 1 << 20;
std::atomic<bool>* const marks = allocateShared<std::atomic<bool>>(markCount);

std::string newFindings;  // what this process has found, for the one that waits for it

// A child process. After Copy() both processes go on from there; after Copy(ask) only the parent does, as the
// child answers and ends.
class Copy {
 public:
  Copy() {
    int ends[2];
    if (pipe(ends)) throw std::system_error(errno, std::generic_category(), "pipe");
    process_ = fork();
    if (process_ < 0) throw std::system_error(errno, std::generic_category(), "fork");
    readEnd_ = headless::FileDescriptor(ends[0]);
    writeEnd_ = headless::FileDescriptor(ends[1]);
    // The reader meets the end of the pipe only when no process holds the writing end any more. If
    // the parent kept its own, awaitAnswer() would wait forever.
    if (process_) writeEnd_ = headless::FileDescriptor();
  }
  explicit Copy(const Function<std::string()>& ask) : Copy() {
    if (process_) return;
    // The signal handler can't be given an object, so it finds the pipe here.
    teller = writeEnd_.number();
    answer(ask());
  }

  bool isCopy() const { return !process_; }
  [[noreturn]] void answer(std::string_view answer) const {
    write(writeEnd_.number(), answer);
    // Unlike exit(), this doesn't flush output buffers taken over from the parent, whose text
    // would otherwise appear twice.
    _exit(0);
  }

  // Reads to the end before it waits for the process: a child with more to tell than the pipe
  // holds can't end until somebody reads. Nothing is returned if the child died of a signal or
  // ended with another code than 0, even if part of an answer came.
  std::optional<std::string> awaitAnswer() {
    std::string answer;
    char part[65536];
    for (ssize_t count; (count = read(readEnd_.number(), part, sizeof part)) > 0;)
      answer.append(part, static_cast<size_t>(count));
    int status = 0;
    waitpid(process_, &status, 0);
    if (WIFEXITED(status) && !WEXITSTATUS(status)) return answer;
    return {};
  }

  // From now on a crash, or a run that takes too long, is reported with the way there, in place of all
  // findings.
  static void tellCrashes() {
    static char stack[1 << 16];  // the usual one may be full
    const stack_t own{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
    sigaltstack(&own, nullptr);
    struct sigaction action{};
    action.sa_flags = SA_ONSTACK;
    // Writes the parts one by one without building a string, as the crash may have come in the
    // middle of an allocation. The way serves as the finding's name too.
    action.sa_handler = [](int signal) {
      for (std::string_view part :
           {std::string_view(signal == SIGPROF ? "endless\t" : "crash\t"), std::string_view(wayHere),
            std::string_view("\t"), std::string_view(wayHere), std::string_view("\n")})
        write(teller, part);
      // With 0 awaitAnswer() takes the line for a regular answer.
      _exit(0);
    };
    for (int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT, SIGPROF})
      sigaction(signal, &action, nullptr);
    const itimerval most{.it_interval = {}, .it_value = {900, 0}};  // seconds of the processor's time
    setitimer(ITIMER_PROF, &most, nullptr);
  }

 private:
  static void write(int file, std::string_view rest) {
    // A pipe may take only part of the text at a time.
    while (!rest.empty()) {
      const ssize_t count = ::write(file, rest.data(), rest.size());
      if (count <= 0) break;
      rest.remove_prefix(static_cast<size_t>(count));
    }
  }
  static inline int teller = -1;

  pid_t process_;
  headless::FileDescriptor readEnd_, writeEnd_;
};

std::optional<Copy> oneself;  // set in the child of forkCopy()

std::string findingsOf(const Function<void()>& run) {
  // After a fork this still holds what the parent has found, which would be told twice.
  newFindings.clear();
  run();
  return std::move(newFindings);
}

bool takeFindings(const std::optional<std::string>& findings) {
  std::istringstream lines(findings.value_or(""));
  for (std::string line; std::getline(lines, line);) {
    // tellFinding() has replaced tabs and line ends within the name and the way, so they can serve
    // as separators here.
    const auto parts = split(line, "\t");
    tellFinding(parts[0], std::string(parts[1]), std::string(parts[2]));
  }
  return findings.has_value();
}

}  // namespace

void tellFinding(std::string_view kind, std::string name, std::string how) {
  for (std::string* text : {&name, &how})
    std::ranges::replace_if(*text, [](char c) { return c == '\n' || c == '\t'; }, ' ');
  const auto [entry, isNew] = found.try_emplace({std::string(kind), name}, how);
  const std::string& known = entry->second;
  // Compares by length, then by alphabet, so the order of arrival doesn't matter: a way of 4
  // characters replaces one of 7, never the reverse. An equal one isn't passed on again.
  if (!isNew && std::pair(known.size(), known) <= std::pair(how.size(), how)) return;
  entry->second = how;  // of two ways the shorter one stays, whichever process was first
  newFindings += str(kind, '\t', name, '\t', how, '\n');
}
bool isFound(std::string_view kind, const std::string& name) {
  return found.contains({std::string(kind), name});
}

int printFound(std::string_view but) {
  int count = 0;
  for (const auto& [what, how] : found) {
    if (what.kind == but) continue;
    ++count;
    std::cout << what.kind << " " << what.name << "\n    " << how << "\n";
  }
  return count;
}

bool inCopy(const Function<void()>& run) {
  return takeFindings(askAndUndo([&] { return findingsOf(run); }));
}
std::optional<std::string> askCopy(const Function<std::string()>& ask) { return askAndUndo(ask); }

// Returns in both processes: with the answer in the parent, which waits for it, and with nothing
// in the child, which goes on until answerAsCopy(). A child that failed counts as an empty answer.
std::optional<std::string> forkCopy() {
  Copy copy;
  if (!copy.isCopy()) return copy.awaitAnswer().value_or("");
  oneself = std::move(copy);
  return {};
}
void answerAsCopy(std::string_view answer) { oneself->answer(answer); }

void runInCopies(size_t count, const Function<void(size_t)>& run) {
  auto& next = *allocateShared<std::atomic<size_t>>();
  auto runNext = [&](size_t index) {
    return Copy([&] {
      Copy::tellCrashes();
      return findingsOf([&] { run(index); });
    });
  };
  std::vector<Copy> all;
  // The number of processors is 0 where it isn't known; one worker runs even then.
  for (auto players = std::clamp(std::thread::hardware_concurrency(), 1u, 8u); players; --players)
    all.emplace_back([&] {
      return findingsOf([&] {
        // Each worker draws one index too many before it stops: with 10 runs and 4 workers the
        // counter ends at 14. Clearing `found` lets each run start alike, whichever worker takes
        // it; newFindings stays, as it is the worker's answer.
        for (size_t index; (index = next++) < count; found.clear())
          takeFindings(runNext(index).awaitAnswer());
      });
    });
  // Workers that finish out of turn may block on a full pipe until they are read here.
  for (Copy& copy : all) takeFindings(copy.awaitAnswer());
}

bool isFirstToAsk(std::string_view what) {
  // The exchange sets the mark and tells its old value in one step, so of several processes only
  // one gets true. Different texts can fall on the same mark; the later one then counts as asked
  // already.
  return !marks[std::hash<std::string_view>()(what) % markCount].exchange(true);
}

}  // namespace layer::walk
