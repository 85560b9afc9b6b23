/*
 * Drives the definition editor's side without a window against a running service, and checks the
 * outcome both in the editor's entries and in what the service has stored. Open comes first in a
 * test: it starts the game, logs in and loads the project. Do then runs one of the editor's
 * coroutines to its end, so that the next line sees its result. The project is static state of
 * PropertyEditor, and entries are looked up in it by id through Entry. A second author sends
 * changes past the editor with Ask and Change, which is how the tests make two authors collide.
 */
using System.Text.Json.Nodes;
using Tamsel.Server;
using DefEntry = PropertyEditor.DefEntry;

namespace Tamsel.Authoring.Tests;

/// <summary>The tool's own side, on the real service.</summary>
public class ToolTests : AuthoringTest
{
    /// <summary>
    /// Read anew at each use, so a test that restarts the game gets the project of the new run.
    /// There is one only after Open.
    /// </summary>
    private static PropertyEditor.Project Project => PropertyEditor.CurrentProject!;
    /// <summary>
    /// An id that isn't there gives null in spite of the mark, and a test would then fail where it
    /// first uses the entry.
    /// </summary>
    private static DefEntry Entry(string id) => Project.GetDefEntry(id)!;

    /// <summary>
    /// Waits for the end of the work, not for its success. Whoever cares about that looks at
    /// CurrentState or at the service afterwards.
    /// </summary>
    private void Do(System.Collections.IEnumerator work)
    {
        var routine = GCR.instance!.StartRoutine(work);
        Until(() => !routine.IsRunning, what: "the service");
    }

    private void Open(string email = SeedAccounts.Ready)
    {
        StartGame();
        // Null means no answer yet. The wait below therefore ends with a refusal too, and the
        // assertion after it tells a refusal from a login.
        bool? success = null;
        Lathwork.promptUserforAccess("1430", (done, _) => success = done);
        Lathwork.login(email, PasswordOf(email));
        Until(() => success is not null);
        Assert.True(success);
        Do(PropertyEditor.RefreshProjectsAndChartsRoutine());
        Assert.Equal(PropertyEditor.State.Idle, PropertyEditor.CurrentState);
    }

    [Fact]
    public void KeepsUnsentEditsOverARestartAndJoinsThemWithThoseOfOthers()
    {
        Open();
        Assert.DoesNotContain(Project.Charts[0].defEntries, static entry => entry.IsDirty);
        var hat = Entry(Hat);
        // Setting the mark only sticks where something differs, so an untouched entry still reads
        // false. After the new rarity and name it reads true.
        hat.IsDirty = true;
        Assert.False(hat.IsDirty);
        hat.GetComponent<RarityDefComponent>()!.rarity = Rarity.Rare;
        hat.DefName = "Clothing_SunHat";
        Assert.True(hat.IsDirty);
        Assert.Contains("DefName: Clothing_StrawHat", hat.CachedDiffText);
        DefDrafts.Save(Project);

        // As if another game had made the edits. While it runs, they belong to it.
        string folder = PropertyEditor.PropertyChartCacheFolderPath;
        // The last number in the name ties the drafts to a tool: 7 here goes with the file tool-7
        // below. Holding that file open without sharing is what marks the other game as running.
        File.Move(Path.Combine(folder, "drafts-1-0.json"), Path.Combine(folder, "drafts-1-7.json"));
        using (new FileStream(Path.Combine(folder, "tool-7"), FileMode.Create, FileAccess.ReadWrite, FileShare.None))
        {
            // Drops the edit from memory, so that after the refresh it could only come back from
            // the drafts file. It must not while tool-7 is held; once the file is closed, the next
            // Open takes the drafts over.
            hat.Revert();
            Do(Project.RefreshChartsRoutine(null, null));
            Assert.False(Entry(Hat).IsDirty);
        }
        Restart();

        // Somebody else changes another value, and the same name.
        Open();
        string friend = LogInAuthor(SeedAccounts.Friend);
        var theirs = Read(friend, "CraftableItem", Hat);
        (theirs["DefName"], theirs["DataJSON"]) = ("Clothing_FieldHat", ((string)theirs["DataJSON"]!).Replace("\"count\": 180", "\"count\": 5"));
        // An empty refusal means that the service took the change. The friend's count and this
        // tool's rarity don't touch, but both changed the name, so one merge shows both a join and
        // a conflict.
        Assert.Equal("", RefusalIn(Ask(friend, "CCG", Change("CraftableItem", theirs))));

        // The edit rests on the definition as it was before the friend's change, so this delivery
        // has to fail and name who came between.
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Equal(PropertyEditor.State.FailedCommitting, PropertyEditor.CurrentState);
        Assert.Contains("friend@tamsel.example has changed", PropertyEditor.CurrentStateProgress);
        Do(Project.RefreshChartsRoutine(null, null));
        hat = Entry(Hat);
        // In a conflict the own name stays in the entry, and the other one is only reported. The
        // refresh has also put the edit on top of the friend's version, which is why the same
        // delivery passes now.
        Assert.Equal((true, "Clothing_SunHat", "Name: Clothing_FieldHat"), (hat.IsDirty, hat.DefName, Assert.Single(hat.Conflicts)));
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Equal(PropertyEditor.State.Idle, PropertyEditor.CurrentState);
        Assert.False(hat.IsDirty);
        string stored = (string)Read(friend, "CraftableItem", Hat)["DataJSON"]!;
        Assert.Contains("\"count\": 5", stored);
        Assert.Contains($"\"rarity\": {(int)Rarity.Rare}", stored);
    }

