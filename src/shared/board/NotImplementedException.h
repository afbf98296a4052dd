#pragma once

namespace Shared::Board {

// The rules don't know such a thing: a cell, a strategy, a source of points. The message names it.
class NotImplementedException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

}
