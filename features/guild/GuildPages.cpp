/*
 * Shows the guild's pages as tabs with a list of entries, drawn from one table that also gives
 * each entry its lock, its red dot and its way of opening. A press, a jump from elsewhere or a
 * visit with a sub-page ends in choose(), which either leaves for another screen or turns on a
 * part inside this one. At most one part is on at a time, and shown_ points to it. Jumps go
 * through openPage(), while Show() receives the visit, turns to the tab and only then chooses the
 * entry.
 */
#include "features/guild/GuildPages.h"

#include "features/guild/auction/GuildAuctionManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/guild/contest/GuildContestManager.h"
#include "features/guild/defence/GuildDefenceManager.h"
#include "features/shops/Shops.h"
#include "features/wars/city/DragonCityManager.h"
#include "host/Texts.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"
#include "shared/tasks/TaskManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer::GuildManager {
namespace {

constexpr int64_t pages = 5;
constexpr std::string_view pageNames[pages] = {
    "Guild_Page1", "Guild_Page2", "Guild_Page3", "Guild_Page4", "Guild_Page5"};
// Each row sets either its maker or, as the last field, its opener, and choose() relies on that:
// without an opener it calls the maker. Function 0 means that no lock applies, and a null red dot,
// as for the storage, that the entry has none.
constexpr GuildEntry entries[] = {
    {1, 1, "AutoExport331", "AutoExport403", ofSciences, sciencesAreRed, makeSciences},
    {1, 2, "AutoExport218", "AutoExport404", 0, buildingsAreRed, makeBuildings},
    {1, 3, "AutoExport216", "AutoExport405", ofTasks, TaskManager::guildTasksAreRed, nullptr,
     [](Callback<> back) {
       constexpr int64_t guildTasks = 3;
       TaskManager::openChapters(guildTasks, std::move(back));
     }},
    {1, 4, "AutoExport214", "AutoExport406", ofStorage, nullptr, makeStorage},
    {1, 5, "AutoExport402", "AutoExport407", ofWishes, wishingWellIsRed, nullptr,
     [](Callback<> back) { GuildWishingWellPanel.Open(std::move(back)); }},
    {1, 6, "AutoExport215", "AutoExport408", ofGifts,
     [] { return remindsOfGifts() || giftsAreRed() || boxesAreRed(); }, nullptr,
     [](Callback<>) { GuildSacrificePanel.Open(); }},
    {2, 1, "Guild_Members", "Guild_MembersAbout", 0, salaryIsRed, makeMembers},
    {2, 2, "Guild_Applicants", "Guild_ApplicantsAbout", 0, applicantsAreRed, makeApplicants},
    {3, 1, "Guild_Envelopes", "Guild_EnvelopesAbout", 0, envelopesAreRed, makeEnvelopes},
    {3, 2, "Guild_Shop", "Guild_ShopAbout", 0, shopIsRed, nullptr,
     [](Callback<> back) { ShopManager::openShop(ShopManager::guildShop, std::move(back)); }},
    {3, 3, "Guild_Dungeons", "Guild_DungeonsAbout", 0, dungeonsAreRed, nullptr, openGuildDungeons},
    {4, 1, "Guild_Defence", "Guild_DefenceAbout", GuildDefenceManager::gate.functionId,
     GuildDefenceManager::isRed, nullptr, GuildDefenceManager::openScreen},
    {4, 2, "Guild_Contest", "Guild_ContestAbout", GuildContestManager::gate.functionId,
     GuildContestManager::isRed, nullptr, GuildContestManager::openScreen},
    {4, 3, "Guild_Feast", "Guild_FeastAbout", GuildCampManager::gate.functionId, GuildCampManager::isRed,
     nullptr, [](Callback<>) { GuildCampManager::GuildCampMainPanel.Open(); }},
    {4, 4, "Guild_Boss", "Guild_BossAbout", GuildCampManager::bossGate.functionId,
     [] { return GuildCampManager::bossIsUnlocked() && GuildCampManager::bossIsFought(); }, nullptr,
     [](Callback<>) { GuildCampManager::GuildCampMainPanel.Open(); }},
    {5, 1, "Guild_Auction", "Guild_AuctionAbout", GuildAuctionManager::gate.functionId,
     [] { return GuildAuctionManager::isRed() || DragonCityManager::bidsAreRed(); }, nullptr,
     [](Callback<> back) { GuildAuctionManager::openScreen(GuildAuctionManager::defence, std::move(back)); }},
};

bool isOpen(const GuildEntry& entry) {
  return !entry.functionId || !GuideManager::isLocked(entry.functionId);
}

// The result is used without a check for the end, so a function may stand in the jump list below
// only if a row of the table has it.
void openEntry(const JumpRequest& to) {  // the entry with that function
  const auto entry = std::ranges::find(entries, to.functionId, &GuildEntry::functionId);
  openPage(entry->page, entry->subPage, to.back);
}
constexpr int64_t anyPageFunction = 166;
const JumpTarget jumps[]{
    {{anyPageFunction}, [](const JumpRequest& to) { openPage(to.p1, to.p2, to.back); }},
    {{ofSciences, ofStorage, ofWishes, ofGifts, GuildDefenceManager::gate.functionId,
      GuildContestManager::gate.functionId, GuildCampManager::gate.functionId,
      GuildCampManager::bossGate.functionId, GuildAuctionManager::gate.functionId},
     openEntry}};

}  // namespace

