/*
 * Keeps the attributes sorted by id, with one entry for each. Every write goes through `of`, which
 * finds or inserts the entry, so values added under the same id sum up.
 */
#include "shared/attributes/PropertyList.h"

#include "config/columns.h"
#include "core/textAndNumbers.h"

namespace layer {

PropertyList::PropertyList(std::initializer_list<Property> properties) {
  for (const Property& property : properties) add(property.id, property.value);
}

double PropertyList::operator[](int64_t id) const {
  auto at = place(id);
  return at != end() && at->id == id ? at->value : 0;
}

void PropertyList::add(const PropertyList& other) {
  for (const Property& property : other) add(property.id, property.value);
}

void PropertyList::addRows(const List<List<int64_t>>& rows, double share) {
  for (const auto& [id, value] : rowsOf<2>(rows)) add(id, math::share(value, share));
}

PropertyList::const_iterator PropertyList::place(int64_t id) const {
  // Gives the first entry whose id isn't smaller, which may be another id or the end; callers
  // check both.
  return std::lower_bound(begin(), end(), id, [](const Property& p, int64_t id) { return p.id < id; });
}

double& PropertyList::of(int64_t id) {
  auto at = place(id);
  // The reference holds only until the next insertion.
  if (at != end() && at->id == id) return const_cast<double&>(at->value);
  return properties_.insert(at, {id, 0})->value;
}

}  // namespace layer
