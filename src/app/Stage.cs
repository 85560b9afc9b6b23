using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Sets a template up to be seen: a model in daylight before a camera, an interface element on a canvas.</summary>
internal static class Stage
{
    internal static void Show(SceneObject template)
    {
        if (template.Transform is Rect)
        {
            var canvas = new SceneObject("Canvas", null, rect: true);
            canvas.Add<Canvas>();
            canvas.Add<CanvasScaler>();
            // Windows that fade in wait for their code to do so.
            template.Copy(canvas).Get<AlphaGroup>()?.Alpha = 1;
            return;
        }
        template.Copy(Vector3.Zero, Quaternion.Identity);
        var sun = new SceneObject("Sun");
        sun.Transform.LocalAngles = new Vector3(40, 165, 0);
        sun.Add<Light>(light =>
        {
            light.Kind = LightKind.Sun;
            light.Color = new Color(1, 0.93f, 0.80f);
            light.CastsShadows = true;
        });
        new SceneObject("Atmosphere").Add<Atmosphere>(air => air.HasFog = false);
    }

    /// <summary>Gives what has no camera one that sees all of it, a little from above and beside.</summary>
    internal static void AddCamera()
    {
        var all = Bounds.Empty;
        foreach (var visual in Objects.All<Visual>())
            all.Add(visual.Bounds);
        if (all.IsEmpty)
            all = Bounds.Around(Vector3.Zero, Vector3.One);
        float radius = MathF.Max(all.Extents.Length(), 0.01f);
        new SceneObject("Viewer").Add<Viewer>(viewer =>
        {
            viewer.target = all.Center;
            viewer.distance = radius / MathF.Sin(Viewer.FieldOfView / 2 * MathF.PI / 180);
        });
    }
}
