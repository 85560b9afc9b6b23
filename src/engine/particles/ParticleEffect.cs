using System.Numerics;

namespace Tamsel.Engine;

/// <summary>How a particle is turned.</summary>
public enum ParticleFacing
{
    /// <summary>Its broad side to the viewer.</summary>
    Viewer,

    /// <summary>To the viewer, but drawn out along the way it flies.</summary>
    Flight,

    /// <summary>Lies flat on the ground.</summary>
    Ground,
}

/// <summary>
/// Emits particles and moves and shows them: sparks, dust, water, leaves. Its fields say how they are born and live; they may
/// be changed at any time and count for what is born from then on. Each time its object becomes active it starts anew.
/// </summary>
public sealed partial class ParticleEffect : Visual
{
    // --- The run ------------------------------------------------------------------------------------------------

    /// <summary>Length of a run in seconds.</summary>
    public float Duration = 5;

    public bool IsLooping = true;
    public bool StartsItself = true;

    /// <summary>Begins as if it had already run once.</summary>
    public bool IsWarm;

    /// <summary>Seconds between the start and the first particle.</summary>
    public float Delay;

    /// <summary>When so many live, no more are born.</summary>
    public int Limit = 1000;

    // --- Birth --------------------------------------------------------------------------------------------------

    /// <summary>Off: nothing is born by itself, only by <see cref="Emit(int)"/>.</summary>
    public bool Emits = true;

    /// <summary>Particles a second.</summary>
    public float Rate = 10;

    /// <summary>Particles for each unit that the effect is moved.</summary>
    public float RatePerUnit;

    public List<ParticleBurst> Bursts = [];
    public ParticleShape Shape = new();

    /// <summary>Live particles move with the effect's object instead of staying where they are.</summary>
    public bool CarriesAlong;

    public ValueRange Lifetime = 1;
    public ValueRange Speed = 1;
    public ValueRange Size = 0.1f;

    /// <summary>Multiplies the size for each axis.</summary>
    public Vector3 Stretch = Vector3.One;

    /// <summary>Degrees.</summary>
    public ValueRange Turn;

    /// <summary>Degrees a second.</summary>
    public ValueRange Spin;

    public Color Color = Color.White;

    /// <summary>Each particle takes one of these colours, times <see cref="Color"/>.</summary>
    public Gradient? Colors;

    // --- Life ---------------------------------------------------------------------------------------------------

    /// <summary>Share of the world's gravity that pulls them.</summary>
    public float Gravity;

    /// <summary>Share of its speed that a particle loses in a second.</summary>
    public float Drag;

    /// <summary>Carries all of them along, in the world's axes.</summary>
    public Vector3 Wind;

    /// <summary>How fast eddies carry them about, and how large those are.</summary>
    public float Eddies, EddySize = 1;

    public Curve? SizeOverLife;
    public Gradient? ColorOverLife;

    /// <summary>The layers whose colliders they bump into.</summary>
    public LayerMask Obstacles;

    /// <summary>Share of its speed that a particle keeps when it bumps; below 0 it ends there.</summary>
    public float Bounce = 0.5f;

    public List<ParticleFollower> Followers = [];

    // --- Look ---------------------------------------------------------------------------------------------------

    public ParticleFacing Facing;

    /// <summary>With <see cref="ParticleFacing.Flight"/>: length in seconds of its way.</summary>
    public float FlightLength = 0.05f;

    /// <summary>Shown in the place of a flat picture.</summary>
    public Mesh? Mesh;

    public ParticleTrail? Trail;

    // --- Control ------------------------------------------------------------------------------------------------

    /// <summary>It runs: more may come, unless <see cref="Emits"/> is off.</summary>
    public bool IsPlaying => _isRunning && !IsPaused;

    public bool IsEmitting => IsPlaying && Emits;

    /// <summary>It runs, or particles are left.</summary>
    public bool IsAlive => _isRunning || _count > 0;

    public bool IsPaused { get; private set; }

    /// <summary>Seconds since the present run began.</summary>
    public float Time => _time;

    /// <summary>Goes on after a pause, or starts a run. Effects on objects below it do the same.</summary>
    [Callable]
    public void Play() => Play(withBelow: true);

    public void Play(bool withBelow)
    {
        using var lease = Family(withBelow, out var family);
        foreach (var effect in family)
        {
            if (!effect.SceneObject.IsLive)
                continue;
            if (!effect.IsPaused && !effect._isRunning)
                effect.Begin();
            effect.IsPaused = false;
        }
    }

    /// <summary>Nothing new comes; what lives ends in its own time. Effects on objects below it do the same.</summary>
    [Callable]
    public void Stop() => Stop(withBelow: true);

    public void Stop(bool withBelow, bool clear = false)
    {
        using var lease = Family(withBelow, out var family);
        foreach (var effect in family)
        {
            effect._isRunning = effect.IsPaused = false;
            if (clear)
                effect.Forget();
        }
    }

    public void Pause(bool withBelow = true)
    {
        using var lease = Family(withBelow, out var family);
        foreach (var effect in family)
            effect.IsPaused = true;
    }

    /// <summary>Removes what lives; the run goes on.</summary>
    public void Clear(bool withBelow = true)
    {
        using var lease = Family(withBelow, out var family);
        foreach (var effect in family)
            effect.Forget();
    }

    /// <summary>Starts from the beginning, without a trace of what was.</summary>
    [Callable]
    public void Restart()
    {
        Stop(withBelow: true, clear: true);
        Play(withBelow: true);
    }

    /// <summary>Goes back to the beginning of the run; plays on if it was playing.</summary>
    public void Rewind()
    {
        Forget();
        (_time, _owed, _wait) = (0, 0, Delay);
    }

    /// <summary>Lets time pass for this effect alone, also while it is paused.</summary>
    public void Advance(float seconds)
    {
        for (; seconds > 0; seconds -= LongestStep)
            Pass(MathF.Min(seconds, LongestStep));
    }

    /// <summary>Emits so many now, from where the effect stands at this moment.</summary>
    [Callable]
    public void Emit(int count)
    {
        for (int i = 0; i < count; i++)
            GiveBirth(0, Transform.Position, Vector3.Zero);
    }

    /// <summary>Emits so many now from another place.</summary>
    public void Emit(int count, Vector3 place, Vector3 velocity = default)
    {
        for (int i = 0; i < count; i++)
            GiveBirth(0, place, velocity);
    }

    public int Count => _count;

    /// <summary>All live particles, to be read and written until the next step.</summary>
    public Span<Particle> Live => _particles.AsSpan(0, _count);

    /// <summary>A particle has bumped into a collider.</summary>
    public event Action<Collider>? Hit;

    private ListPool<ParticleEffect>.Lease Family(bool withBelow, out List<ParticleEffect> family)
    {
        var lease = ListPool<ParticleEffect>.Take(out family);
        if (withBelow)
            SceneObject.GetAllInChildren(family, inactive: true);
        else
            family.Add(this);
        return lease;
    }
}
