namespace Tamsel.Builder;

/// <summary>Checks the levels through which all players must go. One wrong value there would lock everybody out.</summary>
internal static class NeededLevels
{
    private static readonly Dictionary<string, ELevelType> _types = new()
    {
        [LevelDefDefines.MAIN_MENU] = ELevelType.MAIN_MENU,
        [LevelDefDefines.UI_LOGINANDREGISTRATIONSTAGE] = ELevelType.MAIN_MENU,
        [LevelDefDefines.UI_FIRSTCREATURESTAGE] = ELevelType.EDITOR,
        [LevelDefDefines.UI_FIRSTAVATARSTAGE] = ELevelType.EDITOR,
        [LevelDefDefines.TUTORIALCITYULMORA] = ELevelType.TUTORIAL,
        // Players also go there if another level refuses them.
        [LevelDefDefines.CITYULMORA] = ELevelType.WORLD,
        [LevelDefDefines.SANCTUARY] = ELevelType.DEN,
    };

    internal static void Check(ChartSet definitions, Problems problems)
    {
        var levels = definitions.Components<LevelDefComponent>(WorldFile.Levels)
            .ToDictionary(static level => level.Id, static level => level.Component);
        foreach (var (id, type) in _types)
        {
            if (definitions.Find(id) is not { } def || levels.GetValueOrDefault(id) is { } level && (int?)level["levelType"] == (int)type
                && (string?)level["_levelSceneName"] is { Length: > 0 } && (bool?)level["disabled"] != true
                && !BaseDef.isValidDefID((string?)level["calendarDefID"]))
                continue;
            problems.Add(new Problem(def.source, def.line, $"Nobody could play without the level \"{def.name}\": it needs its scene and the type "
                + $"{type}, and must always be open, so it can't be disabled or have a calendar."));
        }
    }
}
