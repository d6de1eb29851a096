/*
 * Displays one ranking entry, and derives its icons, colour and menu relation from the type of the
 * ranking. Data arrives in two ways: SetData when the list assigns an entry, and the Update event
 * of the RankingView when entries change in place. Both store the entry and call Set, which
 * redraws the row. The nested trigger reads the stored record for the menu, so Set must have
 * written the relation into it by then.
 */
using static Pellorin.Social.RankingTab.Types;

namespace Pellorin.Social;

/// <summary>
/// A row in a ranking. It displays a player or a tribe, or the gap between the best players and those around the current player.
/// </summary>
public sealed class RankingItemRenderer : BaseItemRenderer
{
    static readonly Color ownerColor = Color.Parse("#ffe08a");
    /// <summary>
    /// Rows alternate by index: 0 and 2 are white, 1 and 3 are tinted. The current player's own row
    /// uses ownerColor instead.
    /// </summary>
    static readonly Color[] colors = [Color.White, Color.Parse("#efeaff")];

    readonly TextLocalization rankText = new(), nameText = new(), pointText = new(), levelText = new();
    readonly Picture rankImage = new(Kit.Sprite("leaguePoint")) { PreservesAspect = true };
    readonly Picture detailBadge = new() { PreservesAspect = true };
    readonly Picture holderBackground = Kit.Picture("card");
    readonly RankItemButtonListTooltipTrigger trigger = new();
    SceneObject holder = null!, gap = null!;
    PlayerRankingItemData? playerRankingData;
    RankingView? rankingView;

    public static SceneObject Build()
    {
        var row = new RankingItemRenderer();
        row.holder = new("Holder", Box.Fill())
        {
            new Row { Padding = new(16, 4, 16, 10), Spacing = 12, Align = Anchor.Left },
            new SceneObject("Rank", new Box(64, 50)) { Kit.Line(row.rankText, 27, 50, 1, Anchor.Center) },
            Kit.Texts(row.nameText),
            new SceneObject("Badge", new Box(50, 50))
            {
                row.detailBadge, new SceneObject("Level", Box.Fill(new(4, 4, 4, 8))) { Kit.Caption(18), row.levelText },
            },
            new SceneObject("Icon", new Box(44, 44)) { row.rankImage },
            new SceneObject("Points", new Box(120, 50)) { Kit.Line(row.pointText, 23, 50) },
        };
        row.gap = new("Gap", Box.Fill()) { new Label { Text = "•  •  •", FontSize = 30, Color = Kit.Ink.WithAlpha(0.5f) } };
        return new("Entry", Box.Fill()) { row, row.trigger, row.holderBackground, row.holder, row.gap };
    }

    public PlayerRecord? GetPlayerRecord() => playerRankingData?.baseData;

    public override void SetData(object data)
    {
        // Data of another type becomes null. Set then returns without touching the row, and
        // GetPlayerRecord returns null.
        playerRankingData = data as PlayerRankingItemData;
        // The view is looked up until it is found and then kept, so a reused row has just one
        // subscription.
        if (rankingView == null && (rankingView = SceneObject.GetInParents<RankingView>()) != null)
            rankingView.Update += RankingView_Update;
        Set();
    }

    protected override void OnDestroyed()
    {
        rankingView.Alive()?.Update -= RankingView_Update;
        rankingView = null;
    }

    void RankingView_Update(RankingView sender, Events.RankingsEventArgs args)
    {
        // The row picks its new entry by its own index. A row with index 12 ignores an update with
        // 10 entries, and an unchanged record causes no redraw.
        if (placeHolder == null || index >= args.data.Count || args.data[index] is not PlayerRankingItemData row
            || row.baseData == playerRankingData?.baseData)
            return;
        playerRankingData = row;
        Set();
    }

