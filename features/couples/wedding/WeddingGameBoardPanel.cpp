#include <array>

#include "core/textAndNumbers.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/WeddingGames.h"
#include "features/couples/wedding/WeddingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/player/Me.h"

namespace layer {

using ChatManager::safe, ScriptCallHost::phrase;

namespace {

constexpr double challengeTime = 30;  // seconds

// The half of the board for the groom or the bride: what they have to say, and how long they still have.
struct Side {
  bool active = false, goes = false;  // it shows a challenge; the challenge is over and fades away
  msg::WeddingChallenge challenge = {};
  double shownFor = 0, speaks = 0;  // seconds since the challenge began; seconds that they still speak

  int64_t left() const { return math::floor(std::max(challengeTime - shownFor, 0.0)); }
  // Two pictures take turns while the groom or the bride speaks.
  std::string picture() const {
    return math::floor(speaks * 2) % 2 ? "Atlas44/44_ic_YuYinBoFang" : "OboneTextures/SJ_YYss67";
  }
};

class BoardPanel final : public PanelScript, public WeddingGames::Board {
  static constexpr std::string_view roots[] = {"Groom", "Bride"};
  static const msg::GS2U_WeddingCeremonyInfo& wedding() { return WeddingManager::currentWedding(); }

  Controls controls() override {
    Controls all;
    for (int64_t i = 0; i < 2; ++i) {
      const std::string root = str(roots[i], "/");
      const Side& side = sides_[i];
      all.push_back({std::string(roots[i]), showsWhile([&side, i] {
                       return (side.active || side.goes) && !isMine(i);
                     })});
      all.push_back({root + "Heading", label(i ? "闹新娘" : "闹新郎")});
      all.push_back(
          {root + "Name", says([i] { return safe(i ? wedding().m_playerName2 : wedding().m_playerName1); })});
      all.push_back({root + "From", says([&side, i] {
                       return phrase(
                           "naodongfang_text11", safe(side.challenge.m_sender_name), side.challenge.m_money,
                           phrase(i ? "naodongfang_text12" : "naodongfang_text13"));
                     })});
      all.push_back({root + "Phrase", says([&side] { return safe(side.challenge.m_cmd); })});
      all.push_back({root + "Left", says([&side] { return side.left(); })});
      all.push_back({root + "Count", says([&side, this] { return counts_[side.challenge.m_playerid]; })});
      all.push_back({root + "Speaks", showsWhile([&side] { return side.speaks > 0; }), sprite([&side] {
                       return side.picture();
                     })});
    }
    return all;
  }
  void awake() override { keep(WeddingGames::board.take(*this)); }
  void enable() override {
    keep(ChatManager::hearLines(asFunction(&BoardPanel::showSpeech), ChatManager::Channel_Scene));
  }
  void disable() override {
    for (Side& side : sides_) side.goes = false;
  }
  void destroy() override {
    for (Side& side : sides_) side = {};
    setWhoSpeaks();
  }
  void update(double seconds) override {
    for (Side& side : sides_) {
      if (!side.active) continue;
      const auto before = std::pair(side.left(), side.picture());
      const bool spoke = side.speaks > 0;
      side.shownFor += seconds;
      side.speaks = std::max(side.speaks - seconds, 0.0);
      if (side.shownFor >= challengeTime) takeDown(side);
      else if (before != std::pair(side.left(), side.picture()) || spoke != (side.speaks > 0)) redraw();
    }
  }

  static constexpr int64_t nobody = 2;
  static int64_t boardPlace(int64_t playerId) {  // 0 the groom's side, 1 the bride's, or nobody
    if (!playerId) return nobody;
    return playerId == wedding().m_playerID1 ? 0 : playerId == wedding().m_playerID2 ? 1 : nobody;
  }
  static bool isMine(int64_t place) { return place == boardPlace(PlayerInfo::me().id); }  // it doesn't show
  // Guests can't speak while a challenge runs: only the groom or the bride is heard.
  void setWhoSpeaks() { ChatManager::letOnlyCoupleSpeak(std::ranges::any_of(sides_, &Side::active)); }
  void takeDown(Side& side) {
    const int64_t place = &side - sides_.data();
    if (std::exchange(side.active, false) && isShown() && !isMine(place)) {
      side.goes = true;
      child(roots[place]).play("FadeOut", whileHere([&side, this] {
                                 side.goes = false;
                                 redraw();
                               }));
    }
    setWhoSpeaks();
  }

  void endChallenge(const msg::WeddingChallenge& over) override {
    for (Side& side : sides_)
      if (side.challenge.m_playerid == over.m_playerid) return takeDown(side);
    setWhoSpeaks();
  }
  void showCounts(const msg::GS2U_WeddingRedEnvelopeNum& news) override {
    for (const auto& count : news.m_info) counts_[count.m_playerid] = count.m_num;
    redraw();
  }
  void showSpeech(const ChatManager::ChatRecord& line) {
    const int64_t place = boardPlace(line.m_senderID);
    if (!line.m_isVoice || place == nobody || !sides_[place].active || line.m_voiceSeconds <= 0) return;
    sides_[place].speaks = double(line.m_voiceSeconds);
    redraw();
  }

  std::array<Side, 2> sides_;
  std::map<int64_t, int64_t> counts_;  // the envelopes of the groom and the bride, by their ids

 public:
  void Show(const msg::WeddingChallenge& challenge) {
    const int64_t place = boardPlace(challenge.m_playerid);
    if (place == nobody) return;
    Side& side = sides_[place];
    const bool slidesIn = !side.active;
    side = {.active = true, .challenge = challenge};
    setWhoSpeaks();
    if (!slidesIn || isMine(place)) return;
    redraw();                         // what is hidden plays no animation
    child(roots[place]).setAlpha(1);  // the last challenge has faded away there
    child(roots[place]).play("SlideIn");
  }
};

}  // namespace

SCREEN(WeddingGames::WeddingGameBoardPanel, BoardPanel)

}  // namespace layer
