/*
 * Checks the scrolling lists: pooled cells, the searchable gallery list, the list with multiple
 * selection and the layout groups. Gallery tests load a template with Open, while the layout tests
 * build a bare group in code and read the places it works out. Row elements are reused for other
 * entries during scrolling, so tests identify a row by its data or index and look the rows up
 * again after each change. The waits matter, as searching, scrolling and moving rows take time.
 */
using System.Numerics;

namespace Tamsel.Ui.Tests;

public class ListTests : UiTest
{
    private SceneObject Open(string template)
    {
        StartGame();
        SceneObject? made = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(template, null, UI_CanvasRoot.instance!.WindowCanvas.Transform, true,
            copy => made = copy);
        Until(() => made.Exists());
        Run(0.5f);
        return made!;
    }

    [Fact]
    public void A_grid_of_a_thousand_cells_has_only_those_in_view()
    {
        var window = Open("ui/gallery/PooledGallery");
        var grid = window.GetInChildren<PooledGridLayoutGroup>()!;
        var scroll = window.GetInChildren<ScrollView>()!;
        // The number of cells depends on the size of the view, so only a rough range is checked.
        // Later checks reuse this count, which means that scrolling must neither add nor remove
        // cells.
        int cells = grid.Elements.Count;
        Assert.InRange(cells, 20, 80);
        Assert.Equal(Enumerable.Range(0, cells), grid.Elements.Select(cell => cell.elementIndex));

        scroll.ScrollToBottom();
        Run(0.3f);
        // The same cells now carry the last indices. With 40 cells these would be 960 to 999,
        // still in ascending order.
        Assert.Equal(Enumerable.Range(1000 - cells, cells), grid.Elements.Select(cell => cell.elementIndex));
        Assert.True(scroll.Viewport.Area.Contains(Middle(grid.Elements[^1])));

        scroll.VerticalPosition = 0.5f;
        Run(0.3f);
        // Which index comes first in the middle is left open. It only matters that the indices
        // follow each other without gaps and that the middle cell is in view.
        int first = grid.Elements[0].elementIndex;
        Assert.Equal(Enumerable.Range(first, cells), grid.Elements.Select(cell => cell.elementIndex));
        Assert.True(scroll.Viewport.Area.Contains(Middle(grid.Elements[cells / 2])));
        Assert.Equal(new Color(0, 1, 1), PooledLayoutElement_Colored.Rainbow(0.5f));

        Vector2 Middle(PooledGridLayoutElement cell)
        {
            // Goes through world space into the viewport's own space, because the viewport's Area
            // can only be compared with points given there.
            var point = scroll.Viewport.ToLocal(cell.Rect.ToWorld(new Vector3(cell.Rect.Area.Center, 0)));
            return new Vector2(point.X, point.Y);
        }
    }

