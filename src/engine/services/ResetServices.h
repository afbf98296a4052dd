#pragma once

namespace Engine {

// Makes all outside services forget what happened, but for payments that were never confirmed.
void ResetServices();

}
