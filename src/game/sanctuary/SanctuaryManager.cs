/// <summary>Settings of homes, and answers about the home in which the player is.</summary>
public class SanctuaryManager : SingletonManagerBase<SanctuaryManager>
{
    /// <summary>A surface is a floor if the upward part (y) of its normal is at least this, else a wall.</summary>
    private const float FloorNormal = 0.5f;

    private static int _sanctuaryLayer = -1;

    /// <summary>The tint of the mark below an object that fits where it is.</summary>
    [field: Authored] public Color colorValid { get; private set; } = new(1, 1, 1, 0.4f);

    /// <summary>The tint of the mark below an object that does not fit.</summary>
    [field: Authored] public Color colorInvalid { get; private set; } = new(1, 1, 1, 0.4f);

    // Rules for placing objects.
    [field: Authored] public bool forceWallItemsToWall { get; private set; }
    [field: Authored] public bool forceGroundItemsToGround { get; private set; }
    [field: Authored] public bool allowOverlappingItems { get; private set; }

    /// <summary>Whether objects may not overlap the house, the plot and things that move.</summary>
    [field: Authored] public bool enableStaticObjects { get; private set; }

    /// <summary>The distance between an object and the mark below it.</summary>
    [field: Authored] public float highlightNudge { get; private set; } = 0.1f;

    // Seconds of the fade when the player goes through a door.
    [field: Authored] public float globalRoomFadeOut { get; private set; } = 0.25f;
    [field: Authored] public float globalRoomFadeWait { get; private set; } = 0.25f;
    [field: Authored] public float globalRoomFadeIn { get; private set; } = 0.5f;

    /// <summary>How high the player's creature can step in homes, so that it gets over rugs and thresholds.</summary>
    [field: Authored] public float stepHeight { get; private set; } = 0.85f;

    /// <summary>Null if the player has left no home yet.</summary>
    internal SanctuaryStand? LastStand { get; set; }

    /// <summary>The mask of the layer on which the surfaces for objects are.</summary>
    public static int sanctuaryLayer => _sanctuaryLayer != -1 ? _sanctuaryLayer : _sanctuaryLayer = Layers.Mask("Sanctuary");

    /// <summary>Whether the last home that the player entered is their own. It keeps its value after the player has left.</summary>
    public static bool mySanctuary =>
        UserManager.Me is { } me && SanctuaryXtHandler.sanctuaryJoinOwnerUUID is { } owner && owner == me.UUID;

    public static bool inSanctuary => SanctuaryController.instance.Exists();

    public static bool inSanctuaryInterior => SanctuaryController.instance.OrNull() is { isInterior: true };
    public static bool inSanctuaryExterior => SanctuaryController.instance.OrNull() is { isInterior: false };
    public static bool sanctuaryHasLoaded => SanctuaryController.instance.OrNull() is { hasInitialized: true };

    protected override void OnQuit()
    {
        base.OnQuit();
        SanctuarySaving.SaveLeftHomeBeforeEnd();
    }

    public static bool IsWall(Vector3 inNormal) => inNormal.Y < FloorNormal;
}
