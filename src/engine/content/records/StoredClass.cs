namespace Tamsel.Engine;

/// <summary>A class as a stored file describes it, and what this program has under that name.</summary>
internal sealed class StoredClass(string name, (string Name, string Form)[] fields)
{
    private Type? _type;
    private bool _isMissing;

    internal bool Is(Type type) => ReferenceEquals(_type, type) || name == type.FullName;

    /// <summary>The class, if it can stand where <paramref name="asked"/> is asked for; content cannot make anything else.</summary>
    internal Type? Find(Type asked, string file)
    {
        if (_type is null && !_isMissing)
        {
            _type = asked.FullName == name ? asked : TypeRegistry.Find(name);
            if (_type is null)
            {
                _isMissing = true;
                Log.Error($"{file}: this program has no class \"{name}\"; what is made of it is left out.");
            }
        }
        if (_type is null || asked.IsAssignableFrom(_type) && !_type.IsAbstract)
            return _type;
        Log.Error($"{file}: a {_type.Name} cannot stand where a {asked.Name} is asked for; it is left out.");
        return null;
    }

    /// <summary>The fields by their stored number; none where this program has no such field.</summary>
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
                Log.Warning($"{file}: {type.Name}.{fields[i].Name} is not what it was when this was built; it keeps its default. Build the content again.");
        }
        return found;
    }
}
