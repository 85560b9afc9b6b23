// Brings a creature back to firm ground after it touched something harmful, and teleports it to other places of the level.
public partial class ActorBase
{
    private const float PauseSeconds = 0.25f, FadeSeconds = 1;

    /// <summary>How many seconds to wait for the server. After that, the creature returns without it.</summary>
    private const float ServerTimeout = 8;

    /// <summary>The effects with which a creature disappears and appears again.</summary>
    private sealed record Transition(string DepartureEffect, string ArrivalEffect, float ArrivalSeconds);

    private static readonly Transition _teleport = new(BundleIDDefDefines.FX_TELEPORT_AWAY, BundleIDDefDefines.FX_TELEPORT_ARRIVE, 1.75f);
    private static readonly Transition _respawn = new(BundleIDDefDefines.FX_BOUNDARY_DEATH, BundleIDDefDefines.FX_BOUNDARY_RESPAWN, 1);

    private readonly Dictionary<string, SceneObject> _transitionEffects = [];

    public bool IsTransitionDeparting { get; private set; }
    public bool IsTransitionArriving { get; private set; }

    /// <summary>
    /// Asks the server to put the creature where it last stood on firm ground. If there is no such place, uses the nearest spawn point.
    /// </summary>
    public void RequestRespawn()
    {
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Action, transform.Position, MoverMoveInputVector, transform.Rotation,
            MoverVelocityMagnitude, ActorActionType.IdleBreak01);
        if (FindFirmGround(_lastGoodPosition, out var ground) && !IsHazard(ground.SceneObject))
        {
            WorldXtHandler.RequestRespawn();
            StartRoutine(RespawnAfterTimeout());
        }
        else
            RespawnNearby();
    }

    private static bool IsHazard(SceneObject ground) =>
        CoreLevelBase.instance.OrNull() is CoreLevelBaseWorld level && level.collisionRespawn.Exists(hazard => ReferenceEquals(hazard, ground));

    private IEnumerator RespawnAfterTimeout()
    {
        yield return Wait.Seconds(ServerTimeout);
        if (_isRespawning && !IsTransitionDeparting && !IsTransitionArriving)
            RespawnNearby();
    }

    private void RespawnNearby()
    {
        WorldMapLocation? nearest = null;
        var places = Objects.All<WorldMapLocation>();
        for (int i = places.Count - 1; i >= 0; i--)
        {
            bool isArrival = places[i].worldBlipType is EBlipType.SpawnPoint or EBlipType.Portal;
            if (isArrival && (!nearest.Exists() || DistanceTo(places[i]) < DistanceTo(nearest)))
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

    /// <summary>Called when the server sends where a player's creature appears again.</summary>
    protected void OnRespawnReceived(WorldObjectRecievedRespawnMessage message) =>
        StartRoutine(ReceivedRespawn(message.position, message.rotation, message.UserUUID == UserManager.Me?.UUID));

    public IEnumerator ReceivedRespawn(Vector3 position, Quaternion rotation, bool isMe)
    {
        yield return TransitionDeparture(isMe, true, "respawn");
        Teleport(position, rotation);
        yield return Wait.Seconds(PauseSeconds);
        yield return TransitionArrival(isMe, true, "respawn");
    }

    public IEnumerator RespawnToWorldLocation(string worldMapId) => GoToWorldLocation(worldMapId, "respawn");
    public IEnumerator TeleportToWorldLocation(string worldMapId) => GoToWorldLocation(worldMapId, "teleport");

    private IEnumerator GoToWorldLocation(string worldMapId, string transitionType)
    {
        yield return TransitionDeparture(true, true, transitionType);
        Avatar_Local.instance.OrNull()?.TeleportFromMap(worldMapId);
        yield return Wait.Seconds(PauseSeconds);
        yield return TransitionArrival(true, true, transitionType);
    }

    /// <summary>Lets the creature disappear.</summary>
    /// <param name="isMe">True for the player's own creature. Only then there are sounds, and the screen can fade.</param>
    /// <param name="useFadeOut">Whether the screen fades to black.</param>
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
        ShowEffect(FindTransition(transitionType)?.DepartureEffect);
        yield return Wait.Seconds(PauseSeconds);
        if (isMe)
            FadeCamera(useFadeOut, true);
        yield return Wait.Seconds(FadeSeconds);
        IsTransitionDeparting = false;
    }

    /// <summary>Lets the creature appear. See <see cref="TransitionDeparture"/>.</summary>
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
        var transition = FindTransition(transitionType);
        ShowEffect(transition?.ArrivalEffect);
        if (isMe)
            FadeCamera(useFadeIn, false);
        yield return Wait.Seconds(transition?.ArrivalSeconds ?? 0);
        IsTransitionArriving = _isRespawning = false;
    }

    private static Transition? FindTransition(string type) => type switch { "teleport" => _teleport, "respawn" => _respawn, _ => null };

    private static void FadeCamera(bool fades, bool isDeparture)
    {
        var fader = CameraFader.Current;
        if (fades && isDeparture)
            fader.FadeOut(FadeSeconds);
        else if (fades)
            fader.FadeIn(FadeSeconds);
        string sound = isDeparture ? "event:/cutscenes/boundary_camera_fade_out" : "event:/cutscenes/boundary_camera_fade_in";
        new TamselAudioInfo(sound).Play(fader.SceneObject);
    }

    /// <summary>Shows an effect at the creature. Loads it the first time, and restarts it later.</summary>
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
        {
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(def.BundleID, SceneObject, transform, true,
                effect => _transitionEffects[effectDefId] = effect);
        }
    }
}
