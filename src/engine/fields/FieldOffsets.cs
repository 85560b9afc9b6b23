using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// Finds where the fields of a type lie. One small method is compiled per type; after that a field of any object is
/// reached by adding a number, without reflection and without a delegate per field.
/// </summary>
internal static class FieldOffsets
{
    private delegate void Measure(object instance, nint[] offsets);

    internal static nint[] Of(Type type, IReadOnlyList<FieldInfo> fields)
    {
        var offsets = new nint[fields.Count];
        if (fields.Count == 0 || type.IsAbstract || type.ContainsGenericParameters)
            return offsets;
        var start = typeof(RawData).GetField(nameof(RawData.First), BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public)!;
        var method = new DynamicMethod("Measure", null, [typeof(object), typeof(nint[])], typeof(FieldOffsets).Module, skipVisibility: true);
        var code = method.GetILGenerator();
        for (int i = 0; i < fields.Count; i++)
        {
            code.Emit(OpCodes.Ldarg_1);
            code.Emit(OpCodes.Ldc_I4, i);
            LoadStart();
            code.Emit(OpCodes.Ldflda, fields[i]);
            if (type.IsValueType)
                LoadStart();
            else
            {
                code.Emit(OpCodes.Ldarg_0);
                code.Emit(OpCodes.Ldflda, start);
            }
            code.Emit(OpCodes.Sub);
            code.Emit(OpCodes.Stelem_I);
        }
        code.Emit(OpCodes.Ret);

        object instance = RuntimeHelpers.GetUninitializedObject(type);
        GC.SuppressFinalize(instance);
        method.CreateDelegate<Measure>()(instance, offsets);
        return offsets;

        void LoadStart()
        {
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(type.IsValueType ? OpCodes.Unbox : OpCodes.Castclass, type);
        }
    }
}

/// <summary>Stands for any object, to reach its first byte.</summary>
internal sealed class RawData
{
    internal byte First;

    private RawData() { }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal static ref byte Of(object instance) => ref Unsafe.As<RawData>(instance).First;
}
