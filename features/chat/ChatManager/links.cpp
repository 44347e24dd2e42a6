/*
 * Builds chat links, shows them as text and acts when one is pressed. itemLink() and placeLink()
 * pair a tag with numbers; for a received line kindOf() reads the tag, and linkText() rebuilds the
 * visible name from the numbers. followLink() asks leadsOn() first, then shows an item, joins a
 * team, opens a wish or, after a question, travels. A linked item may need its record from the
 * server, and `viewed` ties the question to its answer.
 */
#include "config/columns.h"
#include "config/nameOfMap.h"
#include "core/Module.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatManager/ChatManagerPrivate.h"
#include "features/guild/GuildManager.h"
#include "features/teams/TeamManager.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/leaveForGood.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/guides/GuideManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/tips/Tips.h"
#include "shared/ways/FindWayManager.h"

namespace layer {

using ScriptCallHost::phrase;

// A link's tag stands in the line's text, and its values beside it. A place has its map, x and z in
// hundredths, and perhaps the server of its border. An item has its id, its kind, quality and stars. A team
// has its id and its target. For others see otherLink.
namespace ChatManager {
namespace {

enum Kind { none, place, item, team, other };
constexpr std::pair<std::string_view, Kind> tags[] = {
    {"[#0]", place}, {"[%0]", item}, {"[~0]", team}, {"[!0]", other}};

// The order of the table decides, not the order in the text: a line with "[%0]" before "[#0]" is
// still a place.
Kind kindOf(const ChatRecord& line) {
  for (auto [tag, kind] : tags)
    if (line.m_content.find(tag) != std::string::npos) return kind;
  return none;
}

}  // namespace

std::string withoutTags(std::string text) {
  // A pass takes out at most one copy of each tag. "[#[#0]0]" becomes "[#0]" in the first pass and
  // empty in the second; the third finds nothing and ends the loop.
  for (bool isClean = false; !isClean;) {  // once a tag is out, the text around it may form another one
    isClean = true;
    for (auto [tag, kind] : tags)
      if (const size_t at = text.find(tag); at != text.npos) {
        text.erase(at, tag.size());
        isClean = false;
      }
  }
  return text;
}

namespace {

std::string placeName(int64_t mapId, int64_t x, int64_t z) {
  // Rounded down, also below zero: 1234 gives 12, and -150 gives -2.
  return phrase("{0}<{1},{2}>", nameOfMap(mapId), math::floor(double(x) / 100), math::floor(double(z) / 100));
}

void travel(const List<int64_t>& values) {
  using namespace StormCityManager;
  const int64_t map = values[0], border = values.size() > 3 ? values[3] : 0;
  const double x = double(values[1]) * 0.01, z = double(values[2]) * 0.01;
  if ((map == serverBorderMapId || map == stormCityMapId) && !isOpen(true)) return;
  // While borderHere() is anothers, travelTo() serves only places in the border that marks()
  // names. Other maps, and places without a border, lead to the gate first; other borders go
  // through BorderInvasionManager.
  if (borderHere() == anothers) {
    if (map != serverBorderMapId) return walkToGate();
    if (border == DungeonManager::marks().borderServer) return FindWayManager::travelTo({map, x, z}, true);
    if (border <= 0) return walkToGate();
    BorderInvasionManager::walkTo(border, x, z);
    return;
  }
  if (map == serverBorderMapId && border != ownServer()) return walkToGateOf(border);
  FindWayManager::travelTo({map, x, z}, true);
}

struct Viewed {
  int64_t uid = 0, itemId = 0;
};
AccountState<Viewed> viewed;  // the linked item whose record was asked for last

void seeItem(const List<int64_t>& values, bool isOwn, const WayBack& way) {
  const int64_t uid = values[0], itemId = values[1], stars = values.size() > 3 ? values[3] : 0;
  const bool hasRecord = Tips::hasRecord(itemId);
  Tips::showTips(
      {.m_itemId = itemId, .m_id = hasRecord ? uid : 0, .quality = values[2], .m_star = stars}, way);
  // The tips are already open with what the link itself tells. `viewed` holds one item, so
  // pressing a second link replaces the first.
  if (!hasRecord || isOwn) return;
  *viewed = {uid, itemId};
  send(msg::U2GS_ViewChatEquip{uid});
}

void joinTeam(int64_t teamId) {
  constexpr int64_t teams = TeamManager::gate.functionId;
  if (TeamManager::team().teamID) return say("Xianmeng_team52");
  if (GuideManager::isLocked(teams)) {
    GuideManager::showWhyLocked(teams);
    return;
  }
  TeamManager::joinTeam(teamId);
}

void seeWish(int64_t playerId, const WayBack& way) {
  way.leave();
  constexpr int64_t hall = 1, wishes = 5;
  GuildManager::openPage(hall, wishes, way.back ? way.back : [] { openScreen(); });
  GuildManager::openGiftFor(playerId);
}

}  // namespace

void GS2U_ViewChatEquip(const msg::GS2U_ViewChatEquip& item) {
  // An answer to an earlier link has another uid and is dropped, or it would show its record on
  // the wrong item.
  if (item.m_uid == viewed->uid) Tips::showLinked(viewed->itemId, item.m_pk);
}

ChatLink itemLink(
    int64_t id, int64_t itemId, std::string record, std::optional<int64_t> quality, int64_t star) {
  // A given quality wins, even 0; otherwise the host is asked. It also goes into the values, so
  // that linkText() finds the same colour for the readers.
  const int64_t shown = quality.value_or(ScriptCallHost::GetItemPinzhi(itemId));
  const std::string name = str("[", ScriptCallHost::GetItemName(itemId), "]");
  return {
      .tag = "[%0]",
      .shown = name,
      .plain = Markup::inColourOf(shown, name),
      .values = {id, itemId, shown, star},
      .itemRecord = std::move(record)};
}

ChatLink placeLink(int64_t mapId, double x, double z, std::optional<int64_t> border) {
  ChatLink link{.tag = "[#0]", .values = {mapId, math::floor(x * 100), math::floor(z * 100)}};
  // Made from the rounded values, as linkText() does it, so writer and readers see the same:
  // 12.349 is sent as 1234 and shown as 12.
  link.shown = link.plain = placeName(mapId, link.values[1], link.values[2]);
  // The border has to come fourth, where travel() looks for it.
  if (border) link.values.push_back(*border);
  return link;
}

bool linksBecomeText(int64_t channel) {
  return channel == Channel_Scene && WorldServerManager::isOnSharedMap() &&
         !ScriptCallHost::GetGlobalSetupParam("ServerChatItemLink");
}

std::string linkText(const ChatRecord& line) {
  // columns<3>() is only used with three values or more. The empty text also tells leadsOn() that
  // there is nothing to press.
  if (line.m_p1_list.size() < 3) return "";
  const auto values = columns<3>(line.m_p1_list);
  switch (kindOf(line)) {
    case place: {
      const auto [map, x, z] = values;
      return placeName(map, x, z);
    }
    case item: {
      const auto [uid, id, quality] = values;
      return Markup::inColourOf(quality, str("[", ScriptCallHost::GetItemName(id), "]"));
    }
    case team: {
      const auto [id, map, boss] = values;
      return TeamManager::targetText({map, boss});
    }
    case other: {
      const auto [id, kind, about] = values;
      return kind == battlefield ? nameOfMap(about) : kind == wish ? phrase("AutoExport1415") : "";
    }
    default: return "";
  }
}

// The player's own wish and the place where others gather can't be pressed.
bool leadsOn(const ChatRecord& line) {
  // Has to come first: a text that isn't empty proves that the three values read below and in
  // followLink() exist.
  if (linkText(line).empty()) return false;
  const auto [id, kind, about] = columns<3>(line.m_p1_list);
  return kindOf(line) != other || (kind == wish && about != PlayerInfo::me().id);
}

void followLink(const ChatRecord& line, const WayBack& way) {
  if (!leadsOn(line)) return;
  // A copy, because the player may answer the question after the line has been dropped from the
  // store.
  const List<int64_t> values = line.m_p1_list;
  switch (kindOf(line)) {
    case place:
      CommonNotice::confirm(
          {.content = phrase(
               "AutoExport717", nameOfMap(values[0]), math::floor(double(values[1]) / 100),
               math::floor(double(values[2]) / 100)),
           .buttons = {{phrase("CANCEL")}, {phrase("SURE"), [=](bool) {
                                              leaveForGood(way.leave);
                                              travel(values);
                                            }}}});
      break;
    case item: seeItem(values, line.m_senderID == PlayerInfo::me().id, way); break;
    case team: joinTeam(values[0]); break;
    case other: seeWish(values[2], way); break;
    case none: break;
  }
}

}  // namespace ChatManager
}  // namespace layer
