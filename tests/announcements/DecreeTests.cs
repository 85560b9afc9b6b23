/*
 * Checks when the news window opens, by itself or from a board, and which notices the server hands
 * out. Most tests arrive in the world, bring about one situation by messages, travel or changed
 * definitions, and then look for the window. EndFirstSteps matters for the order: the first test
 * calls it before it queues the news.
 */
namespace Tamsel.Announcements.Tests;

/// <summary>The news boards.</summary>
public class DecreeTests : WorldTest
{
    [Fact]
    public void A_board_shows_what_is_new_and_only_news_open_it_by_themselves()
    {
        Arrive();
        Objects.All<DecreeBoard_Interactable>().Single().RequestInteraction(Interactable.EInteractableMessage.Finish);
        Until(() => CoreWindowManager.GetWindow<UI_Window_Decrees>().OrNull() is { IsOpen: true });
        Until(() => Objects.All<UI_DecreeItem>().Count > 0);
        Press("UI_Window_Decrees/EventsTab");
        Until(() => Objects.Find("TextOnly") is not null);
        Close();

        // From here the news may open by themselves. The first Queue shows them; the second, after
        // they were closed, must find nothing changed.
        EndFirstSteps();
        Await(Queue());
        Until(() => CoreWindowManager.GetWindow<UI_Window_Decrees>().OrNull() is { IsOpen: true });
        Run(1);
        // Enter alone must close the window; it is held for a tenth of a second so that some frame
        // sees it.
        Hand.Hold(Key.Enter);
        Run(0.1f);
        Hand.LetGo(Key.Enter);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Decrees>().Exists());
        Await(Queue());
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Decrees>().Exists());
    }

    [Fact]
    public void A_notice_keeps_to_the_dates_of_the_calendar()
    {
        Arrive();
        // First throws if no calendar entry is closed at the moment, so the test can't pass
        // without one.
        string closed = CalendarChartData.GetDefIDs().First(static id => !CalendarChartData.IsOpen(id));
        var balloon = CraftableItemChartData.GetDefWithDefID("54761")!;
        string header = balloon.GetComponent<DecreeDefComponent>()!.localizedHeaderDefId;
        // The notice must be there first, or its absence after the change of dates would prove
        // nothing.
        Assert.Contains(Await(DecreeSrvHandler.RequestDecrees()).items, one => one.headerLocalizationDefId == header);
        balloon.GetComponent<AvailabilityDefComponent>()!.dateOverrideRef = new ChartDef { DefID = closed };
        Assert.DoesNotContain(Await(DecreeSrvHandler.RequestDecrees()).items, one => one.headerLocalizationDefId == header);
    }

    [Fact]
    public void New_players_get_no_news_on_their_first_visit()
    {
        Arrive();
        GameTutorialController.IsOn = true;
        Arrival.Begin();
        CoreMessageManager.SendMessage(new HudOpenedMessage());
        AssertNoNews();
        CoreMessageManager.SendMessage(new OnboardingOutroCompleteMessage());
        AssertNoNews();
        EndFirstSteps();
        // Other lands bring the HUD again.
        CoreMessageManager.SendMessage(new HudOpenedMessage());
        AssertNoNews();
    }

    [Fact]
    public void Players_who_come_back_to_the_island_hear_what_is_new()
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        BeginHelp();
        AssertNoNews();
        Travel(Island);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Decrees>().OrNull() is { IsOpen: true }, 30, "the news");
    }

    private void AssertNoNews()
    {
        // Two seconds leave time for a window to appear, and one that is still loading counts as
        // well.
        Run(2);
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_Decrees)));
    }

    /// <summary>The scene with which new players arrive.</summary>
    private sealed class Arrival : OnboardingOutroController
    {
        /// <summary>
        /// Inheriting gives access to the flag of the controller, so no scene has to be built.
        /// </summary>
        internal static void Begin() => OnboardingOutroInProgress = true;
    }

    private void Close()
    {
        // A click before buttons accept it would be lost, and the wait below would run out.
        Until(() => KxButton.AcceptsClicks);
        Press("UI_Window_Decrees/CloseButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Decrees>().Exists());
    }

    /// <summary>
    /// Gives the call a result, so that it can be passed to Await like the requests that return
    /// one.
    /// </summary>
    private static async Task<bool> Queue()
    {
        await UI_Window_Decrees.QueueWindowIfChanged();
        return true;
    }
}
