#include "packs/PackSwarm.h"

#include <algorithm>

namespace Veltrane::Platform {

static constexpr double MinLease = 1'048'576, MaxLease = 8'388'608;
static constexpr double LeaseSeconds = 2.5, LeaseOverheads = 5;  // a lease lasts at least so long
static constexpr double TtfbLimit = 3;                           // without a byte: silent
static constexpr double ProbeSeconds = 1.6, SlowFraction = 0.3, MinReference = 0.15 * 1'048'576;
static constexpr double ExploreEvery = 4, ExploreBelow = 1'048'576;
static constexpr int MaxDrops = 14, MaxHedges = 2;
static constexpr double HedgeEta = 3, HedgeSlow = 0.5;
static constexpr int64_t HedgeMax = 2'097'152;
static constexpr double ReferenceLasts = 8;

PackSwarm::PackSwarm(int64_t size, std::shared_ptr<Session> session, std::vector<bool> have)
    : _size(size), _session(std::move(session)), _have(size_t((size + Unit - 1) / Unit)) {
    if (have.size() == _have.size()) _have = std::move(have);
    _had = std::ranges::count(_have, true);
}

bool PackSwarm::Free(int64_t unit) const {
    return !_have[size_t(unit)] && std::ranges::none_of(_active, [unit](const LeaseRef& lease) {
        return lease->NextUnit <= unit && unit * Unit < lease->End;
    });
}

PackSwarm::LeaseRef PackSwarm::Next(int worker, double now, bool hedge) {
    if (Complete()) return nullptr;
    if (hedge) return NextHedge(worker, now);
    int64_t first = 0;
    while (first < Units() && !Free(first)) first++;
    if (first == Units()) return nullptr;

    const double rate = _session->WorkerRate[std::min(size_t(worker), _session->WorkerRate.size() - 1)];
    const double window = std::max(LeaseSeconds, LeaseOverheads * _session->Overhead);
    const auto bytes = int64_t(std::clamp(rate * window, MinLease, MaxLease));
    const int64_t most = first + (bytes + Unit - 1) / Unit;
    int64_t end = first + 1;
    while (end < std::min(most, Units()) && Free(end)) end++;
    return Begin(worker, first * Unit, EndOf(end - 1), false, now);
}

bool PackSwarm::IsHedged(const Lease& lease) const {
    return std::ranges::any_of(_active, [&lease](const LeaseRef& other) {
        return other->Hedge && other->End == lease.End && other->Start >= lease.Pos - Unit;
    });
}

PackSwarm::LeaseRef PackSwarm::NextHedge(int worker, double now) {
    if (std::ranges::count_if(_active, [](const LeaseRef& lease) { return lease->Hedge; }) >= MaxHedges) return nullptr;
    const double reference = Reference(now);
    LeaseRef slowest;
    double longest = 0;
    for (const LeaseRef& lease : _active) {
        const int64_t left = lease->End - lease->Pos;
        if (lease->Hedge || lease->Worker == worker || lease->Cancel || left < 3 * Unit || IsHedged(*lease)) continue;
        const bool silent = lease->Bytes() == 0;
        const double age = now - (silent ? lease->Began : lease->FirstByte);
        if (age < (silent ? 1.5 : 0.5)) continue;
        const double rate = double(lease->Bytes()) / age;
        const double eta = silent ? 60 : double(left) / std::max(1., rate);
        if ((reference > 0 && rate > HedgeSlow * reference) || eta <= longest) continue;
        slowest = lease;
        longest = eta;
    }
    if (!slowest || longest < HedgeEta) return nullptr;
    const int64_t ahead = (slowest->Pos + Unit - 1) / Unit * Unit + 2 * Unit;
    const int64_t start = std::max(ahead, (slowest->End - HedgeMax) / Unit * Unit);
    if (start >= slowest->End) return nullptr;
    _session->Hedges++;
    return Begin(worker, start, slowest->End, true, now);
}

PackSwarm::LeaseRef PackSwarm::Begin(int worker, int64_t start, int64_t end, bool hedge, double now) {
    return _active.emplace_back(std::make_shared<Lease>(Lease{.Id = _nextId++,
                                                              .Worker = worker,
                                                              .Start = start,
                                                              .End = end,
                                                              .Pos = start,
                                                              .Began = now,
                                                              .Hedge = hedge,
                                                              .NextUnit = start / Unit}));
}

void PackSwarm::Progress(Lease& lease, int64_t bytes, double now) {
    if (bytes <= 0) return;
    if (lease.FirstByte < 0) lease.FirstByte = now;
    lease.Pos = std::min(lease.End, lease.Pos + bytes);
    for (; lease.NextUnit < Units() && EndOf(lease.NextUnit) <= lease.Pos; lease.NextUnit++) {
        auto had = _have[size_t(lease.NextUnit)];
        if (!had) _had++;
        had = true;
    }
    for (const LeaseRef& other : _active) {
        if (other.get() != &lease && other->Pos < other->End && RestIsHad(*other)) other->Cancel = true;
    }
}

bool PackSwarm::RestIsHad(const Lease& lease) const {
    for (int64_t unit = lease.Pos / Unit; unit < Units() && unit * Unit < lease.End; unit++) {
        if (!_have[size_t(unit)]) return false;
    }
    return true;
}

void PackSwarm::End(const LeaseRef& lease, double now) {
    std::erase(_active, lease);
    if (lease->FirstByte < 0) return;
    Session& known = *_session;
    const double waited = lease->FirstByte - lease->Began;
    if (waited < TtfbLimit) known.Overhead = known.Overhead <= 0 ? waited : 0.3 * waited + 0.7 * known.Overhead;
    if (lease->Bytes() < 2 * Unit) return;

    const double rate = double(lease->Bytes()) / std::max(0.25, now - lease->FirstByte);
    double& own = known.WorkerRate[std::min(size_t(lease->Worker), known.WorkerRate.size() - 1)];
    own = own <= 0 ? rate : (own + rate) / 2;
    if (rate <= 0.9 * known.RefRate && now - known.RefAt <= ReferenceLasts) return;
    known.RefRate = rate;
    known.RefAt = now;
}

double PackSwarm::Reference(double now) {
    Session& known = *_session;
    double best = now - known.RefAt > ReferenceLasts ? 0.6 * known.RefRate : known.RefRate;
    for (const LeaseRef& lease : _active) {
        if (lease->FirstByte < 0 || now - lease->FirstByte < 1) continue;
        best = std::max(best, double(lease->Bytes()) / (now - lease->FirstByte));
    }
    if (best > known.RefRate) {
        known.RefRate = best;
        known.RefAt = now;
    }
    return best;
}

bool PackSwarm::Drop() {
    if (_session->Drops >= MaxDrops) return false;
    _session->Drops++;
    return true;
}

std::vector<PackSwarm::LeaseRef> PackSwarm::Judge(double now) {
    const double reference = Reference(now);
    std::vector<LeaseRef> dropped;
    LeaseRef slowest;
    double sum = 0, lowest = 0;
    for (const LeaseRef& lease : _active) {
        if (lease->Cancel) {
            dropped.push_back(lease);
            continue;
        }
        if (lease->FirstByte < 0) {
            if (now - lease->Began >= TtfbLimit && Drop()) dropped.push_back(lease);
            continue;
        }
        const double age = now - lease->FirstByte;
        if (age < ProbeSeconds) continue;
        const double rate = double(lease->Bytes()) / age;
        sum += rate;
        if (reference >= MinReference && rate < SlowFraction * reference) {
            if (Drop()) dropped.push_back(lease);
        } else if (!slowest || rate < lowest) {
            slowest = lease;
            lowest = rate;
        }
    }
    // A new connection may be faster than a slow one.
    const bool explores = slowest && sum < ExploreBelow && now - _session->LastExplore >= ExploreEvery &&
                          now - slowest->FirstByte >= ExploreEvery;
    if (explores && Drop()) {
        _session->LastExplore = now;
        dropped.push_back(slowest);
    }
    return dropped;
}

int64_t PackSwarm::BytesSaved() const {
    const int64_t beyond = !_have.empty() && _have.back() ? Units() * Unit - _size : 0;
    return _had * Unit - beyond;
}

int64_t PackSwarm::BytesHave() const {
    int64_t bytes = BytesSaved();
    for (const LeaseRef& lease : _active) {
        if (lease->NextUnit < Units() && _have[size_t(lease->NextUnit)]) continue;
        bytes += std::max(int64_t(0), lease->Pos - std::max(lease->Start, lease->NextUnit * Unit));
    }
    return std::min(bytes, _size);
}

}  // namespace Veltrane::Platform
