using System.Numerics;

namespace Tamsel.Builder;

/// <summary>
/// What a skin looks like at each of its points: how much of the creature's four colours, and how light. Marks lie on top:
/// forms that give the skin no shape but stripes, socks, cheeks and mouths.
/// </summary>
/// <param name="edge">Width over which one form's paint becomes the next one's.</param>
/// <param name="shadow">Reach of the soft darkness in folds.</param>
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

    /// <summary>What the creature's colour is multiplied by: darker and warmer in folds, and a little uneven like fur.</summary>
    internal Vector3 ToneAt(Vector3 point, Vector3 normal)
    {
        float open = _field.Openness(point, normal, shadow);
        var tone = Vector3.Lerp(_folds, Vector3.One, open);
        // Fur lies along the body: its strokes are longer than wide.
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
