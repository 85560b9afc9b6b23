namespace Tamsel.App;

/// <summary>Draws one scene, template or window, to see it.</summary>
internal static class Look
{
    internal static int Run(string[] arguments) => throw new NotImplementedException();
}
