/*
 * Decodes PNG and JPEG files into RGBA pixels, makes smaller copies of them and encodes them
 * again. Decode reads the size from the file's bytes and refuses what is too large before
 * SDL_image gets to see it. A texture with a source may lose its pixels in UnloadUnused, and gets
 * them back through ReadAgain when they are needed. ShownOn builds a chain of ever smaller copies,
 * which stays until EditPixels drops it.
 */
#include "engine/assets/Texture.h"

#include "base/Console.h"
#include "base/Time.h"

#include <SDL_image.h>

#include <cmath>
#include <malloc.h>

namespace Engine {

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

struct PictureSize {
    int64_t width = 0, height = 0;
};

int64_t ReadNumber(ByteView file, size_t at)
{
    // The first byte is widened before it is shifted, so numbers above 0x7fffffff stay positive.
    // Callers make sure that four bytes are there.
    return int64_t(file[at]) << 24 | file[at + 1] << 16 | file[at + 2] << 8 | file[at + 3];
}

// The chunks that make a PNG's picture. The others are left out: a packed text can swell without end. Nothing
// where the last chunk, called IEND, is missing, because the decoder would read on for ever.
std::string PictureInPng(std::string_view file)
{
    constexpr std::string_view signature = "\x89PNG\r\n\x1a\n";
    if (!file.starts_with(signature))
        return {};
    std::string picture(signature);
    for (size_t at = signature.size(); at + 12 <= file.size();) {
        // Length, name and checksum take 12 bytes besides the content, which is also why the loop
        // wants 12 bytes before it reads a name.
        size_t size = ReadNumber(file, at) + 12;
        std::string_view chunk = file.substr(at, size), name = chunk.substr(4, 4);
        // A capital first letter marks the chunks a decoder can't do without. tRNS has a small
        // one, but holds the transparency.
        bool isNeeded = name[0] <= 'Z' || name == "tRNS";
        if (isNeeded)
            picture += chunk;
        if (name == "IEND")
            return picture;
        at += size;
    }
    return {};
}

// Both kinds tell their size early. It is read before decoding, because a small file may hold a huge picture.
PictureSize ReadPngSize(ByteView png)
{
    // The signature takes 8 bytes and the chunk's length 4, so the name stands at 12, the width at
    // 16 and the height at 20.
    if (png.size() < 24 || png.Text().substr(12, 4) != "IHDR")
        return {};
    return {ReadNumber(png, 16), ReadNumber(png, 20)};
}

// A usual picture has ten scans at most. Even an empty one costs the decoder a walk over all pixels.
bool HasTooManyScans(std::string_view jpeg)
{
    int count = 0;
    // The step of 2 leaves the marker just found; without it the search would find the same one
    // for ever.
    for (size_t at = 0; (at = jpeg.find("\xff\xda", at)) != jpeg.npos; at += 2)
        ++count;
    return count > 100;
}

PictureSize ReadJpegSize(ByteView file)
{
    if (!file.Text().starts_with("\xff\xd8") || HasTooManyScans(file.Text()))
        return {};
    // Goes from marker to marker behind the two bytes that start the file. The last byte read is
    // at + 8, hence the 9.
    for (size_t at = 2; at + 9 <= file.size() && file[at] == 0xff;) {
        uint8_t kind = file[at + 1];
        if (kind == 0xff) { // fill bytes may stand before a marker
            ++at;
            continue;
        }
        // Behind a marker without a length the decoder would find another frame than this loop.
        if (kind < 0xc0 || (kind >= 0xd0 && kind <= 0xd9))
            return {};
        // 0xc4, 0xc8 and 0xcc lie in the same range, but don't begin a frame.
        bool isFrame = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
        // In a frame the height stands before the width.
        if (isFrame)
            return {file[at + 7] << 8 | file[at + 8], file[at + 5] << 8 | file[at + 6]};
        // The length counts its own two bytes but not the marker's. Even a length of 0 moves on by
        // 2, so the loop ends.
        at += 2 + (file[at + 2] << 8 | file[at + 3]);
    }
    return {};
}

// How often a photo must be turned to the right until it stands upright, as the camera has noted in its file.
int32_t ReadTurns(std::string_view jpeg)
{
    // The length is given because the bare literal would end at its first zero.
    constexpr std::string_view start("Exif\0\0", 6);
    size_t found = jpeg.substr(0, 1 << 16).find(start);
    if (found == jpeg.npos)
        return 0;
    std::string_view notes = jpeg.substr(found + start.size());
    // "II" means that the lowest byte comes first. What lies behind the end reads as 0, so a list
    // placed out there has no entries and the photo isn't turned.
    auto read = [&, isReversed = notes.starts_with("II")](size_t at, size_t bytes) {
        size_t number = 0;
        for (size_t i = 0; i < bytes && at + bytes <= notes.size(); ++i)
            number = number << 8 | uint8_t(notes[isReversed ? at + bytes - 1 - i : at + i]);
        return number;
    };
    // The place of the list stands at 4. It begins with the number of its entries, which take 12
    // bytes each and hold their value at 8.
    size_t list = read(4, 4), count = std::min<size_t>(read(list, 2), 100);
    for (size_t note = list + 2; note < list + 2 + 12 * count; note += 12) {
        constexpr size_t orientation = 0x112;
        if (read(note, 2) == orientation) {
            size_t kind = read(note + 8, 2);
            // The other kinds are upright or mirrored, and stay as they are.
            return kind == 6 ? 1 : kind == 3 ? 2 : kind == 8 ? 3 : 0;
        }
    }
    return 0;
}

// The lowest row becomes the left column: in a picture of 3 x 2, the new upper left pixel comes
// from row 1, column 0.
Texture TurnRight(const Texture& texture)
{
    Texture turned(texture.Height(), texture.Width());
    std::span<Color32> pixels = turned.EditPixels();
    for (int32_t y = 0; y < turned.Height(); ++y) {
        for (int32_t x = 0; x < turned.Width(); ++x) {
            pixels[size_t(y) * turned.Width() + x] =
                texture.Pixels()[size_t(texture.Height() - 1 - x) * texture.Width() + y];
        }
    }
    return turned;
}

}

