#pragma once
#include <string>
#include <vector>

#include "host/Node.h"

// What the layer has had the host show or play besides its screens, oldest first: passing texts, sounds and
// effects.
namespace layer::headless {

struct HostAnnouncement {
  enum Kind { floatText, marquee, twoSideText, marryNotice, localInfo, price, sound, effect } kind;
  std::string text;
  bool operator==(const HostAnnouncement&) const = default;
};

// Whoever has read them may clear the list.
std::vector<HostAnnouncement>& announcements();
void noteRequest(HostAnnouncement::Kind kind, std::string_view text);

double& effectSize(Node effect);

}  // namespace layer::headless
