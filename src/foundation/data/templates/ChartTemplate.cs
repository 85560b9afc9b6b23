/*
 * Reads a template class by reflection to learn its attribute, its def class and its component
 * classes. The constructor makes one instance through Make, then sorts the public instance fields
 * by type into def, component or error. Problems with fields are logged and the loop goes on; if
 * there are several defs, the last one counts.
 */
using System.Reflection;

public static partial class PropertyEditor
{
    /// <summary>A template class and what its attributes and fields say.</summary>
    public class ChartTemplate
    {
        public readonly ChartTemplateAttribute attribute;
        public readonly Type templateType;

        /// <summary>A shared instance of the template.</summary>
        public readonly ChartTemplateBase templateInstance;

        /// <summary>The class of the template's defs; null if the chart decides.</summary>
        public readonly Type? defType;
        public readonly List<Type> defComponentTypes = [];

        public ChartTemplate(Type type)
        {
            // The type has to carry the attribute; without it, this is null despite the declared
            // type.
            attribute = type.GetCustomAttribute<ChartTemplateAttribute>()!;
            templateType = type;
            templateInstance = Make(type);
            // GetFields promises no order, so sorting by metadata token keeps the components in
            // the order of their declaration.
            foreach (var part in type.GetFields(BindingFlags.Instance | BindingFlags.Public).OrderBy(part => part.MetadataToken))
            {
                // IsSubclassOf is false for the class itself, so a field of plain BaseDef is
                // reported as unknown.
                if (part.FieldType.IsSubclassOf(typeof(BaseDef)))
                {
                    if (defType is not null)
                        LogError($"Template {type.FullName} has multiple defs defined");
                    defType = part.FieldType;
                }
                else if (part.FieldType.IsSubclassOf(typeof(DefComponent)))
                    defComponentTypes.Add(part.FieldType);
                else
                    LogError($"Template {type.FullName} has unknown field type {part.FieldType.FullName} on field {part.Name}");
            }
        }

        private static ChartTemplateBase Make(Type type)
        {
            try
            {
                // A private constructor without parameters works too. An instance of another class
                // raises no exception but falls through to the same error and the NoTemplate
                // below.
                if (Activator.CreateInstance(type, nonPublic: true) is ChartTemplateBase template)
                    return template;
            }
            catch (Exception problem) when (problem is MissingMethodException or MemberAccessException or TargetInvocationException)
            {
                Dbg.LogException(problem);
            }
            LogError($"Template of type {type.Name} cannot be created, is it inheriting from ChartTemplateBase?");
            return new NoTemplate();
        }
    }
}
