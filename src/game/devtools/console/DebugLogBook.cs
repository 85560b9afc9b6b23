/*
 * Stores each different line once and refers to it elsewhere by its position. Add appends the line
 * to collapsedLogEntries or raises the count of an equal one, notes the position in order of
 * arrival, and adds a row if filter, search and collapse allow it. A change to one of these three
 * builds the rows anew. Positions stay valid because entries are only appended, or cleared
 * together with the lists that point to them.
 */
namespace Kx.Debug;

/// <summary>The lines of the log that the developer console holds, and which of them it shows. Equal lines are kept once.</summary>
public sealed class DebugLogBook
{
    /// <summary>When there are more different lines, or more lines altogether, the book begins anew.</summary>
    private const int MostEntries = 1000, MostLines = 1_000_000;

    private readonly List<DebugLogEntry> collapsedLogEntries = new(128);
    private readonly Dictionary<DebugLogEntry, int> collapsedLogEntriesMap = new(128);
    /// <summary>
    /// One position in collapsedLogEntries for each line received. The lines A, B, A give the
    /// entries [A, B] and the positions [0, 1, 0]: three rows, or two with collapse on.
    /// </summary>
    private readonly List<int> uncollapsedLogEntriesIndices = [];
    private readonly List<int> indicesOfListEntriesToShow = [];

    private string _searchString = "";

    public DebugLogFilter logFilter { get; private set; } = DebugLogFilter.All;
    public bool isCollapseOn { get; private set; }
    public int infoEntryCount { get; private set; }
    public int warningEntryCount { get; private set; }
    public int errorEntryCount { get; private set; }

    /// <summary>How many rows the list has.</summary>
    public int Count => indicesOfListEntriesToShow.Count;

    public DebugLogEntry this[int row] => collapsedLogEntries[indicesOfListEntriesToShow[row]];

    /// <returns>True if the book has begun anew.</returns>
    public bool Add(string logString, string stackTrace, DebugLogFilter kind)
    {
        // Tested before the line is added, so the line that finds the book full becomes the first
        // of the new one. As the test is >, 1001 different lines fit.
        bool isFull = collapsedLogEntries.Count > MostEntries || uncollapsedLogEntriesIndices.Count > MostLines;
        if (isFull)
            Clear();
        var entry = new DebugLogEntry(logString, stackTrace, kind);
        bool isKnown = collapsedLogEntriesMap.TryGetValue(entry, out int index);
        if (isKnown)
        {
            entry = collapsedLogEntries[index];
            entry.count++;
        }
        else
        {
            index = collapsedLogEntries.Count;
            collapsedLogEntries.Add(entry);
            collapsedLogEntriesMap[entry] = index;
        }
        uncollapsedLogEntriesIndices.Add(index);
        // With collapse on, a known line that passes the filter has its row already, and only its
        // count grows.
        if (!(isKnown && isCollapseOn) && IsShown(entry))
            indicesOfListEntriesToShow.Add(index);
        switch (kind)
        {
            case DebugLogFilter.Info:
                infoEntryCount++;
                break;
            case DebugLogFilter.Warning:
                warningEntryCount++;
                break;
            default:
                errorEntryCount++;
                break;
        }
        return isFull;
    }

    private bool IsShown(DebugLogEntry entry) => (logFilter & entry.kind) != 0 && entry.Search(_searchString);

    /// <returns>False if longer words can't find more than before.</returns>
    public bool Search(string text)
    {
        // A line with the longer text contains the shorter one too: if "err" gave no rows, "error"
        // can't either, and the rows can stay as they are.
        bool isHopeless = Count == 0 && text.StartsWith(_searchString, StringComparison.Ordinal);
        _searchString = text;
        if (isHopeless)
            return false;
        FilterLogs();
        return true;
    }

    public void Toggle(DebugLogFilter kind)
    {
        // XOR flips just this bit: All (7) ^ Warning (2) is 5, which leaves Info and Error.
        logFilter ^= kind;
        FilterLogs();
    }

    public void ToggleCollapse()
    {
        isCollapseOn = !isCollapseOn;
        FilterLogs();
    }

    private void FilterLogs()
    {
        indicesOfListEntriesToShow.Clear();
        // Equal lines are searched once: there can be a million lines.
        bool[] isShown = [.. collapsedLogEntries.Select(IsShown)];
        int count = isCollapseOn ? collapsedLogEntries.Count : uncollapsedLogEntriesIndices.Count;
        for (int i = 0; i < count; i++)
        {
            int index = isCollapseOn ? i : uncollapsedLogEntriesIndices[i];
            if (isShown[index])
                indicesOfListEntriesToShow.Add(index);
        }
    }

    /// <summary>
    /// Filter, search text and collapse stay as they are, so new lines are picked by the same
    /// rules.
    /// </summary>
    public void Clear()
    {
        collapsedLogEntries.Clear();
        collapsedLogEntriesMap.Clear();
        uncollapsedLogEntriesIndices.Clear();
        indicesOfListEntriesToShow.Clear();
        (infoEntryCount, warningEntryCount, errorEntryCount) = (0, 0, 0);
    }
}
