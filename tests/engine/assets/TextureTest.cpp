#include "engine/assets/Texture.h"

using namespace Engine;

static Texture Chequered()
{
    Texture texture(4, 2, {255, 0, 0, 255});
    for (int32_t i : {0, 2, 5, 7})
        texture.EditPixels()[i] = {0, 0, 255, 255};
    return texture;
}

TEST(Texture, SurvivesItsOwnFile)
{
    Texture texture = Chequered();
    texture.EditPixels()[3] = {1, 2, 3, 4};
    auto file = texture.EncodePng();
    auto read = Texture::Decode(file);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Width(), 4);
    EXPECT_TRUE(std::ranges::equal(read->Pixels(), texture.Pixels()));

    EXPECT_FALSE(Texture::Decode(file, 7)) << "8 pixels";
    EXPECT_FALSE(Texture::Decode(ByteView(file).first(file.size() / 2)));
    EXPECT_FALSE(Texture::Decode("\xff\xd8\xff"));
    EXPECT_FALSE(Texture::Decode(""));
}

TEST(Texture, ShrinksToMeans)
{
    Texture small = Chequered().Resized(2, 1);
    EXPECT_EQ(small.Pixels()[0], (Color32{128, 0, 128, 255}));

    Texture halfSeen(2, 1, {0, 0, 0, 0});
    halfSeen.EditPixels()[0] = {200, 100, 50, 255};
    EXPECT_EQ(halfSeen.Resized(1, 1).Pixels()[0], (Color32{200, 100, 50, 128}));
    EXPECT_EQ(halfSeen.Resized(4, 1).Pixels()[1], (Color32{200, 100, 50, 255}));
}
