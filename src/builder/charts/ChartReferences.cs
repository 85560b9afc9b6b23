/*
 * Walks through the fields of a component and notes in its definition's row what they name:
 * bundles and scenes in "assets", other definitions in "references". Find calls itself for nested
 * records and lists of records with the same row, so all finds end up in one place. ChartSet
 * checks them later.
 */
using System.Reflection;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Finds what definitions refer to.</summary>
internal static class ChartReferences
{
    /// <summary>Notes the definitions, bundles and scenes that a component names.</summary>
    /// <param name="visit">Gets the classes whose fields the component stores.</param>
    internal static void Find(object record, ChartDefRow row, Action<Type> visit)
    {
        // Nested records report their classes too, and a class comes again for each item of a
        // list.
        visit(record.GetType());
        foreach (var field in FieldTable.Of(record.GetType()).Fields)
        {
            object? value = field.Get(record);
            if (value is ChartBundle { bundlePath.Length: > 0 } bundle)
                row.assets.Add(bundle.bundlePath);
            // The first letter is left out so that "levelSceneName" and "LevelSceneName" both
            // match.
            if (value is string { Length: > 0 } scene && field.Name.EndsWith("evelSceneName", StringComparison.Ordinal))
                row.assets.Add(ChartSet.ScenePrefix + scene);
            if (field.Info.GetCustomAttribute<ChartDefAttribute>() is { } target)
            {
                IEnumerable<string> ids = value switch
                {
                    string id => [id],
                    List<string> list => list,
                    ChartDef def => [def.DefID],
                    ChartDefList defs => defs.DefIDs,
                    _ => [],
                };
                // Ids that are not valid are dropped here, so they never show up as missing
                // definitions.
                row.references.AddRange(ids.Where(BaseDef.isValidDefID)
                    .Select(id => new ChartReference
                    {
                        chart = target.TargetChartName, id = id, needs = target.Needs?.Name ?? "",
                        templates = [.. target.TargetChartTemplates], line = row.line,
                    }));
            }
            else if (field.Kind is ISequenceKind { Item: IRecordKind } && value is System.Collections.IEnumerable items)
            {
                foreach (object? item in items)
                    Find(item!, row, visit);
            }
            else if (field.Kind is IRecordKind && value is not null)
                Find(value, row, visit);
        }
    }
}
