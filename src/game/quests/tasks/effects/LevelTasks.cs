// Steps that load levels.

/// <summary>Takes the player to another level.</summary>
[NotYetUsed("For quests that take the player to another level.")]
public sealed class LoadLevel : ActionTask
{
    [ChartDef("Level")] public string levelDefId = "";

    public override string Info => "Loads into a level using RoomManager.LoadLevel";

    protected override void OnExecute()
    {
        RoomManager.instance.OrFail().LoadLevel(levelDefId);
        EndAction();
    }
}

/// <summary>Takes the player to a level that is named by its definition.</summary>
[NotYetUsed("SimpleTeleport also chooses the place where the player arrives.")]
public sealed class NetworkObjectLoadLevelTMP : ActionTask
{
    public string sceneName = "";

    public override string Info => "Load Level: " + sceneName;

    protected override void OnExecute()
    {
        // An unknown name gives null. Then no level is loaded, and the step ends with false so
        // that the graph can tell.
        var level = LevelChartData.GetDefWithDefName(sceneName, true);
        if (level is not null)
            RoomManager.instance.OrFail().LoadLevel(level.defID);
        EndAction(level is not null);
    }
}

/// <summary>Loads the scene of a cutscene beside the current level. Goes in pairs with <see cref="EndCutscene"/>.</summary>
public sealed class LoadCutscene : ActionTask
{
    [ChartDef("Level")] public string levelDefId = "";

    public override string Info => levelDefId.Length > 0 ? "Loads a Cutscene" : "Loads a Cutscene. MISSING Level Def Id!";

    protected override void OnExecute()
    {
        // The result of AddLevel isn't awaited, so the step ends while the scene may still be
        // loading. Without an id nothing is loaded and the step ends with false.
        if (levelDefId.Length > 0)
            RoomManager.instance.OrFail().AddLevel(levelDefId);
        EndAction(levelDefId.Length > 0);
    }
}

public sealed class EndCutscene : ActionTask
{
    [ChartDef("Level")] public string levelDefId = "";

    public override string Info => levelDefId.Length > 0 ? "Ends a Cutscene" : "Ends a Cutscene. MISSING Level Def Id!";

    protected override void OnExecute()
    {
        // Must get the same id as the LoadCutscene before it, as the level is removed by that id
        // alone.
        if (levelDefId.Length > 0)
            RoomManager.instance.OrFail().RemoveLevel(levelDefId);
        EndAction(levelDefId.Length > 0);
    }
}

/// <summary>Loads a scene beside the current level, or removes it.</summary>
public sealed class LoadBundledLevel : ActionTask
{
    public enum ELevelType { Level = 0, LevelOverride = 1 }

    public ELevelType levelType;
    public bool loadLevel = true;
    public bool waitToContinue;
    public string levelName = "";
    [ChartDef("Level")] public string levelDefID = "";
    public string levelOverrideName = "";
    [ChartDef("LevelOverride")] public string levelOverrideDefID = "";

    /// <summary>
    /// The number of the newest run. Load keeps the number it was started with and ends the step
    /// only if the two are still equal.
    /// </summary>
    private int _run;

    /// <summary>
    /// The pair of fields that counts for the chosen type; the other pair is ignored. The work is
    /// done by the id, while the name serves Info and the check in OnExecute.
    /// </summary>
    private (string Name, string Id) Chosen => levelType == ELevelType.Level ? (levelName, levelDefID) : (levelOverrideName, levelOverrideDefID);

    public override string Info => Chosen is { Name.Length: > 0, Id.Length: > 0 } level
        ? $"Bundled Scene {(loadLevel ? "Load" : "Unload")} {levelType} {level.Name}"
        : levelType == ELevelType.Level ? "!!Missing Bundled Scene levelName or levelDefID!!"
        : "!!Missing Bundled Scene levelOverrideName or levelOverrideDefID!!";

    protected override void OnExecute()
    {
        // Both fields must be filled, although Load doesn't use the name: an id without a name
        // makes the step fail before anything is loaded.
        if (Chosen is not { Name.Length: > 0, Id.Length: > 0 })
        {
            EndAction(false);
            return;
        }
        // If the step doesn't wait, the graph goes on at once while this routine is still loading.
        StartRoutine(Load(++_run));
        if (!waitToContinue)
            EndAction();
    }

    /// <summary>
    /// Takes one of four ways, by type and by loadLevel. Loading is awaited inside the routine, so
    /// the step's end is reported only after the scene has been added.
    /// </summary>
    private IEnumerator Load(int run)
    {
        bool success = true;
        if (levelType == ELevelType.LevelOverride)
        {
            var def = LevelOverrideChartData.GetDefWithDefID(levelOverrideDefID, true);
            // An unknown override, or one without this component, has no scene name to work with.
            // This is the one case in which the routine reports false.
            if (def?.GetComponent<LevelOverrideDefComponent>() is not { } scene)
                success = false;
            else if (!loadLevel)
                Unload(scene.FullLevelSceneName);
            else
            {
                // The bundle must be there before the scene is loaded by its name. An override
                // without a bundle id goes straight to the scene.
                if (def.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } bundle)
                    yield return CoreBundleManager2.LoadBundledLevelAndWait(bundle);
                yield return CoreLevelManager.LoadLevelAdditiveAsync(scene.FullLevelSceneName);
            }
        }
        else if (loadLevel)
            yield return RoomManager.instance.OrFail().AddLevel(levelDefID);
        else
            RoomManager.instance.OrFail().RemoveLevel(levelDefID);
        // Neither way of removing a scene is awaited, so the routine pauses once before it reports
        // the end.
        if (!loadLevel)
            yield return null;
        if (run == _run)
            EndAction(success);
    }

    private static void Unload(string name)
    {
        // A scene that isn't found is left alone, and the step still counts as a success.
        if (Scenes.Find(name) is { } scene)
            Scenes.Unload(scene);
    }

    /// <summary>
    /// Makes the number in a running Load outdated, so its late end can't finish a step that was
    /// stopped or has started again.
    /// </summary>
    protected override void OnStop() => _run++;
}
