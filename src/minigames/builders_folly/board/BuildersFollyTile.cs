using static BuildersFollyData;

/// <summary>Something that stands on the board: a piece of path, a station, or a fixed tile of the level.</summary>
public class BuildersFollyTile : BehaviourBase
{
    /// <summary>A way through the tile. A station has one for each entrance, and all end at its exit.</summary>
    [Authored]
    public new class Path
    {
        public Transform[] pathPoints = [];

        public Vector3 First => pathPoints[0].Position;

        public Vector3 Last => pathPoints[^1].Position;
    }

    [ChartDef("Localization")] public string StationName = "";
    public ETileTypes tileType;
    public ETileGridPlacement tileGridPlacement;

    /// <summary>One for each cell that the tile covers.</summary>
    public BuildersFollyGridSpot[] gridSpots = [];
    public Path[] paths = [];
    public SceneObject? invalidIndicator;
    public Sprite? stationImage;
    public SceneObject? selectedIndicator;

    // The parts that are mirrored and turned.
    public Transform? flip;
    public Transform? rotate;
    public Transform? fxAttachPoint;

    /// <summary>A saw has caught a worker on this piece of path.</summary>
    [Runtime] public bool trappedVazozor;
    [Runtime] public bool flipped;

    /// <summary>How often the tile is turned by 90 degrees, from 0 to 3.</summary>
    [Runtime] public int tileRotation;

    /// <summary>The column and row of its anchor. -1 while the tile is off the board.</summary>
    [Runtime] public int gridXspot, gridZspot;
    [Runtime] public Animator? animator;

    // The neighbours of a piece of path.
    [Runtime] public BuildersFollyTile? previousTile;
    [Runtime] public BuildersFollyTile? nextTile;

    private bool _wasValid = true;

    /// <summary>False if the tile may not stand where it does.</summary>
    public bool isValid { get; set; } = true;

    protected override void OnStart() => animator = GetInChildren<Animator>();

    /// <summary>Shows whether the tile may stand here.</summary>
    public void UpdateValid()
    {
        if (isValid == _wasValid)
            return;
        _wasValid = isValid;
        invalidIndicator.OrNull()?.SetActive(!isValid);
    }

    public void AnimationDelivered() => animator.OrNull()?.SetTrigger("Delivered");

    /// <param name="inPlay">True when the tile begins to work, false when it has finished.</param>
    public void AnimationTrigger(bool inPlay) => animator.OrNull()?.SetTrigger(inPlay ? "Working" : "Finished");
}
