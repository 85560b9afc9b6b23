/*
 * Checks the authoring service from the log-in to the delivered definitions, with the game's real
 * content. A test gets a token from LogInAuthor, takes a record with Read, edits its DataJSON as
 * text and saves it with the command "CCG". Saved changes wait until "PTG" checks and delivers
 * them all; only then do WorldFacts and the files for clients change. RefusalIn gives an empty
 * text for success, so most steps compare with "". ContinueServer starts the server again on the
 * same data, which applies a changed Content or IsForDevelopers and shows what outlasts a restart.
 */
using Microsoft.Data.Sqlite;
using System.Text.Json.Nodes;
using Tamsel.Builder;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Authoring.Tests;

public class ServiceTests : AuthoringTest
{
    private const string BerryBush = "44530";

    /// <summary>
    /// Relative, because the same path is used below the game's assets, the copied content and the
    /// folder of the delivery.
    /// </summary>
    private static readonly string _database = Path.Combine("charts", "plain", "charts_shared.db");

    /// <summary>
    /// Read whenever the server asks for its definition files, so a test can fill the disk without
    /// a restart.
    /// </summary>
    private bool _isDiskFull;

    protected override ServerOptions Adjust(ServerOptions options) =>
        base.Adjust(options) with { DefinitionFiles = () => _isDiskFull ? new FullDisk() : new DefinitionFiles() };

    [Fact]
    public void OnlyDevelopersGetInAndOneOverwritesNobody()
    {
        StartGame();
        // LogInAuthor returns an empty text when the answer has no token, as for a wrong password
        // or a suspended account.
        Assert.Equal("", LogInAuthor(SeedAccounts.Ready, "wrong"));
        Assert.Equal("", LogInAuthor(SeedAccounts.Suspended));
        Assert.Equal("INVALID_TOKEN", RefusalIn(Ask("", "GTS", [])));
        string ready = LogInAuthor(SeedAccounts.Ready), friend = LogInAuthor(SeedAccounts.Friend);

        // The content can be newer than the server's clock.
        SetDate(new DateOnly(2020, 1, 1));
        // The stamp from before the first change. All three writes below send it: the first fits,
        // the friend's is refused because somebody else has changed the definition since, and the
        // last passes because that change was the sender's own.
        long known = StampOf(ready, "CraftableItem");
        var hat = Read(ready, "CraftableItem", Hat);
        Assert.Equal("Clothing_StrawHat", (string?)hat["DefName"]);
        hat["DefName"] = "Clothing_SunHat";
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", (JsonObject)hat.DeepClone()), known)));
        // The stamp must grow although the date is set back to 2020; otherwise tools would take
        // the changed chart for the one they know.
        Assert.True(StampOf(friend, "CraftableItem") > known);
        Assert.Contains("ready@tamsel.example has changed \"Clothing_SunHat\"",
            RefusalIn(Ask(friend, "CCG", Change("CraftableItem", (JsonObject)hat.DeepClone()), known)));
        // The one who made the change may go on without refreshing.
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", (JsonObject)hat.DeepClone()), known)));

        var history = Ask(friend, "GLH",
            new JsonObject { ["type"] = "data", ["defType"] = "CraftableItem", ["IDs"] = new JsonArray(int.Parse(Hat)) })["records"]!;
        // The hat was written twice, but the first entry must hold the name from before the first
        // write.
        Assert.Equal(("ready@tamsel.example", "Clothing_StrawHat"), ((string?)history[0]!["user"], (string?)history[0]!["original"]!["DefName"]));
    }

    [Fact]
    public void PlayersAreNoDevelopersUnlessTheSettingsSaySo()
    {
        StartGame();
        // Both tokens are made while everybody may use the service. After the restart the friend's
        // must be refused, while the one of the listed developer still works.
        string ready = LogInAuthor(SeedAccounts.Ready), friend = LogInAuthor(SeedAccounts.Friend);
        IsForDevelopers = false;
        string settings = Path.Combine(DataFolder, "server", "settings.json");
        // Replace changes nothing if the file writes the empty list in another way; the log-in of
        // the listed account would then fail below.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"Developers\": []", $"\"Developers\": [\"{SeedAccounts.Ready}\"]"));
        ContinueServer();
        Assert.Equal("", LogInAuthor(SeedAccounts.Friend));
        Assert.Equal("INVALID_TOKEN", RefusalIn(Ask(friend, "PTG", [])));
        Assert.NotEqual("", LogInAuthor(SeedAccounts.Ready));
        Assert.Equal("", RefusalIn(Ask(ready, "GTS", [])));
    }

