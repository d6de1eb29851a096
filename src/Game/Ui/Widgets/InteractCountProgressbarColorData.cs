namespace Pellorin.Ui;

/// <summary>The look of the bar that counts how often an animal was cared for.</summary>
public sealed record InteractCountProgressbarColorData(
    Color sliderInnerColor, Color sliderFrameColor, Color gradientStartColor, Color gradientEndColor);
