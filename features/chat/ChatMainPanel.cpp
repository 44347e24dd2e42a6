/*
 * Shows the chat's tabs and lines, and sends what the player writes or picks. Turning a tab runs
 * choose(), and channel_ then decides which lines are drawn, whether prompt() takes the place of
 * the input field and where a message goes. New lines pass through noteLine(), which only counts
 * and sets marks, and update() draws them once a frame. Typed text, phrases and places all go
 * through checks that tell the player what is wrong, and then to sendLine(). The draft outlives
 * the panel: disable() stores it and Show() brings it back.
 */
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatLines.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatQuickInput.h"
#include "features/chat/Composer.h"
#include "features/chat/TalkButton.h"
#include "features/guild/GuildManager.h"
#include "features/teams/TeamManager.h"
#include "host/Bubbles.h"
#include "host/Scrolling.h"
#include "host/Texts.h"
#include "schema/DressManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Sex.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

constexpr ServerValue emojis{valueOfPlayer, 160};  // a bit for each group that is open
AccountState<Composer::Draft> draft;
class MainPanel;
// Filled in awake(), so that the quick input's callbacks can reach the panel through it.
ViewSlot<MainPanel> chat;

// The chat: a tab for each channel, its lines, and the field where the player writes.
class MainPanel final : public PanelScript {
  // Why the player can't write in the chosen channel, and the screen that helps, such as the list of guilds.
  struct Prompt {
    // Empty means that the player can write, and the controls for writing show instead of the
    // prompt.
    std::string_view text = {};
    // Null: the prompt is only text and can't be pressed.
    void (*help)(const Callback<>& back) = nullptr;
  };

