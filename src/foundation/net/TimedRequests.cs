/// <summary>
/// Lets the server measure how long something lasted, such as a game. Our own time goes before each request that begins or ends something:
/// requests can be held up on their way, so the server can't tell by their arrival.
/// </summary>
public static class TimedRequests
{
    private static readonly HashSet<string> _timed = [.. new[]
    {
        XtCmd.MinigameStart, XtCmd.MinigameProgress, XtCmd.MinigameMessage, XtCmd.WorldObjectActionStart, XtCmd.WorldObjectActionFinish,
    }.Select(XtCmdEx.Cmd)];

    private static long? _past;

    /// <summary>Our own time, in milliseconds.</summary>
    public static long Now => (long)(Clock.RealTime * 1000);

    /// <summary>Sends a request that tells of something earlier, such as the start of a game that the server may have missed.</summary>
    public static void SendLate(long time, Action send)
    {
        _past = time;
        try
        {
            send();
        }
        finally
        {
            _past = null;
        }
    }

    internal static ClientTimeMessage? TimeOf(INetMessageWriter request) =>
        NetworkManager.IsLoggedIn && _timed.Contains(request.Cmd) ? new(_past ?? Now) : null;
}