// Sizes below 1 become 1, so Resized never divides by zero.
Texture::Texture(int32_t width, int32_t height, Color32 color)
    : _width(std::max(width, 1)),
      _height(std::max(height, 1)),
      _pixels(size_t(_width) * _height, color)
{}

std::span<Color32> Texture::EditPixels()
{
    // This must come before the source is dropped. Once changed, the pixels can't be read from
    // there again, and the smaller copies would show the old picture.
    if (!HasPixels())
        ReadAgain();
    ++_version;
    _half = nullptr;
    _source = nullptr;
    return _pixels;
}

// --- Pixels that may be read again

static std::vector<Ref<Texture>>& Renewable()
{
    static auto& textures = *new std::vector<Ref<Texture>>;
    return textures;
}

void Texture::SetSource(Source source)
{
    _source = std::move(source);
    _shownAt = Time::Now(); // it has come because somebody wants to show it
    Renewable().push_back(this);
}

void Texture::UnloadUnused(double unseenFor)
{
    // Takes out entries that have become null, so that the loop may follow all others.
    std::erase(Renewable(), nullptr);
    bool isAnyUnloaded = false;
    for (const Ref<Texture>& texture : Renewable()) {
        // Without a source the pixels could not come back, so such a texture keeps them.
        if (!texture->_source || !texture->HasPixels() || Time::Now() - texture->_shownAt <= unseenFor)
            continue;
        texture->_pixels = std::vector<Color32>(); // a bare {} would keep the memory
        isAnyUnloaded = true;
    }
    if (isAnyUnloaded)
        malloc_trim(0); // else only the game could use the memory again, and no other program
}

