#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/io/Files.h"
#include "packs/AssetBundle.h"

namespace Veltrane::Platform {

// Art, sound and texts that lie in bundles of their own: some come after the game itself, and fixes replace what is
// built in. Without a catalogue everything is built in.
class Packs {
public:
    enum class Kind { Text, Audio, Video, Tex };

    struct Bundle {
        std::string name, group, file, md5;
        int64_t size = 0;
        std::shared_ptr<std::vector<std::string>> assets;  // their paths, with extensions
    };

    static void Init();

    // By path without extension, in any case. T: Sprite, std::shared_ptr<SoundClip>, or std::string for a text.
    template <class T>
    static T Load(std::string_view path);
    template <class T>
    static T Fixed(std::string_view path);  // only from a fix

    static bool IsFixed(std::string_view path, Kind kind);     // a fix has it, here or not
    static bool FixPending(std::string_view path, Kind kind);  // a fix has it and is still to come

    static bool Ready(std::string_view group);
    static bool StageReady(int region, bool nightmare);
    static double MissingMb(const std::vector<std::string_view>& groups);
    static const std::vector<std::string_view>& StageGroups();

    static bool Embedded() { return _catalog && _catalog->embedded; }
    static const std::string& BaseUrl() { return _baseUrl; }  // ends in "/", or is empty
    static int Epoch() { return _epoch; }                     // grows whenever a bundle has come

private:
    using BundleRef = std::shared_ptr<Bundle>;
    using Index = std::map<std::string, BundleRef, std::less<>>;

    struct Catalog {
        std::string url;
        bool embedded = false;
        std::vector<BundleRef> bundles;
    };

    static void ApplyFixes();
    static void Enter(Index& index, const BundleRef& bundle);
    static Path Folder();
    static bool OnDevice(const Bundle& bundle);
    static BundleRef Holder(const Index& index, std::string_view path, Kind kind);
    static std::shared_ptr<AssetBundle> Open(const Bundle& bundle);
    template <class T>
    static T From(const Index& index, std::string_view path);

    static inline std::shared_ptr<Catalog> _catalog;
    static inline Index _index, _fixes;
    static inline std::set<std::string> _here;
    static inline std::map<std::string, std::shared_ptr<AssetBundle>> _opened;
    static inline std::string _baseUrl;
    static inline int _epoch = 0;
};

}  // namespace Veltrane::Platform
