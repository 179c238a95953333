#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <memory>

#include "engine/base/Sequence.h"

namespace Veltrane::Engine {

// The answer of work that runs beside the frames. A sequence can wait for it.
template <class T>
class Task {
public:
    Task() = default;
    explicit Task(std::future<T> result) : _result(std::move(result)) {}

    bool Done() const {
        return !_result.valid() || _result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    T Take() { return _result.get(); }  // once; throws what the work threw

    bool await_ready() const { return Done(); }
    void await_suspend(Sequence::Handle waiting) {
        waiting.promise().run->ready = [this] { return Done(); };
    }
    void await_resume() const {}

private:
    std::future<T> _result;
};

// A few threads that take work in the order in which it came.
struct Tasks {
    template <class Work>
    static auto Run(Work work) {
        using T = std::invoke_result_t<Work>;
        auto task = std::make_shared<std::packaged_task<T()>>(std::move(work));
        Task<T> result(task->get_future());
        Add([task] { (*task)(); });
        return result;
    }
    static void Add(std::function<void()> work);  // must not throw
};

}  // namespace Veltrane::Engine
