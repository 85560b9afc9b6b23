using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>
/// Finds the positions of a type's fields in memory. One small method is compiled per type. After that, a field is found by
/// adding a number to the address of its object. That is much faster than reflection.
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
