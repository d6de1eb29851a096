namespace Pellorin.Players;

/// <summary>A button with a suggested name for the player's city, shown if the name that the player has entered is taken.</summary>
public sealed class SuggestionItemRenderer : BaseItemRenderer
{
    readonly TextLocalization nameText = new();

    public static SceneObject Build()
    {
        var row = new SuggestionItemRenderer();
        return Kit.ButtonRow(row, "blue", row.nameText);
    }

    public override void SetData(object data) => nameText.SetText(false, (data as string ?? "").AsTyped());
}
