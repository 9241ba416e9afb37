// The float that recommends further series gives way to whatever else opens over the bottom bar.
#pragma once

class ISeriesRecommend {
public:
    virtual void CloseSeriesRecommend() = 0;

protected:
    ~ISeriesRecommend() = default;
};
