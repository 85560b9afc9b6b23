/// <summary>Brings a creature back to firm ground after it touched something harmful, and teleports it to other places of the level.</summary>
internal sealed class ActorRespawn(ActorBase actor)
{
    private const float PauseSeconds = 0.25f, FadeSeconds = 1;

    /// <summary>How many seconds to wait for the server. After that, the creature returns without it.</summary>
    private const float ServerTimeout = 8;

    private const int FramesBetweenPoints = 11;
    private const float StepBack = 5;

    /// <summary>The effects with which a creature disappears and appears again.</summary>
    private sealed record Transition(string DepartureEffect, string ArrivalEffect, float ArrivalSeconds);

    private static readonly Transition _teleport = new(BundleIDDefDefines.FX_TELEPORT_AWAY, BundleIDDefDefines.FX_TELEPORT_ARRIVE, 1.75f);
    private static readonly Transition _respawn = new(BundleIDDefDefines.FX_BOUNDARY_DEATH, BundleIDDefDefines.FX_BOUNDARY_RESPAWN, 1);

    private readonly Dictionary<string, SceneObject> _effects = [];
    private Vector3 _firmPosition;
    private Quaternion _firmRotation = Quaternion.Identity;
    private int _framesSincePoint;
    private Routine? _timeout;

    /// <summary>True until the server says where to return, or the creature returns by itself. Later answers don't move it again.</summary>
    private bool _awaitsAnswer;

    /// <summary>
    /// How many answers may still come. Without one, the server brings the creature out of a closed area. It does that until the creature is out, so
    /// answers that were lost do no harm here.
    /// </summary>
    private int _openRequests;

    /// <summary>True while the creature returns to firm ground. It doesn't move until it has arrived.</summary>
    internal bool IsActive { get; private set; }
    internal bool IsDeparting { get; private set; }
    internal bool IsArriving { get; private set; }

    internal void Begin()
    {
        IsActive = true;
        Request();
    }

    /// <summary>
    /// Tells the server where the creature would return after touching something harmful. This is a place on firm ground, a little
    /// behind the point where the creature left the ground.
    /// </summary>
    /// <param name="isGrounded">False also in the frame of a landing, because the ground may be harmful. That is checked later.</param>
    internal void KeepPoint(bool isGrounded)
    {
        if (isGrounded)
        {
            _framesSincePoint++;
            (_firmPosition, _firmRotation) = (actor.Transform.Position, actor.Transform.Rotation);
            return;
        }
        if (_framesSincePoint < FramesBetweenPoints)
            return;
        _framesSincePoint = 0;
        var back = Vector3.Transform(-Vector3.UnitZ, _firmRotation);
        bool hitsWall = Physics.Cast(new Ray(_firmPosition + Vector3.UnitY * 0.5f, back), out var wall, StepBack,
            ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore);
        _firmPosition = hitsWall ? wall.Point : _firmPosition + back * StepBack;
        if (ActorGround.FindFirm(_firmPosition, out var ground))
            _firmPosition = ground.Point;
        WorldXtHandler.RequestWorldObjectRespawnSet(_firmPosition, _firmRotation);
    }

    internal void Request()
    {
        WorldXtHandler.RequestUpdate(WorldObjectMoverNodeType.Action, actor.Transform.Position, actor.MoverMoveInputVector,
            actor.Transform.Rotation, actor.MoverVelocityMagnitude, ActorActionType.IdleBreak01);
        if (ActorGround.FindFirm(_firmPosition, out var ground) && !ActorGround.IsHazard(ground.SceneObject))
        {
            WorldXtHandler.RequestRespawn();
            _awaitsAnswer = true;
            _openRequests++;
            // The time of an earlier request must not end this one.
            _timeout?.Stop();
            _timeout = actor.StartRoutine(RespawnAfterTimeout());
        }
        else
            RespawnNearby();
    }

    private IEnumerator RespawnAfterTimeout()
    {
        yield return Wait.Seconds(ServerTimeout);
        if (_awaitsAnswer)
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
            actor.StartRoutine(actor.RespawnToWorldLocation(nearest.uniqueMapId));
            return;
        }
        actor.LogError("#Respawn# Not Good");
        IsActive = false;

