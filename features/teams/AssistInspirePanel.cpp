/*
 * Runs the screen on which a player buys inspires for the team's assistants, and adds the menu
 * button that leads there. A purchase passes through payment, then a last check by mayBuy(), and
 * only then goes out. The result comes back as an event of DungeonWays, which brings the message
 * and a redraw. `members_` holds the rows and is brought up to date when the screen is enabled,
 * while counts and prices are worked out anew each time.
 */
#include "core/lookUp.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/teams/TeamManager.h"
#include "host/BattleManager.h"
#include "host/Texts.h"
#include "schema/InspireManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/DungeonWays/fightNews.h"
#include "shared/dungeons/group/InspireScreen.h"
#include "shared/looks/HeadManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using namespace InspireManager;
using ScriptCallHost::phrase;

namespace {

// 1250 gives 12.5 and 1200 gives 12: whole values take the integer branch, so that no decimals
// appear. The percent sign isn't added here.
std::string percent(int64_t addition) {  // from 1/10000
  return addition % 100 ? str(double(addition) / 100) : str(addition / 100);
}
// The amount is a Piece so that a plain count and the coloured one from totalText() both fit.
std::string costText(int64_t itemId, const Piece& amount) {
  return str("<Item size=38 style=1 cfgid=", itemId, ">", amount.text());
}

const MainMenuEntry entry{
    {.name = "AssistInspireBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return areInspiresSold() && !TeamManager::teamAssistants().empty(); },
     .press = DungeonWays::openAssistInspire,
     .textKey = "AutoExport1705"}};

// Sells inspires, which make the team's assistants stronger in this fight: for one of them, or for all. There
// are two kinds, 1 on the left and 2 on the right.
class InspirePanel final : public PanelScript {
  Controls controls() override {
    return {
        {"L_Text_Title", label("AutoExport1705")},
        {"L_Text_Desc", label("AutoExport1710")},
        {"Btn_Close", press(&InspirePanel::Close)},
        {"Text_Title", label("AutoExport1739")},
        {"Costs/L_Text_Left", label("AutoExport1706")},
        {"Costs/Text_Left", saysInLine([] { return costText(price(1).item, price(1).count); })},
        {"Costs/L_Text_Right", label("AutoExport1707")},
        {"Costs/Text_Right", saysInLine([] { return costText(price(2).item, price(2).count); })},
        {"Costs/L_Text_Effect", label("AutoExport1708")},
        {"Costs/Text_Effect",
         says([] { return str("+", BattleManager::GetBuffEffect(column(1).buff).value / 100, "%"); })},
        {"Costs/L_Text_Runs", label("AutoExport1709")},
        {"Costs/Text_Runs", says(runs)},
        {"Members", copies(
                        "Members/Ts_Item", [this] { return members_; }, &InspirePanel::draw)},
        {"Text_AllLCon", saysInLine([this] { return totalText(1); })},
        {"Btn_AllLInspire", label("AutoExport1711"), press([this] { buyAll(1); })},
        {"Text_AllRCon", saysInLine([this] { return totalText(2); })},
        {"Btn_AllRInpire", label("AutoExport1712"), press([this] { buyAll(2); })},
    };
  }
  void enable() override {
    redrawsOn(DungeonWays::inspired);
    on(DungeonWays::inspireBought, [this](const Value& playerId) {
      // The event carries only an id, so the name comes from the list. For someone who has left,
      // nothing is said.
      for (const Member& member : members_)
        if (member.isHere && member.m_id == playerId.whole()) sayInspired(member);
      redraw();
    });
    on(DungeonWays::allInspired, [this] {
      for (const Member& member : members_)
        if (member.isHere) sayInspired(member);
      redraw();
    });
    updateMembers();
  }

  struct Member : msg::TeamMember {
    bool isHere = true;  // who has left the team stays listed
  };
  // Marks all as gone, then replaces each one still in the team by a fresh Member, whose isHere
  // starts as true. With A and B listed and B and C in the team, the rows are A (gone), B, C: old
  // rows keep their place and new ones go last.
  void updateMembers() {
    for (Member& member : members_) member.isHere = false;
    for (const auto& now : TeamManager::teamAssistants()) {
      // Looked up anew for each assistant, since push_back() may move the members and leave an
      // earlier result dangling.
      auto old = lookUp(members_, now.m_id, &Member::m_id);
      if (!old) members_.push_back({now});
      else *old = {now};
    }
  }

