namespace Pellorin.Ui;

/// <summary>Displays a text in the label on the same object and then fades the text out.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class LogItem : Component
{
    public float lifeTime { get; init; } = 3;

    /// <summary>The fraction of the display time, from 0 to 1, after which the text starts to fade out.</summary>
    public float fadeOutStart { get; init; } = 0.5f;

    /// <summary>Displays a text in the given color for the given time in seconds.</summary>
    /// <param name="txt">The text in reading order. Persian letters are joined automatically.</param>
    /// <param name="time">-1 for the default.</param>
    public void SetText(string txt, Color col, float time = -1)
    {
        var text = Get<Label>()!;
        time = time == -1 ? lifeTime : time;
        text.Text = text.GetDisplayText(txt, multilineFixEnabled: true, persianLineWrapOnLegacy: false);
        text.Color = col.WithAlpha(1);
        App.Tweens.Fade(SceneObject, 0, time * (1 - fadeOutStart), Ease.Linear, delay: time * fadeOutStart);
    }

    public string GetText() => Get<Label>()!.Text;
}
