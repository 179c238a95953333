#include "packs/Packs.h"

#include <algorithm>
#include <array>

#include "core/DevArgs.h"
#include "data/DataSource.h"
#include "engine/audio/SoundClip.h"
#include "engine/base/Log.h"
#include "engine/base/Record.h"
#include "engine/base/Text.h"
#include "engine/io/Folders.h"
#include "packs/LiveData.h"

namespace Veltrane::Platform {

namespace {

struct KindRow {
    std::string_view word;
    std::array<std::string_view, 5> extensions;  // in the order in which they are tried
};
constexpr KindRow kinds[] = {{"text", {".json", ".txt", ".bytes"}},
                             {"audio", {".wav", ".ogg", ".mp3"}},
                             {"video", {".mp4", ".webm", ".mov"}},
                             {"tex", {".png", ".jpg", ".jpeg", ".tga", ".webp"}}};

std::string Key(std::string_view path, std::string_view kind) {
    return Utf::Lower(path) + '|' + std::string(kind);
}

// Of a path with its extension; nothing for a path without one.
std::string KeyOfFile(const std::string& file) {
    const std::string path = Utf::Lower(file);
    const size_t dot = path.rfind('.');
    if (dot == std::string::npos || dot == 0) return "";
    const auto has = [&](const KindRow& row) { return std::ranges::count(row.extensions, path.substr(dot)) > 0; };
    const auto* row = std::ranges::find_if(kinds, has);
    return Key(path.substr(0, dot), row == std::end(kinds) ? kinds[size_t(Packs::Kind::Tex)].word : row->word);
}

template <class T>
constexpr Packs::Kind kindOf = Packs::Kind::Tex;
template <>
constexpr Packs::Kind kindOf<std::string> = Packs::Kind::Text;
template <>
constexpr Packs::Kind kindOf<std::shared_ptr<SoundClip>> = Packs::Kind::Audio;

void Unpack(const AssetBundle& bundle, const std::string& path, Sprite& to) {
    to = bundle.FindSprite(path);
}

void Unpack(const AssetBundle& bundle, const std::string& path, std::string& to) {
    to = bundle.Find(path);
}

void Unpack(const AssetBundle& bundle, const std::string& path, std::shared_ptr<SoundClip>& to) {
    if (std::string_view bytes = bundle.Find(path); !bytes.empty()) to = SoundClip::In(bytes);
}

bool Found(const std::string& text) {
    return !text.empty();
}

template <class T>
bool Found(const T& asset) {
    return bool(asset);
}

}  // namespace

bool Packs::Bundle::HasSafeName() const {
    return file.ends_with(".bundle") && file.find_first_of("/\\") == std::string::npos &&
           file.find("..") == std::string::npos;
}

std::vector<Packs::BundleRef> Packs::FixList::Ours() const {
#ifdef __ANDROID__
    const auto& own = android;
#else
    const auto& own = windows;
#endif
    return std::ranges::count(codes, LiveData::VersionCode()) ? own : std::vector<BundleRef>();
}

Path Packs::Folder() {
    return Folders::Own() / "packs";
}

bool Packs::OnDevice(const Bundle& bundle) {
    std::error_code error;
    const auto size = std::filesystem::file_size(Folder() / bundle.file, error);
    return !error && int64_t(size) == bundle.size;
}

void Packs::Enter(Index& index, const BundleRef& bundle) {
    for (const std::string& asset : *bundle->assets) {
        if (std::string key = KeyOfFile(asset); !key.empty()) index[key] = bundle;
    }
}

void Packs::Init(const std::string& text) {
    _host.StopAll();
    _begun = _running = false;
    _status = State::Off;
    _partly = _bytesTotal = _bytesDone = 0;
    _baseUrl.clear();
    _catalog = nullptr;
    _fixes.clear();
    _index.clear();
    _here.clear();
    if (text.empty()) return;
    auto catalog = std::make_shared<Catalog>();
    try {
        Records::Read(text, *catalog);
    } catch (const std::exception& exception) {
        Log::Warning(std::string("[Packs] bad catalog: ") + exception.what());
        return;
    }
    if (catalog->bundles.empty()) return;
    _catalog = std::move(catalog);
    for (const BundleRef& bundle : _catalog->bundles) {
        if (!bundle->assets) continue;
        Enter(_index, bundle);
        if (Embedded() || OnDevice(*bundle)) _here.insert(bundle->name);
    }
    _baseUrl = DevArgs::Get("cdn");
    if (_baseUrl.empty()) _baseUrl = _catalog->url;
    if (!_baseUrl.empty() && !_baseUrl.ends_with('/')) _baseUrl += '/';
    Log::Message("[Packs] " + std::to_string(_catalog->bundles.size()) + " packs, " + std::to_string(_here.size()) +
                 " here" + (Embedded() ? " (in the build)" : ", from " + _baseUrl));
    ApplyFixes();
}

// Fixes are bundles like any other, and the first to be downloaded.
void Packs::ApplyFixes() {
    const std::string text = DataSource::Text("Data/assets");
    if (text.empty()) return;
    FixList list;
    try {
        Records::Read(text, list);
    } catch (const std::exception& exception) {
        Log::Warning(std::string("[Packs] bad asset fixes: ") + exception.what());
        return;
    }
    const std::vector<BundleRef> given = list.Ours();
    if (given.empty()) return;
    for (const BundleRef& fix : given) {
        if (!fix->assets || !fix->HasSafeName() || fix->md5.empty() || fix->size <= 0) continue;
        fix->name = "fix:" + fix->file;
        fix->group = "fix";
        _catalog->bundles.push_back(fix);
        Enter(_fixes, fix);
        if (OnDevice(*fix)) _here.insert(fix->name);
    }
    Log::Message("[Packs] " + std::to_string(_fixes.size()) + " asset fix(es) in " + std::to_string(given.size()) +
                 " bundle(s)");
}

Packs::BundleRef Packs::Holder(const Index& index, std::string_view path, Kind kind) {
    if (index.empty() || path.empty()) return nullptr;
    const auto known = index.find(Key(path, kinds[size_t(kind)].word));
    return known == index.end() ? nullptr : known->second;
}

bool Packs::IsFixed(std::string_view path, Kind kind) {
    return Holder(_fixes, path, kind) != nullptr;
}

bool Packs::FixPending(std::string_view path, Kind kind) {
    const BundleRef fix = Holder(_fixes, path, kind);
    return fix && !_here.contains(fix->name);
}

std::shared_ptr<AssetBundle> Packs::Open(const Bundle& bundle) {
    if (auto known = _opened.find(bundle.name); known != _opened.end()) return known->second;
    if (!_here.contains(bundle.name)) return nullptr;
    const bool inBuild = Embedded() && bundle.group != "fix";
    const Path file = (inBuild ? Resources::Root() / "packs" : Folder()) / bundle.file;
    try {
        if (auto opened = AssetBundle::Open(file)) return _opened[bundle.name] = opened;
    } catch (const std::exception& exception) {
        Log::Warning(std::string("[Packs] ") + exception.what());
        return nullptr;
    }
    Log::Warning("[Packs] cannot open " + bundle.file);
    if (inBuild) return nullptr;
    _here.erase(bundle.name);
    std::error_code none;
    std::filesystem::remove(file, none);
    Recount();
    if (_begun && !_paused) _host.Start(KickSoon());
    return nullptr;
}

template <class T>
T Packs::From(const Index& index, std::string_view path) {
    const BundleRef holder = Holder(index, path, kindOf<T>);
    const auto bundle = holder ? Open(*holder) : nullptr;
    T asset{};
    if (!bundle) return asset;
    for (std::string_view extension : kinds[size_t(kindOf<T>)].extensions) {
        if (!extension.empty()) Unpack(*bundle, Utf::Lower(path) + std::string(extension), asset);
        if (Found(asset)) break;
    }
    return asset;
}

template <class T>
T Packs::Load(std::string_view path) {
    return From<T>(_index, path);
}

template <class T>
T Packs::Fixed(std::string_view path) {
    return From<T>(_fixes, path);
}

template Sprite Packs::Load(std::string_view);
template Sprite Packs::Fixed(std::string_view);
template std::string Packs::Load(std::string_view);
template std::string Packs::Fixed(std::string_view);
template std::shared_ptr<SoundClip> Packs::Load(std::string_view);
template std::shared_ptr<SoundClip> Packs::Fixed(std::string_view);

bool Packs::Ready(std::string_view group) {
    return !_catalog || std::ranges::all_of(_catalog->bundles, [&](const BundleRef& bundle) {
        return bundle->group != group || _here.contains(bundle->name);
    });
}

const std::vector<std::string_view>& Packs::StageGroups() {
    static const std::vector<std::string_view> groups{"enemy", "boss", "bg"};
    return groups;
}

bool Packs::StageReady(int region, bool nightmare) {
    return (region <= 2 && !nightmare) || std::ranges::all_of(StageGroups(), Ready);
}

double Packs::MissingMb(const std::vector<std::string_view>& groups) {
    int64_t bytes = 0;
    if (!_catalog) return 0;
    for (const BundleRef& bundle : _catalog->bundles) {
        if (std::ranges::count(groups, bundle->group) && !_here.contains(bundle->name)) bytes += bundle->size;
    }
    return double(bytes) / 1'048'576;
}

}  // namespace Veltrane::Platform
