using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>Gives access to the first byte of any object's fields.</summary>
internal sealed class RawData
{
    internal byte First;

    private RawData() { }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static ref byte Of(object instance) => ref Unsafe.As<RawData>(instance).First;
}
