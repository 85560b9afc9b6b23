using System.Reflection;

namespace Tamsel.Builder;

/// <summary>
/// The constants by which the game's code names definitions: <c>LevelDefDefines.CITYULMORA</c> is the id of the level
/// "CityUlmora". They are written by hand, so the builder compares them with the definitions.
/// </summary>
internal sealed class DefinitionConstants
{
    private const string Suffix = "DefDefines";

    /// <summary>Shorter texts of digits aren't taken for ids, since most of them are counts or measures.</summary>
    internal const int ShortestBareId = 4;

    private readonly Dictionary<string, List<FieldInfo>> _byId = [];

    internal DefinitionConstants(IEnumerable<Assembly> game)
    {
        foreach (var constant in game.SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.Name.EndsWith(Suffix, StringComparison.Ordinal))
            .SelectMany(type => type.GetFields()).Where(field => field.IsLiteral))
        {
            string id = (string)constant.GetRawConstantValue()!;
            if (!_byId.TryGetValue(id, out var known))
                _byId[id] = known = [];
            known.Add(constant);
        }
    }

    /// <summary>Whether a constant stands for the id. A text of three digits can also be a count.</summary>
    internal bool Know(string id) => _byId.ContainsKey(id);

    /// <summary>
    /// Reports constants without a definition, unless they are marked as <see cref="NotYetDefinedAttribute"/>, and constants whose names differ
    /// from those of their definitions. Warns of bare numbers in the code.
    /// </summary>
    internal void Check(ChartSet definitions, IEnumerable<CodeId> uses, Problems problems)
    {
        foreach (var constant in _byId.Values.SelectMany(constants => constants))
        {
            var definition = DefinitionOf(constant, definitions);
            bool isMarked = constant.IsDefined(typeof(NotYetDefinedAttribute));
            if (definition is null && !isMarked)
                Report($"{Describe(constant)} ({constant.GetRawConstantValue()}) has no definition, and the program may need it: write it, "
                    + "or mark the constant as [NotYetDefined].");
            else if (definition is not null && NameFor(definition) != constant.Name)
                Report($"{Describe(constant)} is the id of \"{definition.name}\" ({definition.source}:{definition.line}): give both the same name.");
            else if (definition is not null && isMarked)
                Report($"{Describe(constant)} has a definition now ({definition.source}:{definition.line}): remove [NotYetDefined].");
        }
        foreach (var use in uses.Where(use => use.Id.Length >= ShortestBareId && !Know(use.Id)))
        {
            if (definitions.Find(use.Id) is { } bare)
            {
                Report($"{use.Place}: \"{use.Id}\" is \"{bare.name}\" ({bare.source}:{bare.line}): "
                    + $"add a constant {NameFor(bare)} to a {Suffix} class and use it.", isWarning: true);
            }
        }

        void Report(string message, bool isWarning = false) => problems.Add(new Problem("", 0, message, isWarning));
    }

    /// <summary>A class such as ShopDefDefines has no chart of its own name. Its definitions can lie in any chart.</summary>
    private static ChartDefRow? DefinitionOf(FieldInfo constant, ChartSet definitions)
    {
        var definition = definitions.Find((string)constant.GetRawConstantValue()!);
        return definition is not null && ChartClasses.ByName.TryGetValue(constant.DeclaringType!.Name.Replace(Suffix, ""), out var chart)
            && definition.chart != chart.FullName
            ? null : definition;
    }

    private static string Describe(FieldInfo constant) => $"{constant.DeclaringType!.Name}.{constant.Name}";

    /// <summary>"Look_Ember" becomes "LOOK_EMBER".</summary>
    private static string NameFor(ChartDefRow definition) =>
        string.Concat(definition.name.Select(letter => char.IsAsciiLetterOrDigit(letter) ? char.ToUpperInvariant(letter) : '_'));
}
