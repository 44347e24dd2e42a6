/*
 * Builds two pages of the guild screen: the members, with what can be done about them, and the
 * applicants, with friends to invite. Both draw from shared lists, and their buttons send requests
 * without touching those lists; events then bring the redraw. The members page keeps two things of
 * its own, the sort order and the id of the tapped member, who is looked up by that id at each
 * drawing. Requests that follow a question are tied to the guild the player was in when asked.
 */
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/guild/GuildPages.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "schema/ServerValueManager.h"
#include "screens/restingButtons.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/cells/Safe.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"

namespace layer {

using Markup::safe, ScriptCallHost::phrase;

namespace GuildManager {
namespace {

// The place in this list decides the sorting: the key at index i stands for MemberOrder(i + 1), so
// the keys must keep the enum's order.
constexpr std::string_view orderTextKeys[] = {
    "Guild_ByPost", "Guild_ByBattleValue", "Guild_ByDay", "Guild_ByWeek", "Guild_ByPresence"};

bool isChairman() { return ownPost() == chairman; }

class Members final : public Page {
 public:
  explicit Members(Page& owner) : Page(owner, "Members") {}

 private:
  Controls controls() override {
    auto isMe = [this] { return chosen_ == PlayerInfo::me().id; };
    return {
        {"Count", says([] { return str(membership().members.size(), "/", mostMembers(guildLevel())); })},
        {"Order", chooses([this](int64_t order) {
           order_ = MemberOrder(order + 1);
           redraw();
         })},
        {"Member", hidden()},
        {"List", copies(
                     "Member", [this] { return sorted(knownMembers(), order_); }, &Members::drawMember)},
        {"Btn_Salary", showsWhile(salaryWaits),
         press([] { send(msg::U2GS_getGuildSalary{}, until([] { return salaryTaken(); })); })},
        {"Btn_Salary/Text", says([] {
           // The second number is the VIP bonus in per cent. A factor of 1.15 times 100 falls a
           // hair under 115 as a double, is rounded to 115, and less 100 leaves 15.
           return phrase(
               "Guild_Salary", ownMember().orEmpty().m_salary,
               math::round(100 * vipFactor(PlayerInfo::me().vip)) - 100);
         })},
        {"Btn_Leave", press([] {
           CommonNotice::askToConfirm(phrase("Guild_AskLeave"), unlessChanged(ownGuildId, [] {
                                        send(msg::U2GS_RequestGuildQuit{});
                                      }));
         })},
        {"Btn_Leave/Text", label("Guild_Leave")},
        {"Btn_Dissolve", showsWhile(isChairman), press([] {
           CommonNotice::askToConfirm(phrase("Guild_AskDissolve"), unlessChanged(ownGuildId, [] {
                                        send(msg::U2GS_DissolveGuild{});
                                      }));
         })},
        {"Btn_Dissolve/Text", label("Guild_Dissolve")},
        {"Btn_Impeach", showsWhile([] { return !isChairman(); }), press([] {
           CommonNotice::askToConfirm(
               phrase("Guild_AskImpeach"), unlessChanged(ownGuildId, [] { send(msg::U2GS_GuildImpeach{}); }));
         })},
        {"Btn_Impeach/Text", label("Guild_Impeach")},
        // The member whom the player has tapped, and what can be done with them.
        {"Chosen", showsWhile([=, this] { return !isMe() && findMember(chosen_); })},
        {"Chosen/Name", says([this] { return safe(chosen().m_strPlayerName); })},
        {"Chosen/Btn_View", press([this] { SocialManager::openPlayer(chosen_); })},
        {"Chosen/Btn_View/Text", label("Social_View")},
        {"Chosen/Posts", showsWhile(isOfficer)},
        {"Chosen/Posts/Post", hidden()},
        {"Chosen/Posts/List", copies(
                                  "Chosen/Posts/Post",
                                  [] {
                                    // The buttons for posts are copied from this list, so a post
                                    // left out here cannot be given from this page.
                                    List<int64_t> posts{member, elite, elder, viceChairman, grandElder};
                                    if (isChairman())
                                      posts.push_back(chairman);  // nobody else can hand the guild over
                                    return posts;
                                  },
                                  &Members::drawPost)},
        {"Chosen/Btn_Kick", showsWhile(isOfficer), press([this] {
           // The id is copied when the button is pressed, so the member removed is the one named
           // in the question, even if chosen_ changes before the player agrees.
           CommonNotice::askToConfirm(
               phrase("Guild_AskKick", safe(chosen().m_strPlayerName)),
               unlessChanged(ownGuildId, [id = chosen_] { send(msg::U2GS_RequestGuildKickOutMember{id}); }));
         })},
        {"Chosen/Btn_Kick/Text", label("Guild_Kick")},
    };
  }
  // The last order is chosen to agree with order_, which starts as presence. Change the two
  // together.
  void awake() override {
    std::vector<std::string> names;
    for (auto key : orderTextKeys) names.push_back(phrase(key));
    child("Order").setOptions(names);
    child("Order").setChoice(std::ssize(orderTextKeys) - 1);
  }
  void enable() override {
    membership().membersChanged = true;
    redrawsOn(changed, redPoints);
  }

