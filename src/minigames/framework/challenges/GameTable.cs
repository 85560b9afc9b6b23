namespace World_Challenge;

/// <summary>A table in the world at which games for one player are played. The talk beside it leads through them.</summary>
public abstract class GameTable : WorldChallenge
{
    /// <summary>The game stands here.</summary>
    public Transform tableCenter;

    /// <summary>Null while nobody plays.</summary>
    protected TableGame? Game { get; private set; }

    /// <summary>True while the player reads the instructions.</summary>
    public abstract bool ShowsInstructions { get; }

    /// <summary>Makes the chosen game.</summary>
    protected abstract void MakeGame();

    protected void MakeGame(SceneObject template)
    {
        RemoveGame();
        var made = template.Copy(tableCenter.SceneObject, active: false);
        made.Transform.LocalPosition = Vector3.Zero;
        made.Transform.LocalRotation = Quaternion.Identity;
        Game = made.Get<TableGame>()!;
        Game.table = this;
        made.SetActive(true);
    }

    protected virtual void RemoveGame()
    {
        Game.OrNull()?.SceneObject.Destroy();
        Game = null;
    }

    public override void InitializeGame()
    {
        base.InitializeGame();
        MakeGame();
    }

    public override void StartGame()
    {
        base.StartGame();
        StartChallenge();
    }

    public override void ResetGame()
    {
        base.ResetGame();
        Game.OrNull()?.ResultsDone();
    }

    public override void EndGame()
    {
        base.EndGame();
        RemoveGame();
    }

    /// <summary>Ends the challenge with a result.</summary>
    /// <param name="inGamesResults">A <see cref="TableGame.EGamesResults"/>.</param>
    public abstract void GameReturn(int inGamesResults);
}
