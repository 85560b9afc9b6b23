namespace Tamsel.Engine;

internal sealed class SoundModule : Module;
