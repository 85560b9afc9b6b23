/*
 * Keeps one shared dictionary from class names to managers, and writes managers into static fields
 * by reflection. InitInternal calls SetInstance, while DeinitInternal calls UnsetInstance before
 * Deinit, so Deinit can no longer find its manager by name. Both walk up the class chain from the
 * runtime type, and the walk for fields goes further up than the one for names.
 */
using System.Reflection;

// Finds managers by name, and sets the static fields through which other code reaches them.
public abstract partial class ManagerBase
{
    private static readonly Dictionary<string, ManagerBase> _instanceDictionary = [];

    public static ManagerBase? GetInstanceForManagerName(string name) => _instanceDictionary.GetValueOrDefault(name);

    public void SetInstance()
    {
        AddInstanceToDictInternal();
        foreach (var field in StaticFields())
        {
            if (field.IsDefined(typeof(SetInstanceAttribute), false))
                field.SetValue(null, this);
        }
    }

    /// <summary>Registers the manager under the names of its class and of all base classes below ManagerBase.</summary>
    public void AddInstanceToDictInternal()
    {
        foreach (var type in NamedTypes())
            _instanceDictionary[type.Name] = this;
    }

    public void UnsetInstance()
    {
        foreach (var type in NamedTypes())
            _instanceDictionary.Remove(type.Name);
        foreach (var field in StaticFields())
        {
            if (field is { IsPublic: true, Name: "instance" or "coreInstance" })
                field.SetValue(null, null);
        }
    }

    private IEnumerable<Type> NamedTypes()
    {
        // The generic SingletonManagerBase has this text in its name too and ends the walk, so a
        // QuestManager directly below it yields only QuestManager.
        for (var type = GetTypeCached(); !type.Name.Contains("ManagerBase"); type = type.BaseType!)
            yield return type;
    }

    private IEnumerable<FieldInfo> StaticFields()
    {
        // Reflection on a subclass leaves out the private static fields of its bases, so the loop
        // asks each class for its own.
        const BindingFlags own = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = GetTypeCached(); type != typeof(BehaviourBase); type = type.BaseType!)
        {
            foreach (var field in type.GetFields(own))
                yield return field;
        }
    }
}
