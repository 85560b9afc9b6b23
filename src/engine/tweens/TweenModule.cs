namespace Tamsel.Engine;

internal sealed class TweenModule : Module
{
    /// <summary>After the updates of the behaviours, before routines go on.</summary>
    internal void Update() { }
}