  Controls controls() override {
    auto writes = [this] { return prompt().text.empty(); };
    auto speaks = [this] { return prompt().text.empty() && speechInputIsOpen(); };
    return {
        {"Btn_Quit", quits(&MainPanel::slideOut)},
        {"Warning", label("Chat_Warning")},
        {"Btn_Settings", press([] { ChatSettingsPanel.Open(); })},
        {"Btn_Settings/Text", label("AutoExport769")},
        {"Lines", rows([this] { return lineCount(channel_); }, &MainPanel::drawLine)},
        {"Unread", press(&MainPanel::scrollToEnd), showsWhile([this] { return unread_ > 0; })},
        {"Unread/Text", says([this] { return phrase("UnreadMsg", unread_); })},
        {"Prompt", press([this] {
           const auto help = prompt().help;
           if (!help) return;
           // The chat leaves before the other screen opens. That screen receives way.back, with
           // which it can bring the chat back.
           const WayBack way = wayBack();
           way.leave();
           help(way.back);
         }),
         pressableWhile([this] { return prompt().help != nullptr; }), showsWhile([=] { return !writes(); })},
        {"Prompt/Text", says([this] { return prompt().text.empty() ? "" : phrase(prompt().text); })},
        {"Composer", showsWhile(writes)},
        {"Btn_Quick", press(&MainPanel::openQuickInput), showsWhile(writes)},
        {"Btn_Quick/Text", label("AutoExport631")},
        {"Btn_Send", press(&MainPanel::sendTyped), showsWhile(writes)},
        {"Btn_Send/Text", says([this] {
           const int64_t wait = secondsToWait(channel_);
           return wait > 0 ? str(wait) : phrase("SEND");
         })},
        {"TextOnly", label("AutoExport2592"), showsWhile([=] { return writes() && !speechInputIsOpen(); })},
        {"Btn_Talk", showsWhile(speaks)},
        {"Btn_Talk/Text", label("Chat_HoldToTalk")},
        {"Btn_TeamDungeon", label("Chat_TeamDungeon"), press([this] {
           DungeonWays::callTeamByChat(ServerValueManager::info().teamDungeonReached, wayBack());
         }),
         showsWhile([this] {
           return channel_ == Channel_Recruit && ServerValueManager::info().teamDungeonReached != 0;
         })},
        {"Btn_Horn", press([] {
           if (mayWriteOrSays(Channel_Trumpet)) ChatTrumpetPanel.onLayer(isInRoom() ? aboveRoom : 0).Open();
         })},
        {"Btn_Horn/Text",
         says([] { return phrase(trumpetCrossesServers() ? "AutoExport715" : "AutoExport716"); })},
    };
  }
  void awake() override {
    keep(chat.take(*this));
    for (int64_t channel = 1; channel <= tabs; ++channel)
      tabs_.addTab(
          {.name = channelName(channel),
           .turned =
               [this, channel](bool on) {
                 if (on) choose(channel);
               },
           .functionId = channel == Channel_Guild  ? GuildManager::gate.functionId
                         : channel == Channel_Team ? TeamManager::gate.functionId
                                                   : 0,
           .shows = channel == Channel_CrossServer ? trumpetCrossesServers : Function<bool()>(),
           .decorate = [channel](Node tab) { tab.child("Voice").setActive(playsSpeech.isOn(channel)); }});
    // part is 1 at the end of the list, so a lower value means that the player has scrolled up.
    onScroll(child("Lines"), whileHere([this](double part) {
               isAway_ = part < 1;
               if (!isAway_) scrollToEnd();
             }));
  }
  void enable() override {
    keep(hearLines(asFunction(&MainPanel::noteLine)));
    redrawsOn(speechSet, restBegins, voiceTextCame, linesDropped, voiceChannelsChanged);
    on(ChatManager::speechPlays, [this](const Value& voiceKey) { showPlaying(voiceKey.whole()); });
    on(ChatManager::chatCloses, &MainPanel::Back);
    // Taken before the event is heard, so that only a change from here on counts as a new group.
    emojis_ = emojis();
    on(ServerValueManager::emojisUnlocked, [this] {
      if (std::exchange(emojis_, emojis()) == emojis()) return;  // told again, as at midnight
      if (!ChatQuickInputPanel.isOpen() && !ChatTrumpetPanel.isOpen()) openQuickInput();
    });
  }
  void disable() override {
    *draft = composer_.draft();
    if (!isCovered()) eventHub::emit(ChatManager::quickInputHides);
  }
  void secondUpdate() override {
    // exchange() gives the former value, so one more redraw follows after the wait has ended, and
    // the button turns from a number back to its word.
    if (std::exchange(waits_, secondsToWait(channel_) > 0)) redraw();  // the button counts the seconds
  }

  void slideOut() {
    if (std::exchange(leaves_, true)) return Back();  // hidden while it slid out, it never got to the end
    root().play("Chat_ToLeft", whileHere(&MainPanel::Back));
  }

  void choose(int64_t channel) {
    channel_ = channel;
    // This choice outlives the panel: the next opening starts on the same tab, unless a map sets
    // another, and the strip may follow it.
    setShownChannel(channel);
    scrollToEnd();
  }
  // Worked out afresh at each use, so joining a team or guild needs only a redraw. The first
  // reason that fits wins; without a reason the Prompt is empty.
  Prompt prompt() const {
    if (!takesText(channel_)) return {"AutoExport687"};
    if (channel_ == Channel_Team && !TeamManager::team().teamID)
      return {"AutoExport688", [](const Callback<>& back) { TeamManager::openTeamPanel(back); }};
    if (channel_ == Channel_Guild && !PlayerInfo::isInGuild())
      return {"AutoExport689", [](const Callback<>& back) { GuildManager::openGuildList(back); }};
    return {};
  }

