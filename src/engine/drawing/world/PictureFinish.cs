using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Changes the finished picture of the world in the window while it is switched on. Steps that are null or off cost no time.
/// If there are several of these components, the one that was switched on last is used.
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
        // The stages of windows are far away from the player, on whom the view of the world is focused. All of them would be blurred.
        if (Focus is { IsOn: true } focus && focus.Target.Exists()
            && Vector3.Distance(focus.Target.Position, camera.Transform.Position) is var distance && distance < camera.Far)
            Blur(camera, picture, distance, focus.Range);
        if (Bloom is { IsOn: true, Intensity: > 0 } bloom)
            AddGlow(picture, bloom);
        if (Grading is { IsOn: true } grading)
            Grade(picture, grading);
    }

    /// <summary>Takes the bright parts in two smaller sizes, which makes them soft, and adds them to the picture.</summary>
    private void AddGlow(RenderTarget picture, BloomStep bloom)
    {
        _bright ??= new Material("Hidden/Bright");
        _spread ??= new Material("Hidden/Spread");
        _bright.SetFloat("_Threshold", bloom.Threshold);
        _spread.SetFloat("_Share", Math.Min(bloom.Intensity * 0.1f, 2));
        var quarter = RenderTarget.Take(Math.Max(picture.Width / 4, 1), Math.Max(picture.Height / 4, 1), picture.Format, depth: false);
        var sixteenth = RenderTarget.Take(Math.Max(picture.Width / 16, 1), Math.Max(picture.Height / 16, 1), picture.Format, depth: false);
        Draw.Picture(picture, quarter, _bright);
        Draw.Picture(quarter, sixteenth);
        Draw.Picture(quarter, picture, _spread);
        Draw.Picture(sixteenth, picture, _spread);
        quarter.Return();
        sixteenth.Return();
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

    /// <summary>Draws the picture again with a material. The material may read the depth buffer, so it draws into another target.</summary>
    private static void Change(RenderTarget picture, Material material)
    {
        var changed = RenderTarget.Take(picture.Width, picture.Height, picture.Format, depth: false);
        Draw.Picture(picture, changed, material);
        Draw.Picture(changed, picture);
        changed.Return();
    }
}
