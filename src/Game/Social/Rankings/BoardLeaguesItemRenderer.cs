/*
 * Displays a league on a card and marks the player's current league with a golden card and a
 * pulsing light. The card finds the popup above it when it first receives data, then follows its
 * ScrollChanged event to lean with the drag until it is destroyed.
 */
namespace Pellorin.Social;

/// <summary>A card that displays a league, with the points that a player needs to reach it.</summary>
public sealed class BoardLeaguesItemRenderer : BaseItemRenderer
{
    /// <summary>The angle in degrees by which the card leans while the player drags the list of leagues.</summary>
    const float Tilt = 10;

    readonly Picture leagueIcon = new() { PreservesAspect = true }, leagueIconHilighted = new() { PreservesAspect = true };
    readonly TextLocalization leagueNameText = new(), leagueNumber = new(), descriptionText = new();
    BoardLeaguesPopup? boardLeaguesPopup;

    public static SceneObject Build()
    {
        var row = new BoardLeaguesItemRenderer();
        return Kit.GridCard(row,
            new SceneObject("Icon", new Box(120, 120)) { row.leagueIcon, new SceneObject("Light", Box.Fill()) { row.leagueIconHilighted } },
            Kit.Line(row.leagueNumber, 18, 26, 0.7f, Anchor.Center), Kit.Line(row.leagueNameText, 24, 36, 1, Anchor.Center),
            Kit.Line(row.descriptionText, 17, 44, 0.8f, Anchor.Center));
    }

    public override void SetData(object data)
    {
        var league = (LeaguesData)data;
        // Once the popup is found, later calls skip this step, so a card that receives data again
        // does not subscribe twice.
        if (boardLeaguesPopup == null && (boardLeaguesPopup = SceneObject.GetInParents<BoardLeaguesPopup>()) != null)
            boardLeaguesPopup.ScrollChanged += Lean;
        // ScrollChanged is raised only when the direction changes, so a card that is filled during
        // a drag must read the current direction itself.
        Lean(boardLeaguesPopup?.scrollDirection ?? 0);
        leagueNumber.SetText(true, "league", league.index);
        leagueNameText.SetText(true, "league" + league.index);
        descriptionText.SetText(true, league.index > 1 ? "league_reach_point" : "", Kit.Number(league.reachPoint));

        leagueIcon.Sprite = Kit.Sprite("league-" + league.index);
        var light = leagueIconHilighted.SceneObject;
        // The pulse loops without end. If the card displayed the current league before, the old
        // pulse would otherwise keep changing the alpha value that is set below.
        App.Tweens.Stop(light);
        light.Active = league.index == _player.currentLeague;
        Get<Picture>()!.Sprite = Kit.Sprite(light.Active ? "card-golden" : "card");
        leagueIconHilighted.Sprite = Kit.Sprite($"league-{league.index}-selected");
        leagueIconHilighted.Alpha = 1;
        if (light.Active)
            App.Tweens.Value(light, 1, 0, alpha => leagueIconHilighted.Alpha = alpha, 1, Ease.Linear, loop: Loop.PingPong);
    }

    protected override void OnDestroyed()
    {
        boardLeaguesPopup.Alive()?.ScrollChanged -= Lean;
        boardLeaguesPopup = null;
    }

    /// <summary>
    /// The directions 1, 0 and -1 give angles of 10, 0 and -10 degrees.
    /// </summary>
    void Lean(int direction) => Transform.LocalRotation = direction * Tilt;
}
