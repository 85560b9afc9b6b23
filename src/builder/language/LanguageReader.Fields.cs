/*
 * Turns attribute text and inner XML elements into typed field values for components, assets and
 * records. Fill finds the field for an attribute or child element and passes it to one of the two
 * Assign methods, which read plain text through ReadText and nested structure through ReadElement.
 * Both readers return marker objects in place of a value: _refused leaves the field as it was, and
 * _notYet makes Assign queue a second try in _lateReferences. Objects created on the way are
 * recorded in _made before they are filled, and the filling of a root asset waits in _fills.
 */
using System.Reflection;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reads the values of fields from attributes and inner elements.</summary>
internal sealed partial class LanguageReader
{
    /// <summary>Returned for a wrong value, after the error was reported.</summary>
    private static readonly object _refused = new();

    /// <summary>Returned for a reference to an id that is not known yet. It may stand further down in the file.</summary>
    private static readonly object _notYet = new();

    /// <summary>The value of fields that refer to no definition.</summary>
    private const string NoDefinition = "-1";

    /// <summary>
    /// The chart in which ReadText looks up the name after "@" in a LocalizedText.
    /// </summary>
    private const string TextChart = "Localization";

    /// <summary>Sets the fields of a component, asset or record from an element.</summary>
    private void Fill(object target, XElement element, Scope scope)
    {
        // Attributes are handled before child elements. If both name the same field, the element
        // is written second and wins, unless the attribute's value had to wait in _lateReferences.
        var table = FieldTable.Of(target.GetType());
        foreach (var attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            // A real field goes before the special names below. Without such a field, "id" is let
            // through on any target, "enabled" on components, and "name" and "bundle" on assets;
            // anything else is reported as unknown.
            if (table.FindLoosely(name) is { } field)
                Assign(target, field, attribute.Value, attribute, scope);
            else if (!(name == "id" || name == "enabled" && target is Component || name is "name" or "bundle" && target is Asset))
                Error(attribute, scope, NoFieldMessage(target.GetType(), name));
        }
        foreach (var child in Elements(element, scope))
        {
            if (table.FindLoosely(child.Name.LocalName) is { } field)
                Assign(target, field, child, scope);
            else
                Error(child, scope, NoFieldMessage(target.GetType(), child.Name.LocalName));
        }
    }

    private static string NoFieldMessage(Type type, string name)
    {
        var fields = FieldTable.Of(type).Fields;
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase;
        // Looks past the field table, so that a field that exists but is closed to content gets
        // its reason instead of "has no field". Reflection does not return private fields of base
        // classes here, so those get the general message.
        if (type.GetField(name, any) is { } closed)
        {
            string reason = closed.IsPublic ? $"its type {closed.FieldType.Name} is not [Authored]" : "it is private and not marked [Authored]";
            return $"{type.Name}.{closed.Name} cannot be set by content: {reason}.";
        }
        return $"{type.Name} has no field \"{name}\".{Hints.For(name, fields.Select(field => field.Name.TrimStart('_')), "It has:")}";
    }

    /// <summary>
    /// Reads the text and stores the result at once, or queues the whole reading if it names an
    /// unknown id. A refused value leaves the field untouched, because the error was reported where
    /// it was found.
    /// </summary>
    private void Assign(object target, Field field, string text, XObject at, Scope scope)
    {
        object? value = ReadText(field.Kind, text, at, scope, field);
        if (ReferenceEquals(value, _notYet))
        {
            // A struct target is a boxed copy that its owner stores after filling. A late write
            // would change just the box and not the stored value, so an unknown id is an error at
            // once.
            if (target is ValueType)
                Error(at, scope, scope.WhyNot(text.TrimStart('#')));
            else
                _lateReferences.Add(() =>
                {
                    // Reads the text again from the start, now with more ids in the scope. A
                    // second _notYet is final and becomes an error.
                    object? late = ReadText(field.Kind, text, at, scope, field);
                    // The text can be a list, so the message is about the first id that is still
                    // unknown: for "#Door #Lamp" with Door known, it explains Lamp.
                    if (ReferenceEquals(late, _notYet))
                        Error(at, scope, scope.WhyNot(text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
                            .First(id => scope.Find(id.TrimStart('#')) is null).TrimStart('#')));
                    else if (!ReferenceEquals(late, _refused))
                        field.Set(target, late);
                });
        }
        else if (!ReferenceEquals(value, _refused))
            field.Set(target, value);
    }

