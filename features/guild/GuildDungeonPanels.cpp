/*
 * Four screens on the guild's dungeons: the list of them, the boxes of one, the ranks by damage
 * and the result of a fight. They read membership() afresh at each draw and keep no copy of it;
 * only the box screen remembers which dungeon it was opened for. Presses send messages, and the
 * first three screens draw again when dungeonsChanged tells of an answer.
 */
#include "config/nameOfMap.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Safe.h"

namespace layer {

using namespace GuildManager;
using Markup::safe, ScriptCallHost::phrase;

namespace {

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"DoubleTime", live(says([] {
           // Evaluated again while the panel is open, so the phrase can turn from the announced
           // times to the running ones. An empty first start means that there are no times to
           // tell.
           const DoubleTime time = doubleTime();
           return time.start1.empty() ? ""
                                      : phrase(
                                            time.runs ? "Guild_IsDouble" : "Guild_DoubleAt", time.start1,
                                            time.end1, time.start2, time.end2);
         }))},
        {"None", label("Guild_NoDungeons"),
         showsWhile([] { return membership().dungeons.m_dungeonInfoList.empty(); })},
        {"Dungeon", hidden()},
        {"List", copies(
                     "Dungeon", [] { return membership().dungeons.m_dungeonInfoList; }, &Panel::draw)},
        {"Btn_Ranks", press([] {
           // The panel opens at once with the ranks known so far. The answer to the message then
           // redraws it through dungeonsChanged.
           GuildDungeonRankPanel.Open();
           send(msg::U2GS_GetGuildDungeonRank{});
         })},
        {"Btn_Ranks/Text", label("Guild_Ranks")},
    };
  }
  void enable() override { redrawsOn(dungeonsChanged); }
  void draw(Node row, const msg::GuildDungeon& dungeon) {
    row.child("Name").setText(nameOfMap(dungeon.m_dungeonID));
    row.child("Btn_Enter/Text").setText(phrase("Guild_Enter"));
    // The id is copied into the press, because the record belongs to a list that may be gone by
    // then.
    row.child("Btn_Enter").onPress([id = dungeon.m_dungeonID] { send(msg::U2GS_EnterGuildDungeon{id}); });
    row.child("Btn_Boxes").setActive(!dungeon.m_award_list.empty());
    // A box whose player is 0 has not been taken: players 7 and 0 leave one box, 7 and 9 leave
    // none.
    const bool isBoxLeft =
        std::ranges::any_of(dungeon.m_award_list, [](const auto& box) { return !box.m_playerID; });
    // A box that is left calls for attention only while the player isn't done with this dungeon.
    row.child("Btn_Boxes").setRedPoint(isBoxLeft && !isDoneWith(dungeon.m_dungeonID));
    row.child("Btn_Boxes/Text").setText(phrase("Guild_Boxes"));
    row.child("Btn_Boxes").onPress([id = dungeon.m_dungeonID] { GuildDungeonBoxPanel.Open(id); });
  }
};

class BoxPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&BoxPanel::Close)},
        {"Box", hidden()},
        {"Boxes",
         copies(
             "Box", [this] { return findDungeon(dungeon_).orEmpty().m_award_list; }, &BoxPanel::draw)},
    };
  }
  void enable() override {
    redrawsOn(dungeonsChanged, changed);  // boxes tell the names of members
  }
  void draw(Node row, const msg::GuildBox& box, int64_t index) {
    row.child("Taken").setActive(box.m_playerID != 0);
    // If the list of members is out of date, findMember() also asks for a new one. Its arrival
    // emits changed, and the row gets its name then.
    const auto member = findMember(box.m_playerID);  // nothing if they have left the guild since
    row.child("Taken").setText(
        member ? phrase("Guild_TakenBy", safe(member->m_strPlayerName)) : phrase("Guild_Taken"));
    row.child("Btn_Take").setActive(!box.m_playerID);
    // Boxes that are left stay visible but can't be pressed once the player is done with the
    // dungeon.
    row.child("Btn_Take").setEnabled(!isDoneWith(dungeon_));
    row.child("Btn_Take/Text").setText(phrase("Guild_Open"));
    row.child("Btn_Take").onPress([dungeon = dungeon_, index] {
      // Rows count from 0 and the message from 1, so the third row, with index 2, asks for box 3.
      send(msg::U2GS_GetGuildDungeonBox{dungeon, index + 1});
    });
  }

  // Rows copy this into their presses, so a press keeps to the dungeon it was drawn for.
  int64_t dungeon_ = 0;

 public:
  void Show(int64_t dungeonId) { dungeon_ = dungeonId; }
};

class RankPanel final : public PanelScript {
  Controls controls() override {
    // Reads the ranks at each call instead of once here, so that a redraw shows newly arrived
    // ones.
    auto ranks = [] { return membership().ranks; };
    return {
        {"Btn_Quit", press(&RankPanel::Close)},
        {"Own", says([=] {
           // A rank of 0 in the player's own guild means that there is no result to show yet.
           if (!ranks().m_myGuildRank) return phrase("Guild_HasntFought");
           // A server rank of 0 chooses the phrase for the guild alone. The arguments keep their
           // order either way: damage 500, third in the guild and unranked on the server gives
           // 500, 3, 0.
           return phrase(
               ranks().m_serverRank ? "Guild_OwnRank" : "Guild_OwnRankInGuild", ranks().m_damage,
               ranks().m_myGuildRank, ranks().m_serverRank);
         })},
        {"OfMembers", label("Guild_RanksOfMembers")},
        {"OfGuilds", label("Guild_RanksOfGuilds")},
        {"Rank", hidden()},
        {"Members", copies(
                        "Rank", [=] { return ranks().m_guildRank; }, &RankPanel::draw)},
        {"Guilds", copies(
                       "Rank", [=] { return ranks().m_worldRank; }, &RankPanel::draw)},
    };
  }
  void enable() override { redrawsOn(dungeonsChanged); }
  void draw(Node row, const msg::DungeonRank& ranked, int64_t index) {
    // The place comes from the order of the list, since the first entry has index 0 and shows 1.
    // Both lists share this method, for members and for guilds.
    row.setText(str(index + 1, ". ", safe(ranked.m_name), " ", ranked.m_damage));
  }
};

// Has no redraw event: the damage is read when the panel is drawn. Leaving goes through
// closeDungeonResult.
class EndPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Damage", says([] { return phrase("Guild_Damage", membership().fight.m_damage); })},
        {"Btn_Quit", quits(closeDungeonResult)},
        {"Btn_Quit/Text", label("Guild_Back")},
    };
  }
};

}  // namespace

SCREEN(GuildDungeonPanel, Panel)
SCREEN(GuildDungeonBoxPanel, BoxPanel)
SCREEN(GuildDungeonRankPanel, RankPanel)
SCREEN(GuildDungeonEndPanel, EndPanel)

}  // namespace layer
