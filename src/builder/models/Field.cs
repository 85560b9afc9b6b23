using System.Numerics;

namespace Tamsel.Builder;

/// <summary>One form of a skin, such as a ball or a limb. It tells the distance of any point from its surface.</summary>
internal abstract record SoftForm
{
    /// <summary>The joint that the skin follows near this form.</summary>
    internal string Joint = "";
    internal Vector4 Paint = Vector4.One;

    /// <summary>The width over which the form blends into its neighbours. 0 gives a sharp edge.</summary>
    internal float Blend;
    internal bool Cuts;

    /// <summary>True for a form of a neighbour part. The skin blends into it and ends there.</summary>
    internal bool IsNear;

    /// <summary>For marks: true if the mark darkens or tints the skin below it, false if it has one of the creature's own colours.</summary>
    internal bool Shades;

    /// <summary>For marks: the width of the soft rim.</summary>
    internal float Edge;
    internal float Strength = 1;

    /// <summary>Turns points of the model into the form's own space.</summary>
    internal Matrix4x4 Inverse = Matrix4x4.Identity;
    internal float Scale = 1;

    internal float Distance(Vector3 point) => OwnDistance(Vector3.Transform(point, Inverse)) * Scale;

    private protected abstract float OwnDistance(Vector3 point);

    /// <summary>For marks: how much of the skin below is covered at a point, from 0 to 1.</summary>
    internal float Cover(Vector3 point)
    {
        float share = Math.Clamp(0.5f - Distance(point) / MathF.Max(Edge, 1e-4f), 0, 1);
        return share * share * (3 - 2 * share) * Strength;
    }
}

internal sealed record SoftBall(Vector3 Radius) : SoftForm
{
    private protected override float OwnDistance(Vector3 point)
    {
        float k0 = (point / Radius).Length();
        float k1 = (point / (Radius * Radius)).Length();
        return k1 < 1e-6f ? -MathF.Min(Radius.X, MathF.Min(Radius.Y, Radius.Z)) : k0 * (k0 - 1) / k1;
    }
}

/// <summary>A rod with round ends, which can have different radii.</summary>
internal sealed record SoftLimb(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : SoftForm
{
    private protected override float OwnDistance(Vector3 point)
    {
        var way = To - From;
        float share = Math.Clamp(Vector3.Dot(point - From, way) / MathF.Max(way.LengthSquared(), 1e-9f), 0, 1);
        return Vector3.Distance(point, From + way * share) - (FromRadius + (ToRadius - FromRadius) * share);
    }
}

internal sealed record SoftBox(Vector3 Half, float Round) : SoftForm
{
    private protected override float OwnDistance(Vector3 point)
    {
        var q = Vector3.Abs(point) - Half + new Vector3(Round);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - Round;
    }
}

/// <summary>All forms of a skin, blended into one body.</summary>
internal sealed class SoftField(List<SoftForm> forms)
{
    internal IReadOnlyList<SoftForm> Forms => forms;

    internal float Distance(Vector3 point)
    {
        float sum = float.PositiveInfinity;
        foreach (var form in forms)
        {
            float distance = form.Distance(point);
            sum = form.Cuts ? -Blended(-sum, distance, form.Blend) : Blended(sum, distance, form.Blend);
        }
        return sum;
    }

    private static float Blended(float a, float b, float blend)
    {
        if (blend <= 0 || float.IsInfinity(a))
            return MathF.Min(a, b);
        float h = MathF.Max(blend - MathF.Abs(a - b), 0) / blend;
        return MathF.Min(a, b) - h * h * blend * 0.25f;
    }

    internal Vector3 Normal(Vector3 point)
    {
        const float e = 0.0015f;
        var slope = new Vector3(
            Distance(point + new Vector3(e, 0, 0)) - Distance(point - new Vector3(e, 0, 0)),
            Distance(point + new Vector3(0, e, 0)) - Distance(point - new Vector3(0, e, 0)),
            Distance(point + new Vector3(0, 0, e)) - Distance(point - new Vector3(0, 0, e)));
        return slope == Vector3.Zero ? Vector3.UnitY : Vector3.Normalize(slope);
    }

    /// <summary>How much light reaches a point of the surface: 1 where it lies open, less in folds and between limbs.</summary>
    internal float Openness(Vector3 point, Vector3 normal, float reach)
    {
        float hidden = 0, weight = 1;
        for (int i = 1; i <= 4; i++)
        {
            float step = reach * i / 4;
            hidden += MathF.Max(0, step - Distance(point + normal * step)) * weight / reach;
            weight *= 0.7f;
        }
        return Math.Clamp(1 - hidden * 0.9f, 0.25f, 1);
    }
}
