/// <summary>
/// The position and size of a window's visible part, which players can move and resize. Both are stored. When the game's window changes its size,
/// the part keeps its place on the screen: a corner stays that corner, and the middle stays the middle.
/// </summary>
/// <param name="body">The visible part.</param>
/// <param name="area">The part of the screen that the body can't leave.</param>
/// <param name="key">Position, size and area are stored under names that begin with this.</param>
internal sealed class WindowPlace(Rect body, Rect area, string key)
{
    /// <summary>The size of the area for which the body has its place.</summary>
    private Vector2 _placedIn;

    /// <summary>Does nothing while the window opens or closes, because position and size are changing then.</summary>
    /// <param name="suffix">Tells several places of the same window apart.</param>
    public void Save(string suffix)
    {
        if (body.LocalScale != Vector3.One)
            return;
        LocalSaveManager.instance.SetVector3($"{key}Position{suffix}", body.LocalPosition, true);
        LocalSaveManager.instance.SetVector3($"{key}Size{suffix}", new Vector3(body.Size, 0), true);
        LocalSaveManager.instance.SetVector3($"{key}Area{suffix}", new Vector3(_placedIn, 0), true);
    }

    /// <summary>Finds the stored place. The body doesn't move there yet.</summary>
    public (Vector3 Position, Vector2 Size) Load(string suffix, Vector3 usualPosition, Vector2 usualSize)
    {
        var size = Read("Size", usualSize);
        var position = LocalSaveManager.instance.GetVector3($"{key}Position{suffix}", usualPosition, true) with { Z = 0 };
        _placedIn = Read("Area", area.Size);
        return (Follow(position, size), size);

        Vector2 Read(string name, Vector2 usual)
        {
            var stored = LocalSaveManager.instance.GetVector3($"{key}{name}{suffix}", new Vector3(usual, 0), true);
            return new Vector2(stored.X, stored.Y);
        }
    }

    /// <summary>Moves the body after the game's window has got a new size.</summary>
    public void FollowScreen() => body.LocalPosition = Follow(body.LocalPosition, body.Size);

    private Vector3 Follow(Vector3 position, Vector2 size)
    {
        var parent = body.ParentRect!;
        var middle = parent.AreaOf(area).Center;
        // Positions count from the parent, which may itself keep to an edge of the screen.
        var formerMiddle = middle + ((parent.AnchorMin + parent.AnchorMax) / 2 - new Vector2(0.5f)) * (area.Size - _placedIn);
        for (int axis = 0; axis < 2; axis++)
        {
            float before = _placedIn[axis] - size[axis], now = area.Size[axis] - size[axis];
            // A body that filled the area was at both edges. It goes back to the lower left, where chats first stand.
            float lean = before > 1 ? (position[axis] - formerMiddle[axis]) / before : -0.5f;
            if (now > 0)
                position[axis] = middle[axis] + lean * now;
        }
        _placedIn = area.Size;
        return position;
    }
}
