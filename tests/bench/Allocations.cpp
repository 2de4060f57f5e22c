#include "tests/bench/Allocations.h"

#include <cstdlib>
#include <new>

namespace {
/// A number that threads share would take longer than many an allocation.
thread_local long allocations = 0;
}  // namespace

// Inlined, they make GCC warn of memory that is made with new and freed with free.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

long ulvar::AllocationCount() { return allocations; }
