namespace Pellorin.Store;

/// <summary>A page with a countdown that is shown instead of an advert video while the game uses no real advert network.</summary>
/// <remarks>The player gets the reward only if the page stays open until the countdown ends.</remarks>
sealed class AdvertPage : DravelObject
{
    const int Seconds = 10;

    readonly TextLocalization secondsText = new();
    readonly Action<bool> closed;

    AdvertPage(Action<bool> closed) => this.closed = closed;

    /// <summary>Builds a page with a countdown that is shown instead of an advert video.</summary>
    /// <param name="closed">Receives whether the page stayed open until the countdown ended.</param>
    public static SceneObject Build(Action<bool> closed)
    {
        var page = new AdvertPage(closed);
        return new("Advert", Box.Fill())
        {
            page,
            new Picture(Kit.Night),
            new SceneObject("Film", new Box(900, 480))
            {
                new Column { Spacing = 16, Align = Anchor.Center },
                Kit.Icon("logo-planet", 300, 200),
                new SceneObject("Text", Box.Top(60)) { Kit.Caption(40), new TextLocalization("advert_text") },
                new SceneObject("Seconds", Box.Top(44)) { Kit.Caption(28), page.secondsText },
            },
            new SceneObject("Close", Box.At(-24, -24, 72, 72, Anchor.TopRight))
            {
                Kit.Picture("close"), new Button(() => page.Close(isCompleted: false)),
            },
        };
    }

    protected override void OnStarted() => StartCountdown(Seconds, (remaining, _, _) =>
    {
        secondsText.SetText(true, "advert_seconds", Math.Max(0, remaining));
        if (remaining <= 0)
            Close(isCompleted: true);
    }, autoStop: true);

    protected override void OnDestroyed() => StopCountdown();

    public void Close(bool isCompleted)
    {
        if (IsDestroyed)
            return;
        SceneObject.Destroy();
        closed(isCompleted);
    }
}
