namespace Pellorin.Players;

/// <summary>Lets a new player choose between starting a new city and restoring an existing one.</summary>
/// <remarks>Nothing in the game uses this class.</remarks>
public sealed class FirstPanelView : Component
{
    public SceneObject? RecoveryModePanel { get; init; }

    public void StartANewGame()
    {
        UserManager.instance!.New();
        SceneObject.Active = false;
    }

    public void RestoreGame()
    {
        RecoveryModePanel?.Active = true;
        SceneObject.Active = false;
    }
}
