namespace Pellorin.Hud;

/// <summary>
/// Darkens the screen before the player visits another city or returns home, and fades in the next city after it has loaded.
/// </summary>
public sealed class MapVisitBlurHandler : DravelObject
{
    const float fadeOutAnimationDuration = 0.5f, fadeInAnimationDuration = 0.8f;

    readonly Dark overlay = new();

    public static MapVisitBlurHandler? instance => Single<MapVisitBlurHandler>.Instance;

    public bool IsAnimationPlaying { get; private set; }

    /// <summary>Creates the dark overlay, which covers the city with all its counters and screens.</summary>
    public static SceneObject Build()
    {
        var handler = new MapVisitBlurHandler();
        return new("MapVisitDark", Box.Fill())
        {
            new Canvas { Order = CanvasOrder.CityTransition }, handler,
            new SceneObject("Overlay", Box.Fill(), active: false) { handler.overlay },
        };
    }

    /// <summary>Darkens the screen before the current city is removed.</summary>
    /// <remarks>The screen stays dark until the loading page appears.</remarks>
    public void StartFadeOutAnimation()
    {
        overlay.CatchesTouches = true;
        Play(fadeOutAnimationDuration, value => (value, QualityManager.Quality == GameQuality.High ? value : 0));
    }

    /// <summary>Fades in the city that has just loaded.</summary>
    /// <remarks>The player can already use the city while it appears.</remarks>
    public void StartFadeInAnimation()
    {
        overlay.CatchesTouches = false;
        App.Ui.IgnoreLatePresses();
        Play(fadeInAnimationDuration, value => (1 - value, 0), () => overlay.SceneObject.Active = false);
    }

    /// <summary>Animates the darkness and the blur of the overlay that covers the city.</summary>
    /// <param name="look">Returns the darkness and the blur for the elapsed share of the time. All values are between 0 and 1.</param>
    void Play(float seconds, Func<float, (float, float)> look, Action? onEnd = null)
    {
        IsAnimationPlaying = true;
        App.Tweens.Stop(SceneObject);
        overlay.SceneObject.Active = true;
        (overlay.Darkness, overlay.Strength) = look(0);
        App.Tweens.Value(SceneObject, 0, 1, value => (overlay.Darkness, overlay.Strength) = look(value), seconds, Ease.InSine, onEnd: () =>
        {
            IsAnimationPlaying = false;
            onEnd?.Invoke();
        });
    }

    sealed class Dark() : Picture(Color.Black)
    {
        public float Darkness { get; set; }
        public float Strength { get; set; }

        protected override void Draw(Painter painter, in Matrix3x2 placement, in Color color)
        {
            if (Strength > 0)
                painter.Blur(Strength);
            base.Draw(painter, placement, color with { A = Darkness });
        }
    }
}
