/*
 * Writes small content files, builds them, and checks either the objects the game then loads or
 * the messages in the build log. Tests of working content write their files, call BuildAndOpen,
 * then load a bundle or a scene and compare it with what the XML says. Tests of mistakes call
 * Build and look in the log for the message, mostly with its file and line. Files must be written
 * before the build, and a scene needs at least one frame after Load before its objects can be
 * examined.
 */
using System.Numerics;

namespace Tamsel.Builder.Tests;

public sealed class LanguageTests : ContentTest
{
    /// <summary>
    /// Water has no meets list and Ghost has one, so both cases can be checked. The rows with Watr
    /// and Hero also depend on these names.
    /// </summary>
    private const string Project = """
        <Project tags="Player Enemy">
          <layers><ProjectLayer name="Water" index="4"/><ProjectLayer name="Ghost" index="9" meets="Ghost Water"/></layers>
        </Project>
        """;

    [Fact]
    public void Every_kind_of_field_reaches_the_game()
    {
        Write("project.xml", Project);
        Write("story.txt", "Once\nupon a time");
        Write("cake.xml", """
            <Recipe amount="3"><part><Recipe amount="5" name="icing"/></part><prices><Price coins="2" note="a b"/><Item coins="7"/></prices></Recipe>
            """);
        Write("Texts.xml", """<Chart name="Localization"><Text id="35" en="Hello"/></Chart>""");
        Write("ui/Row.xml", """<Template><Rect name="Row"><Everything whole="8"/></Rect></Template>""");
        // places is given twice, as an empty attribute and as an element with two items, and the
        // empty one must add nothing. References such as #Child and #last name things further
        // down, so they can't be resolved while reading from top to bottom.
        Write("All.xml", """
            <Template bundle="Things/All">
              <Object name="Root" layer="Water" tag="Player" position="1 2 3" rotation="0 90 0" scale="2">
                <Everything whole="-5" number="0.25" exact="1e-9" flag="false" text="a &lt; b" mood="wild" parts="Head Wings" two="1 2" three="4"
                    turn="0 180 0" color="coral 50%" curve="0:0 1:2" gradient="0:coral 1:sky" mask="all -Water" title="@35" numbers="1 2 3"
                    words="first one | second" places="" other="#Child" friend="#Child" transforms="#Child #Root" recipe="cake" template="ui/Row"
                    story="story.txt" data="story.txt" secret="s" first="#go"
                    pressed="#Child.Hear; #Child.Say(hello there); #Child.SetActive(false)" moved="#Child.Move; #Child.Feel(Wild)">
                  <price coins="4" />
                  <places><Item>1 0 0</Item><Item>0 1 0</Item></places>
                  <prices><Price coins="1"/></prices>
                  <steps><WaitStep seconds="1"/><GoStep id="go" seconds="2" next="#last" to="#Child"/><WaitStep id="last"/></steps>
                </Everything>
                <Object name="Child" active="false"><Everything enabled="false"/><Companion/></Object>
              </Object>
            </Template>
            """);
        BuildAndOpen();
        Assert.Equal(4, Layers.Index("Water"));
        // Ghost lists Ghost and Water, so 9 meets 9 and 4 but not 0. Neither Water nor layer 0 has
        // a list, and those two meet: a missing list shuts nothing out here.
        Assert.True(Layers.Meet(9, 4) && Layers.Meet(9, 9) && !Layers.Meet(9, 0) && Layers.Meet(0, 4));

        var bundle = OpenBundle("Things/All");
        // The name joins a fixed folder, the bundle attribute and the file's name: Things/All and
        // All.xml give Things/All/All.template.
        Assert.Equal(["assets/bundledassets/Things/All/All.template"], bundle.AssetNames);
        var template = bundle.Load<Everything>(bundle.AssetNames[0])!;
        Assert.Same(template, bundle.Load<SceneObject>(bundle.AssetNames[0])!.Get<Everything>());
        var it = template.Copy();
        var child = it.SceneObject.Find("Child")!;
        var friend = child.Get<Everything>()!;

        Assert.Equal((-5, 0.25f, 1e-9, false, "a < b", Mood.Wild, Parts.Head | Parts.Wings),
            (it.whole, it.number, it.exact, it.flag, it.text, it.mood, it.parts));
        // A single number fills a whole vector, so three="4" becomes (4, 4, 4). The 50% after
        // coral is the alpha, 0.5, and the curve 0:0 1:2 reaches 2 at time 1.
        Assert.Equal((new Vector2(1, 2), new Vector3(4), 0.5f, 2f), (it.two, it.three, it.color.A, it.curve.Evaluate(1)));
        // "all -Water" sets every bit and then clears bit 4. counter is absent from the XML, as
        // content cannot set it, so its 3 does not come from there.
        Assert.Equal((~(1 << 4), "35", 3), (it.mask.Bits, it.title.Id, it.counter));
        Assert.Equal([1, 2, 3], it.numbers);
        // The bar parts the items, so spaces inside an item stay while those around the bar are
        // dropped.
        Assert.Equal(["first one", "second"], it.words);
        Assert.Equal([Vector3.UnitX, Vector3.UnitY], it.places);
        Assert.Equal((4, 1), (it.price.coins, it.prices[0].coins));
        Assert.Equal((3, 5, "a b", 7), (it.recipe!.amount, it.recipe.part!.amount, it.recipe.prices[0].note, it.recipe.prices[1].coins));
        Assert.Equal("Once\nupon a time", it.story);
        Assert.Equal(it.story, System.Text.Encoding.UTF8.GetString(it.data!.Read()));
        Assert.Equal("s", it.Secret);

        // #Child yields the object, its component or its Transform, as the field's type asks. They
        // must belong to this copy: a reference still pointing into the template would fail
        // Assert.Same.
        Assert.Same(child, it.other);
        Assert.Same(friend, it.friend);
        Assert.Equal([child.Transform, it.Transform], it.transforms);
        // Steps are found by id, as objects are. first must be the very step in the list, not an
        // equal one.
        var go = Assert.IsType<GoStep>(it.steps[1]);
        Assert.Same(go, it.first);
        Assert.Same(it.steps[2], go.next);
        Assert.Same(child, go.to);
        Assert.Equal(8, it.template!.whole);
        Assert.Null(it.template.SceneObject.Scene);

        // Child states no layer and takes 4 from its parent.
        Assert.Equal(("Root", 4, "Player", 4), (it.SceneObject.Name, it.SceneObject.Layer, it.SceneObject.Tag, child.Layer));
        Assert.Equal(new Vector3(1, 2, 3), it.Transform.Position);
        // A turn of 90 degrees about Y must bring Forward onto the X axis. Float rounding makes it
        // inexact, hence the small distance allowed.
        Assert.True(Vector3.Distance(Vector3.UnitX, it.Transform.Forward) < 1e-5f);
        Assert.Equal((false, false), (child.ActiveSelf, friend.Enabled));
        Assert.Equal(3, child.Components.Count);

        // Child starts inactive, so without this the last check could not tell whether pressed
        // switched it off.
        child.SetActive(true);
        it.pressed.Invoke();
        it.moved.Invoke(7);
        // The calls add to Heard in turn: Hear gives !, Say its text from the XML, Move the 7
        // passed to Invoke, and Feel the Wild fixed in the XML.
        Assert.Equal("!hello there7Wild", friend.Heard);
        Assert.False(child.ActiveSelf);
    }

