/*
 * Draws the head with the guild's name and level, and the two screens that hold the guild's pages.
 * The main screen is either the list of all guilds or the player's own guild, as the visit given
 * to Show() says; the other screen lays a page over it. Both pass the visit on to their
 * GuildPages. What they draw comes from the shared guild state, and events or lookAgain() bring
 * them up to date.
 */
#include "features/guild/GuildPages.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/GuildManager.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/cells/Safe.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Screens.h"
#include "shared/screens/NodeTools.h"

namespace layer {

using namespace GuildManager;
using Markup::safe, ScriptCallHost::phrase;

// May be called at every redraw: the prefab is loaded under the parent once and then only filled
// again.
void GuildManager::showGuildHead(Node parent, bool showListButton) {
  auto guild = guildRecord();
  bool hasGuild = PlayerInfo::isInGuild();
  // The player's own record can name a guild before the guild's record has come. The head then
  // stays as it was, rather than claiming that there is no guild; a later draw fills it.
  if (hasGuild && !guild) return;

  Node head = Prefabs::loadOnce(parent, "GuildHeadPanel(Clone)", "UI/Prefabs/GuildPanel/GuildHeadPanel");
  if (!head) return;
  head.child("HasGuild").setActive(hasGuild);
  head.child("NoGuild").setActive(!hasGuild);
  head.child("NoGuild/Btn_Create").onPress(openCreation);
  head.child("NoGuild/Btn_Create/Text").setText(phrase("创建战盟"));
  // Below this line guild surely holds a record, as a member without one has returned above.
  if (!hasGuild) return;

  Node has = head.child("HasGuild");
  has.child("Name").setText(Markup::safe(guild->m_strGuildName));
  has.child("Contribution").setText(PlayerInfo::purse().guildContribution);
  has.child("Level").setText(guild->m_nLevel);
  has.child("Btn_List").onPress([] { openGuildList(); });
  has.child("Btn_List").setActive(showListButton);

  auto level = GuildLevelData.Get(guild->m_nLevel);
  // A level without a table row, or one that needs no experience, counts as the top level.
  // Returning then also avoids a division by 0. Otherwise 300 of 1200 fills a quarter of the bar
  // and shows 300/1200.
  int64_t needed = level ? level->Exp : 0;
  has.child("TopLevel").setActive(needed <= 0);
  has.child("Exp").setActive(needed > 0);
  if (needed <= 0) return;
  has.child("Exp").setFill(double(guild->m_nExp) / double(needed));
  has.child("Exp/Text").setText(str(guild->m_nExp, "/", needed));
}

namespace {

// The list of all guilds, or the player's own with its pages.
class MainPanel final : public PanelScript {
  Controls controls() override {
    auto isOwn = [this] { return !isList_; };
    // The fields for renaming lie within "Own/Edit", so they need both an officer's rights and the
    // post of chairman.
    auto leads = [] { return ownPost() == chairman; };
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Btn_Help",
         press([] { CommonUI::RulesPanel.Open({phrase("Guild_Rule"), CommonUI::Rules::guild}); })},
        {"Head", Trait{.draw = [this](Node node) { showGuildHead(node, !isList_); }}},
        {"List", showsWhile([this] { return isList_; })},
        {"List/None", label("Guild_None"), showsWhile([] { return membership().guilds.empty(); })},
        {"List/Guild", hidden()},
        {"List/Guilds", copies(
                            "List/Guild", [] { return membership().guilds; }, &MainPanel::drawGuild)},
        {"List/Btn_Own", label("Guild_Own"), showsWhile(PlayerInfo::isInGuild),
         press([] { openGuildMain(); })},
        {"Own", showsWhile(isOwn)},
        {"Own/Announcement", says([] { return safe(guildRecord().orEmpty().m_strAnnouncement); })},
        {"Own/BattleValue", says([] { return phrase("Guild_BattleValue", battleValue()); })},
        {"Own/Money", says([] { return phrase("Guild_Money", funds()); })},
        {"Own/Edit", showsWhile(isOfficer)},
        {"Own/Edit/Text", typed(200)},
        {"Own/Edit/Btn_Announce", press(&MainPanel::announce)},
        {"Own/Edit/Btn_Announce/Text", label("Guild_Announce")},
        {"Own/Edit/Name", showsWhile(leads), typed(longestName)},
        {"Own/Edit/Btn_Rename", showsWhile(leads), press(&MainPanel::rename)},
        {"Own/Edit/Btn_Rename/Text", label("Guild_Rename")},
    };
  }
  void enable() override {
    redrawsOn(guildsListed, contributionChanged);
    on(changed, &MainPanel::follow);
    // Fills the field and draws at once, without waiting for the first event.
    follow();
  }
  // The field for a new announcement begins with the present one. What an officer has typed there stays,
  // until the guild gets another announcement.
  void follow() {
    const std::string text = guildRecord().orEmpty().m_strAnnouncement;
    // The exchange stores the new text and gives back the one before. If changed came for another
    // reason, such as experience, both are equal and the draft isn't touched.
    if (std::exchange(announcement_, text) != text) child("Own/Edit/Text").setText(text);
    redraw();
  }
  void lookAgain() override {  // a guild may have accepted the player while they looked through the list
    // Goes on only when the player has become a member since the last look. The exchange comes
    // first, so isMember_ is brought up to date in any case.
    if (std::exchange(isMember_, isMember()) || !isMember_) return;
    if (isList_) openGuildMain();
    else redraw();
  }
  // Both are needed, because the own side of the panel has little to show until the guild's record
  // is there.
  static bool isMember() { return PlayerInfo::isInGuild() && guildRecord(); }

