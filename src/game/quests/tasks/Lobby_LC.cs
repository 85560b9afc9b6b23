/// <summary>Opens a new lobby for the player, in place of an earlier one.</summary>
public sealed class Lobby_LC : ActionTask
{
    public LobbyManager.ELobbyType lobbyType = LobbyManager.ELobbyType.MINIGAME_JOIN;

    /// <summary>The level of the game. Empty for quests.</summary>
    [ChartDef("Level")] public string associatedDefId = "";

    public override string Info => "Sends a network lc message";

    protected override void OnExecute()
    {
        LobbyManager.instance.OrFail().LobbyLeave(lobbyType);
        LobbyManager.instance.OrFail().LobbyCreate(lobbyType, associatedDefId, null);
        EndAction();
    }
}
