// Pictures by path: files of the client's resource folder, named like "platformres:ctrlbar_btn\min_normal.svg", and ordinary
// files.
#pragma once

#include "Windows/Graphics.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

// An encoded picture: its size is at hand at once, its pixels are decoded when somebody draws it.
class PictureSource {
public:
    explicit PictureSource(std::string data, PictureOrigin origin = PictureOrigin::Outside, bool stretchesMiddle = false);
    PictureSource(Picture decoded, SIZE units);

    // Layout units; 0, 0 when the data is no picture.
    SIZE GetSize() const { return m_size; }
    // The corners keep their size when the picture is drawn larger.
    bool StretchesMiddle() const { return m_stretchesMiddle; }
    // Valid until the next call. For a place of this size: a drawing fills it exactly, and only a photo that is far too large
    // for it does not keep its own size. Empty for broken data.
    const Picture& GetPixels(SIZE place);
    // Pixels that are not kept, for any thread.
    bool Decode(float scale, Picture* out) const;

private:
    std::string m_data;
    PictureOrigin m_origin = PictureOrigin::Outside;
    SIZE m_size;
    bool m_isDrawing;
    bool m_stretchesMiddle;
    std::vector<std::pair<SIZE, Picture>> m_decoded;  // the last used one stands last
};

// Never null. A resource of any extension may be stored as a drawing, under the same name with ".svg". A missing one is a grey
// placeholder; a missing file, or an empty path, has no size and draws nothing. Resources are shared and kept; an ordinary file
// is read anew, because it may have changed.
std::shared_ptr<PictureSource> OpenPicture(const wchar_t* path);

// The resources that were asked for and do not exist, in order of their names.
std::vector<std::wstring> GetMissingResources();
