#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Value.h"
#include "core/message.h"
#include "headless/Socket.h"

// The latest that a player was told, by kinds of records. An update names only what has changed, so the entries of
// its lists join those of the last one. The list of another shop, or of another type, is other news.
class News {
 public:
  void hear(const headless::Record& record);
  // What was told last about the same as this record; nothing if that never was.
  const std::string* find(const headless::Record& record) const;
  std::string asOfNow(const headless::Record& record) const;  // the same, but what counts down has gone on
  void forget(const headless::Record& record);                // what was told about the same
  static bool isEmpty(const headless::Record& record);        // it only tells what it would be about

 private:
  struct Told {
    uint16_t id;
    std::string about, bytes;
    double at = 0;  // the time
  };
  const Told* latest(const headless::Record& record) const;

  std::vector<Told> all_;
};

// A record that is made from its bytes, to be read and written by the names of its fields.
class Made {
 public:
  explicit Made(const headless::Record& record);
  headless::Record packed() const;

  // The entry that it tells of: the first one in its first list that has any, the record within it, or itself.
  struct Entry {
    const Shape& shape;
    char* at;
    int64_t& operator[](std::string_view field) const;  // a number; throws when there is none
    int64_t& id() const;                                // its first number
    // Of a list within it the entry with that first number, which may be new.
    Entry within(const Field& list, int64_t id) const;
    // The list within it that tells of something, and of what: m_skills [(m_order 2)]
    std::optional<std::pair<const Field*, int64_t>> named() const;
  };
  Entry entry() const;
  // Has that entry stand as the other record tells it; false when it has none of the same first number.
  bool takeEntry(const Made& from) const;
  void join(const Made& before) const;  // has the other's entries, too, but those that it tells anew
  void amend(const Made& known) const;  // says all that the other does, but for what it says itself
  // A number wherever one of that name stands, also in its lists; or only beside another one that is so. A list of
  // that name is empty from then on.
  struct Number {
    std::string_view name;
    int64_t is = 0;
  };
  void setAll(const Number& number, const Number& beside) const;
  void strike(std::string_view list, std::span<const int64_t> entries) const;  // by their first number
  Value::Values list(std::string_view field) const;                            // empty when it has none
  int64_t number(std::string_view field) const;                                // 0

 private:
  friend class News;
  const Field* inner() const;  // where that entry stands; null: it's the record itself
  const RecordType& type_;
  RecordType::Made made_;
};
