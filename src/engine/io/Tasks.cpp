#include "engine/io/Tasks.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Veltrane::Engine {

namespace {

class Workers {
public:
    Workers() {
        for (unsigned i = 0; i < std::clamp(std::thread::hardware_concurrency(), 2u, 5u) - 1; i++)
            _threads.emplace_back([this] { Work(); });
    }

    ~Workers() {
        {
            std::lock_guard hold(_lock);
            _closing = true;
        }
        _added.notify_all();
        for (std::thread& thread : _threads) thread.join();
    }

    void Add(std::function<void()> work) {
        {
            std::lock_guard hold(_lock);
            _waiting.push_back(std::move(work));
        }
        _added.notify_one();
    }

private:
    void Work() {
        std::unique_lock hold(_lock);
        while (true) {
            _added.wait(hold, [this] { return _closing || !_waiting.empty(); });
            if (_closing) return;
            auto work = std::move(_waiting.front());
            _waiting.pop_front();
            hold.unlock();
            work();
            work = nullptr;
            hold.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _added;
    std::deque<std::function<void()>> _waiting;
    bool _closing = false;
    std::vector<std::thread> _threads;
};

}  // namespace

void Tasks::Add(std::function<void()> work) {
    static Workers workers;
    workers.Add(std::move(work));
}

}  // namespace Veltrane::Engine
