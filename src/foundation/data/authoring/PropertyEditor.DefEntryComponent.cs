using System.Reflection;

public static partial class PropertyEditor
{
    /// <summary>A component of a definition that can be edited. It stays text until somebody needs its fields.</summary>
    public class DefEntryComponent(DefEntry parent, string componentClass = "", string json = "")
    {
        private string _componentClass = componentClass, _componentJSON = json;
        private bool _defComponentInstanceNeedsRefresh = true;
        private DefComponent? _defComponentInstance;
        private readonly StringBuilder _diff = new();

        /// <summary>The short name of its class.</summary>
        public string ComponentClass
        {
            get => _componentClass;
            set
            {
                _defComponentInstanceNeedsRefresh |= _componentClass != value;
                _componentClass = value;
            }
        }

        /// <summary>The component stays although the template doesn't name it.</summary>
        public bool ComponentIsCustom { get; set; }

        public string ComponentJSON
        {
            get => _componentJSON;
            set
            {
                if (_componentJSON == value)
                    return;
                _componentJSON = value;
                _defComponentInstanceNeedsRefresh = true;
            }
        }

        /// <summary>The component with its fields. Null if its class doesn't exist any more.</summary>
        public DefComponent? DefComponentInstance
        {
            get
            {
                if (!_defComponentInstanceNeedsRefresh)
                    return _defComponentInstance;
                _defComponentInstanceNeedsRefresh = false;
                return _defComponentInstance = Make();
            }
        }

        private DefComponent? Make()
        {
            if (_componentClass.Length == 0)
                return null;
            if (TypeRegistry.Find<DefComponent>(_componentClass) is not { IsAbstract: false } type)
            {
                LogError($"Null {(TypeRegistry.Find(_componentClass) is null ? "Type" : "Instance")} {_componentClass}");
                return null;
            }
            var made = (DefComponent)Activator.CreateInstance(type, nonPublic: true)!;
            made.def = new BaseDef { defID = parent.defID, defName = parent.DefName };
            if (_componentJSON.Length > 0)
                FieldJson.ReadOver(made, _componentJSON);
            return made;
        }

        /// <summary>Forgets changes of the fields that are not in the text yet.</summary>
        public void ClearDefComponentInstance() => (_defComponentInstance, _defComponentInstanceNeedsRefresh) = (null, true);

        public void RebuildComponentJSON()
        {
            // New components have no text yet, but their fields have first values.
            if (_componentJSON.Length == 0 ? DefComponentInstance is { } made : !_defComponentInstanceNeedsRefresh
                && (made = _defComponentInstance!) is not null)
                _componentJSON = FieldJson.Write(made, pretty: true);
        }

        /// <summary>The buttons that the component has beside its fields. They change its values.</summary>
        public IEnumerable<(string Label, Action Press)> Buttons()
        {
            if (DefComponentInstance is not { } component)
                yield break;
            foreach (var stub in component.GetType().GetFields())
            {
                if (stub.GetCustomAttribute<ChartButtonAttribute>() is { } button && component.GetType().GetMethod(button.MethodName) is { } method)
                    yield return (button.Label, () => method.Invoke(component, [parent]));
            }
        }

        /// <summary>The attributes of all fields, set to the values of this component.</summary>
        internal IEnumerable<ChartDrawableFieldAttribute> FieldAttributes()
        {
            if (DefComponentInstance is not { } component)
                yield break;
            foreach (var field in FieldTable.Of(component.GetType()).Fields)
            {
                foreach (var attribute in FastCustomAttributes(field.Info.DeclaringType!, field.Name).OfType<ChartDrawableFieldAttribute>())
                {
                    Bind(attribute, component, field.Info);
                    yield return attribute;
                }
            }
        }

        private static void Bind(ChartDrawableFieldAttribute attribute, object target, FieldInfo field) =>
            (attribute.targetObject, attribute.targetField, attribute.targetList) = (target, field, null);

        /// <summary>Lets all fields correct their values.</summary>
        public void InternalRepair()
        {
            foreach (var field in FieldAttributes())
                field.Repair();
        }

        /// <summary>The fields that differ from the service, with the former value struck through.</summary>
        public string CachedDiffText => _diff.ToString();

        /// <summary>Adds a line to the comparison. Ids of known definitions get their names.</summary>
        public void AddDiffLine(string line, string color, bool bold)
        {
            foreach (string id in line.Split('"').Distinct().ToList())
            {
                if (CurrentProject?.GetDefEntry(id) is { } entry)
                    line = line.Replace($"\"{id}\"", $"\"{entry.DefName} ({id})\"");
            }
            DiffText.Add(_diff, line, color, bold);
        }

        /// <param name="original">The same component as it is on the service.</param>
        internal void CompareFields(DefEntryComponent original)
        {
            _diff.Clear();
            if (DefComponentInstance is not { } now || original.DefComponentInstance is not { } before)
                return;
            foreach (var field in FieldTable.Of(now.GetType()).Fields)
            {
                string was = FieldText.Read(before, field), isNow = FieldText.Read(now, field);
                if (was != isNow)
                    AddDiffLine($"{LabelOf(field)} = {DiffText.StrikeThrough(NameOf(was, field))} {NameOf(isNow, field)}", "white", false);
            }
        }

        private static string NameOf(string value, Field field) =>
            field.Type == typeof(string) && CurrentProject?.GetDefEntry(value) is { } entry ? $"{entry.DefName} ({value})" : value;

        /// <summary>The name of a field for people.</summary>
        public static string LabelOf(Field field) =>
            FastCustomAttributes(field.Info.DeclaringType!, field.Name).OfType<ChartDrawableAttribute>().Select(static mark => mark.Label)
                .FirstOrDefault(static label => label.Length > 0) ?? field.Name.TrimStart('_');

        /// <summary>False while a bool field of the component says that this one has no effect.</summary>
        public static bool IsVisible(DefComponent component, Field field) =>
            FastCustomAttributes(field.Info.DeclaringType!, field.Name).OfType<ChartDrawableAttribute>().All(mark => mark.VisibleBoolName is null
                || FieldTable.Of(component.GetType()).Find(mark.VisibleBoolName)?.Get(component) is not bool value
                || value == mark.VisibleWhenBoolEquals);
    }
}
