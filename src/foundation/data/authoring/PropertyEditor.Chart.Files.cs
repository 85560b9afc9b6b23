using System.Text.Json;

// Takes definitions out of the tool as text, and brings changed ones back.
public static partial class PropertyEditor
{
    public partial class Chart
    {
        public string ExportAsJSON() => new ExportProject(parentProject, this).ToJSON(true);
        public string ExportAsCSV() => new ExportProject(parentProject, this).ToCSV();

        /// <summary>Changes the definitions that the text names. It never adds or deletes any.</summary>
        /// <returns>How many were changed.</returns>
        /// <exception cref="JsonException">The text is no export. Nothing was changed.</exception>
        public int ImportAsJSON(string text)
        {
            int count = 0;
            foreach (var def in new ExportProject(text).charts.Find(chart => chart.name == name)?.defs ?? [])
            {
                if (defEntries.FirstOrDefault(entry => entry.defID == def.defID) is not { } entry
                    || entry.DefName == def.defName && entry.DataJSON == def.dataJSON)
                    continue;
                string before = entry.DataJSON;
                WrongValue[] known = [.. entry.WrongValues];
                entry.DataJSON = def.dataJSON;
                bool isReadable = entry.RebuildFromDataJSON();
                var wrong = entry.WrongValues.Except(known).FirstOrDefault();
                if (wrong is not null)
                    LogError($"\"{def.defName}\" {wrong}");
                if (!isReadable || wrong is not null)
                {
                    // A damaged text must not delete what the definition has.
                    entry.DataJSON = before;
                    entry.RebuildFromDataJSON();
                    continue;
                }
                entry.DefName = def.defName;
                entry.IsDirty = true;
                count += CanBeSent(entry) ? 1 : 0;
            }
            return count;
        }

        /// <summary>Sets the fields that the table has a column for, such as translations.</summary>
        /// <returns>How many definitions were changed.</returns>
        /// <exception cref="FormatException">A line has too few cells. Those before it were read.</exception>
        public int ImportAsCSV(string text)
        {
            int count = 0;
            var (headers, lines) = ChartCsv.Split(text);
            foreach (string line in lines)
            {
                var cells = ChartCsv.ReadLine(headers!, line);
                if (cells.GetValueOrDefault("DefID") is not { Length: > 0 } id || GetDefEntry(id) is not { } entry)
                    continue;
                bool hasChanged = false;
                foreach (var field in entry.Components.SelectMany(static component => component.FieldAttributes()))
                {
                    if (field.CSVImportHeader.Length == 0 || !cells.TryGetValue(field.CSVImportHeader, out string? cell))
                        continue;
                    object? value = field.Value switch
                    {
                        bool => cell == "1" || cell.Equals("true", StringComparison.OrdinalIgnoreCase),
                        string => cell,
                        var other => other,
                    };
                    hasChanged |= !Equals(field.Value, value);
                    field.Value = value;
                }
                if (!hasChanged)
                    continue;
                entry.IsDirty = true;
                count += CanBeSent(entry) ? 1 : 0;
            }
            return count;
        }

        /// <summary>Changes of a definition in an older format only count after its repair.</summary>
        private static bool CanBeSent(DefEntry entry) => entry.IsDirty || !entry.IsWrongFormat;
    }
}
