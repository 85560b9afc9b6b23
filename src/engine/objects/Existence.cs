using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>The one way to ask whether a reference still holds something.</summary>
public static class Existence
{
    /// <summary>False for no reference and for a destroyed object alike.</summary>
    [OverloadResolutionPriority(1)]
    public static bool Exists([NotNullWhen(true)] this EngineObject? it) => it is not null && !it.IsDead;

    public static bool Exists([NotNullWhen(true)] this IComponent? it) => it is not null && it is not EngineObject { IsDead: true };

    /// <summary>The object, or none once it is destroyed: <c>target.OrNull()?.Hide()</c>.</summary>
    public static T? OrNull<T>(this T? it) where T : class => it is EngineObject { IsDead: true } ? null : it;
}
