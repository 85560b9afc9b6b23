/*
 * Builds small levels and checks the script the build stores for them, or the message that stops
 * the build. Most tests compose their XML with WriteLevel and Thing. After a good build, Script
 * reads the result back from the chart database and Short turns a state into one line that is easy
 * to compare. The later tests look only at the log, for rules that span several objects, levels or
 * charts, such as ids used twice or loot that is missing.
 */
namespace Tamsel.Builder.Tests;

/// <summary>Turns the graphs of a level's objects into commands for the server.</summary>
public class LevelScriptTests : ContentTest
{
    /// <summary>
    /// The 8 must match the Def that WriteLevel puts in Defs.xml and the defId that Script asks
    /// for.
    /// </summary>
    private const string Objects = """<Object name="Objects"><NetworkedScene networkedObjectsChartID="8"/></Object>""";

    private void WriteLevel(string objects)
    {
        Write("Defs.xml", """<Chart name="NetworkedObjects"><Def id="8" name="Objects"/></Chart>""");
        Write("Loot.xml", """<Chart name="Loot"><Def id="9" name="Find"/></Chart>""");
        Write("Level.xml", $"<Scene>{Objects}{objects}</Scene>");
    }

    /// <summary>
    /// Each element in steps becomes a state of its own, as it stands directly in the switch.
    /// Several commands for one state need a SequenceNode around them.
    /// </summary>
    private static string Thing(string name, string steps, string type = "treasure", string more = "") => $"""
        <Object name="{name}">
          <NetworkedObjectInfo actorType="{type}"/>{more}
          <GraphOwner><steps><SwitchNode tag="states"><steps>{steps}</steps></SwitchNode></steps></GraphOwner>
        </Object>
        """;

    /// <summary>
    /// Reads what the last build stored, so it needs a successful one: without a row for the chart
    /// the index throws. The script is packed into the last cell of that row.
    /// </summary>
    private QuestExportObject Script()
    {
        var cells = new List<string>();
        ChartRow.Read(Query("plain/charts_shared.db", "SELECT data FROM NetworkedObjectsChart WHERE defId = '8'")[0], cells);
        return QuestExportObject.FromJson(QuestExportObject.Unpack(cells[^1]));
    }

    /// <summary>"1(7) 52(3){1:41(9 0)}" is a command with a value, then a check with one branch.</summary>
    private static string Short(NetworkObjectState state) => string.Join(' ', state.cmds.Select(command =>
        $"{command.cmd}({string.Join(' ', command.cmdParams)})"
        + (command.branches is { } branches ? $"{{{string.Join(' ', branches.Select(branch => $"{branch.name}:{Short(branch)}"))}}}" : "")));

    /// <summary>
    /// With setType add_1 the command is 12 instead of 1, a WaitNode leaves no command, and a
    /// setValue left out becomes 0. The empty "yes" of the IfNode leaves no branch, so only branch
    /// 0, for "no", remains.
    /// </summary>
    [Theory]
    [InlineData("""<NetworkObjectSetState setValue="7"/>""", "1(7)")]
    [InlineData("""
        <SequenceNode><steps><NetworkObjectSetState setType="add_1"/><WaitNode/><QuestGiveEmbers emberAmount="5"/></steps></SequenceNode>
        """, "12(0) 9(5)")]
    [InlineData("""<QuestGiveLoot lootDefID="9"/>""", "41(9 0 0)")]
    [InlineData("""<NetworkObjectSetState actionObjects="multiple" networkedObjectInfos="#Door #Chest"/>""", "1(0) 1(0) 1(0)")]
    [InlineData("""
        <IfNode><condition><NetworkObjectCheckState checkType="LessOrEqualTo" checkValue="3"/></condition>
          <yes><SequenceNode/></yes><no><NetworkObjectStartStop on="#Door"/></no></IfNode>
        """, "54(3){0:26(0)}")]
    [InlineData("""<QuestObjectives questObjectiveListIndex="-1" objectiveIndex="2" taskIndex="0"/>""", "20(-1 2 0)")]
    public void Steps_become_commands(string step, string commands)
    {
        WriteLevel(Thing("Chest", step) + Thing("Door", "<SequenceNode/>", "variable"));
        string log = Build(out bool good);
        Assert.True(good, log);
        var script = Script();
        // Door comes first although the level has it after Chest, so the script does not keep the
        // level's order. Its graph does nothing, which leaves it an entry without states.
        Assert.Equal(["Door", "Chest"], script.actors.Select(actor => actor.name));
        Assert.Empty(script.actors[0].states!);
        Assert.Equal(commands, Short(script.actors[1].states!.Single()));
        var actors = script.actors.ToDictionary(actor => actor.name, actor => actor.uuid);
        Assert.All(actors.Values, id => Assert.Equal(36, id.Length));

        // The ids stay the same when other things change.
        WriteLevel(Thing("New", "<SequenceNode/>") + Thing("Chest", step) + Thing("Door", "<SequenceNode/>", "variable"));
        Build(out good);
        Assert.True(good);
        // New is left out because the first build had no id for it. Chest and Door have each moved
        // down a place, so random ids or ids counted by position would differ.
        Assert.All(Script().actors.Where(actor => actor.name != "New"), actor => Assert.Equal(actors[actor.name], actor.uuid));
    }

