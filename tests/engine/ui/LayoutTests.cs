/*
 * Checks where anchors and the row, column, grid and flow layouts put elements, and how often
 * elements are measured. Tests build a tree under a canvas with Element, run Frames to let the
 * layout work, and mostly read the result with Place. Anchors take effect at once, so their test
 * runs no frame. Small behaviours play the parts of wrapping text and of an element that never
 * comes to rest.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class LayoutTests : EngineTest
{
    private readonly Rect _canvas;

    public LayoutTests() => _canvas = Element("Canvas", null, add: o => o.Add<Canvas>());

    private static Rect Element(string name, Rect? parent, Vector2? size = null, Action<SceneObject>? add = null)
    {
        var made = new SceneObject(name, parent.OrNull()?.SceneObject, rect: true);
        var rect = (Rect)made.Transform;
        if (size is { } given)
            rect.Size = given;
        add?.Invoke(made);
        return rect;
    }

    /// <summary>Behaves like wrapped text: twice as high if narrower than 100.</summary>
    private sealed class Wrapping : Behaviour, IMeasured
    {
        public int Asked;
        public LayoutSize Measure(int axis)
        {
            Asked++;
            // The height depends on the width the element has at this moment, so it is right only
            // if widths are set before heights are asked for.
            return axis == 0 ? new LayoutSize(20, 150) : new LayoutSize(0, Rect.Width < 100 ? 40 : 20);
        }
    }

    /// <summary>The element's left, bottom, width and height in its parent.</summary>
    private static Vector4 Place(Rect rect)
    {
        // Area counts from the pivot, so adding its Min leads from the pivot to the bottom left
        // corner, for element and parent alike. The element must have a parent rectangle.
        var min = new Vector2(rect.LocalPosition.X, rect.LocalPosition.Y) + rect.Area.Min - rect.ParentRect!.Area.Min;
        return new Vector4(min, rect.Width, rect.Height);
    }

    [Fact]
    public void Anchors_hold_a_rectangle_while_its_parent_changes()
    {
        var parent = Element("parent", _canvas, new Vector2(200, 100));
        var corner = Element("corner", parent, new Vector2(30, 10));
        // Held by the upper right corner: 200 - 5 - 30 = 165 and 100 - 5 - 10 = 85. When the
        // parent grows by 200 × 200, so do both numbers.
        corner.AnchorMin = corner.AnchorMax = corner.Pivot = Vector2.One;
        corner.AnchoredPosition = new Vector2(-5, -5);
        var filling = Element("filling", parent);
        filling.Fill(10);
        var inset = Element("inset", parent);
        inset.SetInset(Edge.Right, 20, 50);
        inset.SetInset(Edge.Top, 10, 30);
        Assert.Equal(new Vector4(165, 85, 30, 10), Place(corner));
        Assert.Equal(new Vector4(10, 10, 180, 80), Place(filling));
        Assert.Equal(new Vector4(130, 60, 50, 30), Place(inset));

        parent.Size = new Vector2(400, 300);
        parent.Pivot = Vector2.Zero;
        Assert.Equal(new Vector4(365, 285, 30, 10), Place(corner));
        Assert.Equal(new Vector4(10, 10, 380, 280), Place(filling));

        // Left and bottom move, while right and top keep their distance of 10: 400 - 50 - 10 = 340
        // and 300 - 10 = 290.
        filling.MinOffset = new Vector2(50, 0);
        Assert.Equal(new Vector4(50, 0, 340, 290), Place(filling));
        filling.Position = new Vector3(7, 8, 9);
        Assert.Equal(new Vector3(7, 8, 9), filling.Position);
        Assert.Equal(new Vector2(340, 290), filling.Size);
    }

    [Fact]
    public void Canvas_world_and_screen_agree()
    {
        Frames();
        Span<Vector3> corners = stackalloc Vector3[4];
        _canvas.GetCorners(corners);
        Assert.Equal([Vector3.Zero, new(0, 1080, 0), new(1920, 1080, 0), new(1920, 0, 0)], corners.ToArray());
    }

    /// <summary>
    /// Padding and spacing leave 275. Wishes of 50 and 60 leave 165 spare: expanding adds 82.5 to
    /// both, and shares of 1 and 3 add 41.25 and 123.75. Wishes of 250 and 160 are too much, so the
    /// 165 above the least sizes are divided in proportion to what is lacking, 200 and 100, which
    /// adds 110 and 55. Least sizes that don't fit are kept, and the row overflows.
    /// </summary>
    [Theory]
    // children (least, preferred, share of spare room) in a row of 300 with padding 10 and spacing 5 → left and width of each
    [InlineData("50 50 0, 60 60 0", false, Alignment.TopLeft, "10 50, 65 60")]
    [InlineData("50 50 0, 60 60 0", false, Alignment.Center, "92.5 50, 147.5 60")]
    [InlineData("50 50 0, 60 60 0", false, Alignment.BottomRight, "175 50, 230 60")]
    [InlineData("50 50 0, 60 60 0", true, Alignment.TopLeft, "10 132.5, 147.5 142.5")]
    [InlineData("50 50 1, 60 60 3", false, Alignment.TopLeft, "10 91.25, 106.25 183.75")]
    [InlineData("50 250 0, 60 160 0", false, Alignment.TopLeft, "10 160, 175 115")]
    [InlineData("250 250 0, 160 160 0", false, Alignment.TopLeft, "10 250, 265 160")]
    public void A_row_shares_its_width(string children, bool expand, Alignment align, string expected)
    {
        var row = Element("row", _canvas, new Vector2(300, 50),
            o => o.Add<HorizontalLayout>(l => (l.Padding, l.Spacing, l.ExpandWidth, l.Align) = (new Padding(10), 5, expand, align)));
        // ToList makes the items here and once. A lazy query would make them only after the
        // frames, and again whenever it is read.
        var made = children.Split(',', StringSplitOptions.TrimEntries).Select(text => text.Split(' ').Select(float.Parse).ToArray()).Select(asked =>
            Element("item", row, add: o => o.Add<LayoutItem>(i => (i.MinWidth, i.PreferredWidth, i.FlexibleWidth) = (asked[0], asked[1], asked[2]))))
                .ToList();
        Frames();
        Assert.Equal(expected, string.Join(", ", made.Select(rect => FormattableString.Invariant($"{Place(rect).X:0.##} {Place(rect).Z:0.##}"))));
        Assert.All(made, rect => Assert.Equal(30, rect.Height));
    }

    [Fact]
    public void Heights_follow_widths_through_nested_groups_within_one_frame()
    {
        var panel = Element("panel", _canvas, new Vector2(300, 10), o =>
        {
            o.Add<VerticalLayout>(l => (l.Padding, l.Spacing) = (new Padding(10), 4));
            o.Add<SizeFitter>(f => f.Height = Fit.Preferred);
        });
        var row = Element("row", panel, add: o => o.Add<HorizontalLayout>());
        var text = Element("text", row, add: o => o.Add<Wrapping>());
        var gone = Element("gone", panel, add: o => o.Add<LayoutItem>(i => i.PreferredHeight = 500));
        var free = Element("free", panel, new Vector2(7, 7), o => o.Add<LayoutItem>(i => i.Ignore = true));
        gone.SceneObject.SetActive(false);
        // The text is 280 wide and so 20 high, which makes 40 with the padding. The inactive and
        // the ignored element add neither height nor spacing.
        Frames();
        Assert.Equal(40, panel.Height);

        // 80 - 20 = 60 is below 100, so the text needs 40 and the panel 60.
        panel.Width = 80; // the text wraps
        Frames();
        Assert.Equal(60, panel.Height);
        Assert.Equal(new Vector4(10, 10, 60, 40), Place(row));
        Assert.Equal(new Vector2(60, 40), text.Size);
        Assert.Equal(new Vector2(7), free.Size);

        gone.SceneObject.SetActive(true);
        // Works without a frame: 60 + 4 + 500 = 564.
        Layout.RebuildNow(panel);
        Assert.Equal(564, panel.Height);
    }

    [Fact]
    public void Unchanged_elements_are_not_measured_again()
    {
        var panel = Element("panel", _canvas, new Vector2(300, 300), o => o.Add<VerticalLayout>());
        var texts = Enumerable.Range(0, 3).Select(_ => Element("text", panel, add: o => o.Add<Wrapping>()).Get<Wrapping>()!).ToList();
        Frames(2);
        texts.ForEach(text => text.Asked = 0);
        Frames(3);
        panel.AnchoredPosition += Vector2.One;
        Frames();
        Assert.All(texts, text => Assert.Equal(0, text.Asked));

        // The marked text is asked twice, once for each axis, and its neighbours not at all.
        Layout.Mark(texts[1].Rect);
        Frames();
        Assert.Equal([0, 2, 0], texts.Select(text => text.Asked));
    }

    /// <summary>
    /// Flexible fits two columns of 50 into 120 and pays no heed to Count, while Columns and Rows
    /// use the 3. From BottomRight the cells run to the left and then upwards.
    /// </summary>
    [Theory]
    [InlineData(GridLimit.Flexible, false, GridCorner.TopLeft, "0 80, 50 80, 0 60, 50 60, 0 40")]
    [InlineData(GridLimit.Columns, false, GridCorner.BottomRight, "80 0, 40 0, 0 0, 80 20, 40 20")]
    [InlineData(GridLimit.Rows, true, GridCorner.TopLeft, "0 80, 0 60, 0 40, 50 80, 50 60")]
    public void A_grid_fills_its_cells(GridLimit limit, bool columns, GridCorner corner, string expected)
    {
        var align = corner == GridCorner.TopLeft ? Alignment.TopLeft : Alignment.BottomLeft;
        float width = limit == GridLimit.Columns ? 40 : 50;
        var grid = Element("grid", _canvas, new Vector2(120, 100), o =>
            o.Add<GridLayout>(g =>
                (g.CellSize, g.Limit, g.Count, g.FillsColumns, g.Corner, g.Align) = (new Vector2(width, 20), limit, 3, columns, corner, align)));
        var cells = Enumerable.Range(0, 5).Select(_ => Element("cell", grid)).ToList();
        Frames();
        Assert.Equal(expected, string.Join(", ", cells.Select(cell => $"{Place(cell).X} {Place(cell).Y}")));
    }

    /// <summary>
    /// Items of a row share a middle line, so one of 20 sits 5 above the bottom of one of 30. At
    /// 125 the first two take 60 + 10 + 50 = 120 and the third starts a row. At 45 the wider ones
    /// are narrowed to 45.
    /// </summary>
    [Theory]
    [InlineData(200, "0 80 60x20, 70 75 50x30, 130 80 40x20")]
    [InlineData(125, "0 80 60x20, 70 75 50x30, 0 50 40x20")]
    [InlineData(45, "0 85 45x20, 0 50 45x30, 0 25 40x20")]
    public void A_flow_starts_a_new_row_where_no_more_fits(float width, string expected)
    {
        var flow = Element("flow", _canvas, new Vector2(width, 105), o => o.Add<FlowLayout>(f => f.Spacing = new Vector2(10, 5)));
        var items = new[] { (60, 20), (50, 30), (40, 20) }.Select(size =>
            Element("item", flow, add: o => o.Add<LayoutItem>(i => (i.PreferredWidth, i.PreferredHeight) = size))).ToList();
        Frames();
        Assert.Equal(expected, string.Join(", ", items.Select(item => $"{Place(item).X} {Place(item).Y} {item.Width}x{item.Height}")));
    }

    private sealed class Quarrel : Behaviour, IResizeHandler
    {
        /// <summary>
        /// A resize causes the next one, so the layout has to give up by itself.
        /// </summary>
        public void OnResized() => Rect.Width += 1;
    }

    [Fact]
    public void A_layout_that_never_settles_is_named()
    {
        var warnings = new List<string>();
        void Note(LogLine line) => warnings.Add(line.Text);
        Log.Written += Note;
        Element("restless", _canvas, add: o => o.Add<Quarrel>());
        Frames();
        // Taken off before the check, so that a failed check doesn't leave the handler on the
        // static event.
        Log.Written -= Note;
        Assert.Contains(warnings, text => text.Contains("Canvas/restless"));
    }
}
