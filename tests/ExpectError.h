#pragma once

// A test fails when the program logs an error that it doesn't expect:
//
//     ExpectError("no luck"); // at any time; one or more lines with this text
void ExpectError(std::string part);
