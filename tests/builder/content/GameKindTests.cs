/*
 * Builds small sets of content and checks both what the builder refuses or warns about and what
 * the finished charts hold. The constructor first puts the real kind definitions into the test's
 * own folder, and each test adds its charts with Write, runs Build once and looks at the log.
 * Tests of good content then load single definitions from the built database with Read, so Build
 * has to come before it. xUnit makes a new object for each case of a test, so each case has its
 * own folder and sees no files of another.
 */
using System.Globalization;

namespace Tamsel.Builder.Tests;

/// <summary>Writes definitions of the game's own kinds, as its content does, and reads what the game gets of them.</summary>
public class GameKindTests : ContentTest
{
    /// <summary>
    /// The short elements in these tests, such as &lt;Dye&gt; or &lt;Shop&gt;, are declared in the
    /// "*Kinds.xml" files of the real assets. They are copied rather than repeated here, so a
    /// change to a real kind is tested at once and can make these tests fail. The base class has
    /// created its folder by the time this body runs, which Write relies on.
    /// </summary>
    public GameKindTests()
    {
        string root = AppContext.BaseDirectory;
        // Tests run from a build folder somewhere below the repository, so this climbs until a
        // folder has "assets" in it. If none has, GetDirectoryName gives null at the root of the
        // drive and the next Path.Combine throws, which fails each test before it starts.
        while (!Directory.Exists(Path.Combine(root, "assets")))
            root = Path.GetDirectoryName(root)!;
        string assets = Path.Combine(root, "assets");
        // The path relative to "assets" is kept, so two kind files with the same name in different
        // folders don't overwrite each other. A test that writes to one of these paths would
        // replace the copy.
        foreach (string file in Directory.GetFiles(assets, "*Kinds.xml", SearchOption.AllDirectories))
            Write(Path.GetRelativePath(assets, file), File.ReadAllText(file));
    }

    /// <summary>
    /// The chart is the one in which the builder puts the definition, which need not be the one it
    /// was written in: a &lt;Shop&gt; written under CraftableItem is read from "Shop", and a
    /// &lt;ChestLock&gt; from "Global". The id is the number from the XML, as text. Reading goes
    /// through the database and the game's own parsers, so a test covers the way from XML to
    /// component.
    /// </summary>
    private T Read<T>(string chart, string id) where T : DefComponent
    {
        var cells = new List<string>();
        // With no such definition the query gives no rows, and [0] throws. ChartRow splits the
        // row's data into cells, and the third one, cells[2], holds the JSON from which DefJson
        // fills the definition.
        ChartRow.Read(Query("plain/charts_shared.db", $"SELECT data FROM {chart}Chart WHERE defId = '{id}'")[0], cells);
        var def = new BaseDef { defID = id };
        DefJson.Read(cells[2], def);
        // The "!" only quiets the compiler. If the definition lacks the component, the caller
        // fails when it uses the result.
        return def.GetComponent<T>()!;
    }

