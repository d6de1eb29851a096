namespace Pellorin.Ui;

/// <summary>A text that types itself. All of it has its place from the beginning, so no word jumps to another line.</summary>
public sealed class AnimatedText : Label
{
    const int LettersPerTick = 4;

    bool animationIsOn = true;

    /// <summary>Tells the running text from those that it replaced.</summary>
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

    /// <summary>Shows the rest at once.</summary>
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
            if (TimeSpan.FromMilliseconds(letters * delayMilliSeconds) - App.Clock.GetElapsedTime(begin) is var left && left <= TimeSpan.Zero)
                continue; // a slow frame brings several letters
            await Task.Delay(left, App.Clock);
            if (IsDestroyed || !animationIsOn || lastSetTextId != id)
                return;
        }
        CutAnimation();
    }
}