    [Fact]
    public void KnowsTextsThatBeginAlikeAndMakesNewOnes()
    {
        Open();
        var template = (LocalizationTemplate)PropertyEditor.GetChartTemplate(nameof(LocalizationTemplate)).templateInstance;
        Assert.Equal(11, template.GetSuggestions()!.Count);
        var english = Assert.Single(template.OnCreateGUI());
        english.Write("Straw h");
        // A suggestion pairs the id with the text and, in brackets, the name of its definition.
        // Seven typed letters and a space are enough to leave one.
        Assert.Equal((HatName, "Straw hat [Clothing_StrawHat_Name]"), Assert.Single(template.GetSuggestions()!));

        // Charts that were loaded without the cache can be changed like others.
        Do(Project.RefreshChartsRoutineFast(null, null));
        // Writing each definition's data again from its components must give what was loaded. Any
        // difference would mark entries as dirty that nobody has edited.
        Do(Project.RebuildAllDataJSONsRoutine());
        Assert.DoesNotContain(Project.Charts[0].defEntries, static entry => entry.IsDirty);
        english.Write("Straw hut");
        PropertyEditor.DefEntry? made = null;
        var chart = Project.GetChart("Localization")!;
        // No text is passed here. The new definition takes \"Straw hut\" from what was typed into
        // the template, and the template is empty afterwards, ready for the next one.
        Do(chart.CreateNewRoutine("Hut", nameof(LocalizationTemplate), null, null, entry => made = entry));
        Assert.Equal("Straw hut", made!.GetComponent<LocalizationDefComponent>()!.en);
        Assert.Equal("", template.EnText);
        Entry(HatName).DefName = "Hat";
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Equal(PropertyEditor.State.Idle, PropertyEditor.CurrentState);
    }