    [Fact]
    public void A_thousand_entries_are_searched_narrowed_and_looked_at()
    {
        var window = Open("ui/gallery/ListGallery");
        var list = window.GetInChildren<GalleryList>()!;
        // ShownCount counts the entries that pass search and filters, not the row elements, of
        // which there are far fewer.
        Assert.Equal(1000, list.ShownCount);
        Assert.Equal(["Maple 1", "Fern 2", "Pebble 3", "Clover 4", "Juniper 5"], Seen().Take(5));
        int rows = Rows().Count;
        Assert.InRange(rows, 20, 80);

        // Details of the selected entry appear in the row below it.
        var chosen = Rows().Single(row => row.Data?.Number == 6);
        chosen.Button!.Click();
        Run(0.5f);
        var details = window.GetInChildren<GalleryDetails>()!;
        // Y grows upwards. With four entries in a row, 5 to 8 form the second row and 9 begins the
        // third, so the details of 6 must lie between those two rows.
        Assert.True(details.Transform.Position.Y < chosen.Transform.Position.Y);
        Assert.True(details.Transform.Position.Y > Rows().Single(row => row.Data?.Number == 9).Transform.Position.Y);
        // A second click on the selected entry takes the selection back and removes the details.
        chosen.ClickItem();
        Run(0.5f);
        Assert.Null(list.CurrentlySelectedData);
        Assert.Null(window.GetInChildren<GalleryDetails>());

        // At the end of the list, the same few elements show its last entries.
        list.ScrollRect!.ScrollToBottom();
        Run(0.3f);
        Assert.Equal("Maple 1000", Seen()[^1]);
        // Leaves room for two more rows of four than at the start, as the view may cut off rows at
        // both ends.
        Assert.InRange(Rows().Count, 1, rows + 8);

        list.CurrentSortMethod = 1;
        list.CurrentSearchString = "wren 9";
        Run(0.1f);
        Assert.Equal(1000, list.ShownCount); // the search starts only when the player pauses
        Run(0.5f);
        Assert.All(Seen(), name => Assert.StartsWith("Wren 9", name));
        list.CurrentSearchString = "owl";
        Run(0.5f);
        Assert.Empty(Seen());
        Assert.True(window.FindBelow("NotFound")!.Active);
        list.CurrentSearchString = "";
        // An entry has a single colour, so requiring Sky and Sun together would leave nothing.
        // Filters of one group are alternatives, and Favourites then narrows the result to 50.
        list.AddFilter("Colour/Sky");
        list.AddFilter("Colour/Sun");
        list.AddFilter("Favourites");
        Run(0.5f);
        Assert.Equal(50, list.ShownCount);
        // Passes when the object is missing as well as when it is there but inactive. The
        // existence check comes first, so Active is not read from a missing object.
        Assert.False(window.FindBelow("Nothing").Exists() && window.FindBelow("Nothing")!.Active);
        // No time passes before the next check: clearing filters updates the count at once, unlike
        // a typed search.
        list.ClearFilters();
        Assert.Equal(1000, list.ShownCount);

        List<GalleryListItem> Rows() => window.GetAllInChildren<GalleryListItem>();
        // Sorted by number, since the order of the elements in the scene need not be that of the
        // entries. The last item is therefore the highest number, whatever sorting the list itself
        // uses.
        string[] Seen() => [.. Rows().OrderBy(row => row.Data!.Number).Select(row => $"{row.Data!.Name} {row.Data.Number}")];
    }

