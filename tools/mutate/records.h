#pragma once
#include <string_view>
#include <vector>

#include "core/message.h"

// Sends records to the game as no honest server would.
namespace layer::mutate {

inline int64_t received = 0;

const std::vector<const RecordType*>& serverRecordTypes();
std::string anyRecord(const RecordType& type);
void receive(const RecordType& type, std::string_view bytes);

void receiveAny();
// Answers one of the latest requests. Some answers come late: after others, twice, or when somebody else
// plays.
void answerAny();
void forgetLate();                         // drops the late answers
void receiveFull(const RecordType& type);  // a record of the greatest length that is allowed
void flood();                              // thousands of records of one kind, each about another id

}  // namespace layer::mutate
