using System.Numerics;

namespace Tamsel.Builder;

/// <summary>
/// Computes the colours of a skin at any point: the shares of the creature's four colours, and the brightness. Marks lie on top.
/// They are forms that do not change the shape, such as stripes, socks, cheeks and mouths.
/// </summary>
/// <param name="edge">The width over which the colour of one form changes into that of the next.</param>
/// <param name="shadow">The width of the soft shadows in folds.</param>
internal sealed class SoftPaint(List<SoftForm> forms, List<SoftForm> marks, float edge, float shadow)
{
    private static readonly Vector3 _folds = new(0.50f, 0.36f, 0.42f);

    private readonly SoftField _field = new(forms);

    internal SoftField Field => _field;

    internal Vector4 AreasAt(Vector3 point)
    {
        float nearest = float.PositiveInfinity;
        foreach (var form in forms)
            nearest = MathF.Min(nearest, MathF.Abs(form.Distance(point)));
        var sum = Vector4.Zero;
        float total = 0;
        foreach (var form in forms)
        {
            float weight = MathF.Exp(-(MathF.Abs(form.Distance(point)) - nearest) / MathF.Max(edge, 1e-4f));
            sum += form.Paint * weight;
            total += weight;
        }
        sum /= total;
        foreach (var mark in marks)
        {
            if (!mark.Shades)
                sum = Vector4.Lerp(sum, mark.Paint, mark.Cover(point));
        }
        return sum;
    }

    /// <summary>The factor for the creature's colour: darker and warmer in folds, and slightly uneven like fur.</summary>
    internal Vector3 ToneAt(Vector3 point, Vector3 normal)
    {
        float open = _field.Openness(point, normal, shadow);
        var tone = Vector3.Lerp(_folds, Vector3.One, open);
        // Hairs lie along the body, so the noise is stretched along z.
        float fur = Noise.Value(point * new Vector3(70, 70, 22)) * 0.6f + Noise.Value(point * new Vector3(14, 14, 9)) * 0.4f;
        tone *= 0.92f + 0.08f * fur;
        foreach (var mark in marks)
        {
            if (mark.Shades)
                tone = Vector3.Lerp(tone, tone * new Vector3(mark.Paint.X, mark.Paint.Y, mark.Paint.Z), mark.Cover(point));
        }
        return tone;
    }

    internal float OpennessAt(Vector3 point, Vector3 normal) => _field.Openness(point, normal, shadow);
}
