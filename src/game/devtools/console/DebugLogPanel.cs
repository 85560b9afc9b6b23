/*
 * Carries lines from the game's log to the book and its list. Receive only puts them into a queue,
 * on whichever thread wrote them; OnLateUpdate moves them into the book, where ReceivedLog also
 * tells the popup about them while the console is closed. The texts and rows follow at most once
 * per SecondsBetweenChanges. Buttons and the search field change the book first and then call
 * ShowAgain, which brings the list in line with it.
 */
using System.Collections.Concurrent;

namespace Kx.Debug;

/// <summary>The tab with the log of the game: filters by kind, words to search, and equal lines in one row if wanted.</summary>
public class DebugLogPanel : DebugPanel
{
    /// <summary>Lines taken from the log in one frame. The others wait, so that a flood of them doesn't stop the game.</summary>
    private const int LinesPerFrame = 500, MostWaiting = 20_000;

    /// <summary>Nobody reads more than a few changes a second, and each costs the layout of all visible rows.</summary>
    private const float SecondsBetweenChanges = 0.1f;

    [Authored] private Graphic collapseButton;
    [Authored] private Graphic filterInfoButton;
    [Authored] private Graphic filterWarningButton;
    [Authored] private Graphic filterErrorButton;
    [Authored] private Color filterButtonsNormalColor;
    [Authored] private Color filterButtonsSelectedColor = Color.White;
    [Authored] private Label infoEntryCountText;
    [Authored] private Label warningEntryCountText;
    [Authored] private Label errorEntryCountText;
    [Authored] private DebugLogListView recycledListView;

    /// <summary>Other threads write to the log too.</summary>
    private readonly ConcurrentQueue<LogLine> _waiting = [];

    private readonly DebugLogBook _book = new();
    private double _lastChange;
    private bool _hasNews;

    protected override void OnEnable()
    {
        base.OnEnable();
        recycledListView.Show(_book);
        ShowFilters();
        // Lines are received only between OnEnable and OnDisable. The book and the queue outlive a
        // disabled panel, so earlier lines are still there afterwards.
        Log.Written += Receive;
        _inputField.onChange.Add(OnSearchUpdated);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Log.Written -= Receive;
        _inputField.onChange.Remove(OnSearchUpdated);
    }

    private void Receive(LogLine line)
    {
        // Further lines are dropped once the queue is full. At 500 lines a frame, 20,000 waiting
        // lines take 40 frames. Count and Enqueue are separate steps, so several threads at once
        // can go slightly past the limit.
        if (_waiting.Count < MostWaiting)
            _waiting.Enqueue(line);
    }

    protected override void OnConsoleShown()
    {
        base.OnConsoleShown();
        // While the console was closed, new lines went into the book but the list wasn't updated.
        recycledListView.Rebuild();
    }

    protected override void OnLateUpdate()
    {
        for (int count = 0; count < LinesPerFrame && _waiting.TryDequeue(out var line); count++)
        {
            ReceivedLog(line.Text, line.Stack ?? "", line.Kind);
            _hasNews = true;
        }
        // If it is too early, _hasNews stays true and a later frame shows the change, even if no
        // further line arrives. Unscaled time keeps this going while the game's time is slowed or
        // stopped.
        if (_hasNews && Clock.UnscaledTime - _lastChange >= SecondsBetweenChanges)
        {
            (_hasNews, _lastChange) = (false, Clock.UnscaledTime);
            ShowCounts();
            if (_isVisible)
                recycledListView.OnLogEntriesUpdated();
            else
                _console.DebugLogPopup.ShowCounts();
        }
        // Comes last, so that the base class scrolls to the end after the list has been given its
        // new height.
        base.OnLateUpdate();
    }

    private void ReceivedLog(string logString, string stackTrace, LogKind logType)
    {
        var kind = logType switch { LogKind.Info => DebugLogFilter.Info, LogKind.Warning => DebugLogFilter.Warning, _ => DebugLogFilter.Error };
        // After a new beginning the row numbers stand for other lines, so the open row must not
        // stay selected.
        if (_book.Add(logString, stackTrace, kind))
        {
            recycledListView.DeselectSelectedLogItem();
            snapToBottom = true;
        }
        if (_isVisible)
            return;
        if (kind == DebugLogFilter.Info)
            _console.DebugLogPopup.NewInfoLogArrived();
        else if (kind == DebugLogFilter.Warning)
            _console.DebugLogPopup.NewWarningLogArrived();
        else
            _console.DebugLogPopup.NewErrorLogArrived();
    }

    /// <summary>
    /// The totals include repeated lines and those that filter or search hide.
    /// </summary>
    private void ShowCounts()
    {
        infoEntryCountText.Text = $"{_book.infoEntryCount}";
        warningEntryCountText.Text = $"{_book.warningEntryCount}";
        errorEntryCountText.Text = $"{_book.errorEntryCount}";
    }

    private void ShowFilters()
    {
        Tint(collapseButton, _book.isCollapseOn);
        Tint(filterInfoButton, _book.logFilter.HasFlag(DebugLogFilter.Info));
        Tint(filterWarningButton, _book.logFilter.HasFlag(DebugLogFilter.Warning));
        Tint(filterErrorButton, _book.logFilter.HasFlag(DebugLogFilter.Error));
    }

    private void Tint(Graphic button, bool isOn) => button.Color = isOn ? filterButtonsSelectedColor : filterButtonsNormalColor;

    public void OnSearchUpdated(string inText)
    {
        // If the search can't find more, the list is empty already and stays so.
        if (_book.Search(inText))
            ShowAgain();
    }

    [Callable]
    public void CollapseButtonPressed()
    {
        _book.ToggleCollapse();
        snapToBottom = true;
        ShowAgain();
    }

    [Callable] public void FilterLogButtonPressed() => Toggle(DebugLogFilter.Info);
    [Callable] public void FilterWarningButtonPressed() => Toggle(DebugLogFilter.Warning);
    [Callable] public void FilterErrorButtonPressed() => Toggle(DebugLogFilter.Error);

    private void Toggle(DebugLogFilter kind)
    {
        _book.Toggle(kind);
        ShowAgain();
    }

    /// <summary>
    /// The selection is a row number, which means another line once the rows have changed, so it
    /// goes before Rebuild. The scroll position is checked last, because the list may have become
    /// shorter.
    /// </summary>
    private void ShowAgain()
    {
        ShowFilters();
        recycledListView.DeselectSelectedLogItem();
        recycledListView.Rebuild();
        ValidateScrollPosition();
    }

    /// <summary>
    /// Lines still in the queue aren't removed; they enter the empty book in the following frames.
    /// The counts are written at once, as OnLateUpdate does so only after new lines.
    /// </summary>
    public override void BtnClicked_Clear()
    {
        base.BtnClicked_Clear();
        _book.Clear();
        ShowCounts();
        ShowAgain();
    }
}
