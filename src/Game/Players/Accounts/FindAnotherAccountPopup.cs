namespace Pellorin.Players;

/// <summary>Asks about another account that was found. Its buttons can always be used.</summary>
public sealed class FindAnotherAccountPopup : SimpleConfirmPopup, IFrameHook
{
    public static SceneObject Build() => Build(new FindAnotherAccountPopup());

    public void OnFrame() => acceptButton!.Interactable = cancelButton!.Interactable = true;
}
