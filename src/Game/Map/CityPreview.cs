/*
 * Builds a "Sky" scene as soon as the map has loaded, filling it once with the player's name,
 * level, money and pearl; small helpers make the icon and number pairs of its counter row.
 */
using Pellorin.Core;
using Pellorin.Engine;
using Pellorin.Players;

namespace Pellorin.Map;

/// <summary>Whom the loaded city belongs to: what there is to see until the city itself is drawn.</summary>
public sealed class CityPreview : LoadingStateHandler
{
    protected override Task OnMapLoaded()
    {
        // The player must exist by now. The labels below get plain text, so later changes to these
        // values do not reach them.
        var player = Player.instance!;
        SceneObject.Add(new SceneObject("Sky", Box.Fill())
        {
            new Canvas { Order = -1 },
            new Picture(Color.Parse("#43379a")),
            new SceneObject("Planet", Box.At(0, -90, 440, 360)) { new Picture(Get("logo-planet")) },
            new SceneObject("Name", Box.At(0, 150, 900, 90)) { new Label(player.playerName) { FontSize = 68, IsBold = true } },
            new SceneObject("Counters", Box.At(0, 240, 900, 60))
            {
                new Row { Spacing = 12, Align = Anchor.Center },
                Icon("star"), Number(player.level), Icon("coin"), Number(player.money), Icon("gem"), Number(player.pearl),
            },
        });
        return base.OnMapLoaded();
    }

    static Sprite? Get(string name) => ResourceManager.GetSprite(name, ResourceManager.AtlasName.gui);

    static SceneObject Icon(string name) => new(name, new Box(48, 48)) { new Picture(Get(name)) };

    /// <summary>
    /// With a fixed width, three pairs and five gaps take 3 * (48 + 110) + 5 * 12 = 534 of the
    /// row's 900 units.
    /// </summary>
    static SceneObject Number(int value) => new("Number", new Box(110, 48)) { new Label(value.ToString()) { FontSize = 32 } };
}
