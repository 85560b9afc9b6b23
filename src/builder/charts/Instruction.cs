using System.Reflection.Emit;

namespace Tamsel.Builder;

/// <summary>An instruction of a compiled method that names something.</summary>
/// <param name="At">Where it stands in the method's code.</param>
/// <param name="Operand">Tells whether it names a text, a method, a field or a type.</param>
/// <param name="Token">The number of that text, method, field or type in its library.</param>
internal readonly record struct Instruction(int At, OperandType Operand, int Token)
{
    private static readonly OpCode[] _short = new OpCode[256], _long = new OpCode[256];

    static Instruction()
    {
        foreach (var field in typeof(OpCodes).GetFields())
        {
            var code = (OpCode)field.GetValue(null)!;
            (code.Size == 1 ? _short : _long)[code.Value & 0xff] = code;
        }
    }

    /// <summary>Lists the instructions that name something.</summary>
    internal static IEnumerable<Instruction> AllIn(byte[] code)
    {
        int next = 0;
        while (next < code.Length)
        {
            int at = next++;
            var kind = (code[at] == 0xfe ? _long[code[next++]] : _short[code[at]]).OperandType;
            if (kind is OperandType.InlineString or OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType
                or OperandType.InlineTok)
                yield return new Instruction(at, kind, BitConverter.ToInt32(code, next));
            next += kind switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(code, next),
                _ => 4,
            };
        }
    }
}
