namespace Pellorin.Ui;

/// <summary>A label that reveals its text letter by letter.</summary>
/// <remarks>The position of all letters is fixed from the start, so no word jumps to another line.</remarks>
public sealed class AnimatedText : Label
{
    const int LettersPerTick = 4;

    bool animationIsOn = true;

    /// <summary>Identifies the latest text, so that the animation of an earlier text can end itself.</summary>
    Guid lastSetTextId;

    public int delayMilliSeconds { get; set; } = 15;

    public void SetText(string s, bool multilineFixEnabled, bool persianLineWrapOnLegacy)
    {
        Text = this.GetDisplayText(s, multilineFixEnabled, persianLineWrapOnLegacy);
        lastSetTextId = Guid.NewGuid();
        animationIsOn = SceneObject.ActiveInHierarchy;
        if (animationIsOn)
            Reveal(lastSetTextId).LogFailure(this);
        else
            ShownLength = int.MaxValue;
    }

    /// <summary>Ends the animation and shows the whole text at once.</summary>
    public void CutAnimation()
    {
        animationIsOn = false;
        ShownLength = int.MaxValue;
    }

    public bool GetAnimationActivity() => animationIsOn;

    async Task Reveal(Guid id)
    {
        var (letters, begin) = (0, App.Clock.GetTimestamp());
        foreach (var length in TaggedText.FindSteps(Text))
        {
            ShownLength = length;
            if (++letters % LettersPerTick == 0)
                SoundManager.instance?.Play("stone2", ResourceManager.AudioType.others, 0.5f, stopOtherSounds: false, normalize: true);
            if (TimeSpan.FromMilliseconds(letters * delayMilliSeconds) - App.Clock.GetElapsedTime(begin) is var left
                && left <= TimeSpan.Zero)
                // The next letter is already due, because the last frame took long. It appears without a delay.
                continue;
            await Task.Delay(left, App.Clock);
            if (IsDestroyed || !animationIsOn || lastSetTextId != id)
                return;
        }
        CutAnimation();
    }
}
