using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Selects the lights for a picture, and draws the shadow map of the sun.</summary>
internal static class SunLight
{
    /// <summary>The part of the way to the first lamp that doesn't shine in which the others fade.</summary>
    private const float FadeShare = 0.2f;

    private static readonly DrawList _casters = new(forShadows: true);
    private static readonly List<Visual> _found = [];
    private static readonly List<(float Distance, Light Light)> _near = [];
    private static ShadowMap? _map, _noShadow;
    private static GpuBuffer? _block;

    // The camera, frame and matrix of the last shadow map.
    private static Camera? _drawnFor;
    private static int _drawnAt;
    private static Matrix4x4 _toMap;

    /// <summary>Writes the lights into the view block, and binds the shadow map.</summary>
    /// <param name="seen">The bounding box of everything that the camera sees.</param>
    internal static void Write(Camera camera, Light? sun, Bounds seen, ref ViewBlock view)
    {
        view.SunDirection = new Vector4(sun is null ? Vector3.UnitY : -sun.Transform.Forward, 0.03f);
        view.SunColor = sun is null ? default : ToLight(sun.Color) * sun.Intensity;
        if (sun is not null)
            view.GroundLight = Vector4.Max(view.GroundLight + view.SunColor * ((sun.Bounce - 1) * 0.15f), Vector4.Zero);
        WriteLamps(camera, ref view);

        // This matrix puts everything outside the map, so everything is lit.
        view.ShadowPlace = new Matrix4x4 { M41 = -1, M42 = -1, M44 = 1 };
        if (sun is { CastsShadows: true } && DrawQuality.HasShadows)
            DrawShadows(camera, sun, seen, ref view);
        else if (sun is { CastsShadows: true } or { CastsStandingShadows: true } && StandingShadows.Use(camera, sun, out var place, out float lift))
            (view.ShadowPlace, view.SunDirection.W) = (place, lift);
        else
            GpuState.Bind(ShaderSource.ShadowUnit, Map(ref _noShadow, 1));
    }

    internal static ShadowMap Map(ref ShadowMap? map, int side)
    {
        if (map is not { IsAlive: true } || map.Side != side)
        {
            map?.Dispose();
            map = new ShadowMap(side);
        }
        return map;
    }

    /// <summary>Finds the sun that lights most of the camera's layers. Among equals, the one that lights the fewest other layers.</summary>
    internal static Light? FindSun(LayerMask layers)
    {
        if (Atmosphere.Current.StageSun.OrNull() is { } ofStage)
            return ofStage;
        Light? best = null;
        int bestScore = 0;
        foreach (var light in Light.Shining)
        {
            // Black lights only let creatures cast shadows.
            if (light.Kind != LightKind.Sun || light.Color == Color.Black)
                continue;
            int score = BitOperations.PopCount((uint)(light.Layers & layers).Bits) * 64 - BitOperations.PopCount((uint)light.Layers.Bits);
            if (best is null || score > bestScore)
                (best, bestScore) = (light, score);
        }
        return best is not null && (best.Layers & layers).Bits != 0 ? best : null;
    }

    private static void WriteLamps(Camera camera, ref ViewBlock view)
    {
        _near.Clear();
        var frustum = camera.Frustum;
        var eye = camera.Transform.Position;
        foreach (var light in Light.Shining)
        {
            var place = light.Transform.Position;
            if (light.Kind != LightKind.Sun && (light.Layers & camera.Layers).Bits != 0 && frustum.Sees(place, new Vector3(light.Range)))
                _near.Add((Vector3.DistanceSquared(eye, place) / (light.Range * light.Range), light));
        }
        if (_near.Count > ViewBlock.MaxLights)
            _near.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        int count = Math.Min(_near.Count, ViewBlock.MaxLights);
        // If there are more lamps, the last ones fade with the distance. Otherwise they would jump on and off while the camera moves.
        float end = _near.Count > count ? _near[count].Distance : float.MaxValue;
        for (int i = 0; i < count; i++)
        {
            var light = _near[i].Light;
            view.LightPlaces[i] = new Vector4(light.Transform.Position, 1 / (light.Range * light.Range));
            // The edge of a cone is soft in its outer fifth. For lamps without a cone, all directions are inside.
            float edge = MathF.Cos(light.Angle / 2 * Maths.ToRadians), inner = MathF.Cos(light.Angle * 0.4f * Maths.ToRadians);
            bool spot = light.Kind == LightKind.Spot;
            float share = MathF.Min((end - _near[i].Distance) / (end * FadeShare), 1);
            view.LightColors[i] = ToLight(light.Color) * (light.Intensity * share);
            view.LightColors[i].W = spot ? 1 / MathF.Max(inner - edge, 1e-4f) : 1;
            view.LightAxes[i] = spot ? new Vector4(light.Transform.Forward, edge) : new Vector4(0, 0, 0, -1);
        }
        view.FogRange.Z = count;
    }

