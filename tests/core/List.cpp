#include <gtest/gtest.h>

#include "core/List.h"

using namespace layer;

namespace {

// The same steps on a List and on a vector must give the same items, both for short lists, which need no
// memory of their own, and for long ones.
template <class T, class Make>
void matchesVector(Make make) {
  List<T> list;
  std::vector<T> vector;
  auto same = [&] { return std::ranges::equal(list, vector); };
  uint32_t random = 7;
  for (int step = 0; step < 4000; ++step) {
    random = random * 1664525 + 1013904223;
    int64_t at = vector.empty() ? 0 : int64_t(random >> 8) % int64_t(vector.size());
    switch (random >> 29) {
      case 0:
      case 1: {
        list.push_back(make(step)), vector.push_back(make(step));
        break;
      }
      case 2:
        list.insert(list.begin() + at, make(step)), vector.insert(vector.begin() + at, make(step));
        break;
      case 3:
        if (!vector.empty()) list.erase(list.begin() + at), vector.erase(vector.begin() + at);
        break;
      case 4:
        if (!vector.empty()) list.push_back(list[at]), vector.push_back(T(vector[size_t(at)]));
        break;
      case 5: {
        List<T> copy = list;
        list.clear();
        list = std::move(copy);
        break;
      }
      case 6: list.resize(at), vector.resize(size_t(at)); break;
      case 7: list = List<T>(list.begin(), list.end()); break;
    }
    ASSERT_TRUE(same()) << "step " << step;
  }
}

TEST(Lists, BehaveAsAVector) {
  matchesVector<int64_t>([](int step) { return int64_t{step}; });
  matchesVector<std::string>([](int step) { return std::string(size_t(step % 40), 'x'); });
}

TEST(Lists, ThrowPastTheirEnd) {
  List<int64_t> list{1, 2};
  EXPECT_THROW(list[2], std::out_of_range);
  EXPECT_THROW(list[-1], std::out_of_range);
  EXPECT_THROW(List<int64_t>().back(), std::out_of_range);
  EXPECT_THROW(List<int64_t>().pop_back(), std::out_of_range);
}

// Counts the objects that are alive. With untilThrown 2, the second constructor from then on throws.
struct Counted {
  static inline int64_t alive = 0, untilThrown = 0;
  Counted() { begin(); }
  Counted(const Counted&) { begin(); }
  Counted(Counted&&) noexcept { ++alive; }
  Counted& operator=(const Counted&) = default;
  ~Counted() { --alive; }

 private:
  static void begin() {
    if (--untilThrown == 0) throw std::runtime_error("no more");
    ++alive;
  }
};

TEST(Lists, HoldNothingThatCouldNotBeMade) {
  const Counted one;
  // A short list, which needs no memory of its own, and a long one.
  for (int64_t size : {2, 60}) {
    List<Counted> list(size);
    auto fails = [&](auto changes) {
      Counted::untilThrown = 2;
      EXPECT_THROW(changes(), std::runtime_error);
      EXPECT_EQ(list.size(), Counted::alive - 1);
    };
    fails([&] { list.push_back(one), list.push_back(one); });
    fails([&] { std::ignore = List<Counted>(list); });
    fails([&] { list.resize(size + 9); });
  }
  EXPECT_EQ(Counted::alive, 1);
}

}  // namespace
