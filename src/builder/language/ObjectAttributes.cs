/*
 * Parses the attributes that belong to a scene object itself and applies them.
 * ObjectAttributes.Set handles the general ones and leaves those of a Rect, including its
 * position, to RectText.Set. Errors come back as text, since the place in the file is known only
 * to the caller, and null means success. RectText unpacks the stored place, changes one part and
 * packs it again. The order of calls therefore matters: margin works with the anchor and pivot of
 * that moment, and a later anchor can reset the size.
 */
using System.Globalization;
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>The attributes of <c>Object</c>, <c>Rect</c> and <c>Use</c> that set something of the object itself, not of a component.</summary>
internal static class ObjectAttributes
{
    /// <summary>
    /// The name "id" counts as known, but Set has no case for it, so callers must keep it out, as
    /// FindTarget does.
    /// </summary>
    private static readonly string[] _general = ["id", "name", "active", "layer", "tag", "static", "hidden", "position", "rotation", "scale"];
    private static readonly string[] _rect = ["anchor", "size", "pivot", "margin"];

    internal static IEnumerable<string> NamesFor(SceneObject target) => target.Transform is Rect ? _general.Concat(_rect) : _general;

    internal static bool IsKnown(SceneObject target, string name) => NamesFor(target).Contains(name);

    /// <returns>An error message, or null if the value was set.</returns>
    internal static string? Set(SceneObject target, string name, string text, IReadOnlyCollection<string> tags)
    {
        switch (name)
        {
            case "name":
                target.Name = text;
                return null;
            case "active":
                // Read returns null on success, and only then does ?? go on to Then, which runs
                // the setter. Bad text leaves the object as it was. The cases below work in the
                // same way.
                return Read(text, out bool active) ?? Then(() => target.SetActiveQuietly(active));
            case "static":
                return Read(text, out bool isStatic) ?? Then(() => target.IsStatic = isStatic);
            case "hidden":
                return Read(text, out bool hidden) ?? Then(() => target.IsHidden = hidden);
            case "tag":
                if (!tags.Contains(text))
                    return $"There is no tag \"{text}\": the project file lists them.{Hints.For(text, tags)}";
                target.Tag = text;
                return null;
            case "layer":
                // A negative index means an unknown layer. It is checked before the assignment, so
                // the old layer stays.
                int layer = Layers.Index(text);
                if (layer < 0)
                {
                    return $"There is no layer \"{text}\": the project file lists them."
                        + Hints.For(text, Enumerable.Range(0, 32).Select(Layers.Name));
                }
                target.Layer = layer;
                return null;
            case "rotation":
                return Read(text, out Quaternion rotation) ?? Then(() => target.Transform.LocalRotation = rotation);
            case "scale":
                return Read(text, out Vector3 scale) ?? Then(() => target.Transform.LocalScale = scale);
            // On a Rect this case doesn't apply, and position goes on to RectText, where it is
            // measured from the anchor.
            case "position" when target.Transform is not Rect:
                return Read(text, out Vector3 position) ?? Then(() => target.Transform.LocalPosition = position);
            default:
                // The cast relies on the caller having asked IsKnown, which accepts the names in
                // _rect only where the transform is a Rect.
                return RectText.Set((Rect)target.Transform, name, text);
        }
    }

    private static string? Then(Action set)
    {
        set();
        return null;
    }

    /// <summary>
    /// The parser writes straight into the storage of value through a byte reference, so the kind
    /// found for T must write exactly the layout of T. Use value only if the result is null.
    /// </summary>
    internal static string? Read<T>(string text, out T value) where T : struct
    {
        value = default;
        var kind = FieldKind.Of(typeof(T))!;
        return kind.TryParse(ref System.Runtime.CompilerServices.Unsafe.As<T, byte>(ref value), text) ? null : $"\"{text}\" is not {kind.Spelling}.";
    }
}

