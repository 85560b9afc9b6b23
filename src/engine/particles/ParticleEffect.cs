using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The direction in which the pictures of particles face.</summary>
public enum ParticleFacing
{
    /// <summary>Towards the camera.</summary>
    Viewer,

    /// <summary>Towards the camera, and stretched along the direction of flight.</summary>
    Flight,

    /// <summary>Flat on the ground.</summary>
    Ground,
}

/// <summary>
/// Emits, moves and draws particles such as sparks, dust, water or leaves. The fields can be changed at any time. Those
/// about new particles don't change the live ones. The effect starts again whenever its object becomes active.
/// </summary>
public sealed partial class ParticleEffect : Visual
{
    /// <summary>Length of one run in seconds.</summary>
    public float Duration = 5;

    public bool IsLooping = true;
    public bool StartsItself = true;

    /// <summary>Starts with the particles of a full run already there.</summary>
    public bool IsWarm;

    /// <summary>Seconds between the start of the effect and its first particle.</summary>
    public float Delay;

    /// <summary>The maximum number of live particles.</summary>
    public int Limit = 1000;

    /// <summary>If false, particles only come from calls of <see cref="Emit(int)"/>.</summary>
    public bool Emits = true;

    /// <summary>Particles per second.</summary>
    public float Rate = 10;

    /// <summary>Additional particles per unit of distance that the effect moves.</summary>
    public float RatePerUnit;

    public List<ParticleBurst> Bursts = [];
    public ParticleShape Shape = new();

    /// <summary>True moves the live particles together with the effect's object. False leaves them behind.</summary>
    public bool CarriesAlong;

    public ValueRange Lifetime = 1;
    public ValueRange Speed = 1;
    public ValueRange Size = 0.1f;

    /// <summary>Multiplies the size along each axis.</summary>
    public Vector3 Stretch = Vector3.One;

    /// <summary>In degrees.</summary>
    public ValueRange Turn;

    /// <summary>In degrees per second.</summary>
    public ValueRange Spin;

    public Color Color = Color.White;

    /// <summary>Each particle gets a random colour from this gradient, multiplied by <see cref="Color"/>.</summary>
    public Gradient? Colors;

    /// <summary>How strongly gravity pulls the particles. 1 is the world's gravity.</summary>
    public float Gravity;

    /// <summary>The fraction of its speed that a particle loses per second.</summary>
    public float Drag;

    /// <summary>Additional velocity of all particles, along the world's axes.</summary>
    public Vector3 Wind;

    /// <summary>Speed and size of the eddies that stir the particles.</summary>
    public float Eddies, EddySize = 1;

    public Curve? SizeOverLife;
    public Gradient? ColorOverLife;

    /// <summary>The layers whose colliders the particles can hit.</summary>
    public LayerMask Obstacles;

    /// <summary>The fraction of its speed that a particle keeps after a hit. Negative values end the particle there.</summary>
    public float Bounce = 0.5f;

    public List<ParticleFollower> Followers = [];

    public ParticleFacing Facing;

    /// <summary>For <see cref="ParticleFacing.Flight"/>: the picture is as long as the distance flown in this many seconds.</summary>
    public float FlightLength = 0.05f;

    /// <summary>If set, particles are drawn as this mesh instead of flat pictures.</summary>
    public Mesh? Mesh;

    public ParticleTrail? Trail;
}
