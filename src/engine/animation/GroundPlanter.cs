using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Keeps the feet of a walking body on uneven ground: lifts each foot to the ground below it and lowers the body until
/// the lowest foot can reach. Its object may be tilted along the slope. Works through the leg solvers below its object.
/// </summary>
public sealed class GroundPlanter : Component, IPoseStep
{
    /// <summary>The part that carries the legs; it sinks where the ground falls away.</summary>
    public Transform? Body;
    public List<LegSolver> Legs = [];

    /// <summary>How far feet may rise and sink.</summary>
    public float Reach = 0.35f;
    public float Speed = 12;
    public float Weight = 1;

    /// <summary>Asks for the ground below a point: its height and normal. The game decides what counts as ground.</summary>
    [Runtime] public GroundQuery? Ground;

    private float[] _lifts = [];
    private Vector3[] _normals = [];
    private float _sink;

    public delegate bool GroundQuery(Vector3 from, float length, out Vector3 point, out Vector3 normal);

    private Animator? _poser;

    int IPoseStep.Order => 0;
    Animator? IPoseStep.Poser => _poser;

    protected override void OnEnable()
    {
        _poser = GetInParents<Animator>();
        Modules.Animation.Add(this);
    }

    protected override void OnDisable() => Modules.Animation.Remove(this);

    void IPoseStep.Step(float seconds)
    {
        if (!Body.Exists() || Ground is null)
            return;
        if (_lifts.Length != Legs.Count)
        {
            _lifts = new float[Legs.Count];
            _normals = [.. Enumerable.Repeat(Vector3.UnitY, Legs.Count)];
        }
        float floor = Transform.Position.Y;
        float blend = 1 - MathF.Exp(-Speed * seconds);
        float lowest = 0;
        for (int i = 0; i < Legs.Count; i++)
        {
            if (!Legs[i].Foot.Exists())
                continue;
            var foot = Legs[i].Foot!.Position;
            bool found = Ground(new Vector3(foot.X, floor + Reach, foot.Z), Reach * 2, out var point, out var normal);
            // On a tilted body a foot is higher or lower already: what it is short of counts.
            float stands = Transform.ToWorld(Transform.ToLocal(foot) with { Y = 0 }).Y;
            float lift = found ? Math.Clamp(point.Y - stands, -Reach, Reach) * Weight : 0;
            _lifts[i] += (lift - _lifts[i]) * blend;
            _normals[i] = Vector3.Lerp(_normals[i], found ? normal : Vector3.UnitY, blend);
            lowest = MathF.Min(lowest, _lifts[i]);
        }
        _sink += (lowest - _sink) * blend;
        // Feet keep their own height above the ground, so that steps still rise and fall.
        for (int i = 0; i < Legs.Count; i++)
        {
            if (!Legs[i].Foot.Exists())
                continue;
            var leg = Legs[i];
            leg.Target = leg.Foot!.Position + new Vector3(0, _lifts[i], 0);
            leg.PositionWeight = Weight;
            leg.TargetRotation = Rotations.Between(Vector3.UnitY, _normals[i]) * leg.Foot.Rotation;
            leg.RotationWeight = Weight * 0.8f;
        }
        Body.Position += new Vector3(0, _sink, 0);
    }
}
