#pragma once

#include "base/ByteView.h"

namespace Base {

// Text that travels, as it may be logged: tokens, signatures, passwords, login codes and e-mail addresses are
// masked. It works on the bare text, because much is logged before anybody knows whether it can be read.
//
//     Log::Info(LogChannel::Net, "answer: {}", WithoutSecrets(body));
//
// Masking waits until the text is formatted, so a line that isn't written costs nothing.
class WithoutSecrets {
public:
    explicit WithoutSecrets(ByteView json) : _json(json.Text()) {}

    std::string ToString() const;

private:
    std::string_view _json;
};

}

template <> struct fmt::formatter<Base::WithoutSecrets> : fmt::formatter<std::string_view> {
    auto format(const Base::WithoutSecrets& text, fmt::format_context& context) const
    {
        return fmt::formatter<std::string_view>::format(text.ToString(), context);
    }
};
