#include <deque>
#include <map>

#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/timer.h"
#include "host/GameSceneManager.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/MessageBoxManager.h"
#include "shared/notices/NoticeScreens.h"
#include "shared/player/Currencies.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/start/TimeManager.h"

namespace layer {

ConfirmQuestion::Items::Items(int64_t itemId) : cells{{.m_itemId = itemId}} {}
ConfirmQuestion::Items::Items(ItemCellData cell) : cells{std::move(cell)} {}
ConfirmQuestion::Items::Items(List<ItemCellData> cells) : cells(std::move(cells)) {}

namespace {

// Engines have two prefabs for CostConfirmPanel. Features that others bring along open either by its path.
const Screen<CommonNotice::CostQuestion> sameCostQuestion{.path = "ui/Common/GoldConfirmWithTitle_New"};

struct State {
  std::deque<ConfirmQuestion> news;           // questions that nobody pressed for: they wait here
  std::map<std::string, int64_t> firstValid;  // by kind of news: questions with a lower number are outdated
  std::optional<ConfirmQuestion> asked;       // the question that isn't answered yet
};
AccountState<State> state;

bool asksNews(const std::string& kind) {
  return state->asked && state->asked->news && state->asked->news->kind == kind;
}
bool isUnanswered() {  // also while something covers it, but not once the player has left it
  const UIScene question = ScriptCallHost::FindUISceneByName(CommonNotice::ConfirmPanel.name);
  return state->asked && question && (question.isActive() || isCovered(question));
}
bool isAsking() {
  using namespace CommonNotice;
  const std::string_view questions[] = {
      ConfirmPanel.name,
      GoodsConfirmPanel.name,
      ConfirmWithTitlePanel.name,
      ConfirmWithItemPanel.name,
      ArtifactConfirmPanel.name,
      CostConfirmPanel.name,
      sameCostQuestion.name,
      QueuedConfirmPanel.name,
      TwoButtonPanel.name,
      MessageBoxManager::MessageBoxPanel.name,
      MessageBoxManager::GuildCallPanel.name};
  return isUnanswered() || std::ranges::any_of(questions, ScriptCallHost::UIIsOpenByName);
}
// Whether news has been answered, a newer question of its kind has come, or the player has left its map.
bool isOld(const ConfirmQuestion& question) {
  const auto& news = question.news;
  return news && (news->number < state->firstValid[news->kind] ||
                  (news->map && news->map != DungeonManager::map().id));
}
// 0 while a map loads: a question that comes up then belongs to the map that the player is about to enter.
int64_t mapOfNews() { return GameSceneManager::IsLoading() ? 0 : DungeonManager::map().id; }
void tellNews();
void tellNewsSoon() {  // not at once: a double tap on the last question would answer the next one, too
  constexpr std::string_view tag = "CommonNotice_News";
  timer::cancelDelay(tag);
  if (!state->news.empty()) timer::delay(0.5, tellNews, tag);
}
void tellNews() {
  constexpr double toReadIt = 2;  // seconds: what ends sooner is dropped, as nobody could read it in time
  std::erase_if(state->news, [](const ConfirmQuestion& question) {
    return question.news->until <= timer::time() + toReadIt || isOld(question);
  });
  for (ConfirmQuestion& question : state->news)
    if (!question.news->map) question.news->map = mapOfNews();
  if (state->news.empty() || isAsking() || GameSceneManager::IsLoading()) return tellNewsSoon();
  ConfirmQuestion next = std::move(state->news.front());
  state->news.pop_front();
  if (next.countdown) {
    const double left = std::min(next.news->until - timer::time(), double(*next.countdown));
    next.countdown = static_cast<int64_t>(left);
  }
  const message::Anywhere isNews;
  CommonNotice::ConfirmPanel.Open(std::move(next));
}

void queueAgain(const ConfirmQuestion& question, bool isNext) {
  if (question.news && !isOld(question))
    state->news.insert(isNext ? state->news.begin() : state->news.end(), question);
}

// A question with the items that it is about, a toggle and buttons.
class Dialog : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Quit", quits(&Dialog::finish), showsWhile([this] { return question_.showsClose; })},
        {"Title", says([this] {
           return question_.title.empty() ? ScriptCallHost::phrase("Yingqin_text100") : question_.title;
         })},
        {"Content", saysInLine([this] { return question_.content; })},
        {"Tips", saysInLine([this] { return question_.hint; }),
         showsWhile([this] { return !question_.hint.empty(); })},
        {"Items", itemCells([this] { return question_.items.cells; })},
        {"ItemCount", says([this] { return question_.itemCount; })},
        {"Toggle", toggles([this](bool isOn) { question_.onToggle(isOn); }),
         showsWhile([this] { return question_.showsToggle; })},
        {"Button", hidden()},
        {"Buttons",
         copies(
             "Button", [this]() -> const auto& { return question_.buttons; }, &Dialog::drawButton)},
        {"", Trait{.draw = [](Node node) { node.layOut(); }}},  // or it would jump in the next frame
    };
  }

  void drawButton(Node node, const ConfirmQuestion::Button& button, int64_t index) {
    bool counts = index == 0 && secondsLeft_ && question_.countdownIsOnButton;
    node.child("Text").setText(
        counts ? ScriptCallHost::GetStringWithParams(button.text, secondsShown_) : button.text);
    if (!button.image.empty()) node.setSprite(button.image);
    node.onPress(whileHere([this, index] {
      if (takesPress()) answerWith(index);
    }));
  }

  void secondUpdate() override {
    if (isLongOver()) return finish();
    if (!secondsLeft_ || question_.buttons.empty()) return;
    if (*secondsLeft_ <= 0) return handleTimeout();
    secondsShown_ = (*secondsLeft_)--;
    drawButton(childAt(child("Buttons"), child("Button"), 0), question_.buttons[0], 0);
  }

  // The back key declines: it presses the button that only closes the question, or the first one.
  bool onEscKeyDown() override {
    goBack();
    return true;
  }
  void goBack() {
    const auto& buttons = question_.buttons;
    const auto closes = std::ranges::find_if(buttons, [](const auto& button) { return !button.press; });
    if (buttons.empty() || question_.showsClose) finish();
    else answerWith(closes == buttons.end() ? 0 : closes - buttons.begin());
  }
  void answerWith(int64_t button) {
    auto answer = question_.buttons[button].press;
    bool isOn = child("Toggle").isOn();
    const message::Agreeing agreeing(question_.askedAt);
    secondsLeft_.reset();
    finish();
    answer(isOn);
  }
  // Ends the question in time also while another screen covers it, when secondUpdate() doesn't run.
  static constexpr std::string_view timeTag = "NewConfirm_TimeIsOver";
  void scheduleTimeout() {
    cancel(timeTag);
    // The 1.5 seconds let secondUpdate() come first.
    const double left = question_.countdown ? double(*question_.countdown) + 1.5
                        : question_.news    ? question_.news->until - timer::time()
                                            : std::numeric_limits<double>::infinity();
    if (left < std::numeric_limits<double>::infinity()) after(left, &Dialog::handleTimeout, timeTag);
  }
  // Whether the phone has slept past the end of news: its countdown mustn't answer any more.
  bool isLongOver() const {
    constexpr double toAnswer = 2;
    return question_.news && timer::time() > question_.news->until + (question_.countdown ? toAnswer : 0);
  }
  void handleTimeout() {
    if (question_.countdown && !question_.buttons.empty() && !isLongOver()) answerWith(0);
    else finish();
  }
  void finish() {
    cancel(timeTag);
    question_ = {};  // else a new day would decline it, though it is answered
    leave();
  }
  virtual void leave() { Close(); }
  void awake() override { on(TimeManager::newDay, &Dialog::decline); }
  void decline() {  // on a new day: what the player wanted to buy may be free again
    const bool canDecline = question_.showsClose || question_.buttons.size() > 1;
    if (canDecline && !question_.news) goBack();
  }
  void disable() override {
    ScriptCallHost::TryCloseUIScene("PhotoPanel");  // on which the host shows photos of the items
  }

  ConfirmQuestion question_;
  std::optional<int64_t> secondsLeft_;
  int64_t secondsShown_ = 0;  // as the button shows them until the next second

 public:
  void Show(const ConfirmQuestion& question) {
    question_ = {};  // or the old question's onToggle would hear how the new one sets the toggle
    child("Toggle").setOn(question.showsToggle && question.toggleIsOn);
    question_ = question;
    for (auto& item : question_.items.cells) item.m_noWay = true;  // it would lead to a screen below this one
    secondsLeft_ = question.countdown;
    secondsShown_ = secondsLeft_.value_or(0);
    scheduleTimeout();
    scene().setCanHide(question.canHide);
    child("Content").setAlignment(question.alignment);
    trimChildren(child("Buttons"), 0);  // those of the question before may look different

    constexpr std::string_view tag = "DelayToShowTextTAG";  // inline texts are laid out only where they show
    child("Toggle/Text").setActive(false);
    cancel(tag);
    nextFrame(
        [this] {
          child("Toggle/Text").setActive(true);
          child("Toggle/Text")
              .setInLineText(
                  question_.toggleText.empty() ? ScriptCallHost::phrase("AutoExport394")
                                               : question_.toggleText);
        },
        tag);
  }
};

