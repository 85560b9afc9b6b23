// Back to firm ground after a touch of something harmful, and away to other places of the level.
public partial class ActorBase
{
    private const float Blink = 0.25f, Fade = 1;

    /// <summary>Who has heard nothing by then comes back by itself.</summary>
    private const float LongestWait = 8;

    /// <summary>How a creature goes and comes.</summary>
    private sealed record Transition(string DepartureEffect, string ArrivalEffect, float ArrivalSeconds);

    private static readonly Transition _teleport = new(BundleIDDefDefines.FX_TELEPORT_AWAY, BundleIDDefDefines.FX_TELEPORT_ARRIVE, 1.75f);
    private static readonly Transition _respawn = new(BundleIDDefDefines.FX_BOUNDARY_DEATH, BundleIDDefDefines.FX_BOUNDARY_RESPAWN, 1);

    private readonly Dictionary<string, SceneObject> _transitionEffects = [];

    public bool IsTransitionDeparting { get; private set; }
    public bool IsTransitionArriving { get; private set; }

    // --- Coming back --------------------------------------------------------------------------------------------

    /// <summary>The server puts it where it last stood on firm ground; where that is no good, the nearest place of the map has to do.</summary>
    public void RequestRespawn()
    {
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Action, transform.Position, MoverMoveInputVector, transform.Rotation, MoverVelocityMagnitude, ActorActionType.IdleBreak01);
        if (Physics.Cast(new Ray(_lastGoodPosition + Vector3.UnitY * 2, -Vector3.UnitY), out var ground, 3, StandingMask, TriggerRule.Ignore) && !IsHazard(ground.SceneObject))
        {
            WorldXtHandler.RequestRespawn();
            StartRoutine(GiveUpWaiting());
        }
        else
            RespawnNearby();
    }

    private static bool IsHazard(SceneObject ground) =>
        CoreLevelBase.instance.OrNull() is CoreLevelBaseWorld level && level.collisionRespawn.Exists(hazard => ReferenceEquals(hazard, ground));

    private IEnumerator GiveUpWaiting()
    {
        yield return Wait.Seconds(LongestWait);
        if (_isRespawning && !IsTransitionDeparting && !IsTransitionArriving)
            RespawnNearby();
    }

    private void RespawnNearby()
    {
        WorldMapLocation? nearest = null;
        var places = Objects.All<WorldMapLocation>();
        for (int i = places.Count - 1; i >= 0; i--)
        {
            if (places[i].worldBlipType is EBlipType.SpawnPoint or EBlipType.Portal && (!nearest.Exists() || DistanceTo(places[i]) < DistanceTo(nearest)))
                nearest = places[i];
        }
        if (nearest.Exists())
        {
            StartRoutine(RespawnToWorldLocation(nearest.uniqueMapId));
            return;
        }
        LogError("#Respawn# Not Good");
        _isRespawning = false;

        float DistanceTo(WorldMapLocation place) => Vector3.DistanceSquared(place.Transform.Position, transform.Position);
    }

    /// <summary>The server has told everybody where a player's creature goes on.</summary>
    protected void OnRespawnReceived(WorldObjectRecievedRespawnMessage message) =>
        StartRoutine(ReceivedRespawn(message.position, message.rotation, message.UserUUID == UserManager.Me?.UUID));

    public IEnumerator ReceivedRespawn(Vector3 position, Quaternion rotation, bool isMe)
    {
        yield return TransitionDeparture(isMe, true, "respawn");
        Teleport(position, rotation);
        yield return Wait.Seconds(Blink);
        yield return TransitionArrival(isMe, true, "respawn");
    }

    // --- Places of the map --------------------------------------------------------------------------------------

    public IEnumerator RespawnToWorldLocation(string worldMapId) => GoToWorldLocation(worldMapId, "respawn");
    public IEnumerator TeleportToWorldLocation(string worldMapId) => GoToWorldLocation(worldMapId, "teleport");

    private IEnumerator GoToWorldLocation(string worldMapId, string transitionType)
    {
        yield return TransitionDeparture(true, true, transitionType);
        Avatar_Local.instance.OrNull()?.TeleportFromMap(worldMapId);
        yield return Wait.Seconds(Blink);
        yield return TransitionArrival(true, true, transitionType);
    }

    // --- Going and coming ---------------------------------------------------------------------------------------

    /// <param name="isMe">It is the player's own: there are sounds, and the picture may go dark.</param>
    /// <param name="transitionType">"teleport" or "respawn".</param>
    public IEnumerator TransitionDeparture(bool isMe, bool useFadeOut, string transitionType)
    {
        _isRespawning = IsTransitionDeparting = true;
        bool teleports = transitionType == "teleport";
        if (isMe)
            (teleports ? Sounds.OrNull()?.teleportAway : Sounds.OrNull()?.boundaryDeath)?.Play(SceneObject);
        if (teleports)
            AnimationTeleportDepart();
        else
            AnimationBoundaryDeath();
        ShowEffect(Of(transitionType)?.DepartureEffect);
        yield return Wait.Seconds(Blink);
        if (isMe)
            FadeCamera(useFadeOut, true);
        yield return Wait.Seconds(Fade);
        IsTransitionDeparting = false;
    }

    public IEnumerator TransitionArrival(bool isMe, bool useFadeIn, string transitionType)
    {
        IsTransitionArriving = true;
        bool teleports = transitionType == "teleport";
        if (isMe)
            (teleports ? Sounds.OrNull()?.teleportArrive : Sounds.OrNull()?.boundaryRespawn)?.Play(SceneObject);
        if (teleports)
            AnimationTeleportArrival();
        else
            AnimationBoundaryRespawn();
        var transition = Of(transitionType);
        ShowEffect(transition?.ArrivalEffect);
        if (isMe)
            FadeCamera(useFadeIn, false);
        yield return Wait.Seconds(transition?.ArrivalSeconds ?? 0);
        IsTransitionArriving = _isRespawning = false;
    }

    private static Transition? Of(string type) => type switch { "teleport" => _teleport, "respawn" => _respawn, _ => null };

    private static void FadeCamera(bool fades, bool goes)
    {
        var fader = CameraFader.Current;
        if (fades && goes)
            fader.FadeOut(Fade);
        else if (fades)
            fader.FadeIn(Fade);
        new TamselAudioInfo(goes ? "event:/cutscenes/boundary_camera_fade_out" : "event:/cutscenes/boundary_camera_fade_in").Play(fader.SceneObject);
    }

    /// <summary>Loaded once, then switched on again each time.</summary>
    private void ShowEffect(string? effectDefId)
    {
        if (effectDefId is null)
            return;
        if (_transitionEffects.TryGetValue(effectDefId, out var known) && known.Exists())
        {
            known.SetActive(false);
            known.SetActive(true);
            return;
        }
        if (BaseDef.GetDefComponent<BundleIDDefComponent>(effectDefId, true) is { BundleID.Length: > 0 } def)
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(def.BundleID, SceneObject, transform, true, effect => _transitionEffects[effectDefId] = effect);
    }
}