    [Fact]
    public void ReadsBackWhatItExports()
    {
        Open();
        var chart = Project.GetChart("Localization")!;
        var text = Entry(HatName);
        var words = text.GetComponent<LocalizationDefComponent>()!;
        (words.needsTranslation, words.en) = (true, "A \"hat\", made of\nstraw");
        // The fields were changed directly on the component, past the entry, so the entry has to
        // be told to look for changes.
        text.IsDirty = true;
        string table = chart.ExportAsCSV();
        Assert.StartsWith("DefID,DefName,", table);
        // A quote within a text is exported as a backtick, while the comma and the line break are
        // kept by quoting the whole cell. The import turns the backticks back into quotes.
        Assert.Contains("\"A `hat`, made of\nstraw\"", table);
        // The result counts the definitions that the import changed: only the French text differs
        // from what is loaded, so it is 1.
        Assert.Equal(1, chart.ImportAsCSV(table.Replace("Chapeau de paille", "Un chapeau")));
        Assert.Equal(("Un chapeau", "A \"hat\", made of\nstraw"), (words.fr, words.en));

        // Only the mark of texts that wait for a translation changes with an export.
        Assert.False(words.needsTranslation);
        var things = Project.GetChart("CraftableItem")!;
        things.ExportAsCSV();
        Assert.False(things.IsDirty);

        string json = chart.ExportAsJSON();
        // Takes the edits back, so that \"Un chapeau\" can only return from the exported JSON.
        text.Revert();
        Assert.Equal("Chapeau de paille", Entry(HatName).GetComponent<LocalizationDefComponent>()!.fr);
        Assert.Equal(1, chart.ImportAsJSON(json));
        Assert.Equal("Un chapeau", Entry(HatName).GetComponent<LocalizationDefComponent>()!.fr);
        // The header names three columns but the row has two cells, and the import refuses the
        // table rather than leaving the third one empty.
        Assert.Throws<FormatException>(() => chart.ImportAsCSV("DefID,DefName,fr\n1,2\n"));
        // Some of these are valid JSON of the wrong shape, such as a list or a null definition.
        // They must end in the same exception as broken text, since Assert.Throws accepts no other
        // type, not even a derived one.
        foreach (string damaged in new[] { "", "[]", "{", "null", """{"charts":null}""", """{"charts":[{"name":"Localization","defs":[null]}]}""" })
            Assert.Throws<System.Text.Json.JsonException>(() => chart.ImportAsJSON(damaged));
        // A damaged definition stays as it was.
        Assert.Equal(0, chart.ImportAsJSON(json.Replace("componentClass", "class")));
        ExpectErrors("Exception on DataJSON");
        Assert.Equal("Un chapeau", Entry(HatName).GetComponent<LocalizationDefComponent>()!.fr);
    }

    [Fact]
    public void RefusesValuesThatWouldKeepADeliveryFromEverybody()
    {
        const string challengeId = "54600", word = nameof(AchievementActionType.GainItem), wrong = "GainItm";
        Open();
        var challenge = Entry(challengeId).GetComponent<SeasonPassChallengeDefComponent>()!;
        var actions = FieldTable.Of(challenge.GetType()).Find(nameof(challenge.actions))!;
        string before = FieldText.Read(challenge, actions);
        // Write returns null when it took the text and the reason when it didn't. The value must
        // then be as before, which the next line checks.
        Assert.StartsWith($"can't hold \"{wrong}\", only {word}, ", FieldText.Write(challenge, actions, before.Replace(word, wrong)));
        Assert.Equal(before, FieldText.Read(challenge, actions));

        var chart = Project.GetChart("CraftableItem")!;
        // The import checks values as the field does: the definitions with the wrong word are
        // refused, the others are unchanged, so the count is 0.
        Assert.Equal(0, chart.ImportAsJSON(chart.ExportAsJSON().Replace(word, wrong)));
        ExpectErrors($"can't hold \"{wrong}\"");
        Assert.Equal(before, FieldText.Read(Entry(challengeId).GetComponent<SeasonPassChallengeDefComponent>()!, actions));

        // A wrong value from an older game doesn't keep the others from being edited.
        challenge.actions[0].action = wrong;
        Assert.Null(FieldText.Write(challenge, actions, FieldText.Read(challenge, actions).Replace("30", "40")));
        Assert.Equal(40, challenge.actions[0].value);
    }

