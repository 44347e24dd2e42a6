#pragma once
#include "schema/RedEnvelopes.h"
#include "schema/WeddingGames.h"
#include "screens/MapViewSlot.h"
#include "screens/Screen.h"

// A game at weddings: a guest pays for a red envelope with a phrase, and the groom or the bride has to say
// the phrase aloud to open it.
namespace layer::WeddingGames {

struct Tier {                                   // a size of envelope
  int64_t parameter = 0, money = 0, price = 0;  // its number for the server; the money in it, and its price
};
inline const Screen<> WeddingGamesPanel{.path = "Couple/WeddingPlayGame", .chain = 1000, .layer = 1};
inline const Screen<Tier> WeddingGameSendPanel{.path = "Couple/GameRedPackage", .chain = 1000, .layer = 2};
inline const Screen<msg::RedEnvelope> WeddingGameSpeakPanel{
    .path = "Couple/WeddingGameRedPackage", .chain = 1000, .layer = 1};
// Event: the player has said something aloud. Its parameter is the text that was recognised.
inline constexpr std::string_view said = "OpenRedPackageVoiceText";
inline const Screen<msg::WeddingChallenge> WeddingGameBoardPanel{
    .path = "Couple/WeddingRedBoard", .chain = 101};
// The board that shows all guests what the groom and the bride have to say. It lives as long as the map.
struct Board {
  virtual void endChallenge(const msg::WeddingChallenge& over) = 0;
  virtual void showCounts(const msg::GS2U_WeddingRedEnvelopeNum& news) = 0;

 protected:
  ~Board() = default;
};
inline MapViewSlot<Board> board;  // keeps what the server tells before the first challenge opens the board
struct Help {
  std::string content = {}, title = {};
};
inline const Screen<Help> WeddingGameHelpPanel{.path = "Couple/RedHelpPanel", .chain = 1001, .layer = 2};

}  // namespace layer::WeddingGames
