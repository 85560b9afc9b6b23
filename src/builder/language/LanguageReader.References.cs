/*
 * Resolves text that points at something else: objects and components by id, other files, and the
 * methods that events call. ReadReference returns what it found, or the mark _notYet when the id
 * is unknown so far. ReadWiring cuts the text of an event with SplitCalls and hands each piece to
 * ReadCall, which collects candidates, lets FindCall choose the method and reads a constant with
 * ReadText. A call that can't be read is reported and left out, while the others are still wired.
 */
using System.Globalization;
using System.Reflection;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Reads references to objects of this file and to other files, and the calls that events make.</summary>
internal sealed partial class LanguageReader
{
    /// <summary>
    /// Empty text means no reference and gives null, which differs from both marks. Text without
    /// "#" is left to the file to resolve, with a Problem that carries the place but no message
    /// yet.
    /// </summary>
    private object? ReadReference(Type type, string text, XObject at, Scope scope)
    {
        if (text.Length == 0)
            return null;
        if (text[0] != '#')
            return file.Refer(type, text, new Problem(scope.File.Source, XmlFile.LineOf(at), ""));
        string[] steps = text[1..].Split('.');
        object? found = FindPart(steps[0], scope);
        // An unknown id is no error here, as a record made later may still bring it. The caller
        // decides whether to wait or to report.
        if (found is null)
            return _notYet;
        // From here on found can be null, but only if a second step named a component that the
        // object lacks. The message below relies on that when it uses steps[1].
        if (steps.Length == 2 && found is SceneObject named)
            found = named.Components.FirstOrDefault(component => IsCalled(component.GetType(), steps[1]));
        if (type.IsInstanceOfType(found))
            return found;
        // Lets "#door" stand for a component of the door when the field wants a component type.
        if (found is SceneObject owner && owner.Get(type) is { } component)
            return component;
        string has = found is SceneObject o ? $" has no {type.Name}" : found is null ? $" has no {steps[1]}"
            : $" is a {found.GetType().Name}, no {type.Name}";
        return Refuse(at, scope, $"\"{steps[0]}\"{has}.");
    }

    /// <summary>Finds an object by "id", or by "id/name" for an object below it. Objects inside a template have no id here.</summary>
    private static object? FindPart(string text, Scope scope) => text.Split('/', 2) is [var id, var name]
        ? (scope.Find(id) as SceneObject)?.FindBelow(name)
        : scope.Find(text);

    /// <summary>
    /// Reads the calls of an event, separated by semicolons: "#id.Method", "#id.Method(3)", "#id.Component.Method" or
    /// "Class.StaticMethod".
    /// </summary>
    private object ReadWiring(Type type, string text, XObject at, Scope scope)
    {
        // The type must derive from WiredCalls and have a public constructor without parameters.
        // Passes is the type of the value that the event hands over, or null.
        var wired = (WiredCalls)Activator.CreateInstance(type)!;
        foreach (string line in SplitCalls(text))
        {
            if (ReadCall(line, wired.Passes, at, scope) is { } call)
                wired.Wire(call);
        }
        return wired;
    }

    /// <summary>
    /// Separators inside parentheses belong to the constant: "#a.Say(x;y);#b.Go" gives
    /// "#a.Say(x;y)" and "#b.Go". A parenthesis that is never closed keeps the rest together as one
    /// piece.
    /// </summary>
    private static IEnumerable<string> SplitCalls(string text)
    {
        int depth = 0, start = 0;
        // Goes one step past the end, so that the last call is returned without a separator behind
        // it.
        for (int i = 0; i <= text.Length; i++)
        {
            if (i < text.Length && text[i] is '(' or ')')
                depth += text[i] == '(' ? 1 : -1;
            if (i < text.Length && (text[i] is not (';' or '\n') || depth > 0))
                continue;
            // Blank pieces are dropped, so a trailing semicolon does no harm and ReadCall never
            // gets empty text.
            if (text[start..i].Trim() is { Length: > 0 } call)
                yield return call;
            start = i + 1;
        }
    }

