/*
 * Compares a fixed table of levels, each with the type and the scene that it must have, with the
 * level components in the definitions. Check, which WorldFile.Check calls, adds one problem for
 * each level of the table that differs.
 */
namespace Tamsel.Builder;

/// <summary>Checks the levels through which all players must go. One wrong value there would lock everybody out.</summary>
internal static class NeededLevels
{
    private static readonly Dictionary<string, (ELevelType Type, string Scene)> _levels = new()
    {
        [LevelDefDefines.MAIN_MENU] = (ELevelType.MAIN_MENU, "MainMenu"),
        [LevelDefDefines.UI_LOGINANDREGISTRATIONSTAGE] = (ELevelType.MAIN_MENU, "LoginStage"),
        [LevelDefDefines.UI_FIRSTCREATURESTAGE] = (ELevelType.EDITOR, "FirstCreatureStage"),
        [LevelDefDefines.UI_FIRSTAVATARSTAGE] = (ELevelType.EDITOR, "FirstAvatarStage"),
        [LevelDefDefines.TUTORIALCITYULMORA] = (ELevelType.TUTORIAL, "island"),
        // Players also go there if another level refuses them.
        [LevelDefDefines.CITYULMORA] = (ELevelType.WORLD, "island"),
        [LevelDefDefines.SANCTUARY] = (ELevelType.DEN, "home"),
    };

    internal static void Check(ChartSet definitions, Problems problems)
    {
        var levels = definitions.Components<LevelDefComponent>(WorldFile.Levels)
            .ToDictionary(static level => level.Id, static level => level.Component);
        foreach (var (id, (type, scene)) in _levels)
        {
            // A level passes if no definition has its id, or if its component has the type and
            // scene of the table, isn't disabled and names no valid calendar. A definition that
            // lacks the level component is reported, because the lookup then gives null and the
            // whole second half fails.
            if (definitions.Find(id) is not { } def || levels.GetValueOrDefault(id) is { } level && (int?)level["levelType"] == (int)type
                && (string?)level["_levelSceneName"] == scene && (bool?)level["disabled"] != true
                && !BaseDef.isValidDefID((string?)level["calendarDefID"]))
                continue;
            problems.Add(new Problem(def.source, def.line, $"Nobody could play without the level \"{def.name}\": it needs the scene \"{scene}\" "
                + $"and the type {type}, and must always be open, so it can't be disabled or have a calendar."));
        }
    }
}
