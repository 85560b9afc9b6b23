namespace Tamsel.Engine;

internal sealed class DrawingModule : Module;
