/*
 * Feeds JSON, JSON nested as text and broken input to the masking and compares the result, in
 * which the values of sensitive keys give way to asterisks and the rest stays as it was.
 */
#include "base/WithoutSecrets.h"

#include <gtest/gtest.h>

using namespace Base;

TEST(WithoutSecrets, MasksTokensWhereverTheyStand)
{
    // Objects and lists under a masked key are replaced whole, even with a brace inside a string,
    // while null stays. Inside escaped text the mask has plain quotes, so such output is no longer
    // valid JSON.
    for (auto [json, masked] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
             {R"({"Signature":"a\"b\\","OfferJwt" : "c","id":5})",
                 R"({"Signature":"***","OfferJwt" :"***","id":5})"},
             {R"({"email":"mira@example.com","on":true})", R"({"email":"***","on":true})"},
             {R"({"code":123456,"tk":null,"tid":{"sign":"}","a":[1,2]},"pid":[1],"x":"tk"})",
                 R"({"code":"***","tk":null,"tid":"***","pid":"***","x":"tk"})"},
             // A text that holds JSON, and one in which another such text lies.
             {R"({"body":"{\"OfferJwt\":\"a,\\\"b\\\\\",\"id\":1}","id":2})",
                 R"({"body":"{\"OfferJwt\":"***",\"id\":1}","id":2})"},
             {R"(["{\"a\":\"{\\\"jwt\\\":\\\"b,c\\\",\\\"id\\\":1}\"}"])",
                 R"(["{\"a\":\"{\\\"jwt\\\":"***",\\\"id\\\":1}\"}"])"},
             // Cut off, and no JSON at all.
             {R"({"token":"abc)", R"({"token":"***")"},
             {R"({"body":"{\"token\":\"ab","id":1})", R"({"body":"{\"token\":"***","id":1})"},
             {"::\"\":\\\":", "::\"\":\\\":"}, {"", ""}})
        EXPECT_EQ(fmt::format("{}", WithoutSecrets(json)), masked);
}
