/// <summary>Changes the mouse cursor while it is over certain objects.</summary>
public class CursorManager : SingletonManagerBase<CursorManager>
{
    /// <summary>
    /// The numbers have gaps, so they are not positions in _mouseCursorTextures. RefreshCursor
    /// converts them with EnumValueToIndex before it reads the list.
    /// </summary>
    public enum MouseCursorType
    {
        Normal = 0,
        DraggableSize_Vertical = 10, DraggableSize_Horizontal = 11, DraggableSize_Diagonal = 12, DraggablePosition = 15,
        InputField = 20,
        SanctuaryCameraMove = 25, SanctuaryCameraRotate = 26, SanctuaryObjectMove = 27, SanctuaryObjectRotate = 28,
    }

    [Authored]
    public class MouseCursorTexture
    {
        public Texture? texture;

        /// <summary>The point of the picture that clicks, from the upper left corner.</summary>
        public Vector2 hotspot;
    }

    /// <summary>The pictures, one for each type.</summary>
    [Authored, EnumList(typeof(MouseCursorType))] private List<MouseCursorTexture> _mouseCursorTextures = [];

    /// <summary>
    /// Filled by RegisterCursorIcon. A hovered object without an entry here gets the system's
    /// cursor.
    /// </summary>
    private readonly Dictionary<SceneObject, MouseCursorType> _cursorIconLookup = [];

    /// <summary>The objects under the cursor. The first one decides.</summary>
    private readonly List<SceneObject> _hoveredObjectCandidates = [];

    public override void MStart()
    {
        base.MStart();
        // Gives films a picture from the start, because Show runs only once the hovered objects
        // change.
        ShowInFilms(null);
    }

    /// <summary>
    /// Registering the same object again replaces its type. The cursor itself is refreshed only
    /// when the hovered objects change.
    /// </summary>
    public void RegisterCursorIcon(SceneObject inMouseOverTarget, MouseCursorType inCursorType) =>
        _cursorIconLookup[inMouseOverTarget] = inCursorType;

    public void UnregisterCursorIcon(SceneObject inMouseOverTarget)
    {
        // An object that goes away while hovered must leave this list too, or it would stay a
        // candidate and could keep deciding the cursor.
        RemoveHoveredObject(inMouseOverTarget);
        _cursorIconLookup.Remove(inMouseOverTarget);
    }

    public void AddHoveredObject(SceneObject inMouseOverTarget)
    {
        // Objects can overlap. If A is hovered and B is entered, A's cursor stays; once A is
        // removed, B is first and its cursor appears.
        if (_hoveredObjectCandidates.AddIfAbsent(inMouseOverTarget))
            RefreshCursor();
    }

    public void RemoveHoveredObject(SceneObject inMouseOverTarget)
    {
        if (_hoveredObjectCandidates.Remove(inMouseOverTarget))
            RefreshCursor();
    }

    private void RefreshCursor()
    {
        // The count is tested first because the lookup reads element 0.
        if (_hoveredObjectCandidates.Count == 0 || !_cursorIconLookup.TryGetValue(_hoveredObjectCandidates[0], out var type))
        {
            Show(null);
            return;
        }
        // A type that has no entry in the authored list ends in the error below and the system's
        // cursor.
        int index = EnumListAttribute.EnumValueToIndex(type);
        if (index >= 0 && index < _mouseCursorTextures.Count)
        {
            Show(_mouseCursorTextures[index]);
            return;
        }
        LogError($"Missing Mouse Texture for type {type}");
        Show(null);
    }

    private void Show(MouseCursorTexture? cursor)
    {
        // An entry without a texture counts like no entry: the system's cursor is set, and films
        // get their own fallback.
        if (cursor?.texture.OrNull() is { } picture)
            Cursor.SetPicture(picture, cursor.hotspot);
        else
            Cursor.SetPicture(null);
        ShowInFilms(cursor);
    }

    /// <summary>Films can't show the system's own arrow. They get the normal picture instead.</summary>
    private void ShowInFilms(MouseCursorTexture? cursor)
    {
        // Falls back to entry 0, the picture for Normal. With an empty list, films get no picture
        // and a default hotspot.
        var shown = cursor?.texture.Exists() == true ? cursor : _mouseCursorTextures.Count > 0 ? _mouseCursorTextures[0] : null;
        Capture.SetCursor(CorePlatformManager.IsMobilePlatform() ? null : shown?.texture, shown?.hotspot ?? default);
    }
}
