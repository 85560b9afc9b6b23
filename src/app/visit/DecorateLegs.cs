/*
 * Drives the room editor: it places a piece of furniture, drags it with the left button, turns it
 * with the right one, changes the light, and closes the window to save. The work goes through the
 * one SanctuaryController, whose current object must exist before Drag is used. FindUnplaced
 * chooses the piece. The end is known from two signs together: the server's answer, heard by a
 * listener, and the window's disappearance.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Furnishes a room: places a thing, moves and turns it, changes the light, and saves.</summary>
internal static class DecorateLegs
{
    private const string Window = nameof(UI_Window_SanctuaryDecorate);

    private static SanctuaryController Home => SanctuaryController.instance!;
    /// <summary>
    /// The selected piece, which is null until one is placed. Furnish therefore waits for it before
    /// the first drag.
    /// </summary>
    private static SanctuaryObjectBase Thing => Home.currentSanctuaryObject!;

    internal static IEnumerable<Step> Furnish()
    {
        bool isSaved = false;
        // One good answer is enough: a later one with a false status doesn't take it back.
        void Hear(DenStateUpdateResponse answer) => isSaved |= answer.status;

        yield return Step.Press($"{nameof(UI_Window_SanctuaryHUD)}/DecorateButton");
        yield return new("the decorate window", static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>().OrNull() is { IsOpen: true }
            && Home.currentState == SanctuaryController.EState.Edit);
        // This condition also acts. The checks run from left to right, so the press is tried only
        // once clicks are accepted and a cell is found, and the step repeats until the press
        // succeeds.
        yield return new("a piece to place", static () =>
            KxButton.AcceptsClicks && FindUnplaced().OrNull() is { } cell && Hand.Press(cell.SceneObject));
        yield return new("something in the room", static () => Home.currentSanctuaryObject.Exists());
        yield return Step.Frames(40);
        yield return Step.Picture("decorate");
        foreach (var step in Drag(MouseButton.Left, new Vector2(-180, 90)))
            yield return step;
        foreach (var step in Drag(MouseButton.Right, new Vector2(45, 0)))
            yield return step;
        yield return Step.Press($"{Window}/TabLight");
        yield return Step.Frames(20);
        yield return Step.Press($"{Window}/LightCell");
        yield return Step.Frames(20);
        yield return Step.Picture("decorate-light");
        // The listener is added before the window closes, because an answer that came earlier than
        // the listener would be missed and the wait below would never end.
        yield return Step.Do("an ear for the server", () => CoreMessageManager.AddListener<DenStateUpdateResponse>(Hear));
        yield return Step.Press($"{Window}/CloseButton");
        yield return new("the saved home", () => isSaved && !CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>().Exists());
        yield return Step.Do("no more ear", () => CoreMessageManager.RemoveListener<DenStateUpdateResponse>(Hear));
        yield return Step.Frames(20);
        yield return Step.Picture("decorated");
    }

    /// <summary>A piece for the floor that isn't in the home yet. The list is sorted by name, so each language begins with another one.</summary>
    private static UI_LazyListItem_SanctuaryDecoration? FindUnplaced() =>
        CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!.SceneObject.GetAllInChildren<UI_LazyListItem_SanctuaryDecoration>()
            .Find(static cell => cell.Data is { } item && !Home.ItemIsEquipped(item)
                && item.GetDefComponent<SanctuaryItemCategoryDefComponent>() is { category: SanctuaryItemCategory.Furniture }
                && item.GetDefComponent<SanctuaryItemDefComponent>() is { isWallObject: false });

    /// <summary>Holds a button over the selected thing, and moves the mouse.</summary>
    private static IEnumerable<Step> Drag(MouseButton button, Vector2 by)
    {
        // Set when the first step runs, since the thing's place on the screen isn't known earlier.
        // The later steps share this variable and so read the new value, not zero.
        var from = Vector2.Zero;
        yield return Step.Do("the mouse on the thing", () =>
        {
            var point = Home.cachedCamera!.WorldToScreen(Thing.meshColliderCenter);
            Hand.PointAt(from = new Vector2(point.X, point.Y));
        });
        yield return Step.Frames(2);
        yield return Step.Do("the button held", () => Hand.Hold(button));
        // The left button moves the thing, and any other button is expected to turn it.
        yield return new("the thing in hand", () => button == MouseButton.Left ? Home.moveObject : Home.rotateObject);
        for (int i = 1; i <= 8; i++)
        {
            // Each point is measured from the start and not from the last point, so rounding
            // doesn't add up. For (-180, 90), the first offset is (-22.5, 11.25) and the eighth is
            // the whole way. As next is declared inside the loop, each step keeps its own value.
            var next = by * i / 8;
            yield return Step.Do("the mouse moved", () => Hand.PointAt(from + next));
            yield return Step.Frames(2);
        }
        if (button == MouseButton.Left)
            yield return Step.Picture("decorate-drag");
        yield return Step.Do("the button let go", () => Hand.LetGo(button));
        // Both flags must be down, so the next drag can't begin while this one still holds the
        // thing.
        yield return new("the thing put down", static () => !Home.moveObject && !Home.rotateObject);
        yield return Step.Frames(10);
    }
}
