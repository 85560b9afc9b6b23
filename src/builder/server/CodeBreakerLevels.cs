using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Checks the levels of the code breakers.</summary>
internal static class CodeBreakerLevels
{
    /// <summary>The fewest colours that a level can offer. The game shows them on a wheel, which has at least this many places.</summary>
    private const int FewestColors = 2;

    /// <summary>
    /// Refuses levels with too few colours for a code. The server could think up none, so players would lose the connection there, and never come
    /// to the later levels. Also refuses levels with the same name: players' scores stay with the name when authors add levels in the middle.
    /// </summary>
    internal static void Check(ChartSet definitions, Problems problems)
    {
        foreach (var (id, json) in definitions.Components<CodeBreakerDefComponent>(WorldFile.Levels))
        {
            var def = definitions.Find(id)!;
            var levels = FieldJson.Read<CodeBreakerDefComponent>(json.ToJsonString()).levels ?? [];
            foreach (var (name, count) in levels.CountBy(static level => level.name))
            {
                if (count > 1)
                    problems.Add(new Problem(def.source, def.line, $"\"{def.name}\" has {count} levels called \"{name}\": each needs its own name."));
            }
            foreach (var level in levels)
            {
                int colors = BitOperations.PopCount((uint)level.colors);
                int needed = level.allowRepeatColors ? FewestColors : Math.Max(FewestColors, level.codeLength);
                if (colors >= needed)
                    continue;
                problems.Add(new Problem(def.source, def.line, $"Level \"{level.name}\" of \"{def.name}\" has {colors} colours, and its code needs "
                    + $"{needed}: add some, or make the code shorter. With allowRepeatColors=\"true\", {FewestColors} are enough."));
            }
        }
    }
}
