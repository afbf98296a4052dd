/*
 * Writes small sheets for two languages into a temporary folder and checks which text a key gets
 * by language and sheet.
 */
#include "sdk/texts/Localization.h"

#include "engine/assets/ContentFolder.h"
#include "engine/platform/TemporaryRoot.h"

using namespace ZandorraSDK;

TEST(LocalizationTest, AnswersWhatTheSheetsOfTheLanguageSay)
{
    TemporaryRoot root;
    // The content folder is set for the whole process, so it is put back at the end.
    std::string content = ContentFolder();
    SetContentFolder(root.path);
    for (const char* language : {"en", "de"})
        Files::CreateFolder(root.path + "/sdk/texts/" + language);
    Files::Write(root.path + "/sdk/texts/en/main.json", R"({"CLOSE":"Close"})");
    Files::Write(root.path + "/sdk/texts/en/support.json", R"({"CLOSE":"Done"})");
    Files::Write(root.path + "/sdk/texts/de/main.json", R"({"CLOSE":"Schließen"})");

    Localization texts;
    EXPECT_EQ(texts.GetLanguage(), "en");
    EXPECT_EQ(texts.GetText("CLOSE"), "Close");
    EXPECT_EQ(texts.GetText("OPEN"), "#OPEN#");
    EXPECT_EQ(texts.GetText("CLOSE", "support"), "Done");
    texts.SetLanguage("DE");
    EXPECT_EQ(texts.GetText("CLOSE"), "Schließen");
    // German has no support sheet here, and the English one doesn't fill in for it.
    EXPECT_FALSE(texts.HasKey("CLOSE", "support"));
    EXPECT_FALSE(Localization::IsLanguageAvailable("fr"));
    SetContentFolder(content);
}
