// Steps that play effects of particles.

public sealed class ParticleSystemsPlay : ActionTask
{
    public enum EActionType { Play = 0, Stop = 1 }

    private const float Never = -1;

    public EActionType actionType;

    /// <summary>Whether to switch the objects on first.</summary>
    public bool enableFirst;

    /// <summary>Seconds until the effects stop. After the same time again, their objects are switched off. -1 for never.</summary>
    public float disableDelay = Never;
    public List<ParticleEffect> particleSystems = [];
    public List<GraphValue<ParticleEffect>> particleSystemsVARS = [];

    /// <summary>
    /// Evaluated anew by each loop. Disable therefore works on the effects that the variables hold
    /// at that moment, and skips those that have been destroyed during its waits. The filter also
    /// removes empty variables.
    /// </summary>
    private IEnumerable<ParticleEffect> Effects =>
        particleSystems.Concat(particleSystemsVARS.Select(static one => one.Value!)).Where(static one => one.Exists());

    /// <summary>
    /// Counts the entries, not the living effects, so the list of names can be empty although
    /// entries exist.
    /// </summary>
    public override string Info => particleSystems.Count + particleSystemsVARS.Count == 0 ? "No particle systems supplied!"
        : $"Calls {actionType} on: {string.Join('\n', Effects.Select(static one => one.Name))}";

    protected override void OnExecute()
    {
        if (actionType == EActionType.Play)
        {
            foreach (var one in Effects)
            {
                // The object is switched on before Play, so that the effect doesn't start on an
                // inactive object.
                if (enableFirst)
                    one.SceneObject.SetActive(true);
                one.Play();
            }
        }
        // Stop begins the same routine without the first wait, so disableDelay then only sets the
        // time between stopping and switching off.
        if (actionType == EActionType.Stop)
            StartRoutine(Disable(0));
        else if (disableDelay != Never)
            StartRoutine(Disable(disableDelay));
        // The graph goes on at once, while Disable may still be waiting.
        EndAction();
    }

    private IEnumerator Disable(float wait)
    {
        yield return Wait.Seconds(wait);
        foreach (var one in Effects)
            one.Stop();
        // With Play and a disableDelay of 3, the effects stop after 3 seconds and their objects go
        // off after 6. With Stop and 3, they stop at once and go off after 3. With Stop and -1,
        // Math.Max makes the wait 0, so the objects go off right after the stop.
        yield return Wait.Seconds(Math.Max(disableDelay, 0));
        foreach (var one in Effects)
            one.SceneObject.SetActive(false);
    }
}

/// <summary>Loads an effect and plays it below the object.</summary>
public sealed class ParticleSystemInstantiateBundle : ActionTask
{
    private const int Never = -1;

    [ChartDef("BundleID")] public string particleSystemDefId = "";
    public string particleSystemName = "";

    /// <summary>Seconds until the effect goes away. -1 for never.</summary>
    public int destroyDelay = Never;

    public override string Info => particleSystemDefId.Length == 0 || particleSystemName.Length == 0
        ? "Missing agent or no particle system supplied!"
        : $"Instantiate and play: {particleSystemName}({particleSystemDefId}) with {AgentObject.Name} as parent";

    protected override void OnExecute()
    {
        // Ends before the loading begins, so the graph never waits for the download.
        EndAction();
        if (BundleIDChartData.GetDefComponentWithDefID<BundleIDDefComponent>(particleSystemDefId, true) is not { BundleID.Length: > 0 } def)
            return;
        // Counted from the start of the step, not from the end of the download. Started at 100
        // with a destroyDelay of 10, the effect ends at 110; if it arrives at 104, it lasts 6
        // seconds.
        double end = destroyDelay == Never ? double.MaxValue : Clock.Time + destroyDelay;
        AgentObject.InstantiateBundledAsset<SceneObject>(def.BundleID, AgentObject.Transform, true, effect => Play(effect, end));
    }

    private static void Play(SceneObject effect, double end)
    {
        // A slow download may take longer than the effect should last.
        if (Clock.Time >= end)
        {
            effect.Destroy();
            return;
        }
        // An object without a ParticleEffect plays nothing but is still destroyed in time.
        effect.GetInChildren<ParticleEffect>().OrNull()?.Play();
        if (end < double.MaxValue)
            effect.Destroy((float)(end - Clock.Time));
    }
}

/// <summary>Throws copies of an object into the air, one after another. They need a <see cref="RigidBody"/>.</summary>
public sealed class InstantiateBurstObjects : ActionTask
{
    /// <summary>
    /// Height lifts each copy above the object's position. Spread is the largest sideways share of
    /// the force, along X and Z: a force of 10 gives -3.5 to 3.5 on each.
    /// </summary>
    private const float Height = 0.5f, Spread = 0.35f;

    public GraphValue<SceneObject> sceneObjectToSpawn = new();
    public GraphValue<int> numToSpawnMin = 1, numToSpawnMax = 1;
    public GraphValue<float> burstForceMin = 1, burstForceMax = 1;

    /// <summary>The time in which all copies are thrown, in seconds.</summary>
    public GraphValue<float> timeToSpawn = 1;
    public GraphValue<bool> waitToContinue = false;

    private int _run;

    public override string Info => $"Burst spawn between {numToSpawnMin} and {numToSpawnMax} {sceneObjectToSpawn.Value.OrNull()?.Name}";

    /// <summary>
    /// Checked here for the author's sake. Spawn checks again for each copy, because the template
    /// may vanish later.
    /// </summary>
    protected override string? OnInit() => sceneObjectToSpawn.Value.Exists() ? null : "It needs sceneObjectToSpawn=\"…\": the object to copy.";

    protected override void OnExecute()
    {
        // Rng.Range leaves out its upper end.
        StartRoutine(Spawn(AgentObject, Rng.Range(numToSpawnMin.Value, numToSpawnMax.Value + 1), ++_run));
        if (!waitToContinue.Value)
            EndAction();
    }

    /// <summary>
    /// The count is drawn once, before the start, but the forces and the time are read anew for
    /// each copy.
    /// </summary>
    private IEnumerator Spawn(SceneObject agent, int count, int run)
    {
        // Ends early if the object or the template is gone. With a count of 0 the body never runs,
        // so the division by count below is never reached.
        for (int i = 0; i < count && agent.Exists() && sceneObjectToSpawn.Value.OrNull() is { } template; i++)
        {
            var made = template.Copy(agent.Transform.Position + Vector3.UnitY * Height, Quaternion.Identity, active: true);
            // One force per copy, used upwards and sideways alike, so a stronger throw goes higher
            // without becoming flatter.
            float force = Rng.Range(burstForceMin.Value, burstForceMax.Value);
            made.Get<RigidBody>().OrNull()?.KickAt(
                new Vector3(Rng.Range(-Spread, Spread) * force, force, Rng.Range(-Spread, Spread) * force), agent.Transform.Position);
            // Also waits after the last copy: 4 copies in 2 seconds wait 0.5 each, so a waiting
            // graph goes on after the full 2.
            yield return Wait.Seconds(timeToSpawn.Value / count);
        }
        if (run == _run)
            EndAction();
    }

    /// <summary>
    /// Makes the number in a running Spawn outdated, so that it can't end a later run.
    /// </summary>
    protected override void OnStop() => _run++;
}
