#pragma once

#include "base/Task.h"

namespace Engine {

struct StoreProduct;

// What a phone's store asks before it takes money, above everything else. This one takes none, and says so.
Task<bool> AskForPayment(StoreProduct product);
bool IsAskingForPayment(); // then the back key is for the sheet

}
