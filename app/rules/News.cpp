#include "app/NewsEntry.h"

#include "app/RecordNotation.h"
#include "app/rules/Rule.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "schema/LoginState.h"

namespace layer {

// Rules that send the latest records again, or change them.
namespace {

using Record = Character::Record;

// Sends the latest record of its kind, or the one that is written if there was none yet. At a login it is
// left out if it would tell nothing.
void remember(Character& who, const RuleArguments& arguments, const Record& request) {
  const bool isLogin = request.id == msg::U2GS_SelPlayerEnterGame::id;
  for (const std::string_view written : recordNotation::recordsIn(arguments.at(0))) {
    const Record asNew = recordNotation::record(written);
    const auto known = who.rememberedRecords(asNew);
    for (const Record& news : known) who.tell(news);
    if (known.empty() && !isLogin) who.tell(asNew);
  }
}

// The latest record of its kind, with the fields changed that the text names, also to 0:
// amend(GS2U_OrnamentPosUpdate(m_orn_pos_list [(m_pos 1, m_cast_prop [1])]))
Record amended(const Character& who, std::string_view said) {
  const Record asNew{recordNotation::typeOf(said).id, {}};
  const std::string* latest = who.news().find(recordNotation::record(said));
  const EditableRecord news(latest ? Record{asNew.id, *latest} : asNew);
  news.amend(said);
  return news.packed();
}
void amend(Character& who, const RuleArguments& arguments, const Record&) {
  who.tell(amended(who, arguments.at(0)));
}

// Adds 1 to a number of the latest record, such as the runs of today, or the third argument, times the
// fourth. It never falls below 0. All else that the text says is changed, too:
// count(GS2U_DungeonDragonInfoRet(), m_fightCount, 2)
void count(Character& who, const RuleArguments& arguments, const Record&) {
  who.hear(amended(who, arguments.at(0)));
  const NewsEntry counted(who, arguments[0], arguments.at(1));
  int64_t& number = counted[arguments[1]];
  number =
      std::max<int64_t>(0, math::sum(number, math::product(arguments.number(2, 1), arguments.number(3, 1))));
  who.tell(counted.packed());
}

// Adds a number to a list: enter(GS2U_actionHintData(m_data_list [(m_dataID 1)]), m_buyItem_list, 2)
void addToList(Character& who, const RuleArguments& arguments, const Record&) {
  const NewsEntry changed(who, arguments.at(0), arguments.at(1));
  changed.entry().add(arguments.at(1), arguments.number(2));
  who.tell(changed.packed());
}

// Changes the latest record of its kind, and sends it. Without one it does nothing.
void changeNews(Character& who, std::string_view record, auto change) {
  const Record asked = recordNotation::record(record);
  const std::string* latest = who.news().find(asked);
  if (!latest) return;
  const EditableRecord news({asked.id, *latest});
  who.forgetNews(asked);  // otherwise an update would be joined with it
  change(news);
  who.tell(news.packed());
}

// Sets a number to 0, or to the third argument, wherever it stands, and empties a list of that name. With two
// more arguments only beside another number that has this value:
// anew(GS2U_ActiveExtendDungeonInfo(), m_star, 3, m_dungeonID, 2340001)
void resetNumber(Character& who, const RuleArguments& arguments, const Record&) {
  changeNews(who, arguments.at(0), [&](const EditableRecord& news) {
    news.setAll({arguments.at(1), arguments.number(2)}, {arguments[3], arguments.number(4)});
  });
}

// Removes the entries of a list that begin with these numbers:
// strike(GS2U_GuildAllMemberInfo(), m_member_list, [1002])
void strike(Character& who, const RuleArguments& arguments, const Record&) {
  changeNews(who, arguments.at(0), [&](const EditableRecord& news) {
    news.removeEntries(arguments.at(1), arguments.ids(2));
  });
}

// Sends a ranking in the order of that number, the highest first:
// rank(GS2U_TopRank(m_topPlayers [...]), m_value)
void rank(Character& who, const RuleArguments& arguments, const Record&) {
  const EditableRecord ranking(recordNotation::record(arguments.at(0)));
  ranking.rankEntries(arguments.at(1));
  who.tell(ranking.packed());
}

const Rules rules{
    {"remember", remember}, {"amend", amend},   {"count", count}, {"enter", addToList},
    {"anew", resetNumber},  {"strike", strike}, {"rank", rank},
};

}  // namespace
}  // namespace layer
