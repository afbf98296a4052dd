/*
 * Resets the services one after another and drops the attribution's listeners; the recorder comes
 * last, so calls noted on the way are forgotten too.
 */
#include "engine/services/ResetServices.h"

#include "engine/services/Ads.h"
#include "engine/services/DeviceServices.h"
#include "engine/services/Logins.h"
#include "engine/services/Notifications.h"
#include "engine/services/Reports.h"
#include "engine/services/Store.h"

void Engine::ResetServices()
{
    Store::Reset();
    Ads::Reset();
    Logins::Reset();
    Notifications::Reset();
    Attribution::CHANGED.Clear();
    Attribution::LATE_LINK.Clear();
    DeviceServices::Reset();
    Recorder::Reset();
}
