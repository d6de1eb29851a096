/*
 * Opens sheets for real elements of the city and measures them on screen, rather than comparing
 * pictures. Sheets supplies pairs of a screen and a building, the theory pushes each one and
 * resizes the window under it, and FindFaults reads the resulting layout and describes what is
 * wrong. The helpers at the end do the geometry for it. Both iterators are lazy and read shared
 * state such as the player's level, the scene and the window size, so the moment at which they are
 * enumerated matters. A separate fact checks that a tapped animal stays visible above its sheet.
 */
using static Pellorin.Ui.Localization.Locales;
using static Pellorin.Ui.Navigator;

namespace Pellorin.EndToEnd;

/// <summary>Tests the sheets, which are screens that cover the lower part of the window, in windows of every shape.</summary>
public sealed class SheetTests : GameplayTest
{
    /// <summary>
    /// The minimum height of a text and the minimum size of a touch area, in pixels of an upright window that is 720 pixels wide.
    /// </summary>
    const float SmallestText = 14, SmallestTarget = 60;

    /// <summary>
    /// The caller opens each sheet before the next step of this iterator runs, so a change made
    /// here affects only the sheets that follow. The locked obstacle therefore comes before the
    /// level is raised.
    /// </summary>
    static IEnumerable<(ScreenType Sheet, MapElement About)> Sheets()
    {
        var city = SceneManager.instance!.mapElements;
        yield return (ScreenType.obstacle, city.OfType<Obstacle>().First(land => land.locked));
        Player.level = 60; // At this level, all products are unlocked.
        var laboratories = city.GetAll<Factory2>(MapElement.Type.ecosystem).Concat(city.GetAll<Factory2>(MapElement.Type.sense)).ToList();
        // Only the last laboratory gets an order, so with two or more of them the sheet is also
        // tested for a laboratory without this order.
        laboratories[^1].Produce(new("strongEars"));
        foreach (var laboratory in laboratories)
            yield return (ScreenType.factoryqueued, laboratory);
        var homes = city.GetAll<Residency>(MapElement.Type.smallHouse);
        foreach (var kind in new[] { MapElement.Type.plantProducer, MapElement.Type.camel })
            yield return (ScreenType.factorysingle, city.GetAll(kind)[0]);
        // The first home is raised to its highest level while the second keeps its own, so both
        // cases are laid out.
        homes[0].level = homes[0].assetRules!.numLevels;
        foreach (var home in homes.Take(2))
            yield return (ScreenType.residency, home);
        yield return (ScreenType.decoration, city.GetAll(MapElement.Type.bigTree)[0]);
    }