    void Set()
    {
        if (playerRankingData is not { baseData: var entry } row)
            return;
        (holder.Active, gap.Active) = (!row.IsGap, row.IsGap);
        // The background is on the row's own object and not inside the holder, so deactivating the
        // holder does not hide it.
        holderBackground.Alpha = row.IsGap ? 0 : 1;
        if (row.IsGap)
        {
            // A gap represents no player, so it gets no relation. The texts of an earlier entry
            // can remain, because the holder that contains them is inactive.
            entry.RelationType = (int)PlayerRelation.Type.none;
            return;
        }
        // The name of the player's tribe counts only in the tribe ranking. Without a tribe, that
        // comparison is made with null.
        var isOwn = entry.Name == _player.playerName || row.type == tribe && entry.Name == _player.tribe?.tribeData?.Name;
        rankText.SetText(false, Kit.Number(entry.Rank));
        nameText.SetText(false, entry.Name.AsName());
        pointText.SetText(false, Kit.Grouped(entry.Score));
        levelText.SetText(false, Kit.Number(entry.Level));
        holderBackground.Color = isOwn ? ownerColor : colors[index % colors.Length];
        // In the ranking of likes, the gift badge depends on the constant REWARD_RANK: if it were
        // 3, rank 3 would get a gift and rank 4 would not.
        var look = GetAppearance(row, isOwn);
        entry.RelationType = (int)look.Relation;
        // Trade ship entries name no icon, so the picture keeps its present sprite, which is
        // "leaguePoint" in a new row.
        if (look.Icon != null)
            rankImage.Sprite = Kit.Sprite(look.Icon);
        detailBadge.SceneObject.Active = look.Badge != null;
        if (look.Badge != null)
            detailBadge.Sprite = Kit.Sprite(look.Badge);
        // The level is a child of the badge's object, so it can be visible only together with a
        // badge. The rankings that display a level therefore name a badge too.
        levelText.SceneObject.Active = look.HasLevel;
    }

    /// <summary>Returns the icons of a ranking's row, and the relation between the current player and the displayed player.</summary>
    /// <remarks>Both depend on the type of the ranking. The relation determines the actions in the row's menu.</remarks>
    (PlayerRelation.Type Relation, string? Icon, string? Badge, bool HasLevel) GetAppearance(PlayerRankingItemData row, bool isOwn) =>
        row.type switch
        {
            like => (PlayerRelation.Type.ranking, "unliked-heart-icon",
                row.baseData.Rank <= int.Parse(_scriptEngine.GetConstant("REWARD_RANK")) ? "gift" : null, false),
            xp => (PlayerRelation.Type.ranking, "xp", row.baseData.League > 0 ? "league-" + row.baseData.League : null, false),
            league => (PlayerRelation.Type.ranking, "leaguePoint", "rank-level", true),
            tribe => (PlayerRelation.Type.tribeRanking, "tribe-button-icon", null, false),
            vandrel_free or vandrel_paid => (PlayerRelation.Type.ranking, "xp", "rank-level", true),
            ship => (isOwn ? PlayerRelation.Type.none : PlayerRelation.Type.harbor, null, ShipBadge(row), false),
            _ => (PlayerRelation.Type.none, "cup", null, false), // The ranking of tournament winners.
        };

    /// <summary>
    /// Without points, an entry gets a skull once the remaining time is below 0, and no badge
    /// before that, whatever its rank. With points, the rank decides: among 10 players with a
    /// border of 3, ranks 1 to 3 get a gift and ranks 8 to 10 a skull. The groups overlap in a
    /// small crew, and losing is tested first: among 5 players with the same border, rank 3 gets a
    /// skull.
    /// </summary>
    string? ShipBadge(PlayerRankingItemData row) => row.baseData.Score == 0
        ? rankingView?.remainingTimeToArrival?.Invoke() < 0 ? "skull" : null
        : row.isLoser ? "skull" : row.isWinner ? "gift" : null;

    sealed class RankItemButtonListTooltipTrigger : FriendItemButtonListTooltipTrigger
    {
        /// <summary>
        /// The record is read from the row at each call, so the menu gets the current entry even
        /// after an update has replaced it.
        /// </summary>
        protected override PlayerRecord? GetPlayerRecord() => Get<RankingItemRenderer>()?.GetPlayerRecord();
    }
}
