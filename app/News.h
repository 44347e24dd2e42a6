#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Value.h"
#include "core/message.h"
#include "headless/Socket.h"

namespace layer {

// The latest record of each kind that the player was sent. Where a kind has one record for each shop, type or
// the like, one is kept for each of these. An update names only what has changed, so the entries of its lists
// are added to the earlier ones.
class News {
 public:
  void hear(const headless::Record& record);
  // The bytes of the latest record of the same kind and subject; nullptr if there was none yet.
  const std::string* find(const headless::Record& record) const;
  std::string asOfNow(const headless::Record& record) const;  // the same, with countdowns as they are by now
  void forget(const headless::Record& record);  // drops the latest record of the same kind and subject
  static bool isEmpty(const headless::Record& record);  // nothing is set but the id of its subject

 private:
  struct LatestRecord {
    uint16_t id;
    std::string about, bytes;
    double at = 0;  // when it was sent
  };
  const LatestRecord* latest(const headless::Record& record) const;

  std::vector<LatestRecord> all_;
};

// A record unpacked from its bytes, whose fields are read and written by name.
class EditableRecord {
 public:
  explicit EditableRecord(const headless::Record& record);
  headless::Record packed() const;

  struct Entry {
    const Shape& shape;
    char* at;
    int64_t& operator[](std::string_view field) const;  // the number of that name; throws when there is none
    int64_t& id() const;                                // its first number
    void add(std::string_view list, int64_t number) const;
    Entry add(std::string_view list) const;  // adds an entry to a list of records
  };
  Entry whole() const { return {type_.shape, static_cast<char*>(made_.get())}; }
  // The entry of this record that `said` points to, with those that enclose it, the outermost first. `said`
  // names each by the first entry of its lists; one that is missing here is added. Without lists it points to
  // this record itself if that has `field`, else to the record within it, or the first entry of its list.
  std::vector<Entry> entries(const EditableRecord& said, std::string_view field) const;
  // Changes the fields that the text names, also to 0. An entry of a list changes the one with the same id,
  // or is added.
  void amend(std::string_view said) const;
  // Adds the entries of the earlier record that this one doesn't replace.
  void join(const EditableRecord& before) const;
  // Sets all numbers of that name to a value, also in lists and inner records, and empties lists of that
  // name. With `beside` only where another number has the value given there.
  struct FieldValue {
    std::string_view name;
    int64_t is = 0;
  };
  void setAll(const FieldValue& number, const FieldValue& beside) const;
  // Removes the entries of a list whose id is among these.
  void removeEntries(std::string_view list, std::span<const int64_t> entries) const;
  // Sorts the first list that has this number by it, the highest first, and numbers its entries in m_rank.
  void rankEntries(std::string_view number) const;
  Value::Values list(std::string_view field) const;  // empty when it has none
  Value::Values firstList() const;
  int64_t number(std::string_view field) const;  // 0 when it has none

 private:
  friend class News;
  const RecordType& type_;
  RecordType::Made made_;
};

}  // namespace layer
