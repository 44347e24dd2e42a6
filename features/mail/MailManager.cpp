#include "features/mail/MailManager.h"

#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/souls/SoulManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerEvents.h"

namespace layer {
namespace MailManager {
namespace {

struct Box {
  List<msg::MailHead> mails;
  int64_t chosen = 0;    // the id of the mail that shows; 0: the newest
  bool hasMore = false;  // there are new mails that the list doesn't hold yet
};
AccountState<Box> box;

msg::MailHead* find(int64_t id) { return lookUp(box->mails, id, &msg::MailHead::m_mailID); }
void markMail(int64_t id, int64_t state) {
  if (auto mail = find(id); mail && mail->m_state < state) mail->m_state = state;
}
// If the removed mail was the chosen one, the next newer one shows instead; if there is none, the newest.
void removeMail(int64_t id) {
  auto& mails = box->mails;
  const auto gone = std::ranges::find(mails, id, &msg::MailHead::m_mailID);
  if (gone == mails.end()) return;
  const bool wasChosen = chosen().orEmpty().m_mailID == id;
  const int64_t place = std::max<int64_t>(gone - mails.begin() - 1, 0);
  mails.erase(gone);
  if (wasChosen) box->chosen = mails.empty() ? 0 : mails[place].m_mailID;
}

// Whether mails have items that the player hasn't taken. byHand: only mails that have to
// be opened one by one have some.
enum class Rest { nothing, waits, byHand };
Rest unclaimedItems() {
  Rest rest = Rest::nothing;
  for (const auto& mail : box->mails)
    if (mail.m_state != taken && !mail.m_items.empty()) {
      if (!mail.m_byHand) return Rest::waits;
      rest = Rest::byHand;
    }
  return rest;
}

// For an engine that has a mail badge of its own: how many mails are unread, and whether all can be handled
// at once. Two zeros clear the badge.
void announceMail(int64_t count, int64_t canTakeAll) {
  eventHub::emit("EmailTuiSongMsg", Value::Values{count, canTakeAll});
}
const MainMenuEntry entry{
    {.name = "MailBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return hasNewMail() || unclaimedItems() != Rest::nothing; },
     .red = hasNewMail,
     .press = [] { openMails(); },
     .textKey = "Social_Mail"}};

void requestHeads(Callback<> then = {}) { send(msg::U2GS_RequestMailHead{}, {.then = std::move(then)}); }

// The server tells by itself only of new mails, but items may wait in old ones: so all
// are asked for after the login.
const EventHandler login{PlayerInfo::known, [] { send(msg::U2GS_RequestMailHead{}, quietly); }};

void tellScreens() { eventHub::emit(changed); }

void GS2U_NewMailArrive(const msg::GS2U_NewMailArrive& news) {
  box->hasMore = true;
  eventHub::emit(mailCame);
  announceMail(news.m_unread_num, news.m_one_key_op);
  if (MailMainPanel.isThere()) requestHeads();
}

void GS2U_RequestMailHeadRet(const msg::GS2U_RequestMailHeadRet& news) {
  box->mails = news.m_head_list;
  box->hasMore = false;
  std::ranges::sort(box->mails, std::greater(), [](const msg::MailHead& mail) {
    return std::pair(mail.m_sendTime, mail.m_mailID);
  });
  tellScreens();
}

void GS2U_MailOpRet(const msg::GS2U_MailOpRet& reply) {
  enum { changedMeanwhile = 102, soulsFull = 113 };
  if (reply.m_errCode == soulsFull) return SoulManager::makeRoomForMail();
  if (reply.m_errCode) {
    refused(reply.m_errCode);
    if (reply.m_errCode != changedMeanwhile) return;
    box->chosen = 0;
    return requestHeads();
  }
  auto about = asked<msg::U2GS_MailOp>();
  const int64_t id = about ? about->m_mailID : 0;
  if (reply.m_type == readIt) markMail(id, seen);
  if (reply.m_type == take) markMail(id, taken);
  if (reply.m_type == drop) {
    removeMail(id);
    say("删除成功");
  }
  tellScreens();
}

void GS2U_MailOneKeyOpRet(const msg::GS2U_MailOneKeyOpRet& reply) {
  if (refused(reply.m_errCode)) return;
  if (reply.m_type == take) {
    for (int64_t id : reply.m_mailIDList) markMail(id, taken);
    const bool isSome = !reply.m_mailIDList.empty();
    if (unclaimedItems() == Rest::waits) say(isSome ? "Youjian_xt" : "背包容量不足");
    else if (!isSome)
      say(unclaimedItems() == Rest::byHand ? "功能开启邮件无法一键领取，请手动操作" : "没有可领取的邮件");
  } else if (reply.m_type == drop) {
    say(reply.m_mailIDList.empty() ? "没有可删除的邮件" : "BranchAuto284");
    for (int64_t id : reply.m_mailIDList) removeMail(id);
  }
  tellScreens();
}

// The box was full, so the server has deleted the oldest mail.
void GS2U_MailDeleteNotify(const msg::GS2U_MailDeleteNotify&) {
  constexpr int64_t most = 100;
  if (box->mails.size() < most) return;
  removeMail(box->mails.back().m_mailID);
  tellScreens();
}

const Handlers handlers{
    GS2U_NewMailArrive, GS2U_RequestMailHeadRet, GS2U_MailOpRet, GS2U_MailOneKeyOpRet, GS2U_MailDeleteNotify};

}  // namespace

const List<msg::MailHead>& mails() { return box->mails; }
LookupResult<msg::MailHead> chosen() {
  if (auto mail = find(box->chosen)) return mail;
  return box->mails.empty() ? nullptr : &box->mails[0];
}

void choose(int64_t mailId) {
  const bool isAsked =
      std::exchange(box->chosen, mailId) == mailId && message::awaitsReply(msg::GS2U_MailOpRet::id);
  if (isAsked) return;
  if (auto mail = find(mailId); mail && mail->m_state == unread) actOnMail(readIt);
}
void actOnMail(MailAction action) {
  auto mail = chosen();
  if (!mail) return;
  const msg::U2GS_MailOp request{action, mail->m_mailID};
  if (action == readIt) send(request, forFree);
  else send(request);
}
void actOnAllMails(MailAction action) { send(msg::U2GS_MailOneKeyOp{action}); }

bool hasNewMail() {
  return box->hasMore || std::ranges::any_of(box->mails, [](auto& mail) { return mail.m_state == unread; });
}

void openMails(Callback<> back) {
  announceMail(0, 0);
  box->chosen = 0;  // the newest
  const int64_t newest = chosen().orEmpty().m_mailID;
  MailMainPanel.onLayer(ChatManager::isInRoom() ? ChatManager::aboveRoom : MailMainPanel.layer)
      .Open(std::move(back));
  requestHeads([newest] {
    if (!MailMainPanel.isThere() || box->mails.empty()) return;
    const bool turnedToAnother = box->chosen != newest && find(box->chosen);
    if (!turnedToAnother) choose(box->mails[0].m_mailID);
    tellScreens();
  });
}

}  // namespace MailManager

namespace EmailManager = MailManager;  // its name outside the layer
MODULE("manager/EmailManager", EmailManager, knownAs("OpenEmailMainPanel", openMails))

}  // namespace layer
