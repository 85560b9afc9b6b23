/*
 * Leads the player from the port into Fernhollow, along its paths and back to the port, as a
 * sequence of steps that each wait for a condition or act on the game. Steps first makes sure that
 * the player is in the port, then hands out the fixed route from Fernhollow(). Run, Pass, At,
 * Hears and ToThePort are the building blocks of that route, and other tours walk with them too.
 * Coordinates belong to the land the player is in, so a Run is meaningful only after the Pass or
 * At that waits for its land.
 */
using System.Globalization;
using System.Numerics;
using Prototype;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Goes through the port's gate into Fernhollow, and walks along all its paths.</summary>
internal sealed class LandsTour : Tour
{
    internal override int Order => 110;

    /// <summary>
    /// An iterator, so the land is checked when the step after the first one is asked for, not when
    /// the tour is created.
    /// </summary>
    internal override IEnumerable<Step> Steps()
    {
        // The lines below read the room without a null check, so the wait for a built creature has
        // to come first.
        yield return new("the creature", static () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        // After the other tours, the player is in the port already.
        var way = RoomManager.instance!.CurrentLevelDefID == LevelDefDefines.MARKETPORT ? [] : ToThePort();
        foreach (var step in way.Concat(Fernhollow()))
            yield return step;
    }

    /// <summary>
    /// The points are those of the land outside the port, so call this only while the player is
    /// there. It ends when the port is loaded.
    /// </summary>
    internal static IEnumerable<Step> ToThePort() =>
    [
        .. Run("the meadow", "-1 -13  2.5 -6  14 -3.5  17.8 8  19.4 15.6"),
        .. Pass("the port", new(21, 0, 19), LevelDefDefines.MARKETPORT),
    ];

    /// <summary>
    /// The whole list is built as soon as this is called, while the player is still outside
    /// Fernhollow. Whatever depends on the state of the game, such as finding the feather or
    /// reading the number of detours, therefore has to stay inside the lambdas, which look when the
    /// step runs.
    /// </summary>
    private static IEnumerable<Step> Fernhollow() =>
    [
        .. Run("the gate", "0.5 8  0.4 15  -3 19  -5.6 20.4"),
        .. Pass("Fernhollow", new(-6.2f, 0, 23.4f), LevelDefDefines.FERNHOLLOW),
        VisitorLegs.WalkTo("the landing", new(0.4f, 0, -49), Key.LeftShift),
        VisitorLegs.WalkTo("the signpost", new(1.2f, 0, -45)),
        Step.Picture("fernhollow"),
        .. Run("the main path", "1.5 -44  -2.5 -35  0.6 -27  2 -25  -1.5 -15"),
        VisitorLegs.WalkTo("the old bridge", new(-1.5f, 0, -8)),
        Hears("Brook", 4),
        Step.Picture("fernhollow-bridge"),
        .. Run("the main path", "-0.5 -1  2 7  3 14"),
        Step.Picture("fernhollow-tree"),
        .. Run("the hall", "2 7  0.5 0  -10 4  -20 7  -30 11"),
        Step.Picture("fernhollow-hall"),
        .. Run("the ridge", "-33 15  -33 25  -26 34  -15 43"),
        Step.Picture("fernhollow-ridge"),
        .. Run("the back of the tree", "-5 42  1 40  14 38  19 30  17 24"),
        .. Run("the log bridge", "23 24.4  30.4 24"),
        Hears("Brook", 4),
        .. Run("the log bridge", "37 22"),
        Step.Picture("fernhollow-logs"),
        LandQuestsTour.GoUpTo("a feather", static () => Objects.Find("LostFeather")!),
        Step.Picture("fernhollow-feather"),
        VisitorLegs.Use("the feather", static () => !Objects.Find("LostFeather")!.GetInChildren<CraftIngredient>(inactive: true)!.SceneObject.Active),
        LandQuestsTour.GoUpTo("a sketch in the grass", static () => Objects.Find("Tufts")!.GetInChildren<CraftInspiration>()!.SceneObject),
        Step.Picture("fernhollow-sketch"),
        VisitorLegs.Use("the sketch", static () => ShopsByKeysTour.Find("Sketch_Cloud") is not null),
        .. Run("the meadow", "44 6  42 -8  30 -4  18 -8  24 -16  34 -20"),
        Step.Picture("fernhollow-meadow"),
        .. Run("the farm's lane", "34 -23  24 -27  14 -25  2 -25"),
        .. Run("the gate", "-2.5 -35  1.5 -44  -2 -48.6"),
        Step.Do("the way in detours", static () => Log.Info($"Visitor: {VisitorLegs.Detours} detours around obstacles")),
        VisitorLegs.WalkUntil("in the gate", new(-5.5f, 0, -50), static () =>
            CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }),
        Step.Press("YesButton"),
        At("the port", LevelDefDefines.MARKETPORT),
        .. Run("the market", "-3.4 17  0.4 13  2 5"),
    ];

    /// <summary>Waits until the sound of something long or wide comes from a place near the creature.</summary>
    internal static Step Hears(string source, float within) => new($"the sound of {source}", () =>
        Objects.Find(source).OrNull()?.GetInChildren<TamselAudioBehaviour>().OrNull() is { } sound
        && Vector3.Distance(sound.Transform.Position, Avatar_Local.instance!.Transform.Position) < within);

    /// <summary>Runs from place to place.</summary>
    /// <param name="places">X and z of each place.</param>
    internal static IEnumerable<Step> Run(string what, string places)
    {
        // Two blanks between places are only for the reader, since empty entries are dropped: "-1
        // -13  2.5 -6" gives -1, -13, 2.5, -6. The invariant culture keeps the point a decimal
        // point on every system.
        var numbers = places.Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(static number => float.Parse(number, CultureInfo.InvariantCulture));
        // Pairs become places on the ground, here (-1, 0, -13) and (2.5, 0, -6). The text needs an
        // even count of numbers, because a last chunk with one number would fail at place[1].
        return numbers.Chunk(2).Select(place =>
            VisitorLegs.WalkTo($"{what} ({place[0]}, {place[1]})", new(place[0], 0, place[1]), Key.LeftShift));
    }

    /// <summary>Walks through a gate, and waits for the land behind it.</summary>
    internal static IEnumerable<Step> Pass(string land, Vector3 gate, string levelDefId) =>
        [VisitorLegs.WalkUntil($"in the gate to {land}", gate, () => !RoomManager.instance!.IsLevelFinishedLoading), At(land, levelDefId)];

    /// <summary>
    /// The name of the land has to match as well, because the land being left also counts as
    /// finished until loading begins. That is why Pass first walks until the flag turns false, and
    /// only then waits here for it to turn true with the new land, a built creature and no progress
    /// screen.
    /// </summary>
    internal static Step At(string land, string levelDefId) => new(land, () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == levelDefId
        && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built } && !CoreLoadingManager.ProgressScreenIsVisible, 60);
}
