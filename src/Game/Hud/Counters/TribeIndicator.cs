namespace Pellorin.Hud;

/// <summary>Leads to the tribe, and counts what was said there since the player looked.</summary>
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

    /// <summary>Its house knows whether there is something to build first.</summary>
    static void ClickListener_ShowTribe()
    {
        if (_sceneManager.mapElements.Get<TribeBuilding>(MapElement.Type.tribeBuilding)?.Select(false) != true)
            _navigator.Push(Navigator.ScreenType.tribe);
    }

    /// <summary>All that is there at the first time counts as seen.</summary>
    void OnNotificationChangeHandler(ChatEvent.ChatNotificationArgs args)
    {
        if (SeenMessages.Ids.Length == 0)
            SeenMessages.Update(args.chatList);
        var isOpen = _navigator.GetLastScreenType() == Navigator.ScreenType.tribe;
        notification.Number = isOpen ? 0 : args.chatList.Count - 1 - SeenMessages.Find(args.chatList);
    }
}
