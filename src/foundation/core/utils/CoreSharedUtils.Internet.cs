using System.Net;
using Tamsel.Protocol;

// Tests the connection to the internet.
public static partial class CoreSharedUtils
{
    private const float SecondsBetweenRounds = 15;
    private const int TestsBeforeReset = 3;

    /// <summary>If the server is on this machine, another program may be taking it over. All tests together leave time for that.</summary>
    private static float SecondsBetweenTests => IsServerHere ? NetworkManager.LongestChangeOfHost / (TestsBeforeReset - 1) : 1;

    private static bool IsServerHere =>
        CoreGlobalSettingsManager.coreInstance.OrNull()?.currentServerEnvironment is TamselServerEnvironment { IsOnThisMachine: true };

    private static readonly HttpClient _connectionTestClient = new(new SocketsHttpHandler
    {
        AllowAutoRedirect = false, Proxy = ServerAddress.Proxy, ConnectCallback = ServerAddress.Connect,
    })
    { Timeout = TimeSpan.FromSeconds(10) };
    private static Routine? _globalInternetConnectionTester;

    /// <summary>Explains a failed test to the player. A server on this machine that does not answer says nothing about the internet.</summary>
    public static SplashError ErrorWithoutConnection => IsServerHere ? SplashError.LOST_SERVER_CONNECTION : SplashError.NO_INTERNET;

    /// <summary>Requests the environment's test pages one after another, until one of them answers.</summary>
    /// <param name="callback">Called once with the result.</param>
    public static IEnumerator InternetConnected(Action<bool> callback)
    {
        var settings = CoreGlobalSettingsManager.coreInstance;
        if (settings.Exists() && settings.airplaneMode)
        {
            Dbg.LogError("NetworkReachability.NotReachable");
            callback(false);
            yield break;
        }
        // Nothing is missing to a game that has everything on this machine.
        bool connected = settings.Exists() && settings.chartForceOfflineMode;
        foreach (string page in connected ? [] : TestPages(settings))
        {
            var test = IsReachable(page);
            yield return test;
            connected = test.Result;
            if (connected)
                break;
        }
        callback(connected);
    }

    private static List<string> TestPages(CoreGlobalSettingsManager? settings)
    {
        // The server on this machine may have moved while the game was starting over.
        settings.OrNull()?.currentServerEnvironment.OrNull()?.FindLocalServer();
        if (settings.Exists() && settings.currentServerEnvironment is TamselServerEnvironment { connectivityURLs: { Count: > 0 } pages })
            return pages;
        Dbg.LogError("The server environment names no page to test the connection with: set connectivityURLs.");
        return [];
    }

    /// <summary>Redirections don't count: networks with a login page of their own redirect every request to it.</summary>
    private static async Task<bool> IsReachable(string page)
    {
        try
        {
            using var response = await _connectionTestClient.GetAsync(page);
            return response.StatusCode == HttpStatusCode.OK;
        }
        catch (Exception exception)
            when (exception is HttpRequestException or TaskCanceledException or InvalidOperationException or UriFormatException)
        {
            return false;
        }
    }

    /// <summary>
    /// Tests the connection again and again. Three failures in a row start a core reset. Ends at once if the game may run
    /// without a connection.
    /// </summary>
    public static IEnumerator InternetConnectionTesterRoutine()
    {
        while (!GlobalSettingsManager.instance.Exists())
            yield return null;
        if (GlobalSettingsManager.instance.chartForceOfflineMode || GlobalSettingsManager.instance.chartAllowOfflineMode)
            yield break;
        while (true)
        {
            bool internetConnected = false;
            for (int test = 1; test <= TestsBeforeReset; test++)
            {
                if (!internetConnected)
                    yield return GCR.instance.OrNull()?.StartRoutine(InternetConnected(connected => internetConnected = connected));
                yield return test < TestsBeforeReset ? Wait.Seconds(SecondsBetweenTests) : Wait.EndOfFrame;
            }
            if (!internetConnected)
            {
                Dbg.Report("Failed background internet check, resetting core");
                CoreReset(ErrorWithoutConnection, ErrorCode.FailedBackgroundInternetCheck);
            }
            yield return Wait.Seconds(SecondsBetweenRounds);
        }
    }

    /// <summary>Starts the tests for the whole game, unless they are running. A core reset ends them.</summary>
    [NotYetUsed("The game's connections notice themselves when they are lost.")]
    public static void StartGlobalInternetConnectionTester()
    {
        if (_globalInternetConnectionTester is not { IsRunning: true })
            _globalInternetConnectionTester = GCR.instance.OrNull()?.StartRoutine(InternetConnectionTesterRoutine());
    }

    [NotYetUsed("The game's connections notice themselves when they are lost.")]
    public static void StopGlobalInternetConnectionTester()
    {
        _globalInternetConnectionTester?.Stop();
        _globalInternetConnectionTester = null;
    }
}
