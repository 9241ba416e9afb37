// Windows and frames as data: a table says what an element is, how it looks and what it holds, and one builder makes it.
#pragma once

#include "Client/YW/Interfaces.h"

#include <initializer_list>
#include <optional>

// What an element is. A custom control states its class id besides.
enum class Kind {
    Frame,
    Window,
    Popup,
    DockPanel,
    StackPanel,
    ScrollView,
    Static,
    ImageStatic,
    Picture,
    AnimatedPicture,
    Button,
    Slider,
    CheckBox,
    RadioGroup,
    ListView,
    RichEdit,
    RichStatic,
    Control,
    Custom
};

enum class Dock { None = -1, Left, Right, Top, Bottom, Fill };

enum class Orientation { Vertical = 0, Horizontal = 1, WrappedRows = 3 };

// The point that a child keeps its margins to; after "To" the edge up to which it is stretched.
enum class Anchor {
    None = -1,
    BottomLeft,
    BottomRight,
    BottomLeftToRight,
    Center,
    TopCenter,
    BottomCenter,
    LeftCenter,
    RightCenter,
    TopCenterToBottom,
    BottomCenterToTop,
    TopCenterToRight,
    LeftCenterToRight,
    RightCenterToLeft,
    TopLeft,
    TopRight,
    TopLeftToRight,
    TopLeftToBottom,
    TopRightToBottom,
    All
};

// The framework's name of an anchor; null for None.
const wchar_t* AnchorName(Anchor anchor);

struct FontLayout {
    double points = 0;  // 0: the default font
    const wchar_t* face = L"";
    int weight = 400;
    bool shadow = false;
};

struct BackgroundLayout {
    const wchar_t* image = nullptr;
    DWORD color = 0;
    DWORD gradientTo = 0;  // from the top to the bottom
    SIZE corners{};
    DrawMode drawMode = DrawMode::Scaled;  // of the image
    DWORD border = 0;                      // an outline of this colour instead
};

struct FaceImages {
    const wchar_t* normal = nullptr;
    const wchar_t* hover = nullptr;
    const wchar_t* pressed = nullptr;
};

struct SliderImages {
    const wchar_t* track = nullptr;
    const wchar_t* fill = nullptr;
    const wchar_t* thumb = nullptr;
};

struct FaceColors {
    DWORD normal = 0, hover = 0, pressed = 0;
};

// Fields stand in this order in a table. Those that are left out keep the framework's default.
struct ElementLayout {
    Kind kind = Kind::Frame;
    CLSID classId{};  // for Kind::Custom
    const wchar_t* name = L"";

    // Place and size.
    Dock dock = Dock::None;
    Anchor anchor = Anchor::None;
    POINT position{};
    SIZE size{};
    SIZE minSize{};  // windows
    SIZE maxSize{};
    SIZE sizeBound{};  // largest size from content
    RECT margin{};
    RECT padding{};
    bool fillParent = false;
    bool autoWidth = false;
    bool autoHeight = false;
    std::optional<Orientation> orientation{};  // else stack panels are vertical, radio groups horizontal
    int zOrder = 0;

    // Looks.
    const wchar_t* style = nullptr;
    BackgroundLayout background{};
    int opacity = 255;
    const wchar_t* text = nullptr;         // for pictures the path
    DrawMode drawMode = DrawMode::Scaled;  // pictures
    const wchar_t* hint = nullptr;         // rich edits
    const wchar_t* checkedText = nullptr;
    DWORD textColor = 0;
    FaceColors textColors{};  // buttons
    FontLayout font{};
    int textAlign = 0;
    int wrapWidth = 0;
    std::optional<LONG> textOffset{};  // check boxes: from the picture's right edge
    bool multiLine = false;
    bool endEllipsis = false;
    FaceImages images{};
    FaceImages checkedImages{};  // they make a toggle button
    FaceImages icons{};
    FaceImages checkedIcons{};
    POINT contentOffset{};
    SliderImages sliderImages{};
    const wchar_t* scrollBarStyle = nullptr;  // lists and scroll views
    int rowHeight = 0;                        // lists
    const wchar_t* tooltip = nullptr;
    const wchar_t* checkedTooltip = nullptr;
    const wchar_t* cursor = nullptr;

    // State.
    bool toggle = false;
    bool hidden = false;
    bool disabled = false;
    bool takesMouse = false;
    bool mouseTransparent = false;
    bool transparent = false;  // windows: blended over what lies behind

    std::initializer_list<ElementLayout> children{};
};

// Objects from their rows; null for a row that says nothing.
CComPtr<IYWImage> MakeImage(const wchar_t* path);
CComPtr<IYWFont> MakeFont(const FontLayout& layout);
CComPtr<IUnknown> MakeBackground(const BackgroundLayout& layout);

// Builds a table as the parent's last child, or on its own for a null parent, and answers its root. Nothing of the table is
// kept, so it may hold the texts of the moment. The first element that cannot be made ends the build, with a line in the log.
CComPtr<IYWFrame> BuildLayout(IYWElement* parent, const ElementLayout& layout);

namespace zv_meta::yw {

// Builds one table; windows and frames take the root afterwards.
class UIElement {
public:
    explicit UIElement(const ElementLayout& layout) : m_layout(layout) {}

    // Below the parent, or on its own for a null one. TRUE when the whole tree was built; what exists by then stays.
    BOOL Build(IYWElement* parent);
    IYWElement* GetRoot() const { return m_root; }

private:
    const ElementLayout& m_layout;
    CComPtr<IYWElement> m_root;
};

}  // namespace zv_meta::yw
