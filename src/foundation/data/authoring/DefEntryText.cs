/// <summary>Writes the components of a definition in the layout of the authoring tool, so that equal definitions have equal texts.</summary>
public static class DefEntryText
{
    /// <param name="formatHash">The <see cref="ChartTemplateBase.LocalFormatHash"/> of the template with which the components were written.</param>
    /// <param name="components">Their classes, whether they were added to those of the template, and their fields as JSON.</param>
    public static void Write(StringBuilder text, string templateClass, string formatHash,
        IReadOnlyList<(string Class, bool IsCustom, string Json)> components)
    {
        text.Clear();
        text.Append("{\n\t\"templateClass\":\"").Append(templateClass).Append("\",\n");
        text.Append("\t\"templateFormatHash\":\"").Append(formatHash).Append("\",\n");
        text.Append("\t\"components\": [\n");
        for (int i = 0; i < components.Count; i++)
        {
            var (name, isCustom, json) = components[i];
            text.Append("\t\t{\n\t\t\t\"componentClass\": \"").Append(name).Append("\",\n");
            if (isCustom)
                text.Append("\t\t\t\"componentIsCustom\": true,\n");
            text.Append("\t\t\t\"componentJSON\":\n");
            // Without an object the whole text could not be read again.
            foreach (var line in (json.Length > 0 ? json : "{}").AsSpan().EnumerateLines())
                text.Append("\t\t\t\t").Append(line).Append('\n');
            text.Append(i < components.Count - 1 ? "\t\t\t},\n" : "\t\t\t}\n");
        }
        text.Append("\t]\n}\n");
    }
}
