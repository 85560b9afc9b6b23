namespace Kx.Debug;

/// <summary>
/// Stands beside the scroll view of a <see cref="DebugPanel"/> and beside its scroll bar. The panel stops following new text while somebody
/// scrolls up, and follows it again at the end.
/// </summary>
public class DebugsOnScrollListener : BehaviourBase, IScroll, IBeginDrag, IEndDrag
{
    [Authored] private DebugPanel debugPanel;
    [Authored] private bool isScrollbar;

    private int _frames;

    public void OnScroll(PointerEvent pointer)
    {
        debugPanel.SetSnapToBottom(false);
        // The view has moved a few frames later.
        _frames = 20;
    }

    public void OnBeginDrag(PointerEvent pointer) => debugPanel.SetSnapToBottom(false);

    public void OnEndDrag(PointerEvent pointer) => debugPanel.SetSnapToBottom(isScrollbar && debugPanel.IsAtBottom);

    protected override void OnUpdate()
    {
        if (_frames > 0 && --_frames == 0)
            debugPanel.SetSnapToBottom(debugPanel.IsAtBottom);
    }
}
