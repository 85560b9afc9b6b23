namespace Tamsel.Engine;

/// <summary>The base set: assets that ship with the program and can always be loaded, by their path below "assets".</summary>
public static class Assets
{
    public static bool Exists(string path) => throw new NotImplementedException();

    /// <summary>Such as <c>Assets.Load&lt;Font&gt;("fonts/Inter-Medium")</c>; none with a line in the log if it is missing.</summary>
    public static T? Load<T>(string path) where T : class => throw new NotImplementedException();

    public static Loading<T> LoadAsync<T>(string path) where T : class => throw new NotImplementedException();

    /// <summary>Frees what nothing refers to any more and the collector has found; lets it search first if told to.</summary>
    public static void UnloadUnused(bool collectFirst = false) => throw new NotImplementedException();
}