  // At least 1, so that a fight without merged runs still has the price of one.
  static int64_t runs() { return std::max<int64_t>(mergedRuns(), 1); }
  static Cost price(int64_t index) { return InspireManager::price(index, runs()); }
  static int64_t addition(const Member& member) {
    return BattleManager::inspired(member.m_id).value_or(BattleManager::Inspired()).addition;
  }
  // `index` counts from 1 but `bought` from 0, so kind 2 reads the second entry. With at most 5
  // and 2 bought, 3 are left. An assistant without any record counts as having the default values
  // of Inspired.
  static int64_t purchasesLeft(const Member& member, int64_t index) {
    auto had = BattleManager::inspired(member.m_id).value_or(BattleManager::Inspired());
    return column(index).most - had.bought.at(static_cast<size_t>(index - 1));
  }
  static void sayInspired(const Member& member) {
    say("AutoExport1733", member.m_name, percent(addition(member)));
  }
  static void sayNoneLeft(int64_t index) { say(index == 1 ? "AutoExport1737" : "AutoExport1738"); }
  // The last argument is for the case that paying leads the player to another screen: how to close
  // this one, and how to open it again.
  static void payHere(const Cost& price, Callback<> buy) {
    pay(price, InspireManager::tooPoor, buy,
        {[] { InspireManager::AssistInspirePanel.Close(); }, DungeonWays::openAssistInspire});
  }

  void draw(Node row, const Member& member, int64_t index) {
    row.child("Bg1").setActive(index % 2 == 0);
    row.child("Bg2").setActive(index % 2 == 1);
    const auto& looks = member.m_ui_info;
    HeadManager::createHead(row.child("Head"), member.m_headid, looks.m_career, member.m_frame, 0.7);
    row.child("Text_Name").setText(Markup::inSexColour(looks.m_sex, member.m_name));
    row.child("Text_Atk").setText(phrase("AutoExport1732", percent(addition(member))));
    // The parameter hides the function of the same name, hence the full InspireManager::column()
    // inside.
    auto drawColumn = [&](int64_t column, std::string_view count, std::string_view button,
                          std::string_view name) {
      row.child(count).setText(
          inspiresLeft(purchasesLeft(member, column), InspireManager::column(column).most));
      row.child(button).setText(phrase(name));
      // Captures a copy of the member, as the list may change before the press. The number left is
      // still up to date, because purchasesLeft() asks BattleManager by id at that time.
      row.child(button).onPress([member, column] {
        if (purchasesLeft(member, column) <= 0) return sayNoneLeft(column);
        payHere(price(column), [id = member.m_id, column] {
          if (mayBuy(column, id)) buyInspire(column, runs(), id);
        });
      });
    };
    drawColumn(1, "Text_LCount", "Btn_LInspire", "DemonSquare_Desc48");
    drawColumn(2, "Text_RCount", "Btn_RInspire", "DemonSquare_Desc58");
  }

  // With 3 left for one assistant, none for another and 2 for one who has left, the price is that
  // of 3. The std::max keeps a negative number from making the others cheaper.
  Cost totalPrice(int64_t column) const {
    int64_t times = 0;
    for (const Member& member : members_)
      if (member.isHere) times += std::max<int64_t>(purchasesLeft(member, column), 0);
    return price(column).times(times);
  }
  std::string totalText(int64_t column) const {
    const Cost cost = totalPrice(column);
    return costText(cost.item, (cost.enough() ? Markup::inGreen : Markup::inRed)(cost.count));
  }
  void buyAll(int64_t column) {
    const auto cost = totalPrice(column);
    if (cost.count <= 0) return sayNoneLeft(column);
    // The player may answer the question below after the screen has gone, and this uses `this`, so
    // whileHere() guards it.
    auto buy = whileHere([this, column, cost] {
      // While the question is open, another purchase may change the total: with 6 asked about and
      // 5 left, buyAll() starts over with the new price.
      if (totalPrice(column) != cost)
        return buyAll(column);  // the price has changed: the player is asked anew
      payHere(cost, [column] {
        if (!mayBuy(column, forAll)) return;
        // Carries neither the members nor the price, only the kind and the number of runs.
        send(msg::U2GS_dungeons_inspire_buy_all{.m_merged_times = runs(), .m_index = column});
      });
    });
    // Kind 1 is bought without a question, kind 2 only after one that names the cost.
    if (column == 1) return buy();
    CommonNotice::confirmOnceADay(
        "AssistInspirePanel",
        {.title = phrase("Yingqin_text100"),
         .content = phrase("AutoExport1735", cost.item, cost.count),
         .toggleIsOn = true,
         .buttons = noOrYes("DemonSquare_Desc6", "DemonSquare_Desc5")},
        buy);
  }

  // In the order in which they were first seen. Rows are never removed, only marked through
  // isHere.
  List<Member> members_;
};

}  // namespace

SCREEN(InspireManager::AssistInspirePanel, InspirePanel)

}  // namespace layer
