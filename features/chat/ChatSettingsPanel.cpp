/*
 * Lets the player set which channels show or play by themselves, and leads to the wardrobe and to
 * customer service. Three groups share one table of rows, and each toggle writes straight to the
 * group's ChannelSwitch, so closing the panel can't discard anything. Listeners are told later:
 * enable notes the state of every group, and disable emits a group's event if that state differs.
 */
#include "core/eventHub.h"
#include "features/activities/SeaFightManager.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/mail/CustomerServiceManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/looks/DressManager.h"
#include "shared/looks/HeadManager.h"

namespace layer {

using namespace ChatManager;
using ScriptCallHost::phrase;

namespace {

struct Row {
  std::string_view name;
  int64_t channel;
};
// The switches of each group, from above. The group for speech has the first five, that for the strip six.
constexpr Row rowsOfAll[] = {{"AutoExport762", Channel_World},       {"AutoExport763", Channel_Guild},
                             {"AutoExport764", Channel_Team},        {"AutoExport765", Channel_Scene},
                             {"AutoExport766", Channel_CrossServer}, {"AutoExport767", Channel_System},
                             {"AutoExport768", Channel_Recruit}};

// A worn id that has no entry in its table is drawn from an empty record.
void drawBubbles(Node looks) {
  const auto worn = DressManager::worn();
  DressManager::drawItem(looks.child("Bubble"), bubblePage, PChatBubblesData.Get(worn.bubble).orEmpty());
  DressManager::drawItem(looks.child("Trumpet"), trumpetPage, PLoudBubblesData.Get(worn.trumpet).orEmpty());
}

// The player chooses which channels show in the composite channel and in the strip, and whose speech plays by
// itself. Every change counts at once.
class SettingsPanel final : public PanelScript {
  // switches refers to the shared setting itself and not to a copy. count takes that many rows
  // from the top of rowsOfAll: 7 reaches Channel_Recruit, 5 ends at Channel_CrossServer. The order
  // of that table therefore decides what each group offers.
  struct Group {
    ChannelSwitch& switches;
    int64_t count;
    std::string_view node, title, changed;
    bool mayFollow = false;  // the strip may follow the chat's tab: then its switches don't count
    List<bool> before = {};
    bool follows() const { return mayFollow && stripFollowsChat(); }
    // For the strip this asks what it shows in effect and not how its switches stand, so that
    // following the chat's tab can count as a change too. Channels count from 1, so channel 3 is
    // at index 2.
    List<bool> currentSwitches() const {
      List<bool> all;
      for (int64_t channel = 1; channel <= tabs; ++channel)
        all.push_back(mayFollow ? showsInStrip(channel) : switches.isOn(channel));
      return all;
    }
  };

  Controls controls() override {
    Controls all{
        {"Title", label("AutoExport769")},
        {"Btn_Quit", press(&SettingsPanel::Close)},
        {"Btn_Save", press(&SettingsPanel::Close)},  // each change has been saved already
        {"Btn_Save/Text", label("Chat_channel3")},
        {"Btn_Default", press(&SettingsPanel::restoreDefaults)},
        {"Btn_Default/Text", label("gameSetting_restoreDefault")},
        {"Follow", onWhile(stripFollowsChat), toggles([this](bool on) {
           setStripFollowsChat(on);
           redraw();
         })},
        {"Follow/Text", label("AutoExport771")},
        {"Icon", onWhile(stripTellsSpeechChannel), toggles(setStripTellsSpeechChannel)},
        {"Icon/Text", label("AutoExport772")},
        {"Btn_Service", press([this] {
           Close();  // it would cover the other screen
           using CustomerServiceManager::CustomerServicePanel;
           CustomerServicePanel.onLayer(isInRoom() ? aboveRoom : CustomerServicePanel.layer).Open();
         })},
        {"Btn_Service/Text", label("Chat_Service")},
        {"Looks", showsWhile([] { return !SeaFightManager::roomPanelIsOpen(); }), Trait{.draw = drawBubbles}},
        {"Looks/Head", Trait{.draw = HeadManager::createSelfHeadWithoutCareer}},
    };
    // Taken by reference, since the callbacks below keep referring to the group. They point into
    // groups_, which lasts as long as the panel.
    for (Group& group : groups_) {
      all.push_back({str(group.node, "/Title"), label(group.title)});
      for (int64_t i = 0; i < group.count; ++i) {
        const auto [name, channel] = rowsOfAll[i];
        // Nodes count from 1: the first row of the first group is Composite/Channel1.
        const std::string row = str(group.node, "/Channel", i + 1);
        // Only the strip's group can follow, so the other two stay pressable and fully opaque. The
        // strip's rows fade to half while it follows.
        auto counts = [&group] { return !group.follows(); };
        all.push_back(
            {row, onWhile([&group, channel] { return group.switches.isOn(channel); }),
             toggles([&group, channel](bool on) { group.switches.turn(channel, on); }),
             pressableWhile(counts), Trait{.draw = [=](Node node) { node.setAlpha(counts() ? 1 : 0.5); }}});
        all.push_back({row + "/Text", label(name)});
      }
    }
    constexpr int64_t looks = 4;  // a button for each page of the wardrobe
    // The page number ties together the button, its label and the wardrobe page: 2 gives
    // Looks/Btn_2, Dress_Page2 and openDressPage(2).
    for (int64_t page = 1; page <= looks; ++page) {
      all.push_back({str("Looks/Btn_", page), press([this, page] { goToWardrobe(page); })});
      all.push_back({str("Looks/Btn_", page, "/Text"), label(str("Dress_Page", page))});
    }
    return all;
  }
  void enable() override {
    for (Group& group : groups_) group.before = group.currentSwitches();
  }
  void disable() override {
    // Compares only the beginning and the end, so a switch turned off and on again causes no
    // event, and many changes in one group cause a single one.
    for (const Group& group : groups_)
      if (group.before != group.currentSwitches()) eventHub::emit(group.changed);
  }

  void restoreDefaults() {
    // Goes over all seven channels for every setting, including those without a row in a group.
    // Recruit is turned off in the strip, for example, although that group doesn't list it.
    // Afterwards speech plays by itself only for guild and team.
    for (auto [name, channel] : rowsOfAll) {
      inComposite.turn(channel, channel != Channel_Recruit);
      inStrip.turn(channel, channel != Channel_Recruit);
      playsSpeech.turn(channel, channel == Channel_Guild || channel == Channel_Team);
    }
    setStripFollowsChat(false);
    setStripTellsSpeechChannel(true);
    redraw();
  }
  void goToWardrobe(int64_t page) {
    // Taken before leaving, while this screen is still in place; way.back then goes along to the
    // wardrobe.
    const WayBack way = wayBack();
    way.leave();
    DressManager::openDressPage(page, way.back);
  }

  // Only the strip sets mayFollow. The number is how many rows of rowsOfAll the group shows, and
  // may not exceed the seven that exist.
  Group groups_[3] = {
      {inComposite, 7, "Composite", "AutoExport758", "CompositeShowSetting_Update"},
      {inStrip, 6, "Strip", "AutoExport759", stripSet, true},
      {playsSpeech, 5, "Speech", "AutoExport760", speechSet}};
};

}  // namespace

SCREEN(ChatSettingsPanel, SettingsPanel)

}  // namespace layer
