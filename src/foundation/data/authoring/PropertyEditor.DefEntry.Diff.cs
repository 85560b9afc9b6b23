/*
 * Describes as coloured lines how an entry differs from its state on the service. Compare rebuilds
 * that state as a temporary entry from OriginalDataJSON, matches the components of both by class,
 * and passes the JSON of those that differ to LineDiff. Its local functions append to one shared
 * text, and CachedDiffText keeps the result. Further columns are compared apart from this, at each
 * read of ColumnDiffText.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

// Compares an entry with its state on the service.
public static partial class PropertyEditor
{
    /// <summary>Finds blanks outside of texts.</summary>
    [GeneratedRegex("""("[^"\\]*(?:\\.[^"\\]*)*")|\s+""")] private static partial Regex Blanks { get; }

    public partial class DefEntry
    {
        /// <summary>
        /// Null means not compared yet. An empty text is a result too, and is kept like the others.
        /// </summary>
        private string? _cachedDiffText;

        /// <summary>What sending the entry would change, as coloured lines. Empty if nothing.</summary>
        public string CachedDiffText => _cachedDiffText ??= Compare();

        /// <summary>
        /// Reading the diff has side effects: it can rewrite the DataJSON of this entry, and it
        /// calls CompareFields on the components.
        /// </summary>
        private string Compare()
        {
            // In another format, fields that this version of the game doesn't know would get lost.
            if (FormatMode || !IsWrongFormat)
                RebuildDataJSON();
            var text = new StringBuilder();
            // Never added to the chart, so its made-up id can't be found there.
            var before = new DefEntry(parentChart, "-1", "Temp") { _dataJSON = OriginalDataJSON };
            before.RebuildFromDataJSON();
            foreach (var component in _components)
            {
                // Runs before the check for deletion, so the fields are compared even if the text
                // will only say "Delete".
                if (before.GetDefEntryComponent(component.ComponentClass) is { } original)
                    component.CompareFields(original);
            }
            // A deletion hides all other changes, such as a new name.
            if (_markForDelete)
            {
                Add("Delete", "red");
                return End();
            }
            if (_defName != OriginalDefName)
                AddChange("DefName: ", OriginalDefName, _defName);
            if (WrittenFormatHash != OriginalTemplateFormatHash)
                AddChange($"Format Changed: {Template.attribute.label} ", OriginalTemplateFormatHash, WrittenFormatHash);
            foreach (var component in before._components.Where(component => GetDefEntryComponent(component.ComponentClass) is null))
                AddPart($"Removed Component: {component.ComponentClass}", "red");
            foreach (var component in _components.Where(component => before.GetDefEntryComponent(component.ComponentClass) is null))
                AddPart($"Added Component: {component.ComponentClass}", "lime");
            // Components that only one side has were listed above by class alone. Those on both
            // sides get their lines here, but only if their JSON differs.
            foreach (var component in _components)
            {
                if (before.GetDefEntryComponent(component.ComponentClass) is { } original && original.ComponentJSON != component.ComponentJSON)
                    AddLines(component, original);
            }
            return text.ToString();

            void Add(string line, string color) => DiffText.Add(text, line, color, false);

            // Closes a block with an empty line. Only the deletion uses the returned text.
            string End()
            {
                DiffText.Add(text, "", "", false);
                return text.ToString();
            }

            void AddPart(string line, string color)
            {
                Add(line, color);
                End();
            }

            // Renaming Sword to Axe gives "DefName: Sword" in red, "DefName: Axe" in lime, then
            // the empty line.
            void AddChange(string what, string was, string isNow)
            {
                Add(what + was, "red");
                AddPart(what + isNow, "lime");
            }

            void AddLines(DefEntryComponent component, DefEntryComponent original)
            {
                DiffText.Add(text, $"{GetChartDefComponent(component.ComponentClass)?.attribute.label ?? component.ComponentClass} Component:",
                    "white", true);
                // The first and the last line are the braces of the whole component.
                var lines = LineDiff.Compare(LinesOf(original.ComponentJSON), LinesOf(component.ComponentJSON));
                // Blank lines go first, so that the two skipped lines really are the braces. This
                // needs JSON with each outer brace on a line of its own.
                foreach (var (line, kind) in lines.Where(static line => line.Text.Trim().Length > 0).Skip(1).SkipLast(1))
                {
                    Add(Tidy(line), kind switch
                    {
                        LineDiff.Kind.Deleted => "red",
                        LineDiff.Kind.Inserted => "lime",
                        LineDiff.Kind.Modified => "blue",
                        _ => "white",
                    });
                }
                End();
            }
        }

        /// <summary>
        /// Makes all line ends equal; otherwise texts with different ones would differ in each
        /// line.
        /// </summary>
        private static string[] LinesOf(string json) => json.ReplaceLineEndings("\n").Split('\n');

        private static string Tidy(string line)
        {
            // Quoted texts match as a whole and are put back by $1; for blanks that group is
            // empty, so they vanish. "name": "Big Axe" becomes "name":"Big Axe".
            line = Blanks.Replace(line, "$1");
            // A comma is cut only where the line splits into two pieces: "count":5, gives count
            // and 5, and loses it, while "name":"Axe", gives a third piece and keeps it. LineDiff
            // has seen the raw lines, so a line that only gained a comma is still blue.
            return line.Contains('"') && line.Contains(':') && line.Split(['"', ':'], StringSplitOptions.RemoveEmptyEntries).Length == 2
                ? line.TrimEnd(',') : line;
        }

        /// <summary>The further columns that were changed here, as coloured lines.</summary>
        public string ColumnDiffText
        {
            get
            {
                var text = new StringBuilder();
                // Goes by the original columns. A column that is missing now reads as null: it is
                // skipped if it was null before, and otherwise shows nothing after the equals
                // sign.
                foreach (var (name, was) in OriginalColumnData)
                {
                    var isNow = ColumnData.GetValueOrDefault(name);
                    if (JsonNode.DeepEquals(was, isNow))
                        continue;
                    DiffText.Add(text, $"Column: {name} = {was}", "red", false);
                    DiffText.Add(text, $"Column: {name} = {isNow}", "lime", false);
                }
                return text.ToString();
            }
        }
    }
}
