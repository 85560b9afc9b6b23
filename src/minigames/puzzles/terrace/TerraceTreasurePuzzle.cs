/// <summary>
/// Gates and pools on a slope. The player opens gates and so leads the water down. One of the six ways ends at the treasure, after all others
/// the puzzle begins anew.
/// </summary>
public partial class TerraceTreasurePuzzle : ManagedBehaviour
{
    private const float ClickDistance = 60, StartDistance = 6;
    private const int Gates = 13, FirstBottomGate = 11, Flags = 7;

    public VirtualCamera? virtualStartCam;

    /// <summary>The gates: the spring, two, four, four, and the two at the bottom.</summary>
    public List<SceneObject> blocks = [];
    public List<SceneObject> waterLevels = [];

    /// <summary>The falls, one for each gate.</summary>
    public List<SceneObject> waterParticles = [];

    /// <summary>The falls of every day, one from each pool. They rest while their pool is golden.</summary>
    public List<SceneObject> usualFalls = [];

    /// <summary>What each of the six ways ends in. The first is the treasure.</summary>
    public List<SceneObject> treasureWater = [];
    public SceneObject startBlock;
    public SceneObject? endBlock;
    public float moveDuration = 0.5f;

    /// <summary>How long players see the end of a way, in seconds. If it isn't the treasure, a press leads on.</summary>
    public float waitTime = 5;

    /// <summary>Calls the graphs of the puzzle when it starts, when the treasure is found, and at the end of any other way.</summary>
    public WiredEvent onStart = new(), onTreasure = new(), onWrong = new();

    private readonly bool[] _treasure = new bool[Flags + 1];
    private Routine? _ending;
    private int _defaultLayerMask;

    public bool IsPlaying => virtualStartCam.OrNull()?.SceneObject.Active ?? false;
    public bool IsLocked { get; private set; }

    protected override void MStart()
    {
        _defaultLayerMask = Layers.Mask("Default");
        base.MStart();
        virtualStartCam.OrNull()?.SceneObject.SetActive(false);
        DisableGates();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Clicks on windows and buttons are not meant for the water behind them.
        if (!GameKeys.WasMousePressed || Pointers.IsOverAnything || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera
            || !Physics.Cast(camera.ScreenToRay(Mouse.Position), out var hit, ClickDistance, _defaultLayerMask, TriggerRule.Ignore))
            return;
        if (IsPlaying || ReferenceEquals(hit.SceneObject, startBlock) && IsNear(startBlock))
            Click(hit.SceneObject);
    }

    /// <summary>From further away, a click is meant for something else, such as the camera.</summary>
    private static bool IsNear(SceneObject thing) => Avatar_Local.instance.OrNull() is { } player
        && Vector3.DistanceSquared(player.Transform.Position, thing.Transform.Position) < StartDistance * StartDistance;

    public void Click(SceneObject clicked)
    {
        Log.Info(clicked.Name);
        if (ReferenceEquals(clicked, startBlock))
            StartGame();
        else if (ReferenceEquals(clicked, endBlock))
            EndGame();
        else if (clicked.Get<PropertyTweenAnimator>().Exists())
        {
            int gate = blocks.IndexOf(clicked);
            if (gate is > 0 and < FirstBottomGate)
                Open(gate);
            else if (gate is >= FirstBottomGate and < Gates)
                OpenLast(gate);
            if (gate != Gates - 1)
                Log.Info("Fail");
        }
        ShowState();
    }

    [Callable]
    public void StartGame()
    {
        if (IsLocked)
            return;
        if (!IsPlaying)
            onStart.Invoke();
        virtualStartCam.OrNull()?.SceneObject.SetActive(true);
        OpenSpring();
        ShowState();
    }

    private void OpenSpring()
    {
        Play(blocks[0], true);
        Play(waterLevels[0], true);
        waterParticles[0].SetActive(true);
        Enable(0, 1, 2);
    }

    private void OpenLast(int gate)
    {
        Log.Info(string.Join(',', Enumerable.Range(1, Flags).Select(flag => $"T{flag} {_treasure[flag]}")));
        Play(blocks[gate], true);
        waterParticles.ElementAtOrDefault(gate).OrNull()?.SetActive(true);
        CheckTreasure();
    }

    private static readonly int[][] _ways = [[1, 3, 6], [1, 4, 6], [1, 4, 7], [2, 4, 6], [2, 4, 7], [2, 5, 7]];

    public void CheckTreasure()
    {
        int way = Array.FindIndex(_ways, flags => Array.TrueForAll(flags, flag => _treasure[flag]));
        if (way < 0)
        {
            Log.Info("Not Correct");
            return;
        }
        // The way before may not have been reset yet. Its reset would hide the treasure, or close what the player opens next.
        StopRoutine(_ending);
        treasureWater.ForEach(static end => end.SetActive(false));
        treasureWater[way].SetActive(true);
        Play(treasureWater[way], true);
        (way == 0 ? onTreasure : onWrong).Invoke();
        _ending = StartRoutine(way == 0 ? finalTreasure() : ResetGame());
    }

    private IEnumerator finalTreasure()
    {
        IsLocked = true;
        DisableGates();
        startBlock.Get<Interactable>().OrNull()?.SetAllowInteraction(false);
        yield return Wait.Seconds(waitTime);
        EndGame();
        startBlock.Get<Collider>().OrNull()?.Enabled = false;
    }

    private IEnumerator ResetGame()
    {
        DisableGates();
        yield return GameKeys.Pause(waitTime);
        // The player may have opened gates meanwhile.
        DisableGates();
        for (int i = 1; i < blocks.Count; i++)
            Play(blocks[i], false);
        foreach (var water in treasureWater)
        {
            Play(water, false);
            water.SetActive(false);
        }
        WaterLevelReset(waterLevels, 0);
        ParticleDisabler(waterParticles, 1);
        Array.Clear(_treasure);
        // The player may have left meanwhile.
        if (IsPlaying)
            OpenSpring();
        else
            waterParticles[0].SetActive(false);
        ShowState();
    }

    /// <summary>The player leaves the puzzle as it is.</summary>
    [Callable]
    public void EndGame()
    {
        virtualStartCam.OrNull()?.SceneObject.SetActive(false);
        DisableGates();
    }

    /// <summary>Lets a gate sink.</summary>
    [NotYetUsed("For gates that don't move by themselves.")]
    public void BlockMoveUp(SceneObject block) =>
        block.Transform.TweenPosition(block.Transform.Position - Vector3.UnitY, moveDuration).Eased(Ease.InOutQuad);
}