Controls GuildPages::controls() {
  return {
      {"Entry", hidden()},
      {"Entries", copies(
                      "Entry", [this] { return entriesOf(tabs_.currentTab()); }, &GuildPages::drawEntry)},
  };
}
void GuildPages::awake() {
  for (int64_t page = 1; page <= pages; ++page)
    tabs_.addTab(
        {.name = ScriptCallHost::phrase(pageNames[page - 1]),
         .turned =
             [this](bool on) {
               // Only the tab turned to acts. The part still shown belongs to the page being left,
               // so it goes before the new entries are drawn.
               if (!on) return;
               hidePart();
               redraw();
             },
         .redPoint =
             [page] {
               // A locked entry doesn't light its tab, just as its own row shows no red dot.
               return std::ranges::any_of(entriesOf(page), [](const GuildEntry& entry) {
                 return isOpen(entry) && entry.red && entry.red();
               });
             }});
}
void GuildPages::enable() {
  redrawsOn(changed, redPoints, contributionChanged, dungeonsChanged);
  send(msg::U2GS_GetGuildDungeonInfo{});  // for the red dot: a box may wait there
}

List<GuildEntry> GuildPages::entriesOf(int64_t page) {
  List<GuildEntry> all;
  for (const auto& entry : entries)
    if (entry.page == page) all.push_back(entry);
  return all;
}
void GuildPages::drawEntry(Node row, const GuildEntry& entry) {
  row.child("Name").setText(ScriptCallHost::phrase(entry.name));
  row.child("About").setText(ScriptCallHost::phrase(entry.about));
  row.child("Locked").setActive(!isOpen(entry));
  row.child("Locked").setText(GuideManager::lockText(entry.functionId));
  row.setGrey(!isOpen(entry));
  row.setRedPoint(isOpen(entry) && entry.red && entry.red());
  // Captures a copy of the entry, because the row gets only a reference into a list that
  // entriesOf() builds anew for each call.
  row.onPress(whileHere([this, entry] { choose(entry); }));
}
void GuildPages::choose(const GuildEntry& entry) {
  if (entry.functionId && GuideManager::showWhyLocked(entry.functionId)) return;
  // The way back is fixed now, with the present back_. It reopens the page with sub-page 0, which
  // no entry has: coming back from the dungeons gives page 3 and its list, not the dungeons again.
  if (entry.open)
    return entry.open([page = entry.page, back = back_] {
      if (!PlayerInfo::isInGuild()) back();  // the player has left the guild meanwhile
      else if (!GuildMainPanel.isOpen()) openPage(page, 0, back);
    });
  // A part is made when first chosen and then kept under its page and sub-page, so later choices
  // turn the same one on again.
  auto& part = parts_[{entry.page, entry.subPage}];
  if (!part) part = entry.make(*this);
  if (shown_ != part.get()) hidePart();
  shown_ = part.get();
  shown_->turnOn(true);
}

void GuildPages::hidePart() {
  // Clears shown_ before turning the part off; with nothing shown this does nothing.
  if (Page* part = std::exchange(shown_, nullptr)) part->turnOn(false);
}

void GuildPages::Show(const GuildVisit& visit) {
  // A visit without a way back keeps the earlier one.
  if (visit.back) back_ = visit.back;
  // Pages outside 1 to 5 lead to the first tab: 0 and 6 both give 1. The loop below still uses the
  // number as it came, so such a visit opens no part.
  tabs_.switchTo(visit.page > pages ? 1 : std::max<int64_t>(visit.page, 1));
  // leadsOn is used up only by an entry with a screen of its own; a part inside this screen opens
  // on every such visit.
  for (const auto& entry : entriesOf(visit.page))
    if (entry.subPage == visit.subPage && (!entry.open || visit.leadsOn.take())) choose(entry);
}

}  // namespace layer::GuildManager
