/*
 * Reads the JSON description of a video's thumbnail sheets, and computes which sheet and which
 * cell show a given second. Entries with an unknown format or an unusable grid are dropped while
 * reading, because the two lookups divide by the interval and the grid size without checking.
 */
#include "Src/Orvion/CtrlBar/PreviewPicShotData.h"

#include "Src/Include/Services/Json.h"

#include <map>

namespace {

constexpr int kCoarsestFormat = 40001, kFinestFormat = 40003;
constexpr int kMostEntries = 64, kMostCellsInLine = 100;

// A value of another type counts as absent.
int ReadInt(const Json::Value& object, const char* name) {
    return JsonMember(object, name).isInt() ? JsonInt(object, name) : 0;
}

bool IsGrid(const PreviewPicShotInfo& info) {
    // Columns and rows from 1 to 100 keep the divisors above zero and a sheet at 10000 cells at
    // most.
    return info.interval > 0 && std::min(info.columns, info.rows) > 0 && std::max(info.columns, info.rows) <= kMostCellsInLine;
}

}  // namespace

CString PreviewPicShotInfo::BuildSheetUrl(int second) const {
    // Sheets count from 1. With an interval of 10 and a grid of 5 by 5, second 260 is picture 26,
    // so sheet 2; FindCell gives column 1, row 0.
    return FormatText(L"%s%s.%s.%d.jpg/0", urlPrefix, linkId, fileName, int64_t{second} / interval / (columns * rows) + 1);
}

POINT PreviewPicShotInfo::FindCell(int second) const {
    const int index = second / interval % (columns * rows);
    return {index % columns, index / columns};
}

std::vector<PreviewPicShotInfo> GetPreviewPicShotData(const CString& description) {
    const Json::Value document = ParseJson(description).value_or(Json::Value());
    const Json::Value& list = JsonItems(document, "pl2")[0];
    const Json::Value& entries = JsonItems(list, "pd");
    std::map<int, PreviewPicShotInfo> byFormat;
    for (int index = 0; index < std::min(ReadInt(list, "cnt"), kMostEntries); ++index) {
        const Json::Value& entry = entries[index];
        const PreviewPicShotInfo info{ReadInt(entry, "cd"),
                                      ReadInt(entry, "c"),
                                      ReadInt(entry, "r"),
                                      JsonStrictText(entry, "url"),
                                      JsonStrictText(document, "lnk"),
                                      JsonStrictText(entry, "fn")};
        const int format = ReadInt(entry, "fmt");
        // A later entry of the same format replaces the earlier one, and the map's order puts the
        // coarsest first.
        if (format >= kCoarsestFormat && format <= kFinestFormat && IsGrid(info)) byFormat.insert_or_assign(format, info);
    }
    std::vector<PreviewPicShotInfo> formats;
    for (const auto& [format, info] : byFormat) formats.push_back(info);
    return formats;
}
