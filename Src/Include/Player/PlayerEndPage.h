// The page with recommendations at the end of a video.
#pragma once

class IPlayerEndPage {
public:
    // Hides it, and the end of the present video brings none: the client's own picture stands there.
    virtual void SuppressEndPage() = 0;

protected:
    ~IPlayerEndPage() = default;
};
