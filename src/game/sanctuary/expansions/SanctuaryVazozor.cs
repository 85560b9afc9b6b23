/// <summary>A worker who is seen in the player's home.</summary>
public class SanctuaryVazozor : ManagedBehaviour
{
    /// <summary>Holds the worker's creature.</summary>
    [Authored] protected SceneObject _vazozor;
    [Authored] protected ActorNPCSpawner? _vazozorSpawnerRef;

    /// <summary>
    /// Null without a spawner or as long as it has no actor, so check it at each use.
    /// </summary>
    protected Transform? Creature => _vazozorSpawnerRef.OrNull()?.actorSpawned.OrNull()?.Transform;

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(InitialWait());
    }

    /// <summary>
    /// Ends at once here. Subclasses override it to decide when their worker is shown.
    /// </summary>
    protected virtual IEnumerator InitialWait()
    {
        yield break;
    }

    /// <summary>
    /// Looks once per frame, with no time limit. A missing controller fails the pattern just as an
    /// unfinished one does, so the wait also covers the time before it exists.
    /// </summary>
    protected static IEnumerator UntilHomeIsComplete()
    {
        while (SanctuaryController.instance.OrNull() is not { hasInitialized: true })
            yield return null;
    }
}

/// <summary>The worker who talks to the player.</summary>
public class SanctuaryVazozorShop : SanctuaryVazozor
{
    protected override IEnumerator InitialWait()
    {
        yield return UntilHomeIsComplete();
        _vazozor.SetActive(true);
    }
}

/// <summary>The worker who hops from one place of the house to another while a room is built.</summary>
public class SanctuaryVazozorWorker : SanctuaryVazozor
{
    private const float HouseScale = 1.5f, EffectHeight = 0.5f;

    [Authored] private SceneObject? _hopEffect;

    // Seconds between two hops.
    [Authored] private float _minTime = 0.5f, _maxTime = 2;

    private readonly List<Transform> _vazozorPerchPoints = [];
    /// <summary>
    /// Seconds left until the next hop.
    /// </summary>
    private float _timer;
    private int _lastPositionIndex = -1;
    private bool _initialized;

    protected override IEnumerator InitialWait()
    {
        yield return UntilHomeIsComplete();
        // MUpdate still does nothing after this, as it also needs perch points, which are added
        // below.
        _initialized = true;
        _timer = Rng.Range(_minTime, _maxTime);
        while (UserManager.Me is null || !SanctuaryController.instance.Exists())
            yield return null;
        AddPerchPoints(SanctuaryController.instance.vazozorBuildLocations);
        Hop();
        // A job may begin and end while the player is at home.
        while (true)
        {
            var workers = VazozorController.instance;
            // Shown while at least one worker is busy here and none has finished. A finished job
            // hides the worker even if another still runs.
            _vazozor.SetActive(workers.GetVazozorsWorking("", -1) >= 1 && !workers.VazozorsFinished("", -1));
            yield return Wait.Seconds(1);
        }
    }

    private void AddPerchPoints(List<SanctuaryHouseDefComponent.VazozorBuildLocation> places)
    {
        var parent = new SceneObject("VazozorPerchParent").Transform;
        for (int i = 0; i < places.Count; i++)
        {
            var point = new SceneObject($"VazozorPerchPoint_{i}", parent.SceneObject).Transform;
            (point.LocalPosition, point.LocalRotation) = (places[i].position, Rotations.FromAngles(places[i].rotation));
            _vazozorPerchPoints.Add(point);
        }
        // Scaling the parent stretches the distances of its children: a place at x = 2 ends up at
        // x = 3.
        parent.LocalScale = new Vector3(HouseScale);
    }

    private void Hop()
    {
        if (_vazozorPerchPoints.Count == 0)
            return;
        // The creature may have moved inside its holder. Putting it back to the holder's origin
        // makes it land on the point itself.
        if (Creature.OrNull() is { } creature)
            (creature.LocalPosition, creature.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        // Choose any point but the one where the worker stands now.
        int next = _lastPositionIndex < 0 || _vazozorPerchPoints.Count == 1 ? Rng.Range(0, _vazozorPerchPoints.Count)
            : (_lastPositionIndex + Rng.Range(1, _vazozorPerchPoints.Count)) % _vazozorPerchPoints.Count;
        // With 4 points and the last at 2, a step of 1 to 3 gives 3, 0 or 1, never 2 again.
        _lastPositionIndex = next;
        var point = _vazozorPerchPoints[next];
        (_vazozor.Transform.Position, _vazozor.Transform.LocalRotation) = (point.Position, point.LocalRotation);
        _hopEffect.OrNull()?.Copy(_vazozor.Transform.Position + Vector3.UnitY * EffectHeight, Quaternion.Identity, active: true);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // Time runs only while the worker is shown, so the rest of a wait is kept while it is
        // hidden.
        if (!_initialized || !_vazozor.Active || _vazozorPerchPoints.Count == 0 || _timer <= 0)
            return;
        _timer -= Clock.DeltaTime;
        if (_timer > 0)
            return;
        Hop();
        _timer = Rng.Range(_minTime, _maxTime);
    }
}