  void announce() {
    const std::string text = child("Own/Edit/Text").text();
    if (text.empty()) return say("Guild_NoAnnouncement");
    send(msg::U2GS_RequestChangeGuildAnnouncement{text});
  }
  void rename() {
    const std::string name = child("Own/Edit/Name").text();
    if (name.empty()) return say("Guild_NoName");
    // If the player's guild is no longer the same when they confirm, the name is not sent, as it
    // was meant for the former guild.
    CommonNotice::askToConfirm(phrase("Guild_AskRename", safe(name)), unlessChanged(ownGuildId, [name] {
                                 send(msg::U2GS_ChangeGuildName{name});
                               }));
  }

  void drawGuild(Node row, const msg::ListedGuild& listed) {
    row.child("Name").setText(safe(listed.m_strGuildName));
    row.child("Chairman").setText(safe(listed.m_strChairmanPlayerName));
    row.child("Level").setText(str("Lv.", listed.m_nLevel));
    row.child("Members").setText(listed.m_nMemberCount);
    Node join = row.child("Btn_Join");
    join.setActive(!PlayerInfo::isInGuild());
    join.child("Text").setText(phrase(listed.m_bRequested ? "Guild_Cancel" : "Guild_Join"));
    // Id and state are copied, since listed belongs to a list that the next answer replaces. The
    // press thus does what its text said: a row drawn as requested cancels, any other applies.
    const int64_t id = listed.m_nGuildID;
    const bool isAsked = listed.m_bRequested;
    onPressOnceRead(join, str(id, isAsked), [=] {
      if (isAsked) send(msg::U2GS_CancelJoinGuild{id});
      else applyTo(id);
    });
  }

  bool isList_ = false, isMember_ = false;
  // The announcement last seen from the guild, not what is in the field. follow() compares new
  // ones with it.
  std::string announcement_;
  GuildPages pages_{*this, "Own/Pages"};

 public:
  void Show(const GuildVisit& visit) {
    if (visit.back) comesBackTo(visit.back);
    isList_ = visit.isList;
    // Taken at the opening, so that lookAgain() reacts only to a change after it.
    isMember_ = isMember();
    // The pages are switched on before they get the visit, and stay off while the list is shown.
    pages_.turnOn(!isList_);
    if (!isList_) pages_.Show(visit);
  }
};

// Opens a page of the guild above the main screen, which stays as it is.
class PagePanel final : public PanelScript {
  Controls controls() override { return {{"Btn_Quit", press(&PagePanel::Back)}}; }
  // This screen has nothing but pages, so they are on from the start, unlike those of the main
  // panel.
  void awake() override { pages_.turnOn(true); }

  GuildPages pages_{*this, "Pages"};

 public:
  void Show(const GuildVisit& visit) {
    if (visit.back) comesBackTo(visit.back);
    pages_.Show(visit);
  }
};

}  // namespace

SCREEN(GuildMainPanel, MainPanel)
SCREEN(GuildPagePanel, PagePanel)

}  // namespace layer