    /// <summary>
    /// Tries the special forms from top to bottom and leaves the rest to the parser of the kind.
    /// The order matters: names of definitions must become ids before anything parses them. The
    /// result is a value, _refused or _notYet. List items and the text of records come without a
    /// field, so checks that depend on field attributes or limits do not apply to them.
    /// </summary>
    private object? ReadText(FieldKind kind, string text, XObject at, Scope scope, Field? field = null)
    {
        var target = field?.Info.GetCustomAttribute<ChartDefAttribute>();
        if (target is not null || kind.Type == typeof(ChartDef) || kind.Type == typeof(ChartDefList))
        {
            if (ReadDefinitions(text, target, at, scope) is not { } ids)
                return _refused;
            // From here on the text reads as if the author had written ids: if Sand has the id 12
            // and Clay 15, "Sand, Clay" goes on as "12 15".
            text = ids;
        }
        // The length test protects text[1]. A lone "@", or "@" before a space or sign, is not
        // taken as a name and stays as it is.
        if (kind.Type == typeof(LocalizedText) && text.Length > 1 && text[0] == '@' && char.IsAsciiLetterOrDigit(text[1]))
        {
            if (ReadDefinition(text[1..].Trim(), TextChart, at, scope) is not { } id)
                return _refused;
            text = '@' + id;
        }
        // Text that begins with "#" skips the short form, so that it can still be resolved as an
        // id further down.
        if (!text.StartsWith('#') && ShortFormOf(kind) is { } form)
            return ReadShortForm(kind, form, text, at, scope);
        if (kind is IReferenceKind)
            return ReadReference(kind.Type, text.Trim(), at, scope);
        // The extension is kept beside the bytes in lower case, so "Intro.PNG" gives ".png".
        if (kind is MediaKind)
            return file.BytesBeside(text, at, scope) is { } bytes ? new Media(bytes, Path.GetExtension(text).ToLowerInvariant()) : _refused;
        // The text is a path here, and the field receives the content of that file. StreamReader
        // decodes it as UTF-8 unless a byte order mark says otherwise.
        if (field is not null && field.Info.IsDefined(typeof(SideFileAttribute), false))
            return file.BytesBeside(text, at, scope) is { } content ? new StreamReader(new MemoryStream(content)).ReadToEnd() : _refused;
        if (kind.Type.IsAssignableTo(typeof(WiredCalls)))
            return ReadWiring(kind.Type, text, at, scope);
        if (kind.Type.IsAssignableTo(typeof(IGraphValue)))
            return ReadGraphValue(kind.Type, text, at, scope);
        // "#Door" refers to the object with this id. But colours such as "#FF7A59" are values, and have none.
        if (kind is IRecordKind && !kind.Type.IsValueType && text.StartsWith('#'))
            return scope.Find(text[1..]) is not { } record ? _notYet
                : kind.Type.IsInstanceOfType(record) ? record
                : Refuse(at, scope, $"\"{text}\" is a {record.GetType().Name}, but a {kind.Type.Name} is asked for.");
        // A list of references is split into words in any case. A list of records is split just
        // when it begins with "#", because other text may be the written form of the records,
        // which the parser below handles.
        if (kind is ISequenceKind { Item: IReferenceKind or IRecordKind } list && (list.Item is IReferenceKind || text.StartsWith('#')))
            return ReadReferences(kind, list, text, at, scope);

        // Sound events are noted with their source and line, and the string is then read like any
        // other.
        if (kind.Type == typeof(string) && text.StartsWith("event:/", StringComparison.Ordinal))
            file.Sounds.Add(new BuiltName { id = text, source = scope.File.Source, line = XmlFile.LineOf(at) });

