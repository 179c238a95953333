#include "net/ServerRecords.h"

#include <algorithm>
#include <charconv>

#include "core/Loc.h"
#include "engine/base/Record.h"

namespace Veltrane::Net {

namespace {

// The notice that comes with the statuses 426 and 503.
struct BlockDoc {
    std::string err;
    int64_t until = 0;
    int server = 0;
    Live::Text msg;
    std::string minVersion;
};

template <class T>
std::optional<T> ReadRecord(std::string_view json) {
    try {
        T record;
        Records::Read(json, record);
        return record;
    } catch (const Failure&) {
        return {};
    }
}

}  // namespace

std::string ServerInfo::DisplayName() const {
    return ServerRef::Pick(names, name);
}

std::string ServerInfo::Fullness() const {
    if (load == "high") return Loc::T("Đông");
    return load == "mid" ? Loc::T("Vừa") : Loc::T("Thông thoáng");
}

std::string ServerInfo::Standing() const {
    if (state == "open") return (isNew ? Loc::T("Mới") : Loc::T("Đang mở")) + " · " + Fullness();
    if (state == "full") return Loc::T("Đầy");
    if (state == "closed") return Loc::T("Ngừng nhận người mới");
    if (state == "soon") return openAt < 1 ? Loc::T("Sắp mở") : Loc::F("Mở lúc {0}", Live::Local(openAt));
    if (state == "maintenance") return Loc::T("Đang bảo trì");
    return state;
}

int ServerList::OpenCount() const {
    return int(std::ranges::count_if(servers, &ServerInfo::Open));
}

std::string ServerRef::Pick(const Live::Text& names, const std::string& plain) {
    std::string own = Live::Pick(names);
    return own.empty() ? plain : own;
}

std::optional<ServerList> ServerList::Read(std::string_view json) {
    return ReadRecord<ServerList>(json);
}

std::optional<ServerRef> ServerRef::Read(std::string_view json) {
    return ReadRecord<ServerRef>(json);
}

std::optional<SeatsAnswer> SeatsAnswer::Read(std::string_view json) {
    return ReadRecord<SeatsAnswer>(json);
}

std::optional<AccountReply> AccountReply::Read(std::string_view json) {
    return ReadRecord<AccountReply>(json);
}

AccountReply AccountReply::Fail(std::string_view err) {
    AccountReply reply;
    reply.err = err;
    return reply;
}

std::optional<ServerBlock> ServerBlock::Read(int status, std::string_view body, const std::string& retryAfter,
                                             bool inSession) {
    if (status != 426 && status != 503) return {};
    const std::string_view kind = status == 426 ? UpdateRequired : Maintenance;
    const auto doc = ReadRecord<BlockDoc>(body);
    if (!doc || doc->err != kind) return {};
    int seconds = 0;
    const char* last = retryAfter.data() + retryAfter.size();
    if (std::from_chars(retryAfter.data(), last, seconds).ptr != last) seconds = 0;  // a date
    return ServerBlock{.Kind = std::string(kind),
                       .Until = std::max<int64_t>(0, doc->until),
                       .Server = std::max(0, doc->server),
                       .Message = Live::Pick(doc->msg),
                       .MinVersion = doc->minVersion,
                       .RetryAfter = std::max(0, seconds),
                       .InSession = inSession};
}

}  // namespace Veltrane::Net
