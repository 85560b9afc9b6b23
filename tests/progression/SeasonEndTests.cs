using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>The last days of a season.</summary>
public class SeasonEndTests : WorldTest
{
    protected override ServerOptions Adjust(ServerOptions options) => options with { FirstSeason = DateTime.UtcNow.Date.AddDays(-39) };

    [Fact]
    public void Players_are_warned_once_and_not_again_after_each_lost_connection()
    {
        Arrive();
        CoreWindowManager.GetWindow<UI_Window_HUD>()!.GetInChildren<UI_FirstSteps>()!.BtnClicked_Close();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassExpirationWarning>().OrNull() is { IsOpen: true }, what: "the warning");
        CoreWindowManager.CloseWindow<UI_Window_SeasonPassExpirationWarning>();
        Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_SeasonPassExpirationWarning)));
        var season = SeasonPassManager.instance!.SeasonPass;
        LoseConnection();
        Until(() => SeasonPassManager.instance.SeasonPass != season, what: "the season, loaded again");
        Run(2);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_SeasonPassExpirationWarning)));
    }
}
