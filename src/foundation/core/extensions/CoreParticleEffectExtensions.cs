/// <summary>Changes particle effects, and fires their bursts.</summary>
public static class CoreParticleEffectExtensions
{
    private const string Reason = "The game sets the properties of ParticleEffect itself.";

    public static void SetStartColor(this ParticleEffect effect, Color color) => effect.Color = color;
    [NotYetUsed(Reason)]
    public static Color GetStartColor(this ParticleEffect effect) => effect.Color;

    /// <summary>
    /// A missing effect is ignored, so routines can call this without a check of their own.
    /// </summary>
    public static void SetEmissionEnabled(this ParticleEffect? effect, bool enabled)
    {
        if (effect.Exists())
            effect.Emits = enabled;
    }

    [NotYetUsed(Reason)]
    public static float GetEmissionRate(this ParticleEffect effect) => effect.Rate;
    [NotYetUsed(Reason)]
    public static void SetEmissionRate(this ParticleEffect effect, float rate) => effect.Rate = rate;
    [NotYetUsed(Reason)]
    public static void SetDuration(this ParticleEffect effect, float seconds) => effect.Duration = seconds;
    [NotYetUsed(Reason)]
    public static void SetStartSpeed(this ParticleEffect effect, float speed) => effect.Speed = speed;
    [NotYetUsed(Reason)]
    public static void SetStartSize(this ParticleEffect effect, float size) => effect.Size = size;

    /// <summary>A routine that fires each burst once at its time, from where the effect stood when the routine began.</summary>
    [NotYetUsed("Effects fire their bursts themselves while they play.")]
    public static IEnumerator EmitBurstCycle(this ParticleEffect? effect)
    {
        // An effect that is missing or not emitting at the start ends the routine before anything
        // is fired.
        if (!effect.Exists() || !effect.Emits)
            yield break;
        var place = effect.Transform.Position;
        int triggered = 0;
        // Starting below zero lets a burst at time 0 pass the test in the first round, where the
        // timer is 0 too.
        float previous = -1;
        // Each frame covers the times after the previous timer value up to and including the
        // current one, so no burst fires twice. With timer values 0, 0.4 and 0.9, a burst at 0.5
        // fires in the third round. The loop ends once as many bursts have fired as the effect
        // has, or when the effect is gone.
        for (float timer = 0; effect.Exists() && triggered < effect.Bursts.Count; previous = timer, timer += Clock.DeltaTime)
        {
            foreach (var burst in effect.Bursts)
            {
                if (burst.Time <= previous || burst.Time > timer)
                    continue;
                // The upper bound of the draw is exclusive, so the added 1 makes Most a possible
                // result.
                effect.Emit(Rng.Range(burst.Least, burst.Most + 1), place);
                triggered++;
            }
            yield return null;
        }
    }

    /// <summary>Fires all bursts with their repetitions. The host runs the routines.</summary>
    [NotYetUsed("Effects fire their bursts themselves while they play.")]
    public static void EmitBursts(this ParticleEffect effect, Behaviour? host)
    {
        if (!host.Exists())
            return;
        // Each burst gets a routine of its own, so their waits run side by side instead of adding
        // up.
        foreach (var burst in effect.Bursts)
            host.StartRoutine(effect.DoBurstEmit(burst));
    }

    [NotYetUsed("Effects fire their bursts themselves while they play.")]
    public static IEnumerator DoBurstEmit(this ParticleEffect effect, ParticleBurst burst)
    {
        yield return Wait.Seconds(burst.Time);
        // The effect is checked again before each repetition, because it can be destroyed during a
        // wait.
        for (int i = 0; i < burst.Cycles && effect.Exists(); i++)
        {
            effect.Emit(Rng.Range(burst.Least, burst.Most));
            yield return Wait.Seconds(burst.Interval);
        }
    }

    /// <summary>
    /// A routine that lets the effect emit only while the player is within range. It ends when the effect is deactivated.
    /// </summary>
    [NotYetUsed("For effects that cost too much far away. Those so far don't.")]
    public static IEnumerator SetEmissionByRange(this ParticleEffect? effect, Transform? player, float range, float interval)
    {
        // Checked again after each wait. When the loop ends, the effect keeps the emission state
        // it was last given.
        while (effect.Exists() && player.Exists() && effect.SceneObject.ActiveSelf)
        {
            // A distance equal to the range still counts as within it.
            effect.SetEmissionEnabled(CoreSharedUtils.GetDistance(player, effect.Transform) <= range);
            yield return Wait.Seconds(interval);
        }
    }
}
