/*
 * Finds pictures by path and keeps their decoded pixels. OpenPicture sends a path with a resource
 * scheme to the one ResourceFolder, which lists its files when it is first used and keeps one
 * shared PictureSource for each name; other paths are read from disk at each call. A PictureSource
 * measures its data when it is made, but decodes only in GetPixels, which remembers a few sizes,
 * or in Decode, which remembers nothing.
 */
#include "Client/YW/Resources.h"

#include "Client/Scribo/Log.h"
#include "Windows/Files.h"
#include "Windows/Text.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>

namespace {

constexpr size_t kSizesKept = 4;
constexpr char kPlaceholder[] =
    R"(<svg xmlns="http://www.w3.org/2000/svg" width="24" height="24"><rect x="2" y="2" width="20" height="20" rx="4" fill="#808080" fill-opacity=".6"/></svg>)";

// Lower case, with one slash for every run of separators.
std::wstring NormalizePath(std::wstring_view path) {
    const CString lower = CString(path).MakeLower();
    std::wstring result;
    for (const wchar_t character : lower.Str()) {
        const bool separator = character == L'/' || character == L'\\';
        if (!separator)
            result += character;
        else if (!result.ends_with(L'/'))
            result += L'/';
    }
    return result;
}

// The path in the resource folder, if that is what the text names.
std::optional<std::wstring> GetResourceName(std::wstring_view path) {
    const std::wstring normalized = NormalizePath(path);
    // The slash behind the scheme may be missing: "platformres:/a\b.svg" and "platformres:a/b.svg"
    // both give "a/b.svg". A scheme with nothing behind it gives an empty name, as the index then
    // reads the closing null character.
    for (const std::wstring_view scheme : {L"platformres:", L"sysres:", L"@reelboxpluginres:"})
        if (normalized.starts_with(scheme)) return normalized.substr(scheme.size() + (normalized[scheme.size()] == L'/'));
    return std::nullopt;
}

class ResourceFolder {
public:
    static ResourceFolder& Get() {
        static ResourceFolder folder;
        return folder;
    }

    std::shared_ptr<PictureSource> Open(const std::wstring& name) {
        // The reference is the name's slot in the map, filled on each way out. As a placeholder
        // fills it too, a missing name is logged and listed once only.
        std::shared_ptr<PictureSource>& picture = m_pictures[name];
        if (picture) return picture;
        auto file = m_files.find(name);
        // "a/b.png" is looked for as "a/b.svg" when there is no file of the first name.
        if (file == m_files.end()) file = m_files.find(name.substr(0, name.rfind(L'.')) + L".svg");
        if (file == m_files.end()) {
            m_missing.push_back(name);
            LogWarning(L"there is no resource %s", name);
            return picture = std::make_shared<PictureSource>(kPlaceholder, PictureOrigin::Resource);
        }
        return picture = std::make_shared<PictureSource>(ReadWholeFile(file->second.c_str()), PictureOrigin::Resource,
                                                         name.ends_with(L".gft"));
    }

    const std::vector<std::wstring>& GetMissing() const { return m_missing; }

private:
    ResourceFolder() {
        std::error_code error;
        const std::filesystem::path root = ORVION_RESOURCES;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root, error))
            if (entry.is_regular_file(error))
                m_files[NormalizePath(FromUtf8(entry.path().lexically_relative(root).generic_string()))] =
                    FromUtf8(entry.path().string());
    }

    std::map<std::wstring, std::wstring> m_files;
    std::map<std::wstring, std::shared_ptr<PictureSource>> m_pictures;
    std::vector<std::wstring> m_missing;
};

}  // namespace

PictureSource::PictureSource(std::string data, PictureOrigin origin, bool stretchesMiddle)
    : m_data(std::move(data)), m_origin(origin), m_stretchesMiddle(stretchesMiddle) {
    // Whether the data is a drawing shows in its size: a drawing measured at scale 2 differs from
    // the same drawing at scale 1, while a photo has the same pixels at both.
    SIZE doubled;
    if (!ReadPictureSize(m_data.data(), m_data.size(), 1, &m_size, origin)) m_size = {};
    m_isDrawing = ReadPictureSize(m_data.data(), m_data.size(), 2, &doubled, origin) && doubled != m_size;
}

PictureSource::PictureSource(Picture decoded, SIZE units) : m_size(units), m_isDrawing(false), m_stretchesMiddle(false) {
    // Stored under its own size, which is what GetPixels looks for when there is no data, so this
    // entry is found each time and never pushed out.
    m_decoded.emplace_back(units, std::move(decoded));
}

const Picture& PictureSource::GetPixels(SIZE place) {
    const int reduction = m_data.empty() ? 1 : ChooseReduction(m_size, place);
    // The key says which decoding is needed. A drawing has one for each place, but a photo of 1000
    // by 800 with a reduction of 2 has the key 500 by 400 for every place with that reduction.
    const SIZE pixels = m_isDrawing ? place : SIZE{m_size.cx / reduction, m_size.cy / reduction};
    const auto known = std::ranges::find(m_decoded, pixels, [](const auto& entry) { return entry.first; });
    if (known != m_decoded.end()) {
        // Moves the entry to the end, so that the one erased below from the front is the one
        // unused for longest.
        std::rotate(known, known + 1, m_decoded.end());
    } else {
        if (m_decoded.size() == kSizesKept) m_decoded.erase(m_decoded.begin());
        Picture picture;
        // A failure is remembered as an empty picture, so broken data is not decoded again at
        // every drawing.
        if (!DecodePicture(m_data.data(), m_data.size(), place, &picture, m_origin)) picture = {};
        m_decoded.emplace_back(pixels, std::move(picture));
    }
    return m_decoded.back().second;
}

bool PictureSource::Decode(float scale, Picture* out) const {
    if (!m_data.empty() || m_size == SIZE{}) return DecodePicture(m_data.data(), m_data.size(), scale, out, m_origin);
    *out = m_decoded.front().second;  // it was never encoded
    return true;
}

std::shared_ptr<PictureSource> OpenPicture(const wchar_t* path) {
    if (!path) path = L"";
    if (const auto resource = GetResourceName(path)) return ResourceFolder::Get().Open(*resource);
    return std::make_shared<PictureSource>(ReadWholeFile(path));
}

std::vector<std::wstring> GetMissingResources() {
    // Sorts a copy; the folder's own list stays in the order of asking.
    std::vector<std::wstring> missing = ResourceFolder::Get().GetMissing();
    std::ranges::sort(missing);
    return missing;
}
