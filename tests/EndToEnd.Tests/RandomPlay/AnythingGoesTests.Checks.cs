/*
 * Compares the state of the running game with rules that must hold between rounds: nothing is
 * held, the tile grid and the buildings agree, the counters match the city, and the chat shows the
 * open requests. Live calls the four checks after CloseEverything and before Remember and
 * ComeBack. CheckNothingIsHeld also needs the names that Begin stores in layers after its restart;
 * without them, it would report each active layer.
 */
namespace Pellorin.EndToEnd;

// The conditions that must hold when the player has closed and released everything.
public sealed partial class AnythingGoesTests
{
    static IEnumerable<Building> Things => SceneManager.instance!.mapElements.OfType<Building>().Where(thing => thing is not Land);

    /// <summary>The names of the objects above the city at the start of the test.</summary>
    List<string> layers = [];

    /// <summary>
    /// Compares by name, because ComeBack restarts the game between rounds while layers is stored
    /// once. LogManager and Toasts may be active or not without failing a check.
    /// </summary>
    static IEnumerable<string> Layers =>
        GUIUtils.canvas!.SceneObject.Children.Where(child => child.ActiveInHierarchy).Select(child => child.Name)
            .Except(["LogManager", "Toasts"]);

    void CheckNothingIsHeld()
    {
        // Each row adds a text only if its condition is violated, so one failure lists all the
        // leftovers together.
        List<string> held =
        [
            .. Layers.Except(layers),
            .. PopupManager.instance!.openPopups.Select(popup => $"{popup}"),
            .. If(Navigator.instance!.IsAnyScreenOpen(), $"{Navigator.instance!.Peek()}"),
            .. If(Building.EDIT_MODE || Building.PREVIEW_MODE, "the city is being changed"),
            .. If(TileTouchHandler.PREVIEWED_ELEMENT != null || TileTouchHandler.DISPLACED_ELEMENT != null, "a building is lifted"),
            .. If(CameraPan.instance!.locked, "the camera is locked"),
            .. If(InputManager.disableForNow || TrainingManager.IsLocked, "the input is locked"),
            .. Things.Where(thing => thing.selected || thing.state == Building.State.preview)
                .Select(thing => $"{thing.typeString} {thing.id}"),
            .. App.Scenes.FindAll<FloatingItem>().Select(item => $"{item}"),
            .. App.Scenes.FindAll<BaseProductDraggable>().Select(item => $"{item}"),
            .. App.Scenes.FindAll<BuildingProgressbar>().Select(bar => $"{bar}"),
        ];
        Assert.True(held.Count == 0, "These are still open, selected or locked: " + string.Join(", ", held));

        // The text is built before the call, even if isSo is false, so it must also be computable
        // when nothing is open.
        static IEnumerable<string> If(bool isSo, string what) => isSo ? [what] : [];
    }

    /// <summary>Checks that each building has its tiles for itself, and that the tiles are on the player's land.</summary>
    static void CheckPlaces()
    {
        var grid = TileManager2.instance!;
        // Counts the tiles that the buildings claim, for the comparison with the grid after the
        // loop.
        var taken = 0;
        foreach (var thing in Things)
        {
            Assert.True(Vector3.Distance(grid.GetPlace(thing), thing.Transform.Position) < 0.01f,
                $"{thing.typeString} {thing.id} is not drawn at its tiles.");
            foreach (var index in grid.GetTilesIndexes(thing.buildingData!.X, thing.buildingData.Y, thing.size))
            {
                taken++;
                // Floor elements have their own array with the same indexes, so a floor element
                // and another building can share a place.
                var owner = (grid.IsFloorElement(thing) ? grid.floorTiles : grid.tiles)[index].mapElement;
                Assert.True(owner == thing,
                    $"{thing.typeString} {thing.id} is on a tile that the grid assigns to {owner?.typeString} {owner?.id}.");
                Assert.True(thing.assetRules is { floatable: true } || !grid.CheckIfOutOfPlatform(grid.tiles[index].position),
                    $"{thing.typeString} {thing.id} is outside the player's land.");
            }
        }
        // The loop goes from buildings to tiles; this finds tiles that still point to a building
        // that does not claim them. For example, a single 2x2 building claims 4 tiles, so a fifth
        // tile that refers to it gives 4 against 5.
        Assert.Equal(taken, grid.tiles.Concat(grid.floorTiles).Count(tile => tile.mapElement is Building and not Land));
    }

    static void CheckCounters()
    {
        Assert.Equal(Things.OfType<Residency>().Sum(home => home.population), Player.population);
        Assert.Equal(Things.OfType<Storage>().Sum(storage => storage.capacity), Player.storageMaxCapacity);
        // The type is in both pairs only so that a failure names it.
        Assert.All(Things.GroupBy(thing => thing.type),
            kind => Assert.Equal((kind.Key, kind.Count()), (kind.Key, Player.buildingCount.Count(kind.Key))));
        Assert.True(Player.money >= 0 && Player.pearl >= 0 && !Player.storage.allKeis.Any(item => Player.storage.Count(item) < 0),
            "The player's money, gems or goods are negative.");
        // Compares texts, with the expected ones formatted by Kit, so an indicator that was not
        // refreshed fails even if the player's data is right. A negative sum of goods is expected
        // to be displayed as 0.
        Assert.Equal(
            (Kit.Number(Player.money), Kit.Number(Player.pearl), Kit.Number(Player.population), Kit.Number(Player.level),
                Kit.Ratio(Math.Max(0, Player.storage.sum * Player.resourceCountMultiplier),
                    Player.storageMaxCapacity * Player.resourceCountMultiplier)),
            (Shown<MoneyIndicator>(), Shown<GemIndicator>(), Shown<PopulationIndicator>(), Shown<LevelIndicator>(),
                Shown<StorageIndicator>()));
    }

    /// <summary>
    /// Checks the requests for products in the tribe's chat. Each request must be visible with its current amount if the player can donate
    /// to it or collect from it.
    /// </summary>
    void CheckRequests()
    {
        if (!Player.hasTribe || Server.TribeOf((int)Player.id) is not { } tribe)
            return;
        // The player's own request counts until it is collected, but only if something was given:
        // with a CurrentValue of 0 it is left out. For other members, the server decides whether
        // the request is still open.
        var open = Server.World.Requests.Where(request => request.Owner.Id == Player.id ? !request.IsCollected && request.CurrentValue > 0
            : tribe.Members.Exists(member => member.Id == request.Owner.Id) && Server.IsOpen(request, Server.Now));
        // Works in one direction: the chat may show more than the open requests. An outdated
        // amount fails, as "request 7: 2" is not in a chat that has "request 7: 1".
        Assert.Empty(open.Select(Describe)
            .Except(TribeChatController.instance!.GetChatList().Select(message => Describe(message.DonationRequest))));

        static string Describe(DonationRequest? request) => $"request {request?.Id}: {request?.CurrentValue}";
    }
}
