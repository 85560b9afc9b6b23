using Tamsel.Server;

namespace Tamsel.Customization.Tests;

public class SavedLookTests : WorldTest
{
    /// <summary>The list reuses its rows for other looks while one scrolls.</summary>
    [Fact]
    public void A_look_goes_into_the_chosen_place_even_after_scrolling()
    {
        Arrive();
        OnServer(() =>
        {
            var player = Part<Players>().Find(NetworkManager.UUID!)!;
            Tamsel.Server.Items.Tell(player, [.. Part<LookSlots>().Give(player.Uuid, 17)]);
        });
        Run(1);
        var worn = UserManager.Me!.ActiveAvatarLookItem!;
        var places = UserManager.Me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
            .Where(look => !look.IsPrimaryLook && look.ActorClassDefID == worn.info.actorClassDefID).ToList();
        for (int i = 1; i < places.Count; i++)
        {
            worn.info.CopyOver(places[i].info);
            places[i].Name = $"Look {i:00}";
        }
        UI_Window_SaveAvatarLook.OpenWindow(worn);
        Until(() => CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().OrNull() is { IsOpen: true });
        Run(0.5f);
        var list = Objects.All<UI_LazyItemList_AvatarLookSaving>().Single();
        list.ScrollRect!.ScrollToBottom(); // the empty place is the last one
        Run(0.5f);
        list.SceneObject.GetAllInChildren<UI_LazyListItem_AvatarLook>().Single(row => row.Data == places[0]).ClickItem();
        Run(0.5f);
        Press(Key.Enter); // too early, but the player goes on typing
        Hand.Type("New");
        Frames();
        for (int i = 0; i <= 60; i++)
        {
            list.ScrollRect.VerticalPosition = i / 60f;
            Frames();
        }
        Press("UI_Window_SaveAvatarLook/SaveButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_SaveAvatarLook>().Exists(), what: "the saved look");
        Assert.Equal(["New", .. Enumerable.Range(1, places.Count - 1).Select(static i => $"Look {i:00}")], places.Select(static look => look.Name));
    }

    /// <summary>A party may take players along at any moment. The journey also takes the stage on which the creature stands.</summary>
    [Fact]
    public void A_journey_closes_the_window_or_lets_it_open_afterwards()
    {
        Arrive();
        UI_Window_CreatureCustomization.OpenWindow();
        Until(static () => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true } && UI_Stage_Avatar.EditedLook is not null);
        Travel(LevelDefDefines.MARKETPORT);
        Assert.Null(UI_Window_CreatureCustomization.Current.OrNull());

        UI_Window_CreatureCustomization.OpenWindow();
        Travel(Island);
        Until(static () => UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true } && UI_Stage_Avatar.EditedLook is not null);

        // With too many decals, the window asks before it closes. Nobody can answer that without the creature.
        Run(0.5f);
        for (int i = 0; i < 31; i++)
            UI_Stage_Avatar.EditedLook!.AddDecal(CraftableItemChartData.GetDefWithDefID("40462")!);
        Travel(LevelDefDefines.MARKETPORT);
        Until(static () => !UI_Window_CreatureCustomization.Current.Exists(), what: "the closed window");
        Assert.False(HideHUDCommand.Hidden);
    }
}
