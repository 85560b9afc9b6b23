/// <summary>Offers a minigame to the player, or joins it at once.</summary>
public sealed class NetworkMinigameJoinRequest : ActionTask
{
    [ChartDef("Level", Needs = typeof(MinigameDefComponent))] public string levelDefId = "";

    /// <summary>If false, a window describes the game and lets the player decide.</summary>
    public bool skipPopUp;

    /// <summary>If no window is used: true loads the level like any other, false asks the server to join the game.</summary>
    public bool roomJoin;

    public override string Info => levelDefId.Length > 0
        ? "Sends a Minigame Join Request ('mj')"
        : "Sends a Minigame Join Request. MISSING Level Def Id!";

    protected override void OnExecute()
    {
        if (levelDefId.Length > 0)
            Join();
        EndAction(levelDefId.Length > 0);
    }

    private void Join()
    {
        if (!skipPopUp)
            UI_Window_CasualGameConfirmation.OpenWindow(BaseDef.GetDef(levelDefId, false));
        else if (roomJoin)
            RoomManager.instance.OrFail().LoadLevel(levelDefId);
        else
            MinigameXtHandler.Join(levelDefId).FireAndForget();
    }
}
