#pragma once

#include "base/Color.h"
#include "engine/platform/Tune.h"

namespace Engine {

// Describes in a line each what no artist has made: how a picture looks, how long a motion lasts and what it
// tells the game, how a sound is played. Names may hold a `*` for any text, and capitals make no difference.
// When several lines fit a name, the last one counts, and the motions of all are put together.
//
//     standIns.Sprites("icon_dice* 🎲");
//     standIns.Skeleton("wheel", "appearance 0.6 button_spin_on@0.5");
class StandIns {
public:
    StandIns(); // with the content folder's pictures.txt and sounds.txt, where their lines are explained
    static StandIns& Get();
    static void Reset();

    void Sprites(std::string_view lines);
    void Sounds(std::string_view lines);
    // A skeleton inside a view template is called `Template.field`.
    void Skeleton(std::string name, std::string motions);
    // The same for clip players.
    void Clips(std::string name, std::string motions);

    struct Tile {
        Color color;
        std::string symbol;
        bool isBare = false; // nothing but the symbol is shown
    };
    // Without a line a tile takes its colour and caption from the name.
    Tile TileOf(std::string_view name) const;
    std::string SkeletonOf(std::string_view name) const { return Join(_skeletons, name); }
    std::string ClipsOf(std::string_view name) const { return Join(_clips, name); }
    Tune TuneOf(std::string_view sound) const;

    bool Knows(std::string_view name) const; // whether a line other than a bare `*` fits

    // Draws one of the sprites' pictures that isn't drawn yet. Called in each frame, so that a window full of
    // them opens without a jolt.
    void PrepareNext();

private:
    template <class Value> struct Line {
        std::string name;
        Value value;
    };
    template <class Value>
    static const Value* FindLast(const std::vector<Line<Value>>& lines, std::string_view name);
    static std::string Join(const std::vector<Line<std::string>>& lines, std::string_view name);

    struct Look {
        std::optional<Color> color;
        std::vector<std::string> symbols;
    };
    std::vector<Line<Look>> _sprites;
    std::vector<std::string> _pictures; // the names of all sprites' pictures
    size_t _prepared = 0;               // how many of them are drawn or were looked at
    std::vector<Line<std::string>> _skeletons;
    std::vector<Line<std::string>> _clips;
    std::vector<Line<Tune>> _sounds;
};

}
