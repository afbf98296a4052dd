/*
 * Sends small pictures made in memory through PNG and JPEG and back, sometimes changing the
 * encoded bytes in between, and checks what decoding keeps, turns or refuses. Two further cases
 * cover resizing and the unloading of pixels that a source can supply again. Only the latter needs
 * a Runtime, whose clock it steps by hand.
 */
#include "engine/assets/Texture.h"

#include "base/Zip.h"
#include "engine/Runtime.h"

#include <sys/resource.h>
#include <zlib.h>

using namespace Engine;
using namespace std::literals;

// The rows are blue red blue red and red blue red blue, so each 2 by 2 block holds two pixels of
// either colour.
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
    // An almost clear colour loses its exact values if they are multiplied by alpha on the way.
    texture.EditPixels()[3] = {1, 2, 3, 4};
    auto file = texture.EncodePng();
    auto read = Texture::Decode(file);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Width(), 4);
    EXPECT_TRUE(std::ranges::equal(read->Pixels(), texture.Pixels()));

    EXPECT_FALSE(Texture::Decode(file, 7)) << "8 pixels";
    EXPECT_FALSE(Texture::Decode(ByteView(file).first(file.size() / 2)));
    EXPECT_FALSE(Texture::Decode(ByteView(file).first(file.size() - 12))) << "without its last chunk";
    EXPECT_FALSE(Texture::Decode("\xff\xd8\xff"));
    EXPECT_FALSE(Texture::Decode(""));
}

static std::vector<uint8_t> GreyJpeg(int width, int height)
{
    return Texture(width, height, {128, 128, 128, 255}).EncodeJpeg();
}

TEST(Texture, ReadsAndWritesJpeg)
{
    auto file = GreyJpeg(20, 10);
    auto read = Texture::Decode(file);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Width(), 20);
    // Pixel 50 is row 2, column 10; JPEG is lossy, hence the tolerance.
    EXPECT_NEAR(read->Pixels()[50].g, 128, 2);
    EXPECT_FALSE(Texture::Decode(file, 199)) << "200 pixels";

    // JPEG stores no alpha, so clear pixels must come out white, not as the black they hold.
    auto clear = Texture::Decode(Texture(20, 10, {0, 0, 0, 0}).EncodeJpeg());
    EXPECT_NEAR(clear->Pixels()[50].g, 255, 2);
}

TEST(Texture, PutsPhotosUpright)
{
    Texture photo(40, 20, {255, 0, 0, 255});
    for (size_t i = 0; i < photo.Pixels().size(); ++i) {
        if (i % 40 >= 20)
            photo.EditPixels()[i] = {0, 0, 255, 255};
    }
    std::vector<uint8_t> jpeg = photo.EncodeJpeg();
    // Puts an Exif segment behind the two bytes that open the JPEG. Its length counts itself (2),
    // the Exif mark (6) and the notes; the high byte is fixed at zero, so notes may have 247 bytes
    // at most.
    auto decode = [&](std::string_view notes) {
        std::string file(jpeg.begin(), jpeg.end());
        file.insert(2, "\xff\xe1"s + '\0' + char(notes.size() + 8) + "Exif\0\0"s + std::string(notes));
        return Texture::Decode(file);
    };
    auto held = decode("MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0"sv);
    // After a quarter turn the picture is 20 wide, and row 5 lies in the part that was its red
    // left half.
    EXPECT_EQ(held->Width(), 20);
    EXPECT_GT(held->Pixels()[5 * 20 + 10].r, 200) << "its left is above";
    held = decode("II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0\x03\0\0\0\0\0\0\0"sv);
    EXPECT_EQ(held->Width(), 40);
    EXPECT_GT(held->Pixels()[5].b, 200) << "upside down";
    EXPECT_EQ(decode("II*\0\xff\xff\xff\xff"sv)->Width(), 40) << "nonsense";
}

