using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Lets a chain of joints lag behind and swing: ears, tails, tufts. The animated pose is where it comes to rest.</summary>
public sealed class SpringJoint : Component, IPoseStep
{
    /// <summary>Each joint swings about itself with the next one, and its tip with the last.</summary>
    public List<Transform> Joints = [];

    /// <summary>Pull towards the animated pose, and how quickly a swing dies down.</summary>
    public float Stiffness = 90, Damping = 9;

    /// <summary>How much the air holds it back when the body moves evenly: 0 not at all.</summary>
    public float Drag = 0.15f;

    /// <summary>Degrees that a joint may leave its animated direction.</summary>
    public float Limit = 45;
    public float TipLength = 0.15f;

    private Vector3[] _tips = [];
    private Vector3[] _speeds = [];
    private Vector3[] _wanted = [];

    private Animator? _poser;

    int IPoseStep.Order => 2;
    Animator? IPoseStep.Poser => _poser;

    protected override void OnEnable()
    {
        _poser = GetInParents<Animator>();
        Modules.Animation.Add(this);
        ResetToRest();
    }

    protected override void OnDisable() => Modules.Animation.Remove(this);

    /// <summary>Stops all swinging; for teleports.</summary>
    [Callable]
    public void ResetToRest() => _tips = [];

    void IPoseStep.Step(float seconds)
    {
        if (_tips.Length != Joints.Count)
        {
            _tips = [.. Joints.Select((joint, i) => joint.Exists() ? TipOf(i) : default)];
            _speeds = new Vector3[Joints.Count];
            _wanted = [.. _tips];
            return;
        }
        if (seconds <= 0)
            return;
        // Small steps: a stiff spring in one long step would explode.
        int steps = Math.Clamp((int)MathF.Ceiling(seconds / 0.01f), 1, 10);
        float step = seconds / steps;
        for (int i = 0; i < Joints.Count; i++)
        {
            if (!Joints[i].Exists())
                continue;
            var joint = Joints[i];
            var wanted = TipOf(i);
            if (Vector3.DistanceSquared(wanted, _tips[i]) > 4)
            {
                _tips[i] = _wanted[i] = wanted;
                _speeds[i] = default;
            }
            var carried = (wanted - _wanted[i]) / seconds * (1 - Drag);
            _wanted[i] = wanted;
            for (int s = 0; s < steps; s++)
            {
                _speeds[i] += ((wanted - _tips[i]) * Stiffness - (_speeds[i] - carried) * Damping) * step;
                _tips[i] += _speeds[i] * step;
            }
            var at = joint.Position;
            var rest = wanted - at;
            var swung = (_tips[i] - at).Normalized() * rest.Length();
            float angle = Maths.Angle(rest, swung);
            if (angle > Limit)
                swung = Maths.RotateTowards(rest, swung, Limit);
            _tips[i] = at + swung;
            joint.Rotation = Rotations.Between(rest, swung) * joint.Rotation;
        }
    }

    private Vector3 TipOf(int index)
    {
        var joint = Joints[index];
        if (index + 1 < Joints.Count && Joints[index + 1].Exists())
            return Joints[index + 1].Position;
        return joint.SceneObject.ChildCount > 0 && joint.SceneObject[0].Transform.LocalPosition != Vector3.Zero
            ? joint.SceneObject[0].Transform.Position
            : joint.Position + (joint.Position - joint.SceneObject.Parent!.Transform.Position).Normalized() * TipLength;
    }
}
