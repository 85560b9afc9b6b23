namespace Tamsel.Engine;

internal sealed class AnimationModule : Module;
