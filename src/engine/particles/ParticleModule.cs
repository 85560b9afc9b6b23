namespace Tamsel.Engine;

internal sealed class ParticleModule : Module;
