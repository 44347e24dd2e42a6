#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/chat/ChatLines.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/TalkButton.h"
#include "features/teams/TeamManager.h"
#include "host/Letters.h"
#include "host/Texts.h"
#include "schema/DressManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

AccountState<bool> isBig;  // stays as the player left it when the strip opens on another map

// Event: false while the list of channels is open, for a main menu that has buttons in its place. Nothing in
// this tree hears it.
constexpr std::string_view besideButtonsShow = "DisplayChatLeftButton";

// The strip beside the main menu: the last lines, the latest loudspeaker line above, and buttons to speak.
class StripPanel final : public PanelScript {
  static constexpr double trumpetSeconds = 30, clearedEvery = 120;
  // The channels in which the player can speak. Each has a button in the list from which the small strip's
  // channel is chosen.
  struct Spoken {
    int64_t channel;
    std::string_view choice;
  };
  static constexpr Spoken spoken[] = {
      {Channel_CrossServer, "Button_Cross"},
      {Channel_World, "Button_World"},
      {Channel_Guild, "Button_Guild"},
      {Channel_Scene, "Button_Scene"},
      {Channel_Team, "Button_Team"}};

  Controls controls() override {
    auto speaks = [] { return speechInputIsOpen(); };
    auto resize = [this] {
      *isBig = !*isBig;
      endChoice();
      redraw();
      layOut();
    };
    Controls all{
        {"Items", hidden()},
        {"ChatContent", press([] { openScreen(); })},
        {"ChatContent/List", rows(stripLineCount, &StripPanel::drawLine)},
        {"OptionSmall", showsWhile([] { return !*isBig; })},
        {"OptionSmall/Expand", press(resize)},
        {"OptionSmall/Write", showsWhile([=] { return !speaks(); })},
        {"OptionSmall/MIC", showsWhile(speaks)},
        {"OptionSmall/Select", press([this] {
           if (slides_) return;  // this may be a second tap
           if (isChoosing_) return endChoice();
           isChoosing_ = true;
           eventHub::emit(besideButtonsShow, false);
           redraw();
           slide(false);
         }),
         showsWhile(speaks)},
        {"OptionSmall/Text", says([this] { return shortName(mic_); }), showsWhile(speaks)},
        {"OptionBig", showsWhile([] { return *isBig; })},
        {"OptionBig/Fold", press(resize)},
        {"OptionBig/Write", showsWhile([=] { return !speaks(); })},
        {"OptionBig/MICS", showsWhile(speaks)},
        {"MicArea", showsWhile([this] { return isChoosing_ || slides_; })},
        {"HornContent", showsWhile([this] { return trumpetAt_ > 0; })},
        {"HornContent/Combal", showsWhile([this] { return combo_ > 1; })},
        {"HornContent/Combal/Text", says([this] { return combo_; })},
        {"HornContent/Combal/Text1", label("连击")},
        {"HornContent/ContentBg", Trait{.draw = [this](Node bubble) { drawBubble(bubble); }}},
        {"AutoVoice", sprite([this] { return tagBackground(speechChannel_); }),
         showsWhile([this] { return speechChannel_ != 0; })},
        {"AutoVoice/Text", says([this] { return channelTag(speechChannel_); })},
        {"AutoVoice/Voice", sprite([] { return "Atlas03/03_ic_YuYinBoFang"; }),
         showsWhile([] { return partOfSecond() <= 0.4; })},
    };
    int64_t number = 0;
    for (const auto& [channel, choice] : spoken) {
      const std::string mic = str("OptionBig/MICS/Item", ++number),
                        button = str("MicArea/MicSelect/", choice);
      auto offered = [channel] { return isOffered(channel); };
      all.push_back({mic, showsWhile(offered)});
      all.push_back({mic + "/Text", says([channel] { return channelTag(channel); })});
      all.push_back({button, showsWhile(offered), press([this, channel] {
                       setVoiceChannel(channel);
                       choose(channel);
                     })});
      all.push_back({button + "/Text", says([channel] { return shortName(channel); })});
    }
    return all;
  }
  void awake() override {
    const Node bubble = child("HornContent/ContentBg");
    bubblePlace_ = bubble.position();
    bubbleSize_ = bubble.size();
  }
  void enable() override {
    mic_ = voiceChannel();
    endChoice();
    on(localTrumpet, [this](const Value& line) { noteLine(line.as<ChatRecord>()); });
    keep(hearLines(asFunction(&StripPanel::noteLine)));
    redrawsOn(linesDropped, voiceChannelsChanged, stripSet);
    on(voiceTextCame, [this](const Value& text) {  // the spoken line grows by it
      noteNews(text.as<msg::GS2U_VoiceTextInfo>().m_channelID);
    });
    on(ChatManager::voicePlaysInStrip, &StripPanel::showSpeechChannel);
    on(ChatManager::speechPlays, [this](const Value& voiceKey) { played_ = voiceKey.whole(); });
    on(ChatManager::voiceChannelChosen, [this](const Value& channel) { choose(channel.whole()); });
    clearLater();
    layOut();
  }
  void disable() override {
    endSlide();
    cancel("clear");
    trumpetAt_ = 0;
    layOut();
  }
  void clearLater() {
    cancel("clear");  // at midnight the strip begins anew without having been hidden
    after(
        clearedEvery,
        [this] {
          clearStrip();
          redraw();
          clearLater();
        },
        "clear");
  }
  void secondUpdate() override {
    if (!isWarned()) warnOfFrauds(1);
    if (trumpetAt_ > 0 && timer::time() - trumpetAt_ > trumpetSeconds) {
      trumpetAt_ = 0;
      redraw();
      layOut();
    }
  }

