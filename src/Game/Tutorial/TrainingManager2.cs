using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Scripting;
using Pellorin.Ui;

namespace Pellorin.Tutorial;

/// <summary>What the scripted tutorial sees of the game, as "_tutorial".</summary>
public sealed class TrainingManager2 : LoadingStateHandler
{
    public delegate void BlockAllTouchHandler(TrainingManager2 sender, bool blocks);

    /// <summary>A step takes all touches, or gives them back.</summary>
    public event BlockAllTouchHandler? OnBlockAllTouchChanged;

    public delegate void FocusEventHandler(string key);

    /// <summary>The script shows or hides a pointer; whoever has its key answers.</summary>
    public event FocusEventHandler? OnPointerShowEvent, OnPointerHideEvent;

    /// <summary>The script lets something glow, or no longer.</summary>
    public event FocusEventHandler? OnHintShowEvent, OnHintHideEvent;

    public static TrainingManager2? instance => Single<TrainingManager2>.Instance;

    /// <summary>The script holds the player's events back: they are neither sent nor stored.</summary>
    public bool networkEventsLocked { get; private set; }

    /// <summary>Something of the script waits or points: the player may do only what it asks for.</summary>
    public bool locked => lockedByActions || lockedByScript;

    /// <summary>An action of the script is under way.</summary>
    public bool lockedByActions { get; set; }

    /// <summary>The script has locked the city.</summary>
    public bool lockedByScript { get; set; }

    /// <summary>Empty while none is shown.</summary>
    public string lastPointerKey { get; private set; } = "";

    /// <summary>A dialog of the script is open.</summary>
    public bool isAnimationDialogPresent { get; private set; }

    /// <summary>Asks the script each time.</summary>
    public async Task<bool> isTutorial2Enabled() => (await JsScript.TutorialController.isEnabledAsync()).ToBoolean();

    /// <summary>An id that the player does not own leaves the camera alone.</summary>
    public void moveCameraToBuilding(int buildingId)
    {
        if (_player.buildings.TryGetValue(buildingId, out var building))
            _cameraPan.Moveto(building.Transform.Position, default);
    }

    /// <param name="text">A key.</param>
    public void showOnScreenAlert(string text, bool isCritical) => LogManager.Alert(text, LogManager.Type.info,
        GUIUtils.GetColor(isCritical ? GUIUtils.Colors.unavailbledOrange : GUIUtils.Colors.availabledWhite), LogManager.AlertPosition.middle);

    public void closeAllPopupsAndScreens()
    {
        _navigator.PopAll(quick: false);
        _popupManager.RemoveAll();
    }

    public void BlockAllTouch(bool blocks) => OnBlockAllTouchChanged.Raise(handler => handler(this, blocks));

    /// <summary>The player has done what the pointer asked for.</summary>
    public void pointerCompleted(string stepKey) => lastPointerKey = "";

    public void showPointer(string key)
    {
        lastPointerKey = key;
        OnPointerShowEvent.Raise(handler => handler(key));
    }

    public void hidePointer(string key)
    {
        lastPointerKey = "";
        OnPointerHideEvent.Raise(handler => handler(key));
    }

    public void showHint(string key) => OnHintShowEvent.Raise(handler => handler(key));

    public void hideHint(string key) => OnHintHideEvent.Raise(handler => handler(key));
}
