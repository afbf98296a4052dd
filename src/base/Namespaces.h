#pragma once

// Each room sees the names of the rooms that it stands on without a prefix; where two agree, its own wins.
namespace Base {}
namespace Engine {
using namespace Base;
}
namespace Shared {
using namespace Base;
}
namespace ZandorraSDK {
using namespace Base;
using namespace Engine;
}
namespace Game {
using namespace Base;
using namespace Engine;
using namespace ZandorraSDK;
using namespace Shared;
}