    [Theory]
    [InlineData("""<Model>|<Turned profile="0.2 0  0.2 1" heigth="9" /></Model>""", "1 0 1", "heigth does nothing in this Turned.")]
    [InlineData("""<Land size="8" cells="4" tiles="1">|<Flat height="5m" /></Land>""", "1 ~ 1", "height has \"5m\" where a number should stand")]
    public void A_mistake_in_a_model_is_told_once_however_many_scenes_show_it(string model, string position, string message)
    {
        Write("project.xml", Project);
        Write("world/materials/World.xml", """<Material shader="Tamsel/World" />""");
        Write("thing.model", model.Replace('|', '\n'));
        Write("One.xml", $"""<Scene><Use template="thing" id="Thing" /><Object position="{position}" /></Scene>""");
        Write("Two.xml", """<Scene><Use template="thing" /></Scene>""");
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains($"assets/thing.model:2: {message}", log);
        // The count shows that it was told once: two scenes use the model, yet the log has one
        // error in one file.
        Assert.Contains("Content: 1 error in 1 of ", log);
    }

    /// <summary>
    /// A ~ as the middle number takes the land's height at that place, and a number behind it is
    /// added. This holds for positions and lists of points, while text keeps its ~ as written.
    /// </summary>
    [Fact]
    public void Places_stand_on_the_land_of_their_scene()
    {
        Write("project.xml", Project);
        Write("world/materials/Ground.xml", """<Material shader="Tamsel/World" />""");
        Write("land.model", """<Land size="8" cells="4" tiles="1" ground="2"><Flat at="40 0" radius="10" height="5" /></Land>""");
        Write("Plain.xml", """
            <Scene>
              <Use template="land" />
              <Object name="Group" position="30 1 0">
                <Object name="Tree" position="10 ~0.5 0"><Everything places="0 ~ 0 | 1 7 1" text="~ 3 ~" /></Object>
              </Object>
            </Scene>
            """);
        BuildAndOpen();
        Scenes.Load("Plain");
        GameLoop.Frame(0.02f);
        var tree = Objects.Find("Tree")!;
        // Tree stands at x = 30 + 10 = 40, where the flat is 5 high, and ~0.5 makes 5.5. Adding
        // the group's height of 1 on top would wrongly give 6.5.
        Assert.Equal(new Vector3(40, 5.5f, 0), tree.Transform.Position);
        // Points are relative to the tree: ground at 5 is 0.5 below 5.5, so ~ becomes -0.5. The
        // second point has no ~ and stays as it is.
        Assert.Equal([new Vector3(0, -0.5f, 0), new Vector3(1, 7, 1)], tree.Get<Everything>()!.places);
        Assert.Equal("~ 3 ~", tree.Get<Everything>()!.text);
    }

