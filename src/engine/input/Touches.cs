/*
 * Keeps one list entry for each touch and updates it as fingers go down, move and lift. BeginFrame
 * has to run before a frame's changes, because it drops the touches that ended and resets movement
 * and phase of the rest. Down, Move and Up return false if the finger's state doesn't allow the
 * change.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

public enum TouchPhase { Began, Moved, Still, Ended }

/// <param name="Finger">Counts from 0. A number is used again after its finger was lifted.</param>
/// <param name="Position">In points.</param>
/// <param name="Delta">The movement in this frame, in points.</param>
public readonly record struct Touch(int Finger, Vector2 Position, Vector2 Delta, TouchPhase Phase);

/// <summary>The fingers on the screen, in the order in which they touched it. Fingers lifted in this frame are still included.</summary>
public static class Touches
{
    private static readonly List<Touch> _touches = [];

    /// <summary>
    /// A view into the list's own memory, so don't keep it beyond the next change of the list.
    /// </summary>
    public static ReadOnlySpan<Touch> All => CollectionsMarshal.AsSpan(_touches);
    public static int Count => _touches.Count;

    internal static void BeginFrame()
    {
        // Runs backwards so that removing an entry doesn't skip the next one.
        for (int i = _touches.Count - 1; i >= 0; i--)
        {
            if (_touches[i].Phase == TouchPhase.Ended)
                _touches.RemoveAt(i);
            else
                _touches[i] = _touches[i] with { Delta = Vector2.Zero, Phase = TouchPhase.Still };
        }
    }

    internal static bool Down(int finger, Vector2 position)
    {
        if (Find(finger) >= 0)
            return false;
        _touches.Add(new Touch(finger, position, Vector2.Zero, TouchPhase.Began));
        return true;
    }

    internal static bool Move(int finger, Vector2 position)
    {
        int at = Find(finger);
        if (at < 0)
            return false;
        var touch = _touches[at];
        // Movements within a frame add up: from x 10 to 15 and then 22, Delta.X is 5, then 12.
        // Began outlasts them, so the start isn't missed.
        _touches[at] = touch with
        {
            Position = position,
            Delta = touch.Delta + position - touch.Position,
            Phase = touch.Phase == TouchPhase.Began ? TouchPhase.Began : TouchPhase.Moved,
        };
        return true;
    }

    internal static bool Up(int finger)
    {
        int at = Find(finger);
        if (at < 0)
            return false;
        // The entry stays until the next BeginFrame, so the frame can still see the end.
        _touches[at] = _touches[at] with { Phase = TouchPhase.Ended };
        return true;
    }

    internal static Vector2? PositionOf(int finger)
    {
        int at = Find(finger);
        return at < 0 ? null : _touches[at].Position;
    }

    internal static void Clear() => _touches.Clear();

    /// <summary>
    /// Skips ended touches. A number can thus be used again in the frame in which it was lifted,
    /// and both entries are then listed.
    /// </summary>
    private static int Find(int finger)
    {
        for (int i = 0; i < _touches.Count; i++)
        {
            if (_touches[i].Finger == finger && _touches[i].Phase != TouchPhase.Ended)
                return i;
        }
        return -1;
    }
}
