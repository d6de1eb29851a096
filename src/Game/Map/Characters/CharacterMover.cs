namespace Pellorin.Map;

/// <summary>Moves a creature through the city, in a straight line from one random position to the next.</summary>
/// <remarks>The creature pauses at each position.</remarks>
public sealed class CharacterMover : DravelObject, IFrameHook
{
    public enum MoveState { moving, standing, flying }

    public enum Directions { front_left, front_right, back_left, back_right }

    public enum ArrivalState { none = -1, arriving, arrived, leaving, left }

    public delegate void ChangeSituationEvent(CharacterMover sender, BuildingEvent.CharMoveArgs args);

    public delegate void ChangeArrivalStateEvent(CharacterMover sender, BuildingEvent.CharacterArrivalArgs args);

    /// <summary>The smallest offset of a creature's random target from the corner of a land square, in tiles along x and z.</summary>
    /// <remarks>Some targets lie next to the land.</remarks>
    const int NearestSpot = -8;

    /// <summary>The largest offset of a creature's random target from the corner of a land square, in tiles along x and z.</summary>
    /// <remarks>Some targets lie next to the land.</remarks>
    const int FarthestSpot = 15;

    /// <summary>
    /// If the shorter of a creature's movements along x and z is at least this share of the longer one, both count as equally long.
    /// </summary>
    const float AxisTolerance = 0.999f;

    const float FlyHeight = 50, FlySeconds = 2;

    Directions direction, lastDirection;
    MoveState moveState = MoveState.standing;
    List<Vector3> vectorPath = [];
    TileData? endTile;
    Vector3 reservedPosition;
    bool isMoving;

    /// <summary>Raised when the creature turns, or when it changes between standing, walking and floating.</summary>
    public event ChangeSituationEvent? ChangeSituation;

    public event ChangeArrivalStateEvent? ChangeArrivalState;

    public required Character character { get; init; }

    /// <summary>Whether the creature is outside the city's land, where it floats because there is no ground to walk on.</summary>
    public bool isOverSpace => !_sceneManager.IsLand(_tileManager2.GetTilePosition(Transform.Position));

    protected override void OnStarted()
    {
        endTile = GetRandomAroundPlatformTileData();
        ResetPath();
        SetCharacterMovePosition(0);
        character.CharStateChange += Character_CharStateChangeHandler;
        if (character.charState == Character.CharState.moving)
            Begin();
        else if (character.charState == Character.CharState.appearing && SceneObject.GetInChildren<SkeletonAnimation>() is { } skeleton)
            skeleton.Completed += Skeleton_CompletedHandler;
    }

    /// <summary>Starts the creature's movement to its next random position.</summary>
    /// <remarks>Does nothing while the creature is flying away.</remarks>
    public void Come()
    {
        if (character.charState == Character.CharState.flying || vectorPath.Count == 0)
            return;
        ChangeArrivalState.Raise(handler => handler(this, new(ArrivalState.arriving)));
        // For creatures, numLevels in the presentation settings is the time in seconds for ten world units.
        var seconds = Vector3.Distance(vectorPath[0], vectorPath[^1]) * character.assetRules!.numLevels / 10;
        App.Tweens.Value(SceneObject, 0, 1, SetCharacterMovePosition, seconds, Ease.InOutSine, onEnd: OnArrived);
    }

    public void OnFrame()
    {
        if (!isMoving)
            return;
        var position = Transform.Position with { Y = 0 };
        var way = position - reservedPosition;
        reservedPosition = position;
        var movement = isOverSpace ? MoveState.flying
            : way.LengthSquared() < 1e-10f ? MoveState.standing : MoveState.moving;
        var facing = GetDirection(way.X, way.Z);
        if (movement == moveState && facing == direction)
            return;
        (moveState, direction) = (movement, facing);
        ChangeSituation.Raise(handler => handler(this, new(movement, facing)));
    }

    void Begin()
    {
        isMoving = true;
        Come();
    }

    void Skeleton_CompletedHandler(TrackEntry entry)
    {
        SceneObject.GetInChildren<SkeletonAnimation>()!.Completed -= Skeleton_CompletedHandler;
        Begin();
    }

    void OnArrived()
    {
        ChangeArrivalState.Raise(handler => handler(this, new(ArrivalState.arrived)));
        ResetPath();
        Delay(Come, 1 + Random.Shared.NextSingle() * 5);
    }

    void ResetPath()
    {
        var startTile = endTile;
        endTile = GetRandomAroundPlatformTileData();
        vectorPath = startTile == null || endTile == null ? [] : CreatePath(startTile, endTile);
    }

    static List<Vector3> CreatePath(TileData startTile, TileData endTile)
    {
        var half = _tileManager2.tilesData.tileSize / 2;
        return [.. new PathFinder().FindPath(startTile, endTile).OfType<TileData>()
            .Select(tile => tile.globalPosition - _tileManager2.mapOffset + new Vector3(half, 0, half))];
    }

    /// <summary>Returns a random tile on or near the player's land, or null if the player has no land.</summary>
    static TileData? GetRandomAroundPlatformTileData()
    {
        if (_sceneManager.GetPlatformPositions() is not { Count: > 0 } places)
            return null;
        var (x, z) = places[Random.Shared.Next(places.Count)];
        var tiles = _tileManager2.tilesData;
        return _tileManager2.GetTile(
            Math.Clamp(x + Random.Shared.Next(NearestSpot, FarthestSpot + 1), 0, tiles.width - 1),
            Math.Clamp(z + Random.Shared.Next(NearestSpot, FarthestSpot + 1), 0, tiles.height - 1));
    }

    /// <summary>Returns the direction in which a creature faces when it moves by the given distances along x and z.</summary>
    /// <remarks>A new direction must last for two frames before it counts, so that the creature does not flicker.</remarks>
    Directions GetDirection(float dx, float dz)
    {
        var candidate = character.charState != Character.CharState.moving ? Directions.front_left
            : MathF.Abs(dx) * AxisTolerance > MathF.Abs(dz) ? dx < 0 ? Directions.back_left : Directions.front_right
            : MathF.Abs(dx) < MathF.Abs(dz) * AxisTolerance ? dz < 0 ? Directions.front_left : Directions.back_right
            : dx > 0 ? Directions.front_right : Directions.back_left;
        if (candidate == lastDirection)
            return candidate;
        lastDirection = candidate;
        return direction;
    }

    void SetCharacterMovePosition(float t)
    {
        if (vectorPath.Count > 0)
            Transform.Position = Vector3.Lerp(vectorPath[0], vectorPath[^1], t);
    }

    void Character_CharStateChangeHandler(Character sender, BuildingEvent.CharStateArgs args)
    {
        if (args.newState != Character.CharState.flying)
            return;
        App.Tweens.Stop(SceneObject);
        CancelDelay(Come);
        isMoving = false;
        var reservedFlyPosition = Transform.Position;
        App.Tweens.Value(SceneObject, 0, FlyHeight, height => Transform.Position = reservedFlyPosition + new Vector3(0, height, 0),
            FlySeconds, Ease.InQuint, onEnd: SceneObject.Destroy);
    }
}
