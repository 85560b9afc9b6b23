using System.Numerics;

namespace Tamsel.Engine;

public enum ParticleShapeKind { Point, Sphere, Dome, Cone, Ring, Box, Line }

/// <summary>Where particles start, and in which direction they fly. Forward is the effect's z axis.</summary>
[Authored]
public sealed class ParticleShape
{
    public ParticleShapeKind Kind = ParticleShapeKind.Cone;

    /// <summary>Radius of a sphere, dome or ring, or of the narrow end of a cone.</summary>
    public float Radius = 0.1f;

    /// <summary>Angle between the axis of a cone and its side, in degrees.</summary>
    public float Angle = 25;

    /// <summary>Length of a line along x, or of the part of a cone in which particles start.</summary>
    public float Length;

    /// <summary>Side lengths of a box.</summary>
    public Vector3 Size = Vector3.One;

    /// <summary>Stretches the starting positions, but not the directions.</summary>
    public Vector3 Scale = Vector3.One;

    /// <summary>How much of the shape is filled, from the surface inwards. 0 is only the surface, 1 the whole shape.</summary>
    public float Fill = 1;

    /// <summary>How random the directions are, from 0 to 1.</summary>
    public float Scatter;

    private float _lastTurn;

    internal void Draw(Random random, out Vector3 place, out Vector3 direction)
    {
        (place, direction) = Kind switch
        {
            ParticleShapeKind.Sphere => Ball(random, OnSphere(random)),
            ParticleShapeKind.Dome => Ball(random, OnSphere(random) is var on && on.Z < 0 ? on with { Z = -on.Z } : on),
            ParticleShapeKind.Cone => Cone(random),
            ParticleShapeKind.Ring => Ring(random),
            ParticleShapeKind.Box => (
                Size * new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f), Vector3.UnitZ),
            ParticleShapeKind.Line => (new Vector3((random.NextSingle() - 0.5f) * Length, 0, 0), Vector3.UnitZ),
            _ => (Vector3.Zero, Vector3.UnitZ),
        };
        place *= Scale;
        if (Scatter > 0)
            direction = Vector3.Lerp(direction, OnSphere(random), Scatter).Normalized();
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
        var direction = on * MathF.Sin(lean) + Vector3.UnitZ * MathF.Cos(lean);
        return (on * (Radius * outwards) + direction * (Length * random.NextSingle()), direction);
    }

    /// <summary>
    /// A random angle about a golden section away from the last one. So even a few particles are spread over all sides.
    /// </summary>
    private float Around(Random random)
    {
        _lastTurn = (_lastTurn + 0.618034f + (random.NextSingle() - 0.5f) * 0.2f) % 1;
        return _lastTurn * MathF.Tau;
    }

    /// <summary>A random fraction of the area or volume, counted from the middle. Leaves out the hollow part.</summary>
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
