/*
 * Opens the carousel sample in a started game and checks which index the row selects for given
 * data. A -1 is an empty cell, and an index counts empty cells too, so it can differ from the
 * number shown there. The selected index is read right after each call, but the cells need time to
 * slide.
 */
namespace Tamsel.Ui.Tests;

public class CarouselTests : UiTest
{
    [Fact]
    public void Only_numbers_are_selected()
    {
        StartGame();
        SceneObject? window = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/CarouselSample", null, UI_CanvasRoot.instance!.WindowCanvas.Transform, true, copy => window = copy);
        Until(() => window.Exists());
        Frames(3);
        var row = window!.GetInChildren<CarouselScrollView_Temp>()!;
        List<int> told = [];
        row.OnSelectedIndexChanged(told.Add);
        int Selected() => row.Context!.SelectedIndex;

        // With empty cells at the ends, the row stops at its first and last number.
        row.UpdateData([-1, -1, 0, 1, 2, -1, -1], true);
        row.UpdateSelection(0, 0);
        // Index 0 is empty, so the selection moves on to 2, the first number. Index 6 likewise
        // falls back to 4.
        Assert.Equal(2, Selected());
        row.UpdateSelection(6, 0);
        Assert.Equal(4, Selected());
        row.SelectNextCell();
        Assert.Equal(4, Selected());
        row.SelectPrevCell();
        Assert.Equal(3, Selected());
        Run(0.5f);
        var middle = window.GetAllInChildren<CarouselScrollCell_Temp>()
            .MinBy(cell => MathF.Abs(cell.Transform.Position.X - row.Transform.Position.X))!;
        Assert.Equal("1", middle.SceneObject.GetInChildren<KxTextLabel>()!.Text);

        // Without them, the first number follows the last one. An empty cell among them is skipped.
        row.UpdateData([0, 1, -1, 3, 4, 5], false);
        row.UpdateSelection(5, 0);
        row.SelectNextCell();
        Assert.Equal(0, Selected());
        row.SelectPrevCell();
        Assert.Equal(5, Selected());
        row.UpdateSelection(1, 1);
        // Index 2 holds -1, so the selection goes on from 1 to 3.
        row.UpdateSelection(2, 1);
        Assert.Equal(3, Selected());

        told.Clear();
        // Index 3 is already selected, so nothing is told.
        row.HandleItemSelected(3);
        Assert.Empty(told);
        row.UpdateData([-1, -1, -1], false);
        row.SelectNextCell();
        Assert.Empty(told);
    }
}
