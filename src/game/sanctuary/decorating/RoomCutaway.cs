/// <summary>
/// Hides the walls and the ceiling that stand between the decorating camera and the room, with the pictures on them. So the owner looks
/// into the room as into a doll's house.
/// </summary>
internal sealed class RoomCutaway
{
    /// <summary>Walls disappear a little before the camera reaches them.</summary>
    private const float Margin = 0.4f;

    private readonly List<Visual> _hidden = [];
    private SanctuaryIndoorRoom? _room;
    private SanctuaryIndoorRoom.Data[] _sides = [];
    private int _open;

    /// <summary>Call this when pictures have come or gone back to another wall. The next update hides those that are in the way now.</summary>
    internal void LookAgain() => _open = -1;

    /// <summary>Hides what is in the camera's way, and shows again what is not.</summary>
    /// <param name="room">The room that is decorated. Null shows everything.</param>
    /// <param name="eye">The place of the camera.</param>
    internal void Update(SanctuaryIndoorRoom? room, Vector3 eye)
    {
        bool isSame = ReferenceEquals(room, _room);
        if (!isSame)
            _sides = room.Exists() ? [room.frontData, room.backData, room.leftData, room.rightData, room.entryData] : [];
        int open = room.Exists() ? FindOpenSides(room, eye) : 0;
        if (isSame && open == _open)
            return;
        (_room, _open) = (room, open);
        foreach (var visual in _hidden)
            visual.OrNull()?.Enabled = true;
        _hidden.Clear();
        if (open == 0 || !room.Exists())
            return;
        for (int i = 0; i < _sides.Length; i++)
        {
            if ((open & 1 << i) != 0)
                HideSide(_sides[i]);
        }
        if ((open & 1 << _sides.Length) != 0 && room.mainCeiling.OrNull()?.SceneObject.Parent.OrNull() is { } main)
            Hide(main, room.mainFloor.OrNull()?.SceneObject);
    }

    /// <summary>One bit for each side behind which the camera is, and one for the ceiling.</summary>
    private int FindOpenSides(SanctuaryIndoorRoom room, Vector3 eye)
    {
        if (room.mainFloor.OrNull()?.Get<Visual>() is not { } floor || room.mainCeiling.OrNull()?.Get<Visual>() is not { } ceiling)
            return 0;
        var (middle, half) = (floor.Bounds.Center, floor.Bounds.Size / 2);
        int open = 0;
        for (int i = 0; i < _sides.Length; i++)
        {
            if (_sides[i].main.OrNull() is not { } side)
                continue;
            // Each side is built towards -z, and turned.
            var outward = Vector3.Transform(-Vector3.UnitZ, side.Rotation);
            if (Vector3.Dot(eye - middle, outward) > MathF.Abs(outward.X) * half.X + MathF.Abs(outward.Z) * half.Z - Margin)
                open |= 1 << i;
        }
        return eye.Y > ceiling.Bounds.Min.Y - Margin ? open | 1 << _sides.Length : open;
    }

    private void HideSide(SanctuaryIndoorRoom.Data side)
    {
        if (side.main.OrNull() is not { } main)
            return;
        Hide(main.SceneObject, null);
        foreach (var thing in SanctuaryController.instance.OrNull()?.sanctuaryObjectsInScene ?? [])
        {
            if (thing.OrNull() is { isWallObject: true } picture && picture.onSurface.OrNull()?.SceneObject.IsBelowOrSame(main.SceneObject) == true)
                Hide(picture.SceneObject, null);
        }
    }

    private void Hide(SceneObject part, SceneObject? except)
    {
        foreach (var visual in part.GetAllInChildren<Visual>(inactive: true))
        {
            if (!visual.Enabled || ReferenceEquals(visual.SceneObject, except))
                continue;
            visual.Enabled = false;
            _hidden.Add(visual);
        }
    }
}
