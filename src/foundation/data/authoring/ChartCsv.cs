/*
 * Turns definitions into a comma-separated table, and splits such a table into cells again. Write
 * collects the columns from the fields of the definitions, tells the fields about the export and
 * formats the values with Cell. To read, call Split first for the headers and raw lines, then
 * ReadLine with those headers for one line at a time. Both readers rely on the quoting of Cell: a
 * double quote just opens or closes a quoted stretch, so it can't be part of a value.
 */
using System.Globalization;

/// <summary>
/// Writes and reads tables for translators and spreadsheets. Fields say in their attributes which column they belong to. Double quotes inside
/// a cell are written as backticks.
/// </summary>
internal static class ChartCsv
{
    private const string Id = "DefID", Name = "DefName";

    internal static string Write(IEnumerable<PropertyEditor.DefEntry> entries)
    {
        var columns = new List<string> { Id, Name };
        // One string field is enough to make its column text. The cells of that column are then
        // quoted in all rows, even the empty ones.
        var isText = new HashSet<string>(columns);
        var rows = new List<Dictionary<string, string>>();
        foreach (var entry in entries.ToList())
        {
            // The texts are taken here, before OnExportAsCSV can change the fields further down,
            // so the table shows the values from before that change.
            var fields = entry.Components.SelectMany(static component => component.FieldAttributes().Select(static field => Describe(field)))
                .ToList();
            // One field that refuses the export keeps its whole definition out, and then
            // OnExportAsCSV isn't called for it either.
            if (!fields.TrueForAll(static field => field.IsAllowed))
                continue;
            var row = new Dictionary<string, string> { [Id] = entry.defID, [Name] = entry.DefName };
            foreach (var (header, text, isQuoted, _) in fields.Where(static field => field.Header.Length > 0))
            {
                if (!columns.Contains(header))
                    columns.Add(header);
                if (isQuoted)
                    isText.Add(header);
                row[header] = text;
            }
            // The export can change a field, such as the mark of texts that wait for a translation.
            if (entry.Components.SelectMany(static component => component.FieldAttributes())
                .Aggregate(false, static (changed, field) => field.OnExportAsCSV() | changed))
                entry.IsDirty = true;
            // Id and name already make two, so a definition without exported fields gets no line.
            if (row.Count > 2)
                rows.Add(row);
        }
        var table = new StringBuilder().AppendJoin(',', columns).Append('\n');
        // A column may first turn up in a late row. Cells are therefore looked up only when all
        // columns are known, and gaps become empty cells.
        foreach (var row in rows)
            table.AppendJoin(',', columns.Select(column => Cell(row.GetValueOrDefault(column, ""), isText.Contains(column)))).Append('\n');
        return table.ToString();
    }

    private static (string Header, string Text, bool IsQuoted, bool IsAllowed) Describe(ChartDrawableFieldAttribute field) =>
        (field.CSVExportHeader, field.CSVExportHeader.Length > 0 ? Convert.ToString(field.Value, CultureInfo.InvariantCulture) ?? "" : "",
            field.FieldType == typeof(string), field.CSVAllowExport);

    /// <summary>
    /// For example, the text: say "hi", Bo becomes "say `hi`, Bo" with double quotes around it.
    /// </summary>
    private static string Cell(string text, bool isText)
    {
        text = text.Replace('"', '`');
        return isText || text.Contains(',') || text.Contains('\n') ? $"\"{text}\"" : text;
    }

    /// <summary>Splits a table into its headers and its lines. A line break between double quotes belongs to the cell.</summary>
    internal static (List<string>? Headers, List<string> Lines) Split(string table)
    {
        table = table.Replace("\r\n", "\n");
        var records = new List<string>();
        bool isQuoted = false;
        int start = 0;
        for (int i = 0; i < table.Length; i++)
        {
            // Flips at each double quote, so a line break counts as the end of a record only after
            // an even number of them.
            isQuoted ^= table[i] == '"';
            if (!isQuoted && table[i] == '\n')
            {
                records.Add(table[start..i]);
                start = i + 1;
            }
        }
        // A last line without a line break still counts, while a final line break adds no empty
        // record.
        if (start < table.Length)
            records.Add(table[start..]);
        return records.Count == 0 ? (null, []) : ([.. records[0].Split(',').Select(static header => header.Trim('"'))], records[1..]);
    }

    /// <exception cref="FormatException">The line has fewer cells than there are headers, or a header stands there twice.</exception>
    internal static Dictionary<string, string> ReadLine(List<string> headers, string line)
    {
        if (line.Length == 0)
            return [];
        var cells = new List<string>();
        var cell = new StringBuilder();
        bool isQuoted = false;
        foreach (char letter in line)
        {
            if (letter == '"')
                isQuoted = !isQuoted;
            else if (letter != ',' || isQuoted)
                cell.Append(letter == '`' ? '"' : letter);
            else
            {
                cells.Add(cell.ToString());
                cell.Clear();
            }
        }
        cells.Add(cell.ToString());
        if (cells.Count < headers.Count || headers.Distinct().Count() < headers.Count)
            throw new FormatException($"This line has {cells.Count} cells for {headers.Count} different headers: {line}");
        return headers.Select((header, i) => (header, cells[i])).ToDictionary(static pair => pair.header, static pair => pair.Item2);
    }
}
