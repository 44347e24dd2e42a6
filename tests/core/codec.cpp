/*
 * Turns records into bytes, host values and text and back, and checks that they come back
 * unchanged and that damaged input is refused. The functions follow the Shape of a record, its
 * table of fields, so the tests can also run them with a changed shape or over every known record.
 * Input that can't be read makes decode(), fromValue() and read() return false, while encode()
 * throws if a number doesn't fit its field.
 */
#include "core/codec.h"

#include <gtest/gtest.h>

#include <deque>

#include "schema/MSG_LS2GS.h"
#include "schema/MSG_LS2User.h"
#include "schema/MSG_xy.h"

using namespace layer;

namespace {

using namespace std::string_literals;

// Values at the edges: a negative number, one above INT32_MAX that still fits 32 bits without a
// sign, and the largest of 16 bits. Rows left at their defaults and an empty list are in it, too.
const msg::GS2U_AEquipList equipment{
    .m_aequips1 =
        {{.m_aequip_uid = -1, .m_cfg_id = 4'000'000'000, .m_rand_props = {{.m_index = 65535}, {}}}, {}},
    .m_aequips2 = {}};

// Decodes into a fresh record, so that a field which either direction forgot keeps its default and
// the comparison fails.
template <class Record>
Record again(const Record& record) {
  Record result;
  EXPECT_TRUE(decode(encode(record), result));
  return result;
}

TEST(Codec, RecordsComeBackAsTheyWere) {
  EXPECT_EQ(again(equipment), equipment);
  // 300 characters need more than one byte for their length, and INT32_MIN is the lowest number of
  // 32 bits.
  msg::LS2GS_UserReadyToLogin login{
      .m_account = std::string(300, 'x'), .m_identity = INT32_MIN, .m_isTestAccount = true};
  EXPECT_EQ(again(login), login);
  msg::GS2LS_data data{.m_type = 255, .m_value = -0.1};
  EXPECT_EQ(again(data), data);
  msg::U2LS_NewServerTime none;
  EXPECT_TRUE(encode(none).empty());
  EXPECT_TRUE(decode({}, none)) << "an empty view may point at nothing";
}

TEST(Codec, TheBytesOfARecordAreThoseThatServersKnow) {
  msg::LS2U_LoginHistory history{
      .m_infoList = {{.m_serverid = 0x102, .m_name = "ab", .m_level = 3, .m_career = -2}}};
  // The lowest byte of a number comes first. A list is its count, 1, and then each row behind its
  // own length: 0x12 is 18, made of 2 for m_serverid, 4 + 2 for m_name, 4 each for m_level and the
  // unset m_headid, and 2 for m_career. Without the s the text would end at the first zero byte.
  EXPECT_EQ(
      encode(history),
      "\1\0\0\0"
      "\x12\0\0\0"
      "\x02\x01"
      "\2\0\0\0ab"
      "\3\0\0\0"
      "\0\0\0\0"
      "\xfe\xff"s);
}

TEST(Codec, CutBytesAreRefused) {
  std::string bytes = encode(equipment);
  // Starts at 0: even empty input is refused, because the counts of the two lists are needed.
  for (size_t size = 0; size < bytes.size(); ++size) {
    std::string cut(bytes, 0, size);  // its own memory, so that reading past the end shows
    msg::GS2U_AEquipList record;
    EXPECT_FALSE(decode(cut, record)) << size;
  }
}

// Makes the schemas of a newer server, which has one more field behind the last of each record.
class Newer {
 public:
  // Extends the records and list items below this shape as well, by calling itself through the
  // private of(). The result refers to memory of this object and must not outlive it. A shape
  // needs at least one field, as the last one is copied.
  const Shape& of(Shape shape) {
    auto& fields = fields_.emplace_back();
    for (const Field& field : shape.fields) fields.push_back(of(field));
    // The copy keeps the offset of the last field, so encode() finds a real value for it in a
    // record of the known type.
    fields.push_back(fields.back());
    shape.fields = fields;
    return shapes_.emplace_back(shape);
  }

 private:
  Field of(Field field) {
    if (field.record) field.record = &of(*field.record);
    if (field.item) field.item = &items_.emplace_back(of(*field.item));
    return field;
  }

  // Deques, because emplace_back() leaves references to their elements valid: of() still holds its
  // fields while it calls itself, and finished shapes refer to fields and to one another.
  std::deque<std::vector<Field>> fields_;
  std::deque<Field> items_;
  std::deque<Shape> shapes_;
};

TEST(Codec, WhatNewerServersTellBesidesIsPassedOver) {
  Newer schemas;
  const Shape &known = equipment.type.shape, &newer = schemas.of(known);
  msg::GS2U_AEquipList fromBytes, fromValues;
  EXPECT_TRUE(decode(encode(newer, &equipment), known, &fromBytes));
  EXPECT_EQ(fromBytes, equipment);
  EXPECT_TRUE(fromValue(toValue(newer, &equipment), known, &fromValues));
  EXPECT_EQ(fromValues, equipment);
}

TEST(Codec, ALengthThatLiesIsRefused) {
  const std::string bytes = encode(msg::LS2U_LoginHistory{.m_infoList = {{.m_name = "ab"}, {}}});
  // The count takes bytes 0 to 3 and the first row's length 4 to 7. Behind m_serverid's two bytes
  // stands the name's length, at 8 + 2 = 10. The row has 18 bytes, so the next one starts at 8 +
  // 18 = 26.
  const size_t firstRow = 4, firstName = 10, secondRow = 26;
  ASSERT_EQ(bytes.substr(secondRow), "\x10\0\0\0"s + std::string(16, '\0'));
  struct Case {
    size_t at;
    uint32_t length;
  };
  // The true lengths are 18, 2 and 16. A longer row is allowed in itself, but 19 takes one byte of
  // the next row's length, which is then read as 0 and is too short.
  for (auto [at, length] :
       {Case{firstRow, 0}, Case{firstRow, 15}, Case{firstRow, 17}, Case{firstRow, 19},
        Case{firstRow, UINT32_MAX}, Case{firstName, 3}, Case{secondRow, 15}, Case{secondRow, 17},
        Case{secondRow, UINT32_MAX}}) {
    std::string lies = bytes;
    std::memcpy(&lies[at], &length, sizeof length);
    msg::LS2U_LoginHistory record;
    EXPECT_FALSE(decode(lies, record)) << at << ": " << length;
  }
}

TEST(Codec, ACountThatCannotBeTrueTakesNoMemory) {
  msg::GS2U_AEquipList record;
  // Claims 4,294,967,295 rows with four bytes left. The count has to be compared with what is left
  // before the list grows.
  EXPECT_FALSE(decode("\xff\xff\xff\xff\0\0\0\0"s, record));
  EXPECT_TRUE(record.m_aequips1.empty());
  msg::U2LS_LoginHistory text;
  EXPECT_FALSE(decode(
      "\xff\xff\xff\x7f"
      "abc"s,
      text));
}

// Whatever bytes arrive, nothing reads past their end. If they count as a record, writing it gives the same
// bytes, except for those that were passed over.
TEST(Codec, NoBytesHarmIt) {
  // A fixed start makes each run the same. The product wraps round, as unsigned numbers may, and
  // the upper bits are taken because the lower ones of such a generator repeat soon.
  uint64_t state = 1;
  auto random = [&] {
    return static_cast<uint32_t>((state = state * 6364136223846793005 + 1442695040888963407) >> 33);
  };
  int taken = 0;
  for (int id = 1; id < 65536; ++id) {
    const RecordType* type = findRecord(static_cast<uint16_t>(id));
    for (int round = 0; type && round < 200; ++round) {
      auto record = type->make(), copy = type->make();
      // Gives each list of the record up to two items, so that there are nested rows whose lengths
      // can be spoilt.
      for (const Field& field : type->shape.fields)
        if (field.list) field.list->resize(static_cast<char*>(record.get()) + field.offset, random() % 3);
      std::string bytes = encode(type->shape, record.get());
      bytes.append(random() % 2 * (random() % 40), '\0');
      // Changes up to seven bytes, in three of four cases to a small number from 0 to 7: with
      // small counts and lengths more of the input still decodes.
      for (int changes = static_cast<int>(random() % 8); changes && !bytes.empty(); --changes)
        bytes[random() % bytes.size()] = static_cast<char>(random() % 4 ? random() % 8 : random());
      if (!decode(bytes, type->shape, record.get())) continue;
      ++taken;
      std::string text = show(type->shape, record.get()), error;
      EXPECT_TRUE(read(text, type->shape, copy.get(), error)) << text << error;
      EXPECT_EQ(show(type->shape, copy.get()), text);
      bool anyFlag = text.find("true") != text.npos;  // any byte but 0 is read as true, and written as 1
      const std::string known = encode(type->shape, record.get());
      EXPECT_TRUE(anyFlag || known.size() < bytes.size() || known == bytes) << text;
    }
  }
  // Without this the test would also pass if decode() refused everything.
  EXPECT_GT(taken, 1000);
}

TEST(Codec, ANumberThatDoesNotFitIsNotSent) {
  // Numbers beyond their fields: a negative one for a field without a sign, 256 for one byte, 2^32
  // for four, and 1e39, where a float ends at about 3.4e38.
  EXPECT_THROW(encode(msg::LS2GS_setFuncSwitch{.m_funcID = -1}), std::out_of_range);
  EXPECT_THROW(encode(msg::LS2GS_setFuncSwitch{.m_flag = 256}), std::out_of_range);
  EXPECT_THROW(encode(msg::GS2U_AFCreateRoomRet{.m_err_code = int64_t{1} << 32}), std::out_of_range);
  EXPECT_THROW(encode(msg::C2S_PlayerUseSkill{.m_angleX = 1e39}), std::out_of_range);
  EXPECT_THROW(encode(msg::GS2LS_data{.m_value = NAN}), std::out_of_range);
}

TEST(Codec, RecordsShowAsTextWithoutTheirSecrets) {
  msg::LS2U_LoginHistory history{.m_infoList = {{.m_name = "a \"b\"\n\x01"}, {.m_career = 7}}};
  EXPECT_EQ(
      show(history),
      "LS2U_LoginHistory(m_infoList [(m_serverid 0, m_name \"a \\\"b\\\"\\n\\x01\", m_level 0, m_headid 0, "
      "m_career 0), (m_serverid 0, m_name \"\", m_level 0, m_headid 0, m_career 7)])");
  std::string login = show(msg::U2LS_Login{.m_platformAccount = "me", .m_accessToken = "token"});
  EXPECT_NE(login.find("m_platformAccount \"me\""), login.npos);
  EXPECT_NE(login.find("m_accessToken (hidden)"), login.npos);
}

TEST(Codec, TextsMayLeaveFieldsOutButNotInventThem) {
  msg::LS2U_LoginHistory history;
  std::string error;
  auto readInto = [&](std::string_view text) {
    return read(text, msg::LS2U_LoginHistory::type.shape, &history, error);
  };
  EXPECT_TRUE(readInto(" LS2U_LoginHistory ( m_infoList [ (m_name \"x\\x41\") ,(m_level -5)] ) ")) << error;
  EXPECT_EQ(history, (msg::LS2U_LoginHistory{.m_infoList = {{.m_name = "xA"}, {.m_level = -5}}}));

  for (auto [text, complaint] :
       {std::pair{"U2LS_Logout()", "expected LS2U_LoginHistory"},
        std::pair{"LS2U_LoginHistory(m_list [])", "no field m_list"},
        std::pair{"LS2U_LoginHistory(m_infoList [(m_career 40000)])", "doesn't fit"},
        std::pair{"LS2U_LoginHistory(m_infoList [(m_name \"x)])", "closing quote"},
        std::pair{"LS2U_LoginHistory(m_infoList [(m_name \"\\x", "hex"},
        std::pair{"LS2U_LoginHistory(m_infoList [", "at the end"},
        std::pair{"LS2U_LoginHistory() and more", "left over"}}) {
    EXPECT_FALSE(readInto(text)) << text;
    EXPECT_NE(error.find(complaint), error.npos) << text << ": " << error;
  }
}

TEST(Codec, HostsThatKnowTheSchemasGetValues) {
  const Shape& shape = msg::GS2U_AEquipList::type.shape;
  msg::GS2U_AEquipList copy;
  Value values = toValue(shape, &equipment);
  // Values stand in the order of the fields, without names: the first list, its first row, and
  // there the second field, m_cfg_id.
  EXPECT_EQ(values.list()[0].list()[0].list()[1].whole(), 4'000'000'000);
  EXPECT_TRUE(fromValue(values, shape, &copy));
  EXPECT_EQ(copy, equipment);
  // Refused are a number where a list belongs and, below, one value for two fields.
  EXPECT_FALSE(fromValue(Value::Values{5, Value::Values()}, shape, &copy));
  EXPECT_FALSE(fromValue(Value::Values{Value::Values()}, shape, &copy));
}

TEST(Codec, SchemasHaveTheNotationOfTheHost) {
  // Behind the names stands one sign for each field's type, in the same order: here z for
  // m_account and i for m_identity.
  EXPECT_EQ(notation(msg::U2LS_Logout::type.shape).fields, "m_account,m_identity,zi");
  EXPECT_EQ(notation(msg::U2LS_NewServerTime::type.shape).fields, "");

  Notation list = notation(msg::GS2U_AEquipList::type.shape);
  // A $ marks a list. Its sign is the number of its entry, counted from 1, so the 2 of m_aequips2
  // leads to entries[1].
  EXPECT_EQ(list.fields, "$m_aequips1,$m_aequips2,12");
  ASSERT_EQ(list.entries.size(), 2u);
  EXPECT_EQ(
      list.entries[1].fields,
      "m_aequip_uid,m_cfg_id,m_intensity_level,m_intensity_exp,m_intensity_t_exp,$m_rand_props,LISII1");
  EXPECT_EQ(list.entries[1].entries[0].fields, "m_index,m_value,m_character,m_p_index,SLBI");
  EXPECT_EQ(notation(msg::C2S_PlayerSkillBuff::type.shape).entries[0].list, "L");
}

}  // namespace
