/*
 * Tests the server addresses that the settings manager builds, the answer to low memory, and the
 * background check of the internet connection. StartWithSettings prepares a core for the first and
 * the last of these, while the memory test needs only scene objects and no core.
 */
namespace Tamsel.Core.Tests;

public class GlobalSettingsTests : GameTest
{
    /// <summary>
    /// Runs the given action on the template before the core starts, so the manager begins with
    /// those values.
    /// </summary>
    private static GameCore StartWithSettings(Action<GlobalSettingsManager>? set = null) => Roots.Start(core =>
    {
        core.globalSettingsManager = Roots.Template<GlobalSettingsManager>();
        set?.Invoke(core.globalSettingsManager);
        core.platformManager = Roots.Template<PlatformManager>();
    });

    [Fact]
    public void Addresses_follow_the_tier()
    {
        static TamselServerEnvironment Environment(string name, ServerTier tier) =>
            new() { Name = name, tier = tier, contentURL = $"http://{name}/", sharedContentURL = $"http://shared.{name}/" };
        StartWithSettings(settings =>
        {
            settings.serverEnvironments = [Environment("local", ServerTier.LOCAL), Environment("Stage", ServerTier.STAGE)];
            settings.currentServerEnvironment = settings.serverEnvironments[0];
            settings.serverTier = ServerTier.LOCAL;
        });
        var settings = GlobalSettingsManager.instance!;
        Assert.Equal("http://local/Tamsel/Dev/charts/", settings.GetNetworkChartURL());
        Assert.Equal("http://local/Tamsel/Dev/assetBundles/win32/", settings.GetNetworkAssetBundleURL());
        Assert.False(settings.ChartsAndBundlesHashed);
        // Changing the tier alone moves the addresses to the other environment, although
        // currentServerEnvironment was set to the local one.
        settings.serverTier = ServerTier.STAGE;
        // The double slash is expected: the content address ends in a slash and the bundle path
        // begins with one.
        Assert.Equal("http://Stage//Bundles/win32/", settings.GetNetworkHashedAssetBundleURL());
        Assert.StartsWith("http://shared.Stage/shared/", CoreSharedUtils.GetSharedImagesURL());
        settings.serverTier = ServerTier.PROD;
        Assert.Equal("-1", settings.GetCDNBaseURL());
        ExpectError("ProdBaseURL Needs to be overridden");
        // The environment is named "Stage", so this also shows that the lookup ignores case.
        settings.SetServerEnvironmentByName("STAGE");
        Assert.Equal("Stage", settings.currentServerEnvironment!.Name);
    }

    [Fact]
    public void Low_memory_is_answered_and_reported()
    {
        new SceneObject("Check").Add<LowMemoryCheck>();
        // Two checks hear the same signal, but just one "LogError" may reach the analytics.
        new SceneObject("Second").Add<LowMemoryCheck>();
        var events = new List<string>();
        Analytics.Sent += (name, _) => events.Add(name);
        Frames();
        Device.RaiseMemoryLow();
        Frames(4);
        ExpectError("LowMemory - ");
        Assert.Equal(["LogError"], events);
    }

    [Fact]
    public void Without_a_connection_three_tests_ask_for_a_reset()
    {
        StartWithSettings(settings => settings.airplaneMode = true);
        CoreSharedUtils.StartGlobalInternetConnectionTester();
        // Five seconds must be enough for three failed tests and the reset that follows them.
        Run(5);
        for (int test = 0; test < 3; test++)
            ExpectError("NetworkReachability.NotReachable");
        ExpectError("Failed background internet check, resetting core");
        ExpectError("Reset: NO_INTERNET");
        ExpectError("UI_Reset instance is NULL");
        CoreSharedUtils.StopGlobalInternetConnectionTester();
        // Lets the clock run on after the tester has been stopped.
        Run(20);
    }
}
