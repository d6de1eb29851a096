/*
 * Declares the model building first, then six more that each pass its name along, so it exists
 * when they refer to it.
 */
using Pellorin.Scripting.Syntax;
using static Pellorin.Scripting.Authoring.Rules;

namespace Pellorin.LocalServer;

// What the player's actions need and do.
static partial class GameRules
{
    static void AddModels(Script rules)
    {
        rules.Model("building");
        foreach (var kind in (string[])["service", "port", "residency", "factory", "decoration", "land"])
            rules.Model(kind, "building");
    }
}
