namespace Tamsel.Engine;

internal sealed class InputModule : Module;
