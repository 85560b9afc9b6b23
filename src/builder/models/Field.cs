using System.Numerics;

namespace Tamsel.Builder;

/// <summary>One soft form of a skin: tells how far a point lies outside it, and what the skin is like there.</summary>
internal abstract record SoftForm
{
    /// <summary>What joint the skin follows near this form.</summary>
    internal string Joint = "";
    internal Vector4 Paint = Vector4.One;

    /// <summary>How softly it melts into the others.</summary>
    internal float Blend;
    internal bool Cuts;

    /// <summary>It belongs to a neighbour: the skin follows it where they meet and ends there.</summary>
    internal bool IsNear;

    /// <summary>As a mark: it darkens or dyes what lies under it instead of taking one of the creature's colours.</summary>
    internal bool Shades;

    /// <summary>As a mark: how soft its rim is.</summary>
    internal float Edge;
    internal float Strength = 1;

    /// <summary>From the model's space into the form's own.</summary>
    internal Matrix4x4 Inverse = Matrix4x4.Identity;
    internal float Scale = 1;

    internal float Distance(Vector3 point) => Own(Vector3.Transform(point, Inverse)) * Scale;

    private protected abstract float Own(Vector3 point);

    /// <summary>As a mark: how much of the skin's own paint it hides at this point.</summary>
    internal float Cover(Vector3 point)
    {
        float share = Math.Clamp(0.5f - Distance(point) / MathF.Max(Edge, 1e-4f), 0, 1);
        return share * share * (3 - 2 * share) * Strength;
    }
}

internal sealed record SoftBall(Vector3 Radius) : SoftForm
{
    private protected override float Own(Vector3 point)
    {
        float k0 = (point / Radius).Length();
        float k1 = (point / (Radius * Radius)).Length();
        return k1 < 1e-6f ? -MathF.Min(Radius.X, MathF.Min(Radius.Y, Radius.Z)) : k0 * (k0 - 1) / k1;
    }
}

/// <summary>A limb: thick at one end, thinner at the other, round at both.</summary>
internal sealed record SoftLimb(Vector3 From, Vector3 To, float FromRadius, float ToRadius) : SoftForm
{
    private protected override float Own(Vector3 point)
    {
        var way = To - From;
        float share = Math.Clamp(Vector3.Dot(point - From, way) / MathF.Max(way.LengthSquared(), 1e-9f), 0, 1);
        return Vector3.Distance(point, From + way * share) - (FromRadius + (ToRadius - FromRadius) * share);
    }
}

internal sealed record SoftBox(Vector3 Half, float Round) : SoftForm
{
    private protected override float Own(Vector3 point)
    {
        var q = Vector3.Abs(point) - Half + new Vector3(Round);
        return Vector3.Max(q, Vector3.Zero).Length() + MathF.Min(MathF.Max(q.X, MathF.Max(q.Y, q.Z)), 0) - Round;
    }
}

/// <summary>All forms of a skin melted together.</summary>
internal sealed class SoftField(List<SoftForm> forms)
{
    internal IReadOnlyList<SoftForm> Forms => forms;

    internal float Distance(Vector3 point)
    {
        float sum = float.PositiveInfinity;
        foreach (var form in forms)
        {
            float distance = form.Distance(point);
            sum = form.Cuts ? -Melt(-sum, distance, form.Blend) : Melt(sum, distance, form.Blend);
        }
        return sum;
    }

    private static float Melt(float a, float b, float blend)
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

    /// <summary>How open the surface lies, 1 for a free hill, less in folds and between limbs.</summary>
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