    /// <summary>
    /// Follows references by name through the build: the XML says "Wool" or "Workshop", and the
    /// components must hold "2" or "60". The same content also has things left out on purpose, to
    /// provoke warnings that don't stop the build.
    /// </summary>
    [Fact]
    public void Shops_orders_packs_and_loot_are_one_line_each()
    {
        Write("Levels.xml", """<Chart name="Level"><Def id="60" name="Workshop"/></Chart>""");
        // Coral and Moss both have a price, but only Coral is among the shop's offers, so only
        // Moss gets the warning that nobody can buy it. "Pillow" is an order, and the shop offers
        // it next to a dye. "Coral 3 | Wool" gives one item with a count and one without.
        Write("Things.xml", """
            <Chart name="CraftableItem">
              <Currency id="1" name="Likes"><Name en="Likes"/></Currency>
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              <Dye id="3" name="Coral" color="0 0 0" price="Wool 10 | Likes 20"><Name en="Coral"/></Dye>
              <Dye id="12" name="Moss" color="0 0 0" price="Wool 10"><Name en="Moss"/></Dye>
              <Order id="4" name="Pillow" takes="Wool 10" pays="Likes 45"><Name en="A pillow"/></Order>
              <Shop id="5" name="Dyes" sells="DYE" behind="Workshop" offers="Coral Pillow"/>
              <Pack id="6" name="Gift" holds="Coral 3 | Wool"><Name en="Gift"/></Pack>
              <Loot id="7" name="Chest" finds="Likes 20 20 100 | Wool 1 2 25"/>
              <Sketch id="8" name="Kettle"><Name en="Kettle"/></Sketch>
              <Riddle id="9" name="Tea" unlocks="Coral" sketches="Kettle"><Name en="Tea"/></Riddle>
              <Riddle id="10" name="Soup" unlocks="Coral" sketches="Kettle"><Name en="Soup"/></Riddle>
              <DailyQuest id="11" name="Crows"><Title en="Crows"/></DailyQuest>
            </Chart>
            """);
        // Tea is in a list, and Soup and Crows are in none. That is the one difference that
        // matters between the two riddles, and it decides which of them the log says are left out.
        Write("Lists.xml", """<Chart name="List"><Def id="61" name="Riddles"><ListDefComponent list="Tea"/></Def></Chart>""");
        string log = Build(out bool good);
        Assert.True(good, log);
        Assert.Contains("leave out \"Soup\"", log);
        Assert.Contains("leave out \"Crows\"", log);
        Assert.DoesNotContain("leave out \"Tea\"", log);
        Assert.Contains("\"Moss\" has a price, but nobody can buy it", log);
        Assert.DoesNotContain("\"Coral\" has a price", log);

        // The dye says nothing about what it yields, so the purchase must give the dye itself,
        // once. The price keeps the order in which it was written: Wool (id 2) before Likes (id
        // 1).
        var dye = Read<PurchaseableDefComponent>("CraftableItem", "3");
        Assert.Equal([("2", 10, 3), ("1", 20, 6)], dye.Cost.Select(cost => (cost.itemDefID, cost.count, cost.RecycleCount)));
        Assert.Equal(("3", 1), (dye.Yields.Single().itemDefID, dye.Yields.Single().count));
        // Yields must hand out one and the same object on each call, not build a new one each
        // time.
        Assert.Same(dye.Yields, dye.Yields);
        // An order becomes a purchase too, but "pays" replaces the default yield: the buyer gets
        // 45 of id 1, Likes, and not the pillow.
        var order = Read<PurchaseableDefComponent>("CraftableItem", "4").Yields.Single();
        Assert.Equal(("1", 45), (order.itemDefID, order.count));

        var shop = Read<ShopContentDefComponent>("Shop", "5");
        Assert.Equal((EIdentity.DYE, "60"), (shop.identity, shop.backgroundEnvironmentLevelDefId));
        // The shop doesn't hold its offers itself. It has the id of a definition in the
        // ShopContent chart, whose list has the dye and the order in the order of "offers".
        Assert.Equal(["3", "4"], Read<ListDefComponent>("ShopContent", shop.shopContentDefID).DefIDs);
        var pack = Read<BundlePackDefComponent>("BundlePack", "6");
        // An item without a number counts as 1, as "Wool" does here.
        Assert.Equal([("3", 3), ("2", 1)], pack.CraftableItems.Select(item => (item.itemDefID, item.count)));
        var loot = Read<LootDefComponent>("Loot", "7");
        // "Wool 1 2 25" is the second choice, and its 2 is the most that can come. The loot names
        // no operation, so PickAny is the default.
        Assert.Equal((LootOperation.PickAny, 2), (loot.operationType, loot.choices[1].maxCount));
        var riddle = Read<EnigmaDefComponent>("CraftableItem", "9");
        Assert.Equal(("3", "8"), (riddle.itemDefID, riddle.recipe.DefIDs.Single()));
    }

