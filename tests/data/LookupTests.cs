/*
 * Checks lookups of definitions by ID and by name against the shipped charts, and what is left of
 * them when data is missing or damaged. Every test calls StartCharts and then goes through the
 * static chart classes, which share the manager behind Charts. The last two tests damage the
 * cached database file itself, so they close its connection first and clear the charts afterwards
 * to make the next lookup read the file again.
 */
using Microsoft.Data.Sqlite;

namespace Tamsel.Data.Tests;

public class LookupTests : ChartTest
{
    [Fact]
    public void A_def_stays_the_same_object_until_its_chart_is_cleared()
    {
        StartCharts();
        var like = CraftableItemChartData.GetDefWithDefID("2327", true)!;
        // The chart and BaseDef must hand out one shared object, and a component's def must point
        // back to it, so that references can be compared.
        Assert.Same(like, BaseDef.GetDef("2327"));
        Assert.Same(like, like.GetComponent<ItemDefComponent>()!.def);
        Assert.Equal("Likes", like.GetComponent<LocalizedStringDefComponent>()!.LocalizedName);
        Assert.Equal(ItemType.Currency, CraftableItemChartData.GetDefComponentWithDefName<ItemDefComponent>("Currency_Like")!.itemType);

        // Clearing drops the kept objects, so the next lookup builds a new one. Old references
        // must still equal it and have the same hash code, or sets and dictionaries keyed by defs
        // would lose their entries.
        Charts.ClearAllCharts();
        var again = CraftableItemChartData.GetDefWithDefID("2327")!;
        Assert.NotSame(like, again);
        Assert.True(like == again && like.GetHashCode() == again.GetHashCode());
        // Order and duplicates are kept and the unknown ID 5 is skipped: four IDs go in, three
        // defs come out.
        Assert.Equal(["14500", "2327", "14500"], CraftableItemChartData.GetDefsWithDefIDs(["14500", "2327", "5", "14500"]).Select(def => def.defID));
    }

    [Fact]
    public void Missing_definitions_give_default_values_and_are_logged_the_second_time()
    {
        StartCharts();
        Assert.Equal(60, GlobalChartData.GetIntWithDefID("25", 7));
        Assert.Equal("1.0", GlobalChartData.GetStringWithDefName("RequiredVersion"));
        // The lookup is made twice on purpose, as the error is expected after the second miss.
        // Both calls return the caller's default of 7.
        Assert.Equal(7, GlobalChartData.GetIntWithDefID("5", 7));
        Assert.Equal(7, GlobalChartData.GetIntWithDefID("5", 7));
        ExpectError("Unable to find DefID: 5 on GlobalChart");
        Assert.Null(ImageChartData.GetDefWithDefID("-1", true));
        ExpectError("GetDefWithDefID: Undefined DefID (-1)");
        Assert.Null(CoreChartDataManager.GenericGetDefWithDefID<BaseDef>("HatChartData", "5"));
        ExpectError("Unable to find 5 in chart HatChartData");
    }

    [Fact]
    public void Lists_and_colours_read_columns_of_their_own()
    {
        StartCharts();
        Assert.Equal(["/audio/", "/ui/images/", "/ui/windows/"], ListChartData.GetStringListWithDefID("57"));
        var body = ColorChartData.instance!.AvatarBodyColorList;
        Assert.Equal("Russet", body[0].defName);
        // Channels are fractions of 255, so 214 becomes about 0.84. The comparison is exact and
        // needs the same float division.
        Assert.Equal(214 / 255f, body[0].primaryColor.R);
        // A list without entries comes back empty, not null.
        Assert.Empty(ListChartData.GetListWithDefID("695")!);
    }

    [Fact]
    public void Creatures_come_with_their_look_and_their_parts()
    {
        StartCharts();
        var fox = CraftableItemChartData.GetDefComponentWithDefID<ActorClassDefComponent>("1929", true)!;
        Assert.Equal("/actors/fox/skeleton/", fox.SkeletonBundleID);
        // The first part listed for the body node must be the attached one, both in the stored
        // look and in DefaultActorInfo, so the order of the parts matters.
        var body = fox.GetBodyPartsForNode(ActorBodyPartNodeDefDefines.BODY)[0];
        var look = fox.GetComponent<ActorInfoDefComponent>()!.serializedActorInfo.Clone<ActorInfo>();
        Assert.Contains(look.bodyParts, part => part.attached && part.bodyPartDefID == body.defID);
        Assert.Equal(body.defID, fox.DefaultActorInfo.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.BODY)!.bodyPartDefID);
    }

    [Fact]
    public void Damaged_rows_take_nothing_else_away()
    {
        StartCharts();
        // Counted while the chart is whole, to compare with the count after the damage.
        int count = ColorChartData.instance!.defList.Count;
        var entry = Charts.DBEntries["charts_shared"];
        // The game's connection is closed before the test writes to the same file. Without
        // pooling, the test's own connection lets go of the file as soon as it is disposed.
        entry.CloseConnection();
        using (var database = new SqliteConnection($"Data Source={entry.DBFileCachedPath};Pooling=False"))
        {
            database.Open();
            using var command = database.CreateCommand();
            // The first row holds the names of the columns.
            command.CommandText = """UPDATE "ColorChart" SET data = 'damaged' WHERE rowid = (SELECT MAX(rowid) FROM "ColorChart")""";
            // One changed row proves that the damage was done; otherwise the count below would
            // fail for a misleading reason.
            Assert.Equal(1, command.ExecuteNonQuery());
        }
        Charts.ClearAllCharts();
        ColorChartData.instance.ReloadChart();
        Assert.Equal(count - 1, ColorChartData.instance.defList.Count);
        ExpectErrors("damaged");

        // A def with a broken end keeps what could be read.
        string json = """{"components":[{"componentClass":"ItemDefComponent","componentJSON":{}},{"componentClass":""";
        // The row goes straight to the parser, without the database. Its JSON breaks off inside
        // the second component, and the first one must survive.
        CraftableItemChartData.instance!.ParseData(ChartRow.Write(["999001", "Broken", json]));
        Assert.Equal("999001", CraftableItemChartData.GetDefComponentWithDefID<ItemDefComponent>("999001")!.defID);
        ExpectErrors("999001");
    }

    [Fact]
    public void A_damaged_database_is_thrown_away_and_the_game_starts_over()
    {
        StartCharts();
        var entry = Charts.DBEntries["charts_shared"];
        entry.CloseConnection();
        // The text lacks the header of an SQLite file, so opening or reading it fails.
        File.WriteAllText(entry.DBFileCachedPath!, "No database at all, but long enough to look like one to somebody in a hurry.");
        Charts.ClearAllCharts();
        // The stored value is 60, so getting 3 shows that the lookup fell back to its default.
        // This lookup also has to come before the checks below, since it is what touches the
        // broken file.
        Assert.Equal(3, GlobalChartData.GetIntWithDefID("25", 3));
        ExpectError("file is not a database");
        ExpectError("Failed to load cached DB, possibly corrupted?: ");
        Assert.False(entry.IsDBFileCached);
        Assert.NotNull(Objects.First<Reset>());
    }
}
