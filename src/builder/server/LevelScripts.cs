/*
 * Merges the script of each built scene into the row of the definition that the scene names, and
 * checks it on the way. Write finds the row, parses the script, reports what players couldn't use
 * or finish, fills in values from other definitions, and puts the packed script in place of the
 * empty last column. Mistakes inside a script are only reported and the row is written all the
 * same, while a scene without a usable row is skipped. Of cuts that column out again, so it gives
 * a script only after Write has changed the rows.
 */
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>Writes the script of each level into the definition of the level's objects.</summary>
internal static class LevelScripts
{
    private const string Chart = "NetworkedObjects", Column = "ScriptJson";

    /// <summary>The end of a definition whose last column, the one for the script, is still empty.</summary>
    private const string Empty = ",-1";

    internal static void Write(IEnumerable<BuiltFile> files, ChartSet definitions, Problems problems)
    {
        var harvests = definitions.Components<InteractableDefComponent>("Interactable")
            .ToDictionary(use => use.Id, use => (string?)use.Component["harvestPointRef"]);
        var limited = definitions.Components<SpawnLimitDefComponent>("Interactable").Select(static use => use.Id).ToHashSet();
        var quests = WorldFile.Quests(definitions);
        // Shared by all scenes of the run, so a uuid is found again across scenes as well as
        // within one. The first scene to use it keeps the entry.
        var sceneOf = new Dictionary<string, string>();
        foreach (var scene in files.Where(file => file.script.Length > 0))
        {
            // An id alone isn't enough: it could belong to a row of another chart, whose last
            // column means something else.
            if (definitions.Find(scene.scriptOwner) is not { } row || row.chart != ChartClasses.ByName[Chart].FullName)
            {
                problems.Add(new Problem(scene.source, 0,
                    $"networkedObjectsChartID=\"{scene.scriptOwner}\" is no definition of the chart \"{Chart}\"."));
                continue;
            }
            // This also catches a second scene with the same owner, because the first one has
            // already replaced the ending.
            if (!row.data.EndsWith(Empty, StringComparison.Ordinal))
            {
                problems.Add(new Problem(row.source, row.line, $"\"{row.name}\" has a script already: each scene needs a definition of its own, "
                    + $"and the builder writes {Column}."));
                continue;
            }
            var script = QuestExportObject.FromJson(scene.script);
            foreach (var thing in script.actors)
            {
                // The server stores under this uuid what a player has found today, and doesn't ask for the land.
                if (!sceneOf.TryAdd(thing.uuid, scene.source))
                {
                    problems.Add(new Problem(scene.source, 0, $"\"{thing.name}\" has the uuid \"{thing.uuid}\" of something in "
                        + $"{sceneOf[thing.uuid]}: whoever has used one couldn't use the other. Give it its own."));
                }
                // IsIdle lets through only steps whose quest is known, so the fourth parameter can
                // be read here without a check.
                foreach (var step in (thing.states ?? []).SelectMany(StepsOf).Where(step => IsIdle(step, quests)))
                {
                    string quest = definitions.Find(step.cmdParams[3])!.name;
                    problems.Add(new Problem(scene.source, 0, $"\"{thing.name}\" counts for something that \"{quest}\" doesn't have: "
                        + $"list {step.cmdParams[0]}, objective {step.cmdParams[1]}. Objectives and tasks are counted from 0."));
                }
                foreach (var step in (thing.states ?? []).SelectMany(StepsOf)
                    .Where(step => step.cmd == QuestScriptCommands.GiveLoot && definitions.Find(step.cmdParams[0]) is null))
                {
                    problems.Add(new Problem(scene.source, 0, $"\"{thing.name}\" would be empty: no Loot has the id {step.cmdParams[0]}. "
                        + "Write one, as in interaction/chests/ChestLoot.xml."));
                }
            }
            // Has to happen before the script is packed below. The harvest point comes from the
            // definition of the plant's use; a missing or empty reference becomes "0".
            foreach (var plant in script.actors.Where(actor => actor.type == $"{(int)NetworkedObjectInfo.EActorType.harvestItem}"))
                plant.subDefId = harvests.GetValueOrDefault(plant.defId) is { Length: > 0 } point ? point : "0";
            foreach (var thing in script.actors)
            {
                // Things with a limit get both group fields even if they stand in no group: an
                // empty uuid and a count of "0".
                if (limited.Contains(thing.defId))
                    (thing.groupUuid, thing.groupCount) = (thing.groupUuid ?? "", thing.groupCount ?? "0");
                else if (thing.groupUuid is not null)
                    problems.Add(new Problem(scene.source, 0, $"\"{thing.name}\" stands below a GroupInfo, but what players do there "
                        + "is not limited: its definition needs a <SpawnLimitDefComponent />."));
            }
            // A row "a,b,-1" becomes "a,b," and the packed script. Of takes what follows the last
            // comma, so the packed text must not contain one.
            row.data = row.data[..^Empty.Length] + ',' + QuestExportObject.Pack(script.ToJson());
        }
    }

    /// <summary>
    /// Goes down into branches at any depth, and gives each step before the steps of its branches:
    /// A with a branch holding B, followed by C, gives A, B, C.
    /// </summary>
    private static IEnumerable<NetworkObjectCmd> StepsOf(NetworkObjectState state) =>
        state.cmds.SelectMany(static step => (step.branches ?? []).SelectMany(StepsOf).Prepend(step));

    /// <summary>Whether a step is for an objective or a task that its quest doesn't have. Players could never finish the quest.</summary>
    private static bool IsIdle(NetworkObjectCmd step, JsonObject quests)
    {
        // Without a quest, the step is for the whole room.
        if (step.cmd is not (QuestScriptCommands.UpdateTask or QuestScriptCommands.GiveObjective)
            || quests[step.cmdParams.ElementAtOrDefault(3) ?? ""] is not { } quest)
            return false;
        // The parameters are the list, the objective, the task and the quest. An unknown list or
        // an objective past the end gives null, but text that is no number throws.
        var tasks = quest["lists"]![step.cmdParams[0]]?.AsArray().ElementAtOrDefault(int.Parse(step.cmdParams[1]))?["targets"]!.AsArray();
        // With two tasks, 0 and 1 pass and 2 is refused. GiveObjective names no task, so for it
        // the objective only has to exist.
        return tasks is null || step.cmd == QuestScriptCommands.UpdateTask && int.Parse(step.cmdParams[2]) >= tasks.Count;
    }

    /// <summary>The script of a scene as the server gets it. Null if it has none.</summary>
    internal static string? Of(BuiltFile scene, ChartSet definitions) =>
        scene.script.Length > 0 && definitions.Find(scene.scriptOwner) is { } row ? row.data[(row.data.LastIndexOf(',') + 1)..] : null;
}
