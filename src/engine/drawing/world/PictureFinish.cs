using System.Numerics;

namespace Tamsel.Engine;

/// <summary>One way of finishing a picture; see <see cref="PictureFinish"/>.</summary>
[Authored]
public abstract class FinishStep
{
    public bool IsOn = true;
}

/// <summary>What is brighter than the threshold shines over its surroundings.</summary>
[Authored]
public sealed class BloomStep : FinishStep
{
    public float Intensity = 1, Threshold = 0.8f;
}

/// <summary>The mood of the colours.</summary>
[Authored]
public sealed class GradingStep : FinishStep
{
    public Color Tint = Color.White;
    public float Saturation = 1, Contrast = 1;
}

/// <summary>What is much nearer or farther than the target is blurred.</summary>
[Authored]
public sealed class FocusStep : FinishStep
{
    public Transform? Target;

    /// <summary>How far before and behind the target everything stays sharp.</summary>
    public float Range = 12;
}

/// <summary>
/// Finishes the picture of the world in the window while its object is on. Steps that are not set, or off, cost nothing.
/// Of several, the one switched on last counts.
/// </summary>
public sealed class PictureFinish : Component
{
    private static readonly List<PictureFinish> _on = [];

    public BloomStep? Bloom;
    public GradingStep? Grading;
    public FocusStep? Focus;

    private Material? _bright, _spread, _grade, _blur;

    internal static PictureFinish? Current => _on.Count > 0 ? _on[^1] : null;

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    internal static void Reset() => _on.Clear();

    internal void Apply(Camera camera, RenderTarget picture)
    {
        if (Focus is { IsOn: true } focus && focus.Target.Exists())
            Blur(camera, picture, Vector3.Distance(focus.Target.Position, camera.Transform.Position), focus.Range);
        if (Bloom is { IsOn: true, Intensity: > 0 } bloom)
            Shine(picture, bloom);
        if (Grading is { IsOn: true } grading)
            Grade(picture, grading);
    }

    /// <summary>The bright parts, ever smaller and softer, laid over the picture again.</summary>
    private void Shine(RenderTarget picture, BloomStep bloom)
    {
        _bright ??= new Material("Hidden/Bright");
        _spread ??= new Material("Hidden/Spread");
        _bright.SetFloat("_Threshold", bloom.Threshold);
        _spread.SetFloat("_Share", Math.Min(bloom.Intensity * 0.1f, 2));
        var half = RenderTarget.Take(Math.Max(picture.Width / 4, 1), Math.Max(picture.Height / 4, 1), picture.Format, depth: false);
        var small = RenderTarget.Take(Math.Max(picture.Width / 16, 1), Math.Max(picture.Height / 16, 1), picture.Format, depth: false);
        Draw.Picture(picture, half, _bright);
        Draw.Picture(half, small);
        Draw.Picture(half, picture, _spread);
        Draw.Picture(small, picture, _spread);
        half.Return();
        small.Return();
    }

    private void Grade(RenderTarget picture, GradingStep grading)
    {
        _grade ??= new Material("Hidden/Grade");
        _grade.SetColor("_Color", grading.Tint);
        _grade.SetVector("_Mood", new Vector4(grading.Saturation, grading.Contrast, 0, 0));
        Change(picture, _grade);
    }

    private void Blur(Camera camera, RenderTarget picture, float distance, float range)
    {
        _blur ??= new Material("Hidden/Focus");
        _blur.SetVector("_Focus", new Vector4(distance, MathF.Max(range, 0.01f), camera.Far, 0));
        Change(picture, _blur);
    }

    private static void Change(RenderTarget picture, Material material)
    {
        var before = RenderTarget.Take(picture.Width, picture.Height, picture.Format, depth: false);
        Draw.Picture(picture, before);
        Draw.Picture(before, picture, material);
        before.Return();
    }
}
