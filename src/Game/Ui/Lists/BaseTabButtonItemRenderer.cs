namespace Pellorin.Ui;

/// <summary>The base class of tabs that display an icon and a title.</summary>
/// <remarks>To display a tab, a subclass calls the base method <see cref="SetData"/> and then <see cref="Show"/>.</remarks>
public class BaseTabButtonItemRenderer : BaseItemRenderer
{
    public delegate void SelectHandler();

    const float unselectedTabAlpha = 0.5f;

    Picture? background;
    Label? titleText;

    /// <summary>Raised when the player presses the tab, before the tab is selected.</summary>
    /// <remarks>The tab is selected only when the pointer is released.</remarks>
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

    /// <summary>Displays the title and the icon of the tab.</summary>
    /// <param name="args">The arguments that are inserted into the title.</param>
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