class CostDialog final : public Dialog {
  void destroy() override { closed_(); }

  Callback<> closed_;

 public:
  void Show(const CommonNotice::CostQuestion& asked) {
    ConfirmQuestion question = asked.question;
    List<ItemCellData> cost;
    for (auto [id, amount] : asked.cost)
      cost.push_back({.m_itemId = CurrencyType::asItem(id), .m_itemNum = amount});
    if (!cost.empty()) question.items = cost;
    Dialog::Show(question);
    child("Extra").setActive(asked.artifactExtra);
    closed_ = asked.closed;
    asked.opened();
  }
};

// The screen of most questions, which is used again and again. A question that the player has caused replaces
// the one that shows; if that was news, it is asked again afterwards.
class CommonDialog final : public Dialog {
  void leave() override {
    if (state->asked && state->asked->news) {  // outdates copies of it that wait, or come back from a detour
      const ConfirmQuestion::News& news = *state->asked->news;
      int64_t& firstValid = state->firstValid[news.kind];
      firstValid = std::max(firstValid, news.number + 1);
    }
    state->asked.reset();
    Hide();  // it is needed again soon
    tellNewsSoon();
  }

  void destroy() override {  // with its map. After a lost connection the same one loads: news is asked again
    if (state->asked) queueAgain(*state->asked, true);
    state->asked.reset();
    tellNewsSoon();
  }

