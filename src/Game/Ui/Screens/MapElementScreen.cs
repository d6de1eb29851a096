namespace Pellorin.Ui;

/// <summary>A screen about one thing on the map. A tap on another thing of its kind gives it that one as its new owner.</summary>
public class MapElementScreen : BaseScreen
{
    public BuildingHeader? header { get; internal set; }

    /// <summary>Closes as soon as the player begins to move the building.</summary>
    public bool hideOnMove { get; init; } = true;

    public virtual MapElement? mapElement => owner;

    public virtual Building? building => owner as Building;

    /// <summary>What comes to the middle of the window.</summary>
    protected virtual Vector3 focus => owner!.Transform.Position;

    public override void Set(ScreenArgs? args)
    {
        RemoveListeners();
        var old = building.Alive();
        base.Set(args);
        // now that this screen has a new owner, the old one does not close it
        if (old != null && old != owner)
            old.DeSelect();
        if (owner != null && overlayMode == OverlayMode.gradient)
            _cameraPan.Moveto(focus, Vector2.Zero);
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

    /// <summary>Asks whether to pay for the next level, if it costs anything. Title, message and button are keys of texts.</summary>
    public virtual void Upgrade(string title, string message, string buttonText, params string[] messageArguments)
    {
        if (building!.upgradeRequirements.Count == 0)
        {
            Accept(0);
            return;
        }
        var popup = (BaseConfirmPopup)_popupManager.Add(PopupManager.PopupType.confirmRequirements, new Dictionary<string, object>
        {
            ["overlayEnabled"] = true,
            ["title"] = title,
            ["message"] = message,
            ["message_args"] = messageArguments,
            ["buttonText"] = buttonText,
            ["requirements"] = building.upgradeRequirements,
            ["time"] = building.constructionTime,
        });
        popup.OnAccept += (_, args) => Accept((int)args.data!);

        void Accept(int gemCount)
        {
            if (building.Upgrade(gemCount))
                ShowUpgradeAppearance();
        }
    }

    /// <summary>Shows how what was paid drops into the building.</summary>
    public virtual void ShowUpgradeAppearance()
    {
        var upgraded = building!;
        upgraded.level--; // the rules tell what the next level takes
        try
        {
            GUIAnimator.ReduceOneByOne(upgraded.upgradeRequirements, upgraded.Transform.Position, is3D: true);
        }
        finally
        {
            upgraded.level++;
        }
    }

    /// <summary>It closes because the building is deselected. One that is lifted is put down.</summary>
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
