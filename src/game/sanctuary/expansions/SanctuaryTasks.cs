// Graph steps for talks about building rooms.

/// <summary>Opens the plan of the player's house.</summary>
public sealed class OpenSanctuaryExpansionShop : ActionTask
{
    protected override void OnExecute()
    {
        UI_Window_Shop_SanctuaryExpansions.OpenWindow();
        EndAction();
    }
}

/// <summary>Takes over what a worker has finished in the player's home.</summary>
public sealed class CompleteSanctuaryUpgrade : ActionTask
{
    protected override void OnExecute()
    {
        if (SanctuaryController.instance.Exists())
            SanctuaryController.SetSanctuaryJobComplete();
        EndAction();
    }
}

/// <summary>Whether no finished work waits for the player in the home where they live now.</summary>
[NotYetUsed("For graphs at home that wait for the workers.")]
public sealed class VazozorsAvailable : ConditionTask
{
    public override string Info => "If vazozor builders avaialble";

    protected override bool OnCheck() => SanctuaryController.instance.Exists() && !VazozorController.instance.VazozorsFinished("", -1);
}

/// <summary>Whether a worker has finished in the home where the player lives now, and the player has not taken that over yet.</summary>
public sealed class VazozorsFinished : ConditionTask
{
    /// <summary>Whether workers in the player's other homes count, too.</summary>
    public bool anywhere;

    public override string Info => "If vazozor builders have finished upgrade";

    protected override bool OnCheck() => SanctuaryController.instance.Exists()
        && (anywhere ? VazozorController.instance.GetAllVazozorsFinished() > 0 : VazozorController.instance.VazozorsFinished("", -1));
}