    [Fact]
    public void Details_stay_with_their_entry_while_others_come_and_go_and_it_is_out_of_view()
    {
        var window = Open("ui/gallery/ListGallery");
        var list = window.GetInChildren<GalleryList>()!;
        // Numbers start at 1, so index 5 holds the entry with number 6, the second in its row.
        var chosen = list.DataItems[5];
        list.SelectItem(chosen);
        Run(0.5f);
        ChangeAtTheEnd(() =>
        {
            // Four are in a row, so all others move one row down.
            for (int i = 0; i < 4; i++)
                list.AddItem(new GalleryThing(-i, "Newt", "Sky", Color.White));
        });
        // The new numbers 0 to -3 sort before 1 and fill a whole row. Entry 6 moves from index 5
        // to 9, and its row, indices 8 to 11, still begins with 5.
        Assert.Equal("Juniper 5", AboveDetails());
        // One entry less at the front moves the rest back by one place. Entry 6 goes from index 9
        // to 8 and now begins its row.
        ChangeAtTheEnd(() => list.RemoveItem(list.DataItems[0]));
        Assert.Equal("Bramble 6", AboveDetails());

        // Selecting works out of view, too.
        list.SelectItem(list.DataItems[900]);
        Assert.Equal(1, window.GetInChildren<GalleryDetails>()!.Get<AlphaGroup>()!.Alpha); // the details move there without fading in again
        Run(1);
        // CurrentlySelectedItem is the row element and exists only while the entry is in view, so
        // this also shows that the list has scrolled there. CurrentlySelectedData stays set either
        // way.
        Assert.Equal(list.DataItems[900], list.CurrentlySelectedItem.OrNull()?.Data);
        // The space after the number keeps a longer number with the same first digits from
        // matching.
        Assert.Contains($"number {list.DataItems[900].Number} ",
            window.GetInChildren<GalleryDetails>()!.SceneObject.GetInChildren<KxTextLabel>()!.Text);

        // Makes the change while the chosen entry has no row element, which the null check
        // confirms, then returns to the top and checks that the selection has survived.
        void ChangeAtTheEnd(Action change)
        {
            list.ScrollRect!.ScrollToBottom();
            Run(0.3f);
            Assert.Null(list.CurrentlySelectedItem);
            change();
            Run(0.5f);
            list.ScrollRect.ScrollToTop();
            Run(0.5f);
            Assert.Equal(chosen, list.CurrentlySelectedData);
        }

        // The first entry of the row above the details. The chosen one is in the same row.
        string AboveDetails()
        {
            float top = window.GetInChildren<GalleryDetails>()!.Transform.Position.Y;
            // Of the rows above the details, the one with the smallest Y is the nearest. Rounding
            // puts entries in one group even if their heights differ by a tiny fraction, and
            // sorting by X makes row[0] the leftmost.
            var row = window.GetAllInChildren<GalleryListItem>().Where(entry => entry.Transform.Position.Y > top)
                .GroupBy(static entry => MathF.Round(entry.Transform.Position.Y)).MinBy(static entries => entries.Key)!
                .OrderBy(static entry => entry.Transform.Position.X).Select(static entry => entry.Data!).ToArray();
            Assert.Contains(chosen, row);
            return $"{row[0].Name} {row[0].Number}";
        }
    }

    [Fact]
    public void What_the_player_sees_stays_in_place_while_entries_come_and_go_before_it()
    {
        var window = Open("ui/gallery/ListGallery");
        var list = window.GetInChildren<GalleryList>()!;
        list.ScrollRect!.VerticalPosition = 0.5f;
        Run(0.5f);
        // Remembers the entry and not its row element, because after the changes another element
        // may show it.
        var seen = window.GetAllInChildren<GalleryListItem>().Find(row => list.ScrollRect.Viewport.Area.Contains(PlaceOf(row)))!.Data;
        var place = Place();
        // Eight entries are two full rows, and the four removed below are one. Any number that is
        // not a multiple of four would move the watched entry to another column.
        for (int i = 0; i < 8; i++)
            list.AddItem(new GalleryThing(-i, "Newt", "Sky", Color.White));
        // The place is checked after only two frames, so that a visible jump would be caught, and
        // again after half a second in case something moves late.
        Frames(2);
        Assert.Equal(place, Place());
        for (int i = 0; i < 4; i++)
            list.RemoveItem(list.DataItems[0]);
        Frames(2);
        Assert.Equal(place, Place());
        Run(0.5f);
        Assert.Equal(place, Place());

        Vector2 Place() => PlaceOf(window.GetAllInChildren<GalleryListItem>().Single(row => row.Data == seen));

        Vector2 PlaceOf(GalleryListItem row)
        {
            // Measured within the viewport, as the content itself has to move to keep the entry
            // still. Rounding hides tiny arithmetic differences.
            var point = list.ScrollRect.Viewport.ToLocal(row.Transform.Position);
            return new Vector2(MathF.Round(point.X), MathF.Round(point.Y));
        }
    }

