#pragma once
#include <optional>
#include <string>

#include "core/Function.h"
#include "core/Registered.h"
#include "shared/attributes/PropertyList.h"
#include "shared/gains/CardEffect.h"
#include "shared/gains/GrowthInWords.h"
#include "shared/growth/GrowthRecord.h"
#include "shared/models/PlacedModel.h"

namespace layer {

class Growth;

// What previews, showcases, upgrade cards and battle values have to know of one kind of thing that grows,
// such as pets. Its feature tells it in its own source:
//
//   const Growable kind{{.number = WhatGrows::HolyShield, .model = model, .changes = changes}};
//
// All of it can be left out; then it isn't shown. Pets, wings and mounts write none of this: Growth derives
// it from their GrowthKind.
class Growable : public Registered<Growable> {
  template <class Signature>
  struct Answer;
  template <class R, class... A>
  struct Answer<R(A...)> : Function<R(A...)> {  // a function that may be left out: then its answer is empty
    using Function<R(A...)>::Function;
    R operator()(A... a) const { return *this ? Function<R(A...)>::operator()(std::forward<A>(a)...) : R(); }
  };

 public:
  // Items that give one of this kind, or pieces of one.
  struct Item {
    int64_t type = 0, detailedType = 0;  // detailedType 0: any
    bool isPiece = false;
    std::optional<Pattern::Kind> figure = {};  // replaces that of the definition
    bool isFigure = false;                     // the figure has the id of the item itself
  };

  // A place for a skill, for the showcase that shows all of them.
  struct Place {
    bool isShown = true, isOpen = false;
    int64_t type = 0, skill = 0, level = 0;
    std::string whenOpens = {};  // tells when the place opens
  };

  // What the player gets instead if they already own what an item would give.
  struct DuplicateOffer {
    std::string asks = {};  // replaces the usual question
    List<ItemCellData> gives = {};
  };

  enum Moment { grows, learns, raisesSkill };
  // How many stars of a row light up, and how many there are.
  struct Stars {
    int64_t lit = 0, all = 0;
  };

  struct Definition {
    WhatGrows number = {};
    Growth* growth = nullptr;  // only of pets, wings and mounts

    Answer<std::string(int64_t id)> name = {};
    std::optional<Pattern::Kind> figure = {};
    Answer<int64_t(int64_t id)> modelId = {};

    // The items that give one.
    List<Item> items = {};
    // By the id of one: its rarity (0 to 3: A, S, SS, SSS) and its element.
    Answer<std::optional<int64_t>(int64_t id)> rarity = {}, element = {};
    // Changes the figure that previews of items show, for example to a fully grown one.
    Answer<void(Pattern& figure)> previews = {};

    // For the showcases after it has grown.
    Answer<std::optional<PlacedModel>(int64_t id, Moment moment)> model = {};
    Answer<GrowthInWords(const GrowthShowcaseManager::GrownSubject& arrived)> changes = {};
    Function<Stars(const GrowthRecord& record)> stars = {};  // left out: those of its record
    Answer<Rows(int64_t id)> reincarnationAttributes = {};   // the attributes that a reincarnation adds

    // For the showcase after a new place for a skill has opened.
    std::string_view placeOpened = {};  // the key of its text
    Answer<List<Place>()> places = {};
    Answer<std::optional<PlacedModel>()> spirit = {};  // the spirit to which the places belong

    // Items that are used for it, told by their UseType. `cards` lift one to a certain level or star
    // (CardEffect), `givers` give one.
    int64_t cards = 0;
    Answer<CardTarget(int64_t id)> cardTarget = {};
    // Opens the screen on which the player sees it rise.
    Answer<void(int64_t id, int64_t tab, Callback<> back)> open = {};
    List<int64_t> givers = {};
    Answer<std::optional<DuplicateOffer>(int64_t itemId)> insteadOfSecond = {};

    // The m_type of GS2U_DuplicateReward, when the player was given one that they own. `rewarded` shows it;
    // without that its card is shown.
    List<int64_t> rewards = {};
    Function<void(int64_t reward, int64_t id, int64_t pieces, Callback<> back)> rewarded = {};

    // The attributes with ids from firstShare to lastShare raise what this kind adds by a share, in 1/10000;
    // `shares` works that out. `soul` is what the attribute 154 raises in the same way.
    int64_t firstShare = 0, lastShare = -1;
    Answer<PropertyList(int64_t attributeId, double share)> shares = {};
    Answer<PropertyList()> soul = {};
  };

  explicit Growable(Definition definition, std::source_location at = std::source_location::current());

  // These find the kind by its number, or by the items and rewards above. If there is none, they return
  // `nothing`, a definition that leaves all out.
  static const Definition nothing;
  static const Definition& of(WhatGrows number);
  static const Definition& ofCard(int64_t useType);
  static const Definition& ofGiver(int64_t useType);
  static const Definition& ofReward(int64_t number);
  struct KindOfItem {
    const Definition& kind;
    Item item = {};
  };
  static KindOfItem ofItem(int64_t itemId);

  const Definition definition;
};

// The rules and records of pets, wings or mounts. Throws for all other kinds.
Growth& growthOf(WhatGrows kind);

}  // namespace layer
