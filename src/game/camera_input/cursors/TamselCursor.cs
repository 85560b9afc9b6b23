/// <summary>
/// Shows one cursor over the world and another one over the interface. Only one such component can exist.
/// </summary>
[NotYetUsed("For scenes without managers. The game uses CursorManager.")]
public class TamselCursor : BehaviourBase
{
    private static TamselCursor? _instance;

    [Authored] private Texture? _cursor;
    [Authored] private Vector2 _cursorHotSpot = new(3, 3);
    [Authored] private Texture? _cursorClick;
    [Authored] private Vector2 _cursorClickHotSpot = new(8, 8);
    [Authored] private bool _override;
    [Authored] private Texture? _overrideCursor;
    [Authored] private Vector2 _overrideCursorHotSpot = new(8, 8);

    protected override void OnCreate()
    {
        // A second component takes its whole scene object with it, not just itself, and returns
        // before it can replace the first one.
        if (_instance.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        _instance = this;
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnDestroy()
    {
        // This also runs for a rejected duplicate, which must not clear the reference to the first
        // one.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    protected override void OnUpdate()
    {
        // The override wins over the interface, and the interface over the world. The choice is
        // made anew each frame, so the methods below only store values and take effect with the
        // next update.
        if (_override)
            Cursor.SetPicture(_overrideCursor, _overrideCursorHotSpot);
        else if (Pointers.IsOverAnything)
            Cursor.SetPicture(_cursorClick, _cursorClickHotSpot);
        else
            Cursor.SetPicture(_cursor, _cursorHotSpot);
    }

    public void SetOverrideCursor(Texture cursor, Vector2 hotSpot) => (_override, _overrideCursor, _overrideCursorHotSpot) = (true, cursor, hotSpot);

    public void ResetOverrideCursor()
    {
        // Without an active override, the authored picture and hotspot are kept. After one, they
        // are cleared and must be set again.
        if (_override)
            (_override, _overrideCursor, _overrideCursorHotSpot) = (false, null, Vector2.Zero);
    }
}
