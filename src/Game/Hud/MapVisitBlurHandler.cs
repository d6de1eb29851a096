namespace Pellorin.Hud;

/// <summary>Darkens the city before a journey to another one, and brings that one out of the dark.</summary>
public sealed class MapVisitBlurHandler : DravelObject
{
    const float fadeOutAnimationDuration = 0.5f, fadeInAnimationDuration = 0.8f;

    readonly Dark overlay = new();

    public static MapVisitBlurHandler? instance => Single<MapVisitBlurHandler>.Instance;

    public bool IsAnimationPlaying { get; private set; }

    /// <summary>Above all that belongs to the city.</summary>
    public static SceneObject Build()
    {
        var handler = new MapVisitBlurHandler();
        return new("MapVisitDark", Box.Fill())
        {
            new Canvas { Order = CanvasOrder.Dark }, handler, new SceneObject("Overlay", Box.Fill(), active: false) { handler.overlay },
        };
    }

    /// <summary>It stays dark: the city goes.</summary>
    public void StartFadeOutAnimation()
    {
        overlay.CatchesTouches = true;
        Play(fadeOutAnimationDuration, value => (value, QualityManager.Quality == GameQuality.High ? value : 0));
    }

    /// <summary>What begins to show can be pressed.</summary>
    public void StartFadeInAnimation()
    {
        overlay.CatchesTouches = false;
        App.Ui.IgnoreLatePresses();
        Play(fadeInAnimationDuration, value => (1 - value, 0), () => overlay.SceneObject.Active = false);
    }

    /// <param name="look">How dark it is and how blurred, from the share of the time.</param>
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
