/*
 * Tests what the client tells players as a season runs out, and when a season counts as new to
 * them. In both tests the first season began 39 days ago. One watches the warning window across a
 * lost connection, the other asks the client's season manager about recorded visits.
 */
using System.Globalization;
using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>The last days of a season.</summary>
public class SeasonEndTests : WorldTest
{
    protected override ServerOptions Adjust(ServerOptions options) => options with { FirstSeason = DateTime.UtcNow.Date.AddDays(-39) };

    private static UI_Window_SeasonPassExpirationWarning? Warning => CoreWindowManager.GetWindow<UI_Window_SeasonPassExpirationWarning>();

    [Fact]
    public void Players_are_warned_once_however_often_they_lose_the_connection()
    {
        Arrive();
        // A warning that must not come needs some time in which it could, here and after the
        // return.
        Run(3);
        Assert.False(Warning.Exists(), "New players were warned before their first steps.");
        EndFirstSteps();
        Until(static () => Warning.OrNull() is { IsOpen: true });
        // The season ends at midnight, so its last day is the one before.
        string last = SeasonPassManager.instance!.SeasonPass!.EndDate.ToLocalTime().AddHours(-12).ToString("MMMM dd", CultureInfo.InvariantCulture);
        Assert.Contains(Warning!.GetAllInChildren<KxTextLabel>(), label => label.Text.EndsWith(last, StringComparison.Ordinal));
        Warning!.Close();
        LoseConnection();
        UntilReturned();
        Run(3);
        Assert.False(Warning.Exists());
    }

    [Fact]
    public void Each_season_counts_as_new_until_its_window_was_opened()
    {
        Arrive();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null);
        var seasons = SeasonPassManager.instance!;
        // This visit, 41 days ago, is older than the season, which began 39 days ago, so it counts
        // for nothing.
        seasons.SeasonPassWindowVisitRecord.RecordVisit(DateTime.UtcNow.AddDays(-41));
        Assert.False(seasons.HasSeasonPassBeenVisitedSinceNewPass());
        seasons.SeasonPassWindowVisitRecord.RecordVisit();
        Assert.True(seasons.HasSeasonPassBeenVisitedSinceNewPass());
    }
}
