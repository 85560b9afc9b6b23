/*
 * Writes definitions, kinds and templates as XML, runs the builder, and checks either the rows of
 * the databases or the messages in the log. Databases come in a plain and a scrambled form, and
 * the plain one is queried wherever the content of rows matters. The tests of mistakes put their
 * input into one line, so that the place in the message is known beforehand. Near the end, this
 * class itself serves as input: the builder searches its compiled code for ids, so the constants
 * and calls there are test data.
 */
namespace Tamsel.Builder.Tests;

/// <summary>Builds databases from authored definitions.</summary>
public class ChartTests : ContentTest
{
    [Fact]
    public void Only_what_changed_gives_new_databases_and_scrambled_ones_hide_everything()
    {
        Write("ChartKeys.xml", """<ChartKeys idKey="abc" rowKey="xyz"/>""");
        // Quotes, backticks and unpaired braces are in the text on purpose. Rows use backticks
        // themselves, as the lists of ids further down show, so such characters must survive the
        // scrambling.
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" en="Say &quot;hi&quot;, `now` {0}}"/></Chart>""");
        Build(out bool good);
        Assert.True(good);
        // Reads the file anew at each call, so the calls after a later build see the new hash.
        string Hash(string folder) => File.ReadAllText(Path.Combine(Output, "charts", folder, "charts_shared_hash.txt"));
        string plain = Hash("plain"), scrambled = Hash("scrambled");
        // The chart has a row -100 that nobody authored. The authored one follows it, which is why
        // the queries below take index 1.
        Assert.Equal(["-100", "7"], Query("plain/charts_shared.db", "SELECT defId FROM LocalizationChart"));

        // A scrambled database carries its hash in its file name, so each new content gets a new
        // name.
        string file = $"scrambled/charts_shared.{scrambled}.db";
        var keys = new ChartKeys();
        // These must be the keys from ChartKeys.xml above, or nothing can be read back.
        FieldJson.ReadOver(keys, """{"_idKey":"abc","_rowKey":"xyz"}""");
        Assert.Equal(["true"], Query(file, "SELECT data FROM DBSettings"));
        Assert.Equal("7", keys.Show(Query(file, "SELECT defId FROM LocalizationChart")[1]));
        // A row is restored with the help of its id, so the right key alone isn't enough: the "7"
        // has to be passed too. The result must equal the plain row exactly.
        Assert.Equal(Query("plain/charts_shared.db", "SELECT data FROM LocalizationChart")[1],
            keys.ShowRow(Query(file, "SELECT data FROM LocalizationChart")[1], "7"));

        // A file without definitions must leave both hashes as they are.
        Write("other.txt", "Not a definition");
        Build(out _);
        Assert.Equal((plain, scrambled), (Hash("plain"), Hash("scrambled")));
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" en="Hello"/></Chart>""");
        Build(out _);
        Assert.NotEqual(plain, Hash("plain"));
        // The variable still holds the old hash, so this checks that the outdated scrambled
        // database is removed and doesn't pile up beside the new one.
        Assert.False(File.Exists(Path.Combine(Output, "charts", file)));
    }

    /// <summary>
    /// Each case is the inside of a chart and a part of the message it must cause. They cover
    /// unknown names with the nearest known one suggested, references to ids or names that don't
    /// exist in the asked chart, doubled ids and components, and values out of range. A cost, for
    /// instance, consists of itemDefID and count, so "1 2 3" has one value too many.
    /// </summary>
    [Theory]
    [InlineData("""<Def id="1"><ItemDefComponet/></Def>""", "There is no class \"ItemDefComponet\". Did you mean \"ItemDefComponent\"?")]
    [InlineData("""<Def id="1"><ItemDefComponent kind="Dye"/></Def>""", "ItemDefComponent has no field \"kind\".")]
    [InlineData("""<Def id="1"><ItemDefComponent itemType="Dyes"/></Def>""", "Did you mean \"Dye\"?")]
    [InlineData("""<Def id="1"><WaitStep/></Def>""", "WaitStep cannot stand here. Components of defs are asked for.")]
    [InlineData("""<Def id="1"><LocalizedNameDefComponent localizedDefID="8"/></Def>""", "In \"1\": There is no text 8: write <Text id=\"8\" en=")]
    [InlineData("""<Def id="1"><Icon2DDefComponent imageDefID="2"/></Def><Def id="2" name="Hat"/>""",
        "There is no definition 2 in chart \"Image\": 2 is \"Hat\" of CraftableItemChartData (Items.xml:1).")]
    [InlineData("""<Def id="1"/><Def id="1" name="Second"/>""", "The id 1 is taken by \"1\" in Items.xml:1.")]
    [InlineData("""<Def id="1a"/>""", "\"1a\" is no id")]
    [InlineData("""<Def id="1"><ItemDefComponent/><ItemDefComponent/></Def>""", "\"1\" has 2 components ItemDefComponent")]
    [InlineData("""<Def id="1" template="ItemTemplat"/>""", "There is no template \"ItemTemplat\". Did you mean \"ItemTemplate\"?")]
    [InlineData("""<Def id="1" Refs="1 2"/>""", "<Def> has no \"Refs\".")]
    [InlineData("""<Def id="1"><PurchaseableDefComponent cost="1 2 3"/></Def>""", "\"1 2 3\" is not: itemDefID, count.")]
    [InlineData("""<Def id="1"><PurchaseableDefComponent cost="1 many"/></Def>""", "\"many\" is not a whole number.")]
    [InlineData("""<Def id="1"><PurchaseRareChanceDefComponent rareChance="500"/></Def>""", "rareChance can't hold \"500\", only 0 to 100.")]
    [InlineData("""<Def id="1"><SeasonPassChallengeDefComponent actions="GainItm 2"/></Def>""", "action can't hold \"GainItm\", only GainItem, ")]
    [InlineData("""<Def id="1"><PurchaseableDefComponent cost="Wol 2"/></Def>""", "There is no definition \"Wol\" in chart \"CraftableItem\".")]
    public void Mistakes_are_told_with_their_place(string defs, string message)
    {
        Write("Items.xml", $"""<Chart name="CraftableItem">{defs}</Chart>""");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Items.xml:1: ", log);
        Assert.Contains(message, log);
    }

    /// <summary>
    /// The cases are an unknown class, a bare &amp; and a double hyphen within a comment. The last
    /// two are not even well-formed XML. Still, the builder must learn that the file defines Hat,
    /// or Shop.xml would report a second error that only hides the real one.
    /// </summary>
    [Theory]
    [InlineData("<ItemDefComponet/>")]
    [InlineData("<ItemDefComponent/> Cap & scarf")]
    [InlineData("", "<!-- Hats -- for winter -->")]
    public void A_faulty_file_is_not_missed_by_all_that_refer_to_its_definitions(string mistake, string beginning = "")
    {
        Write("Hats.xml", $"""{beginning}<Chart name="CraftableItem"><Def id="1" name="Hat">{mistake}</Def></Chart>""");
        Write("Shop.xml", """<Chart name="CraftableItem"><Def id="2"><PurchaseableDefComponent cost="Hat 2"/></Def></Chart>""");
        string log = Build(out bool good);
        Assert.False(good);
        // The count proves that Shop.xml, which refers to Hat, has no complaint of its own.
        Assert.Contains("Content: 1 error in 1 of 2 files.", log);
    }

    [Fact]
    public void Texts_need_English_and_must_exist_where_they_are_shown()
    {
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" fr="Salut"/></Chart>""");
        Write("Show.xml", """<Template><Rect name="A"><Everything title="@8"/></Rect></Template>""");
        string log = Build(out _);
        Assert.Contains("assets/Texts.xml:1: The text 7 has no English", log);
        Assert.Contains("assets/Show.xml:1: There is no text 8", log);
    }

    /// <summary>
    /// A kind is a pattern for definitions. "$color" stands for an attribute that each element must
    /// give, "$rarity?Common" has a value for when it is left out, and what depends on "$icon?"
    /// falls away without an icon. Dye takes over all of Item through base. The number of a part
    /// gives its id: millions plus the id of the definition, so part 2 of definition 41 becomes
    /// 2000041.
    /// </summary>
    private const string Kinds = """
        <Kinds>
          <Kind name="Item" chart="CraftableItem">
            <Text name="Name" number="1" />
            <Also name="picture" number="2" chart="Image" template="ImageTemplate">
              <BundleIDDefComponent bundle="$icon?" /><ImageDefComponent />
            </Also>
            <LocalizedNameDefComponent localizedDefID="$Name" />
            <RarityDefComponent rarity="$rarity?Common" />
            <Icon2DDefComponent imageDefID="$picture?" />
          </Kind>
          <Kind name="Dye" base="Item" template="DyeTemplate"><ItemDefComponent itemType="Dye" /><ColorDefComponent color="$color" /></Kind>
          <Kind name="Look"><AvatarLookDefComponent actorClassDefID="$species" /></Kind>
        </Kinds>
        """;

    [Fact]
    public void A_kind_makes_one_element_a_definition_with_its_name_and_picture()
    {
        Write("Kinds.xml", Kinds);
        // Coral has an icon and Sky has none. Sky also writes a rarity, which its kind supplies
        // already. Two components of one class are an error elsewhere, so the written one must
        // take the place of the kind's.
        Write("Dyes.xml", """
            <Chart name="CraftableItem">
              <Dye id="41" name="Dye_Coral" color="0.1 0.2 0.3" icon="icons/coral"><Name en="Coral" /></Dye>
              <Dye id="42" name="Dye_Sky" color="#8FD3FE"><Name en="Sky" /><RarityDefComponent rarity="Epic" /><TradableDefComponent /></Dye>
            </Chart>
            """);
        // The list names its entries, and the builder has to turn the names into ids.
        Write("Lists.xml", """<Chart name="List"><Def id="43" name="Colours"><ListDefComponent list="Dye_Coral Dye_Sky" /></Def></Chart>""");
        string log = Build(out bool good);
        Assert.True(good, log);
        // The numbers of names and pictures are derived from the number of the definition, so they never change.
        Assert.Equal(["-100", "1000041", "1000042"], Query("plain/charts_shared.db", "SELECT defId FROM LocalizationChart ORDER BY defId"));
        // Sky has no icon, so there is no 2000042.
        Assert.Equal(["-100", "2000041"], Query("plain/charts_shared.db", "SELECT defId FROM ImageChart ORDER BY defId"));
        string coral = Query("plain/charts_shared.db", "SELECT data FROM CraftableItemChart WHERE defId = '41'")[0];
        // The row of the dye must refer to both derived definitions, or its name and picture would
        // exist without being shown.
        Assert.All(["1000041", "2000041"], part => Assert.Contains(part, coral));
        // Without an icon the whole component is left out, rather than written with an empty
        // reference.
        Assert.DoesNotContain("Icon2D", Query("plain/charts_shared.db", "SELECT data FROM CraftableItemChart WHERE defId = '42'")[0]);
        // Spaces are removed, so that the check doesn't depend on how the row is laid out.
        Assert.Contains("`41`,`42`", Query("plain/charts_shared.db", "SELECT data FROM ListChart WHERE defId = '43'")[0].Replace(" ", ""));

        // If a definition gets another number, definitions that refer to it are built again.
        Write("Dyes.xml", """
            <Chart name="CraftableItem">
              <Dye id="51" name="Dye_Coral" color="0 0 0"><Name en="Coral" /></Dye>
              <Dye id="42" name="Dye_Sky" color="1 1 1"><Name en="Sky" /></Dye>
            </Chart>
            """);
        Build(out good);
        Assert.True(good);
        Assert.Contains("`51`,`42`", Query("plain/charts_shared.db", "SELECT data FROM ListChart WHERE defId = '43'")[0].Replace(" ", ""));
    }

    /// <summary>
    /// Names must lead to one definition. A list may hold definitions of any chart, so "Hello" is
    /// ambiguous if both Items.xml and Texts.xml have one, and naming the chart settles it. The two
    /// Twins stand in the same chart, so there only the id can tell them apart.
    /// </summary>
    [Theory]
    [InlineData("""<Dye id="1" name="A"><Name en="A"/></Dye>""", "A <Dye> needs color=")]
    [InlineData("""<Dye id="1" name="A" color="0 0 0"/>""", "A <Dye> needs <Name en=")]
    [InlineData("""<Dye id="1" name="A" color="0 0 0" rarety="Epic"><Name en="A"/></Dye>""", "<Dye> has no \"rarety\". Did you mean \"rarity\"?")]
    [InlineData("""<Dy id="1" name="A"/>""", "Did you mean \"Dye\"?")]
    [InlineData("""<Def id="1"><LocalizedNameDefComponent localizedDefID="Helo"/></Def>""",
        "There is no definition \"Helo\" in chart \"Localization\". Did you mean \"Hello\"?")]
    [InlineData("""<Def id="1"><ListDefComponent list="Helo"/></Def>""", "There is no definition \"Helo\" in any chart. Did you mean \"Hello\"?")]
    [InlineData("""<Def id="1" name="Hello"/><Def id="2"><ListDefComponent list="Hello"/></Def>""",
        "Several definitions are called \"Hello\" (Items.xml:1 and Texts.xml:1): rename one of them, or write the chart too")]
    [InlineData("""<Def id="1"/><Def id="2" name="Twin"/><Def id="3" name="Twin"/><Look id="4" name="L" species="Twin"/>""",
        "Several definitions are called \"Twin\" (Items.xml:1 and Items.xml:1): rename one of them, or write the id.")]
    public void Mistakes_in_kinds_and_names_are_told(string defs, string message)
    {
        Write("Kinds.xml", Kinds);
        // This text is there in each case: as the near match for "Helo", and as the second "Hello"
        // of another chart.
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" name="Hello" en="Hello"/></Chart>""");
        Write("Items.xml", $"""<Chart name="CraftableItem">{defs}</Chart>""");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Items.xml:1: ", log);
        Assert.Contains(message, log);
    }

    [Fact]
    public void Scenes_name_texts_and_other_definitions_by_name()
    {
        Write("Kinds.xml", Kinds);
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" name="Hello" en="Hello"/></Chart>""");
        Write("Dyes.xml", """<Chart name="CraftableItem"><Dye id="41" name="Dye_Coral" color="0 0 0"><Name en="Coral"/></Dye></Chart>""");
        // No scene refers to these templates, so the folder is shipped to make them loadable by
        // name.
        Write("project.xml", """<Project shipped="shown"/>""");
        Write("shown/Show.xml",
            """<Template><Rect name="A"><Everything title="@Hello"/><StandingCreature lookDefID="Dye_Coral"/></Rect></Template>""");
        // The name that a kind makes can be referred to as well: the definition's name, an
        // underscore and the name of the part. Dye_Coral_Name therefore gives 1000041.
        Write("shown/Own.xml", """<Template><Rect name="A"><Everything title="@Dye_Coral_Name"/></Rect></Template>""");
        BuildAndOpen();
        var root = Assets.Load<SceneObject>("shown/Show")!;
        Assert.Equal("7", root.Get<Everything>()!.title.Id);
        Assert.Equal("41", root.Get<StandingCreature>()!.lookDefID);
        Assert.Equal("1000041", Assets.Load<SceneObject>("shown/Own")!.Get<Everything>()!.title.Id);

        // Spread over several lines, so that the message must tell the line of the component, 2,
        // and not that of the template's beginning.
        Write("shown/Show.xml", """
            <Template><Rect name="A">
              <Everything title="@Helo"/>
              <StandingCreature lookDefID="42"/>
            </Rect></Template>
            """);
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/shown/Show.xml:2: There is no definition \"Helo\" in chart \"Localization\". Did you mean \"Hello\"?", log);
        // An id written as a number is checked too, and not just taken over. It stands alone here,
        // apart from the misspelt text.
        Write("shown/Show.xml", """<Template><Rect name="A"><StandingCreature lookDefID="42"/></Rect></Template>""");
        Assert.Contains("assets/shown/Show.xml:1: There is no definition 42 in any chart", Build(out _));
    }

    /// <summary>
    /// Part numbers must be unique along the whole line of bases, because ids are derived from
    /// them. B takes over number 1 from A, so its own part can't have it, and the message offers 2.
    /// </summary>
    [Theory]
    [InlineData("""<Kind name="A"><Text name="Name"/></Kind>""", "\"Name\" needs number=")]
    [InlineData("""<Kind name="A"><Text name="Name" number="1"/></Kind><Kind name="B" base="A"><Also name="picture" number="1"/></Kind>""",
        "The number 1 belongs to \"Name\" already. The next free one is 2.")]
    [InlineData("""<Kind name="Item"/><Kind name="Dye" base="Itm"/>""", "There is no kind \"Itm\". Did you mean \"Item\"?")]
    [InlineData("""<Kind name="A"/><Kind name="A"/>""", "There is a kind \"A\" already, in Kinds.xml:1.")]
    public void Mistakes_in_the_declarations_of_kinds_are_told(string kinds, string message)
    {
        Write("Kinds.xml", $"<Kinds>{kinds}</Kinds>");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Kinds.xml:1: ", log);
        Assert.Contains(message, log);
    }

    /// <summary>
    /// The compiler puts the value of a constant directly into the call, so the builder meets "9"
    /// in NameDefs as if it were written there.
    /// </summary>
    private const string Limit = "9";

    /// <summary>Never called. The builder searches its compiled code for ids of definitions.</summary>
    private static string NameDefs(string more) =>
        LocalizationChartData.GetString("7") + GlobalChartData.GetIntWithDefID(Limit, 3) + BaseDef.GetDef("10", true)
        + LocalizationChartData.GetString(more) + "11";

    /// <summary>What the program needs of the content.</summary>
    public static class NeededDefDefines
    {
        /// <summary>
        /// No chart defines 12, so this one must be reported, by the name of the field.
        /// </summary>
        public const string HOB = "12";
        /// <summary>
        /// The mark exempts this id: 13 has no definition either, but must not be reported.
        /// </summary>
        [NotYetDefined] public const string NIB = "13";
    }

    [Fact]
    public void Code_names_only_defs_that_exist()
    {
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" en="Hello"/></Chart>""");
        // Passing this assembly makes the builder search the code of this class.
        string log = Build(out bool good, typeof(ChartTests).Assembly);
        Assert.False(good);
        // The line may shift when this file is edited, so any number is accepted. The path is part
        // of the pattern and must follow if the file moves.
        Assert.Matches(@"tests/builder/content/ChartTests.cs:\d+: There is no definition 9 in chart ""Global""", log);
        Assert.Contains("There is no definition 10 in any chart", log);
        // "11" is a string that is merely added, not passed to a lookup, so it is no id.
        Assert.DoesNotContain("definition 11", log);
        Assert.Contains("NeededDefDefines.HOB (12) has no definition", log);
        // The three are 9, 10 and 12. So there is no complaint about 7, which exists, about 13, or
        // about the argument "more", whose value the code doesn't tell.
        Assert.Contains("3 errors", log);
    }

    /// <summary>
    /// A translation may leave out a value, as the French one does with {1}. But it can't use one
    /// that the English text lacks: the German text has the letter O in the place of the zero.
    /// </summary>
    [Fact]
    public void Translations_have_no_other_values_than_the_English_text()
    {
        Write("Texts.xml", """<Chart name="Localization"><Text id="7" en="{0} of {1}" fr="{0}" de="{O} von {1}"/></Chart>""");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("assets/Texts.xml:1: \"{O}\" stands in de=", log);
        Assert.DoesNotContain("in fr=", log);
    }
}
