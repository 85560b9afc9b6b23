/// <summary>A step that calls methods of other components.</summary>
public sealed class InvokeEvent : ActionTask
{
    public WiredEvent invoked = new();

    public override string Info => "Calls other components";

    protected override void OnExecute()
    {
        invoked.Invoke();
        EndAction();
    }
}
