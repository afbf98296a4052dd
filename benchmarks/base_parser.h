/*
 * Walks a whole JSON document with simdjson's on-demand parser and reports the throughput. Visit
 * folds what it reads into one number, and MeasureParser hands that number to the benchmark so the
 * walk can't be optimized away.
 */
#pragma once

#include <benchmark/benchmark.h>
#include <simdjson.h>

inline size_t Visit(simdjson::ondemand::value value)
{
    using enum simdjson::ondemand::json_type;
    size_t sum = 0;
    switch (value.type().value()) {
    case object:
        // On-demand values are read forward and once, so a field's key is taken before its value.
        // For {"a":[1.5,"xy"]} the sum is 1 + 1 + 2 = 4.
        for (auto field : value.get_object())
            sum += field.unescaped_key().value().size() + Visit(field.value().value());
        break;
    case array:
        for (auto item : value.get_array())
            sum += Visit(item.value());
        break;
    case string:
        sum += value.get_string().value().size();
        break;
    case number:
        // Reading the number makes the parser convert it; a double adds 1, an integer 0.
        sum += value.get_number().value().is_double();
        break;
    default:
        sum += value.raw_json_token().size();
        break;
    }
    return sum;
}

// What the bare parser takes to look at every value of a text: the measure for reading records.
inline void MeasureParser(benchmark::State& state, const std::string& json)
{
    simdjson::ondemand::parser parser;
    for (auto _ : state) {
        // simdjson needs spare bytes behind the text, so it is copied into a padded string, and
        // the copy is part of the measured time.
        simdjson::padded_string text(json);
        auto document = parser.iterate(text);
        benchmark::DoNotOptimize(Visit(document.get_value().value()));
    }
    state.SetBytesProcessed(int64_t(state.iterations() * json.size()));
}
