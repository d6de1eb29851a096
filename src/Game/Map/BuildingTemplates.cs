namespace Pellorin.Map;

/// <summary>Registers the templates from which buildings, ships and creatures are created.</summary>
/// <remarks>Also returns the template name for a building type.</remarks>
static class BuildingTemplates
{
    /// <summary>The drawing order of ships, which makes them appear behind everything on the land.</summary>
    /// <remarks>Ships lie off the western edge of the land.</remarks>
    const int ShipOrder = -100;

    /// <summary>The drawing order of flying birds, in front of everything on the ground.</summary>
    const int BirdOrder = 1000;

    /// <summary>
    /// The template for each type of service building, such as the warehouse, that has its own class: its name, and the function that
    /// builds the object.
    /// </summary>
    static readonly Dictionary<MapElement.Type, (string Name, Func<SceneObject> Make)> supports = new()
    {
        [MapElement.Type.club] = ("ClubPrefab", () => Body(new Club(), balloon: club => new ClubBalloonTrigger((Club)club))),
        [MapElement.Type.storage] = ("StoragePrefab", () => Body(new Storage())),
        [MapElement.Type.tradeCenter] = ("TradeCenterPrefab", () => Body(new TradeCenter(), new TradecenterDecorator())),
        [MapElement.Type.shop] = ("ShopPrefab", () => Body(new Shop())),
        [MapElement.Type.order] = ("OrderPrefab", () => Body(new OrderBuilding(), new OrderDecorator())),
        [MapElement.Type.townHall] = ("TownHallPrefab", () => Body(new TownHall())),
        [MapElement.Type.tribeBuilding] = ("TribeBuildingPrefab", () => Body(new TribeBuilding())),
        [MapElement.Type.achievementBuilding] = ("AchievementBuildingPrefab",
            () => Body(new AchievementBuilding(), balloon: trophies => new AchievementBalloonTrigger(trophies))),
        [MapElement.Type.spaceship] = ("SpaceshipPrefab", () => Body(new Spaceship(), new SpaceshipBodyDecorator())),
    };

