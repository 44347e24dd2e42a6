#pragma once

// For enable(): it runs again, since a day has begun while the screen shows. What it asks the server it asks anew; what
// opens, sounds or stands there has done so.
bool isNewDay();
