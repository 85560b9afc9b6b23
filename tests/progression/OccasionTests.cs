using Tamsel.Server;

namespace Tamsel.Progression.Tests;

/// <summary>Gifts that come while a player is away.</summary>
public class OccasionTests : WorldTest
{
    private string Owner => Part<Accounts>().ByEmail(SeedAccounts.Ready)!.Uuid;

    private int GiftsOn(string date) => OnServer(() =>
    {
        Part<Occasions>().GiveTo(Owner, DateTime.Parse(date, System.Globalization.CultureInfo.InvariantCulture));
        return Part<Items>().Of(Owner, ItemType.Gift).Count;
    });

    [Fact]
    public void Each_occasion_gives_one_gift_and_it_waits_for_the_player()
    {
        // Prepared accounts get none, whatever the day.
        Assert.Equal(0, GiftsOn("2030-12-24"));
        OnServer(() => Part<Occasions>().Welcome(Owner));
        // What is due today comes at the login anyway.
        int first = GiftsOn(DateTime.UtcNow.ToString("yyyy-MM-dd"));
        int[] gifts = [.. new[]
        {
            "2030-12-17", "2030-12-18", "2030-12-31", "2031-01-01",
            // Gifts of feasts wait for those who come late.
            "2032-01-10", "2033-02-10",
        }.Select(GiftsOn)];
        Assert.Equal([0, 1, 1, 1, 2, 2], gifts.Select(count => count - first));
        // Players whose accounts are newer than the feast don't get its gift.
        OnServer(() => Part<Store>().Run("UPDATE accounts SET made = unixepoch('2034-01-01') WHERE uuid = ?", Owner));
        Assert.Equal(gifts[^1], GiftsOn("2034-01-02"));

        Arrive();
        // Gifts wait until new players have tried to walk, or don't want to.
        EndFirstSteps();
        var texts = new List<string>();
        for (int left = gifts[^1] - 1; left >= 0; left--)
        {
            Until(() => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true });
            texts.AddRange(CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.GetAllInChildren<KxTextLabel>().Select(static label => label.Text));
            // The client opens the gift again if the connection was lost in that moment.
            if (left == 0)
                LoseConnection();
            Press("UI_Window_ItemPopup/ButtonA");
            Until(() => UserManager.Me!.Inventory.GetAllOfType(ItemType.Gift).Count == left);
        }
        Assert.InRange(UserManager.Me!.Inventory.GetItemByDefId("50002")!.GetComponent<QuantityItemComponent>()!.value, 5, 7);
        Assert.All(["A welcome gift.", "For the longest night"],
            reason => Assert.Contains(texts, text => text.StartsWith(reason, StringComparison.Ordinal)));
    }

    [Fact]
    public void A_feast_can_last_into_the_next_year()
    {
        OnServer(() => Part<Occasions>().Welcome(Owner));
        var feasts = (List<OccasionFacts>)Part<WorldFacts>().Occasions;
        var newYear = feasts[^1] with { Name = "new-year", From = "12-28", To = "01-06" };
        feasts.Clear();
        feasts.Add(newYear);
        int first = GiftsOn("2030-12-27");
        Assert.Equal([1, 1, 2], new[] { "2030-12-28", "2031-01-06", "2031-12-28" }.Select(day => GiftsOn(day) - first));
    }
}
