/*
 * Builds records from one line of words, where ReadLine matches words to fields by the order that
 * the attribute lists, so reordering that list changes what existing content means.
 */
using System.Reflection;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reads records that are written in one line, such as "Ingredient_Wool 10", and lists of them with "|" in between.</summary>
internal sealed partial class LanguageReader
{
    /// <summary>
    /// For a list the attribute is looked up on the item type. Null means that there is no short
    /// form.
    /// </summary>
    private static ShortFormAttribute? ShortFormOf(FieldKind kind) =>
        (kind is ISequenceKind list ? list.Item : kind).Type.GetCustomAttribute<ShortFormAttribute>();

    private object ReadShortForm(FieldKind kind, ShortFormAttribute form, string text, XObject at, Scope scope)
    {
        if (kind is not ISequenceKind list)
            return ReadLine(kind, form, text, at, scope);
        // Empty text gives an empty list, but a piece of only blanks is kept and refused by
        // ReadLine. The lines are all read before the check, so one bad line doesn't hide the
        // next.
        var records = text.Split('|', StringSplitOptions.RemoveEmptyEntries)
            .Select(line => ReadLine(list.Item, form, line, at, scope)).ToList();
        return records.Contains(_refused) ? _refused : MakeList(kind, list, [.. records]);
    }

    private object ReadLine(FieldKind kind, ShortFormAttribute form, string text, XObject at, Scope scope)
    {
        string[] words = text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (words.Length == 0 || words.Length > form.Fields.Count)
            return Refuse(at, scope, $"\"{Short(text.Trim())}\" is not: {string.Join(", ", form.Fields)}. Write \"|\" between several.");
        var table = FieldTable.Of(kind.Type);
        object record = table.Create();
        // Zip stops at the last word, so trailing fields may be left out and keep what Create gave
        // them.
        foreach (var (name, word) in form.Fields.Zip(words))
        {
            var field = table.Find(name)!;
            object? value = ReadText(field.Kind, word, at, scope, field);
            if (ReferenceEquals(value, _refused))
                return _refused;
            field.Set(record, value);
        }
        return record;
    }
}
