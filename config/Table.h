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

// The row that a lookup has found, or nothing. Reading a row that isn't there throws.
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
  // In place of a missing row an empty one: all its numbers are 0, so it has no costs and limits.
  const T& orEmpty() const {
    static const T empty{};
    return found_ ? *found_ : empty;
  }

 private:
  const T* found_;
};

// The key of a row with several key columns, such as "3_17". Build it where it is used, as it can't be
// copied:
//   ShopGoodsData.Get(key(shopId, goodsId))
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

// A config table, whatever its rows are. It is read when it is first used, once in each run of the layer. A
// table without a file has no rows. A row with a mistake is left out, and the log tells the mistake.
class AnyTable : AnyModuleState {
 public:
  // The table "ShopGoodsData", for example; nullptr if no schema has it.
  static AnyTable* named(std::string_view name);

  void load() {
    if (!loaded_) read();
  }
  const Shape& shape() const { return shape_; }
  const void* row(const Value& key);
  std::string missingColumns() const;  // "ID, Name", or "the whole table"

 protected:
  // `path` is the table's module path, "Config/ShopGoodsData". Its first `keyColumns` columns make the key of
  // a row. `rows` is the list that it fills.
  AnyTable(std::string_view path, const Shape& shape, int keyColumns, const ListType& list, void* rows);
  ~AnyTable() = default;

  const void* find(int64_t key);
  const void* find(std::string_view key);

  // The keys, in the order of the rows: a table has either numbers or texts. The other list stays empty.
  std::vector<int64_t> numbers_;
  std::vector<std::string> texts_;

 private:
  void renew() override;
  void read();
  void enterRow(void* row);  // so that find() finds it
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

// What the game's tables lack, a line for each of them: "Item: IconPath, Order", or "Pet: the whole table". A
// column that isn't there reads as 0 or empty, so whoever brings tables that the layer has never met looks here
// first.
std::string whatTablesLack();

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
