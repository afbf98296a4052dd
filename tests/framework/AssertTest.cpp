/*
 * Checks which arguments each assertion accepts and the text of the error it throws for others.
 * Checks that should pass are called directly, so an exception fails the test; those that should
 * fail go through errorOf, which turns an invalid_argument into its text.
 */
#include "framework/Assert.h"

#include <gtest/gtest.h>

using namespace ZandorraSDK;

TEST(Assert, SaysWhatIsWrongWithAnArgument)
{
    struct Car : Tracked {};
    struct Van : Car {};
    Van van;
    Car car;
    Assert::NotNull(&van);
    Assert::HasText(" ");
    Assert::IsSubclassOf<Van, Car>();
    Assert::IsInstanceOf<Car>(&van);

    auto errorOf = [](auto check) -> std::string {
        try {
            check();
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_EQ(errorOf([] { Assert::NotNull(nullptr, "no van"); }), "no van");
    EXPECT_EQ(errorOf([] { Assert::IsTrue(false); }), "this expression must be true");
    // A class does not count as a subclass of itself.
    EXPECT_EQ(
        errorOf([] { Assert::IsSubclassOf<Car, Car>(); }), "Car, , this argument is not a subclass of Car");
    EXPECT_EQ(errorOf([&] { Assert::IsInstanceOf<Van>(&car); }), "this argument is not of type \"Van\"");
    EXPECT_NE(errorOf([] { Assert::HasText(""); }), "none");
}
