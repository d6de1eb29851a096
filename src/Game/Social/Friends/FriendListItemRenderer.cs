namespace Pellorin.Social;

/// <summary>A row that displays a player. A click opens a menu with actions such as sending a gift.</summary>
public class FriendListItemRenderer : BaseItemRenderer
{
    protected TextLocalization playerName { get; } = new();
    protected TextLocalization playerLevel { get; } = new();
    protected Picture background { get; private set; } = null!;
    readonly TextLocalization playerId = new();
    PlayerRecord? playerRecord;

    /// <summary>The background color of the row that displays the current player.</summary>
    protected static Color selectedColor { get; } = Color.Parse("#ffe9a8");

    protected static Color normalColor => Color.White;

    public static SceneObject Build() => Build(new FriendListItemRenderer());

    /// <summary>Creates the view of a row that displays a player, with the given parts behind the player's name.</summary>
    protected static SceneObject Build(FriendListItemRenderer row, params SceneObject[] parts)
    {
        var card = Kit.RowCard(row, [Kit.Level(row.playerLevel), Kit.Texts(row.playerName, row.playerId), .. parts]);
        card.Add(new FriendItemButtonListTooltipTrigger());
        row.background = card.Get<Picture>()!;
        return card;
    }

    public PlayerRecord? GetData() => playerRecord;

    public override void SetData(object data)
    {
        playerRecord = (PlayerRecord)data;
        if (IsCurrentPlayerId(playerRecord.Id))
            playerRecord.Name = _player.playerName;
        playerName.SetText(false, playerRecord.Name.AsName());
        playerLevel.SetText(false, Kit.Number(playerRecord.Level));
        playerId.SetText(false, $"ID: {playerRecord.Id}".AsTyped());
        playerId.SceneObject.Active = _appController.moderatorMode;
        background.Color = IsCurrentPlayerId(playerRecord.Id) ? selectedColor : normalColor;
    }

    protected static bool IsCurrentPlayerId(int id) => id == _player.id;
}
