using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What comes to the player and goes from him.
static partial class GameRules
{
    static void AddPlayer(Script rules)
    {
        rules.Formula("amount_of",
            If(Var("name").Is("money"), Return(Var("_player.money"))).Elif(Var("name").Is("gem"), Return(Var("_player.pearl"))),
            Return(Var("_player.storage.[name]")));
        rules.Formula("can_pay",
            Foreach("item", Var("list"), If(Call("amount_of", ("name", Var("item.name"))) < Var("item.value"), Return(false))),
            Return(true));
        rules.Formula("give",
            Let("_player.resourceUpdateReason", Var("reason")),
            Foreach("item", Var("list"),
                Let("count", Round(Var("item.value") * Var("times"))), // as the screens show it
                If(Var("item.name").Is("money"), Change("_player.money", "+=", Var("count")))
                    .Elif(Var("item.name").Is("gem"), Change("_player.pearl", "+=", Var("count")))
                    .Elif(Var("item.name").Is("caravansaryBoostHours"),
                        If(Var(boostEnd).Is(""), Let("begin", Var("_timestamp"))).Else(Let("begin", Max(Var(boostEnd), Var("_timestamp")))),
                        Let(boostEnd, Var("begin") + Var("count") * 3600))
                    .Else(Change("_player.storage.[item.name]", "+=", Var("count")))),
            Return(true));

        // The new level comes last: its reward is the old one's.
        FindOrAdd(rules, "player")
            .Set("invitationRedeemLevel", Return(Var("phase") * 5))
            .Set("invitationGemsForInviter", Return(Var("phase") * 5))
            .Event("OnLevelUp", Give("@levelUpRewards", "RewardCollect"), Change("_player.level", "+=", 1));
    }

    static Expression CanPay(string list) => Call("can_pay", ("list", Var(list)));

    /// <summary>Gives all that a list names, or takes it if it is given -1 times.</summary>
    static Statement Give(string list, string reason, Expression? times = null) =>
        Let("given", Call("give", ("list", Var(list)), ("reason", reason), ("times", times ?? 1)));
}
