/*
 * Asks the player whether to buy a product and hands the answer out as a task. AskForPayment
 * builds the sheet, keeps it in `sheet` and returns without waiting; the task ends when a button
 * or the escape key calls Close with yes or no.
 */
#include "engine/services/PaymentSheet.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/platform/Input.h"
#include "engine/scene/Scenes.h"
#include "engine/services/Store.h"

namespace Engine {

using namespace Placement;

class PaymentSheet final : public Component {
public:
    SLOT(Text, price);
    SLOT(Button, cancel);
    SLOT(Button, buy);

    Task<bool> Answer() const { return _answer.GetTask(); }

    void OnCreate() override
    {
        cancel->CLICKED.Add(this, [this] { Close(false); });
        buy->CLICKED.Add(this, [this] { Close(true); });
    }
    // One frame late, so that the game still sees for whom the key was.
    void OnUpdate() override
    {
        // Stores this frame's key press and acts on the last one's, so a press in frame 5 closes
        // the sheet in frame 6.
        if (std::exchange(_isLeaving, Input::WentDown(Key::Escape)))
            Close(false);
    }

private:
    void Close(bool isPaid)
    {
        Destroy(Object());
        _answer.Set(isPaid);
    }

    Completion<bool> _answer;
    bool _isLeaving = false;
};

static Ref<PaymentSheet> sheet;

bool IsAskingForPayment()
{
    return bool(sheet);
}

static void BuildPaymentSheet(Build& b)
{
    constexpr int32_t aboveEverything = 1000;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveEverything;
    b.Root()->Get<Canvas>()->overridesOrder = true;

    b.Window(Bottom(Theme::margin).Sized(1000, 540), [&] {
        b.Caption("price", Top(50).Sized(900, 140), 120);
        // This text is the same for each product, so unlike the price it has no slot.
        b.Text(
            "notice", Top(210).Sized(900, 60), Theme::textSize, "This is a test store. No money is taken.");
        b.Row("answers", Bottom(60), [&] {
            b.Button("cancel", {}, "CANCEL");
            b.Button("buy", {}, "BUY", Theme::yesButton);
        });
    });
}

Task<bool> AskForPayment(StoreProduct product)
{
    Views::Get().Add<PaymentSheet>("PaymentSheet", BuildPaymentSheet);
    sheet = ViewTemplate("PaymentSheet").Instantiate<PaymentSheet>();
    // The question must outlast a change of scene, since its asker still waits for the answer.
    Scenes::KeepAcross(sheet->Object());
    sheet->price->SetText(product.priceText);
    return sheet->Answer();
}

}
