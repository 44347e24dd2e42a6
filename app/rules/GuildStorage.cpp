#include "app/rules/Rule.h"
#include "core/lookUp.h"
#include "features/guild/GuildManagerPrivate.h"
#include "schema/EquipManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/player/Currencies.h"

namespace layer {
namespace {

using Record = Character::Record;

// The guild's storage: store(0, [61]) leaves pieces there for points, 1 takes them for points, 2 throws them
// away. Afterwards the storage is cleared of pieces up to the grade that the guild has set, for points, too.
void store(Character& who, const RuleArguments& arguments, const Record&) {
  using namespace GuildManager;
  enum { leave, take };
  auto score = [&](int64_t count) {
    constexpr int64_t type = 23;
    const Cost cost{type, std::abs(count)};
    if (count < 0) who.pay({cost});
    else who.gain({cost});
  };
  const int64_t deed = arguments.number(0);
  auto storage = who.latest<msg::GS2U_SendGuildBagData>();
  const auto own = who.latest<msg::GS2U_EqUpdate>();
  for (int64_t id : arguments.ids(1)) {
    const auto& from = deed == leave ? own.m_eqs : storage.m_guildBag_list;
    const auto found = lookUp(from, id, &msg::EquipPiece::m_equid);
    if (!found || (deed == leave && !who.findStack(id))) continue;
    const msg::EquipPiece piece = *found;
    if (deed == leave) {
      who.dropStack(id);
      score(donationScore(gradeOf(piece)));
      storage.m_guildBag_list.push_back(piece);
      continue;
    }
    erase_if(storage.m_guildBag_list, [=](const auto& other) { return other.m_equid == id; });
    if (deed != take) continue;
    score(-exchangeScore(gradeOf(piece)));
    who.tell(msg::GS2U_EqUpdate{{piece}});
    who.changeBag(BagType::BagNormal, {{id, piece.m_cfg_id, 1}});
  }

  // Up to this grade pieces are cleared away.
  const auto most = who.latest<msg::GS2U_GuildDepotAutoClearStateSync>();
  erase_if(storage.m_guildBag_list, [&](const msg::EquipPiece& piece) {
    const Grade grade = gradeOf(piece);
    const bool isLow = most.m_enable && grade.order <= most.m_order && grade.quality <= most.m_chara &&
                       grade.star <= most.m_star;
    if (isLow) score(clearingScore(grade));
    return isLow;
  });
  who.tell(storage);
}

const Rules rules{{"store", store}};

}  // namespace
}  // namespace layer
