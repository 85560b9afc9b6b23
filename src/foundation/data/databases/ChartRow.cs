/// <summary>
/// The line of text that holds one row: cells with commas between them. Commas inside double quotes belong to the cell, and a
/// backtick stands for a double quote, so no cell can hold a real backtick.
/// </summary>
public static class ChartRow
{
    [ThreadStatic] private static StringBuilder? _cell;

    /// <summary>Appends the cells to a list. A line that ends inside quotes is cut: its last cell is left out.</summary>
    public static void Read(string line, List<string> cells)
    {
        var cell = _cell ??= new StringBuilder();
        cell.Clear();
        bool quoted = false;
        for (int i = 0; i < line.Length; i++)
        {
            // Long stretches without a mark go over as they are.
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
