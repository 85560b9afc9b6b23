using System.Numerics;

namespace Tamsel.Engine;

public enum ParticleShapeKind { Point, Sphere, Dome, Cone, Ring, Box, Line }

/// <summary>Where particles are born and which way they fly at first. Ahead is the effect's z.</summary>
[Authored]
public sealed class ParticleShape
{
    public ParticleShapeKind Kind = ParticleShapeKind.Cone;

    /// <summary>Of a sphere, dome or ring, and of the narrow end of a cone.</summary>
    public float Radius = 0.1f;

    /// <summary>Degrees from the middle of a cone to its side.</summary>
    public float Angle = 25;

    /// <summary>How far along a cone they are born; and the length of a line, along x.</summary>
    public float Length;

    /// <summary>Of a box.</summary>
    public Vector3 Size = Vector3.One;

    /// <summary>Stretches the places, not the directions.</summary>
    public Vector3 Scale = Vector3.One;

    /// <summary>0: only from the surface. 1: from anywhere inside.</summary>
    public float Fill = 1;

    /// <summary>How much the direction is left to chance: 0 not at all, 1 wholly.</summary>
    public float Scatter;

    private float _around;

    internal void Draw(Random random, out Vector3 place, out Vector3 way)
    {
        (place, way) = Kind switch
        {
            ParticleShapeKind.Sphere => Ball(random, OnSphere(random)),
            ParticleShapeKind.Dome => Ball(random, OnSphere(random) is var on && on.Z < 0 ? on with { Z = -on.Z } : on),
            ParticleShapeKind.Cone => Cone(random),
            ParticleShapeKind.Ring => Ring(random),
            ParticleShapeKind.Box => (Size * new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), Vector3.UnitZ),
            ParticleShapeKind.Line => (new Vector3((random.NextSingle() - 0.5f) * Length, 0, 0), Vector3.UnitZ),
            _ => (Vector3.Zero, Vector3.UnitZ),
        };
        place *= Scale;
        if (Scatter > 0)
            way = Vector3.Lerp(way, OnSphere(random), Scatter).Normalized();
    }

    private (Vector3, Vector3) Ball(Random random, Vector3 on) => (on * (Radius * MathF.Cbrt(Depth(random, cube: true))), on);

    private (Vector3, Vector3) Ring(Random random)
    {
        float turn = Around(random);
        var on = new Vector3(MathF.Cos(turn), MathF.Sin(turn), 0);
        return (on * (Radius * MathF.Sqrt(Depth(random, cube: false))), on);
    }

    private (Vector3, Vector3) Cone(Random random)
    {
        float turn = Around(random), outwards = MathF.Sqrt(Depth(random, cube: false));
        float lean = Angle * Maths.ToRadians * outwards;
        var on = new Vector3(MathF.Cos(turn), MathF.Sin(turn), 0);
        var way = on * MathF.Sin(lean) + Vector3.UnitZ * MathF.Cos(lean);
        return (on * (Radius * outwards) + way * (Length * random.NextSingle()), way);
    }

    /// <summary>By the golden section, loosely: however few there are, they stand on all sides.</summary>
    private float Around(Random random)
    {
        _around = (_around + 0.618034f + (random.NextSingle() - 0.5f) * 0.2f) % 1;
        return _around * MathF.Tau;
    }

    /// <summary>A share of the area or volume, counted from the middle, that leaves the hollow part out.</summary>
    private float Depth(Random random, bool cube)
    {
        float hollow = 1 - Maths.Clamp01(Fill);
        hollow *= cube ? hollow * hollow : hollow;
        return hollow + (1 - hollow) * random.NextSingle();
    }

    internal static Vector3 OnSphere(Random random)
    {
        float z = random.NextSingle() * 2 - 1, turn = random.NextSingle() * MathF.Tau, radius = MathF.Sqrt(1 - z * z);
        return new Vector3(radius * MathF.Cos(turn), radius * MathF.Sin(turn), z);
    }
}