  // Reading. Once the player has scrolled up (isAway_), new lines are only counted, and the list stays.
  void drawLine(Node row, int64_t index) {
    auto line = lineAt(channel_, index + 1);
    if (!line) return;
    // On the line's own tab the channel is plain, so the tag can tell the sender's post; on the
    // composite tab it must name the channel.
    ChatLines::draw(row, *line, line->m_channelID == channel_);
    const bool isOwn = line->m_senderID == PlayerInfo::me().id, isOfGame = ChatLines::isOfGame(*line);
    row.child("Head").setActive(!isOfGame);
    row.child("Bubble").setActive(!isOfGame);
    Bubble bubble{.side = isOfGame ? Bubble::ofGame : isOwn ? Bubble::own : Bubble::others};
    std::string text = ChatLines::textOf(*line);
    if (!isOfGame) {
      addHead(row.child("Head"), *line, wayBack());
      if (const std::string colour = drawBubble(row, *line, bubble); !colour.empty())
        text = Markup::withColour("#" + colour, text);
    }
    ChatLines::showText(row.child("Text"), text, *line, wayBack());
    layOutLine(row, bubble);
    // The line's own length tells when its speech is over: with 5 seconds begun at 100, the first
    // drawing of the line after 105 clears playing_.
    if (line->m_voiceKey == playing_ && timer::time() - playsSince_ > double(line->m_voiceSeconds))
      playing_ = 0;
    row.child("Voice/Playing").setActive(line->m_isVoice && line->m_voiceKey == playing_ && shines());
    row.child("Voice/Text").setText(line->m_isVoice ? str(line->m_voiceSeconds, "''") : "");
    row.child("Voice").setRedPoint(line->m_isVoice && !line->m_voiceRead && !isOwn);
    row.child("Voice").onPress(whileHere([this, line = *line] {
      playVoice(line);
      showPlaying(line.m_voiceKey);
    }));
  }
  static std::string drawBubble(Node row, const ChatRecord& line, Bubble& bubble) {
    enum { plain = 1, ofMen, ofWomen };
    // A value of 0 counts as 1. Bubble 2 has a twin for women: a woman who chose 2 gets look 3,
    // while a man keeps 2.
    const int64_t chosen = std::max<int64_t>(line.m_chat_bubble, plain);
    const auto& look =
        PChatBubblesData.Get(chosen == ofMen && line.m_senderSex == Sex::woman ? int64_t{ofWomen} : chosen)
            .orEmpty();
    row.child("Bubble").setSprite("Atlas44/" + look.Pic1);
    row.child("Voice").setSprite("Atlas44/" + look.Pic2);
    enum { width, height, top, right, bottom, left };
    const auto& layout = look.Typography;
    // left is the last of six places, so a shorter list sets nothing and the bubble keeps its own
    // defaults.
    if (layout.size() > left) {
      bubble.least = {double(layout[width]), double(layout[height])};
      bubble.top = double(layout[top]);
      bubble.right = double(layout[right]);
      bubble.bottom = double(layout[bottom]);
      bubble.left = double(layout[left]);
    }
    constexpr double ofSpeech = 120;
    if (line.m_isVoice) bubble.least.width = std::max(bubble.least.width, ofSpeech);
    return look.Color;  // of the text
  }
  void showPlaying(int64_t voiceKey) {
    playing_ = voiceKey;
    playsSince_ = timer::time();
    redraw();
  }
  // True if the open tab is one where the line shows. A loudspeaker line counts as
  // Channel_CrossServer while it reaches other servers, else as Channel_World; on the composite
  // tab the setting of that channel decides.
  bool concerns(const ChatRecord& line) const {
    if (line.m_channelID == channel_) return true;
    const int64_t home = line.m_channelID != Channel_Trumpet ? line.m_channelID
                         : trumpetCrossesServers()           ? int64_t{Channel_CrossServer}
                                                             : int64_t{Channel_World};
    return channel_ == Channel_Composite ? inComposite.isOn(home) : channel_ == home;
  }
  void noteLine(const ChatRecord& line) {
    if (!concerns(line)) return;
    // The player's own line leads back to the end even from far up: isAway_ is cleared, and the
    // next update() scrolls there and resets the count.
    if (isAway_ && line.m_senderID != PlayerInfo::me().id) ++unread_;
    else isAway_ = false;
    hasNews_ = true;
  }
  bool shines() const {  // the picture beside the line whose speech plays blinks once a second
    const double time = timer::time() - playsSince_;
    // The fraction of the second decides: after 1.3 seconds the picture is dark, after 1.7 it
    // shows.
    return time - double(math::floor(time)) > 0.49;
  }
  void update(double) override {
    if (playing_ && std::exchange(shone_, shines()) != shines()) redraw();
    if (!std::exchange(hasNews_, false)) return;  // drawn once for all lines that came in a frame
    if (isAway_) redraw();
    else scrollToEnd();
  }
  void scrollToEnd() {
    unread_ = 0;
    isAway_ = false;
    redraw();
    child("Lines").scrollTo(1);
  }

