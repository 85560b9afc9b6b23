/// <summary>
/// Shows how the main quest has ended, and waits until the player leaves or stays. The answer is then in the variable "resultsReply".
/// </summary>
public sealed class QuestShowResults : ActionTask
{
    private const string Reply = "resultsReply";
    private const int LongestMissing = 10;

    private string _window = "";
    private int _missingFrames;

    public override string Info => "Show quest results screen.";

    protected override void OnExecute()
    {
        Board.Set(Reply, false);
        _missingFrames = 0;
        _window = QuestManager.instance.OrFail().ShowResults(this) ?? "";
    }

    /// <summary>Counts as "stay" if the window can't be loaded.</summary>
    protected override void OnUpdate()
    {
        if (CoreLoadingManager.IsLoading || CoreWindowManager.ExistsOrIsLoading(_window))
            _missingFrames = 0;
        else if (++_missingFrames > LongestMissing)
            Return(false);
    }

    /// <param name="leave">Whether the player wants to leave the place of the quest.</param>
    public void Return(bool leave)
    {
        Board.Set(Reply, leave);
        EndAction();
    }
}
