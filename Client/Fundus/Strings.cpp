/*
 * Finds a text in a small fixed table by set and id, both matched exactly.
 */
#include "Client/Fundus/Strings.h"

namespace {

constexpr struct {
    std::wstring_view set, id, text;
} kStrings[] = {
    {L"platform", L"IDS_SS_VIDEO_ORIGANAL", L"原始比例"},
    {L"platform", L"IDS_SS_VIDEO_FULL", L"铺满窗口"},
    {L"platform", L"IDS_SS_VIDEO_4X3", L"4:3"},
    {L"platform", L"IDS_SS_VIDEO_16X9", L"16:9"},
};

}  // namespace

CString QKLoadString(const wchar_t* id, const wchar_t* set) {
    for (const auto& row : kStrings)
        if (id && set && row.id == id && row.set == set) return row.text;
    // A null set matches no row, so it leads here as well.
    return id;
}
