namespace Pellorin.Players;

/// <summary>A first choice: a new city, or one that exists. Nothing in the game uses it.</summary>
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
