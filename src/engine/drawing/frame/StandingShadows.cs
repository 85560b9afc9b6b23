using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The shadows of everything that stands still on a land. They are drawn once into a map that covers the whole land, and again only
/// if the land, the sun or the standing objects change. So they cost almost nothing. Rooms far above or below the land have a map of their
/// own while the camera is in them: one map for both would be much too coarse.
/// </summary>
internal static class StandingShadows
{
    private const int MapSide = 2048;

    /// <summary>
    /// How far from a surface the map is read, so that the surface doesn't shade itself. The distance is larger than that of live shadows,
    /// because the pixels of this map are larger.
    /// </summary>
    private const float LandLift = 0.22f, RoomLift = 0.05f;

    /// <summary>Objects higher above the land than this, or further below it, belong to rooms. Cameras of films can fly higher.</summary>
    private const float LandHeight = 90, HighestFlight = 150;

    /// <summary>How far from the camera a room can reach.</summary>
    private const float RoomReach = 60;

    /// <summary>The least size of a pixel in the map. In a small room, smaller ones would make the shadows harder than in a land.</summary>
    private const float LeastPixel = 0.035f;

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

    /// <summary>The middle of the room that the map shows. Null if it shows the land.</summary>
    private static Vector3? _room;

    /// <summary>The time at which the standing objects will be compared with those in the map. Null if nothing has changed.</summary>
    private static double? _checkAt;

    /// <summary>Binds the map of the active land, for shaders. Draws the map first if it is out of date.</summary>
    /// <param name="place">The matrix from the world to the map.</param>
    /// <param name="lift">How far from a surface the map is read.</param>
    /// <returns>False if the camera shows no land, or if the sun doesn't light it.</returns>
    internal static bool Use(Camera camera, Light sun, out Matrix4x4 place, out float lift)
    {
        (place, lift) = (_place, LandLift);
        if (Terrain.Active is not { } land || land.SceneObject.Scene != sun.SceneObject.Scene || !camera.Layers.Has(land.SceneObject.Layer))
            return false;
        var room = RoomAround(camera.Transform.Position, land);
        bool isNew = _map is not { IsAlive: true } || _land != land || _sun != sun || _sunTurn != sun.Transform.Rotation || _room != room;
        if (isNew || Clock.UnscaledTime >= _checkAt)
        {
            _checkAt = null;
            int objects = VisualWorld.MarkOfStanding();
            if (isNew || objects != _objects)
            {
                (_land, _sun, _sunTurn, _objects, _room) = (land, sun, sun.Transform.Rotation, objects, room);
                Draw(land, sun);
            }
        }
        (place, lift) = (_place, room is null ? LandLift : RoomLift);
        GpuState.Bind(ShaderSource.ShadowUnit, _map!);
        return true;
    }

    /// <summary>The middle of the room in which the camera is. Null on the land. It stays the same while the camera moves within the room.</summary>
    private static Vector3? RoomAround(Vector3 eye, Terrain land) =>
        MathF.Abs(eye.Y - land.Transform.Position.Y) < HighestFlight ? null
        : _room is { } room && Vector3.Distance(eye, room) < RoomReach / 2 ? room
        : eye;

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
        float pixel = _room is null ? land.Map.Size / MapSide : LeastPixel;
        // Beyond the land are ships, islands on the horizon, and the floats at the end of the world. They would make the map coarser.
        var middle = _room ?? land.Transform.Position;
        var (reach, height) = _room is null ? (land.Map.Size / 2, LandHeight) : (RoomReach, RoomReach);
        var inSun = Bounds.Empty;
        _casters.Begin(middle, sun.Transform.Forward);
        foreach (var visual in VisualWorld.Standing)
        {
            var away = visual.Bounds.Center - middle;
            // Objects smaller than a pixel of the map would only flicker.
            if (MathF.Abs(away.Y) > height || (away with { Y = 0 }).Length() > reach || VisualWorld.SizeOf(visual) < pixel || visual.IsPlainForm)
                continue;
            inSun.Add(visual.Bounds.Transform(Matrix4x4.CreateFromQuaternion(turn)));
            visual.Collect(_casters);
        }
        _casters.Finish();
        if (inSun.IsEmpty)
            inSun = Bounds.Around(Vector3.Zero, Vector3.One);

        // The map covers the objects only. Their shadows are behind them, seen from the sun.
        var (size, min) = (inSun.Size + new Vector3(pixel * 4), inSun.Min - new Vector3(pixel * 2));
        size = Vector3.Max(size, new Vector3(MapSide * LeastPixel, MapSide * LeastPixel, 0));
        var toMap = Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(-min)
            * Matrix4x4.CreateScale(2 / size.X, 2 / size.Y, 2 / size.Z) * Matrix4x4.CreateTranslation(-1, -1, -1);
        _place = SunLight.DrawMap(SunLight.Map(ref _map, MapSide), toMap, _casters, pixel, size.Z);
    }
}
