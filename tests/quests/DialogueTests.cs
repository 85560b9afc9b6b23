/*
 * Runs dialogue trees with the test in the place of the window. The controller raises static
 * events with a request; the tests collect these and answer with SelectOption or Continue, then
 * let two frames pass so that the tree can move on. The last test needs no tree and only checks
 * how a line is cleaned of its marks.
 */
namespace Tamsel.Quests.Tests;

/// <summary>Dialogues without the window that shows them.</summary>
public class DialogueTests : GameTest
{
    /// <summary>
    /// Requests in the order they arrived. Old ones stay in the list, so that a test can answer
    /// them too late on purpose.
    /// </summary>
    private readonly List<MultipleChoiceRequestInfo> _requests = [];

    /// <summary>
    /// Subscribes and sets the name before the start, because the first line is requested during
    /// StartGraph itself, with its [name] already filled in.
    /// </summary>
    private DialogueTreeController Begin(GraphNode steps, Action<bool> finished)
    {
        DialogueTreeController.MultipleChoiceRequested += _requests.Add;
        var dialogue = new SceneObject("Dialogue").Add<DialogueTreeController>(it => it.Steps = steps);
        dialogue.Board.Set("name", "Wick");
        dialogue.StartGraph(finished);
        return dialogue;
    }

    private static LineNode Line(string text) => new() { statement = new Statement(text) };

    /// <summary>
    /// A condition that fails, so that its choice must not be offered.
    /// </summary>
    private sealed class Never : ConditionTask
    {
        protected override bool OnCheck() => false;
    }

    [Fact]
    public void A_choice_offers_what_holds_and_takes_one_answer()
    {
        StartGame();
        bool? success = null;
        var dialogue = Begin(new SequenceNode
        {
            Steps =
            [
                Line("I am [name], not [nobody]."),
                new ChoiceNode
                {
                    choices =
                    [
                        new Choice { statement = new Statement("Hidden"), condition = new Never(), step = Line("Wrong") },
                        new Choice { statement = new Statement("Bye, [name]"), step = Line("Right") },
                    ]
                },
            ]
        }, result => success = result);
        Assert.Equal("I am Wick, not [nobody].", _requests.Single().statement.text);
        _requests[0].SelectOption(0);
        Frames(2);
        var (option, index) = _requests[1].options.Single();
        // The index is the place in the full list of choices, not among those shown. The hidden
        // choice keeps 0, so the only visible one has 1, and that number has to be handed back.
        Assert.Equal(("Bye, Wick", 1), (option.text, index));
        _requests[1].SelectOption(index);
        // The request is already answered, so this second answer must change nothing.
        _requests[1].SelectOption(0);
        Frames(2);
        Assert.Equal("Right", _requests[2].statement.text);

        // A window that answers late must not move a dialogue that has been stopped and started again.
        dialogue.StartGraph();
        _requests[2].SelectOption(0);
        _requests[0].SelectOption(0);
        Frames(2);
        // Starting again ended the first run, which reported false. The four requests are the
        // first line, the choice, the line "Right" and the first line once more; the two late
        // answers have added none.
        Assert.Equal((false, 4), (success, _requests.Count));
    }

    /// <summary>
    /// A second speaker interrupts the first. The first run must report failure, but no event may
    /// hide the subtitles, since by then they show the second speaker's line.
    /// </summary>
    [Fact]
    public void Whoever_is_interrupted_stops_talking()
    {
        StartGame();
        var lines = new List<SubtitlesRequestInfo>();
        var ends = new List<(string Speaker, bool IsSuccess)>();
        int hidden = 0;
        DialogueTreeController.SubtitlesRequested += lines.Add;
        DialogueTreeController.SubtitlesFinished += () => hidden++;
        void Say(string speaker) => new SceneObject(speaker)
            .Add<DialogueTreeController>(it => it.Steps = new SubtitleNode { statement = new Statement(speaker) })
            .StartGraph(success => ends.Add((speaker, success)));

        Say("Wick");
        Frames(2);
        Say("Quill");
        Frames(2);
        // Only the first one has ended, and the line of the second one stays.
        Assert.Equal([("Wick", false)], ends);
        Assert.Equal(0, hidden);
        lines[1].Continue();
        Frames(2);
        Assert.Equal([("Wick", false), ("Quill", true)], ends);
    }

    /// <summary>
    /// A known mark is cut out whatever its case, also with a number after a comma, and the spaces
    /// around it stay. An unknown or empty mark is left as text, and so is a line that consists of
    /// nothing but a mark.
    /// </summary>
    [Theory]
    [InlineData("Hello ##wave## there", "Hello  there")]
    [InlineData("##wave,2.5##Hi", "Hi")]
    [InlineData("##WAVE##Hi ##nod##", "Hi ")]
    [InlineData("##wave##", "##wave##")]
    [InlineData("##unknown##Hi", "##unknown##Hi")]
    [InlineData("####", "####")]
    public void Marks_for_expressions_are_not_shown(string line, string shown)
    {
        StartGame();
        Assert.Equal(shown, DialogUtils.ParseDialog(line, null, null));
    }
}
