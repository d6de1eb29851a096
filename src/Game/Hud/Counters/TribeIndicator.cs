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

    /// <summary>
    /// Selects the tribe hall on the map, which opens the tribe screen. If the tribe hall does not open it, for example because it is not
    /// built yet, opens the tribe screen directly.
    /// </summary>
    static void ClickListener_ShowTribe()
    {
        if (_sceneManager.mapElements.Get<TribeBuilding>(MapElement.Type.tribeBuilding)?.Select(false) != true)
            _navigator.Push(Navigator.ScreenType.tribe);
    }

    /// <summary>
    /// Updates the number of new chat messages on the button. At the first update on a device, all existing messages count as read.
    /// </summary>
    void OnNotificationChangeHandler(ChatEvent.ChatNotificationArgs args)
    {
        if (SeenMessages.Ids.Length == 0)
            SeenMessages.Update(args.chatList);
        var isOpen = _navigator.GetLastScreenType() == Navigator.ScreenType.tribe;
        notification.Number = isOpen ? 0 : args.chatList.Count - 1 - SeenMessages.Find(args.chatList);
    }
}
