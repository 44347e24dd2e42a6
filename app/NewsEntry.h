#pragma once
#include "app/Character.h"

namespace layer {

// An entry in the records that the player was sent, with its latest values. The text names the record and the
// entry, of entries within entries the innermost: GS2U_PetUpdate(m_pets [(m_pet_id 5)]). What was never sent
// has the values that the text gives. A text that names no entry means the part of the record that has
// `field`.
class NewsEntry {
 public:
  NewsEntry(const Character& who, std::string_view text, std::string_view field = {});

  int64_t& operator[](std::string_view field) const { return entry()[field]; }  // throws when there is none
  const EditableRecord::Entry& entry() const { return path_.back(); }
  std::vector<int64_t> key() const;  // the ids of the entry and of those that enclose it, the outermost first
  std::string value(std::string_view field) const;  // a field as text; "all" gives the whole entry
  Character::Record packed() const { return news_.packed(); }

 private:
  NewsEntry(const std::string* latest, const Character::Record& asNew, std::string_view field);

  EditableRecord news_;
  std::vector<EditableRecord::Entry> path_;
};

}  // namespace layer
