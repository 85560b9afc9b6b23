/*
 * Times one frame of scrolling in a list of 10,000 rows and in one of 100. SetUp builds both
 * through Make, then switches mesh building on for the measurement, and TearDown switches it off.
 * Run and RunReference go through the same Scroll, which moves the rows by a step and runs a
 * frame.
 */
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>A frame in which a long list is scrolled. Rows that are out of sight should cost nothing.</summary>
internal sealed class LongList : Ratio
{
    private Rect? _long, _short;
    private int _frame;

    internal override string What => "scrolling 10,000 rows";
    internal override string Against => "scrolling 100 rows";
    internal override double Aim => 5;

    protected override void SetUp()
    {
        _long = Make(10_000);
        _short = Make(100);
        Sheet.BuildsMeshes = true;
    }

    private static Rect Make(int count)
    {
        var canvas = new SceneObject("Canvas", null, rect: true).Add<Canvas>().Rect;
        var window = new SceneObject("Window", canvas.SceneObject, rect: true).Add<Clip>().Rect;
        window.Size = new Vector2(400, 800);
        var rows = (Rect)new SceneObject("Rows", window.SceneObject, rect: true).Transform;
        rows.Place = new RectPlace(new(0, 1), Vector2.One, new(0.5f, 1), default, default);
        rows.SceneObject.Add<VerticalLayout>();
        // The height follows from the rows, which ask for 40 each, so no size is set by hand.
        rows.SceneObject.Add<SizeFitter>(fitter => fitter.Height = Fit.Preferred);
        for (int i = 0; i < count; i++)
        {
            var row = new SceneObject("Row", rows.SceneObject, rect: true);
            row.Add<Shape>();
            row.Add<LayoutItem>(item => item.PreferredHeight = 40);
            new SceneObject("Icon", row, rect: true).Add<Picture>();
        }
        window.SceneObject.Add<ScrollView>(view => (view.Content, view.Viewport) = (rows, window));
        return rows;
    }

    protected override void TearDown() => Sheet.BuildsMeshes = false;

    protected override void Run() => Scroll(_long!);
    protected override void RunReference() => Scroll(_short!);

    /// <summary>Scrolls up and down over the first rows, a third of a row per frame.</summary>
    private void Scroll(Rect rows)
    {
        // The offset stays between 0 and 3000. With 40 for a row and a window of 800, the view
        // ends at 3800 at most, within the 4000 of the short list, so both lists fill their
        // window.
        rows.AnchoredPosition = new Vector2(0, Maths.PingPong(_frame++ * 13, 3000));
        GameLoop.Frame(0.02f);
    }
}
