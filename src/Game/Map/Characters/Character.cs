namespace Pellorin.Map;

/// <summary>A creature that walks through the city, and that says hello and flies away when the player taps it.</summary>
public sealed class Character : MapElement
{
    public enum CharState { none = -1, moving, standing, flying, appearing }

    public delegate void CharStateEvent(Character sender, BuildingEvent.CharStateArgs args);

    public event CharStateEvent? CharStateChange;

    public CharState charState { get; private set; } = CharState.none;

    public CharacterMover mover { get; private set; } = null!;

    /// <summary>Adds the creature to the city and prepares its movement.</summary>
    /// <remarks>Does nothing if the game has no presentation settings for the creature's type.</remarks>
    public void InitCharacter(BuildingData? buildingData, CharState state)
    {
        Init(buildingData);
        if (assetRules == null)
            return;
        charState = state;
        _sceneManager.mapElements.Add(this);
        Building.OnPreviewModeChange += Building_OnPreviewModeChange;
        Building.OnEditModeChange += Building_OnEditModeChange;
        InitiMover();
        HideWhileEditing();
    }

    public void SetState(CharState charState)
    {
        var old = this.charState;
        if (old == charState)
            return;
        this.charState = charState;
        CharStateChange.Raise(handler => handler(this, new(charState, old)));
    }

    /// <summary>Lets the creature say hello and fly away, and returns false, because a creature cannot stay selected.</summary>
    public override bool Select(bool holdSelect)
    {
        if (charState == CharState.flying)
            return false;
        if (assetRules?.collectSFX is { Length: > 0 } sound)
            _soundManager.Play(sound, ResourceManager.AudioType.others, 0.5f, stopOtherSounds: false, normalize: true);
        SetState(CharState.flying);
        return false;
    }

    /// <summary>Removes the creature from the map.</summary>
    /// <remarks>If the creature flew away after a tap, a new creature appears later.</remarks>
    protected override void OnDestroyed()
    {
        SceneManager.instance?.mapElements.Remove(this);
        Building.OnPreviewModeChange -= Building_OnPreviewModeChange;
        Building.OnEditModeChange -= Building_OnEditModeChange;
        if (charState == CharState.flying)
            MovingCharacterBuilder.instance?.AddCharacter(CharState.appearing,
                int.Parse(_scriptEngine.GetConstant("CHARACTER_SPAWN_DELAY")));
    }

    void InitiMover()
    {
        SceneObject.Add(mover = new() { character = this });
        mover.ChangeArrivalState += Mover_ChangeArrivalStateHandler;
    }

    void Mover_ChangeArrivalStateHandler(CharacterMover sender, BuildingEvent.CharacterArrivalArgs args) =>
        SetState(args.state == CharacterMover.ArrivalState.arrived ? CharState.standing : CharState.moving);

    void Building_OnPreviewModeChange(BuildingEvent.PreviewModeEventArgs args) => HideWhileEditing();

    void Building_OnEditModeChange(BuildingEvent.EditModeEventArgs args) => HideWhileEditing();

    /// <summary>Hides the creature while the player moves or places buildings, because it would be in the way.</summary>
    void HideWhileEditing() => SceneObject.Active = !Building.EDIT_MODE && !Building.PREVIEW_MODE;
}
