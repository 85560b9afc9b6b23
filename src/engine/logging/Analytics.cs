namespace Tamsel.Engine;

/// <summary>Named events with values, for those who improve the game. Nothing leaves this machine unless a reader sends it.</summary>
public static class Analytics
{
    /// <summary>Every event, at once and on the thread that sent it.</summary>
    public static event Action<string, IReadOnlyDictionary<string, object?>>? Sent;

    public static void Send(string name, IReadOnlyDictionary<string, object?> values)
    {
        foreach (var reader in Sent?.GetInvocationList() ?? [])
        {
            try
            {
                ((Action<string, IReadOnlyDictionary<string, object?>>)reader)(name, values);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }
}