    [Fact]
    public void An_entry_that_the_edge_cuts_off_stays_in_place_when_its_details_open()
    {
        var window = Open("ui/gallery/ListGallery");
        var list = window.GetInChildren<GalleryList>()!;
        list.ScrollRect!.VerticalPosition = 0.5f;
        Run(0.5f);
        var view = list.ScrollRect.Viewport;
        // Half a row further.
        list.ScrollRect.Content!.AnchoredPosition += new Vector2(0, window.GetInChildren<GalleryListItem>()!.Rect.Height / 2);
        Run(0.1f);
        // Finds an entry across the upper edge of the view with more than 5 units on each side.
        // With the edge at 300, an entry from 250 to 350 fits, but one from 296 to 396 does not.
        var cut = window.GetAllInChildren<GalleryListItem>()
            .Find(row => view.AreaOf(row.Rect) is var area && area.Min.Y < view.Area.Max.Y - 5 && area.Max.Y > view.Area.Max.Y + 5)!;
        float place = cut.Transform.Position.Y;
        list.SelectItem(cut.Data);
        Frames(2);
        Assert.Equal(place, cut.Transform.Position.Y, 1f);
    }

    [Fact]
    public void What_was_searched_for_begins_at_the_top_and_needs_no_accents()
    {
        var list = Open("ui/gallery/ListGallery").GetInChildren<GalleryList>()!;
        ChangeAtTheEnd(() => list.CurrentSearchString = "mâple");
        // Fits names that repeat every nine entries: Maple is 1, 10, 19 and so on up to 1000,
        // which makes 999 / 9 + 1 = 112.
        Assert.Equal(112, list.ShownCount);
        ChangeAtTheEnd(() => list.AddFilter("Name/Short"));
        ChangeAtTheEnd(() => list.CategoryIndex = 0);

        // Starts each change from the bottom, so that a vertical position of 1, the top, can only
        // come from the list going back by itself.
        void ChangeAtTheEnd(Action change)
        {
            list.ScrollRect!.ScrollToBottom();
            Run(0.3f);
            change();
            Run(0.5f);
            Assert.Equal(1, list.ScrollRect.VerticalPosition, 0.01f);
        }
    }

    [Fact]
    public void Filters_are_switched_in_their_groups()
    {
        var window = Open("ui/gallery/ListGallery");
        var list = window.GetInChildren<GalleryList>()!;
        Press("FilterDropdown/Chosen");
        Run(0.5f);
        Assert.Equal(["Favourites", "Coral", "Leaf", "Sky", "Sun", "Short", "Long"],
            window.GetAllInChildren<UI_ListFilterItem>().Select(item => item.Filter.Filter));
        Press("Rows/Filter");
        Run(0.5f);
        Assert.Equal(100, list.ShownCount);
        var group = window.GetInChildren<UI_ListFilterCategory>()!;
        // The open height is kept to show that the group folds to less than half of it and later
        // regains it.
        float open = group.Rect.Height;
        Press("Category/Head");
        Run(0.5f);
        Assert.True(group.Rect.Height < open / 2);
        Press("Category/Head");
        Run(0.5f);
        Assert.Equal(open, group.Rect.Height, 0.5f);
        // Escape closes the dropdown, but the chosen filter stays in force, so the count is still
        // 100.
        Press(Key.Escape);
        Run(0.5f);
        Assert.Null(window.GetInChildren<UI_ListFilterItem>());
        Assert.Equal(100, list.ShownCount);
    }

