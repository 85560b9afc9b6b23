/*
 * Checks that the loading screen drops the progress of a download once the player heads for
 * another level. The content server is held at the requested bundle while a second level is
 * loaded, and the label must empty before the server is let go.
 */
using Tamsel.Server;

namespace Tamsel.Ui.Tests;

public class LoadingTests : WorldTest
{
    [Fact]
    public void A_download_that_is_no_longer_needed_leaves_the_loading_screen()
    {
        Arrive();
        // Usually, all levels come with the program. The test needs one that must be downloaded.
        var level = LevelChartData.GetDefComponentWithDefID<LevelDefComponent>(LevelDefDefines.MARKETPORT)!;
        level.AddComponent<BundleIDDefComponent>().bundle.bundlePath = "minimap/levels/MarketPort";
        using var pause = new ManualResetEventSlim();
        // The wait ends by itself after 20 seconds, so a failed check cannot block the server for
        // good.
        Part<ContentServer>().Interception = (path, _) =>
        {
            if (path.Contains("marketport"))
                pause.Wait(TimeSpan.FromSeconds(20));
            return null;
        };
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        Until(() => Label().StartsWith("Downloading Level"), what: "the progress of the download");
        RoomManager.instance.LoadLevel(Island);
        Run(0.5f);
        Assert.Equal("", Label());
        pause.Set();
        UntilIn(Island);

        static string Label() => UI_ProgressScreen.instance!.labelListProgressBar[0].Text;
    }
}
