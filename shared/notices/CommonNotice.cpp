/*
 * Gathers the ways to tell or ask the player something. Short texts go straight to the host,
 * others open a screen with their data, and some are pushed to a queue before their screen opens.
 * Most questions pass through confirm(), which opens the panel at once or, if they count as news,
 * hands them to askOnceFree(). AsNews and confirm() share currentNews, and clearAll() empties the
 * queues.
 */
#include "shared/notices/CommonNotice.h"

#include "core/Module.h"
#include "core/elsewhere.h"
#include "core/print.h"
#include "host/GameSceneManager.h"
#include "host/Notices.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/cells/ConfigTexts.h"
#include "shared/cells/Markup.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/AsNews.h"
#include "shared/notices/NoticeQueue.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/notices/onceLoaded.h"
#include "shared/player/DayMarks.h"
#include "shared/player/Me.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

// The button that agrees comes last, the order that confirmOnceADay() relies on as well.
List<ConfirmQuestion::Button> noOrYes(
    std::string_view no, std::string_view yes, Callback<bool> agreed, Callback<bool> declined) {
  return {
      {ScriptCallHost::phrase(no), declined, "Atlas00/H00_btn_da02"},
      {ScriptCallHost::phrase(yes), agreed, "Atlas00/H00_btn_da03"}};
}

