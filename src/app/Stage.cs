using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Prepares a template for a picture: models get daylight, and interface elements get a canvas.</summary>
internal static class Stage
{
    internal static void Show(SceneObject template)
    {
        if (template.Transform is Rect)
        {
            var canvas = new SceneObject("Canvas", null, rect: true);
            canvas.Add<Canvas>();
            canvas.Add<CanvasScaler>();
            // Some windows start invisible, and their code fades them in. That code doesn't run here.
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

    /// <summary>
    /// Adds a camera that shows everything, from above and slightly from one side. Of a land it shows the ground, not the whole sea.
    /// </summary>
    internal static void AddCamera()
    {
        var all = Bounds.Empty;
        foreach (var visual in Terrain.Active.OrNull()?.SceneObject.GetAllInChildren<Visual>() ?? Objects.All<Visual>())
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

    /// <summary>Replaces the cameras of a scene by one that stands at a place, with the field of view that players have.</summary>
    internal static void AddCamera(Vector3 from, Vector3 at)
    {
        foreach (var other in Objects.All<Camera>())
            other.Enabled = false;
        var eye = new SceneObject("Eye");
        eye.Transform.Position = from;
        eye.Transform.Rotation = Rotations.Look(at - from);
        eye.Add<Camera>(camera => (camera.FieldOfView, camera.Near, camera.Far) = (55, 0.1f, 700));
    }
}
