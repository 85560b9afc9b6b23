using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Keeps the feet of a walking body on uneven ground. Raises each foot to the ground below it, and lowers the body until the
/// lowest foot can reach. The object may be tilted along the slope. Sets the targets of its leg solvers.
/// </summary>
public sealed class GroundPlanter : PoseStep
{
    /// <summary>The joint that carries the legs. It is lowered where the ground falls away.</summary>
    public Transform? Body;
    public List<LegSolver> Legs = [];

    /// <summary>How far feet can be raised and lowered.</summary>
    public float Reach = 0.35f;
    public float Speed = 12;
    public float Weight = 1;

    /// <summary>Finds the ground below a point. The game sets this, because it decides what counts as ground.</summary>
    [Runtime] public GroundQuery? Ground;

    private float[] _lifts = [];
    private Vector3[] _normals = [];
    private float _bodyDrop;

    public delegate bool GroundQuery(Vector3 from, float length, out Vector3 point, out Vector3 normal);

    internal override int Order => 0;

    internal override void Step(float seconds)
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
            // On a tilted body the foot is already higher or lower. Only the rest of the way is missing.
            float footHeight = Transform.ToWorld(Transform.ToLocal(foot) with { Y = 0 }).Y;
            float lift = found ? Math.Clamp(point.Y - footHeight, -Reach, Reach) * Weight : 0;
            _lifts[i] += (lift - _lifts[i]) * blend;
            _normals[i] = Vector3.Lerp(_normals[i], found ? normal : Transform.Up, blend);
            lowest = MathF.Min(lowest, _lifts[i]);
        }
        _bodyDrop += (lowest - _bodyDrop) * blend;
        // The offset is added to the animated height, so that feet still rise and fall with each step.
        for (int i = 0; i < Legs.Count; i++)
        {
            if (!Legs[i].Foot.Exists())
                continue;
            var leg = Legs[i];
            leg.Target = leg.Foot!.Position + new Vector3(0, _lifts[i], 0);
            leg.PositionWeight = Weight;
            // The body may be tilted along the slope, and its feet with it. Bending the leg turns the foot, which is always undone.
            leg.TargetRotation = Rotations.Slerp(Quaternion.Identity, Rotations.Between(Transform.Up, _normals[i]), Weight) * leg.Foot.Rotation;
            leg.RotationWeight = 1;
        }
        Body.Position += new Vector3(0, _bodyDrop, 0);
    }
}