    public static void Register()
    {
        foreach (var (name, make) in supports.Values)
            Templates.Add(name, make);
        Templates.Add("UnknownBuildingPrefab", () => Body(new UnknownBuilding()));
        Templates.Add("BuildingPrefab", () => Body(new Building()));
        Templates.Add("CaravansaryPrefab", () => Body(new Caravansary(), new CaravansaryDecorator()));
        Templates.Add("HarborPrefab", () =>
        {
            var harbor = Body(new Harbor(), new HarborDecorator());
            harbor.Add(new CoopShip());
            harbor.Add(new HarborShip());
            return harbor;
        });
        Templates.Add("CoopShipPrefab", () =>
        {
            var portal = new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("coopPortal", ResourceManager.SkeletonType.map), Order = ShipOrder - 1,
            };
            portal.SetAnimation("idle", hasLoopAnimation: true);
            return Ship(new CoopShipElement
            {
                type = MapElement.Type.coopShip, typeString = nameof(MapElement.Type.coopShip),
                capsuleColider = new CapsuleCollider { Radius = 0.5f, Height = 1.2f, Center = new(0, 0.3f, 0) },
                portalObject = new("Portal", active: false) { portal },
            }, new CoopShipDecorator());
        });
        Templates.Add("HarborShipPrefab", () => Ship(new HarborShipElement
        {
            type = MapElement.Type.harborShip, typeString = nameof(MapElement.Type.harborShip),
            capsuleColider = new CapsuleCollider { Radius = 0.5f, Height = 1.2f, Center = new(0, 0.3f, 0) },
        }, new HarborShipDecorator()));
        Templates.Add("LightHousePrefab", () =>
        {
            var skeleton = new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("lighthouse", ResourceManager.SkeletonType.map),
            };
            skeleton.SetAnimation("idle", hasLoopAnimation: true); // Without an animation, the drawing shows the fire.
            var body = new CapsuleCollider { Radius = 0.2f, Height = 0.8f, Center = new(0, 0.4f, 0) };
            var lightHouse = new LightHouse { coopIsActive = true, collider = body };
            var bird = new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("bird", ResourceManager.SkeletonType.map), Order = BirdOrder,
            };
            return new("LightHouse")
            {
                lightHouse, skeleton, body, new LightHouseDecorator { owner = lightHouse, skeletonAnimation = skeleton },
                new MapElementTouchHandler { mapElement = lightHouse },
                new SceneObject("Gull")
                {
                    bird, new Gull { skeletonAnimation = bird }, new BirdDecorator { owner = lightHouse, skeletonAnimation = bird },
                },
            };
        });
        Templates.Add("_CoversPrefab", () => new("Cover") { new FixedSkeletonAnimation() });
        Templates.Add("UnderConstructionProgressBar", UnderConstructionProgressBar.Make);
        Templates.Add(nameof(SingleFactoryProgressbar), SingleFactoryProgressbar.Make);
        Templates.Add("_ArrowsPrefab", () => new("Arrows")
        {
            // The tile colors are drawn over the lifted building, because a wide building would hide them. They are transparent, so the
            // building stays visible.
            new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("arrows", ResourceManager.SkeletonType.map), Layer = SortingLayer.Displaced,
                Order = 10_000,
            },
        });
        Templates.Add("_SelectGlowPrefab", () =>
        {
            var skeleton = new FixedSkeletonAnimation();
            return new("SelectGlow") { skeleton, new SelectGlowDecorator { skeletonAnimation = skeleton } };
        });
        // ParticleActivator sets the area and the rate of both effects to suit the size of the building.
        Templates.Add("BuildingOpeningParticle", () => CreateParticleEffect("building-opening", new()
        {
            Sprite = Star("twinkle"), Burst = 16, Duration = 0.5f, Lifetime = 1.2f, Speed = 420, Spread = 140, Gravity = 620, Size = 30,
            Colors = [Color.White, Color.Parse("#ffd454"), Color.Parse("#ff9dbb"), Color.Parse("#ff9dbb00")],
        }));
        Templates.Add("BuildingLevelupParticle", () => CreateParticleEffect("animal-levelup", new()
        {
            Sprite = Star("twinkle"), Duration = 3, Lifetime = 1.4f, Speed = 170, Spread = 30, Gravity = -60, Size = 34,
            Colors = [Color.Parse("#9ae9ff00"), Color.White, Color.Parse("#fff3b0"), Color.Parse("#a873dc00")],
        }));
        Templates.Add("AnimatedMapElement", () =>
        {
            var (skeleton, body) = (new FixedSkeletonAnimation(), new CapsuleCollider { Radius = 0.35f, Height = 0.7f });
            var meteor = new AnimatedMapElement { skeletonAnimation = skeleton, capsuleCollider = body };
            return new("AnimatedMapElement") { meteor, skeleton, body, new MapElementTouchHandler { mapElement = meteor } };
        });
        Templates.Add("CharacterPrefab", () =>
        {
            var (character, skeleton) = (new Character(), new FixedSkeletonAnimation());
            var shadow = new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("characterShadow", ResourceManager.SkeletonType.map),
            };
            var bubble = new FixedSkeletonAnimation
            {
                Data = ResourceManager.GetSkeleton("characterBubble", ResourceManager.SkeletonType.map),
            };
            return new("Character")
            {
                character, skeleton, new SceneObject("Shadow") { shadow }, new SceneObject("Bubble") { bubble },
                new CharacterDecorator { owner = character, skeletonAnimation = skeleton, shadow = shadow, bubble = bubble },
                new CapsuleCollider { Radius = 0.1f, Height = 0.4f, Center = new(0, 0.2f, 0) },
                new MapElementTouchHandler { mapElement = character },
            };
        });
        Templates.Add("BlockPrefab", () => Make(new Decorative(), new BuildingDecorator()));
        Templates.Add("ExtensionPrefab", () =>
        {
            var land = new Obstacle();
            var made = Make(land, new ExtensionDecorator());
            made.Add(new CoverExtensionDecorator { owner = land });
            return made;
        });
        Templates.Add("PlatformPrefab", () => Make(new Platform(), new PlatformDecorator()));
        Templates.Add("Decorative*Prefab", _ => Make(new Decorative(), new BuildingDecorator()));
        Templates.Add("Residency*Prefab", _ => Body(new Residency()));
        foreach (var pattern in (string[])["FactorySingle*Prefab", "Test/FactorySingle*Prefab"])
            Templates.Add(pattern, _ => Body(new Factory2(), new FactoryDecorator(), animal => new AnimalBalloonTrigger(animal)));
        Templates.Add("FactoryQueued*Prefab", _ => Body(new Factory2(), new FactoryDecorator(), lab => new FactoryBalloonTrigger(lab)));
        Templates.Add("FactoryAgriculture*Prefab", _ => Body(new Factory2(), new AgricultureDecorator()));
    }

    /// <summary>Returns the name of the template from which buildings of the given type are created.</summary>
    /// <remarks>Buildings that are loaded from the player's data use the same template as new ones.</remarks>
    public static string For(MapElement.Type type) => SceneManager.GetBuildingFamily((int)type) switch
    {
        SceneManager.BuildingFamily.factory => ForFactory((int)type),
        SceneManager.BuildingFamily.residency => ForResidency((int)type),
        SceneManager.BuildingFamily.support => ForSupport((int)type),
        SceneManager.BuildingFamily.obstacle => "ExtensionPrefab",
        _ when type == MapElement.Type.caravansary => "CaravansaryPrefab",
        _ when type == MapElement.Type.harbor => "HarborPrefab",
        _ => ForDecoration((int)type),
    };

    public static string ForDecoration(int type) => SceneManager.GetBuildingFamily(type) switch
    {
        SceneManager.BuildingFamily.decorative => $"Decorative{(MapElement.Type)type}Prefab",
        SceneManager.BuildingFamily.block => "BlockPrefab",
        _ => "BuildingPrefab",
    };

    public static string ForSupport(int type) => supports.GetValueOrDefault((MapElement.Type)type).Name ?? "UnknownBuildingPrefab";

    public static string ForResidency(int type) => $"Residency{(MapElement.Type)type}Prefab";

    /// <summary>Returns the template name for a factory type, such as "FactorySinglepandaPrefab" for the home of the pandas.</summary>
    /// <remarks>
    /// The name contains "Queued" for laboratories, which have a production queue, "Agriculture" for fields, which offer several products,
    /// and "Single" for animal homes.
    /// </remarks>
    public static string ForFactory(int type)
    {
        var name = ((MapElement.Type)type).ToString();
        var context = new ExecutionContext(name);
        var rules = Scripting.ScriptEngine.instance!;
        var form = rules.GetVariable("@maxQueues", context).AsInt != 1 ? "Queued"
            : rules.GetVariable("@availableProducts", context).AsMap?.Count >= 2 ? "Agriculture" : "Single";
        return $"Factory{form}{name}Prefab";
    }

    /// <summary>Creates the scene object of a ship, which stays hidden until the ship sets off for the harbor.</summary>
    static SceneObject Ship(ShipElement ship, ShipDecorator decorator)
    {
        var skeleton = new FixedSkeletonAnimation
        {
            Data = ResourceManager.GetSkeleton(ship.typeString, ResourceManager.SkeletonType.map), Order = ShipOrder, IsShown = false,
        };
        (decorator.owner, decorator.skeletonAnimation) = (ship, skeleton);
        ship.capsuleColider!.Enabled = false; // The ship is still hidden, so it must not react to touches.
        var made = new SceneObject(ship.typeString)
        {
            ship, skeleton, decorator, ship.capsuleColider!, new MapElementTouchHandler { mapElement = ship },
        };
        if (ship.portalObject != null)
            made.Add(ship.portalObject);
        return made;
    }

    static SceneObject CreateParticleEffect(string sound, Particles particles)
    {
        var flying = new ParticleRenderer { Particles = particles, Layer = SortingLayer.Displaced };
        return new("Sparks") { flying, new ParticleActivator { particleObject = flying, openingSoundClip = sound } };
    }

    static Sprite? Star(string name) => ResourceManager.GetSprite(name, ResourceManager.AtlasName.gui);

    /// <summary>Creates the scene object of a building, with the construction site or gift box that can cover it.</summary>
    /// <param name="decorator">The component that displays the building, or null for the standard one.</param>
    /// <param name="balloon">
    /// Creates the balloon that shows what the player can collect at the building. Null for buildings without one: on fields, the ripe crop
    /// is visible anyway.
    /// </param>
    static SceneObject Body(Building building, BodyDecorator? decorator = null, Func<Building, BaseBalloonTrigger>? balloon = null)
    {
        var made = Make(building, decorator ?? new());
        made.Add(new CoverDecorator { owner = building });
        if (balloon != null && !AppController.MAP_VISIT)
            made.Add(balloon(building));
        return made;
    }

    static SceneObject Make(Building building, BuildingDecorator decorator)
    {
        var skeleton = new FixedSkeletonAnimation { IsGround = building is Platform or Obstacle };
        (decorator.owner, decorator.skeletonAnimation) = (building, skeleton);
        var made = new SceneObject(building.GetType().Name)
        {
            building, skeleton, decorator, new ArrowDecorator { owner = building },
            building is Factory2
                ? new FactoryProgressbarFactory { building = building } : new BuildingProgressbarFactory { building = building },
            new BuildingAudioTrigger { building = building },
        };
        if (building is Factory2 factory)
            made.Add(new InteractCountProgressbarFactory { building = factory });
        return made;
    }
}
