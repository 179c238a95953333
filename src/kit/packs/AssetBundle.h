#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/Names.h"
#include "engine/io/Files.h"
#include "engine/render/Sprite.h"

namespace Veltrane::Platform {

// A file of files, made by tools/bundle. It begins with an index, one line for each: where the file starts after the
// index, its length, its lower-case path, and for pictures size, pivot, pixels per unit and border. The files follow
// as they are.
class AssetBundle {
public:
    // Null when it is missing or not whole; throws a Failure when it is only out of reach.
    static std::shared_ptr<AssetBundle> Open(const Path& file);
    ~AssetBundle();
    AssetBundle(const AssetBundle&) = delete;
    AssetBundle& operator=(const AssetBundle&) = delete;

    // What a file holds; nothing when there is none. Stays where it is for the bundle's life.
    std::string_view Find(std::string_view path) const;
    Sprite FindSprite(std::string_view path) const;

private:
    struct Entry {
        std::string_view bytes;
        Sprite looks;
    };

    AssetBundle() = default;
    bool ReadIndex();

    std::string_view _all;
    std::map<std::string, Entry, std::less<>> _files;
};

}  // namespace Veltrane::Platform
