/// <summary>Changes particle effects, and fires their bursts.</summary>
public static class CoreParticleEffectExtensions
{
    public static void SetStartColor(this ParticleEffect effect, Color color) => effect.Color = color;
    public static Color GetStartColor(this ParticleEffect effect) => effect.Color;

    public static void SetEmissionEnabled(this ParticleEffect? effect, bool enabled)
    {
        if (effect.Exists())
            effect.Emits = enabled;
    }

    public static float GetEmissionRate(this ParticleEffect effect) => effect.Rate;
    public static void SetEmissionRate(this ParticleEffect effect, float rate) => effect.Rate = rate;
    public static void SetDuration(this ParticleEffect effect, float seconds) => effect.Duration = seconds;
    public static void SetStartSpeed(this ParticleEffect effect, float speed) => effect.Speed = speed;
    public static void SetStartSize(this ParticleEffect effect, float size) => effect.Size = size;

    /// <summary>A routine that fires each burst once at its time, from where the effect stood when the routine began.</summary>
    public static IEnumerator EmitBurstCycle(this ParticleEffect? effect)
    {
        if (!effect.Exists() || !effect.Emits)
            yield break;
        var place = effect.Transform.Position;
        int triggered = 0;
        float previous = -1;
        for (float timer = 0; effect.Exists() && triggered < effect.Bursts.Count; previous = timer, timer += Clock.DeltaTime)
        {
            foreach (var burst in effect.Bursts)
            {
                if (burst.Time <= previous || burst.Time > timer)
                    continue;
                effect.Emit(Rng.Range(burst.Least, burst.Most + 1), place);
                triggered++;
            }
            yield return null;
        }
    }

    /// <summary>Fires all bursts with their repetitions. The host runs the routines.</summary>
    public static void EmitBursts(this ParticleEffect effect, Behaviour? host)
    {
        if (!host.Exists())
            return;
        foreach (var burst in effect.Bursts)
            host.StartRoutine(effect.DoBurstEmit(burst));
    }

    public static IEnumerator DoBurstEmit(this ParticleEffect effect, ParticleBurst burst)
    {
        yield return Wait.Seconds(burst.Time);
        for (int i = 0; i < burst.Cycles && effect.Exists(); i++)
        {
            effect.Emit(Rng.Range(burst.Least, burst.Most));
            yield return Wait.Seconds(burst.Interval);
        }
    }

    /// <summary>
    /// A routine that lets the effect emit only while the player is within range. It ends when the effect is deactivated.
    /// </summary>
    public static IEnumerator SetEmissionByRange(this ParticleEffect? effect, Transform? player, float range, float interval)
    {
        while (effect.Exists() && player.Exists() && effect.SceneObject.ActiveSelf)
        {
            effect.SetEmissionEnabled(CoreSharedUtils.GetDistance(player, effect.Transform) <= range);
            yield return Wait.Seconds(interval);
        }
    }
}
