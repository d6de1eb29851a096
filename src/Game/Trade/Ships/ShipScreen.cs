namespace Pellorin.Trade;

/// <summary>What the screens of both ships share: the lines to load, and how many answers of the server are awaited.</summary>
public abstract class ShipScreen : MapElementScreen
{
    bool listenersSet;

    /// <param name="loadItem">Builds the row of a line. Its custom event says true when it asks the server, and false when that has answered.</param>
    protected ShipScreen(Func<Engine.SceneObject> loadItem)
    {
        linesListUI = new(loadItem);
        linesListUI.CustomEvent += (_, args) => inProgressData += args.data is true ? 1 : -1;
    }

    protected ListUI linesListUI { get; }

    /// <summary>Seconds between two questions to the server.</summary>
    protected int refereshTimer { get; set; }

    public virtual int inProgressData
    {
        get;
        set
        {
            field = value;
            if (value < 0)
                Qeltlogger.LogWarning("In progress harbor data is negative.");
        }
    }

    public static Harbor? harbor => SceneManager.instance?.mapElements.Get<Harbor>(MapElement.Type.harbor);

    /// <summary>The one that the screen is about.</summary>
    protected abstract Ship? ship { get; }

    public override void Open(ScreenArgs? args)
    {
        base.Open(args);
        refereshTimer = _scriptEngine.GetVariable("@modalOpenRefereshTimer", new("harbor")).AsInt;
    }

    public void DefaultRefereshCallback() => inProgressData--;

    public virtual void SendRefereshRequestEvent()
    {
        inProgressData++;
        ship?.SendRefereshRequestEvent(DefaultRefereshCallback);
    }

    public virtual void SetAppearance(Ship.State state)
    {
    }

    public virtual void SetListeners(bool add)
    {
        if (add == listenersSet || ship is not { } listenedTo)
            return;
        listenersSet = add;
        if (add)
        {
            listenedTo.DataUpdate += Ship_UpdateHandler;
            listenedTo.TimeChange += Ship_TimeChangeHandler;
        }
        else
        {
            listenedTo.DataUpdate -= Ship_UpdateHandler;
            listenedTo.TimeChange -= Ship_TimeChangeHandler;
        }
    }

    protected virtual void Ship_UpdateHandler(Ship sender)
    {
    }

    /// <summary>The time is also over when the ship arrives: then the loading only begins.</summary>
    protected virtual void Ship_TimeChangeHandler(Ship sender, ShipEvents.ShipTimeChangeArgs args)
    {
        if (args.countdownRemaining <= 0 && args.state != Ship.State.haveShipLoading)
            FinishCargoLoad();
    }

    protected virtual void FinishCargoLoad()
    {
        SetListeners(false);
        CancelDelay(SendRefereshRequestEvent);
    }
}
