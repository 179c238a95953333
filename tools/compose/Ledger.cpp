#include "Ledger.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <fstream>
#include <iterator>
#include <set>
#include <stdexcept>

namespace Veltrane::Compose {

namespace {

namespace fs = std::filesystem;

constexpr const char* File = "Audio/.made";

// Sources that only one kind of sound is made of; all others concern every kind.
const std::map<std::string, Work::Kind> Own{{"Songs", Work::MusicKind},
                                            {"Battles", Work::MusicKind},
                                            {"Ambience", Work::AmbienceKind},
                                            {"Menus", Work::EffectKind},
                                            {"Combat", Work::EffectKind}};

// The program's own compiled files, listed beside it, differ exactly when the sounds may.
void ReadProgram(std::string (&states)[3]) {
    const fs::path home = fs::canonical("/proc/self/exe").parent_path();
    uint64_t sums[3] = {1, 2, 3};
    std::ifstream list(home / "objects.txt");
    for (std::string object; std::getline(list, object);) {
        std::ifstream in(home / object, std::ios::binary);
        const std::string content{std::istreambuf_iterator<char>(in), {}};
        const auto own = Own.find(fs::path(object).stem().stem());
        for (int kind = 0; kind < 3; kind++)
            if (own == Own.end() || own->second == kind)
                sums[kind] = sums[kind] * 0x9E3779B97F4A7C15 + std::hash<std::string>()(content);
    }
    for (int kind = 0; kind < 3; kind++) states[kind] = std::to_string(sums[kind]);
}

}  // namespace

Ledger::Ledger(fs::path folder) : _folder(std::move(folder)) {
    fs::create_directories(_folder / "Audio");
    _door = open((_folder / "Audio/.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
    if (_door < 0 || flock(_door, LOCK_EX)) throw std::runtime_error("cannot write into " + _folder.string());
    ReadProgram(_now);
    std::ifstream in(_folder / File);
    for (std::string file, state; in >> file >> state;) _states[file] = state;
}

Ledger::~Ledger() {
    close(_door);
}

bool Ledger::IsCurrent(const Work& work) const {
    for (size_t i = 0; i < work.names.size(); i++) {
        const auto state = _states.find(work.File(i));
        if (state == _states.end() || state->second != _now[work.kind] || !fs::exists(_folder / work.File(i)))
            return false;
    }
    return true;
}

void Ledger::Enter(const Work& work) {
    {
        std::lock_guard lock(_lock);
        for (size_t i = 0; i < work.names.size(); i++) _states[work.File(i)] = _now[work.kind];
    }
    Save();
}

void Ledger::Keep(const std::vector<Work>& all) {
    std::set<std::string> files;
    for (const Work& work : all)
        for (size_t i = 0; i < work.names.size(); i++) files.insert(work.File(i));
    std::erase_if(_states,
                  [&](const auto& entry) { return !files.contains(entry.first) && fs::remove(_folder / entry.first); });
}

void Ledger::Save() const {
    std::lock_guard lock(_lock);
    const fs::path fresh = _folder / (std::string(File) + ".new");
    std::ofstream out(fresh);
    for (const auto& [file, state] : _states) out << file << ' ' << state << '\n';
    out.close();
    if (!out) throw std::runtime_error("cannot write " + fresh.string());
    fs::rename(fresh, _folder / File);
}

}  // namespace Veltrane::Compose
