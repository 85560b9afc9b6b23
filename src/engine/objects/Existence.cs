using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>Tests whether a reference holds a living object.</summary>
public static class Existence
{
    /// <summary>False for null and for destroyed objects.</summary>
    [OverloadResolutionPriority(1)]
    public static bool Exists([NotNullWhen(true)] this EngineObject? it) => it is not null && !it.IsDead;

    public static bool Exists([NotNullWhen(true)] this IComponent? it) => it is not null && it is not EngineObject { IsDead: true };

    /// <summary>
    /// The object, or null if it is destroyed: <c>target.OrNull()?.Hide()</c>. What runs for each object in each frame uses
    /// <see cref="Exists(EngineObject?)"/>, which is faster.
    /// </summary>
    public static T? OrNull<T>(this T? it) where T : class => it is EngineObject { IsDead: true } ? null : it;

    /// <summary>
    /// The object, for things that the running game always has: <c>RoomManager.instance.OrFail().GoHome()</c>.
    /// If it is missing, the error names it.
    /// </summary>
    public static T OrFail<T>([NotNull] this T? it, [CallerArgumentExpression(nameof(it))] string name = "") where T : class
    {
        if (it is null or EngineObject { IsDead: true })
            throw new InvalidOperationException($"{name} is missing. The {typeof(T).Name} hasn't started yet, or has already ended.");
        return it;
    }
}
