using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

namespace Tamsel.Engine;

/// <summary>A method marked <see cref="CallableAttribute"/>, made ready to be called with a <see cref="CallValue"/>.</summary>
internal sealed class CallableMethod
{
    private static readonly ConcurrentDictionary<Type, CallableMethod[]> _known = new();

    internal readonly MethodInfo Method;
    internal readonly string Name;

    /// <summary>What it takes; none if nothing.</summary>
    internal readonly Type? Parameter;

    private CallableMethod(MethodInfo method)
    {
        Method = method;
        // The setter of a property is called by the property's name.
        Name = method.IsSpecialName ? method.Name["set_".Length..] : method.Name;
        Parameter = method.GetParameters() is [var only] ? only.ParameterType : null;
    }

    /// <summary>Those of a class and its bases, the most derived first.</summary>
    internal static CallableMethod[] Of(Type type) => _known.GetOrAdd(type, static t =>
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var methods = new List<CallableMethod>();
        for (var at = t; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (var method in at.GetMethods(all).OrderBy(method => method.MetadataToken))
            {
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

    /// <summary>The method of a name that fits best: one that takes such a value, else one that takes nothing.</summary>
    internal static CallableMethod? Find(Type type, string name, Type? value)
    {
        CallableMethod? plain = null;
        foreach (var method in Of(type))
        {
            if (method.Name != name)
                continue;
            if (value is not null && method.Parameter is not null && Fits(value, method.Parameter))
                return method;
            if (method.Parameter is null)
                plain ??= method;
        }
        return plain;
    }

    internal static CallableMethod? Find(Type type, string name, CallValueKind value)
    {
        CallableMethod? plain = null;
        foreach (var method in Of(type))
        {
            if (method.Name != name)
                continue;
            if (value != CallValueKind.None && method.Parameter is not null && Fits(value, method.Parameter))
                return method;
            if (method.Parameter is null)
                plain ??= method;
        }
        return plain;
    }

    private static bool Fits(Type value, Type parameter) => parameter.IsAssignableFrom(value)
        || value == typeof(int) && parameter == typeof(float);

    private static bool Fits(CallValueKind value, Type parameter) => value switch
    {
        CallValueKind.Whole => parameter == typeof(bool) || parameter == typeof(int) || parameter == typeof(float) || parameter.IsEnum,
        CallValueKind.Number => parameter == typeof(float) || parameter == typeof(int),
        CallValueKind.Text => parameter == typeof(string),
        CallValueKind.Vector => parameter == typeof(Vector2) || parameter == typeof(Vector3) || parameter == typeof(Vector4) || parameter == typeof(Color),
        CallValueKind.Object => parameter.IsAssignableTo(typeof(EngineObject)) || parameter.IsInterface,
        _ => false,
    };

    /// <summary>What a method can be given at all.</summary>
    internal static bool CanTake(Type parameter) => Enum.GetValues<CallValueKind>().Any(kind => Fits(kind, parameter));

    internal void Call(object on, in CallValue value)
    {
        object?[]? arguments = Parameter is null ? null : [Convert(value, Parameter)];
        Watch(Method.Invoke(Method.IsStatic ? null : on, BindingFlags.DoNotWrapExceptions, null, arguments, null));
    }

    /// <summary>Nobody waits for a task that an event started: its failure is told here.</summary>
    internal static void Watch(object? result)
    {
        if (result is Task { IsCompletedSuccessfully: false } task)
            _ = Tell(task);

        static async Task Tell(Task task)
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
        if (to.IsEnum)
            return Enum.ToObject(to, value.Whole);
        if (to == typeof(Vector4))
            return value.Vector;
        if (to == typeof(Vector3))
            return value.Vector.AsVector3();
        if (to == typeof(Vector2))
            return value.Vector.AsVector2();
        if (to == typeof(Color))
            return (Color)value.Vector;
        return RecordReader.As(value.Object, to);
    }
}
