/// <summary>Brings a player who was caught to the place of this object, and lets them go on.</summary>
public sealed class SetPlayerBack : ActionTask
{
    /// <summary>How long the creature is scared before it disappears, in seconds.</summary>
    private const float ScareSeconds = 0.9f;

    public override string Info => $"Set the player back to {AgentObject.Name}";

    // The player may leave the land meanwhile. Then the graph ends, but the creature still has to appear again.
    protected override void OnExecute() => GCR.instance.OrFail().StartRoutine(Steps());

    private IEnumerator Steps()
    {
        var trap = Owner.Board.Get<SceneObject>(IPlayerTrap.Caller).OrNull()?.Get<IPlayerTrap>();
        var place = AgentObject;
        try
        {
            CaughtPlayer.Hold();
            yield return Wait.Seconds(ScareSeconds);
            if (place.Exists() && Avatar_Local.instance.OrNull() is { } player)
            {
                yield return player.TransitionDeparture(true, true, "respawn");
                if (player.Exists())
                {
                    if (place.Exists())
                    {
                        player.Teleport(place.Transform.Position, place.Transform.Rotation, null, null);
                        TamselCamera.ForceSnapRecenter();
                    }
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
        if (place.Exists())
            EndAction();
    }
}
