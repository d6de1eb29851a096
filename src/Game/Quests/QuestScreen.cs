namespace Pellorin.Quests;

/// <summary>The screen with the player's quests.</summary>
/// <remarks>The server's JavaScript program decides which quests are listed. The list is updated after each change.</remarks>
public sealed class QuestScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    /// <summary>The minimum height of the list, in design units.</summary>
    /// <remarks>The quests of one chapter fit into it.</remarks>
    const float SmallestHeight = 540;

    readonly RecyclerVerticalScroll recyclerViewVertical = new(QuestItemRenderer.Build);
    readonly MinimumHeight minimumHeight = new(SmallestHeight);
    readonly SceneObject EmptyQuest = new("EmptyQuest", Box.Fill(), active: false) { Kit.Nothing(new("quests_empty")) };

    public static SceneObject Build()
    {
        var screen = new QuestScreen();
        return ScreenFrame.Page(screen, new("quests_title"), Counters.BuildForPage(), new SceneObject("Quests", Box.Fill())
        {
            screen.recyclerViewVertical,
            screen.minimumHeight,
            new SceneObject("Rows", Box.Top()) { new Column { Spacing = 10 } },
            Kit.Scrollbar(),
            screen.EmptyQuest,
            new SceneObject("Wait", Box.Fill()) { new ConditionalContent(screen.IsWaiting), Kit.Waiting() },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        JsScriptClientEvents.QuestStateUpdated += QuestStateUpdatedHandler;
        recyclerViewVertical.owner = this;
        base.Open(args);
        this.Begin(RefreshQuestData);
    }

    public override void Closed()
    {
        JsScriptClientEvents.QuestStateUpdated -= QuestStateUpdatedHandler;
        Show([]);
        minimumHeight.Height = SmallestHeight;
        base.Closed();
    }

    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
    }

    protected override void OnDestroyed() => JsScriptClientEvents.QuestStateUpdated -= QuestStateUpdatedHandler;

    void QuestStateUpdatedHandler(object? sender, Dictionary<string, object?> data)
    {
        Qeltlogger.LogInfo("QuestStateUpdatedHandler");
        // If the page became lower after each collected reward, the button for the next reward would move away from the pointer.
        minimumHeight.Height = Math.Max(minimumHeight.Height, recyclerViewVertical.Box.Height);
        this.Begin(RefreshQuestData);
    }

    async Task RefreshQuestData()
    {
        var quests = await QuestController.instance!.GetAllQuestsToShow();
        if (!SceneObject.Active)
            return; // The screen was closed while the quests were loading.
        EmptyQuest.Active = quests.Count == 0;
        Show(quests);
    }

    /// <summary>Whether the screen is still waiting for the data of its first quest from the server's JavaScript program.</summary>
    bool IsWaiting()
    {
        var rows = recyclerViewVertical.Content!.Children;
        for (var i = 0; i < rows.Count; i++)
            if (rows[i].Get<QuestItemRenderer>()!.isAnswered)
                return false;
        return !EmptyQuest.Active;
    }

    void Show(List<Quest> quests)
    {
        recyclerViewVertical.AddDataToSource(quests);
        recyclerViewVertical.RefillCells();
    }
}
