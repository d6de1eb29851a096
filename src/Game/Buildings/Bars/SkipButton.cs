namespace Pellorin.Buildings;

/// <summary>A button that finishes a construction or production at once for gems, after a second click that confirms the price.</summary>
/// <remarks>If the price is 0, the first press is enough.</remarks>
public sealed class SkipButton : DravelObject
{
    /// <summary>The space below the button for the text that asks for the second click, in design units.</summary>
    public const float SpaceBelow = 28;

    readonly Button button = new();
    readonly StateButton state;
    readonly TextLocalization gemText = new();
    readonly SceneObject face, price, free = new("Text", Box.Top(27)) { Kit.Caption(24), new TextLocalization("skip_free") };

    /// <summary>The text that asks for the second click. It hangs below the button, which is too small for long translations.</summary>
    readonly SceneObject confirm = new("Confirm", Box.At(0, -SpaceBelow, null, 34, Anchor.BottomRight), active: false)
    {
        Kit.Picture("panel-dark"),
        new Row { Padding = new(14, 2, 14, 4), Align = Anchor.Center },
        new SceneObject("Text", new Box(null, 28)) { Kit.Caption(20), new TextLocalization("skip_confirm") },
    };

    public SkipButton()
    {
        price = new("Price", new Box())
        {
            new Row { Spacing = 6 },
            Kit.Icon("gem", 30),
            new SceneObject("Gems", new Box(null, 30)) { Kit.Caption(23), gemText },
        };
        face = new("Face", Box.Fill())
        {
            Kit.Picture("button-green"),
            new SceneObject("Cost", Box.Fill(new(10, 2, 10, 10))) { new Column { Align = Anchor.Center }, price, free },
        };
        state = new(confirm, face);
        button.Clicked += () => Clicked?.Invoke();
    }

    public event Action? Clicked;

    /// <summary>Whether the button was clicked once and now waits for a second click, which confirms the price.</summary>
    public bool buttonActivation
    {
        get => state.buttonActivation;
        set => state.buttonActivation = value;
    }

    public SceneObject Build(float width) => new("Finish", new Box(width, 62)) { this, button, state, face, confirm };

    public void Show(int gems)
    {
        (free.Active, price.Active) = (gems <= 0, gems > 0);
        if (gems <= 0)
            buttonActivation = false;
        else
            gemText.SetText(false, Kit.Number(gems));
    }

    /// <summary>
    /// Pays the given price in gems, or asks the player to click the button again to confirm the price. Returns whether the price was paid.
    /// </summary>
    /// <remarks>A price of 0 needs no confirmation. If the player has too few gems, the store opens.</remarks>
    public bool Pay(int gems, Player.ResourceUpdateEvent reason)
    {
        if (gems <= 0 || buttonActivation)
            return _purchaseManager.TryToConsumeGem(gems, reason, "");
        buttonActivation = true;
        return false;
    }
}