    [Fact]
    public void Graphs_name_objects_and_variables()
    {
        Write("project.xml", Project);
        Write("Greeter.xml", """
            <Template bundle="Greeter">
              <Object name="Greeter">
                <Blackboard><variables><TextVariable name="word" value="hello" /></variables></Blackboard>
                <GraphOwner startsWhen="Asked">
                  <steps><SequenceNode><steps>
                    <Greet on="#Door" word="$word" /><WaitNode seconds="0.5" /><Greet word="bye" tag="last" />
                  </steps></SequenceNode></steps>
                </GraphOwner>
                <Object name="Door" />
              </Object>
            </Template>
            """);
        BuildAndOpen();
        var template = OpenBundle("Greeter").Load<SceneObject>("assets/bundledassets/Greeter/Greeter.template")!;
        var one = template.Copy();
        var other = template.Copy();
        // Changes the word in this copy alone, so the other must still say hello. It has to come
        // before the start, as the first step reads the word.
        other.Get<Blackboard>()!.Set("word", "good day");
        Greet.Said.Clear();
        one.Get<GraphOwner>()!.StartGraph();
        other.Get<GraphOwner>()!.StartGraph();
        // Forty frames of 0.02 seconds make 0.8 seconds, enough to get past the wait of 0.5 and
        // reach the last step.
        for (int i = 0; i < 40; i++)
            GameLoop.Frame(0.02f);
        // The last Greet has no "on", so it works on the graph's own object. Both waits run side
        // by side, so both first greetings come before both farewells.
        Assert.Equal([(one.Find("Door"), "hello"), (other.Find("Door"), "good day"), (one, "bye"), (other, "bye")], Greet.Said);
    }

    /// <summary>
    /// UseAll gathers the templates whose place matches its own and sorts them by order. Clock
    /// comes before Picture by folder and by name, so sorting by path would fail here.
    /// </summary>
    [Fact]
    public void Templates_come_to_the_place_they_ask_for()
    {
        Write("Wall.xml", """<Scene><Object name="Wall"><UseAll place="wall" /></Object></Scene>""");
        Write("a/Clock.xml", """<Template place="wall" order="2"><Object name="Clock" /></Template>""");
        Write("b/Picture.xml", """<Template place="wall" order="1"><Object name="Picture" /></Template>""");
        Write("b/Carpet.xml", """<Template place="floor"><Object name="Carpet" /></Template>""");
        Assert.Equal(["Picture", "Clock"], Hanging());
        // Mirror has no order and comes before 1, so a missing order counts as less than that.
        // Wall.xml is unchanged, yet its scene must pick up the new template.
        Write("c/Mirror.xml", """<Template place="wall"><Object name="Mirror" /></Template>""");
        Assert.Equal(["Mirror", "Picture", "Clock"], Hanging());

        IEnumerable<string> Hanging()
        {
            BuildAndOpen();
            Scenes.Load("Wall");
            Frames();
            return Scenes.Active.Roots[0].Children.Select(child => child.Name);
        }
    }