    /// <summary>
    /// Checks above all the values that the short elements fill in by themselves, such as
    /// maxPlayers, the comparison of a challenge or the rings of a chest that the XML doesn't
    /// mention.
    /// </summary>
    [Fact]
    public void Quests_seasons_and_homes_are_one_element_each()
    {
        // These four files hold what Things.xml refers to by name: the quest's place, its texts
        // and the season's time. A name that leads nowhere would spoil the build before the values
        // could be checked.
        Write("Levels.xml", """<Chart name="Level"><Def id="60" name="Wood"/></Chart>""");
        Write("Texts.xml", """<Chart name="Localization"><Text id="61" name="Hello" en="Hello"/></Chart>""");
        Write("Values.xml", """<Chart name="Global"><Value id="16936" name="PointCost" intValue="2"/></Chart>""");
        Write("Calendar.xml", """<Chart name="Calendar"><Def id="62" name="Always"><AvailabilityDefComponent/></Def></Chart>""");
        Write("Things.xml", """
            <Chart name="CraftableItem">
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              <Quest id="3" name="Socks" where="Wood"><Title en="Socks"/><Description en="Find them"/>
                <QuestDefComponent><primaryObjectives>
                  <Item localizedTitleDefID="Hello"><tasks><Item localizedDescriptionDefID="Hello" targetProgress="3"/></tasks></Item>
                  <Item isFinalObjective="true"/>
                </primaryObjectives></QuestDefComponent></Quest>
              <Tutorial id="4" name="Help" pages="Hello | Hello"><Name en="Help"/></Tutorial>
              <SeasonTier id="5" name="First" points="10" reward="Wool 3" free="true"/>
              <SeasonChallenge id="6" name="Collect" week="1" points="5" do="GainItem 20" about="Wool" with="Harvest">
                <Name en="Collect"/></SeasonChallenge>
              <Season id="7" name="Spring" icon="spring" tiers="First" challenges="Collect" when="Always">
                <Name en="Spring"/><Description en="Flowers"/></Season>
              <Experience id="8" name="QuestDone" gives="60" do="Complete" with="Quest"/>
              <ExperienceLevel id="9" name="Two" level="2" experience="100" reward="Wool"/>
              <HomeLight id="10" name="Warm" color="coral"><Name en="Warm"/></HomeLight>
              <Loot id="11" name="Find" finds="Wool 1 1 100"/>
              <ChestLock id="12" name="Bronze">
                <QGEChestDefComponent><levels><ChestLevel ring1="Disabled" ring6="Hard Speed3"/></levels></QGEChestDefComponent>
              </ChestLock>
            </Chart>
            """);
        // Builds under a Swedish culture, because numbers turned into text without the invariant
        // culture get that culture's minus sign, which JSON doesn't know. The test's own culture
        // comes back before the first assertion, so a failed one can't leave the Swedish culture
        // behind.
        var own = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new CultureInfo("sv-SE");
        string log = Build(out bool good);
        CultureInfo.CurrentCulture = own;
        Assert.True(good, log);

        // The main objectives have the key -1. Swedish writes it with another minus.
        Assert.Contains("\"lists\":{\"-1\":", File.ReadAllText(Path.Combine(Output, "world.json")));
        var quest = Read<QuestDefComponent>("Quest", "3");
        // Two objectives and a targetProgress of 3 are written in the XML. The 1 for maxPlayers is
        // not, so it is the default.
        Assert.Equal((2, 3, 1), (quest.primaryObjectives.Count, quest.primaryObjectives[0].tasks[0].targetProgress, quest.maxPlayers));
        // Both pages name the same text. The second must still be there, so pages are not merged
        // when they are equal.
        Assert.Equal("61", Read<TutorialPopUpDefComponent>("CraftableItem", "4").pages[1].localizationDefId);
        var tier = Read<SeasonPassTierDefComponent>("CraftableItem", "5");
        Assert.Equal(("2", 3, true), (tier.Reward.itemDefID, tier.Reward.count, tier.isFree));
        var challenge = Read<SeasonPassChallengeDefComponent>("CraftableItem", "6");
        // "GainItem 20" is split into the action and its value. Comparison and operation are
        // written nowhere and must be filled in.
        Assert.Equal(("GainItem", 20, "GreaterThanOrEqual", "Increment"),
            (challenge.actions[0].action, challenge.actions[0].value, challenge.actions[0].comparison, challenge.operation));
        // "about" refers to a definition and becomes its id, "2" for Wool, while "with" is a tag
        // and stays as text.
        Assert.Equal(["2", "Harvest"], [challenge.defs.Single(), challenge.tags.Single()]);
        var rings = Read<QGEChestDefComponent>("Global", "12").levels.Single().Rings;
        // The XML sets only ring1 and ring6. Disabled is -1 and Hard is 1, and the four rings
        // between them get 3. The order of the array must be that of the ring numbers, since
        // rings[5] has to be ring6 with its Speed3.
        Assert.Equal([-1, 3, 3, 3, 3, 1], rings.Select(ring => (int)ring.ringSize));
        Assert.Equal(QGEChestSettings.RingSpeed.Speed3, rings[5].ringSpeed);
        Assert.Equal(0.5f, Read<SanctuaryLightDefComponent>("CraftableItem", "10").MinBrightness);
    }