namespace CommonNotice {
namespace {

constexpr auto buttonImage1 = "Atlas00/H00_btn_da01", buttonImage2 = "Atlas00/H00_btn_da02",
               buttonImage3 = "Atlas00/H00_btn_da03";

std::string textOf(std::string_view key) { return ConfigTexts::textOfKey(key); }

void queueQuestion(QueuedQuestion question) {
  // A question without a text is only logged: it never enters the queue, and neither of its
  // callbacks runs.
  if (question.content.empty()) return printError("CommonNotice.ShowConfirmNotice str_ == nil");
  // The question is moved into the lambda, as this call may be over before onceLoaded() runs it.
  // It is pushed before Open(), so that the screen finds it in the queue.
  onceLoaded([question = std::move(question)] {
    queuedQuestions.push(question);
    // It needs a name although nothing reads it: it lasts to the end of the block and so spans
    // Open(), while an unnamed one would be gone before that. The same holds for isTold and
    // areShown below.
    const message::Anywhere isAsked;
    QueuedConfirmPanel.Open();
  });
}

}  // namespace

void floatText(std::string_view text) { ScriptCallHost::ShowFloatText(text); }
void floatLimitedText(std::string_view text) { ScriptCallHost::ShowFloatTextLimitNum(text); }
static void floatInMiddle(std::string text) {
  middleTexts.push(std::move(text));
  const message::Anywhere isTold;
  MiddleTextPanel.Open();
}
void floatItems(const List<ItemCellData>& items) {
  if (items.empty()) return printError("传入数据为空");
  const message::Anywhere areShown;
  RisingItemPanel.Open(items);
}

// Success shows nothing, and tooMany has a text of its own that needs no row. A code without a row
// is only logged, so the player sees nothing. A colour other than "red" or "green" leaves the text
// as the table has it.
void floatError(int64_t code, std::string_view colour) {
  constexpr int64_t success = 0, tooMany = 144124;
  if (code == success) return;
  if (code == tooMany) return floatText(textOf("exceed_maxnumber"));
  auto row = ErrorMessageData.Get(code);
  if (!row) return printError(str("errorMessage表未配置该错误码Error Code:", code));
  if (colour == "red") floatText(Markup::inRed(row->ErrorString));
  else if (colour == "green") floatText(Markup::inGreen(row->ErrorString));
  else floatText(row->ErrorString);
}

void showBubble(std::string text, Node anchor, double seconds) {
  TextBubblePanel.Open({text, anchor, seconds});
}
void showBubbleFor(std::string text, Node anchor, double seconds) {
  TextBubblePanel.Open({text, anchor, seconds});
}

void showMarquee(std::string_view text, int64_t times) {
  // In a guide scene the text is dropped, not kept for later. Otherwise it runs at least once: 0
  // or -1 becomes 1, and 3 stays 3.
  if (!GameSceneManager::IsGuideScene())
    ScriptCallHost::ShowMarquee(withoutItemLinks(text), std::max<int64_t>(times, 1));
}
void showPopup(std::string text) {
  popupTexts.push(std::move(text));
  PopupTextPanel.openAnother("UI/Prefabs/Common/PopupUI");
}
void announceWedding(std::string_view text) {
  if (!GameSceneManager::IsGuideScene()) ScriptCallHost::ShowMarryNotice(text);
}
void showLocalNotice(std::string_view text) { ScriptCallHost::ShowLocalInfoText(text); }
void showPlayNotice(std::string_view text) { ScriptCallHost::ShowPopTwoSide(text); }

static std::optional<ConfirmQuestion::News> currentNews;
// Each AsNews keeps the value it replaces and puts it back at its end. So they can be nested: when
// the inner one ends, the news of the outer one counts again. They have to end in reverse order,
// as local variables do.
AsNews::AsNews(ConfirmQuestion::News news) : before_(std::exchange(currentNews, std::move(news))) {}
AsNews::~AsNews() { currentNews = std::move(before_); }

void confirm(ConfirmQuestion question) {
  // News that the question brings itself goes before that of a surrounding AsNews. currentNews is
  // copied, not moved, since more questions may follow under the same AsNews.
  if (!question.news) question.news = currentNews;
  if (question.news) askOnceFree(std::move(question));
  else ConfirmPanel.Open(std::move(question));
}
void askToConfirm(std::string content, Callback<> sure, Callback<> cancel) {
  confirm(
      {.content = std::move(content),
       .buttons = {{textOf("CANCEL"), cancel, buttonImage1}, {textOf("SURE"), sure}}});
}
// Once the mark is set for today, `sure` runs without a question. The mark is set only by agreeing
// with the toggle on; declining with it on changes nothing, and the question comes again.
void confirmOnceADay(std::string dayMark, ConfirmQuestion question, Callback<> sure) {
  if (!ServerValueManager::isNewDayFor(dayMark)) return sure();
  auto agreed = [dayMark, sure](bool askNoMore) {
    if (askNoMore) ServerValueManager::markToday(dayMark);
    sure();
  };
  question.showsToggle = true;
  if (question.toggleText.empty()) question.toggleText = textOf("Baitang_text53");
  if (question.buttons.empty())
    question.buttons = {{textOf("CANCEL"), {}, buttonImage3}, {textOf("SURE"), {}, buttonImage2}};
  // The last button is taken as the one that agrees, and any action it came with is replaced: of
  // two buttons, that is index 1. The defaults above see to it that there is at least one.
  question.buttons[std::ssize(question.buttons) - 1].press = agreed;
  confirm(std::move(question));
}
void confirmGoods(ConfirmQuestion question) { GoodsConfirmPanel.Open(std::move(question)); }

void askInTurn(
    std::string text, Callback<> sure, Callback<> cancel, std::string cancelText, std::string sureText,
    int64_t closeSeconds, Function<bool()> isOver) {
  queueQuestion(
      {.content = text,
       .agreed = sure,
       .declined = cancel,
       .sureText = sureText,
       .backText = cancelText,
       .closesAfter = closeSeconds,
       .isOver = std::move(isOver)});
}
void askWithImages(
    std::string text, Callback<> sure, Callback<> cancel, std::string cancelText, std::string sureText) {
  queueQuestion(
      {.content = text,
       .agreed = sure,
       .declined = cancel,
       .sureText = sureText,
       .backText = cancelText,
       .isInLine = true});
}

void showRedBox(
    std::string title, List<std::string> lines, std::string leftText, std::string rightText, Callback<> left,
    Callback<> right, std::string leftImage, std::string rightImage) {
  // A side without a text has no button, so nothing may run for it.
  const RedBox box{
      title,
      lines,
      leftText,
      rightText,
      leftText.empty() ? nullptr : left,
      rightText.empty() ? nullptr : right,
      leftImage,
      rightImage};
  // While asksInRed() holds, the box joins the waiting ones instead of opening over what is being
  // asked.
  if (asksInRed()) waitingRedBoxes.push(box);
  else TwoButtonPanel.Open(box);
}

void askToUseDiamonds(int64_t boundCost, int64_t extraCost, Callback<bool> cancel, Callback<bool> sure) {
  if (extraCost == 0) return;
  // The player's id serves as the name of the mark, so "don't ask again today" holds for one
  // player and not for others on the same device.
  std::string day = str(PlayerInfo::me().id);
  // `sure` gets true here, just as if the player had agreed with the toggle on.
  if (!ServerValueManager::isNewDayFor(day)) return sure(true);

  constexpr std::string_view boundDiamonds = "<Item size=38 style=1 cfgid=1000>",
                             diamonds = "<Item size=38 style=1 cfgid=1011>";
  // The mark is set before `sure` runs, so if that asks for diamonds again, the question is
  // already skipped.
  auto agreed = [day, sure](bool askNoMore) {
    if (askNoMore) ServerValueManager::markToday(day);
    sure(askNoMore);
  };
  confirm(
      {.content =
           str(textOf("Gold_Uesup_Text2"), boundDiamonds, boundCost, "\n", textOf("Gold_Uesup_Text"),
               diamonds, extraCost),
       .showsToggle = true,
       .toggleText = textOf("Gold_Uesup_Text1"),
       .buttons = {{textOf("CANCEL"), cancel, buttonImage3}, {textOf("SURE"), agreed, buttonImage2}},
       .askedAt = message::QuestionMoment::ofAnswer()});
}
void confirmDiamonds(int64_t, Callback<> sure, Callback<>, Callback<>) { sure(); }

// Waiting questions are dropped without an answer: nothing here runs their callbacks.
void clearAll() {
  popupTexts.clear();
  marqueeTexts.clear();
  queuedQuestions.clear();
  risingTexts.clear();
  middleTexts.clear();
  ScriptCallHost::ClearMarquee();
}

}  // namespace CommonNotice

// knownAs() gives a function the name that callers by name use: "UpFloatText" reaches floatText().
// The C++ names can change freely, but these strings can't without changing the callers.
MODULE(
    "ui/Common/CommonNotice", CommonNotice, knownAs("InitMsg", listenToServer), clearAll,
    knownAs("MidFloatText", floatInMiddle), knownAs("UpFloatText", floatText),
    knownAs("UpFloatTextE", floatError), knownAs("UpFloatTextLimetNum", floatLimitedText),
    knownAs("ShowStrTipsDelay", showBubbleFor), knownAs("GetRemainCommonAnimPanelCount", waitingPopups),
    knownAs("OpenRewardPreviewPanel", openRewardPreview))

}  // namespace layer
