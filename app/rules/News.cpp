#include "app/NewsEntry.h"

#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "schema/LoginState.h"

namespace layer {

// What the player has been told, and how that changes.
namespace {

using Record = Character::Record;

// As the player was told last, or as it is written when that never was. At a login what would tell nothing waits.
void remember(Character& who, const RuleArguments& arguments, const Record& request) {
  const bool isLogin = request.id == msg::U2GS_SelPlayerEnterGame::id;
  for (const std::string_view one : recordNotation::recordsIn(arguments.at(0))) {
    const Record asNew = recordNotation::record(one);
    const auto told = who.rememberedRecords(asNew);
    for (const Record& news : told) who.tell(news);
    if (told.empty() && !isLogin) who.tell(asNew);
  }
}

// What the record says holds from now on, also where that is 0; all else that the player was told there stays:
// amend(GS2U_OrnamentPosUpdate(m_orn_pos_list [(m_pos 1, m_cast_prop [1])]))
Record amended(const Character& who, std::string_view said) {
  const Record asNew{recordNotation::typeOf(said).id, {}};
  const std::string* told = who.news().find(recordNotation::record(said));
  const EditableRecord news(told ? Record{asNew.id, *told} : asNew);
  news.amend(said);
  return news.packed();
}
void amend(Character& who, const RuleArguments& arguments, const Record&) {
  who.tell(amended(who, arguments.at(0)));
}

// One more, or so many, in a number that the player was told, such as the runs of today; with a fourth number that many
// times. It never goes below 0. What else the record says holds, too: count(GS2U_DungeonDragonInfoRet(), m_fightCount, 2)
void count(Character& who, const RuleArguments& arguments, const Record&) {
  who.hear(amended(who, arguments.at(0)));
  const NewsEntry counted(who, arguments[0], arguments.at(1));
  int64_t& number = counted[arguments[1]];
  number =
      std::max<int64_t>(0, math::sum(number, math::product(arguments.number(2, 1), arguments.number(3, 1))));
  who.tell(counted.packed());
}

// One more number in a list: enter(GS2U_actionHintData(m_data_list [(m_dataID 1)]), m_buyItem_list, 2)
void addToList(Character& who, const RuleArguments& arguments, const Record&) {
  const NewsEntry told(who, arguments.at(0), arguments.at(1));
  told.entry().add(arguments.at(1), arguments.number(2));
  who.tell(told.packed());
}

// Changes what was told last about the same, and says so.
void changeNews(Character& who, std::string_view record, auto change) {
  const Record asked = recordNotation::record(record);
  const std::string* told = who.news().find(asked);
  if (!told) return;
  const EditableRecord news({asked.id, *told});
  who.unlearn(asked);  // an update would join it
  change(news);
  who.tell(news.packed());
}

// A number wherever it stands is 0 again, or what is written, and a list is empty; or only beside another number:
// anew(GS2U_ActiveExtendDungeonInfo(), stars, 3, dungeonId, 2340001)
void resetNumber(Character& who, const RuleArguments& arguments, const Record&) {
  changeNews(who, arguments.at(0), [&](const EditableRecord& news) {
    news.setAll({arguments.at(1), arguments.number(2)}, {arguments[3], arguments.number(4)});
  });
}

// Entries that begin with these numbers are there no more: strike(GS2U_GuildAllMemberInfo(), m_member_list, [1002])
void strike(Character& who, const RuleArguments& arguments, const Record&) {
  changeNews(who, arguments.at(0), [&](const EditableRecord& news) {
    news.removeEntries(arguments.at(1), arguments.ids(2));
  });
}

// Who has most stands first, whatever the order in which they are written: rank(GS2U_TopRank(m_topPlayers [...]), m_value)
void rank(Character& who, const RuleArguments& arguments, const Record&) {
  const EditableRecord told(recordNotation::record(arguments.at(0)));
  told.rankEntries(arguments.at(1));
  who.tell(told.packed());
}

const Rules rules{
    {"remember", remember}, {"amend", amend},   {"count", count}, {"enter", addToList},
    {"anew", resetNumber},  {"strike", strike}, {"rank", rank},
};

}  // namespace
}  // namespace layer
