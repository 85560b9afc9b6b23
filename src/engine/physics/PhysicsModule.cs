namespace Tamsel.Engine;

internal sealed class PhysicsModule : Module;
