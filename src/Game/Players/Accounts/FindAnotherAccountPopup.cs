namespace Pellorin.Players;

/// <summary>Asks the player about another account that was found. Nothing in the game opens this popup.</summary>
/// <remarks>Every frame enables both buttons again if they were disabled.</remarks>
public sealed class FindAnotherAccountPopup : SimpleConfirmPopup, IFrameHook
{
    public static SceneObject Build() => Build(new FindAnotherAccountPopup());

    public void OnFrame() => acceptButton!.Interactable = cancelButton!.Interactable = true;
}
