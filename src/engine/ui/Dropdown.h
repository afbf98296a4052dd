#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Engine {

// Shows one of several texts; a tap opens the list of all. The list lies below the dropdown's object.
class Dropdown : public Widget, public ClickHandler {
public:
    Event<int32_t> CHANGED;
    OPTIONAL(Text, caption);
    SLOT(ScrollView, list);
    TEMPLATE(Button, row); // its first text names the option

    void Clear();
    void Add(std::string option);
    const std::vector<std::string>& Options() const { return _options; }

    int32_t Value() const { return _value; }
    void SetValue(int32_t option); // one that isn't there is ignored; tells when that changes it
    void SetSilently(int32_t option);

    bool IsOpen() const { return list && list->Object()->IsActive(); }
    void Open();
    void Close();

    void OnCreate() override;
    void OnDisable() override;
    void OnLateUpdate() override;
    void OnPointerClick(PointerEvent& event) override;

private:
    void AddRow(int32_t option);

    std::vector<std::string> _options;
    std::vector<Ref<SceneObject>> _rows;
    int32_t _value = 0;
};

}
