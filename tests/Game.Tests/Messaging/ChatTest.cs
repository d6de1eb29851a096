/*
 * Prepares a game session with a tribe, a product and donation rules, and offers helpers to start
 * the game and to write and read chat messages. The constructor changes the rules and the server's
 * world, so this happens before a test calls Play. Tests can still adjust the account or the
 * server between the two.
 */
using Pellorin.LocalServer;
using Pellorin.Scripting.Authoring;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.Messaging;

/// <summary>Base class for tests in which the player is a member of a tribe of simulated players.</summary>
public abstract class ChatTest : SessionTest
{
    protected const int RequestTime = 3600;

    protected ChatTest()
    {
        Rules.Model("product");
        Rules.Instance("carrot", "product").Set("unlockLevel", 1).Set("productionLevel", 1.5).Set("xp", 4).Set("price", 1);
        // A donation gives the product's xp times the count, so three carrots bring 3 * 4 = 12.
        Rules.Instance("tribe").Set("requestDelayTime", RequestTime).Set("maxMembersLimitByLevel", 30)
            .Event("OnDonate", Change("_player.xp", "+=", Var("product.xp") * Var("count")));
        Rules.Instance("harbor").Set("unlockLevel", 1);
        // The account must be among the members, or the game would start without a tribe and
        // PassUntilPlaying would wait in vain.
        MyTribe.Members.Add(new() { Id = Account.Id, Name = Account.Player.Name, TribeRole = (int)Tribe.TribeRole.MEMBER });
    }

    protected TribeData MyTribe => Server.World.Tribes[0];

    protected string Topic => "kovin/pellorin/tribe" + MyTribe.Id;

    protected static TribeChatController Chat => TribeChatController.instance!;

    protected void Play()
    {
        StartGame();
        PassUntilPlaying();
    }

    /// <summary>Runs frames until the city is loaded and the tribe's chat is connected.</summary>
    protected void PassUntilPlaying()
    {
        PassUntil(() => Controller.loadingState == AppController.LoadingStates.loaderKilled && Player.instance!.hasTribe);
        Pass(1);
    }

    /// <summary>
    /// The sender must be the id of a tribe member. Without a given id, each message gets a new one
    /// and so counts as a different message.
    /// </summary>
    protected void Post(string text, int sender = 101, string? id = null) =>
        Server.Messages.Post(Topic, new ChatMessageData(MyTribe.Members.Find(member => member.Id == sender)!, text, Server.Now)
        {
            Id = id ?? Guid.NewGuid().ToString(),
        }, Server.Now);

    protected static string[] Texts => [.. Chat.GetChatList().Select(message => message.Message)];
}
