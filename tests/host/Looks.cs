/*
 * Collects the texts and controls under an element that can be seen, turns their places into
 * screen coordinates and describes each fault in a line of text. Faults first gathers the two
 * lists, and Measure already notes texts that don't fit their own rectangle. Then it checks each
 * place against the screen and each pair for overlap. Nothing is kept between calls, and an empty
 * result means that no fault was found.
 */
using System.Numerics;

namespace Tamsel.Tests;

/// <summary>Finds faults in the look of a window: texts that are cut off, texts and controls that overlap or leave the screen.</summary>
public static class Looks
{
    /// <summary>
    /// How far an edge may be off before it counts. Measure applies it in the label's own units,
    /// Holds and Compare in those of the screen.
    /// </summary>
    private const float Tolerance = 2;

    /// <summary>
    /// Place is in screen coordinates and already clipped by the lists around the object. Object is
    /// kept so that Compare can tell nesting from overlap.
    /// </summary>
    private sealed record Seen(SceneObject Object, Area Place, string What);

    /// <summary>
    /// Lists the faults of an element and everything in it. Run at least one frame after the last change, so that the layout is up to date.
    /// </summary>
    public static List<string> Faults(SceneObject root, Area screen)
    {
        var faults = new List<string>();
        var texts = new List<Seen>();
        foreach (var label in root.GetAllInChildren<Label>())
        {
            // The extent is still in the label's own coordinates. Labels with nothing but spaces
            // drop out here, so Measure can rely on a first character.
            if (label.IsOn && IsVisible(label.SceneObject) && label.Color.A > 0.02f && Extent(label) is { IsEmpty: false } extent)
                texts.Add(Measure(label, extent, faults));
        }
        var controls = new List<Seen>();
        foreach (var widget in root.GetAllInChildren<Widget>())
        {
            // Controls that fill the screen only catch clicks outside the window.
            if (widget.IsOn && IsVisible(widget.SceneObject)
                && Clipped(widget.SceneObject, OnScreen(widget.Rect, widget.Rect.Area)) is { IsEmpty: false } place
                && !Holds(place, screen))
                controls.Add(new Seen(widget.SceneObject, place, PathOf(widget.SceneObject)));
        }
        foreach (var seen in texts.Concat(controls))
        {
            if (!Holds(screen, seen.Place))
                faults.Add($"{seen.What} leaves the screen: {seen.Place}");
        }
        // Starting the inner loop at i + 1 compares each pair once and no text with itself: three
        // texts give 0-1, 0-2 and 1-2.
        for (int i = 0; i < texts.Count; i++)
        {
            for (int k = i + 1; k < texts.Count; k++)
                Compare(texts[i], texts[k], faults);
            foreach (var control in controls)
                Compare(texts[i], control, faults);
        }
        for (int i = 0; i < controls.Count; i++)
        {
            for (int k = i + 1; k < controls.Count; k++)
                Compare(controls[i], controls[k], faults);
        }
        return faults;
    }

    private static Seen Measure(Label label, Area extent, List<string> faults)
    {
        string what = $"\"{label.Text}\" ({PathOf(label.SceneObject)})";
        var room = label.Rect.Area;
        // The height of the first character serves as the line height. A third of it is allowed as
        // excess: with 30, a text may be 10 higher than its room.
        float line = label.Info.Characters[0].Top - label.Info.Characters[0].Bottom;
        // Labels that show their overflow or size themselves are judged by their drawn letters
        // below instead.
        bool isCut = label.Overflow != TextOverflow.Show && !label.AutoSize && label.PreferredSize(label.Rect.Size.X) is var wanted
            && (wanted.X > room.Width + Tolerance || wanted.Y > room.Height + line / 3);
        if (isCut)
            faults.Add($"{what} is cut short: it needs {label.PreferredSize(label.Rect.Size.X)} and has {room.Size}");
        else if (extent.Width > room.Width + Tolerance || extent.Height > room.Height + line / 3)
            faults.Add($"{what} does not fit: it takes {extent.Size} and has {room.Size}");
        return new Seen(label.SceneObject, Clipped(label.SceneObject, OnScreen(label.Rect, extent)), what);
    }

    /// <summary>
    /// An overlap must exceed the tolerance in both directions, so a strip 2 wide and 50 high
    /// passes. Nested objects may overlap, as a caption does with its button.
    /// </summary>
    private static void Compare(Seen a, Seen b, List<string> faults)
    {
        var shared = a.Place.Intersect(b.Place);
        if (shared.IsEmpty || shared.Width <= Tolerance || shared.Height <= Tolerance || IsWithin(a.Object, b.Object) || IsWithin(b.Object, a.Object))
            return;
        faults.Add($"{a.What} and {b.What} overlap by {shared.Size}");
    }


    private static Area Extent(Label label)
    {
        var info = label.Info;
        var extent = Area.Empty;
        foreach (ref readonly var letter in info.Characters.AsSpan(0, info.CharacterCount))
        {
            if (letter.Code > ' ')
                extent = new Area(Vector2.Min(extent.Min, new Vector2(letter.Left, letter.Bottom)),
                    Vector2.Max(extent.Max, new Vector2(letter.Right, letter.Top)));
        }
        return extent;
    }

    private static Area OnScreen(Rect rect, Area area)
    {
        var camera = rect.SceneObject.GetInParents<Canvas>()?.Camera;
        var (a, b) = (Place(area.Min), Place(area.Max));
        // Mirroring can swap the corners, so they are sorted again.
        return new Area(Vector2.Min(a, b), Vector2.Max(a, b));

        Vector2 Place(Vector2 corner)
        {
            var place = rect.ToWorld(new Vector3(corner, 0));
            if (camera.Exists())
                place = camera.WorldToScreen(place);
            return new Vector2(place.X, place.Y);
        }
    }

    /// <summary>The part of an area that is visible in the scrolled lists around it.</summary>
    private static Area Clipped(SceneObject element, Area place)
    {
        // Begins at the parent, so an element's own Clip doesn't cut it.
        for (var at = element.Parent; at.Exists() && !place.IsEmpty; at = at.Parent)
        {
            if (at.Get<Clip>() is not null)
                place = place.Intersect(OnScreen((Rect)at.Transform, ((Rect)at.Transform).Area));
        }
        return place;
    }

    private static bool Holds(Area outer, Area inner) => inner.Left >= outer.Left - Tolerance && inner.Bottom >= outer.Bottom - Tolerance
        && inner.Right <= outer.Right + Tolerance && inner.Top <= outer.Top + Tolerance;


    /// <summary>
    /// Alpha groups multiply up the hierarchy: 0.1 inside 0.1 gives 0.01, which counts as
    /// invisible.
    /// </summary>
    private static bool IsVisible(SceneObject element)
    {
        float alpha = 1;
        for (SceneObject? at = element; at.Exists(); at = at.Parent)
            alpha *= at.Get<AlphaGroup>()?.Alpha ?? 1;
        return alpha > 0.02f;
    }

    /// <summary>
    /// An object also counts as within itself, so a label and a widget on the same object don't
    /// clash.
    /// </summary>
    private static bool IsWithin(SceneObject element, SceneObject outer)
    {
        for (SceneObject? at = element; at.Exists(); at = at.Parent)
        {
            if (at == outer)
                return true;
        }
        return false;
    }

    private static string PathOf(SceneObject element) =>
        element.Parent.OrNull() is { Transform: Rect } parent ? $"{parent.Name}/{element.Name}" : element.Name;
}
