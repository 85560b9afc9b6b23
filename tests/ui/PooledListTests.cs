/*
 * Checks the pooled layouts: a grid that shows a thousand numbers with a few reused cells, a
 * column with gaps, and the colours of the cells. The first test scrolls the grid to its middle
 * and its end and compares the indices its cells carry.
 */
using System.Numerics;

namespace Tamsel.Ui.Tests;

public class PooledListTests : UiTest
{
    [Fact]
    public void A_few_cells_show_a_thousand_numbers_and_a_column_keeps_its_gaps()
    {
        StartGame();
        SceneObject? made = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("ui/gallery/PooledGallery", null, UI_CanvasRoot.instance!.WindowCanvas.Transform,
            true, copy => made = copy);
        Until(() => made.Exists());
        Run(0.3f);
        var grid = made!.GetInChildren<PooledGridLayoutGroup>()!;
        var view = made!.GetInChildren<ScrollView>()!;
        int cells = grid.LayoutElements.Count;
        Assert.InRange(cells, 24, 60);
        Assert.Equal(Enumerable.Range(0, cells), Numbers());

        view.VerticalPosition = 0.5f;
        Run(0.1f);
        var middle = Numbers();
        Assert.Equal(Enumerable.Range(middle[0], cells), middle);
        // Halfway down, the index in the middle of the thousand must be among those shown.
        Assert.InRange(500, middle[0], middle[^1]);

        view.ScrollToBottom();
        Run(0.1f);
        Assert.Equal(999, Numbers()[^1]);

        // Each entry is followed by an empty one of the same height.
        var column = made!.GetInChildren<PooledVerticalLayoutGroup>()!;
        var entries = column.childrenElements.OfType<PooledLayoutElement>().ToArray();
        Assert.Equal(8, entries.Length);
        // Two places come before index 2, each 60 high with a spacing of 6, which makes 132.
        Assert.Equal(2 * (60 + 6), entries[2].actualPos.Y, 0.5f);

        // Sorted, because reused cells need not be stored in the order of their indices.
        List<int> Numbers() => [.. grid.LayoutElements.Select(static cell => cell.elementIndex).Order()];
    }

    [Fact]
    public void The_rainbow_begins_and_ends_red()
    {
        Assert.Equal(new Color(1, 0, 0), PooledLayoutElement_Colored.Rainbow(0));
        Assert.Equal(new Color(0, 1, 1), PooledLayoutElement_Colored.Rainbow(0.5f));
        Assert.Equal(new Color(1, 0, 0), PooledLayoutElement_Colored.Rainbow(1));
    }
}
