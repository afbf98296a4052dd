#include "engine/assets/Assets.h"

#include "base/SharedEvent.h"
#include "base/Text.h"
#include "engine/Runtime.h"
#include "engine/assets/Bundles.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/Material.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/StandIns.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/render/Emoji.h"

using namespace Engine;

namespace {

struct Settings : Tracked {
    int32_t limit = 0;
};

class AssetsTest : public testing::Test {
protected:
    Runtime runtime{{.manual = true}};
};

}

TEST_F(AssetsTest, KnowsOneObjectForEachNameAndKind)
{
    // The maker fills in 3, which differs from the default of 0, so the limit read below shows
    // that it has run.
    Assets::AddData<Settings>("shop/ShopSettings", [](Settings& settings) { settings.limit = 3; });

    // Only the last part of a path counts: icons/icon_dice and icon_dice are one sprite, and
    // any/ShopSettings finds what was added as shop/ShopSettings.
    auto sprite = Assets::Load<Sprite>("icons/icon_dice");
    EXPECT_EQ(sprite->name, "icon_dice");
    EXPECT_EQ(sprite->texture, Emoji::Find("🎲"));
    EXPECT_EQ(sprite, Assets::Load<Sprite>("icon_dice"));
    // Without a kind, a picture's name leads to a holder around the sprite, while settings come
    // back as themselves. Capitals make no difference to the name.
    EXPECT_EQ(sprite, dynamic_cast<SpriteHolder&>(*Assets::Load("icon_dice")).sprite);

    EXPECT_EQ(Assets::Load<Settings>("any/ShopSettings")->limit, 3);
    EXPECT_EQ(Assets::Load("shopsettings"), Assets::Load<Settings>("ShopSettings"));
    EXPECT_FALSE(Assets::Load<Settings>("OtherSettings"));
    EXPECT_EQ(Assets::Load<Material>("glow")->name, "glow");
}

TEST_F(AssetsTest, OneThatCanNotBeMadeHarmsNobody)
{
    ExpectError("asset broken: logged");
    ExpectError("load of bad: logged");
    Assets::Add("broken", []() -> std::unique_ptr<Tracked> { throw std::runtime_error("logged"); });
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Assets::Load<Settings>("broken"));
        EXPECT_TRUE(Assets::Load("broken")) << "a picture stands in";
    }

    // Waits ahead of a good load, so its exception would spoil the next one if it got out of the
    // step that finishes both.
    AssetLoad failing("bad", []() -> Ref<Tracked> { throw std::runtime_error("logged"); });
    auto next = Assets::LoadAsync<Sprite>("icon_dice");
    runtime.Step();
    EXPECT_TRUE(failing.IsDone());
    EXPECT_TRUE(next.Asset<Sprite>());

    // A miss isn't remembered: the same name is found as soon as it has a maker.
    EXPECT_FALSE(Assets::Load<Settings>("late"));
    Assets::Add("late", [] { return std::make_unique<Settings>(); });
    EXPECT_TRUE(Assets::Load<Settings>("late"));
}

TEST_F(AssetsTest, TheLastFittingLineDescribesATile)
{
    auto& standIns = StandIns::Get();
    standIns.Sprites("icon_* wheel #f00\nicon_*_big #00f ⚅\navatar_* 🦊 🐻 🐼");
    // This name fits both icon_* and icon_*_big and takes the later line. The next one fits only
    // the first, in spite of its capital.
    EXPECT_EQ(Assets::Load<Sprite>("icon_dice_big")->caption, "⚅");
    EXPECT_EQ(Assets::Load<Sprite>("Icon_dice_small")->tileColor, Colors::red);
    // The number in the name picks one of the pictures, counted from 1 and starting over after the
    // last: 002 gives the second of three, and 4 gives (4 - 1) % 3 = 0, the first.
    EXPECT_EQ(Assets::Load<Sprite>("avatar_002")->texture, Emoji::Find("🐻"));
    EXPECT_EQ(Assets::Load<Sprite>("avatar_4_red")->texture, Emoji::Find("🦊"));
    // No line fits this name, so the colour comes from the word at its end.
    EXPECT_EQ(Assets::Load<Sprite>("plate_black")->tileColor, Colors::black);

    // Unlike the lines for sprites, all that fit a skeleton are joined, in the order they were
    // added. The bare name "wheel" doesn't fit "Shop.wheel" and gets the general line alone.
    standIns.Skeleton("*", "appearance 0.3 start@0.3");
    standIns.Skeleton("Shop.wheel", "spin 2");
    EXPECT_EQ(standIns.SkeletonOf("Shop.wheel"), "appearance 0.3 start@0.3; spin 2; ");
    EXPECT_EQ(standIns.SkeletonOf("wheel"), "appearance 0.3 start@0.3; ");
}

TEST_F(AssetsTest, EveryPictureInTheTableExists)
{
    std::string table = Files::Read(ContentFolder() + "/pictures.txt");
    // Words that start with an ASCII character are skipped, and the rest must be known as emoji.
    // The cast matters where char is signed, as bytes from 0x80 on would be negative there. Empty
    // words come from neighbouring spaces and line ends.
    for (const std::string& word : Split(Replace(table, "\n", " "), " "))
        EXPECT_TRUE(word.empty() || uint8_t(word[0]) < 0x80 || Emoji::Find(word)) << word;
}