        // TryParse writes through a raw memory reference. A struct is parsed into its own box; a
        // class has no such memory yet, so the reference to it is stored in a Holder.
        object? box = kind.Type.IsValueType ? Activator.CreateInstance(kind.Type) : null;
        ref byte place = ref RawData.Of(box ??= new Holder());
        if (!kind.TryParse(ref place, text))
            return Refuse(at, scope, $"\"{Short(text)}\" is not {kind.Spelling}.{NameHint(kind.Type, text)}");
        object? value = kind.Get(ref place);
        // Limits are checked for fields of charts, after parsing, and the first broken one refuses
        // the value. The limit text is split at ", " so that its parts can be offered as
        // corrections.
        return _isChart && field is not null && FieldLimits.FindWrong(field, value).FirstOrDefault() is { } wrong
            ? Refuse(at, scope, $"{field.Name.TrimStart('_')} {wrong}.{Hints.For(wrong.Value, wrong.Limit.Split(", "))}") : value;
    }

    /// <summary>Turns a list of definitions, by name or id, into a list of ids. Null after a mistake.</summary>
    /// <param name="target">What the definitions must be. Null if all are allowed.</param>
    private string? ReadDefinitions(string text, ChartDefAttribute? target, XObject at, Scope scope)
    {
        // Empty text and text marked with "$", "@" or "#" is no list of names, so it passes
        // unchanged to the later steps of ReadText.
        if (text.Length == 0 || text[0] is '$' or '@' or '#')
            return text;
        // A "|" allows names with spaces: "Red Sand|Clay" is two names, while "Red Sand Clay" is
        // three.
        char[] gaps = text.Contains('|') ? ['|'] : [' ', ',', '\n', '\t'];
        var ids = new List<string>();
        foreach (string name in text.Split(gaps, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            // One bad name gives up the whole list, so names after it are not looked up.
            if (ReadDefinition(name, target?.TargetChartName ?? "", at, scope, target?.Needs?.Name ?? "") is not { } id)
                return null;
            ids.Add(id);
        }
        return string.Join(' ', ids);
    }

    /// <summary>Turns the name or id of a definition into its id. Null after a mistake.</summary>
    private string? ReadDefinition(string name, string chart, XObject at, Scope scope, string needs = "")
    {
        // "-1" and names made of digits are taken as ids without a lookup. Other names go through
        // IdOf with the chart, which is empty if no chart is prescribed.
        string? id = name == NoDefinition || name.All(char.IsAsciiDigit) ? name : file.IdOf(chart, name);
        if (id is null)
        {
            string place = chart.Length > 0 ? $"in chart \"{chart}\"" : "in any chart";
            string key = DefinitionNames.KeyOf(chart, name);
            // The two mistakes need different advice: an ambiguous name lists the places where it
            // is defined, a missing one gets suggestions of similar names.
            Error(at, scope, file.Definitions.IsAmbiguous(key)
                ? $"Several definitions are called \"{name}\" ({file.Definitions.PlacesOf(key)}): "
                    + $"rename one of them, or write {(chart.Length > 0 ? "the id" : "the chart too, \"Color/Sand\"")}."
                : $"There is no definition \"{name}\" {place}.{Hints.For(name, file.Definitions.NamesOf(chart))}");
        }
        else if (id != NoDefinition && (chart.Length == 0 || !_isChart))
            file.Named.Add(new BuiltName { chart = chart, id = id, needs = needs, source = scope.File.Source, line = XmlFile.LineOf(at) });
        // A found id has also been added to file.Named with its position, except for "-1" and for
        // ids with a prescribed chart while _isChart is set.
        return id;
    }

    /// <summary>Reads a value of a graph: "$name" for a variable, or the value itself.</summary>
    private object? ReadGraphValue(Type type, string text, XObject at, Scope scope)
    {
        var table = FieldTable.Of(type);
        var made = (IGraphValue)table.Create();
        if (text.StartsWith('$'))
        {
            // "$speed" stores the name "speed" and leaves _value as Create made it.
            made.Variable = text[1..].Trim();
            return made;
        }
        // The plain value is read as if it were written for the inner field, so the kind and
        // attributes of _value apply. Every IGraphValue type that gets here must have a field of
        // this name.
        var inner = table.Find("_value")!;
        object? value = ReadText(inner.Kind, text, at, scope, inner);
        // Markers are handed back instead of the new object, so that the outer Assign can report
        // or retry. A retry makes a new graph value.
        if (!ReferenceEquals(value, _refused) && !ReferenceEquals(value, _notYet))
            inner.Set(made, value);
        else
            return value;
        return made;
    }

    /// <summary>Memory for one reference, into which a value is parsed.</summary>
    private sealed class Holder
    {
        /// <summary>
        /// ReadText and MakeList treat RawData.Of(holder) as the place of this field. Keep it the
        /// sole field, or that place may no longer be Value.
        /// </summary>
        public object? Value;
    }

    /// <summary>
    /// Called after parsing failed, to suggest names close to what was written.
    /// </summary>
    private static string NameHint(Type type, string text)
    {
        if (type.IsEnum)
            return Hints.For(text, Enum.GetNames(type));
        // A mask can have several words, so the hint is for the first that is no layer. The
        // leading "-" is removed for this test: "-Ground" is judged as "Ground".
        if (type == typeof(LayerMask))
            return Hints.For(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).First(word => Layers.Index(word.TrimStart('-')) < 0),
                Enumerable.Range(0, 32).Select(Layers.Name));
        return "";
    }

    /// <summary>
    /// Reports and returns the marker in one expression, so that callers can refuse a value from
    /// inside a conditional.
    /// </summary>
    private object Refuse(XObject at, Scope scope, string message)
    {
        Error(at, scope, message);
        return _refused;
    }

    private object ReadReferences(FieldKind kind, ISequenceKind list, string text, XObject at, Scope scope)
    {
        var items = new List<object?>();
        foreach (string word in text.Split([' ', ',', '\n', '\t'], StringSplitOptions.RemoveEmptyEntries))
        {
            object? item = ReadText(list.Item, word, at, scope);
            // One marker decides for the whole list. With "#Door #Lamp" and Lamp unknown, nothing
            // is stored, and the later try reads both words again. This way a half-filled list
            // never reaches the field.
            if (ReferenceEquals(item, _refused) || ReferenceEquals(item, _notYet))
                return item!;
            items.Add(item);
        }
        return MakeList(kind, list, items);
    }

    /// <summary>
    /// Lets the sequence kind build its own collection type in the memory of a Holder. Value is
    /// expected to be set even if there are no items.
    /// </summary>
    private static object MakeList(FieldKind kind, ISequenceKind list, List<object?> items)
    {
        var holder = new Holder();
        list.Fill(ref RawData.Of(holder), items);
        return holder.Value!;
    }

    private void Assign(object target, Field field, XElement element, Scope scope)
    {
        // An element with nothing but text is treated like an attribute, including the wait for
        // ids that stand further down. Its indentation is removed first, since the text may span
        // lines.
        if (!element.Elements().Any() && !element.Attributes().Any())
        {
            Assign(target, field, Unindent(element.Value), element, scope);
            return;
        }
        // The present value is passed along so that a record is changed in place and keeps what
        // the element does not mention. For a struct, Set writes the filled box back. _notYet
        // cannot arrive here, because ReadItem and FillRecord turn it into an error.
        object? value = ReadElement(field.Kind, element, scope, field.Get(target));
        if (!ReferenceEquals(value, _refused))
            field.Set(target, value);
    }

    private object? ReadElement(FieldKind kind, XElement element, Scope scope, object? present)
    {
        // The new list replaces the present one. Refused items are left out and the others kept,
        // unlike in ReadReferences, where one refused word refuses the list.
        if (kind is ISequenceKind list)
            return MakeList(kind, list,
                [.. Elements(element, scope).Select(item => ReadItem(list.Item, item, scope)).Where(item => !ReferenceEquals(item, _refused))]);
        // <step><Wait seconds="1"/></step> names the class, <step seconds="1"/> takes the field's own.
        var inner = element.Elements().ToList();
        // A single child without attributes beside it is ambiguous. It names a class if the type
        // is abstract or a reference, or if the type has no field of that name: in
        // <step><seconds>1</seconds></step>, a field "seconds" makes it a value.
        bool namesClass = inner.Count == 1 && !element.Attributes().Any()
            && (kind.Type.IsAbstract || kind is IReferenceKind || FieldTable.Of(kind.Type).FindLoosely(inner[0].Name.LocalName) is null);
        if (namesClass)
            return ReadItem(kind, inner[0], scope);
        if (kind is IRecordKind records)
            return FillRecord(present ?? records.Fresh(), kind.Type, element, scope);
        return Refuse(element, scope, $"<{element.Name.LocalName}> is {kind.Spelling}: it has no attributes or elements.");
    }

    /// <summary>Reads one item of a list. Its element has the name of its class, or is called <c>Item</c>.</summary>
    private object? ReadItem(FieldKind kind, XElement element, Scope scope)
    {
        string name = element.Name.LocalName;
        if (kind is IRecordKind records)
        {
            // "Item" or the type's own name makes a fresh record of the asked type; another name
            // must be a class that fits it.
            if (name == "Item" || IsCalled(kind.Type, name))
                return FillRecord(records.Fresh(), kind.Type, element, scope);
            return FindClass(element, kind.Type, scope, $" A {kind.Type.Name} is asked for.") is { } type
                ? FillRecord(Make(type, element, scope), type, element, scope)
                : _refused;
        }
        // An element named after a class makes the asset right here, while <Item> holds text that
        // refers to one.
        if (kind is IReferenceKind && name != "Item")
            return MakeAsset(element, kind.Type, scope) is var asset && asset.Exists() ? asset : _refused;
        if (element.Elements().Any() || element.Attributes().Any())
            return Refuse(element, scope, $"<{name}> is {kind.Spelling}: write it between <{name}> and </{name}>.");
        object? value = ReadText(kind, element.Value.Trim(), element, scope);
        // The list is built now and cannot wait, so an id that stands further down is an error
        // here, although a plain field would accept it.
        return ReferenceEquals(value, _notYet) ? Refuse(element, scope, scope.WhyNot(element.Value.Trim().TrimStart('#'))) : value;
    }

    private object? FillRecord(object? record, Type type, XElement element, Scope scope)
    {
        // Fresh gives null for a type that it cannot choose a class for, and the author has to
        // name one.
        if (record is null)
            return Refuse(element, scope,
                $"{type.Name} has several kinds: name one of them.{Hints.For(element.Name.LocalName, ClassNames(type), "There are:")}");
        if (element.Attribute("id") is { } id && FieldTable.Of(record.GetType()).FindLoosely("id") is null)
            AddId(id, record, scope);
        // Noted before filling, so an outer record stands before the records inside it.
        _made.Add((record, element, scope));
        if (!element.HasElements && element.Value.Trim() is { Length: > 0 } text)
        {
            // Records that can be written as text in an attribute can also be written as text inside an element.
            object? parsed = ReadText(FieldKind.Of(type)!, text, element, scope);
            return ReferenceEquals(parsed, _notYet) ? Refuse(element, scope, scope.WhyNot(text.TrimStart('#'))) : parsed;
        }
        Fill(record, element, scope);
        // Runs when the fields are filled, but references queued in _lateReferences are still
        // missing at this point.
        FieldTable.Of(record.GetType()).AfterRead(record);
        return record;
    }

    /// <summary>Makes an asset that is written inside a field, or the asset of a whole data file.</summary>
    private Asset? MakeAsset(XElement element, Type asked, Scope scope)
    {
        // A field type unrelated to Asset, such as an interface that Asset does not implement,
        // would match no useful class, so the search widens to all assets. A base such as object
        // stays, and the next test still demands an Asset.
        if (!asked.IsAssignableTo(typeof(Asset)) && !asked.IsAssignableFrom(typeof(Asset)))
            asked = typeof(Asset);
        if (FindClass(element, asked, scope, "") is not { } type || !type.IsAssignableTo(typeof(Asset))
            || Make(type, element, scope) is not Asset asset)
            return null;
        _made.Add((asset, element, scope));
        // The attribute names the asset and registers it in the scope, unless the class has its
        // own "name" field, which Fill then sets.
        if (element.Attribute("name") is { } name && FieldTable.Of(type).FindLoosely("name") is null)
        {
            asset.Name = name.Value;
            scope.AddName(name.Value, asset);
        }
        if (element.Attribute("id") is { } id && FieldTable.Of(type).FindLoosely("id") is null)
            AddId(id, asset, scope);
        // An asset inside a field is made while fields are filled, so it is filled at once. The root waits until all objects are made.
        if (element.Parent is null)
            _fills.Add(() => Fill(asset, element, scope));
        else
            Fill(asset, element, scope);
        return asset;
    }

    private Type? FindClass(XElement element, Type asked, Scope scope, string expected)
    {
        string name = element.Name.LocalName;
        var type = TypeRegistry.Find(name);
        // The class must fit the asked type and be possible to create: not abstract, and without
        // open type parameters.
        if (type is not null && type.IsAssignableTo(asked) && !type.IsAbstract && !type.ContainsGenericParameters)
            return type;
        string problem = type is null ? $"There is no class \"{name}\"."
            : type.IsAbstract && type.IsAssignableTo(asked) ? $"{name} is only the base of other classes."
            : $"{name} cannot stand here.";
        // A hint with similar class names takes the place of the general text in expected.
        Error(element, scope, problem + (Hints.For(name, ClassNames(asked)) is { Length: > 0 } hint ? hint : expected));
        return null;
    }

    /// <summary>
    /// Names for hints. IsClass keeps interfaces and structs out.
    /// </summary>
    private static IEnumerable<string> ClassNames(Type asked) =>
        TypeRegistry.All.Where(type => type.IsAssignableTo(asked) && !type.IsAbstract && type.IsClass).Select(type => type.Name);

    /// <summary>
    /// The name of a generic type ends in a backtick and a number, which an XML name cannot
    /// contain, so "Range" matches "Range`1".
    /// </summary>
    private static bool IsCalled(Type type, string name) => type.Name == name || type.FullName == name
        || type.Name.StartsWith(name + '`', StringComparison.Ordinal);

    private object? Make(Type type, XElement element, Scope scope)
    {
        try
        {
            return FieldTable.Of(type).Create();
        }
        catch (Exception exception)
        {
            // Reflection wraps an error thrown by a constructor, so the inner exception is shown
            // if there is one.
            Error(element, scope, $"A {type.Name} cannot be made: {(exception.InnerException ?? exception).Message}");
            return null;
        }
    }

    /// <summary>Removes the indentation from a text that has several lines.</summary>
    private static string Unindent(string text)
    {
        string[] lines = text.ReplaceLineEndings("\n").Split('\n');
        if (lines.Length == 1)
            return text;
        // The first line follows the opening tag directly and says nothing about indentation, so
        // it is left out, as are blank lines. Lines indented by 4 and 6 give 4, and the second
        // keeps 2 spaces. With blank lines alone, the result is 0.
        int indent = lines.Skip(1).Where(line => line.Trim().Length > 0).Select(line => line.Length - line.TrimStart().Length)
            .DefaultIfEmpty(0).Min();
        // Lines no longer than the indentation become empty, which also protects the slice. The
        // last Trim removes the line breaks next to the tags.
        return string.Join('\n', lines.Select((line, i) => i == 0 ? line : line.Length > indent ? line[indent..].TrimEnd() : ""))
            .Trim('\n', ' ', '\t');
    }
}