  // The warning of frauds is the game's latest line, so it isn't repeated.
  static bool isWarned() {
    const auto last = lineAt(Channel_System, lineCount(Channel_System));
    return last && last->m_noticeIndex == "Chat_Warning";
  }

  void noteLine(const ChatRecord& line) {
    if (line.m_channelID != Channel_Trumpet) return noteNews(line.m_channelID);
    const std::string speaker = Markup::inSexColour(line.m_senderSex, ChatLines::speakerText(line));
    const Node text = child("HornContent/Text");
    ChatLines::showText(text, speaker + ChatLines::textOf(line), line);
    bubble_ = line.m_horn_bubble;
    combo_ = trumpetCombo(line.m_senderID);
    trumpetAt_ = double(line.m_sendTime);
    redraw();
    layOut();
    constexpr double leastHeight = 70;
    text.layOut();  // it scrolls: it is as high as its words, and begins at its top
    text.setSize({text.size().width, std::max(text.size().height, leastHeight)});
    text.setPosition({});
    if (combo_ > 1) child("HornContent/Combal/Text").play({});  // it grows for a moment
  }
  void noteNews(int64_t channel) { hasNews_ = hasNews_ || showsInStrip(channel); }
  void drawBubble(Node bubble) const {  // changes the place and size of the bubble, but not of its text
    enum { left, top, width = 5, height };
    const auto look = PLoudBubblesData.Get(bubble_);
    bubble.setSprite("Atlas44/" + (look ? look->Pic : "44_bb_LaBa001"));
    List<std::string_view> colors = split(look.orEmpty().Color, "|");
    colors.resize(2);
    setTwoColors(child("HornContent/Text"), colors[0], colors[1]);
    const auto& layout = look.orEmpty().Typography;
    Vector3 at = bubblePlace_;
    Size size = bubbleSize_;
    if (layout.size() > height) {
      at = {.x = double(layout[left]), .y = double(layout[top])};
      size = {size.width + double(layout[width]), size.height + double(layout[height])};
    }
    bubble.setPosition(at);
    bubble.setSize(size);
  }
  void update(double) override {
    repeatIfDue();
    if (!std::exchange(hasNews_, false)) return;  // once for all lines that have come together
    redraw();
    child("ChatContent/List").scrollTo(1);
  }
  // The lines fill the frame of the strip, small or big, and the loudspeaker's line lies on top of it.
  void layOut() {
    const Node frame = child(*isBig ? "OptionBig" : "OptionSmall"), lines = child("ChatContent");
    const double trumpet = trumpetAt_ > 0 ? child("HornContent").size().height : 0,
                 height = frame.size().height;
    constexpr double border = 6, aboveAll = 50;
    const Size room{lines.size().width, std::max(height - border, 0.0)};
    lines.setSize(room);
    child("ChatContent/List").setSize(room);
    const Node arrow = frame.child(*isBig ? "Fold" : "Expand"), speech = child("AutoVoice");
    arrow.setPosition({0, arrow.size().height + trumpet, 0});
    speech.setPosition({speech.position().x, height + trumpet + aboveAll, 0});
    child("HornContent").setPosition({0, frame.position().y + height, 0});
    // For a main menu with buttons above the strip: how far to move them up. Nothing in this tree hears it.
    eventHub::emit("SetChatTopButtonOffset", trumpet + height - child("OptionSmall").size().height);
  }