        float DistanceTo(WorldMapLocation place) => Vector3.DistanceSquared(place.Transform.Position, actor.Transform.Position);
    }

    internal IEnumerator Receive(Vector3 position, Quaternion rotation, bool isMe)
    {
        if (isMe && _openRequests > 0)
        {
            _openRequests--;
            if (!_awaitsAnswer)
                yield break;
        }
        yield return SetBack(isMe, () => actor.Teleport(position, rotation));
    }

    /// <summary>Lets the creature start again elsewhere after an accident, unless a journey takes it away while it disappears.</summary>
    internal IEnumerator SetBack(bool isMe, Action move)
    {
        int teleports = actor.Teleports;
        yield return Depart(isMe, true, "respawn");
        if (actor.Teleports == teleports)
            move();
        yield return Wait.Seconds(PauseSeconds);
        yield return Arrive(isMe, true, "respawn");
    }

    internal IEnumerator GoToWorldLocation(string worldMapId, string transitionType)
    {
        yield return Depart(true, true, transitionType);
        if (Avatar_Local.instance.OrNull() is { } player)
        {
            player.TeleportFromMap(worldMapId);
            // It appears above the place, and can't fall before the end of the arrival.
            if (ActorGround.FindBelow(player.Transform.Position, out var ground))
                player.Transform.Position = ground;
            player.TouchGround();
        }
        yield return Wait.Seconds(PauseSeconds);
        yield return Arrive(true, true, transitionType);
    }

    /// <summary>Lets the creature disappear.</summary>
    /// <param name="isMe">True for the player's own creature. Only then there are sounds, and the screen can fade.</param>
    /// <param name="useFadeOut">Whether the screen fades to black.</param>
    /// <param name="transitionType">"teleport" or "respawn".</param>
    internal IEnumerator Depart(bool isMe, bool useFadeOut, string transitionType)
    {
        (IsActive, IsDeparting, _awaitsAnswer) = (true, true, false);
        bool teleports = transitionType == "teleport";
        if (isMe)
            (teleports ? actor.Sounds.OrNull()?.teleportAway : actor.Sounds.OrNull()?.boundaryDeath)?.Play(actor.SceneObject);
        if (teleports)
            actor.AnimationTeleportDepart();
        else
            actor.AnimationBoundaryDeath();
        ShowEffect(FindTransition(transitionType)?.DepartureEffect);
        yield return Wait.Seconds(PauseSeconds);
        if (isMe)
            FadeCamera(useFadeOut, true);
        yield return Wait.Seconds(FadeSeconds);
        IsDeparting = false;
    }

    /// <summary>Lets the creature appear. See <see cref="Depart"/>.</summary>
    internal IEnumerator Arrive(bool isMe, bool useFadeIn, string transitionType)
    {
        IsArriving = true;
        bool teleports = transitionType == "teleport";
        if (isMe)
            (teleports ? actor.Sounds.OrNull()?.teleportArrive : actor.Sounds.OrNull()?.boundaryRespawn)?.Play(actor.SceneObject);
        if (!actor.IsVisibleToAnyCamera)
            actor.StandUnseen();
        else if (teleports)
            actor.AnimationTeleportArrival();
        else
            actor.AnimationBoundaryRespawn();
        var transition = FindTransition(transitionType);
        ShowEffect(transition?.ArrivalEffect);
        if (isMe)
            FadeCamera(useFadeIn, false);
        yield return Wait.Seconds(transition?.ArrivalSeconds ?? 0);
        IsArriving = IsActive = false;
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
        if (_effects.TryGetValue(effectDefId, out var known) && known.Exists())
        {
            known.SetActive(false);
            known.SetActive(true);
            return;
        }
        if (BaseDef.GetDefComponent<BundleIDDefComponent>(effectDefId, true) is { BundleID.Length: > 0 } def)
        {
            CoreBundleManager2.InstantiateBundledAsset<SceneObject>(def.BundleID, actor.SceneObject, actor.Transform, true,
                effect => _effects[effectDefId] = effect);
        }
    }
}
