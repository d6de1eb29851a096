namespace Pellorin.Hud;

/// <summary>The button that opens the player's tribe, with the number of new messages in the tribe's chat.</summary>
public sealed class TribeIndicator : Indicator
{
    readonly Badge notification = new();

    public SceneObject Build() => new(nameof(TribeIndicator), new Box(68, 68))
    {
        this, Kit.Picture("tribe-chat"), new MaskableGraphicButton(ClickListener_ShowTribe), Kit.Badge(notification),
    };

    protected override async Task OnMapLoaded()
    {
        await base.OnMapLoaded();
        TribeChatController.instance!.NotificationChanged += OnNotificationChangeHandler;
    }

    protected override void OnDestroyed() => TribeChatController.instance?.NotificationChanged -= OnNotificationChangeHandler;

    /// <summary>Opens the tribe screen.</summary>
    /// <remarks>
    /// Selecting the tribe hall on the map normally opens the screen. If it does not, for example because the tribe hall is not built yet,
    /// the screen is opened directly.
    /// </remarks>
    static void ClickListener_ShowTribe()
    {
        if (_sceneManager.mapElements.Get<TribeBuilding>(MapElement.Type.tribeBuilding)?.Select(false) != true)
            _navigator.Push(Navigator.ScreenType.tribe);
    }

    /// <summary>Updates the number of new messages in the tribe's chat, which appears on the button.</summary>
    /// <remarks>At the first update on a device, all existing messages count as read.</remarks>
    void OnNotificationChangeHandler(ChatEvent.ChatNotificationArgs args)
    {
        if (SeenMessages.Ids.Length == 0)
            SeenMessages.Update(args.chatList);
        var isOpen = _navigator.GetLastScreenType() == Navigator.ScreenType.tribe;
        notification.Number = isOpen ? 0 : args.chatList.Count - 1 - SeenMessages.Find(args.chatList);
    }
}
