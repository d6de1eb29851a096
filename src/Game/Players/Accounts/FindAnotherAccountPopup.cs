namespace Pellorin.Players;

/// <summary>Asks the player whether to use another account that the game has found.</summary>
/// <remarks>Nothing in the game opens this popup. Every frame enables both buttons again if they were disabled.</remarks>
public sealed class FindAnotherAccountPopup : SimpleConfirmPopup, IFrameHook
{
    public static SceneObject Build() => Build(new FindAnotherAccountPopup());

    public void OnFrame() => acceptButton!.Interactable = cancelButton!.Interactable = true;
}