    /// <summary>
    /// A Param gives an outside name to something inside a template: a field, an object's active
    /// state, an event, or a parameter of a nested template. A Use sets these, and the elements
    /// inside it change or extend what the template holds.
    /// </summary>
    [Fact]
    public void Templates_take_parameters_children_and_changes()
    {
        Write("ui/Label.xml", """
            <Template>
              <Rect name="Label" size="200 40"><Everything id="it" text="none"/></Rect>
              <Param name="caption" to="#it.text"/>
              <Param name="icon" to="#it.recipe"/>
            </Template>
            """);
        // title goes on to the caption of the nested label, so its value passes through two
        // templates, and "untitled" remains when no title is given. Objects written inside a Use
        // land in Body, which is why Inside is later found there.
        Write("ui/Panel.xml", """
            <Template children="#Body">
              <Rect name="Panel" anchor="fill" margin="10 20">
                <Everything/>
                <Use template="ui/Label" id="head" caption="untitled" anchor="fill top" size="0 30"/>
                <Rect name="Body"/>
              </Rect>
              <Param name="title" to="#head.caption"/>
              <Param name="open" to="#Body.active" default="false"/>
              <Param name="on" to="#Panel.Everything.pressed"/>
              <Param name="prices" to="#Panel.prices"/>
            </Template>
            """);
        Write("cake.xml", "<Recipe/>");
        Write("First.xml", """
            <Scene>
              <Use template="ui/Panel" id="one" name="One" title="Hello" on="#two.Hear" position="5 0">
                <Everything number="9"/>
                <prices><Price coins="3"/></prices>
                <Rect name="Inside"/>
              </Use>
              <Use template="ui/Panel" id="two" open="true"/>
              <Use template="./ui/Label" icon="cake"/>
            </Scene>
            """);
        BuildAndOpen();
        // Load returns before there is a scene, so the frames below must run before Active is
        // examined.
        Assert.True(Scenes.Load("First").Scene is null);
        Frames();
        var scene = Scenes.Active;
        Assert.Equal(("First", 3), (scene.Name, scene.Roots.Count));
        var one = scene.Roots[0];
        var two = scene.Roots[1];
        Assert.Equal(("One", "Panel"), (one.Name, two.Name));
        Assert.Equal(("Hello", "untitled"), (one.Find("Label")!.Get<Everything>()!.text, two.Find("Label")!.Get<Everything>()!.text));
        Assert.Equal((false, true), (one.Find("Body")!.ActiveSelf, two.Find("Body")!.ActiveSelf));
        Assert.NotNull(one.Find("Body/Inside"));
        Assert.Equal((9f, 3), (one.Get<Everything>()!.number, one.Get<Everything>()!.prices[0].coins));
        // These are the Rect and one Everything: the Everything written in the Use changes the
        // template's own instead of adding a second.
        Assert.Equal(2, one.Components.Count);
        one.Get<Everything>()!.pressed.Invoke();
        Assert.Equal("!", two.Get<Everything>()!.Heard);
        Assert.Equal(1, scene.Roots[2].Get<Everything>()!.recipe!.amount);

        var rect = (Rect)one.Transform;
        // "fill" stretches the panel over its parent, and the margin comes off both sides: -2 * 10
        // and -2 * 20. The position in the Use gives the shift of 5.
        Assert.Equal((new Vector2(-20, -40), new Vector2(5, 0)), (rect.SizeOffset, rect.AnchoredPosition));
        var head = (Rect)one.Find("Label")!.Transform;
        // "fill top" stretches along the upper edge, so x runs from 0 to 1 while y is 1 in both
        // anchors. The height is the 30 from the Use, not the label's own 40, and half of it, 15,
        // is the way down from the edge.
        Assert.Equal((new Vector2(0, 1), Vector2.One, new Vector2(0, 30), new Vector2(0, -15)),
            (head.AnchorMin, head.AnchorMax, head.SizeOffset, head.AnchoredPosition));
    }

