namespace Pellorin.Quests;

/// <summary>What there is to do, as the script program lists it. It follows each change while it is open.</summary>
public sealed class QuestScreen : BaseScreen, IRecyclerAware<ListEvent.ListCustomEventArgs>
{
    readonly RecyclerVerticalScroll recyclerViewVertical = new(QuestItemRenderer.Build);
    readonly SceneObject EmptyQuest = new("EmptyQuest", Box.Fill(), active: false) { Kit.Nothing(new("quests_empty")) };

    public static SceneObject Build()
    {
        var screen = new QuestScreen();
        return ScreenFrame.Page(screen, new("quests_title"), Counters.InPage(), new SceneObject("Quests", Box.Fill())
        {
            screen.recyclerViewVertical,
            new SceneObject("Rows", Box.Top()) { new Column { Spacing = 10 } },
            screen.EmptyQuest,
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
        base.Closed();
    }

    public void OnClickEventCalled(ListEvent.ListCustomEventArgs args)
    {
    }

    protected override void OnDestroyed() => JsScriptClientEvents.QuestStateUpdated -= QuestStateUpdatedHandler;

    void QuestStateUpdatedHandler(object? sender, Dictionary<string, object?> data)
    {
        Qeltlogger.LogInfo("QuestStateUpdatedHandler");
        this.Begin(RefreshQuestData);
    }

    async Task RefreshQuestData()
    {
        var quests = await QuestController.instance!.GetAllQuestsToShow();
        if (!SceneObject.Active)
            return; // closed meanwhile
        EmptyQuest.Active = quests.Count == 0;
        Show(quests);
    }

    void Show(List<Quest> quests)
    {
        recyclerViewVertical.AddDataToSource(quests);
        recyclerViewVertical.RefillCells();
    }
}