    [Fact]
    public void RepairsDefinitionsOfAnOlderGame()
    {
        Open();
        string friend = LogInAuthor(SeedAccounts.Friend);
        // Kept from before the friend's change, to compare with what the repaired definition is
        // stored with.
        string format = Entry(Hat).TemplateFormatHash;
        var old = JsonNode.Parse((string)Read(friend, "CraftableItem", Hat)["DataJSON"]!)!;
        old["templateFormatHash"] = "an older one";
        // Besides the foreign format, a whole component is missing, so the repair has to add it
        // and not just replace the hash.
        old["components"]!.AsArray().RemoveAll(static part => (string?)part!["componentClass"] == nameof(RarityDefComponent));
        Assert.Equal("", RefusalIn(Ask(friend, "CCG",
            Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DataJSON"] = old.ToJsonString() }))));
        Do(Project.RefreshChartsRoutine(null, null));
        var hat = Entry(Hat);
        // An entry of the wrong format can't become dirty by a new name, and the import below
        // changes nothing in it either. Repair has to come first.
        hat.DefName = "Mine";
        Assert.Equal((true, false), (hat.IsWrongFormat, hat.IsDirty));
        var chart = Project.GetChart("CraftableItem")!;
        Assert.Equal(0, chart.ImportAsJSON(chart.ExportAsJSON().Replace("\"Mine\"", "\"Ours\"")));
        // Brings the definition into this game's format and marks it dirty, because the repaired
        // version still has to be delivered.
        hat.Repair();
        Assert.Equal((false, true, false), (hat.IsWrongFormat, hat.IsDirty, hat.IsFromNewerGame));
        Do(Project.CommitAllChartsRoutine("", false));
        string repaired = (string)Read(friend, "CraftableItem", Hat)["DataJSON"]!;
        Assert.Contains(format, repaired);
        Assert.Contains(nameof(RarityDefComponent), repaired);

        // This game knows neither the format nor what it is for.
        Project.SetFormatForTemplateClass(hat.TemplateClass);
        Until(() => Project.GetFormatForTemplateClass(hat.TemplateClass).Format is not null);
        // Project and entry now agree on a format that this game doesn't have. That agreement is
        // what makes the entry one of a newer game and not merely one of the wrong format.
        Project.GetFormatForTemplateClass(hat.TemplateClass).Format!.templateFormatHash = hat.TemplateFormatHash = "a newer one";
        Assert.True(hat.IsFromNewerGame);
    }

    [Fact]
    public void LeavesTemplatesOfANewerGameAlone()
    {
        Open();
        string friend = LogInAuthor(SeedAccounts.Friend);
        string newer = ((string)Read(friend, "CraftableItem", Hat)["DataJSON"]!).Replace(Entry(Hat).TemplateClass, "HatTemplate");
        Assert.Equal("", RefusalIn(Ask(friend, "CCG", Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DataJSON"] = newer }))));
        Do(Project.RefreshChartsRoutine(null, null));
        var hat = Entry(Hat);
        Assert.Equal((true, "HatTemplate", ""), (hat.IsFromNewerGame, hat.TemplateClass, hat.CachedDiffText));
        // Neither call may touch the data: this game doesn't know the template, so writing it anew
        // could lose what it can't read. The text must stay the same to the letter.
        hat.Repair();
        hat.RebuildDataJSON();
        Assert.Equal((false, newer), (hat.IsDirty, hat.DataJSON));
    }

    [Fact]
    public void KeepsAnEditWhileSomebodyWithAnotherGameChangesTheDefinition()
    {
        Open();
        string friend = LogInAuthor(SeedAccounts.Friend);
        Entry(Hat).DefName = "Clothing_SunHat";
        var theirs = JsonNode.Parse((string)Read(friend, "CraftableItem", Hat)["DataJSON"]!)!;
        theirs["templateFormatHash"] = "a newer one";
        Assert.Equal("", RefusalIn(Ask(friend, "CCG",
            Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DataJSON"] = theirs.ToJsonString() }))));
        // As if the service had not told the chart's stamp.
        Project.GetChart("CraftableItem")!.dtStamp = -1;
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Contains("friend@tamsel.example has changed", PropertyEditor.CurrentStateProgress);
        // The second round shows that neither the refresh nor the held-back delivery uses up the
        // edit. Each time the entry keeps the own name beside the friend's data, and the service
        // keeps the old name.
        for (int i = 0; i < 2; i++)
        {
            Do(Project.RefreshChartsRoutine(null, null));
            var hat = Entry(Hat);
            Assert.Equal((true, true, "Clothing_SunHat"), (hat.IsWrongFormat, hat.IsDirty, hat.DefName));
            Assert.Contains("DefName: Clothing_SunHat", hat.CachedDiffText);
            Assert.Contains("a newer one", hat.DataJSON);
            Do(Project.CommitAllChartsRoutine("", false));
            Assert.Equal("Clothing_StrawHat", (string?)Read(friend, "CraftableItem", Hat)["DefName"]);
        }
        // Only the repair lets the edit out, so the next delivery stores the new name.
        Entry(Hat).Repair();
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Equal("Clothing_SunHat", (string?)Read(friend, "CraftableItem", Hat)["DefName"]);
    }

    [Fact]
    public void BringsBackWhatWasDeleted()
    {
        Open();
        string before = Entry(Hat).DataJSON;
        // This only marks the entry. It goes from the project, and from the service, with the
        // delivery below.
        Entry(Hat).MarkForDelete = true;
        Do(Project.CommitAllChartsRoutine("", false));
        Assert.Null(Project.GetDefEntry(Hat));
        var chart = Project.GetChart("CraftableItem")!;
        List<HistoryEntry> history = [];
        Do(Project.RefreshHistoryRoutine(chart, null, found => history = found));
        // The deletion just delivered has to be first in the history, and its original is the
        // definition as it stood before. Restoring writes to the service itself, so the entry
        // isn't dirty afterwards.
        Do(chart.RestoreRoutine(history[0].original!, null));
        Assert.Equal((before, "Clothing_StrawHat", false), (Entry(Hat).DataJSON, Entry(Hat).DefName, Entry(Hat).IsDirty));
        Assert.Equal(before, (string?)Read(Lathwork.AuthToken, "CraftableItem", Hat)["DataJSON"]);
    }

    [Fact]
    public void SaysWhoHoldsALock()
    {
        Open();
        Do(Project.LockRoutine(PropertyEditor.LoginUserName, Hat));
        Assert.Equal(SeedAccounts.Ready, Project.GetLockForID(Hat).Lock?.userID);
        string friend = LogInAuthor(SeedAccounts.Friend);
        Assert.Equal("ready@tamsel.example holds the lock of \"Clothing_StrawHat\".",
            RefusalIn(Ask(friend, "CCG", Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DefName"] = "Mine" }))));
        // A lock is a row in a chart of its own and ends when that row is deleted. The friend's
        // same change then passes, so nothing but the lock had stood in its way.
        Do(Project.LockChart!.DeleteRoutine([Project.GetLockForID(Hat).Entry!]));
        Assert.Null(Project.GetLockForID(Hat).Entry);
        Assert.Equal("", RefusalIn(Ask(friend, "CCG", Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DefName"] = "Mine" }))));
    }

    [Fact]
    public void SmallToolsChangeSingleValues()
    {
        Open();
        string answer = "";
        // A column may be named with or without the space; the last lines of the test find the
        // value for \"Primary RGB\" under PrimaryRGB. The third change names no column and makes
        // the write fail.
        KxDataServer.QueueChange("Color", new KXPROP(1861, "Primary RGB", "1,2,3", false));
        KxDataServer.QueueChange("Color", new KXPROP(1861, "PrimaryRGB", "4,5,6", false));
        KxDataServer.QueueChange("Color", new KXPROP(1861, "NoColumn", "x", false));
        KxDataServer.WriteQueue("", _ => answer = "done", message => answer = message);
        Until(() => answer.Length > 0);
        Assert.Contains("has no column", answer);
        int id = 0;
        KxDataServer.GetNewID(found => id = found);
        Until(() => id != 0);
        Assert.True(id >= 900_000);
        // Without this the wait below would end at once on the answer to the queue.
        answer = "";
        KxDataServer.ChangeProperty("Color", new KXPROP(1861, "Primary RGB", "4,5,6", false), "", _ => answer = "done", message => answer = message);
        Until(() => answer.Length > 0);
        Assert.Equal(("done", "4,5,6"), (answer, (string?)Read(Lathwork.AuthToken, "Color", "1861")["PrimaryRGB"]));
    }

    [Fact]
    public void KeepsTheEditsOfAnEndedToolUntilTheyAreWrittenAnew()
    {
        Open();
        Entry(Hat).DefName = "Clothing_SunHat";
        DefDrafts.Save(Project);
        string folder = PropertyEditor.PropertyChartCacheFolderPath;
        string own = Path.Combine(folder, "drafts-1-0.json"), other = Path.Combine(folder, "drafts-1-7.json");
        File.Move(own, other);
        // A folder in its place keeps the file from being written, as a full disk does.
        Directory.CreateDirectory(own);
        // No file tool-7 is held here, so the refresh takes the edits over from the ended tool.
        // Its drafts may go only once the own file is written, or a failure in between would lose
        // them.
        Do(Project.RefreshChartsRoutine(null, null));
        ExpectErrors("could not be kept");
        Assert.True(File.Exists(other));

        Directory.Delete(own);
        Do(Project.RefreshChartsRoutine(null, null));
        // File.Exists is false for a folder, so the first value proves that the drafts were really
        // written this time.
        Assert.Equal((true, false), (File.Exists(own), File.Exists(other)));
    }
}