  // When findMember finds nobody, as after the member has left, this is an empty member, so names
  // and posts can be read without a check.
  const msg::GuildMember& chosen() const { return findMember(chosen_).orEmpty(); }
  void drawMember(Node row, const msg::GuildMember& person) {
    row.child("Name").setText(safe(person.m_strPlayerName));
    row.child("Post").setText(postName(person.m_nRank));
    row.child("BattleValue").setText(person.m_battleValue);
    row.child("Given").setText(phrase("Guild_Given_Day_Week", person.m_nDailyContr, person.m_nweeklyContr));
    // The time away runs from m_offlineTime to now. Members online get an empty text, which also
    // clears what the row showed before.
    row.child("Away").setText(
        person.m_bOnline ? "" : inLargestUnit(timer::time() - double(person.m_offlineTime)));
    // Keeps the id and not the member, as the list may be replaced before the next drawing.
    row.onPress(whileHere([this, id = person.m_nPlayerID] {
      chosen_ = id;
      redraw();
    }));
  }
  void drawPost(Node row, int64_t post) {
    const int64_t held = std::ranges::count(membership().members, post, &msg::GuildMember::m_nRank);
    // Plain member and chairman show the bare name of the post. The others add holders and places:
    // two holders of four places give 2/4 behind the name.
    const bool isLimited = post != member && post != chairman;
    row.child("Text").setText(
        isLimited ? str(postName(post), " ", held, "/", mostOfPost(post, guildLevel())) : postName(post));
    row.setEnabled(post != chosen().m_nRank);
    row.onPress([id = chosen_, post] {
      // Other posts are given at once. Handing over the chairmanship asks first, with the name
      // looked up at the press; both ways send the same message.
      auto appoint = [=] { send(msg::U2GS_GuildMemberRankChanged{id, post}); };
      if (post != chairman) return appoint();
      const std::string name = safe(findMember(id).orEmpty().m_strPlayerName);
      CommonNotice::askToConfirm(phrase("Guild_AskChairman", name), unlessChanged(ownGuildId, appoint));
    });
  }

  MemberOrder order_ = MemberOrder::presence;
  // 0 until a member is tapped.
  int64_t chosen_ = 0;
};

// Who wants to join, and friends who could be asked to.
class Applicants final : public Page {
 public:
  explicit Applicants(Page& owner) : Page(owner, "Applicants") {}

 private:
  Controls controls() override {
    return {
        {"None", label("Guild_NoApplicants"), showsWhile([] { return membership().applicants.empty(); })},
        {"Applicant", hidden()},
        {"List", copies(
                     "Applicant", [] { return membership().applicants; }, &Applicants::drawApplicant)},
        {"Friends", showsWhile(canInvite)},
        {"Friends/Friend", hidden()},
        {"Friends/List", copies("Friends/Friend", SocialManager::allFriends, &Applicants::drawFriend)},
    };
  }
  void enable() override { redrawsOn(redPoints, SocialManager::friendsCame); }

  void drawApplicant(Node row, const msg::GuildApplicant& applicant) {
    row.child("Name").setText(safe(applicant.m_strPlayerName));
    row.child("Level").setText(str("Lv.", applicant.m_nPlayerLevel));
    row.child("Career").setText(CareerStageManager::nameOfCareer(applicant.m_nClass, 0));
    // The buttons differ in their text and in the last field of the message, 1 to accept and 0 to
    // refuse, so one loop draws both. Players who are not officers see neither.
    for (auto [button, key, accepts] :
         {std::tuple("Btn_Accept", "Guild_Accept", 1), std::tuple("Btn_Refuse", "Guild_Refuse", 0)}) {
      row.child(button).setActive(isOfficer());
      row.child(button).child("Text").setText(phrase(key));
      const int64_t id = applicant.m_nPlayerID;  // once they are answered, the next one moves up
      onPressOnceRead(row.child(button), str(id), [id, accepts = int64_t{accepts}] {
        send(msg::U2GS_RequestGuildApplicant{id, accepts});
      });
    }
  }
  void drawFriend(Node row, const msg::Friend& person) {
    row.child("Name").setText(safe(person.m_playerName));
    row.child("Btn_Invite/Text").setText(phrase("Guild_Invite"));
    // Copies the friend, since the reference belongs to the list being drawn and the press comes
    // later.
    row.child("Btn_Invite").onPress([person] { invite(person.m_playerID, person.m_playerName); });
  }
};

}  // namespace

std::unique_ptr<Page> makeMembers(Page& owner) { return std::make_unique<Members>(owner); }
std::unique_ptr<Page> makeApplicants(Page& owner) { return std::make_unique<Applicants>(owner); }

}  // namespace GuildManager
}  // namespace layer
