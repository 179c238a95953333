// What has been made so far, and by which state of the program. Kept beside the sounds.
#pragma once
#include <map>
#include <mutex>

#include "Catalogue.h"

namespace Veltrane::Compose {

class Ledger {
public:
    explicit Ledger(std::filesystem::path folder);  // waits for another build that works there
    ~Ledger();
    Ledger(const Ledger&) = delete;
    Ledger& operator=(const Ledger&) = delete;

    bool IsCurrent(const Work& work) const;
    void Enter(const Work& work);
    void Keep(const std::vector<Work>& all);  // deletes what is no longer made
    void Save() const;

private:
    std::filesystem::path _folder;
    std::map<std::string, std::string> _states;  // by file
    std::string _now[3];                         // the program's, by kind of sound
    mutable std::mutex _lock;
    int _door;
};

}  // namespace Veltrane::Compose
