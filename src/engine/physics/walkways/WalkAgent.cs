using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Walks its object to a destination, around obstacles and on the ground.</summary>
public sealed class WalkAgent : Behaviour
{
    /// <summary>How far above and below its feet the agent looks for the ground.</summary>
    private const float Above = 0.8f, Below = 1.5f;

    /// <summary>The agent has arrived at this distance from the point where it should stop.</summary>
    private const float Near = 0.1f;

    /// <summary>The share of its speed at which an animal goes while it turns around.</summary>
    private const float TurningPace = 0.15f;

    private static readonly Queue<WalkAgent> _waiting = [];
    private static int _lastSearch = -1;

    [Authored] private float _speed = 2;
    [Authored] private float _turnSpeed = 360;
    [Authored] private float _acceleration = 8;
    [Authored] private float _stoppingDistance;
    [Authored] private bool _isAnimal;

    private readonly List<Vector3> _corners = [];
    private Vector3 _destination;
    private int _next;
    private float _pace;

    /// <summary>In metres a second.</summary>
    public float Speed { get => _speed; set => _speed = value; }

    /// <summary>In degrees a second.</summary>
    public float TurnSpeed { get => _turnSpeed; set => _turnSpeed = value; }

    /// <summary>In metres a second, each second.</summary>
    public float Acceleration { get => _acceleration; set => _acceleration = value; }

    /// <summary>The agent stops at this distance from its destination.</summary>
    public float StoppingDistance { get => _stoppingDistance; set => _stoppingDistance = value; }

    /// <summary>
    /// Animals walk around deep water, and not on its bed. They climb onto neither roots nor rocks, and give up early if there is no simple way.
    /// </summary>
    public bool IsAnimal { get => _isAnimal; set => _isAnimal = value; }

    /// <summary>
    /// The agent walks here as soon as the property is set. It may wait for some frames first, because only one agent searches its way in
    /// each frame.
    /// </summary>
    public Vector3 Destination
    {
        get => _destination;
        set
        {
            _destination = value;
            if (IsWaiting)
                return;
            IsWaiting = true;
            _waiting.Enqueue(this);
        }
    }

    /// <summary>True until the way to a new destination has been searched.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>True while the agent walks.</summary>
    public bool HasPath => _next < _corners.Count;

    /// <summary>Whether the last way led to the destination, or only near it.</summary>
    public PathStatus Status { get; private set; }
    public Vector3 Velocity { get; private set; }

    /// <summary>The length of the way that is left.</summary>
    public float Remaining
    {
        get
        {
            float length = 0;
            var at = Transform.Position;
            for (int i = _next; i < _corners.Count; i++)
            {
                length += Vector3.Distance(at, _corners[i]);
                at = _corners[i];
            }
            return length;
        }
    }

    public bool IsOnGround => FindGround(Transform.Position, out _);

    [Callable]
    public void Stop()
    {
        StandStill();
        IsWaiting = false;
    }

    private void StandStill()
    {
        _corners.Clear();
        (_next, _pace, Velocity) = (0, 0, Vector3.Zero);
    }

    protected override void OnDisable() => Stop();

    protected internal override void OnUpdate()
    {
        SearchNext();
        if (HasPath)
            Walk(Clock.DeltaTime);
        else
            StandStill();
    }

    /// <summary>Call when the engine ends. Its next start counts frames from 0, so the number of the last search would be wrong.</summary>
    internal static void Forget()
    {
        _waiting.Clear();
        _lastSearch = -1;
    }

    private static void SearchNext()
    {
        if (_lastSearch == Clock.FrameCount)
            return;
        while (_waiting.TryDequeue(out var agent))
        {
            // Agents that were stopped or destroyed still stand in the queue.
            if (!agent.Exists() || !agent.IsWaiting)
                continue;
            _lastSearch = Clock.FrameCount;
            agent.IsWaiting = false;
            agent.Status = Walkways.Find(agent.Transform.Position, agent._destination, agent._corners, agent._isAnimal);
            agent._next = 0;
            return;
        }
    }

    private void Walk(float seconds)
    {
        if (seconds <= 0)
            return;
        var from = Transform.Position;
        float left = Remaining - _stoppingDistance;
        if (left <= Near)
        {
            // The agent may be waiting for its next way already.
            StandStill();
            return;
        }
        // Slows down in time to stand still at the end.
        float most = MathF.Min(_speed, MathF.Sqrt(2 * _acceleration * left));
        // Otherwise it would slide backwards or sideways until it looks ahead.
        if (_isAnimal)
            most *= MathF.Max(TurningPace, Vector3.Dot(Transform.Forward, ((_corners[_next] - from) with { Y = 0 }).Normalized()));
        _pace = MathF.Min(most, _pace + _acceleration * seconds);
        float step = MathF.Min(_pace * seconds, left);
        var at = from;
        while (step > 0 && HasPath)
        {
            var way = (_corners[_next] - at) with { Y = 0 };
            float length = way.Length();
            if (length > step)
            {
                at += way * (step / length);
                break;
            }
            at = _corners[_next++] with { Y = at.Y };
            step -= length;
        }
        if (FindGround(at, out float height))
            at.Y = height;
        Transform.Position = at;
        Velocity = (at - from) / seconds;
        if ((at - from) with { Y = 0 } is var ahead && ahead.LengthSquared() > 1e-8f)
            Transform.Rotation = Rotations.RotateTowards(Transform.Rotation, Rotations.Look(ahead), _turnSpeed * seconds);
    }

    private static bool FindGround(Vector3 feet, out float height)
    {
        var ray = new Ray(feet + new Vector3(0, Above, 0), -Vector3.UnitY);
        bool found = Physics.Cast(ray, out var hit, Above + Below, Walkways.Ground, TriggerRule.Ignore);
        height = found ? hit.Point.Y : feet.Y;
        return found;
    }
}
