using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The shadows of everything that stands still on a land. They are drawn once into a map that covers the whole land, and again only
/// if the land, the sun or the standing objects change. So they cost almost nothing.
/// </summary>
internal static class StandingShadows
{
    private const int MapSide = 2048;

    /// <summary>
    /// How far from a surface the map is read, so that the surface doesn't shade itself. The distance is larger than that of live shadows,
    /// because the pixels of this map are larger.
    /// </summary>
    internal const float Lift = 0.22f;

    /// <summary>
    /// After a change, the map waits for this time. So several new objects in a row cost only one drawing. Counted in frames, a slow machine
    /// would show a new land for seconds without shadows, on dazzling ground.
    /// </summary>
    private const double DelaySeconds = 0.3;

    private static readonly DrawList _casters = new(forShadows: true);
    private static ShadowMap? _map;
    private static Matrix4x4 _place;

    // What the map was drawn for.
    private static Terrain? _land;
    private static Light? _sun;
    private static Quaternion _sunTurn;
    private static int _objects;

    /// <summary>The time at which the standing objects will be compared with those in the map. Null if nothing has changed.</summary>
    private static double? _checkAt;

    /// <summary>Binds the map of the active land, for shaders. Draws the map first if it is out of date.</summary>
    /// <param name="place">The matrix from the world to the map.</param>
    /// <returns>False if the camera shows no land, or if the sun doesn't light it.</returns>
    internal static bool Use(Camera camera, Light sun, out Matrix4x4 place)
    {
        place = _place;
        if (Terrain.Active is not { } land || land.SceneObject.Scene != sun.SceneObject.Scene || !camera.Layers.Has(land.SceneObject.Layer))
            return false;
        bool isNew = _map is not { IsAlive: true } || _land != land || _sun != sun || _sunTurn != sun.Transform.Rotation;
        if (isNew || Clock.UnscaledTime >= _checkAt)
        {
            _checkAt = null;
            int objects = VisualWorld.MarkOfStanding();
            if (isNew || objects != _objects)
            {
                (_land, _sun, _sunTurn, _objects) = (land, sun, sun.Transform.Rotation, objects);
                Draw(land, sun);
            }
        }
        place = _place;
        GpuState.Bind(ShaderSource.ShadowUnit, _map!);
        return true;
    }

    /// <summary>Call when an object has appeared, disappeared or left its place.</summary>
    internal static void StandingChanged()
    {
        _checkAt ??= Clock.UnscaledTime + DelaySeconds;
    }

    /// <summary>Forgets a land that is switched off. Otherwise its objects would stay in memory.</summary>
    internal static void Forget(Terrain land)
    {
        if (_land == land)
            (_land, _sun) = (null, null);
    }

    private static void Draw(Terrain land, Light sun)
    {
        var turn = Quaternion.Conjugate(sun.Transform.Rotation);
        float pixel = land.Map.Size / MapSide;
        var inSun = Bounds.Empty;
        _casters.Begin(land.Transform.Position, sun.Transform.Forward);
        foreach (var visual in VisualWorld.Standing)
        {
            var away = Vector3.Abs(visual.Bounds.Center - land.Transform.Position);
            // Ships and islands on the horizon are outside the land. Objects smaller than a pixel of the map would only flicker.
            if (MathF.Max(away.X, away.Z) > land.Map.Size * 0.55f || VisualWorld.SizeOf(visual) < pixel
                || visual.IsPlainForm)
                continue;
            inSun.Add(visual.Bounds.Transform(Matrix4x4.CreateFromQuaternion(turn)));
            visual.Collect(_casters);
        }
        _casters.Finish();
        if (inSun.IsEmpty)
            inSun = Bounds.Around(Vector3.Zero, Vector3.One);

        // The map covers the objects only. Their shadows are behind them, seen from the sun.
        var (size, min) = (inSun.Size + new Vector3(pixel * 4), inSun.Min - new Vector3(pixel * 2));
        var toMap = Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(-min)
            * Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 2 / size.Z) * Matrix4x4.CreateTranslation(-1, -1, -1);
        _place = SunLight.DrawMap(SunLight.Map(ref _map, MapSide), toMap, _casters, pixel, size.Z);
    }
}
