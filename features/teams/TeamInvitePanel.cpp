/*
 * Offers players to invite and guild members' copies to hire, in four tabs that share one panel.
 * The first three tabs filter lists that Show has received, while the assistants' tab asks the
 * server and fills in when the reply comes. players_ and assistants_ are not filled together:
 * whichever tab is turned on clears the other's list. A hire goes through a check of money, a
 * question and pay, and its result asks for the assistants again.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guild/GuildManager.h"
#include "features/teams/TeamManager.h"
#include "features/teams/teamScreens.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Safe.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/guides/GuideManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/KeptOrder.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace TeamManager;
using ScriptCallHost::phrase;

namespace {

using Assistants = decltype(msg::GS2U_send_team_assistant::m_member_list);
using Assistant = Assistants::value_type;

struct Price {
  int64_t type = 0, amount = 30;  // for ranks that have no row in MirrorGroup
};
Price priceOf(int64_t rank) {
  auto row = MirrorGroupData.Get(rank);
  // Cost holds the currency first and the amount second.
  return row ? Price{row->Cost[0], row->Cost[1]} : Price();
}
// An assistant has to rest after each hire.
int64_t secondsUntilReady(const Assistant& assistant) {
  const int64_t ready = assistant.m_invite_time + ScriptCallHost::GetGlobalSetupParam("Team_image2");
  // Rounded up, so that a rest isn't over too early: hired at 1000 with a Team_image2 of 300, at
  // 1299.6 there is 1 second left, and from 1300 on 0.
  return std::max<int64_t>(0, math::ceil(double(ready) - timer::time()));
}

// Players whom the player can invite into the team, or whose team they can ask to join. Also assistants:
// copies of guild members who can be hired.
class Panel final : public PanelScript {
  // The values have to follow the order in which awake adds the tabs, as they are passed to
  // switchTo and compared with currentTab.
  enum Tab : int64_t { friends = 1, guild, nearby, assistants };

  Controls controls() override {
    return {
        {"Title", label("发送邀请")},
        {"Text_Player", label("AutoExport598")},
        {"Text_Guild", label("AutoExport703")},
        {"Text_BattleValue", label("AutoExport732")},
        {"Players/Player", hidden()},
        {"Players", copies(
                        "Players/Player", [this]() -> const auto& { return players_; }, drawPlayer)},
        {"Assistants/Assistant", hidden()},
        {"Assistants",
         copies(
             "Assistants/Assistant", [this]() -> const auto& { return assistants_; }, &Panel::drawAssistant)},
        {"Text_None", says([this] { return phrase(hint_); }), showsWhile([this] { return isEmpty_; })},
        {"Btn_Guild", label("Team_ToGuild"), showsWhile([this] { return leadsToGuild_; }),
         press(&Panel::goToGuild)},
        {"Btn_Quit", press(&Panel::Close)},
    };
  }
  void awake() override {
    for (auto [tab, name] :
         {std::pair(friends, "organize_team47"), {guild, "ALLIANCE"}, {nearby, "organize_team8"}})
      tabs_.addTab({phrase(name), [this, tab](bool on) {
                      if (on) showPlayers(tab);
                    }});
    tabs_.addTab(
        {.name = phrase("TeamAuto6"),
         .turned =
             [this](bool on) {
               if (on) showAssistants();
             },
         .shows = takesAssistants});
    on(&Panel::GS2U_send_team_assistant);
    on(&Panel::GS2U_TeamInviteRet);
    on(&Panel::GS2U_invite_team_assistant_result);
  }

  // ---- players ----

  void showPlayers(Tab tab) {
    // A guild tab without a guild gets its own hint and the button that leads to the guilds.
    const bool misses = tab == guild && !PlayerInfo::isInGuild();
    players_ = tab == friends ? invitable_.m_friendList
               : tab == guild ? invitable_.m_guildList
                              : invitable_.m_nearbyList;
    hint_ = misses           ? "Xianmeng_team57"
            : tab == friends ? "Xianmeng_team54"
            : tab == guild   ? "Xianmeng_team55"
                             : "Xianmeng_team56";
    // Taken before the next filter, so the hint speaks of the list itself: three friends who all
    // have teams leave no rows, but no hint either.
    isEmpty_ = players_.empty();
    leadsToGuild_ = misses;
    // While in a team, the player can only invite those without one. Without a team, the others
    // stay, as their teams can be asked.
    if (team().teamID) erase_if(players_, [](const msg::Invitee& player) { return player.m_teamid != 0; });
    assistants_.clear();
    // The kept order belongs to one stay on the assistants' tab; coming back sorts them anew.
    order_.forget();
    redraw();
  }
  static void drawPlayer(Node row, const msg::Invitee& player) {
    showPlayer(
        row, {.headId = player.m_headid,
              .career = player.m_career,
              .frameId = player.m_frame,
              .level = player.m_level,
              .name = player.m_playerName,
              .sex = player.m_sex,
              .guild = player.m_guildName,
              .battleValue = player.m_fightPower});
    Node ask = row.child("Btn_Ask");
    ask.setText(phrase(player.m_teamid ? "申请加入" : "邀请"));
    // The same condition as for the label, so the button does what it says: with a team id it asks
    // to join, with 0 it invites.
    ask.onPress([id = player.m_playerID, team = player.m_teamid] {
      if (team) joinTeam(team);
      else invite(id);
    });
  }
  void GS2U_TeamInviteRet(const msg::GS2U_TeamInviteRet& reply) {
    if (!reply.m_errorCode) say("发送邀请成功");
  }
  void goToGuild() {
    if (!GuildManager::gate.isOpen()) {
      GuideManager::showWhyLocked(GuildManager::gate.functionId);
      return;
    }
    // The way back has to be taken before Hide, while the team screen is still open. If it wasn't
    // open, the callback stays empty.
    const Callback<> back = TeamMainPanel.isOpen() ? TeamMainPanel.wayBack({}).back : Callback<>();
    Close();
    TeamMainPanel.Hide();
    GuildManager::openGuildOrList(back);
  }

  // ---- assistants ----

  void showAssistants() {  // they show once the server has told of them
    players_.clear();
    // Hides what the tab before may have left, as nothing is known until the reply.
    isEmpty_ = leadsToGuild_ = false;
    askForAssistants();
    redraw();
  }
  static void askForAssistants() { send(msg::U2GS_getTeamAssistant{}); }
  void GS2U_send_team_assistant(const msg::GS2U_send_team_assistant& reply) {
    // The reply may come after a change of tab, and would then wipe out the players shown there.
    if (tabs_.currentTab() != assistants) return;
    players_.clear();
    // The old list is needed below, to find those who have been hired since it was shown.
    const Assistants before = std::exchange(assistants_, reply.m_member_list);
    hint_ = "Xianmeng_team56";
    isEmpty_ = assistants_.empty();
    leadsToGuild_ = !PlayerInfo::isInGuild();
    // Taken out of the new list first, so that adding the hired ones from the old list can't
    // double them.
    erase_if(assistants_, [](const Assistant& assistant) { return isInTeam(assistant.m_id); });
    std::ranges::stable_sort(assistants_, {}, [](const Assistant& assistant) {
      // False sorts before true, so those who are ready come first, then the lower rank: a ready
      // one of rank 3 stands before a resting one of rank 1. Equals keep the server's order.
      return std::tuple(secondsUntilReady(assistant) > 0, assistant.m_rank);
    });
    // A hired assistant stays in its place, so that a second tap there doesn't hire the next one.
    for (const Assistant& assistant : before)
      if (isInTeam(assistant.m_id)) assistants_.push_back(assistant);
    // With A, B, C on show and B hired, the steps above give A, C, B, and this restores A, B, C.
    assistants_ = order_.of(std::move(assistants_), &Assistant::m_id);
    redraw();
  }
  void drawAssistant(Node row, const Assistant& assistant) {
    const auto& looks = assistant.m_ui_info;
    showPlayer(
        row, {.headId = looks.m_headid,
              .career = looks.m_career,
              .frameId = looks.m_frame,
              .level = looks.m_level,
              .name = looks.m_name,
              .sex = looks.m_sex,
              .guild = PlayerInfo::me().guildName,
              .battleValue = looks.m_battle_value});
    const int64_t rest = secondsUntilReady(assistant);
    // Captures the row by value, because the countdown calls this again long after drawAssistant
    // has returned.
    const auto showRest = [row](bool rests) {
      row.child("Btn_Ask").setActive(!rests);
      row.child("Cost").setActive(!rests);
      row.child("Rest").setActive(rests);
    };
    // Called for both cases, since a row may still show the state of an earlier drawing.
    showRest(rest > 0);
    if (rest > 0)
      row.child("Rest").countDown("{0}:{1}", double(rest), Node::Timer::minutes, [=] { showRest(false); });
    const auto [type, amount] = priceOf(assistant.m_rank);
    // Without a row in MirrorGroup, the icon and the text of the price are left as they are.
    if (MirrorGroupData.Get(assistant.m_rank)) {
      row.child("Cost/Icon").setItemIcon(CurrencyType::asItem(type));
      const bool enough = bool(PlayerInfo::checkCurrencyEnough(type, amount));
      row.child("Cost/Text").setText((enough ? Markup::inGreen : Markup::inRed)(amount));
    }
    row.child("Btn_Ask").setText(phrase("助战"));
    // A hired assistant keeps its row, but can't be hired twice.
    row.child("Btn_Ask").setEnabled(!isInTeam(assistant.m_id));
    row.child("Btn_Ask").onPress(whileHere([this, assistant] { hire(assistant); }));
  }
  void hire(const Assistant& assistant) {
    const auto [type, amount] = priceOf(assistant.m_rank);
    const int64_t money = CurrencyType::asItem(type);
    // Checked before the question, so the player isn't asked to confirm a price that can't be
    // paid; instead the ways to get the currency open.
    if (!PlayerInfo::checkCurrencyEnough(type, amount)) {
      say("AutoExport1248");
      return ItemWayManager::show(money, wayBack());
    }
    // Only the id is kept for the message, which goes out when ask runs. The question below
    // doesn't send it itself but hands ask to pay, together with the price.
    auto ask = unlessChanged(standing, [id = assistant.m_id] { send(msg::U2GS_invite_team_assistant{id}); });
    CommonNotice::confirmOnceADay(
        "AssistantInvite",
        {.content = phrase("TeamAuto22", money, amount, Markup::safe(assistant.m_ui_info.m_name)),
         .toggleText = phrase("AutoExport884"),
         .buttons = cancelOrSure()},
        whileHere([this, cost = Cost{type, amount}, ask] { pay(cost, "AutoExport1248", ask, wayBack()); }));
  }
  void GS2U_invite_team_assistant_result(const msg::GS2U_invite_team_assistant_result& reply) {
    // Its result is ignored on purpose: after a failure, too, the list may be out of date, so it
    // is asked for either way.
    refused(reply.m_result);
    askForAssistants();
  }

  msg::GS2U_GetTeamInvateListRet invitable_;
  List<msg::Invitee> players_;
  Assistants assistants_;
  KeptOrder order_;  // of the assistants
  std::string_view hint_ = "organize_team34";
  bool isEmpty_ = false, leadsToGuild_ = false;
  TabStrip tabs_{*this, "Tabs", "Players"};

 public:
  void Show(const msg::GS2U_GetTeamInvateListRet& invitable) {
    // Stored before the tab is switched, because showPlayers reads the lists from here.
    invitable_ = invitable;
    tabs_.switchTo(friends);
    // Assistants, where the target takes them, come last and so are the tab that stays on;
    // otherwise it is the friends.
    if (takesAssistants()) tabs_.switchTo(assistants);
  }
};

}  // namespace

SCREEN(TeamInvitePanel, Panel)

}  // namespace layer
