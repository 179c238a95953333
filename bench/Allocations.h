#pragma once

// Counts what this thread takes from the heap, anywhere in the program. One file of the program includes it.

#include <cstdlib>
#include <new>

inline thread_local size_t Allocations = 0;

// Never inlined: the compiler would take new and free for a mismatched pair.
[[gnu::noinline]] void* operator new(size_t size) {
    ++Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++Allocations;
    return std::malloc(size);
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}
