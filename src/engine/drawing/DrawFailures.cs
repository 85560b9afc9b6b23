namespace Tamsel.Engine;

/// <summary>
/// Logs the failures of cameras and canvases while they draw. Most failures come again in each frame, so each kind is logged only
/// once for each object.
/// </summary>
internal static class DrawFailures
{
    private static readonly HashSet<(int Id, Type Kind)> _reported = [];

    internal static void Report(Exception exception, Component where)
    {
        if (_reported.Add((where.Id, exception.GetType())))
            Log.Exception(exception, where);
    }

    internal static void Reset() => _reported.Clear();
}