    /// <summary>
    /// Refuses trades that leave a player with more than he paid; breaking even is allowed. Wool is
    /// worth 4, so 10 Wool are 40 likes: an order that pays 40 passes and one that pays 41 doesn't.
    /// Four Moss for 10 Wool bring 48, which fits 12 each: 10 Wool recycle to 3, as the first test
    /// shows, and 3 times 4 is 12. The first case has no shop, yet a dye that a riddle unlocks
    /// needs a price.
    /// </summary>
    [Theory]
    [InlineData("""
        <Dye id="5" name="Moss" color="0 0 0"><Name en="Moss"/></Dye><Sketch id="6" name="Kettle"><Name en="Kettle"/></Sketch>
        <Riddle id="7" name="Tea" unlocks="Moss" sketches="Kettle"><Name en="Tea"/></Riddle>
        """, "\"Moss\" is offered in a shop, but has no price")]
    [InlineData("""<Order id="5" name="Pillow" takes="Wool 10" pays="Likes 40"><Name en="A pillow"/></Order>""", null)]
    [InlineData("""<Order id="5" name="Pillow" takes="Wool 10" pays="Likes 41"><Name en="A pillow"/></Order>""", "worth 40 likes and brings 41")]
    [InlineData("""<Dye id="5" name="Moss" color="0 0 0" price="Likes 0"><Name en="Moss"/></Dye>""", "\"Moss\" has a price of 0.")]
    [InlineData("""<Ingredient id="5" name="Fern" worth="5" price="Likes 4"><Name en="Fern"/></Ingredient>""", "worth 4 likes and brings 5")]
    [InlineData("""
        <Dye id="5" name="Moss" color="0 0 0" price="Wool 10"><Name en="Moss"/>
          <PurchaseableDefComponent defaultYield="false"><yields><Item itemDefID="Moss" count="4"/></yields></PurchaseableDefComponent></Dye>
        """, "worth 40 likes and brings 48")]
    [InlineData("""
        <Dye id="5" name="Moss" color="0 0 0" price="Likes 9"><Name en="Moss"/></Dye>
        <Dye id="6" name="Fern" color="0 0 0" price="Likes 9"><Name en="Fern"/><PurchaseRareChanceDefComponent rareChance="5" itemDefID="Moss"/></Dye>
        """, "it must have no price")]
    [InlineData("""<SeasonTier id="5" name="First" points="10" reward="Star 20"/>""", null)]
    [InlineData("""<SeasonTier id="5" name="First" points="10" reward="Star 21"/>""", "can be bought for 20 star fragments and gives 21")]
    [InlineData("""
        <Pack id="5" name="Cap" holds="Wool" price="Star 5"><Name en="Cap"/></Pack><Shop id="30550" name="Stars" sells="NONE" offers="Cap"/>
        """, "\"Cap\" is in none of the star shop's tabs")]
    public void Prices_with_which_players_could_get_rich_are_refused(string things, string? error)
    {
        // PointCost sets what a season tier costs: 10 points at 2 each make the 20 star fragments
        // in the message. A reward of 20 is therefore accepted and one of 21 refused. With another
        // intValue the two SeasonTier cases no longer sit on the border.
        Write("Values.xml", """<Chart name="Global"><Value id="16936" name="PointCost" intValue="2"/></Chart>""");
        Write("Things.xml", $"""
            <Chart name="CraftableItem">
              <Currency id="2327" name="Likes"><Name en="Likes"/></Currency>
              <Currency id="14500" name="Star"><Name en="Star"/></Currency>
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              {things}
            </Chart>
            """);
        string log = Build(out bool good);
        // "is" binds tighter than "==", so this compares good with (error is null): a case without
        // an error must build, and one with an error must fail. The log is the message of a failed
        // assertion.
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>
    /// Both seasons are complete and share their tier and challenge, so their number is what is
    /// wrong with them. "Wave" belongs to neither, and the same build must say so too.
    /// </summary>
    [Fact]
    public void A_second_season_is_refused()
    {
        Write("Calendar.xml", """<Chart name="Calendar"><Def id="62" name="Always"><AvailabilityDefComponent/></Def></Chart>""");
        Write("Things.xml", """
            <Chart name="CraftableItem">
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              <SeasonTier id="5" name="First" points="10" reward="Wool 3"/>
              <SeasonChallenge id="6" name="Collect" week="1" points="5" do="Login 3"><Name en="Collect"/></SeasonChallenge>
              <Season id="7" name="Spring" icon="spring" tiers="First" challenges="Collect" when="Always">
                <Name en="Spring"/><Description en="Flowers"/></Season>
              <SeasonChallenge id="9" name="Wave" week="1" points="5" do="Login 1"><Name en="Wave"/></SeasonChallenge>
              <Season id="8" name="Summer" icon="summer" tiers="First" challenges="Collect" when="Always">
                <Name en="Summer"/><Description en="Berries"/></Season>
            </Chart>
            """);
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("There can be only one season", log);
        Assert.Contains("\"Wave\" would never come", log);
    }

    /// <summary>
    /// All four quests are defined in both cases, and only the list changes. So it is the length of
    /// the list that counts, and with three the map would show none rather than three.
    /// </summary>
    [Theory]
    [InlineData("Crows Sheep Stream Acorns", null)]
    [InlineData("Crows Sheep Stream", "The world map would show none of the 3 quests in \"Dailies\"")]
    public void The_world_map_has_room_for_four_daily_quests(string listed, string? error)
    {
        Write("Things.xml", """
            <Chart name="DailyQuest">
              <DailyQuest id="3" name="Crows"><Title en="Crows"/></DailyQuest><DailyQuest id="4" name="Sheep"><Title en="Sheep"/></DailyQuest>
              <DailyQuest id="5" name="Stream"><Title en="Stream"/></DailyQuest><DailyQuest id="6" name="Acorns"><Title en="Acorns"/></DailyQuest>
            </Chart>
            """);
        Write("Lists.xml", $"""<Chart name="List"><Def id="61" name="Dailies"><ListDefComponent list="{listed}"/></Def></Chart>""");
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>
    /// The first case is good, and each of the others changes one name: "Well" is known but isn't a
    /// quick game, and "Title" is known but isn't an item. It is not enough that a name exists; its
    /// definition must have the component that the reference needs.
    /// </summary>
    [Theory]
    [InlineData("Farm", "Wool", null)]
    [InlineData("Well", "Wool", "\"Well\" (Uses.xml:3) has no QuickGameDefComponent")]
    [InlineData("Farm", "Title", "has no ItemDefComponent")]
    public void What_client_and_server_tell_each_other_must_be_known_to_both(string won, string found, string? error)
    {
        Write("Texts.xml", """<Chart name="Localization"><Text id="61" name="Title" en="Use"/></Chart>""");
        // The expected message contains "Uses.xml:3", the line on which "Well" stands. A line
        // added or removed above it breaks that case.
        Write("Uses.xml", """
            <Chart name="Interactable">
              <Def id="62" name="Farm"><QuickGameDefComponent shortestWin="1" likes="5"/></Def>
              <Def id="63" name="Well"><InteractableDefComponent/></Def>
            </Chart>
            """);
        Write("Things.xml", $"""
            <Chart name="CraftableItem">
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              <Experience id="3" name="Title" gives="60" do="Complete" with="Quest"/>
              <Loot id="7" name="Chest" finds="{found} 1 1 100"/>
            </Chart>
            """);
        // The game is named inside a step of a template, not in a chart, so this also shows that
        // references in templates are checked.
        Write("Puzzle.xml", $"""
            <Template><Object name="Puzzle"><GraphOwner><steps><QuickGamePrize game="{won}" isWon="true"/></steps></GraphOwner></Object></Template>
            """);
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>
    /// One number of likes is right without tiers, and three with them; either form with the
    /// other's count is refused, and so is 0. The space at the end of each string keeps its last
    /// quote apart from the three that close the literal.
    /// </summary>
    [Theory]
    [InlineData("""likes="5" """, null)]
    [InlineData("""likes="2 4 6" tiers="true" """, null)]
    [InlineData("""likes="2 4 6" """, "needs a number of likes")]
    [InlineData("""likes="2 4" tiers="true" """, "needs likes for bronze, silver and gold")]
    [InlineData("""likes="0" """, "needs a number of likes")]
    public void Each_tier_of_a_small_game_needs_a_prize(string prizes, string? error)
    {
        Write("Texts.xml", """<Chart name="Localization"><Text id="61" name="Title" en="Worms"/></Chart>""");
        Write("Games.xml", $"""
            <Chart name="BundleID"><QuickGame id="62" name="Worms" bundle="Games/Worms" title="Title" shortest="1" {prizes}/></Chart>
            """);
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>
    /// Each case puts one thing next to Wool and expects one message, or none at all if the error
    /// is null. Some come in pairs that show a border: "Wool 1" has no chance to come, but with
    /// PickAll "Wool 1 1" needs none. A gift called "feast" needs its days, while "arrival" does
    /// without. Days are written month first, and a span may run over the new year, so its end can
    /// be the smaller one.
    /// </summary>
    [Theory]
    [InlineData("""
        <Home id="3" name="Burrow" house="Wool" land="Wool" look="Look"><Name en="Burrow"/></Home><HomeLook id="4" name="Look" home="Burrow"/>
        <Home id="5" name="Mill" house="Wool" land="Wool" look="Look"><Name en="Mill"/></Home>
        """, "\"Mill\" needs a look of its own")]
    [InlineData("""
        <HouseRoom id="3" name="Nook" price="Wool 1"><Name en="Nook"/></HouseRoom>
        <House id="4" name="Tower" layout="Tower" rooms="Nook Nook Nook Nook Nook Nook Nook Nook Nook Nook Nook"><Name en="Tower"/></House>
        """, "\"Tower\" has 11 rooms")]
    [InlineData("""<Loot id="3" name="Prize" finds="Wool 1"/>""", "\"Prize\" has something that never comes")]
    [InlineData("""<Loot id="3" name="Prize" picks="PickAll" finds="Wool 1 1"/>""", null)]
    [InlineData("""
        <Ingredient id="4" name="Fern" worth="5"><Name en="Fern"/></Ingredient>
        <Harvest id="3" name="Bush" icon="bush" items="Wool Fern" least="1 1" most="2 2" chance="100"/>
        """, "\"Bush\" needs the least")]
    [InlineData("""<SeasonChallenge id="3" name="Photo" week="1" points="5" do="SelfieShot"><Name en="Photo"/></SeasonChallenge>""", "and how often")]
    [InlineData("""<SeasonChallenge id="3" name="Rocks" week="6" points="5" do="FlipRock 3"><Name en="R"/></SeasonChallenge>""", "would never count")]
    [InlineData("""<SeasonChallenge id="3" name="Dig" week="6" points="5" do="DigAction 3" about="Wool"><Name en="D"/></SeasonChallenge>""",
        "Take out \"about\"")]
    [InlineData("""<SeasonChallenge id="3" name="Days" week="7" points="5" do="Login 3"><Name en="D"/></SeasonChallenge>""", "a week from 1 to 6")]
    [InlineData("""
        <Season id="3" name="Spring" icon="spring" tiers="Wool" challenges="" when="-1"><Name en="Spring"/><Description en="Flowers"/></Season>
        """, "has no SeasonPassTierDefComponent")]
    [InlineData("""<SeasonChallenge id="3" name="Wins" week="1" points="5" do="Complete 3" with="Game Silver"><Name en="W"/></SeasonChallenge>""",
        "would never count")]
    [InlineData("""<ChestLock id="3" name="Lock" loot="Wool"/>""", "<ChestLock> has no \"loot\"")]
    [InlineData("""<HomeLight id="3" name="Warm" color="coral" price="Wool 1"><Name en="Warm"/></HomeLight>""", "<HomeLight> has no \"price\"")]
    [InlineData("""<Decree id="3" name="News" page="Events" layout="TextOnly" from="2027-01-04"/>""", "can't lie before the first")]
    [InlineData("""<Decree id="3" name="News" page="Events" layout="TextOnly" until="2026-11-31"/>""", "\"News\" would never be there")]
    [InlineData("""<Decree id="3" name="News" page="Events" layout="TextOnly" until="2027-03-07"/>""", "\"News\" would never end")]
    [InlineData("""<Occasion id="3" name="feast" gives="Wool 1" why="Title" from="12-28" to="01-06"/>""", null)]
    [InlineData("""<Occasion id="3" name="feast" gives="Wool 1" why="Title" from="24.12" to="26.12"/>""", "needs its first and last day")]
    [InlineData("""<Occasion id="3" name="feast" gives="Wool 1" why="Title"/>""", "needs its first and last day")]
    [InlineData("""<Occasion id="3" name="arrival" gives="Wool 1" why="Title"/>""", null)]
    [InlineData("""
        <Occasion id="3" name="feast" gives="Wool 1" why="Title" from="03-18" to="03-31"/>
        <Occasion id="4" name="feast" gives="Wool 2" why="Title" from="04-18" to="04-30"/>
        """, "Another gift is called \"feast\"")]
    [InlineData("""<Experience id="3" name="XP" gives="1" do="Complete" with="Qest"/>""", "Did you mean \"Quest\"?")]
    [InlineData("""<Experience id="3" name="XP" gives="1" do="SelfieShot"/>""", "\"XP\" would never give anything")]
    [InlineData("""<Experience id="3" name="XP" gives="1" do="Visit" with="Expanse"/>""", "\"XP\" would never give anything")]
    [InlineData("""
        <TutorialQuest id="3" name="Socks"><TutorialQuestDefComponent><primaryObjectives>
          <Item><tasks><Item/></tasks></Item>
        </primaryObjectives></TutorialQuestDefComponent></TutorialQuest>
        """, "\"Socks\" would end too early or never")]
    [InlineData("""<Ingredient id="3" name="Salt" worth="1"><Name en="Salt" de="##winken##Salz"/></Ingredient>""",
        "Players would read \"##winken##\"")]
    public void Days_and_names_are_checked(string thing, string? error)
    {
        // "Title" is the text to which the "why" of the occasions refers. Without it the cases
        // that must build would fail.
        Write("Texts.xml", """<Chart name="Localization"><Text id="61" name="Title" en="Feast"/></Chart>""");
        // Wool also serves as a definition of the wrong kind, for instance as the tier of a
        // season. Two occasions of one name are refused even though their days don't overlap, and
        // a look belongs to one home, so "Mill" can't share that of "Burrow".
        Write("Things.xml", $"""
            <Chart name="CraftableItem"><Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>{thing}</Chart>
            """);
        string log = Build(out bool good);
        Assert.True(good == error is null, log);
        Assert.Contains(error ?? "", log);
    }

    /// <summary>
    /// Puts several mistakes into one build and expects a message for each, so the builder must go
    /// on checking after the first it finds.
    /// </summary>
    [Fact]
    public void Tasks_and_levels_that_cannot_be_won_are_refused()
    {
        // Prizes count from 0: "Seeds" has one choice, so rewardIndex 1 is already past its end. A
        // code without repeated colours needs as many colours as it is long, which "Soup" misses
        // with 2 for 3. The first "Tea" is as long but may repeat them, and the second needs only
        // 2, so their shared name is all that is wrong.
        Write("Levels.xml", """
            <Chart name="Level"><Def id="60" name="Orchard">
              <MinigameRewardDefComponent><lootLists><MinigameLootList list="Seeds"/></lootLists></MinigameRewardDefComponent>
              <Match3DefComponent><levelRewards><Match3LevelReward levelIndex="4" rewardIndex="1"/></levelRewards></Match3DefComponent>
            </Def><Def id="61" name="Kitchen">
              <CodeBreakerDefComponent><levels>
                <CodeBreakerLevel name="Tea" codeLength="3" colors="Red Blue" allowRepeatColors="true"/>
                <CodeBreakerLevel name="Soup" codeLength="3" colors="Red Blue"/>
                <CodeBreakerLevel name="Tea" codeLength="2" colors="Red Blue"/>
              </levels></CodeBreakerDefComponent>
            </Def></Chart>
            """);
        Write("Things.xml", """
            <Chart name="CraftableItem">
              <Ingredient id="2" name="Wool" worth="4"><Name en="Wool"/></Ingredient>
              <Loot id="3" name="Seeds" finds="Wool 1 1 100"/>
            </Chart>
            """);
        // Neither side quest has a title, and two missing titles count as the same one.
        Write("Quests.xml", """
            <Chart name="Quest"><Def id="10" name="Socks"><QuestDefComponent><primaryObjectives>
              <Item><tasks><Item targetProgress="0"/></tasks></Item><Item isFinalObjective="true"/>
            </primaryObjectives><secondaryObjectiveLists>
              <Item><objectives><Item isFinalObjective="true"/></objectives></Item>
              <Item><objectives><Item isFinalObjective="true"/></objectives></Item>
            </secondaryObjectiveLists></QuestDefComponent></Def></Chart>
            """);
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains("A task of \"Socks\" has a targetProgress below 1", log);
        Assert.Contains("Two side quests of \"Socks\" have the same title", log);
        Assert.Contains("\"Orchard\" has no prize number 1: the first of its lootLists has 1", log);
        Assert.Contains("Level \"Soup\" of \"Kitchen\" has 2 colours, and its code needs 3", log);
        // The message about the shared name says "levels called", so it doesn't trip this check,
        // which looks for a complaint about a single level.
        Assert.DoesNotContain("Level \"Tea\"", log);
        Assert.Contains("\"Kitchen\" has 2 levels called \"Tea\"", log);
    }

    /// <summary>Authors copy a hat, and forget one of the places that say what it looks like.</summary>
    [Theory]
    [InlineData("hats/bucket/Model.model", 1, null)]
    [InlineData("hats/bucket/Model.model", 2, "Players can dye 2 areas of \"Bucket\", but its model has 1")]
    [InlineData("hats/bucket/Bucket.model", 1, "\"Bucket\" would be invisible")]
    [InlineData("hats/bucket.model", 1, "\"Bucket\" would be invisible")]
    public void Clothes_look_like_their_models(string file, int areas, string? warning)
    {
        Write("world/materials/World.xml", """<Material shader="Tamsel/World" />""");
        // The box paints one channel, so the model has one area to dye. The file's path is what
        // the cases vary: the clothing names the folder "hats/bucket", and only a file called
        // Model.model inside it is found.
        Write(file, """<Model><Box channel="1" /></Model>""");
        Write("Things.xml", $"""
            <Chart name="CraftableItem">
              <Clothing id="3" name="Bucket" model="hats/bucket" group="-1" at="-1"><Name en="Bucket"/>
                <ColorableDefComponent channelCount="{areas}"/></Clothing>
            </Chart>
            """);
        string log = Build(out bool good);
        // These mistakes are only warnings, so the build succeeds in each case.
        Assert.True(good, log);
        Assert.Contains(warning ?? "", log);
        // Without an expected warning the log must not mention the hat at all, so a new, unrelated
        // warning about it would also fail the first case.
        Assert.Equal(warning is null, !log.Contains("\"Bucket\""));
    }

    /// <summary>The goals that players see stand in the levels, and those for which they get points in the definition.</summary>
    [Theory]
    [InlineData("0 0 0 10", true)]
    [InlineData("0 0 0 20", false)]
    public void Levels_of_the_yard_pay_for_what_they_ask(string goals, bool isGood)
    {
        Write("yard/Logs.xml", "<BuildersFollyResource/>");
        // The level asks for Logs and gives 10 points, and the definition below must repeat that
        // as the last of its four numbers. "./Logs" is looked up beside this file, while the
        // chart, which lies elsewhere, writes "yard/Game" in full.
        Write("yard/Level1.xml", """
            <BuildersFollyLevel_Scriptable>
              <goals><BuildersFollyGoal goalResource="./Logs" goalPoints="10"/></goals>
              <resourceInfos><ResourceInfo resource="./Logs" startAmount="1"/></resourceInfos>
              <rowsInfo_CenterGrid><RowInfo columnsInfo="4 3"/></rowsInfo_CenterGrid>
            </BuildersFollyLevel_Scriptable>
            """);
        Write("yard/Game.xml", """
            <BuildersFollyData_Scriptable furnitureLevels="./Level1">
              <stationData><BuildersFollyStationData stationType="Resource" resources="./Logs"/></stationData>
            </BuildersFollyData_Scriptable>
            """);
        Write("Levels.xml", $"""
            <Chart name="Level"><Def id="60" name="Yard"><BuildersFollyDefComponent game="yard/Game">
              <levelGoals><BuildersFollyLevelGoals goals="{goals}"/></levelGoals>
            </BuildersFollyDefComponent></Def></Chart>
            """);
        string log = Build(out bool good);
        Assert.True(good == isGood, log);
        // The message numbers the levels from 1 and contains the whole element as it should be, so
        // the author can copy it. A change to how the builder writes that element changes this
        // text too.
        Assert.Contains(isGood ? "" : "number 1 of its levelGoals must be <BuildersFollyLevelGoals goals=\"0 0 0 10\" />", log);
    }
}
