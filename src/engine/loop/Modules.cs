/*
 * Creates the subsystem instances once, as typed fields for direct access and as one array of the
 * base type for visiting them in a fixed order.
 */
namespace Tamsel.Engine;

/// <summary>The engine's subsystems. Each step of a frame visits them in this order.</summary>
internal static class Modules
{
    internal static readonly PlatformModule Platform = new();
    internal static readonly ContentModule Content = new();
    internal static readonly InputModule Input = new();
    internal static readonly TweenModule Tweens = new();
    internal static readonly PhysicsModule Physics = new();
    internal static readonly AnimationModule Animation = new();
    internal static readonly ParticleModule Particles = new();
    internal static readonly SoundModule Sound = new();
    internal static readonly InterfaceModule Interface = new();
    internal static readonly DrawingModule Drawing = new();

    /// <summary>
    /// Has to stay below the fields: static initializers run from top to bottom, so an array above
    /// them would be filled with nulls.
    /// </summary>
    internal static readonly Module[] All = [Platform, Content, Input, Tweens, Physics, Animation, Particles, Sound, Interface, Drawing];
}
