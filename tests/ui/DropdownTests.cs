/*
 * Opens a dropdown in a started game and closes it in three ways, checking the rows, the reported
 * choice and whether gameplay is on. Opening it turns gameplay off, and closing must turn it on
 * again. Only picking a row adds to the chosen list.
 */
namespace Tamsel.Ui.Tests;

public class DropdownTests : UiTest
{
    [Fact]
    public void A_dropdown_closes_by_Escape_a_click_elsewhere_or_a_choice()
    {
        StartGame();
        SceneObject? made = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/Dropdown", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true,
            copy => made = copy);
        Until(() => made.Exists() && made!.Get<UI_Panel_Dropdown>()!.managedStarted);
        var dropdown = made!.Get<UI_Panel_Dropdown>()!;
        var chosen = new List<int>();
        dropdown.onDropdownItemSelected.Add(chosen.Add);
        dropdown.SetItems([new("Fox"), new("Cat"), new("Owl")], 1);

        Press("Chosen");
        Run(0.5f);
        // Cat, at index 1, is the current choice, so it has no row. Choosing Fox reports 0, its
        // index among all items, and Cat then takes its place in the list.
        Assert.Equal(["Fox", "Owl"], Rows());
        Assert.False(GameplayIsOn);
        var row = made.GetAllInChildren<UI_DropdownItem>().First(static item => item.Name == "Row");
        Press("Row");
        Run(0.5f);
        Assert.Equal([0], chosen);
        Assert.True(row.Get<TamselAudioBehaviour>().Exists(), "The row is silent.");

        Press("Chosen");
        Run(0.5f);
        Assert.Equal(["Cat", "Owl"], Rows());
        Press("Blocker");
        Run(0.5f);
        Assert.Empty(Rows());

        Press("Chosen");
        Run(0.5f);
        Press(Key.Escape);
        Run(0.5f);
        Assert.False(dropdown.IsFocused);
        Assert.Null(Objects.Find("Blocker"));
        Assert.True(GameplayIsOn);
        Assert.Equal([0], chosen);

        string[] Rows() => [.. made.GetAllInChildren<UI_DropdownItem>().Where(item => item.Name == "Row").Select(item => item.Info!.Text)];
    }
}
