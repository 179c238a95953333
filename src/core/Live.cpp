#include "core/Live.h"

#include <algorithm>
#include <ctime>

#include "core/Loc.h"
#include "core/TimeUtil.h"

namespace Veltrane::Core {

std::string Live::Pick(const Text& text) {
    const std::string* byLanguage[]{&text.vi, &text.en, &text.zhHans, &text.zhHant,
                                    &text.th, &text.ms, &text.ko,     &text.ja};
    const auto language = size_t(std::ranges::find(Loc::Langs, Loc::Lang()) - Loc::Langs.begin());
    if (language < std::size(byLanguage) && !byLanguage[language]->empty()) return *byLanguage[language];
    return text.vi.empty() ? text.en : text.vi;
}

std::string Live::Local(int64_t unix) {
    std::tm then{}, now{};
    const std::time_t at = unix, today = TimeUtil::NowUnix();
    localtime_r(&at, &then);
    localtime_r(&today, &now);
    const bool sameDay = then.tm_year == now.tm_year && then.tm_yday == now.tm_yday;
    char text[16];
    return {text, std::strftime(text, sizeof text, sameDay ? "%H:%M" : "%H:%M %d/%m", &then)};
}

}  // namespace Veltrane::Core
