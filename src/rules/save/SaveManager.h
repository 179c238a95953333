#pragma once

#include <array>
#include <exception>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/io/Files.h"
#include "save/PlayerSave.h"

namespace Veltrane::Save {

enum class SealMark { Broken = -1, None = 0, Sound = 1 };

// Owns the player's save and its file. The file is written whole or not at all, the one before it stays as a backup,
// and a seal over the text shows whether it was changed outside the game.
class SaveManager {
public:
    std::shared_ptr<PlayerSave> Data;  // another object after a wipe
    bool IsNew = false;
    std::string Trouble;  // what the player must know about the save that was found; empty when all is well

    // A store build plays only what a store build has made, or the very first release.
    static inline bool StoreBuild = true;
    static inline bool FromPlay = false;    // installed from the store; told by the platform
    static inline bool Admitted57 = false;  // this start took over a game of the first release
    static constexpr std::string_view StoreOrigin = "store1", TestOrigin = "test";
    static std::string_view NewOrigin() { return StoreBuild ? StoreOrigin : TestOrigin; }

    static std::unique_ptr<SaveManager> InMemory();

    void Load();
    void MarkDirty() { _dirty = true; }
    void Urgent() { _dirty = _urgent = true; }  // what must not be lost is written at once, beside the frames
    void Tick();                                // begins a write when one is due
    void Finish();                              // takes over how it went, and waits for it if need be
    void WriteNow();                            // it lies on the disk when this returns
    void DeleteAll();

    static Path PathMain();
    static Path PathTmp();
    static Path PathBak();
    static std::array<Path, 2> SetAsidePaths();  // of the main file and of the backup

    // Repairs a save and brings older ones up to date.
    static void Normalize(PlayerSave& d);
    static void NormalizePresets(PlayerSave& d);

    static std::string Mac(std::string_view json);
    static std::string Seal(std::string_view json);
    static SealMark Unseal(std::string_view text, std::string& json);
    static std::shared_ptr<PlayerSave> TryRead(const Path& path, SealMark& mark);

    static bool From57(const PlayerSave* d, bool fromPlay);
    static bool Admit(PlayerSave* d, bool storeBuild, bool fromPlay);  // marks the save with its origin
    static void SetAside();

private:
    std::shared_ptr<PlayerSave> Choose(bool& failedSeal);
    void TakeBack();
    bool PutAside();
    bool MayPlay(PlayerSave& save);
    void StartNewGame();
    std::string Sealed();
    void Write(std::launch when);
    void Failed(const std::exception& failure);
    void TellFailing();

    bool _inMemory = false;
    bool _dirty = false, _urgent = false;
    bool _mainSound = false;  // only then is the main file worth keeping as the backup
    bool _failing = false;
    double _lastWrite = 0, _tellAt = 0;
    std::vector<Path> _unread;  // files that are in the way and may still be rescued
    std::future<void> _writing;
};

}  // namespace Veltrane::Save