  // Writing
  void sendTyped() {
    // Checked from left to right, and the first check that fails ends it, so the player reads only
    // one reason.
    if (!mayWriteOrSays(channel_) || !composer_.isFitOrSays() || mustWaitAndSays(channel_)) return;
    ChatLink link = composer_.link();
    std::string text = composer_.source();
    // Here the tag gives way to the link's plain words, and the line goes out without a link.
    if (linksBecomeText(channel_) && !link.tag.empty()) {
      text.replace(text.find(link.tag), link.tag.size(), link.plain);
      link = {};
    }
    // The line stays in the field until it is sent, as the player may decline its price.
    sendLine(channel_, text, link, 0, whileHere([this] {
               rememberWritten(composer_.shown(), false);
               composer_.clear();
               redraw();
             }));
  }
  // Sends a phrase or a place at once, without the field. False: the player may not write there now.
  bool sendUnasked(std::string text, ChatLink link = {}) {
    if (!mayWriteOrSays(channel_) || mustWaitAndSays(channel_)) return false;
    sendLine(channel_, text, link);
    redraw();
    return true;
  }
  void sendPlace(ChatLink place) {
    // A place goes out as plain words where links can't be followed, else as its tag with the
    // link. It is remembered only if sendUnasked() let it through.
    if (linksBecomeText(channel_) ? sendUnasked(place.plain) : sendUnasked(place.tag, place))
      rememberWritten(place.shown, false);
  }
  void sendPhrase(std::string text) { sendUnasked(text); }
  void insertEmoji(std::string text) { composer_.insert(text); }
  void insertItem(ChatLink link) { composer_.insert(link); }
  void openQuickInput() {
    ChatQuickInputPanel.Open(
        {.phrase = gives(chat, &MainPanel::sendPhrase),
         .emoji = gives(chat, &MainPanel::insertEmoji),
         .item = gives(chat, &MainPanel::insertItem),
         .place = gives(chat, &MainPanel::sendPlace)});
  }

  // unread_ counts the lines of others that came while isAway_ was set; emojis_ holds the bits
  // last seen, to tell a new group from a repeated event.
  int64_t channel_ = Channel_World, unread_ = 0, emojis_ = 0;
  // waits_ holds whether the channel rested at the last look; hasNews_ asks update() for one
  // drawing; leaves_ is set once the panel slides out.
  bool isAway_ = false, waits_ = false, hasNews_ = false, leaves_ = false;
  int64_t playing_ = 0;  // m_voiceKey of the line whose speech plays; 0: none
  double playsSince_ = 0;
  bool shone_ = false;
  TabStrip tabs_{*this, "Tabs"};
  Composer composer_{*this, "Composer"};
  TalkButton talk_{*this, "Btn_Talk", [this] { return channel_; }};

 public:
  void Show(const ChatVisit& visit) {
    child("Panel").setPosition({-700, 0, 0});  // closing slides it out of view
    comesBackTo(visit.back);
    tabs_.switchTo(openingChannel());
    composer_.write(*draft);
    const auto link = visit.link.take();
    if (!link) return;
    // A link goes to the world channel, whatever tab the chat would open on. The draft went in
    // before, so the link joins what the player had begun.
    tabs_.switchTo(Channel_World);
    composer_.insert(*link);
  }
};

}  // namespace

SCREEN(ChatMainPanel, MainPanel)

}  // namespace layer
