/// <summary>Brings a player who was caught to the place of this object, and lets them go on.</summary>
public sealed class SetPlayerBack : ActionTask
{
    private Routine? _steps;

    public override string Info => $"Set the player back to {AgentObject.Name}";

    // The player may leave the land meanwhile. Then the graph ends, but the creature still has to appear again.
    protected override void OnExecute() => _steps = GCR.instance.OrNull()?.StartRoutine(Steps());

    private IEnumerator Steps()
    {
        var trap = Owner.Board.Get<SceneObject>(IPlayerTrap.Caller).OrNull()?.Get<IPlayerTrap>();
        var place = AgentObject.Transform.Pose;
        try
        {
            if (Avatar_Local.instance.OrNull() is { } player)
            {
                yield return player.TransitionDeparture(true, true, "respawn");
                if (player.Exists())
                {
                    player.Teleport(place.Position, place.Rotation, null, null);
                    TamselCamera.ForceSnapRecenter();
                    trap.OrNull()?.TeleportFinished();
                    yield return player.TransitionArrival(true, true, "respawn");
                }
            }
        }
        finally
        {
            CaughtPlayer.Release();
            trap.OrNull()?.RespawnFinished();
        }
        EndAction();
    }
}