    private static void DrawShadows(Camera camera, Light sun, Bounds seen, ref ViewBlock view)
    {
        var map = Map(ref _map, DrawQuality.ShadowSize);
        // Without a graphics card, draw the shadow map only in every second frame. Nobody notices that shadows are a frame late.
        if (Gpu.IsSoftware && _drawnFor == camera && _drawnAt == VisualWorld.FrameNumber - 1)
        {
            view.ShadowPlace = _toMap;
            GpuState.Bind(ShaderSource.ShadowUnit, map);
            return;
        }
        (_drawnFor, _drawnAt) = (camera, VisualWorld.FrameNumber);
        float reach = MathF.Min(DrawQuality.ShadowDistance, camera.Far);
        var ahead = camera.Transform.Forward;
        // The map covers a ball that contains most of what is near and in view.
        var center = camera.Transform.Position + ahead * (reach * 0.45f);
        float radius = reach * 0.55f;
        // If the camera sees only a small part of the world, such as one object on a stage, the map covers just that.
        if (!seen.IsEmpty && seen.Extents.Length() < radius)
            (center, radius) = (seen.Center, MathF.Max(seen.Extents.Length(), 0.5f));

        var turn = Quaternion.Conjugate(sun.Transform.Rotation);
        var inSun = Vector3.Transform(center, turn);
        // Move the map by whole pixels only. Otherwise the edges of shadows would flicker while the camera moves.
        float pixel = 2 * radius / map.Side;
        inSun.X = MathF.Floor(inSun.X / pixel) * pixel;
        inSun.Y = MathF.Floor(inSun.Y / pixel) * pixel;
        float behind = radius + 40, depth = behind + radius;
        var place = Matrix4x4.CreateFromQuaternion(turn);
        place.Translation = new Vector3(-inSun.X, -inSun.Y, behind - inSun.Z);
        var projection = new Matrix4x4 { M11 = 1 / radius, M22 = 1 / radius, M33 = 2 / depth, M43 = -1, M44 = 1 };
        var toMap = place * projection;

        _found.Clear();
        VisualWorld.Find(new Frustum(toMap), camera.Layers, _found);
        _casters.Begin(center, ahead);
        foreach (var visual in _found)
        {
            if (visual.CastsShadow && VisualWorld.SizeOf(visual) > pixel)
                visual.Collect(_casters);
        }
        _casters.Finish();

        view.ShadowPlace = _toMap = DrawMap(map, toMap, _casters, pixel, depth);
        GpuState.Bind(ShaderSource.ShadowUnit, map);
    }

    /// <summary>Draws the shapes of objects into a shadow map.</summary>
    /// <param name="toMap">The matrix from the world to clip space.</param>
    /// <param name="pixel">The size of the map's pixels in the world.</param>
    /// <param name="depth">The depth of the map in the world.</param>
    /// <returns>The matrix from the world to the map's coordinates, from 0 to 1.</returns>
    internal static Matrix4x4 DrawMap(ShadowMap map, in Matrix4x4 toMap, DrawList casters, float pixel, float depth)
    {
        var block = new ViewBlock { ViewProjection = toMap };
        if (_block is not { IsAlive: true })
            _block = new GpuBuffer(Silk.NET.OpenGL.BufferTargetARB.UniformBuffer, changing: true);
        _block.Write<ViewBlock>(new ReadOnlySpan<ViewBlock>(in block));
        _block.BindBlock(0);
        map.Begin();
        GpuState.SetBlend(Blend.None);
        GpuState.SetCulling(Culling.None);
        casters.DrawShapes(Shader.Find("Hidden/Shadow")!);
        // Points are moved a little towards the sun, so that surfaces don't shade themselves.
        float offset = MathF.Min(pixel * 2.2f, 0.12f) / depth;
        return toMap * Matrix4x4.CreateScale(0.5f) * Matrix4x4.CreateTranslation(0.5f, 0.5f, 0.5f - offset);
    }

    /// <summary>Converts a colour to linear light, where lights can be added. The square is close enough.</summary>
    internal static Vector4 ToLight(Color color) => new(color.R * color.R, color.G * color.G, color.B * color.B, color.A);
}
