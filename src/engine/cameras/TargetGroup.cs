/*
 * Each late update goes over the members twice: first to move this object to the weighted mean of
 * their positions, then to measure the radius from there.
 */
using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Stays in the middle of several objects. Cameras can follow it or look at it.</summary>
[LateOrder(CameraBrain.Order - 1)]
public sealed class TargetGroup : Behaviour
{
    [Authored]
    public sealed class Member
    {
        public Transform? Target;
        public float Weight = 1;
        public float Radius;
    }

    public List<Member> Members = [];

    /// <summary>Radius of the sphere around this object that contains all members.</summary>
    public float Radius { get; private set; }

    public void Add(Transform target, float weight = 1, float radius = 0) =>
        Members.Add(new Member { Target = target, Weight = weight, Radius = radius });

    /// <summary>
    /// A target added twice counts with both weights, and this drops both entries.
    /// </summary>
    public void Remove(Transform target) => Members.RemoveAll(member => ReferenceEquals(member.Target, target));

    protected internal override void OnLateUpdate()
    {
        var sum = Vector3.Zero;
        float weight = 0;
        foreach (var member in Members)
        {
            if (!member.Target.Exists())
                continue;
            sum += member.Target.Position * member.Weight;
            weight += member.Weight;
        }
        // With no weight to divide by, position and radius keep their last values.
        if (weight <= 0)
            return;
        // Weights 1 at x = 0 and 3 at x = 4 give 12 / 4 = 3.
        Transform.Position = sum / weight;
        Radius = 0;
        foreach (var member in Members)
        {
            // A member with weight 0 doesn't widen the sphere.
            if (member.Target.Exists() && member.Weight > 0)
                Radius = MathF.Max(Radius, Vector3.Distance(member.Target.Position, Transform.Position) + member.Radius);
        }
    }
}
