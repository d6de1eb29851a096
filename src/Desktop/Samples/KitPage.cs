/*
 * Fills a page with lists, bars, buttons, switches and fields from Kit, and lays it over the last
 * of the open scenes. Paper puts three columns in a row, which List, Cells and Controls build. The
 * lists receive a Build function first and their data afterwards: Build creates a renderer
 * together with its view, and SetData writes into the text and item objects that both hold.
 * OpenCards does not need the page, and adds tooltips, a menu, a toast and an alert to the running
 * game.
 */
using System.Numerics;

namespace Pellorin.Desktop;

/// <summary>A sample page with the main components from which screens and popups are built, with short and with long texts.</summary>
static class KitPage
{
    const string Short = "carrot", Long = "tip__2";

    public static void Open()
    {
        var page = new SceneObject("Kit", Box.Fill()) { new Canvas { Order = 250 }, new Picture(Kit.Night.WithAlpha(0.6f)), Paper() };
        page.Box.RightToLeft = Localization.instance!.isRTL;
        // Last throws if no scene is open, so a scene must be loaded before.
        App.Scenes.Open.Last().Add(page);
    }

    /// <summary>Opens tooltips in the corners and at the edges of the window, and also a menu, an alert and a toast.</summary>
    public static void OpenCards()
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        // Each place is a fraction of the window, so (0.64, 0.98) becomes (819.2, 705.6) at 1280
        // by 720. Four of the places are the exact corners, where a card has the least room.
        foreach (var (place, text) in new (Vector2, string)[] { (new(0, 1), Long), (new(0.64f, 0.98f), Short), (Vector2.One, Short),
            (new(0.8f, 0.62f), Long), (Vector2.Zero, Short), (new(1, 0), Short) })
        {
            var card = SimpleTooltip.Build().Get<BaseTooltip>()!;
            card.SetData(text);
            card.SetPosition(new(place * new Vector2(width, height), 0), new SimpleTooltipTrigger(Short));
        }
        var menu = ButtonListTooltip.Build().Get<ButtonListTooltip>()!;
        menu.SetData(new List<ListButtonData>
        {
            new(ListButtonData.Type.visitMap, true), new(ListButtonData.Type.requestTribeMembership, true),
            new(ListButtonData.Type.sendGift, false),
        });
        var row = new SceneObject("Row", Box.At(-440, 150, 300, 80));
        // The row has to join the canvas before its Transform.Position is read for the menu,
        // because that position depends on the parent.
        GUIUtils.canvas!.SceneObject.Add(row);
        menu.SetPosition(row.Transform.Position, row.Add(new ButtonListTooltipTrigger()));
        ToastManager.instance!.AddToQueue(
            new(ToastManager.Type.simple, null, new Dictionary<string, object> { ["icon"] = "gem", ["text"] = Long }));
        LogManager.Alert("mapvisit_player_not_available_message", alertPosiotion: LogManager.AlertPosition.middle);
    }

    static SceneObject Paper() => new("Paper", Box.Fill(24))
    {
        Kit.Picture("panel"),
        new Row { Padding = new(36, 34, 36, 38), Spacing = 24 },
        List(),
        Cells(),
        Controls(),
    };

    static SceneObject List()
    {
        var rows = new ListUI(SampleRow.Build);
        var list = new SceneObject("Left", Box.Fill()) { new Column(), Kit.List(rows, new(0, 96) { Columns = 1, Spacing = new(8) }) };
        rows.data = [Short, "popup_notify_invitation_title", "gem", "allAchievementsRewardToken", "brick", "rope", "pin"];
        return list;
    }

    static SceneObject Cells()
    {
        // No data is assigned to none, so the object "Nothing" shows what Kit.List makes of an
        // empty list and the text Long.
        var (cells, none) = (new ListUI(SampleCell.Build), new ListUI(SampleRow.Build));
        // Max is set before Value. The bars then stand at 250 of 600, about 42 percent, and at
        // 1200 of 1500, which is 80 percent.
        var (time, ratio) = (new CustomSlider
        {
            Max = 600, format = CustomSlider.labelFormat.Time,
        }, new CustomSlider { Max = 1500, format = CustomSlider.labelFormat.Ratio });
        (time.Value, ratio.Value) = (250, 1200);
        var column = new SceneObject("Middle", new Box(360) { AnchorMin = new(0.5f, 0), AnchorMax = new(0.5f, 1) })
        {
            new Column { Spacing = 14, Align = Anchor.Top },
            new SceneObject("Cells", Box.Top(240)) { new Column(), Kit.List(cells, new(0, 236) { Columns = 3, Spacing = new(8) }) },
            Kit.Bar(time, 320),
            Kit.Bar(ratio, 320),
            new SceneObject("Nothing", Box.Fill()) { new Column(), Kit.List(none, new(0, 96), new(Long)) },
        };
        cells.data = [Short, "carrotSoup", "woolReq"];
        return column;
    }

    static SceneObject Controls()
    {
        var (badge, many, on) = (new Badge(), new Badge(), new ToggleButton { IsOn = true });
        // The text field holds plain text, so the translation is looked up here, while its caption
        // below receives the key itself.
        var name = new TextInput { Text = Localization.instance!.GetString("game_name") };
        var button = Kit.Button("blue", new("close_button"), new(), 180);
        button.Add(Kit.Badge(badge));
        var other = Kit.Button("green", new("popup_update_button_0"), new(), 150);
        other.Add(Kit.Badge(many));
        (badge.Number, many.Number) = (3, 140);
        return new("Right", new Box(360) { AnchorMin = new(0.5f, 0), AnchorMax = new(0.5f, 1) })
        {
            new Column { Spacing = 16, Align = Anchor.Top },
            new SceneObject("Buttons", Box.Top()) { new Row { Spacing = 12, Align = Anchor.Center }, button, other },
            Kit.PriceButton("orange", null, Number(5), new()),
            Kit.PriceButton("green", new("popup_update_button_0"), Number(1250), new()),
            new SceneObject("Switches", Box.Top()) { new Row { Spacing = 20, Align = Anchor.Center }, Kit.Switch(on), Kit.Switch(new()) },
            Kit.Field(new("game_name"), name),
            Kit.Field(new("tip__3"), new() { Text = "ali@example.com" }),
        };
    }

    /// <summary>
    /// The price buttons take a TextLocalization, so the result of Kit.Number is put where a key
    /// usually stands.
    /// </summary>
    static TextLocalization Number(int number) => new() { localizationKey = Kit.Number(number) };

    sealed class SampleRow : BaseItemRenderer
    {
        readonly TextLocalization title = new(), second = new();
        readonly ItemAmount item = new();

        public static SceneObject Build()
        {
            var row = new SampleRow();
            return Kit.RowCard(row, Kit.Item(row.item), Kit.Texts(row.title, row.second),
                Kit.Button("green", new("ok_button"), new(), 110));
        }

        /// <summary>
        /// The data must be a string with the key of a text, because any other type makes the cast
        /// throw.
        /// </summary>
        public override void SetData(object data)
        {
            title.SetText(true, (string)data);
            second.SetText(true, index % 2 == 0 ? "poor_connection" : Long);
            // Index 2 gives an amount of 6 and index 3 gives 9, so the list has rows both below
            // and above the 7.
            item.Set(index % 2 == 0 ? "carrot" : "brick", index * 3, 7);
        }
    }

    sealed class SampleCell : BaseItemRenderer
    {
        readonly TextLocalization title = new(), price = new();
        readonly ItemAmount item = new();

        public static SceneObject Build()
        {
            var cell = new SampleCell();
            return Kit.GridCard(cell, Kit.Line(cell.title, 20, 28, anchor: Anchor.Center), Kit.Item(cell.item),
                Kit.PriceButton("green", null, cell.price, new()));
        }

        /// <summary>
        /// Here the key also names the item, so each entry of cells.data has to work as both. The
        /// price is passed with false, since it is a number and not a key. Index 0 gives an amount
        /// of 12 and a price of 3.
        /// </summary>
        public override void SetData(object data)
        {
            title.SetText(true, (string)data);
            item.Set((string)data, 12 * (index + 1));
            price.SetText(false, (index + 3).ToString());
        }
    }
}
