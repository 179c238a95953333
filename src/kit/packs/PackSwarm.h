#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

#include "core/Names.h"

namespace Veltrane::Platform {

// Plans how several workers fetch one file in ranges, called leases: which bytes each asks for next, who is too slow,
// and whose last part another one may overtake. Times are seconds, rates bytes a second. It reads and writes nothing.
class PackSwarm {
public:
    static constexpr int64_t Unit = 65'536;  // a file is had or missing in pieces of this size

    struct Lease {
        int Id = 0, Worker = 0;
        int64_t Start = 0, End = 0, Pos = 0;  // the next byte expected is at Pos
        double Began = 0, FirstByte = -1;     // below 0: still to come
        bool Hedge = false;                   // of the end of another, slow lease
        bool Cancel = false;                  // others have brought the rest
        int64_t NextUnit = 0;                 // the first that it has not finished

        int64_t Bytes() const { return Pos - Start; }
    };
    using LeaseRef = std::shared_ptr<Lease>;

    // What was learned about the workers and the way; goes on from one file to the next.
    struct Session {
        explicit Session(int workers) : WorkerRate(size_t(workers)) {}

        std::vector<double> WorkerRate;  // 0: unknown
        double RefRate = 0, RefAt = 0;   // the best rate of late
        double LastExplore = 0;
        double Overhead = 0;  // until the first byte
        int Drops = 0, Hedges = 0;
    };

    // `have` counts only when it has one entry a unit.
    PackSwarm(int64_t size, std::shared_ptr<Session> session, std::vector<bool> have = {});

    LeaseRef Next(int worker, double now, bool hedge);  // null: nothing to do
    void Progress(Lease& lease, int64_t bytes, double now);
    void End(const LeaseRef& lease, double now);
    std::vector<LeaseRef> Judge(double now);  // the leases to give up

    bool Complete() const { return _had == Units(); }
    int64_t Units() const { return int64_t(_have.size()); }
    const std::vector<bool>& Have() const { return _have; }
    int64_t BytesSaved() const;
    int64_t BytesHave() const;  // with what came of units not yet finished

private:
    int64_t EndOf(int64_t unit) const { return std::min((unit + 1) * Unit, _size); }
    bool Free(int64_t unit) const;
    bool RestIsHad(const Lease& lease) const;
    bool IsHedged(const Lease& lease) const;
    LeaseRef NextHedge(int worker, double now);
    LeaseRef Begin(int worker, int64_t start, int64_t end, bool hedge, double now);
    double Reference(double now);
    bool Drop();

    const int64_t _size;
    std::shared_ptr<Session> _session;
    std::vector<bool> _have;
    int64_t _had = 0;
    std::vector<LeaseRef> _active;
    int _nextId = 1;
};

}  // namespace Veltrane::Platform
