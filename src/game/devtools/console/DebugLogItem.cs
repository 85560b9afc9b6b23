/*
 * Shows one entry in a row that the list view reuses for others. The list fills it with Show; a
 * click goes back to the list, which asks for HeightWhenOpen and decides whether the row opens.
 */
namespace Kx.Debug;

/// <summary>A row of the log.</summary>
public class DebugLogItem : BehaviourBase, IPointerClick
{
    private const float TextMargin = 10;

    [Authored] private DebugLogListView manager;
    [Authored] private DebugPanel _panel;
    [Authored] private Graphic imageComponent;
    [Authored] private Label logText;
    [Authored] private Graphic logTypeImage;
    [Authored] private SceneObject logCountParent;
    [Authored] private Label logCountText;
    [Authored] private SceneObject _copyBtn;
    [Authored] private Color _infoColor;
    [Authored] private Color _warningColor;
    [Authored] private Color _errorColor;

    private DebugLogEntry? logEntry;

    public int Index { get; private set; }

    internal void Show(DebugLogEntry entry, int index, bool isOpen, bool hasCount)
    {
        (logEntry, Index) = (entry, index);
        string text = isOpen ? entry.ToString() : entry.logString;
        // The list fills its visible rows again at each change, so a text that is still the same
        // isn't assigned again.
        if (logText.Text != text)
            logText.Text = text;
        logText.Wraps = isOpen;
        _copyBtn.SetActive(isOpen);
        logCountParent.SetActive(hasCount);
        if (hasCount)
            logCountText.Text = $"{entry.count}";
        logTypeImage.Color = entry.kind switch { DebugLogFilter.Info => _infoColor, DebugLogFilter.Warning => _warningColor, _ => _errorColor };
    }

    internal void SetColor(Color color) => imageComponent.Color = color;

    /// <summary>
    /// Measures the whole text at the label's present width, before the row is opened. Show must
    /// have run first, as it sets the entry.
    /// </summary>
    internal float HeightWhenOpen() => logText.PreferredSize(logEntry!.ToString(), logText.Rect.Width).Y + TextMargin;

    public void OnPointerClick(PointerEvent pointer)
    {
        // Without this the panel would go on scrolling to the end, away from the row that was
        // clicked.
        _panel.SetSnapToBottom(false);
        manager.OnLogItemClicked(this);
    }

    [Callable] public void BtnClicked_CopyContent() => Clipboard.Text = logEntry?.ToString() ?? "";
}
