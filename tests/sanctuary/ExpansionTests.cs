/*
 * Tests how an owner's building plan is edited, priced as at most one purchase, and handed over as
 * a job, and also how worker times are written. AtHome builds a bare SanctuaryController whose
 * state is written by reflection. Edit then replays method calls given as text, so each theory row
 * is a small script. The first test reads the plan back, starts the job and compares the message
 * that goes out. The others feed answers to the handler, take away all free workers on the server,
 * or format fixed numbers of seconds.
 */
namespace Tamsel.Sanctuary.Tests;

/// <summary>The owner's plan for the rooms of the house, before a worker begins.</summary>
public class ExpansionTests : ItemsTest
{
    private SanctuaryController _home = null!;

    private void AtHome(int stage, int bought, int[] large, int[] boughtLarge)
    {
        // Enter has to run before the controller is built and used. ClearModifications comes last,
        // so that the plan starts from the four values set here.
        Enter();
        // Without the parts of a home that this plan is not about.
        var holder = new SceneObject("Home");
        holder.SetActive(false);
        _home = holder.Add<SanctuaryController>();
        Set(nameof(_home.expansionIdx), stage);
        Set(nameof(_home.purchasedRoomIdx), bought);
        Set(nameof(_home.enlargedAreas), large.ToList());
        Set(nameof(_home.purchasedEnlargedAreas), boughtLarge.ToList());
        _home.ClearModifications();

        // GetProperty finds only public properties, and the "!" hides a null: a property that is
        // no longer public ends in a NullReferenceException here.
        void Set(string name, object value) => typeof(SanctuaryController).GetProperty(name)!.SetValue(_home, value);
    }

    private void Edit(string[] edits)
    {
        foreach (string edit in edits)
        {
            string[] parts = edit.Split(' ');
            // "SetPurchaseUpgrade 2 1" becomes a call with the integers 2 and 1. The number of
            // arguments must match the method, and an overloaded name would make GetMethod throw.
            typeof(SanctuaryController).GetMethod(parts[0])!.Invoke(_home, [.. parts.Skip(1).Select(static part => (object)int.Parse(part))]);
        }
    }

    [Theory]
    // Buying the next room switches it on.
    [InlineData(1, 2, "0000", "0000", new[] { "SetPurchaseRoom 3" }, 2, "0000", 3, true, false, 3)]
    // Switching a room off drops the purchases behind it.
    [InlineData(1, 2, "0000", "0100", new[] { "SetPurchaseRoom 3", "SetDisabledRoom 2" }, 1, "0000", -1, false, false, 1)]
    // One purchase at a time. Switching a bought enlargement is none.
    [InlineData(3, 3, "01000", "01000", new[] { "SetPurchaseRoom 4", "SetPurchaseUpgrade 2 1", "SetDowngrade 1" }, 3, "00100", -1, true, true, 3)]
    public void A_plan_holds_one_purchase(int stage, int bought, string large, string boughtLarge, string[] edits, int planned, string plannedLarge,
        int purchase, bool hasPurchases, bool isDowngrading, int sentStage)
    {
        AtHome(stage, bought, Flags(large), Flags(boughtLarge));
        Edit(edits);
        // In the third row, enlargement 2 takes the place of room 4, so the purchase index is back
        // at -1. The flags go from 01000 to 00100, because area 2 is switched on and area 1 off.
        Assert.Equal((planned, plannedLarge, purchase),
            (_home.modifiedExpansionIdx, string.Concat(_home.modifiedEnlargedAreas), _home.modifiedPurchaseExpansionIdx));
        Assert.Equal((hasPurchases, isDowngrading), (_home.HasPurchases(), _home.IsDowngradingAnyRoom()));
        Assert.Equal(hasPurchases || isDowngrading, _home.HasModifications());
        SanctuaryUpgradeStartRequestedMessage? sent = null;
        // The listener must be there before the job starts, as the message is read straight
        // afterwards, without a wait.
        CoreMessageManager.AddListener<SanctuaryUpgradeStartRequestedMessage>(message => sent = message);
        _home.SetSanctuaryJobStart();
        // The stage sent is the room being bought if there is one (3 in the first row), and
        // otherwise the planned stage (1 and 3 in the other rows).
        Assert.Equal((sentStage, plannedLarge), (sent!.stage, string.Concat(sent.enlargedAreaIndexes)));
        // The next plan begins with the house as it is: without what was ordered just now.
        Assert.False(_home.HasModifications() || _home.HasPurchases());
    }

    [Fact]
    public void Owners_hear_whether_the_workers_begin()
    {
        Enter();
        var heard = new List<string>();
        CoreMessageManager.AddListener<SanctuaryUpgradeStartSuccessMessage>(_ => heard.Add("begun"));
        CoreMessageManager.AddListener<SanctuaryUpgradeStartFailedMessage>(_ => heard.Add("refused"));
        SanctuaryXtHandler.OnUpgradeStart(new HandleSanctuaryUpgradeStart(true));
        SanctuaryXtHandler.OnUpgradeStart(new HandleSanctuaryUpgradeStart(false));
        Assert.Equal(["begun", "refused"], heard);
    }

    /// <summary>
    /// Subtracting the character '0' turns "0100" into 0, 1, 0, 0.
    /// </summary>
    private static int[] Flags(string flags) => [.. flags.Select(static flag => flag - '0')];

    [Fact]
    public void Only_the_next_room_can_be_bought_and_only_while_a_worker_is_free()
    {
        AtHome(2, 2, new int[5], new int[5]);
        Assert.Equal((true, false), (_home.CanPurchaseRoom(3), _home.CanPurchaseRoom(4)));
        OnServer((player, items) =>
        {
            foreach (var worker in items.Of(player.Uuid, ItemType.Vazozor))
            {
                // The end of the work is set to about 922 trillion, so that no worker becomes free
                // while the test runs.
                worker.Components["Vazozor"]!["endWorkTime"] = long.MaxValue / 10_000;
                items.Save(worker);
                Tamsel.Server.Items.Tell(player, worker);
            }
        });
        // The change is made on the server, so the client's count of free workers has to be
        // awaited before the second check.
        Until(() => VazozorController.instance.GetAllVazozorsAvailable() == 0);
        Assert.False(_home.CanPurchaseRoom(3));
    }

    [Fact]
    public void Times_are_written_in_hours_minutes_and_seconds()
    {
        Enter();
        // Parts that are zero are left out, and hours don't turn into days: 90,000 seconds are 25
        // hours. The rough form drops the seconds only beside hours: 93,784 is 26 hours, 3 minutes
        // and 4 seconds and loses the 4, but 61 keeps its second.
        foreach (var (seconds, exact, rough) in new[]
        {
            (3660, "1 HR 1 MIN", "1 HR 1 MIN"),
            (7320, "2 HRS 2 MINS", "2 HRS 2 MINS"),
            (90_000, "25 HRS", "25 HRS"),
            (61, "1 MIN 1 SEC", "1 MIN 1 SEC"),
            (93_784, "26 HRS 3 MINS 4 SECS", "26 HRS 3 MINS"),
        })
            Assert.Equal((exact, rough), (ExpansionTime.ToText(seconds), ExpansionTime.ToText(seconds, isExact: false)));
    }
}
