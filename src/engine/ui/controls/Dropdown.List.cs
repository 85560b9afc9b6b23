/*
 * Opens and closes the list of a dropdown. Show builds a filled copy of the template, with a click
 * catcher behind it, then places it and fades it in. Hide and Choose both end in Close, which
 * drops the references and fades the copy out before destroying it. The list is open exactly as
 * long as _open refers to a living object, so a list that is fading out no longer counts.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class Dropdown
{
    private const int ListOrder = 30_000;
    private const float FadeSeconds = 0.12f;

    private SceneObject? _open, _catcher;
    private Routine? _opening;

    public bool IsOpen => _open.Exists();

    /// <summary>Covers everything behind the open list, so that a click beside the list closes it.</summary>
    private sealed class ClickCatcher : Behaviour, IPointerDown, IScroll
    {
        internal Dropdown? Owner;
        public void OnPointerDown(PointerEvent pointer) => Owner.OrNull()?.Hide();
        public void OnScroll(PointerEvent pointer) { }
    }

    /// <summary>Opens the list. It is a copy of the template, which itself stays inactive.</summary>
    [Callable]
    public void Show()
    {
        if (IsOpen || !IsOn || !CanBeUsed || _options.Count == 0)
            return;
        if (!_list.Exists() || !_item.Exists())
        {
            Log.Error($"{Path} has no list to open: set its list and the item inside", this);
            return;
        }
        var outermost = Rect.NearestCanvas!.Outermost;
        _catcher = new SceneObject("Beside the list", outermost.SceneObject, rect: true);
        ((Rect)_catcher.Transform).Fill();
        // One step below the list (29,999 against 30,000), so the list stays in front of the
        // catcher.
        _catcher.Add<Canvas>(canvas => (canvas.OwnOrder, canvas.Order) = (true, ListOrder - 1));
        _catcher.Add<HitArea>();
        _catcher.Add<ClickCatcher>().Owner = this;

        _open = _list.SceneObject.Copy(_list.SceneObject.Parent, active: false);
        _open.GetOrAdd<Canvas>().OwnOrder = true;
        _open.Get<Canvas>()!.Order = ListOrder;
        var group = _open.GetOrAdd<AlphaGroup>();
        // Searches the copy, not _item, which belongs to the template. The copy is still inactive
        // here, so inactive objects must be included.
        var template = _open.GetInChildren<DropdownItem>(inactive: true)!;
        for (int i = 0; i < _options.Count; i++)
        {
            // The copied template serves as the first row, so three options need only two more
            // copies.
            var row = i == 0 ? template : template.Copy(template.SceneObject.Parent);
            row.Name = $"Item {i}";
            row.Show(this, i, _options[i], i == _value);
        }
        _open.SetActive(true);
        Place((Rect)_open.Transform);
        group.Alpha = 0;
        _opening = StartRoutine(Fade(group, 1, null));

        var chosen = _open.GetAllInChildren<DropdownItem>()[_value];
        _open.GetInChildren<ScrollView>()?.Reveal(chosen.Rect);
        Focus.Select(chosen.SceneObject);
    }

    /// <summary>Shortens the list if its rows need less room, and opens it upward if there isn't enough room below.</summary>
    private static void Place(Rect list)
    {
        Layout.RebuildNow(list);
        if (list.SceneObject.GetInChildren<ScrollView>() is { Content: { } rows } view)
        {
            Layout.RebuildNow(rows);
            // A viewport of 200 with rows of 120 takes 80 off the list. Taller rows take off
            // nothing and are scrolled instead.
            list.Height -= MathF.Max(0, view.Viewport.Height - rows.Height);
        }
        Span<Vector3> corners = stackalloc Vector3[4];
        list.GetCorners(corners);
        var canvas = list.NearestCanvas!.Outermost.Rect;
        if (canvas.ToLocal(corners[0]).Y >= canvas.Area.Bottom)
            return;
        var place = list.Place;
        // Mirrors the list vertically around its parent: anchors from 0 to 0.25 become 0.75 to 1,
        // and a pivot of 1 becomes 0. Minimum and maximum trade places so that they stay in order.
        var (min, max, pivot) = (place.AnchorMin, place.AnchorMax, place.Pivot);
        (min.Y, max.Y, pivot.Y) = (1 - place.AnchorMax.Y, 1 - place.AnchorMin.Y, 1 - pivot.Y);
        list.Place = new RectPlace(min, max, pivot, place.AnchoredPosition with { Y = -place.AnchoredPosition.Y }, place.SizeOffset);
    }

    [Callable]
    public void Hide()
    {
        if (!IsOpen)
            return;
        Close(instant: !IsOn);
        if (IsOn)
            Focus.Select(SceneObject);
    }

    internal void Choose(int number)
    {
        // Closes first, so handlers of onChange already find the list closed and may open it
        // again.
        Hide();
        Value = number;
    }

    private void Close(bool instant)
    {
        _catcher.OrNull()?.Destroy();
        _catcher = null;
        // Otherwise a fade-in that is still running would pull the same alpha the other way.
        StopRoutine(_opening);
        if (!_open.Exists())
            return;
        var open = _open;
        // Cleared before the fade, so Show can open a new list while the old one disappears.
        _open = null;
        if (instant || open.Get<AlphaGroup>() is not { } group)
        {
            open.Destroy();
            return;
        }
        // The fading list must not take any more clicks.
        group.BlocksPointer = group.Interactable = false;
        StartRoutine(Fade(group, 0, open));
    }

    private static System.Collections.IEnumerator Fade(AlphaGroup group, float to, SceneObject? thenDestroy)
    {
        try
        {
            while (group.Exists() && group.Alpha != to)
            {
                // A full fade takes 0.12 seconds: frames of 0.03 seconds move alpha by 0.25 each.
                // Unscaled time keeps it independent of the game's speed.
                group.Alpha = Maths.MoveTowards(group.Alpha, to, Clock.UnscaledDeltaTime / FadeSeconds);
                yield return null;
            }
        }
        finally
        {
            // If the window closes during the fade, the list must go too. Otherwise it would still be there when the window opens again.
            thenDestroy.OrNull()?.Destroy();
        }
    }
}
