namespace Pellorin.Ui;

/// <summary>A line that stays for its time and fades away. The text beside it shows it. Nothing in the game uses it.</summary>
public sealed class LogItem : Component
{
    public float lifeTime { get; init; } = 3;

    /// <summary>The share of its time after which it begins to fade.</summary>
    public float fadeOutStart { get; init; } = 0.5f;

    /// <param name="txt">Not shaped.</param>
    /// <param name="col">Its colour.</param>
    /// <param name="time">Seconds; -1: the usual time.</param>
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
