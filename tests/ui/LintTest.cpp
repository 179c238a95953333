#include <gtest/gtest.h>

#include <filesystem>
#include <future>

#include "core/Loc.h"

namespace Veltrane::UI {
namespace {

// Fonts and texts are chosen when the program starts, so each language gets one of its own.
std::string FindingsIn(std::string_view language) {
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    std::unique_ptr<FILE, int (*)(FILE*)> look(popen((self + " --look " + std::string(language)).c_str(), "r"), pclose);
    std::string found;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, look.get())) found.append(part, size);
    return pclose(look.release()) == 0 ? found : found + "the program failed";
}

TEST(Lint, FindsNothingInAnyLanguage) {
    std::vector<std::future<std::string>> looks;
    for (std::string_view language : Loc::Langs) looks.push_back(std::async(std::launch::async, FindingsIn, language));
    for (size_t i = 0; i < looks.size(); i++) EXPECT_EQ(looks[i].get(), "") << Loc::Langs[i];
}

}  // namespace
}  // namespace Veltrane::UI