// What can't be read is invisible, until it has been let go once more.
void Texture::ReadAgain() const
{
    try {
        // Width and height must not change, so a source that answers another size is fitted to the
        // old one.
        if (auto read = _source())
            _pixels = read->_width == _width && read->_height == _height
                          ? std::move(read->_pixels)
                          : read->Resized(_width, _height)._pixels;
    } catch (...) {
        Console::CaughtException("a picture that is shown again");
    }
    if (!HasPixels())
        _pixels.assign(size_t(_width) * _height, {0, 0, 0, 0});
}

// --- Files

std::optional<Texture> Texture::Decode(ByteView file, int64_t maxPixels)
{
    // A PNG without its end comes back empty and is tried as a JPEG, where its first bytes don't
    // fit.
    std::string png = PictureInPng(file.Text());
    bool isPng = !png.empty();
    PictureSize size = isPng ? ReadPngSize(png) : ReadJpegSize(file);
    // Dividing can't overflow as a product could. With at most 100 million pixels and a height of
    // 30000, a width above 3333 is refused.
    if (size.width <= 0 || size.height <= 0 || size.width > maxPixels / size.height)
        return {};

    ByteView picture = isPng ? ByteView(png) : file;
    SDL_RWops* reader = SDL_RWFromConstMem(picture.data(), static_cast<int>(picture.size()));
    Surface read(isPng ? IMG_LoadPNG_RW(reader) : IMG_LoadJPG_RW(reader), &SDL_FreeSurface);
    // The loaders leave the reader open, whether they succeed or not.
    SDL_RWclose(reader);
    if (!read)
        return {};

    Surface surface(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), &SDL_FreeSurface);
    if (!surface)
        return {};
    Texture texture(surface->w, surface->h);
    // Copied row by row, because a surface may have spare bytes at the end of each row.
    for (int32_t row = 0; row < texture._height; ++row) {
        auto* pixels = reinterpret_cast<const Color32*>(
            static_cast<const uint8_t*>(surface->pixels) + row * surface->pitch);
        std::copy_n(pixels, texture._width, texture._pixels.begin() + size_t(row) * texture._width);
    }
    for (int32_t turns = isPng ? 0 : ReadTurns(file.Text()); turns > 0; --turns)
        texture = TurnRight(texture);
    return texture;
}

static std::vector<uint8_t> Encode(
    const Texture& texture, const std::function<int(SDL_Surface* surface, SDL_RWops* writer)>& save)
{
    // The surface borrows the texture's pixels without a copy, so it must not outlive the texture.
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Color32*>(texture.Pixels().data()),
                        texture.Width(), texture.Height(), 32, texture.Width() * 4, SDL_PIXELFORMAT_RGBA32),
        &SDL_FreeSurface);
    // The writer can't make its memory larger, so there must be enough from the start. What isn't
    // used is cut off afterwards.
    std::vector<uint8_t> file(texture.Pixels().size() * 5 + 4096); // noise does not get smaller
    SDL_RWops* writer = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    bool isWritten = surface && save(surface.get(), writer) == 0;
    file.resize(isWritten ? SDL_RWtell(writer) : 0);
    SDL_RWclose(writer);
    if (!isWritten)
        throw std::runtime_error(fmt::format(
            "A picture of {} x {} cannot be encoded: {}", texture.Width(), texture.Height(), IMG_GetError()));
    return file;
}

std::vector<uint8_t> Texture::EncodePng() const
{
    // The 0 leaves the writer open, since Encode still asks it for the length and closes it.
    return Encode(
        *this, [](SDL_Surface* surface, SDL_RWops* writer) { return IMG_SavePNG_RW(surface, writer, 0); });
}

std::vector<uint8_t> Texture::EncodeJpeg() const
{
    return Encode(*this, [](SDL_Surface* surface, SDL_RWops* writer) {
        constexpr int quality = 85;
        Surface paper(SDL_CreateRGBSurfaceWithFormat(0, surface->w, surface->h, 24, SDL_PIXELFORMAT_RGB24),
            &SDL_FreeSurface);
        if (!paper)
            return -1;
        // JPEG knows no transparency, so the picture is laid on white.
        SDL_FillRect(paper.get(), nullptr, 0xffffff);
        SDL_BlitSurface(surface, nullptr, paper.get(), nullptr);
        return IMG_SaveJPG_RW(paper.get(), writer, 0, quality);
    });
}

