using System.Text;
using static Pellorin.Core.ServerMessageManager;

namespace Pellorin.EndToEnd;

/// <summary>
/// The base class of tests with other players on the same server. It records the requests that the game sends about them.
/// </summary>
public abstract class SocialTest : GameplayTest
{
    protected SocialTest()
    {
        foreach (var (path, answer) in Server.Paths.Where(path => path.Key.Split('/')[0] is "tribe" or "relation" or "inbox" or "gift"
            || path.Key is "player/like" or "player/leaderboard" or "report/userReport").ToList())
            Server.Paths[path] = request =>
            {
                if (request.Body.Length > 0)
                    SentRequests.Add($"{path} {Encoding.UTF8.GetString(request.Body).TrimEnd('&')}");
                return answer(request);
            };
    }

    protected List<string> SentRequests { get; } = [];

    protected static Navigator Screens => Navigator.instance!;

    protected static BaseConfirmPopup Question => Assert.IsAssignableFrom<BaseConfirmPopup>(PopupManager.instance!.openPopups[^1]);

    protected static Vector2 MiddleOfButton(Component row, string key)
    {
        var text = row.SceneObject.GetAllInChildren<TextLocalization>().First(text => text.localizationKey == key);
        var box = ((Component)text.SceneObject.GetInParents<IPointerClick>()!).SceneObject.Box.WorldRectangle;
        return new Vector2(box.Left + box.Right, box.Bottom + box.Top) / 2;
    }

    /// <summary>Registers another player on the same server.</summary>
    protected Account Register(string name)
    {
        var account = Server.Register();
        account.Player.Name = name;
        return account;
    }

    /// <summary>Sends a message from a simulated player to the player's inbox.</summary>
    protected void Write(MessageType type, string sender, string body = "", string link = "") =>
        Server.Write((int)Account.Id, type, Server.FindPlayer(sender)!.Value, body, Server.Now, link);

    protected void InviteIntoPaperBoats() => Write(MessageType.MESSAGE_EVENT_INVITE_TO_TRIBE, "Elka", "Paper Boats", "tribeId=3");

    /// <summary>Sends a request to the server as the game of another player.</summary>
    /// <returns>The HTTP status of the response.</returns>
    protected int As(Account who, string path, string form)
    {
        var status = 0;
        Server.Enter(() => status = Server.Paths[path](new(new("http://server/" + path), Encoding.UTF8.GetBytes(form), who)).Status);
        return status;
    }

    /// <summary>
    /// Loses the server's first response to a request, although the server executes the request. The game has to send it again.
    /// </summary>
    protected void LoseFirstResponse(string path)
    {
        var (answer, isLost) = (Server.Paths[path], true);
        Server.Paths[path] = request =>
        {
            var reply = answer(request);
            (var wasLost, isLost) = (isLost, false);
            return wasLost ? Reply.LostConnection : reply;
        };
    }

    protected void Open(Navigator.ScreenType screen, params (string Key, object Value)[] payload)
    {
        Screens.Push(screen, new(payload.ToDictionary(entry => entry.Key, entry => entry.Value)));
        Pass(1.5);
    }

    protected void Close()
    {
        Screens.PopAll(quick: false);
        Pass(1);
    }

    protected void Accept()
    {
        Question.acceptButton!.Click();
        Pass(1);
    }

    /// <summary>Touches a player's row in the open list, and chooses an action from the menu that opens.</summary>
    protected void Choose(string player, ListButtonData.Type action)
    {
        var trigger = App.Scenes.FindAll<FriendItemButtonListTooltipTrigger>().First(trigger =>
            (trigger.Get<FriendListItemRenderer>()?.GetData() ?? trigger.Get<RankingItemRenderer>()?.GetPlayerRecord())?.Name == player);
        Click(trigger.SceneObject);
        var index = trigger.buttonTypes.IndexOf(action);
        Assert.True(index >= 0, $"{player} offers {string.Join(", ", trigger.buttonTypes)}");
        Click(Assert.IsType<ButtonListTooltip>(ToolTipManager.instance!.toolTip).buttonList.GetRenderer(index)!.SceneObject);
    }

    /// <summary>Presses a button of the first message of the given type.</summary>
    protected void Answer(MessageType type, string decision)
    {
        var row = App.Scenes.FindAll<InboxItemRenderer>()
            .First(row => row.inboxMessageItem.messageType == type && row.inboxMessageItem.IsActive);
        row.InboxItmButtonAction(decision);
        Pass(1);
    }
}
