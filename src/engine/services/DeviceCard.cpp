/*
 * Puts a card above the game and waits for the player: for a yes to a price, or for a picture
 * dropped onto the window. Show builds the card and stores it in `card`, the two askers hand out
 * or await its answer, and a button, the escape key or a drop gives that answer through Close. An
 * advertisement is a sheet of its own that goes by time and answers nothing.
 */
#include "engine/services/DeviceCard.h"

#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Store.h"
#include "engine/ui/QuickTaps.h"

namespace Engine {

using namespace Placement;

class DeviceCard final : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, words);
    SLOT(Text, notice);
    SLOT(Button, cancel);
    SLOT(Button, buy);

    std::string picture; // that was dragged onto the window

    Task<bool> Answer() const { return _answer.GetTask(); }

    void Close(bool isWanted)
    {
        Destroy(Object());
        _answer.Set(isWanted);
    }

    void OnCreate() override
    {
        cancel->CLICKED.Add(this, [this] { Close(false); });
        buy->CLICKED.Add(this, [this] { Close(true); });
    }
    // Goes one frame late, so that the game still sees for whom the key was.
    void OnUpdate() override
    {
        // The exchange gives back what the last frame saw and keeps what this one sees: with the
        // key down in frame 10, the card closes in frame 11.
        if (std::exchange(_isLeaving, Input::WentDown(Key::Escape)))
            Close(false);
    }

private:
    Completion<bool> _answer;
    bool _isLeaving = false;
};

static Ref<DeviceCard> card;

bool IsDeviceAsking()
{
    return bool(card);
}

bool IsOfDevice(const SceneObject& object)
{
    // Only the card's own root object matches, not the parts inside it. The first test keeps an
    // empty `card` from being followed.
    return card && &object == card->Object().Get();
}

static void LieAboveEverything(Build& b)
{
    constexpr int32_t highest = 1000;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = highest;
    b.Root()->Get<Canvas>()->overridesOrder = true;
}

static void BuildDeviceCard(Build& b)
{
    LieAboveEverything(b);
    b.Window(Bottom(Theme::margin).Sized(1000, 660), [&] {
        b.Caption("title", Top(50).Sized(900, 140), 120);
        b.Text("words", Top(190).Sized(900, 140), 54);
        b.Text("notice", Top(350).Sized(900, 60));
        b.Row("answers", Bottom(60), [&] {
            b.Button("cancel", {}, "CANCEL");
            b.Button("buy", {}, "BUY", Theme::yesButton);
        });
    });
}

static void Show(std::string_view title, std::string_view words, std::string_view notice = {})
{
    Views::Get().Add<DeviceCard>("DeviceCard", BuildDeviceCard);
    card = ViewTemplate("DeviceCard").Instantiate<DeviceCard>();
    Scenes::KeepAcross(card->Object());
    card->title->SetText(title);
    card->words->SetText(words);
    card->notice->SetText(notice);
    CatchBlindTaps(card->Object(), 0.5f); // else the second tap on a price buys
}

Task<bool> AskForPayment(StoreProduct product)
{
    Show(product.priceText, product.description, "This is a test store. No money is taken.");
    return card->Answer();
}

Task<std::string> AwaitDroppedPicture()
{
    Show("🖼️", "Drag a picture onto this window");
    // Without the buy button only a dropped file gives a picture; cancelling leaves the path
    // empty.
    SetActive(card->buy, false);
    // A reference of its own, since another Show would put a different card into `card` while this
    // one waits.
    Ref<DeviceCard> asking = card;
    App::FILE_DROPPED.Add(asking, [asking](const std::string& path) { // several may come at once
        asking->picture = path;
        asking->Close(true);
    });
    co_await asking->Answer();
    co_return asking->picture;
}

// --- Advertisements

class AdSheet final : public Component {};

static void BuildAdSheet(Build& b)
{
    LieAboveEverything(b);
    b.Panel("sheet", Fill(), {.color = Theme::navy});
    b.Image("picture", Centre(0, 160).Sized(260, 260), "icon_ad");
    b.Text("notice", Centre(0, -80).Sized(640, 120), 48, "A sample advertisement. Nothing is sold here.")
        ->SetColor(Colors::white);
}

Task<> ShowAdvertisement()
{
    constexpr double seconds = 2;
    Views::Get().Add<AdSheet>("AdSheet", BuildAdSheet);
    Ref<SceneObject> sheet = ViewTemplate("AdSheet").Instantiate<AdSheet>()->Object();
    // A scene change within the two seconds must not take the sheet away; Destroy ends it instead.
    Scenes::KeepAcross(sheet);
    co_await Seconds(seconds);
    Destroy(sheet);
}

}