    [Fact]
    public void Rows_move_smoothly_and_several_can_be_selected()
    {
        var window = Open("ui/gallery/SmoothGallery");
        var list = window.GetInChildren<UI_SelectableStringList>()!;
        // Both events write into one list, so the order between them is checked too. A cleared
        // single selection is noted as "none".
        var told = new List<string>();
        list.OnItemSelected += item => told.Add(item ?? "none");
        list.OnMultiSelectedItemsChanged += items => told.Add(string.Join('+', items));
        foreach (string name in new[] { "a", "b", "c", "b" })
            list.AddItem(name);
        Run(0.5f);
        // The second "b" is not added, so four calls make three entries.
        Assert.Equal(3, list.Count);
        var (a, b, c) = (Row("a"), Row("b"), Row("c"));
        float gap = a.Transform.Position.Y - b.Transform.Position.Y;
        Assert.True(gap > 50);

        // The click selects a. The long click on b clears that ("none") and starts multiple
        // selection with b, and the click on c then adds to it. Removing both tells of each step:
        // "c", then an empty selection.
        a.BtnClicked_Select();
        b.BtnLongClicked_Select();
        c.BtnClicked_Select();
        Assert.True(list.MultiSelectMode && !a.IsSelected);
        Assert.Equal(["b", "c"], list.RemoveMultiSelected());
        Assert.False(list.MultiSelectMode);
        Assert.Equal(["a", "none", "b", "b+c", "c", ""], told);

        Run(0.5f);
        // A new entry pushes the others down smoothly.
        float before = a.Transform.Position.Y;
        list.AddItem("first", 0);
        Frames(5);
        // After five frames the row is under way but has not covered the full gap, so it neither
        // jumped nor stood still.
        Assert.InRange(before - a.Transform.Position.Y, 1, gap - 1);
        Run(0.5f);
        Assert.Equal(gap, before - a.Transform.Position.Y, 0.5f);

        UI_SelectableListStringItem Row(string data) => window.GetAllInChildren<UI_SelectableListStringItem>().Single(row => row.Data == data);
    }

    /// <summary>
    /// Two entries need 100 + 10 + 100 = 210 of the 300 units and three would need 320, so each row
    /// holds two. Centred, the full row starts at (300 - 210) / 2 = 45 and the single entry at 100.
    /// At the bottom right, the two rows are 110 high and start at 200 - 110 = 90. With the order
    /// inverted, the row with a single entry is the upper one.
    /// </summary>
    [Theory]
    [InlineData(Alignment.TopLeft, false, "0,0 110,0 0,60")]
    [InlineData(Alignment.Top, false, "45,0 155,0 100,60")]
    [InlineData(Alignment.BottomRight, true, "200,90 90,150 200,150")]
    public void Entries_flow_into_rows(Alignment alignment, bool inverted, string expected)
    {
        var group = new SceneObject("Group", rect: true).Add<FlowLazyLayoutGroup>();
        group.Rect.Size = new Vector2(300, 200);
        (group.SpacingX, group.SpacingY, group.childAlignment, group.invertOrder) = (10, 10, alignment, inverted);
        for (int i = 0; i < 3; i++)
            group.AddChild(new LazyLayoutElement { layoutInfo = new LazyLayoutInfo { preferredWidth = 100, preferredHeight = 50 } });
        Frames(2);
        Assert.Equal(expected, string.Join(' ', group.childrenElements.Select(entry => $"{entry.targetPos.X:0},{entry.targetPos.Y:0}")));
    }

    [Fact]
    public void A_row_shares_out_its_width()
    {
        var group = new SceneObject("Group", rect: true).Add<HorizontalLazyLayoutGroup>();
        group.Rect.Size = new Vector2(300, 50);
        (group.spacing, group.childForceExpandWidth) = (20, false);
        foreach (float width in new[] { 40f, 60 })
            group.AddChild(new LazyLayoutElement { layoutInfo = new LazyLayoutInfo { minWidth = 20, preferredWidth = width } });
        Frames(2);
        // Without expansion the entries keep their preferred widths, so the second starts at 40 +
        // 20 = 60.
        Assert.Equal([0, 60], group.childrenElements.Select(entry => entry.targetPos.X));
        group.childForceExpandWidth = true;
        Frames(2);
        // 300 - 20 - 100 leaves 180 units, shared equally: 40 + 90 and 60 + 90.
        Assert.Equal([130, 150], group.childrenElements.Select(entry => entry.targetSize.X));
        group.Rect.Width = 80; // between the tabs' minimum and preferred width
        Frames(2);
        // Spacing leaves 60 units, 20 more than both minimums. The preferred widths ask for 60
        // more, so each entry gets a third of its wish: 20 + 20 / 3 and 20 + 40 / 3.
        Assert.Equal([27, 33], group.childrenElements.Select(entry => MathF.Round(entry.targetSize.X)));
    }
}
