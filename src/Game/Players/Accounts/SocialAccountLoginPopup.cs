namespace Pellorin.Players;

/// <summary>
/// Lets the player choose between the city on this device and the city that is linked with the player's platform account.
/// </summary>
/// <remarks>Opened when the platform account, such as Game Center, is already linked with another city.</remarks>
public sealed class SocialAccountLoginPopup : BasePopup
{
    public enum SocialAccountLoginResult { CurrentUserSelected, CloudUserSelected, Cancelled }

    /// <summary>
    /// The time in seconds for which the buttons stay disabled after the popup has opened, so that an accidental touch chooses no city.
    /// </summary>
    const float delayDuration = 1.5f;

    readonly Choice current = new("account_choice_current"), cloud = new("account_choice_cloud");
    TaskCompletionSource<SocialAccountLoginResult>? tcs;

    public static SceneObject Build()
    {
        var popup = new SocialAccountLoginPopup();
        popup.current.Button.Clicked += popup.CurrentUserSelected;
        popup.cloud.Button.Clicked += popup.CloudUserSelected;
        return PopupFrame.Build(popup, new("account_choice_title"), Kit.Paragraph(new("account_choice_message"), 25),
            new SceneObject("Cities", Box.Top()) { new Row { Spacing = 24, Align = Anchor.Center }, popup.current.View, popup.cloud.View },
            PopupFrame.CloseButton(new(popup.Close)));
    }

    /// <param name="data">The player of the other city, as a <see cref="PlayerRecord"/>.</param>
    public override void Open(object? data)
    {
        base.Open(data);
        setButtonDelay();
        current.Show(_player.playerName, _player.level, _player.xp);
        if (data is PlayerRecord record)
            cloud.Show(record.Name, record.Level, record.Xp);
    }

    /// <summary>Waits until the player has chosen a city or closed the popup, and returns the player's choice.</summary>
    /// <remarks>Call this method after each opening of the popup.</remarks>
    public Task<SocialAccountLoginResult> WaitForResponseAsync() => (tcs = new()).Task;

    public override void Closed()
    {
        tcs?.TrySetResult(SocialAccountLoginResult.Cancelled);
        base.Closed();
    }

    public void CurrentUserSelected() => Answer(SocialAccountLoginResult.CurrentUserSelected);

    public void CloudUserSelected() => Answer(SocialAccountLoginResult.CloudUserSelected);

    /// <summary>Returns a player's progress from the given level to the next one, from 0 to 1.</summary>
    public static float GetXpFillAmount(int level, int xp)
    {
        var (low, high) = (level >= 2 ? _scriptEngine.GetMaxXpByLevel(level - 1) : 0, _scriptEngine.GetMaxXpByLevel(level));
        return high > low ? Math.Clamp((xp - low) / (float)(high - low), 0, 1) : 0;
    }

    void Answer(SocialAccountLoginResult result)
    {
        tcs?.TrySetResult(result);
        Close();
    }

    void setButtonDelay()
    {
        SetInteractable(false);
        CancelDelay(EnableButtons);
        Delay(EnableButtons, delayDuration);
    }

    void EnableButtons() => SetInteractable(true);

    void SetInteractable(bool value) => current.Button.Interactable = cloud.Button.Interactable = value;

    /// <summary>The card that shows one of the two cities between which the player chooses.</summary>
    sealed class Choice
    {
        readonly TextLocalization name = new(), level = new();
        readonly CustomSlider xp = new() { Max = 100, format = CustomSlider.labelFormat.Percentage };

        public Choice(string titleKey) => View = new("City", new Box(300))
        {
            Kit.Picture("card"),
            new Column { Padding = new(18, 18, 18, 24), Spacing = 10, Align = Anchor.Top },
            Kit.Line(new(titleKey), 19, 30, 0.75f, Anchor.Center),
            Kit.Line(name, 28, 40, anchor: Anchor.Center),
            Kit.Line(level, 22, 30, anchor: Anchor.Center),
            Kit.Bar(xp, 240),
            Kit.Button("green", new("account_choice_button"), Button, 240),
        };

        public Button Button { get; } = new();
        public SceneObject View { get; }

        public void Show(string cityName, int cityLevel, int cityXp)
        {
            name.SetText(false, cityName.AsName());
            level.SetText(true, "account_choice_level", Kit.Number(cityLevel));
            xp.Value = 100 * GetXpFillAmount(cityLevel, cityXp);
            // When the popup is opened for the first time, the slider does not react to a changed value yet. So its text must be updated
            // here.
            xp.OnValueChanged(xp.Value);
        }
    }
}
