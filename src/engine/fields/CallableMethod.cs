/*
 * Lists the callable methods of a type by reflection, once per type, and picks one by name and
 * value. Callables uses Find with the kind of a value, then Call, which converts the value to the
 * parameter's type and invokes the method. Fits and Convert belong together: a type that Fits
 * accepts for a kind needs a matching branch in Convert.
 */
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>A method marked with <see cref="CallableAttribute"/>. Can be called with a <see cref="CallValue"/>.</summary>
internal sealed class CallableMethod
{
    /// <summary>
    /// Callers get the cached array itself, so they must not change it.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, CallableMethod[]> _cache = new();

    internal readonly MethodInfo Method;
    internal readonly string Name;

    /// <summary>The type of its parameter. Null if it has none.</summary>
    internal readonly Type? Parameter;

    private CallableMethod(MethodInfo method)
    {
        Method = method;
        // Property setters are called by the name of the property.
        Name = method.IsSpecialName ? method.Name["set_".Length..] : method.Name;
        Parameter = method.GetParameters() is [var only] ? only.ParameterType : null;
    }

    /// <summary>The callable methods of a class and its base classes. The methods of the class itself come first.</summary>
    internal static CallableMethod[] Of(Type type) => _cache.GetOrAdd(type, static t =>
    {
        // DeclaredOnly lets the loop visit one class at a time. This also finds private methods of
        // base classes, which reflection leaves out when it is asked for the derived type.
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Static
            | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var methods = new List<CallableMethod>();
        for (var at = t; at is not null && at != typeof(object); at = at.BaseType)
        {
            // Find takes the first overload that fits, so the order must be stable. Reflection
            // promises none.
            foreach (var method in at.GetMethods(all).OrderBy(method => method.MetadataToken))
            {
                // Derived classes are visited first. When the loop reaches a virtual method whose
                // override is already listed, it skips it, or the method would be there twice.
                if (!method.IsDefined(typeof(CallableAttribute), true) || methods.Exists(known => known.Method.GetBaseDefinition() == method))
                    continue;
                if (method.GetParameters().Length > 1 || method.ContainsGenericParameters)
                    Log.Error($"{at.Name}.{method.Name} is marked [Callable], but content can give no more than one value.");
                else
                    methods.Add(new CallableMethod(method));
            }
        }
        return [.. methods];
    });

    /// <summary>Finds a method by name. One with a suitable parameter goes before one without a parameter.</summary>
    internal static CallableMethod? Find(Type type, string name, Type? value)
    {
        // Kept as a fallback until all overloads are checked. Of lists derived classes first, so
        // ??= keeps the most derived one.
        CallableMethod? withoutParameter = null;
        foreach (var method in Of(type))
        {
            if (method.Name != name)
                continue;
            if (value is not null && method.Parameter is not null && Fits(value, method.Parameter))
                return method;
            if (method.Parameter is null)
                withoutParameter ??= method;
        }
        return withoutParameter;
    }

    internal static CallableMethod? Find(Type type, string name, CallValueKind value)
    {
        CallableMethod? withoutParameter = null;
        foreach (var method in Of(type))
        {
            if (method.Name != name)
                continue;
            // Without a value, only a method without a parameter can match. With a Whole, M(float)
            // is chosen over M(), but M() is chosen over M(string).
            if (value != CallValueKind.None && method.Parameter is not null && Fits(value, method.Parameter))
                return method;
            if (method.Parameter is null)
                withoutParameter ??= method;
        }
        return withoutParameter;
    }

    /// <summary>
    /// Reflection does not count an int as assignable to a float, so this widening is allowed
    /// explicitly.
    /// </summary>
    private static bool Fits(Type value, Type parameter) => parameter.IsAssignableFrom(value)
        || value == typeof(int) && parameter == typeof(float);

    /// <summary>
    /// The kind doesn't tell the class of an object, so any parameter of an engine class or
    /// interface fits.
    /// </summary>
    private static bool Fits(CallValueKind value, Type parameter) => value switch
    {
        CallValueKind.Whole => parameter == typeof(bool) || parameter == typeof(int) || parameter == typeof(float) || parameter.IsEnum,
        CallValueKind.Number => parameter == typeof(float) || parameter == typeof(int),
        CallValueKind.Text => parameter == typeof(string),
        CallValueKind.Vector =>
            parameter == typeof(Vector2) || parameter == typeof(Vector3) || parameter == typeof(Vector4) || parameter == typeof(Color),
        CallValueKind.Object => parameter.IsAssignableTo(typeof(EngineObject)) || parameter.IsInterface,
        _ => false,
    };

    internal void Call(object on, in CallValue value)
    {
        // A method without a parameter is called even if there is a value, which is then dropped.
        object?[]? arguments = Parameter is null ? null : [Convert(value, Parameter)];
        // Without DoNotWrapExceptions, the log would show a TargetInvocationException around the
        // real one.
        LogFailure(Method.Invoke(Method.IsStatic ? null : on, BindingFlags.DoNotWrapExceptions, null, arguments, null));
    }

    /// <summary>If a method has returned a task, logs its failure. No caller waits for the tasks that events start.</summary>
    internal static void LogFailure(object? result)
    {
        if (result is Task { IsCompletedSuccessfully: false } task)
            _ = Wait(task);

        // The returned task is discarded, so exceptions must be caught in here or nobody would see
        // them. Cancelling is no failure and is not logged.
        static async Task Wait(Task task)
        {
            try
            {
                await task;
            }
            catch (OperationCanceledException)
            {
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    /// <summary>
    /// Expects a type that Fits has accepted. The known types are checked first, and what remains
    /// is taken as an object.
    /// </summary>
    private static object? Convert(in CallValue value, Type to)
    {
        if (to == typeof(bool))
            return value.Bool;
        if (to == typeof(int))
            return value.Whole;
        if (to == typeof(float))
            return value.Number;
        if (to == typeof(string))
            return value.Text;
        // Enum.ToObject also accepts numbers that have no named member.
        if (to.IsEnum)
            return Enum.ToObject(to, value.Whole);
        if (to == typeof(Vector4))
            return value.Vector;
        // Drops W. A value made from the Vector2 (1, 2) arrives as (1, 2, 0).
        if (to == typeof(Vector3))
            return value.Vector.AsVector3();
        if (to == typeof(Vector2))
            return value.Vector.AsVector2();
        if (to == typeof(Color))
            return (Color)value.Vector;
        return RecordReader.As(value.Object, to);
    }
}
