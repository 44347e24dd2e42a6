#pragma once

// What the server tells while a map loads is heard once that is there: whatever it opens would close with the old map.
// A handler may ask here about the record that it handles.
namespace layer::message {

double age();  // the seconds since it came
bool tellsMissed();  // it came over a new connection, which first tells anew what may have got lost with the old one

void handleKeptArrivals();  // all that waits for the map, at once

}  // namespace layer::message