/// <summary>
/// Sets the place of an interface element: the edges to which it is anchored, its size and its distance from them. The pivot
/// stays in the middle unless it is given, so that elements grow and turn around their centre.
/// </summary>
internal static class RectText
{
    internal static string? Set(Rect rect, string name, string text)
    {
        var place = rect.Place;
        var (min, max, pivot, size) = (place.AnchorMin, place.AnchorMax, place.Pivot, place.SizeOffset);
        // Without the correction, position is the distance from the anchor to the point that
        // touches it, so the touching edge stays put when size or pivot change. Anchored left with
        // pivot 0.5, size 100 and a stored 60, it is 60 - 50 = 10. A new size of 200 then stores
        // 10 + 100 = 110, and the left edge is still at 10.
        var position = place.AnchoredPosition - Correction(min, max, pivot, size);
        switch (name)
        {
            case "anchor":
                var (oldMin, oldMax) = (min, max);
                if (!ReadAnchor(text, ref min, ref max))
                    return $"\"{text}\" is no anchor: write words such as fill, center, top left, fill top, or four shares such as 0 0 0.5 1.";
                // Going from center to fill sets both sizes to 0, and from fill to top left sets
                // both to 100. From left to right nothing is reset, as the axis is fixed before
                // and after.
                for (int axis = 0; axis < 2; axis++)
                {
                    // On a stretched axis the size is a difference to the parent's size, on others it is absolute. So it starts anew.
                    if ((min[axis] == max[axis]) != (oldMin[axis] == oldMax[axis]))
                        size[axis] = min[axis] == max[axis] ? 100 : 0;
                }
                break;
            case "pivot":
                if (ObjectAttributes.Read(text, out pivot) is { } wrongPivot)
                    return wrongPivot;
                break;
            case "size":
                if (ObjectAttributes.Read(text, out size) is { } wrongSize)
                    return wrongSize;
                break;
            case "position":
                if (ObjectAttributes.Read(text, out position) is { } wrongPosition)
                    return wrongPosition;
                break;
            case "margin":
                if (!ReadMargin(text, out var low, out var high))
                {
                    return $"\"{text}\" is no margin: write one number, two (left and right, top and bottom), "
                        + "or four (left, bottom, right, top).";
                }
                // Each axis is treated by its own anchor. A fixed axis takes the margin of the
                // nearer side, so anchored right with margin 8 gives position -8. One anchored
                // exactly in the middle ignores the margin.
                for (int axis = 0; axis < 2; axis++)
                {
                    if (min[axis] != max[axis])
                    {
                        // With low 10, high 30 and pivot 0.5 the size is -40 and the position 10 -
                        // 20 = -10: the element is 40 smaller than its parent and sits 10 left of
                        // the middle.
                        size[axis] = -low[axis] - high[axis];
                        position[axis] = low[axis] + size[axis] * pivot[axis];
                    }
                    else if (min[axis] != 0.5f)
                        position[axis] = min[axis] < 0.5f ? low[axis] : -high[axis];
                }
                break;
        }
        // The only write to the rectangle, so the early returns above leave it unchanged.
        rect.Place = new RectPlace(min, max, pivot, position + Correction(min, max, pivot, size), size);
        return null;
    }

    /// <summary>The distance from the point of the element that touches its anchor to its pivot. 0 on stretched axes.</summary>
    private static Vector2 Correction(Vector2 min, Vector2 max, Vector2 pivot, Vector2 size) =>
        new(min.X == max.X ? (pivot.X - min.X) * size.X : 0, min.Y == max.Y ? (pivot.Y - min.Y) * size.Y : 0);

    private static bool ReadAnchor(string text, ref Vector2 min, ref Vector2 max)
    {
        string[] words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        // Four numbers are the lower corner and then the upper one: "0 0 0.5 1" covers the left
        // half in full height.
        if (words.Length == 4 && words.All(word => float.TryParse(word, CultureInfo.InvariantCulture, out _)))
        {
            float[] shares = [.. words.Select(word => float.Parse(word, CultureInfo.InvariantCulture))];
            (min, max) = (new Vector2(shares[0], shares[1]), new Vector2(shares[2], shares[3]));
            return true;
        }
        // Words start from fill or the centre, wherever "fill" stands, and then override single
        // axes. "fill top" gives X from 0 to 1 with Y at 1, and "left" alone keeps Y at 0.5. If
        // two words set the same axis, the last one wins.
        var (low, high) = words.Contains("fill") ? (Vector2.Zero, Vector2.One) : (new Vector2(0.5f), new Vector2(0.5f));
        foreach (string word in words)
        {
            switch (word)
            {
                case "left": low.X = high.X = 0; break;
                case "right": low.X = high.X = 1; break;
                case "bottom": low.Y = high.Y = 0; break;
                case "top": low.Y = high.Y = 1; break;
                case "fill-x": (low.X, high.X) = (0, 1); break;
                case "fill-y": (low.Y, high.Y) = (0, 1); break;
                case "fill" or "center": break;
                default: return false;
            }
        }
        (min, max) = (low, high);
        // Empty text runs through the loop without a word and is refused here.
        return words.Length > 0;
    }

    /// <summary>
    /// Four numbers go left, bottom, right, top, so low takes the first two and high the last two.
    /// A word that is no number becomes NaN.
    /// </summary>
    private static bool ReadMargin(string text, out Vector2 low, out Vector2 high)
    {
        float[] numbers = [.. text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
            .Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : float.NaN)];
        (low, high) = numbers switch
        {
            [var all] => (new Vector2(all), new Vector2(all)),
            [var x, var y] => (new Vector2(x, y), new Vector2(x, y)),
            [var left, var bottom, var right, var top] => (new Vector2(left, bottom), new Vector2(right, top)),
            _ => (new Vector2(float.NaN), default),
        };
        // Contains finds NaN because it compares with Equals, where == would not. No numbers,
        // three, or more than four are refused as well.
        return !numbers.Contains(float.NaN) && numbers.Length is 1 or 2 or 4;
    }
}
