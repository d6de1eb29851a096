namespace Pellorin.Buildings;

/// <summary>
/// A button that finishes some work at once, for gems. If the price is not 0, the first press only asks for a second one to confirm.
/// </summary>
public sealed class SkipButton : DravelObject
{
    readonly Button button = new();
    readonly StateButton state;
    readonly TextLocalization gemText = new();
    readonly SceneObject face, price, free = Text("skip_free", 24), confirm = Text("skip_confirm", 16);

    public SkipButton()
    {
        confirm.Active = false;
        price = new("Price", new Box())
        {
            new Row { Spacing = 6 },
            Kit.Icon("gem", 30),
            new SceneObject("Gems", new Box(null, 30)) { Kit.Caption(23), gemText },
        };
        face = new("Face", Box.Fill(new(10, 2, 10, 10))) { new Column { Align = Anchor.Center }, price, free, confirm };
        state = new(confirm, face);
        button.Clicked += () => Clicked?.Invoke();
    }

    public event Action? Clicked;

    /// <summary>Whether the button is asking for a second press to confirm the price.</summary>
    public bool buttonActivation
    {
        get => state.buttonActivation;
        set => state.buttonActivation = value;
    }

    public SceneObject Build(float width) => new("Finish", new Box(width, 62)) { Kit.Picture("button-green"), this, button, state, face };

    public void Show(int gems)
    {
        (free.Active, price.Active) = (gems <= 0, gems > 0);
        if (gems <= 0)
            buttonActivation = false;
        else
            gemText.SetText(false, Kit.Number(gems));
    }

    /// <summary>Pays the price in gems. If the price is not 0, the first call only asks the player to press the button again.</summary>
    /// <returns>Whether the price was paid. If the player has too few gems, the store opens.</returns>
    public bool Pay(int gems, Player.ResourceUpdateEvent reason)
    {
        if (gems <= 0 || buttonActivation)
            return _purchaseManager.TryToConsumeGem(gems, reason, "");
        buttonActivation = true;
        return false;
    }

    static SceneObject Text(string key, float size) => new("Text", Box.Top(size + 3)) { Kit.Caption(size), new TextLocalization(key) };
}
