/*
 * Checks the way of incoming messages from MessageRouter to the listeners of CoreMessageManager
 * and to static handler methods. The small message types below exist for these tests, and their
 * constructors read the fields. Arrive plays the part of the connection, so a test decides exactly
 * what comes in and when. A last test measures the offset between the clocks of game and server.
 */
using System.Text.Json.Nodes;

namespace Tamsel.Net.Tests;

public class RoutingTests : NetTest
{
    [RoutedMessage("test.default")]
    public class Plain(INetMessageReader data) : ServerMessage(data)
    {
        public readonly int Value = data.ReadInt();
    }

    [RoutedMessage("test.tagged")]
    public class Tagged(INetMessageReader data) : ServerMessage(data), ITaggedMessage
    {
        private readonly string _tag = data.ReadString();
        public string GetTag() => _tag;
    }

    /// <summary>
    /// The queue mode makes the router hold this message back until the player is logged in.
    /// </summary>
    [RoutedMessage("test.later", QueueMessageMode.NotLoggedIn)]
    public class Later(INetMessageReader data) : ServerMessage(data)
    {
        public readonly int Value = data.ReadInt();
    }

    public class Handled(JsonObject data) : ServiceMessage(data)
    {
        public readonly int Value = (int)data["value"]!;
    }

    [MessageRouteHandler]
    private static class Handler
    {
        /// <summary>
        /// Static, so it outlives a test and has to be reset before it is used.
        /// </summary>
        internal static int Sum;

        [MessageRoute("test.handled")]
        private static void Handle(Handled message) => Sum += message.Value;
    }

    /// <summary>
    /// The text has no leading "%xt%", so the command is the first part after the split.
    /// </summary>
    private static void Arrive(string command) => MessageRouter.OnServerMessage(new XtReader(command.Split('%'), XtReader.FirstField));

    [Fact]
    public void Messages_reach_their_listeners()
    {
        StartGame();
        var heard = new List<string>();
        CoreMessageManager.AddListener<Plain>(message => heard.Add($"plain {message.Value} {message.Cmd}"));
        CoreMessageManager.AddListener<Tagged>(_ => heard.Add("tagged a"), "a");
        CoreMessageManager.AddListener<Tagged>(_ => heard.Add("tagged b"), "b");
        // A batch of 3 commands, each after its number of fields: "2" covers test.default and 5,
        // "2" covers test.tagged and b, "1" covers test.default alone. The last has no number to
        // read, so its constructor throws, while the two before it still arrive.
        Arrive("_m_%-1%3%2%test.default%5%2%test.tagged%b%1%test.default");
        ExpectError("Exception handling server message: test.default");
        Arrive("test.nobody%-1%5");
        ExpectError("Router table missing command test.nobody");
        Arrive("test.default%-1%6");
        // Only the listener for tag b was called, and the router still works after both errors.
        Assert.Equal(["plain 5 test.default", "tagged b", "plain 6 test.default"], heard);

        Handler.Sum = 0;
        MessageRouter.OnWebServiceMessage("{\"eventId\":\"test.handled\",\"value\":3}");
        MessageRouter.OnWebServiceMessage("{\"eventId\":\"test.unknown\"}");
        // The unknown event adds nothing.
        Assert.Equal(3, Handler.Sum);
    }

    [Fact]
    public void Messages_that_come_before_the_login_wait_in_order()
    {
        StartGame();
        var heard = new List<int>();
        CoreMessageManager.AddListener<Later>(message => heard.Add(message.Value));
        Arrive("test.later%-1%1");
        Arrive("test.later%-1%2");
        // Frames alone must not release the queue; only the login may.
        Frames(3);
        Assert.Empty(heard);
        LogIn();
        Frames();
        // Comes after the queue was emptied, so it is delivered last.
        Arrive("test.later%-1%3");
        Assert.Equal([1, 2, 3], heard);
    }

    [Fact]
    public void The_clocks_are_compared()
    {
        StartGame();
        LogIn();
        long? offset = null;
        // Starts a new measurement whenever none is running and no result has come yet.
        Until(() =>
        {
            // The game compares the clocks by itself after a long frame, and then this measurement ends without a result.
            if (offset is null && !ClockSynchronizer.instance.Exists())
            {
                ClockSynchronizer.Begin(measured => offset = measured);
                ClockSynchronizer.instance!.SynchronizeClock();
            }
            return offset is not null;
        });
        // Game and server share one machine, so the offset must be near zero. It can be negative.
        Assert.InRange(offset!.Value, -100, 100);
        Until(static () => !ClockSynchronizer.instance.Exists());
    }
}