// Each new pixel is the mean of what it covers, each old one weighing as much as it is seen.
Texture Texture::Resized(int32_t width, int32_t height) const
{
    if (!HasPixels())
        ReadAgain();
    Texture result(width, height);
    float stepX = float(_width) / result._width, stepY = float(_height) / result._height;
    for (int32_t y = 0; y < result._height; ++y) {
        for (int32_t x = 0; x < result._width; ++x)
            result._pixels[size_t(y) * result._width + x] = Mean(x * stepX, y * stepY, stepX, stepY);
    }
    result.ColorRims();
    return result;
}

const Texture& Texture::ShownOn(float pixels) const
{
    _shownAt = Time::Now();
    float own = float(_width) * float(_height);
    // Takes a smaller copy while there are more than twice the pixels wanted. For 30000, a picture
    // of 400 x 400 is too large, and its half of 200 x 200 is answered. A single pixel can't
    // shrink and ends the chain.
    if (own <= 1 || !(own > pixels * 2))
        return *this;
    // Rounded up, so that a side of 1 stays 1.
    if (!_half)
        _half = std::make_shared<Texture>(Resized((_width + 1) / 2, (_height + 1) / 2));
    return _half->ShownOn(pixels);
}

// Gives invisible pixels the colour of a visible neighbour and leaves them invisible. Otherwise
// the black from Mean would darken the edges wherever neighbouring pixels are blended.
void Texture::ColorRims()
{
    for (int32_t y = 0; y < _height; ++y) {
        for (int32_t x = 0; x < _width; ++x) {
            Color32& pixel = _pixels[size_t(y) * _width + x];
            // Runs through the 3 x 3 pixels around this one. Those coloured before still have
            // alpha 0, so a colour spreads by one pixel only.
            for (int32_t i = 0; i < 9 && pixel.a == 0; ++i) {
                int32_t besideX = std::clamp(x + i % 3 - 1, 0, _width - 1);
                int32_t besideY = std::clamp(y + i / 3 - 1, 0, _height - 1);
                Color32 beside = _pixels[size_t(besideY) * _width + besideX];
                if (beside.a > 0) {
                    pixel = {beside.r, beside.g, beside.b, 0};
                    break;
                }
            }
        }
    }
}

Color32 Texture::Mean(float left, float top, float width, float height) const
{
    float red = 0, green = 0, blue = 0, alpha = 0, area = 0;
    int32_t right = std::min(_width, static_cast<int32_t>(std::ceil(left + width)));
    int32_t bottom = std::min(_height, static_cast<int32_t>(std::ceil(top + height)));
    for (int32_t y = static_cast<int32_t>(top); y < bottom; ++y) {
        for (int32_t x = static_cast<int32_t>(left); x < right; ++x) {
            // The part of the pixel that is covered: from 1.5 to 3, pixel 1 counts half and pixel
            // 2 fully.
            float shareX = std::min(x + 1.f, left + width) - std::max<float>(x, left);
            float shareY = std::min(y + 1.f, top + height) - std::max<float>(y, top);
            Color32 pixel = _pixels[size_t(y) * _width + x];
            float share = shareX * shareY, seen = share * pixel.a;
            red += pixel.r * seen, green += pixel.g * seen, blue += pixel.b * seen;
            alpha += seen, area += share;
        }
    }
    // Nothing visible is covered, and the colours below would be divided by zero.
    if (alpha <= 0)
        return {0, 0, 0, 0};
    auto byte = [](float value) { return static_cast<uint8_t>(std::min(value + 0.5f, 255.f)); };
    // Colours are divided by what is seen and alpha by the area. An opaque red pixel beside a
    // clear one gives full red with alpha 128, not a darker red.
    return {byte(red / alpha), byte(green / alpha), byte(blue / alpha), byte(alpha / area)};
}

}
