namespace Tamsel.Engine;

/// <summary>A class as described in a stored file. Finds the class of the program that has the same name.</summary>
internal sealed class StoredClass(string name, (string Name, string Form)[] fields)
{
    private Type? _type;
    private bool _isMissing;

    internal bool Is(Type type) => ReferenceEquals(_type, type) || name == type.FullName;

    /// <summary>Finds the class. Null if it does not fit the type <paramref name="asked"/>: content can't create anything else.</summary>
    internal Type? Find(Type asked, string file)
    {
        if (_type is null && !_isMissing)
        {
            _type = asked.FullName == name ? asked : TypeRegistry.Find(name);
            if (_type is null)
            {
                _isMissing = true;
                Log.Error($"{file}: this program has no class \"{name}\". Its objects are left out.");
            }
        }
        if (_type is null || asked.IsAssignableFrom(_type) && !_type.IsAbstract)
            return _type;
        Log.Error($"{file}: a {asked.Name} is needed, but the file has a {_type.Name}. It is left out.");
        return null;
    }

    /// <summary>The fields in the order in which they are stored. Null where the program has no such field.</summary>
    internal Field?[] FieldsOf(Type type, string file)
    {
        var table = FieldTable.Of(type);
        var found = new Field?[fields.Length];
        for (int i = 0; i < fields.Length; i++)
        {
            var field = table.Find(fields[i].Name);
            if (field is not null && field.Kind.Form == fields[i].Form)
                found[i] = field;
            else
                Log.Warning($"{file}: {type.Name}.{fields[i].Name} has changed since the content was built and keeps its default. Build it again.");
        }
        return found;
    }
}
