namespace Tamsel.Engine;

/// <summary>Named events with values that help to improve the game. They stay on this machine unless a listener sends them on.</summary>
public static class Analytics
{
    /// <summary>Raised for every event, on the thread that sent it.</summary>
    public static event Action<string, IReadOnlyDictionary<string, object?>>? Sent;

    public static void Send(string name, IReadOnlyDictionary<string, object?> values)
    {
        foreach (var listener in Sent?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action<string, IReadOnlyDictionary<string, object?>>)listener)(name, values);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
