/*
 * Collects seven sketches in four lands and then combines them into the answers of three riddles,
 * through the game's own windows and buttons. Steps first walks through the table of sketches,
 * then opens the list of sketches once and hands each riddle to Solve. The two tables belong
 * together: a sketch that a riddle names must also be collected, or Solve waits in vain for its
 * row. The steps are made lazily and build on each other, so their order matters.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Only played alone: collects the sketches for the riddles about furniture in all four lands, and solves these riddles.</summary>
internal sealed class RiddlesTour : Tour
{
    /// <summary>Each sketch with a place on the path that leads to it.</summary>
    private static readonly (string Land, string Sketch, Vector3 Place, Vector3 Start)[] _sketches =
    [
        (LevelDefDefines.CITYULMORA, "Sketch_Star", new(12.7f, 0, 5.4f), new(10.8f, 0, 0.6f)),
        (LevelDefDefines.MARKETPORT, "Sketch_Steam", new(11.4f, 0, -1.9f), new(8f, 0, -4f)),
        (LevelDefDefines.MARKETPORT, "Sketch_Song", new(-16.6f, 0, 13.6f), new(-12f, 0, 14f)),
        (LevelDefDefines.FERNHOLLOW, "Sketch_Water", new(3.6f, 0, -1.8f), new(-0.5f, 0, -1f)),
        (LevelDefDefines.FERNHOLLOW, "Sketch_Door", new(-2.2f, 0, 32), new(1f, 0, 40f)),
        (LevelDefDefines.EMBERCOAST, "Sketch_Foot", new(0.8f, 0, -22.8f), new(5f, 0, -20f)),
        (LevelDefDefines.EMBERCOAST, "Sketch_Stone", new(-23.4f, 0, -44.4f), new(-16f, 0, -45f)),
    ];

    /// <summary>
    /// Sketch_Water serves two riddles, so it must still be in the list after the first one is
    /// solved.
    /// </summary>
    private static readonly (string Riddle, string[] Sketches)[] _riddles =
    [
        ("Riddle_Fountain", ["Sketch_Water", "Sketch_Stone"]),
        ("Riddle_Bath", ["Sketch_Water", "Sketch_Steam", "Sketch_Foot"]),
        ("Riddle_MusicBox", ["Sketch_Song", "Sketch_Star", "Sketch_Door"]),
    ];

    internal override int Order => 108;

    internal override IEnumerable<Step> Steps()
    {
        if (!IsAlone)
            yield break;
        // The rows of one land stand next to each other, so the seven rows need only four
        // different lands in turn.
        foreach (var (land, sketch, place, start) in _sketches)
        {
            foreach (var step in LandQuestsTour.Travel(land))
                yield return step;
            yield return LandQuestsTour.GoTo($"the path to {sketch}", start.X, start.Z);
            foreach (var step in ShopsByKeysTour.TakeSketch(sketch, "", place))
                yield return step;
        }
        yield return Step.Press("SketchesButton");
        yield return new("the sketches", static () => Window.OrNull() is { IsOpen: true });
        foreach (var (riddle, sketches) in _riddles)
        {
            foreach (var step in Solve(riddle, sketches))
                yield return step;
        }
        foreach (var step in ShopsTour.Leave<UI_Window_Inspirations>())
            yield return step;
    }

    private static UI_Window_Inspirations? Window => CoreWindowManager.GetWindow<UI_Window_Inspirations>();

    private static IEnumerable<Step> Solve(string riddle, string[] sketches)
    {
        foreach (string sketch in sketches)
        {
            // Looks the row up anew on each call, so the wait and the click both see the list as
            // it is at that moment. Without a matching row it gives null, which the click could
            // not bear; hence the wait before it.
            UI_LazyListItem_Inspiration? Row() => Window!.SceneObject.GetAllInChildren<UI_LazyListItem_Inspiration>()
                .Find(row => row.Data?.item.Def?.defName == sketch);
            yield return new($"{sketch} in the list", () => Row().Exists());
            yield return Step.Do(sketch, () => Row()!.Button!.Click());
            yield return Step.Frames(40);
        }
        yield return Step.Picture($"riddle-{riddle}");
        yield return Step.Press("CombineButton");
        // An open popup alone would not tell which thing was made, so the riddle itself must be
        // found too.
        yield return new("the answer", () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpen: true }
            && ShopsByKeysTour.Find(riddle) is not null);
        yield return Step.Frames(30);
        yield return Step.Picture($"solved-{riddle}");
        yield return Step.Do("the popup closed", static () => CoreWindowManager.GetWindow<UI_Window_ItemPopup>()!.BtnClicked_A());
        // The next riddle clicks in the list again, so the popup must be gone first.
        yield return new("the sketches again", static () => !CoreWindowManager.GetWindow<UI_Window_ItemPopup>().Exists());
        yield return Step.Frames(20);
    }
}
