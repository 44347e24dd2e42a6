#pragma once
#include <charconv>
#include <string>
#include <unordered_map>
#include <vector>

#include "core/ModuleState.h"
#include "core/Schema.h"
#include "core/callFeature.h"

namespace layer {

[[noreturn]] void throwNothingFound();

// What a lookup found, or nothing. Reading through nothing throws.
template <class T>
class LookupResult {
 public:
  LookupResult(const T* found = nullptr) : found_(found) {}
  explicit operator bool() const { return found_; }
  const T& operator*() const { return *operator->(); }
  const T* operator->() const {
    if (!found_) throwNothingFound();
    return found_;
  }
  const T& orEmpty() const {  // a missing row as one without costs and limits
    static const T empty{};
    return found_ ? *found_ : empty;
  }

 private:
  const T* found_;
};

// The key of a row, "3_17". Build it where it is used: ShopGoodsData.Get(key(shopId, goodsId))
template <size_t size>
class KeyText {
 public:
  template <std::integral... Part>
  explicit KeyText(Part... parts) {
    ((end_ = std::to_chars(end_, std::end(text_), static_cast<int64_t>(parts)).ptr, *end_++ = '_'), ...);
    --end_;
  }
  KeyText(const KeyText&) = delete;
  operator std::string_view() const { return {text_, end_}; }

 private:
  char text_[size];
  char* end_ = text_;
};
template <std::integral... Part>
requires(sizeof...(Part) > 0)
KeyText<21 * sizeof...(Part)> key(Part... parts) {
  return KeyText<21 * sizeof...(Part)>(parts...);
}

// A config table of any kind of row. It is read on first use, once in each run of the layer. A table that is
// missing has no rows; one that is malformed lacks the rows in which the log tells a mistake.
class AnyTable : AnyModuleState {
 public:
  static AnyTable* named(std::string_view name);  // "ShopGoodsData"; nullptr when no schema has it

  void load() {
    if (!loaded_) read();
  }
  const Shape& shape() const { return shape_; }
  const void* row(const Value& key);

 protected:
  // `path` is its module path, "Config/ShopGoodsData". The first columns make its key.
  AnyTable(std::string_view path, const Shape& shape, int keyColumns, const ListType& list, void* rows);
  ~AnyTable() = default;

  const void* find(int64_t key);
  const void* find(std::string_view key);

  std::vector<int64_t> numbers_;  // the keys, in the order of the rows; the other list is empty
  std::vector<std::string> texts_;

 private:
  void renew() override;
  void read();
  void enterRow(void* row);  // into the index
  void clear();

  Module module_;
  const Shape& shape_;
  const int keyColumns_;
  const ListType& list_;
  void* const rows_;
  bool loaded_ = false;
  std::unordered_map<int64_t, const void*> byNumber_;
  std::unordered_map<std::string_view, const void*> byText_;
};

template <class Row, class Key>
class Table final : public AnyTable {
  static constexpr bool byNumber = std::is_same_v<Key, int64_t>;

 public:
  Table(std::string_view path, const Shape& shape, int keyColumns)
      : AnyTable(path, shape, keyColumns, listOf<Row>, &rows_) {}

  LookupResult<Row> Get(std::conditional_t<byNumber, int64_t, std::string_view> key) {
    return static_cast<const Row*>(find(key));
  }
  const std::vector<Key>& keys() {
    load();
    if constexpr (byNumber) return numbers_;
    else return texts_;
  }
  const List<Row>& rows() {
    load();
    return rows_;
  }

 private:
  List<Row> rows_;
};

}  // namespace layer
