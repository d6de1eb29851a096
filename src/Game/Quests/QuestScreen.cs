namespace Pellorin.Quests;

/// <summary>What there is to do, as the script program lists it. It follows each change while it is open.</summary>
public sealed class QuestScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    /// <summary>Rows stay where they are for so long, since people collect one after another: each press is for the row that was there.</summary>
    const float SecondsToPressOn = 0.35f;

    readonly RecyclerVerticalScroll recyclerViewVertical = new(QuestItemRenderer.Build);
    readonly SceneObject EmptyQuest = new("EmptyQuest", Box.Fill(), active: false) { Kit.Nothing(new("quests_empty")) };

    public static SceneObject Build()
    {
        var screen = new QuestScreen();
        return ScreenFrame.Page(screen, new("quests_title"), Counters.InPage(), new SceneObject("Quests", Box.Fill())
        {
            screen.recyclerViewVertical,
            new LeastHeight(540), // of a chapter
            new SceneObject("Rows", Box.Top()) { new Column { Spacing = 10 } },
            screen.EmptyQuest,
            new SceneObject("Wait", Box.Fill()) { new EmptyNote(screen.IsWaiting), Kit.Waiting() },
        });
    }

    public override void Open(ScreenArgs? args)
    {
        JsScriptClientEvents.QuestStateUpdated += QuestStateUpdatedHandler;
        recyclerViewVertical.owner = this;
        base.Open(args);
        Refresh();
    }

    public override void Closed()
    {
        JsScriptClientEvents.QuestStateUpdated -= QuestStateUpdatedHandler;
        CancelDelay(Refresh);
        Show([]);
        base.Closed();
    }

    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
    }

    protected override void OnDestroyed() => JsScriptClientEvents.QuestStateUpdated -= QuestStateUpdatedHandler;

    void QuestStateUpdatedHandler(object? sender, Dictionary<string, object?> data)
    {
        Qeltlogger.LogInfo("QuestStateUpdatedHandler");
        CancelDelay(Refresh);
        Delay(Refresh, SecondsToPressOn);
    }

    void Refresh() => this.Begin(RefreshQuestData);

    async Task RefreshQuestData()
    {
        var quests = await QuestController.instance!.GetAllQuestsToShow();
        if (!SceneObject.Active)
            return; // closed meanwhile
        EmptyQuest.Active = quests.Count == 0;
        Show(quests);
    }

    /// <summary>Until the script program has told something of at least one quest.</summary>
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
