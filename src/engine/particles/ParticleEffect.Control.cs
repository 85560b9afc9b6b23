using System.Numerics;

namespace Tamsel.Engine;

// Starts, stops and advances the effect.
public sealed partial class ParticleEffect
{
    /// <summary>True while the run goes on, even if <see cref="Emits"/> is off.</summary>
    public bool IsPlaying => _isRunning && !IsPaused;

    public bool IsEmitting => IsPlaying && Emits;

    /// <summary>True while the run goes on or particles are left.</summary>
    public bool IsAlive => _isRunning || _count > 0;

    public bool IsPaused { get; private set; }

    /// <summary>False if the particles only move with calls of <see cref="Advance"/>.</summary>
    public bool MovesByItself { get; set; } = true;

    /// <summary>Seconds since the current run started.</summary>
    public float Time => _time;

    /// <summary>Continues after a pause, or starts a run. Also for the effects on objects below.</summary>
    [Callable]
    public void Play() => Play(withBelow: true);

    public void Play(bool withBelow)
    {
        using var lease = CollectEffects(withBelow, out var effects);
        foreach (var effect in effects)
        {
            if (!effect.SceneObject.IsLive)
                continue;
            if (!effect.IsPaused && !effect._isRunning)
                effect.Begin();
            effect.IsPaused = false;
        }
    }

    /// <summary>Emits no more particles. The live ones stay until their end. Also for the effects on objects below.</summary>
    [Callable]
    public void Stop() => Stop(withBelow: true);

    public void Stop(bool withBelow, bool clear = false)
    {
        using var lease = CollectEffects(withBelow, out var effects);
        foreach (var effect in effects)
        {
            effect._isRunning = effect.IsPaused = false;
            if (clear)
                effect.RemoveParticles();
        }
    }

    public void Pause(bool withBelow = true)
    {
        using var lease = CollectEffects(withBelow, out var effects);
        foreach (var effect in effects)
            effect.IsPaused = true;
    }

    /// <summary>Removes all live particles. The run continues.</summary>
    public void Clear(bool withBelow = true)
    {
        using var lease = CollectEffects(withBelow, out var effects);
        foreach (var effect in effects)
            effect.RemoveParticles();
    }

    /// <summary>Removes all particles and starts from the beginning.</summary>
    [Callable]
    public void Restart()
    {
        Stop(withBelow: true, clear: true);
        Play(withBelow: true);
    }

    /// <summary>Removes all particles and goes back to the beginning of the run. Does not start or stop the effect.</summary>
    public void Rewind()
    {
        RemoveParticles();
        (_time, _particlesDue, _delayLeft) = (0, 0, Delay);
    }

    /// <summary>Advances only this effect, even if it is paused.</summary>
    public void Advance(float seconds)
    {
        for (; seconds > 0; seconds -= MaxStep)
            AdvanceStep(MathF.Min(seconds, MaxStep));
    }

    /// <summary>Emits some particles at once from the effect's position.</summary>
    [Callable]
    public void Emit(int count)
    {
        for (int i = 0; i < count; i++)
            Add(0, Transform.Position, Vector3.Zero);
    }

    /// <summary>Emits some particles at once from another position.</summary>
    public void Emit(int count, Vector3 place, Vector3 velocity = default)
    {
        for (int i = 0; i < count; i++)
            Add(0, place, velocity);
    }

    public int Count => _count;

    /// <summary>All live particles. Code may change them. Don't keep the span beyond this frame.</summary>
    public Span<Particle> Live => _particles.AsSpan(0, _count);

    /// <summary>Raised when a particle hits a collider.</summary>
    public event Action<Collider>? Hit;

    private ListPool<ParticleEffect>.Lease CollectEffects(bool withBelow, out List<ParticleEffect> effects)
    {
        var lease = ListPool<ParticleEffect>.Take(out effects);
        if (withBelow)
            SceneObject.GetAllInChildren(effects, inactive: true);
        else
            effects.Add(this);
        return lease;
    }
}
