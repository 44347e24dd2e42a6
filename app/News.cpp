/*
 * Unpacks records into memory laid out by a Shape, edits them there by field name and packs them
 * again. hear files a record under its kind and its subject, the encoded bytes of the fields that
 * isSubject picks; find, forget and asOfNow look it up by the same pair, so a change to isSubject
 * changes which records replace one another. Numbers are written straight into the unpacked
 * memory, while join, removeEntries and rankEntries turn a list into Values, change these and
 * write them back through a copy of the shape that has only that field.
 */
#include "app/News.h"

#include "app/RecordNotation.h"
#include "core/codec.h"
#include "core/lookUp.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "host/Clock.h"

namespace layer {

using headless::Record;

namespace {

bool isInner(const Field& field) { return field.kind == FieldKind::list || field.kind == FieldKind::record; }
bool holdsRecords(const Field& field) {
  return field.kind == FieldKind::list && field.item->kind == FieldKind::record;
}

// The comparison relies on the order of FieldKind: whatever stands up to u64 counts as a number,
// here as in number() and Entry::operator[].
bool holdsNumbers(const Field& field) {
  return field.kind == FieldKind::list && field.item->kind <= FieldKind::u64;
}

// Whether this field says which of several things the record is about, such as the shop whose goods it lists.
// Only records that hold lists or other records have such a field. It isn't one if the entries of a list
// begin with a field of that name: then it says which entry is chosen. Activities and requests follow rules
// of their own.
bool isSubject(const Shape& shape, const Field& field) {
  if (shape.name == "GS2U_updatePlayerActivityData") return field.name == "m_id";
  if (shape.name.starts_with("U2GS_")) return field.name.ends_with("ID");  // what the request is for
  // With a field shopID beside a list of goods, each shop has a record of its own. A record of
  // plain fields alone has no subject here, so the latest of its kind replaces the one before.
  return !isInner(field) && std::ranges::any_of(shape.fields, isInner) &&
         std::ranges::none_of(
             shape.fields,
             [&](const Field& list) {
               return holdsRecords(list) && list.item->record->fields[0].name == field.name;
             }) &&
         (field.name.ends_with("ID") || field.name.ends_with("_id") || field.name.ends_with("_type") ||
          field.name == "m_type");
}
// Encodes either the subject or all the rest. The chosen fields keep their offsets, so they are
// still read from the right places of the complete record.
std::string bytesOf(const Shape& shape, const void* record, bool ofSubject) {
  std::vector<Field> fields;
  for (const Field& field : shape.fields)
    if (isSubject(shape, field) == ofSubject) fields.push_back(field);
  Shape part = shape;
  // The shape only views these fields, so the vector must live until encode has run.
  part.fields = fields;
  return encode(part, record);
}
std::string subjectOf(const Shape& shape, const void* record) { return bytesOf(shape, record, true); }

// Whether records of that name list only what has changed.
bool isUpdate(std::string_view name) {
  static constexpr std::string_view endings[] = {
      "DataSet",
      "GiftData",
      "LoginData",
      "MapProgress",
      "ReachList",
      "RegisterData",
      "SkillResult",
      "push_eq_info",
      "push_pos_info",
      "push_soul_info",
      "push_grandmaster_info"};
  // clang-format off
  static constexpr std::string_view names[] = {
      "GS2U_BloodInfoSync",
      "GS2U_CardSync",
      "GS2U_DeepHolyPosSync",
      "GS2U_DeepHolySync",
      "GS2U_sendGuildScience",
      "GS2U_sendSutraInfo",
      "GS2U_sendWeddingTaskInfo",
  };
  // clang-format on
  if (name == "GS2U_updatePlayerActivityData") return false;  // it tells all of that activity
  // Without its first letter the word matches both Update and update.
  return name.find("pdate") != name.npos || contains(names, name) ||
         std::ranges::any_of(endings, [=](std::string_view ending) { return name.ends_with(ending); });
}

// Two entries of a list are about the same thing if their first field is equal, or for a few types the first
// 2 or 4.
bool areSameEntry(const Shape& shape, const Value& one, const Value& other) {
  const size_t idFields = shape.name == "DragonFirePlace"                         ? 4
                          : shape.name == "SignDay" || shape.name == "BadgeGoods" ? 2
                                                                                  : 1;
  return std::equal(one.list().begin(), one.list().begin() + idFields, other.list().begin());
}

// All entries of two lists, without those of the first that the second one replaces.
Value joined(const Field& item, const Value& before, const Value& now) {
  // With 1, 2 and 3 before and a new 2 and 4 now, the result is 1, 3, the new 2, 4: a replaced
  // entry moves to the end. If the new list names an entry twice, the later one stays.
  Value::Values all = before.list();
  for (const Value& entry : now.list()) {
    erase_if(all, [&](const Value& other) {
      return item.record ? areSameEntry(*item.record, other, entry) : other.whole() == entry.whole();
    });
    all.push_back(entry);
  }
  return all;
}

}  // namespace

// made_ is built from type_, so type_ has to stay declared before it.
EditableRecord::EditableRecord(const Record& record) : type_(*findRecord(record.id)), made_(type_.make()) {
  decode(record.bytes, type_.shape, made_.get());
}

Record EditableRecord::packed() const { return {type_.id, encode(type_.shape, made_.get())}; }

// The reference leads into the unpacked record, so assigning to it changes the record. Numbers of
// all kinds are held as int64_t there, whatever their size when packed, so one cast serves them
// all.
int64_t& EditableRecord::Entry::operator[](std::string_view name) const {
  const Field* field = shape.find(name);
  if (!field || field->kind > FieldKind::u64) throw std::invalid_argument(str("there is no number ", name));
  return *reinterpret_cast<int64_t*>(at + field->offset);
}

int64_t& EditableRecord::Entry::id() const { return (*this)[shape.fields[0].name]; }

void EditableRecord::Entry::add(std::string_view name, int64_t number) const {
  const Field* list = shape.find(name);
  if (!list || !holdsNumbers(*list)) throw std::invalid_argument(str("there is no list ", name));
  const int64_t count = list->list->size(at + list->offset);
  // The old count is the index of the new last place: a list of 3 grows to 4, and the number goes
  // to index 3.
  static_cast<int64_t*>(list->list->resize(at + list->offset, count + 1))[count] = number;
}
EditableRecord::Entry EditableRecord::Entry::add(std::string_view name) const {
  const Field* list = shape.find(name);
  if (!list || !holdsRecords(*list)) throw std::invalid_argument(str("there is no list ", name));
  const int64_t count = list->list->size(at + list->offset);
  char* first = static_cast<char*>(list->list->resize(at + list->offset, count + 1));
  // Entries lie a stride apart, and the address is worked out from what resize returned, not from
  // an earlier pointer.
  return {*list->item->record, first + count * list->list->stride};
}

// Applies the parts in order, going down into inner records and matching list entries. If one part
// is refused, the changes made by those before it remain.
static void amend(const Shape& shape, char* record, std::string_view said) {
  for (const std::string_view part : recordNotation::partsOf(said)) {
    const Field* field = shape.find(part.substr(0, part.find(' ')));
    // A part without a space has no value; std::min turns npos into the length, as substr would
    // throw beyond the end.
    const std::string_view value = trimmed(part.substr(std::min(part.find(' '), part.size())));
    std::string error;
    if (field && field->kind == FieldKind::record) {
      amend(*field->record, record + field->offset, value);
    } else if (!field || !holdsRecords(*field)) {
      // Wraps the single part as a whole record: m_level 5 in a shape called Pet is read as
      // Pet(m_level 5).
      if (!read(str(shape.name, '(', part, ')'), shape, record, error)) throw std::invalid_argument(error);
    } else {
      const Shape& item = *field->item->record;
      char* list = record + field->offset;
      for (const std::string& entry : recordNotation::itemsIn(value)) {
        const int64_t count = field->list->size(list);
        char* first = static_cast<char*>(field->list->resize(list, count + 1));
        char* added = first + count * field->list->stride;  // to be compared, and to stay if it is new
        if (!read(str(item.name, entry), item, added, error)) throw std::invalid_argument(error);
        for (int64_t i = 0; i < count; ++i)
          if (char* other = first + i * field->list->stride;
              areSameEntry(item, toValue(item, other), toValue(item, added))) {
            // With entries 3 and 5 in the list and a text for 5, that text is first read into a
            // third place, then found equal to the second. The second is amended, so that fields
            // the text doesn't name keep their values, and the list shrinks back to two.
            amend(item, other, entry);
            field->list->resize(list, count);
            break;
          }
      }
    }
  }
}
void EditableRecord::amend(std::string_view said) const {
  layer::amend(type_.shape, static_cast<char*>(made_.get()), said);
}

// Adds to the path the entry to which `said` points by the first entry of its first list, then the one within
// that, and so on.
static void follow(
    std::vector<EditableRecord::Entry>& path, const EditableRecord::Entry& from, const Value& said) {
  for (size_t i = 0; i < from.shape.fields.size(); ++i) {
    const Field& field = from.shape.fields[i];
    // Only the first list that `said` fills is followed; the return below ends the search.
    if (!holdsRecords(field) || said.list()[static_cast<int64_t>(i)].list().empty()) continue;
    const Value& first = said.list()[static_cast<int64_t>(i)].list()[0];
    const Shape& shape = *field.item->record;
    char* list = from.at + field.offset;
    const Value::Values all = toValue(field, list).list();
    const int64_t place =
        std::ranges::find_if(all, [&](const Value& entry) { return areSameEntry(shape, entry, first); }) -
        all.begin();
    // With entries 5 and 7, looking for 9 gives place 2 and grows the list to 3, while looking for
    // 7 gives place 1 and leaves the size at 2.
    char* entries = static_cast<char*>(field.list->resize(list, std::max(all.size(), place + 1)));
    path.push_back({shape, entries + place * field.list->stride});
    // Copies the whole entry, with its inner lists, so the next step down finds what it looks for
    // already there.
    if (place == all.size()) fromValue(first, shape, path.back().at);
    // The entry is passed as a copy, because the next call adds to path, which may move the
    // elements that a reference would point to.
    return follow(path, EditableRecord::Entry(path.back()), first);
  }
}
std::vector<EditableRecord::Entry> EditableRecord::entries(
    const EditableRecord& said, std::string_view name) const {
  std::vector<Entry> path;
  const Value values = toValue(type_.shape, said.made_.get());
  follow(path, whole(), values);
  if (!path.empty()) return path;
  // No list led anywhere. What remains is tried in this order: an inner record that `said` fills,
  // recognised by bytes that differ from a blank one's, then a record or list whose shape has the
  // field, then the first record or list at all.
  const auto blank = type_.make();
  // The inner record in which `said` sets something.
  auto inner = std::ranges::find_if(type_.shape.fields, [&](const Field& field) {
    Shape only = type_.shape;
    only.fields = {&field, 1};
    return field.kind == FieldKind::record && encode(only, said.made_.get()) != encode(only, blank.get());
  });
  if (inner == type_.shape.fields.end())
    inner = std::ranges::find_if(type_.shape.fields, [&](const Field& field) {
      return (field.kind == FieldKind::record && field.record->find(name)) ||
             (holdsRecords(field) && field.item->record->find(name));
    });
  if (inner == type_.shape.fields.end())
    inner = std::ranges::find_if(type_.shape.fields, [](const Field& field) {
      return field.kind == FieldKind::record || holdsRecords(field);
    });
  // A field of the record itself wins over whatever inner part was found above.
  if (type_.shape.find(name) || inner == type_.shape.fields.end()) return {whole()};
  char* at = whole().at + inner->offset;
  if (inner->kind == FieldKind::record) {
    path.push_back({*inner->record, at});
    // The inner record may hold lists of its own, which `said` can point into. The index picks the
    // value that belongs to the same field.
    follow(path, Entry(path[0]), values.list()[inner - type_.shape.fields.begin()]);
    return path;
  }
  // An empty list is given one entry, so that there is something to point to.
  const int64_t count = std::max<int64_t>(inner->list->size(at), 1);
  return {{*inner->item->record, static_cast<char*>(inner->list->resize(at, count))}};
}

void EditableRecord::join(const EditableRecord& before) const {
  for (const Field& field : type_.shape.fields) {
    if (!holdsRecords(field) && !holdsNumbers(field)) continue;
    auto in = [&](const EditableRecord& made) {
      return toValue(field, static_cast<const char*>(made.made_.get()) + field.offset);
    };
    Shape only = type_.shape;
    only.fields = {&field, 1};
    // fromValue expects one value for each field of the shape, hence the list around a single
    // value. Fields that aren't lists of records or numbers are left as the newer record has them.
    fromValue(Value::Values{joined(*field.item, in(before), in(*this))}, only, made_.get());
  }
}

static void setAll(
    const Shape& shape, char* record, const EditableRecord::FieldValue& number,
    const EditableRecord::FieldValue& beside) {
  auto at = [&](std::string_view name) -> int64_t* {
    const Field* field = shape.find(name);
    return field && field->kind <= FieldKind::u64 ? reinterpret_cast<int64_t*>(record + field->offset)
                                                  : nullptr;
  };
  const int64_t* other = at(beside.name);
  // Decided before anything is written, so both arguments may name the same number. Each inner
  // record and entry decides anew from its own fields, even if the one around it didn't match.
  const bool isMeant = beside.name.empty() || (other && *other == beside.is);
  if (int64_t* found = at(number.name); found && isMeant) *found = number.is;
  if (const Field* flag = shape.find(number.name); flag && flag->kind == FieldKind::flag && isMeant)
    *reinterpret_cast<bool*>(record + flag->offset) = number.is;
  for (const Field& field : shape.fields) {
    if (field.kind == FieldKind::record) setAll(*field.record, record + field.offset, number, beside);
    if (field.kind == FieldKind::list && field.name == number.name && isMeant)
      field.list->resize(record + field.offset, 0);
    if (!holdsRecords(field)) continue;
    const int64_t count = field.list->size(record + field.offset);
    // Resizing to the same count changes nothing and is done for the address of the first entry.
    char* item = static_cast<char*>(field.list->resize(record + field.offset, count));
    for (int64_t i = 0; i < count; ++i, item += field.list->stride)
      setAll(*field.item->record, item, number, beside);
  }
}
void EditableRecord::setAll(const FieldValue& number, const FieldValue& beside) const {
  layer::setAll(type_.shape, static_cast<char*>(made_.get()), number, beside);
}

void EditableRecord::removeEntries(std::string_view list, std::span<const int64_t> entries) const {
  Value::Values left = this->list(list);
  erase_if(left, [&](const Value& entry) {
    // In a list of numbers the number itself is the id, in a list of records the first field.
    return contains(entries, entry.isWhole() ? entry.whole() : entry.list()[0].whole());
  });
  Shape only = type_.shape;
  only.fields = {type_.shape.find(list), 1};
  fromValue(Value::Values{Value(left)}, only, made_.get());
}

void EditableRecord::rankEntries(std::string_view number) const {
  const auto field = std::ranges::find_if(type_.shape.fields, [&](const Field& one) {
    return holdsRecords(one) && one.item->record->find(number);
  });
  if (field == type_.shape.fields.end()) throw std::invalid_argument(str("no list has a ", number));
  const Shape& entry = *field->item->record;
  const int64_t place = entry.find(number) - entry.fields.data();
  Value::Values ranked = list(field->name);
  // The sort is stable, so equal entries keep their order, yet each gets a rank of its own: 10,
  // 30, 30 becomes 30, 30, 10 with ranks 1, 2, 3.
  std::ranges::stable_sort(
      ranked, std::greater(), [=](const Value& one) { return one.list()[place].whole(); });
  Shape only = type_.shape;
  only.fields = {&*field, 1};
  fromValue(Value::Values{Value(ranked)}, only, made_.get());
  // The address is fetched only now, after fromValue has written the sorted list.
  char* at =
      static_cast<char*>(field->list->resize(static_cast<char*>(made_.get()) + field->offset, ranked.size()));
  for (int64_t i = 0; i < ranked.size(); ++i) Entry{entry, at + i * field->list->stride}["m_rank"] = i + 1;
}

Value::Values EditableRecord::list(std::string_view name) const {
  const Field* field = type_.shape.find(name);
  if (!field || field->kind != FieldKind::list) return {};
  return toValue(*field, static_cast<const char*>(made_.get()) + field->offset).list();
}

Value::Values EditableRecord::firstList() const {
  const auto field = lookUp(type_.shape.fields, FieldKind::list, &Field::kind);
  return field ? list(field->name) : Value::Values();
}

int64_t EditableRecord::number(std::string_view name) const {
  const Field* field = type_.shape.find(name);
  return field && field->kind <= FieldKind::u64
             ? toValue(*field, static_cast<const char*>(made_.get()) + field->offset).whole()
             : 0;
}

// The first record of a kind and subject is stored as it came. A later one takes its place, and if
// it is an update, it first takes over the earlier entries that it doesn't replace.
void News::hear(const Record& record) {
  const EditableRecord now(record);
  const Shape& shape = now.type_.shape;
  std::string about = subjectOf(shape, now.made_.get());
  const auto before = lookUpIf(
      all_, [&](const LatestRecord& known) { return known.id == record.id && known.about == about; });
  if (!before) return void(all_.push_back({record.id, std::move(about), record.bytes, Clock::Now()}));
  if (isUpdate(shape.name)) now.join(EditableRecord({before->id, before->bytes}));
  before->bytes = now.packed().bytes;
  before->at = Clock::Now();
}

bool News::isEmpty(const Record& record) {
  const EditableRecord news(record);
  const RecordType& type = news.type_;
  // Compares all but the subject with a newly made record, so a list of goods without any goods is
  // empty whichever shop it names.
  return bytesOf(type.shape, news.made_.get(), false) == bytesOf(type.shape, type.make().get(), false);
}

// The pointer leads into all_, so it holds only until hear adds a record or forget removes one.
const News::LatestRecord* News::latest(const Record& record) const {
  const EditableRecord asked(record);
  const std::string about = subjectOf(asked.type_.shape, asked.made_.get());
  for (const LatestRecord& known : all_)
    if (known.id == record.id && known.about == about) return &known;
  return nullptr;
}
const std::string* News::find(const Record& record) const {
  const LatestRecord* found = latest(record);
  return found ? &found->bytes : nullptr;
}
void News::forget(const Record& record) {
  if (const LatestRecord* found = latest(record)) all_.erase(all_.begin() + (found - all_.data()));
}
// Needs a record that was heard before, as the result of latest is used unchecked.
std::string News::asOfNow(const Record& record) const {
  const LatestRecord& found = *latest(record);
  const EditableRecord news({found.id, found.bytes});
  for (const Field& field : news.type_.shape.fields)
    if (field.kind == FieldKind::i64 && field.name.find("ountDown") != field.name.npos) {
      auto& left = *reinterpret_cast<int64_t*>(static_cast<char*>(news.made_.get()) + field.offset);
      // A countdown of 90 heard 30.7 seconds ago gives 60, and after 200 seconds it stays at 0.
      // The stored record isn't changed, or the time since it was heard would be taken off again
      // at the next call.
      left = std::max<int64_t>(left - math::floor(Clock::Now() - found.at), 0);
    }
  return news.packed().bytes;
}

}  // namespace layer
