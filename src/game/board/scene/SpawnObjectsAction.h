#pragma once

#include "base/List.h"
#include "framework/actions/ActionBase.h"

namespace Game {

class GameBoardManager;

// Puts a thing that is made from the template on each of the cells.
class SpawnObjectsAction : public ActionBase {
public:
    SpawnObjectsAction(List<int32_t> cells, std::string templateName)
        : _cells(std::move(cells)),
          _template(std::move(templateName))
    {}

private:
    bool Do() override;

    List<int32_t> _cells;
    std::string _template;

    Inject<GameBoardManager> _board{this};
};

}