    /// <summary>
    /// Each row is one mistake and part of the message it must bring. The rows lean on the names
    /// written below, such as cake, story.txt and the label of ui/Row, so renaming one of those
    /// breaks its hint.
    /// </summary>
    [Theory]
    [InlineData("""<Everithing/>""", """There is no class "Everithing". Did you mean "Everything"?""")]
    [InlineData("""<Everything hole="1"/>""", """Everything has no field "hole". Did you mean "whole"?""")]
    [InlineData("""<Everything whole="many"/>""", "\"many\" is not a whole number.")]
    [InlineData("""<Everything mood="hapy"/>""", "\"hapy\" is not one of Calm, Happy, Wild. Did you mean \"Happy\"?")]
    [InlineData("""<Everything color="corall"/>""", "\"corall\" is not a colour, such as coral, #FF7A59 or coral 50%.")]
    [InlineData("""<Everything three="1 2"/>""", "\"1 2\" is not 3 numbers, such as 1 2 3.")]
    [InlineData("""<Everything curve="0-1"/>""", "\"0-1\" is not a curve: points time:value, such as 0:0 0.3:1 1:0")]
    [InlineData("""<Everything mask="Watr"/>""", "Did you mean \"Water\"?")]
    [InlineData("""<Everything other="#Rot"/>""", """Nothing in this file has the id or name "Rot". Did you mean "Root"?""")]
    [InlineData("""<Everything friend="#Empty"/>""", "\"Empty\" has no Everything.")]
    [InlineData("""<Everything recipe="cke"/>""", """There is no asset "cke". Did you mean "cake"?""")]
    [InlineData("""<Everything recipe="photo"/>""", "\"photo.webp\" can't be used. The builder reads .bank")]
    [InlineData("""<Everything recipe="ui/Row"/>""", "\"ui/Row\" holds a template, but a Recipe is asked for.")]
    [InlineData("""<Everything pressed="#Root.Heer"/>""", """ "Root" has no method "Heer" that content can call. Did you mean "Hear"?""")]
    [InlineData("""<Everything pressed="#Two.Hear"/><Object name="Two"><Everything/><Parrot/></Object>""",
        """Several components of "Two" have a method Hear: write #Two.Everything.Hear or #Two.Parrot.Hear.""")]
    [InlineData("""<Everything pressed="#Root.Closed"/>""", "Everything.Closed is not marked [Callable], so content cannot call it.")]
    [InlineData("""<Everything pressed="#Root.Move"/>""", "Move needs a number, such as 1.5: write Move(…) with the value.")]
    [InlineData("""<Everything pressed="#Root.Feel(sad)"/>""", "\"sad\" is not one of Calm, Happy, Wild.")]
    [InlineData("""<Everything counter="1"/>""", "Everything.counter cannot be set by content")]
    [InlineData("""<Everything story="stroy.txt"/>""", """There is no file "stroy.txt" beside this one. Did you mean "story.txt"?""")]
    [InlineData("""<Everything story="../../../etc/passwd"/>""", """There is no file "../../../etc/passwd" beside this one.""")]
    [InlineData("""<Everything text="event:/UI/Pres"/>""", "There is no sound \"event:/UI/Pres\".")]
    [InlineData("""<Everything><steps><WaitStap/></steps></Everything>""", """There is no class "WaitStap". Did you mean "WaitStep"?""")]
    [InlineData("""<Everything><steps><Price/></steps></Everything>""", "Price cannot stand here.")]
    [InlineData("""<Everything>loose</Everything>""", "The text \"loose\" stands between elements, where it means nothing.")]
    [InlineData("""<Needy/>""", "Needy._friend is not set, and it must be: it refers to a Everything.")]
    [InlineData("""<NeedyFriend/>""", "Needy._friend is not set, and it must be")]
    [InlineData("""<Transform/>""", "Every object has its Transform already")]
    [InlineData("""<Object colour="1"/>""", "An Object has no \"colour\".")]
    [InlineData("""<Object layer="Watr"/>""", """There is no layer "Watr": the project file lists them. Did you mean "Water"?""")]
    [InlineData("""<Object tag="Hero"/>""", "There is no tag \"Hero\": the project file lists them.")]
    [InlineData("""<Rect anchor="middle"/>""", "\"middle\" is no anchor")]
    [InlineData("""<Object id="a b"/>""", "The id \"a b\" may only have letters, digits, _ and -.")]
    [InlineData("""<Use template="ui/Rwo"/>""", """There is no template "ui/Rwo". Did you mean "ui/Row"?""")]
    [InlineData("""<Use template="ui/Row" lable="x"/>""", """The template ui/Row has no parameter "lable". Did you mean "label"?""")]
    [InlineData("""<Use template="Faulty"/>""", "The template \"Faulty\" would be inside itself without end.")]
    [InlineData("""<Object></Rect>""", "The 'Object' start tag")]
    [InlineData("""<Everything story="Cap & scarf"/>""", "Write \"&amp;\" for \"&\".")]
    public void A_mistake_is_told_with_its_line_and_a_hint(string mistake, string message)
    {
        Write("project.xml", Project);
        Write("story.txt", "x");
        Write("cake.xml", "<Recipe/>");
        Write("ui/Row.xml", """<Template><Rect name="Row"><Everything/></Rect><Param name="label" to="#Row.text"/></Template>""");
        Write("photo.webp", "x");
        Write("Faulty.xml",
            $"<Template>\n<Object name=\"Root\">\n<Everything/>\n<Object name=\"Empty\"/><Object>\n{mistake}\n</Object></Object></Template>");
        string log = Build(out bool good);
        Assert.False(good);
        // Trim is for the message that begins with a quotation mark: a raw string can't have one
        // right after its opening quotes, so a space stands between them.
        Assert.Contains(message.Trim(), log);
        Assert.Contains("assets/Faulty.xml:5: ", log);
    }

