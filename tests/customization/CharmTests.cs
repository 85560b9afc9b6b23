/*
 * Opens the charm page of the creature window and checks its rows, the text about the chosen charm
 * and the callouts around the creature. Both tests begin with OpenCharms, which needs the loaded
 * look and the open window before it can press anything. Tap then waits after each press so that
 * the page can settle.
 */
using System.Numerics;

namespace Tamsel.Customization.Tests;

public class CharmTests : ItemsTest
{
    private const string Window = nameof(UI_Window_CreatureCustomization);

    private void OpenCharms()
    {
        EnterMain();
        UI_Window_CreatureCustomization.OpenWindow();
        Until(() => UI_Stage_Avatar.EditedLook is not null && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true },
            what: "the creature");
        Run(0.5f);
        Tap("ToPageCharms");
    }

    private void Tap(string name)
    {
        Press($"{Window}/{name}");
        Run(0.5f);
    }

    [Fact]
    public void Each_row_has_one_star_and_one_chosen_charm_says_what_it_does()
    {
        OpenCharms();
        var rows = Objects.All<UI_CharmList>();
        Assert.Equal(5, rows.Count);
        foreach (var row in rows)
        {
            // Without a star FindIndex gives -1, which falls outside the range too.
            Assert.InRange(row.Charms.ToList().FindIndex(static charm => charm.IsSpecial), 2, 3);
            Assert.InRange(row.Charms.Count(static charm => charm.IsEquipped), 3, 6);
            Assert.True(row.Charms[0].IsEquipped);
        }
        var text = Objects.All<UI_Panel_CreatureOverview>()[0].SceneObject.FindBelow("Text")!;
        Assert.False(text.Active);
        Tap("HeadCharms/First");
        Assert.True(text.Active);
        Tap("TailCharms/Second");
        // The choice is shared by all rows, so picking a tail charm releases the head charm.
        Assert.Equal("Second", Assert.Single(rows.SelectMany(static row => row.Charms), static charm => charm.Button.IsOn).Name);
        float tail = rows.Single(static row => row.Name == "TailCharms").Transform.Position.Y;
        // Y grows upwards, so the text stands below the lowest chosen row.
        Assert.True(text.Transform.Position.Y < tail);
        // A second tap on the chosen charm takes the choice back.
        Tap("TailCharms/Second");
        Assert.False(text.Active);
        // The page has other charms when it opens again.
        Tap("HeadCharms/First");
        Tap("BackButton");
        Tap("ToPageCharms");
        Assert.False(text.Active);
        Assert.DoesNotContain(rows.SelectMany(static row => row.Charms), static charm => charm.Button.IsOn);
    }

    [Fact]
    public void Callouts_stand_around_the_creature_without_touching()
    {
        OpenCharms();
        Run(1);
        // The callouts that are off stay out of the count and out of the distances.
        var callouts = Objects.All<UI_CharmSlotCallout>().Where(static callout => callout.IsOn).ToList();
        Assert.Equal(5, callouts.Count);
        // As the creature moves, two of them may change places and pass each other.
        Until(() => callouts.All(one => callouts.All(other =>
            other == one || Vector3.Distance(one.Transform.LocalPosition, other.Transform.LocalPosition) > 130)), what: "room between the callouts");
        // The callouts disappear with their page.
        Tap("BackButton");
        Assert.DoesNotContain(Objects.All<UI_CharmSlotCallout>(), static callout => callout.IsOn);
    }
}
