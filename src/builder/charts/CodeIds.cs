using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Tamsel.Builder;

/// <summary>A text of digits in the game's code. It may be the id of a definition.</summary>
/// <param name="IsLookUp">True if the code passes the text to a method that looks for a definition.</param>
/// <param name="Chart">The name of the chart in which it looks, without "Chart". Empty for a search through all charts.</param>
/// <param name="Place">File and line.</param>
internal sealed record CodeId(string Id, bool IsLookUp, string Chart, string Place);

/// <summary>
/// Finds the ids of definitions in the compiled game, so that nobody has to keep a list. Constants are found where they are
/// used, because the compiler copies their values into the methods.
/// </summary>
internal sealed class CodeIds
{
    private readonly PEReader _program;
    private readonly MetadataReader _names;
    private readonly MetadataReader? _lines;
    private readonly Module _module;
    private readonly List<CodeId> _found = [];

    private CodeIds(Assembly assembly)
    {
        _module = assembly.ManifestModule;
        _program = new PEReader(File.OpenRead(assembly.Location));
        _names = _program.GetMetadataReader();
        string lines = Path.ChangeExtension(assembly.Location, ".pdb");
        _lines = File.Exists(lines) ? MetadataReaderProvider.FromPortablePdbStream(File.OpenRead(lines)).GetMetadataReader() : null;
    }

    internal static IReadOnlyList<CodeId> In(Assembly assembly) => new CodeIds(assembly).Search();

    private List<CodeId> Search()
    {
        using (_program)
        {
            foreach (var method in _names.MethodDefinitions)
            {
                int address = _names.GetMethodDefinition(method).RelativeVirtualAddress;
                if (address != 0)
                    Search(method, _program.GetMethodBody(address).GetILBytes()!);
            }
        }
        return _found;
    }

    /// <summary>
    /// Searches one method. An id belongs to the first call behind it that takes an id: the instructions between the two only
    /// prepare other arguments.
    /// </summary>
    private void Search(MethodDefinitionHandle method, byte[] code)
    {
        (string Id, int At)? waiting = null;
        foreach (var instruction in Instruction.AllIn(code))
        {
            if (instruction.Operand == OperandType.InlineString)
            {
                string text = _names.GetUserString((UserStringHandle)MetadataTokens.Handle(instruction.Token));
                waiting = null;
                if (text.Length is > 0 and <= DefinitionKind.LongestId && text.All(char.IsAsciiDigit))
                {
                    waiting = (text, instruction.At);
                    _found.Add(new CodeId(text, false, "", PlaceOf(method, instruction.At)));
                }
            }
            else if (instruction.Operand == OperandType.InlineMethod && waiting is { } id && ChartOf(method, instruction.Token) is { } chart)
            {
                _found.Add(new CodeId(id.Id, true, chart, PlaceOf(method, id.At)));
                waiting = null;
            }
        }
    }

    /// <summary>The chart in which a method looks up its id parameter. Empty for all charts, null if the method looks nothing up.</summary>
    private string? ChartOf(MethodDefinitionHandle caller, int token)
    {
        try
        {
            var from = _module.ResolveMethod(MetadataTokens.GetToken(caller))!;
            var called = _module.ResolveMethod(token, from.DeclaringType!.GetGenericArguments(),
                from.IsGenericMethod ? from.GetGenericArguments() : null);
            if (called?.DeclaringType is not { } owner)
                return null;
            var parameters = called.GetParameters();
            if (Array.Find(parameters, parameter => parameter.IsDefined(typeof(ChartDefAttribute))) is { } marked)
                return marked.GetCustomAttribute<ChartDefAttribute>()!.TargetChartName;
            if (!Array.Exists(parameters, IsId))
                return null;
            if (owner == typeof(BaseDef))
                return "";
            if (owner.IsGenericType && owner.GetGenericTypeDefinition() == typeof(ChartDataObject<,>))
                owner = owner.GenericTypeArguments[1];
            return owner.IsSubclassOf(typeof(ChartDataObject)) ? owner.Name.Replace("ChartData", "") : null;
        }
        catch (ArgumentException)
        {
            // Methods of generic classes without their type arguments cannot be resolved. None of them looks up a definition.
            return null;
        }
    }

    private static bool IsId(ParameterInfo parameter) => parameter.ParameterType == typeof(string)
        && parameter.Name!.EndsWith("DefID", StringComparison.OrdinalIgnoreCase);

    private string PlaceOf(MethodDefinitionHandle method, int offset)
    {
        var definition = _names.GetMethodDefinition(method);
        string name = $"{_names.GetString(_names.GetTypeDefinition(definition.GetDeclaringType()).Name)}.{_names.GetString(definition.Name)}";
        if (_lines is null)
            return name;
        SequencePoint? best = null;
        foreach (var point in _lines.GetMethodDebugInformation(method.ToDebugInformationHandle()).GetSequencePoints())
        {
            if (!point.IsHidden && point.Offset <= offset)
                best = point;
        }
        return best is { } found ? $"{_lines.GetString(_lines.GetDocument(found.Document).Name).TrimStart('/')}:{found.StartLine}" : name;
    }
}
