/*
 * Fills a ship card from one ShipItemRendererData. Build creates the renderer together with its
 * scene objects and hands it the parts that change. SetData then stores the data and SetAppearance
 * redraws these parts from it, so the card holds no other state about the ship. Build must run
 * first, because SetAppearance uses the objects that it assigns.
 */
namespace Pellorin.Social;

/// <summary>
/// Displays a ship that tribes can choose in the ship race, with the requested products, the score, and the tribe that has chosen the ship.
/// </summary>
public sealed class CoopShipItemRenderer : BaseItemRenderer
{
    public const float Height = 196;

    readonly Picture tribeTag = new(Kit.Sprite("card"));
    readonly TextLocalization score = new(), tribeName = new();
    readonly ListUI requirementsList = new(ShipListResourceItemRenderer.Build);
    SceneObject waitingImageObject = null!, portalObject = null!, tag = null!;
    ShipItemRendererData data = null!;

    /// <summary>
    /// A tribe ID of 0 means that no tribe has the ship. Requires an earlier call of SetData, as
    /// data is null until then.
    /// </summary>
    public bool isReserved => data.shipProposal.AssignedToTribeId != 0;

    public static SceneObject Build()
    {
        var row = new CoopShipItemRenderer();
        return Kit.GridCard(row,
            new SceneObject("Head", Box.Top(46))
            {
                new Row { Spacing = 8, Align = Anchor.Center },
                Kit.Icon("cup", 44),
                new SceneObject("Score", new Box(null, 44)) { Kit.Caption(30), row.score },
                (row.portalObject = Kit.Icon("portal", 46)),
                (row.waitingImageObject = Kit.Icon("waiting", 46)),
            },
            new SceneObject("Wishes", Box.Top(76))
            {
                new CanvasGroup { CatchesTouches = false }, // A click on a product must reach the ship behind it.
                new Grid(86, 76) { Rows = 1, Spacing = new(4), Align = Anchor.Center }, row.requirementsList,
            },
            new SceneObject("Tribe", Box.Top(34))
            {
                (row.tag = new("Tag", Box.Fill())
                {
                    row.tribeTag, new SceneObject("Name", Box.Fill(new(12, 2, 12, 6))) { Kit.Caption(20), row.tribeName },
                }),
            });
    }

    public CoopShipProposal GetShipProposal() => data.shipProposal;

    public override void SetData(object data)
    {
        this.data = (ShipItemRendererData)data;
        SetAppearance();
    }

    void SetAppearance()
    {
        var proposal = data.shipProposal;
        waitingImageObject.Active = data.waitingMode;
        // The portal icon marks the ship that FindMyShip returns.
        portalObject.Active = _coopManager.FindMyShip()?.Id == proposal.Id;
        requirementsList.data = [.. new Requirements(proposal.Products)];
        score.SetText(false, Kit.Number((int)proposal.FinishScore));
        // The tag stays hidden while the player waits for the server, even if the proposal already
        // names a tribe.
        tag.Active = isReserved && !data.waitingMode;
        // An unassigned ship has no tribe to look up. The hidden tag keeps its previous color and
        // name until it is shown again.
        if (!tag.Active)
            return;
        tribeTag.Color = _coopManager.GetTribeTagColorById(proposal.AssignedToTribeId);
        tribeName.SetText(false, _coopManager.GetTribeNameById(proposal.AssignedToTribeId).AsName());
    }
}
