namespace Pellorin.Social;

/// <summary>A row that displays a tribe in the search results. A click opens a menu with actions such as asking to join.</summary>
public sealed class TribeListItemRenderer : BaseItemRenderer
{
    readonly TextLocalization tribeName = new(), tribeMemberCount = new();
    readonly PersianText tribeDescription = new()
    {
        FontSize = 18, SmallestSize = 12, Wraps = true, Color = Kit.Ink.WithAlpha(0.75f),
    };
    TribeData? data;

    public static SceneObject Build()
    {
        var row = new TribeListItemRenderer();
        var texts = Kit.Texts(row.tribeName);
        texts.Add(new SceneObject("Description", Box.Top(40)) { row.tribeDescription });
        var card = Kit.RowCard(row, Kit.Icon("tribe-button-icon", 60), texts, Kit.Icon("people", 40),
            new SceneObject("Members", new Box(90, 50)) { Kit.Line(row.tribeMemberCount, 22, 50) });
        card.Add(new TribeItemButtonListTooltipTrigger());
        return card;
    }

    public TribeData? GetData() => data;

    public override void SetData(object newData)
    {
        data = (TribeData)newData;
        tribeName.SetText(false, data.Name.AsName());
        tribeDescription.SetText(data.Description);
        // In a right-to-left language, the label mirrors the alignment.
        tribeDescription.SetAlignment(Toolbox.IsTextPersian(data.Description) == _localization.isRTL ? Anchor.TopLeft : Anchor.TopRight);
        tribeMemberCount.SetText(false, $"{data.MemberCount}/{Tribe.MaxMemberCount(data.Level)}");
    }
}
