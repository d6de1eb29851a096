namespace Pellorin.Ui;

/// <summary>A screen about a single map element, such as a building.</summary>
/// <remarks>If the player selects another element that has the same screen, the open screen switches to this element.</remarks>
public class MapElementScreen : BaseScreen
{
    public BuildingHeader? header { get; internal set; }

    /// <summary>Whether the screen closes when the player starts to move its building.</summary>
    public bool hideOnMove { get; init; } = true;

    public virtual MapElement? mapElement => owner;

    public virtual Building? building => owner as Building;

    public override void Set(ScreenArgs? args)
    {
        RemoveListeners();
        var old = building.Alive();
        base.Set(args);
        // Deselect the old building only after the owner has changed. Otherwise deselecting it would close this screen.
        if (old != null && old != owner)
            old.DeSelect();
        if (owner != null && overlayMode == OverlayMode.gradient)
            _cameraPan.Moveto(owner.Transform.Position, Vector2.Zero);
        if (building != null)
        {
            building.Move += Building_MoveHandler;
            header?.SetBuilding(building);
        }
        RefershElements();
    }

    public override void Closed() => RemoveListeners();

    public virtual void RemoveListeners()
    {
        if (building != null)
            building.Move -= Building_MoveHandler;
    }

    /// <summary>Asks the player to confirm the price of the building's next level, and then starts the upgrade.</summary>
    /// <remarks>The title, the message and the text of the button are text keys.</remarks>
    public virtual void Upgrade(string title, string message, string buttonText, params string[] messageArguments)
    {
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = title,
            ["message"] = message,
            ["message_args"] = messageArguments,
            ["buttonText"] = buttonText,
            ["requirements"] = building!.upgradeRequirements,
            ["time"] = building.constructionTime,
        });
        popup.OnAccept += (_, args) =>
        {
            if (building.Upgrade((int)args.data!))
                ShowUpgradeAppearance();
        };
    }

    /// <summary>Animates the items that the player has paid for an upgrade, which drop into the building.</summary>
    public virtual void ShowUpgradeAppearance()
    {
        var upgraded = building!;
        // The rules return the price of the next level. To get the price just paid, the level has to be lowered for a moment.
        upgraded.level--;
        try
        {
            GUIAnimator.ReduceOneByOne(upgraded.upgradeRequirements, upgraded.Transform.Position, is3D: true);
        }
        finally
        {
            upgraded.level++;
        }
    }

    /// <summary>Closes the screen by deselecting its building.</summary>
    /// <remarks>This also puts down a building that the player has lifted.</remarks>
    internal override void Leave()
    {
        if (!Building.EDIT_MODE && building is { selected: true } chosen)
            chosen.DeSelect();
        else
            base.Leave();
    }

    void Building_MoveHandler(MapElement sender, BuildingEvent.MoveEventArgs args)
    {
        if (!hideOnMove)
            return;
        RemoveListeners();
        if (args.isBegin)
            _navigator.Pop(quick: false);
    }
}
