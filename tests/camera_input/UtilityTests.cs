/*
 * Checks small helpers for lists, keyed items and scene objects, above all at their edges, such as
 * an index outside the list, a repeated key or a second singleton.
 */
using Ardmoth.CustomAttributes;

namespace Tamsel.CameraInput.Tests;

public class UtilityTests : GameTest
{
    private sealed class Base : SceneSingleton<Base>;

    [Fact]
    public void Places_in_lists_stay_in_the_list()
    {
        List<int> list = [1, 2, 3];
        // Wrapping goes round at both ends, and a length of zero gives 0 instead of an error.
        Assert.Equal([4, 0, 0], [CollectionExtension.WrapIndex(-1, 5), CollectionExtension.WrapIndex(5, 5), CollectionExtension.WrapIndex(3, 0)]);
        Assert.Equal([2, 0], [list.ClampIndex(7), list.ClampIndex(-4)]);
        Assert.Equal(0, list.ElementAtSafe(3));
        ExpectError("Requested index 3 is out of range of collection!");
        // The 10 reaches past the end, so just 2 and 3 are appended.
        list.AddSubsetToSelf(1, 10);
        Assert.Equal([1, 2, 3, 2, 3], list);
        int[] mixed = [.. Enumerable.Range(0, 20)];
        mixed.Shuffle();
        Assert.Equal(Enumerable.Range(0, 20), mixed.Order());
        Assert.False(new RangeTupleAttribute(2, 2, false).AllArgsValid);
    }

    [Fact]
    public void Two_items_with_one_id_are_an_error_where_content_is_read_and_ignored_elsewhere()
    {
        List<IndexedItem<string, int>?> items = [new("a", 1), null, new("b", 2), new("a", 3)];
        // This helper keeps the first "a" and skips null, while the next one returns nothing from
        // the same list.
        Assert.Equal(1, CollectionExtension.ToDictionary(items)["a"]);
        Assert.Empty(IndexedItemExtensions.ToDictionary(items));
        ExpectErrors("Found a duplicate key");
    }

    [Fact]
    public void Of_a_singleton_the_first_stays_and_objects_are_found_by_path()
    {
        var root = SceneObjectExtension.FindOrCreate("Root");
        Assert.Same(root, SceneObjectExtension.FindOrCreate("Root"));
        var first = root.AddOrGetChild("First")!.Add<Base>();
        var second = root.AddOrGetChild("Second")!.Add<Base>();
        Frames();
        Assert.Same(first, Base.Instance);
        Assert.False(second.Exists());
        Assert.Equal("Root.First.Base", first.FullPath());

        // The target's height is ignored: the object turns only about the vertical axis, to 90
        // degrees for +X.
        root.Transform.LookAtXZ(new Vector3(5, 90, 0));
        Assert.Equal(new Vector3(0, 90, 0), root.Transform.Angles, (a, b) => Vector3.Distance(a, b) < 0.01f);
    }
}
