/// <summary>Takes the player home.</summary>
public sealed class GoHome : ActionTask
{
    protected override void OnExecute()
    {
        EndAction();
        // The step has already ended and doesn't await the request.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
    }
}
