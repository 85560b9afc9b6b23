namespace Tamsel.Engine;

internal sealed class InterfaceModule : Module;
