using static BuildersFollyData;

/// <summary>
/// The frame of the board, and what stands around it. Both follow the size of each board. While the player chooses a level, workers go
/// round the empty board.
/// </summary>
public class BuildersFollyScenery : BehaviourBase
{
    private const float Gap = 0.09f;

    // The far side and the near side are placed by their middle.
    public Transform far;
    public Transform right;
    public Transform near;

    // The beams of the frame. Each is one metre long, and made longer here.
    public Transform[] across = [];
    public Transform[] along = [];
    public Transform[] pegs = [];

    /// <summary>Workers who carry things round the empty board. Shown while no level is played.</summary>
    public SceneObject parade;

    private bool _isLevelShown = true;

    protected override void OnStart()
    {
        if (BuildersFollyGame.instance.OrNull() is { } game)
            game.LevelStarted += _ => Arrange(game.gridManager.gridSpots_center.GetLength(1), game.gridManager.gridSpots_center.GetLength(0));
    }

    protected override void OnUpdate()
    {
        if (BuildersFollyGame.instance.OrNull() is not { } game)
            return;
        bool isLevelShown = game.GameState is not (BuildersFollyGame.EgameState.splashScreen or BuildersFollyGame.EgameState.levelSelect);
        if (isLevelShown == _isLevelShown)
            return;
        _isLevelShown = isLevelShown;
        parade.SetActive(!isLevelShown);
        if (isLevelShown)
            return;
        Arrange(10, 8);
        game.LookAtBoard(EGridSizes._10X8);
    }

    private void Arrange(int columns, int rows)
    {
        far.LocalPosition = new Vector3(columns / 2f, 0, Gap);
        right.LocalPosition = new Vector3(columns + Gap, 0, 0);
        near.LocalPosition = new Vector3(columns / 2f, 0, -rows - Gap);
        float[] sides = [-Gap, columns + Gap], ends = [Gap, -rows - Gap];
        for (int i = 0; i < 2; i++)
        {
            across[i].LocalPosition = new Vector3(columns / 2f, 0, ends[i]);
            across[i].LocalScale = new Vector3(columns + 2 * Gap, 1, 1);
            along[i].LocalPosition = new Vector3(sides[i], 0, -rows / 2f);
            along[i].LocalRotation = Rotations.FromAngles(new Vector3(0, 90, 0));
            along[i].LocalScale = new Vector3(rows + 2 * Gap, 1, 1);
        }
        for (int i = 0; i < pegs.Length; i++)
            pegs[i].LocalPosition = new Vector3(sides[i % 2], 0, ends[i / 2]);
    }
}