 public:
  void Show(const ConfirmQuestion& question) {
    if (isOld(question)) {
      if (!state->asked) leave();
      return;
    }
    if (question.news && state->asked && !asksNews(question.news->kind)) {  // both opened in the same frame
      queueAgain(question, false);
      return tellNewsSoon();
    }
    if (state->asked && !question.news) queueAgain(*state->asked, true);
    state->asked = question;
    Dialog::Show(question);
    if (!state->news.empty()) tellNews();
  }
};

}  // namespace

void CommonNotice::askOnceFree(ConfirmQuestion news) {
  const std::string& kind = news.news->kind;
  news.news->number = ++state->firstValid[kind];
  news.news->map = mapOfNews();
  std::erase_if(state->news, isOld);
  if (asksNews(kind) && ConfirmPanel.isOpen()) return ConfirmPanel.Open(std::move(news));
  state->news.push_back(std::move(news));
  tellNews();
}

namespace {

using namespace CommonNotice;
const PanelClass dialogs[] = {
    PanelClass::of<CommonDialog>(ConfirmPanel),       PanelClass::of<Dialog>(GoodsConfirmPanel),
    PanelClass::of<Dialog>(ConfirmWithTitlePanel),    PanelClass::of<Dialog>(ConfirmWithItemPanel),
    PanelClass::of<CostDialog>(ArtifactConfirmPanel), PanelClass::of<CostDialog>(CostConfirmPanel),
    PanelClass::of<CostDialog>(sameCostQuestion),
};

}  // namespace
}  // namespace layer
