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

    /// <summary>The part that trembles while the tile is moved, and jumps if a path can't end there.</summary>
    public Transform? jiggleTransform;

    /// <summary>The tile trembles by at most one degree. These angles say into which directions.</summary>
    public Vector3 jiggleMaxRotation = new(5, 0, 5);
    public float jiggleRotationSpeed = 5;

    /// <summary>How high the tile is lifted while it is moved.</summary>
    public float moveIndicatorHeight = 0.2f;

    /// <summary>The colour of <see cref="selectedIndicator"/> while the tile is moved.</summary>
    public Color moveIndicatorColor = new(0, 1, 0);
    [Runtime] public bool inMoveMode;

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

    private bool _wasValid = true, _isWorking;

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

    /// <summary>Lifts the tile and lets it tremble until <see cref="inMoveMode"/> is cleared.</summary>
    public IEnumerator PulseIndicator()
    {
        if (inMoveMode || jiggleTransform.OrNull() is not { } moved)
            yield break;
        inMoveMode = true;
        var (lift, rest) = (Vector3.UnitY * moveIndicatorHeight, moved.LocalRotation);
        moved.LocalPosition += lift;
        var mark = selectedIndicator.OrNull()?.GetInChildren<Visual>(inactive: true).OrNull()?.OwnMaterial();
        var color = mark.OrNull()?.Color ?? default;
        mark.OrNull()?.Color = moveIndicatorColor;
        var target = rest;
        for (float time = 1; inMoveMode; time += Clock.DeltaTime * jiggleRotationSpeed)
        {
            if (time >= 1)
            {
                var share = new Vector3(Rng.Range(-1f, 1f), Rng.Range(-1f, 1f), Rng.Range(-1f, 1f));
                (time, target) = (0, rest * Rotations.FromAngles(jiggleMaxRotation * share));
            }
            moved.LocalRotation = Rotations.RotateTowards(rest, target, time);
            yield return null;
        }
        mark.OrNull()?.Color = color;
        (moved.LocalPosition, moved.LocalRotation) = (moved.LocalPosition - lift, rest);
    }

    public void AnimationDelivered() => animator.OrNull()?.SetTrigger("Delivered");

    /// <param name="inPlay">True when the tile begins to work, false when it has finished.</param>
    public void AnimationTrigger(bool inPlay)
    {
        _isWorking = inPlay;
        animator.OrNull()?.SetTrigger(inPlay ? "Working" : "Finished");
        if (!inPlay)
            return;
        switch (tileType)
        {
            case ETileTypes.FixedResource: BuildersFollyAudio.PlayMaterialWiggle(); break;
            case ETileTypes.StationBuild: BuildersFollyAudio.PlayStationBuildHammer(); break;
            case ETileTypes.StationKiln: BuildersFollyAudio.PlayStationKiln(); break;
            case ETileTypes.StationCut: BuildersFollyAudio.PlayStationCutSaw(); break;
            case ETileTypes.StationSew: BuildersFollyAudio.PlayStationSew(); break;
            case ETileTypes.StationDye: BuildersFollyAudio.PlayStationDyeCooking(); break;
        }
    }

    /// <summary>Ends the work when nobody is there any more to finish it.</summary>
    public void StopWorking()
    {
        if (_isWorking)
            AnimationTrigger(false);
    }
}