    [Fact]
    public void ALockKeepsOthersOutAndARefusedRequestChangesNothing()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready), friend = LogInAuthor(SeedAccounts.Friend);
        Assert.Equal("", RefusalIn(Lock(ready, Hat)));
        Assert.Equal("ready@tamsel.example holds the lock of \"Clothing_StrawHat\".", RefusalIn(Lock(friend, Hat)));

        // The first record is allowed and the second is locked by somebody else. The whole request
        // must be refused, so the cap keeps its name.
        var both = Change("CraftableItem", new JsonObject { ["_id"] = 50300, ["DefName"] = "Cap" });
        both["mod"]![0]!["records"]!.AsArray().Add(new JsonObject { ["_id"] = int.Parse(Hat), ["DefName"] = "Hat" });
        Assert.Contains("holds the lock", RefusalIn(Ask(friend, "CCG", both)));
        Assert.Equal("Clothing_SailorCap", (string?)Read(friend, "CraftableItem", "50300")["DefName"]);
        // The mark "_vxk_new" asks for a new definition, so an id that is in use is refused
        // instead of overwritten.
        Assert.Contains("is taken by", RefusalIn(Ask(friend, "CCG",
            Change("CraftableItem", new JsonObject { ["_id"] = int.Parse(Hat), ["DefName"] = "Mine", ["_vxk_new"] = true }))));

        // Each pair is one faulty request: unknown or missing ids, an unknown chart or column, an
        // empty name, broken JSON, and lock entries that lock nothing or don't exist. Only the
        // refusal counts here, not its words.
        foreach (var (chart, record) in new (string, JsonObject)[]
        {
            ("CraftableItem", new() { ["_id"] = 5, ["DefName"] = "No such definition" }), ("CraftableItem", new() { ["DefName"] = "No id" }),
            ("NoChart", []), ("CraftableItem", new() { ["_id"] = 50300, ["DefName"] = "" }),
            ("CraftableItem", new() { ["_id"] = 50300, ["DataJSON"] = "{" }), ("CraftableItem", new() { ["_id"] = 50300, ["NoColumn"] = "1" }),
            ("PropertyEditorLocked", new() { ["_id"] = 950_000, ["DefName"] = "A lock of nothing", ["_vxk_new"] = true }),
            ("PropertyEditorLocked", new() { ["_id"] = 900_000, ["DefName"] = "The lock of somebody else" }),
        })
            Assert.NotEqual("", RefusalIn(Ask(friend, "CCG", Change(chart, record))));

        // The developer with the lock has gone home.
        OnServer(() => Part<Store>().Run("UPDATE definition_locks SET made = made - 7300"));
        // An old lock gives way to the next developer, although its holder has not released it.
        Assert.Equal("", RefusalIn(Lock(friend, Hat)));

        // Takes a lock as a tool does: it gets a free id from "GID" and adds an entry to the chart
        // of locks whose data names the locked definition. The userID in the data is wrong on
        // purpose: the refusal above names the account of the token, so the data can't decide who
        // holds a lock.
        JsonObject Lock(string token, string id)
        {
            int entry = (int)Ask(token, "GID", new JsonObject { ["count"] = 1 })["startId"]!;
            string data = new JsonObject
            {
                ["templateClass"] = nameof(PropertyEditorLockedTemplate),
                ["components"] = new JsonArray(new JsonObject
                {
                    ["componentClass"] = nameof(PropertyEditorLockedDefComponent),
                    ["componentJSON"] = new JsonObject { ["userID"] = "somebody else", ["lockedDefID"] = id },
                }),
            }.ToJsonString();
            return Ask(token, "CCG", Change("PropertyEditorLocked",
                new JsonObject { ["DefName"] = "Clothing_StrawHat", ["DataJSON"] = data, ["_id"] = entry, ["_vxk_new"] = true }));
        }
    }

    [Fact]
    public void DeliversToTheServerAndToClientsAndRemembersItAfterARestart()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        var hat = Read(ready, "CraftableItem", Hat);
        hat["DataJSON"] = ((string)hat["DataJSON"]!).Replace("\"count\": 180", "\"count\": 77");
        Ask(ready, "CCG", Change("CraftableItem", hat));
        var bush = Read(ready, "HarvestPoint", BerryBush);
        bush["DataJSON"] = ((string)bush["DataJSON"]!).Replace("\"recoverySeconds\": 60", "\"recoverySeconds\": 90");
        Ask(ready, "CCG", Change("HarvestPoint", bush));
        // Both changes are saved but not delivered, so the server still counts with 180 and 60.
        Assert.Equal((180, 60), (Price(), SecondsOfBush()));
        var (texts, bundles) = (HashOf("charts_shared"), HashOf("charts_bundles_win32"));
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));
        Assert.Equal((77, 90), (Price(), SecondsOfBush()));
        Assert.NotEqual(texts, HashOf("charts_shared"));
        // Only texts and numbers have changed, so clients need not load the bundles again.
        Assert.Equal(bundles, HashOf("charts_bundles_win32"));
        ContinueServer();
        Assert.Equal(77, Price());

        // Something that shops still sell can't disappear.
        ready = LogInAuthor(SeedAccounts.Ready);
        // Kept from before the removal, so that the cap can be put back under its old id. It then
        // has to be marked as new.
        var cap = Read(ready, "CraftableItem", "50300");
        var removed = new JsonObject { ["defName"] = "CraftableItem", ["records"] = new JsonArray(50300) };
        Ask(ready, "CCG", new JsonObject { ["remove"] = new JsonArray(removed) });
        Assert.Contains("Clothier_shelf", Ask(ready, "PTG", []).ToJsonString());
        cap["_vxk_new"] = true;
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", cap))));

        // A wrong reference would break the game, so nothing of it is delivered.
        hat = Read(ready, "CraftableItem", Hat);
        // One record gets a wrong reference and a valid price of 5. The price must stay 77, which
        // shows that the valid part isn't delivered on its own.
        hat["DataJSON"] = ((string)hat["DataJSON"]!).Replace($"\"{Likes}\"", "\"5\"").Replace("\"count\": 77", "\"count\": 5");
        Ask(ready, "CCG", Change("CraftableItem", hat));
        Assert.Contains("There is no definition 5", RefusalIn(Ask(ready, "PTG", [])));
        Assert.Equal(77, Price());

        // Asks over the web as a client does, while Price and SecondsOfBush look at the facts in
        // the server. Together they show that both sides got the delivery.
        string HashOf(string database) => Await(WebUtils.GetAsync($"{Web}/content/Tamsel/1/charts/{database}_hash.txt", false)).body!;
        int Price() => Part<WorldFacts>().Things[Hat].Cost[0].Count;
        float SecondsOfBush() => Part<WorldFacts>().Level(LevelDefDefines.CITYULMORA)!.Things
            .First(static thing => thing.Id == "island_berries").Recovery;
    }

    /// <param name="daysAhead">How far the machine's date was ahead when the content was built first.</param>
    [Theory, InlineData(0), InlineData(30)]
    public void TextsThatAreBuiltAfterADeliveryReachPlayersAndTools(int daysAhead)
    {
        StartGame();
        // The test changes a database of the content, so it needs a copy of its own.
        string content = Content = CopyContent();
        // With 30 days, this file stays newer than the texts that are changed below at today's
        // date. The new texts must be noticed all the same.
        File.SetLastWriteTimeUtc(Path.Combine(content, "world.json"), DateTime.UtcNow.AddDays(daysAhead));
        ContinueServer();
        string ready = LogInAuthor(SeedAccounts.Ready);
        var hat = Read(ready, "CraftableItem", Hat);
        hat["DataJSON"] = ((string)hat["DataJSON"]!).Replace("\"count\": 180", "\"count\": 77");
        Ask(ready, "CCG", Change("CraftableItem", hat));
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));
        long known = StampOf(ready, "Localization");

        // A new text changes the databases, but not "world.json".
        Query(content, "UPDATE LocalizationChart SET data = replace(data, 'Straw hat', 'Hay hat')");
        // Writing into a database needn't change the date of its folder, so the date is set as a
        // new build would leave it.
        Directory.SetLastWriteTimeUtc(Path.Combine(content, "charts", "plain"), DateTime.UtcNow);
        ContinueServer();
        // Tools see a new stamp, and the folder of the delivery has the new text, although the
        // earlier delivery was made with the old one.
        Assert.NotEqual(known, StampOf(LogInAuthor(SeedAccounts.Ready), "Localization"));
        Assert.Contains("Hay hat", Query(Part<DeliveredFiles>().Folder, $"SELECT data FROM LocalizationChart WHERE defId = '{HatName}'"));
    }

    [Fact]
    public void ATranslationWithAWrongValueIsNotDelivered()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        var name = Read(ready, "Localization", HatName);
        // The braces hold the letter O, a value that the English name doesn't have. Saving accepts
        // this; only the delivery checks it.
        name["DataJSON"] = ((string)name["DataJSON"]!).Replace("Chapeau de paille", "Chapeau {O}");
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("Localization", name))));
        Assert.Contains("not in the English text", RefusalIn(Ask(ready, "PTG", [])));
    }

    [Fact]
    public void NothingDisappearsThatLayoutsScenesOrCodeStillName()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        // Each row names a definition and a place that still uses it; the refusal must name that
        // place, so that an author can find it.
        foreach (var (chart, id, place) in new[]
        {
            ("CraftableItem", "52600", "sanctuary/houses/burrow/Layout.xml"), ("CraftableItem", "50402", "world/port/port.xml"),
            ("ActorNPC", "45212", "quests/"), ("CraftableItem", "52201", "Homes.cs"), ("WorldObject", "840", "Avatar_Local.cs"),
        })
        {
            var before = Read(ready, chart, id);
            var removed = new JsonObject { ["defName"] = chart, ["records"] = new JsonArray(int.Parse(id)) };
            Assert.Equal("", RefusalIn(Ask(ready, "CCG", new JsonObject { ["remove"] = new JsonArray(removed) })));
            string refusal = Ask(ready, "PTG", [])["reason"]!.ToJsonString();
            Assert.Contains($"({id}) was deleted, but is still named in", refusal);
            Assert.Contains(place, refusal);
            // The deletion stays saved after the refusal and would also be refused in the next
            // round, so the definition is put back first.
            before["_vxk_new"] = true;
            Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change(chart, before))));
        }
    }

    [Fact]
    public void PlayersGetCopiedPartsAndAddedMarks()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        // A count of 2 reserves two ids in a row and returns the first: a startId of 1000 would
        // give 1000 for the part and 1001 for the wings.
        int copy = (int)Ask(ready, "GID", new JsonObject { ["count"] = 2 })["startId"]!, copiedWings = copy + 1;
        foreach (var (id, original) in new[] { (copy, "40413"), (copiedWings, "58260") })
        {
            // The record of the original becomes that of the copy by a new id, a new name and the
            // mark for new definitions; its data stay the same.
            var part = Read(ready, "CraftableItem", original);
            (part["_id"], part["DefName"], part["_vxk_new"]) = (id, $"{part["DefName"]}_New", true);
            Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", part))));
        }

        var hat = Read(ready, "CraftableItem", Hat);
        var data = JsonNode.Parse((string)hat["DataJSON"]!)!;
        data["components"]!.AsArray().Add(new JsonObject
        {
            ["componentClass"] = nameof(MemberItemDefComponent), ["componentIsCustom"] = true, ["componentJSON"] = new JsonObject(),
        });
        hat["DataJSON"] = data.ToJsonString();
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", hat))));
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));
        // The player comes after the delivery and must own the copied part without having bought
        // it.
        LogIn();
        string[] parts = OnServer(() => Part<Items>().Of(NetworkManager.UUID!, ItemType.BodyPart).Select(static item => item.DefId).ToArray());
        Assert.Contains($"{copy}", parts);
        // Players must buy these wings and their copy, although no shop sells the copy yet.
        Assert.DoesNotContain("58260", parts);
        Assert.DoesNotContain($"{copiedWings}", parts);
        Assert.Contains(nameof(MemberItemDefComponent),
            Query(Part<DeliveredFiles>().Folder, $"SELECT data FROM CraftableItemChart WHERE defId = '{Hat}'"));
    }

    /// <summary>Other tools may leave out what a definition doesn't have, or write it in another way.</summary>
    [Theory]
    [InlineData("""{ "templateClass": "NoTemplate" }""", "")]
    [InlineData("""{ "components": [{ "componentClass": "MemberItemDefComponent", "componentIsCustom": "yes" }] }""", "no valid JSON")]
    public void ADefinitionInAnotherFormIsDeliveredOrRefused(string data, string refusal)
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        int id = (int)Ask(ready, "GID", new JsonObject { ["count"] = 1 })["startId"]!;
        var made = new JsonObject { ["_id"] = id, ["DefName"] = "Made", ["DataJSON"] = data, ["_vxk_new"] = true };
        // Saving accepts both forms, since the text is valid JSON in itself. The delivery then
        // takes the unknown template without components, but refuses "yes" for componentIsCustom.
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", Change("CraftableItem", made))));
        string found = RefusalIn(Ask(ready, "PTG", []));
        // An empty refusal stands for success and needs its own check, because every text contains
        // the empty text. The reason found is shown if the test fails.
        Assert.True(refusal.Length == 0 ? found.Length == 0 : found.Contains(refusal), found);
    }

    /// <summary>Copies the content of the game, so that the test can change it.</summary>
    private string CopyContent()
    {
        string folder = Path.Combine(DataFolder, "content");
        Directory.CreateDirectory(Path.Combine(folder, "charts", "plain"));
        // The database keeps its subfolders, so they are made first. File.Copy doesn't overwrite,
        // so a test can call this only once.
        foreach (string file in new[] { "world.json", "bundles.json", "uses.json", "base.pack", _database })
            File.Copy(Path.Combine(Assets.FindFolder()!, file), Path.Combine(folder, file));
        return folder;
    }

    [Fact]
    public void TheServerGoesOnWithoutThingsThatLayoutsAndScenesName()
    {
        StartGame();
        Content = CopyContent();
        string file = Path.Combine(Content, "world.json");
        var facts = JsonNode.Parse(File.ReadAllText(file))!;
        foreach (string thing in new[] { "52600", "50402" })
        {
            // Remove must find the thing, or the test would check nothing. The result for the
            // furniture is ignored, as a thing need not be in that list.
            Assert.True(facts["things"]!.AsObject().Remove(thing));
            facts["furniture"]!.AsObject().Remove(thing);
        }
        File.WriteAllText(file, facts.ToJsonString());
        ContinueServer();
        LogIn();
        var people = Part<People>();
        // ToArray runs on the server too, so that a lazy sequence isn't read from outside.
        Assert.NotEmpty(OnServer(() => Part<ResidentTrader>().GoodsOf(people.FindByName("Latte")!).ToArray()));
    }

    /// <summary>Asks the definitions in a folder.</summary>
    private static string Query(string folder, string statement)
    {
        // Without pooling the file is closed when the connection is disposed of; a pooled
        // connection could keep it open while the server or the test replaces it.
        using var connection = new SqliteConnection($"Data Source={Path.Combine(folder, _database)};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = statement;
        // Gives the first column of the first row. Without a row, as after an UPDATE, the result
        // is null and becomes an empty text.
        return $"{command.ExecuteScalar()}";
    }

    /// <summary>The checks have become stricter, and the content no longer has all that authors have named.</summary>
    [Fact]
    public void WhatWasAcceptedOnceStaysDeliveredAfterAnUpdate()
    {
        const string cap = "50300", scarf = "42159", dye = "50402", shelfWithDye = "4011600";
        const string quest = QuestDefDefines.QUEST_DARKLIGHTHOUSE, titleOfSocks = "53230", titleOfCinder = "53236";
        StartGame();
        string content = Content = CopyContent();
        ContinueServer();
        string ready = LogInAuthor(SeedAccounts.Ready);
        // The price is a valid change. The others are what an older server let through: a
        // reference to nothing, the title of another quest step, and the closed island.
        Change("CraftableItem", Hat, "\"count\": 180", "\"count\": 77");
        Change("CraftableItem", cap, $"\"{Likes}\"", "\"5\"");
        Change("Quest", quest, titleOfCinder, titleOfSocks);
        Change("Level", LevelDefDefines.CITYULMORA, "\"disabled\": false", "\"disabled\": true");
        // The port sells the dye, and the hat needs its name.
        foreach (var (chart, id) in new[] { ("CraftableItem", dye), ("Localization", HatName) })
        {
            var removed = new JsonObject { ["defName"] = chart, ["records"] = new JsonArray(int.Parse(id)) };
            Assert.Equal("", RefusalIn(Ask(ready, "CCG", new JsonObject { ["remove"] = new JsonArray(removed) })));
        }
        // A new delivery with all that is refused, and each reason is named.
        string refusal = Ask(ready, "PTG", []).ToJsonString();
        Assert.Contains("There is no definition 5", refusal);
        Assert.Contains($"({dye}) was deleted, but is still named in", refusal);
        // The valid price is held back together with the mistakes.
        Assert.Equal(180, Price(Hat));

        // An older server has accepted it.
        OnServer(() => Part<Store>().Run("""
            INSERT INTO delivered_definitions (chart, id, name, data, columns, state) SELECT chart, id, name, data, columns, state FROM definitions
            """));
        // A newer date of the content makes the server write the delivered files again when it
        // starts, now with its stricter checks.
        File.SetLastWriteTimeUtc(Path.Combine(content, "world.json"), DateTime.UtcNow);
        ContinueServer();
        CheckDelivered();
        // Old mistakes keep nobody from delivering something else, but new ones are refused.
        ready = LogInAuthor(SeedAccounts.Ready);
        // Puts a 1 in front of each count, so 180 would become 1180. This is a valid change that
        // has nothing to do with the old mistakes.
        Change("CraftableItem", scarf, "\"count\": ", "\"count\": 1");
        var shelf = Read(ready, "ShopContent", shelfWithDye);
        shelf["DefName"] = "Dyes";
        // The local function Change hides the inherited one, which is therefore called by the name
        // of its class.
        Assert.Equal("", RefusalIn(Ask(ready, "CCG", AuthoringTest.Change("ShopContent", shelf))));
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));
        CheckDelivered();
        // The cap was wrong before, but a reference to 6 is a new mistake and isn't excused by the
        // old one.
        Change("CraftableItem", cap, "\"5\"", "\"6\"");
        Assert.Contains("There is no definition 6", RefusalIn(Ask(ready, "PTG", [])));
        // Each mistake is taken back before the next one, so that the refusal can only come from
        // the one being tested.
        Change("CraftableItem", cap, "\"6\"", $"\"{Likes}\"");
        Change("Level", LevelDefDefines.SANCTUARY, "\"disabled\": false", "\"disabled\": true");
        Assert.Contains("Nobody could play without the level \"Sanctuary\"", RefusalIn(Ask(ready, "PTG", [])));
        Change("Level", LevelDefDefines.SANCTUARY, "\"disabled\": true", "\"disabled\": false");
        Change("Level", LevelDefDefines.SANCTUARY, "\"home\"", "\"port\"");
        Assert.Contains("it needs the scene \"home\"", RefusalIn(Ask(ready, "PTG", [])));

        // Called after the restart and again after the next delivery: both must treat the old
        // mistakes in the same way. What does no harm stays as the author left it, such as the
        // title, and the deleted dye remains because it is still sold. What would stop players is
        // replaced by the content's own value.
        void CheckDelivered()
        {
            Assert.Equal(77, Price(Hat));
            Assert.Equal(titleOfSocks, Part<WorldFacts>().Quests[quest].Lists[1][0].Name);
            Assert.Contains(dye, Part<WorldFacts>().Things);
            // Nobody could pay for the cap, so it has its old price. The island where everybody begins stays open.
            Assert.Equal(Likes, Part<WorldFacts>().Things[cap].Cost[0].Item);
            Assert.True(Part<WorldFacts>().IsOpen(LevelDefDefines.CITYULMORA, DateTime.UtcNow));
            // The data in this database are written with backquotes in place of double quotes.
            Assert.Contains("`disabled`:false", Query(Part<DeliveredFiles>().Folder, "SELECT data FROM LevelChart WHERE defId = '820'"));
        }

        void Change(string chart, string id, string old, string @new)
        {
            var changed = Read(ready, chart, id);
            string data = (string)changed["DataJSON"]!;
            // Replace does nothing when the old text is missing, so this stops a test that would
            // go on with an unchanged record.
            Assert.Contains(old, data);
            changed["DataJSON"] = data.Replace(old, @new);
            Assert.Equal("", RefusalIn(Ask(ready, "CCG", AuthoringTest.Change(chart, changed))));
        }

        int Price(string thing) => Part<WorldFacts>().Things[thing].Cost[0].Count;
    }

    /// <summary>The machine may have lost its power while it wrote, or something may be missing in the content for a moment.</summary>
    [Theory, InlineData("a row"), InlineData("the facts"), InlineData("the content")]
    public void DamageCostsNoOtherDefinition(string what)
    {
        const string scarf = "42159";
        StartGame();
        string content = Content = CopyContent(), file = Path.Combine(content, "base.pack");
        ContinueServer();
        string ready = LogInAuthor(SeedAccounts.Ready);
        foreach (string thing in new[] { Hat, scarf })
        {
            // Both things get a new price and a new name, so that after the damage to one the
            // other can show whether the delivery is still there.
            var changed = Read(ready, "CraftableItem", thing);
            changed["DataJSON"] = ((string)changed["DataJSON"]!).Replace("\"count\": 180", "\"count\": 77");
            changed["DefName"] = $"{changed["DefName"]}_New";
            Ask(ready, "CCG", Change("CraftableItem", changed));
        }
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));
        // Three kinds of damage: a row of the scarf that can't be read, an empty file of facts in
        // the delivery, or content without one of its files. In each case the hat must have its
        // delivered price of 77 after the last restart.
        if (what == "a row")
            OnServer(() => Part<Store>().Run("UPDATE delivered_definitions SET columns = '{' WHERE id = ?", scarf));
        else if (what == "the facts")
            File.WriteAllText(Path.Combine(Part<DeliveredFiles>().Folder, "world.json"), "");
        else
        {
            File.Move(file, file + ".away");
            // The newer date makes the server write the delivery again, which fails without the
            // pack. It then runs with the plain content, where the hat costs 180, until the file
            // is back.
            File.SetLastWriteTimeUtc(Path.Combine(content, "world.json"), DateTime.UtcNow);
            ContinueServer();
            Assert.Equal(180, Part<WorldFacts>().Things[Hat].Cost[0].Count);
            ExpectError("could not be written into");
            File.Move(file + ".away", file);
        }
        ContinueServer();
        Assert.Equal(77, Part<WorldFacts>().Things[Hat].Cost[0].Count);
        // The unreadable row is skipped and reported by its id, so that its loss doesn't go
        // unnoticed.
        if (what == "a row")
            ExpectError($"Reading the delivered definition {scarf} failed");
    }

    [Fact]
    public void AFullDiskKeepsTheLastDelivery()
    {
        StartGame();
        string ready = LogInAuthor(SeedAccounts.Ready);
        var hat = Read(ready, "CraftableItem", Hat);
        hat["DataJSON"] = ((string)hat["DataJSON"]!).Replace("\"count\": 180", "\"count\": 77");
        Ask(ready, "CCG", Change("CraftableItem", hat));
        Assert.Equal("", RefusalIn(Ask(ready, "PTG", [])));

        _isDiskFull = true;
        // Nothing new was saved since the first delivery; this one fails only because of the disk.
        Assert.Contains("could not write", RefusalIn(Ask(ready, "PTG", [])));
        ExpectError("could not be written into");
        // The disk is still full during the restart, so the server has to use what the first
        // delivery left.
        ContinueServer();
        Assert.Equal(77, Part<WorldFacts>().Things[Hat].Cost[0].Count);
    }

    /// <summary>The disk is full after the first file.</summary>
    private sealed class FullDisk : IDefinitionFiles
    {
        /// <summary>
        /// The real version, so that the restart sees no difference in the tool that wrote the last
        /// delivery.
        /// </summary>
        public string Version => new DefinitionFiles().Version;

        public IReadOnlyList<BuiltChart> Read(string content) => new DefinitionFiles().Read(content);

        /// <summary>
        /// Finds no problems, so that the delivery gets as far as writing.
        /// </summary>
        public IReadOnlyList<DefinitionProblem> Check(string content, IReadOnlyList<AuthoredDefinition> changes) => [];

        public IReadOnlyList<DefinitionProblem> Write(string content, string folder, IReadOnlyList<AuthoredDefinition> changes)
        {
            // Leaves a file without any facts behind before it fails. If the server took this
            // folder for a finished delivery, the hat would have no price.
            File.WriteAllText(Path.Combine(folder, "world.json"), "{}");
            // 13 is SQLite's result code for a full disk.
            throw new SqliteException("database or disk is full", 13);
        }
    }
}