TEST_F(AssetsTest, AnArtistsFileTakesThePlaceOfAPicture)
{
    TemporaryRoot root;
    std::string old = ContentFolder(), warnings;
    SetContentFolder(root.path);
    Files::CreateFolder(root.path + "/pictures");
    // Three cases: a good file, whose 30 x 20 shows up as the sprite's rect, one that isn't a PNG,
    // and no file at all for icon_star. The last two still give a sprite.
    Files::Write(root.path + "/pictures/icon_dice.png", Texture(30, 20, {9, 9, 9, 255}).EncodePng());
    Files::Write(root.path + "/pictures/icon_card.png", std::string_view("not yet"));
    // Writes into a string of this test, so it has to be removed before the test ends.
    auto listening = Console::Lines().Add(nullptr,
        [&](std::string_view line, std::string_view, LineKind) { warnings += std::string(line) + "\n"; });

    EXPECT_EQ(Assets::Load<Sprite>("icon_dice")->rect, Rect(0, 0, 30, 20));
    EXPECT_TRUE(Assets::Load<Sprite>("icon_card"));
    EXPECT_TRUE(Assets::Load<Sprite>("icon_star"));
    // One for the damaged picture, one for the missing pictures.txt.
    EXPECT_EQ(std::ranges::count(warnings, '\n'), 2) << warnings;

    Console::Lines().Remove(listening);
    SetContentFolder(old);
}

TEST_F(AssetsTest, ReadsTextsOnlyFromTheContentFolder)
{
    TemporaryRoot root;
    std::string old = ContentFolder();
    std::string folder = root.path + "/content";
    Files::CreateFolder(folder + "/texts");
    Files::Write(folder + "/texts/en.txt", std::string_view("hello"));
    Files::Write(folder + "/texts/de.json", std::string_view("hallo"));
    Files::Write(folder + "/texts/en.GB.txt", std::string_view("cheers"));
    Files::Write(folder + "/texts/en-GB.txt", std::string_view("hello"));
    // This file really exists just outside the content folder, so a null for ../secret means that
    // the path was refused, not that nothing was there.
    Files::Write(folder + "/../secret.txt", std::string_view("no"));
    SetContentFolder(folder);

    // Only the last ending is cut off, so en.GB keeps its dot. The names come sorted by their
    // bytes, with '-' before '.', and not in the order of writing.
    EXPECT_EQ(Assets::Names("texts"),
        (std::vector<std::string>{"texts/de", "texts/en", "texts/en-GB", "texts/en.GB"}));
    EXPECT_EQ(Assets::Load<TextAsset>("texts/en")->text, "hello");
    for (std::string path : {"texts/fr", "other/en", "texts/../../secret", "../secret", "/etc/passwd"})
        EXPECT_FALSE(Assets::Load<TextAsset>(path)) << path;
    // The explicit length keeps the zero byte, at which a C string would end.
    EXPECT_FALSE(Assets::Load<TextAsset>(std::string("texts/en\0.txt", 12)));

    SetContentFolder(old);
}

TEST_F(AssetsTest, LoadsInALaterFrame)
{
    Tracked owner;
    std::string calls;
    // With a latency of 1 the load needs two steps, so after the first it is half done.
    AssetLoad::latency = 1;
    auto load = Assets::LoadAsync<Sprite>("icon_dice");
    load.Completed().Add(&owner, [&] { calls += "loaded "; });
    runtime.Step();
    EXPECT_FALSE(load.IsDone());
    EXPECT_EQ(load.Progress(), 0.5f);
    runtime.Step();
    EXPECT_TRUE(load.IsDone());
    EXPECT_EQ(load.Asset(), Assets::Load<Sprite>("icon_dice"));
    EXPECT_EQ(calls, "loaded ");
    load.Release();
    EXPECT_THROW(load.Completed(), MissingObject);
}

TEST_F(AssetsTest, LoadsMayBeRefused)
{
    StandIns::Get().Sprites("icon_* #f00");
    Assets::Refuse("icon_card");
    EXPECT_FALSE(Assets::Load<Sprite>("icon_card"));
    EXPECT_FALSE(Assets::Load("icon_card"));
    // Strict loading still accepts icon_dice, as it fits icon_*, but makes up nothing for a name
    // without a line.
    Assets::SetStrict(true);
    EXPECT_TRUE(Assets::Load<Sprite>("icon_dice"));
    EXPECT_FALSE(Assets::Load<Sprite>("unknown"));

    std::string errors;
    Bundles::SetErrorHandler([&](const std::exception& error) { errors += error.what(); });
    // Applied before the lookup: "icon" alone wouldn't fit icon_*, but "icon_small" does. The
    // error names the address as it was asked for, without the ending.
    Bundles::SetAddressTransform([](const std::string& address) { return address + "_small"; });
    auto good = Bundles::LoadAsync<Sprite>("icon"), bad = Bundles::LoadAsync("unknown");
    runtime.Step();
    EXPECT_TRUE(good.Asset<Sprite>());
    EXPECT_FALSE(bad.Asset());
    EXPECT_EQ(errors, "there is no content at unknown");
}

TEST_F(AssetsTest, KeepsWhatIsMadeAtRunTime)
{
    auto texture = Assets::Keep(std::make_unique<Texture>(20, 10));
    auto sprite = Assets::Keep(std::make_unique<Sprite>("avatar", texture));
    EXPECT_EQ(sprite->rect, Rect(0, 0, 20, 10));
    // The sprite doesn't own its texture: once that is unloaded, its reference reads as null
    // instead of dangling.
    Assets::Unload(texture);
    EXPECT_FALSE(sprite->texture);
}
