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
            yield return Wait.Seconds(ScareSeconds);
            // Whoever travels meanwhile stays where the journey leads.
            if (place.Exists() && Avatar_Local.instance.OrNull() is { IsTransitionDeparting: false } player && !CaughtPlayer.IsGone)
            {
                yield return player.StartRoutine(player.Respawn.SetBack(isMe: true, () =>
                {
                    player.Teleport(place.Transform.Position, place.Transform.Rotation);
                    TamselCamera.ForceSnapRecenter();
                }));
            }
            trap.OrNull()?.TeleportFinished();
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
