using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Uses windows as players without a mouse do: arrow keys select a control, and Enter presses it.</summary>
internal static class VisitorKeys
{
    private const int FramesPerKey = 6, FramesPerPopup = 40;

    private static readonly (MoveDirection Way, Key Key)[] _arrows =
    [
        (MoveDirection.Right, Key.RightArrow), (MoveDirection.Down, Key.DownArrow),
        (MoveDirection.Left, Key.LeftArrow), (MoveDirection.Up, Key.UpArrow),
    ];

    private static int _nextKey;

    private static bool KeysWork => KxButton.AcceptsClicks && KxButton.AcceptsKeys;

    /// <summary>The window in front. Null while a hint covers it, which is then closed.</summary>
    private static SceneObject? Window
    {
        get
        {
            if (CoreWindowManager.GetFocusedWindow() is not UI_Window_TutorialPopup)
                return CoreWindowManager.GetFocusedWindow().OrNull()?.SceneObject;
            Tap(Key.Enter, FramesPerPopup);
            return null;
        }
    }

    /// <summary>Selects and presses a control of the window in front.</summary>
    internal static IEnumerable<Step> Press(string name) => Press(name, () => Window.OrNull()?.FindBelow(name)?.Get<Widget>());

    private static IEnumerable<Step> Press(string what, Func<Widget?> find)
    {
        yield return new($"the arrow keys to reach {what}", () => Reaches(find()));
        yield return VisitorLegs.Tap(Key.Enter);
        yield return Step.Frames(20);
    }

    /// <summary>Selects and presses an entry of a long list.</summary>
    internal static IEnumerable<Step> Choose<T>(string name, Predicate<T> isWanted) where T : Component, IListEntry => Press(name, () =>
    {
        var rows = Window.OrNull()?.GetAllInChildren<T>() ?? [];
        if (rows.Find(isWanted).OrNull() is { } wanted)
            return wanted.Get<Widget>();
        // The list scrolls to its lowest visible entry, and then shows further ones.
        Reaches(rows.MinBy(static row => row.Transform.Position.Y).OrNull()?.Get<Widget>());
        return null;
    });

    /// <summary>Closes popups, one after another, until the player is back in a window of this class.</summary>
    internal static Step BackTo<T>() where T : UI_Window => new($"{typeof(T).Name} again", static () =>
    {
        if (CoreWindowManager.GetFocusedWindow() is T)
            return true;
        Tap(Key.Enter, FramesPerPopup);
        return false;
    });

    /// <summary>Presses Escape until the window closes. The first press may only lead back from a thing's price to the list.</summary>
    internal static IEnumerable<Step> Leave<T>() where T : UI_Window
    {
        yield return new("the world again", static () =>
        {
            if (!CoreWindowManager.GetWindow<T>().Exists())
                return true;
            if (KeysWork)
                Tap(Key.Escape, FramesPerPopup);
            return false;
        });
        yield return VisitorLegs.KeysOfTheWorld;
    }

    private static void Tap(Key key, int frames)
    {
        if (Clock.FrameCount < _nextKey)
            return;
        _nextKey = Clock.FrameCount + frames;
        Hand.Hold(key);
        Hand.LetGo(key);
    }

    /// <summary>Whether a control is selected. If not, presses the arrow key that leads there.</summary>
    private static bool Reaches(Widget? goal)
    {
        if (goal.OrNull() is not { IsOn: true, CanBeUsed: true })
            return false;
        if (ReferenceEquals(Focus.Selected, goal!.SceneObject))
            return KeysWork;
        if (FindArrow(goal) is { } arrow)
            Tap(arrow, FramesPerKey);
        return false;
    }

    /// <summary>The first arrow key on the shortest way to a control. Null if no way leads there.</summary>
    private static Key? FindArrow(Widget goal)
    {
        if (Focus.Selected.OrNull()?.Get<Widget>() is not { } start)
            return Key.DownArrow;
        var ways = new Queue<(Widget At, Key? First)>([(start, null)]);
        var seen = new HashSet<Widget> { start };
        while (ways.TryDequeue(out var way))
        {
            foreach (var (direction, key) in _arrows)
            {
                // In a text field, these keys move the cursor.
                if (way.At is InputField && direction is MoveDirection.Left or MoveDirection.Right)
                    continue;
                if (way.At.FindNeighbour(direction) is not { } next || !seen.Add(next))
                    continue;
                if (next == goal)
                    return way.First ?? key;
                ways.Enqueue((next, way.First ?? key));
            }
        }
        return null;
    }
}
