using System.Numerics;

namespace Tamsel.Engine;

// How particles are created, moved and removed.
public sealed partial class ParticleEffect
{
    private const float MaxStep = 0.05f;

    /// <summary>Steady effects that no camera sees move only this often, in seconds.</summary>
    private const float HiddenStep = 0.2f;

    /// <summary>An effect that moves further than this in one frame has been put somewhere else. It begins anew there.</summary>
    private const float FarMove = 1000;

    private readonly Random _random = new(++ParticleModule.Seed);
    private Particle[] _particles = [];
    private TrailMemory? _trails;
    private int _count;
    private bool _isRunning;
    private bool _wasActive;
    private float _time, _delayLeft, _particlesDue, _trailTime;

    /// <summary>How many seconds the particles are behind the clock.</summary>
    private float _behind;
    private Vector3 _lastPosition;

    /// <summary>The box around all particles, and whether it is in world space or in the effect's own.</summary>
    private Bounds _bounds;
    private bool _isInWorld;

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ParticleModule.Effects.Add(this);
        _lastPosition = Transform.Position;
        // Disabling the component only hides the effect. It starts again only when its object was switched off in between.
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
        RemoveParticles();
    }

    private void Begin()
    {
        (_time, _particlesDue, _delayLeft, _behind) = (0, 0, Delay, 0);
        _lastPosition = Transform.Position;
        _isRunning = true;
        if (IsWarm)
            Advance(Duration);
        UpdateBounds();
    }

    private void RemoveParticles()
    {
        _count = 0;
        _trails?.Clear();
    }

    /// <summary>Runs once per frame.</summary>
    internal void Step(float seconds)
    {
        if (!CarriesAlong && Vector3.DistanceSquared(Transform.Position, _lastPosition) > FarMove * FarMove)
            StartAtNewPlace();
        if (!IsPaused && MovesByItself && seconds > 0)
        {
            _behind += seconds;
            bool isHidden = IsLooping && _count > 0 && !IsSeen && Camera.All.Count > 0;
            if (isHidden && _behind < HiddenStep)
                return;
            if (isHidden)
                AdvanceStep(_behind);
            else
                Advance(_behind);
            _behind = 0;
        }
        UpdateBounds();
    }

    /// <summary>What is loaded while the game runs gets its place only after its effects have begun.</summary>
    private void StartAtNewPlace()
    {
        RemoveParticles();
        _lastPosition = Transform.Position;
        if (_isRunning && IsWarm)
            Advance(Duration);
    }

    private void AdvanceStep(float seconds)
    {
        Move(seconds);
        AdvanceRun(seconds);
        RecordTrails(seconds);
        _lastPosition = Transform.Position;
    }

    /// <summary>Advances the run by some seconds, and emits the particles that are due.</summary>
    private void AdvanceRun(float seconds)
    {
        float duration = MathF.Max(Duration, 0.01f);
        float left = seconds;
        if (_delayLeft > 0)
        {
            left -= _delayLeft;
            _delayLeft -= seconds;
        }
        while (_isRunning && left > 0)
        {
            float part = MathF.Min(left, duration - _time);
            if (Emits)
                EmitDuring(part, left - part, seconds);
            _time += part;
            left -= part;
            if (_time < duration)
                continue;
            _time = 0;
            _isRunning = IsLooping;
        }
    }

    /// <summary>Emits the particles of a part of the current step, spread evenly over its time and over the effect's path.</summary>
    /// <param name="part">Length of the part in seconds.</param>
    /// <param name="after">Seconds from the end of the part to the end of the step.</param>
    private void EmitDuring(float part, float after, float step)
    {
        var now = Transform.Position;
        _particlesDue += Rate * part + RatePerUnit * Vector3.Distance(now, _lastPosition) * part / step;
        int count = (int)_particlesDue;
        _particlesDue -= count;
        for (int i = 0; i < count; i++)
        {
            float age = after + part * (i + 0.5f) / count;
            Add(age, Vector3.Lerp(now, _lastPosition, age / step), Vector3.Zero);
        }
        foreach (var burst in Bursts)
        {
            for (int times = burst.CountBetween(_time, _time + part); times > 0; times--)
                Emit(_random.Next(burst.Least, Math.Max(burst.Least, burst.Most) + 1));
        }
    }

    /// <summary>Creates a particle, unless there are too many.</summary>
    /// <param name="age">Seconds that the particle has already lived at the end of this step.</param>
    private void Add(float age, Vector3 origin, Vector3 velocity)
    {
        if (_count >= Limit)
            return;
        if (_count == _particles.Length)
            Array.Resize(ref _particles, Math.Max(16, _count * 2));
        Shape.Draw(_random, out var place, out var direction);
        var speed = direction * Speed.Draw(_random);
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
        ref var particle = ref _particles[_count++];
        particle = new Particle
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
            Move(ref particle, age);
        EmitFollowers(ParticleMoment.Birth, particle);
    }

    private float Scale => MathF.Abs(Transform.WorldScale.X);

    /// <summary>Lets the follower effects emit at a particle.</summary>
    private void EmitFollowers(ParticleMoment moment, in Particle particle)
    {
        if (Followers.Count == 0)
            return;
        // Read the particle first. A follower can be this effect itself, and then the array with the particle may be replaced.
        var (place, velocity) = (ToWorld(particle.Position), particle.Velocity);
        foreach (var follower in Followers)
        {
            if (follower.When == moment && follower.Effect.Exists())
                follower.Effect.Emit((int)MathF.Round(follower.Count.Draw(_random)), place, velocity * follower.Inherits);
        }
    }

    private Vector3 ToWorld(Vector3 place) => CarriesAlong ? Transform.ToWorld(place) : place;

    private void Move(float seconds)
    {
        for (int i = 0; i < _count;)
        {
            _particles[i].Age += seconds;
            bool lives = _particles[i].Age < _particles[i].Lifetime && Move(ref _particles[i], seconds);
            // A listener to the hit may have removed all particles.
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
        EmitFollowers(ParticleMoment.Death, ended);
    }

    /// <returns>False if the particle hit a collider and must end there.</returns>
    private bool Move(ref Particle particle, float seconds)
    {
        var pull = Physics.Gravity * Gravity;
        var wind = Wind;
        if (CarriesAlong && (Gravity != 0 || wind != Vector3.Zero))
            (pull, wind) = (Transform.DirectionToLocal(pull), Transform.DirectionToLocal(wind));
        particle.Velocity = (particle.Velocity + pull * seconds) / (1 + Drag * seconds);
        particle.Turn += particle.Spin * seconds;
        var motion = (particle.Velocity + wind) * seconds;
        if (Eddies != 0)
            motion += Eddy(particle) * (Eddies * seconds);
        if (Obstacles != 0 && !MoveAndCollide(ref particle, motion))
            return false;
        particle.Position += Obstacles == 0 ? motion : Vector3.Zero;
        return true;
    }

    /// <summary>
    /// The velocity of the eddies at a particle. Each axis has two slow waves that depend on the other axes. So the paths bend,
    /// but the particles never gather in one place.
    /// </summary>
    private Vector3 Eddy(in Particle particle)
    {
        var at = particle.Position / MathF.Max(EddySize, 0.01f);
        float time = particle.Age + particle.Seed;
        var sines = Vector3.Sin(new Vector3(at.Y, at.Z, at.X) * new Vector3(2.1f, 2.3f, 1.8f) + time * new Vector3(0.9f, 1.1f, 0.8f));
        var cosines = Vector3.Cos(new Vector3(at.Z, at.X, at.Y) * new Vector3(1.7f, 1.9f, 2.2f) + time * new Vector3(1.3f, 0.7f, 1.2f));
        return (sines + cosines) / 2;
    }

    /// <summary>Moves a particle. If a collider is in its path, the particle stops there and bounces back.</summary>
    /// <returns>False if the particle must end at the collider.</returns>
    private bool MoveAndCollide(ref Particle particle, Vector3 motion)
    {
        var from = ToWorld(particle.Position);
        var to = ToWorld(particle.Position + motion);
        if (!Physics.Line(from, to, out var hit, Obstacles, TriggerRule.Ignore))
        {
            particle.Position += motion;
            return true;
        }
        var place = hit.Point + hit.Normal * 0.01f;
        particle.Position = CarriesAlong ? Transform.ToLocal(place) : place;
        var normal = CarriesAlong ? Transform.DirectionToLocal(hit.Normal) : hit.Normal;
        particle.Velocity = (particle.Velocity - normal * (2 * Vector3.Dot(particle.Velocity, normal))) * MathF.Max(0, Bounce);
        var copy = particle;
        try
        {
            Hit?.Invoke(hit.Collider);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
        EmitFollowers(ParticleMoment.Hit, copy);
        return Bounce >= 0;
    }

    private void RecordTrails(float seconds)
    {
        if (Trail is not { } trail || _trails is null)
            return;
        float interval = MathF.Max(trail.Seconds, 0.01f) / (TrailMemory.Length - 1);
        _trailTime += seconds;
        if (_trailTime < interval)
            return;
        _trailTime %= interval;
        foreach (ref readonly var particle in Live)
        {
            if (particle.Trail >= 0)
                _trails.Add(particle.Trail, ToWorld(particle.Position));
        }
    }

    private void UpdateBounds()
    {
        var bounds = Bounds.Empty;
        var toLocal = CarriesAlong && _trails is not null ? Transform.WorldToLocal : default;
        float largest = 0;
        foreach (ref readonly var particle in Live)
        {
            bounds.Add(particle.Position);
            largest = MathF.Max(largest, MathF.Max(particle.Size.X, MathF.Max(particle.Size.Y, particle.Size.Z)));
            if (particle.Trail >= 0 && _trails!.Count(particle.Trail) is > 0 and var length)
                bounds.Add(CarriesAlong ? Vector3.Transform(_trails[particle.Trail, length - 1], toLocal) : _trails[particle.Trail, length - 1]);
        }
        // Without particles, it is the place where the first ones will appear, for code that looks for a view of the effect.
        _isInWorld = !CarriesAlong && !bounds.IsEmpty;
        _bounds = bounds.IsEmpty ? Bounds.Around(Vector3.Zero, new Vector3(MathF.Max(Shape.Radius, Size.Most) * 4))
            : new Bounds(bounds.Min - new Vector3(largest), bounds.Max + new Vector3(largest));
    }

    public override Bounds Bounds => _isInWorld ? _bounds : base.Bounds;

    public override Bounds LocalBounds => _isInWorld ? _bounds.Transform(Transform.WorldToLocal) : _bounds;

    internal override int BoundsPeriod => 1;
}
