/*
 * Builds and destroys records in a single allocation, each directly behind its Head.
 */
#include "base/Poly.h"

namespace Base {

SharedRecord::SharedRecord(const RecordType& type)
    : _head(new(operator new(sizeof(Head) + type.size)) Head{&type, 1})
{
    type.construct(_head + 1);
}

void SharedRecord::Free()
{
    _head->type->destroy(_head + 1);
    operator delete(_head);
}

}
