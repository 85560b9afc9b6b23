namespace Kx.Debug;

/// <summary>
/// Counts new lines of the log while the developer console is closed, and opens it with a click. It can be dragged to any edge of the screen.
/// </summary>
public class DebugLogPopup : BehaviourBase, IPointerClick, IBeginDrag, IDrag, IEndDrag
{
    private const float SlideSeconds = 0.25f;

    [Authored] private DebugConsoleWindow _console;
    [Authored] private Graphic backgroundImage;
    [Authored] private AlphaGroup canvasGroup;
    [Authored] private Label newInfoCountText;
    [Authored] private Label newWarningCountText;
    [Authored] private Label newErrorCountText;
    [Authored] private Color alertColorInfo = new(0.25f, 0.5f, 1);
    [Authored] private Color alertColorWarning = new(1, 0.8f, 0.2f);
    [Authored] private Color alertColorError = new(1, 0.3f, 0.3f);

    private Color normalColor;
    private int newInfoCount, newWarningCount, newErrorCount;
    private bool isPopupBeingDragged;

    protected override void OnCreate()
    {
        base.OnCreate();
        normalColor = backgroundImage.Color;
    }

    public void Show()
    {
        (canvasGroup.Interactable, canvasGroup.BlocksPointer, canvasGroup.Alpha) = (true, true, 1);
        (newInfoCount, newWarningCount, newErrorCount) = (0, 0, 0);
        ShowCounts();
        backgroundImage.Color = normalColor;
        OnViewportDimensionsChanged();
    }

    public void Hide() => (canvasGroup.Interactable, canvasGroup.BlocksPointer, canvasGroup.Alpha) = (false, false, 0);

    /// <summary>Called after the counts have changed, but not for each line: there can be thousands a second.</summary>
    internal void ShowCounts()
    {
        newInfoCountText.Text = $"{newInfoCount}";
        newWarningCountText.Text = $"{newWarningCount}";
        newErrorCountText.Text = $"{newErrorCount}";
    }

    public void NewInfoLogArrived()
    {
        newInfoCount++;
        if (newWarningCount == 0 && newErrorCount == 0)
            backgroundImage.Color = alertColorInfo;
    }

    public void NewWarningLogArrived()
    {
        newWarningCount++;
        if (newErrorCount == 0)
            backgroundImage.Color = alertColorWarning;
    }

    public void NewErrorLogArrived()
    {
        newErrorCount++;
        backgroundImage.Color = alertColorError;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!isPopupBeingDragged)
            _console.Open();
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        isPopupBeingDragged = true;
        Tweens.Kill(Rect);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (Rect.ParentRect.OrNull() is { } screen && screen.PointAt(pointer.Position, pointer.Camera, out var point))
            Rect.AnchoredPosition = point - screen.Area.Center;
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        OnViewportDimensionsChanged();
        isPopupBeingDragged = false;
    }

    /// <summary>Slides to the nearest edge of the screen.</summary>
    public void OnViewportDimensionsChanged()
    {
        if (Rect.ParentRect.OrNull() is not { } screen)
            return;
        Tweens.Kill(Rect);
        Rect.TweenAnchoredPosition(AtEdge(Rect.AnchoredPosition, (screen.Size - Rect.Size) / 2), SlideSeconds).On(TweenTime.Unscaled);
    }

    /// <param name="reach">How far from the middle of the screen the popup can be.</param>
    internal static Vector2 AtEdge(Vector2 place, Vector2 reach)
    {
        reach = Vector2.Max(reach, Vector2.Zero);
        var left = reach - Vector2.Abs(place);
        var inside = Vector2.Clamp(place, -reach, reach);
        return left.X < left.Y ? inside with { X = place.X < 0 ? -reach.X : reach.X } : inside with { Y = place.Y < 0 ? -reach.Y : reach.Y };
    }
}
