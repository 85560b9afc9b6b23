/// <summary>A saw blade that moves to and fro over the cells of its track. It catches workers on the paths there.</summary>
public class BuildersFollySawTrapTile : BuildersFollyTile
{
    private const float SecondsToReset = 1;

    /// <summary>True once the first worker has a resource. Blades and workers wait for that.</summary>
    public static bool resourceCollectingDone;

    public Transform? sawBlade;

    /// <summary>The cell that the blade moves to.</summary>
    [Runtime] public int currentGridIndex;
    [Runtime] public bool movingForward = true;

    private Vector3 _startPos;

    public BuildersFollyGridSpot Target => gridSpots[currentGridIndex];

    /// <summary>The cell that the blade comes from.</summary>
    public BuildersFollyGridSpot Left => gridSpots[currentGridIndex == 0 ? 1
        : currentGridIndex == gridSpots.Length - 1 ? currentGridIndex - 1
        : movingForward ? currentGridIndex - 1 : currentGridIndex + 1];

    protected override void OnStart()
    {
        base.OnStart();
        this.DoAfterWait(SecondsToReset, () =>
        {
            if (this.Exists())
                ResetTrap();
        });
    }

    public void ResetTrap()
    {
        (movingForward, currentGridIndex) = (true, 0);
        PutBlade(_startPos = gridSpots[0].position);
    }

    private void PutBlade(Vector3 place) => sawBlade.OrNull()?.Position = place;

    /// <summary>Moves the blade within a step.</summary>
    /// <param name="left">The share of the step that is left.</param>
    public void UpdateMove(float left) => PutBlade(Vector3.Lerp(Target.position, _startPos, Math.Clamp(left, 0, 1)));

    /// <summary>Ends a step: the blade has arrived, and turns at the ends of its track.</summary>
    public void UpdateGridPoint()
    {
        PutBlade(_startPos = Target.position);
        int last = gridSpots.Length - 1;
        if (last == 0)
            return;
        if (currentGridIndex == (movingForward ? last : 0))
            movingForward = !movingForward;
        currentGridIndex += movingForward ? 1 : -1;
    }
}
