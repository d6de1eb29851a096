namespace Pellorin.Trade;

/// <summary>The base class for the screens of the tribe ship and the trade ship, with a list of the products to load.</summary>
/// <remarks>It also counts the requests that the server has not answered yet.</remarks>
public abstract class ShipScreen : MapElementScreen
{
    bool listenersSet;

    /// <summary>Creates the screen with its list of products to load. The given function creates a row of the list.</summary>
    /// <param name="loadItem">
    /// The row's custom event passes true when the row sends a request to the server, and false when the server has responded.
    /// </param>
    protected ShipScreen(Func<Engine.SceneObject> loadItem)
    {
        linesListUI = new(loadItem);
        linesListUI.CustomEvent += (_, args) => inProgressData += args.data is true ? 1 : -1;
    }

    protected ListUI linesListUI { get; }

    /// <summary>The time between two requests to the server for the ship's current data, in seconds.</summary>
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

    /// <summary>The ship that the screen shows, or null if there is no harbor.</summary>
    public abstract Ship? ship { get; }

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

    /// <summary>Ends the loading when the ship's countdown is over.</summary>
    /// <remarks>The countdown also ends when the ship arrives, but then the loading only starts.</remarks>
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
