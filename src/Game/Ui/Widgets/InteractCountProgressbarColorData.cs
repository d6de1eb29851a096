namespace Pellorin.Ui;

/// <summary>The colors of the progress bar that counts how often the player has collected products from an animal.</summary>
public sealed record InteractCountProgressbarColorData(
    Color sliderInnerColor, Color sliderFrameColor, Color gradientStartColor, Color gradientEndColor);