    private WiredCall? ReadCall(string text, Type? passed, XObject at, Scope scope)
    {
        // Three cases are kept apart: no parentheses give null, "()" gives an empty constant and
        // "(3)" gives "3". An opening parenthesis without a closing one at the end also gives
        // null, which the check below tells apart by open.
        int open = text.IndexOf('(');
        string? constant = open < 0 ? null : text.EndsWith(')') ? text[(open + 1)..^1] : null;
        string[] steps = (open < 0 ? text : text[..open]).Trim().Split('.');
        if (open >= 0 && constant is null || steps.Length is < 2 or > 3 || steps.Length == 3 && steps[0][0] != '#')
        {
            Error(at, scope, $"\"{text}\" names no call: write #id.Method or #id.Method(value).");
            return null;
        }
        string method = steps[^1];
        // With two steps the object itself and its components compete; with three only components
        // of the named type do. For a class the candidate is the Type, which later marks the call
        // as static.
        var candidates = new List<object>();
        if (steps[0][0] == '#')
        {
            object? target = scope.Find(steps[0][1..]);
            if (target is null)
            {
                Error(at, scope, scope.WhyNot(steps[0][1..]));
                return null;
            }
            if (steps.Length == 2)
                candidates.Add(target);
            if (target is SceneObject owner)
                candidates.AddRange(owner.Components.Where(component => steps.Length == 2 || IsCalled(component.GetType(), steps[1])));
        }
        else if (TypeRegistry.Find(steps[0]) is { } type)
            candidates.Add(type);

        if (FindCall(candidates, steps, constant, passed) is not { } found)
        {
            Error(at, scope, NoMethodMessage(candidates, steps, method));
            return null;
        }
        if (found.Other is { } other)
        {
            // If both components have the same type, its name can't tell them apart, so the advice
            // is to give an id instead.
            string first = found.Target.GetType().Name, second = other.GetType().Name, id = steps[0];
            Error(at, scope, first == second ? $"\"{id[1..]}\" has several {first}: give the one that is meant an id, and write #thatId.{method}."
                : $"Several components of \"{id[1..]}\" have a method {method}: write {id}.{first}.{method} or {id}.{second}.{method}.");
            return null;
        }
        // A static call has no target, so the class goes into the method name, as in
        // "Class.Method".
        var call = new WiredCall { target = found.Target as EngineObject, method = found.Target is Type owning ? $"{owning.Name}.{method}" : method };
        // Without a constant, a method with a parameter can only be fed by the event, so the
        // event's type must be assignable to the parameter's.
        if (string.IsNullOrWhiteSpace(constant))
        {
            if (found.Method.Parameter is { } needed && (passed is null || !needed.IsAssignableFrom(passed)))
            {
                string reason = passed is null ? "" : ", and this event passes something else";
                Error(at, scope, $"{method} needs {FieldKind.Of(needed)!.Spelling}{reason}: write {method}(…) with the value.");
                return null;
            }
            return call;
        }
        if (found.Method.Parameter is not { } parameter)
        {
            Error(at, scope, $"{method} takes no value.");
            return null;
        }
        object? value = ReadText(FieldKind.Of(parameter)!, constant.Trim(), at, scope);
        // Calls don't wait for later records: an id that is still unknown becomes an error and the
        // call is dropped.
        if (ReferenceEquals(value, _notYet))
            Error(at, scope, scope.WhyNot(constant.Trim().TrimStart('#')));
        if (ReferenceEquals(value, _refused) || ReferenceEquals(value, _notYet))
            return null;
        call.hasConstant = true;
        call.constant = AsCallValue(value);
        return call;
    }

    /// <summary>Finds the method that a call means, and another component that has it too.</summary>
    private static (object Target, CallableMethod Method, object? Other)? FindCall(List<object> candidates, string[] steps, string? constant,
        Type? passed)
    {
        // Prefers the overload that takes the constant or the event's value to one without a parameter.
        var choices = candidates
            .SelectMany(target => CallableMethod.Of(target as Type ?? target.GetType())
                .Where(m => m.Name == steps[^1] && m.Method.IsStatic == target is Type).Select(m => (Target: target, Method: m)))
            .ToLookup(choice => constant is { Length: > 0 } ? choice.Method.Parameter is not null
                : choice.Method.Parameter is { } parameter && constant is null && passed is not null && parameter.IsAssignableFrom(passed));
        // The true group holds the fitting overloads. For an event that passes a float,
        // Open(float) comes before Open(). Within a group the order of candidates counts, and the
        // object was added first.
        var best = choices[true].Concat(choices[false]).FirstOrDefault();
        if (best.Target is null)
            return null;
        // The methods of the object itself can't be named in another way, so they win.
        object? other = best.Target is SceneObject ? null
            : choices[choices[true].Any()].Select(static choice => choice.Target).FirstOrDefault(target => target != best.Target);
        // Other is looked for only in the group that best came from, and only on another target.
        // Two overloads on one component are therefore not ambiguous.
        return (best.Target, best.Method, other);
    }

    /// <summary>
    /// Each arm picks a conversion to CallValue by its static type, which is why null is cast.
    /// Enums travel as int; a value beyond the range of int throws.
    /// </summary>
    private static CallValue AsCallValue(object? value) => value switch
    {
        null => (EngineObject?)null,
        bool flag => flag,
        int number => number,
        float number => number,
        string text => text,
        System.Numerics.Vector2 vector => vector,
        System.Numerics.Vector3 vector => vector,
        System.Numerics.Vector4 vector => vector,
        Color color => color,
        EngineObject reference => reference,
        Enum choice => Convert.ToInt32(choice, CultureInfo.InvariantCulture),
        _ => throw new NotSupportedException($"A {value.GetType().Name} cannot be given to a method by content."),
    };

    private static string NoMethodMessage(List<object> candidates, string[] steps, string method)
    {
        // After "#" the list can only be empty if three steps named a missing component, so
        // steps[1] exists.
        if (candidates.Count == 0)
            return steps[0][0] == '#' ? $"\"{steps[0][1..]}\" has no {steps[1]}." : $"There is no class \"{steps[0]}\".";
        var types = candidates.Select(target => target as Type ?? target.GetType()).ToList();
        // Private methods are searched too, so that a method that exists gets another answer than
        // a misspelt name. DeclaringType may be a base class.
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;
        var closed = types.SelectMany(type => type.GetMethods(any)).FirstOrDefault(known => known.Name == method);
        if (closed is not null)
            return $"{closed.DeclaringType!.Name}.{method} is not marked [Callable], so content cannot call it.";
        string where = steps[0][0] == '#' ? $"\"{steps[0][1..]}\"" : steps[0];
        var methods = types.SelectMany(CallableMethod.Of).Select(known => known.Name);
        return $"{where} has no method \"{method}\" that content can call.{Hints.For(method, methods, "There are:")}";
    }
}