    [Fact]
    public void Draws_and_questions_have_branches()
    {
        WriteLevel("""
            <Object name="Chest">
              <NetworkedObjectInfo actorType="npc"/>
              <GraphOwner><steps><SelectorNode><steps>
                <SwitchNode tag="states"><steps>
                  <NetworkObjectShowDialog/>
                  <NetworkObjectMake tag="5" makeNodeTag="luck"/>
                </steps></SwitchNode>
                <ChanceNode tag="luck" weights="1 1 2"><steps>
                  <QuestOnExit cmdId="1"/><SequenceNode/><QuestOnExit cmdId="3"/>
                </steps></ChanceNode>
              </steps></SelectorNode></steps></GraphOwner>
              <Object name="Talk">
                <DialogueTreeController><steps><SequenceNode><steps>
                  <QuestOnExit tag="yes" cmdId="7"/><QuestOnExit tag="NO" cmdId="8"/>
                </steps></SequenceNode></steps></DialogueTreeController>
              </Object>
            </Object>
            """);
        string log = Build(out bool good);
        Assert.True(good, log);
        // A state is named by its tag, 5, or without one by its index, 0. The answers come from
        // the dialogue in the child Talk: NO gives 0 and yes gives 1, in either case of letters.
        // The weights 1 1 2 become running percentages of their sum 4: 25, 50 and 100. The empty
        // middle draw keeps its branch, or its share would fall to the next one.
        Assert.Equal(["0: 3(0){0:19(8) 1:19(7)}", "5: 29(1){25:19(1) 50: 100:19(3)}"],
            Script().actors.Single().states!.Select(state => $"{state.name}: {Short(state)}"));
    }

    /// <summary>
    /// In the first row #Objects does exist, but it has a NetworkedScene and no
    /// NetworkedObjectInfo. The last row fails because the only loot that WriteLevel defines is 9.
    /// </summary>
    [Theory]
    [InlineData("""<WaitNode/><NetworkObjectSetState setValue="$none" on="#Objects"/>""", 3, "must work on an object with a NetworkedObjectInfo")]
    [InlineData("<QuestGiveLoot/>", 3, "A QuestGiveLoot lacks a value.")]
    [InlineData("<NotNode><step><QuestOnExit/></step></NotNode>", 3, "The server can't run a NotNode")]
    [InlineData("""<QuestOnExit tag="open"/>""", 3, "The tag \"open\" is no state")]
    [InlineData("""<IfNode><condition><NetworkObjectCheckState checkType="LessThan"/></condition><yes><QuestOnExit/></yes></IfNode>""", 3,
        "The server can't compare by LessThan")]
    [InlineData("""<IfNode><condition><NetworkObjectCheckState not="true"/></condition><yes><QuestOnExit/></yes></IfNode>""", 3,
        "can't reverse a condition")]
    [InlineData("""<QuestObjectives objectiveAction="GiveObjective"/>""", 3, "Set questObjectiveListIndex and objectiveIndex.")]
    [InlineData("<SocialExpanseLockedChestGiveLoot/>", 3, "There is no loot for a SocialExpanseBronzeChest in this land")]
    public void Mistakes_stop_the_build_with_their_place(string step, int line, string message)
    {
        WriteLevel(Thing("Chest", step));
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains($"assets/Level.xml:{line}: ", log);
        Assert.Contains(message, log);
    }

