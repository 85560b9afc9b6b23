namespace Tamsel.Quests.Tests;

/// <summary>The people at the stalls of Market Port, who have something to say during the quest of the lighthouse.</summary>
public class KeeperTests : WorldTest
{
    [Fact]
    public void Without_an_errand_the_signs_open_the_shops_at_once()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        UntilIn(LevelDefDefines.MARKETPORT);
        Until(() => QuestManager.instance!.PrimaryQuest is not null);
        foreach (var (sign, window) in new[]
        {
            ("Orders", nameof(UI_Window_Shop_Ingredient)), ("Dyes", nameof(UI_Window_Shop_Dye)), ("Ingredients", nameof(UI_Window_Shop_Ingredient)),
        })
        {
            Objects.Find(sign)!.Get<global::Interaction>()!.Interact();
            Until(() => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true }, what: sign);
            Assert.False(CoreWindowManager.GetWindow<UI_Window_Dialog>().Exists());
            CoreWindowManager.GetWindow(window)!.Close();
            Until(() => !CoreWindowManager.GetWindow(window).Exists());
        }
    }
}
