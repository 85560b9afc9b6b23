/// <summary>
/// Reads and writes a chart's row as a line of text with commas between the cells. A cell that contains commas stands in double
/// quotes. Double quotes inside a cell are stored as backticks, so no cell can hold a real backtick.
/// </summary>
public static class ChartRow
{
    [ThreadStatic] private static StringBuilder? _cell;

    /// <summary>Appends the cells to a list. If the closing quote is missing, the last cell is incomplete and left out.</summary>
    public static void Read(string line, List<string> cells)
    {
        var cell = _cell ??= new StringBuilder();
        cell.Clear();
        bool quoted = false;
        for (int i = 0; i < line.Length; i++)
        {
            // Copy everything up to the next special character at once: faster than one by one.
            int plain = line.AsSpan(i).IndexOfAny('"', '`', ',');
            if (plain != 0)
            {
                int end = plain < 0 ? line.Length : i + plain;
                cell.Append(line, i, end - i);
                i = end;
                if (i == line.Length)
                    break;
            }
            if (line[i] == '"')
                quoted = !quoted;
            else if (line[i] == '`' || quoted)
                cell.Append(line[i] == '`' ? '"' : ',');
            else
                Take();
        }
        if (!quoted)
            Take();

        void Take()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }
    }

    /// <exception cref="ArgumentException">A cell holds a backtick.</exception>
    public static string Write(IEnumerable<string> cells) => string.Join(',', cells.Select(Write));

    private static string Write(string cell)
    {
        if (cell.Contains('`'))
            throw new ArgumentException($"\"{cell}\" holds a backtick, which a chart cannot: use another mark.");
        cell = cell.Replace('"', '`');
        return cell.Contains(',') ? $"\"{cell}\"" : cell;
    }
}