    [Theory]
    [InlineData(en_US)]
    [InlineData(fa_IR)]
    [InlineData(de_DE)]
    [InlineData(ru_RU)]
    public void Sheets_fit_every_window_and_are_large_enough_in_an_upright_one(Localization.Locales language)
    {
        Localization.instance!.locale = language;
        Reload();
        // Faults are gathered over all sheets and sizes, so that one run reports them together
        // instead of stopping at the first.
        List<string> faults = [];
        foreach (var (kind, building) in Sheets())
        {
            var sheet = Navigator.instance!.Push(kind, new(building, null))!.SceneObject;
            Pass(1);
            // The window changes its shape while the sheet is open.
            foreach (var size in new[] { (720, 1280), (600, 1000), (768, 1024), (1000, 1040), (1280, 720) })
            {
                WindowSize = size;
                Pass(0.1);
                // AddRange runs FindFaults to its end here, before the loop sets the next window
                // size.
                faults.AddRange(FindFaults(sheet, building).Select(fault => $"{kind} of {building.type} at {size}: {fault}"));
            }
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults));
    }

    /// <summary>The camera moves to the animal. Otherwise, the sheet would cover it.</summary>
    [Fact]
    public void An_animal_in_the_lower_part_of_the_window_stays_above_its_sheet()
    {
        var camel = SceneManager.instance!.mapElements.GetAll<Factory2>(MapElement.Type.camel)[0];
        CameraPan.instance!.Zoomto(1.4f);
        Pass(2);
        CameraPan.instance.MovetoImmediate(camel.Transform.Position, new(0, -250));
        Pass(0.1);
        TapAt(camel);
        Pass(2);
        var lowestCorner = camel.Transform.Position + camel.halfSize * new Vector3(1, 0, -1);
        Assert.True(OnScreen(lowestCorner).Y > Screen<FactorySingleScreen>().SceneObject.Find("Sheet")!.Box.WorldRectangle.Top);
    }

    static IEnumerable<string> FindFaults(SceneObject sheet, MapElement building)
    {
        var (width, height) = App.Platform.Graphics.ScreenSize;
        // A window that is not upright gets the scale 0, which makes both minimum sizes 0 and so
        // turns off those checks. 1000 x 1040 still counts as upright, 1280 x 720 does not.
        var scale = height > width ? DesignSize.ScaleFor(App.Platform.Graphics) / 0.9f : 0;
        var labels = sheet.Tree(includeInactive: false).Where(part => part.Get<Label>() is { Text: not "" }).ToList();
        var targets = sheet.Tree(includeInactive: false).Where(part => part.Get<ITouchable>() != null).ToList();
        foreach (var label in labels)
            if (SizeOf(label.Get<Label>()!) * label.Transform.Scale.X < SmallestText * scale)
                yield return $"\"{label.Get<Label>()!.Text}\" is {SizeOf(label.Get<Label>()!) * label.Transform.Scale.X} pixels high";
        foreach (var target in targets.Where(target => target.Get<Slider>() == null)) // A bar only displays a value and cannot be touched.
            if (Reach(target) is var area && Math.Min(area.Right - area.Left, area.Top - area.Bottom) < SmallestTarget * scale)
                yield return $"{target.Name} is {area.Right - area.Left} x {area.Top - area.Bottom}";
        // Union keeps a part that is both a label and a target only once.
        List<SceneObject> parts = [.. labels.Union(targets)];
        foreach (var part in parts)
        {
            var area = part.Box.WorldRectangle;
            if (area.Left < 0 || area.Right > width || area.Bottom < 0 || area.Top > height)
                yield return $"{part.Name} extends beyond the window";
            // Taking only the parts before this one compares each pair once: four parts give six
            // comparisons.
            foreach (var other in parts.TakeWhile(other => other != part))
                if (!IsWithin(part, other) && !IsWithin(other, part) && Overlap(area, other.Box.WorldRectangle))
                    yield return $"{part.Name} covers {other.Name}";
        }
        if (OnScreen(building.Transform.Position).Y < sheet.Find("Sheet/Ribbon")!.Box.WorldRectangle.Top)
            yield return "the sheet covers its building";
    }

    /// <summary>
    /// Derives the font size actually drawn from the first letter that has a width, because a
    /// laid-out letter can be narrower than its nominal advance. With a font size of 30, an advance
    /// of 12 instead of 15 gives 24.
    /// </summary>
    static float SizeOf(Label label)
    {
        foreach (var letter in label.Letters)
            if (letter.Advance > 0)
                return label.FontSize * letter.Advance / label.AdvanceOf(label.Text[letter.Index]);
        return label.FontSize;
    }

    static ClipRectangle Reach(SceneObject target) => (target.Find("Reach") ?? target).Box.WorldRectangle;

    /// <summary>
    /// The search starts at the part itself, so a part is within itself. Nested parts, such as a
    /// text on its button, may thus overlap.
    /// </summary>
    static bool IsWithin(SceneObject part, SceneObject? other)
    {
        for (var parent = part; parent != null; parent = parent.Parent)
            if (parent == other)
                return true;
        return false;
    }

    /// <summary>
    /// Rectangles must share more than one pixel in both directions. Spans of 0 to 100 and 99 to
    /// 200 share exactly 1 and do not count.
    /// </summary>
    static bool Overlap(in ClipRectangle one, in ClipRectangle other) =>
        Math.Min(one.Right, other.Right) - Math.Max(one.Left, other.Left) > 1
            && Math.Min(one.Top, other.Top) - Math.Max(one.Bottom, other.Bottom) > 1;
}
