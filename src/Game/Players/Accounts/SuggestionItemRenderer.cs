namespace Pellorin.Players;

/// <summary>A button with an available name, which the game suggests because the player's choice for the city's name was taken.</summary>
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
