using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Tamsel.Analyzers;

/// <summary>Tells the rules which types belong to the engine and can be destroyed.</summary>
internal sealed class EngineTypes
{
    private readonly INamedTypeSymbol _engineObject;
    private readonly INamedTypeSymbol? _component;

    private EngineTypes(INamedTypeSymbol engineObject, INamedTypeSymbol? component)
    {
        _engineObject = engineObject;
        _component = component;
    }

    internal static EngineTypes? Of(Compilation compilation) =>
        compilation.GetTypeByMetadataName("Tamsel.Engine.EngineObject") is { } engineObject
            ? new EngineTypes(engineObject, compilation.GetTypeByMetadataName("Tamsel.Engine.IComponent"))
            : null;

    /// <summary>True if objects of this type can be destroyed while references to them remain.</summary>
    internal bool CanDie(ITypeSymbol? type)
    {
        if (type is ITypeParameterSymbol parameter)
            return parameter.ConstraintTypes.Any(CanDie);
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (SymbolEqualityComparer.Default.Equals(at, _engineObject))
                return true;
        }
        return type is { TypeKind: TypeKind.Interface }
            && (SymbolEqualityComparer.Default.Equals(type, _component) || type.AllInterfaces.Contains(_component!, SymbolEqualityComparer.Default));
    }

    /// <summary>True for the result of an engine call. Such a call returns a living object or null, never a destroyed one.</summary>
    internal bool IsFresh(IOperation? value) => Bare(value) switch
    {
        IInvocationOperation call => SymbolEqualityComparer.Default.Equals(call.TargetMethod.ContainingAssembly, _engineObject.ContainingAssembly),
        IConditionalAccessOperation chain => IsFresh(chain.WhenNotNull),
        ICoalesceOperation choice => IsFresh(choice.Value) && IsFresh(choice.WhenNull),
        IAwaitOperation awaited => IsFresh(awaited.Operation),
        _ => false,
    };

    /// <summary>The value without the conversions around it.</summary>
    internal static IOperation? Bare(IOperation? value)
    {
        while (value is IConversionOperation or IParenthesizedOperation)
            value = value is IConversionOperation conversion ? conversion.Operand : ((IParenthesizedOperation)value).Operand;
        return value;
    }
}
