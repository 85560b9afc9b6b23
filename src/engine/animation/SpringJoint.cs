using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Lets a chain of joints, such as ears or tails, lag behind and swing. It comes to rest in the animated pose.</summary>
public sealed class SpringJoint : PoseStep
{
    /// <summary>The joints from base to tip.</summary>
    public List<Transform> Joints = [];

    /// <summary>How strongly the joints are pulled to the animated pose, and how quickly the swinging stops.</summary>
    public float Stiffness = 90, Damping = 9;

    /// <summary>How far the joints trail behind a body that moves evenly. 0 means not at all.</summary>
    public float Drag = 0.15f;

    /// <summary>How far a joint may turn away from its animated direction, in degrees.</summary>
    public float Limit = 45;

    /// <summary>Length of the last joint, if it has no child that shows its length.</summary>
    public float TipLength = 0.15f;

    private Vector3[] _tips = [];
    private Vector3[] _speeds = [];
    private Vector3[] _restTips = [];

    internal override int Order => 2;

    protected override void OnEnable()
    {
        base.OnEnable();
        ResetToRest();
    }

    /// <summary>Stops all swinging. Call it after a teleport.</summary>
    [Callable]
    public void ResetToRest() => _tips = [];

    internal override void Step(float seconds)
    {
        if (_tips.Length != Joints.Count)
        {
            _tips = [.. Joints.Select((joint, i) => joint.Exists() ? TipOf(i) : default)];
            _speeds = new Vector3[Joints.Count];
            _restTips = [.. _tips];
            return;
        }
        if (seconds <= 0)
            return;
        // A stiff spring becomes unstable in long steps, so the time is split into short ones.
        int steps = Math.Clamp((int)MathF.Ceiling(seconds / 0.01f), 1, 10);
        float step = seconds / steps;
        for (int i = 0; i < Joints.Count; i++)
        {
            if (!Joints[i].Exists())
                continue;
            var joint = Joints[i];
            var restTip = TipOf(i);
            // Too far away to be a swing: the body was teleported.
            if (Vector3.DistanceSquared(restTip, _tips[i]) > 4)
            {
                _tips[i] = _restTips[i] = restTip;
                _speeds[i] = default;
            }
            var carried = (restTip - _restTips[i]) / seconds * (1 - Drag);
            _restTips[i] = restTip;
            for (int s = 0; s < steps; s++)
            {
                _speeds[i] += ((restTip - _tips[i]) * Stiffness - (_speeds[i] - carried) * Damping) * step;
                _tips[i] += _speeds[i] * step;
            }
            var at = joint.Position;
            var rest = restTip - at;
            var swung = (_tips[i] - at).Normalized() * rest.Length();
            float angle = Maths.Angle(rest, swung);
            if (angle > Limit)
                swung = Maths.RotateTowards(rest, swung, Limit);
            _tips[i] = at + swung;
            joint.Rotation = Rotations.Between(rest, swung) * joint.Rotation;
        }
    }

    /// <summary>Where the tip of a joint is in the animated pose.</summary>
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