// A picture from another player may carry a false, smaller size in front of the one that the decoder uses.
TEST(Texture, IsNotFooledAboutTheSize)
{
    // The real 20 by 10 makes 200 pixels, one above the limit, so success would mean that the
    // false size was believed.
    auto decodesWith = [](std::vector<uint8_t> file, size_t place, std::string_view extra) {
        file.insert(file.begin() + place, extra.begin(), extra.end());
        return Texture::Decode(file, 199).has_value();
    };
    EXPECT_FALSE(decodesWith(Texture(20, 10).EncodePng(), 8, "\0\0\0\x08teSt\0\0\0\1\0\0\0\1\0\0\0\0"sv));
    for (auto marker : {"\xff\xd0"sv, "\xff\x01"sv, "\xff\0"sv}) {
        std::string extra = std::string(marker) + "\0\x06\xff\xfe\0\x0b\xff\xc0\0\x11\x08\0\1\0\1"s;
        EXPECT_FALSE(decodesWith(GreyJpeg(20, 10), 2, extra));
    }
}

TEST(Texture, SmallFilesCostLittle)
{
    auto jpeg = GreyJpeg(20, 10);
    std::string scans; // each sends the decoder over all pixels
    for (int i = 0; i < 1000; ++i)
        scans += "\xff\xda\0\x08\1\1\0\0\x3f\0"sv;
    jpeg.insert(jpeg.begin() + ByteView(jpeg).Text().find("\xff\xda"), scans.begin(), scans.end());
    EXPECT_FALSE(Texture::Decode(jpeg));

    auto text = Compress(std::string(7'000'000, 'a'), ZipFormat::Zlib);
    std::string chunk = "zTXtk\0\0"s + std::string(text.begin(), text.end());
    auto number = [](uint32_t value) {
        return std::string{char(value >> 24), char(value >> 16), char(value >> 8), char(value)};
    };
    chunk = number(chunk.size() - 4) + chunk +
            number(crc32(0, reinterpret_cast<const Bytef*>(chunk.data()), chunk.size()));
    auto png = Texture(20, 10).EncodePng();
    // 33 is the 8-byte signature plus the 25-byte header chunk, which must stay first. Unpacked
    // and kept together, the 50 texts would take 350 million bytes.
    for (int i = 0; i < 50; ++i)
        png.insert(png.begin() + 33, chunk.begin(), chunk.end());
    // This is the highest use so far and never falls; Linux counts kilobytes, so the shift gives
    // megabytes.
    auto peak = [] {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss >> 10;
    };
    auto before = peak();
    EXPECT_TRUE(Texture::Decode(png));
    EXPECT_LT(peak() - before, 100) << "megabytes";
}

TEST(Texture, ShrinksToMeans)
{
    // Two red and two blue pixels average to 127.5, rounded to 128.
    Texture small = Chequered().Resized(2, 1);
    EXPECT_EQ(small.Pixels()[0], (Color32{128, 0, 128, 255}));

    Texture halfSeen(2, 1, {0, 0, 0, 0});
    halfSeen.EditPixels()[0] = {200, 100, 50, 255};
    // Colour is weighted by alpha: the clear pixel halves 255 to 128 but doesn't darken 200 to
    // 100.
    EXPECT_EQ(halfSeen.Resized(1, 1).Pixels()[0], (Color32{200, 100, 50, 128}));
    EXPECT_EQ(halfSeen.Resized(4, 1).Pixels()[1], (Color32{200, 100, 50, 255}));
}

TEST(Texture, WhatNobodySeesIsReadAgainWhenItIsNeeded)
{
    Runtime runtime({.manual = true});
    Texture picture(2, 1);
    int32_t readings = 0;
    picture.SetSource([&]() -> std::optional<Texture> {
        if (++readings == 1)
            throw std::runtime_error("no file");
        return Texture(4, 4, {9, 8, 7, 255}); // it has changed meanwhile
    });
    auto unloadAfter = [&](float seconds) {
        runtime.Step(seconds);
        Texture::UnloadUnused(300);
        return !picture.HasPixels();
    };
    EXPECT_FALSE(unloadAfter(10));
    EXPECT_TRUE(unloadAfter(1000));
    ExpectError("no file");
    // The first reading throws, so clear pixels take the place of the lost ones and index 1 stays
    // valid; the next unloading gives the source a second chance.
    EXPECT_EQ(picture.Pixels()[1], (Color32{0, 0, 0, 0}));
    EXPECT_TRUE(unloadAfter(1000));
    EXPECT_EQ(picture.ShownOn(2).Pixels()[1], (Color32{9, 8, 7, 255}));
    EXPECT_FALSE(unloadAfter(10));
    EXPECT_EQ(readings, 2);
}
