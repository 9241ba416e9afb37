// The controls of a window, as its classes hold them. What all elements do is in CQJYWElement; lists are in QJYWListView.h.
#pragma once

#include "Src/YWWrapper/QJYWElement.h"

// A button as the framework makes it: keys click it, and a toggle button turns by itself.
class CQJYWPlainButton : public CQJYWElement<IYWButton> {
public:
    using CQJYWElement::CQJYWElement;

    bool IsVisible() const { return !IsHidden(); }
    bool HasFocus() const;  // its window has
    bool GetCheck() const;
    void SetCheck(bool checked);
    CString GetText() const;
    void SetText(const wchar_t* text);
    void SetCheckedText(const wchar_t* text);
    void SetCheckedTooltip(const wchar_t* text);
    void SetTextColor(DWORD argb) { SetTextColors({argb, argb, argb}); }
    void SetTextColors(const FaceColors& colors);
    void SetImages(const FaceImages& images);
    void SetCheckedImages(const FaceImages& images);
    void SetIcons(const FaceImages& icons, const FaceImages& checkedIcons = {});
    void SetHotState(bool hot);
};

// Space and Enter never click it; they belong to the player. A click on a toggle button leaves it as it was: its owner
// sets the new state, at once or when the command has been carried out. At its end it takes the button out of the window,
// unless it was released.
class CQJYWButton : public CQJYWPlainButton {
public:
    ~CQJYWButton() { Remove(); }

    bool Attach(IYWElement* parent, const wchar_t* name, std::function<void()> onClick = {});
    void Release();

private:
    CYWEventListenerHelper m_faceKeeper;
    CYWMessageListenerHelper m_keyKeeper;
};

class CQJYWStatic : public CQJYWElement<IYWStatic> {
public:
    using CQJYWElement::CQJYWElement;

    CString GetText() const;
    void SetText(const wchar_t* text);
    void SetTextColor(DWORD argb);
    void SetFont(const FontLayout& font);
    void SetFontSize(double points) { SetFont({.points = points}); }
    void SetWidth(int width);  // the widest line
};

class CQJYWImageStatic : public CQJYWElement<IYWImageStatic> {
public:
    using CQJYWElement::CQJYWElement;

    CString GetPicture() const;
    void SetPicture(const wchar_t* path);  // a file or a resource; empty: none
    void SetPictureBuffer(IQKBuffer* encoded);
    SIZE GetNaturalSize() const;
};

class CQJYWCheckBox : public CQJYWElement<IYWCheckBox> {
public:
    using CQJYWElement::CQJYWElement;

    bool GetChecked() const;
    void SetText(const wchar_t* caption);
    void SetTextColor(DWORD argb);
};

// A group of check boxes, of which one is chosen.
class CQJYWRadioButton : public CQJYWElement<IYWRadioGroup> {
public:
    using CQJYWElement::CQJYWElement;

    CString GetSelectedName() const;
    void SelectByName(const wchar_t* name);
};

class CQJYWSlider : public CQJYWElement<IYWSlider> {
public:
    using CQJYWElement::CQJYWElement;

    int GetPos() const;
    void SetPos(int pos);
    void SetRange(int min, int max);
    void WhenMoved(std::function<void(int pos)> handler);  // by the user
};

class CQJYWRichEdit : public CQJYWElement<IYWRichEdit> {
public:
    using CQJYWElement::CQJYWElement;

    CString GetText() const;  // an object reads as U+FFFC
    void SetText(const wchar_t* text);
    void SetHintText(const wchar_t* text);
    void SetTextColor(DWORD argb);
};

class CQJYWRichStatic : public CQJYWElement<IYWRichStatic> {
public:
    using CQJYWElement::CQJYWElement;

    void ClearRuns();
    void AppendText(const wchar_t* text, DWORD argb, const FontLayout& font = {});
    void AppendLink(const wchar_t* text, const wchar_t* label, const FaceColors& colors, const FontLayout& font = {});
    void WhenLinkClicked(std::function<void(const CString& label)> handler);
};

class CQJYWScrollView : public CQJYWElement<IYWScrollView> {
public:
    using CQJYWElement::CQJYWElement;

    void ScrollTo(LONG x, LONG y);
};