    /// <summary>A daily quest counts what players do at the objects that have its id as their name.</summary>
    [Theory]
    [InlineData("Daily_Crows", 1, null)]
    [InlineData("Daily_Crows", 2, "it needs 2 objects called \"Daily_Crows\", but the level has 1.")]
    [InlineData("Daily_Crows", 2, "it can count up to 1, and asks for 2.")]
    [InlineData("Daily_Crow", 0, "What players report here counts for nothing.")]
    public void Daily_quests_can_be_done(string report, int total, string? error)
    {
        // The quest has two states, 0 and 1, so it can count up to 1. A total of 2 with one object
        // brings both messages, and each of those rows checks one. With 0 the quest asks for no
        // objects, which leaves the misspelt Daily_Crow as the mistake.
        WriteLevel($"""
            <Object name="Quest">
              <NetworkedObjectInfo actorType="dailyQuest" uuid="Daily_Crows" local="{total}"/>
              <GraphOwner><steps><SwitchNode tag="states"><steps><SequenceNode/><SequenceNode/></steps></SwitchNode></steps></GraphOwner>
            </Object>
            <Object name="{report}"><NetworkedObjectInfo actorType="npc"/></Object>
            """);
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>Authors copy dig spots and chests from one land to another.</summary>
    [Fact]
    public void Things_of_two_lands_need_uuids_of_their_own()
    {
        const string spot = """<Object name="Spot"><NetworkedObjectInfo actorType="treasure" uuid="wood_dig1"/></Object>""";
        WriteLevel(spot);
        // Replaces the Defs.xml that WriteLevel has just written, so it must come after that call.
        // It gives the second land a Def of its own, which leaves the shared uuid as the mistake.
        Write("Defs.xml", """<Chart name="NetworkedObjects"><Def id="8" name="Objects"/><Def id="10" name="Others"/></Chart>""");
        Write("Other.xml", $"""<Scene><Object name="Others"><NetworkedScene networkedObjectsChartID="10"/></Object>{spot}</Scene>""");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Other.xml: \"Spot\" has the uuid \"wood_dig1\" of something in Level.xml", log);
    }

    /// <summary>Authors copy a resident to add another one.</summary>
    [Fact]
    public void Residents_need_numbers_of_their_own()
    {
        Write("Level.xml", """
            <Scene>
              <Object name="Juniper"><ResidentRound number="2" residentName="Juniper"/></Object>
              <Object name="Wren"><ResidentRound number="2" residentName="Wren"/></Object>
            </Scene>
            """);
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Level.xml: Juniper and Wren can't have the number 2", log);
    }

    /// <summary>Whoever comes back into a gate leaves again at once.</summary>
    [Theory]
    [InlineData(2, true)]
    [InlineData(0.9f, false)]
    public void Players_come_back_beside_a_gate(float away, bool isGood)
    {
        // The box is 1 wide and the scale 2, so the gate reaches from x = 2 to 4. Back stands at
        // 5, outside, or at 3.9, inside. Without the scale the edge would be at 3.5 and 3.9 would
        // pass, so the second row also checks that the scale counts.
        Write("Level.xml", $"""
            <Scene>
              <Object name="Gate" position="3 0 0" scale="2"><BoxCollider size="1 1 1"/><LevelGate toLevelID="-1" returnSpawnPoint="#Back"/></Object>
              <Object name="Back" position="{3 + away} 0 0"/>
            </Scene>
            """);
        string log = Build(out bool good);
        Assert.True(good == isGood, log);
        Assert.Equal(!isGood, log.Contains("The returnSpawnPoint [Back] is within the LevelGate volume [Gate]."));
    }

    [Theory]
    [InlineData(0, 0, null)]
    [InlineData(0, 1, "\"Chest\" counts for something that \"Socks\" doesn't have")]
    [InlineData(2, 0, "\"Chest\" counts for something that \"Socks\" doesn't have")]
    public void Steps_count_for_tasks_that_the_quest_has(int objective, int task, string? error)
    {
        // Objective 0 has one task and objective 1 has none. So 0 and 0 is there, 0 and 1 asks for
        // a second task, and 2 and 0 for a third objective.
        Write("Quests.xml", """
            <Chart name="Quest"><Def id="10" name="Socks"><QuestDefComponent><primaryObjectives>
              <Item><tasks><Item targetProgress="3"/></tasks></Item><Item isFinalObjective="true"/>
            </primaryObjectives></QuestDefComponent></Def></Chart>
            """);
        WriteLevel(Thing("Chest",
            $"""<QuestObjectives questChartID="Socks" questObjectiveListIndex="-1" objectiveIndex="{objective}" taskIndex="{task}"/>"""));
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>Not every land has loot for chests of each metal.</summary>
    [Theory]
    [InlineData(LootDefDefines.EMBERCOAST_GOLDCHEST, null)]
    [InlineData("9", "\"Chest\" would be empty")]
    public void Locked_chests_have_something_inside(string loot, string? error)
    {
        // The loot of a locked chest depends on the land, so this level takes a known land's id
        // instead of the 8 in WriteLevel. The rows differ only in the loot's id, and with 9 the
        // chest finds none.
        const string coast = NetworkedObjectsDefDefines.EMBERCOAST_OBJECTS;
        string chest = Thing("Chest", "<SocialExpanseLockedChestGiveLoot chestType=\"SocialExpanseGoldChest\"/>");
        Write("Defs.xml", $"""<Chart name="NetworkedObjects"><Def id="{coast}" name="Objects"/></Chart>""");
        Write("Loot.xml", $"""<Chart name="Loot"><Def id="{loot}" name="Find"/></Chart>""");
        Write("Level.xml", $"""<Scene><Object name="Objects"><NetworkedScene networkedObjectsChartID="{coast}"/></Object>{chest}</Scene>""");
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }
}
