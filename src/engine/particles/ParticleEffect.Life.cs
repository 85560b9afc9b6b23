using System.Numerics;

namespace Tamsel.Engine;

// Births, movement and ends.
public sealed partial class ParticleEffect
{
    private const float LongestStep = 0.05f;

    private readonly Random _random = new(++ParticleModule.Seed);
    private Particle[] _particles = [];
    private TrailMemory? _trails;
    private int _count;
    private bool _isRunning;
    private bool _wasActive;
    private float _time, _wait, _owed, _trailOwed;
    private Vector3 _lastPlace;
    private Bounds _bounds;

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ParticleModule.Effects.Add(this);
        _lastPlace = Transform.Position;
        // Disabling only hides it; a new start belongs to the object.
        if (_wasActive)
            return;
        _wasActive = true;
        if (StartsItself)
            Begin();
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        ParticleModule.Effects.Remove(this);
        if (SceneObject.Active)
            return;
        _wasActive = _isRunning = IsPaused = false;
        Forget();
    }

    private void Begin()
    {
        (_time, _owed, _wait) = (0, 0, Delay);
        _lastPlace = Transform.Position;
        _isRunning = true;
        if (IsWarm)
            Advance(Duration);
        Measure();
    }

    private void Forget()
    {
        _count = 0;
        _trails?.Clear();
    }

    /// <summary>Once a frame.</summary>
    internal void Step(float seconds)
    {
        if (!IsPaused && seconds > 0)
            Advance(seconds);
        Measure();
    }

    private void Pass(float seconds)
    {
        Move(seconds);
        Run(seconds);
        KeepTrails(seconds);
        _lastPlace = Transform.Position;
    }

    // --- Births -------------------------------------------------------------------------------------------------

    private void Run(float seconds)
    {
        float duration = MathF.Max(Duration, 0.01f);
        float left = seconds;
        if (_wait > 0)
        {
            left -= _wait;
            _wait -= seconds;
        }
        while (_isRunning && left > 0)
        {
            float part = MathF.Min(left, duration - _time);
            if (Emits)
                Flow(part, left - part, seconds);
            _time += part;
            left -= part;
            if (_time < duration)
                continue;
            _time = 0;
            _isRunning = IsLooping;
        }
    }

    /// <summary>Births of a stretch of the run, spread evenly over its time and over the way of the effect.</summary>
    /// <param name="after">Seconds from its end to the end of the step.</param>
    private void Flow(float part, float after, float step)
    {
        var now = Transform.Position;
        _owed += Rate * part + RatePerUnit * Vector3.Distance(now, _lastPlace) * part / step;
        int count = (int)_owed;
        _owed -= count;
        for (int i = 0; i < count; i++)
        {
            float age = after + part * (i + 0.5f) / count;
            GiveBirth(age, Vector3.Lerp(now, _lastPlace, age / step), Vector3.Zero);
        }
        foreach (var burst in Bursts)
        {
            for (int times = burst.CountBetween(_time, _time + part); times > 0; times--)
                Emit(_random.Next(burst.Least, Math.Max(burst.Least, burst.Most) + 1));
        }
    }

    private void GiveBirth(float age, Vector3 origin, Vector3 velocity)
    {
        if (_count >= Limit)
            return;
        if (_count == _particles.Length)
            Array.Resize(ref _particles, Math.Max(16, _count * 2));
        Shape.Draw(_random, out var place, out var way);
        var speed = way * Speed.Draw(_random);
        float scale = 1;
        if (!CarriesAlong)
        {
            ref readonly var world = ref Transform.LocalToWorld;
            place = origin + Vector3.TransformNormal(place, world);
            speed = Vector3.TransformNormal(speed, world) + velocity;
            scale = Scale;
        }
        else
            place += Transform.ToLocal(origin);
        ref var born = ref _particles[_count++];
        born = new Particle
        {
            Position = place,
            Velocity = speed,
            Color = Colors is null ? Color : Colors.Evaluate(_random.NextSingle()) * Color,
            Size = Stretch * (Size.Draw(_random) * scale),
            Turn = Turn.Draw(_random),
            Spin = Spin.Draw(_random),
            Lifetime = Lifetime.Draw(_random),
            Seed = _random.NextSingle() * 100,
            Trail = Trail is { } trail && _random.NextSingle() < trail.Ratio ? (_trails ??= new TrailMemory()).Take() : -1,
        };
        if (age > 0)
            Move(ref born, age);
        Follow(ParticleMoment.Birth, born);
    }

    private float Scale => MathF.Abs(Transform.WorldScale.X);

    private void Follow(ParticleMoment moment, in Particle particle)
    {
        if (Followers.Count == 0)
            return;
        // Copied first: what follows may be this effect itself, whose list may grow.
        var (place, velocity) = (ToWorld(particle.Position), particle.Velocity);
        foreach (var follower in Followers)
        {
            if (follower.When == moment && follower.Effect.Exists())
                follower.Effect.Emit((int)MathF.Round(follower.Count.Draw(_random)), place, velocity * follower.Inherits);
        }
    }

    private Vector3 ToWorld(Vector3 place) => CarriesAlong ? Transform.ToWorld(place) : place;

    // --- Movement -----------------------------------------------------------------------------------------------

    private void Move(float seconds)
    {
        for (int i = 0; i < _count;)
        {
            _particles[i].Age += seconds;
            bool lives = _particles[i].Age < _particles[i].Lifetime && Move(ref _particles[i], seconds);
            // Who hears of a hit may have cleared everything.
            if (lives || i >= _count)
                i++;
            else
                End(i);
        }
    }

    private void End(int index)
    {
        var ended = _particles[index];
        _particles[index] = _particles[--_count];
        if (ended.Trail >= 0)
            _trails!.Return(ended.Trail);
        Follow(ParticleMoment.Death, ended);
    }

    /// <returns>False if it ended on the way.</returns>
    private bool Move(ref Particle particle, float seconds)
    {
        var pull = Physics.Gravity * Gravity;
        var wind = Wind;
        if (CarriesAlong && (Gravity != 0 || wind != Vector3.Zero))
            (pull, wind) = (Transform.DirectionToLocal(pull), Transform.DirectionToLocal(wind));
        particle.Velocity = (particle.Velocity + pull * seconds) / (1 + Drag * seconds);
        particle.Turn += particle.Spin * seconds;
        var way = (particle.Velocity + wind) * seconds;
        if (Eddies != 0)
            way += Eddy(particle) * (Eddies * seconds);
        if (Obstacles != 0 && !Bump(ref particle, way))
            return false;
        particle.Position += Obstacles == 0 ? way : Vector3.Zero;
        return true;
    }

    /// <summary>Two slow waves across each axis: they bend the way without ever gathering the particles in one place.</summary>
    private Vector3 Eddy(in Particle particle)
    {
        var at = particle.Position / MathF.Max(EddySize, 0.01f);
        float time = particle.Age + particle.Seed;
        return new Vector3(
            MathF.Sin(at.Y * 2.1f + time * 0.9f) + MathF.Cos(at.Z * 1.7f + time * 1.3f),
            MathF.Sin(at.Z * 2.3f + time * 1.1f) + MathF.Cos(at.X * 1.9f + time * 0.7f),
            MathF.Sin(at.X * 1.8f + time * 0.8f) + MathF.Cos(at.Y * 2.2f + time * 1.2f)) / 2;
    }

    /// <summary>Moves a particle up to the first collider and sends it back from there.</summary>
    private bool Bump(ref Particle particle, Vector3 way)
    {
        var from = ToWorld(particle.Position);
        var to = ToWorld(particle.Position + way);
        if (!Physics.Line(from, to, out var hit, Obstacles, TriggerRule.Ignore))
        {
            particle.Position += way;
            return true;
        }
        var place = hit.Point + hit.Normal * 0.01f;
        particle.Position = CarriesAlong ? Transform.ToLocal(place) : place;
        var normal = CarriesAlong ? Transform.DirectionToLocal(hit.Normal) : hit.Normal;
        particle.Velocity = (particle.Velocity - normal * (2 * Vector3.Dot(particle.Velocity, normal))) * MathF.Max(0, Bounce);
        var bumped = particle;
        try
        {
            Hit?.Invoke(hit.Collider);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
        Follow(ParticleMoment.Hit, bumped);
        return Bounce >= 0;
    }

    private void KeepTrails(float seconds)
    {
        if (Trail is not { } trail || _trails is null)
            return;
        float interval = MathF.Max(trail.Seconds, 0.01f) / (TrailMemory.Length - 1);
        _trailOwed += seconds;
        if (_trailOwed < interval)
            return;
        _trailOwed %= interval;
        foreach (ref readonly var particle in Live)
        {
            if (particle.Trail >= 0)
                _trails.Add(particle.Trail, ToWorld(particle.Position));
        }
    }

    // --- Extent -------------------------------------------------------------------------------------------------

    private void Measure()
    {
        var bounds = Bounds.Empty;
        var toLocal = Transform.WorldToLocal;
        float largest = 0;
        foreach (ref readonly var particle in Live)
        {
            bounds.Add(particle.Position);
            largest = MathF.Max(largest, MathF.Max(particle.Size.X, MathF.Max(particle.Size.Y, particle.Size.Z)));
            if (particle.Trail >= 0 && _trails!.Count(particle.Trail) is > 0 and var length)
                bounds.Add(CarriesAlong ? Vector3.Transform(_trails[particle.Trail, length - 1], toLocal) : _trails[particle.Trail, length - 1]);
        }
        if (bounds.IsEmpty)
        {
            // Where the first ones will be, for who looks for a place to see them from.
            _bounds = Bounds.Around(Vector3.Zero, new Vector3(MathF.Max(Shape.Radius, Size.Most) * 4));
            return;
        }
        (bounds.Min, bounds.Max) = (bounds.Min - new Vector3(largest), bounds.Max + new Vector3(largest));
        _bounds = CarriesAlong ? bounds : bounds.Transform(toLocal);
    }

    public override Bounds LocalBounds => _bounds;

    internal override bool Lives => true;
}
