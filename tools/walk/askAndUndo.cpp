#include "tools/walk/askAndUndo.h"

#include <fcntl.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <climits>
#include <cstring>
#include <new>
#include <string_view>
#include <system_error>

namespace layer::walk {
namespace {

// Each copy of the game takes some 10 MB in the store, also one that is made within another.
constexpr size_t storeSize = size_t(4) << 30, pageSize = 4096;

// Memory that the heap has given back to the system couldn't be restored. So the heap is one piece that only
// grows. This has to run before anything allocates.
[[gnu::constructor(101)]] void keepHeapTogether() {
  mallopt(M_MMAP_MAX, 0);
  mallopt(M_TRIM_THRESHOLD, INT_MAX);
  mallopt(M_TOP_PAD, 64 << 20);
}

struct Part {
  char* begin;
  size_t size;
};

// The state of this process at one moment. The contents of its parts follow behind it in the store.
struct Moment {
  static constexpr int firstFile = 3, files = 61, duplicates = 200;

  Moment* before;
  size_t count = 0;
  std::array<Part, 256> parts;
  std::array<int, files> kept;  // duplicates of the files that were open

  char* contents() { return reinterpret_cast<char*>(this + 1); }
  char* end() {
    char* at = contents();
    for (size_t i = 0; i < count; ++i) at += parts[i].size;
    return at;
  }
};

// Lies in memory that is never restored.
struct Store {
  Moment* latest = nullptr;
  bool isAnswered = false;
  size_t size = 0;  // the length of the answer, which lies behind the latest moment
};
Store* store = nullptr;

[[noreturn]] void fail(const char* what) { throw std::system_error(errno, std::generic_category(), what); }

void makeStore() {
  constexpr int flags = MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE;
  // With a protected page on each side, so that the system joins no other memory to it.
  void* memory = mmap(nullptr, storeSize + 2 * pageSize, PROT_NONE, flags, -1, 0);
  if (memory == MAP_FAILED) fail("mmap");
  char* const begin = static_cast<char*>(memory) + pageSize;
  if (mprotect(begin, storeSize, PROT_READ | PROT_WRITE)) fail("mprotect");
  store = new (begin) Store;
}

char* endOfHeap() {  // of the part that is in use
  return static_cast<char*>(sbrk(0)) - mallinfo2().keepcost + 4 * sizeof(size_t);
}

// Finds all memory that can be written to, but for the store and the stack below that frame.
void findParts(Moment& moment, char* frame) {
  static char text[1 << 16];
  const int file = open("/proc/self/maps", O_RDONLY | O_CLOEXEC);
  if (file < 0) fail("/proc/self/maps");
  size_t size = 0;
  for (ssize_t count; (count = read(file, text + size, sizeof text - 1 - size)) > 0;) size += size_t(count);
  close(file);
  text[size] = 0;
  char* const heap = static_cast<char*>(sbrk(0));
  for (char* at = text; *at; at = std::strchr(at, '\n') + 1) {
    char* const begin = reinterpret_cast<char*>(std::strtoull(at, &at, 16));
    char* end = reinterpret_cast<char*>(std::strtoull(at + 1, &at, 16));
    if (std::strncmp(at, " rw-p", 5) || begin == reinterpret_cast<char*>(store)) continue;
    const bool isStack = begin <= frame && frame < end;
    if (end == heap) end = endOfHeap();
    if (moment.count == moment.parts.size()) throw std::length_error("too many parts of memory");
    moment.parts[moment.count++] =
        isStack ? Part{frame, size_t(end - frame)} : Part{begin, size_t(end - begin)};
  }
}

void keepMoment(char* frame) {
  if (!store) makeStore();
  Moment* const before = store->latest;
  Moment& moment =
      *new (before ? before->end() : reinterpret_cast<char*>(store + 1)) Moment{.before = before};
  findParts(moment, frame);
  for (int i = 0; i < Moment::files; ++i)
    moment.kept[size_t(i)] = fcntl(Moment::firstFile + i, F_DUPFD_CLOEXEC, Moment::duplicates);
  store->latest = &moment;
  char* at = moment.contents();
  for (size_t i = 0; i < moment.count; ++i) {
    std::memcpy(at, moment.parts[i].begin, moment.parts[i].size);
    at += moment.parts[i].size;
  }
}

void restoreMoment() {
  Moment& moment = *store->latest;
  for (int i = 0; i < Moment::files; ++i) {
    const int file = Moment::firstFile + i, kept = moment.kept[size_t(i)];
    if (kept < 0) {
      close(file);
    } else {
      dup3(kept, file, O_CLOEXEC);
      close(kept);
    }
  }
  char* at = moment.contents();
  for (size_t i = 0; i < moment.count; ++i) {
    std::memcpy(moment.parts[i].begin, at, moment.parts[i].size);
    at += moment.parts[i].size;
  }
}

void answer(const Function<std::string()>& ask) {
  store->isAnswered = false;
  try {
    const std::string answer = ask();
    std::memcpy(store->latest->end(), answer.data(), store->size = answer.size());
    store->isAnswered = true;
  } catch (const std::exception&) {
  }
}

// The stack frames of its callers are restored. Its own lies below them and isn't, so it must not be inlined.
[[gnu::noinline]] void tryOut(const Function<std::string()>& ask) {
  keepMoment(static_cast<char*>(__builtin_frame_address(0)));
  answer(ask);
  restoreMoment();
  asm volatile("");  // keeps the call above from becoming a jump, which would replace this frame
}

}  // namespace

std::optional<std::string> askAndUndo(const Function<std::string()>& ask) {
  tryOut(ask);
  Moment& moment = *store->latest;
  store->latest = moment.before;
  if (!store->isAnswered) return {};
  return std::string(moment.end(), store->size);
}

}  // namespace layer::walk