  // What the game says and what players say look different. A row gets a copy of each when it first needs it.
  void drawLine(Node row, int64_t index) {
    constexpr std::string_view ofGame = "SystemNode", ofPlayers = "ChatNode";
    const auto found = stripLineAt(index + 1);
    if (!found) return;
    const ChatRecord& line = *found;
    const bool isOfGame = ChatLines::isOfGame(line);
    const auto [name, other] = isOfGame ? std::pair(ofGame, ofPlayers) : std::pair(ofPlayers, ofGame);
    if (row.hasChild(other)) row.child(other).setActive(false);
    const Node shown = childNamed(row, child(str("Items/", name)), name);
    shown.setActive(true);
    const Node heading = shown.child(isOfGame ? "Image" : "Grid"), text = shown.child("Text");
    if (isOfGame) {
      ChatLines::drawHeading(
          {.tag = heading.child("Text"), .tagBackground = heading}, line, channelName(Channel_System), "");
    } else {
      const Node tag = heading.child("NRank"), vip = heading.child("VIP"), voice = heading.child("Voice");
      vip.setActive(line.m_senderVip != 0);
      ChatLines::drawHeading(
          {tag.child("Text"), tag.child("Image"), vip, vip.child("VipImage"), heading.child("Name"), voice},
          line, ChatLines::tag(line, true), ChatLines::speakerText(line));
      voice.setSprite(voicePicture(line));
    }
    ChatLines::showText(text, blanksBelow(heading, text) + ChatLines::textOf(line), line);
  }
  // The heading lies on the first line of the text, whose words begin behind it.
  std::string blanksBelow(Node heading, Node text) {
    if (!blank_) blank_ = lettersOf(text).widths[0];
    heading.layOut();  // it has just got other texts
    const double count = blank_ > 0 ? std::ceil(heading.size().width / blank_) : 0;
    return std::string(static_cast<size_t>(std::clamp(count, 0.0, 100.0)), ' ');
  }

  static std::string shortName(int64_t channel) {
    return channel == Channel_CrossServer ? phrase("AutoExport909") : shortChannelTag(channel);
  }
  static bool isOffered(int64_t channel) {
    return isChannelOpen(channel) && (channel != Channel_Team || TeamManager::team().teamID);
  }
  void choose(int64_t channel) {
    mic_ = channel;
    endChoice();
    redraw();
  }
  void endChoice() {
    if (std::exchange(isChoosing_, false)) slide(true);
  }
  void slide(bool out) {
    slides_ = true;
    child("MicArea/MicSelect")
        .play(
            {}, whileHere([this] {
              endSlide();
              redraw();
            }),
            out);
  }
  void endSlide() {
    const bool isGone = std::exchange(slides_, false) && !isChoosing_;
    if (isGone) eventHub::emit(besideButtonsShow, true);
  }

  // While speech plays by itself, the tag of its channel shows, and a picture beside its line blinks.

  void showSpeechChannel(const Value& speech) {
    speechChannel_ = speech.list()[0].whole();
    speaksUntil_ = timer::time() + double(speech.list()[1].whole());
    redraw();
  }
  bool isPlaying(const ChatRecord& line) const {
    return played_ && line.m_voiceKey == played_ &&
           timer::time() - double(line.m_sendTime) <= double(line.m_voiceSeconds);
  }
  bool blinks() const {
    for (int64_t i = stripLineCount(); i > 0; --i)
      if (isPlaying(stripLineAt(i).orEmpty())) return true;
    return false;
  }
  void lookAgain() override {
    if (!speechChannel_ && !played_) return;
    if (timer::time() > speaksUntil_) speechChannel_ = 0;
    if (!blinks()) played_ = 0;
    redraw();
  }
  static double partOfSecond() { return timer::time() - std::floor(timer::time()); }
  std::string_view voicePicture(const ChatRecord& line) const {
    return isPlaying(line) && partOfSecond() > 0.49 ? "Atlas44/44_box_LiaoYuYin"
                                                    : "Atlas44/44_ic_YuYinBoFang";
  }

  bool isChoosing_ = false, hasNews_ = false;
  bool slides_ = false;  // the list of channels, in or out
  int64_t mic_ = Channel_World;
  double trumpetAt_ = 0, speaksUntil_ = 0;
  int64_t bubble_ = 1, combo_ = 0;
  Vector3 bubblePlace_;  // of the plain bubble, before a look of another size
  Size bubbleSize_;
  double blank_ = 0;                        // how wide a blank is in the lines; 0 until one is drawn
  int64_t speechChannel_ = 0, played_ = 0;  // the channel whose speech plays, and m_voiceKey of the line
  TalkButton mic1_{*this, "OptionSmall/MIC", [this] { return mic_; }};
  TalkButton mics_[5] = {
      {*this, "OptionBig/MICS/Item1", [] { return spoken[0].channel; }},
      {*this, "OptionBig/MICS/Item2", [] { return spoken[1].channel; }},
      {*this, "OptionBig/MICS/Item3", [] { return spoken[2].channel; }},
      {*this, "OptionBig/MICS/Item4", [] { return spoken[3].channel; }},
      {*this, "OptionBig/MICS/Item5", [] { return spoken[4].channel; }}};
};

}  // namespace

SCREEN(ChatStripPanel, StripPanel)

}  // namespace layer
