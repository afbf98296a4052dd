/*
 * Checks that a weak handle, also one converted to a handle of an interface, reads as empty and
 * throws on use once its object has vanished or been destroyed.
 */
#include "base/Ref.h"

using namespace Base;

namespace {

struct IOpener {
    virtual ~IOpener() = default;
    virtual int Open() = 0;
};
struct Door : Tracked, IOpener {
    int Open() override { return 7; }
    using Tracked::Vanish;
};

}

TEST(Ref, ReadsAsMissingOnceItsObjectIsGone)
{
    auto door = std::make_unique<Door>();
    Ref<Door> handle = door.get();
    Ref<IOpener> opener = handle;
    Life life = door->GetLife();
    EXPECT_EQ(opener->Open(), 7);
    EXPECT_EQ(Ref<IOpener>(door.get()), opener);

    // Renewal ends the Life taken before it but leaves handles valid, so the two must be tracked
    // apart.
    door->RenewLife();
    EXPECT_TRUE(life.IsOver());
    EXPECT_TRUE(opener);

    door->Vanish();
    EXPECT_FALSE(opener);
    EXPECT_THROW(handle->Open(), MissingObject);
    EXPECT_EQ(handle, Ref<Door>());

    life = door->GetLife(); // taken just before the door is destroyed
    door.reset();
    EXPECT_TRUE(life.IsOver());
    door = std::make_unique<Door>(); // takes the same slot
    EXPECT_FALSE(handle);
}
