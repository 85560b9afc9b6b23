/// <summary>Plays the sled run of the scene, and waits until it is over.</summary>
public sealed class PlayToboggan : ActionTask
{
    private const string ManagerName = "TobogganGameManager";

    /// <summary>Whether the player has won.</summary>
    public GraphValue<bool> Success = new();

    public override string Info => "Plays the toboggan part.";

    protected override void OnExecute()
    {
        if (TobogganGameManager.instance.OrNull() is not { Name: ManagerName } game)
        {
            Dbg.LogError($"PlayToboggan of {Owner.Path} found no object \"{ManagerName}\" with a sled run in the scene.");
            EndAction(false);
            return;
        }
        game.Setup(isWon =>
        {
            Success.Value = isWon;
            EndAction();
        });
    }
}
