#pragma once
#include "app/Character.h"

namespace layer {

// Something that the player has been told of, as it is by now, or as the text says when it is new:
// GS2U_PetUpdate(m_pets [(m_pet_id 5)]). Of entries within entries the innermost is meant. Where the text names none, it
// is the part that has this field.
class NewsEntry {
 public:
  NewsEntry(const Character& who, std::string_view text, std::string_view field = {});

  int64_t& operator[](std::string_view field) const { return entry()[field]; }  // throws when there is none
  const EditableRecord::Entry& entry() const { return path_.back(); }
  std::vector<int64_t> key() const;                 // the first numbers of all entries on the way
  std::string value(std::string_view field) const;  // as text; "all" is the whole entry
  Character::Record packed() const { return news_.packed(); }

 private:
  NewsEntry(const std::string* told, const Character::Record& asNew, std::string_view field);

  EditableRecord news_;
  std::vector<EditableRecord::Entry> path_;
};

}  // namespace layer
