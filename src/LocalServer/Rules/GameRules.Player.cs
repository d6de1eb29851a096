using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// Rules by which the player receives and pays money, gems and goods.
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
                Let("count", Round(Var("item.value") * Var("times"))), // The screens round the amounts in the same way.
                If(Var("item.name").Is("money"), Change("_player.money", "+=", Var("count")))
                    .Elif(Var("item.name").Is("gem"), Change("_player.pearl", "+=", Var("count")))
                    .Elif(Var("item.name").Is("caravansaryBoostHours"),
                        If(Var(boostEnd).Is(""), Let("begin", Var("_timestamp"))).Else(Let("begin", Max(Var(boostEnd), Var("_timestamp")))),
                        Let(boostEnd, Var("begin") + Var("count") * 3600))
                    .Else(Change("_player.storage.[item.name]", "+=", Var("count")))),
            Return(true));

        // The level must be raised last, because the reward belongs to the old level.
        FindOrAdd(rules, "player")
            .Set("invitationRedeemLevel", Return(Var("phase") * 5))
            .Set("invitationGemsForInviter", Return(Var("phase") * 5))
            .Event("OnLevelUp", Give("@levelUpRewards", "RewardCollect"), Change("_player.level", "+=", 1));
    }

    static Expression CanPay(string list) => Call("can_pay", ("list", Var(list)));

    /// <summary>
    /// Returns a statement of the game rules that gives the player everything in a list, such as the reward for a new level. The game
    /// records <paramref name="reason"/> as the reason for the change.
    /// </summary>
    /// <param name="times">The factor for all amounts, or null for 1. With -1, the player loses everything in the list.</param>
    static Statement Give(string list, string reason, Expression? times = null) =>
        Let("given", Call("give", ("list", Var(list)), ("reason", reason), ("times", times ?? 1)));
}
