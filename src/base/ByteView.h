/*
 * Lets spans, strings and literals pass as one borrowed run of bytes, so the source must outlive
 * the view.
 */
#pragma once

#include "base/Namespaces.h"

namespace Base {

// Bytes to read, from a buffer or from a text.
class ByteView : public std::span<const uint8_t> {
public:
    using std::span<const uint8_t>::span;
    ByteView(std::span<const uint8_t> bytes) : span(bytes) {}
    ByteView(std::string_view text) : span(reinterpret_cast<const uint8_t*>(text.data()), text.size()) {}
    ByteView(const std::string& text) : ByteView(std::string_view(text)) {}
    // The length runs to the first zero byte, and null is not allowed.
    ByteView(const char* text) : ByteView(std::string_view(text)) {}

    std::string_view Text() const { return {reinterpret_cast<const char*>(data()), size()}; }
};

}
