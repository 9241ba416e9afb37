/*
 * Calls the effect's methods directly, without drawing: a float goes in and out through a property
 * binding, then serves as the scale of the rectangle mapping.
 */
#include "Src/Controls/Images/TransparentGradientEffect.h"

TEST(TransparentGradientEffect, PropertiesAreFloatsAndTheScaleMapsTheBounds) {
    const auto effect = MakeCounted<TransparentGradientEffect>();
    const D2D1_PROPERTY_BINDING& scale = TransparentGradientEffect::GetBindings()[11];
    const double wide = 3;
    float value = 1.5;
    UINT size = 0;
    EXPECT_EQ(scale.set(effect, &value, sizeof value), S_OK);
    EXPECT_EQ(scale.set(effect, &wide, sizeof wide), E_INVALIDARG);
    // Two bytes are too few for a float, yet the needed size is reported.
    EXPECT_EQ(scale.get(effect, &value, 2, &size), Failure(0x8007007A));
    EXPECT_EQ(size, 4u);
    EXPECT_EQ(scale.get(effect, nullptr, 0, &size), S_OK);
    // Cleared, so that 1.5 can come only from the effect.
    value = 0;
    EXPECT_EQ(scale.get(effect, &value, sizeof value, &size), S_OK);
    EXPECT_EQ(value, 1.5);

    RECT inputs[] = {{10, 0, 400, 300}, {}}, output, opaque;
    EXPECT_EQ(effect->MapInputRectsToOutputRect(inputs, &output, &opaque), E_INVALIDARG);
    EXPECT_EQ(effect->MapInputRectsToOutputRect({inputs, 1}, &output, &opaque), S_OK);
    // Right and bottom grow by 1.5, the left edge stays at 10.
    EXPECT_EQ(output, (RECT{10, 0, 600, 450}));
    // Even a small output area needs the whole input.
    EXPECT_EQ(effect->MapOutputRectToInputRects({0, 0, 5, 5}, {inputs + 1, 1}), S_OK);
    EXPECT_EQ(inputs[1], inputs[0]);
    EXPECT_EQ(effect->PrepareForRender(), Failure(0x8007139F));
}
