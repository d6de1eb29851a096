/*
 * Puts one text object into the shared frame in Build, and fills that same object when SetData is
 * called.
 */
namespace Pellorin.Ui;

/// <summary>A tooltip with a single text.</summary>
public sealed class SimpleTooltip : BaseTooltip
{
    readonly TextLocalization messageTextLocalization = new();

    public static SceneObject Build()
    {
        var card = new SimpleTooltip();
        return TooltipFrame.Build(card, Kit.Paragraph(card.messageTextLocalization, 24));
    }

    /// <summary>
    /// Data of another type reaches SetText as null.
    /// </summary>
    public override void SetData(object data) => messageTextLocalization.SetText(true, data as string);
}
