#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Value.h"
#include "core/message.h"
#include "headless/Socket.h"

namespace layer {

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
  struct LatestRecord {
    uint16_t id;
    std::string about, bytes;
    double at = 0;  // the time
  };
  const LatestRecord* latest(const headless::Record& record) const;

  std::vector<LatestRecord> all_;
};

// A record that is made from its bytes, to be read and written by the names of its fields.
class EditableRecord {
 public:
  explicit EditableRecord(const headless::Record& record);
  headless::Record packed() const;

  struct Entry {
    const Shape& shape;
    char* at;
    int64_t& operator[](std::string_view field) const;  // a number; throws when there is none
    int64_t& id() const;                                // its first number
    void add(std::string_view list, int64_t number) const;
    Entry add(std::string_view list) const;  // a new one, in a list of records
  };
  Entry whole() const { return {type_.shape, static_cast<char*>(made_.get())}; }
  // What the other record tells of, each within the one before: the entry that stands first in its lists, which is new
  // if there was none like it. Where it has no lists that is this record itself, if it has such a field, or the record
  // within it, or its first entry.
  std::vector<Entry> entries(const EditableRecord& said, std::string_view field) const;
  // What the text says holds, also a 0, and in entries of lists: those that begin with the same number, or new ones.
  void amend(std::string_view said) const;
  void join(
      const EditableRecord& before) const;  // has the other's entries, too, but those that it tells anew
  // A number wherever one of that name stands, also in its lists; or only beside another one that is so. A list of
  // that name is empty from then on.
  struct FieldValue {
    std::string_view name;
    int64_t is = 0;
  };
  void setAll(const FieldValue& number, const FieldValue& beside) const;
  void removeEntries(std::string_view list, std::span<const int64_t> entries) const;  // by their first number
  void rankEntries(std::string_view number)
      const;  // the entries by that one: the highest comes first, and has the m_rank 1
  Value::Values list(std::string_view field) const;  // empty when it has none
  Value::Values firstList() const;
  int64_t number(std::string_view field) const;  // 0

 private:
  friend class News;
  const RecordType& type_;
  RecordType::Made made_;
};

}  // namespace layer
