#include "base/DateTime.h"

using namespace Base;

// What can be read is written so that it reads as the same again.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    std::string_view text(data, size);
    if (auto date = DateTime::Parse(text)) {
        auto again = DateTime::Parse(date->ToString());
        if (again != date || again->Kind() != date->Kind() || DateTime::FromBinary(date->ToBinary()) != date)
            __builtin_trap();
        date->ToLocal().ToString(text);
    }
    DateTime::ParseHttpDate(text);
    if (auto span = TimeSpan::Parse(text); span && TimeSpan::Parse(span->ToString()) != span)
        __builtin_trap();
    DateTime(2024, 2, 29).ToString(text);
    return 0;
}
