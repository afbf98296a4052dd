/*
 * While the list is at its top, hides the rows that reach too far below its lower edge, and shows
 * all again once it is scrolled.
 */
#include "ui/widgets/WholeRows.h"

#include "engine/ui/CanvasGroup.h"

namespace Game {

void WholeRows::OnLateUpdate()
{
    const ScrollView& list = *Object()->Get<ScrollView>();
    bool isAtTop = list.Position().y > 0.999f;
    float end = RectOf(*this)->WorldCorners()[0].y;
    for (SceneObject* row : list.content->Object()->Children()) {
        Ref<LayoutRect> rect = row->Get<LayoutRect>();
        auto corners = rect->WorldCorners();
        float tolerance = 0.1f * (corners[1].y - corners[0].y); // of its shadow
        // A row 100 high may hang over by just under 10.
        bool isWhole = !isAtTop || corners[0].y > end - tolerance;
        if (!isWhole)
            row->GetOrAdd<CanvasGroup>()->SetVisible(false);
        else if (Ref<CanvasGroup> group = row->Get<CanvasGroup>(); group && !group->IsVisible())
            group->SetVisible(true);
    }
}

}
