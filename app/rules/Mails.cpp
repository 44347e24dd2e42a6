#include "app/rules/Mails.h"

#include "app/rules/Rule.h"
#include "core/str.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"

namespace layer {

void post(Character& who, msg::MailHead mail) {
  auto all = who.latest<msg::GS2U_RequestMailHeadRet>();
  mail.m_mailID = 1;
  for (const auto& head : all.m_head_list) mail.m_mailID = std::max(mail.m_mailID, head.m_mailID + 1);
  if (mail.m_senderName.empty()) mail.m_senderName = mail.m_title;
  mail.m_sendTime = math::floor(who.now);
  // The list shows only title and day: of several that read alike the others are numbered.
  const std::string title = mail.m_title;
  for (int number = 2; std::ranges::any_of(
           all.m_head_list,
           [&](const auto& head) {
             return head.m_title == mail.m_title && timer::monthAndDay(double(head.m_sendTime)) ==
                                                        timer::monthAndDay(double(mail.m_sendTime));
           });
       ++number)
    mail.m_title = str(title, " (", number, ')');
  all.m_head_list.push_back(std::move(mail));
  who.hear(all);
  who.tell(msg::GS2U_NewMailArrive{who.unreadMails(), 1});
}

void post(Character& who, msg::MailHead mail, const List<Cost>& goods) {
  for (const Cost& good : goods)
    if (good.count > 0) mail.m_items.push_back({good.item, good.count});
  if (!mail.m_items.empty()) post(who, std::move(mail));
}

namespace {

using Record = Character::Record;

// Sends a mail with goods: post("The arena", "You have held your place.", [[1004, 50]])
void post(Character& who, const RuleArguments& arguments, const Record&) {
  auto text = [&](size_t index) {
    const auto quoted = arguments.at(index);
    return std::string(quoted.substr(1, quoted.size() - 2));
  };
  layer::post(who, {.m_title = text(0), .m_content = text(1)}, goodsIn(arguments[2]));
}

// Reads a mail (0), takes what is in it (1) or throws it away (2): mail(1, 5). Without a mail's id it does so
// with all mails for which that makes sense.
void handleMail(Character& who, const RuleArguments& arguments, const Record&) {
  enum { read, take, throwAway };
  enum { isNew, isRead, isEmpty };
  const int64_t deed = arguments.number(0), id = arguments.number(1);
  auto all = who.latest<msg::GS2U_RequestMailHeadRet>();
  List<int64_t> done;
  List<Cost> goods;
  for (auto& mail : all.m_head_list) {
    const bool holds = !mail.m_items.empty() && mail.m_state != isEmpty;
    if (id ? mail.m_mailID != id : deed == take ? !holds : holds) continue;
    done.push_back(mail.m_mailID);
    if (deed == take && holds)
      for (const auto& item : mail.m_items) goods.push_back({item.m_item_id, item.m_count});
    if (deed != throwAway) mail.m_state = std::max<int64_t>(mail.m_state, deed == take ? isEmpty : isRead);
  }
  if (deed == throwAway)
    erase_if(all.m_head_list, [&](const auto& mail) { return contains(done, mail.m_mailID); });
  who.hear(all);
  who.gain(goods);
  if (id) who.tell(msg::GS2U_MailOpRet{0, deed});
  else who.tell(msg::GS2U_MailOneKeyOpRet{.m_errCode = 0, .m_type = deed, .m_mailIDList = done});
}

const Rules rules{{"post", post}, {"mail", handleMail}};

}  // namespace
}  // namespace layer
