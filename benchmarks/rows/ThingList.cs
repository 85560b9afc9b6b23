using System.Numerics;
using System.Reflection;
using Tamsel.App;

namespace Tamsel.Benchmarks;

/// <summary>
/// A frame in which a list of things is scrolled by some rows, as with a quick turn of the mouse wheel. Cells that leave the view must be
/// used again for those that come, so that the length of the list doesn't matter.
/// </summary>
internal sealed class ThingList : Ratio
{
    private const int Long = 5000, Short = 100;
    private const float Step = 0.13f, Way = 1600;

    private ScrollView? _long, _short;
    private float _at;

    internal override string What => "scrolling a list of 5,000 things";
    internal override string Against => "a list of 100 things";
    internal override double Aim => 1.5;

    protected override void SetUp()
    {
        if (Assets.FindFolder() is null)
            throw new InvalidOperationException("The content is not built: run ./test or ./play once.");
        (_long, _short) = (Make(Long), Make(Short));
        Sheet.BuildsMeshes = true;
    }

    private static ScrollView Make(int count)
    {
        var window = BuiltContent.Find("ListGallery").Template!.Copy(active: false);
        var list = window.GetInChildren<GalleryList>(inactive: true)!;
        typeof(GalleryList).GetField("_count", BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(list, count);
        window.SetActive(true);
        for (int i = 0; i < 10; i++)
            GameLoop.Frame(0.02f);
        return list.ShownCount == count ? list.ScrollRect! : throw new InvalidOperationException($"The list shows {list.ShownCount} things.");
    }

    protected override void TearDown() => Sheet.BuildsMeshes = false;

    protected override void Run() => Scroll(_long!);
    protected override void RunReference() => Scroll(_short!);

    /// <summary>Scrolls up and down within the height of the short list, so that both lists exchange the same number of cells.</summary>
    private void Scroll(ScrollView view)
    {
        _at = (_at + Step) % 2;
        view.VerticalPosition = 1 - Maths.PingPong(_at, 1) * Way / (view.Content!.Size.Y - view.Viewport.Size.Y);
        GameLoop.Frame(0.02f);
    }
}
