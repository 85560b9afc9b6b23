using System.Diagnostics;
using System.Numerics;
using Tamsel.App;

namespace Tamsel.Benchmarks;

/// <summary>Builds rooms and furniture from the game's own content.</summary>
internal static class HomeContent
{
    private static readonly string[] _furniture =
    [
        "moss/moss-bed", "moss/moss-sofa", "moss/moss-shelf", "moss/toadstool", "moss/mushroom-lamp", "harbour/barrel-stool",
        "harbour/crate-table", "harbour/sea-chest", "parlor/velvet-chair", "parlor/side-table", "parlor/tea-set", "cosy/bookcase",
    ];

    internal static SceneObject Load(string path) => BuiltContent.Find(path).Template.OrNull()
        ?? throw new InvalidOperationException($"\"{path}\" is not built: run ./test or ./play once.");

    internal static SceneObject[] LoadFurniture() => Array.ConvertAll(_furniture, static name => Load($"sanctuary/furniture/{name}/Model"));

    /// <summary>Places pieces as the game does when a player enters a home: each gets a shape to walk against and one to point at.</summary>
    internal static void Furnish(SceneObject parent, SceneObject[] furniture, int count)
    {
        const int perRow = 18;
        for (int i = 0; i < count; i++)
        {
            var piece = new SceneObject("Piece", parent);
            furniture[i % furniture.Length].Copy(piece);
            piece.Transform.LocalPosition = new Vector3(i % perRow - perRow / 2f, 0, i / perRow % perRow - perRow / 2f) * 0.5f;
            piece.Add<SanctuaryObjectBase>().meshCollider = SanctuaryController.CreateMeshCollider(piece);
            SanctuaryController.CreateTouchCollider(piece);
        }
    }
}

/// <summary>A room full of furniture must not be slower than the island on which everybody arrives.</summary>
internal sealed class FurnishedRoom : Row
{
    internal override string What => "a frame in a room with 300 pieces of furniture";
    internal override string Against => "a frame on the island";
    internal override double Aim => 1;
    internal override bool Headless => false;

    internal override (double Result, string Details) Measure()
    {
        var furniture = HomeContent.LoadFurniture();
        var home = new SceneObject("Home");
        HomeContent.Load("sanctuary/rooms/Room").Copy(home);
        HomeContent.Furnish(home, furniture, 300);
        var eye = Island.Look(new Vector3(0, 2.4f, -4.8f), new Vector3(0, 0.8f, 0));
        double room = Island.Time();
        int seen = DrawStats.Seen;
        home.DestroyNow();
        eye.DestroyNow();

        Island.Arrive();
        double island = Island.Time();
        return seen >= 250 ? (room / island, $"{room * 1e3:0.00} ms / {island * 1e3:0.00} ms")
            : throw new InvalidOperationException($"Only {seen} objects are in view.");
    }
}

/// <summary>
/// What the game does for the furniture when a player enters a home. Entering an empty one takes more than a second, and a large one must not
/// take twice as long.
/// </summary>
internal sealed class LargeHome : Row
{
    private const int Tries = 7;

    internal override string What => "entering a home with 1,000 pieces of furniture";
    internal override string Against => "a second";
    internal override double Aim => 1;

    internal override (double Result, string Details) Measure()
    {
        var furniture = HomeContent.LoadFurniture();
        double best = double.MaxValue;
        for (int i = 0; i < Tries; i++)
        {
            var home = new SceneObject("Home");
            long start = Stopwatch.GetTimestamp();
            HomeContent.Furnish(home, furniture, 1000);
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalSeconds);
            home.DestroyNow();
        }
        return (best, $"{best * 1e3:0} ms");
    }
}
