/*
 * Keeps the player's talismans, the seats they are worn in and their bonds as the server reports
 * them, and works out costs, attributes and battle values from these and the config tables. Server
 * messages go through the handlers into the state, and then the changed event is sent. Requests
 * don't touch the state themselves; it changes when the reply arrives. Config rows are looked up
 * by a pair such as item and level, and a missing row counts as an empty one. The marks for new
 * talismans are kept on the device instead.
 */
#include "shared/talismans/TalismanManager.h"

#include <array>
#include <map>
#include <memory>

#include "config/columns.h"
#include "core/Module.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/Icons.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/ItemDisplay/Names.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/player/PlayerTabs.h"

namespace layer {

using ScriptCallHost::phrase;

namespace TalismanManager {
namespace {

using ActiveBond = msg::GS2U_SutraFetter::FetterIDList;

// There is one seat for each type. Level and exp belong to the seat, so they stay when another
// talisman is put on or the seat is emptied. A worn of 0 means an empty seat.
struct Seat {
  int64_t worn = 0;  // the talisman's item
  int64_t level = 0, exp = 0;
};
struct State {
  std::map<int64_t, msg::Talisman> owned;  // by item
  std::array<Seat, types> seats;
  std::optional<List<ActiveBond>> bonds;  // empty until the server has told them
  // News of bonds that came before the talismans, and waits for them.
  std::optional<msg::GS2U_SutraFetter> early;
  bool isKnown = false;                           // the talisman list has come
  std::optional<std::set<int64_t>> newTalismans;  // read from the device when it is needed
  // Callbacks that wait hold it weakly, and do nothing after a logout.
  std::shared_ptr<bool> here = std::make_shared<bool>();
};
AccountState<State> state;
ModuleState<List<int64_t>> offered;
ModuleState<std::map<int64_t, List<int64_t>>> realmItems;

bool isType(int64_t type) { return type >= 1 && type <= types; }
// Types count from 1, so type 1 is seats[0]. Check isType first: at() throws for a type outside
// the range.
Seat& seat(int64_t type) { return state->seats.at(static_cast<size_t>(type - 1)); }
int64_t typeOf(int64_t cfgId) { return TalismanBaseData.Get(cfgId).orEmpty().Type; }
// Turns the server's id of a talisman into its item id, the key of owned. It gives 0 for a
// talisman that isn't in owned yet, so owned has to be filled before seats are read from a
// message.
int64_t itemOf(int64_t id) {
  for (const auto& [cfgId, talisman] : state->owned)
    if (talisman.m_id == id) return cfgId;
  return 0;
}
bool isWorn(int64_t cfgId) { return isType(typeOf(cfgId)) && seat(typeOf(cfgId)).worn == cfgId; }

void tellChange() { eventHub::emit(changed); }
// The call is dropped if the state it was made for has gone in the meantime, so it can't write
// into the state of the next login.
void callLater(double seconds, Function<void()> call) {
  timer::delay(seconds, [call = std::move(call), here = std::weak_ptr(state->here)] {
    if (!here.expired()) call();
  });
}

// ---- what hasn't been looked at ----

std::string prefKey() { return str(PlayerInfo::me().id, "_TreasureNew"); }
// Read from the device at the first use and kept from then on. Pieces of the text that don't give
// a number other than 0 are skipped. Whoever changes the set has to call save(), or the change is
// lost with the state.
std::set<int64_t>& newOnes() {
  if (!state->newTalismans) {
    state->newTalismans.emplace();
    const std::string text = PlayerPrefs::GetString(prefKey());
    for (std::string_view id : split(text, ","))
      if (const int64_t number = toWhole(id)) state->newTalismans->insert(number);
  }
  return *state->newTalismans;
}
// Writes {12, 15} as "12,15,", which newOnes() can read back. It also sends the changed event, so
// callers needn't do that.
void save() {
  std::string text;
  for (int64_t id : newOnes()) text += str(id, ",");
  PlayerPrefs::SetString(prefKey(), text);
  PlayerPrefs::Save();
  tellChange();
}

// ---- what the server tells ----

void takeNews(const List<msg::TalismanSeat>& news) {
  for (const auto& entry : news) {
    if (!isType(entry.m_type)) continue;
    Seat& mine = seat(entry.m_type);
    // An id of 0 or of a talisman that isn't owned leaves the worn one as it was. Emptying a seat
    // is up to GS2U_unEquipStraResult.
    if (const int64_t worn = itemOf(entry.m_sutraID); entry.m_sutraID && worn) mine.worn = worn;
    mine.level = entry.m_level;
    mine.exp = entry.m_exp;
  }
}

// Adds up the bond's attributes without regard to their group. groupsOf reads the same rows and
// keeps the groups apart.
PropertyList propertiesOf(const ActiveBond& bond) {
  PropertyList all;
  for (const auto& [group, id, value] :
       rowsOf<3>(TalismanCombData.Get(key(bond.m_id, bond.m_numb)).orEmpty().AttrBase))
    all.add(id, double(value));
  return all;
}
void showBond(const ActiveBond& bond) {
  TalismanBondPanel.Open(
      {.title = phrase("Talisman_Fetter"),
       .name = ItemDisplay::itemName(bond.m_id),
       .after = propertiesOf(bond)});
  PopupManager::makeOthersWaitFor(TalismanBondPanel.name);
}
void takeNews(const msg::GS2U_SutraFetter& news) {
  takeNews(news.m_sutra_sit);
  // The old list is needed after the new one is stored, to find the bonds that were added. If it
  // held A and the news brings A and B, only B gets a panel.
  const auto before = std::exchange(state->bonds, news.m_fetterIDList);
  if (before)  // the first list holds nothing new to celebrate
    for (const ActiveBond& bond : news.m_fetterIDList)
      if (!contains(*before, bond))
        callLater(
            0.3, [bond] { PopupManager::openInTurn(PopupManager::raisedStar, [bond] { showBond(bond); }); });
  tellChange();
}

void GS2U_sendSutraInfo_netcallback(const msg::GS2U_sendSutraInfo& news) {
  // The talismans come before the seats because a seat names its talisman by the server's id,
  // which itemOf looks up in owned. Entries are added or replaced, and those the message doesn't
  // mention stay.
  for (const auto& talisman : news.m_sutra_list) state->owned[talisman.m_item_data_id] = talisman;
  takeNews(news.m_sutraSit_list);
  state->isKnown = true;
  // Bonds that came early are taken now that their seats can find their talismans. The exchange
  // empties early, so they aren't taken a second time.
  if (const auto early = std::exchange(state->early, {})) takeNews(*early);
  tellChange();
}
void GS2U_SutraFetter_netcallback(const msg::GS2U_SutraFetter& news) {
  if (state->isKnown) takeNews(news);
  else state->early = news;
}
void GS2U_equipStraResult_netcallback(const msg::GS2U_equipStraResult& reply) {
  // A refusal leaves the seat alone, but the changed event is still sent.
  if (succeeded(reply.m_errorCode) && isType(reply.m_type)) seat(reply.m_type).worn = itemOf(reply.m_id);
  tellChange();
}
void GS2U_unEquipStraResult_netcallback(const msg::GS2U_unEquipStraResult& reply) {
  if (succeeded(reply.m_errorCode) && isType(reply.m_type)) seat(reply.m_type).worn = 0;
  tellChange();
}
void GS2U_GetSutraNotify_netcallback(const msg::GS2U_GetSutraNotify& news) {
  const int64_t id = news.m_itemDataID, pieces = news.m_pieceCount;
  // A count of pieces means that no whole talisman came, so nothing is marked as new.
  if (!pieces)
    callLater(1, [id] {
      // Looked at when the second is over, so a talisman put on meanwhile isn't marked. It is
      // saved only if the mark is really added.
      if (!isWorn(id) && newOnes().insert(id).second) save();
    });
  PopupManager::openInTurn(PopupManager::raisedStar, [=] {
    TalismanWonPanel.Open(
        {.title = pieces ? phrase("Talisman_Pieces", pieces) : phrase("Talisman_Got"),
         .name = ItemDisplay::itemName(id),
         .picture = ItemDisplay::iconOfItem(id)});
    PopupManager::makeOthersWaitFor(TalismanWonPanel.name);
  });
}
const Handlers handlers{
    GS2U_sendSutraInfo_netcallback, GS2U_SutraFetter_netcallback, GS2U_equipStraResult_netcallback,
    GS2U_unEquipStraResult_netcallback, GS2U_GetSutraNotify_netcallback};

// ---- what they are worth ----

// Attributes by whose they are: the player's and the heroes', the heroes' alone, the player's alone.
using Groups = std::array<PropertyList, 3>;
// The entry {2, 7, 50} goes to attribute 7 of groups[1], the heroes' own. Groups outside 1 to 3
// are left out.
void add(Groups& groups, const Rows& entries, double share = 10000) {
  for (const auto& [group, id, value] : rowsOf<3>(entries))
    if (group >= 1 && group <= std::ssize(groups))
      groups[static_cast<size_t>(group - 1)].add(id, math::share(value, share));
}
// Works with the levels in the talisman it is given, which needn't be owned; talismanValue relies
// on that. Bonds are taken from the state by item.
Groups groupsOf(const msg::Talisman& talisman) {
  const int64_t id = talisman.m_item_data_id;
  const auto& level = TalismanLevelData.Get(key(id, talisman.m_level)).orEmpty();
  const auto& realm = TalismanAmbitData.Get(key(id, talisman.m_ambitLv)).orEmpty();
  Groups all;
  for (const ActiveBond& bond : state->bonds.value_or(List<ActiveBond>()))
    if (bond.m_id == id) add(all, TalismanCombData.Get(key(id, bond.m_numb)).orEmpty().AttrBase);
  // Of all the parts, only the base attributes of the level depend on the star, whose Inherit is
  // the share that counts.
  add(all, level.AttrBase, TalismanStarData.Get(key(id, talisman.m_star)).orEmpty().Inherit);
  for (const Rows* entries : {&level.AttrOther, &realm.AttrBase, &realm.AttrOther}) add(all, *entries);
  return all;
}

// The attributes that totalWorth values apart from the others and scales by the player's
// elementFactor.
bool isElement(int64_t attribute) {
  return (attribute >= 7 && attribute <= 14) || attribute == 91 || attribute == 92;
}

}  // namespace

bool isTold() { return state->isKnown; }
// Collected at the first call and then kept, in the order of the table.
const List<int64_t>& offeredTalismans() {
  if (offered->empty())
    for (const auto& row : TalismanBaseData.rows())
      if (row.Open == 1) offered->push_back(row.ID);
  return *offered;
}
LookupResult<msg::Talisman> ownedTalisman(int64_t cfgId) { return lookUp(state->owned, cfgId); }
List<msg::Talisman> ownedOfType(int64_t type) {
  List<msg::Talisman> all;
  for (const auto& [id, talisman] : state->owned)
    if (typeOf(id) == type) all.push_back(talisman);
  // The worn one comes first, as false sorts before true, then the higher class, then the higher
  // star; the minus signs turn the order round. Ties keep the order of their item ids, because the
  // map is sorted and the sort is stable.
  std::ranges::stable_sort(all, {}, [](const msg::Talisman& talisman) {
    const int64_t id = talisman.m_item_data_id;
    return std::tuple(!isWorn(id), -TalismanBaseData.Get(id).orEmpty().Class, -talisman.m_star);
  });
  return all;
}
int64_t wornOf(int64_t type) { return isType(type) ? seat(type).worn : 0; }
// The free seat must be of the type of an owned talisman. If seat 2 is empty and the player only
// owns talismans of type 1, the answer is no.
bool couldWearMore() {
  if (!lookUp(state->seats, 0, &Seat::worn)) return false;
  return std::ranges::any_of(state->owned, [](const auto& entry) {
    const int64_t type = typeOf(entry.first);
    return isType(type) && !seat(type).worn;
  });
}

// The row of the present level holds both the price of the next step and the maximum. A talisman
// that isn't owned is read as an empty one, so its costs may be filled in while allowed stays
// false, except for activation. Once owned, activation stands at level 1 of 1.
Raise nextRaise(Step step, int64_t cfgId) {
  const auto owned = ownedTalisman(cfgId);
  const msg::Talisman talisman = owned.orEmpty();
  auto raise = [](int64_t level, int64_t most, const Rows& costs) {
    return Raise{.level = level, .most = most, .costs = allCosts(costs)};
  };
  Raise next;
  if (step == Step::activate) {
    next = {.level = owned ? 1 : 0, .most = 1};
    next.costs = firstCost(TalismanStarData.Get(key(cfgId, 0)).orEmpty().NeedItem);
  } else if (step == Step::star) {
    const auto& row = TalismanStarData.Get(key(cfgId, talisman.m_star)).orEmpty();
    next = raise(talisman.m_star, row.StarMax, row.NeedItem);
  } else if (step == Step::level) {
    const auto& row = TalismanLevelData.Get(key(cfgId, talisman.m_level)).orEmpty();
    next = raise(talisman.m_level, row.MaxLv, row.NeedItem);
  } else {
    const auto& row = TalismanAmbitData.Get(key(cfgId, talisman.m_ambitLv)).orEmpty();
    next = raise(talisman.m_ambitLv, row.MaxLv, row.NeedItem);
  }
  // This has to come before allowed is set: a row that only lists counts of 0 then has no costs
  // left and counts as without a price.
  erase_if(next.costs, [](const Cost& cost) { return cost.count <= 0; });
  next.allowed =
      !next.costs.empty() && (owned || step == Step::activate);  // without a price it isn't offered
  return next;
}

// GS2U_sendSutraInfo comes with any change. It answers a request only if it brings the change that was
// wanted.
static bool isActivated(const msg::GS2U_sendSutraInfo& news) {
  const auto wish = underWay<msg::U2GS_SutraActive>();
  return wish && std::ranges::find(news.m_sutra_list, wish->m_itemDataID, &msg::Talisman::m_item_data_id) !=
                     news.m_sutra_list.end();
}
template <class Ask, int64_t msg::Talisman::* grows>
static bool hasGrown(const msg::GS2U_sendSutraInfo& news) {
  const auto wish = underWay<Ask>();
  return wish && std::ranges::any_of(news.m_sutra_list, [&](const msg::Talisman& entry) {
           const auto before = ownedTalisman(entry.m_item_data_id);
           return entry.m_id == wish->m_id && before && entry.*grows != (*before).*grows;
         });
}
template <class Ask, int64_t msg::Talisman::* grows>
static void raise(int64_t cfgId) {
  if (const auto talisman = ownedTalisman(cfgId)) send(Ask{talisman->m_id}, when<hasGrown<Ask, grows>>());
}
// Checks neither costs nor maximum; nextRaise tells these beforehand.
void askToRaise(Step step, int64_t cfgId) {
  using msg::Talisman;
  switch (step) {
    case Step::activate: send(msg::U2GS_SutraActive{cfgId}, when<isActivated>()); return;
    case Step::level: return raise<msg::U2GS_SutraAddLevel, &Talisman::m_level>(cfgId);
    case Step::star: return raise<msg::U2GS_SutraAddStar, &Talisman::m_star>(cfgId);
    case Step::realmStep: return raise<msg::U2GS_SutraAddAmbit, &Talisman::m_ambitLv>(cfgId);
  }
}
// A seat grows by exp and not by costs. A row that asks for no exp has no step after it, so
// allowed is false. A type outside the range gives an empty Raise.
Raise nextSoul(int64_t type) {
  if (!isType(type)) return {};
  const Seat& mine = seat(type);
  const auto& row = TalismanSoulData.Get(key(type, mine.level)).orEmpty();
  return {
      .level = mine.level, .most = row.MaxLv, .allowed = row.Exp > 0, .exp = mine.exp, .fullExp = row.Exp};
}
static bool isRaised(const msg::GS2U_sendSutraInfo& news) {
  const auto wish = underWay<msg::U2GS_SutraSoulAddLevel>();
  return wish && std::ranges::any_of(news.m_sutraSit_list, [&](const msg::TalismanSeat& entry) {
           // Exp is compared as well as the level, because a raise may add exp without reaching
           // the next level. Like hasGrown, this needs the seat as it was before the news is
           // stored.
           const Seat& mine = seat(wish->m_type);
           return entry.m_type == wish->m_type && (entry.m_level != mine.level || entry.m_exp != mine.exp);
         });
}
// The type must be a valid one, since isRaised looks up its seat when the news comes.
void raiseSoul(int64_t type) { send(msg::U2GS_SutraSoulAddLevel{type}, when<isRaised>()); }
bool canRaiseSoul(int64_t type) { return nextSoul(type).can(); }

void openToActivate(int64_t cfgId) {
  if (nextRaise(Step::activate, cfgId).can()) openScreen(cfgId);
}
void openToAddStar(int64_t cfgId) {
  const Raise star = nextRaise(Step::star, cfgId);
  // One cost that is covered is enough to open the screen, even if others are still short.
  if (star.allowed && !star.isFull() && std::ranges::any_of(star.costs, &Cost::enough)) openScreen(cfgId);
}

// The seat changes only when GS2U_equipStraResult confirms it. The server is told its own id of
// the talisman, not the item.
void wear(int64_t cfgId) { send(msg::U2GS_equipSutra{typeOf(cfgId), ownedTalisman(cfgId).orEmpty().m_id}); }
void takeOff(int64_t cfgId) { send(msg::U2GS_unEquipSutra{typeOf(cfgId)}); }

bool isNew(int64_t cfgId) { return newOnes().contains(cfgId); }
void markOld(int64_t cfgId) {
  // Saves only if there was a mark, which spares writing to the device and sending a changed event
  // for nothing.
  if (newOnes().erase(cfgId)) save();
}
void markAllOld(int64_t type) {
  // All marks of the type go first and are then saved once.
  if (std::erase_if(newOnes(), [=](int64_t id) { return typeOf(id) == type; })) save();
}
std::set<int64_t> typesWithNew() {
  std::set<int64_t> all;
  for (int64_t id : newOnes())
    if (isType(typeOf(id))) all.insert(typeOf(id));
  return all;
}

List<TalismanBond> bondsOfTalisman(int64_t cfgId) {
  List<TalismanBond> active;
  for (const ActiveBond& bond : state->bonds.value_or(List<ActiveBond>()))
    if (bond.m_id == cfgId) active.push_back({bond.m_numb, propertiesOf(bond)});
  return active;
}

// Adds all three groups, including what only the heroes get; totalWorth leaves that group out.
PropertyList attributes(const msg::Talisman& talisman) {
  PropertyList sum;
  for (const PropertyList& group : groupsOf(talisman)) sum.add(group);
  return sum;
}
int64_t battleValue(const msg::Talisman& talisman) {
  return BattleValueManager::battleValue(attributes(talisman));
}
int64_t talismanValue(int64_t cfgId) {
  const auto owned = ownedTalisman(cfgId);
  // A talisman that isn't owned is valued as if it had level 1 and star 1, so it can be compared
  // with owned ones.
  return battleValue(owned ? *owned : msg::Talisman{.m_item_data_id = cfgId, .m_level = 1, .m_star = 1});
}
// Counts three things: the soul of each seat, even an empty one, the star's AttrAdd for worn
// talismans only, and the groups of all owned talismans, worn or not.
Worth totalWorth() {
  Groups all;
  for (int64_t type = 1; type <= types; ++type) {
    const int64_t worn = seat(type).worn;
    add(all, TalismanSoulData.Get(key(type, seat(type).level)).orEmpty().AttrBase);
    add(all, TalismanStarData.Get(key(worn, ownedTalisman(worn).orEmpty().m_star)).orEmpty().AttrAdd);
  }
  for (const auto& [id, talisman] : state->owned) {
    const Groups mine = groupsOf(talisman);
    for (size_t group = 0; group < all.size(); ++group) all[group].add(mine[group]);
  }
  PropertyList elements, others;  // the player's
  // Leaves out all[1], which is for the heroes alone.
  for (const PropertyList* group : {&all[0], &all[2]})
    for (const auto& [id, value] : *group) (isElement(id) ? elements : others).add(id, value);
  const int64_t factor = PlayerInfo::record().battleValueTuple.elementFactor;
  return {
      math::floor(math::share(BattleValueManager::battleValue(elements), factor)),
      BattleValueManager::battleValue(others)};
}

// Sorts the items by their first use parameter at the first call. The ids must follow each other
// without a gap, as the search stops at the first one that doesn't exist. A level without items
// gives an empty list.
const List<int64_t>& itemsForRealm(int64_t level) {
  if (realmItems->empty())
    for (int64_t id = 102034002; id <= 102034101 && ScriptCallHost::ExistItem(id); ++id)
      (*realmItems)[ScriptCallHost::GetItemUseParam1(id)].push_back(id);
  return (*realmItems)[level];
}

}  // namespace TalismanManager

namespace TreasureManager = TalismanManager;  // its name outside the layer
MODULE(
    "manager/TreasureManager", TreasureManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenWithActive", openToActivate), knownAs("OpenWithStar", openToAddStar))

}  // namespace layer
