#pragma once
#include <algorithm>
#include <cstdint>
#include <source_location>
#include <string_view>
#include <tuple>
#include <vector>

namespace layer {

// Lets features add entries to a list in shared code, each in its own source. All objects of a class that
// derives from this one are in its list:
//
//   struct StrengthHint : Registered<StrengthHint> {
//     explicit StrengthHint(
//         Definition definition, std::source_location at = std::source_location::current());
//   };
//   for (const StrengthHint* hint : StrengthHint::all()) ...
//
// all() is sorted by `order`, then by the source's path, with those of features/ last. So it never depends on
// the linker.
template <class T>
class Registered {
 public:
  Registered(const Registered&) = delete;
  Registered& operator=(const Registered&) = delete;

  static const std::vector<const T*>& all() {
    Enrolled& list = listed();
    if (!list.sorted) {
      std::ranges::stable_sort(list.entries, {}, [](const Registered* entry) {
        const std::string_view path = entry->at_.file_name();
        return std::tuple(entry->order_, path.starts_with("features/"), path);
      });
      list.inOrder.clear();
      for (const Registered* entry : list.entries) list.inOrder.push_back(static_cast<const T*>(entry));
      list.sorted = true;
    }
    return list.inOrder;
  }

 protected:
  explicit Registered(std::source_location at, int64_t order = 0) : at_(at), order_(order) {
    listed().entries.push_back(this);
    listed().sorted = false;
  }
  ~Registered() {
    std::erase(listed().entries, this);
    listed().sorted = false;
  }

 private:
  struct Enrolled {
    std::vector<const Registered*> entries;
    std::vector<const T*> inOrder;
    bool sorted = true;
  };
  static Enrolled& listed() {
    static Enrolled list;
    return list;
  }

  std::source_location at_;
  int64_t order_;
};

}  // namespace layer