    [Theory]
    [InlineData("""<Tone pitch="H4" />""", "\"H4\" is no note")]
    [InlineData("""<Tone volum="0.2" />""", "volum does nothing in this Tone. Did you mean \"volume\"?")]
    [InlineData("<Tone></Noise>", "The 'Tone' start tag")]
    public void A_mistake_in_a_sound_is_told_once_with_its_line(string part, string message)
    {
        Write("EventMap.xml", "<EventMap />");
        Write("Sounds.bank", $"""
            <SoundBank name="Sounds">
              <Sound name="hum">{part}</Sound>
              <Event path="event:/Hum" sounds="hum" />
            </SoundBank>
            """);
        string log = Build(out bool good);
        Assert.False(good);
        Assert.Contains($"assets/Sounds.bank:2: {message}", log);
        // The two files are EventMap.xml and Sounds.bank. The event uses the faulty sound, yet
        // must not add an error of its own.
        Assert.Contains("1 error in 1 of 2 files", log);
    }

    [Fact]
    public void Drawings_must_not_have_a_document_type()
    {
        Write("heart.svg", "<?xml version=\"1.0\"?>\n<!DOCTYPE svg SYSTEM \"svg11.dtd\">\n<svg width=\"8\" height=\"8\" />");
        Assert.Contains("assets/heart.svg:2: Take out", Build(out _));
    }

    /// <summary>
    /// ./cake is looked up from the template's own folder, not from that of the scene. Both
    /// kitchens use the same file names, so mixing them up would give one amount twice.
    /// </summary>
    [Fact]
    public void Each_template_finds_the_files_beside_it()
    {
        Write("project.xml", Project);
        foreach (int amount in (int[])[1, 2])
        {
            Write($"kitchen{amount}/cake.xml", $"""<Recipe amount="{amount}" />""");
            Write($"kitchen{amount}/Table.xml", """<Template><Object name="Table"><Everything recipe="./cake" /></Object></Template>""");
        }
        Write("Inn.xml", """<Scene><Use template="kitchen1/Table" /><Use template="kitchen2/Table" /></Scene>""");
        BuildAndOpen();
        Scenes.Load("Inn");
        Frames();
        Assert.Equal([1, 2], Scenes.Active.Roots.Select(static table => table.Get<Everything>()!.recipe!.amount));
    }
}
