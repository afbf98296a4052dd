#pragma once

#include "base/Ref.h"

#include <map>

namespace ZandorraSDK {

// Notes which property of one object shall follow that of another. Nobody copies the values yet; to follow
// something use its `Event`.
class Binding : public Tracked {
public:
    struct Chain {
        OwnerRef To;
        std::string ToProperty;

        bool operator==(const Chain&) const = default;
    };

    // The same pair is noted once.
    void Bind(const OwnerRef& from, const std::string& fromProperty, const OwnerRef& to, std::string toProperty)
    {
        std::vector<Chain>& chains = _chains[{from->InstanceId(), fromProperty}];
        Chain chain{to, std::move(toProperty)};
        if (std::ranges::find(chains, chain) == chains.end())
            chains.push_back(std::move(chain));
    }

    std::vector<Chain> ChainsOf(const OwnerRef& from, const std::string& fromProperty) const
    {
        auto found = _chains.find({from->InstanceId(), fromProperty});
        return found == _chains.end() ? std::vector<Chain>() : found->second;
    }

private:
    std::map<std::pair<uint64_t, std::string>, std::vector<Chain>> _chains;
};

}
