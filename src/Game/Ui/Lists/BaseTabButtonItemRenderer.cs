namespace Pellorin.Ui;

/// <summary>A tab. What derives from it calls <see cref="SetData"/> and then <see cref="Show"/> with the look of its own value.</summary>
public class BaseTabButtonItemRenderer : BaseItemRenderer
{
    public delegate void SelectHandler();

    const float unselectedTabAlpha = 0.5f;

    Picture? background;
    Label? titleText;

    /// <summary>The finger is down: the choice itself comes with the click.</summary>
    public event SelectHandler? OnSelect;

    public TextLocalization title { get; } = new();
    public Picture icon { get; init; } = new() { PreservesAspect = true };

    public override void SetData(object data) => StateChanged(currentState, States.disabled);

    public override void StateChanged(States newState, States oldState)
    {
        base.StateChanged(newState, oldState);
        var isSelected = newState == States.selected;
        var alpha = isSelected ? 1 : unselectedTabAlpha;
        SetAlpha(background, isSelected ? 1 : 0);
        SetAlpha(icon, alpha);
        SetAlpha(titleText ??= title.SceneObject?.Get<Label>(), alpha);
        if (newState == States.down)
            OnSelect.Raise(handler => handler());
    }

    /// <param name="titleKey">Of the title's text.</param>
    /// <param name="iconName">Of the picture beside it.</param>
    /// <param name="args">What the title names.</param>
    protected void Show(string titleKey, string iconName, params object?[] args)
    {
        title.SetText(true, titleKey, args);
        icon.Sprite = Kit.Sprite(iconName);
    }

    public static void SetAlpha(Graphic? graphic, float alpha) => graphic?.Alpha = alpha;

    protected override Task OnCreated()
    {
        background = Get<Picture>();
        StateChanged(currentState, States.disabled);
        return base.OnCreated();
    }
}
