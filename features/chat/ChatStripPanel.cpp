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
  static constexpr int64_t spoken[] = {
      Channel_CrossServer, Channel_World, Channel_Guild, Channel_Scene, Channel_Team};

  Controls controls() override {
    auto speaks = [] { return speechInputIsOpen(); };
    Controls all{
        {"Lines", press([] { openScreen(); })},
        {"Lines/List", rows(
                           stripLineCount,
                           [this](Node row, int64_t index) {
                             auto line = stripLineAt(index + 1);
                             if (!line) return;
                             const bool isOfGame = ChatLines::isOfGame(*line);
                             ChatLines::draw(
                                 row, *line,
                                 isOfGame ? channelName(Channel_System) : ChatLines::tag(*line, true),
                                 ChatLines::speakerText(*line));
                             row.child("Text").setInLineText(ChatLines::textOf(*line));
                             row.child("Voice").setSprite(voicePicture(*line));
                           })},
        {"Btn_Size", press([this] {
           *isBig = !*isBig;
           endChoice();
           redraw();
           tellHeight();
         })},
        {"Btn_Size/Text", says([] { return phrase(*isBig ? "Chat_Smaller" : "Chat_Bigger"); })},
        {"Trumpet", showsWhile([this] { return trumpetAt_ > 0; })},
        {"Trumpet/Text", saysInLine([this] { return trumpet_; })},
        {"Trumpet/Combo", says([this] { return combo_ > 1 ? str(combo_, phrase("连击")) : ""; })},
        {"Trumpet/Bubble", Trait{.draw = [this](Node bubble) { drawBubble(bubble); }}},
        {"Write", showsWhile([=] { return !speaks(); })},
        {"Mic", showsWhile([=] { return speaks() && !*isBig; })},
        {"Btn_Channel", press([this] {
           isChoosing_ = !isChoosing_;
           eventHub::emit(besideButtonsShow, !isChoosing_);
           redraw();
         }),
         showsWhile([=] { return speaks() && !*isBig; })},
        {"Btn_Channel/Text", says([this] { return shortName(mic_); })},
        {"Channels", copies("Channel", &StripPanel::channels, &StripPanel::drawChannel),
         showsWhile([this] { return isChoosing_; })},
        {"Speaks", says([this] { return channelTag(speechChannel_); }),
         showsWhile([this] { return speechChannel_ != 0; })},
        {"Speaks/Image", sprite([this] { return tagBackground(speechChannel_); })},
        {"Speaks/Voice", sprite([] { return "Atlas03/03_ic_YuYinBoFang"; }),
         showsWhile([] { return partOfSecond() <= 0.4; })},
        {"Mics", showsWhile([=] { return speaks() && *isBig; })},
    };
    for (size_t i = 0; i < std::size(spoken); ++i) {
      all.push_back({str("Mics/Item", i + 1), showsWhile([i] { return isOffered(spoken[i]); })});
      all.push_back({str("Mics/Item", i + 1, "/Text"), says([i] { return channelTag(spoken[i]); })});
    }
    return all;
  }
  void awake() override {
    const Node bubble = child("Trumpet/Bubble");
    bubblePlace_ = bubble.position();
    bubbleSize_ = bubble.size();
  }
  void enable() override {
    mic_ = voiceChannel();
    endChoice();
    on(localTrumpet, [this](const Value& line) { noteLine(line.as<ChatRecord>()); });
    keep(hearLines(asFunction(&StripPanel::noteLine)));
    redrawsOn(linesDropped, voiceChannelsChanged, stripSet);
    on(voiceTextCame, [this] { hasNews_ = true; });  // the spoken line grows by its text
    on(ChatManager::voicePlaysInStrip, &StripPanel::showSpeechChannel);
    on(ChatManager::speechPlays, [this](const Value& voiceKey) { played_ = voiceKey.whole(); });
    on(ChatManager::voiceChannelChosen, [this](const Value& channel) { choose(channel.whole()); });
    clearLater();
    tellHeight();
  }
  void disable() override {
    cancel("clear");
    trumpetAt_ = 0;
    tellHeight();
  }
  void clearLater() {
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
      tellHeight();
    }
  }

  // The warning of frauds is the game's latest line, so it isn't repeated.
  static bool isWarned() {
    const auto last = lineAt(Channel_System, lineCount(Channel_System));
    return last && last->m_noticeIndex == "Chat_Warning";
  }

  void noteLine(const ChatRecord& line) {
    if (line.m_channelID == Channel_Trumpet) {
      trumpet_ =
          Markup::inSexColour(line.m_senderSex, ChatLines::speakerText(line)) + ChatLines::textOf(line);
      ChatLines::drawLink(child("Trumpet"), line);
      bubble_ = line.m_horn_bubble;
      combo_ = trumpetCombo(line.m_senderID);
      trumpetAt_ = double(line.m_sendTime);
      tellHeight();
    }
    hasNews_ = true;
  }
  void drawBubble(Node bubble) const {  // changes the place and size of the bubble, but not of its text
    enum { left, top, width = 5, height };
    const auto look = PLoudBubblesData.Get(bubble_);
    bubble.setSprite("Atlas44/" + (look ? look->Pic : "44_bb_LaBa001"));
    List<std::string_view> colors = split(look.orEmpty().Color, "|");
    colors.resize(2);
    setTwoColors(child("Trumpet/Text"), colors[0], colors[1]);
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
    child("Lines/List").scrollTo(1);
  }
  // For a main menu with buttons above the strip: how far to move them up. Nothing in this tree hears it.
  void tellHeight() {
    auto height = [this](std::string_view part) { return child(part).size().height; };
    double all = trumpetAt_ > 0 ? height("Trumpet") : 0;
    if (*isBig) all += height("Big") - height("Small");
    eventHub::emit("SetChatTopButtonOffset", all);
  }

  static std::string shortName(int64_t channel) {
    return channel == Channel_CrossServer ? phrase("AutoExport909") : shortChannelTag(channel);
  }
  static bool isOffered(int64_t channel) {
    return isChannelOpen(channel) && (channel != Channel_Team || TeamManager::team().teamID);
  }
  List<int64_t> channels() const {
    List<int64_t> all;
    for (int64_t channel : spoken)
      if (isOffered(channel)) all.push_back(channel);
    return all;
  }
  void drawChannel(Node row, int64_t channel) {
    row.child("Text").setText(shortName(channel));
    row.onPress(whileHere([this, channel] {
      setVoiceChannel(channel);
      choose(channel);
    }));
  }
  void choose(int64_t channel) {
    mic_ = channel;
    endChoice();
    redraw();
  }
  void endChoice() {
    if (std::exchange(isChoosing_, false)) eventHub::emit(besideButtonsShow, true);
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
  int64_t mic_ = Channel_World;
  std::string trumpet_;
  double trumpetAt_ = 0, speaksUntil_ = 0;
  int64_t bubble_ = 1, combo_ = 0;
  Vector3 bubblePlace_;  // of the plain bubble, before a look of another size
  Size bubbleSize_;
  int64_t speechChannel_ = 0, played_ = 0;  // the channel whose speech plays, and m_voiceKey of the line
  TalkButton mic1_{*this, "Mic", [this] { return mic_; }};
  TalkButton mics_[5] = {
      {*this, "Mics/Item1", [] { return spoken[0]; }},
      {*this, "Mics/Item2", [] { return spoken[1]; }},
      {*this, "Mics/Item3", [] { return spoken[2]; }},
      {*this, "Mics/Item4", [] { return spoken[3]; }},
      {*this, "Mics/Item5", [] { return spoken[4]; }}};
};

}  // namespace

SCREEN(ChatStripPanel, StripPanel)

}  // namespace layer
