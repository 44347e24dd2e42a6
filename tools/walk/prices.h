#pragma once
#include <string>
#include <vector>

#include "headless/Networker.h"

namespace layer::walk {

// Records all that tells the game a price, and which request has asked for that. So prices can rise at any
// moment.
class Prices final : public headless::net::Meddler {
 public:
  Prices() { headless::net::meddler = this; }
  ~Prices() { headless::net::meddler = nullptr; }

  // From now on all prices are `times` as high. Those that the game has asked for are asked for anew; all
  // others are sent as news. Shops get new lists.
  void multiply(int64_t times);
  // The names of the requests that went out and for which a server would take a price. It refuses purchases
  // from a shop's list that was sent before the prices rose.
  std::string paidRequests() const;

 private:
  bool pays(const headless::Record& request) const;
  void goesOut(const headless::Record& request) override;
  void arrives(headless::Record& record) override;

  struct PriceAnswer {
    headless::Record question;  // an id of 0: nothing was asked, it was news
    headless::Record answer;
    bool isAbout(const PriceAnswer& other) const;
  };
  std::vector<headless::Record> questions_;  // for each kind of answer the latest request
  std::vector<PriceAnswer> told_;
  int64_t times_ = 0;  // 0: prices haven't changed
};

// Tests a question to which the player agrees after the prices have risen. It is a fault if they still pay,
// though somebody who opens it anew would read another question or none. Both functions get the factor for
// the prices; with 0 no price is sent again. `agree` returns what is paid and, behind a '\f', the question's
// text; `askAnew` returns the text of the question when it is opened anew.
void findOldPrice(
    const Function<std::string(int64_t times)>& agree, const Function<std::string(int64_t times)>& askAnew,
    const Function<void(const std::string& paid, const std::string& how)>& tells);

}  // namespace layer::walk
